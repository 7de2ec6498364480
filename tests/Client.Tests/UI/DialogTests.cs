/*
 * Tests dialogs through the panels a player would use: a test opens one, runs enough time for it
 * to appear, clicks or writes by field name and checks the callback's answer and whether the panel
 * is still shown. Start creates the GamePanels environment for each test and End disposes it. Run,
 * Click, Text, Child, Shows and Below come from GamePanels through the static using. Two tests at
 * the end work without a dialog, on a property list and on a cooling button.
 */
using static Vela.Client.Tests.UI.GamePanels;

namespace Vela.Client.Tests.UI;

/// <summary>The small boxes that ask for a number, a name or a moment.</summary>
public class DialogTests
{
    GamePanels _panels = null!;

    [SetUp]
    public void Start() => _panels = new();

    [TearDown]
    public void End() => _panels.Dispose();

    /// <summary>
    /// Clicks the field as a player would, then sets the whole text at once instead of sending
    /// keys. It replaces what stood there, and the panel must already be open.
    /// </summary>
    static void Write<T>(string field, string text) where T : PanelLogic
    {
        Click<T>(field);
        Child<T>(field).Get<InputField>()!.text = text;
    }

    /// <summary>
    /// Bounds are 1 and 99. 150 becomes 99 and 0 becomes 1, both with a message; an empty field
    /// gives 1 without one; a leading zero is dropped.
    /// </summary>
    [TestCase("150", 99, true)]
    [TestCase("0", 1, true)]
    [TestCase("", 1, false)]
    [TestCase("42", 42, false)]
    [TestCase("05", 5, false)]
    public void AWrittenNumberIsKeptWithinItsBounds(string written, int given, bool isTold)
    {
        // Starts outside the bounds, so a callback that never comes can't pass for an answer.
        var answer = -1;
        SystemInputPrompt.ShowIntInput("Reward", "How much gold?", okCallback: number => answer = number, minNum: 1, maxNum: 99);
        Run(.5f);
        Write<SystemInputPrompt>("Input", written);
        Click<SystemInputPrompt>("sure");
        Run(.5f);
        Assert.That((answer, Shows<SystemInputPrompt>(), Shows<SystemText>() && Below<SystemText>("Content").Length > 0), Is.EqualTo((given, false, isTold)));
    }

    [Test]
    public void ThePadTellsEachKeyAndKnowsItsEnds()
    {
        var told = new List<long>();
        NumInputPanel.ShowInputPanel(1, 500, 45, told.Add);
        Run(.5f);
        // Starting from 45, 6 gives 456, and 7 would give 4567 but is held at 500. Del then takes
        // a digit each time: 50, 5, 0. The fourth Del changes nothing and is not told, hence five
        // values for six keys.
        foreach (var key in "6 7 Del Del Del Del".Split(' '))
            Click<NumInputPanel>(key);
        Assert.That(told, Is.EqualTo(new[] { 456, 500, 50, 5, 0 }), "nothing more to take away");
        Click<NumInputPanel>("Commit");
        // While keys are pressed the number may lie below the minimum, as the 0 above does; Commit
        // raises it to 1 and closes the pad.
        Assert.That(told[^1], Is.EqualTo(1), "at least");
        Assert.That(Shows<NumInputPanel>(), Is.False);

        told.Clear();
        // One more digit would pass the range of long: the start value times ten is already 3
        // above long.MaxValue. The pad has to stop at the maximum and not wrap round to a negative
        // number.
        NumInputPanel.ShowInputPanel(0, long.MaxValue, long.MaxValue / 10 + 1, told.Add, isright: false);
        Run(.5f);
        Click<NumInputPanel>("9");
        Assert.That(told, Is.EqualTo(new[] { long.MaxValue }));
    }

    /// <summary>A part of a page that goes when all others have had the frame.</summary>
    sealed class Amount : UIBase
    {
        public bool Leaves;
        /// <summary>
        /// Does nothing, but has to be an instance method: a delegate made from it has this
        /// component as its target, which is the only tie between pad and page that the test
        /// provides.
        /// </summary>
        public void Take(long number) { }

        /// <summary>
        /// Hides the page in the late part of the frame, so the pad loses it after the ordinary
        /// updates have run.
        /// </summary>
        protected override void LateFrame()
        {
            if (Leaves)
                UIManager.HidePanel(nameof(AlterPanel));
        }
    }

    [Test]
    public void ThePadGoesWithItsPage()
    {
        UIManager.CreatePanel<AlterPanel>();
        Run(.5f);
        var amount = UIManager.GetPanelScript<AlterPanel>()!.sceneObject.Add<Amount>();
        NumInputPanel.ShowInputPanel(1, 500, 45, amount.Take);
        Run(.5f);
        // Noted before the page leaves; without it the test would also pass if the pad had never
        // opened.
        var before = Shows<NumInputPanel>();
        amount.Leaves = true;
        Run(.1f);
        Assert.That((before, Shows<NumInputPanel>()), Is.EqualTo((true, false)));
    }

    /// <summary>
    /// Both results fit in six UTF-16 units. The eagle takes two, so "Eagle" plus the bird would be
    /// seven; cutting at six would keep half a character, and so the bird goes as a whole.
    /// </summary>
    [TestCase("Lightning", "Lightn")]
    [TestCase("Eagle🦅", "Eagle")]
    public void ANewNameHasRoomForWholeCharactersOnly(string written, string given)
    {
        var name = "";
        UIManager.CreatePanel<AlterPanel>(true, [new AlterParam { onConfirmCallBack = n => name = n }]);
        Run(.5f);
        Write<AlterPanel>("input_Content", written);
        Click<AlterPanel>("btn_Confirm");
        Assert.That((name, Shows<AlterPanel>()), Is.EqualTo((given, false)));
    }

    /// <summary>
    /// The rest is rounded up and shown from ten down: 13 - 2.5 leaves 10.5 and shows nothing, 13 -
    /// 3.5 leaves 9.5 and shows 10, 2 - 1.5 leaves .5 and shows 1.
    /// </summary>
    [TestCase(13, 2.5f, "")]
    [TestCase(13, 3.5f, "10")]
    [TestCase(2, 1.5f, "1")]
    public void TheLastTenSecondsAreCounted(int ahead, float later, string shown)
    {
        var begun = 0;
        // The cast matters: begun++ has a value, so among plain objects the lambda would become a
        // Func<int> and not an Action.
        UIManager.CreatePanel<CountDownPanel>(true, [UtilTools.GetTotleSeconds() + ahead, (Action)(() => begun++)]);
        Run(later);
        Assert.That((Text<CountDownPanel>("TimeText"), begun), Is.EqualTo((shown, 0)));
        // Runs to 1.5 s past the moment, so that a callback made more than once would be counted.
        Run(ahead - later + 1.5f);
        Assert.That((Shows<CountDownPanel>(), begun), Is.EqualTo((false, 1)));
    }

    [Test]
    public void AMomentThatHasPassedIsNow()
    {
        var begun = 0;
        // A moment five seconds ago must close the panel and call back once, without waiting or
        // counting below zero.
        UIManager.CreatePanel<CountDownPanel>(true, [UtilTools.GetTotleSeconds() - 5, (Action)(() => begun++)]);
        Run(.5f);
        Assert.That((Shows<CountDownPanel>(), begun), Is.EqualTo((false, 1)));
    }

    [Test]
    public void AQuestionWithoutAnAnswerIsCancelledOnce()
    {
        var answers = new List<string>();
        void Ask(string question, int seconds) =>
            CountDownPrompt.ShowMsgBox("", question, seconds, "", PromptType.Style.CANCEL_OK, _ => answers.Add(question + " yes"), null, _ => answers.Add(question + " no"));
        Ask("A duel?", 9);
        Run(.5f);
        // Asked while the first question is still open. That one had 9 s and the whole test runs
        // 4.5 s, so its "no" can only come from being replaced, and it has to come before the
        // second answer.
        Ask("Another?", 2);
        Run(1);
        Assert.That(Text<CountDownPrompt>("cancelText"), Is.EqualTo("Cancel (1)").Or.EqualTo("Cancel (2)"));
        Run(3);
        Assert.That(answers, Is.EqualTo(new[] { "A duel? no", "Another? no" }));
        Assert.That(Shows<CountDownPrompt>(), Is.False);
    }

    [Test]
    public void TheRichPayTheWholePrice()
    {
        // Five times 2,000,000,000 is more than an int holds, so the total must be worked out in a
        // wider type. Adding ten to 1 stops at the maximum of 5.
        UIManager.CreatePanel<PurchasePromptPanel>(true, ["A fleet", 2_000_000_000, 1, 5, null]);
        Run(.5f);
        Click<PurchasePromptPanel>("btnAddTen");
        Assert.That((Text<PurchasePromptPanel>("textBuyCount"), Text<PurchasePromptPanel>("Price")), Is.EqualTo(("5", "10000000000")));
        // Five steps down from 5 would reach 0, but the count stays at 1.
        foreach (var _ in Enumerable.Range(0, 5))
            Click<PurchasePromptPanel>("btnSubCount");
        Assert.That(Text<PurchasePromptPanel>("textBuyCount"), Is.EqualTo("1"));
        Click<PurchasePromptPanel>("sure");
        Assert.That(Shows<PurchasePromptPanel>(), "nobody can pay");
    }

    /// <summary>
    /// Sets properties by name through reflection. A name that BasePropTpl lacks makes GetProperty
    /// return null, and the call after it throws.
    /// </summary>
    static BasePropTpl Pack(params (string Property, int Value)[] values)
    {
        var pack = new BasePropTpl();
        foreach (var (property, value) in values)
            typeof(BasePropTpl).GetProperty(property)!.SetValue(pack, value);
        return pack;
    }

    [Test]
    public void PropertiesAreListedWithWhatBecomesOfThem()
    {
        var page = AssetManager.Spawn("SamplePage", "UI/Panel/SamplePage")!;
        var list = page.Get<UICommonBind>()!.Get<UICommonBind>("Properties")!.sceneObject;
        var view = list.Add<PropertyCompareView>();
        view.Init();
        // Gives one string for each visible row: name, current value and compared value, leaving
        // out texts that are hidden. A row without a change therefore has no third part.
        string[] Rows() => [.. Enumerable.Range(0, list.transform.childCount).Select(i => list.transform.GetChild(i).sceneObject).Where(static row => row.activeSelf)
            .Select(static row => string.Join(' ', new[] { "txt_key", "txt_curValue", "txt_compareValue" }.Select(name => row.FindRecursively(name)!).Where(static o => o.activeSelf).Select(static o => o.Get<Text>()!.text)))];

        // Rows follow the view's own order, not the pack's. A fall from 30 to 20 is red, a rise
        // from 1500 to 1800 green, and the equal AttackPower has no comparison. Hundredths of a
        // percent are shown, and AttackPower is added to 100%: 500 reads 105.00%.
        view.Open([Pack(("HitRate", 1500), ("AttackPower", 500), ("HPAdd", 30)), Pack(("HitRate", 1800), ("AttackPower", 500), ("HPAdd", 20))]);
        Assert.That(Rows(), Is.EqualTo(new[] { "Health 30 <color=#FF0000FF>20</color>", "Attack power 105.00%", "Accuracy 15.00% <color=#00FF00FF>18.00%</color>" }));
        // One pack with two factors: 30 * 1 is compared with 30 * 2.
        view.Refresh([Pack(("HPAdd", 30)), 1, 2]);
        Assert.That(Rows(), Is.EqualTo(new[] { "Health 30 <color=#00FF00FF>60</color>" }));
        view.ShowGrowth(null, Pack(("HPAdd", 30)));
        Assert.That(Rows(), Is.EqualTo(new[] { "Health 0 <color=#00FF00FF>30</color>" }), "the first step");
        view.ShowGrowth(Pack(("HPAdd", 30)), Pack(("HPAdd", 30), ("HitRate", 100)));
        Assert.That(Rows(), Is.EqualTo(new[] { "Health 30", "Accuracy 0.00% <color=#00FF00FF>1.00%</color>" }), "something new comes");
        view.ShowGrowth(Pack(("HPAdd", 30)), null);
        Assert.That(Rows(), Is.EqualTo(new[] { "Health 30" }), "the last step");
        view.Close();
        Assert.That(Rows(), Is.Empty);
        // The page was spawned directly and not through UIManager, so the test removes it itself.
        EngineObject.DestroyNow(page);
    }

    [Test]
    public void HelpHasItsLines()
    {
        // In a verbatim string \n is a backslash and a letter; the panel has to turn the two into
        // a line break.
        UIManager.CreatePanel<SystemTips>(true, ["Arena", @"Win\nor learn"]);
        Run(.5f);
        Assert.That(Text<SystemTips>("content"), Is.EqualTo("Win\nor learn"));
        Click(new(20, 20));
        Assert.That(Shows<SystemTips>(), Is.False);
    }

    [Test]
    public void AButtonThatCoolsTakesNoSecondClick()
    {
        var cooling = new ButtonCoolTimerManager();
        cooling.Init();
        var button = new SceneObject("Button", ui: true).Add<Button>();
        // The tuple is evaluated from left to right, so the first Click starts the cooling, the
        // second is refused, and interactable is read after both.
        Assert.That((cooling.Click(button, 1), cooling.Click(button, 1), button.interactable), Is.EqualTo((true, false, false)));
        Run(1.1f);
        Assert.That((button.interactable, cooling.Click(button, 1)), Is.EqualTo((true, true)));
        // The click before this started a new second of cooling; Clear has to give the button back
        // at once.
        cooling.Clear();
        Assert.That(button.interactable);
    }
}
