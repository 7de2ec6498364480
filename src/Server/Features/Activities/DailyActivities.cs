using static Vela.Client.Core.OuterDataType;
using static Vela.Client.TaskType;

namespace Vela.Server;

/// <summary>The player has joined an activity: a row of <see cref="DailyActivityData"/>. Whoever has one tells this once for each time.</summary>
public readonly record struct Join(int Activity);

/// <summary>The activities of the day, and what their points bring.</summary>
static class DailyActivities
{
    public const int Treasure = 20003, Trials = 20004, Cities = 10, Flags = 38, CrossFlags = 27001, Chaos = 39;
    const int Tasks = 20001, Carts = 20002;

    const string Joins = DataViewRecordNameDefine.ActivityRecord, Rewards = DataViewRecordNameDefine.ActivityAwardRecord, Points = "DailyActivityValue";
    const int TimesColumn = 1, StateColumn = 2, PointsColumn = 3, RewardStateColumn = 1;
    const int RewardWaits = (int)DailyActAwdState.DAILY_ACTIVITY_AWARD_STATE_EXIST, NoSuchReward = 620011;

    [Schema]
    static void Declare(ServerSchema schema)
    {
        schema.AddRecord(Joins, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.AddRecord(Rewards, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
    }

    /// <summary>What the game has got since then comes along.</summary>
    [Entering]
    static void Prepare(Player player)
    {
        if (!player.HasClient)
            return;
        var (joins, rewards) = (player.Record(Joins), player.Record(Rewards));
        foreach (var activity in player.World.Tables.Get<DailyActivityData>().GetData())
            if (joins.FindRow(activity.ID) < 0)
                joins.AddRow(activity.ID, 0, 0, 0, (int)activity.LimitLevel);
        foreach (var reward in player.World.Tables.Get<DailyRewardData>().GetData())
            if (rewards.FindRow(reward.ActivityValue) < 0)
                rewards.AddRow((int)reward.ActivityValue, 0);
    }

    /// <summary>What the points of the last day have earned comes by mail, if the player hasn't taken it.</summary>
    [NewDay]
    static void Renew(Player player)
    {
        var rewards = player.Record(Rewards);
        player.PostRewards(
        [
            .. from reward in player.World.Tables.Get<DailyRewardData>().GetData()
               where rewards.FindRow((int)reward.ActivityValue) is >= 0 and var row && rewards.GetRow(row)!.GetInt32(RewardStateColumn, 0) == RewardWaits
               select reward.RewardID,
        ], Player.UntakenLetter);
        player.Record(Joins).Clear();
        rewards.Clear();
        player.Object.Set(Points, 0);
        Prepare(player);
        OfferMap(player);
    }

    static int TimesOf(Player player, int activity) => player.Record(Joins) is var joins && joins.FindRow(activity) is >= 0 and var row ? joins.GetRow(row)!.GetInt32(TimesColumn, 0) : 0;

    /// <summary>It has joined as often as it may today.</summary>
    internal static bool HasJoined(Player player, int activity) =>
        player.World.Tables.Get<DailyActivityData>().GetTemplate(activity, allowNull: true) is { EventLimit: >= 0 and var limit } && TimesOf(player, activity) >= limit;

    [Deed]
    static void Count(Player player, Join join)
    {
        var joins = player.Record(Joins);
        if (joins.FindRow(join.Activity) is not (>= 0 and var row) || player.World.Tables.Get<DailyActivityData>().GetTemplate(join.Activity, allowNull: true) is not { } activity)
            return;
        // Where VIPs buy more joins, records of their own count those, and the client adds them.
        if ((CRoleObject.AFMFunction)activity.LinkID is CRoleObject.AFMFunction.AFM_EXP_COPY or CRoleObject.AFMFunction.AFM_STARS_PALACE && HasJoined(player, join.Activity))
            return;
        var times = TimesOf(player, join.Activity) + 1;
        joins.SetInt(row, TimesColumn, times);
        if (times > activity.RequireNum)
            return; // more of it brings nothing
        if (times == activity.RequireNum)
            joins.SetInt(row, StateColumn, (int)DailyActState.DAILY_ACTIVITY_STATE_DONE);
        if (ActivityRules.PaysTwice(activity, player.World.Now.DayOfWeek))
            player.GiveReward(activity.ItemsID, isShown: false);
        joins.SetInt(row, PointsColumn, times * activity.ActivityValue);
        AddPoints(player, activity.ActivityValue);
    }

    static void AddPoints(Player player, int points)
    {
        player.Object.Add(Points, points);
        var rewards = player.Record(Rewards);
        for (var row = 0; row < rewards.GetRowCount(); row++)
            if (rewards.GetRow(row)!.GetInt32(0, 0) <= player.Object.Int(Points) && rewards.GetRow(row)!.GetInt32(RewardStateColumn, 0) == 0)
                rewards.SetInt(row, RewardStateColumn, RewardWaits);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_DAILY_ACTIVITY, DailyActSubClientMsg.CLIENT_SUB_DAILY_ACT_TAKE_AWD)]
    static void OnTakeReward(Player player, ValueList args)
    {
        var points = args.GetInt32(1, 0);
        if (player.World.Tables.Get<DailyRewardData>().Query(reward => reward.ActivityValue == points) is not { } reward)
            player.Notify(NoSuchReward);
        else if (player.Take(player.Record(Rewards), points, RewardStateColumn))
        {
            player.GiveReward(reward.RewardID, isTold: false); // the client shows it by its points
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_DAILY_ACTIVITY, (int)DailyActSubServerMsg.SERVER_SUB_DAILY_ACT_SHOW_AWD, points);
        }
    }

    /// <summary>Tasks of the day and carts are joined by handing them in.</summary>
    [Deed]
    static void CountTask(Player player, TaskDone done)
    {
        switch (CRoleObject.GetTaskType(done.Task))
        {
            case TaskTypes.TASK_TYPE_DAILY: player.Did(new Join(Tasks)); break;
            case TaskTypes.TASK_TYPE_CONVOY: player.Did(new Join(Carts)); break;
        }
    }

    /// <summary>Each day Pim has drawn another map. One that lies in the bag still is enough.</summary>
    static void OfferMap(Player player)
    {
        if (!player.HasClient || player.HasTreasure || !player.IsOpen(CRoleObject.AFMFunction.AFM_TREASUER_TASK) || TimesOf(player, Treasure) > 0)
            return;
        var maps = player.World.Tables.Get<TreasureTaskData>().GetData().ToArray();
        player.BeginTreasure(maps[player.World.Today % maps.Length].Id);
    }

    [Deed]
    static void OfferMap(Player player, Opening opening)
    {
        if (opening.Function == CRoleObject.AFMFunction.AFM_TREASUER_TASK)
            OfferMap(player);
    }

    /// <summary>Counts joins of an activity.</summary>
    [Command("join ACTIVITY [TIMES]")]
    static void JoinByLine(Player player, int activity, int times = 1)
    {
        if (player.Record(Joins).FindRow(activity) < 0)
            throw new ArgumentException("there is no such activity");
        for (var i = 0; i < times; i++)
            player.Did(new Join(activity));
    }
}
