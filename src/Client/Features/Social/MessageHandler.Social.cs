namespace Vela.Client;

/// <summary>Whom a call for help goes to.</summary>
public enum CallTypeDefine { CALL_TYPE_TEAM = 1 }

public static partial class MessageHandler // other players
{
    /// <summary>While this timer runs, no player is asked for twice.</summary>
    public const string SearchPlayerTimer = "SearchPlayerTimer";

    const int SecondsToRemember = 60;

    /// <summary>Asks who somebody is; see <see cref="CRoleObject.searchInfoDelegate"/>.</summary>
    /// <param name="bNow">Asks even if the answer of the last minute is still there.</param>
    public static void OnLogicSearchPlayer(string name, QUERY_DATA_TYPE type, bool bNow = false) => OnLogicSearchPlayer([name], type, bNow);

    /// <inheritdoc cref="OnLogicSearchPlayer(string, QUERY_DATA_TYPE, bool)"/>
    public static void OnLogicSearchPlayer(IEnumerable<string> nameList, QUERY_DATA_TYPE type, bool bNow = false)
    {
        var isFresh = !bNow && TimerManager.IsHaveTimer(SearchPlayerTimer);
        object?[] names = [.. nameList.Where(name => !isFresh || ObjectManager.mRole?.searchPlayerInfoDic.ContainsKey(name) != true).Select(WideStr.Make)];
        if (names.Length == 0)
            return;
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_QUERY_DATA, [(int)C2SQueryDataSubMsg.C2S_QUERYDATA_SUBMSG_ATTR, (int)type, .. names]);
        TimerManager.AddTimer(SearchPlayerTimer, SecondsToRemember, static _ => { });
    }

    /// <summary>The same by ids.</summary>
    /// <param name="bRefresh">Asks even if they are known.</param>
    public static void OnLogicSearchPlayerByUID(string uid, QUERY_DATA_TYPE type, bool bRefresh = false) => OnLogicSearchPlayerByUID([uid], type, bRefresh);

    /// <inheritdoc cref="OnLogicSearchPlayerByUID(string, QUERY_DATA_TYPE, bool)"/>
    public static void OnLogicSearchPlayerByUID(IEnumerable<string> uidList, QUERY_DATA_TYPE type, bool bRefresh = false)
    {
        object?[] ids = [.. uidList.Where(uid => bRefresh || ObjectManager.mRole?.searchPlayerInfoDicWithUID.ContainsKey(uid) != true)];
        if (ids.Length > 0)
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_QUERY_DATA, [(int)C2SQueryDataSubMsg.C2S_QUERYDATA_SUBMSG_ATTR_BYUID, (int)type, .. ids]);
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_QUERY_DATA_RSP)]
    static void OnMsgSearchPlayers(int id, ValueList args, object? context)
    {
        var answer = (S2CQueryDataSubMsg)args.GetInt32(0, -1);
        if (answer == S2CQueryDataSubMsg.S2C_QUERYDATA_SUBMSG_ATTR)
            ObjectManager.mRole?.OnMsgSearchPlayers(args, 1);
        if (answer != S2CQueryDataSubMsg.S2C_QUERYDATA_SUBMSG_FAILED)
            return;
        if (UIManager.HasPanel<InteractivePanel>())
            UIManager.HidePanel(nameof(InteractivePanel));
        SystemText.ShowNoneSystemText("840", 2);
        ObjectManager.mRole?.searchInfoDelegate.ExecuteCalls([]); // lists that wait show what they know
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

    // Calls for help

    /// <summary>Calls others to the player's side, if they can walk there.</summary>
    public static bool OnLogicRequestCallHelp(CallTypeDefine type) => CanBeReached(GetString("4", StringType.CallHelp)) && GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_REQUEST_CALLHELP, [(int)type]);

    /// <summary>Pays to call again at once.</summary>
    public static bool OnLogicRequestClearCallCD(CallTypeDefine type) =>
        CanBeReached(Local("CallHelp_Tip")) && GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_CLEAR_CALL_HELP_CD, [(int)type]);

    static bool CanBeReached(string refusal)
    {
        const float height = 1.8f;
        if (ObjectManager.mRole is { } role && GameSceneManager.scene?.IsValidForWalk(role.Position, out _, height, height, ignoreUseData: true) == true)
            return true;
        SystemText.ShowNoneSystemText(refusal, 2);
        return false;
    }

    // For those who keep order

    /// <summary>Silences somebody, or lets the player speak again.</summary>
    /// <param name="state">0 begins, 1 ends it.</param>
    public static void OnNoSpeak(int state, string name, int time) => Supervise(0, state, name, time);

    /// <summary>Locks somebody out of the game, or lets the player in again.</summary>
    /// <inheritdoc cref="OnNoSpeak"/>
    public static void OnFrozenPlayer(int state, string name, int time) => Supervise(1, state, name, time);

    static void Supervise(int what, int state, string name, int time) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GM_OPER, [what, state, WideStr.Make(name), time]);
}
