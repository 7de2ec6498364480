namespace Vela.Client.Core.Thread;

/// <summary>A piece of work: true when done, false to be called again in the next frame.</summary>
public delegate bool WorkItem();

/// <summary>
/// Work for a few background threads, and work from any thread for the main one.
/// On stepped time the main thread does both, so that a run is the same each time.
/// </summary>
public sealed class ThreadPoolHelper
{
    static readonly ThreadPoolHelper ms_pInstance = new();

    readonly SemaphoreSlim m_seamp = new(0); // one for each item in the worker queue
    readonly TLockQueue<WorkItem> m_workerQueue = new();
    readonly TLockQueue<WorkItem> m_preWorkerQueue = new(); // until the next frame
    readonly TLockQueue<WorkItem> m_preMainQueue = new();
    readonly Queue<WorkItem> m_mainThreadQuque = [];
    System.Threading.Thread[] m_pThreads = [];
    CancellationTokenSource? _stop; // none while no worker runs

    public static ThreadPoolHelper GetInstance() => ms_pInstance;

    /// <summary>Starts the workers; false when there would be none, or some run already.</summary>
    public bool Initialize(int nThreadCount)
    {
        if (nThreadCount < 1 || _stop is not null)
            return false;
        _stop = new CancellationTokenSource();
        var token = _stop.Token;
        m_pThreads = new System.Threading.Thread[nThreadCount];
        for (var i = 0; i < nThreadCount; i++)
        {
            m_pThreads[i] = new System.Threading.Thread(() => Work(token)) { IsBackground = true, Name = $"Worker {i}" };
            m_pThreads[i].Start();
        }
        return true;
    }

    /// <summary>Ends the workers, with grace once their queue is empty. What still waits stays.</summary>
    public void Release(bool bIsGrace)
    {
        const int PauseMs = 100, MostPauses = 300;
        if (_stop is null)
            return;
        for (var i = 0; bIsGrace && i < MostPauses && m_workerQueue.Size() > 0; i++)
            System.Threading.Thread.Sleep(PauseMs);
        _stop.Cancel();
        foreach (var thread in m_pThreads)
            thread.Join(PauseMs);
        m_pThreads = [];
        _stop = null;
    }

    public void RunInMainThread(WorkItem item) => m_preMainQueue.Enqueue(item);

    public void RunInWorkThread(WorkItem item, bool bNextFrame)
    {
        if (Clock.Stepped)
        {
            RunInMainThread(item);
        }
        else if (bNextFrame)
        {
            m_preWorkerQueue.Enqueue(item);
        }
        else
        {
            m_workerQueue.Enqueue(item);
            m_seamp.Release();
        }
    }

    /// <summary>Once a frame: runs what waits for the main thread. After a failure the rest follows in the next frame.</summary>
    public void Process()
    {
        WorkItem? item = null;
        while (m_preMainQueue.Dequeue(ref item))
            m_mainThreadQuque.Enqueue(item);
        while (m_mainThreadQuque.TryDequeue(out item))
            if (!item())
                RunInMainThread(item);
        // Only as many as wait now: a quick worker may already hand the first ones back.
        for (var waiting = m_preWorkerQueue.Size(); waiting > 0 && m_preWorkerQueue.Dequeue(ref item); waiting--)
            RunInWorkThread(item, bNextFrame: false);
    }

    void Work(CancellationToken token)
    {
        try
        {
            while (true)
            {
                m_seamp.Wait(token);
                WorkItem? item = null;
                if (m_workerQueue.Dequeue(ref item))
                    Run(item);
            }
        }
        catch (OperationCanceledException)
        {
            // Released.
        }
    }

    void Run(WorkItem item)
    {
        try
        {
            if (!item())
                RunInWorkThread(item, bNextFrame: true);
        }
        catch (Exception e) // one failed item must not end the process
        {
            LogHelper.Exception(e);
        }
    }
}
