using System.Globalization;

namespace Vela.Client;

public static partial class UtilTools // arithmetic and chances that texts hold
{
    /// <summary>
    /// The value of numbers joined by + - * /, such as "1+2*3", without blanks or brackets. A sign may stand before any number.
    /// With another operator it is 0.
    /// </summary>
    public static double CalcExpress(string express)
    {
        var numbers = new List<double>();
        var operaters = new List<char>();
        var start = 0;
        for (var i = 1; i < express.Length; i++)
            if (!IsNumber(express[i]) && IsNumber(express[i - 1]))
            {
                numbers.Add(double.Parse(express.AsSpan(start..i)));
                operaters.Add(express[i]);
                start = i + 1;
            }
        numbers.Add(double.Parse(express.AsSpan(start)));
        CalcMultiplyDivide(numbers, operaters);
        return CalcAddSubduction(numbers, operaters);
    }

    public static bool IsNumber(char c) => c == '.' || char.IsDigit(c);

    /// <summary>Works out all * and /, from the left. Each operator stands behind the number of its index.</summary>
    public static void CalcMultiplyDivide(List<double> numbers, List<char> operaters) => Reduce(numbers, operaters, '*', '/');

    /// <summary>Works out all + and -, from the left.</summary>
    public static double CalcAddSubduction(List<double> numbers, List<char> operaters)
    {
        Reduce(numbers, operaters, '+', '-');
        return operaters.Count == 0 ? numbers[0] : 0;
    }

    static void Reduce(List<double> numbers, List<char> operaters, char one, char other)
    {
        for (var i = 0; i < operaters.Count;)
        {
            var operater = operaters[i];
            if (operater != one && operater != other)
            {
                i++;
                continue;
            }
            var (a, b) = (numbers[i], numbers[i + 1]);
            numbers[i] = operater switch { '*' => a * b, '/' => a / b, '+' => a + b, _ => a - b };
            numbers.RemoveAt(i + 1);
            operaters.RemoveAt(i);
        }
    }

    /// <summary>Puts values in the place of what stands in brackets: "2*(3+(1+1))" becomes "2*5". A bracket that is never closed stays, and all before it.</summary>
    public static void GetBraceExpress(ref string express)
    {
        while (express.LastIndexOf('(') is >= 0 and var open && express.IndexOf(')', open) is >= 0 and var close)
        {
            var value = CalcExpress(express[(open + 1)..close]).ToString("G15", CultureInfo.InvariantCulture);
            express = express.Replace(express[open..(close + 1)], value);
        }
    }

    /// <summary>Picks a value from "5:0.3,8:0.7" by its chance; 0 when the chances leave room for nothing.</summary>
    public static float GetRandomNum(string randomStr)
    {
        var number = Chance.Range(0, 100);
        var sum = 0;
        foreach (var entry in randomStr.Split(','))
        {
            var parts = entry.Split(':');
            sum += (int)(decimal.Parse(parts[1]) * 100); // a float would make 52 of 0.53
            if (number < sum)
                return float.Parse(parts[0]);
        }
        return 0;
    }

    /// <summary>The same elements in an order of chance.</summary>
    public static List<T> GetRandomList<T>(List<T> inputList)
    {
        var mixed = new List<T>(inputList);
        for (var i = mixed.Count - 1; i > 0; i--)
        {
            var other = Chance.Range(0, i + 1);
            (mixed[i], mixed[other]) = (mixed[other], mixed[i]);
        }
        return mixed;
    }
}
