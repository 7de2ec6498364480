/*
 * Checks how RewardPanel pages, queues, delays and restores the rewards given to ShowAward, and
 * how PreviewAndBuyPanel lists a pack and sells it. Rewards builds items whose stack numbers count
 * up from 1, and Shown joins the counts in a panel's cells, so a string such as "6 7" tells which
 * rewards are visible and in what order. The lengths passed to Run decide which phase a panel is
 * in, so they belong to what is tested. Start loads the Item table first, because Rewards looks
 * its item up.
 */
using static Vela.Client.Tests.UI.GamePanels;

namespace Vela.Client.Tests.UI;

public class RewardTests
{
    const string Draught = "200001";

    GamePanels _panels = null!;

    [SetUp]
    public void Start()
    {
        _panels = new(drawn: true);
        var ready = false;
        TemplateManager.Init(["Item"], () => ready = true);
        while (!ready)
            Run(.02f);
    }

    [TearDown]
    public void End() => _panels.Dispose();

    /// <summary>
    /// The items differ only in their stack number: Rewards(3) gives the same draught with stacks
    /// 1, 2 and 3.
    /// </summary>
    static List<PackDataViewBaseItem> Rewards(int count) =>
        [.. Enumerable.Range(1, count).Select(static i => new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(Draught, 0), stackNumber = i })];

    /// <summary>The numbers in the cells that a panel shows.</summary>
    static string Shown<T>() where T : PanelLogic
    {
        var cells = new List<NormalItem>();
        // A panel that has no script leaves the list empty, so the result is an empty string
        // rather than an error.
        UIManager.GetPanelScript<T>()?.sceneObject.GetAll(cells, children: true);
        return string.Join(' ', cells.Select(static cell => cell.uiCommonBind.Get<UIText>("ItemCount")!.text));
    }

    [Test]
    public void SevenRewardsComeInTwoPages()
    {
        var flying = new List<int>();
        void Note(Args? args) => flying.Add(((PackDataViewBaseItem)args![0]!).stackNumber);
        // Notes each reward that the panel announces. The delegate is static and outlives the
        // test, so Note is taken off again at the end.
        MessageHandler.newItemDelegate.AppendCalls(Note);
        RewardPanel.ShowAward(bTask: true, "The wolves are gone from the meadow.", Rewards(7), bTween: true);
        Run(.5f);
        Click<RewardPanel>("Close"); // too early: the page is still arriving
        Run(.6f);
        // A page holds five, so seven rewards make 5 + 2. The first close that counts turns the
        // page, and only the second one closes the panel.
        Assert.That(Shown<RewardPanel>(), Is.EqualTo("1 2 3 4 5"));
        Shoot("reward");
        Click<RewardPanel>("Close");
        Run(1.2f);
        Assert.That(Shown<RewardPanel>(), Is.EqualTo("6 7"));
        Shoot("reward-second");
        Click<RewardPanel>("Close");
        Assert.That(Shows<RewardPanel>(), Is.False);
        Assert.That(flying, Is.EqualTo(new[] { 1, 2, 3, 4, 5, 6, 7 }));
        MessageHandler.newItemDelegate.RemoveCalls(Note);
    }

    /// <summary>Pages make the cells that they borrow as large as they need them.</summary>
    [Test]
    public void ACellIsAsLargeAsUsualWhoeverHadItBefore()
    {
        var cell = UIManager.LoadNormalItem()!;
        var usual = cell.sceneObject.rect!.sizeDelta;
        cell.sceneObject.rect!.sizeDelta = new(64);
        UIManager.RecycleNormalItem(cell);
        // The pool may hand out the very cell that was just returned at 64, so its size has to be
        // restored on the way.
        Assert.That(UIManager.LoadNormalItem()!.sceneObject.rect!.sizeDelta, Is.EqualTo(usual));
    }

    [Test]
    public void RewardsInARowAreSeenOneAfterAnother()
    {
        var replaced = 0;
        // The callback runs when the next award takes over, not when the last one leaves by
        // itself, so three awards give two calls.
        RewardPanel.ShowAward(false, "", Rewards(2), funOk: () => replaced++);
        RewardPanel.ShowAward(false, "", Rewards(1), funOk: () => replaced++); // before the panel is there
        Run(1);
        RewardPanel.ShowAward(false, "", Rewards(3), funOk: () => replaced++);
        Assert.That((Shown<RewardPanel>(), replaced), Is.EqualTo(("1 2", 0)));
        // Three seconds have passed since the first award, and the second takes its place. Two
        // more bring the third, which then has 4.5 s to leave because nothing follows.
        Run(2);
        Assert.That((Shown<RewardPanel>(), replaced), Is.EqualTo(("1", 1)), "what comes doesn't keep the first any longer");
        Run(2);
        Assert.That((Shown<RewardPanel>(), replaced), Is.EqualTo(("1 2 3", 2)));
        Run(4.5f);
        Assert.That((Shows<RewardPanel>(), replaced), Is.EqualTo((false, 2)));
        // An empty list must not open a panel at all.
        RewardPanel.ShowAward(false, "", []);
        Run(.2f);
        Assert.That(Shows<RewardPanel>(), Is.False);
    }

    [Test]
    public void RewardsWaitForAnAnswer()
    {
        SystemPrompt.ShowMsgBox("", "Does the ferry leave?", PromptType.Style.CANCEL_OK);
        Run(.3f);
        RewardPanel.ShowAward(false, "", Rewards(2));
        // Longer than an award needs to come and go, so the rewards are really held back and not
        // merely late. They appear once the question is answered.
        Run(6);
        Assert.That(Shown<RewardPanel>(), Is.Empty, "nothing covers the question");
        Click<SystemPrompt>("sure");
        Run(1);
        Assert.That(Shown<RewardPanel>(), Is.EqualTo("1 2"));
    }

    [Test]
    public void RewardsLieOnAnyPageAlsoOnOneThatOpensWithThem([Values] bool isPageFirst)
    {
        static void OpenPage() => UIManager.CreatePanel<SystemTips>(true, ["The chest", "What lies in it is yours."]);
        if (isPageFirst)
            OpenPage();
        RewardPanel.ShowAward(false, "", Rewards(2));
        if (!isPageFirst)
            OpenPage();
        // No frame has run between the two requests, so this covers both orders of asking.
        Run(1);
        Assert.That((Shows<SystemTips>(), Shown<RewardPanel>()), Is.EqualTo((true, "1 2")));
    }

    /// <summary>Tables may keep the panel loaded.</summary>
    [Test]
    public void RewardsThatASceneTakesAwayComeBackOnce([Values] bool isKept)
    {
        // This is the loaded table row itself, not a setting of the test, so the old value is put
        // back before anything is asserted.
        var row = UiPanelData.GetTpl(nameof(RewardPanel))!;
        var usual = row.HideNoDestroy;
        row.HideNoDestroy = (byte)(isKept ? 1 : 0);
        RewardPanel.ShowAward(false, "", Rewards(7));
        Run(1);
        Click<RewardPanel>("Close"); // the first page leaves
        // Takes the panel away in the middle of its page change. Both pages are expected again
        // from the first one, and each only once.
        UIManager.HideAllPanel(all: true);
        Run(2);
        row.HideNoDestroy = usual;
        var pages = new List<string>();
        // Records a page, closes it and waits 2 s until no panel is left, so a page that came
        // twice would be listed twice.
        for (; Shows<RewardPanel>(); Run(2))
        {
            pages.Add(Shown<RewardPanel>());
            Click<RewardPanel>("Close");
        }
        Assert.That(pages, Is.EqualTo(new[] { "1 2 3 4 5", "6 7" }));
    }

    [Test]
    public void APackIsSeenBeforeItIsBought()
    {
        var bought = 0;
        // Without an action to buy, "sure" leaves the panel open. All nine items are shown
        // together, with no pages.
        PreviewAndBuyPanel.Open(Rewards(9), null, "Buy");
        Run(.5f);
        Shoot("preview");
        Click<PreviewAndBuyPanel>("sure");
        Assert.That(Shown<PreviewAndBuyPanel>(), Is.EqualTo("1 2 3 4 5 6 7 8 9"), "there is nothing to buy");
        // Opened over the one still showing, so the nine old cells must give way to two.
        PreviewAndBuyPanel.Open(Rewards(2), () => bought++, "Buy");
        Run(.2f);
        Assert.That(Shown<PreviewAndBuyPanel>(), Is.EqualTo("1 2"));
        Click<PreviewAndBuyPanel>("sure");
        Assert.That((bought, Shows<PreviewAndBuyPanel>()), Is.EqualTo((1, false)));
    }
}
