namespace Vela.GameResource;

/// <summary>Work that starts, is waited for and ends in a loader, once for all who ask for the same.</summary>
public abstract class RequestBase<Data>(ulong id) where Data : class
{
    double _started;

    public ulong Id => id;

    /// <summary>Whether its end is being told: who asks for the same now needs another.</summary>
    internal bool IsOver { get; private set; }

    /// <summary>What came of it; nothing when it failed.</summary>
    public Data? asset { get; protected set; }

    /// <summary>Milliseconds.</summary>
    public long costTime { get; private set; }

    public event Action<RequestBase<Data>>? OnLoadDone;

    /// <summary>Starts; false when it can't, and then it ends without a result.</summary>
    public virtual bool TryLoad()
    {
        _started = Clock.RealTime;
        return true;
    }

    public virtual bool IsDone() => true;

    /// <summary>Tells who waits for it; false to be asked again in the next frame.</summary>
    public virtual bool LoadDone()
    {
        IsOver = true;
        costTime = (long)((Clock.RealTime - _started) * 1000);
        try
        {
            OnLoadDone?.Invoke(this);
        }
        catch (Exception e) // whoever listens must not hold up the others
        {
            LogHelper.Error($"[RequestBase LoadDone] is error, e : {e}");
        }
        return true;
    }
}

/// <summary>Takes requests through their stages, a few in each frame, and stops when the frame's time for loading is spent.</summary>
public abstract class RequestStages<Request, Data> where Request : RequestBase<Data> where Data : class
{
    readonly List<Request> _loading = [], _loaded = [];
    readonly Dictionary<ulong, Request> _all = [];

    public Request? TryGetRequest(ulong id) => _all.GetValueOrDefault(id) is { IsOver: false } request ? request : null;

    /// <summary>False when there is a request of this id already.</summary>
    protected bool Push(Request request, Queue<Request> waiting)
    {
        if (TryGetRequest(request.Id) is not null)
            return false;
        _all[request.Id] = request;
        waiting.Enqueue(request);
        return true;
    }

    /// <summary>Those of which some may start now; nothing to have all wait.</summary>
    protected abstract Queue<Request>? Next();

    /// <summary>So many start in one pass.</summary>
    protected virtual int MostAtOnce => ResourceConfig.maxTryLoadNumPer;

    protected virtual string NameOf(Request request) => $"path={ResourceMainfest.GetHashPath(request.Id)}";

    public void Update()
    {
        if (Next() is { Count: > 0 } waiting)
            Start(waiting);
        if (!ResourceTimeControl.TimeOut())
            Wait();
        if (!ResourceTimeControl.TimeOut())
            Finish();
    }

    void Start(Queue<Request> waiting)
    {
        for (var left = MostAtOnce; left > 0 && waiting.TryDequeue(out var request); left--)
        {
            if (Try(request, static request => request.TryLoad(), ifBroken: false))
                _loading.Add(request);
            else
            {
                LogHelper.Error($"[RequestLoader] TryLoad Failed {NameOf(request)}.");
                _loaded.Add(request);
            }
        }
    }

    /// <summary>Whoever waits for one that breaks hears of its end, and the others go on.</summary>
    bool Try(Request request, Func<Request, bool> step, bool ifBroken)
    {
        try
        {
            return step(request);
        }
        catch (Exception e)
        {
            LogHelper.Error($"[RequestLoader] {NameOf(request)}: {e}");
            return ifBroken;
        }
    }

    void Wait()
    {
        var (kept, stopped) = (0, false);
        for (var i = 0; i < _loading.Count; i++)
        {
            var request = _loading[i];
            stopped |= ResourceTimeControl.TimeOut();
            if (!stopped && Try(request, static request => request.IsDone(), ifBroken: true))
                _loaded.Add(request);
            else
                _loading[kept++] = request;
        }
        _loading.RemoveRange(kept, _loading.Count - kept);
    }

    void Finish()
    {
        // Whoever is told may push further requests, but those end in a later pass.
        var (count, kept) = (_loaded.Count, 0);
        for (var i = 0; i < count; i++)
        {
            var request = _loaded[i];
            if (ResourceTimeControl.TimeOut() || !request.LoadDone())
                _loaded[kept++] = request;
            else if (_all.GetValueOrDefault(request.Id) == request)
                _all.Remove(request.Id);
        }
        _loaded.RemoveRange(kept, count - kept);
    }
}

/// <summary>For assets, scenes and spawns: those of a lower priority start when no higher one waits.</summary>
public sealed class RequestLoader<Request, Data> : RequestStages<Request, Data> where Request : RequestBase<Data> where Data : class
{
    readonly Queue<Request>[] _waiting = [new(), new(), new()];
    int _tick;

    public bool PushRequst(Request request, LoadingPriority priority) => Push(request, _waiting[(int)priority]);

    protected override Queue<Request>? Next()
    {
        for (var priority = LoadingPriority.High; priority >= LoadingPriority.Low; priority--)
            if (_waiting[(int)priority] is { Count: > 0 } waiting)
            {
                if (++_tick < ResourceConfig.loadResFramePer)
                    return null;
                _tick = 0;
                return waiting;
            }
        return null;
    }
}

/// <summary>For bundles. Each ends when it can: one that must be fetched holds up no other.</summary>
public sealed class RequestLoaderForAssetBundle<Request, Data> : RequestStages<Request, Data> where Request : RequestBase<Data> where Data : class
{
    /// <summary>An asset may need as many, and to open one is little work.</summary>
    const int ForAnAsset = 10;

    readonly Queue<Request> _waiting = new();

    public bool PushRequst(Request request) => Push(request, _waiting);

    protected override Queue<Request> Next() => _waiting;
    protected override int MostAtOnce => ResourceConfig.maxTryLoadNumPer * ForAnAsset;
    protected override string NameOf(Request request) => $"pathHash={request.Id}";
}
