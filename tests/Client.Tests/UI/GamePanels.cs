namespace Vela.Client.Tests.UI;

/// <summary>The game's own panels, with the layouts and texts that players see and no world behind them.</summary>
sealed class GamePanels : IDisposable
{
    static readonly string[] Tables = ["StrPool", "UiString", "LocalString", "UiPanel", "GameConstClient", "SystemInfo", "Npc", "Item", "EffectResource", "SystemString", "SystemAnnouncement"];

    readonly List<string> _errors = [];

    /// <param name="drawn">In a window, so that pictures can be taken; it costs time.</param>
    public GamePanels(bool drawn = false)
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        SceneObject.DestroyScene();
        if (drawn && !GameWindow.IsOpen && !GameWindow.Open("Tests", 64, 64, hidden: true, out var problem))
            Assert.Fail(problem);
        SceneDrawing.Paused = true; // frames that nobody looks at
        Screen.Resize(1280, 720);
        Input.Reset();
        new SceneObject("Timers").Add<TimerManager>();
        TimerManager.ClearTimer();
        AssetManager.Init();
        UIManager.Init();
        new DEffectControl().Init();
        var world = new SceneObject("World") { tag = "MainCamera" }.Add<Camera>();
        (world.clear, world.backgroundColor) = (CameraClear.Color, Color.FromBytes(74, 84, 106));
        var ready = false;
        TemplateManager.Init(Tables, () => ready = true);
        for (var frames = 0; !ready && frames < 500; frames++)
            Run(.02f);
        Assert.That(ready, "the tables did not come");
        Log.Received += Note;
    }

    void Note(string text, string stackTrace, LogMessageKind kind)
    {
        if (kind is not (LogMessageKind.Log or LogMessageKind.Warning))
            _errors.Add(text);
    }

    public static void Run(float seconds = .1f)
    {
        for (var i = 0; i < seconds * 50; i++)
        {
            AssetManager.Update();
            Loop.Frame(.02f);
        }
    }

    public static bool Shows<T>() where T : PanelLogic => UIManager.HasPanel<T>();

    /// <summary>A child of a panel that shows, by its name.</summary>
    public static SceneObject Child<T>(string name) where T : PanelLogic =>
        UIManager.GetPanelScript<T>()?.sceneObject.FindRecursively(name) ?? throw new AssertionException($"{typeof(T).Name} has no {name}");

    /// <summary>What shows below a child of a panel.</summary>
    public static SceneObject[] Below<T>(string name) where T : PanelLogic
    {
        var parent = Child<T>(name).transform;
        return [.. Enumerable.Range(0, parent.childCount).Select(i => parent.GetChild(i).sceneObject).Where(static o => o.activeSelf)];
    }

    /// <summary>What the player has just been told.</summary>
    public static string[] Told => [.. Below<SystemText>("Content").Select(static line => line.GetInChildren<Text>()!.text)];

    /// <summary>What a text says, or nothing where it doesn't show.</summary>
    public static string Text<T>(string name) where T : PanelLogic =>
        Child<T>(name) is { activeInHierarchy: true } child ? child.GetInChildren<Text>()?.text ?? "" : "";

    /// <summary>Presses where a player would; what lies above takes the click.</summary>
    public static void Click<T>(string name) where T : PanelLogic
    {
        var child = Child<T>(name);
        var at = UIManager.uiCamera!.WorldToScreen(child.transform.TransformPoint(new(child.rect!.rect.Center, 0)));
        Click(new Vector2(at.X, at.Y));
    }

    public static void Click(Vector2 at)
    {
        InputEvents.Add(new(InputKind.MouseMove, at));
        InputEvents.Add(new(InputKind.MouseDown, at, Code: 1));
        InputEvents.Add(new(InputKind.MouseUp, at, Code: 1));
        Run(.04f);
    }

    /// <summary>A picture for people to look at.</summary>
    public static void Shoot(string file)
    {
        SceneDrawing.Paused = false;
        Run(.04f);
        SceneDrawing.Paused = true;
        File.WriteAllBytes(Path.Combine(Directory.CreateDirectory(".run/gallery").FullName, file + ".png"), Screen.Capture().ToPng());
    }

    public void Dispose()
    {
        Log.Received -= Note;
        SceneDrawing.Paused = false;
        UIManager.ClearAllPanel();
        Run(.02f);
        SceneObject.DestroyScene();
        EngineObject.DestroyNow(UIManager.uiCamera.Alive()?.transform.root.sceneObject);
        TimerManager.ClearTimer();
        Instance.Get<DEffectControl>()?.UnInit();
        TemplateManager.UnInit();
        Assert.That(_errors, Is.Empty, "a panel missed something");
    }
}
