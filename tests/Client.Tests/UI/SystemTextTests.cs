/*
 * Checks how SystemText shows, orders, delays and drops the messages that game code hands it. A
 * test calls a Show method, lets time pass with Run in seconds, and then reads the panel's parts
 * by name through the static helpers of GamePanels. The expectations therefore depend on the
 * running total of the Run calls, not on a single one. SystemText and ChatModule are static and
 * outlive a test, so Start empties the waiting messages, and tests that count chat lines clear the
 * chat themselves. MessageQueue is also tested directly, without a panel.
 */
using static Vela.Client.Tests.UI.GamePanels;

namespace Vela.Client.Tests.UI;

public class SystemTextTests
{
    /// <summary>
    /// Numbers of messages whose words come from elsewhere: 410 takes no arguments, while 100006
    /// puts a place name into its text.
    /// </summary>
    const int Merged = 410, Chests = 100006;

    GamePanels _panels = null!;

    [SetUp]
    public void Start()
    {
        _panels = new();
        SystemText.DestroyNoneInfos(); // what others have left
    }

    [TearDown]
    public void End() => _panels.Dispose();

    /// <summary>The lines that rise in the middle, the newest last.</summary>
    static string[] Lines() => Told;

    /// <summary>
    /// The ten calls come before a frame runs, so they meet as equals in one batch. After five
    /// seconds in total the line has gone, and the same message counts as new again.
    /// </summary>
    [Test]
    public void TenEqualMessagesShowOnceUntilTheFirstIsForgotten()
    {
        for (var i = 0; i < 10; i++)
            SystemText.ShowNoneSystemText(Merged, null);
        Run(1);
        Assert.That(Lines(), Is.EqualTo(new[] { "You have too little card dust." }));
        Run(4);
        Assert.That(Lines(), Is.Empty, "the line goes by itself");
        SystemText.ShowNoneSystemText(Merged, null);
        Run(1);
        Assert.That(Lines(), Has.Length.EqualTo(1));
    }

    /// <summary>
    /// Merging holds for the rising lines but not for the chat: three equal messages give one line
    /// and three chat entries.
    /// </summary>
    [Test]
    public void WhatIsntToldAgainStillReachesTheChat()
    {
        const int news = 5;
        TestTables.Load<SystemInfoData>("""[["ID","DisplayModel","sContent","MsgPush","Merge"],[5,2,"410",21,1]]""");
        // The chat list is static, so entries left by another test would spoil the count of 3.
        ChatModule.ClearShowList();
        for (var i = 0; i < 3; i++)
            SystemText.ShowNoneSystemText(news, null);
        Run(1);
        Assert.That((Lines().Length, ChatModule.GetShowList(ChatType.System).Count), Is.EqualTo((1, 3)));
    }

    /// <summary>
    /// In each of the 80 rounds six World lines are followed by one Guild line. A channel holds 64
    /// lines and drops its oldest beyond that.
    /// </summary>
    [Test]
    public void OfABurstInTheChatTheLastLinesAreHeardAndOldOnesMakeRoom()
    {
        ChatModule.ClearShowList();
        for (var i = 0; i < 80; i++)
        {
            for (var more = 0; more < 7; more++)
                ChatModule.AddSpeechInfos(new() { type = more == 6 ? ChatType.Guild : ChatType.World, text = $"{i}.{more}" });
            Run(.04f);
        }
        static (int, string) End(ChatType channel) => (ChatModule.GetShowList(channel).Count, ChatModule.GetShowList(channel)[0].text);
        // The numbers fit a round that loses its first line and keeps the last six. World then
        // gains five a round: rounds 68 to 79 give 60, and the four missing to 64 are 67.2 to
        // 67.5. Guild gains one a round, so 64 back from round 79 begins at 16.
        Assert.That((End(ChatType.World), End(ChatType.Guild)), Is.EqualTo(((64, "67.2"), (64, "16.6"))));
        // Complex also receives what is said in other channels, as its last entry is a Guild line.
        Assert.That(ChatModule.GetShowList(ChatType.Complex)[^1].text, Is.EqualTo("79.6"));
    }

    /// <summary>
    /// Seven words are told before the first frame, so they have to wait for the panel. After 2.8
    /// seconds the last three are left, in the order in which they were told.
    /// </summary>
    [Test]
    public void WhatIsToldWhileThePanelLoadsComesInOrderAndTheOldestMakesRoom()
    {
        foreach (var word in "one two three four five six seven".Split(' '))
            SystemText.ShowNoneSystemText(word, 2);
        Run(2.8f);
        Assert.That(Lines(), Is.EqualTo(new[] { "five", "six", "seven" }));
        // The children come oldest first, so falling heights mean that a newer line stands below
        // an older one.
        Assert.That(Below<SystemText>("Content").Select(static line => line.rect!.anchoredPosition.Y), Is.Ordered.Descending);
    }

    [Test]
    public void WhatWasToldWhileTheGameWasPutAwayIsOld()
    {
        SystemText.ShowNoneSystemText("seen", 2);
        Run(.5f);
        SystemText.ShowNoneSystemText("unseen", 2);
        // Coming back is reported before another frame runs, so "unseen" is still waiting at that
        // moment and is thrown away. The line already on the screen stays.
        Loop.TellPaused(false);
        Run(1);
        Assert.That(Lines(), Is.EqualTo(new[] { "seen" }));
    }

    /// <summary>
    /// A notice holds the bar until it has run through, and others wait. The checks fall at 5.5,
    /// 15.5 and 25.5 seconds, one in the turn of each notice, and the bar is hidden by 31.5.
    /// </summary>
    [Test]
    public void NoticesRunOneByOne()
    {
        SystemText.ShowNoneSystemText(Chests, ["Meadow"]);
        Run(.5f);
        SystemText.ShowNoneSystemText(Chests, ["Forest"]);
        // Told after the Forest notice, yet shown before it: the order of waiting notices does not
        // follow the time of telling alone.
        SystemText.ShowNoneSystemText("The servers rest at noon.", 1);
        Run(5);
        Assert.That(Text<SystemText>("BroadcastTip"), Is.EqualTo("Treasure chests have appeared: Meadow."));
        Run(10);
        Assert.That(Text<SystemText>("BroadcastTip"), Is.EqualTo("The servers rest at noon."));
        Run(10);
        Assert.That(Text<SystemText>("BroadcastTip"), Does.Contain("Forest"));
        Run(6);
        Assert.That(Child<SystemText>("BroadcastBG").activeSelf, Is.False);
    }

    /// <summary>
    /// The queue holds 100 notices, so the 101st pushes out the oldest, 0. A lower SortIdx is read
    /// first, and equals keep their order, which makes 2 the first one taken.
    /// </summary>
    [Test]
    public void OfTooManyNoticesTheNextGoesUnread()
    {
        var queue = new MessageQueue();
        for (var i = 0; i < 101; i++)
            queue.Add(new() { DisplayModel = MessageKind.Important, fContent = i.ToString(), SortIdx = i % 2 });
        Assert.That(queue.TakeNotice(), Is.EqualTo("2"), "0 made room");
        var rest = new List<int>();
        while (queue.HasNotices)
            rest.Add(int.Parse(queue.TakeNotice()));
        // Left are the 49 even numbers from 4 to 100 and the 50 odd ones, and the even ones with
        // SortIdx 0 come first.
        Assert.That(rest, Has.Count.EqualTo(99));
        Assert.That(rest.Select(static n => n % 2), Is.Ordered);
    }

    /// <summary>
    /// The two kinds of tip are written into different texts, so the second must empty the first
    /// one's text as well as fill its own.
    /// </summary>
    [Test]
    public void ALargeTipTakesThePlaceOfAnother()
    {
        SystemText.ShowArtTip("Chapter 3", ArtTipType.Upgrade);
        Run(.5f);
        SystemText.ShowArtTip("Harvest feast", ArtTipType.OPAction);
        Run(.5f);
        Assert.That((Text<SystemText>("ArtFontTip"), Text<SystemText>("ArtFontTip2")), Is.EqualTo(("", "Harvest feast")));
        Run(1);
        Assert.That(Text<SystemText>("ArtFontTip2"), Is.Empty);
    }

    [Test]
    public void ANewLevelComesBeforeThePowerThatItBrings()
    {
        // An ordinary line brings the panel up first, so that the times below are not mixed with
        // its loading.
        SystemText.ShowNoneSystemText("ready", 2);
        Run(.5f);
        // Power is told first on purpose: the level still has to win, and the power has to wait
        // until the level effect is over, which it is within two seconds.
        SystemText.ShowBattleAbility(100, 150);
        SystemText.ShowLvUpEffect();
        static (bool, bool) Large() => (Child<SystemText>("LvUp").activeSelf, Child<SystemText>("Fight").activeSelf);
        Run(.5f);
        Assert.That(Large(), Is.EqualTo((true, false)));
        Run(1.5f);
        Assert.That(Large(), Is.EqualTo((false, true)));
    }

    /// <summary>
    /// The level effect is put off by the tip, not lost: it disappears while the tip shows and is
    /// back once the tip's text is empty.
    /// </summary>
    [Test]
    public void ANewLevelMakesWayForAWarning()
    {
        static (bool, string) Large() => (Child<SystemText>("LvUp").activeSelf, Text<SystemText>("ArtFontTip2"));
        SystemText.ShowNoneSystemText("ready", 2);
        Run(.5f);
        SystemText.ShowLvUpEffect();
        Run(.3f);
        SystemText.ShowArtTip("It leaps away", ArtTipType.OPAction);
        Run(.3f);
        Assert.That(Large(), Is.EqualTo((false, "It leaps away")));
        Run(1.5f);
        Assert.That(Large(), Is.EqualTo((true, "")));
    }

    [Test]
    public void PowerMakesWayForTheLastSeconds()
    {
        static bool IsCounted() => Child<SystemText>("Fight").activeSelf;
        SystemText.ShowNoneSystemText("ready", 2);
        Run(.5f);
        SystemText.ShowBattleAbility(100, 150);
        Run(.5f);
        Assert.That(IsCounted());
        // The panel takes the moment at which the count ends, in total seconds, not a duration.
        // The checks after 1, 2 and 3 seconds lie within the count, and the one after 5 lies
        // behind it.
        UIManager.CreatePanel<CountDownPanel>(true, [UtilTools.GetTotleSeconds() + 4]);
        for (var second = 0; second < 3; second++)
        {
            Run(1);
            Assert.That((Shows<CountDownPanel>(), IsCounted()), Is.EqualTo((true, false)));
        }
        Run(2);
        Assert.That((Shows<CountDownPanel>(), IsCounted()), Is.EqualTo((false, true)));
    }

    [Test]
    public void CommentsFlyBelowWhatOneReads()
    {
        // Takes the order of the canvas that a part is drawn on, found by going up through its
        // parents.
        static int Order(SceneObject part) => part.GetInParent<Canvas>()!.sortingOrder;
        UIManager.CreatePanel<SystemTips>(true, ["Help", "How it works"]);
        SystemText.ShowBarrage("What a view!", false);
        Run(.5f);
        Assert.That(Order(Child<SystemText>("BrrrageParent")), Is.LessThan(Order(UIManager.GetPanelScript<SystemTips>()!.sceneObject)));
    }

    [Test]
    public void ANewLevelNeverLiesOnABox()
    {
        static bool IsCelebrated() => Child<SystemText>("LvUp").activeSelf;
        SystemText.ShowLvUpEffect();
        Run(.3f);
        Assert.That(IsCelebrated());
        SystemPrompt.ShowMsgBox("", "Does the ferry leave?", PromptType.Style.CANCEL_OK);
        // Two seconds are enough for the level effect to end when nothing covers it, as the test
        // with the power shows. Seeing it again after the box closes means that its time did not
        // run out behind the box.
        Run(2);
        Assert.That(IsCelebrated(), Is.False);
        UIManager.HidePanel(nameof(SystemPrompt));
        Run(.5f);
        Assert.That(IsCelebrated(), "once one sees it");
    }

    /// <summary>
    /// By 1.2 seconds several lines may be up. Opening a box clears the older ones within a tenth
    /// of a second.
    /// </summary>
    [Test]
    public void ABoxLeavesOnlyTheNewestLine()
    {
        foreach (var word in "one two three".Split(' '))
            SystemText.ShowNoneSystemText(word, 2);
        Run(1.2f);
        SystemPrompt.ShowMsgBox("", "Does the ferry leave?", PromptType.Style.CANCEL_OK);
        Run(.1f);
        Assert.That(Lines(), Is.EqualTo(new[] { "three" }));
    }

    [Test]
    public void OverABoxALineStandsWhereItStaysAndGoes()
    {
        // Single throws unless exactly one line is there, so reading the height also checks the
        // count.
        static float Height() => ((UIRect)Below<SystemText>("Content").Single().transform).anchoredPosition.Y;
        SystemPrompt.ShowMsgBox("", "Does the ferry leave?", PromptType.Style.CANCEL_OK);
        Run(.1f);
        SystemText.ShowNoneSystemText("Hello", 2);
        Run(.1f);
        var first = Height();
        Run(1);
        Assert.That(Height(), Is.EqualTo(first), "there is no room below to rise from");
        Run(3);
        Assert.That(Lines(), Is.Empty);
    }

    /// <summary>
    /// The warning is told at 0, 1 and 6 seconds. The one at 1 comes too soon after the first and
    /// is swallowed, while the one at 6 is shown again.
    /// </summary>
    [Test]
    public void TheSameWarningWaitsSomeSeconds()
    {
        foreach (var pause in new[] { 1, 5, 0 })
        {
            SystemText.ShowTimingSystemText(7016, [5]);
            Run(pause);
        }
        Assert.That(Below<SystemText>("RightTips"), Is.Empty, "the second said nothing");
        Run(.3f);
        Assert.That(Below<SystemText>("RightTips"), Has.Length.EqualTo(1));
    }

    /// <summary>
    /// Ten gains arrive at once. The first flies off, and of 2 to 10 the queue keeps the newest
    /// five, 6 to 10, so 6 is the next to fly and 2 to 5 are dropped.
    /// </summary>
    [Test]
    public void GainedItemsFlyTheNewestFirst()
    {
        SystemText.ShowNoneSystemText("ready", 2);
        Run(.5f);
        for (var i = 1; i <= 10; i++)
            MessageHandler.newItemDelegate.ExecuteCalls([new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo("200001", 0), stackNumber = i }]);
        // OfType also leaves out nulls, so children of "Point" without a NormalItem are not
        // counted.
        static string[] Flying() => [.. Below<SystemText>("Point").Select(static o => o.Get<NormalItem>()).OfType<NormalItem>().Select(static n => n.param.num.ToString())];
        Run(.05f);
        Assert.That(Flying(), Is.EqualTo(new[] { "1" }));
        Run(.2f);
        Assert.That(Flying(), Is.EqualTo(new[] { "1", "6" }), "five could wait");
        Run(3);
        Assert.That(Flying(), Is.Empty);
    }
}
