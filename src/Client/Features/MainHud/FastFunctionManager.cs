namespace Vela.Client;

/// <summary>Short cuts of the main screen that come and go, such as the one to a gift.</summary>
public static class FastFunctionManager
{
    public enum FunctionType
    {
        COMPENSATION = 0,
        TEAM = 1,
        HELP = 2,
        LEADER = 3,
        IMPEACH = 4,
        DINNER = 5,
        GUILD = 6,
        TRANSPORT = 7,
        GIFT = 8,
        KINGWELFARE = 9,
        CROSSFIGHT_APPLY = 10,
        CROSSFIGHT_ENTER = 11,
        TEAM_TREASURY_SEEKING = 12,
        BLACKSTORE = 13,
        GUILDHELP = 14,
        FIRWWORKS = 15,
        NATIONALACTIVITY = 16,
        TEACHERLIST = 17,
        PUPILLIST = 18,
        TEACHER_PUPIL_TASK = 19,
    }

    /// <summary>0 is on, a negative number off, any other the second since year 1 until which it is on.</summary>
    public static readonly Dictionary<FunctionType, long> FunctionList = [];

    static readonly UserDelegate functionPromptCallBack = new();

    static long Now => Clock.Steady.Ticks / TimeSpan.TicksPerSecond;

    /// <summary>Forgets all, as when the world is left.</summary>
    public static void Init()
    {
        FunctionList.Clear();
        functionPromptCallBack.ClearCalls();
    }

    /// <param name="result">0 for on, -1 for off, or for how many seconds it is on.</param>
    public static void SetFunctionOpenOrClose(FunctionType type, long result)
    {
        FunctionList[type] = result > 0 ? Now + result : result;
        functionPromptCallBack.ExecuteCalls([type, FunctionList[type]]);
    }

    public static bool GetFunctionActive(FunctionType type) =>
        FunctionList.TryGetValue(type, out var until) && (until == 0 || Now < until);

    /// <summary>The callback gets each short cut with its number: now as it stands, then whenever it changes.</summary>
    public static void AddFunctionPromptCallback(UserDelegate.OnCallBack? callback)
    {
        if (callback == null)
            return;
        foreach (var (type, until) in FunctionList.ToArray())
            callback([type, until]);
        functionPromptCallBack.AppendCalls(callback);
    }

    public static void RemoveFunctionPromptCallback(UserDelegate.OnCallBack? callback) => functionPromptCallBack.RemoveCalls(callback);
}
