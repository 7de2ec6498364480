/*
 * Renews a player's weekly tasks and reward rows when the number of the week changes, and counts
 * the points of tasks that are handed in. A reward row holds the points it needs, which are also
 * its ID, and a state that goes from 0 to RewardWaits once WeekScore is high enough; then
 * OnTakeWeekReward pays it, or BeginWeek posts it if it still waits. The deed handlers at the end
 * move tasks on through Progress.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.TaskType;
using TaskStatus = Vela.Client.TaskStatus;

namespace Vela.Server;

public partial class Player // the tasks of the week, and the rewards for their points
{
    const string WeekScore = "WeeklyTaskScore", WeekRewards = DataViewRecordNameDefine.WeeklyTaskScoreRewardRec, LastWeek = "LastWeek";
    const int WeekRewardState = 1;

    [Schema]
    static void DeclareWeek(ServerSchema schema)
    {
        schema.AddRecord(WeekRewards, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.KeepProperty(LastWeek);
    }

    /// <summary>On Mondays all begins anew.</summary>
    [NewDay]
    void BeginWeek()
    {
        const int days = 7;
        // Whole division numbers the weeks: days 14 to 20 give 2, and day 21 gives 3. As the
        // number is kept, a player who was away at the change still gets the new week.
        if (!HasClient || Object.Int(LastWeek) == World.Today / days)
            return;
        Object.Set(LastWeek, World.Today / days);
        Object.Set(WeekScore, 0);
        var rewards = Record(WeekRewards);
        // Waiting rewards are gathered before the rows are cleared below, or they would be lost.
        PostRewards(
        [
            .. from reward in World.Tables.Get<WeeklyTaskScoreRewardData>().GetData()
               where rewards.FindRow(reward.ID) is >= 0 and var row && rewards.GetRow(row)!.GetInt32(WeekRewardState, 0) == RewardWaits
               select reward.RewardID,
        ], UntakenLetter);
        RemoveTasks(static kind => kind == TaskTypes.TASK_TYPE_WEEKLY);
        foreach (var task in World.Tables.Get<WeeklyTaskData>().QueryAll(static task => task.IsOfCamp == 0))
            Accept(task.ID);
        AcceptCampTask();
        rewards.Clear();
        foreach (var reward in World.Tables.Get<WeeklyTaskScoreRewardData>().GetData())
            rewards.AddRow(reward.ID, 0);
    }

    /// <summary>It stays, as done, until the week is over.</summary>
    void HandInOfWeek(int row, CTaskTpl task)
    {
        Record(Tasks).SetInt(row, StatusColumn, (int)TaskStatus.TASK_STATUS_SUBMITTED);
        if (task is WeeklyTaskTpl { IsOfCamp: 1 })
            Camps.HandInTask(this);
        else
            AddWeekScore(task.TaskStar);
        Did(new TaskDone(task.ID));
    }

    /// <summary>Points for tasks of the week.</summary>
    [Command("weekscore N")]
    void AddWeekScore(int points)
    {
        // The sum is a long, so 100 points on top of 2,147,483,600 stop at int.MaxValue instead of
        // turning negative; negative points can't bring the score below 0.
        Object.Set(WeekScore, Math.Clamp(Object.Int(WeekScore) + (long)points, 0, int.MaxValue) is var score ? (int)score : 0);
        var rewards = Record(WeekRewards);
        // Only rows still in state 0 move on, and one call may reach several rewards.
        for (var row = 0; row < rewards.GetRowCount(); row++)
            if (rewards.GetRow(row)!.GetInt32(0, 0) <= Object.Int(WeekScore) && rewards.GetRow(row)!.GetInt32(WeekRewardState, 0) == 0)
                rewards.SetInt(row, WeekRewardState, RewardWaits);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TASK_MSG, C2S_Task_SubMsg.C2S_TASK_SUBMSG_RECEIVE_WTSREWARD)]
    void OnTakeWeekReward(ValueList args)
    {
        var score = args.GetInt32(1, 0);
        // An unknown number stops at the lookup, before Take touches the record.
        if (World.Tables.Get<WeeklyTaskScoreRewardData>().GetTemplate(score, allowNull: true) is { } reward && Take(Record(WeekRewards), score, WeekRewardState))
            GiveReward(reward.RewardID, isTold: false); // the page shows it
    }

    // What counts for such tasks

    [Deed]
    void CountBeast(Victory victory)
    {
        if (victory.Loser is Npc)
            Progress(static task => task.TaskType == SubType.TASK_RULE_KILL_MONSTER);
    }

    [Deed]
    void CountSteps(Strengthening piece)
    {
        // Each step counts by itself: 3 steps call Progress three times.
        for (var i = 0; i < piece.Steps; i++)
            Progress(static task => task.TaskType == SubType.TASK_RULE_EQUIP_STREN);
    }

    /// <summary>Gear that can't get stronger can still be refined.</summary>
    [Deed]
    void CountRefiningOfWeek(Refinement done) =>
        Progress(static task => task.TaskType == SubType.TASK_RULE_EQUIP_STREN && CRoleObject.GetTaskType(task.ID) == TaskTypes.TASK_TYPE_WEEKLY);

    /// <summary>Other tasks: its goal names their kind.</summary>
    [Deed]
    void CountTasks(TaskDone done)
    {
        var kind = ((int)CRoleObject.GetTaskType(done.Task)).ToString();
        Progress(task => task.TaskType == SubType.TASK_RULE_SUBMIT_TASK && Goal(task.ID)?.Item == kind);
    }
}
