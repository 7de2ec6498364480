namespace Vela.Client;

/// <summary>When a function of the game opens to a role.</summary>
public sealed class ActivateFunctionTpl : ITemplate<int>
{
    /// <summary>1 after a task, otherwise at a level.</summary>
    public int Type;
    /// <summary>The task, or the level; 0 for what the game has no use for yet.</summary>
    public int Value;
    /// <summary>The <see cref="CRoleObject.AFMFunction"/>.</summary>
    public int FuncType;
    /// <summary>The row of <see cref="FuncRecData"/> that leads there, and where its button is on the main screen.</summary>
    [TemplateStrPool] public string FuncRes = "", Target = "";
    /// <summary>1: the player is shown that it has opened, and that it will.</summary>
    public int NeedNotice, NeedPreview;

    public int GetKey() => FuncType;

    /// <summary>When the player can have it open.</summary>
    public int Level => Type == 1 ? CRoleObject.GetTaskTpl<CTaskTpl>(Value)?.AcceptMinLevel ?? 0 : Value;

    /// <summary>How to get there; none for what the client has no name and place for.</summary>
    public FuncRecTpl? Way => FuncRes.Length == 0 ? null : TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(FuncRes, allowNull: true);

    /// <summary>The game has what it opens.</summary>
    public bool IsThere => Way?.IsThere == true;

    /// <summary>What has to happen first, for the player to read.</summary>
    public string GetCondition() => Type == 1
        ? Local("FuncOpenTask", GetString(Value, StringType.TaskName))
        : Local("FuncOpenLv", Value);
}

public sealed class ActivateFunctionData : TemplateDict<int, ActivateFunctionTpl>
{
    readonly Dictionary<string, ActivateFunctionTpl> _byWay = [];

    public static ActivateFunctionTpl? GetTpl(int function) => TemplateManager.GetTemplateData<ActivateFunctionData>()?.GetTemplate(function, allowNull: true);

    /// <summary>By the row of <see cref="FuncRecData"/> that leads there.</summary>
    public static ActivateFunctionTpl? GetTplByFuncID(string funcID) => TemplateManager.GetTemplateData<ActivateFunctionData>()?._byWay.GetValueOrDefault(funcID);

    public override void Init()
    {
        _byWay.Clear();
        base.Init();
    }

    protected override void OnRowFinished(ActivateFunctionTpl row) => _byWay.TryAdd(row.FuncRes, row);
}
