/*
 * Sends the player's bounty requests and deals out the server's answers. Requests go through
 * AskBoard, which puts the kind of message before its values; answers have the same shape and
 * arrive in OnMsgWantedCallBack. That method first lets the role update its data or shows a text,
 * then tells the panel, if there is one. The panel draws from the role's lists, so this order has
 * to stay.
 */
using static Vela.Client.MessageDefine.OfferRewardS2CMsg;

namespace Vela.Client;

public static partial class MessageHandler // bounties
{
    public static void OnLogicWantedPublish(string targetUid, int reward) => AskBoard(WantedC2SMsg.OFFER_REWARD_CS_ISSUE_REWARD, targetUid, reward);
    public static void OnLogicWantedRequestWantedList() => AskBoard(WantedC2SMsg.OFFER_REWARD_CS_REQUEST_LIST);
    public static void OnLogicWantedGetTask(string uid) => AskBoard(WantedC2SMsg.OFFER_REWARD_CS_ACCEPT_TASK, uid);
    public static void OnLogicWantedRequestMyWantedList() => AskBoard(WantedC2SMsg.OFFER_REWARD_CS_REQUEST_OFFER_INFO);
    public static void OnLogicWantedRequestMyRewardList() => AskBoard(WantedC2SMsg.OFFER_REWARD_CS_REQUEST_SEIZE_INFO);
    /// <summary>Settles an own bounty that is over.</summary>
    public static void OnLogicWantedGetReward(string uid) => AskBoard(WantedC2SMsg.OFFER_REWARD_CS_RECEIPT_REWARD, uid);
    public static void OnLogicWantedAddReward(string uid, int amount) => AskBoard(WantedC2SMsg.OFFER_REWARD_CS_ADD_REWARD, uid, amount);
    public static void OnLogicWantedRequsetTaskAcceptList(string uid) => AskBoard(WantedC2SMsg.OFFER_REWARD_CS_REQUEST_ACCEPT_LIST, uid);
    public static void OnLogicWantedGiveUpTask(string uid) => AskBoard(WantedC2SMsg.OFFER_REWARD_CS_GIVE_UP_TASK, uid);
    public static void OnLogicWantedRequsetTaskTrackTarget() => AskBoard(WantedC2SMsg.OFFER_REWARD_CS_TRACK_TARGET);

    /// <summary>
    /// The kind goes first and the values follow: adding 50 to bounty "a" sends the kind, "a" and
    /// 50.
    /// </summary>
    static void AskBoard(WantedC2SMsg what, params Args more) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_OFFER_REWARD, [(int)what, .. more]);

    /// <summary>
    /// Data for the role are dropped while there is none, but texts, notices and the panel still
    /// get their turn. A kind without a case here goes on to the panel alone.
    /// </summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_OFFER_REWARD)]
    public static void OnMsgWantedCallBack(int id, ValueList args, object? context)
    {
        // Value 0 is the kind of message, so what the handlers read starts at 1.
        const int first = 1;
        var role = ObjectManager.mRole;
        switch ((OfferRewardS2CMsg)args.GetInt32(0, 0))
        {
            case OFFER_REWARD_SC_OR_LIST: role?.OnMsgWantedGetWantedList(args, first); break;
            case OFFER_REWARD_SC_OFFER_INFO: role?.OnMsgWantedGetMyWanted(args, first); break;
            case OFFER_REWARD_SC_SEIZE_INFO: role?.OnMsgWantedGetMyRewardist(args, first); break;
            case OFFER_REWARD_SC_TASK_COMPLETE: role?.OnMsgWantedTaskComplete(args, first); break;
            case OFFER_REWARD_SC_ACCEPT_LIST: role?.OnMsgWantedTaskAcceptList(args, first); break;
            case OFFER_REWARD_SC_TAKE_REWARD_SUC: role?.OnMsgWantedTakeMyWantedRewardSus(args, first); break;
            case OFFER_REWARD_SC_REV_TRACK_INFO: role?.OnMsgWantedWantedTrack(args, first); break;
            case OFFER_REWARD_SC_ISSUE_TASK_SUC: SystemText.ShowNoneSystemText("Wanted_Publish_SUS", 2); break;
            // Giving up ends the hunt at once. The row goes from the list in the panel's
            // OnMsgWanted, or with the next list from the server.
            case OFFER_REWARD_SC_GIVE_UP_TASK_SUC:
                SystemText.ShowNoneSystemText("Wanted_Task_Give_SUC", 2);
                role?.ClearWantedTask();
                break;
            case OFFER_REWARD_SC_ADD_TASK_REWARD_SUC: SystemText.ShowNoneSystemText("Wanted_Add_Award_SUC", 2); break;
            case OFFER_REWARD_SC_TAKE_TASK_SUC: SystemText.ShowNoneSystemText("Wanted_Take_Task_SUC", 2); break;
            case OFFER_REWARD_SC_NOTICE_ISSUER_TASK_SUC: TellIssuer("WantedPanel_Completed", args); break;
            case OFFER_REWARD_SC_NOTICE_ISSUER_TASK_ACEEPT: TellIssuer("WantedPanel_BeAccpeted", args); break;
            case OFFER_REWARD_SC_SUCCEED_BROADCAST: OnMsgAwardNoticeToChat(args, first); break;
        }
        // Comes after the switch: for a settled bounty, say, the panel only redraws the list from
        // which the role has just removed it.
        UIManager.GetPanelScript<WantedPanel>()?.OnMsgWanted(id, args);
    }

    static void TellIssuer(string key, ValueList args)
    {
        // The text is made now, while the message is at hand. It also names the notice, so that
        // news about different players have different names.
        var news = Local(key, args.GetWideStr(1, ""));
        Notices.Ask(NoticeKind.Happened, () => SystemPrompt.ShowMsgBox("BountyTitle", news), name: news);
    }

    /// <summary>Everybody hears of a bounty that was earned, with a link to the board. All gaps are filled at once: a name may hold a sign that looks like one.</summary>
    static void OnMsgAwardNoticeToChat(ValueList args, int start)
    {
        const string colour = TextColors.Link;
        // Offsets count from start. With start 1 the publisher's name is value 2 and the VIP level
        // 3, the reward 4, the hunter's VIP level 6 and the name 7. Markup is taken out of the
        // name before GenerateVipName adds its own.
        string Named(int vip, int name) => ChatModule.GenerateVipName(args.GetInt32(start + vip, 0), ChatModule.CleanMarkup(args.GetWideStr(start + name, "")));
        var (publisher, hunter) = (Named(vip: 2, name: 1), Named(vip: 5, name: 6));
        // The link carries the class name of the panel, so renaming WantedPanel changes what is
        // sent.
        var link = new ChatUrl(ChatUrl.UrlType.Link, "", Local("ChatPanelUrl_Award"), $"{(int)ChatUrl.UrlType.Link},{nameof(WantedPanel)}:0", colour);
        // The link is added after the gaps are filled, so its own signs are not taken for gaps.
        var notice = Local("ChatPanelNotic_Award", publisher, hunter, args.GetInt32(start + 3, 0)) + link.Format();
        ChatModule.SendToChannelBySystem(ChatType.World, notice, bPMP: true);
        // Only for a role in a guild; a missing role or guild name fails the pattern too.
        if (ObjectManager.mRole is { mstrGuildName.Length: > 0 })
            ChatModule.SendToChannelBySystem(ChatType.Guild, notice, bPMP: false, isEcho: true);
    }
}
