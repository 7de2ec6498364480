using Vela.Client.Core;
using static Vela.Client.MessageDefine;
using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>Whom a call for help goes to.</summary>
public enum CallTypeDefine { CALL_TYPE_TEAM = 1 }

public static partial class MessageHandler // other players
{
    /// <summary>Asks who somebody is; see <see cref="CRoleObject.searchInfoDelegate"/>.</summary>
    public static bool OnLogicSearchPlayer(string name, QUERY_DATA_TYPE type) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_QUERY_DATA,
        [(int)C2SQueryDataSubMsg.C2S_QUERYDATA_SUBMSG_ATTR, (int)type, WideStr.Make(name)]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_QUERY_DATA_RSP)]
    static void OnMsgSearchPlayers(int id, ValueList args, object? context)
    {
        if ((S2CQueryDataSubMsg)args.GetInt32(0, 0) == S2CQueryDataSubMsg.S2C_QUERYDATA_SUBMSG_ATTR)
        {
            ObjectManager.mRole?.OnMsgSearchPlayers(args, 1);
            return;
        }
        if (UIManager.HasPanel<InteractivePanel>())
            UIManager.HidePanel(nameof(InteractivePanel));
        SystemText.ShowNoneSystemText(GetString("840", StringType.CommonLocal), 2);
    }

    /// <summary>Asks for properties of a player; see <see cref="ChatModule.RegistQueryPlayerInfo"/>.</summary>
    public static bool OnLogicQueryPlayerInfo(string name, IEnumerable<string> properties) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GET_PLAYER_PROP_DATA, [0, WideStr.Make(name), .. properties]);

    /// <summary>The answer: for each property its name, its kind and, if it has one of these kinds, its value.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GET_PLAYER_PROP_RSP)]
    static void OnMsgPlayerInfo(int id, ValueList args, object? context)
    {
        if (args.GetInt32(0, -1) != 0)
            return;
        var values = new Dictionary<string, PlayerQueryInfo>();
        for (var i = 3; i + 1 < args.GetCount();)
        {
            var (name, type) = (args.GetString(i, ""), (VarType)(args.GetInt32(i + 1, 0) & 0xFF));
            i += 2;
            object? value = null;
            if (type is >= VarType.VT_BOOL and <= VarType.VT_WIDESTR)
                value = Boxed(args.GetValue(i++), type);
            values.TryAdd(name, new(name, type, value));
        }
        ChatModule.OnPlayerQueryInfoCallback(args.GetWideStr(2, ""), values);
    }

    static object? Boxed(Value? value, VarType type) => type switch
    {
        _ when value is null || value.ValueType != type => null,
        VarType.VT_BOOL => value.GetBool(),
        VarType.VT_INT32 => value.GetInt32(),
        VarType.VT_INT64 => value.GetInt64(),
        VarType.VT_F32 => value.GetFloat(),
        VarType.VT_F64 => value.GetDouble(),
        _ => value.GetString(),
    };

    /// <summary>Nothing that this player says is heard any more, if the player is sure.</summary>
    public static void OnLogicAddBlackList(string name) =>
        SystemPrompt.ShowMsgBox("", GetString("MoveToBlack", StringType.CommonLocal, [name]), PromptType.Style.CANCEL_OK, _ => SendFriend(FriendMsg.CS_FRIEND_ADD_BLACKLIST, WideStr.Make(name)));

    public static void OnLogicRemoveBlackList(string name) => SendFriend(FriendMsg.CS_FRIEND_DELETE_BLACKLIST, WideStr.Make(name));

    public static bool OnLogicAddFriend(string name) => SendFriend(FriendMsg.CS_FRIEND_REQUEST_ADD_FRIEND, WideStr.Make(name), 0);

    /// <summary>Has the server tell anew who is near; see <see cref="CRoleObject.nearRecommendRecord"/>.</summary>
    internal static bool OnLogicFindNearby() => SendFriend(FriendMsg.CS_FRIEND_ALL_NEARBY);

    /// <summary>Calls others to the player's side.</summary>
    public static bool OnLogicRequestCallHelp(CallTypeDefine type) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_REQUEST_CALLHELP, [(int)type]);

    static bool SendFriend(FriendMsg message, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_FRIEND, [(int)message, .. arguments]);
}
