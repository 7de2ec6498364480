using static Vela.Client.MessageDefine.EmAuctionResult;

namespace Vela.Client;

/// <summary>
/// What players and the market sell, and for how much: for the client and the server. Rates are reckoned in single precision, and parts of a coin are dropped:
/// that is part of each price.
/// </summary>
public static class TradeRules
{
    public const int MostStalls = 8;
    /// <summary>Between these the market's prices move.</summary>
    public const float LowestRate = -.3f, HighestRate = .5f;

    /// <summary>The key of a row of AuctionItem. Gear of all colours has one id.</summary>
    public static string KeyOf(string id, int color, bool isEquip) => $"{(isEquip ? UtilsItem.WithColor(id, 0) : id)}_{color}";

    // On sale

    /// <summary>Why a thing can't be put on sale.</summary>
    /// <param name="coolDown">Seconds until it can be used again.</param>
    public static EmAuctionResult WhyNot(AuctionItemTpl? row, bool isBound, float coolDown) =>
        row is not { ItemType: (int)AuctionItemType.AIT_NORMAL_ITEM } ? EM_AUCTION_RESULT_ITEM_CANT_TRANS
        : isBound ? EM_AUCTION_RESULT_ITEM_LOCKED
        : coolDown >= 1 ? EM_AUCTION_RESULT_ITEM_FROZEN
        : EM_AUCTION_RESULT_SUCCEED;

    /// <summary>The same for a pet.</summary>
    /// <param name="isHome">It is neither out nor on a journey.</param>
    public static EmAuctionResult WhyNotPet(AuctionItemTpl? row, int battleAbility, bool isHome) =>
        row is not { ItemType: (int)AuctionItemType.AIT_PET_ITEM } ? EM_AUCTION_RESULT_ITEM_CANT_TRANS
        : battleAbility < row.ConditionVal ? EM_AUCTION_RESULT_CONDITION_VAL_FAILED
        : !isHome ? EM_AUCTION_RESULT_PET_NOT_REST
        : EM_AUCTION_RESULT_SUCCEED;

    /// <summary>What a stall costs.</summary>
    public static int Fee(float rate, int price, int count, int least, int most) => (int)Math.Clamp(MathF.Ceiling(rate * price * count), least, most);

    /// <summary>What is left of a sale for its seller: a coin at least.</summary>
    /// <param name="tax">The share that is kept, such as 0.1.</param>
    public static long Income(int price, int count, float tax) =>
        Math.Max((long)Math.Floor((1 - (decimal)Math.Clamp(tax, 0, 1)) * price * count), Math.Min((long)price * count, 1));

    /// <summary>How rare something is, for the gauge beside it.</summary>
    public static int Rarity(int color, int star) => color + star;

    // The market

    public static long BuyPrice(int price, float rate, int count = 1) => (long)((float)((long)count * price) * (rate + 1));

    /// <summary>For one piece.</summary>
    /// <param name="rebate">A whole number: with 1 one sells for the price of buying.</param>
    public static long SellPrice(int price, float rate, int rebate) => (long)((rate + 1) * price * rebate);
}
