namespace Vela.Client;

/// <summary>
/// What is there for the hands while somebody does a task: things to pick up, somebody to catch or to beat. They come with whoever
/// needs them, are there for all who do, and go when nobody is left.
/// </summary>
public sealed class TaskThingTpl : ITemplate<int>
{
    public int ID;
    /// <summary>Its scene is the one to which the task leads.</summary>
    public int Task;
    /// <summary>Of the table Npc or FuncNpc.</summary>
    public int Npc;
    /// <summary>So many at once around a place. Those who fight come from its edge.</summary>
    public int Count = 1;
    public float X, Z, Radius;
    /// <summary>The progress from which it is there, and at which it isn't any more; 0 for the task's end.</summary>
    public int From, Until;
    /// <summary>Whoever comes so near has it. 0: it has to be beaten, or to run into something.</summary>
    public float Touch;
    /// <summary>1: one has to come on a mount; 2: in the air; 3: not in the air.</summary>
    public byte Way;
    /// <summary>Seconds until it is somewhere else; 0 for never.</summary>
    public float Lasts;
    /// <summary>Seconds in which whoever has it looks at it, and takes no other.</summary>
    public float Shown;
    /// <summary>1: it is only there, or in the way, and counts for nothing. Who was beaten stays away.</summary>
    public byte IsExtra;
    /// <summary>What is seen for a moment where it was taken.</summary>
    [TemplateReference(typeof(FuncNpcData))] public int Leaves;
    /// <summary>The message that says what to do, as the first one comes.</summary>
    public int Hint;

    public int GetKey() => ID;
}

public sealed class TaskThingData : TemplateDict<int, TaskThingTpl>
{
    readonly Dictionary<int, List<TaskThingTpl>> _ofTasks = [];

    /// <summary>Those of a task.</summary>
    public IReadOnlyList<TaskThingTpl> Of(int task) => _ofTasks.GetValueOrDefault(task) ?? [];

    /// <summary>How one has what is of this kind; none when it isn't had by a touch.</summary>
    public TaskThingTpl? ToTouch(int npc) => GetAll()?.FirstOrDefault(thing => thing.Npc == npc && thing.Touch > 0);

    protected override void OnRowFinished(TaskThingTpl template)
    {
        if (!_ofTasks.TryGetValue(template.Task, out var things))
            _ofTasks[template.Task] = things = [];
        things.Add(template);
    }
}
