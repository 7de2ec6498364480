namespace Vela.Server;

public partial class Player // what it does in villages and around them
{
    const int Musician = 1;
    const string Dancer = "DancerNpc";
    /// <summary>Clocks differ a little.</summary>
    const float Haste = .9f;

    double _gathered;
    int _songs;

    /// <summary>The player has gathered something. It takes its time, and has to be done where the thing is.</summary>
    void Gather(string what) => Progress(task =>
    {
        if (task.TaskType != TaskType.SubType.TASK_RULE_GATHER || task.sStartParams.Split(',') is not [var spot, var thing, var seconds, var near, _] || thing != what ||
            World.Tables.Get<TargetPositionData>().GetTemplate(int.Parse(spot), allowNull: true) is not { } place || place.SceneID != Room!.Kind.ID ||
            DistanceTo(new Vector2(place.PosX, place.PosZ)) > float.Parse(near) + Trust || World.Time - _gathered < float.Parse(seconds) * Haste)
            return false;
        _gathered = World.Time;
        if (Goal(task.ID) is { Angers: > 0 and var guard })
            Room!.Actors.OfType<Npc>().FirstOrDefault(npc => npc.Kind.ID == guard)?.TurnOn(this);
        return true;
    });

    /// <summary>It is where the story has something for its hands or ears: common beasts leave it in peace, unless it strikes them, or they guard that very thing.</summary>
    internal bool IsInPeace { get; private set; }

    [EachSecond]
    void SeekPeace()
    {
        const float around = 16;
        var tasks = Record(Tasks);
        IsInPeace = HasClient && Enumerable.Range(0, tasks.GetRowCount()).Select(row => CRoleObject.GetTaskTpl<MainTaskTpl>(tasks.GetRow(row)!.GetInt32(TaskColumn, 0))).FirstOrDefault(static task => task is not null) is
            { TaskType: TaskType.SubType.TASK_RULE_GATHER } task && Goal(task.ID) is not { Angers: > 0 }
            && World.Tables.Get<TargetPositionData>().GetTemplate(int.Parse(task.sStartParams.Split(',')[0]), allowNull: true) is { } place && place.SceneID == Room?.Kind.ID
            && DistanceTo(new Vector2(place.PosX, place.PosZ)) < around;
    }

    /// <summary>Somebody plays or dances for gold, and all around go on with lighter feet.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD_DINE, CS_GUILD_DINE.CS_GUILD_AWARD_DANCING_GIRL)]
    void OnDineRequest(ValueList args)
    {
        var cost = Constant("GuildDanceCost");
        if (Room!.Actors.OfType<Npc>().FirstOrDefault(npc => (npc.Kind.InteractType == Musician || npc.Kind.sScript == Dancer) && DistanceTo(npc) < TalkDistance) is not { } musician ||
            !AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -cost))
            return;
        musician.Object.Set("IsTalk", ++_songs);
        foreach (var player in Room.Players.Where(player => player.DistanceTo(musician) < TalkDistance).ToArray())
            player.AddBuff("refreshed");
        if (musician.Kind.sScript == Dancer)
            Hall?.Dance(this, musician);
    }
}
