namespace Vela.Client.Core;

public interface ITPool<T>
{
    T Create();
    void Destory(T p);
    /// <summary>Drops kept objects: all, or only those beyond what the pool started with.</summary>
    void Purge(bool bAll);
    bool InPool(T p);
}

public interface ITPoolFactory<out T>
{
    T Create();
}

/// <summary>Drops what an object holds for one use, before it is used again.</summary>
public interface IReleaseAble
{
    void Release();
}

public sealed class TPoolFactory<T> : ITPoolFactory<T> where T : new()
{
    public T Create() => new();
}

/// <summary>
/// Keeps a limited number of free objects; the last one given back is the first taken.
/// Objects come out as they went in: whoever gives one back resets it.
/// </summary>
public class TPool<T> : ITPool<T>
{
    readonly Stack<T> _free;
    readonly ITPoolFactory<T> _factory;
    readonly int _max;
    readonly int _initial;

    public TPool(ITPoolFactory<T> factory, int nMaxPools, int nInitPools)
    {
        _factory = factory;
        _max = nMaxPools;
        _initial = Math.Min(nMaxPools, nInitPools);
        _free = new Stack<T>(_initial);
        for (var i = 0; i < _initial; i++)
            _free.Push(factory.Create());
    }

    public T Create() => _free.TryPop(out var kept) ? kept : _factory.Create();

    public virtual void Destory(T p)
    {
        if (_free.Count < _max)
            _free.Push(p);
    }

    public void Purge(bool bAll)
    {
        var keep = bAll ? 0 : _initial;
        while (_free.Count > keep)
            _free.Pop();
    }

    public bool InPool(T p) => _free.Contains(p);
}

/// <summary>A <see cref="TPool{T}"/> that resets what it takes back.</summary>
public sealed class TPoolEx<T>(ITPoolFactory<T> factory, int nMaxPools, int nInitPools) : TPool<T>(factory, nMaxPools, nInitPools)
    where T : IReleaseAble
{
    public override void Destory(T p)
    {
        p.Release();
        base.Destory(p);
    }
}

/// <summary>Makes any pool safe to use from several threads.</summary>
public sealed class TThreadPool<T>(ITPool<T> pool) : ITPool<T>
{
    readonly Lock _lock = new();

    public T Create()
    {
        lock (_lock)
            return pool.Create();
    }

    public void Destory(T p)
    {
        lock (_lock)
            pool.Destory(p);
    }

    public void Purge(bool bAll)
    {
        lock (_lock)
            pool.Purge(bAll);
    }

    public bool InPool(T p)
    {
        lock (_lock)
            return pool.InPool(p);
    }
}
