using Vela.Client.Core.Protocol;

namespace Vela.Server;

public abstract partial class Actor
{
    static readonly float[] Turns = [0, .7f, -.7f, 1.4f, -1.4f];
    /// <summary>How clients move whoever is pushed: it neither turns nor walks.</summary>
    const int Pushed = 257;

    /// <summary>While something pushes it: how fast.</summary>
    float _pushSpeed;

    /// <summary>Where it is now.</summary>
    public Vector2 Place => new(Object.GetPosiX(), Object.GetPosiZ());

    public Vector2 Destination => new(Object.GetDestX(), Object.GetDestZZ());
    public bool IsMoving => Place != Destination;
    public float Speed => Object.Float("MoveSpeed");
    /// <summary>How fast it goes just now: a leap is faster.</summary>
    private protected virtual float SpeedNow => Speed;
    /// <summary>Of who flies; 0 for everybody else, as scenes are flat here.</summary>
    public float Height { get; private protected set; }

    public float DistanceTo(Actor other) => Vector2.Distance(Place, other.Place);
    public float DistanceTo(Vector2 place) => Vector2.Distance(Place, place);

    /// <summary>The direction from one place to another as clients count it: radians around the vertical axis, 0 along z.</summary>
    public static float Direction(Vector2 from, Vector2 to) => MathF.Atan2(to.X - from.X, to.Y - from.Y);

    /// <summary>It goes there, straight, as far as it can.</summary>
    /// <param name="except">Who knows already.</param>
    public void WalkTo(Vector2 to, Player? except = null) => Go(Room!.Ground.Reach(Place, to), Direction(Place, to), except);

    /// <summary>
    /// It goes there, and around what stands in the way: some steps to a side, after which it should be told again. False
    /// when it can't get on.
    /// </summary>
    /// <param name="dry">It goes around lakes, too, if it can.</param>
    public bool Approach(Vector2 to, bool dry = false)
    {
        const float detour = 4, least = 1;
        if (dry && Room!.Ground.Around(Place, to) is { } corner)
        {
            WalkTo(corner);
            return true;
        }
        var direction = Direction(Place, to);
        var left = DistanceTo(to);
        foreach (var turn in Turns)
        {
            var (sin, cos) = MathF.SinCos(direction + turn);
            var aim = turn == 0 ? to : Place + new Vector2(sin, cos) * detour;
            if (Room!.Ground.Reach(Place, aim) is var end && (end == aim || DistanceTo(end) > Math.Min(least, left)))
            {
                Go(end, Direction(Place, end), except: null); // WalkTo would measure that way in other steps, and might not begin it
                return true;
            }
        }
        return false;
    }

    /// <summary>It stands still where it is.</summary>
    public void Stand(Player? except = null)
    {
        if (IsMoving)
            Go(Place, Object.GetOrient(), except);
    }

    public void LookAt(Vector2 place) => Go(Destination, Direction(Place, place), null);

    private protected void Go(Vector2 to, float direction, Player? except) => Go(to, direction, except, SpeedNow, (int)Client.GameCommand.MOTION_MODE_ENUM.MMODE_MOTION);

    void Go(Vector2 to, float direction, Player? except, float speed, int mode)
    {
        if (IsPushed && mode != Pushed) // nothing else moves it
            return;
        _goal = null;
        Object.SetLocation(Place.X, Height, Place.Y, direction);
        Object.SetDestination(to.X, Height, to.Y, direction, speed, rotate_speed: 10, jump_speed: 0, gravity: 0);
        Object.SetMode(mode);
        Room?.Tell(World.Messages.Moving(Object), except, about: this);
    }

    /// <summary>Something takes it there, as far as the ground lets it. It can't walk meanwhile.</summary>
    public void Push(Vector2 to, float speed)
    {
        to = Room!.Ground.Reach(Place, to);
        if (to == Place)
            return;
        EndPush();
        Object.Set("CantMove", 1); // clients stop it then, and the push comes after
        Go(to, Object.GetOrient(), except: null, speed, Pushed);
        _pushSpeed = speed;
    }

    public bool IsPushed => _pushSpeed > 0;

    /// <summary>What pushed it has let it go.</summary>
    void EndPush()
    {
        if (_pushSpeed == 0)
            return;
        _pushSpeed = 0;
        Object.Set("CantMove", 0);
    }

    /// <summary>It is there at once.</summary>
    public virtual void Put(Vector2 place, float direction = 0)
    {
        if (Room is { } room)
            place = room.Ground.Nearest(place);
        SetPlace(place, direction);
        var message = new MessageServerLocation { ObjID = Id };
        (message.Pos.x, message.Pos.y, message.Pos.z, message.Pos.orient) = (place.X, Height, place.Y, direction);
        Room?.Tell(message, about: this);
    }

    private protected void SetPlace(Vector2 place, float direction)
    {
        EndPush();
        Object.SetLocation(place.X, Height, place.Y, direction);
        Object.SetDestination(place.X, Height, place.Y, direction, Speed, rotate_speed: 10, jump_speed: 0, gravity: 0);
    }

    void Advance(float seconds)
    {
        if (!IsMoving)
        {
            if (IsPushed)
                Put(Place, Object.GetOrient()); // something may have held it back where it is seen
            return;
        }
        if (_pushSpeed == 0 && IsAtEdgeOfGoal)
        {
            Stand();
            return;
        }
        var way = Destination - Place;
        var step = (_pushSpeed > 0 ? _pushSpeed : SpeedNow) * seconds;
        var place = way.Length() <= step ? Destination : Place + Vector2.Normalize(way) * step;
        Object.SetLocation(place.X, Height, place.Y, Object.GetOrient());
    }
}
