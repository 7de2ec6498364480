namespace Vela.Client.Core;

/// <summary>Keeps every free object; the first one given back is the first taken.</summary>
public static class TObjectPool<T> where T : new()
{
    static readonly Queue<T> m_pools = new();

    public static T GetObject() => m_pools.TryDequeue(out var kept) ? kept : new T();
    public static void FreeObject(T obj) => m_pools.Enqueue(obj);
}

/// <summary>An object that is made ready for each use.</summary>
public interface IInitObject<in TArgs>
{
    bool Initilize(TArgs args);
    bool Release();
}

public interface IInitObject : IInitObject<Args>;
public interface IInitObjectByVarList : IInitObject<ValueList>;

public abstract class TObjectPool<T, TArgs> where T : IInitObject<TArgs>, new()
{
    public static T GetObject(TArgs args)
    {
        var obj = TObjectPool<T>.GetObject();
        obj.Initilize(args);
        return obj;
    }

    public static void FreeObject(T obj)
    {
        obj.Release();
        TObjectPool<T>.FreeObject(obj);
    }
}

public abstract class TObjectPoolEx<T> : TObjectPool<T, Args> where T : IInitObject, new();
public abstract class TObjectPoolInitVarList<T> : TObjectPool<T, ValueList> where T : IInitObjectByVarList, new();
