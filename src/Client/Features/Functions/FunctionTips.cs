namespace Vela.Client;

/// <summary>What a role should know of at its level, and what of it the player hasn't seen. The device remembers both for each role.</summary>
public sealed class FunctionTips(CRoleObject role)
{
    string CurrentKey => "FuncTipFlag" + role.Name;

    /// <summary>Told whether there is anything that the player hasn't seen.</summary>
    public Signal<bool> Changed { get; } = new();

    public FuncTipTpl? Current
    {
        get => field ??= Preferences.GetText(CurrentKey) is { Length: > 0 } id ? TemplateManager.GetTemplateData<FuncTipData>()?.GetTemplate(id) : null;
        set
        {
            field = value;
            if (value is not null)
                Preferences.SetText(CurrentKey, value.ID);
        }
    }

    string UnseenKey(FuncTipTpl tip) => $"{tip.ID}_lock_{role.Name}";

    List<string> UnseenIds(FuncTipTpl tip) => UnseenKey(tip) is var key && Preferences.Has(key)
        ? [.. Preferences.GetText(key).Split(',', StringSplitOptions.RemoveEmptyEntries)]
        : [.. tip.TipList.Select(static info => info.ID)];

    /// <summary>What the player hasn't seen; nothing at all when there is none.</summary>
    public List<FuncTipInfo>? GetUnseen() => Current is { } tip && UnseenIds(tip) is { Count: > 0 } unseen
        ? [.. unseen.Select(id => tip.TipList.FirstOrDefault(info => info.ID == id)).OfType<FuncTipInfo>().Distinct()]
        : null;

    /// <summary>The player has seen one; without an id only tells how it stands.</summary>
    public void MarkSeen(string? id)
    {
        if (Current is not { } tip)
            return;
        var unseen = UnseenIds(tip);
        if (!string.IsNullOrEmpty(id))
        {
            unseen.Remove(id);
            Preferences.SetText(UnseenKey(tip), string.Join(',', unseen));
        }
        Changed.Raise(unseen.Count > 0);
    }

    /// <summary>Goes on to what belongs to a level or a task; without such, all stays.</summary>
    public void GoTo(Dictionary<int, FuncTipTpl>? tips, int number)
    {
        if (tips is null)
            return;
        if (tips.TryGetValue(number, out var tip))
            Current = tip;
        MarkSeen(null);
    }
}

public partial class CRoleObject // what the player should know of
{
    FunctionTips? _functionTips;

    public FunctionTips functionTips => _functionTips ??= new(this);

    public FuncTipTpl? CurFuncTips
    {
        get => functionTips.Current;
        set => functionTips.Current = value;
    }

    public List<FuncTipInfo>? GetLockFuncTipList() => functionTips.GetUnseen();
    public void UpdateFuncTips(string? tipID) => functionTips.MarkSeen(tipID);

    partial void UpdateFuncTips() => FindFuncTipsByLv(mLevel);

    partial void FindFuncTipsByLv(int level)
    {
        if (Name.Length > 0) // the level may come before the name
            functionTips.GoTo(TemplateManager.GetTemplateData<FuncTipData>()?.funcTipDicByLv, level);
    }

    /// <summary>For the record of tasks that are done.</summary>
    public void FindFuncTipsByTaskID(RecordMode mode, int key, TaskCompleteRecordItem item) =>
        functionTips.GoTo(TemplateManager.GetTemplateData<FuncTipData>()?.funcTipDicByTaskId, mode == RecordMode.ADD ? item.taskId : 0);
}
