namespace Vela.Server;

public partial class Player // what its tasks have for its hands
{
    internal const float ThingsInSight = 60;
    const float NearEnoughForThings = 52, NearEnoughToTell = 20;
    const byte Riding = 1, Flying = 2, Standing = 3;

    readonly HashSet<int> _toldOf = [];
    double _handsFull;
    /// <summary>How many of those in the way it has beaten.</summary>
    readonly Dictionary<int, int> _beaten = [];

    int ProgressOf(int task) => Record(Tasks).FindRow(task) is >= 0 and var row ? int.Parse(Record(Tasks).GetRow(row)!.GetString(ProgressColumn, "0")) : 0;

    public bool Needs(TaskThingTpl thing) => HasClient && Doing(thing.Task) is not null && ProgressOf(thing.Task) is var progress && progress >= thing.From && (thing.Until == 0 || progress < thing.Until);

    internal bool MayTake(TaskThingTpl thing) => !IsDead && World.Time >= _handsFull && !WatchesFilm && thing.Way switch { Riding => IsRiding, Flying => IsFlying, Standing => !IsFlying, _ => true } && Needs(thing);

    [EachSecond]
    void BringThings()
    {
        if (!HasClient || !IsReady || Room is not { Run: null } room)
            return;
        var tasks = Record(Tasks);
        for (var row = 0; row < tasks.GetRowCount(); row++)
            foreach (var thing in World.Tables.Get<TaskThingData>().Of(tasks.GetRow(row)!.GetInt32(TaskColumn, 0)))
                if (Needs(thing) && PlaceOf(thing).SceneID == room.Kind.ID && DistanceTo(new Vector2(thing.X, thing.Z)) < NearEnoughForThings)
                    Bring(thing, room);
    }

    TargetPositionTpl PlaceOf(TaskThingTpl thing) => World.Tables.Get<TargetPositionData>().GetTemplate(int.Parse(Doing(thing.Task)!.sStartParams.Split(',')[0]))!;

    internal bool IsWhereTaskLeads(TaskThingTpl thing, float distance) => PlaceOf(thing) is var place && DistanceTo(new Vector2(place.PosX, place.PosZ)) < distance;

    void Bring(TaskThingTpl thing, Room room)
    {
        var wanted = thing.IsExtra == 1 ? thing.Count - _beaten.GetValueOrDefault(thing.ID) : Math.Min(thing.Count, (thing.Until == 0 ? Doing(thing.Task)!.Count : thing.Until) - ProgressOf(thing.Task));
        for (var there = room.Actors.OfType<Npc>().Count(npc => npc.Thing == thing); there < wanted; there++)
            Npc.AddThing(room, thing);
        if (thing.Hint != 0 && DistanceTo(new Vector2(thing.X, thing.Z)) < NearEnoughToTell && _toldOf.Add(thing.ID))
            Notify(thing.Hint);
    }

    /// <summary>It has caught or picked up something, or made it do what the task asks for.</summary>
    internal void Take(TaskThingTpl thing)
    {
        _handsFull = World.Time + thing.Shown;
        Progress(task => task.ID == thing.Task);
        BringThings(); // what comes next is there at once
    }

    /// <summary>It was there when somebody had beaten one of them.</summary>
    internal void CountBeaten(TaskThingTpl thing)
    {
        if (thing.IsExtra == 1)
            _beaten[thing.ID] = _beaten.GetValueOrDefault(thing.ID) + 1;
        else
            Take(thing);
    }
}

public sealed partial class Npc // there for the sake of a task
{
    const double SecondsUnneeded = 6, SecondsSeen = 1.6;

    double _goes, _nextLook;

    public TaskThingTpl? Thing { get; private init; }

    internal static void AddThing(Room room, TaskThingTpl thing)
    {
        var middle = new Vector2(thing.X, thing.Z);
        var (sin, cos) = MathF.SinCos(room.World.Random.NextSingle() * MathF.Tau);
        var place = thing.Way == 2 ? middle // in the air nothing stands in its way
            : room.Ground.Reach(room.Ground.Nearest(middle), middle + new Vector2(sin, cos) * (thing is { Touch: 0, IsExtra: 0 } ? thing.Radius : MathF.Sqrt(room.World.Random.NextSingle()) * thing.Radius)); // not beyond the water
        var npc = new Npc(room.World, KindOf(room.World, thing.Npc), place) { Thing = thing };
        npc._goes = room.World.Time + (thing.Lasts > 0 ? thing.Lasts : SecondsUnneeded);
        npc.SetPlace(place, Direction(place, middle));
        room.Enter(npc);
    }

    /// <summary>False when it has gone.</summary>
    bool MindTask(TaskThingTpl thing)
    {
        if (thing.Touch > 0 && Room!.Players.FirstOrDefault(player => DistanceTo(player) < thing.Touch && player.MayTake(thing)) is { } finder)
        {
            if (thing.Leaves != 0)
            {
                var left = Add(Room, thing.Leaves, Place);
                World.After(SecondsSeen, left.Vanish);
            }
            finder.Take(thing);
            Room.Leave(this);
            return false;
        }
        if (World.Time < _nextLook)
            return true;
        _nextLook = World.Time + 1;
        if (thing.Lasts == 0 && WhoNeeds(thing).Any())
            _goes = World.Time + SecondsUnneeded;
        if (World.Time < _goes)
            return true;
        Room!.Leave(this);
        return false;
    }

    /// <summary>It lowers its head at whoever the task has sent, and counts when it has missed him and run into something.</summary>
    void ChargeAtGuests()
    {
        const float sight = 14, pen = 9, fromHome = 5;
        if (IsMoving)
            return;
        if (Room!.Players.Where(player => IsPrey(player) && Thing is { } thing && player.Needs(thing) && DistanceTo(player) < sight && player.IsWhereTaskLeads(thing, pen)).MinBy(DistanceTo) is not { } guest)
            Stroll();
        else if (DistanceTo(_home) > fromHome)
        {
            UsualSpeed = RunningSpeed;
            Approach(_home);
        }
        else if (!Threaten(guest))
        {
            var far = DistanceTo(guest) - ReachOf(Blows[0]);
            if (far > 0) // it comes nearer
            {
                UsualSpeed = WalkingSpeed;
                Approach(Place + Vector2.Normalize(guest.Place - Place) * (far + 1));
            }
            else
                LookAt(guest.Place);
        }
    }

    /// <summary>It has run into something, as the task wants it.</summary>
    void TellWhoWatched()
    {
        if (Kind.AITemplate == Charges && Thing is { } thing)
            foreach (var player in WhoNeeds(thing).ToArray())
                player.Take(thing);
    }

    /// <summary>Whoever has beaten it has done so for all: else it would come again and again for the others, with all that it leaves.</summary>
    void CountAsBeaten()
    {
        if (Thing is { } thing)
            foreach (var player in WhoNeeds(thing).ToArray())
                player.CountBeaten(thing);
    }

    IEnumerable<Player> WhoNeeds(TaskThingTpl thing) => Room!.Players.Where(player => DistanceTo(player) < Player.ThingsInSight && player.Needs(thing));
}
