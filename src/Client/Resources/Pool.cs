namespace Vela.Client;

/// <summary>Keeps used objects for the next one who needs one: last in, first out. Main thread only.</summary>
public sealed class Pool<T>(Action<T>? actionOnGet, Action<T>? actionOnRecycle) where T : class, new()
{
    readonly Stack<T> _free = new();

    /// <summary>Objects made so far.</summary>
    public int count { get; private set; }

    public int inactiveCount => _free.Count;

    /// <summary>Objects in use.</summary>
    public int activeCount => count - inactiveCount;

    public T Get()
    {
        if (!_free.TryPop(out var element))
        {
            element = new T();
            count++;
        }
        actionOnGet?.Invoke(element);
        return element;
    }

    public void Recycle(T element)
    {
        // Only the last one is looked at: walking all free objects would cost more than the pool saves.
        if (_free.TryPeek(out var last) && ReferenceEquals(last, element))
            throw new InvalidOperationException("Internal error. Trying to destroy object that is already released to pool.");
        actionOnRecycle?.Invoke(element);
        _free.Push(element);
    }

    public void Clear()
    {
        _free.Clear();
        count = 0;
    }
}
