using Vela.Client.Core.Protocol;

namespace Vela.Server;

/// <summary>A scene with all who are in it. They see each other, but for players who want to see few: <see cref="Player.Sees"/>.</summary>
public sealed class Room
{
    readonly List<Actor> _actors = [];

    public Room(World world, SceneTpl kind, int branch)
    {
        (World, Kind, Branch) = (world, kind, branch);
        Ground = world.GroundOf(kind.Resource);
        Doors = world.Tables.Get<CrossSceneInfoData>().GetTemplate(kind.ID.ToString(), allowNull: true)?.Doors ?? [];
        Scene.Set("ID", kind.ID);
        Scene.Set("Resource", kind.Resource.ToString());
        Scene.Set("Nation", 0);
        Scene.Set("AttackType", 0);
        Scene.Set("ReviveType", 0);
        if (kind.ID == NightFlags.Scene)
            Scene.Set("DropLimitType", Player.NightLoot);
        Scene.SetDataListener(new ObjectChanges(world.Schema, (_, message) => Tell(message)));
    }

    public World World { get; }
    public SceneTpl Kind { get; }
    /// <summary>Which line of the scene, from 1.</summary>
    public int Branch { get; }
    /// <summary>For whom it is, if not for everybody.</summary>
    public Run? Run { get; internal set; }
    public Ground Ground { get; }
    public IReadOnlyList<Door> Doors { get; }
    /// <summary>What clients know of the scene itself.</summary>
    public GameScene Scene { get; } = new();
    public IReadOnlyList<Actor> Actors => _actors;
    public IEnumerable<Player> Players => _actors.OfType<Player>();

    public Actor? Find(ObjectID id) => _actors.Find(a => a.Id == id);

    /// <summary>A place by chance, so far away at most.</summary>
    public Vector2 Near(Vector2 place, float distance, bool dry = false)
    {
        var (sin, cos) = MathF.SinCos(World.Random.NextSingle() * MathF.Tau);
        return Ground.Nearest(place + new Vector2(sin, cos) * (MathF.Sqrt(World.Random.NextSingle()) * distance), dry);
    }

    /// <summary>The place or, where another player stands, the next one beside it that can be reached from there.</summary>
    public Vector2 Free(Vector2 place, Player newcomer)
    {
        const float apart = 1, step = .5f;
        const int farthestRing = 12;
        place = Ground.Nearest(place);
        for (var ring = 0; ring <= farthestRing; ring++)
            for (var i = 0; i < ring * 6 + 1; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / (ring * 6 + 1));
                var beside = place + new Vector2(sin, cos) * (ring * step);
                if (!Players.Any(other => other != newcomer && other.DistanceTo(beside) < apart) && Ground.Reach(place, beside) == beside)
                    return beside;
            }
        return place;
    }

    /// <summary>A place by chance, so far from somebody at most, and not behind a wall.</summary>
    public Vector2 Beside(Actor other, float distance) => Ground.Reach(other.Place, Near(other.Place, distance));

    public void Enter(Actor actor)
    {
        actor.Room = this;
        foreach (var player in Players)
            player.Meet(actor);
        _actors.Add(actor);
    }

    public void Leave(Actor actor)
    {
        if (!_actors.Remove(actor))
            return;
        actor.Room = null;
        if (actor.Foe is { } foe)
            actor.Lose(foe); // who may be of a battle that is over
        foreach (var other in _actors)
            other.Lose(actor);
        Tell(new MessageServerRemoveObject { ObjID = actor.Id }, about: actor);
        foreach (var player in Players)
            player.Forget(actor);
    }

    /// <summary>Sends it to all players here, or to those who see whom it is about.</summary>
    public void Tell(ServerMessage message, Player? except = null, Actor? about = null)
    {
        foreach (var actor in _actors)
            if (actor is Player player && player != except && (about is null || player.Sees(about)))
                player.Send(message);
    }

    /// <summary>Sends a feature's command to all players here who are ready for it.</summary>
    public void TellCustom(CallbackDefine command, params Args arguments)
    {
        foreach (var actor in _actors)
            if (actor is Player { IsReady: true } player)
                player.SendCustom(command, arguments);
    }

    internal void Tick(float seconds)
    {
        for (var i = _actors.Count - 1; i >= 0; i--) // some leave in their tick, and maybe others with them
            if (i < _actors.Count && _actors[i] is var actor)
                Tick(actor, seconds);
    }

    static void Tick(Actor actor, float seconds)
    {
        try
        {
            actor.Tick(seconds);
        }
        catch (Exception e) // one who fails must not stop the others
        {
            LogHelper.Exception(e);
        }
    }
}
