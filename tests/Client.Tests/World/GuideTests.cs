/*
 * Runs guides in the shared game world and looks at what the player sees and may do meanwhile.
 * Many tests send "guide", a number and a step, where step 0 ends the guide, then let the game run
 * until the panel reacts. GuidePanel.Allows(null) is their sign for a guide that holds the player:
 * it is false as long as one does. Others make a GuideStepContainer themselves and count its
 * reports, and these have to call OnRemove on it.
 */
namespace Vela.Client.Tests.World;

/// <summary>Steps of guides between the client and the sample server.</summary>
public class GuideTests : InWorldTests
{
    const int Guide = 21001, Aiming = 21003;

    [SetUp]
    public void Wait() => _game.RunUntil(() => !CheckPosManager.IsLoadingShown);

    /// <summary>
    /// Runs after failed tests, too, so a key that was held down doesn't reach into the next one.
    /// </summary>
    [TearDown]
    public void LetGo() => Push(InputKind.KeyUp);

    void Push(InputKind kind)
    {
        InputEvents.Add(new(kind, Code: (long)Key.W));
        // The event is only queued, so the game needs a moment to take it in.
        _game.Run(.1);
    }

    [Test]
    public void OnlyThePresentStepOfAGuideRuns()
    {
        // Goes forward, back from 3 to 2 and then to the end. Each step must replace the one
        // before it, so the list never holds two.
        foreach (var step in (int[])[1, 2, 3, 2, 0])
        {
            Do($"guide {Guide} {step}", .3);
            Assert.That(Role.doingGuides.mList, Is.EqualTo(step > 0 ? [$"{Guide}_{step}"] : Array.Empty<string>()));
        }
        // After the end the panel is closed and the stick is there again.
        Assert.That((UIManager.BPanelRunning<GuidePanel>(), Joystick.Find("stick")!.sceneObject.activeSelf), Is.EqualTo((false, true)));
    }

    [Test]
    public void AGuideIsSeenAgainWhenAnotherOneIsOver()
    {
        Do($"guide {Guide} 1", .3);
        Do($"guide {Guide} 2", 0);
        _game.RunUntil(static () => !GuidePanel.Allows(null));
        Do($"guide {Aiming} 1", 1);
        Do($"guide {Aiming} 0", .3);
        // The first guide isn't sent again: its step was only covered by the other one and has to
        // come back by itself.
        _game.RunUntil(static () => !GuidePanel.Allows(null), 5);
        Do($"guide {Guide} 0", .3);
        Assert.That(UIManager.BPanelRunning<GuidePanel>(), Is.False);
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
        // Both matter, since a panel that is unseen but still takes hits would block the talk.
        Assert.That((guide.alpha, guide.blocksHits), Is.EqualTo((0f, false)));
        UIManager.HidePanel(nameof(NpcDialogPanel));
        _game.RunUntil(static () => !GuidePanel.Allows(null));
        // It is the same group as before, so the panel was hidden during the talk and not made
        // anew.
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
        // In a fight the guide lets go and the stick comes back, though the step is still running.
        _game.RunUntil(static () => GuidePanel.Allows(null) && Joystick.Find("stick")!.sceneObject.activeSelf);
        Role.AutoMove(GameSceneManager.sceneID.ToString(), 0, 0, 40, 1, null, 0, CRoleObject.AutoMoveMode.FOOT);
        // Setting a target normally belongs to a guide that holds the player; in a fight it must
        // not stop the walk begun above.
        UIManager.GetPanelScript<GuidePanel>()!.SetForceGuideTarget(Main.btnBag!.sceneObject.rect, Guide, showClickTarget: true);
        Assert.That(Role.InAIMove, "whoever leaves it isn't held up by what he can't see");
        ServerRole.Object.SetPropInt("FightState", 0);
        // With the fight over the same step takes hold again and hides the stick.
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
            // Counts a round only if the fight was on at its start and at its end. In between the
            // server may have ended it, and then the panel may rightly be seen.
            if (i > framesToFind && wasInFight && Role.IsInFight && UIManager.GetPanelScript<GuidePanel>()?.sceneObject.Get<CanvasGroup>() is { } shown)
                seen = Math.Max(seen, shown.alpha);
            wasInFight = Role.IsInFight;
        }
        Assert.That(seen, Is.Zero, "it doesn't fade in there either");
        Do($"guide {Guide} 0", 0);
    }

    [Test]
    public void AKeyThatAGuidePointsAtIsBright()
    {
        static float Brightness() => Main.sceneObject.FindRecursively("FightKeys")!.Get<CanvasGroup>()!.alpha;
        Do("goto -10 -26"); // far from any fox
        // The keys have to be dim first, or the wait for full brightness below would prove
        // nothing.
        _game.RunUntil(static () => Brightness() < .5f, 30);
        Do($"guide {Aiming} 1", .3);
        Do($"guide {Aiming} 2", 0);
        _game.RunUntil(static () => Brightness() == 1, 5);
        Do($"guide {Aiming} 0", 0);
    }

    [Test]
    public void ANewLevelAndItsSkillAreToldBeforeAGuideTeachesThem([Values] bool besideAnother)
    {
        static bool IsTold() => SceneObject.Find("NewSkill") is { activeInHierarchy: true };
        _game.RunUntil(static () => UIManager.ScreenUse == ScreenUse.Nothing, 60);
        // Puts in a step of another guide under the key made of its number and index, as the order
        // must hold while that one runs, too.
        if (besideAnother)
            Role.doingGuides["7_1"] = new(new() { GuideID = 7, Index = 1, Type = GuideType.UseStick, PanelScript = UIManager.PlayerMainPanelName, Toggle1 = 1, CallbackArgs = "1000" }, static () => { });
        Do("level 3", 0);
        // Sent right after the new level, so both want the screen at the same time.
        Do($"guide {Aiming} 1", 0);
        _game.RunUntil(IsTold);
        Assert.That(GuidePanel.HasPicture, Is.False);
        _game.RunUntil(static () => GuidePanel.HasPicture, 20);
        // The picture may only come once the news of the skill is gone.
        Assert.That(IsTold, Is.False);
        Do($"guide {Aiming} 0", 0);
    }

    [Test]
    public void AWarningStandsBelowWhoeverSaysSomething()
    {
        static float Height(string name, int corner)
        {
            var corners = new Vector3[4];
            SceneObject.Find(name)!.rect!.GetWorldCorners(corners);
            return corners[corner].Y;
        }
        TaskTipPanel.ShowTaskTip(TemplateManager.GetTemplateData<DialogueData>()!.GetAll()[0].No);
        _game.RunUntil(static () => TaskTipPanel.IsSeen);
        SystemText.ShowArtTip("It leaps", ArtTipType.OPAction);
        _game.Run(.3);
        // The tip's corner 1 is on its upper edge and the note's corner 0 on its lower edge, so
        // the warning lies wholly beneath.
        Assert.That(Height("ArtFontTipRoot2", 1), Is.LessThan(Height("Note", 0)));
    }

    [Test]
    public void AWarningComesAfterThePictureOfAGuide()
    {
        static bool IsWarned() => UIManager.GetPanelScript<SystemText>()!.uiComBind!.Get<SceneObject>("ArtFontTipRoot2")!.activeSelf;
        SystemText.ShowArtTip("It leaps", ArtTipType.OPAction);
        _game.RunUntil(IsWarned);
        Do($"guide {Aiming} 1", 0);
        _game.RunUntil(static () => GuidePanel.HasPicture);
        Assert.That(IsWarned, Is.False);
        _game.Run(1.5);
        Assert.That(IsWarned, Is.False, "it waits");
        Do($"guide {Aiming} 0", 0);
        // The warning isn't asked for again: it was held back and returns when the guide is over.
        _game.RunUntil(IsWarned);
    }

    /// <summary>Otherwise no prize and no title would be seen until then.</summary>
    [Test]
    public void AForcedStepHoldsNobodyWhileItsPanelIsClosed()
    {
        // A forced step for a button on a panel that isn't open yet, put in by hand and therefore
        // taken out by hand at the end.
        var step = Role.doingGuides["7_1"] = new(new() { GuideID = 7, Index = 1, Force = 1, PanelScript = nameof(RoleInfoPanel), ComponentPath = "btn_Close" }, static () => { });
        _game.Run(.5);
        Assert.That(GuidePanel.HoldsPlayer, Is.False);
        UIManager.CreatePanel<RoleInfoPanel>();
        _game.RunUntil(static () => GuidePanel.HoldsPlayer && !GuidePanel.Allows(null));
        UIManager.HidePanel(nameof(RoleInfoPanel));
        // Closing the panel must free the player again, not only keep him free before it first
        // opens.
        _game.RunUntil(static () => !GuidePanel.HoldsPlayer && GuidePanel.Allows(null) && Joystick.Find("stick")!.sceneObject.activeSelf);
        Role.doingGuides.Remove("7_1");
        step.OnRemove();
    }

    [Test]
    public void EachGuideHasItsOwnDelayAndReportsAStepOnce()
    {
        var reports = new List<int>();
        // Both steps wait for the same thing with a delay of one second and differ only in their
        // number.
        GuideStepContainer Start(int guide) =>
            new(new() { GuideID = guide, Index = 1, Type = GuideType.UseStick, PanelScript = "PlayerMainPanel", CallbackArgs = "40", Delay = 1 }, () => reports.Add(guide));
        var (first, second) = (Start(7), Start(8));
        Push(InputKind.KeyDown);
        // Removed long before its delay is over, so it may not report, nor take the other's delay
        // along.
        first.OnRemove();
        // Three times the delay with the key still down, so a second report of the same step would
        // show up in the list.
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
            // The key isn't let go between the rounds, so the stick stays held, while the camera
            // is turned or moved once more each time.
            if (type == GuideType.UseStick)
                Push(InputKind.KeyDown);
            else if (type == GuideType.RotateCamera)
                view.Rotation += 40;
            else
                view.Distance -= 3;
            // Waits 1.6 and then 3.2 seconds. Each wait has to bring exactly one more report, so
            // the second may come later than the first but no third may follow.
            _game.Run(time * 1.6);
            Assert.That(reports, Is.EqualTo(time));
        }
        step.OnRemove();
    }
}
