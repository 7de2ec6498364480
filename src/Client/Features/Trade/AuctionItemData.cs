namespace Vela.Client;

/// <summary>How an item of a colour is traded.</summary>
public sealed class AuctionItemTpl : ITemplate<string>
{
    /// <summary>The item, "_" and its colour level.</summary>
    public string ID = "";
    /// <summary>Its kind: the sign of a row of <see cref="AuctionClientData"/> and six digits.</summary>
    public long TradeCate;
    public int TradePriceMax, TradPriceMin;
    /// <summary>1: everybody sees it for a while before anybody can buy it.</summary>
    public int IsRare;
    public int FID, SID;
    /// <summary>The least battle ability of a pet that can be sold.</summary>
    public int ConditionVal;
    /// <summary>A <see cref="MessageDefine.AuctionItemType"/>.</summary>
    public int ItemType;

    public string itemId => ID.Split('_')[0];
    public int itemColor => ID.Split('_') is [_, var color, ..] ? TemplateUtilTools.IntParse(color, 0) : 0;

    public string GetKey() => ID;
}

public sealed class AuctionItemData : TemplateDict<string, AuctionItemTpl>
{
    /// <summary>None for what can't be sold.</summary>
    public static AuctionItemTpl? GetAuctionItemTpl(int id, int color) => GetAuctionItemTpl(id.ToString(), color);
    /// <inheritdoc cref="GetAuctionItemTpl(int, int)"/>
    public static AuctionItemTpl? GetAuctionItemTpl(string id, int color) => TemplateManager.GetTemplateData<AuctionItemData>()?.Find(id, color, TemplateManager.GetTemplateData<EquipData>());

    /// <param name="gear">All gear there is.</param>
    public AuctionItemTpl? Find(string id, int color, EquipData? gear) => GetTemplate(TradeRules.KeyOf(id, color, isEquip: gear?.HasTemplate(UtilsItem.WithColor(id, 0)) == true), allowNull: true);
}

/// <summary>A class of things on sale, such as weapons.</summary>
public sealed class AuctionClientTpl : ITemplate<int>
{
    const long KindsOfClass = 1_000_000;

    public int ID;
    /// <summary>The key of its name, and with the number of a kind behind it of that one's. Gear has "EquipType" in it.</summary>
    [TemplateStrPool] public string Str = "";
    /// <summary>Its kinds begin with this number.</summary>
    public int sign;
    public int Count;

    public bool IsGear => Str.Contains("EquipType");
    public IEnumerable<long> Kinds => Enumerable.Range(1, Count).Select(number => sign * KindsOfClass + number);

    public int GetKey() => ID;
}

public sealed class AuctionClientData : TemplateDict<int, AuctionClientTpl>;

/// <summary>What something is worth before anybody bids for it.</summary>
public sealed class AuctionPriceTpl : ITemplate<string>
{
    public string ID = "";
    public int MinPrice;

    public string GetKey() => ID;
}

public sealed class AuctionPriceData : TemplateDict<string, AuctionPriceTpl>;
