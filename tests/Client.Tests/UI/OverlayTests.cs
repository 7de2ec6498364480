/*
 * Checks the loading overlay in its uses as a timed wait and as a question with two buttons, and
 * the separate full loading screen. A new PanelStage gives UILoadingPanel the layout of the game,
 * while other panels get empty ones. Time passes only in the frames a test runs, and with IsSlow
 * on a layout arrives only at Deliver. Shown reads the words on the overlay, and IsFree tells
 * whether anything still covers the world or stops the joystick.
 */
namespace Vela.Client.Tests.UI;

public class OverlayTests
{
    PanelStage _stage = null!;

    [SetUp]
    public void Start()
    {
        AssetManager.Init();
        _stage = new() { Real = ["UILoadingPanel"] };
        _stage.New("Timers").Add<TimerManager>();
    }

    [TearDown]
    public void End() => _stage.Dispose();

    static void Run(float seconds)
    {
        // A frame is a tenth of a second, so 1.5 seconds make 15 frames.
        for (var i = 0; i < seconds * 10; i++)
            PanelStage.Frame(.1f);
    }

    /// <summary>
    /// Empty when the panel is missing, hidden or not bound yet, so a test can compare one string
    /// for all of these.
    /// </summary>
    static string Shown
    {
        get
        {
            if (UIManager.GetPanelScript<UILoadingPanel>() is not { isShowing: true, uiComBind: { } names })
                return "";
            return string.Join(" ", names.sceneObject.All<Text>().Select(static t => t.text));
        }
    }

    [Test]
    public void TheOverlayCountsTheSecondsAndGoes()
    {
        UIManager.OpenUILoadingPanel("Waiting", 3);
        var seen = new List<string>();
        // Forty frames are 4 seconds, one more than the wait, so the end falls inside the loop.
        // Only changes are noted, read before each frame.
        for (var i = 0; i < 40; i++)
        {
            if (seen.LastOrDefault() != Shown)
                seen.Add(Shown);
            PanelStage.Frame(.1f);
        }
        Assert.That(seen, Is.EqualTo(new[] { "Waiting", "Waiting (1s)", "Waiting (2s)", "" }));
        // The panel is kept when it hides, so its text can still be read: the count did reach 3,
        // but in no frame that was seen.
        Assert.That((UIManager.GetPanelScript<UILoadingPanel>()!.uiComBind!.Get<Text>("Time")!.text, _stage.IsFree), Is.EqualTo(("(3s)", true)));
    }

    [Test]
    public void WhatItShowsAnewStaysItsOwnTime()
    {
        var answers = new List<string>();
        // The limit of 2 seconds must go with the first text: 4.5 seconds after it, the second
        // one, opened with 0, still shows.
        UIManager.OpenUILoadingPanel("First", 2);
        Run(1.5f);
        UIManager.OpenUILoadingPanel("Second", 0);
        Run(3);
        Assert.That(Shown, Is.EqualTo("Second"));
        // After 1.5 of 2 seconds the count stands on the retry button and nothing is answered. At
        // 2.5 the question has answered itself with "sure".
        UIManager.OpenUILoadingPanel("Lost", PromptType.Style.CANCEL_OK, _ => answers.Add("sure"), _ => answers.Add("cancel"), "", "", 2);
        Run(1.5f);
        Assert.That((Shown, answers.Count), Is.EqualTo(("Tip1 Lost Exit Retry(1s)", 0)));
        Run(1);
        Assert.That((Shown, string.Join(",", answers), _stage.IsFree), Is.EqualTo(("", "sure", true)));
    }

    /// <summary>The question of a lost connection has no other place, and comes whenever it likes.</summary>
    [Test]
    public void NoWaitChangesOrHidesAQuestion([Values] bool isSlow, [Values] bool waitsFirst)
    {
        _stage.IsSlow = isSlow;
        if (waitsFirst)
            UIManager.OpenUILoadingPanel("Waiting", 3);
        UIManager.OpenUILoadingPanel("Lost", PromptType.Style.CANCEL_OK, null, null, "", "", 0);
        // Neither a wait nor its end may touch the question, whether their layout is there or
        // still loading.
        UIManager.OpenUILoadingPanel("Waiting", 3);
        UIManager.HideUILoadingPanel(isUI: false);
        _stage.Deliver();
        // Four seconds outlast the 3 of both waits, so a timer left from either would show here.
        Run(4);
        Assert.That(Shown, Is.EqualTo("Tip1 Lost Exit Retry"));
        UIManager.GetPanelScript<UILoadingPanel>()!.uiComBind!.Get<Button>("sure")!.onClick.Raise();
        Assert.That((Shown, _stage.IsFree), Is.EqualTo(("", true)));
    }

    [Test]
    public void GivenUpWhileItLoadsItNeverShows()
    {
        _stage.IsSlow = true;
        UIManager.OpenUILoadingPanel("Waiting", 3);
        UIManager.HideUILoadingPanel(isUI: false);
        _stage.Deliver();
        PanelStage.Frame();
        Assert.That((Shown, _stage.IsFree), Is.EqualTo(("", true)));
    }

    [Test]
    public void AWaitThatEndsDuringAFilmDoesNotShowAfterIt()
    {
        // The film holds the overlay back. The hide must also drop the waiting request, or the end
        // of the film would open it.
        PanelStage.Open("CGPanel");
        UIManager.OpenUILoadingPanel("Waiting", 0);
        UIManager.HideUILoadingPanel(isUI: false);
        PanelStage.Hide("CGPanel");
        Assert.That((Shown, _stage.IsFree), Is.EqualTo(("", true)));
    }

    [Test]
    public void WithoutItsLayoutTheRoleCanStillWalk()
    {
        _stage.IsSlow = true;
        UIManager.OpenUILoadingPanel("Waiting", 3);
        // The request alone already stops the player, before any layout is there. A missing layout
        // must therefore give that back.
        Assert.That(_stage.IsFree, Is.False);
        _stage.Deliver(missing: true);
        Assert.That(_stage.IsFree);
        UIManager.OpenUILoadingPanel("Waiting again", 3);
        Assert.That(_stage.IsFree, "it can't come either");
    }

    [Test]
    public void ALoadingScreenThatComesLateDoesWhatWasAskedLast()
    {
        _stage.IsSlow = true;
        UIManager.ShowLoadingPanel(true);
        // Both requests come before the layout, so the panel has to follow the later one when it
        // arrives.
        UIManager.ShowLoadingPanel(false);
        _stage.Deliver();
        PanelStage.Frame();
        Assert.That((PanelStage.Shows("LoadingPanel"), _stage.IsFree), Is.EqualTo((false, true)));

        // Destroyed first, so that the preload has to ask for the layout again and the request to
        // show finds it still on its way.
        UIManager.DestroyPanel<LoadingPanel>();
        UIManager.PreloadLoadingPanel();
        UIManager.ShowLoadingPanel(true);
        _stage.Deliver();
        Assert.That(PanelStage.Shows("LoadingPanel"));
        UIManager.ShowLoadingPanel(false);
        Assert.That(_stage.IsFree);
    }
}
