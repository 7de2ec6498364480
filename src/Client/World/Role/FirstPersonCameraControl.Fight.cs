namespace Vela.Client;

public partial class FirstPersonCameraControl // it keeps the chosen boss, or whom a task awaits, in the upper half of the picture, and a player whom it fights beside the role
{
    /// <summary>How far a foe may stand from the middle of the view, in degrees; how fast the view comes round; how long it leaves the player's own view alone.</summary>
    const float SeenWithin = 30, FoeTurnTime = .4f, OwnView = 4;
    /// <summary>Degrees a second: on arrival, and in the fight, where left and right stay where they are.</summary>
    const float Fastest = 90, FastestInFight = 35;
    /// <summary>The nearer a great foe is, the further he may stand aside, and is still in the picture: so many degrees for each metre that he is nearer than this.</summary>
    const float Far = 10, AsideEachMetre = 15, FarthestAside = 115;
    /// <summary>Whoever shoots has his foe farther off: beyond so many metres beside the role he would stand behind the list of tasks.</summary>
    const float MostMetresAside = 2.8f;
    /// <summary>Nearer than this a foe is in sight anyway, and leaping round it would turn the head.</summary>
    const float TooNear = .7f;
    /// <summary>So many metres beside the role he is seen, not behind its back; and how far the view turns for that at most.</summary>
    const float Beside = .9f, MostBeside = 27;
    /// <summary>The same for a player, who has wings, and stays for longer than a beast: the view only gives way.</summary>
    const float BesidePlayers = 1.2f, MostBesidePlayers = 50, FastestForPlayers = 45;

    /// <summary>A wide foe is seen from further away, with all that he marks on the ground, and the role stands beside his legs, not before them: for each metre of his width.</summary>
    const float FurtherEachMetre = .045f, BesideEachMetre = .17f, MostBesideWide = 34;

    /// <summary>A wide one who stood nearer to the eye than the role would hide it: the view comes round sooner, and faster.</summary>
    const float FarthestAsideWide = 70, FastestForWide = 70;

    /// <summary>While he hides it: degrees a second, and how much faster it may get in one.</summary>
    const float FastestWhileHidden = 200, Swing = 800;

    /// <summary>Whoever begins a fight with a great foe behind the picture sees him soon: degrees a second, until he has once stood in it.</summary>
    const float FastestToFirstSight = 200, Arrived = 3;

    float _pace;
    CGameObject? _sighted;

    static float WidthOfGreatFoe => ObjectManager.mRole is { IsInFight: true, GreatFoe: CNpcObject { mNpcInfo.CollideRadius: > 0 and var width } } ? width : 0;

    /// <summary>A wide foe stands nearer to the eye than the role, and right before it.</summary>
    bool HidesRole(Vector3 way) => WidthOfGreatFoe > 0 && Vector3.Transform(way, Engine.Rotation.FromEuler(0, -Rotation, 0)) is { Z: < -.3f } seen && Math.Abs(seen.X) < WidthOfGreatFoe / 2 + .5f;

    /// <summary>Whoever stands and shoots at a beast sees it. At arm's length one goes beside it instead.</summary>
    static bool IsShotAt(CRoleObject role, CGameObject beast) =>
        role.mDynamicUnit is { moving: false } && CampManager.IsFoe(role, beast) && MathUtils.Distance2D(beast.Position, role.Position) > LockTargetControl.UponIt;

    double _turnedByHand = double.MinValue;

    /// <summary>Whoever steers isn't turned round on the way.</summary>
    void LookAtFoe(Transform followed)
    {
        if (TurnsWithRole || ObjectManager.mRole is not { } role || Clock.Time < _turnedByHand + OwnView || role.mRoleControl.Alive() is { IsPushed: true }
            || (role.GreatFoe ?? role.Awaited ?? (role.IsInFight && Instance.Get<LockTargetControl>()?.LockTarget is { } locked && (locked is CPlayerObject || IsShotAt(role, locked)) ? locked : null)) is not { IsDead: false } target || target.mVisualTrans == null
            || role is { IsInFight: true, HangUp: false } && target is not CPlayerObject && target.GetSkillPublicCD() > 0 && (target == _sighted || target != role.GreatFoe) && !HidesRole(target.Position - followed.position)) // who steps out of a mark knows where it ends
        {
            _pace = 0;
            if (ObjectManager.mRole is not { IsInFight: true })
                _sighted = null;
            return;
        }
        var isGreat = target == role.GreatFoe || target == role.Awaited;
        var way = target.Position - followed.position; // where it is seen goes by the view
        if (way is { X: 0, Z: 0 } || way.X * way.X + way.Z * way.Z < TooNear * TooNear)
            return;
        var off = MathUtils.DeltaAngle(Rotation, MathF.Atan2(way.X, way.Z) * MathUtils.RAD_TO_DEG);
        var width = WidthOfGreatFoe;
        var (beside, mostBeside, fastest) = isGreat ? (Beside + width * BesideEachMetre, width > 0 ? MostBesideWide : MostBeside, !role.IsInFight ? Fastest : width > 0 ? FastestForWide : FastestInFight) : (BesidePlayers, MostBesidePlayers, FastestForPlayers);
        var away = MathF.Sqrt(way.X * way.X + way.Z * way.Z);
        var least = Math.Min(MathF.Asin(Math.Min(beside / away, 1)) * MathUtils.RAD_TO_DEG, mostBeside);
        var most = !isGreat ? 180 - least // nor does he stand before the role
            : role.IsInFight ? Math.Clamp(SeenWithin + (Far - away) * AsideEachMetre, SeenWithin, width > 0 ? FarthestAsideWide : FarthestAside) : SeenWithin;
        if (role.IsInFight && away > MostMetresAside * _nearer)
            most = Math.Max(least, Math.Min(most, MathF.Asin(MostMetresAside * _nearer / away) * MathUtils.RAD_TO_DEG));
        var wanted = Math.Clamp(Math.Abs(off), role.IsInFight ? least : 0, most);
        if (isGreat && Math.Abs(off) <= most + Arrived)
            _sighted = target;
        _pace += Math.Clamp((HidesRole(way) ? FastestWhileHidden : isGreat && target != _sighted ? FastestToFirstSight : fastest) - _pace, -Swing * Clock.Delta, Swing * Clock.Delta);
        if (Math.Abs(off) != wanted)
            Rotation += Math.Clamp((off - (off < 0 ? -wanted : wanted)) * (1 - MathF.Exp(-Clock.Delta / FoeTurnTime)), -_pace * Clock.Delta, _pace * Clock.Delta);
    }

    /// <summary>The fewer foes, the nearer a fight is seen, in shares of the usual distance: one, each more, and those who need room for marks on the ground. From so far on, a foe needs more of it, and then all.</summary>
    const float WithOne = .74f, EachMore = .09f, WithMarks = .84f, NearFoe = 7, FarFoe = 12;
    /// <summary>How fast it comes nearer, and goes back: shares a second.</summary>
    const float NearerSpeed = .25f;

    float _nearer = 1, _wantedNearer = 1;
    /// <summary>The player has chosen in this scene how far off it stands, and keeps that.</summary>
    bool _isOwnDistance;

    /// <summary>What the player wants, made fit for whom the role fights.</summary>
    float DistanceInFight()
    {
        if (_isOwnDistance || ObjectManager.mRole is not { IsInFight: true } role)
            _wantedNearer = 1;
        else
        {
            var (foes, nearest, marks) = (0, FarFoe, role.GreatFoe is not null);
            foreach (var o in ObjectManager.CanBeAttackObjects)
                if (o is { IsDead: false, IsInFight: true } && MathUtils.Distance2D(o.Position, role.Position) is < FarFoe and var away && CampManager.IsFoe(role, o))
                {
                    marks |= ++foes > 1 && o is CPlayerObject;
                    nearest = Math.Min(nearest, away);
                }
            if (foes > 0) // between two foes it stays where it is
                _wantedNearer = float.Lerp(marks ? WithMarks : Math.Min(WithOne + (foes - 1) * EachMore, 1), 1, Math.Clamp((nearest - NearFoe) / (FarFoe - NearFoe), 0, 1));
        }
        _nearer += Math.Clamp(_wantedNearer - _nearer, -NearerSpeed * Clock.Delta, NearerSpeed * Clock.Delta);
        return Distance * ShareInFight;
    }

    float ShareInFight => _nearer * (1 + WidthOfGreatFoe * FurtherEachMetre);

    /// <summary>The player goes on from what he sees.</summary>
    void SetDistanceByHand(float further)
    {
        Distance = Math.Clamp(Distance * _nearer + further, minDis, maxDis);
        (_nearer, _isOwnDistance) = (1, true);
    }
}
