namespace Vela.Client;

public static partial class MessageHandler // friends, and those who aren't
{
    static bool SendFriend(FriendMsg message, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_FRIEND, [(int)message, .. arguments]);

    /// <summary>Asks somebody to be a friend.</summary>
    public static bool OnLogicAddFriend(string name) => SendFriend(FriendMsg.CS_FRIEND_REQUEST_ADD_FRIEND, WideStr.Make(name), 0);

    /// <summary>Asks several at once.</summary>
    /// <param name="names">Wide texts.</param>
    public static bool OnLogicOneKeAdd(ValueList names) =>
        SendFriend(FriendMsg.CS_FRIEND_ADD_FRIEND_BY_ONE_KEY, [.. Enumerable.Range(0, names.GetCount()).Select(i => WideStr.Make(names.GetString(i, "")))]);

    /// <summary>Says yes to somebody who asked.</summary>
    public static void OnLogicAgreeFriend(string uid)
    {
        SendFriend(FriendMsg.CS_FRIEND_CONFIRM_ADD_FRIEND, uid, 0);
        ObjectManager.mRole?.RemoveApplyFriend(uid);
    }

    /// <summary>Says no to somebody who asked.</summary>
    public static void OnLogicRemoveRecommond(string uid)
    {
        SendFriend(FriendMsg.CS_FRIEND_DELETE_APPLY, uid);
        ObjectManager.mRole?.RemoveApplyFriend(uid);
    }

    /// <summary>Ends a friendship, if the player is sure.</summary>
    public static void OnLogicDeleteFriend(string name) => AskAbout("IsRemoveFriend", name, FriendMsg.CS_FRIEND_REQUEST_DELETE_FRIEND);

    /// <summary>Nothing that this player says is heard any more, if the player is sure.</summary>
    public static void OnLogicAddBlackList(string name) => AskAbout("MoveToBlack", name, FriendMsg.CS_FRIEND_ADD_BLACKLIST);

    static void AskAbout(string question, string name, FriendMsg message) =>
        SystemPrompt.ShowMsgBox("", Local(question, name), PromptType.Style.CANCEL_OK, _ => SendFriend(message, WideStr.Make(name)));

    public static void OnLogicRemoveBlackList(string name) => SendFriend(FriendMsg.CS_FRIEND_DELETE_BLACKLIST, WideStr.Make(name));

    /// <summary>Looks for players; see <see cref="CRoleObject.friendRecommendRecord"/>.</summary>
    /// <param name="name">Letters of the name; empty for whom the server proposes.</param>
    /// <param name="sex">0 for both.</param>
    public static void OnLogicSearchPerson(string name, int sex) => SendFriend(FriendMsg.CS_FRIEND_REFRESH_FRIEND_RMD, sex, WideStr.Make(name));

    /// <summary>Has the server tell anew who is near; see <see cref="CRoleObject.nearRecommendRecord"/>.</summary>
    internal static bool OnLogicFindNearby() => SendFriend(FriendMsg.CS_FRIEND_ALL_NEARBY);

    /// <summary>What the role says of itself.</summary>
    public static void OnLogicChangeSign(string sign) => SendFriend(FriendMsg.CS_FRIEND_CHANGE_PERSONALITY_SIGN, WideStr.Make(sign));

    // Sworn friends

    public static void OnLogicRequestSworn(string uid) => SendFriend(FriendMsg.CS_FRIEND_APPLAY_SWORN, uid);
    public static void OnClientReplySwornResult(string name, int result) => SendFriend(FriendMsg.CS_FRIEND_APPLAY_SWORN_REPLY, WideStr.Make(name), result);
    public static void OnSwornModifyAppellation(string name, string appellation) => SendFriend(FriendMsg.CS_FRIEND_CHANGE_FRIEND_TITILE, WideStr.Make(name), WideStr.Make(appellation));
    public static void OnLogicRemoveSworn(string name) => SendFriend(FriendMsg.CS_FRIEND_DEL_SWORN, WideStr.Make(name));

    /// <summary>Calls somebody to help; without a name, whoever hears it.</summary>
    public static void OnClientFindHelper(string? name) => SendFriend(FriendMsg.CS_FRIEND_SEEK_AID, string.IsNullOrEmpty(name) ? [] : [WideStr.Make(name)]);
    public static void OnClientAgreeHelp(string name) => SendFriend(FriendMsg.CS_FRIEND_AID, WideStr.Make(name));

    // What comes back

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_FRIEND)]
    static void OnReceiveFriendMsg(int id, ValueList args, object? context)
    {
        const int asks = 4, answered = 5;
        switch (args.GetInt32(0, 0))
        {
            case asks:
                ObjectManager.mRole?.OnMsgApplyFriendCallBack(args, 1);
                break;
            case answered:
                ObjectManager.mRole?.OnMsgApplyFriendResultCallBack(args, 1);
                break;
        }
    }
}
