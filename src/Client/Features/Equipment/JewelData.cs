namespace Vela.Client;

/// <summary>A gem for a piece of equipment.</summary>
public sealed class JewelItemInfo : ItemInfo
{
    public string strColorIcon = "";
    public int strBasePackage;
    /// <summary>Copper for setting it in and for taking it out.</summary>
    public int iMountCost, iExtirpateCost;
    /// <summary>Below this level the player is asked before it is set in.</summary>
    public int iUpLevel;
    public int iLevel;
    public int PointValue, Index;
    /// <summary>The next better gem, if there is one, and the gold for which a set one becomes it.</summary>
    [TemplateStrPool] public string upJewel = "";
    /// <inheritdoc cref="upJewel"/>
    public int UpMoney;
}

public sealed class JewelData : TemplateDict<string, JewelItemInfo>
{
    /// <summary>Gems of the first row's kind, one for each level from 1.</summary>
    readonly List<JewelItemInfo> limitLevelList = [];

    /// <summary>The first gem of a kind: the row itself.</summary>
    public static JewelItemInfo? GetInfoByType(int itemType) => TemplateManager.GetTemplateData<JewelData>()?.Query(gem => gem.iItemType == itemType);

    /// <summary>The level of the best gems that a role of this level can use; 0 for none.</summary>
    public static int GetGemMountMaxLv(int roleLv) =>
        TemplateManager.GetTemplateData<JewelData>()?.limitLevelList.TakeWhile(gem => roleLv >= gem.iLimitLevel).LastOrDefault()?.iLevel ?? 0;

    protected override void OnRowFinished(JewelItemInfo template)
    {
        if (template.iLevel == limitLevelList.Count + 1 && template.iItemType == data![0].iItemType)
            limitLevelList.Add(template);
    }
}

/// <summary>From which level of the role the gems of a position can be changed.</summary>
public sealed class JewelLimitTpl : ITemplate<byte>
{
    /// <summary>The position.</summary>
    public byte ID;
    public int LimitLevel;

    public byte GetKey() => ID;
}

public sealed class JewelLimitData : TemplateDict<byte, JewelLimitTpl>
{
    public static JewelLimitTpl? GetTpl(int id) => TemplateManager.GetTemplateData<JewelLimitData>()?.GetTemplate((byte)id, allowNull: true);
}
