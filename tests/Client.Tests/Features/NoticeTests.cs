/*
 * Tests when notices may come up by themselves: cards at the side, boxes, pages and large words,
 * which wait for talks, fights, hunts, pages and questions. Most tests wait for a quiet screen or
 * occupy it with Take, announce something through Notices or a panel's own method, and let the
 * game run in small steps. They then check whether the notice shows, waits, steps aside or comes
 * back. Table states the rule for each NoticeKind and kind of screen, and EachKindShowsWhereItMay
 * holds the client to it. A notice stays wanted as long as the condition passed with it is true,
 * so tests end theirs by turning a flag.
 */
namespace Vela.Client.Tests.Features;

/// <summary>What opens by itself, and what it waits for.</summary>
public class NoticeTests : InWorldTests
{
    /// <summary>Of cards at the side and of boxes: what is told in a box waits for the end of a hunt.</summary>
    const string Table = """
                 talk  fight hunt       page  question
        Asked    waits now   now        now   waits
        Got      waits waits now        now   waits
        Story    waits waits waits      waits waits
        ToUse    waits waits now        waits waits
        Happened waits waits card       waits waits
        ForSale  waits waits waits      waits waits
        """;

    /// <summary>
    /// Splits at runs of spaces, so the columns of Table may be padded freely. The first row has no
    /// name in front and is one entry shorter than the others.
    /// </summary>
    static string[][] Rows => [.. Table.Split('\n').Select(static line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries))];

    void Take(string screen)
    {
        // "fight" has no case here because a fight has to be kept up, which Comes does. An empty
        // name likewise changes nothing and just lets half a second pass.
        switch (screen)
        {
            case "talk":
                UIManager.CreatePanel<NpcDialogPanel>(true, [600103]);
                break;
            case "hunt":
                CRoleObject.ForceHangUp();
                break;
            case "page":
                UIManager.CreatePanel<RoleInfoPanel>();
                break;
            case "question":
                SystemPrompt.ShowMsgBox("", "Does the ferry leave?", PromptType.Style.CANCEL_OK);
                break;
        }
        _game.Run(.5);
    }

    /// <summary>
    /// Asks for the whole hierarchy, so the title also counts as absent when something above it is
    /// hidden.
    /// </summary>
    static bool HasTitle => Main.sceneObject.FindRecursively("mapicon")!.activeInHierarchy;

    void Travel(int scene)
    {
        // Puts other large words on the screen first, which the name of the place must wait for.
        // The check at the end confirms that they still show and the name does not.
        SystemText.LeaveStage(20);
        Do($"scene {scene}", 0);
        _game.RunUntil(() => GameSceneManager.sceneID == scene && Role is { IsRoleReady: true }, 15);
        _game.Run(1);
        Assert.That((SystemText.HasLargeWords, HasTitle), Is.EqualTo((true, false)));
    }

    [Test]
    public void TheNameOfAPlaceComesAfterOtherLargeWordsUnlessTheRoleHasGoneOn()
    {
        Travel(12);
        _game.RunUntil(static () => HasTitle);
        // The role leaves 13 for 228 before the name of 13 had its turn. After the large words
        // have gone, that name must not turn up late.
        Travel(13);
        Travel(228);
        _game.RunUntil(static () => !SystemText.HasLargeWords);
        _game.Run(1);
        Assert.That(HasTitle, Is.False);
    }

    /// <summary>
    /// The corners run from the lower left by the upper left to the upper right and lower right, so
    /// 0 gives the left and lower edges and 2 the right and upper ones.
    /// </summary>
    static Vector3[] Corners(SceneObject part)
    {
        var corners = new Vector3[4];
        part.rect!.GetWorldCorners(corners);
        return corners;
    }

    static SceneObject Part<T>(string name) where T : PanelLogic => UIManager.GetPanelScript<T>()!.sceneObject.FindRecursively(name)!;

    [TestCase(1280, 720)]
    [TestCase(1024, 768)]
    public void TheNameOfAPlaceLiesOnNoTask(int width, int height)
    {
        Screen.Resize(width, height);
        _game.Run(.5);
        var images = new List<UIImage>();
        SceneObject.FindAll(images);
        var buttons = images.FindAll(static image => image.sceneObject.name == "Go").ConvertAll(static image => Corners(image.sceneObject));
        var title = Corners(Part<PlayerMainPanel>("mapicon"));
        // The usual size is restored before anything is checked, so a failure does not leave the
        // odd size to later tests.
        Screen.Resize(1280, 720);
        // TrueForAll is also true of an empty list, so there must be buttons to compare. Each one
        // has to lie wholly below the title or wholly to the left of it.
        Assert.That(buttons, Is.Not.Empty);
        Assert.That(buttons.TrueForAll(button => button[1].Y < title[0].Y || button[2].X < title[0].X));
    }

    [TestCase(1280, 720)]
    [TestCase(1024, 768)]
    public void ACallBesideTheChatLiesOnNoButton(int width, int height)
    {
        Screen.Resize(width, height);
        UIManager.CreatePanel<ChatPanel>();
        _game.Run(1);
        SystemText.ShowSpeakerInfo("Ann: who joins the hunt for the Howler tonight?");
        _game.Run(.5);
        var (call, mail) = (Corners(Part<SystemText>("SpeakerBG")), Corners(Part<PlayerMainPanel>("PlayerMainPanel_1033_RedPoint")));
        Screen.Resize(1280, 720);
        // The right edge of the call must end before the left edge of the mail button.
        Assert.That(call[2].X, Is.LessThan(mail[0].X));
    }

    /// <summary>Whether it has come within a second.</summary>
    bool Comes(NoticeKind kind, bool isCard, string screen)
    {
        // A card reports through a callback that says whether it is seen, a box through one that
        // runs when it opens. Both are wanted until isOver is set.
        var (isSeen, isOver) = (false, false);
        if (isCard)
            Notices.ShowPart(kind, () => !isOver, seen => isSeen = seen, "Test");
        else
            Notices.Ask(kind, () => isSeen = true, () => !isOver, "Test");
        // Ten steps of a tenth make the second. The fight is renewed in each step, for a single
        // setting would end too early and let a waiting notice through.
        for (var i = 0; i < 10; i++)
        {
            if (screen is "fight" or "hunt")
                ServerRole.Object.SetPropInt("FightState", 1); // the server ends it each second, as nobody bites
            _game.Run(.1);
        }
        var hasCome = isSeen;
        // Ends and forgets the notice, as the same test tries twelve in a row on one screen and a
        // leftover would disturb the next.
        isOver = true;
        Notices.Forget("Test");
        _game.Run(.1);
        return hasCome;
    }

    [Test]
    public void EachKindShowsWhereItMay([Values("talk", "fight", "hunt", "page", "question")] string screen)
    {
        Take(screen);
        // The header row lacks the name in front, so the index is moved by one: "fight" is entry 1
        // of the header but entry 2 of every other row.
        var column = Array.IndexOf(Rows[0], screen) + 1;
        // Tries each kind as a card and as a box and turns the pair into the table's word. During
        // a hunt, Happened shows as a card but not as a box, which gives "card". The word "box" is
        // not in the table, so a box that comes without its card fails the test.
        var found = Rows.Skip(1).Select(row => Enum.Parse<NoticeKind>(row[0])).Select(kind => (Comes(kind, isCard: true, screen), Comes(kind, isCard: false, screen)) switch
        {
            (true, true) => "now",
            (true, false) => "card",
            (false, false) => "waits",
            _ => "box",
        });
        Assert.That(found, Is.EqualTo(Rows.Skip(1).Select(row => row[column])));
    }

    [Test]
    public void ANewerCardOfItsKindComesWithoutABlink()
    {
        var (seen, isOver) = (new List<bool>(), false);
        for (var i = 0; i < 2; i++)
        {
            Notices.ShowPart(NoticeKind.Happened, () => !isOver, seen.Add, "Test");
            _game.Run(1);
        }
        isOver = true;
        _game.Run(.1);
        // Two reports of true with no false between them: the second card took over while the
        // first was still up.
        Assert.That(seen, Is.EqualTo(new[] { true, true }));
    }

    [Test]
    public void WhatSomebodySaysTakesThePlaceOfACardWhichComesBackOnce()
    {
        var (seen, isHeard, isSaid, isOver) = (new List<bool>(), false, false, false);
        Notices.ShowPart(NoticeKind.ToUse, () => !isOver, seen.Add, "Test");
        _game.RunUntil(() => seen.Count > 0);
        Notices.ShowPart(NoticeKind.Story, () => !isSaid, heard => isHeard = heard, "Words");
        _game.RunUntil(() => isHeard);
        isSaid = true;
        _game.Run(1);
        isOver = true;
        _game.Run(.1);
        // The card is seen, gives way to the words, and is seen once more after they end; a
        // further entry would mean that it flickered.
        Assert.That(seen, Is.EqualTo(new[] { true, false, true }));
    }

    [TestCase("talk", true, Description = "in which the task was given")]
    [TestCase("page", false)]
    [TestCase("page", false, "talk", Description = "with the next one whom the role meets")]
    public void AWordAboutATaskComesSoonOrNotAtAll(string screen, bool comes, string then = "")
    {
        Take(screen);
        TaskTipPanel.ShowTaskTip(TemplateManager.GetTemplateData<DialogueData>()!.GetAll()[0].No);
        _game.Run(1);
        Take(then);
        _game.Run(10);
        // Hides both pages, whichever of them this case has opened, so that a word still waiting
        // would have its chance to show.
        UIManager.HidePanel(nameof(RoleInfoPanel));
        UIManager.HidePanel(nameof(NpcDialogPanel));
        _game.Run(2);
        Assert.That(TaskTipPanel.IsSeen, Is.EqualTo(comes));
    }

    [Test]
    public void AWordAboutATaskGoesOnceThatIsDone()
    {
        const int buySomething = 222023;
        _game.RunUntil(static () => UIManager.ScreenUse == ScreenUse.Nothing, 60);
        Do($"beside {buySomething}");
        _game.RunUntil(static () => TaskTipPanel.IsSeen);
        UIManager.CreatePanel<RoleInfoPanel>();
        // The open page holds the word back while the task is finished. When the page closes, the
        // word must have been dropped rather than come back.
        _game.Run(.5);
        Do($"finish {buySomething}");
        _game.Run(.5);
        UIManager.HidePanel(nameof(RoleInfoPanel));
        _game.Run(2);
        Assert.That(TaskTipPanel.IsSeen, Is.False);
    }

    [Test]
    public void APageWaitsForTheWordsOfANewLevelWhichComeOnce()
    {
        static bool IsCelebrated() => Part<SystemText>("LvUp").activeSelf;
        static bool HasPage() => UIManager.HasPanel<CommonShowPanel>();
        _game.RunUntil(static () => UIManager.ScreenUse == ScreenUse.Nothing, 60);
        SystemText.ShowLvUpEffect();
        CommonShowPanel.Show(new() { strName = "Wings", time = 2 });
        _game.Run(1);
        // The page was asked for right after the celebration and has to wait for it. Once the page
        // has come and gone, the celebration must not start again.
        Assert.That((IsCelebrated(), HasPage()), Is.EqualTo((true, false)));
        _game.RunUntil(HasPage, 5);
        _game.RunUntil(static () => !HasPage(), 10);
        _game.Run(.5);
        Assert.That(IsCelebrated, Is.False);
    }

    [Test]
    public void TheMorningsWindowComesBackAfterATalkThatBeginsByItself()
    {
        Notices.Show<OnLinePanel>(NoticeKind.Got);
        _game.RunUntil(static () => UIManager.HasPanel<OnLinePanel>());
        // Closes the window without the player's doing, so it still counts as unread and must
        // return within half a second.
        UIManager.HidePages(); // the talk clears the way
        _game.Run(.5);
        Assert.That(UIManager.HasPanel<OnLinePanel>());
    }

    [Test]
    public void ANewTitleWaitsUntilTheRoleIsOutOfItsVault()
    {
        const int honeyVault = 510;
        static bool HasTitle() => UIManager.GetPanelScript<GetTitlePanel>() is { isShowing: true, IsAside: false };
        Do("level 12");
        Do("dress");
        _game.RunUntil(static () => UIManager.ScreenUse == ScreenUse.Nothing, 60);
        MessageHandler.OnRequestStartInstanceZone((int)SingleCoppyType.BeautyCoppy, 1);
        // The title is given only once the role is inside and hunting, so that it falls into the
        // time in which it has to wait.
        _game.RunUntil(static () => GameSceneManager.sceneID == honeyVault && Role is { IsRoleReady: true, HangUp: true }, 30);
        Do("title 11003");
        // Looks every second instead of once at the end, so that a title which shows briefly and
        // goes is noticed too.
        for (var seconds = 0; seconds < 12; seconds++)
        {
            _game.Run(1);
            Assert.That(HasTitle, Is.False, $"after {seconds} seconds");
        }
        MessageHandler.OnRequestGiveUpInstanceZone();
        _game.RunUntil(HasTitle, 60);
        Assert.That(GameSceneManager.sceneID, Is.Not.EqualTo(honeyVault));
    }

    [Test]
    public void EachCardHasItsTimeBeforeTheNextOneShows()
    {
        static bool Shows<T>() where T : PanelLogic => UIManager.GetPanelScript<T>() is { isShowing: true, IsAside: false };
        _game.RunUntil(static () => UIManager.ScreenUse == ScreenUse.Nothing, 60);
        Do("title 11003");
        _game.RunUntil(Shows<GetTitlePanel>);
        ServerRole.Give("12010001", 1);
        _game.Run(3);
        // The item arrives while the title is up. Three seconds later the title must still have
        // the place, and the offer follows when its time is over.
        Assert.That((Shows<GetTitlePanel>(), Shows<FastUseItemPanel>()), Is.EqualTo((true, false)), "it is still being read");
        _game.RunUntil(Shows<FastUseItemPanel>, 15);
        // A second title now presses on the offer. If the offer has its full time, it puts the
        // piece on and the bag holds none; an offer cut short would leave the piece there.
        Do("title 11002");
        while (Shows<FastUseItemPanel>())
            _game.Run(.1);
        Assert.That(Role.GetItemCountByItemId("12010001"), Is.Zero, "it wears it");
    }

    void Announce(string panel, Action? ended = null)
    {
        switch (panel)
        {
            // Of these panels only this one is given the ended callback. For the others it is left
            // unused, and the caller's flag stays as it was.
            case nameof(CommonShowPanel): CommonShowPanel.Show(new() { strName = "Wings", time = 4, clickAction = ended }); break;
            case nameof(ChapterOpenPanel): Notices.Show<ChapterOpenPanel>(NoticeKind.Story, [2]); break;
            case nameof(FastUseItemPanel): ServerRole.Give("12010001", 1); break;
            case nameof(FunctionPreviewOpenPanel): Notices.Show<FunctionPreviewOpenPanel>(NoticeKind.Happened); break;
            case nameof(MarryNoticePanel): Notices.Show<MarryNoticePanel>(NoticeKind.Happened, ["Bo", "Cay"]); break;
            // Picks the dialogue whose first line has the shortest time, which keeps the tests
            // brief.
            case nameof(TaskTipPanel): TaskTipPanel.ShowTaskTip(TemplateManager.GetTemplateData<DialogueData>()!.GetAll().MinBy(static row => row.TalkDataList[0].Time)!.No); break;
        }
    }

    void Fight(double seconds)
    {
        for (var i = 0; i < seconds * 10; i++)
        {
            ServerRole.Object.SetPropInt("FightState", 1); // the server ends it each second, as nobody bites
            _game.Run(.1);
        }
    }

    /// <summary>
    /// The number is how long the panel may show in each of three rounds before a fight breaks in.
    /// CommonShowPanel has a time of 4 and gets 3 a round, so one round is not enough, but the
    /// rounds together are.
    /// </summary>
    [TestCase(nameof(CommonShowPanel), 3)]
    [TestCase(nameof(ChapterOpenPanel), 4)]
    [TestCase(nameof(FastUseItemPanel), 9)]
    [TestCase(nameof(FunctionPreviewOpenPanel), 1.2)]
    [TestCase(nameof(MarryNoticePanel), 4)]
    [TestCase(nameof(TaskTipPanel), 2)]
    public void WhatIsBrokenOffAgainAndAgainComesToItsEnd(string panel, double seconds)
    {
        bool IsThere() => UIManager.GetPanelScript(panel) is { isShowing: true };
        _game.RunUntil(static () => UIManager.ScreenUse == ScreenUse.Nothing, 60);
        Announce(panel);
        for (var round = 0; round < 3; round++)
        {
            // In the first round the panel must appear. Later it may also have ended already,
            // which the wait accepts, as it would otherwise wait for something that does not come
            // back.
            _game.RunUntil(() => IsThere() ? !UIManager.GetPanelScript(panel)!.IsAside : round > 0);
            _game.Run(seconds);
            Fight(1);
        }
        Assert.That(IsThere, Is.False);
    }

    /// <summary>What shows steps aside with all that it does to the screen, and has its time afterwards.</summary>
    [TestCase(nameof(CommonShowPanel))]
    [TestCase(nameof(ChapterOpenPanel))]
    [TestCase(nameof(FunctionPreviewOpenPanel))]
    [TestCase(nameof(MarryNoticePanel))]
    [TestCase(nameof(TaskTipPanel))]
    public void WhoeverIsAttackedHasTheMainScreenAndReadsTheRestAfterwards(string panel)
    {
        var isOver = false;
        Announce(panel, () => isOver = true);
        _game.RunUntil(() => UIManager.GetPanelScript(panel) is { isShowing: true });
        Fight(.5);
        // New content reaches the panel while it is aside. It must not bring the panel back or
        // cover the main screen.
        UIManager.GetPanelScript<MarryNoticePanel>()?.ShowNotice("Di", "Ed"); // the next couple
        UIManager.GetPanelScript<ChapterOpenPanel>()?.PlayerEffect2([new SceneObject("Effect")]); // what it shows has only just come
        Fight(6);
        // After more than six seconds of fighting the panel is still aside and has not ended,
        // though CommonShowPanel has a time of only 4: the time stands still meanwhile. The cast
        // gives both tuples the same nullable type.
        Assert.That((UIManager.GetPanelScript(panel)?.IsAside, UIManager.IsMainPanelCovered, isOver), Is.EqualTo(((bool?)true, false, false)));
        _game.RunUntil(() => UIManager.GetPanelScript(panel)?.IsAside == false);
        // Once back, the panel covers the main screen again if it is one of those that do.
        Assert.That(UIManager.IsMainPanelCovered, Is.EqualTo(UIManager.IsHidePlayerMainPanel(panel)));
    }

    /// <summary>Other tables know nothing of what lies beside the rest.</summary>
    [TestCase("FastUseItemPanel")]
    [TestCase("GetTitlePanel")]
    [TestCase("TaskTipPanel")]
    public void ARewardShowsBesideACardInAnyTable(string panel)
    {
        var row = UiPanelData.GetTpl(panel)!;
        var layer = row.Layer;
        try
        {
            // The row is data that other tests use as well, so the finally block puts its layer
            // back even when a wait fails.
            row.Layer = UILayer.Top;
            if (panel == nameof(GetTitlePanel))
                Do("title 11003");
            else if (panel == nameof(TaskTipPanel))
                TaskTipPanel.ShowTaskTip(TemplateManager.GetTemplateData<DialogueData>()!.GetAll()[0].No);
            else
                ServerRole.Give("11010001", 1, color: 3);
            _game.RunUntil(() => UIManager.GetPanelScript(panel) is { isShowing: true, IsAside: false });
            RewardPanel.ShowAward(bTask: false, "", [new() { itemInfo = UtilsItem.GetItemInfo("200001", 0), stackNumber = 1 }]);
            // The card is still up at this point, and the reward must show within the short limit
            // instead of waiting for it to end.
            _game.RunUntil(static () => UIManager.HasPanel<RewardPanel>(), 1);
        }
        finally
        {
            row.Layer = layer;
        }
    }
}
