/*
 * Measures how 300 models, spawned by path, come out of a package, are drawn, and go through the
 * asset manager's pool. Run packs the content folder into a temporary package, points
 * AppPaths.Content at it and puts all back at the end, even after a failure. Measured then loads
 * the models over many frames, measures frames with the real driver and with an idle one, and lets
 * Turn park and take all of them. _models holds the model at each place, _made all the different
 * ones seen since loading.
 */
using System.Diagnostics;
using System.IO.Compression;
using Vela.Client;
using Vela.Drive;
using Vela.Engine;

namespace Vela.Bench;

[Bench("pools", "300 models by path: out of a package, parked and taken again, in a window")]
sealed class PoolBench : IBench
{
    const int Models = 300;
    static readonly string[] Folders = ["Avatar/Monster", "Avatar/Npc", "Equip/Weapon", "Props", "Village", "Effects/Drop", "Effects/Buff"];

    readonly SceneObject?[] _models = new SceneObject?[Models];
    readonly HashSet<SceneObject> _made = [];
    string[] _paths = [];

    public void Run(Report report)
    {
        if (!GameWindow.Open("Bench", 1280, 720, hidden: true, out var problem))
            throw new InvalidOperationException(problem);
        Screen.Resize(1280, 720);
        var folder = Directory.CreateTempSubdirectory("vela-bench-").FullName;
        var content = AppPaths.Content;
        // The folders on disk have lower-case names, while the paths keep the case of Folders:
        // crate.prefab.ab in props would become Prefabs/Props/crate. Files are listed here because
        // Content names a package, not a folder, from the next line on.
        _paths = [.. Folders.SelectMany(name => Directory.GetFiles(Path.Combine(content, "assets/data/prefabs", name.ToLowerInvariant()), "*.prefab.ab")
            .Select(file => $"Prefabs/{name}/{Path.GetFileName(file).Split('.')[0]}"))];
        AppPaths.Content = Path.Combine(folder, "bundle.pkg");
        try
        {
            ZipFile.CreateFromDirectory(content, AppPaths.Content, CompressionLevel.NoCompression, includeBaseDirectory: false);
            AssetManager.Init();
            Measured(report);
        }
        finally
        {
            // The folder goes last, as the package that the asset manager reads lies in it.
            GameWindow.Close();
            AssetManager.UnInit();
            SceneObject.DestroyScene();
            AppPaths.Content = content;
            Directory.Delete(folder, recursive: true);
        }
    }

    void Measured(Report report)
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.transform.position = new(0, 16, -26);
        camera.transform.eulerAngles = new(32, 0, 0);
        new SceneObject("Sun").Add<Light>().transform.eulerAngles = new(40, 30, 0);

        SceneDrawing.Paused = true;
        var (start, longest, frames) = (Stopwatch.GetTimestamp(), 0.0, 0);
        var missing = Models;
        for (var i = 0; i < Models; i++)
        {
            // The callback may run after the loop has moved on, and i is one variable for all its
            // turns; each callback needs a copy of its own.
            var place = i;
            AssetManager.SpawnAsync(PathOf(i), PathOf(i), args =>
            {
                _models[place] = (SceneObject?)args![0] ?? throw new InvalidOperationException($"there is no {PathOf(place)}");
                missing--;
            }, pos: PlaceOf(i));
        }
        for (; missing > 0; frames++)
        {
            var work = GameHost.WorkOfThread; // the clock would count what the benches beside this one do
            Loop.Frame(.016f);
            longest = Math.Max(longest, GameHost.WorkOfThread - work);
            Thread.Sleep(1);
        }
        report.Note($"until all came, of {_paths.Length} kinds", Stopwatch.GetElapsedTime(start).TotalMilliseconds, " ms");
        report.Note("frames meanwhile", frames);
        report.Time("the longest of them, without drawing", longest, 25);
        SceneDrawing.Paused = false;

        Loop.Frame(.016f);
        report.Note("draw calls", GraphicsDevice.Current!.DrawCalls);
        report.Note("whole frame with the driver", Measure.Time(static () => Loop.Frame(.016f), 20), " ms");
        // Stays for the rest of the run, so all later numbers leave out the driver's work.
        GraphicsDevice.Current.Gl = Measure.IdleDriver;
        report.Time("engine's own time per frame", Measure.Time(static () => Loop.Frame(.016f)), 3);
        report.Count("bytes allocated per frame", Measure.Bytes(static () => Loop.Frame(.016f)), 0);

        foreach (var model in _models)
            _made.Add(model!);
        Turn();
        report.Time("time to park all and take them again", Measure.Time(Turn, 50), 4);
        report.Count("bytes allocated for that", Measure.Bytes(Turn), 0);
        // Starts from the 300 loaded models. Turn adds each model that it gets, so the set grows
        // only by those that weren't among them.
        report.Count("models made anew for that", _made.Count - Models, 0);
    }

    string PathOf(int model) => _paths[model % _paths.Length];
    /// <summary>
    /// Rows of 25: x from -19 to 19.4, z from -8 to 14. Model 27 stands at (-15.8, 0, -6).
    /// </summary>
    static Vector3 PlaceOf(int model) => new(model % 25 * 1.6f - 19, 0, model / 25 * 2 - 8);

    void Turn()
    {
        // All are parked before the first is taken, so a place may get another model of the same
        // path; hence _models is written again.
        foreach (var model in _models)
            AssetManager.Despawn(model);
        for (var i = 0; i < Models; i++)
            _made.Add(_models[i] = AssetManager.Spawn(PathOf(i), PathOf(i), PlaceOf(i))!);
    }
}
