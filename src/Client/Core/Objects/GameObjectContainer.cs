/*
 * Lets a mirrored object hold others by passing each call on to a GameObjectManager of its own,
 * which keeps the order, names what comes in and refuses empty or taken idents. With
 * SetDestoryOnRemove(true) the manager calls Empty on each leaving object just before it drops it,
 * as GameScene asks for in its constructor.
 */
namespace Vela.Client.Core;

/// <summary>A mirrored object that holds others, by ident.</summary>
public interface IGameObjectContainer : IGameObject
{
    bool FindObject(string ident);
    bool AddObject(string ident, IGameObject obj);
    bool RemoveObject(string ident);
    IGameObject? GetObject(string ident);
    void ClearObjects();
    void GetObjectKeys(ValueList? result);
    void Foreach(Func<string, IGameObject, bool> prep);
    List<IGameObject> GetObjectList();
    int ObjectCount();
    bool SwapIdent(string firstIdent, string secondIdent);
}

public class GameObjectContainer : LGameObject, IGameObjectContainer
{
    readonly GameObjectManager m_manager = new();

    /// <summary>Whether an object that leaves is emptied.</summary>
    public void SetDestoryOnRemove(bool bDestory) => m_manager.OnRemoveObject = bDestory ? Empty : null;

    /// <summary>
    /// The cast makes it a rule that, once emptying is on, held objects derive from LGameObject.
    /// </summary>
    static void Empty(IGameObject obj) => ((LGameObject)obj).Reset();

    public bool FindObject(string ident) => m_manager.FindObject(ident);
    public virtual bool AddObject(string ident, IGameObject obj) => m_manager.AddObject(ident, obj);
    public bool RemoveObject(string ident) => m_manager.RemoveObject(ident);
    public IGameObject? GetObject(string ident) => m_manager.GetObject(ident);
    public void ClearObjects() => m_manager.ClearObjects();
    public void GetObjectKeys(ValueList? result) => m_manager.GetObjectKeys(result);
    /// <summary>
    /// Runs inside the manager's enumeration, so prep must not add or remove objects; GetObjectList
    /// gives a copy for that.
    /// </summary>
    public void Foreach(Func<string, IGameObject, bool> prep) => m_manager.Foreach(prep);
    public List<IGameObject> GetObjectList() => m_manager.GetObjectList();
    public int ObjectCount() => m_manager.ObjectCount();
    public bool SwapIdent(string firstIdent, string secondIdent) => m_manager.SwapIdent(firstIdent, secondIdent);
}
