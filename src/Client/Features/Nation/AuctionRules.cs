using static Vela.Client.MessageDefine.EmFrontierTreasuryAuctionState;

namespace Vela.Client;

/// <summary>The sale of what the frontier yields: prices, shares, and where each item stands.</summary>
public static class AuctionRules
{
    /// <summary>The next higher bid: by a share, by 1 at least, and never more than there is.</summary>
    public static int Raise(int price, double factor, long gold) => (int)Math.Min(Math.Max((long)(price * factor), price + 1L), Math.Min(gold, int.MaxValue));

    /// <summary>The lowest bid that counts now. Several may bid what the item is worth: luck decides among them.</summary>
    /// <param name="leading">What the others bid; 0 for nothing yet.</param>
    public static int Lowest(int first, int leading, int worth) => Math.Max(first, leading == worth ? worth : leading + 1);

    /// <summary>What each bidder gets of the proceeds.</summary>
    /// <param name="rate">The share of all bidders.</param>
    public static int Share(float rate, int profit, int persons) => persons == 0 ? 1 : (int)((int)(rate * profit) / (float)persons);

    /// <summary>The state of an item in the list, of which one is sold now.</summary>
    public static MessageDefine.EmFrontierTreasuryAuctionState StateOf(int item, int current, MessageDefine.EmFrontierTreasuryAuctionState state) =>
        item < current ? EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT : item == current ? state : EM_FRONTIER_TREASURY_AUCTION_STATE_CLOSED;
}
