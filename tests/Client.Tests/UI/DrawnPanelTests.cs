/*
 * Opens a panel through the panel table, compares screenshots before, during and after, and
 * presses its close button twice to prove that a hidden panel is neither drawn nor clickable.
 * Start builds a stepped clock, a hidden window, a one-row table and a world camera before
 * UIManager.Init. End undoes it, since the class registry, templates and scene are shared with
 * other tests.
 */
namespace Vela.Client.Tests.UI;

public class DrawnPanelTests
{
    /// <summary>
    /// Runs 30 frames of .02 by default, .6 seconds of stepped time, so the capture shows a settled
    /// screen.
    /// </summary>
    static Texture Picture(int frames = 30)
    {
        for (var i = 0; i < frames; i++)
            Loop.Frame(.02f);
        return Screen.Capture();
    }

    static void Click(Component target)
    {
        var at = UIManager.uiCamera!.WorldToScreen(target.transform.TransformPoint(new(target.sceneObject.rect!.rect.Center, 0)));
        InputEvents.Add(new(InputKind.MouseDown, new(at.X, at.Y), Code: 1));
        InputEvents.Add(new(InputKind.MouseUp, new(at.X, at.Y), Code: 1));
        Loop.Frame(.02f);
    }

    SceneObject _world = null!;
    Type? _before;

    [SetUp]
    public void Start()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        SceneObject.DestroyScene();
        if (!GameWindow.IsOpen && !GameWindow.Open("Tests", 64, 64, hidden: true, out var problem))
            Assert.Fail(problem);
        Screen.Resize(1280, 720);
        AssetManager.Init();
        TestTables.Load<UiPanelData>("""[["ID","sResPath","Layer","HideNoDestroy"],["SamplePanel","SamplePanel",2,1]]""");
        // Exchange hands back the type registered before, which End puts back under the same name.
        _before = Classes.Exchange("SamplePanel", typeof(ProbePanel));
        _world = new SceneObject("World") { tag = "MainCamera" };
        _world.Add<Camera>().clear = CameraClear.Color;
        UIManager.Init();
    }

    [TearDown]
    public void End()
    {
        EngineObject.DestroyNow(UIManager.uiCamera!.transform.root.sceneObject); // the panels go with it
        EngineObject.DestroyNow(_world);
        Classes.Exchange("SamplePanel", _before);
        TemplateManager.UnInit();
    }

    [Test]
    public void APanelOfTheGameIsSeenAndClickedWhileItShows()
    {
        var empty = Picture();
        UIManager.CreatePanel("SamplePanel", true, false, null);
        var full = Picture();
        var panel = UIManager.GetPanelScript("SamplePanel")!;
        var close = panel.Get<UICommonBind>()!.Get<Button>("Btn_Close")!;
        var clicks = 0;
        panel.BindButton(close, () =>
        {
            clicks++;
            panel.HideSelf();
        });
        Click(close);
        var after = Picture();
        // The same spot is pressed again after the panel hid itself, so the count must stay at 1.
        Click(close);
        File.WriteAllBytes(Path.Combine(Directory.CreateDirectory(".run/gallery").FullName, "panel.png"), full.ToPng());
        Assert.Multiple(() =>
        {
            Assert.That(full.Pixels.AsSpan().SequenceEqual(empty.Pixels), Is.False);
            Assert.That(after.Pixels.AsSpan().SequenceEqual(empty.Pixels), Is.True);
            Assert.That(clicks, Is.EqualTo(1));
        });
    }
}
