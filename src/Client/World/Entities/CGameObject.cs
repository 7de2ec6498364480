using Vela.Client.Core;

namespace Vela.Client;

/// <summary>An entity of the scene as the client shows it.</summary>
public partial class CGameObject
{
    /// <summary>The text form of its object id, by which everything finds it.</summary>
    public string mstrIdent { get; protected set; } = "";

    /// <summary>What the server tells of it.</summary>
    public IGameSceneObject? mDataObject { get; protected set; }
}
