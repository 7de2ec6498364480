/*
 * Draws a fading ribbon between two transforms, and has a creator start it. In each LateFrame the
 * trail samples both ends, smooths the newest stretch, ages and drops its points, and rebuilds the
 * mesh from those that are left. The creator keeps one trail on an object of its own, copies its
 * settings to it on each start and calls Restart; the trail's next LateFrame then runs Begin with
 * them. Ribbons with their meshes go through a static stack that all trails share.
 */
using System.Runtime.InteropServices;

namespace Vela.Client;

/// <summary>A ribbon behind a blade: it spans what base and tip have passed, and grows old.</summary>
public sealed class WeaponTrail : Script
{
    const float Tension = .6f;
    const int MostSamples = 5;

    struct Point
    {
        /// <summary>Seconds that are left.</summary>
        public float lifeTime;
        public Vector3 basePosition, tipPosition;
    }

    /// <summary>What a ribbon is made of. The next blow writes into that of an earlier one.</summary>
    sealed class Ribbon
    {
        /// <summary>
        /// The first two hold the latest raw samples; Bases and Tips take the smoothed curve, and
        /// are read only right after they were handed over to be filled, so Clear leaves them
        /// alone.
        /// </summary>
        public readonly List<Vector3> LastBases = [], LastTips = [], Bases = [], Tips = [];
        public readonly List<Point> Points = [];
        public readonly Mesh Mesh = new() { name = "mesh" };

        public void Clear()
        {
            LastBases.Clear();
            LastTips.Clear();
            Points.Clear();
            Mesh.Clear();
        }
    }

    const int MostSpare = 24;
    static readonly Stack<Ribbon> Spare = [];

    /// <summary>
    /// Taken when the trail is constructed, and given back in Destroyed; in between it belongs to
    /// this trail alone.
    /// </summary>
    readonly Ribbon _ribbon = Spare.TryPop(out var spare) ? spare : new();
    float emitTimer, destroyTimer;
    bool _hasBegun;

    [Authored] public bool emit { get; set; } = true;
    /// <summary>Seconds; 0 for ever.</summary>
    [Authored] public float emitTime { get; set; } = 1;
    /// <summary>Seconds that a piece stays.</summary>
    [Authored] public float lifeTime { get; set; } = 1;
    /// <summary>Seconds in which all of it is gone at the end.</summary>
    [Authored] public float destroyTime { get; set; } = .2f;
    /// <summary>Pieces for each frame, along the way, and from base to tip.</summary>
    [Authored] public int uStep { get; set; } = 4;
    /// <inheritdoc cref="uStep"/>
    [Authored] public int vStep { get; set; } = 4;
    /// <summary>From new to old; without any it fades from white.</summary>
    [Authored] public Color[] colors { get; set; } = [];
    [Authored] public Transform? baseTransform { get; set; }
    [Authored] public Transform? tipTransform { get; set; }
    [Authored] public bool autoDestruct { get; set; } = true;
    [Authored] public Curve uvCurve { get; set; } = Curve.Smooth(0, 0, 1, 1);
    [Authored] public Material? material { get; set; }
    [Authored] public bool ignoreTimeScale { get; set; }

    /// <summary>Its blade draws the next one with it: at the end it hides.</summary>
    internal bool IsKept { get; set; }

    public float DeltaTime => ignoreTimeScale ? Clock.RealDelta : Clock.Delta;

    /// <summary>A kept one draws again, as it is told now.</summary>
    internal void Restart()
    {
        // Begin runs again at the next LateFrame, so settings must be in place by then. The old
        // points have to go, or the new ribbon would be joined to where the last one ended.
        _hasBegun = false;
        _ribbon.Clear();
        sceneObject.SetActive(true);
    }

    void Begin()
    {
        _hasBegun = true;
        (emitTimer, destroyTimer, uStep, vStep) = (emitTime, destroyTime, Math.Max(1, uStep), Math.Max(1, vStep));
        var renderer = sceneObject.GetOrAdd<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial, renderer.castsShadows, renderer.receivesShadows) = (_ribbon.Mesh, material, false, false);
    }

    protected override void LateFrame()
    {
        if (baseTransform == null || tipTransform == null)
        {
            if (!_hasBegun)
                LogHelper.Warning("Cant Find baseTransform and tipTransform while weapon trail start.");
            // Without both ends there is nothing to span, so even a kept trail is destroyed here;
            // the creator makes a new one the next time.
            DestroyNow(sceneObject);
            return;
        }
        if (!_hasBegun)
            Begin();
        // An emitTime of 0 fails the second test, so the timer isn't touched and the trail goes on
        // emitting.
        if (emit && emitTimer > 0 && (emitTimer -= DeltaTime) < 0)
        {
            emit = false;
            AdjustPointLifeTime();
        }
        if (!emit)
        {
            destroyTimer -= DeltaTime;
            if (autoDestruct && (_ribbon.Points.Count == 0 || destroyTimer <= 0))
            {
                // A kept one stays with its ribbon until Restart wakes it.
                if (IsKept)
                    sceneObject.SetActive(false);
                else
                    DestroyNow(sceneObject);
                return;
            }
        }
        // Points are still added after emitting has ended, so the ribbon stays at the blade while
        // it fades. Removal comes before building, so that no expired point gets into the mesh.
        AddPoint();
        RemovePoints();
        BuildMesh();
    }

    /// <summary>What is there goes sooner, once nothing more comes.</summary>
    void AdjustPointLifeTime()
    {
        // The span must go by reference, since Point is a struct and a copy would lose the change.
        // With a lifeTime of 1 and a destroyTimer of .2, a point that has .5 seconds left keeps
        // .4.
        foreach (ref var point in CollectionsMarshal.AsSpan(_ribbon.Points))
            point.lifeTime -= point.lifeTime * destroyTimer / lifeTime;
    }

    /// <summary>
    /// Once emitting has ended, a new point lives only as long as the whole ribbon still has. When
    /// that is 0 or less, RemovePoints drops it in the same frame.
    /// </summary>
    void AddNewPoint(Vector3 basePosition, Vector3 tipPosition) =>
        _ribbon.Points.Add(new() { basePosition = basePosition, tipPosition = tipPosition, lifeTime = emit ? lifeTime : destroyTimer });

    void AddPoint()
    {
        var (b, t) = (baseTransform!.position, tipTransform!.position);
        _ribbon.LastBases.Add(b);
        _ribbon.LastTips.Add(t);
        // One sample has no stretch to smooth, and with a uStep of 1 there is nothing to put in
        // between.
        if (_ribbon.LastBases.Count < 2 || uStep < 2)
            AddNewPoint(b, t);
        else
        {
            // Both curves are read from their ends: the last uStep entries are the newest stretch,
            // the uStep before them the one that precedes it.
            Interpolate.NewCatmullRom2(_ribbon.LastBases, uStep - 1, Tension, _ribbon.Bases);
            Interpolate.NewCatmullRom2(_ribbon.LastTips, uStep - 1, Tension, _ribbon.Tips);
            // The piece before has a new neighbour, and bends towards it.
            for (var i = 0; i < uStep && _ribbon.LastBases.Count > 2; i++)
                if (_ribbon.Points.Count - uStep + i is >= 0 and var at)
                {
                    // Only the places change; the point keeps the time it has left. With a uStep
                    // of 4, the first sample gives 1 point and the second makes 5; the third
                    // rewrites points 1 to 4 and then adds 4, which makes 9. Places below 0 are
                    // skipped, as old points may have gone already.
                    ref var point = ref CollectionsMarshal.AsSpan(_ribbon.Points)[at];
                    (point.basePosition, point.tipPosition) = (_ribbon.Bases[_ribbon.Bases.Count - 2 * uStep + i], _ribbon.Tips[_ribbon.Tips.Count - 2 * uStep + i]);
                }
            for (var i = 0; i < uStep; i++)
                AddNewPoint(_ribbon.Bases[_ribbon.Bases.Count - uStep + i], _ribbon.Tips[_ribbon.Tips.Count - uStep + i]);
        }
        // Only the newest stretches are read, so older samples can go; this also bounds the work
        // for each frame.
        if (_ribbon.LastBases.Count <= MostSamples)
            return;
        _ribbon.LastBases.RemoveAt(0);
        _ribbon.LastTips.RemoveAt(0);
    }

    void RemovePoints()
    {
        var delta = DeltaTime;
        foreach (ref var point in CollectionsMarshal.AsSpan(_ribbon.Points))
            point.lifeTime -= delta;
        _ribbon.Points.RemoveAll(static point => point.lifeTime <= 0);
        // BuildMesh returns early without points, so the last picture has to be wiped here.
        if (_ribbon.Points.Count == 0)
            _ribbon.Mesh.Clear();
    }

    void BuildMesh()
    {
        var (mesh, points) = (_ribbon.Mesh, _ribbon.Points);
        if (points.Count < 2)
            return;
        // Each point gives a row of vertices from base to tip. With a vStep of 4, 9 points make 45
        // vertices and 8 * 4 * 6 = 192 corners.
        var row = vStep + 1;
        var positions = mesh.Positions.Write(points.Count * row);
        var tints = mesh.Colors.Write(points.Count * row);
        var uv = mesh.Uv.Write(points.Count * row);
        for (var i = 0; i < points.Count; i++)
        {
            var point = points[i];
            var color = ColorAt(1 - point.lifeTime / lifeTime).Packed;
            // Points lie from old to new: the oldest reads the curve at 1, the newest of 10 at .1.
            var u = uvCurve.Evaluate(1 - (float)i / points.Count);
            for (var j = 0; j <= vStep; j++)
            {
                var share = (float)j / vStep;
                positions[i * row + j] = Vector3.Lerp(point.basePosition, point.tipPosition, share);
                tints[i * row + j] = color;
                uv[i * row + j] = new(1 - u, share);
            }
        }
        var corners = mesh.WriteTriangles((points.Count - 1) * vStep * 6);
        var to = 0;
        for (var i = 1; i < points.Count; i++)
            for (var j = 0; j < vStep; j++)
            {
                // The same step on the older row and on the newer one; two triangles fill the
                // field between them and the next step.
                var (a, b) = ((uint)((i - 1) * row + j), (uint)(i * row + j));
                (corners[to], corners[to + 1], corners[to + 2], corners[to + 3], corners[to + 4], corners[to + 5]) = (a + 1, a, b, a + 1, b, b + 1);
                to += 6;
            }
    }

    Color ColorAt(float age)
    {
        if (colors.Length == 0)
            return Color.Lerp(Color.White, default, age);
        // With 3 colours, an age of .75 gives 1.5: halfway between the second and the third. The
        // clamps keep to the first colour when a point has more than lifeTime left, as it may when
        // destroyTime is longer, and make a single colour work.
        var x = age * (colors.Length - 1);
        var low = Math.Clamp((int)MathF.Floor(x), 0, colors.Length - 1);
        return Color.Lerp(colors[low], colors[Math.Min(low + 1, colors.Length - 1)], Math.Clamp(x - low, 0, 1));
    }

    protected override void Destroyed()
    {
        // Emptied before it is shared, so the next trail doesn't start with these points. The mesh
        // is destroyed only when the stack is full.
        _ribbon.Clear();
        if (Spare.Count < MostSpare)
            Spare.Push(_ribbon);
        else
            DestroyNow(_ribbon.Mesh);
    }
}

/// <summary>Has the blade that it lies on draw a ribbon while it is on.</summary>
public sealed class WeaponTrailCreator : Script
{
    /// <summary>
    /// Hidden rather than destroyed between two uses, and filled anew by CreateWeaponTrail.
    /// </summary>
    WeaponTrail? _trail;
    Routine? _coming;

    [Authored] public bool emit { get; set; } = true;
    [Authored] public float emitTime { get; set; } = 1;
    [Authored] public float lifeTime { get; set; } = 1;
    [Authored] public float destroyTime { get; set; } = .2f;
    /// <summary>Seconds until it begins.</summary>
    [Authored] public float delayTime { get; set; } = -1;
    [Authored] public int uStep { get; set; } = 4;
    [Authored] public int vStep { get; set; } = 4;
    [Authored] public Color[] colors { get; set; } = [];
    [Authored] public Transform? weaponTransform { get; set; }
    [Authored] public Transform? baseTransform { get; set; }
    [Authored] public Transform? tipTransform { get; set; }
    [Authored] public bool autoDestruct { get; set; } = true;
    [Authored] public Curve uvCurve { get; set; } = Curve.Smooth(0, 0, 1, 1);
    [Authored] public Material? material { get; set; }

    protected override void Enabled()
    {
        // Stops a start that is still waiting and hides the old ribbon, so that two never overlap.
        Cleanup();
        if (delayTime <= 0)
            CreateWeaponTrail();
        else
            _coming = StartRoutine(CreateLater());
    }

    IEnumerator CreateLater()
    {
        yield return Wait.Seconds(delayTime);
        CreateWeaponTrail();
    }

    /// <summary>One that was still to come doesn't, either.</summary>
    protected override void Disabled() => Cleanup();

    /// <summary>
    /// The trail has a scene object of its own, made without a parent here, so it is destroyed
    /// explicitly.
    /// </summary>
    protected override void Destroyed() => DestroyNow(_trail.Alive()?.sceneObject);

    void Cleanup()
    {
        StopRoutine(_coming);
        _coming = null;
        _trail.Alive()?.sceneObject.SetActive(false);
    }

    void CreateWeaponTrail()
    {
        // All settings are copied each time, not just for a new trail: a trail turns its own emit
        // off when its time is up. Restart comes last, as it wakes the object.
        var trail = _trail = _trail.Alive() ?? new SceneObject("_weapon_trail").Add<WeaponTrail>();
        (trail.IsKept, trail.sceneObject.layer) = (true, sceneObject.layer);
        (trail.emit, trail.emitTime, trail.lifeTime, trail.destroyTime, trail.uStep, trail.vStep) = (emit, emitTime, lifeTime, destroyTime, uStep, vStep);
        (trail.colors, trail.baseTransform, trail.tipTransform, trail.autoDestruct, trail.uvCurve, trail.material) =
            (colors, baseTransform, tipTransform, autoDestruct, uvCurve, material);
        trail.Restart();
    }
}
