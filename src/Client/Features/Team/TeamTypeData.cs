namespace Vela.Client;

/// <summary>What a team can be formed for: the target of the team. Its names stand under its id.</summary>
public sealed class TplTeamType : ITemplate<int>
{
    public int ID;
    /// <summary>The category.</summary>
    public int Type;
    /// <summary>Of targets in instances, the kind.</summary>
    public int SecretType;
    /// <summary>From 1: which place of its kind.</summary>
    public int Index;
    /// <summary>How hard it is: 0 normal, 1 elite.</summary>
    public int Value;
    /// <summary>Open from this second of the day to that; with 0 for the end, all day.</summary>
    public int StartTime, OverTime;
    /// <summary>The lowest level for it.</summary>
    public int LimitLevel;
    public string LimitTime = "";
    public int SceneID;
    public int DayTimes;
    /// <summary>The days of the week on which it is open, as digits: 0 is Sunday.</summary>
    [TemplateStrPool] public string OpenDay = "0123456";
    public int RecommendLevel;
    public int RecommendPower;
    public string Reward = "";
    /// <summary>The text that describes it.</summary>
    public string TaskTarget = "";
    public string ZonePic = "";
    /// <summary>1 for the entry to a zone of a team instance.</summary>
    public int IsTeamZone;
    /// <summary>The text of a call for companions.</summary>
    public int InviteStr;
    public int ActivityID;

    public int GetKey() => ID;

    /// <param name="day">Of the week, 0 for Sunday.</param>
    /// <param name="second">Of the day.</param>
    public bool IsOpen(int day, int second) =>
        OpenDay.Contains((char)('0' + day)) && (OverTime == 0 || StartTime <= second && second < OverTime);
}

public sealed class TeamTypeData : TemplateDict<int, TplTeamType>
{
    public static TplTeamType? GetTpl(int id) => TemplateManager.GetTemplateData<TeamTypeData>()?.GetTemplate(id, allowNull: true);
}

public partial class CRoleObject // what a team can be formed for
{
    static IEnumerable<TplTeamType> TeamTypes => TemplateManager.GetTemplateData<TeamTypeData>()?.GetAll() ?? [];

    /// <summary>The categories of which any target is open to the role's level.</summary>
    public List<int> GetTotalType() => [.. TeamTypes.Where(row => row.LimitLevel <= mLevel).Select(static row => row.Type).Distinct()];

    /// <summary>The targets of a category that are open now.</summary>
    public List<TplTeamType> GetTeamType(int type, bool checkLevel)
    {
        var (day, second) = ((int)UtilTools.GetLocalDataTime().DayOfWeek, UtilTools.GetLocalTotleSecond());
        return [.. TeamTypes.Where(row => row.Type == type && row.IsOpen(day, second) && (!checkLevel || row.LimitLevel <= mLevel))];
    }

    /// <summary>The entries to team instances of a kind, by how hard they are.</summary>
    public Dictionary<int, List<TplTeamType>> GetTeamZone(int secretType) =>
        TeamTypes.Where(row => row.IsTeamZone == 1 && row.SecretType == secretType).GroupBy(static row => row.Value).ToDictionary(static zone => zone.Key, static zone => zone.ToList());

    public List<TplTeamType> GetTeamListByType(int difficulty, List<TplTeamType> rows) => rows.FindAll(row => row.Value == difficulty && row.IsTeamZone == 1);
    public List<TplTeamType> GetTypeList(int secretType) => [.. TeamTypes.Where(row => row.SecretType == secretType)];

    /// <summary>Which of these, ordered by their levels, is right for the role.</summary>
    public TplTeamType GetRecommendData(List<TplTeamType> rows) =>
        rows[^1].LimitLevel <= mLevel ? rows[^1] : rows.Find(row => row.LimitLevel == mLevel) ?? rows.FindLast(row => row.LimitLevel < mLevel) ?? rows[0];

    public bool TeamLimitLevel(int type) => true;
}
