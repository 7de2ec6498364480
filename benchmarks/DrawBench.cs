/*
 * Measures the engine alone, with a scene built in code behind a hidden window. AddThings sets out
 * static cubes, whose draw calls are counted without and with shadows before AddFigures adds
 * skinned figures, so that the two don't mix. After 30 frames to settle, whole frames are timed
 * with the window's driver and their allocations counted. Last, the driver is swapped for one that
 * does nothing, which leaves the engine's own time.
 */
using Vela.Engine;

namespace Vela.Bench;

[Bench("draw", "300 animated figures and 2,000 static things, with sun and shadows")]
sealed class DrawBench : IBench
{
    const int Figures = 300, Bones = 40, Things = 2000, Kinds = 40;

    public void Run(Report report)
    {
        if (!GameWindow.Open("Bench", 1280, 720, hidden: true, out var problem))
            throw new InvalidOperationException(problem);
        Screen.Resize(1280, 720);
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.transform.position = new(0, 30, -60);
        camera.transform.eulerAngles = new(25, 0, 0);
        var sun = new SceneObject("Sun").Add<Light>();
        sun.transform.eulerAngles = new(40, 30, 0);
        AddThings();
        var device = GraphicsDevice.Current!;
        Loop.Frame(.03f);
        Loop.Frame(.03f);
        // The call turns shadows on again and draws one more frame, so the next line reads the
        // count with shadows.
        report.Count("draw calls for the static things, no shadows", CallsWithoutShadows(device, sun) - 1, 60);
        report.Note("with their shadows", device.DrawCalls - 1);
        AddFigures();
        for (var i = 0; i < 30; i++)
            Frame();
        report.Note("draw calls in all", device.DrawCalls);
        report.Note("triangles in all passes", device.Triangles);
        report.Note("whole frame with the driver", Measure.Time(Frame, 30), " ms");
        report.Count("bytes allocated per frame", Measure.Bytes(Frame), 0);

        device.Gl = Measure.IdleDriver;
        report.Time("engine's own time per frame", Measure.Time(Frame), 3);
        GameWindow.Close();
        SceneObject.DestroyScene();
    }

    static int CallsWithoutShadows(GraphicsDevice device, Light sun)
    {
        sun.shadows = ShadowKind.None;
        Loop.Frame(.03f);
        var calls = device.DrawCalls;
        sun.shadows = ShadowKind.Soft;
        Loop.Frame(.03f);
        return calls;
    }

    static void AddThings()
    {
        // A fixed seed puts the things in the same places in each run.
        var random = new Random(1);
        var meshes = Enumerable.Range(0, Kinds).Select(_ => EngineObject.Copy(Shapes.Cube)).ToArray();
        var materials = Enumerable.Range(0, 8).Select(i => new Material { color = new(.3f + i * .05f, .5f, .4f) }).ToArray();
        for (var i = 0; i < Things; i++)
        {
            var thing = new SceneObject("Thing") { isStatic = true };
            thing.transform.position = new(random.Next(-50, 50), .5f, random.Next(-40, 60));
            // A mesh goes with one material only: thing 45 takes mesh 5 and material 5, thing 50
            // takes mesh 10 and material 2. So there are 40 pairs, each with 50 things.
            var renderer = thing.Add<MeshRenderer>();
            (renderer.mesh, renderer.sharedMaterial) = (meshes[i % Kinds], materials[i % Kinds % 8]);
        }
    }

    static void AddFigures()
    {
        var mesh = FigureMesh();
        var material = new Material { color = new(.8f, .6f, .5f) };
        var idle = MotionBench.Clip("idle", 20);
        for (var i = 0; i < Figures; i++)
        {
            // Rows of 20 with 3 between: figure 45 stands at x = 5 * 3 - 30 = -15 and z = 2 * 3 -
            // 20 = -14.
            var bones = MotionBench.AddFigure(idle, new(i % 20 * 3 - 30, 0, i / 20 * 3 - 20));
            var skin = bones[0].parent!.sceneObject.Add<SkinnedMeshRenderer>();
            (skin.mesh, skin.sharedMaterial, skin.bones) = (mesh, material, bones);
        }
    }

    /// <summary>A box of 600 triangles for 40 bones: 50 small cubes.</summary>
    static Mesh FigureMesh()
    {
        const int cubes = 50;
        var (positions, weights, corners) = (new List<Vector3>(), new List<BoneWeight>(), new List<uint>());
        for (var i = 0; i < cubes; i++)
        {
            // The corners go in before the positions, as positions.Count is then still the index
            // of this cube's first position.
            foreach (var corner in Shapes.Cube.Triangles())
                corners.Add(corner + (uint)positions.Count);
            foreach (var p in Shapes.Cube.Positions.Items)
            {
                positions.Add(p * .2f + new Vector3(i % 5 * .2f - .4f, i / 5 * .2f, 0));
                // 155 and 100 make 255, the whole of a byte, shared by two neighbouring bones;
                // cube 39 takes bones 39 and 0.
                weights.Add(new((byte)(i % Bones), (byte)((i + 1) % Bones), 0, 0, 155, 100, 0, 0));
            }
        }
        var mesh = new Mesh { BindPoses = [.. Enumerable.Repeat(Matrix4x4.Identity, Bones)] };
        mesh.Positions.Set([.. positions]);
        mesh.BoneWeights.Set([.. weights]);
        mesh.SetTriangles([.. corners]);
        return mesh;
    }

    static void Frame() => Loop.Frame(1 / 60f);
}
