namespace Vela.Client;

/// <summary>A good of the market. Its price goes up and down around this one.</summary>
public sealed class CommerceItemTpl : ITemplate<int>
{
    /// <summary>The item.</summary>
    public int ID;
    public int ItemPrice;
    /// <summary>How many a role can buy and sell on one day.</summary>
    public int PurchaseAbleNum, SaleAbleNum;
    /// <summary>Of those that Trader Pim talks of when they are about to get dearer: which of his lines it is, from 1.</summary>
    public int BaseValue;
    [TemplateReference(typeof(ChamberTypeData))] public int TypeId;

    public int GetKey() => ID;
}

public sealed class CommerceItemData : TemplateDict<int, CommerceItemTpl>
{
    public static CommerceItemTpl? GetTpl(int id) => TemplateManager.GetTemplateData<CommerceItemData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>What the market means to roles of a level.</summary>
public sealed class CommerceClient : ITemplate<int>
{
    public int ID, LevelCount;
    public string LevelCountStr = "", Value = "";

    public int GetKey() => ID;
}

public sealed class CommerceClientData : TemplateDict<int, CommerceClient>;

/// <summary>Where goods of the market stand: in a menu, under an entry.</summary>
public sealed class ChamberTypeTpl : ITemplate<int>
{
    public int Id;
    public byte Type, SubType;
    /// <summary>Keys of their names.</summary>
    [TemplateStrPool] public string sTypeName = "", sSubTypeName = "";

    public int GetKey() => Id;
}

public sealed class ChamberTypeData : TemplateDict<int, ChamberTypeTpl>
{
    public static ChamberTypeTpl? GetTpl(int id) => TemplateManager.GetTemplateData<ChamberTypeData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>A good as the market lists it.</summary>
public sealed class CommerceData
{
    public CommerceItemTpl itemInfo = new();
    public int type, subType;
    public string typeName = "", subTypeName = "";
    /// <summary>By which share its price is higher now, or below 0 lower.</summary>
    public float priceRate;
}
