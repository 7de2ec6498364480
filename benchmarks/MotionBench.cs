/*
 * Times engine frames and counts their allocations over animated skeletons, the same skeletons
 * while they cross-fade, and looping tweens, then times rays cast among boxes. Run builds each
 * load in the one shared scene and destroys it before the next, as objects left over would add to
 * the later numbers. Measure drives the loop itself in steps of 1/60 second, so the motion doesn't
 * depend on the clock. Clip and AddFigure make the animation and its skeletons, which agree on the
 * names Bone0 to Bone39.
 */
using System.Diagnostics;
using Vela.Engine;

namespace Vela.Bench;

[Bench("motion", "300 figures of 40 bones, 800 tweens, and rays among 1,000 boxes")]
sealed class MotionBench : IBench
{
    const int Figures = 300, Bones = 40, Tweens = 800, Boxes = 1000;

    public void Run(Report report)
    {
        SceneObject.DestroyScene();
        new SceneObject("Camera").Add<Camera>().transform.position = new(0, 5, -40);
        var idle = Clip("idle", 20);
        for (var i = 0; i < Figures; i++)
            AddFigure(idle, new(i % 20 - 10, 0, i / 20));
        Measure(report, "figures", .5);

        var animators = new List<Animator>();
        SceneObject.FindAll(animators);
        // The fade of 10 seconds outlasts the 302 frames, about 5 seconds, that Measure runs after
        // starting it, so the last measured frame still blends.
        Measure(report, "the same while each fades", 1, () =>
        {
            foreach (var animator in animators)
                animator.CrossFadeSeconds(Animator.Hash("Idle"), 10);
        });
        SceneObject.DestroyScene();

        for (var i = 0; i < Tweens; i++)
        {
            var place = new SceneObject("Moved").transform;
            if (i % 2 == 0) place.MoveTo(Vector3.One, 1).Loops(-1, swing: true);
            else place.ScaleTo(2, 1).Ease(Ease.OutElastic).Loops(-1);
        }
        Measure(report, "tweens", .2);
        SceneObject.DestroyScene();

        // Rows of 32, 3 apart. The rays go down along the diagonal, where box 33k stands at (3k,
        // 0, 3k) in layer k % 8; the mask 0x0F has the bits of layers 0 to 3 only.
        for (var i = 0; i < Boxes; i++)
            new SceneObject("Box") { layer = i % 8 }.Add<BoxCollider>().transform.position = new(i % 32 * 3, 0, i / 32 * 3);
        for (var i = 0; i < 30; i++)
        {
            CastRays(); // compiles and finds the boxes' places
            Thread.Sleep(10);
        }
        var start = Stopwatch.GetTimestamp();
        var hits = CastRays();
        report.Time($"100 rays, of which {hits} hit", Stopwatch.GetElapsedTime(start).TotalMilliseconds, 1);
        SceneObject.DestroyScene();
    }

    static int CastRays()
    {
        var hits = 0;
        for (var i = 0; i < 100; i++)
            if (Physics.RayCast(new(new(i, 20, i), -Vector3.UnitY), out _, 100, mask: 0x0F))
                hits++;
        return hits;
    }

    static void Measure(Report report, string what, double target, Action? before = null)
    {
        const int frames = 300;
        var places = new List<Transform>();
        SceneObject.FindAll(places);
        for (var i = 0; i < 60; i++)
            Loop.Frame(1 / 60f);
        // Comes after the 60 frames of warming up; the two frames that follow take the cost of
        // starting the change out of the numbers.
        before?.Invoke();
        Loop.Frame(1 / 60f);
        Loop.Frame(1 / 60f);
        var best = double.MaxValue; // other programs can only make it slower
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < frames; i++)
        {
            foreach (var place in places)
                _ = place.LocalToWorld; // as whoever draws them does
            var start = Stopwatch.GetTimestamp();
            Loop.Frame(1 / 60f);
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        // A whole division: a total below 300 bytes over the 300 frames gives 0. The bytes include
        // the reads of LocalToWorld, the time doesn't.
        report.Count($"{what}: bytes per frame", (GC.GetAllocatedBytesForCurrentThread() - bytes) / frames, 0);
        report.Time($"{what}: time per frame", best, target);
    }

    /// <summary>
    /// The rotation returns at 1 to where it began, so the loop closes without a jump. Only Bone0
    /// has keys for its position.
    /// </summary>
    public static AnimationClip Clip(string name, int degrees) => new()
    {
        name = name,
        loop = true,
        tracks = [.. Enumerable.Range(0, Bones).Select(i => new ClipTrack
        {
            path = $"Bone{i}",
            rotation = [new(0), new(degrees, i, 0, .5f), new(0, 0, 0, 1)],
            position = i > 0 ? [] : [new(0, 1, 0, 0), new(0, 1.1f, 0, .5f), new(0, 1, 0, 1)],
        })],
    };

    /// <summary>An animated skeleton; its parts in the order of their numbers.</summary>
    public static Transform[] AddFigure(AnimationClip idle, Vector3 at)
    {
        var figure = new SceneObject("Figure").transform;
        figure.position = at;
        var bones = new List<Transform> { figure };
        for (var i = 0; i < Bones; i++)
        {
            var bone = new SceneObject($"Bone{i}").transform;
            // The figure itself is at index 0, so bone i hangs on bones[i / 2]: Bone0 and Bone1 on
            // the figure, Bone2 and Bone3 on Bone0. That entry exists already, as the list holds i
            // + 1 by then.
            bone.SetParent(bones[i / 2], keepWorld: false);
            bones.Add(bone);
        }
        var controller = new OverrideController();
        controller.clips["idle_def"] = idle;
        figure.sceneObject.Add<Animator>().controller = controller;
        return [.. bones.Skip(1)];
    }
}
