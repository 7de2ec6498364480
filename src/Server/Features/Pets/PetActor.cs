/*
 * Runs a pet in the room of its master. Every .3 seconds Tick settles whether it is hurt, heals
 * it, and then has it leave, jump to its master, stand back, fight or follow, whichever applies
 * first. OnProperty copies each change of HP to Pet, so its health outlasts this actor. Player
 * makes a new PetActor whenever the pet appears, calls Renew when its name or attributes change,
 * and hears of its death through OnPetFell.
 */
namespace Vela.Server;

/// <summary>A pet that is out with its master: it follows and fights whom its master fights. What it wins is its master's.</summary>
public sealed class PetActor : Actor
{
    const float Beside = 2.4f, Behind = 4.5f, FarBehind = 24, Pace = 7;
    const double SecondsBetweenThoughts = .3, SecondsBetweenBites = 1.6, SecondsAsBody = 3;
    internal const double SecondsToLickWounds = 30;
    /// <summary>Shares of its health: with less it lies down behind its master, and with more it fights again.</summary>
    const float Hurt = .4f, Well = .8f;
    const string Bite = "600001";

    readonly Player _master;
    readonly Dictionary<string, double> _rested = [];
    double _nextThought, _nextBite;
    bool _isHurt;

    internal PetActor(Player master, GameViewObject pet, PetConfigTpl kind) : base(master.World)
    {
        (_master, Pet) = (master, pet);
        Object.Set("Type", NpcType);
        Object.Set("Config", kind.NpcID.ToString());
        Object.Set("Script", "ServantNpc");
        Object.SetPropObject("Master", master.Id);
        Object.Set("ServantAvatar", kind.Only);
        Object.Set("ScaleMode", (int)MathF.Round(100 * (World.Tables.Get<AvatarData>().GetTemplate((short)kind.Only, allowNull: true)?.Scale ?? 1)));
        Object.Set("Camp", master.Object.Int("Camp"));
        Object.Set("BornState", 0);
        // Read before HP is set on Object, because OnProperty writes that back to Pet. It is at
        // least 1, so that the pet does not appear dead.
        var health = Math.Max(1, pet.Long("HP"));
        Renew();
        Object.Set("HP", Math.Min(MaxHP, health));
        UsualSpeed = Pace;
        ObjectProperties.OfAll.Complete(Object);
        ObjectProperties.OfNpcs.Complete(Object);
    }

    /// <summary>As it lies among the pets of its master.</summary>
    public GameViewObject Pet { get; }

    public override int Attack => Pet.Int("PhysAttack") + Pet.Int("MagicAttack") + _master.TaughtToPets;
    public override int Defend => Pet.Int("PhysDefend");
    public override bool IsEnemy(Actor other) => _master.IsEnemy(other);
    internal override Actor Winner => _master;

    internal void Appear(Room room, Vector2 place)
    {
        SetPlace(place, _master.Object.GetOrient());
        room.Enter(this);
    }

    /// <summary>It has learned something, or is called otherwise.</summary>
    internal void Renew()
    {
        Object.SetWide("Name", Pet.Text("PetName"));
        Object.SetWide("MasterName", _master.Name);
        Object.Set("Level", Pet.Int("Level"));
        foreach (var name in (string[])["Hit", "Miss", "Crit"])
            Object.Set(name, Pet.Int(name));
        SetMaxHP(Pet.Long("MaxHP"));
    }

    protected override void OnProperty(string name, Value value)
    {
        base.OnProperty(name, value);
        // Pet is still null while the constructor of Actor runs, hence the question mark.
        if (name == "HP")
            Pet?.Set("HP", HP);
    }

    internal override void Tick(float seconds)
    {
        base.Tick(seconds);
        if (IsDead || World.Time < _nextThought)
            return;
        _nextThought = World.Time + SecondsBetweenThoughts;
        // Two limits keep it from wavering: with 1000 MaxHP it turns hurt below 400 and stays so
        // until it has 800.
        _isHurt = HP < MaxHP * (_isHurt ? Well : Hurt);
        // It heals while it is hurt or out of a fight. With 1000 MaxHP that is 1 + 10 for each
        // thought, so nearly nothing becomes full in about 27 seconds.
        if ((_isHurt || Object.Int("FightState") != 1) && HP < MaxHP)
            Object.Set("HP", Math.Min(MaxHP, HP + 1 + (long)(MaxHP * SecondsBetweenThoughts / SecondsToLickWounds)));
        if (_master.Room != Room)
            Room!.Leave(this);
        else if (DistanceTo(_master) > FarBehind)
            Put(Room!.Beside(_master, Beside));
        else if (!_master.IsDead && Prey is { } prey)
        {
            if (_isHurt)
                StandBehindMaster(prey);
            else
                Fight(prey);
        }
        else if (DistanceTo(_master) > Behind)
        {
            UsualSpeed = Math.Max(Pace, _master.Speed * 1.15f); // it keeps up with horses
            Approach(Room!.Beside(_master, Beside));
        }
    }

    /// <summary>Whom its master fights, or else who has gone for either of them.</summary>
    Actor? Prey => _master.Object.Int("FightState") != 1 ? null
        : IsPrey(_master.Foe) ? _master.Foe
        : Room!.Actors.FirstOrDefault(other => (other.Foe == _master || other.Foe == this) && IsPrey(other));

    bool IsPrey(Actor? other) => other is { IsDead: false } && other.Room == Room && other.Object.Int("FightState") == 1 && DistanceTo(other) < FarBehind && IsEnemy(other);

    void StandBehindMaster(Actor prey)
    {
        // The direction runs from the prey to the master, so he stands between the two. A new walk
        // begins if the place is more than 1.2 from where the pet is going already.
        var (sin, cos) = MathF.SinCos(Direction(prey.Place, _master.Place));
        var place = _master.Place + new Vector2(sin, cos) * Beside;
        if (Vector2.Distance(Destination, place) > Beside / 2)
            Approach(place);
    }

    void Fight(Actor prey)
    {
        if (prey is Npc { IsHushed: true })
        {
            Stand();
            return;
        }
        if (!Reaches(prey, Place))
        {
            // It may already be on its way to a place from which it reaches the prey; then it just
            // walks on.
            if (!Reaches(prey, Destination))
                CloseInOn(prey);
            return;
        }
        if (World.Time < _nextBite)
            return;
        Stand();
        _nextBite = World.Time + SecondsBetweenBites;
        // The first trick that has a Rest and is rested goes before the plain bite. One that is
        // missing in _rested counts as rested. Tricks with a Rest of 0 are passed over here.
        // Either way the next bite is 1.6 seconds off.
        if (_master.TricksOf(Pet).FirstOrDefault(trick => trick.Kind.Rest > 0 && _rested.GetValueOrDefault(trick.Kind.ID) <= World.Time) is { Kind: { } kind } trick)
        {
            _rested[kind.ID] = World.Time + kind.Rest;
            var cast = BeginSkill(kind.ID, Direction(Place, prey.Place));
            if (kind.Heal > 0)
                _master.Heal(kind.Heal * trick.Power);
            if (kind.Strike > 0)
                Strike(prey, kind.ID, cast, kind.Strike * trick.Power);
        }
        else
            Strike(prey, Bite, BeginSkill(Bite, Direction(Place, prey.Place)), rate: 1);
    }

    protected override void OnDied(Actor killer)
    {
        // The player forgets the actor at once, while the body lies there for 3 seconds. It may
        // have left by then, hence Room?.
        _master.OnPetFell(this);
        World.After(SecondsAsBody, () => Room?.Leave(this));
    }
}
