using Vela.Client.Core.Protocol;

namespace Vela.Server;

public partial class Player // where it is, and where its client says that it goes
{
    internal const int FirstScene = 11;
    internal const float RunningSpeed = 6;
    /// <summary>The run that it is in, and the one where its place was noted down.</summary>
    const string RunId = "RunID", SeenRunId = "SeenRunID";

    /// <summary>How far a client may be from where the server sees its role: some steps taken while a message was on its way.</summary>
    internal const float Trust = 6;

    [Schema]
    static void DeclarePlace(ServerSchema schema)
    {
        foreach (var property in (string[])["SceneID", "Branch", "PlaceX", "PlaceZ", "Facing", RunId, SeenRunId, "RunX", "RunZ", "RunFacing"])
            schema.KeepProperty(property);
    }

    /// <summary>A role that has never been in the world.</summary>
    internal void Create(string name, int job, int sex)
    {
        Object.SetWide("Name", name);
        Object.Set("Job", job);
        Object.Set("Sex", sex);
        Object.Set("Level", 1);
        Object.Set("RoleCreateTime", World.Milliseconds / 1000);
        Object.Set(Newcomer, World.WelcomesNewcomers ? 1 : 0);
        Bag.Locked = LockedAtFirst;
        Equip(job);
        Object.Set("RoleId", (long)Random.Shared.Next(100_000_000, 1_000_000_000)); // for players to tell each other
    }

    /// <summary>Into the world, to where the role has left it.</summary>
    internal void Resume()
    {
        var last = Object.Int(RunId);
        if (last != 0 && World.RunsFor(this).FirstOrDefault(run => run.TakesBack && run.Id == last) is { } run)
        {
            if (last == Object.Int(SeenRunId))
                run.Enter(this, new(Object.Float("RunX"), Object.Float("RunZ")), Object.Float("RunFacing"));
            else
                run.Enter(this);
        }
        else
        {
            if (last != 0)
                StandUp(); // as with all who come out of there
            Return();
        }
        RiseWhereNobodyIsAsked();
    }

    /// <summary>With its next connection it comes into this run.</summary>
    internal void SetRun(Run run) => Object.Set(RunId, run.Id);

    /// <summary>It has been in a scene that is there for all.</summary>
    internal bool HasPlace => Object.FindProp("SceneID");

    /// <summary>To where it stood last in the scenes that are there for all.</summary>
    internal void Return()
    {
        if (HasPlace && World.Tables.Get<SceneData>().HasTemplate(Object.Int("SceneID")))
            Enter(World.Room(Object.Int("SceneID"), Math.Max(1, Object.Int("Branch"))), new(Object.Float("PlaceX"), Object.Float("PlaceZ")), Object.Float("Facing"));
        else
            Enter(World.Room(FirstScene), Arrival(FirstScene));
    }

    /// <summary>Notes down when and where the role was played, to <see cref="Return"/> there. What only some players may enter doesn't count, but for <see cref="Resume"/>.</summary>
    internal void Remember()
    {
        Object.Set(LastPlayed, World.Milliseconds);
        if (Room!.Run is { } run)
        {
            Object.Set(SeenRunId, run.Id);
            Object.Set("RunX", Place.X);
            Object.Set("RunZ", Place.Y);
            Object.Set("RunFacing", Object.GetOrient());
            return;
        }
        Object.Set("SceneID", Room.Kind.ID);
        Object.Set("Branch", Room.Branch);
        Object.Set("PlaceX", Place.X);
        Object.Set("PlaceZ", Place.Y);
        Object.Set("Facing", Object.GetOrient());
    }

    [Entering(-10)]
    void PrepareMoving()
    {
        Object.Set("Type", PlayerType);
        if (Object.Text("Uid").Length == 0)
            Object.Set("Uid", Name); // the same each time: clients keep things by it
        Object.Set("CantMove", 0);
    }

    /// <summary>What clients need of any role, where no feature gives it more.</summary>
    void PrepareBare()
    {
        PrepareMoving();
        Object.Set("MaxHP", 1000L);
        Object.Set("HP", 1000L);
        Object.Set("MoveSpeed", RunningSpeed);
    }

    /// <summary>Its client says that a skill takes it there so fast; else 0.</summary>
    float _leapSpeed;

    private protected override float SpeedNow => Math.Max(Speed, Math.Min(_leapSpeed, SpeedOfLastSkill));

    readonly Steps _steps = new();

    public override void Put(Vector2 place, float direction = 0)
    {
        base.Put(place, direction);
        _steps.BeginAt(Place);
    }

    /// <summary>The client goes ahead; it is called back only when it can't be where it says.</summary>
    internal void OnMove(MessageClientRequestMove move)
    {
        if (Room is null || IsPushed) // it said so before it knew
            return;
        var from = move.IsStop ? new Vector2(move.SrcX, move.DestX) : new Vector2(move.SrcX, move.SrcZ);
        if (IsDead || Object.Int("CantMove") == 1 || !_steps.Take(from, Place, Speed))
        {
            if (!_steps.IsOnItsWay) // else it is being told already
                Put(Place, Object.GetOrient());
            return;
        }
        _leapSpeed = move.IsStop ? 0 : move.Speed;
        if (IsFlying)
            Fly(move, from);
        else if (move.Model != (int)GameCommand.MOTION_MODE_ENUM.MMODE_FLY_UD) // else it still falls
            Walk(move, from);
    }

    void Walk(MessageClientRequestMove move, Vector2 from)
    {
        SetPlace(Room!.Ground.Nearest(from), move.IsStop ? move.DestZ : Object.GetOrient());
        if (move.IsStop)
            Go(Place, move.DestZ, except: this);
        else
            WalkTo(new(move.DestX, move.DestZ), except: this);
    }

    /// <summary>In the air nothing stands in its way but the end of the scene.</summary>
    void Fly(MessageClientRequestMove move, Vector2 from)
    {
        Height = Math.Clamp(move.IsStop ? move.SrcZ : move.Height, Room!.Kind.FlyMin, Room.Kind.FlyMax);
        Object.Set("FlySpeed", move.YMoveSpeed); // others see it rise and sink as fast
        SetPlace(from, move.IsStop ? move.DestZ : Object.GetOrient());
        var to = move.IsStop ? from : new Vector2(move.DestX, move.DestZ);
        if (Room.Ground.IsInside(to))
            Go(to, to == from ? Object.GetOrient() : Direction(from, to), except: this);
    }
}
