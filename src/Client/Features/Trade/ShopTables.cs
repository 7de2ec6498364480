namespace Vela.Client;

/// <summary>A tab of the shop panel: a page, a tab on it, and one below that. 0 is none.</summary>
public sealed class ShopTypeTpl : ITemplate<int>
{
    public int Id;
    /// <summary>A <see cref="ShopPage"/>.</summary>
    public byte Type;
    public byte SubType1, SubType2;
    /// <summary>The text that names the tab on the page.</summary>
    public int ShopName;

    public int GetKey() => Id;
}

public sealed class ShopTypeData : TemplateDict<int, ShopTypeTpl>
{
    public static ShopTypeTpl? GetTpl(int id) => TemplateManager.GetTemplateData<ShopTypeData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>What holds for all goods of a currency.</summary>
public sealed class ShopManagerTpl : ITemplate<byte>
{
    /// <summary>The currency.</summary>
    public byte ID;
    public byte StartLevel;
    [TemplateStrPool] public string sShopRuleFile = "";
    public byte FreeMaxCount, CapitalType;
    [TemplateStrPool] public string sRefreshCostValue = "";
    public byte FirstFree;
    [TemplateStrPool] public string sGridLimitProperty = "";
    /// <summary>The VIP level for each good by its number from 0, separated by commas.</summary>
    [TemplateStrPool] public string sGridLimitCondition = "";
    [TemplateStrPool] public string sShopVipLogicName = "", sCanDiscount = "";

    public byte GetKey() => ID;

    /// <summary>The VIP level that a good needs; nothing when none is named.</summary>
    public string? GetVipLimit(int index) => sGridLimitCondition.Length == 0 ? null : sGridLimitCondition.Split(',').ElementAtOrDefault(index);
}

public sealed class ShopManagerData : TemplateDict<byte, ShopManagerTpl>
{
    public static ShopManagerTpl? GetTpl(byte id) => TemplateManager.GetTemplateData<ShopManagerData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>Several things for one price.</summary>
public sealed class ShopItemPackageTpl : ITemplate<byte>
{
    public byte ID;
    public int OriginalPrice, Price, Award;

    public byte GetKey() => ID;
}

public sealed class ShopItemPackageData : TemplateDict<byte, ShopItemPackageTpl>
{
    public static ShopItemPackageTpl? GetTpl(byte id) => TemplateManager.GetTemplateData<ShopItemPackageData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>Where an item is sold.</summary>
public sealed class FastShopTpl : ITemplate<string>
{
    public string ItemId = "";
    public int SalePlace;

    public string GetKey() => ItemId;
}

public sealed class FastShopData : TemplateDict<string, FastShopTpl>;
