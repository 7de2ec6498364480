namespace Vela.Client.Core;

/// <summary>The one <typeparamref name="T"/> of the process, made when first asked for.</summary>
public class TSinglton<T> where T : new()
{
    static readonly T ms_pObject = new();

    public static T Instance() => ms_pObject;
}

public sealed class TSinglonFactory<T> : TSinglton<T>, ITPoolFactory<T> where T : new()
{
    public T Create() => Instance();
}

/// <summary>A pool in form only: it keeps nothing and asks its factory each time.</summary>
public class TSamplePool<T>(ITPoolFactory<T> factory) : ITPool<T>
{
    public T Create() => factory.Create();
    public virtual void Destory(T p) { }
    public void Purge(bool bAll) { }
    public bool InPool(T p) => false;
}

/// <summary>Hands out the one <typeparamref name="T"/> of the process and resets it when it comes back.</summary>
public class TSinglonPools<T>() : TSamplePool<T>(new TSinglonFactory<T>()) where T : IReleaseAble, new()
{
    public override void Destory(T p) => p.Release();
}

/// <summary>Where the whole process takes and gives back objects of one type.</summary>
public sealed class PoolMgr<T> : TSinglton<PoolMgr<T>>, ITPool<T>
{
    ITPool<T> m_pReal = null!; // there is no pool before Init

    public void Init(ITPool<T> pools) => m_pReal = pools;

    public T Create() => m_pReal.Create();
    public void Destory(T p) => m_pReal.Destory(p);
    public void Purge(bool bAll) => m_pReal.Purge(bAll);
    public bool InPool(T p) => m_pReal.InPool(p);
}

/// <summary>One <typeparamref name="T"/> for the whole process, set by whoever has it.</summary>
public static class TGlobalVar<T>
{
    public static T? ms_pObject;
}
