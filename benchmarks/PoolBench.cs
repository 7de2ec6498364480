using Vela.Client;
using Vela.Engine;

namespace Vela.Bench;

[Bench("pools", "300 models by path, parked and taken again, in a window")]
sealed class PoolBench : IBench
{
    const int Models = 300;
    static readonly string[] Paths = ["Prefabs/Avatar/Monster/2001", "Prefabs/Avatar/Monster/2002", "Prefabs/Avatar/Npc/1001", "Prefabs/Avatar/Npc/1002"];

    readonly SceneObject[] _models = new SceneObject[Models];
    readonly HashSet<SceneObject> _made = [];

    public void Run(Report report)
    {
        if (!GameWindow.Open("Bench", 1280, 720, hidden: true, out var problem))
            throw new InvalidOperationException(problem);
        Screen.Resize(1280, 720);
        AssetManager.Init();
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.transform.position = new(0, 16, -26);
        camera.transform.eulerAngles = new(32, 0, 0);
        new SceneObject("Sun").Add<Light>().transform.eulerAngles = new(40, 30, 0);

        var clock = System.Diagnostics.Stopwatch.StartNew();
        Spawn();
        report.Note("first time, with their loads", clock.Elapsed.TotalMilliseconds, " ms");
        Loop.Frame(.03f);
        report.Note("draw calls", GraphicsDevice.Current!.DrawCalls);
        Park();
        Loop.Frame(.03f);
        report.Note("draw calls with all parked", GraphicsDevice.Current!.DrawCalls);
        Spawn();
        report.Count("bytes allocated to park all and take them again", Measure.Bytes(Turn), 0);
        report.Time("time for that", Measure.Time(Turn, 50), 4);
        report.Count("models ever made", _made.Count, Models);
        GameWindow.Close();
        AssetManager.UnInit();
        SceneObject.DestroyScene();
    }

    void Turn()
    {
        Park();
        Spawn();
    }

    void Spawn()
    {
        for (var i = 0; i < Models; i++)
        {
            var path = Paths[i % Paths.Length];
            _models[i] = AssetManager.Spawn(path, path, new(i % 25 * 1.6f - 19, 0, i / 25 * 2 - 8))!;
            _made.Add(_models[i]);
        }
    }

    void Park()
    {
        foreach (var model in _models)
            AssetManager.Despawn(model);
    }
}
