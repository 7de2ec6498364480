namespace Vela.Client;

/// <summary>
/// Trees and houses between the eye and whom it follows, or whom he fights, go as a whole, within a quarter of a second, and come back as soon as they are
/// out of the way. Their shadows stay. People who stand there go, too.
/// </summary>
[RunOrder(-90)] // once the camera has its place
public sealed class ClearView : Script
{
    const string SeeThrough = "Scene/SeeThrough";
    const float Seconds = .25f, StillHidden = 1.15f, FoeInSight = 16;

    struct Fading
    {
        public Renderer Thing;
        public float Shown;
        public bool Hides;
    }

    static readonly List<Fading> _fading = [];

    readonly List<Renderer> _near = [];
    readonly PropertyBlock _block = new();
    Vector3 _eye, _focus, _right, _up;
    float _free;
    /// <summary>The middle of whom the role fights.</summary>
    Vector3? _foe;
    /// <summary>In a ring one sees all of it, on both sides of the role.</summary>
    bool _isInRing;

    /// <summary>How much of a thing is there, from 0 to 1; what shines on it goes with it.</summary>
    public static float ShownOf(Renderer? thing)
    {
        if (thing.Alive() is { enabled: false })
            return 0;
        foreach (var fading in _fading)
            if (ReferenceEquals(fading.Thing, thing))
                return fading.Shown;
        return 1;
    }

    /// <summary>The role's outline shows through whatever hides him, but not through his own wings.</summary>
    protected override void Created() => DrawOrder.LastLayers = GameLayer.Mask_Player;

    protected override void LateFrame()
    {
        if (Camera.Main.Alive()?.transform is not { } eye)
            return;
        var followed = ShaderValues.GetVector("followed");
        (_eye, _focus, _free, _right, _up) = (eye.position, followed.AsVector3(), followed.W, eye.right, eye.up);
        _foe = FindFoe();
        _isInRing = ObjectManager.mRole is { } role && FindOpponent(role) is not null;
        if (_free > 0)
            FindNew();
        for (var i = _fading.Count - 1; i >= 0; i--)
            Fade(i);
        foreach (var o in ObjectManager.mObjects.Values)
            if (o is not CRoleObject)
                o.MakeRoom(_free <= 0 ? 1 : LeftOf(o), Clock.Delta);
    }

    /// <summary>Whoever stands between the eye and the role is half there, and not at all right before the eye.</summary>
    float LeftOf(CGameObject o)
    {
        const float half = .5f, wide = .8f, besideRole = .6f, knees = .5f, beforeEye = 3;
        if (o.mVisualTrans.Alive() is not { } stands)
            return 1;
        if (Vector3.Distance(stands.position + Vector3.UnitY, _eye) < beforeEye)
            return 0;
        var (way, here) = (_focus - _eye, stands.position - _eye);
        var far = MathF.Sqrt(way.X * way.X + way.Z * way.Z);
        var (along, aside) = ((here.X * way.X + here.Z * way.Z) / far, Math.Abs(here.X * way.Z - here.Z * way.X) / far);
        return along > 0 && along < far - besideRole && aside < wide && (way.Y - knees) * along / far < here.Y + o.PlateHeight ? half : 1;
    }

    static Vector3? FindFoe() =>
        ObjectManager.mRole is { } role && (role.IsInFight && Instance.Get<LockTargetControl>()?.LockTarget is { IsDead: false } locked ? locked : FindOpponent(role)) is { } foe
            && Vector3.Distance(foe.Position, role.Position) < FoeInSight ? foe.Position + Vector3.UnitY : null;

    /// <summary>In a ring one sees whom one will fight before the first blow.</summary>
    static CPlayerObject? FindOpponent(CRoleObject role)
    {
        if (!GameSceneManager.IsRing)
            return null;
        CPlayerObject? nearest = null;
        foreach (var player in ObjectManager.playerObjects.Values)
            if (!player.IsDead && (nearest is null || Vector3.Distance(player.Position, role.Position) < Vector3.Distance(nearest.Position, role.Position)))
                nearest = player;
        return nearest;
    }

    void FindNew()
    {
        var foe = _foe ?? _focus;
        Renderer.CollectIn(new(Vector3.Min(Vector3.Min(_eye, _focus), foe) - new Vector3(_free), Vector3.Max(Vector3.Max(_eye, _focus), foe) + new Vector3(_free)), SeeThrough, _near);
        foreach (var thing in _near)
            if (!IsFading(thing) && Hides(thing, 1))
                _fading.Add(new() { Thing = thing, Shown = 1 });
        _near.Clear(); // else it holds a scene that is gone
    }

    static bool IsFading(Renderer thing)
    {
        foreach (var fading in _fading)
            if (ReferenceEquals(fading.Thing, thing))
                return true;
        return false;
    }

    void Fade(int place)
    {
        var fading = _fading[place];
        if (fading.Thing == null)
        {
            _fading.RemoveAt(place);
            return;
        }
        fading.Hides = _free > 0 && fading.Thing.sharedMaterial.Alive()?.shader == SeeThrough && Hides(fading.Thing, StillHidden);
        var before = fading.Shown;
        fading.Shown = Math.Clamp(before + (fading.Hides ? -1 : 1) * Clock.Delta / Seconds, 0, 1);
        _fading[place] = fading;
        if (fading.Shown == before && before < 1)
            return;
        if (fading.Shown > .5f != before > .5f)
            ShowGlass(fading.Thing.transform, fading.Shown > .5f);
        fading.Thing.GetBlock(_block);
        if (fading.Shown < 1)
            _block.SetFloat("_Alpha", fading.Shown);
        else
        {
            _block.Remove("_Alpha");
            _fading.RemoveAt(place);
        }
        fading.Thing.SetBlock(_block);
    }

    /// <summary>A lamp's glass goes with its post, and what hangs from a roof with that.</summary>
    static void ShowGlass(Transform thing, bool shows)
    {
        for (var i = 0; i < thing.childCount; i++)
        {
            var part = thing.GetChild(i);
            if (part.sceneObject.Get<MeshRenderer>() is var glass && glass.Alive()?.sharedMaterial.Alive()?.shader is not (null or SeeThrough))
                glass!.enabled = shows;
            ShowGlass(part, shows);
        }
    }

    /// <summary>Whether it covers the followed or what is around them, or much of the picture right before the eye.</summary>
    bool Hides(Renderer thing, float reach)
    {
        const float crown = .72f, aside = 2.6f, nearEye = .45f, besideThem = 1.2f, ringStep = 3, uponEye = 1.3f, slim = .9f;
        if (thing is not MeshRenderer { sharedMaterial: { } material } renderer || renderer.mesh.Alive() is not { } mesh || material.GetFloat("_Amount") > 0)
            return false;
        var walls = material.GetVector("_Walls");
        const int alsoAlone = 2; // as a bowsprit, which reaches far
        if (walls.W > 0 && GoesWithHouse(thing) is var goes && (goes || walls.W < alsoAlone))
            return goes;
        // A crown doesn't fill its box, and a house has its walls.
        var (middle, half) = (mesh.bounds.Center, mesh.bounds.Size / 2 * new Vector3(crown, 1, crown));
        var (low, high) = walls.Y > 0 ? (new Vector3(-walls.X, 0, -walls.Z), walls.AsVector3()) : (middle - half, middle + half);
        var toThing = thing.transform.WorldToLocal;
        var from = Vector3.Transform(_eye, toThing);
        if (walls.Y == 0 && Vector3.Max(Vector3.Max(low - from, from - high), default).Length() < uponEye * reach)
            return true; // a beam right there lies across the whole picture
        var beside = besideThem;
        if (walls.Y == 0 && _free > besideThem * 2 && Math.Min(half.X, half.Z) < slim) // posts, lamps and rails would pass between the looks at a fight, and one right behind a head grows out of it
        {
            half = Vector3.Max(half, new(slim, 0, slim));
            (low, high, beside) = (middle - half, middle + half, -besideThem);
        }
        var wholeWay = WholeWay(_focus);
        for (var x = -2; x <= 2 && _isInRing; x++)
            foreach (var who in (ReadOnlySpan<Vector3>)[_focus, _foe ?? _focus])
                if (who + _right * (x * ringStep) is var inRing && Meets(inRing, WholeWay(inRing)))
                    return true;
        for (var x = -2; x <= 2; x++) // what stands upright is narrow, and would pass between fewer looks
            for (var y = -1; y <= 1; y++)
            {
                var side = (_right * (x * .5f) + _up * y) * (_free * reach);
                if (Meets(_focus + side, wholeWay) || (x | y) != 0 && Meets(_focus + side * aside, nearEye) || _foe is { } foe && Meets(foe + side, WholeWay(foe)))
                    return true;
            }
        return false;

        float WholeWay(Vector3 to) => 1 - beside / Math.Max(Vector3.Distance(_eye, to), besideThem);

        bool Meets(Vector3 to, float until) => Crosses(from, Vector3.Transform(to, toThing), low, high, until);
    }

    /// <summary>Whether the line enters the box before that share of its length.</summary>
    static bool Crosses(Vector3 from, Vector3 to, Vector3 low, Vector3 high, float until)
    {
        var way = to - from + new Vector3(1e-5f);
        var (a, b) = ((low - from) / way, (high - from) / way);
        var (into, outOf) = (Vector3.Min(a, b), Vector3.Max(a, b));
        var first = Math.Max(Math.Max(into.X, into.Y), Math.Max(into.Z, 0));
        return first < until && first < Math.Min(Math.Min(outOf.X, outOf.Y), outOf.Z);
    }

    static readonly List<Renderer> Between = [];

    /// <summary>A house that shows stands before this place.</summary>
    public static bool IsBehindHouse(Vector3 eye, Vector3 place)
    {
        Renderer.CollectIn(new(Vector3.Min(eye, place), Vector3.Max(eye, place)), SeeThrough, Between);
        var isBehind = false;
        foreach (var thing in Between)
            isBehind |= thing is MeshRenderer { sharedMaterial: { } material } && material.GetVector("_Walls") is { W: <= 0, Y: > 0 } walls && ShownOf(thing) == 1
                && thing.transform.WorldToLocal is var toThing && Crosses(Vector3.Transform(eye, toThing), Vector3.Transform(place, toThing), new(-walls.X, 0, -walls.Z), walls.AsVector3(), until: 1);
        Between.Clear(); // it mustn't hold a scene that has gone
        return isBehind;
    }

    /// <summary>What belongs to a house but stands by itself, such as the sails of a mill.</summary>
    static bool GoesWithHouse(Renderer thing)
    {
        var box = thing.bounds;
        foreach (var fading in _fading)
            if (fading.Hides && fading.Thing != null && fading.Thing.sharedMaterial.Alive()?.GetVector("_Walls").Y > 0 && fading.Thing.bounds is var house
                && Vector3.Min(box.Max, house.Max) is var to && Vector3.Max(box.Min, house.Min) is var from && from.X < to.X && from.Y < to.Y && from.Z < to.Z)
                return true;
        return false;
    }
}
