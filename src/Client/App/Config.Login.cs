namespace Vela.Client;

public static partial class Config // the login of this run
{
    /// <summary>The server that the player chose.</summary>
    public static ServerInfo? mCurServerInfo { get; set; }
    /// <summary>Where the web login sends the player; 0 when there was none.</summary>
    public static int memberPort { get; set; }
    /// <summary>The account may create a role.</summary>
    public static bool isCreateRole { get; set; } = true;
    public static string thirdId { get; set; } = "";
    public static string loginToken { get; set; } = "";

    /// <summary>The player came into the world through the role screens, not by taking up a lost connection.</summary>
    public static bool isNorLogin { get; set; }
    public static bool isChangeRole { get; set; }
    /// <summary>No role has entered the world in this run yet.</summary>
    public static bool isFirstEnter { get; set; } = true;
    /// <summary>The login screen has not shown the notices yet.</summary>
    public static bool isFirstNotice { get; set; } = true;
    /// <summary>The role has told the server of the device since this login.</summary>
    public static bool ms_bInitToken { get; set; }
    /// <summary>This login made the role.</summary>
    public static bool isCreateLogin { get; set; }
    /// <summary>When the role is back to life, it goes on fighting by itself.</summary>
    public static bool bRevived { get; set; }

    public static UserDelegate protocolDelegate { get; } = new();

    /// <summary>The player agrees to the terms. Setting it always tells the listeners.</summary>
    public static bool agreeProtocol
    {
        get;
        set
        {
            field = value;
            protocolDelegate.ExecuteCalls(null);
        }
    } = true;

    /// <summary>The crash reports name the player since the world was entered.</summary>
    public static bool bSetCrashReportInfo { get; set; }

    public static void SetCrashReportUserInfo(string info)
    {
        if (bSetCrashReportInfo)
            return;
        bSetCrashReportInfo = true;
        CrashReport.UserId = info;
    }

    /// <summary>Stands for no place.</summary>
    public static Vector3 Vector3NULL => new(-999, -999, -999);
}
