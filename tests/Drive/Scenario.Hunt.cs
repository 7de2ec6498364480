namespace Vela.Drive;

public sealed partial class Scenario // a role that fights by itself
{
    /// <summary>
    /// The role fights by itself for so long, and wins some experience at least every so many seconds. Where it doesn't,
    /// its last moments are told.
    /// </summary>
    [Step("hunt SECONDS [PATIENCE]")]
    void Hunt(float seconds, float patience = 45)
    {
        if (ObjectManager.mRole is { HangUp: false })
            CRoleObject.ForceHangUp();
        var won = 0.0;
        _draughts.Now = Fighter.Draughts();
        var (end, last, experience, nextLine, moments) = (Clock.RealTime + seconds, Clock.RealTime, PropertyOf("PlayerExp"), 0.0, new List<string>());
        while (Clock.RealTime < end)
        {
            game.Frame();
            SeePeace();
            LookAtFoe();
            if (PropertyOf("PlayerExp") is var now && now != experience)
            {
                won += Math.Max(0, double.Parse(now) - double.Parse(experience)); // with a new level it begins anew
                (experience, last) = (now, Clock.RealTime);
                moments.Clear();
            }
            if (Clock.RealTime >= nextLine)
            {
                nextLine = Clock.RealTime + 3;
                moments.Add(TellHunt());
            }
            if (Clock.RealTime - last > patience)
                throw new StepFailed($"it has won nothing for {patience} seconds:\n           {string.Join("\n           ", moments)}");
        }
        output.WriteLine($"           {won:0} experience, {TellBites()}");
    }

    /// <summary>The player strikes by hand for so long, with all that it can: attack and skills in turn, each half a second, at whoever is near.</summary>
    [Step("strike SECONDS")]
    void StrikeByHand(float seconds)
    {
        const float pause = .5f;
        _draughts.Now = Fighter.Draughts();
        string[] keys = ["D1", "D2", "D1", "D3", "D1", "D4"];
        for (var (end, next) = (Clock.RealTime + seconds, 0); Clock.RealTime < end; next++)
        {
            Step($"key {keys[next % keys.Length]}");
            game.Run(pause);
            SeePeace();
            LookAtFoe();
        }
        output.WriteLine($"           {TellBites()}");
    }

    int _looks, _inUpperHalf, _free, _beside;
    double _nextLook;
    /// <summary>Since they were told last: looks, metres from the foe, shares of the health that were lost, and falls.</summary>
    (int Looks, float Away, float Lost, int Falls) _bites;
    long _health;
    /// <summary>Draughts in its bag, and how many have come and gone since they were told last.</summary>
    (int Now, int Found, int Drunk) _draughts;

    string TellBites()
    {
        var (looks, away, lost, falls) = _bites;
        var (now, found, drunk) = _draughts;
        (_bites, _draughts) = (default, (now, 0, 0));
        return $"{away / Math.Max(1, looks):0.0} m from its foe, {100 * lost:0} % of its health lost, fallen {falls} times; {drunk} draughts drunk, {found} found";
    }

    void NoteBites()
    {
        if (ObjectManager.mRole is not { } role)
            return;
        if (role.mHp < _health)
            _bites.Lost += (_health - role.mHp) / (float)role.mMaxHP;
        if (role.mHp == 0 && _health > 0)
            _bites.Falls++;
        _health = role.mHp;
        if (Fighter.Draughts() is var now && now != _draughts.Now)
            _draughts = now > _draughts.Now ? (now, _draughts.Found + now - _draughts.Now, _draughts.Drunk) : (now, _draughts.Found, _draughts.Drunk + _draughts.Now - now);
    }

    /// <summary>Each half second of a fight.</summary>
    void LookAtFoe()
    {
        const float near = 12, pause = .5f;
        NoteBites();
        if (Clock.RealTime < _nextLook || ObjectManager.mRole is not { IsInFight: true, IsDead: false } role
            || Instance.Get<LockTargetControl>()!.LockTarget is not { IsDead: false } foe || MathUtils.Distance2D(foe.Position, role.Position) > near)
            return;
        _nextLook = Clock.RealTime + pause;
        _looks++;
        (_bites.Looks, _bites.Away) = (_bites.Looks + 1, _bites.Away + MathUtils.Distance2D(foe.Position, role.Position));
        if (Camera.Main!.WorldToScreen(MiddleOf(foe)).Y > Screen.height / 2)
            _inUpperHalf++;
        if (IsInSight(foe, out _))
            _free++;
        if (!IsInLine(role, foe))
            _beside++;
    }

    /// <summary>One of them covers the other.</summary>
    static bool IsInLine(CGameObject role, CGameObject foe)
    {
        const float slim = .5f;
        var eye = Camera.Main!;
        var (feet, head, other) = (eye.WorldToScreen(role.Position), eye.WorldToScreen(role.Position + Vector3.UnitY * 1.8f), eye.WorldToScreen(foe.Position));
        return Math.Abs(other.X - feet.X) < (head.Y - feet.Y) * slim && Math.Abs(other.Y - feet.Y) < head.Y - feet.Y;
    }

    /// <summary>How many of a hundred looks at the foe saw it there. The next hunt begins anew.</summary>
    (int InUpperHalf, int Free, int Beside) TakeLooks()
    {
        if (_looks == 0)
            throw new StepFailed("it has met no foe since they were told last");
        var shares = (100 * _inUpperHalf / _looks, 100 * _free / _looks, 100 * _beside / _looks);
        (_looks, _inUpperHalf, _free, _beside) = (0, 0, 0, 0);
        return shares;
    }

    /// <summary>Of all looks at the foe since the last time the role and it stood beside each other, as the player sees them, in so many of a hundred.</summary>
    [Step("prey beside PERCENT")]
    void SeeBeside(string beside, int percent)
    {
        var (_, _, share) = TakeLooks();
        output.WriteLine($"           beside each other {share} %");
        if (share < percent)
            throw new StepFailed("one has hidden the other");
    }

    /// <summary>Bosses are taller than a role.</summary>
    static Vector3 MiddleOf(CGameObject foe)
    {
        var tall = foe is CNpcObject { mNpcInfo.AvatarId: var avatar } ? AvatarData.GetTpl(avatar)?.Hud ?? 2 : 2;
        return foe.Position + Vector3.UnitY * (tall / 2);
    }

    /// <summary>Of all looks at the foe since the last time it stood in the upper half of the picture, and below no button, in so many of a hundred.</summary>
    [Step("foe seen PERCENT")]
    void SeeFoe(string seen, int percent)
    {
        var (upper, free, _) = TakeLooks();
        output.WriteLine($"           in the upper half {upper} %, free {free} %");
        if (upper < percent || free < percent)
            throw new StepFailed("the foe was out of sight");
    }

    /// <summary>It stays its foe when the duel is over.</summary>
    Server.Player? _duelist;

    /// <summary>Whoever is at peace with everybody harms nobody who plays, and nobody harms him, but in a duel.</summary>
    void SeePeace()
    {
        if (ObjectManager.mRole is not { pkModel: (int)PkT.PT_PEACE } || PlayerThere is not { Room: { Run: null } room } player)
            return;
        if (room.Players.FirstOrDefault(other => other != player && (player.Foe == other || other.Foe == player)) is not { } other)
            return;
        if (player.FightsDuelWith(other))
            _duelist = other;
        if (other != _duelist)
            throw new StepFailed($"{player.Name} and {other.Name} have harmed each other in peace");
    }

    /// <summary>What client and server think of the role and its foe.</summary>
    internal string TellHunt()
    {
        if (ObjectManager.mRole is not { } role || PlayerThere is not { } player)
            return $"{Clock.RealTime:0.0} no role";
        var target = Instance.Get<LockTargetControl>()!.LockTarget;
        var foe = player.Room?.Actors.FirstOrDefault(other => target is not null && other.Object.GetIdent() == target.mstrIdent);
        var place = role.Position;
        return $"{Clock.RealTime:0.0} at {place.X:0.0} {place.Z:0.0}, on the server {player.Place.X:0.0} {player.Place.Y:0.0}; health {player.HP}/{player.MaxHP}{(player.IsDead ? " dead" : "")}, {role.aiBehaviorType} {role.hangUpType}" +
            $"{(role.IsAutoMove ? ", on its way" : "")}{(FindRoadTool.isAutoMoving ? ", on its road" : "")}{(role.CanPlaySkill() ? "" : ", can't strike")}; " +
            (target is null ? "no foe" : $"foe {target.mConfig} at {target.Position.X:0.0} {target.Position.Z:0.0}{(target.IsDead ? " dead" : "")}, {target.mHp} health") +
            (foe is null ? "" : $"; on the server {foe.Place.X:0.0} {foe.Place.Y:0.0}, {foe.HP}/{foe.MaxHP}");
    }
}
