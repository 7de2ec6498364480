using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;

namespace Vela.Client.Core;

/// <summary>Numbers of the connections that a hub can have.</summary>
public enum EmNetId
{
    /// <summary>The one in use, to a game or a fight server. All others are extra ones.</summary>
    EM_NET_MAIN = 0,
    EM_NET_FIGHT = 1,
    EM_NET_EXTRA_1 = 2,
}

/// <summary>
/// The hub for all that comes from the game server: the connection, the mirrored objects,
/// and who listens to the server's commands. Main thread only.
/// </summary>
public interface IGameCore
{
    /// <summary>Text of the id of the player's own object; empty outside a scene.</summary>
    string GetPlayerIdent();
    void SetPlayerIdent(string value);
    /// <summary>None before the first scene and after a reset.</summary>
    IGameScene? GetCurrentScene();
    IGameSceneObject? GetCurrentPlayer();
    bool IsPlayer(string ident);
    IGameSceneObject? GetSceneObject(string ident);

    // The server's containers go by the text of their number, such as "17" for the bag, and items by that of their slot.
    IGameView? GetView(string view_ident);
    IGameViewObject? GetViewObject(string view_ident, string item_ident);
    int GetViewCount();
    void GetViewList(ValueList retList);

    /// <summary>Forgets scene, views, roles and menus.</summary>
    bool ResetGame();
    /// <summary>Once a frame: handles what has come, and keeps the connection alive.</summary>
    void Update();

    IClientNetwork? GetMainNet();
    void SetMainNet(IClientNetwork? net);
    IClientNetwork? GetExtraNet(int nExtraId);
    void SetExtraNet(int nExtraId, IClientNetwork? net);
    bool SendMainMessage(IMessage msg);
    bool SendExtraMessage(int nExtraId, IMessage msg);
    Requester GetMainRequester();

    // Base messages by GlobalServerMsg, and the features' commands by their number.
    void SetMainListener(int nMsgId, TIntCallback<IMessage>.FnCallBack callback, object? context);
    void SetMainCustomListener(int nCustomId, TIntCallback<ValueList>.FnCallBack callback, object? context);
    void SetExtraListener(int nExtraId, int nMsgId, TIntCallback<IMessage>.FnCallBack callback, object? context);
    void SetExtraCustomListener(int nExtraId, int nCustomId, TIntCallback<ValueList>.FnCallBack callback, object? context);
    void RemoveMainListener(int nMsgId, TIntCallback<IMessage>.FnCallBack callback);
    void RemoveMainCustomListener(int nCustomId, TIntCallback<ValueList>.FnCallBack callback);
    void RemoveExtraListener(int nExtraId, int nMsgId, TIntCallback<IMessage>.FnCallBack callback);
    void RemoveExtraCustomListener(int nExtraId, int nCustomId, TIntCallback<ValueList>.FnCallBack callback);

    /// <summary>Roles of the account, as the last login listed them.</summary>
    int GetRoleCount();
    RoleData? GetRole(int index);
    int GetMenuCount();
    MenuData? GetMenu(int index);

    /// <summary>Digests of the server's schemas; none before they came.</summary>
    string? GetPropertyTableMd5();
    string? GetRecordTableMd5();

    /// <summary>There are no statistics to write: always raises.</summary>
    bool DumpStat(string file_name) => throw new NotImplementedException();
}
