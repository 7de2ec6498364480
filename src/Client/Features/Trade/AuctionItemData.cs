namespace Vela.Client;

/// <summary>How an item of a colour is traded.</summary>
public sealed class AuctionItemTpl : ITemplate<string>
{
    /// <summary>The item, "_" and its colour level.</summary>
    public string ID = "";
    public long TradeCate;
    public int TradePriceMax, TradPriceMin;
    public int IsRare, FID, SID;
    /// <summary>The least battle ability of a pet that can be sold.</summary>
    public int ConditionVal;
    public int ItemType;

    public string GetKey() => ID;
}

public sealed class AuctionItemData : TemplateDict<string, AuctionItemTpl>;
