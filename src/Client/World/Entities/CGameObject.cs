using Vela.Client.Core;

namespace Vela.Client;

/// <summary>An entity of the scene as the client shows it.</summary>
public partial class CGameObject
{
    /// <summary>The text form of its object id, by which everything finds it.</summary>
    public string mstrIdent { get; protected set; } = "";

    /// <summary>What the server tells of it.</summary>
    public IGameSceneObject? mDataObject { get; protected set; }

    /// <summary>Its side in battles, a <see cref="MessageDefine.EnumCamp"/>.</summary>
    public int Camp
    {
        get
        {
            var camp = -1;
            mDataObject?.QueryPropInt("Camp", ref camp);
            return camp;
        }
    }

    /// <summary>Where it is drawn; none before that.</summary>
    public Transform? mVisualTrans { get; protected set; }

    /// <summary>The assembled model, once it is loaded.</summary>
    public SceneObject? mFBX { get; protected set; }

    /// <summary>It is bound to its server object and known to the <see cref="ObjectManager"/>.</summary>
    public virtual void on_add_object() { }

    /// <summary>The server takes it away; everything is still there.</summary>
    public virtual void OnRemoveObjectBefore(bool bImmediatelyDelete) { }
}
