/*
 * Checks how SubUIManager opens, swaps, hides and closes parts inside a host window, on a stage
 * that serves TabPart under two part names. Start opens the host and keeps its transform, and the
 * Open helper asks for parts below that node. TabPart writes its callbacks to the shared static
 * list Seen, while Parts reads the objects back from the scene. The tests compare Seen for the
 * order of callbacks and Parts for what still exists and is active. Seen outlives a test, so it
 * has to be cleared before the next one.
 */
namespace Vela.Client.Tests.UI;

/// <summary>A part with a layout of its own that notes what happens to it.</summary>
public class TabPart : SubPanelLogic
{
    /// <summary>
    /// Static because the tests never construct a TabPart themselves. Entries begin with the
    /// object's name, which tells the instances apart.
    /// </summary>
    public static readonly List<string> Seen = [];

    public override void OnInit() => Seen.Add($"{name} init");
    public override void OnOpen(Args? args) => Seen.Add($"{name} open {args?[0]}");
    public override void OnRefresh(Args? args) => Seen.Add($"{name} refresh {args?[0]}");

    public override void OnHide()
    {
        base.OnHide();
        Seen.Add($"{name} hide");
    }

    public override void OnClose()
    {
        base.OnClose();
        Seen.Add($"{name} close");
        // The name is the part name followed by the custom id, so only a LeftTab opened with the
        // id "broken" throws, and it does so after its note was written.
        if (name == "LeftTabbroken")
            throw new InvalidOperationException("cannot close");
    }
}

public class PartTests
{
    PanelStage _stage = null!;
    Transform _node = null!;

    [SetUp]
    public void Start()
    {
        _stage = new();
        TabPart.Seen.Clear();
        _stage.Use("LeftTab", typeof(TabPart));
        _stage.Use("RightTab", typeof(TabPart));
        PanelStage.Open("KeptWindow");
        _node = UIManager.GetPanelScript("KeptWindow")!.transform;
    }

    [TearDown]
    public void End() => _stage.Dispose();

    /// <summary>
    /// The argument travels in an array of one, which TabPart reads back as args[0]. With the id
    /// "a" the object is called LeftTaba, without one just LeftTab.
    /// </summary>
    void Open(string part, object arg, string id = "") => SubUIManager.OpenSubUI("KeptWindow", part, _node, null, id, [arg]);

    /// <summary>
    /// Looks at direct children only, in sibling order. A hidden part is still listed as "off", so
    /// a missing entry means that the object is no longer below the node.
    /// </summary>
    string[] Parts => [.. Enumerable.Range(0, _node.childCount).Select(i => _node.GetChild(i).sceneObject).Where(static o => o.Get<TabPart>() is not null)
        .Select(static o => $"{o.name} {(o.activeSelf ? "on" : "off")}")];

    [Test]
    public void OfAGroupOnePartShows()
    {
        Open("LeftTab", 1);
        Open("RightTab", 2);
        Assert.That(Parts, Is.EqualTo(new[] { "LeftTab off", "RightTab on" }));
        Open("LeftTab", 3);
        // The part is showing already, so this gives a refresh instead of a hide and another open.
        // Init comes once for each object, however often it is opened.
        Open("LeftTab", 4);
        Assert.That(TabPart.Seen, Is.EqualTo(new[]
        {
            "LeftTab init", "LeftTab open 1", "RightTab init", "RightTab open 2", "LeftTab hide", "RightTab hide", "LeftTab open 3", "LeftTab refresh 4",
        }));
        PanelStage.Hide("KeptWindow");
        Assert.That(Parts, Is.Empty, "they go with their host");
        Assert.That(SubUIManager.GetSubUI("KeptWindow", "LeftTab"), Is.Null);
    }

    [Test]
    public void APartOpenedAgainWhileItsOldLoadRunsIsThereOnce()
    {
        // Loads now wait for Deliver, so the host can go and come back while the first one is
        // under way.
        _stage.IsSlow = true;
        Open("LeftTab", 1);
        Open("LeftTab", "dropped");
        PanelStage.Hide("KeptWindow");
        PanelStage.Open("KeptWindow");
        Open("LeftTab", 2);
        // A null entry stands for a part that was asked for but has no script yet.
        Assert.That(SubUIManager.GetAllSubUIs("LeftTab"), Is.EqualTo(new object?[] { null }), "it is coming");
        _stage.Deliver();
        PanelStage.Frame();
        Assert.That(Parts, Is.EqualTo(new[] { "LeftTab on" }));
        Assert.That(TabPart.Seen, Is.EqualTo(new[] { "LeftTab init", "LeftTab open 2" }));
        // An unwanted copy would not show up in Parts if it lay outside the host, hence the search
        // among the roots.
        Assert.That(SceneObject.Roots.Any(static o => o.name == "LeftTab"), Is.False, "the other copy is gone");
    }

    [Test]
    public void APartThatWentWithItsNodeIsLoadedAgain()
    {
        Open("LeftTab", 1);
        // Destroys the object without telling the manager, so the next open must load a new one
        // rather than refresh a dead one.
        EngineObject.DestroyNow(SubUIManager.GetSubUI("KeptWindow", "LeftTab")!.sceneObject);
        Open("LeftTab", 2);
        Assert.That(Parts, Is.EqualTo(new[] { "LeftTab on" }));
    }

    [Test]
    public void APartThatFailsToCloseHoldsNobodyBack()
    {
        Open("LeftTab", 1, "broken");
        Open("LeftTab", 2);
        PanelStage.Hide("KeptWindow");
        // Despite the exception from the first part, the second must go too, the host must be
        // hidden and the stage must be free.
        Assert.That((Parts.Length, PanelStage.Shows("KeptWindow"), _stage.IsFree), Is.EqualTo((0, false, true)));
    }

    [Test]
    public void SeveralOfOneClassAreToldApart()
    {
        Open("LeftTab", 1, "a");
        // Hands over an existing object instead of loading one. It is renamed from "row" to
        // LeftTabb, as the notes below show.
        SubUIManager.OpenSubUI("KeptWindow", "LeftTab", _node, orgGo: new SceneObject("row", ui: true), customID: "b", args: [2]);
        SubUIManager.HideSubUI("KeptWindow", "LeftTab", "a");
        SubUIManager.CloseSubUI("KeptWindow", "LeftTab", "a"); // a hidden one stays
        SubUIManager.CloseSubUI("KeptWindow", "LeftTab", "b");
        PanelStage.Frame();
        Assert.That(Parts, Is.EqualTo(new[] { "LeftTaba off" }));
        Assert.That(TabPart.Seen, Is.EqualTo(new[] { "LeftTaba init", "LeftTaba open 1", "LeftTabb init", "LeftTabb open 2", "LeftTaba hide", "LeftTabb close" }));
    }

    [Test]
    public void AnOpenerIsThereWhileItsPopupHasEntries()
    {
        var opener = new SceneObject("opener", ui: true);
        opener.transform.SetParent(_node);
        var (button, place) = (opener.Add<Button>(), opener.Add<LayoutElement>());
        var entry = new SceneObject("entry", ui: true);
        entry.transform.SetParent(new SceneObject("popup", ui: true).transform);
        // The entries hang below a separate popup, not below the opener, so the opener has to be
        // told where to look.
        opener.Add<SubUIPopupBtn>().subTrans = entry.transform.parent;
        PanelStage.Frame();
        Assert.That((button.interactable, place.ignoreLayout), Is.EqualTo((true, false)));
        entry.SetActive(false);
        PanelStage.Frame();
        // With no active entry the opener can't be pressed and takes no room in its layout.
        Assert.That((button.interactable, place.ignoreLayout), Is.EqualTo((false, true)));
        // The popup is a root of its own and would not go with the host node.
        EngineObject.DestroyNow(entry.transform.parent!.sceneObject);
    }
}
