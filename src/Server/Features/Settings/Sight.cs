using Vela.Client.Core.Protocol;

namespace Vela.Server;

public partial class Player // how many others its client can show
{
    const double SecondsBetweenLooks = 2;
    /// <summary>So many metres nearer must somebody be to take the place of another one: or they would come and go all the time.</summary>
    const float Lead = 5;

    readonly HashSet<Actor> _outOfSight = [];
    int _mostInSight = int.MaxValue;

    /// <summary>Whether its client knows of somebody in the room.</summary>
    public bool Sees(Actor actor) => !_outOfSight.Contains(actor);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_SET_VISUAL_PLAYERS)]
    void OnSetSight(ValueList args)
    {
        _mostInSight = Math.Max(args.GetInt32(0, 0), 0);
        LookAround();
    }

    [Ready]
    void KeepLooking()
    {
        var room = Room;
        Look();

        void Look()
        {
            if (Room != room || !IsReady || !HasClient)
                return;
            LookAround();
            World.After(SecondsBetweenLooks, Look);
        }
    }

    /// <summary>Somebody comes into the room; whoever finds no place waits for one.</summary>
    internal void Meet(Actor newcomer)
    {
        if (IsOthersFlag(newcomer) || newcomer is Player && Room!.Players.Count() - 1 - _outOfSight.Count(static actor => actor is Player) >= _mostInSight)
            _outOfSight.Add(newcomer);
        else
            Send(World.Messages.SeenByOthers(newcomer.Object));
    }

    /// <summary>Its client would ask somebody without a guild, too, whether to fight for it.</summary>
    bool IsOthersFlag(Actor actor) => Guild is null && actor is Npc { IsFlag: true };

    internal void Forget(Actor leaver) => _outOfSight.Remove(leaver);

    /// <summary>Before it enters: who is to be told to its client.</summary>
    IEnumerable<Actor> FirstSight(Room room)
    {
        _outOfSight.Clear();
        _outOfSight.UnionWith([.. Ranked(room).Skip(_mostInSight), .. room.Actors.Where(IsOthersFlag)]);
        return room.Actors.Where(Sees);
    }

    /// <summary>Its companions come first, then the nearest.</summary>
    IEnumerable<Player> Ranked(Room room) => room.Players.Where(player => player != this)
        .OrderBy(player => Team is not null && player.Team == Team ? float.MinValue : DistanceTo(player) + (Sees(player) ? 0 : Lead));

    void LookAround()
    {
        var place = 0;
        foreach (var player in Ranked(Room!).ToArray())
            if (place++ >= _mostInSight)
            {
                if (_outOfSight.Add(player))
                    Send(new MessageServerRemoveObject { ObjID = player.Id });
            }
            else if (_outOfSight.Remove(player))
                Send(World.Messages.SeenByOthers(player.Object));
    }
}
