namespace Vela.Client;

public static partial class MessageHandler // masters and pupils: what comes of it stands in the role's records
{
    static void SendMaster(CSMasterAprtMsg message, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, [(int)message, .. arguments]);

    /// <summary>Asks somebody to be the master or, of an experienced role, to be the pupil.</summary>
    public static void OnLogicAddMA(string name) => SendMaster(CSMasterAprtMsg.CS_MASTERAPRTC_REQUEST_ADD_MASTER, WideStr.Make(name));
    /// <summary>Parts from a master or a pupil.</summary>
    public static void OnLogicDelectMA(string uid) => SendMaster(CSMasterAprtMsg.CS_MASTERARPTC_REQUEST_DELETE_MASTER, uid);
    public static void OnLogicAgreeMA(string name, MasterAprtcApplyType type) => SendMaster(CSMasterAprtMsg.CS_MASTERARPTC_CONFIRM_MASTER_APPLY, WideStr.Make(name), (int)type);
    public static void OnLogicIgnoreMA(string name, MasterAprtcApplyType type) => SendMaster(CSMasterAprtMsg.CS_MASTERARPTC_DELETE_MASTER_APPLY, WideStr.Make(name), (int)type);
    /// <summary>Looks for a master or pupils. 0 stands for any.</summary>
    /// <param name="lv">The highest level of a range.</param>
    /// <param name="rank">Only so many of the strongest.</param>
    public static void OnLogicRefreshRecommondMA(int sex, int job, int lv, int rank) => SendMaster(CSMasterAprtMsg.CS_MASTERARPTC_REQUEST_REFRESH_RMD, sex, job, lv, rank);
    /// <summary>The pupil has learned enough. There is only one master, so the server needs no id.</summary>
    public static void OnLogicInviteMA(string uid) => SendMaster(CSMasterAprtMsg.CS_MASTERARPTC_INVITED_BECOME_MASTER);
    public static void OnLogicSearchMA(string name) => SendMaster(CSMasterAprtMsg.CS_MASTERARPTC_REQUEST_FIND_MASTER, WideStr.Make(name));

    /// <summary>The records say all.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_MASTER_APRTC)]
    static void OnReceiveMA(int id, ValueList args, object? context) { }

    /// <summary>The guild calls to its hall.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_ACTIVITY_CALL)]
    static void OnMessageActivityCall(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is null || args.GetInt32(0, (int)ActivityCall.AC_NONE_TYPE) != (int)ActivityCall.AC_GUILD_STATION || GameSceneManager.IsStationScene())
            return;
        Notices.Ask(NoticeKind.Asked, static () => SystemPrompt.ShowMsgBox(Local("GuildInformationPanel_ZhaoJiBtn"), Local("GuildInformationPanel_ZJContent"),
            PromptType.Style.CANCEL_OK, static _ => ObjectManager.mRole?.OnClickEnterStationBtn(-1), bSpaceCancel: false), static () => !GameSceneManager.IsStationScene());
    }
}
