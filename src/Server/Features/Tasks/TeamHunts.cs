using static Vela.Client.TaskType;

namespace Vela.Server;

public partial class Player // hunts against the clock: whoever comes to the place of such a task begins one, and leaders begin those of their team
{
    const string HuntsToday = "HuntsToday";
    const int HuntSeconds = 180, MostHunts = 5, HuntReward = 0;
    const int HuntOver = 3;

    /// <summary>The task that is hunted for, since when; 0 for none.</summary>
    int _hunt;
    double _huntBegan;

    [Schema]
    static void DeclareHunts(Protocol.ServerSchema schema) => schema.KeepProperty(HuntsToday);

    [NewDay]
    void RenewHunts() => Object.Set(HuntsToday, 0);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TASK_MSG, C2S_Task_SubMsg.C2S_TASK_SUBMSG_SWITCH_GROUP)]
    void OnHunt(ValueList args)
    {
        var id = args.GetInt32(1, 0);
        if (Doing(id) is { IsGroup: not 0 })
            BeginHunt(id, World.Time);
    }

    /// <summary>The clock of a hunt runs on elsewhere, and while the line is lost: each scene shows it anew.</summary>
    [Ready]
    void RemindOfHuntClock()
    {
        if (Room!.Run is not null || !World.Hunts.Remove(Uid, out var hunt) || Doing(hunt.Task) is null)
            return;
        _hunt = 0;
        BeginHunt(hunt.Task, hunt.Since);
    }

    /// <param name="since">Of a team, all have the same time.</param>
    void BeginHunt(int id, double since)
    {
        var left = since + HuntSeconds - World.Time;
        if (_hunt != 0 || left < 1)
            return;
        var began = (_hunt, _huntBegan) = (id, since);
        World.Hunts[Uid] = began;
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAMOFFER, HuntIsNear, (int)(left * 1000));
        World.After(left, () =>
        {
            if (Room is not null && (_hunt, _huntBegan) == began)
                EndHunt(won: false);
        });
    }

    void ForgetHunt()
    {
        _hunt = 0;
        World.Hunts.Remove(Uid);
    }

    /// <summary>Its last beast has fallen, or its time is up.</summary>
    void EndHunt(bool won)
    {
        var seconds = _hunt == 0 ? 0 : (int)(World.Time - _huntBegan);
        ForgetHunt();
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAMOFFER, HuntBegins);
        if (won)
        {
            if (Object.Int(HuntsToday) >= MostHunts)
                return; // the result would show a reward that nobody pays
            Object.Add(HuntsToday, 1);
            GiveReward(HuntReward, isShown: false);
        }
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAMOFFER, HuntOver, won ? 1 : 0, Object.Int(HuntsToday), MostHunts, seconds, 0L, 1f);
    }

    // Challenges of a team

    /// <summary>The team's task that the player has, as long as it isn't done; 0 for none.</summary>
    int Challenge
    {
        get
        {
            var tasks = Record(Tasks);
            return Enumerable.Range(0, tasks.GetRowCount()).Select(row => tasks.GetRow(row)!.GetInt32(TaskColumn, 0))
                .FirstOrDefault(task => CRoleObject.GetTaskType(task) == TaskTypes.TASK_TYPE_TEAMOFFER && Doing(task) is not null);
        }
    }

    /// <summary>The leader wants something to do together: the hardest that all of them are grown enough for.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_TEAMOFFER, C2S_TeamOffer_Sub_Msg.C2S_TEAMOFFER_SUB_MSG_LAUNCH)]
    void OnChallenge(ValueList args)
    {
        if (Team is not { } team)
            return;
        var players = team.Members.Where(static member => member.HasClient).ToArray();
        var lowest = players.Min(static member => member.Level);
        var most = World.Tables.Get<TaskConfigData>().GetTemplate((int)TaskTypes.TASK_TYPE_TEAMOFFER)?.LimitNum;
        if (team.Leader != this)
            Notify(TeamNotice.LeaderBegins);
        else if (Holds(TaskTypes.TASK_TYPE_TEAMOFFER))
            Notify(TeamNotice.HasChallenge);
        else if (CountOf((int)TaskTypes.TASK_TYPE_TEAMOFFER) >= most || World.Tables.Get<OfferTaskData>().QueryAll(task => task.AcceptMinLevel <= lowest).MaxBy(static task => task.AcceptMinLevel) is not { } challenge)
            Notify(TeamNotice.ChallengesDone);
        else if (team.Members.Count == 1)
            Begin(challenge.ID);
        else if (team.Question is not { IsOpen: true })
            team.Question = new(team, () => Begin(challenge.ID));

        void Begin(int task)
        {
            foreach (var member in players.Where(member => member.Team == team && !member.Holds(TaskTypes.TASK_TYPE_TEAMOFFER) && member.CountOf((int)TaskTypes.TASK_TYPE_TEAMOFFER) < most))
                member.Accept(task);
        }
    }

    /// <summary>The leader is at the place, and the time of all who are there begins. Whoever follows later has what is left of it.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_TEAMOFFER, C2S_TeamOffer_Sub_Msg.C2S_TEAMOFFER_SUB_MSG_ENTRY_GROUP)]
    void OnChallengeBegins(ValueList args)
    {
        if (Team is not { } team || Challenge is not (not 0 and var challenge))
            return;
        if (team.Leader == this)
            foreach (var member in team.Members.Where(member => member.Room == Room && member.Challenge == challenge))
                member.BeginHunt(challenge, World.Time);
        else if (team.Leader is { } leader && leader.Room == Room && leader._hunt == challenge)
            BeginHunt(challenge, leader._huntBegan);
    }

    /// <summary>Its team begins with a challenge at once, wherever it is.</summary>
    [Command("challenge ID")]
    void BeginChallengeByLine(int task)
    {
        Accept(task);
        BeginHunt(task, World.Time);
    }

    /// <summary>Whoever has no team any more has nothing to do for it, either.</summary>
    void EndChallenge()
    {
        if (CRoleObject.GetTaskType(_hunt) == TaskTypes.TASK_TYPE_TEAMOFFER)
        {
            ForgetHunt();
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAMOFFER, HuntBegins);
        }
        RemoveTasks(static kind => kind == TaskTypes.TASK_TYPE_TEAMOFFER);
    }

    [Command("teamhunt [WON]")]
    void EndHuntByLine(int won = 1) => EndHunt(won == 1);
}

public sealed partial class World
{
    /// <summary>Hunts against the clock, by the ids of their players: who loses the line finds it as it was.</summary>
    internal Dictionary<string, (int Task, double Since)> Hunts { get; } = [];
}
