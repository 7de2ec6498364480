using Vela.Client;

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

/// <summary>Takes requests through their stages, a few in each frame: those of a lower priority start when no higher one waits.</summary>
public sealed class RequestLoader<Request, Data> where Request : RequestBase<Data> where Data : class
{
    readonly Queue<Request>[] _waiting = [new(), new(), new()];
    readonly List<Request> _loading = [], _loaded = [];
    readonly Dictionary<ulong, Request> _all = [];
    int _tick;

    public Request? TryGetRequest(ulong id) => _all.GetValueOrDefault(id) is { IsOver: false } request ? request : null;

    /// <summary>False when there is a request of this id already.</summary>
    public bool PushRequst(Request request, LoadingPriority priority)
    {
        if (TryGetRequest(request.Id) is not null)
            return false;
        _all[request.Id] = request;
        _waiting[(int)priority].Enqueue(request);
        return true;
    }

    public void Update()
    {
        Start();
        if (!ResourceTimeControl.TimeOut())
            Wait();
        if (!ResourceTimeControl.TimeOut())
            Finish();
    }

    void Start()
    {
        var queue = _waiting[(int)LoadingPriority.High];
        for (var priority = LoadingPriority.Normal; queue.Count == 0 && priority >= LoadingPriority.Low; priority--)
            queue = _waiting[(int)priority];
        if (queue.Count == 0 || ++_tick < ResourceConfig.loadResFramePer)
            return;
        _tick = 0;
        for (var left = ResourceConfig.maxTryLoadNumPer; left > 0 && queue.TryDequeue(out var request); left--)
        {
            if (request.TryLoad())
                _loading.Add(request);
            else
            {
                LogHelper.Error($"[RequestLoader] TryLoad Failed path={ResourceMainfest.GetHashPath(request.Id)}.");
                _loaded.Add(request);
            }
        }
    }

    void Wait()
    {
        var kept = 0;
        for (var i = 0; i < _loading.Count; i++)
        {
            var request = _loading[i];
            if (ResourceTimeControl.TimeOut() || !request.IsDone())
                _loading[kept++] = request;
            else
                _loaded.Add(request);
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
