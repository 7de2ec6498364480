namespace Vela.Client;

/// <summary>One thing that a player of some level should know of.</summary>
public sealed class FuncTipInfo
{
    public string ID = "", SpriteName = "", Content = "";
    /// <summary>Where one learns more, and on which page.</summary>
    public string ToPanel = "";
    public int ToTag;
}

/// <summary>What there is to know from a level on, or after a task.</summary>
public sealed class FuncTipTpl : ITemplate<string>
{
    public string ID = "";
    /// <summary>One of them is above 0.</summary>
    public int TaskID, Level;
    public int TipNum;
    public string Intro = "", GiftID = "", GiftRewards = "";
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string sTipList = "";
    public byte DisCount;

    public IReadOnlyList<FuncTipInfo> TipList => field ??= TemplateRows.Inner<FuncTipInfo>(sTipList);

    public string GetKey() => ID;
}

public sealed class FuncTipData : TemplateDict<string, FuncTipTpl>
{
    public Dictionary<int, FuncTipTpl> funcTipDicByTaskId { get; } = [];
    public Dictionary<int, FuncTipTpl> funcTipDicByLv { get; } = [];

    public override void Init()
    {
        funcTipDicByTaskId.Clear();
        funcTipDicByLv.Clear();
        base.Init();
    }

    protected override void OnRowFinished(FuncTipTpl row)
    {
        if (row is { TaskID: >= 1, Level: <= 0 })
            funcTipDicByTaskId.TryAdd(row.TaskID, row);
        else if (row is { TaskID: <= 0, Level: >= 1 })
            funcTipDicByLv.TryAdd(row.Level, row);
    }
}
