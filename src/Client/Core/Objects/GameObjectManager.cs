namespace Vela.Client.Core;

public delegate void EventRemoveObject(IGameObject obj);

/// <summary>Mirrored objects by ident, in the order in which they came.</summary>
public sealed class GameObjectManager
{
    readonly OrderedDictionary<string, IGameObject> m_dictObject = [];

    /// <summary>Gets each object that leaves, while it can still be found here.</summary>
    public EventRemoveObject? OnRemoveObject { get; set; }

    public int ObjectCount() => m_dictObject.Count;
    public bool FindObject(string ident) => m_dictObject.ContainsKey(ident);
    public IGameObject? GetObject(string ident) => m_dictObject.TryGetValue(ident, out var obj) ? obj : null;
    public List<IGameObject> GetObjectList() => [.. m_dictObject.Values];

    /// <summary>Takes an object in and names it. A refused object keeps the new name.</summary>
    public bool AddObject(string ident, IGameObject obj)
    {
        if (string.IsNullOrEmpty(ident))
        {
            LogHelper.ErrorFormat("add object failed, ident is {0}, obj is {1}", ident, obj);
            return false;
        }
        Name(obj, ident);
        if (m_dictObject.TryAdd(ident, obj))
            return true;
        LogHelper.ErrorFormat("add object failed, ident: {0} is already exist!", ident);
        return false;
    }

    public bool RemoveObject(string ident)
    {
        if (GetObject(ident) is not { } obj)
            return false;
        OnRemoveObject?.Invoke(obj);
        return m_dictObject.Remove(ident);
    }

    public void ClearObjects()
    {
        if (OnRemoveObject != null)
        {
            foreach (var obj in m_dictObject.Values)
                OnRemoveObject(obj);
        }
        m_dictObject.Clear();
    }

    public void GetObjectKeys(ValueList? result)
    {
        if (result == null)
            return;
        foreach (var ident in m_dictObject.Keys)
            result.AddString(ident);
    }

    /// <summary>Calls <paramref name="prep"/> for each object until it answers true.</summary>
    public void Foreach(Func<string, IGameObject, bool> prep)
    {
        foreach (var (ident, obj) in m_dictObject)
        {
            if (prep(ident, obj))
                return;
        }
    }

    /// <summary>Two objects change places: each is found under the other's ident and carries it.</summary>
    public bool SwapIdent(string firstIdent, string secondIdent)
    {
        if (GetObject(firstIdent) is not { } first || GetObject(secondIdent) is not { } second)
            return false;
        m_dictObject[firstIdent] = second;
        m_dictObject[secondIdent] = first;
        Name(second, firstIdent);
        Name(first, secondIdent);
        return true;
    }

    static void Name(IGameObject obj, string ident)
    {
        obj.SetIdent(ident);
        obj.SetHash(Tools.GetHashValueCase(ident));
    }
}
