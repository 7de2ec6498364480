namespace Vela.Client;

/// <summary>What a prayer costs, and how often one may pray on a day. Panel and server ask here.</summary>
public static class PrayRules
{
    /// <param name="right">What the VIP level adds.</param>
    public static int Allowed(BlessBaseTpl prayer, float right) => prayer.BlessTimes + (int)right;

    /// <summary>The price in gold of the next one; none after the last that has one.</summary>
    /// <param name="made">So many were made today.</param>
    public static int? PriceAfter(BlessBaseTpl prayer, int made) =>
        TemplateUtilTools.FormatIntDot(prayer.Gold) is var prices && made < prices.Length ? prices[made] : null;
}
