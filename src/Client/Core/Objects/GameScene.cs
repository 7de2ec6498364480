namespace Vela.Client.Core;

public interface IGameScene : IGameObjectContainer;

/// <summary>The scene that the player is in, with properties of its own. Its objects go by the text of their object id.</summary>
public sealed class GameScene : GameObjectContainer, IGameScene
{
    readonly GameSceneListener gameSceneListener = new();

    public GameScene()
    {
        SetDestoryOnRemove(true);
        SetDataListener(gameSceneListener);
    }
}

/// <summary>Passes changes of the scene's properties on by name. The first value of a property is no change.</summary>
public sealed class GameSceneListener : IGameObjectDataListener
{
    readonly Dictionary<string, List<Action<string>>> mPropChangeDicts = [];

    public void RegistPropChange(string strPropName, Action<string> onPropChange)
    {
        if (!mPropChangeDicts.TryGetValue(strPropName, out var callbacks))
            mPropChangeDicts[strPropName] = callbacks = [];
        if (!callbacks.Contains(onPropChange))
            callbacks.Add(onPropChange);
    }

    public void UnRegistPropChange(string strPropName, Action<string> onPropChange)
    {
        if (mPropChangeDicts.TryGetValue(strPropName, out var callbacks) && callbacks.Remove(onPropChange) && callbacks.Count == 0)
            mPropChangeDicts.Remove(strPropName);
    }

    public void OnPropValueChanged(IGameObject obj, string strName, Value value)
    {
        if (!mPropChangeDicts.TryGetValue(strName, out var callbacks))
            return;
        for (var i = 0; i < callbacks.Count; i++)
        {
            try
            {
                callbacks[i](strName);
            }
            catch (Exception e) // one listener's mistake must not silence the others
            {
                LogHelper.Exception(e);
            }
        }
    }
}
