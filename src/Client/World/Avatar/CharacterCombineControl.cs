namespace Vela.Client;

/// <summary>Merges the skins of figures, one after the other: at most one begins in a frame.</summary>
public sealed class CharacterCombineControl : Script
{
    public delegate void WorkCallback();

    /// <summary>A figure that waits for a worker, or has one.</summary>
    public sealed record TaskInfo(CharacterCombineCustom machine, WorkCallback? callback);

    public sealed class WorkerInfo
    {
        public TaskInfo? taskInfo { get; internal set; }
        public SkinMeshCombineData tool { get; } = new();
    }

    const int Workers = 2, MostKept = 21;

    readonly List<TaskInfo> taskList = [];
    readonly Queue<WorkerInfo> freeWorkerList = [];
    readonly List<WorkerInfo> workerList = [];
    readonly Queue<SkinMeshInfoSet> cacheQue = new(12);

    /// <summary>Gives back an asset that was kept for the next figure.</summary>
    public static Action<EngineObject?>? DestroyCache { get; set; }

    public int maxWorkerNum { get; private set; } = 5;
    public int freeWorkers => freeWorkerList.Count;

    protected override void Created() => Instance.Set(this);

    /// <param name="combineNumPerFrame">The quality's figure; two workers have always been enough.</param>
    public void Init(int combineNumPerFrame)
    {
        maxWorkerNum = Workers;
        for (var i = 0; i < Workers; i++)
            freeWorkerList.Enqueue(new());
    }

    public void UpdateCombineNumPerFrame(int n) => maxWorkerNum = n;

    public void AddTask(CharacterCombineCustom? machine, WorkCallback? callback)
    {
        if (machine != null)
            taskList.Add(new(machine, callback));
    }

    /// <summary>It needn't be merged any more, unless a worker has begun.</summary>
    public void DeleteTask(CharacterCombineCustom machine)
    {
        if (taskList.FindIndex(task => ReferenceEquals(task.machine, machine)) is >= 0 and var waiting)
            taskList.RemoveAt(waiting);
    }

    protected override void Frame()
    {
        for (var i = workerList.Count - 1; i >= 0; i--)
            Look(workerList[i]);
        if (taskList.Count == 0 || PullWorker() is not { } worker)
            return;
        worker.taskInfo = taskList[0];
        taskList.RemoveAt(0);
    }

    void Look(WorkerInfo worker)
    {
        var machine = worker.taskInfo?.machine;
        if (machine == null || machine.doneState == CharacterCombineCustom.Idle) // it was undone meanwhile
            PushWorker(worker);
        else if (machine.doneState == CharacterCombineCustom.Queued)
            StartCombine(worker);
        else if (machine.doneState == CharacterCombineCustom.Done)
        {
            worker.taskInfo!.callback?.Invoke();
            PushWorker(worker);
        }
        else
            machine.GiveUpLate();
    }

    public static void StartCombine(WorkerInfo worker) => worker.taskInfo?.machine.Alive()?.OnStartCombine(worker.tool);

    public WorkerInfo? PullWorker()
    {
        if (!freeWorkerList.TryDequeue(out var worker))
            return null;
        workerList.Add(worker);
        return worker;
    }

    public void PushWorker(WorkerInfo worker)
    {
        ResetSkinMeshCombineData(worker.tool);
        worker.taskInfo = null;
        if (workerList.Remove(worker))
            freeWorkerList.Enqueue(worker);
    }

    public static void ResetSkinMeshCombineData(SkinMeshCombineData data) => data.Clear();

    /// <summary>Keeps what was merged loaded for a while, since clothes are often put on again.</summary>
    public void UpdateCacheQue(SkinMeshInfoSet? set)
    {
        if (set == null)
            return;
        if (cacheQue.Count >= MostKept)
            DestroyCache?.Invoke(cacheQue.Dequeue());
        cacheQue.Enqueue(set);
    }

    /// <summary>The role leaves the scene.</summary>
    public void Clear()
    {
        taskList.Clear();
        foreach (var worker in workerList.ToArray())
            PushWorker(worker);
        while (cacheQue.TryDequeue(out var set))
            DestroyCache?.Invoke(set);
    }
}
