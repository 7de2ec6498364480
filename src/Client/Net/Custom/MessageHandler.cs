namespace Vela.Client;

/// <summary>
/// What the features ask of the server, and how they handle its commands: mark a handler with <see cref="ReplyAttribute"/>.
/// Each feature has its own part; here is what several of them use.
/// </summary>
public static partial class MessageHandler
{
    /// <summary>By the role's uid: whether it was already offered the rewards of days that it missed.</summary>
    public static readonly Dictionary<string, bool> activtyReturnDic = [];

    /// <summary>What the overlay waits for is there, or comes no more. Without such a timer it is another's.</summary>
    internal static void EndWait(string timer)
    {
        if (!TimerManager.IsHaveTimer(timer))
            return;
        TimerManager.Destroy(timer);
        UIManager.HideUILoadingPanel(isUI: false);
    }

    // Other players
    public static readonly UserDelegate queryRoleInfoDelegate = new();

    /// <summary>Comes to the aid of a player who has called.</summary>
    public static bool OnLogicResponseCallHelp(long uid) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_RESPONSE_CALLHELP, [uid]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GMINFO_MESSAGE)]
    static void OnMsgGM(int id, ValueList args, object? context) =>
        LogHelper.DebugFormat("GM Message: {0}", args.GetString(2, ""));
}
