using static Vela.Client.TaskType;

namespace Vela.Server;

/// <summary>A bull that has got out, and the player who drives it home. It runs from whoever stands behind it, and has so long a time.</summary>
sealed class BullDrive
{
    const double SecondsBetweenLooks = .5, SecondsInPen = 6;
    const float Speed = 5, Pen = 4.5f;

    readonly string _uid;
    readonly Npc _bull;
    readonly Vector2 _pen;
    readonly double _ends;
    Vector2 _told;

    internal BullDrive(Player player, int kind, TargetPositionTpl pen, TargetPositionTpl from, double seconds)
    {
        (World, _uid, _pen, _ends) = (player.World, player.Uid, new(pen.PosX, pen.PosZ), player.World.Time + seconds);
        _bull = Npc.Add(World.Room(from.SceneID), kind, new(from.PosX, from.PosZ));
        _bull.RunFor(player, Speed);
        World.BullDrives[_uid] = this;
        Tell(player);
        World.After(SecondsBetweenLooks, Look);
    }

    World World { get; }

    void Look()
    {
        if (World.BullDrives.GetValueOrDefault(_uid) != this)
            return;
        var player = World.Players.FirstOrDefault(player => player.HasClient && player.Uid == _uid);
        var isHome = _bull.DistanceTo(_pen) < Pen;
        if (isHome || World.Time >= _ends)
        {
            World.BullDrives.Remove(_uid);
            _bull.Object.SetWide("MasterName", ""); // nobody drives it any more
            _bull.Go(isHome ? SecondsInPen : 0);
            (player ?? World.KnownById(_uid)?.Player)?.EndDrive(isHome); // also of whoever has just lost the line
            return;
        }
        if (player is { IsReady: true })
        {
            _bull.RunFor(player, Speed); // it may have another name by now
            if (_bull.Place != _told)
                TellPlace(player);
        }
        World.After(SecondsBetweenLooks, Look);
    }

    internal void Tell(Player player)
    {
        TellPlace(player);
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_BULL, (int)S2C_Bull_Sub_Msg.S2C_BULL_SUB_MSG_COUNTDOWN, (int)((_ends - World.Time) * 1000));
    }

    void TellPlace(Player player)
    {
        _told = _bull.Place;
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_BULL, (int)S2C_Bull_Sub_Msg.S2C_BULL_SUB_MSG_BULL_LOCATION, _bull.DistanceTo(_pen), _bull.Room!.Kind.ID, _told.X, _told.Y);
    }

    /// <summary>It runs there, but no farther than it can be driven at once, and goes around what it stands before. False when the player isn't beside it.</summary>
    internal bool Drive(Player player, Vector2 aim)
    {
        const float slack = 2, leastRun = 1.5f;
        if (player.Room != _bull.Room || player.DistanceTo(_bull) > player.Constant("HerdCattleStartDis") + slack)
            return false;
        var way = aim - _bull.Place;
        var end = _bull.Place + way * Math.Min(1, player.Constant("HerdCattleDis") / Math.Max(way.Length(), leastRun));
        _bull.WalkTo(_bull.DistanceTo(_bull.Room!.Ground.Reach(_bull.Place, end)) > leastRun ? end : WayRound());
        return true;
    }

    /// <summary>It stands before something, maybe its own fence: some steps to where it gets nearest to its pen from.</summary>
    Vector2 WayRound()
    {
        const int directions = 12;
        const float detour = 4.5f;
        var ground = _bull.Room!.Ground;
        return Enumerable.Range(0, directions).Select(i => float.SinCos(i * float.Tau / directions))
            .Select(way => ground.Reach(_bull.Place, _bull.Place + new Vector2(way.Sin, way.Cos) * detour))
            .MinBy(place => Vector2.Distance(ground.Reach(place, _pen), _pen));
    }

    internal void Bring() => _bull.Put(_pen);
}

public sealed partial class World
{
    /// <summary>Bulls on their way, by the players who drive them.</summary>
    internal Dictionary<string, BullDrive> BullDrives { get; } = [];
}

public sealed partial class Npc // bulls
{
    internal void RunFor(Player player, float speed)
    {
        Object.SetWide("MasterName", player.Name);
        UsualSpeed = speed;
    }
}

public partial class Player // drives a bull home
{
    const int BullOfDay = 20007, NoBullLeft = 620014, BullGotAway = 620015, BullsClosed = 140003;

    BullDrive? OwnBull => World.BullDrives.GetValueOrDefault(Uid);

    /// <summary>One that nobody knows of any more is home by now.</summary>
    [Entering]
    void LoseBull()
    {
        if (HasClient && OwnBull is null)
            RemoveTasks(static kind => kind == TaskTypes.TASK_TYPE_BULL);
    }

    [Ready]
    void FindBull() => OwnBull?.Tell(this);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_BULL, C2S_Bull_Sub_Msg.C2S_BULL_SUB_MSG_REQUEST_GOTO)]
    void OnGoToBull(ValueList args)
    {
        var task = World.Tables.Get<BullTaskData>().GetAll()?.FirstOrDefault();
        var places = ConstantText("BullPlaces").Split(',').Select(place => World.Tables.Get<TargetPositionData>().GetTemplate(int.Parse(place))).ToArray();
        if (task is null || !IsOpen(CRoleObject.AFMFunction.AFM_BULL))
            Notify(BullsClosed);
        else if (DailyActivities.HasJoined(this, BullOfDay))
            Notify(NoBullLeft);
        else if (OwnBull is null)
        {
            Accept(task.ID);
            _ = new BullDrive(this, Constant("BullNpc"), World.Tables.Get<TargetPositionData>().GetTemplate(int.Parse(task.sStartParams))!, places[World.Random.Next(places.Length)]!, Constant("BullSeconds"));
        }
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_BULL, C2S_Bull_Sub_Msg.C2S_BULL_SUB_MSG_HERD)]
    void OnHerd(ValueList args) => OwnBull?.Drive(this, new(args.GetFloat(1, 0), args.GetFloat(2, 0)));

    internal void EndDrive(bool isHome)
    {
        var task = World.Tables.Get<BullTaskData>().GetAll()!.First();
        RemoveTasks(static kind => kind == TaskTypes.TASK_TYPE_BULL);
        if (!isHome)
        {
            Notify(BullGotAway);
            return;
        }
        GiveReward(task.RewardID);
        Did(new Join(BullOfDay));
    }

    /// <summary>The player's bull is home.</summary>
    [Command("bull")]
    void BringBullByLine() => (OwnBull ?? throw new ArgumentException("there is no bull on its way")).Bring();
}
