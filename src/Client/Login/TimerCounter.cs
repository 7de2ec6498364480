namespace Vela.Client;

/// <summary>Something that happens at intervals, such as a count-down on the screen.</summary>
public interface ICounter
{
    void OnBegin();
    void OnTick(long nInterval);
    void OnEnd();
}

/// <summary>Calls counters at their intervals, in the unit of its ticks. What is left of an interval counts for the next one.</summary>
public sealed class TimerCounter
{
    sealed class CounterInfo(ICounter counter, long interval)
    {
        public readonly ICounter Intance = counter;
        public readonly long Interval = interval;
        public long Elapsed;
        public bool Removed;
    }

    readonly List<CounterInfo> m_lstCounter = [];
    readonly List<(ICounter Intance, long Interval)> m_lstPending = [];
    bool m_bRunning;

    public bool Start() => m_bRunning = true;
    public void Stop() => m_bRunning = false;

    /// <summary>
    /// False for a counter that is there already, or was removed since the last tick.
    /// </summary>
    /// <param name="bImmed">Begin now instead of with the next tick.</param>
    public bool AddCounter(ICounter? pCounter, long nInterval, bool bImmed)
    {
        if (pCounter == null || m_lstCounter.Exists(c => c.Intance == pCounter))
            return false;
        if (bImmed)
            return InnerAddCounter(pCounter, nInterval);
        m_lstPending.Add((pCounter, nInterval));
        return true;
    }

    bool InnerAddCounter(ICounter pCounter, long nInterval)
    {
        m_lstCounter.Add(new CounterInfo(pCounter, nInterval));
        pCounter.OnBegin();
        return true;
    }

    public bool RemoveCounter(ICounter? pCounter)
    {
        if (pCounter == null)
            return false;
        if (m_lstCounter.Find(c => c.Intance == pCounter) is { } info)
            info.Removed = true;
        m_lstPending.RemoveAll(p => p.Intance == pCounter); // else it would begin after its end
        pCounter.OnEnd();
        return true;
    }

    public void Tick(long nTicks)
    {
        if (!m_bRunning)
            return;
        for (var i = 0; i < m_lstPending.Count; i++)
            InnerAddCounter(m_lstPending[i].Intance, m_lstPending[i].Interval);
        m_lstPending.Clear();

        var count = m_lstCounter.Count; // those that a counter adds wait for the next tick
        for (var i = 0; i < count; i++)
        {
            var info = m_lstCounter[i];
            if (info.Removed)
                continue;
            info.Elapsed += nTicks;
            if (info.Elapsed < info.Interval)
                continue;
            info.Intance.OnTick(info.Interval);
            info.Elapsed -= info.Interval;
        }
        m_lstCounter.RemoveAll(static c => c.Removed);
    }
}
