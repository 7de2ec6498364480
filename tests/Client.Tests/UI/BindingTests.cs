/*
 * Checks what the bind methods of SubPanelLogic attach to controls: clicks with a cool time, tabs,
 * filling bars and photos from the web, and besides them the OneRequest guard. Each test gets a
 * new PanelStage with a TimerManager and a Part called "part", under which children are looked up
 * by name or path. Cool times, tweens and downloads go on while the test plays PanelStage.Frame.
 * Callbacks write to _log, which Start clears because NUnit keeps one fixture object for all its
 * tests.
 */
using Vela.Engine.Tests;

namespace Vela.Client.Tests.UI;

public class BindingTests
{
    class Part : SubPanelLogic;

    readonly List<string> _log = [];
    PanelStage _stage = null!;
    Part _part = null!;

    [SetUp]
    public void Start()
    {
        _log.Clear();
        _stage = new();
        _stage.New("Timers").Add<TimerManager>();
        _part = New("part").Add<Part>();
    }

    [TearDown]
    public void End() => _stage.Dispose();

    /// <summary>
    /// Without a parent the object stands at the top and can't be found by name from the part.
    /// </summary>
    SceneObject New(string name, SceneObject? parent = null)
    {
        var o = _stage.New(name, ui: true);
        o.transform.SetParent(parent?.transform);
        return o;
    }

    Action Note(string text) => () => _log.Add(text);

    /// <summary>
    /// Raises the click only if the button takes one, so a click during the cool time is lost here
    /// as it is for a player.
    /// </summary>
    static void Click(Button button)
    {
        if (button.IsInteractable)
            button.onClick.Raise();
    }

    [Test]
    public void AButtonWithACoolTimeTakesTheNextClickLater()
    {
        var button = New("button", _part.sceneObject).Add<Button>();
        _part.BindButton(button, Note("old"));
        // This takes the place of "old", while the binding by name below is added to it. One click
        // therefore notes "click" and "also".
        _part.BindButton(button, Note("click"), coolTime: .5f);
        _part.BindButton("button", Note("also"));
        Click(button);
        (button.interactable, button.interactable) = (false, true); // as panels do with what the answer has changed
        // Setting interactable back to true must not end the cool time, so this click is lost.
        Click(button);
        Assert.That(_log, Is.EqualTo(new[] { "click", "also" }));
        PanelStage.Frame(.05f);
        PanelStage.Frame(.05f);
        Assert.That(button.transform.localScale.X, Is.GreaterThan(1));
        // With the two frames above this makes .6 seconds, just over the cool time of .5.
        for (var i = 0; i < 10; i++)
            PanelStage.Frame(.05f);
        Assert.That(button.transform.localScale, Is.EqualTo(Vector3.One));
        Click(button);
        Assert.That(_log, Has.Count.EqualTo(4));
    }

    [Test]
    public void TabsShareAPageAndMayRefuse()
    {
        // Two tabs use the shared page, so leaving the first for the second must not switch it
        // off.
        SceneObject shared = New("shared"), own = New("own");
        var mayOpen = false;
        ToggleTab[] tabs =
        [
            new() { btnTab = New("1").Add<Button>(), m_TabPanel = shared, m_ActiveObj = New("lit 1"), m_ToggleAction = Note("1") },
            new() { btnTab = New("2").Add<Button>(), m_TabPanel = shared, m_ActiveObj = New("lit 2"), m_ToggleAction = Note("2") },
            new() { btnTab = New("3").Add<Button>(), m_TabPanel = own, m_ToggleAction = Note("3"), m_ToggleEnableAction = () => mayOpen },
        ];
        string Shown() => string.Join(" ", new[] { shared, own, tabs[0].m_ActiveObj!, tabs[1].m_ActiveObj! }.Where(static o => o.activeSelf).Select(static o => o.name));
        // Returns an action for each tab that chooses it just as a click on its button does.
        var choices = _part.BindTab(tabs);
        choices[0]();
        Click(tabs[1].btnTab!);
        Assert.That((Shown(), UIManager.GetTabSelect("part")), Is.EqualTo(("shared lit 2", 1)));
        // The refused choice changes neither page nor lights and doesn't run its action; otherwise
        // the log would hold a second "3".
        choices[2]();
        Assert.That(Shown(), Is.EqualTo("shared lit 2"));
        mayOpen = true;
        choices[2]();
        Assert.That((Shown(), string.Join("", _log)), Is.EqualTo(("own", "123")));
    }

    [TestCase(0, 1, .9f)]
    [TestCase(2, 3, .1f)]
    public void ABarFillsSoManyRoundsAndThenItsValue(int rounds, int seconds, float end)
    {
        var (bar, label) = (New("bar").Add<Slider>(), New("label").Add<Text>());
        _part.TweenSlider(bar, .5f, end, rounds, label);
        var wraps = 0;
        var before = .5f;
        // Stops .2 seconds before the end, while the label must still be hidden. Two rounds take 3
        // seconds: .5 to 1, 0 to 1, then 0 to .1.
        for (var i = 0; i < seconds * 10 - 2; i++)
        {
            PanelStage.Frame(.1f);
            // A drop this large is a new round, not the bar's normal movement.
            if (bar.value < before - .2f)
                wraps++;
            before = bar.value;
        }
        Assert.That((wraps, label.sceneObject.activeSelf), Is.EqualTo((rounds, false)));
        for (var i = 0; i < 8; i++)
            PanelStage.Frame(.1f);
        Assert.That((bar.value, label.sceneObject.activeSelf), Is.EqualTo((end, true)));
    }

    [Test]
    public void MissingChildrenAreErrorLines()
    {
        New("plain", _part.sceneObject);
        using var log = new LogLines();
        _part.BindButton("lost", Note(""));
        _part.BindText("plain", "text");
        _part.BindSlider("deep/lost", 1);
        Assert.That(log.Take(), Is.EqualTo(new[]
        {
            "cannot find child lost in window part", "cannot find Text component for child plain", "cannot find child deep/lost in window part",
        }));
    }

    [Test]
    public void APhotoFromTheWebCanTouchNoOtherFile()
    {
        // The data folder outlasts a run, and old pictures would spoil the counts of requests and
        // files.
        var folder = Path.Combine(AppPaths.Data, "Pictures");
        if (Directory.Exists(folder))
            Directory.Delete(folder, recursive: true);
        File.WriteAllText(Path.Combine(AppPaths.Data, "precious.png"), "kept");
        var asked = 0;
        using var web = new LocalWeb((request, _, response) =>
        {
            asked++;
            // The first digit of the path is the picture's size, so a sprite's width tells which
            // address it came from. 9 answers with bytes that are no picture.
            var size = request.Url!.AbsolutePath[1] - '0';
            response.OutputStream.Write(size == 9 ? "no picture"u8.ToArray() : new Texture(size, size).ToPng());
        });
        Config.mDictUpdaterHttp["PhotoUrl"] = web.Address + "upload";
        UIImage first = New("first").Add<UIImage>(), second = New("second").Add<UIImage>(), third = New("third").Add<UIImage>();

        _part.BindPhoto(first, "Ann", web.Address + "1/..%2F..%2Fprecious.png");
        _part.BindPhoto(second, "Ben", web.Address + "2/precious.png");
        _part.BindPhoto(third, "Cat", web.Address + "9/precious.png");
        PanelStage.Frame();
        Assert.That((first.sprite?.area.Width, second.sprite?.area.Width, third.sprite), Is.EqualTo((1f, 2f, (Sprite?)null)), "one last name, two faces");
        // An image whose photo can't be read is hidden, and shown again once it gets one.
        Assert.That(third.sceneObject.activeSelf, Is.False);
        _part.BindPhoto(third, "Cat", web.Address + "2/precious.png");
        // The picture from address 2 is already here, so it is set without a frame or a fourth
        // request.
        Assert.That((third.sprite?.area.Width, third.sceneObject.activeSelf, asked), Is.EqualTo((2f, true, 3)), "known by now");

        _part.BindPhoto(first, "Ann", web.Address + "3/precious.png");
        PanelStage.Frame();
        Assert.That(Directory.GetFiles(folder), Has.Length.EqualTo(2), "her old one is gone");
        Assert.That(File.ReadAllText(Path.Combine(AppPaths.Data, "precious.png")), Is.EqualTo("kept"));

        Config.mDictUpdaterHttp["PhotoUrl"] = "https://photos.test/upload";
        _part.BindPhoto(first, "Dan", web.Address + "4/dan.png");
        PanelStage.Frame();
        // The four are 1, 2, 9 and 3. The host no longer matches PhotoUrl, so Dan's address isn't
        // asked.
        Assert.That(asked, Is.EqualTo(4), "nobody is led to another host");
    }

    [Test]
    public void EachThingIsAskedForOnceUntilItsAnswerComes()
    {
        var request = new OneRequest();
        Assert.That((request.Begin(1), request.Begin(2), request.Begin(1)), Is.EqualTo((true, true, false)));
        request.End(1);
        Assert.That((request.Begin(2), request.Begin(1)), Is.EqualTo((false, true)));
        // Without an argument it ends all that are waiting, here 1 and 2.
        request.End();
        Assert.That(request.IsWaiting, Is.False);
    }
}
