namespace Vela.Client;

public sealed class RuneData : TemplateDict<string, RuneItemInfo>
{
    /// <summary>The runes of a kind, without its plain ones.</summary>
    public static List<RuneItemInfo> GetTpl(int subType) =>
        [.. (TemplateManager.GetTemplateData<RuneData>()?.GetAll() ?? []).Where(rune => rune.subType == subType && rune.iColorLevel != 1)];
}

/// <summary>A level of a curve; several kinds of runes share one.</summary>
public sealed class RuneUpLevelTpl : ITemplate<int>
{
    public int ID;
    /// <summary>The curve.</summary>
    public int UpType;
    public int Level;
    /// <summary>What a rune of this level holds: what taking it apart brings, and what it takes along when it is merged.</summary>
    public int TotalExp;
    /// <summary>What it costs to come here from the level before.</summary>
    public int UpExp;

    public int GetKey() => ID;
}

/// <summary>Within a curve, the rows ascend.</summary>
public sealed class RuneUpLevelData : TemplateDict<int, RuneUpLevelTpl>
{
    readonly Dictionary<(int Curve, int Level), RuneUpLevelTpl> _byLevel = [];
    readonly Dictionary<int, List<RuneUpLevelTpl>> _curves = [];

    public override void Init()
    {
        _byLevel.Clear();
        _curves.Clear();
        base.Init();
    }

    protected override void OnRowFinished(RuneUpLevelTpl row)
    {
        _byLevel.TryAdd((row.UpType, row.Level), row);
        if (!_curves.TryGetValue(row.UpType, out var curve))
            _curves[row.UpType] = curve = [];
        curve.Add(row);
    }

    public RuneUpLevelTpl? Find(int upType, int level) => _byLevel.GetValueOrDefault((upType, level));

    /// <summary>How far a rune comes with all that it holds.</summary>
    public int LevelWith(int upType, int totalExp)
    {
        var level = 1;
        foreach (var row in _curves.GetValueOrDefault(upType) ?? [])
        {
            if (row.TotalExp > totalExp)
                break;
            level = row.Level;
        }
        return level;
    }

    public static RuneUpLevelTpl? GetTpl(int upType, int level) => TemplateManager.GetTemplateData<RuneUpLevelData>()?.Find(upType, level);
    public static int GetUpLv(int upType, int totalExp) => TemplateManager.GetTemplateData<RuneUpLevelData>()?.LevelWith(upType, totalExp) ?? 1;

    /// <summary>What a rune holds at its level.</summary>
    public static int TotalExp(PackDataViewPatternItem? rune) => rune?.Info is { } info ? GetTpl(info.upType, rune.level)?.TotalExp ?? 0 : 0;
}

/// <summary>A place for runes: how it opens, and which kinds are shown with it in the preview.</summary>
public sealed class RuneUnLockTpl : ITemplate<int>
{
    public int ID, UnLockPos;
    /// <summary>Keys of texts: the head of its part of the preview, and how the place opens.</summary>
    [TemplateStrPool] public string Title = "", Desc = "";
    /// <summary>"11,22"; without any it has no part in the preview.</summary>
    [TemplateStrPool] public string UnlockType = "";

    public int GetKey() => ID;
}

public sealed class RuneUnLockData : TemplateDict<int, RuneUnLockTpl>
{
    public static RuneUnLockTpl? GetTpl(int lockPos) => TemplateManager.GetTemplateData<RuneUnLockData>()?.Query(row => row.UnLockPos == lockPos);
}

/// <summary>What can't be worn beside a kind of runes. Each kind has a row.</summary>
public sealed class RuneMutexTpl : ITemplate<string>
{
    /// <summary>The kind.</summary>
    public string ID = "";
    [TemplateStrPool] public string mutextype = "";

    public string GetKey() => ID;

    /// <summary>The text is searched: "12" names the kinds 1 and 2, too.</summary>
    public bool Names(int subType) => mutextype.Contains(subType.ToString(), StringComparison.Ordinal);
}

public sealed class RuneMutexData : TemplateDict<string, RuneMutexTpl>
{
    /// <summary>Whether a rune can't be worn beside another: two of a kind never can.</summary>
    public bool Excludes(int subType, int worn) => GetTemplate(subType.ToString())?.Names(worn) == true || subType == worn;

    public static bool IsExcluded(int subType, int worn) => TemplateManager.GetTemplateData<RuneMutexData>()?.Excludes(subType, worn) ?? subType == worn;
}

/// <summary>Two runes that become another one.</summary>
public sealed class RuneComposeTpl : ITemplate<int>
{
    /// <summary>The rune that is made.</summary>
    public int ID;
    /// <summary>"ID,ID".</summary>
    [TemplateStrPool] public string ConsumeItem = "";
    /// <summary>"KIND:AMOUNT" of a currency.</summary>
    [TemplateStrPool] public string ConsumeCapital = "";
    /// <summary>In percent.</summary>
    public float ComposeRate;
    /// <summary>Keys of texts: the group among the recipes, and what it takes to know this one.</summary>
    [TemplateStrPool] public string Maintype = "", Subtype = "", Desc = "";
    /// <summary>How high the role must have come in the tower.</summary>
    public int UnLockFloor;

    public int GetKey() => ID;

    public string[] Materials => ConsumeItem.Split(',');
    public (MoneyRecordData.CapitalType Type, long Amount) Price =>
        ConsumeCapital.Split(':') is [var type, var amount] && int.TryParse(type, out var kind) && long.TryParse(amount, out var count) ? ((MoneyRecordData.CapitalType)kind, count) : default;
}

public sealed class RuneComposeData : TemplateDict<int, RuneComposeTpl>;
