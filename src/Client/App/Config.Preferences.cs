using System.Globalization;

namespace Vela.Client;

public static partial class Config // what is kept on this device
{
    const string UserNameKey = "UserName", PasswordKey = "Password", ServerKey = "ServerID";

    /// <summary>The password goes into the system's own store, or is not remembered where there is none.</summary>
    public static void SaveLocalLoginInfo(string userName, string password, string serverId)
    {
        Preferences.SetText(UserNameKey, userName);
        Preferences.SetText(ServerKey, serverId);
        SecretStore.Default.Set(PasswordKey, password);
    }

    /// <summary>What was never saved stays as it is.</summary>
    public static void GetLocalLoginInfo(ref string userName, ref string password, ref string serverId)
    {
        userName = Preferences.GetText(UserNameKey, userName);
        serverId = Preferences.GetText(ServerKey, serverId);
        if (SecretStore.Default.Get(PasswordKey) is { } secret)
            password = secret;
        else if (Preferences.Has(PasswordKey))
        {
            // Earlier versions left it in the open.
            password = Preferences.GetText(PasswordKey);
            SecretStore.Default.Set(PasswordKey, password);
            Preferences.Delete(PasswordKey);
        }
    }

    /// <summary>The role that entered the game last.</summary>
    public static void SaveRoleName(string roleName)
    {
        Preferences.SetText("KeyRoleIndex", roleName);
        Preferences.SetInt(roleName + "ShowHeadInteractiveIcon", 1);
    }

    public static void GetRoleName(out string roleName) => roleName = Preferences.GetText("KeyRoleIndex");

    static string Uid
    {
        get
        {
            var uid = "";
            ObjectManager.mRole?.mDataObject?.QueryPropString("Uid", ref uid);
            return uid;
        }
    }

    public static void SavePreTask(string uid, int taskID, int timeDown) => Preferences.SetText("KeyPreTask" + uid, $"{taskID}:{timeDown}");

    public static void GetPreTask(string uid, out int taskID, out int timedown)
    {
        taskID = timedown = 0;
        if (Preferences.GetText("KeyPreTask" + uid).Split(':') is not [var task, var time])
            return;
        int.TryParse(task, CultureInfo.InvariantCulture, out taskID);
        int.TryParse(time, CultureInfo.InvariantCulture, out timedown);
    }

    /// <summary>Four digits, each 1 or 0, for the switches of the photo mode.</summary>
    public static void SaveTakePhoto(int state) => Preferences.SetInt("KeyTakePhoto", state);
    public static int GetTakePhoto() => Preferences.GetInt("KeyTakePhoto", 1111);

    /// <summary>The day of the year on which the player wanted to hear no more of something; -1 for none.</summary>
    public static int GetTimePrefsKey(string key) => Preferences.GetInt(Uid + key, -1);
    public static void SaveTimePrefsKey(string key, bool bClear) => Preferences.SetInt(Uid + key, bClear ? -1 : Clock.Now.DayOfYear);

    /// <summary>Remembers an expression of the chat as the one used last.</summary>
    public static void SetExpression(string uid, string str)
    {
        var recent = GetExpression(uid);
        if (recent.Contains(str))
            return;
        var most = GameConfigManager.GetIntVal("MaxRecentFace") is var max and not 0 ? max : 10;
        if (recent.Count >= most)
            recent.RemoveAt(recent.Count - 1);
        recent.Insert(0, str);
        Preferences.SetText("KeyExpression" + uid, string.Join(',', recent));
    }

    /// <summary>The newest first.</summary>
    public static List<string> GetExpression(string uid) =>
        Preferences.Has("KeyExpression" + uid) ? [.. Preferences.GetText("KeyExpression" + uid).Split(',')] : [];

    /// <summary>The skill bar of a role. An empty one is not kept.</summary>
    public static void SetSkillSlot(string uid, IReadOnlyCollection<string>? slots)
    {
        if (slots is { Count: > 0 })
            Preferences.SetText(uid + "_SkillSlot_", string.Join(',', slots));
    }

    public static string GetSkillSlot(string uid) => Preferences.GetText(uid + "_SkillSlot_");

    // What the role does while it fights by itself.
    public static void SaveAutoRivive(bool value) => Save("KeyAutoRivive", value);
    public static bool GetAutoRivive() => Preferences.GetInt("KeyAutoRivive") == 1;
    public static void SaveAutoDrug(bool value) => Save("KeyAutoDrug", value);
    public static bool GetAutoDrug() => Preferences.GetInt("KeyAutoDrug", 1) == 1;
    public static void SaveAutoDrugPercent(float value) => Preferences.SetFloat("KeyAutoDrugPercent", value);
    public static float GetAutoDrugPercent() => Preferences.GetFloat("KeyAutoDrugPercent", .8f);
    public static void SaveAutoHangup(bool value) => Save("KeyAutoHangup", value);
    public static bool GetAutoHangup() => Preferences.GetInt("KeyAutoHangup", 1) == 1;

    static void Save(string key, bool value) => Preferences.SetInt(key, value ? 1 : 0);

    /// <summary>They are read for each face that shows: a busy server has thousands of players.</summary>
    const int MostFaces = 100;

    /// <summary>Where the faces of players were seen last, by name. Only the latest players are kept.</summary>
    public static Dictionary<string, string> GetIcon() => JsonUtil.JsonParamsToDictionary(Preferences.GetText("KeyIcon" + Uid, "{}"));
    public static void SaveIcon(Dictionary<string, string> icons) => Preferences.SetText("KeyIcon" + Uid, JsonUtil.DictionaryToJsonParams(icons.TakeLast(MostFaces)!));
}
