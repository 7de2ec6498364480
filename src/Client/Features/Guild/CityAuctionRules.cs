namespace Vela.Client;

/// <summary>
/// Bids for a city, by which the two highest guilds meet for it. What a guild enters is a raise: it comes on top of the second highest
/// bid, or of its own one if that is higher. It pays what its bid grows by.
/// </summary>
public static class CityAuctionRules
{
    public const int LowestRaise = 1000;
    const int TooLittleMore = 100016, TooLittle = 100036;

    /// <param name="own">The guild's bid so far, 0 without one.</param>
    public static long BidAfter(int raise, int own, int second) => (long)Math.Max(own, second) + raise;
    public static long Cost(int raise, int own, int second) => BidAfter(raise, own, second) - own;
    /// <summary>The highest raise that the funds pay; below 1 there is none.</summary>
    public static long MostRaise(long funds, int own, int second) => Math.Min(funds, funds + own - second);

    /// <summary>The notice that says why a raise doesn't count; none when it does.</summary>
    public static int? WhyNot(int raise, bool hasBid, PlunderCityTpl city) =>
        hasBid ? raise < LowestRaise ? TooLittleMore : null : raise < city.MinPrice ? TooLittle : null;
}
