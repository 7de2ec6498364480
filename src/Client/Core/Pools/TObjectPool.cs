namespace Vela.Client.Core;

/// <summary>Keeps every free object; the first one given back is the first taken.</summary>
public static class TObjectPool<T> where T : new()
{
    static readonly Queue<T> m_pools = new();

    public static T GetObject() => m_pools.TryDequeue(out var kept) ? kept : new T();
    public static void FreeObject(T obj) => m_pools.Enqueue(obj);
}

/// <summary>An object that is made ready for each use.</summary>
public interface IInitObject
{
    bool Initilize(Args args);
    bool Release();
}

/// <summary><see cref="IInitObject"/> with typed values.</summary>
public interface IInitObjectByVarList
{
    bool Initilize(ValueList args);
    bool Release();
}

public static class TObjectPoolEx<T> where T : IInitObject, new()
{
    public static T GetObject(Args args)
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

public static class TObjectPoolInitVarList<T> where T : IInitObjectByVarList, new()
{
    public static T GetObject(ValueList args)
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
