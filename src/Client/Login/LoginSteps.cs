namespace Vela.Client;

/// <summary>Notes the steps of a login, when the launch asks for that.</summary>
static class LoginSteps
{
    public static void Start(LoginLogicLog.LogType type, params ReadOnlySpan<(string, object)> extra) => Start(type, false, extra);

    /// <param name="isContinued">The step belongs to the login that is measured already.</param>
    public static void Start(LoginLogicLog.LogType type, bool isContinued, params ReadOnlySpan<(string, object)> extra)
    {
        if (Config.useLoginLog)
            LoginLogicLog.GetInstance().StartLog(type, Map(extra), isContinued);
    }

    public static void End(LoginLogicLog.LogType type, int result, params ReadOnlySpan<(string, object)> extra)
    {
        if (Config.useLoginLog)
            LoginLogicLog.GetInstance().EndLog(type, result, Map(extra));
    }

    static Dictionary<string, string> Map(ReadOnlySpan<(string Key, object Value)> extra)
    {
        var map = new Dictionary<string, string>();
        foreach (var (key, value) in extra)
            map[key] = value.ToString()!;
        return map;
    }
}
