namespace Vela.Server;

public sealed partial class Npc // one that only moves while somebody else does
{
    const float Jump = MathF.Tau / 12;
    /// <summary>Whoever is farther away has no part in it.</summary>
    const float Notices = 18;
    /// <summary>When nobody has moved for a while, it rests, and each second gives it back so much of its health.</summary>
    const float SecondsToRest = 4, Rest = .01f;

    /// <summary>It has its hand with it for as long as it fights. Clients show it by its level: the hours until it falls, or 0 while it isn't needed.</summary>
    Npc? _hand;
    /// <summary>The blow for which it lies on the ground.</summary>
    BlowTpl? _handBlow;
    float _pointsAt, _second, _still;
    int _hoursLeft;

    /// <summary>Pets and scripted players keep still now: whoever plays does so, or had better.</summary>
    internal bool IsHushed => !IsDead && (Listens || _still > 0);

    /// <summary>
    /// Its time only passes while somebody who fights it walks or strikes, and so does that of its hand. Whoever stands still has all the
    /// time in the world, and gets nowhere. Whoever runs away stops nothing.
    /// </summary>
    bool WaitsForOthers(float seconds)
    {
        if (_prey is null || _isGoingHome || !IsPrey(_prey) || !Array.Exists(Blows, static blow => blow.Kind == BlowKind.Hand))
        {
            _still = 0;
            return false;
        }
        if (DistanceTo(_prey) > Notices || Room!.Actors.Any(Disturbs))
        {
            _still = 0;
            if (_hand is null)
                _helpers.Add(_hand = Add(Room!, Array.Find(Blows, static blow => blow.Kind == BlowKind.Hand)!.Hand, Place));
            PassTime(seconds);
            return false;
        }
        Stand();
        (_nextThought, _nextStrike, _nextBlow) = (_nextThought + seconds, _nextStrike + seconds, _nextBlow == 0 ? 0 : _nextBlow + seconds);
        _still += seconds;
        if (_still > SecondsToRest && HP < MaxHP)
            Object.Set("HP", Math.Min(MaxHP, HP + (long)(MaxHP * Rest * seconds)));
        return true;
    }

    /// <summary>Also a pet whose master keeps out of it, but no scripted player beside somebody who plays: they would run out his time.</summary>
    bool Disturbs(Actor actor) => (actor == _prey || actor.Foe == this) && actor.DistanceTo(this) < Notices && actor.Winner.Stirs &&
        (actor.Winner is Player { HasClient: true } || _prey is not { HasClient: true } && (_hunter is null || !IsPrey(_hunter)));

    /// <summary>The hand comes to lie on the ground, some hours before whoever it means: one who stirs, not one who stands by.</summary>
    void RaiseHand(BlowTpl blow, Player prey)
    {
        const double secondsToRaise = 1;
        if (!prey.Stirs && Room!.Players.Where(player => IsFighter(player) && Disturbs(player)).MinBy(DistanceTo) is { } other)
            _prey = prey = other;
        var direction = Direction(Place, prey.Place);
        BeginSkill(blow.Skill, direction);
        foreach (var player in Room!.Players.Where(player => player == prey || IsFighter(player)))
            player.Explain(blow);
        (_handBlow, _hoursLeft, _pointsAt, _second) = (blow, blow.Jumps + 1, direction - blow.Jumps * Jump, 0);
        (_nextThought, _nextBlow) = (World.Time + secondsToRaise, double.PositiveInfinity); // until it has fallen
        _hand!.Put(Place, _pointsAt);
        _hand.Object.Set("Level", _hoursLeft);
    }

    void PassTime(float seconds)
    {
        if (_handBlow is null)
            return;
        const float slowest = 1.7f; // before it falls it hesitates
        _second += seconds;
        if (_second < (_hoursLeft > 1 ? 1 : slowest))
            return;
        _second = 0;
        if (--_hoursLeft == 0)
        {
            Fall(_handBlow);
            return;
        }
        _pointsAt += Jump;
        _hand!.Put(Place, _pointsAt);
        _hand.Object.Set("Level", _hoursLeft);
        if (_hoursLeft > 1)
            return;
        _mark = IsBelowHand;
        foreach (var friend in Room!.Players.OfType<ScriptedPlayer>().Where(friend => IsBelowHand(friend.Place)))
            friend.StepOut(place => !IsBelowHand(place), 1);
    }

    bool IsBelowHand(Vector2 place) => _handBlow?.Reaches(Turned(place - Place, -_pointsAt)) == true;

    void Fall(BlowTpl blow)
    {
        var cast = BeginSkill(blow.Falls, _pointsAt);
        StrikeAll(blow, blow.Falls, cast, [.. Room!.Players.Where(IsFighter)], [.. Room.Players.Where(player => IsCaught(player, IsBelowHand))]);
        _hand?.Object.Set("Level", 0);
        (_handBlow, _mark) = (null, null);
        (_nextThought, _nextBlow) = (World.Time + blow.Warning, World.Time + blow.Warning + blow.Rest);
    }
}
