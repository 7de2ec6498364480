/*
 * Keeps the guild's log as the last reply gave it and turns its lines into text. RequestGuildLog
 * either asks the server or hands out the list already held; SetGuildLogList replaces that list
 * and tells the same listeners through guildLogCallBack. ParseLogUnit then words a single line by
 * the row of its logID.
 */
namespace Vela.Client;

public partial class CRoleObject // what has happened in the guild
{
    const double SecondsBetweenLogs = 10;

    /// <summary>The newest first.</summary>
    public List<GuildLogUnit> listGuildLog { get; private set; } = [];
    public double RequestGuildLogTime { get; private set; } = -SecondsBetweenLogs;

    public void SetGuildLogList(ValueList? reply, int start)
    {
        listGuildLog = [];
        if (reply is null)
            return;
        // The count stands at start and the lines after it; Take comes before the sorting, so that
        // it cuts by the order of the reply and not by time.
        listGuildLog.AddRange(GuildLogUnit.ReadAll(reply, start + 1).Take(reply.GetInt32(start, 0)).OrderByDescending(static line => line.time));
        guildLogCallBack.ExecuteCalls([listGuildLog]);
    }

    /// <summary>Asks for the log, or tells listeners what is known where that isn't old.</summary>
    public void RequestGuildLog()
    {
        if (Clock.RealTime - RequestGuildLogTime > SecondsBetweenLogs)
        {
            MessageHandler.OnLogicQueryGuildLog((int)GuildLogType.ALL);
            // Counted from the request, not from the reply: a call within the next 10 seconds gets
            // the list as it stands.
            RequestGuildLogTime = Clock.RealTime;
        }
        else
            guildLogCallBack.ExecuteCalls([listGuildLog]);
    }

    /// <summary>When it was, and what.</summary>
    public static void ParseLogUnit(GuildLogUnit? unit, out string strTime, out string strContent)
    {
        (strTime, strContent) = ("", "");
        if (unit is null)
            return;
        strTime = UtilTools.ConvertMoment(UtilTools.ConvertSecsToDateTime(unit.time));
        strContent = ParseLogUnitContent(unit.logID, unit.content);
    }

    /// <param name="content">Numbers, and keys of texts or names, with commas between.</param>
    public static string ParseLogUnitContent(int logID, string content)
    {
        if (SystemInfoData.GetTpl(logID) is not { } row)
        {
            LogHelper.Error($"找不到{logID}的工会文言");
            return "";
        }
        // Of "12,0,abc", 12 and 0 stay and abc is looked up. "0" has a test of its own because a
        // parsed 0 otherwise marks a part as a key.
        return content.Length == 0 ? Local(row.sContent)
            : Local(row.sContent, [.. content.Split(',').Select(static part => part == "0" || TemplateUtilTools.IntParse(part) != 0 ? part : GetStringOrText(part))]);
    }

    public static string ParseGuildCommonInfo(int strKey, Args argParam) =>
        SystemInfoData.GetTpl(strKey) is { } row ? Local(row.sContent, argParam) : "";
}
