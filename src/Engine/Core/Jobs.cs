using System.Collections.Concurrent;

namespace Vela.Engine;

/// <summary>Work for other threads, whose results come back between two frames.</summary>
public static class Jobs
{
    static readonly ConcurrentQueue<(Operation Operation, object? Result)> Finished = [];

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
            ThreadPool.UnsafeQueueUserWorkItem(static job => Finished.Enqueue((job.operation, Try(job.work))), (operation, work), preferLocal: false);
        return operation;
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
