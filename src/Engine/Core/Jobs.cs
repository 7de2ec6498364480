using System.Collections.Concurrent;

namespace Vela.Engine;

/// <summary>Work for other threads, whose results come back between two frames.</summary>
public static class Jobs
{
    static readonly ConcurrentQueue<(Operation Operation, object? Result)> Finished = [];

    /// <summary>Of workers while they are at it, where the system heeds it.</summary>
    public static ThreadPriority Priority { get; set; } = ThreadPriority.Normal;

    static Jobs() => Loop.On(FramePhase.Input, Deliver);

    /// <summary>
    /// Has a worker do it. An exception is logged and gives nothing as the result. With the stepped clock the work is
    /// done within this call, so that two runs are alike.
    /// </summary>
    public static Operation Run(Func<object?> work)
    {
        var operation = new Operation();
        if (Clock.Stepped)
            operation.Finish(Try(work));
        else
            ThreadPool.UnsafeQueueUserWorkItem(static job => Finished.Enqueue((job.operation, Work(job.work))), (operation, work), preferLocal: false);
        return operation;
    }

    static object? Work(Func<object?> work)
    {
        if (Priority != ThreadPriority.Normal)
            Thread.CurrentThread.Priority = Priority; // the pool gives the thread back its own after each work
        return Try(work);
    }

    static object? Try(Func<object?> work)
    {
        try
        {
            return work();
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return null;
        }
    }

    static void Deliver()
    {
        while (Finished.TryDequeue(out var done))
            done.Operation.Finish(done.Result);
    }
}
