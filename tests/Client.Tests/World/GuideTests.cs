namespace Vela.Client.Tests.World;

/// <summary>Steps of guides between the client and the sample server.</summary>
public class GuideTests : InWorldTests
{
    const int Guide = 21001;

    [SetUp]
    public void Wait() => _game.RunUntil(() => !CheckPosManager.IsLoadingShown);

    [TearDown]
    public void LetGo() => Push(InputKind.KeyUp);

    void Push(InputKind kind)
    {
        InputEvents.Add(new(kind, Code: (long)Key.W));
        _game.Run(.1);
    }

    [Test]
    public void OnlyThePresentStepOfAGuideRuns()
    {
        foreach (var step in (int[])[1, 2, 3, 2, 0])
        {
            Do($"guide {Guide} {step}", .3);
            Assert.That(Role.doingGuides.mList, Is.EqualTo(step > 0 ? [$"{Guide}_{step}"] : Array.Empty<string>()));
        }
        Assert.That((UIManager.BPanelRunning<GuidePanel>(), Joystick.Find("stick")!.sceneObject.activeSelf), Is.EqualTo((false, true)));
    }

    /// <summary>The buttons that it frames are covered then.</summary>
    [Test]
    public void AForcedStepWaitsUntilATalkIsOver()
    {
        Do($"guide {Guide} 1", .3);
        Do($"guide {Guide} 2", 0);
        _game.RunUntil(static () => !GuidePanel.Allows(null));
        UIManager.CreatePanel<NpcDialogPanel>(true, [600103]);
        _game.RunUntil(static () => PlayerMainPanel.IsTalking && GuidePanel.Allows(null));
        var guide = UIManager.GetPanelScript<GuidePanel>()!.sceneObject.Get<CanvasGroup>()!;
        Assert.That((guide.alpha, guide.blocksHits), Is.EqualTo((0f, false)));
        UIManager.HidePanel(nameof(NpcDialogPanel));
        _game.RunUntil(static () => !GuidePanel.Allows(null));
        Assert.That((guide.alpha, guide.blocksHits), Is.EqualTo((1f, true)));
        Do($"guide {Guide} 0", 0);
    }

    [Test]
    public void NobodyIsCalledAwayFromAFight()
    {
        Do($"guide {Guide} 1", .3);
        Do($"guide {Guide} 5", 0);
        _game.RunUntil(static () => !GuidePanel.Allows(null));
        ServerRole.Object.SetPropInt("FightState", 1);
        _game.RunUntil(static () => GuidePanel.Allows(null) && Joystick.Find("stick")!.sceneObject.activeSelf);
        ServerRole.Object.SetPropInt("FightState", 0);
        _game.RunUntil(static () => !GuidePanel.Allows(null) && !Joystick.Find("stick")!.sceneObject.activeSelf);
        Do($"guide {Guide} 0", 0);

        Do($"guide {Guide} 1", .3);
        Do($"guide {Guide} 5", 0);
        const int framesToFind = 4; // until then nothing of it is to be seen
        var (wasInFight, seen) = (false, 0f);
        for (var i = 0; i < 40; i++)
        {
            ServerRole.Object.SetPropInt("FightState", 1); // the server ends it each second, as nobody bites
            _game.Run(.05);
            if (i > framesToFind && wasInFight && Role.IsInFight && UIManager.GetPanelScript<GuidePanel>()?.sceneObject.Get<CanvasGroup>() is { } shown)
                seen = Math.Max(seen, shown.alpha);
            wasInFight = Role.IsInFight;
        }
        Assert.That(seen, Is.Zero, "it doesn't fade in there either");
        Do($"guide {Guide} 0", 0);
    }

    [Test]
    public void AWarningComesAfterThePictureOfAGuide()
    {
        const int aiming = 21003;
        static bool IsWarned() => UIManager.GetPanelScript<SystemText>()!.uiComBind!.Get<SceneObject>("ArtFontTipRoot2")!.activeSelf;
        SystemText.ShowArtTip("It leaps", ArtTipType.OPAction);
        _game.RunUntil(IsWarned);
        Do($"guide {aiming} 1", 0);
        _game.RunUntil(static () => GuidePanel.HasPicture);
        Assert.That(IsWarned, Is.False);
        _game.Run(1.5);
        Assert.That(IsWarned, Is.False, "it waits");
        Do($"guide {aiming} 0", 0);
        _game.RunUntil(IsWarned);
    }

    [Test]
    public void EachGuideHasItsOwnDelayAndReportsAStepOnce()
    {
        var reports = new List<int>();
        GuideStepContainer Start(int guide) =>
            new(new() { GuideID = guide, Index = 1, Type = GuideType.UseStick, PanelScript = "PlayerMainPanel", CallbackArgs = "40", Delay = 1 }, () => reports.Add(guide));
        var (first, second) = (Start(7), Start(8));
        Push(InputKind.KeyDown);
        first.OnRemove();
        _game.Run(3);
        second.OnRemove();
        Assert.That(reports, Is.EqualTo(new[] { 8 }));
    }

    /// <summary>The server may have missed it: whoever holds the stick on is heard again, and so is another turn of the camera.</summary>
    [TestCase(GuideType.UseStick)]
    [TestCase(GuideType.RotateCamera)]
    [TestCase(GuideType.ScaleCamera)]
    public void WhatIsDoneWithoutAPressIsToldAgain(GuideType type)
    {
        var (reports, view) = (0, Instance.Get<FirstPersonCameraControl>()!);
        var step = new GuideStepContainer(new() { GuideID = 7, Index = 1, Type = type, CallbackArgs = "2", DelaySubmit = 1 }, () => reports++);
        _game.Run(.5);
        for (var time = 1; time <= 2; time++)
        {
            if (type == GuideType.UseStick)
                Push(InputKind.KeyDown);
            else if (type == GuideType.RotateCamera)
                view.Rotation += 40;
            else
                view.Distance -= 3;
            _game.Run(time * 1.6);
            Assert.That(reports, Is.EqualTo(time));
        }
        step.OnRemove();
    }
}
