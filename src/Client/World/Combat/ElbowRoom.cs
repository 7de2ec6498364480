namespace Vela.Client;

/// <summary>
/// Whoever fights is seen beside the others, and not in them: around the role, figures are shown up to some steps from where they are, and turned to match.
/// Reach, blows and marks go by their true places.
/// </summary>
static class ElbowRoom
{
    /// <summary>So far around the role; so much ground between two, and between the role and them; how far anybody is shown from his place, unless he is large; and how far turned, in radians.</summary>
    const float Around = 12, Gap = .5f, GapToRole = .8f, Farthest = 2, FarthestTurn = .9f;
    /// <summary>Metres a second, while it stands and while it walks; and how soon it is there.</summary>
    const float Standing = 3.2f, Walking = 5, Soon = .15f;
    /// <summary>From the role's middle to its side.</summary>
    const float Side = .35f;
    /// <summary>So far behind the role one is seen over its head; and so far before it, below its feet.</summary>
    const float SeenAbove = 3.2f, SeenBelow = 2.6f;
    /// <summary>So near the line of sight one stays on the side on which one was.</summary>
    const float Middle = .5f;
    /// <summary>Whoever stands right beside the role is seen a bit behind it: so one sees more of both.</summary>
    const float ABitBehind = .8f;
    const float Chosen = 4, Fallen = 1000;

    struct Figure
    {
        public CGameObject Who;
        public Vector2 Place, Shown;
        public float Side, Nose;
        /// <summary>Of the room that two need, whoever is more firm gives less: the fallen lie where they fell.</summary>
        public float Firm;
    }

    static readonly List<Figure> _figures = [];

    /// <summary>A frame, before anybody is shown at his place.</summary>
    public static void Update()
    {
        var role = ObjectManager.mRole;
        var sight = role is { IsInFight: true, IsDead: false, mDynamicUnit: not null } ? CRoleObject.Sight : null;
        var chosen = Instance.Get<LockTargetControl>()?.LockTarget;
        foreach (var o in ObjectManager.mObjects.Values)
            if (o != role && o.mDynamicUnit is { visible: true } body)
                if (sight is var (right, ahead) && (o.IsInFight || o == chosen || o is CNpcObject && CampManager.IsFoe(role, o)) && !o.IsInFly && Vector3.DistanceSquared(body.position, role!.mDynamicUnit!.position) < Around * Around)
                {
                    var way = (o.IsDead ? Lies(o) - body.Aside : Next(body)) - role.mDynamicUnit.position;
                    var place = new Vector2(Vector3.Dot(way, right), Vector3.Dot(way, ahead));
                    _figures.Add(new() { Who = o, Place = place, Shown = place + new Vector2(Vector3.Dot(body.Aside, right), Vector3.Dot(body.Aside, ahead)) * (o.IsDead ? 1 : .9f), Side = o.HalfBody.X, Nose = o.HalfBody.Y, Firm = o.IsDead ? Fallen : o == chosen ? Chosen : 1 });
                }
                else if (!o.IsDead && (body.Aside != Vector3.Zero || body.Turned != 0))
                    Show(body, Vector3.Zero, 0);
        if (role?.mDynamicUnit is not { } own)
            return;
        Part();
        var turn = 0f;
        foreach (var figure in _figures)
        {
            if (figure.Who.IsDead)
                continue;
            var (right, ahead) = sight!.Value;
            var aside = figure.Shown - figure.Place;
            if (Farthest + Math.Max(figure.Nose - 1, 0) / 2 is var most && aside.Length() > most)
                aside *= most / aside.Length();
            var body = figure.Who.mDynamicUnit!;
            var wanted = body.FreeAside(Next(body), right * aside.X + ahead * aside.Y, own.position);
            var (way, seen) = (body.position - own.position, body.position + body.Aside - own.position);
            var off = MathF.IEEERemainder(MathF.Atan2(seen.X, seen.Z) - MathF.Atan2(way.X, way.Z), MathF.Tau);
            Show(body, wanted, Looks(body, -way) ? off : 0);
            if (figure.Who == chosen && Looks(own, way))
                turn = off;
        }
        Show(own, Vector3.Zero, turn);
        _figures.Clear(); // else it holds a scene that is gone
    }

    /// <summary>Where it is soon: whoever arrives finds his room on the way.</summary>
    static Vector3 Next(DynamicUnit body)
    {
        const float ahead = 2.5f;
        var way = body.target - body.position;
        return !body.moving ? body.position : way.Length() <= ahead ? body.target : body.position + way * (ahead / way.Length());
    }

    /// <summary>A blow may have thrown it some steps.</summary>
    static Vector3 Lies(CGameObject fallen) => fallen.mFBX.Alive()?.Get<HitFlyAction>()?.Lands ?? fallen.SeenAt;

    static bool Looks(DynamicUnit body, Vector3 way) => Math.Abs(MathF.IEEERemainder(body.Yaw - MathF.Atan2(way.X, way.Z), MathF.Tau)) < FarthestTurn;

    static void Show(DynamicUnit body, Vector3 aside, float turn)
    {
        var share = 1 - MathF.Exp(-Clock.Delta / Soon);
        var step = (aside - body.Aside) * share;
        var most = (body.moving ? Walking : Standing) * Clock.Delta;
        if (step.Length() > most)
            step *= most / step.Length();
        body.ShowAside(body.Aside + step, body.Turned + (Math.Clamp(turn, -FarthestTurn, FarthestTurn) - body.Turned) * share);
    }

    /// <summary>All get room from each other, and last of all the role gets it, and the one whom it strikes.</summary>
    static void Part()
    {
        const int rounds = 4;
        var figures = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_figures);
        for (var round = 0; round < rounds; round++)
        {
            for (var i = 0; i < figures.Length; i++)
                for (var j = i + 1; j < figures.Length; j++)
                    PartTwo(ref figures[i], ref figures[j]);
            foreach (ref var figure in figures)
                if (!figure.Who.IsDead)
                    LeaveRole(ref figure);
        }
    }

    static void PartTwo(ref Figure a, ref Figure b)
    {
        const float asDeep = 1.4f; // one behind the other needs more: the eye looks down on them
        var room = (a.Nose + b.Nose) * .6f + Gap;
        var way = b.Shown - a.Shown;
        way.Y /= asDeep;
        var distance = way.LengthSquared();
        if (distance >= room * room)
            return;
        distance = MathF.Sqrt(distance);
        way = distance < .01f ? new Vector2(1, 0) : way / distance;
        way *= room - distance;
        way.Y *= asDeep;
        var share = b.Firm / (a.Firm + b.Firm);
        a.Shown -= way * share;
        b.Shown += way * (1 - share);
    }

    static void LeaveRole(ref Figure figure)
    {
        var (x, z) = (figure.Shown.X, figure.Shown.Y);
        var deep = z > 0 ? z / (SeenAbove + figure.Nose) : -z / (SeenBelow + figure.Nose);
        if (deep < 1)
        {
            var across = Math.Abs(x) / Math.Max(figure.Shown.Length(), .01f); // whoever looks at the role from its side is seen in all his length
            var least = (Side + float.Lerp(figure.Side, figure.Nose, across) + GapToRole) * MathF.Sqrt(1 - deep * deep);
            if (Math.Abs(x) < least)
                figure.Shown.X = MathF.CopySign(least, Math.Abs(figure.Place.X) > Middle ? figure.Place.X : x);
        }
        if (figure.Firm == Chosen && z is > -ABitBehind and < ABitBehind)
            figure.Shown.Y = ABitBehind;
        var room = Side + figure.Nose + GapToRole;
        if (figure.Shown.Length() < room)
            figure.Shown *= room / figure.Shown.Length();
    }
}
