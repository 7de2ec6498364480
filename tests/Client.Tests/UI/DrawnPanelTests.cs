namespace Vela.Client.Tests.UI;

public class DrawnPanelTests
{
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

    [Test]
    public void APanelOfTheGameIsSeenAndClickedWhileItShows()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        SceneObject.DestroyScene();
        if (!GameWindow.IsOpen && !GameWindow.Open("Tests", 64, 64, hidden: true, out var problem))
            Assert.Fail(problem);
        Screen.Resize(1280, 720);
        AssetManager.Init();
        TestTables.Load<UiPanelData>("""[["ID","sResPath","Layer","HideNoDestroy"],["SamplePanel","SamplePanel",2,1]]""");
        var before = Classes.Exchange("SamplePanel", typeof(ProbePanel));
        var world = new SceneObject("World") { tag = "MainCamera" };
        world.Add<Camera>().clear = CameraClear.Color;
        UIManager.Init();
        var clicks = 0;
        ProbePanel.Tasks["SamplePanel.open"] = () =>
        {
            var panel = UIManager.GetPanelScript("SamplePanel")!;
            panel.BindButton(panel.Get<UICommonBind>()!.Get<Button>("Btn_Sort"), () => clicks++);
        };
        var empty = Picture();
        UIManager.CreatePanel("SamplePanel", true, false, null);
        var full = Picture();
        var sort = UIManager.GetPanelScript("SamplePanel")!.Get<UICommonBind>()!.Get<Button>("Btn_Sort")!;
        Click(sort);
        UIManager.HidePanel("SamplePanel");
        var after = Picture();
        Click(sort);
        File.WriteAllBytes(Path.Combine(Directory.CreateDirectory("gallery").FullName, "panel.png"), full.ToPng());
        Assert.Multiple(() =>
        {
            Assert.That(full.Pixels.AsSpan().SequenceEqual(empty.Pixels), Is.False);
            Assert.That(after.Pixels.AsSpan().SequenceEqual(empty.Pixels), Is.True);
            Assert.That(clicks, Is.EqualTo(1));
        });
        EngineObject.DestroyNow(UIManager.uiCamera!.transform.root.sceneObject);
        EngineObject.DestroyNow(world);
        Classes.Exchange("SamplePanel", before);
        TemplateManager.UnInit();
    }
}
