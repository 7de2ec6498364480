/*
 * Counts what a player does toward its achievements and pays their rewards. Deeds such as
 * victories, visits and finished tasks reach the CountAchievements handlers, which go through
 * Count or Reach to Advance, the one place here where progress grows. Progress and state live in
 * two records of the player, one for achievements and one for steps of points; PrepareAchievements
 * has to add their rows before anything can count. Taking a reward adds points, and these may open
 * steps and move further achievements.
 */
using static Vela.Client.ACHIEVEMENT_STATE_TYPE;
using static Vela.Client.EAchievementAwardStatus;
using static Vela.Client.MessageHandler.C2S_Achievement_Sub_Msg;
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

/// <summary>What an achievement counts.</summary>
public enum AchievementCount
{
    Victories, Uses, Visits, Tasks,
    /// <summary>How far it is, not how often: the level.</summary>
    Level,
    /// <summary>Steps by which gear was strengthened.</summary>
    Strengthening,
    Points,
    /// <summary>How often the role has done <see cref="AchieveGoalTpl.Deed"/>.</summary>
    Tries,
}

public sealed class AchieveGoalTpl : ITemplate<int>
{
    /// <summary>
    /// Also the ID of a row in AchieveItemData: an item without a goal of the same ID gets no row
    /// in the record, so it can't be counted or taken.
    /// </summary>
    public int ID;
    public AchievementCount Counts;
    /// <summary>Only of this NPC, thing, scene or kind of task; whatever comes without one.</summary>
    public int Of;
    public int Total = 1;
    /// <summary>What has to be tried, by the name that <see cref="Trying"/> has for it.</summary>
    public string Deed = "";

    public int GetKey() => ID;
}

public sealed class AchieveGoalData : TemplateDict<int, AchieveGoalTpl>
{
    /// <summary>
    /// Goals whose Of is 0 lie under (Counts, 0) and are found for whatever is counted, the others
    /// only under their own number.
    /// </summary>
    readonly Dictionary<(AchievementCount, int), List<AchieveGoalTpl>> _byCount = [];

    protected override void OnRowFinished(AchieveGoalTpl row)
    {
        if (!_byCount.TryGetValue((row.Counts, row.Of), out var goals))
            _byCount[(row.Counts, row.Of)] = goals = [];
        goals.Add(row);
    }

    /// <summary>
    /// Goals for just this thing come first, then the general ones. With an of of 0 the first
    /// lookup is skipped, or the general goals would come twice and each deed would count double.
    /// </summary>
    public IEnumerable<AchieveGoalTpl> Of(AchievementCount counts, int of) =>
        (of == 0 ? [] : _byCount.GetValueOrDefault((counts, of)) ?? []).Concat(_byCount.GetValueOrDefault((counts, 0)) ?? []);
}

/// <summary>A piece of gear has grown by a step.</summary>
public readonly record struct Strengthening(int Steps);

public partial class Player // its achievements
{
    const string AchievementRecord = DataViewRecordNameDefine.AchievementRecordName, StepRecord = DataViewRecordNameDefine.AchievementAwardRecordName;
    const int AchievementProgress = 2, AchievementTotal = 3, AchievementState = 4, StepState = 1;
    const int RewardNotYet = 620001, RewardTakenBefore = 620002, HourBeforeFirst = 100017;

    // Number, kind, how far, how far in all, and state; a step and its state.
    [Schema]
    static void DeclareAchievements(ServerSchema schema)
    {
        schema.AddRecord(AchievementRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.AddRecord(StepRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
    }

    [Entering]
    void PrepareAchievements()
    {
        var (achievements, steps) = (Record(AchievementRecord), Record(StepRecord));
        // Only missing rows are added, so a role that comes back keeps its progress and state and
        // gets what the tables have gained since.
        foreach (var row in World.Tables.Get<AchieveItemData>().GetData())
            if (achievements.FindRow(row.ID) < 0 && World.Tables.Get<AchieveGoalData>().GetTemplate(row.ID) is { } goal)
                achievements.AddRow(row.ID, row.MainType, 0, goal.Total, (int)ACHIEVEMENT_STATE_TYPE_UNFINISHED);
        foreach (var step in World.Tables.Get<AchievePointAwardData>().GetData())
            if (steps.FindRow(step.ID) < 0)
                steps.AddRow(step.ID, (int)EACHIEVE_AWARD_STATUS_NONE);
    }

    void Count(AchievementCount what, int of, int times = 1)
    {
        foreach (var goal in World.Tables.Get<AchieveGoalData>().Of(what, of))
            Advance(goal.ID, times);
    }

    /// <summary>A level that a role has reached before counts, too.</summary>
    void Reach(AchievementCount what, int height)
    {
        foreach (var goal in World.Tables.Get<AchieveGoalData>().Of(what, 0))
            Reach(goal.ID, height);
    }

    /// <summary>
    /// Turns a height into a step for Advance: at progress 10, level 12 advances by 2. A height at
    /// or below the progress gives 0 or less, which Advance ignores, so telling the same height
    /// again changes nothing.
    /// </summary>
    void Reach(int achievement, int height)
    {
        if (Record(AchievementRecord).FindRow(achievement) is >= 0 and var row)
            Advance(achievement, height - Record(AchievementRecord).GetRow(row)!.GetInt32(AchievementProgress, 0));
    }

    /// <summary>
    /// Lets the reward wait once the total is reached. Nothing happens if by is 0 or less, if there
    /// is no row, or if the state is no longer 0, so a reward that waits or is taken stays as it
    /// is.
    /// </summary>
    void Advance(int achievement, int by)
    {
        var achievements = Record(AchievementRecord);
        if (by <= 0 || achievements.FindRow(achievement) is not (>= 0 and var at) || achievements.GetRow(at) is not { } row || row.GetInt32(AchievementState, 0) != 0)
            return;
        var (total, progress) = (row.GetInt32(AchievementTotal, 0), row.GetInt32(AchievementProgress, 0));
        // Summed as long, since a large by could overflow an int. With progress 3, total 5 and by
        // 4, the 7 is cut to 5 and the state changes.
        achievements.SetInt(at, AchievementProgress, (int)Math.Min((long)progress + by, total));
        if ((long)progress + by >= total)
            achievements.SetInt(at, AchievementState, (int)ACHIEVEMENT_STATE_TYPE_CANGETREWARD);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ACHIEVEMENT, C2S_ACHIEVEMENT_SUB_MSG_GET_ACHIEVE_REWARD)]
    void OnTakeAchievement(ValueList args)
    {
        var id = args.GetInt32(1, 0);
        if (World.Tables.Get<AchieveItemData>().GetTemplate(id, allowNull: true) is not { } row || World.Tables.Get<AchieveAwardData>().GetTemplate(row.RewardID) is not { } reward)
            return;
        if (!IsOpen(row))
        {
            Notify(HourBeforeFirst);
            return;
        }
        // Marked as taken before anything is given, so asking again pays nothing.
        if (!Take(Record(AchievementRecord), id, AchievementState))
            return;
        // The page of "Welfare" shows its rewards itself.
        GiveReward(reward.PackageID, isTold: row.MainType != (int)MessageDefine.EAchieveMainType.EACHIEVE_MAIN_TYPE_FULI);
        Object.Set("AchievePoint", Object.Int("AchievePoint") + reward.Point);
        Did(new Trying("achievement"));
        // Has to follow the new points, which it compares with the limits of the steps.
        ReachSteps();
    }

    /// <summary>Those of "Welfare" open in groups: all rewards of the groups before have to be taken.</summary>
    bool IsOpen(AchieveItemTpl row)
    {
        if (row.MainType != (int)MessageDefine.EAchieveMainType.EACHIEVE_MAIN_TYPE_FULI)
            return true;
        var achievements = Record(AchievementRecord);
        // An achievement without a row doesn't hold the group back, since nobody could take its
        // reward. For SubType 3, all those with a row in groups below 3 have to be finished.
        return World.Tables.Get<AchieveItemData>().QueryAll(other => other.MainType == row.MainType && other.SubType < row.SubType).All(before =>
            achievements.FindRow(before.ID) is var at && at < 0 || achievements.GetRow(at)!.GetInt32(AchievementState, 0) == (int)ACHIEVEMENT_STATE_TYPE_FINISHED);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ACHIEVEMENT, C2S_ACHIEVEMENT_SUB_MSG_GET_POINT_REWARD)]
    void OnTakeStep(ValueList args)
    {
        var id = args.GetInt32(1, 0);
        if (World.Tables.Get<AchievePointAwardData>().GetTemplate(id, allowNull: true) is { } step && Take(Record(StepRecord), id, StepState))
            GiveReward(step.PackageID);
    }

    /// <summary>Marks a reward as taken, if it waits; otherwise the player hears why not.</summary>
    internal bool Take(GameTable record, int id, int state)
    {
        // These numbers hold for each record passed in, those of achievements, steps and daily
        // rewards: whoever lets a reward wait has to write 1. A missing row gives false without a
        // message.
        const int ready = 1, taken = 2;
        if (record.FindRow(id) is not (>= 0 and var at))
            return false;
        var now = record.GetRow(at)!.GetInt32(state, 0);
        if (now == ready)
            record.SetInt(at, state, taken);
        else
            Notify(now == taken ? RewardTakenBefore : RewardNotYet);
        return now == ready;
    }

    void ReachSteps()
    {
        var steps = Record(StepRecord);
        // Only steps at state 0 change, so one taken before doesn't wait again when points grow.
        foreach (var step in World.Tables.Get<AchievePointAwardData>().GetData())
            if (step.LimitPoint <= Object.Int("AchievePoint") && steps.FindRow(step.ID) is >= 0 and var at && steps.GetRow(at)!.GetInt32(StepState, 0) == 0)
                steps.SetInt(at, StepState, (int)EACHIEVE_AWARD_STATUS_CGET);
        Reach(AchievementCount.Points, Object.Int("AchievePoint"));
    }

    // What counts

    [Deed]
    void CountAchievements(Victory victory) => Count(AchievementCount.Victories, (victory.Loser as Npc)?.Kind.ID ?? 0);

    [Deed]
    void CountAchievements(Use use) => Count(AchievementCount.Uses, TemplateUtilTools.IntParse(use.Item), use.Count);

    [Deed]
    void CountAchievements(Visit visit)
    {
        Count(AchievementCount.Visits, visit.Room.Kind.ID);
        Reach(AchievementCount.Level, Level);
    }

    [Deed]
    void CountAchievements(Growth growth) => Reach(AchievementCount.Level, growth.Level);

    [Deed]
    void CountAchievements(TaskDone done) => Count(AchievementCount.Tasks, (int)CRoleObject.GetTaskType(done.Task));

    [Deed]
    void CountAchievements(Strengthening growth) => Count(AchievementCount.Strengthening, 0, growth.Steps);

    [Deed]
    void CountAchievements(Trying trying)
    {
        // Goals are grouped by number, not by deed, so all general ones of Tries come and those
        // for other deeds are dropped here.
        foreach (var goal in World.Tables.Get<AchieveGoalData>().Of(AchievementCount.Tries, 0).Where(goal => goal.Deed == trying.What))
            Advance(goal.ID, 1);
    }

    /// <summary>What it has counts, also when that came before the achievement was told, or while nobody played it.</summary>
    [Ready]
    void CountWhatItHas()
    {
        // Reach with 1, unlike Advance, adds nothing when this runs again for a deed that was
        // counted before.
        foreach (var goal in World.Tables.Get<AchieveGoalData>().Of(AchievementCount.Tries, 0).Where(goal => HasTried(goal.Deed)))
            Reach(goal.ID, 1);
    }

    [Command("achieve ID [TIMES]")]
    void AchieveByLine(int id, int times = 1)
    {
        if (!World.Tables.Get<AchieveItemData>().HasTemplate(id))
            throw new ArgumentException($"there is no achievement {id}");
        // Goes the same way as real deeds: times of 0 or less, or an achievement already complete,
        // changes nothing.
        Advance(id, times);
    }
}
