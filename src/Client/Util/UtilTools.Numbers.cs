namespace Vela.Client;

public static partial class UtilTools // numbers, as players read them
{
    const double Kilo = 1024, Mega = Kilo * Kilo, Giga = Mega * Kilo;

    public static string GetSizeStr(long totalSize) => totalSize switch
    {
        < 1 => "0",
        < (long)Kilo => $"{totalSize:f2} B",
        < (long)Mega => $"{totalSize / Kilo:f2} KB",
        < (long)Giga => $"{totalSize / Mega:f2} M",
        _ => $"{totalSize / Giga:f2} G",
    };

    public static string GetSpeedStr(long speedByes) => speedByes switch
    {
        < (long)Kilo => $"{speedByes:f2} B/s",
        < (long)Mega => $"{speedByes / Kilo:f2} KB/s",
        _ => $"{speedByes / Mega:f2} M/s",
    };

    const long TenThousand = 10_000, HundredMillion = 100_000_000;

    /// <summary>
    /// A number as players read it: from a hundred thousand on in units of ten thousand, then of a hundred million. A language that counts by
    /// thousands writes the zeros before its unit, "0K", and they move into the number: "123.5K".
    /// </summary>
    public static string ConvertNumber(long value)
    {
        if (value < 10 * TenThousand)
            return value.ToString();
        var (amount, unit) = value >= HundredMillion ? (value / (float)HundredMillion, "Yi") : (value / (float)TenThousand, "Wan");
        var word = Local(unit);
        var zeros = word.Length - word.TrimStart('0').Length;
        var number = amount <= MathF.Floor(amount) ? ((long)amount).ToString() + word[..zeros]
            : zeros == 0 ? amount.ToString("F2") : (Math.Round(amount, 2) * Math.Pow(10, zeros)).ToString("0.#");
        return number + word[zeros..];
    }

    /// <summary>From 0 to 10; any other is empty.</summary>
    public static string ConvertNumToChar(int num) => num is >= 0 and <= 10 ? "零一二三四五六七八九十"[num].ToString() : "";

    /// <summary>The largest number with as many digits, whatever the sign; 0 for 0.</summary>
    public static long GetStepMaxNum(long num)
    {
        long nines = 0;
        for (; num != 0; num /= 10)
            nines = nines > long.MaxValue / 10 ? long.MaxValue : nines * 10 + 9;
        return nines;
    }

    /// <summary>Rounded to so many decimals; a half goes to the even neighbour.</summary>
    public static float KeepFloat(float f, int count) => (float)Math.Round((double)f, count);

    /// <summary>Stored in steps of 1 / <paramref name="precision"/>, rounded up.</summary>
    public static short FloatToShort(float f, float precision) => (short)MathF.Ceiling(f * precision);
    public static float ShortToFloat(short s, float precision) => s / precision;

    /// <summary>The name of an item quality's colour.</summary>
    public static string GetColorText(int quality) =>
        quality switch { 0 => "White", 1 => "Green", 2 => "Blue", 3 => "Purple", 4 => "Orange", _ => "" } is { Length: > 0 } key ? Local(key) : "";
}
