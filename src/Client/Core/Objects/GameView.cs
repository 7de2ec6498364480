namespace Vela.Client.Core;

/// <summary>A container of the server, such as the bag. Its items go by the text of their slot.</summary>
public interface IGameView : IGameObjectContainer
{
    void SetCapacity(int nCapacity);
    int GetCapacity();
}

public sealed class GameView : GameObjectContainer, IGameView
{
    int m_nCapacity = 32;

    public GameView() => SetDestoryOnRemove(true);

    public void SetCapacity(int nCapacity) => m_nCapacity = nCapacity;
    public int GetCapacity() => m_nCapacity;

    /// <summary>Takes an <see cref="IGameViewObject"/> in, if there is room.</summary>
    public override bool AddObject(string ident, IGameObject obj)
    {
        if (obj is not IGameViewObject)
            throw new ArgumentException($"a view holds view items only, not {obj}", nameof(obj));
        return ObjectCount() < m_nCapacity && base.AddObject(ident, obj);
    }
}

/// <summary>An item in a view.</summary>
public interface IGameViewObject : IGameObject
{
    /// <summary>Id of the view that holds the item.</summary>
    void SetOwner(int nViewId);
    int GetOwner();
}

public sealed class GameViewObject : LGameObject, IGameViewObject
{
    int m_nOwner = -1;

    public void SetOwner(int nViewId) => m_nOwner = nViewId;
    public int GetOwner() => m_nOwner;
}
