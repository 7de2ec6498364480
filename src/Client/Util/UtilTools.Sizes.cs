using System.Globalization;

namespace Vela.Client;

public static partial class UtilTools // amounts, as players read them
{
    const double Kilo = 1024, Mega = Kilo * Kilo, Giga = Mega * Kilo;

    public static string GetSizeStr(long totalSize) => totalSize switch
    {
        < 1 => "0",
        < (long)Kilo => Write(totalSize, "B"),
        < (long)Mega => Write(totalSize / Kilo, "KB"),
        < (long)Giga => Write(totalSize / Mega, "M"),
        _ => Write(totalSize / Giga, "G"),
    };

    public static string GetSpeedStr(long speedByes) => speedByes switch
    {
        < (long)Kilo => Write(speedByes, "B/s"),
        < (long)Mega => Write(speedByes / Kilo, "KB/s"),
        _ => Write(speedByes / Mega, "M/s"),
    };

    const long TenThousand = 10_000, HundredMillion = 100_000_000;

    /// <summary>A number as players read it: from a hundred thousand on in units of ten thousand, then of a hundred million.</summary>
    public static string ConvertNumber(long value)
    {
        if (value < 10 * TenThousand)
            return value.ToString();
        var (amount, unit) = value >= HundredMillion ? (value / (float)HundredMillion, "Yi") : (value / (float)TenThousand, "Wan");
        var number = amount > MathF.Floor(amount) ? amount.ToString("F2", CultureInfo.InvariantCulture) : ((long)amount).ToString();
        return number + TextManager.GetString(unit, TextManager.StringType.CommonLocal);
    }

    static string Write(double amount, string unit) => string.Create(CultureInfo.InvariantCulture, $"{amount:f2} {unit}");

    /// <summary>The game can't be entered.</summary>
    public static void GameInitFailed() => Config.bGameInitFailed = true;
}
