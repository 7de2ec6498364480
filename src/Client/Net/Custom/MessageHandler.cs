using Vela.Client.Core;

namespace Vela.Client;

/// <summary>
/// What the features ask of the server, and how they handle its commands: mark a handler with <see cref="ReplyAttribute"/>.
/// Each feature has its own part; here is what several of them use.
/// </summary>
public static partial class MessageHandler
{
    public enum PayRebateType { NONE, OLD, NEW }

    /// <summary>A guild's flag in the night city.</summary>
    public sealed class SceneFlagInfo
    {
        public int id;
        public string guildName = "";
        public int flagType;
    }

    /// <summary>The same as its own guild knows it.</summary>
    public sealed class GuildFlagInfo
    {
        public int id, flagType, coolDowm;
        public float hp;
        public int time;
    }

    // Items and equipment
    /// <summary>Gets each item that the player has received.</summary>
    public static readonly UserDelegate newItemDelegate = new();
    public static readonly UserDelegate equipStrenDelegate = new(), equipForgeDelegate = new();
    public static readonly UserDelegate beastUpgradeSuccessAction = new();
    /// <summary>Of spirit equipment that was upgraded, and that was recast.</summary>
    public static readonly UserDelegate orderCallBack = new(), recastCallBack = new();
    public static readonly UserDelegate OnSkillUnLock = new();

    // Money
    public static readonly UserDelegate onExchangeSuccess = new();
    public static string mCurChargeOrder = "", mCurOrderId = "";
    /// <summary>Gold that a payment gives back, and by which rule.</summary>
    public static int backGoldNums;
    public static PayRebateType payRebateType;
    /// <summary>The last category of the auction that was asked for.</summary>
    public static long lastTradeCate;
    /// <summary>By the role's uid: whether it was already offered the rewards of days that it missed.</summary>
    public static readonly Dictionary<string, bool> activtyReturnDic = [];

    // The prize wheel
    public static readonly UserDelegate RefreshBonusNumDel = new(), RefreshAllLotteryRecordDel = new();
    public static List<MessageDefine.LotteryRecordItem>? allLotteryRecordList;
    public static int totalPoolGold;

    // The world
    public static readonly UserDelegate OnWorldLevelChanged = new();
    /// <summary>The cutscene that the server plays.</summary>
    public static string curCGID = "";
    public static List<string>? deadDeailScene;
    /// <summary>Points that can be collected, and the second at which they return.</summary>
    public static int crossBossCollectNum = 10;
    public static long crossBossCollectTime;
    /// <summary>Who holds the places of the night city, by the number of the place.</summary>
    public static readonly Dictionary<int, SceneFlagInfo> sceneFlagDic = [];
    /// <summary>Called once the flags of a scene have come.</summary>
    public static Action? SceneFlagCallBack;
    /// <summary>Gets the place where the player's guild has taken its flag back.</summary>
    public static Action<int>? RetreatFlagCallBack;

    // Other players
    public static readonly UserDelegate queryRoleInfoDelegate = new();
    /// <summary>While this timer runs, no player is asked for twice.</summary>
    public const string SearchPlayerTimer = "SearchPlayerTimer";
    public const string SYSTEMREDPACKET = "system_red_packet";
    public const string SYSTEMREDPACKET0 = "system_red_packet_0";
    public const string SYSTEMREDPACKET1 = "system_red_packet_1";
    public const string SYSTEMREDPACKET2 = "system_red_packet_2";

    /// <summary>Comes to the aid of a player who has called.</summary>
    public static bool OnLogicResponseCallHelp(long uid) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_RESPONSE_CALLHELP, [uid]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GMINFO_MESSAGE)]
    static void OnMsgGM(int id, ValueList args, object? context) =>
        LogHelper.DebugFormat("GM Message: {0}", args.GetString(2, ""));
}
