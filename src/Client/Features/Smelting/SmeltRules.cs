using System.Globalization;

namespace Vela.Client;

/// <summary>What things are worth when they are smelted down. The server reckons the same.</summary>
public static class SmeltRules
{
    const string Food = "ServantExpItem";

    /// <summary>Whether it can be smelted at all: gear that isn't plain, and what is made for it.</summary>
    /// <param name="position">Where gear is worn.</param>
    /// <param name="keptPositions">Those whose gear is kept, separated by commas.</param>
    public static bool CanSmelt(ItemInfo info, int lowestColor, int position, string keptPositions) =>
        info.IsEquip ? info.iColorLevel >= lowestColor && !keptPositions.Split(',').Contains(position.ToString()) : info.StrScript == Food;

    /// <param name="factors">For gear, by colour level: "1,1.5,2".</param>
    public static double Worth(ItemInfo info, int count, string factors) =>
        info.IsEquip ? info.SmeltPoint * Factor(factors.Split(','), info.iColorLevel) : (double)info.SmeltPoint * count;

    static double Factor(string[] factors, int color) =>
        color >= 0 && color < factors.Length && double.TryParse(factors[color], NumberStyles.Float, CultureInfo.InvariantCulture, out var factor) ? factor : 0;

    /// <param name="bonus">The share that VIPs get on top.</param>
    public static long Total(double worth, float bonus) => (long)Math.Ceiling(worth * (1 + (double)bonus));

    /// <summary>Whether the player should be asked first.</summary>
    public static bool IsPrecious(EquipItemInfo info, int position) => info.star > 1 || info.iColorLevel > 3 || position is 4 or 5 && info.iColorLevel > 1;
}
