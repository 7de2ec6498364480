namespace Vela.Client;

/// <summary>What the two elves of an equipment position have come to at a level, and what the next one takes.</summary>
public sealed class EquipElfConfigTpl : ITemplate<int>
{
    public int ID, EquipPos, Level;
    /// <summary>"215001:3,200021:1" for the next level; empty at the last one.</summary>
    [TemplateStrPool] public string LowItems = "", HighItems = "";
    public int LowPack, HighPack;
    /// <summary>Their pictures.</summary>
    [TemplateStrPool] public string LowItemId = "", HighItemId = "";

    public int GetKey() => ID;

    public string Items(bool bLow) => bLow ? LowItems : HighItems;
    public int Pack(bool bLow) => bLow ? LowPack : HighPack;
    public string Picture(bool bLow) => bLow ? LowItemId : HighItemId;
}

public sealed class EquipElfConfigData : TemplateDict<int, EquipElfConfigTpl>
{
    readonly Dictionary<(int Position, int Level), EquipElfConfigTpl> _byLevel = [];

    public override void Init()
    {
        _byLevel.Clear();
        base.Init();
    }

    protected override void OnRowFinished(EquipElfConfigTpl row) => _byLevel.TryAdd((row.EquipPos, row.Level), row);

    public EquipElfConfigTpl? Find(int pos, int lv) => _byLevel.GetValueOrDefault((pos, lv));
    public static EquipElfConfigTpl? GetTpl(int pos, int lv) => TemplateManager.GetTemplateData<EquipElfConfigData>()?.Find(pos, lv);
}

/// <summary>The positions whose elves belong together, and what two, three and five of them bring: the pack at a level is the base and the level.</summary>
public sealed class EquipElfSuitConfigTpl : ITemplate<int>
{
    /// <summary>One of the positions. All have the same list.</summary>
    public int ID;
    [TemplateStrPool] public string SuitPos = "";
    public int LowTwoPack, LowThreePack, LowFivePack, HighTwoPack, HighThreePack, HighFivePack;
    [TemplateStrPool] public string LowSuitTitle = "", HighSuitTitle = "";

    public int GetKey() => ID;

    public int[] Positions => TemplateUtilTools.FormatIntDot(SuitPos);
    public string Title(bool bLow) => bLow ? LowSuitTitle : HighSuitTitle;

    /// <summary>The base packs, in the order of <see cref="MindRules.Tiers"/>.</summary>
    public int[] Packs(bool bLow) => bLow ? [LowTwoPack, LowThreePack, LowFivePack] : [HighTwoPack, HighThreePack, HighFivePack];
}

public sealed class EquipElfSuitConfigData : TemplateDict<int, EquipElfSuitConfigTpl>
{
    public static EquipElfSuitConfigTpl? GetTpl(int position) => TemplateManager.GetTemplateData<EquipElfSuitConfigData>()?.GetTemplate(position, allowNull: true);
}
