namespace Vela.Server;

public sealed partial class Npc // what a monster does by itself
{
    const float WalkingSpeed = 2, RunningSpeed = 4.5f;
    const double SecondsBetweenThoughts = .4, SecondsBetweenSteps = 3;
    const int BossGoesHome = 622121, BossLooksBack = 622122;

    /// <summary>Where the table says nothing: how far it strolls from home, sees a player and follows one.</summary>
    const int UsualPatrol = 5, UsualSight = 7, UsualChase = 22;
    /// <summary>So many of a pack fall upon somebody by themselves. The others wait until they are struck, or until the body of a fallen one has gone: time for a breath.</summary>
    const int MostUncalled = 2;
    /// <summary>So many of a pack are upon somebody at once. The others wait for their turn.</summary>
    const int MostBiting = 2;

    /// <summary>A blow holds up a beast that is on its way, and after each bite it takes a breath: it pays to fight from afar, and to step back. Bosses and those with a name mind neither.</summary>
    const double SecondsHeldUp = .3, SecondsAfterBite = .7;

    double _nextThought, _nextStroll, _nextStrike, _nextStep;
    Player? _prey, _awardHolder;
    /// <summary>Whoever sits at a screen and has struck it last, since it left home.</summary>
    Player? _hunter;
    /// <summary>All who have struck it since then.</summary>
    readonly HashSet<Player> _fighters = [];
    /// <summary>Those who have won against it the last time: it leaves them alone until they strike again.</summary>
    string[] _beatenBy = [];
    /// <summary>The last pet that has bitten it. It strikes back when that one is nearer than the prey.</summary>
    PetActor? _pest;
    bool _isGoingHome, _looksBack;

    internal bool IsAfter(Player player) => _prey == player && !IsDead;

    internal override void Tick(float seconds)
    {
        base.Tick(seconds);
        if (Thing is { } thing && !IsDead && !MindTask(thing))
            return;
        if (HasToBeCaught && !IsDead && IsCaught())
            return;
        if (!CanFight && Kind.AITemplate == 0 || IsFlag || IsDead || WaitsForOthers(seconds) || World.Time < _nextThought)
            return;
        _nextThought = World.Time + SecondsBetweenThoughts;
        if (Kind.AITemplate == RunsAway)
        {
            RunAway();
            return;
        }
        if (Kind.AITemplate == Charges)
        {
            ChargeAtGuests();
            return;
        }
        if (_isGoingHome)
        {
            GoHome();
            return;
        }
        if (_prey is null && Kind.Initiative == 1)
            _prey = Room!.Players.FirstOrDefault(player => IsPrey(player) && (Thing is null || player.Needs(Thing)) && !player.IsSettling && !_beatenBy.Contains(player.Uid) && DistanceTo(player) < Or(Kind.SpringRange, UsualSight) && HasRoomAround(player));
        if (_prey is not null)
            Hunt(_prey);
        else if (Loot is { IsDead: false } cart && cart.Room == Room)
            CloseIn(cart);
        else if (World.Time >= _nextStroll)
            Stroll();
        else if (!IsMoving && Room!.Players.FirstOrDefault(player => player.Object.Int("FightState") == 1 && DistanceTo(player) < UsualSight) is { } fighter)
            KeepEyesOn(fighter);
    }

    bool HasRoomAround(Player player) => Room!.Run is not null || Room.Actors.OfType<Npc>().Count(other => other._prey == player) < MostUncalled && !IsTaken(player);

    /// <summary>Who fights a boss or a beast with a name has enough to mind: others keep away, even when a blow meets them, too.</summary>
    bool IsTaken(Player player) => Room!.Run is null && Room.Actors.OfType<Npc>().Any(other => other != this && other._prey == player && !other.IsCommon);

    static int Or(int value, int otherwise) => value > 0 ? value : otherwise;

    void Stroll()
    {
        _nextStroll = World.Time + 4 + 6 * World.Random.NextDouble();
        if (Kind.PatrolRange >= 0)
            WalkTo(Room!.Near(_home, Or(Kind.PatrolRange, UsualPatrol)));
    }

    bool IsPrey(Player player) => !player.IsDead && !player.IsArriving && !player.IsFlying && !player.IsSneaking && !player.WatchesFilm && !player.IsListening && player.Room == Room
        && !(player.IsInPeace && IsCommon && player.Foe != this);

    void Hunt(Player prey)
    {
        TakeTurn();
        LookBack();
        if (DistanceTo(_home) > Or(Kind.ChaseRange, UsualChase) || IsCommon && _peck == 0 && IsTaken(prey))
            GoHome();
        else if (!IsPrey(prey))
        {
            _prey = Room!.Players.Where(other => other.Foe == this && IsPrey(other) && DistanceTo(other) < Or(Kind.ChaseRange, UsualChase)).MinBy(DistanceTo); // who else has struck it
            if (_prey is null)
                GoHome();
        }
        else if (WaitsForTurn(prey))
        {
            HangBack(prey);
            KeepEyesOn(prey);
        }
        else if (MakeRoom(prey))
        {
            // it is on its way
        }
        else if (Threaten(prey))
        {
            // it stands until the blow has fallen
        }
        else if (_handBlow is null || Reaches(prey, Place))
            CloseIn(_pest is { IsDead: false } pest && pest.Room == Room && DistanceTo(pest) < DistanceTo(prey) ? pest : prey);
    }

    /// <summary>Whoever leads a boss away is told in time to turn round.</summary>
    void LookBack()
    {
        const float most = .7f;
        var isFar = DistanceTo(_home) > Or(Kind.ChaseRange, UsualChase) * most;
        if (isFar && !_looksBack)
            TellHunter(BossLooksBack);
        _looksBack = isFar;
    }

    void TellHunter(int message)
    {
        if (IsBoss && HP < MaxHP && _hunter is { } hunter && hunter.Room == Room && !hunter.IsDead)
            hunter.Notify(message);
    }

    bool WaitsForTurn(Player prey) => IsCommon && _peck == 0 && !Reaches(prey, Place)
        && Room!.Actors.OfType<Npc>().Count(other => other != this && other._prey == prey && other.IsCommon && !other.IsDead && other.Reaches(prey, other.Destination)) >= MostBiting;

    /// <summary>Somebody has leapt upon it, or stands where it does: it steps aside, now and then. A great one wants to be seen whole.</summary>
    bool MakeRoom(Player prey)
    {
        if (_handBlow is not null || World.Time < _nextStep || IsMoving || !Reaches(prey, Place) || !IsCrowded(prey) && (IsCommon || DistanceTo(prey) > EdgeOf(prey) - Gap / 2))
            return false;
        _nextStep = World.Time + SecondsBetweenSteps;
        UsualSpeed = Kind.RunSpeed > 0 ? Kind.RunSpeed : RunningSpeed;
        return CloseInOn(prey);
    }

    /// <summary>Goes up to somebody, and strikes.</summary>
    void CloseIn(Actor prey)
    {
        if (!Reaches(prey, Place))
        {
            UsualSpeed = Kind.RunSpeed > 0 ? Kind.RunSpeed : RunningSpeed;
            if (!Reaches(prey, Destination) && !CloseInOn(prey))
                GoHome();
        }
        else if (World.Time >= _nextStrike)
        {
            Stand();
            _nextStrike = World.Time + Or(Kind.FightAttackFreq, 1800) / 1000.0;
            var cast = Kind.sSkillStr == "" ? World.NewCast() : BeginSkill(Kind.sSkillStr, Direction(Place, prey.Place));
            if (_peck > 0)
                StrikeForShare(prey, Kind.sSkillStr, cast, _peck);
            else
                Strike(prey, Kind.sSkillStr, cast, rate: 1);
            if (IsCommon)
                _nextThought = World.Time + SecondsAfterBite;
        }
        else
            KeepEyesOn(prey);
    }

    internal bool IsCommon => !IsBoss && !HasName;

    void HoldUp()
    {
        if (!IsCommon || !IsMoving || _isGoingHome || _prey is not { } prey || Reaches(prey, Place))
            return;
        Stand();
        _nextThought = Math.Max(_nextThought, World.Time + SecondsHeldUp);
    }

    /// <summary>It lets its prey go. At home it is as good as new.</summary>
    void GoHome()
    {
        TellHunter(BossGoesHome);
        SendHelpersHome();
        _fighters.Clear();
        _unanswered.Clear();
        (_prey, _hunter, _isGoingHome) = (null, null, DistanceTo(_home) > 1 && Approach(_home));
        if (_isGoingHome)
            return;
        if (DistanceTo(_home) > 1)
            Put(_home, Object.GetOrient()); // caught between walls, it would heal there for ever, whoever strikes it
        Object.Set("HP", MaxHP);
        (_nextBlow, _blowsStruck) = (0, 0);
        ShowGathering();
        EndTurn();
        if (_awardHolder is not null)
            GiveAwardTo(null);
        UsualSpeed = WalkingSpeed;
    }

    /// <summary>It has seen what that player did, and leaves scripted players alone for it.</summary>
    internal void TurnOn(Player player)
    {
        if (_prey is not { HasClient: true })
            _prey = player;
    }

    internal bool HasFought(Player player) => _fighters.Contains(player);

    protected override void OnStruck(Actor by)
    {
        if (by.Winner is Player fighter)
            _fighters.Add(fighter);
        _prey ??= by.Winner as Player;
        if (by.Winner is Player { HasClient: true } hunter)
        {
            _hunter = hunter;
            if (IsBoss && _prey is { HasClient: false } other && (other.Team is null || other.Team != hunter.Team))
                _prey = hunter; // a fight to remember isn't somebody else's
        }
        _pest = by as PetActor ?? _pest;
        HoldUp();
        if (Kind.AITemplate == Sleeps && _prey is not null)
            WakeOthers(_prey);
        if (IsBoss && by.Winner is Player player && (_awardHolder is null || !IsPrey(_awardHolder)))
            GiveAwardTo(player); // the first to strike, until he falls or leaves
    }

    void GiveAwardTo(Player? player)
    {
        _awardHolder = player;
        Object.SetPropObject("DropAwardPlayer", player?.Id ?? ObjectID.zero);
    }
}
