using System.Globalization;

namespace Vela.Client;

public static partial class UtilsProp
{
    /// <summary>
    /// The value of a formula from the game's data, such as "(P1+2)*10". "P1" and a name like "Role#Level" stand for
    /// <paramref name="args"/>. Throws a <see cref="FormatException"/> for a formula that makes no sense.
    /// </summary>
    public static float CaluFormula(string formula, string args)
    {
        var rest = new Formula(formula, args);
        var value = rest.Value(above: 0);
        return rest.AtEnd ? (float)value : throw rest.Broken();
    }

    ref struct Formula(string text, string args)
    {
        int _at;

        public readonly bool AtEnd => _at == text.Length;

        public readonly FormatException Broken() => new($"formula \"{text}\", character {_at + 1}");

        /// <summary>The value up to the next operator that doesn't bind stronger than the given one.</summary>
        public double Value(int above)
        {
            var left = Operand();
            while (!AtEnd && Strength(text[_at]) is var strength && strength > above)
            {
                var sign = text[_at++];
                var right = Value(strength);
                var result = Apply(left, sign, right);
                LogHelper.DebugFormat("{0}{1}{2}={3}", left, sign, right, result);
                left = result;
            }
            return left;
        }

        double Operand()
        {
            if (AtEnd)
                throw Broken();
            switch (text[_at])
            {
                case '-':
                    _at++;
                    return -Operand();
                case '(':
                    _at++;
                    var inner = Value(above: 0);
                    return !AtEnd && text[_at++] == ')' ? inner : throw Broken();
            }
            var length = text.AsSpan(_at).IndexOfAny("+-*/()^");
            var name = length < 0 ? text[_at..] : text.Substring(_at, length);
            if (name == "P1" || name.Split('#') is [_, "Level", ..])
                name = args;
            else if (name.AsSpan().ContainsAnyExcept("0123456789."))
                throw Broken();
            if (!double.TryParse(name, NumberStyles.Float, null, out var value))
                throw Broken();
            _at = length < 0 ? text.Length : _at + length;
            return value;
        }

        static int Strength(char sign) => "+-*/^".IndexOf(sign) + 1; // each its own: 7*5/3 is 7*(5/3)

        static double Apply(double left, char sign, double right)
        {
            var result = sign switch
            {
                '+' => left + right,
                '-' => left - right,
                '*' => left * right,
                '/' => left / right,
                _ => Math.Pow(left, right),
            };
            // 0.1+0.2 is 0.3 then, and a cost never misses its whole number by a hair.
            return double.Parse(result.ToString("G15"));
        }
    }
}
