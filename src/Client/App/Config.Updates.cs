namespace Vela.Client;

/// <summary>A notice that the device shows by itself, every week or so.</summary>
public sealed class NotificationInfo
{
    public int id;
    public string title = "";
    public string content = "";
    /// <summary>Such as "20:30".</summary>
    public string time = "";
    /// <summary>From 1 for Monday to 7.</summary>
    public int weekDay;
    public long cycleSeconds;
}

public static partial class Config // what the servers of the start say
{
    public static string mstrRemotedABRootUrl { get; set; } = "";
    public static string abQueryUrl { get; set; } = "";
    /// <summary>Where a newer app is to be had.</summary>
    public static string appUrl { get; set; } = "";
    public static string mstrServersUrl { get; set; } = "";
    public static string mstrNoticeUrl { get; set; } = "";
    public static string protocolUrl { get; set; } = "";
    public static string mstrProfileUrl { get; set; } = "";
    public static string notificationUrl { get; set; } = "";
    public static string mstrCustomInfoUrl { get; set; } = "";
    public static string mstrProtocolUrl { get; set; } = "";

    public static int remotedLVLVersion { get; set; }
    public static int remotedAppVersionCode { get; set; }
    public static int remotedPatchVersion { get; set; }
    public static int baseDLCLevel { get; set; }
    public static string remotedVersionName { get; set; } = "";
    public static string reviewVersion { get; set; } = "";
    public static bool disableAssetRepair { get; set; }
    public static string[]? plugins { get; set; }
    internal static bool s1 { get; set; } = true;
    internal static bool r1 { get; set; }

    /// <summary>A store reviews this build: nothing is updated, and paid offers are hidden.</summary>
    public static bool mbVerifyVersion => s1;
    /// <summary>Only servers for such reviews are listed.</summary>
    public static bool mbVerifyServer => r1;

    /// <summary>Where steps of the start and login are reported; empty for nowhere.</summary>
    public static string saUrl { get; set; } = "";
    /// <summary>They go to the phone's own analysis instead.</summary>
    public static bool bEventAnalysis { get; set; }

    /// <summary>The web service of accounts and charges.</summary>
    public static string ucServerIP { get; private set; } = "";
    public static string groupId { get; private set; } = "";
    public static string channel { get; private set; } = "";
    public static long gameId { get; private set; }

    /// <summary>Names of the groups of servers.</summary>
    public static Dictionary<int, string> mServerGroupDic { get; } = [];
    public static List<ServerInfo> mDictServerList { get; } = [];
    /// <summary>The service of accounts when the game's own server had to take another place than usual.</summary>
    public static string OwnUcServer { get; set; } = "";
    /// <summary>That usual place, as the files of the start name it.</summary>
    const string UsualOwnServer = "http://127.0.0.1:7080";
    static string OfOwnServer(string address) => OwnUcServer != "" && address.StartsWith(UsualOwnServer + "/", StringComparison.Ordinal)
        ? OwnUcServer + address[UsualOwnServer.Length..] : address;

    /// <summary>Web addresses by key: "AccLoginUrl", "device", "PhotoUrl".</summary>
    public static Dictionary<string, string> mDictUpdaterHttp { get; } = [];
    public static string GetStringHttpVal(string key) => mDictUpdaterHttp.GetValueOrDefault(key, "") is var address && OwnUcServer != "" && address.StartsWith(ucServerIP + "/", StringComparison.Ordinal)
        ? OwnUcServer + address[ucServerIP.Length..] : address;

    public static string mstrServerNotice { get; private set; } = "";
    public static string mstrProtocol { get; private set; } = "";
    public static List<NotificationInfo> mNotificationList { get; } = [];

    /// <summary>Texts that are shown before the tables are loaded.</summary>
    public static Dictionary<string, string> mWordsDict { get; } = [];
    /// <summary>The text of a key, or the key itself.</summary>
    public static string GetUdpateLangage(string strKey) => mWordsDict.GetValueOrDefault(strKey, strKey);

    public static int uploadPhotoWidth => 300;
    public static int uploadPhotoHeight => 300;
}
