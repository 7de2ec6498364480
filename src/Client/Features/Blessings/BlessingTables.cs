namespace Vela.Client;

/// <summary>What it brings to congratulate somebody on a milestone, and to be congratulated.</summary>
public sealed class BlessingAwardTpl : ITemplate<int>
{
    public short id;
    /// <summary>The level or the power.</summary>
    public long conditionvalue;
    /// <summary>A <see cref="MessageDefine.BlessingType"/>.</summary>
    public int blessingtype;
    /// <summary>An item and how many, with ":" between them.</summary>
    public string getaward = "", sendaward = "";

    public string getAwardID => Parts(getaward).Item;
    public int getAwardCount => Parts(getaward).Count;
    public string sendAwardID => Parts(sendaward).Item;
    public int sendAwardCount => Parts(sendaward).Count;

    public int GetKey() => id;

    static (string Item, int Count) Parts(string award) => award.Split(':') is [var item, var count] ? (item, TemplateUtilTools.IntParse(count)) : ("", 0);
}

public sealed class BlessingAwardData : TemplateDict<int, BlessingAwardTpl>
{
    public static BlessingAwardTpl? GetTpl(int type, long value) => TemplateManager.GetTemplateData<BlessingAwardData>()?.Find(type, value);
    public BlessingAwardTpl? Find(int type, long value) => Query(row => row.blessingtype == type && row.conditionvalue == value);
}

/// <summary>What praying brings and costs.</summary>
public sealed class BlessBaseTpl : ITemplate<int>
{
    /// <summary>The role's level where the prayer is for experience, otherwise 1.</summary>
    public int ID;
    /// <summary>How often on one day; VIPs may do it more often.</summary>
    public int BlessTimes;
    public int FreeTimer;
    public long Reward;
    /// <summary>Prices in gold of the first prayer of a day, the second and so on, with "," between them.</summary>
    [TemplateStrPool] public string Gold = "";

    public int GetKey() => ID;
}

/// <summary>Prayers for copper.</summary>
public sealed class BlessCopperData : TemplateDict<int, BlessBaseTpl>;

/// <summary>Prayers for experience.</summary>
public sealed class BlessExpData : TemplateDict<int, BlessBaseTpl>;
