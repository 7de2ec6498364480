/*
 * Checks how UIManager opens, orders, holds back, hides and brings back panels, and that nothing
 * keeps the world dark or the joystick off afterwards. Each test has its own PanelStage, whose
 * table rows give every panel its layer and flags and whose ProbePanel classes write each hook to
 * Seen. Open and Hide also run a frame, while direct calls to UIManager do not, which matters
 * where several requests must meet in one frame. With IsSlow on, layouts wait for Deliver, so a
 * test can act between the request and the arrival.
 */
namespace Vela.Client.Tests.UI;

using static PanelStage;

public class PanelTests
{
    PanelStage _stage = null!;

    [SetUp]
    public void Start() => _stage = new();

    [TearDown]
    public void End() => _stage.Dispose();

    [Test]
    public void APageComesBackWhenTheOneOverItCloses()
    {
        Open("FirstPage", "tab 3");
        Open("SecondPage");
        Assert.That(InSight(), Is.EqualTo(new[] { "BackgroundPanel", "SecondPage" }), "the pages and the main panel give way");
        Hide("SecondPage");
        Assert.That(InSight(), Is.EqualTo(new[] { "BackgroundPanel", "FirstPage" }));
        Hide("FirstPage");
        // The first page closes only after the second has opened. It isn't kept, so on its return
        // it starts anew, with the parameters it had before.
        Assert.That(ProbePanel.Seen, Is.EqualTo(new[]
        {
            "FirstPage.init", "FirstPage.open tab 3", "SecondPage.init", "SecondPage.open", "FirstPage.close",
            "SecondPage.close", "FirstPage.init", "FirstPage.open tab 3", "FirstPage.close",
        }));
        Assert.That(_stage.IsFree);
    }

    [Test]
    public void TopPanelsLieInTheOrderOfOpeningBelowTheCurrencyBar()
    {
        Open("TopOne");
        Open("TopTwo");
        Open("TopThree");
        // Neighbours lie 4 apart from 8 upwards, and the currency bar takes the place after the
        // last panel: 8, 12, 16, then 20.
        Assert.That((Order("TopOne"), Order("TopTwo"), Order("TopThree"), Order("MoneyTitlePanel")), Is.EqualTo((8, 12, 16, 20)));
        Open("TopOne");
        Hide("TopTwo");
        // A panel opened again moves to the top, and the gap of the hidden one closes: three
        // panels are left, at 8, 12 and 16.
        Assert.That((Order("TopThree"), Order("TopOne"), Order("MoneyTitlePanel")), Is.EqualTo((8, 12, 16)));
        UIManager.HidePanel("MoneyTitlePanel");
        Hide("TopOne");
        Open("TopOne");
        Assert.That((Order("TopThree"), Order("TopOne"), Order("MoneyTitlePanel")), Is.EqualTo((8, 12, 16)), "the bar comes back above them");
        UIManager.HideAllTop();
        Assert.That(_stage.IsFree);
    }

    [Test]
    public void TheCurrencyBarComesEvenAfterThePanelThatWantsIt()
    {
        // Everything goes first, so that the main panel and the bar have to load again.
        UIManager.ClearAllPanel();
        _stage.IsSlow = true;
        UIManager.CreatePanel<PlayerMainPanel>();
        _stage.Deliver(); // the main panel, which then asks for the bar
        UIManager.CreatePanel("TopOne", true, false, null);
        // Deliver empties its list before it calls back, so what is asked for during a delivery
        // waits for the next one. The bar is therefore still on its way here.
        Assert.That(Shows("MoneyTitlePanel"), Is.False);
        _stage.Deliver();
        Assert.That((Shows("TopOne"), Shows("MoneyTitlePanel")), Is.EqualTo((true, true)));
        Hide("TopOne");
        Assert.That(Shows("MoneyTitlePanel"), Is.False);
    }

    [Test]
    public void TheWorldStaysDarkUntilTheLastPanelOverItGoes()
    {
        Open("TaskDialoguePanel");
        Open("SystemPrompt");
        // A hold on the camera belongs to a name, and the panel of that name need not be open. The
        // talk and this name hold it now; the system prompt doesn't.
        UIManager.HideMainCamera("FirstPage", true);
        Hide("TaskDialoguePanel");
        Assert.That(_stage.World.CameraRender, Is.False);
        UIManager.HideMainCamera("FirstPage", false);
        Assert.That(_stage.World.CameraRender);
        Assert.That(UIManager.GetJoyStickState(), "a system panel leaves the joystick alone");
    }

    [TestCase("TaskDialoguePanel", "SystemPrompt")]
    [TestCase("CGPanel", "CGShowPanel")]
    public void AllButAFewWaitForTheEndOfATalkOrAFilm(string first, string over)
    {
        // The first panel makes others wait, the second is one of the few that may open over it.
        // TopOne is only put off: it opens by itself when the first one hides.
        Open(first);
        Open(over);
        Open("TopOne");
        Assert.That((Shows(over), Shows("TopOne")), Is.EqualTo((true, false)));
        Hide(first);
        Assert.That(Shows("TopOne"));
    }

    [Test]
    public void AKeptPanelOpensAgainWithoutLoading()
    {
        Open("KeptWindow", 1);
        // Opening a panel that already shows only refreshes it.
        Open("KeptWindow", 2);
        Hide("KeptWindow");
        Assert.That((UIManager.HasPanel("KeptWindow"), Shows("KeptWindow")), Is.EqualTo((true, false)));
        // Nothing is delivered from here on, so the third opening can only succeed with the object
        // that was kept.
        _stage.IsSlow = true;
        Open("KeptWindow", 3);
        UIManager.HidePanel("KeptWindow");
        // With all set, even a kept and hidden panel is destroyed. It is noted as cleared, without
        // a second hide.
        UIManager.HideAllPanel(all: true);
        Assert.That(ProbePanel.Seen, Is.EqualTo(new[]
        {
            "KeptWindow.init", "KeptWindow.open 1", "KeptWindow.refresh 2", "KeptWindow.hide", "KeptWindow.open 3", "KeptWindow.hide", "KeptWindow.clear",
        }));
        Assert.That(UIManager.HasPanel("KeptWindow"), Is.False);
    }

    /// <summary>What can go wrong between the click and the panel.</summary>
    static readonly TestCaseData[] Mishaps =
    [
        new TestCaseData("the layout is missing", (PanelStage stage) => stage.Deliver(missing: true)),
        new TestCaseData("the panel fails as it starts", (PanelStage stage) =>
        {
            // Both names are set, as the test runs each mishap for both panels.
            ProbePanel.Tasks["TaskDialoguePanel.init"] = ProbePanel.Tasks["SecondPage.init"] = static () => throw new InvalidOperationException("broken");
            stage.Deliver();
        }),
        new TestCaseData("all panels were hidden before it came", (PanelStage stage) =>
        {
            // The request is still open here, yet what it held must already be given back.
            UIManager.HideAllPanel(all: true);
            Assert.That(stage.IsFree, "at once, not when it comes");
            stage.Deliver();
        }),
        new TestCaseData("the world was left and entered before it came", (PanelStage stage) =>
        {
            UIManager.ClearAllPanel();
            // With IsSlow off, the request for the main panel delivers all that is held, the old
            // layout first. That one belongs to the world that was left, and must not open.
            stage.IsSlow = false;
            UIManager.CreatePanel<PlayerMainPanel>();
            stage.Deliver();
        }),
    ];

    [TestCaseSource(nameof(Mishaps))]
    public void APanelThatNeverOpensHoldsNothing(string mishap, Action<PanelStage> happens)
    {
        // One is a talk, which makes others wait; the other is a page, which keeps a place in the
        // navigation. Both go through the same stage, so anything the first leaves behind spoils
        // the second.
        foreach (var panel in new[] { "TaskDialoguePanel", "SecondPage" })
        {
            _stage.IsSlow = true;
            Open(panel);
            // The world goes dark with the request, before there is any layout. This is the hold
            // that each mishap must release.
            Assert.That(_stage.World.CameraRender, Is.False);
            happens(_stage);
            Frame();
            Frame();
            Assert.That(_stage.IsFree, $"{mishap}: {panel}");
        }
        _stage.IsSlow = false;
        Open("FirstPage");
        // A page that failed must not come back or block the navigation either.
        Assert.That(InSight(), Is.EqualTo(new[] { "BackgroundPanel", "FirstPage" }), "others open as ever");
    }

    [Test]
    public void AKeptPanelThatOpensAgainLiesInFrontOfItsLayer()
    {
        foreach (var name in new[] { "KeptWindow", "FirstPage" })
        {
            PanelStage.Open(name);
            UIManager.GetPanelScript(name)!.sceneObject.Add<UIBackground>(); // takes all taps
            // Only hidden, so it keeps its older place among the objects. When it shows again it
            // has to be moved in front of the page.
            if (name == "KeptWindow")
                PanelStage.Hide(name);
        }
        Assert.That(InFront(), Is.EqualTo("FirstPage"));
        PanelStage.Open("KeptWindow");
        Assert.That(InFront(), Is.EqualTo("KeptWindow"));

        // The name of the panel hit first in the middle of the screen. The hit lands on a child
        // that the background puts into the panel, hence the parent.
        static string InFront()
        {
            var hits = new List<PointerHit>();
            UIEvents.Raycast(new Vector2(Screen.width, Screen.height) / 2, hits);
            return hits[0].SceneObject.transform.parent!.name;
        }
    }

    /// <summary>A talk clears the way to the world, or a guide to its target.</summary>
    [TestCase("TaskDialoguePanel")]
    [TestCase("GuidePanel")]
    public void NoPageComesBackAfterWhatHasClearedTheWay(string cleared)
    {
        Open("FirstPage");
        Open("SecondPage");
        // Matched by DelGuidePanel at the end.
        UIManager.AddGuidePanel();
        Open(cleared);
        if (cleared == "GuidePanel")
            UIManager.HidePanelByGuide();
        else
            UIManager.HidePages();
        Frame();
        // Hiding a panel is what brings a page back, so it is opened and hidden once more to show
        // that no page is remembered.
        Open(cleared);
        Hide(cleared);
        UIManager.DelGuidePanel();
        Assert.That(_stage.IsFree);
    }

    [Test]
    public void APanelThatIsOnlyLoadedHoldsNothing()
    {
        // The second round asks for a panel that is already loaded, which must not show it or hold
        // anything either.
        for (var i = 0; i < 2; i++)
        {
            UIManager.CreatePanel("TaskDialoguePanel", false, false, null);
            Frame();
            Assert.That((UIManager.HasPanel("TaskDialoguePanel"), _stage.IsFree), Is.EqualTo((true, true)));
        }
        // A talk that is loaded but not shown must not make others wait.
        Open("KeptWindow");
        Assert.That(Shows("KeptWindow"));
    }

    [Test]
    public void AFailedPageBringsTheOneBeforeItBack()
    {
        Open("FirstPage");
        _stage.IsSlow = true;
        Open("SecondPage");
        _stage.Deliver(missing: true);
        // Switched off before the frame, so that the first page arrives at once if it has to be
        // loaded again.
        _stage.IsSlow = false;
        Frame();
        Assert.That(InSight(), Is.EqualTo(new[] { "BackgroundPanel", "FirstPage" }));
    }

    [Test]
    public void APanelThatFailsToOpenCanStillBeClosed()
    {
        // Here the panel fails in its open hook, after it has started. Unlike one that fails in
        // init, it stays in sight and has to be closed the usual way.
        ProbePanel.Tasks["FirstPage.open"] = static () => throw new InvalidOperationException("broken");
        Open("FirstPage");
        Assert.That(InSight(), Is.EqualTo(new[] { "BackgroundPanel", "FirstPage" }));
        Hide("FirstPage");
        Assert.That(_stage.IsFree);
    }

    [Test]
    public void OthersWaitForADialogueAndAreOpenedInTheirOrder()
    {
        UIManager.AddGuidePanel();
        Open("TaskDialoguePanel");
        Open("GuidePanel");
        Open("KeptWindow");
        Open("SystemPrompt");
        // The guide and the window wait for the talk, while the system prompt doesn't.
        Assert.That(ProbePanel.Seen.Where(static s => s.EndsWith("open")), Is.EqualTo(new[] { "TaskDialoguePanel.open", "SystemPrompt.open" }));
        Hide("TaskDialoguePanel");
        // The end of the talk opens the guide first, as it was asked for first, and the guide then
        // holds the window back in its turn.
        Assert.That((Shows("GuidePanel"), Shows("KeptWindow")), Is.EqualTo((true, false)), "the guide lets it wait again");
        Hide("GuidePanel");
        Assert.That(Shows("KeptWindow"));
        UIManager.DelGuidePanel();
    }

    [Test]
    public void WhatWaitsForAGuideDoesNotOpenWhileAllPanelsGo()
    {
        UIManager.AddGuidePanel();
        Open("KeptWindow");
        Hide("KeptWindow"); // loaded, it would open at once
        Open("GuidePanel");
        Open("KeptWindow");
        // Hiding the guide would normally let the window open. It must be dropped from the queue
        // instead, or it would show after all panels were put away.
        UIManager.HideAllPanel(all: true);
        UIManager.DelGuidePanel();
        Assert.That((Shows("KeptWindow"), _stage.IsFree), Is.EqualTo((false, true)));
    }

    [Test]
    public void WhatIsPutAwayBeforeItComesStaysAway()
    {
        _stage.IsSlow = true;
        Open("FirstPage");
        Hide("FirstPage");
        Assert.That(_stage.IsFree, "at once");
        _stage.Deliver();
        Frame();
        Assert.That((Shows("FirstPage"), _stage.IsFree), Is.EqualTo((false, true)));

        // Opened, put away and opened again while one layout is on its way: the panel starts once
        // and opens once, with the later parameters.
        Open("KeptWindow", 1);
        UIManager.HidePanel("KeptWindow");
        Open("KeptWindow", 2);
        _stage.Deliver();
        Assert.That(ProbePanel.Seen, Is.EqualTo(new[] { "KeptWindow.init", "KeptWindow.open 2" }), "it may be wanted again before the first one is there");
    }

    [Test]
    public void APageLeftForAnotherBeforeItCameWaitsBehindIt()
    {
        _stage.IsSlow = true;
        Open("FirstPage");
        Open("SecondPage");
        // Both layouts arrive together, but the first page was already left, so it must not show
        // over or under the second.
        _stage.Deliver();
        Frame();
        Assert.That(InSight(), Is.EqualTo(new[] { "BackgroundPanel", "SecondPage" }));
        Hide("SecondPage");
        // The page may have to ask for its layout again. If nothing is held, this does nothing.
        _stage.Deliver();
        Frame();
        Assert.That(InSight(), Is.EqualTo(new[] { "BackgroundPanel", "FirstPage" }));
    }

    [TestCase(false)]
    [TestCase(true)]
    public void APageThatClosesAndOpensAtOnceStays(bool isSlow)
    {
        Open("FirstPage", 1);
        _stage.IsSlow = isSlow;
        // Hidden without a frame, so that closing and opening fall together. The page isn't kept,
        // so with slow layouts its new object is still missing when the old one goes.
        UIManager.HidePanel("FirstPage");
        Open("FirstPage", 2);
        _stage.Deliver();
        Frame();
        Assert.That(InSight(), Is.EqualTo(new[] { "BackgroundPanel", "FirstPage" }));
        _stage.IsSlow = false;
        Open("SecondPage");
        Hide("SecondPage");
        // The navigation must remember the 2 of the later opening, not the 1 of the page that was
        // closed.
        Assert.That(ProbePanel.Seen[^1], Is.EqualTo("FirstPage.open 2"), "it comes back as it was opened last");
        Hide("FirstPage");
        Assert.That(_stage.IsFree);
    }

    [Test]
    public void WhatWaitsBehindATalkCanBePutAway()
    {
        Open("TaskDialoguePanel");
        Open("KeptWindow");
        Open("TopOne");
        // Hiding a panel that only waits takes it out of the queue and leaves the others there, so
        // TopOne still opens.
        Hide("KeptWindow");
        Hide("TaskDialoguePanel");
        Assert.That((Shows("KeptWindow"), Shows("TopOne")), Is.EqualTo((false, true)));
    }

    /// <summary>Whoever falls while a page loads sees the way back, not the page.</summary>
    [Test]
    public void WhatIsStillComingGoesWithAllThatShows()
    {
        _stage.IsSlow = true;
        Open("FirstPage");
        // Even without all, the hide reaches a request that has no object yet, and frees the world
        // at once or when the layout comes.
        UIManager.HideAllPanel(all: false);
        _stage.Deliver();
        Frame();
        Assert.That((Shows("FirstPage"), _stage.IsFree), Is.EqualTo((false, true)));
    }

    /// <summary>It has nothing to show, as a talk that nobody has written.</summary>
    public class SilentPanel : PanelLogic
    {
        /// <summary>
        /// Replaces the whole opening and not just its hook, so the panel is asked to hide before
        /// it has shown.
        /// </summary>
        public override void Open(Args? showParams) => HideSelf();
    }

    [Test]
    public void APanelWithNothingToShowHoldsNothing()
    {
        _stage.Use("TaskDialoguePanel", typeof(SilentPanel));
        Open("TaskDialoguePanel");
        Assert.That(_stage.IsFree);
        // A talk that stayed registered as open would keep this one waiting.
        Open("TopOne");
        Assert.That(Shows("TopOne"));
    }

    [Test]
    public void CallsWaitForTheirPanelAndRunOnce()
    {
        static void Broken(PanelLogic panel, Args? args) => throw new InvalidOperationException("broken");
        static void Greet(PanelLogic panel, Args? args) => ProbePanel.Seen.Add($"{panel.panelName} greeted {args![1]}");
        // Calls for a panel that isn't there are kept until it opens. The first one throws, and
        // those behind it must still run.
        UIManager.CallPanelFunc("KeptWindow", null, Broken, null);
        UIManager.CallPanelFunc("KeptWindow", "Ring", null, [1]);
        UIManager.CallPanelFunc("KeptWindow", "Ring", null, [2]);
        UIManager.CallPanelFunc("KeptWindow", null, Greet, [0, "Ann"]);
        // The same function is kept once, with its first arguments, so Ben is never greeted. The
        // two named rings above are both kept.
        UIManager.CallPanelFunc("KeptWindow", null, Greet, [0, "Ben"]);
        Open("KeptWindow");
        // The second opening only refreshes: the kept calls are used up and don't run again.
        Open("KeptWindow");
        // The panel shows, so this runs at once: the operation first, then the function.
        UIManager.CallPanelFunc("KeptWindow", "Ring", Greet, [3, "Cat"]);
        Assert.That(ProbePanel.Seen, Is.EqualTo(new[]
        {
            "KeptWindow.init", "KeptWindow.open", "KeptWindow.ring 1", "KeptWindow.ring 2", "KeptWindow greeted Ann", "KeptWindow.refresh",
            "KeptWindow.ring 3", "KeptWindow greeted Cat",
        }));
    }

    [Test]
    public void CutscenesHidePanelsUntilTheLastOneEnds()
    {
        Open("KeptWindow");
        // Started twice and ended once, so one cutscene still runs and the window stays out of
        // sight. The main panel is not hidden by it.
        UIManager.VisibleCG(true);
        UIManager.VisibleCG(true);
        UIManager.VisibleCG(false);
        Assert.That(InSight(), Is.EqualTo(new[] { "PlayerMainPanel" }));
        UIManager.VisibleCG(false);
        Assert.That(InSight(), Is.EqualTo(new[] { "KeptWindow", "PlayerMainPanel" }));
    }

    [Test]
    public void ContentThatIsMissingIsAnErrorLineOnce()
    {
        using var log = new LogLines();
        Open("Nowhere");
        // This one has a row in the table but no class, while the one before has no row at all.
        Open("Unwritten");
        Open("KeptWindow");
        var binds = UIManager.GetPanelGameObject("KeptWindow")!.Add<UICommonBind>();
        // The field is the panel object itself, so its name is known but holds no Text. That gives
        // another message than an unknown name.
        binds.AddField(binds.sceneObject);
        Assert.That(binds.Get<SceneObject>("KeptWindow"), Is.SameAs(binds.sceneObject));
        var page = new SceneObject("Page", ui: true);
        page.transform.SetParent(binds.transform);
        // Each miss happens twice, but the expected list holds its line once. The optional one
        // leaves no line at all.
        for (var i = 0; i < 2; i++)
        {
            Assert.That(page.GetOrAdd<UICommonBind>().Get<Text>("Level"), Is.Null);
            Assert.That(binds.Get<Text>("KeptWindow"), Is.Null);
            Assert.That(binds.Get<Button>("Btn_Close"), Is.Null);
            Assert.That(binds.Get<Button>("Btn_More", optional: true), Is.Null);
        }
        // Lines about requests are left out. The rest must match exactly, with the path from the
        // panel down to the part.
        Assert.That(log.Take().Where(static line => !line.Contains("the request")), Is.EqualTo(new[]
        {
            "[UI] Nowhere doesn't open: it has no row in the table UiPanel (tables/UiPanel.tsv of its feature)", "panel: Unwritten is missing it's panellogic.",
            "[UI] KeptWindow/Page has no Text \"Level\"", "[UI] KeptWindow has no Text \"KeptWindow\": that is a UIRect", "[UI] KeptWindow has no Button \"Btn_Close\"",
        }));
    }

    /// <summary>What a click beside a panel does, by its layout.</summary>
    [TestCase(true, false, false, 0)]
    [TestCase(true, true, true, 1)]
    [TestCase(false, false, true, 0)]
    public void AClickBesideAPanelClosesIt(bool closes, bool raisesEvent, bool stays, int events)
    {
        PanelStage.Open("KeptWindow");
        var panel = UIManager.GetPanelScript("KeptWindow")!.sceneObject;
        // Inactive while the background gets its settings, so that they are in place when it is
        // switched on.
        panel.SetActive(false);
        var background = panel.Add<UIBackground>();
        (background.isClickClose, background.useClickCloseEvent) = (closes, raisesEvent);
        var told = 0;
        background.onClickClose.Add(() => told++);
        panel.SetActive(true);
        // The background makes this child to catch clicks. It may have no button, hence the
        // question mark below, but it always takes the tap.
        var layer = panel.transform.GetChild(0);
        layer.Get<UIButton>()?.onClick.Raise();
        // When the event is used, it replaces the closing: the click is told once and the panel
        // stays. Whoever listens has to close it.
        Assert.That((PanelStage.Shows("KeptWindow"), told, layer.Get<UIImage>()!.isHitTarget), Is.EqualTo((stays, events, true)));
    }
}
