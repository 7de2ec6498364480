/*
 * Draws two rows of footprints as one mesh and lets them appear by drawing more and more of its
 * triangles. Frame compares the role's main task with task and last: outside them the trail is
 * hidden. On first need Shape lays out the steps along points, and it has to come before Show,
 * which takes its triangles from _corners. During the first task a step is added whenever the role
 * is near enough to the next one; during later tasks the whole trail is there at once.
 */
namespace Vela.Client;

/// <summary>
/// Steps in the snow that nobody makes: two walk ahead of the role, hand in hand, while a task of the story sends it after them, and
/// wait where it doesn't follow. The renderer beside it brings the material.
/// </summary>
public sealed class SnowTrail : Script
{
    const float Stride = .75f, Apart = .36f, Straddle = .1f, Ahead = 8, SecondsAStep = .09f, Above = .04f;
    const int Rim = 7, Walkers = 2, CornersOfStep = Walkers * Rim * 3;

    readonly List<Vector3> _steps = [];
    MeshRenderer _renderer = null!;
    uint[] _corners = [];
    /// <summary>
    /// How many steps are drawn; -1 while the trail is hidden, which makes Frame begin afresh when
    /// it returns.
    /// </summary>
    int _shown = -1;
    float _nextStep;

    /// <summary>It appears during the first of these tasks, and stays until the last one is done.</summary>
    [Authored] public int task { get; set; }
    [Authored] public int last { get; set; }
    /// <summary>Where it leads, seen from its own place.</summary>
    [Authored] public Vector3[] points { get; set; } = [];

    protected override void Created()
    {
        _renderer = sceneObject.Get<MeshRenderer>()!;
        _renderer.enabled = false;
    }

    protected override void Frame()
    {
        var story = ObjectManager.mRole is { IsRoleReady: true } role ? role.CurMainTask : 0;
        if (story < task || story > last)
        {
            (_renderer.enabled, _shown) = (false, -1);
            return;
        }
        if (_corners.Length == 0)
            Shape(_renderer.mesh = new Mesh());
        if (_shown < 0 || story > task && _shown < _steps.Count)
            Show(story > task ? _steps.Count : 0);
        else if (_shown < _steps.Count && Clock.Time >= _nextStep && Vector3.Distance(transform.TransformPoint(_steps[_shown]), ObjectManager.mRole!.Position) < Ahead)
            Show(_shown + 1);
    }

    protected override void Destroyed() => DestroyNow(_renderer.mesh);

    void Show(int steps)
    {
        (_shown, _nextStep) = (steps, Clock.Time + SecondsAStep);
        // Shape writes the triangles in walking order, 42 corners a step, so the first 126 are
        // just the first three steps.
        _renderer.mesh!.SetTriangles(_corners.AsSpan(0, steps * CornersOfStep));
        _renderer.enabled = steps > 0;
    }

    void Shape(Mesh mesh)
    {
        var ways = new List<Vector3>();
        for (var i = 1; i < points.Length; i++)
        {
            var way = points[i] - points[i - 1];
            // A leg 2 long gets steps at 0, .75 and 1.5, and the next leg starts anew at its own
            // point. A leg without length gets none, so no zero vector is normalized.
            for (var at = 0f; at < way.Length(); at += Stride)
            {
                _steps.Add(points[i - 1] + Vector3.Normalize(way) * at);
                ways.Add(Vector3.Normalize(way));
            }
        }
        const int places = Rim + 1;
        var positions = mesh.Positions.Write(_steps.Count * Walkers * places);
        var colors = mesh.Colors.Write(positions.Length);
        _corners = new uint[_steps.Count * CornersOfStep];
        var (scene, to) = (GameSceneManager.scene, 0);
        // Prints go step by step with both walkers in turn: print 5 is step 2, walker 1.
        for (var print = 0; print < _steps.Count * Walkers; print++)
        {
            var (step, walker) = (print / Walkers, print % Walkers);
            var (ahead, size) = (ways[step], walker == 0 ? 1f : .72f);
            var right = new Vector3(ahead.Z, 0, -ahead.X);
            // Left and right foot alternate around each walker's own line: the first walker's
            // prints lie .26 and .46 to one side, the smaller second one's .432 and .288 to the
            // other, and half a stride further on.
            var middle = _steps[step] + right * ((walker == 0 ? -Apart : Apart) + (step % 2 == 0 ? Straddle : -Straddle) * size) + ahead * (walker * Stride / 2);
            for (var i = 0; i < places; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / Rim);
                var place = i == Rim ? middle : middle + (ahead * (cos * .24f) + right * (sin * .13f)) * size;
                var world = transform.TransformPoint(place);
                // The ground's height is taken in the world and then made relative to this object,
                // a little above the snow so that the print isn't buried in it.
                positions[print * places + i] = place with { Y = (scene?.SampleHeight(world, interpolation: true) ?? world.Y) - transform.position.Y + Above };
                // Opaque in the middle and clear at the rim, so alpha falls off towards the edge.
                colors[print * places + i] = new Color(1, 1, 1, i == Rim ? 1 : 0).Packed;
                if (i == Rim)
                    continue;
                // A fan around the middle, which is place 7; the last triangle closes the ring
                // with 7, 6, 0.
                foreach (var corner in (ReadOnlySpan<int>)[Rim, i, (i + 1) % Rim])
                    _corners[to++] = (uint)(print * places + corner);
            }
        }
    }
}
