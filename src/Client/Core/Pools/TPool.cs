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

/// <summary>Makes any pool safe to use from several threads. It holds its lock meanwhile: what it wraps must not ask it for anything.</summary>
public sealed class TThreadPool<T>(ITPool<T> pool) : ITPool<T>
{
    // One that can put threads to sleep takes longer than all else here: each message takes and gives back dozens of values.
    SpinLock _lock = new(enableThreadOwnerTracking: false);

    public T Create()
    {
        var isOurs = false;
        try
        {
            _lock.Enter(ref isOurs);
            return pool.Create();
        }
        finally
        {
            Leave(isOurs);
        }
    }

    public void Destory(T p)
    {
        var isOurs = false;
        try
        {
            _lock.Enter(ref isOurs);
            pool.Destory(p);
        }
        finally
        {
            Leave(isOurs);
        }
    }

    public void Purge(bool bAll)
    {
        var isOurs = false;
        try
        {
            _lock.Enter(ref isOurs);
            pool.Purge(bAll);
        }
        finally
        {
            Leave(isOurs);
        }
    }

    public bool InPool(T p)
    {
        var isOurs = false;
        try
        {
            _lock.Enter(ref isOurs);
            return pool.InPool(p);
        }
        finally
        {
            Leave(isOurs);
        }
    }

    void Leave(bool isOurs)
    {
        if (isOurs)
            _lock.Exit(useMemoryBarrier: false);
    }
}
