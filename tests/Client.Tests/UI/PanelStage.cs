namespace Vela.Client.Tests.UI;

/// <summary>Any panel: it notes what happens to it and does as it is told.</summary>
public class ProbePanel : PanelLogic
{
    public static readonly List<string> Seen = [];
    /// <summary>By "name.hook".</summary>
    public static readonly Dictionary<string, Action> Tasks = [];

    void Note(string hook, Args? args = null)
    {
        Seen.Add($"{panelName}.{hook}" + (args is [var first, ..] ? $" {first}" : ""));
        if (Tasks.TryGetValue($"{panelName}.{hook}", out var task))
            task();
    }

    public override void OnInit() => Note("init");
    public override void OnOpen(Args? showParams) => Note("open", showParams);
    public override void OnRefresh(Args? showParams) => Note("refresh", showParams);
    public override void OnHide() => Note("hide");
    public override void OnClose(bool forceClose) => Note(forceClose ? "clear" : "close");

    [Operation] void Ring(object? argument) => Note($"ring {argument}");
}

/// <summary>Panels that the manager shows beside others.</summary>
public class HelperPanel : PanelLogic;

/// <summary>The main screen without anything on it but the joystick.</summary>
public class BareMainPanel : PlayerMainPanel
{
    public override void OnInit() => UIManager.m_joystick = sceneObject.FindChild("AnalogJoystick");
    public override void OnClose(bool forceClose) { }
}

/// <summary>The cameras of the game, a main panel with its joystick, and layouts that come when the test says.</summary>
public sealed class PanelStage : IDisposable
{
    readonly Action<string, AssetCallBack> _usual = UIManager.SpawnLayout;
    readonly List<SceneObject> _own = [];
    readonly Dictionary<string, Type?> _classes = [];
    readonly List<(string Name, AssetCallBack Done)> _loads = [];

    /// <summary>Whether layouts wait for <see cref="Deliver"/>.</summary>
    public bool IsSlow;
    /// <summary>Panels that come with the layout of the game; others are empty.</summary>
    public string[] Real = [];

    public FirstPersonCameraControl World { get; }

    public PanelStage()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        Classes.Register(typeof(UIManager).Assembly);
        foreach (var name in new[] { "FirstPage", "SecondPage", "KeptWindow", "TopOne", "TopTwo", "TopThree", "TaskDialoguePanel", "CGPanel", "CGShowPanel", "GuidePanel", "SystemPrompt", "LoadingPanel" })
            Use(name, typeof(ProbePanel));
        foreach (var name in new[] { "MoneyTitlePanel", "BackgroundPanel" })
            Use(name, typeof(HelperPanel));
        Use("PlayerMainPanel", typeof(BareMainPanel));
        ProbePanel.Seen.Clear();
        ProbePanel.Tasks.Clear();
        // Layer 2 keeps a place in the navigation, 4 lies on top; the numbers after it: world off, main panel covered, kept, navigates.
        TestTables.Load<UiPanelData>("""
            [["ID","sResPath","Layer","HideCameraRender","HidePlayerMainPanel","HideNoDestroy","NeedNavigation","GroupID"],
             ["PlayerMainPanel","PlayerMainPanel",0,0,0,0,0,0],
             ["BackgroundPanel","BackgroundPanel",0,0,0,0,0,0],
             ["MoneyTitlePanel","MoneyTitlePanel",4,0,0,1,0,0],
             ["FirstPage","FirstPage",2,1,1,0,1,0],
             ["SecondPage","SecondPage",2,1,1,0,1,0],
             ["KeptWindow","KeptWindow",2,0,0,1,0,0],
             ["TopOne","TopOne",4,0,0,0,0,0],
             ["TopTwo","TopTwo",4,0,0,0,0,0],
             ["TopThree","TopThree",4,0,0,0,0,0],
             ["TaskDialoguePanel","TaskDialoguePanel",2,1,1,0,0,0],
             ["CGPanel","CGPanel",25,1,0,1,0,0],
             ["CGShowPanel","CGShowPanel",26,0,0,0,0,0],
             ["GuidePanel","GuidePanel",24,0,0,0,0,0],
             ["SystemPrompt","SystemPrompt",30,0,0,0,0,0],
             ["UILoadingPanel","UILoadingPanel",30,0,0,1,0,0],
             ["LoadingPanel","LoadingPanel",34,1,0,1,0,0],
             ["Unwritten","Unwritten",2,0,0,0,0,0],
             ["LeftTab","LeftTab",2,0,0,0,0,1],
             ["RightTab","RightTab",2,0,0,0,0,1]]
            """);
        TestTables.Load<MoneyTitleData>("""[["Id","Type"],["TopOne","1,3"]]""");
        var world = New("World");
        world.tag = "MainCamera";
        world.Add<Camera>();
        World = world.Add<FirstPersonCameraControl>();
        UIManager.SpawnLayout = (path, done) =>
        {
            _loads.Add((path["UI/Panel/".Length..], done));
            if (!IsSlow)
                Deliver();
        };
        UIManager.Init();
        UIManager.CreatePanel<PlayerMainPanel>();
        ProbePanel.Seen.Clear();
    }

    /// <summary>A class stands in for that of a name as long as the stage is there.</summary>
    public void Use(string name, Type type) => _classes[name] = Classes.Exchange(name, type);

    /// <summary>An object that goes with the stage.</summary>
    public SceneObject New(string name, bool ui = false)
    {
        var o = new SceneObject(name, ui);
        _own.Add(o);
        return o;
    }

    /// <summary>The layouts asked for arrive, or turn out to be missing.</summary>
    public void Deliver(bool missing = false)
    {
        var loads = _loads.ToArray();
        _loads.Clear();
        foreach (var (name, done) in loads)
            done([missing ? null : Layout(name)]);
    }

    SceneObject Layout(string name)
    {
        if (Real.Contains(name))
            return AssetManager.Spawn(name, UIManager.LayoutPath + name)!;
        var o = new SceneObject(name, ui: true) { layer = GameLayer.Layer_UI };
        o.Add<Canvas>();
        o.Add<CanvasRaycaster>();
        var child = new SceneObject("AnalogJoystick", ui: true) { layer = GameLayer.Layer_UI };
        child.transform.SetParent(o.transform, keepWorld: false);
        return o;
    }

    public static void Frame(float seconds = .02f) => Loop.Frame(seconds);

    /// <summary>Opens a panel by its name and lets the frame end.</summary>
    public static void Open(string name, params Args showParams)
    {
        UIManager.CreatePanel(name, true, false, showParams);
        Frame();
    }

    public static void Hide(string name)
    {
        UIManager.HidePanel(name);
        Frame();
    }

    public static bool Shows(string name) => UIManager.GetPanelScript(name) is { isShowing: true };

    public static int Order(string name) => UIManager.GetPanelScript(name)!.Get<Canvas>()!.sortingOrder;

    /// <summary>What the player sees, by name: panels on a layer that is drawn and can be clicked.</summary>
    public static string[] InSight()
    {
        var all = new List<PanelLogic>();
        SceneObject.FindAll(all);
        return [.. all.Where(static p => p.sceneObject.layer == GameLayer.Layer_UI && p.Get<CanvasRaycaster>()!.enabled).Select(static p => p.name).Order()];
    }

    /// <summary>Nothing covers the world, and the role can walk.</summary>
    public bool IsFree => World.CameraRender && UIManager.GetJoyStickState() && InSight().SequenceEqual(["PlayerMainPanel"]);

    public void Dispose()
    {
        EngineObject.DestroyNow(UIManager.uiCamera!.transform.root.sceneObject); // the panels go with it
        UIManager.SpawnLayout = _usual;
        foreach (var o in _own)
            EngineObject.DestroyNow(o);
        Frame();
        TemplateManager.UnInit();
        Instance.Clean<FirstPersonCameraControl>();
        foreach (var (name, type) in _classes)
            Classes.Exchange(name, type);
    }
}
