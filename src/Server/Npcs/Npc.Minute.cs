namespace Vela.Server;

public sealed partial class Npc // one that only moves while somebody else does
{
    const float Jump = MathF.Tau / 12;
    /// <summary>Whoever is farther away has no part in it.</summary>
    const float Notices = 18;
    /// <summary>When nobody has moved for a while, it rests, and each second gives it back so much of its health.</summary>
    const float SecondsToRest = 4, Rest = .01f;

    /// <summary>Its hand, while that lies on the ground.</summary>
    Npc? _hand;
    BlowTpl? _handBlow;
    float _pointsAt, _second, _still;
    int _jumpsLeft;

    /// <summary>
    /// Its time only passes while somebody who fights it walks or strikes, and so does that of its hand. Whoever stands still has all the
    /// time in the world, and gets nowhere.
    /// </summary>
    bool WaitsForOthers(float seconds)
    {
        if (_prey is not { } prey || _isGoingHome || !IsPrey(prey) || DistanceTo(prey) > Notices || !Array.Exists(Blows, static blow => blow.Hand != 0))
            return false;
        if (Room!.Players.Any(player => (player == prey || IsFighter(player)) && player.DistanceTo(this) < Notices && player.Stirs))
        {
            _still = 0;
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

    /// <summary>The hand comes to lie on the ground, some hours before whoever it means.</summary>
    void RaiseHand(BlowTpl blow, Player prey)
    {
        const double secondsToRaise = 1;
        var direction = Direction(Place, prey.Place);
        BeginSkill(blow.Skill, direction);
        foreach (var player in Room!.Players.Where(player => player == prey || IsFighter(player)))
            player.Explain(blow);
        (_handBlow, _pointsAt, _jumpsLeft, _second) = (blow, direction - blow.Jumps * Jump, blow.Jumps, 0);
        (_nextThought, _nextBlow) = (World.Time + secondsToRaise, double.PositiveInfinity); // until it has fallen
        Point();
    }

    void PassTime(float seconds)
    {
        if (_hand is null)
            return;
        _second += seconds;
        if (_second < 1)
            return;
        _second = 0;
        if (_jumpsLeft-- > 0)
        {
            _pointsAt += Jump;
            Point();
        }
        else
            Fall();
    }

    /// <summary>Each time it is another one, which comes with a tick.</summary>
    void Point()
    {
        if (_hand is { } before)
        {
            _helpers.Remove(before);
            before.Vanish();
        }
        var isDue = _jumpsLeft == 0;
        _hand = Add(Room!, isDue ? _handBlow!.HandDue : _handBlow!.Hand, Place, _pointsAt);
        _helpers.Add(_hand);
        if (!isDue)
            return;
        _mark = IsBelowHand;
        foreach (var friend in Room!.Players.OfType<ScriptedPlayer>().Where(friend => IsBelowHand(friend.Place)))
            friend.StepOut(place => !IsBelowHand(place), 1);
    }

    bool IsBelowHand(Vector2 place) => _handBlow!.Reaches(Turned(place - Place, -_pointsAt));

    void Fall()
    {
        var blow = _handBlow!;
        var cast = BeginSkill(blow.Falls, _pointsAt);
        foreach (var player in Room!.Players.Where(player => IsPrey(player) && IsBelowHand(player.Place)).ToArray())
            StrikeForShare(player, blow.Falls, cast, blow.Share);
        SendHelpersHome();
        (_nextThought, _nextBlow) = (World.Time + blow.Warning, World.Time + blow.Warning + blow.Rest);
    }
}
