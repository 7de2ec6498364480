using Vela.Client;
using Vela.Client.Core;
using Vela.Server.Protocol;
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MessageDefine;
using static Vela.Client.TaskType;

namespace Vela.Server;

/// <summary>The player has joined an activity: a row of <see cref="DailyActivityData"/>. Whoever has one tells this once for each time.</summary>
public readonly record struct Join(int Activity);

public partial class Player // the activities of the day, and what their points bring
{
    const string Joins = DataViewRecordNameDefine.ActivityRecord, DayRewards = DataViewRecordNameDefine.ActivityAwardRecord, DayPoints = "DailyActivityValue";
    const int JoinTimes = 1, JoinState = 2, JoinPoints = 3, DayRewardState = 1;
    const int TasksOfDay = 20001, CartsOfDay = 20002, TreasureOfDay = 20003, TrialsOfDay = 20004;
    const int NoSuchReward = 620011;

    [Schema]
    static void DeclareActivities(ServerSchema schema)
    {
        schema.AddRecord(Joins, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.AddRecord(DayRewards, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
    }

    /// <summary>What the game has got since then comes along.</summary>
    [Entering]
    void PrepareActivities()
    {
        if (!HasClient)
            return;
        var (joins, rewards) = (Record(Joins), Record(DayRewards));
        foreach (var activity in World.Tables.Get<DailyActivityData>().GetData())
            if (FindRow(joins, activity.ID) < 0)
                joins.AddRow(activity.ID, 0, 0, 0, (int)activity.LimitLevel);
        foreach (var reward in World.Tables.Get<DailyRewardData>().GetData())
            if (FindRow(rewards, reward.ActivityValue) < 0)
                rewards.AddRow((int)reward.ActivityValue, 0);
    }

    [NewDay]
    void RenewActivities()
    {
        Record(Joins).Clear();
        Record(DayRewards).Clear();
        Object.Set(DayPoints, 0);
        PrepareActivities();
        OfferMap();
    }

    [Deed]
    void CountJoin(Join join)
    {
        var joins = Record(Joins);
        if (FindRow(joins, join.Activity) is not (>= 0 and var row) || World.Tables.Get<DailyActivityData>().GetTemplate(join.Activity, allowNull: true) is not { } activity)
            return;
        var times = joins.GetRow(row)!.GetInt32(JoinTimes, 0) + 1;
        joins.SetInt(row, JoinTimes, times);
        if (times > activity.RequireNum)
            return; // more of it brings nothing
        if (times == activity.RequireNum)
            joins.SetInt(row, JoinState, (int)DailyActState.DAILY_ACTIVITY_STATE_DONE);
        joins.SetInt(row, JoinPoints, times * activity.ActivityValue);
        AddDayPoints(activity.ActivityValue);
    }

    void AddDayPoints(int points)
    {
        Object.Add(DayPoints, points);
        var rewards = Record(DayRewards);
        for (var row = 0; row < rewards.GetRowCount(); row++)
            if (rewards.GetRow(row)!.GetInt32(0, 0) <= Object.Int(DayPoints) && rewards.GetRow(row)!.GetInt32(DayRewardState, 0) == 0)
                rewards.SetInt(row, DayRewardState, RewardWaits);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_DAILY_ACTIVITY, DailyActSubClientMsg.CLIENT_SUB_DAILY_ACT_TAKE_AWD)]
    void OnTakeDayReward(ValueList args)
    {
        var points = args.GetInt32(1, 0);
        if (World.Tables.Get<DailyRewardData>().Query(reward => reward.ActivityValue == points) is not { } reward)
            Notify(NoSuchReward);
        else if (Take(Record(DayRewards), points, DayRewardState))
        {
            GiveReward(reward.RewardID, times: 1, isShown: false); // the client shows it by its points
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_DAILY_ACTIVITY, (int)DailyActSubServerMsg.SERVER_SUB_DAILY_ACT_SHOW_AWD, points);
        }
    }

    /// <summary>Tasks of the day and carts are joined by handing them in.</summary>
    [Deed]
    void JoinByTask(TaskDone done)
    {
        switch (CRoleObject.GetTaskType(done.Task))
        {
            case TaskTypes.TASK_TYPE_DAILY: Did(new Join(TasksOfDay)); break;
            case TaskTypes.TASK_TYPE_CONVOY: Did(new Join(CartsOfDay)); break;
        }
    }

    /// <summary>Each day Pim has drawn another map. One that lies in the bag still is enough.</summary>
    void OfferMap()
    {
        var maps = World.Tables.Get<TreasureTaskData>().GetData().Select(static map => map.Id).ToArray();
        if (HasClient && Object.Int(Treasure) == 0 && IsOpen(CRoleObject.AFMFunction.AFM_TREASUER_TASK) && FindRow(Record(Joins), TreasureOfDay) is >= 0 and var row && Record(Joins).GetRow(row)!.GetInt32(JoinTimes, 0) == 0)
            Accept(FirstTreasure + maps[World.Today % maps.Length]);
    }

    [Deed]
    void OfferMap(Opening opening)
    {
        if (opening.Function == CRoleObject.AFMFunction.AFM_TREASUER_TASK)
            OfferMap();
    }

    /// <summary>Counts joins of an activity.</summary>
    [Command("join ACTIVITY [TIMES]")]
    void JoinByLine(int activity, int times = 1)
    {
        if (FindRow(Record(Joins), activity) < 0)
            throw new ArgumentException("there is no such activity");
        for (var i = 0; i < times; i++)
            Did(new Join(activity));
    }
}
