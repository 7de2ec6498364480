namespace Vela.Client;

/// <summary>What somebody says once the role has done a task: to greet it, and to nobody in particular.</summary>
public sealed class NpcMemoryTpl : ITemplate<int>
{
    public int ID;
    public int Npc;
    public int Task;
    /// <summary>A text of the kind <see cref="StringType.NpcDialog"/>; 0 for the usual one.</summary>
    public int NpcDialog;
    /// <summary>Lines beside the usual ones, as in <see cref="NpcTalkTpl.TalkData"/>.</summary>
    [TemplateStrPool] public string TalkData = "";
    /// <summary>1 when nothing is as it was: none of the earlier lines is said any more.</summary>
    public int IsNewTime;

    public int GetKey() => ID;
}

public sealed class NpcMemoryData : TemplateDict<int, NpcMemoryTpl>
{
    static readonly List<NpcMemoryTpl> Nothing = [];

    readonly Dictionary<int, List<NpcMemoryTpl>> _byNpc = [];

    protected override void OnRowFinished(NpcMemoryTpl row)
    {
        if (!_byNpc.TryGetValue(row.Npc, out var rows))
            _byNpc[row.Npc] = rows = [];
        rows.Add(row);
    }

    /// <summary>All that an NPC remembers of the player's role, the latest last.</summary>
    public static List<NpcMemoryTpl> Of(int npc)
    {
        List<NpcMemoryTpl>? known = null;
        if (ObjectManager.mRole is { } role && TemplateManager.GetTemplateData<NpcMemoryData>()?._byNpc.GetValueOrDefault(npc) is { } rows)
            foreach (var row in rows)
                if (role.taskCompleteRecordData.CheckTaskComplete(row.Task))
                    (known ??= []).Add(row);
        return known ?? Nothing;
    }

    /// <summary>How an NPC greets the role; 0 for no word.</summary>
    public static int GreetingOf(NpcTpl npc) => Of(npc.ID).LastOrDefault(static row => row.NpcDialog != 0)?.NpcDialog ?? npc.NpcDialog;
}
