using System.Diagnostics.CodeAnalysis;

namespace Vela.Client.Core;

/// <summary>First in, first out, from any thread to any thread.</summary>
public sealed class TLockQueue<T> where T : class
{
    readonly Queue<T> m_queue = [];

    public int Size()
    {
        lock (m_queue)
            return m_queue.Count;
    }

    public void Enqueue(T value)
    {
        lock (m_queue)
            m_queue.Enqueue(value);
    }

    /// <summary>False when empty; <paramref name="value"/> then stays as it was.</summary>
    public bool Dequeue([NotNullWhen(true)] ref T? value)
    {
        lock (m_queue)
        {
            if (!m_queue.TryDequeue(out var first))
                return false;
            value = first;
            return true;
        }
    }

    public void Clear()
    {
        lock (m_queue)
            m_queue.Clear();
    }
}
