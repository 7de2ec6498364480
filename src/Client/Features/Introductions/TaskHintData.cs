namespace Vela.Client;

/// <summary>Something that a task has the player press. Of those that can be seen the last one counts, so they stand in their order.</summary>
public sealed class TaskHintTpl : ITemplate<int>
{
    public int ID;
    public int Task;
    /// <summary>A panel, and below it names of its layout, as in "BagPanel/Items[2]/Button": of the second row the button.</summary>
    [TemplateStrPool] public string Path = "";
    /// <summary>Pressing it is what the task asks for, and only the client knows: the name that the server has for it.</summary>
    [TemplateStrPool] public string Tells = "";

    /// <summary>It only counts with one of them in the picture: a kind of NPC, and where others sit.</summary>
    public int Sees;
    public float SeesX, SeesZ;

    /// <summary>Shows when all is done and somebody waits to hear of it, not before.</summary>
    public int IsDone;

    public int GetKey() => ID;
}

public sealed class TaskHintData : TemplateDict<int, TaskHintTpl>
{
    readonly Dictionary<int, List<TaskHintTpl>> _byTask = [];

    public static List<TaskHintTpl>? Of(int task) => TemplateManager.GetTemplateData<TaskHintData>()?._byTask.GetValueOrDefault(task);

    public override void Init()
    {
        _byTask.Clear();
        base.Init();
    }

    protected override void OnRowFinished(TaskHintTpl row)
    {
        if (!_byTask.TryGetValue(row.Task, out var hints))
            _byTask[row.Task] = hints = [];
        hints.Add(row);
    }
}
