/*
 * Checks the question box behind SystemPrompt.ShowMsgBox: its buttons, countdowns, replacement by
 * a newer question and the choice not to be asked again. Ask gives each question callbacks that
 * write "yes", "no" or "late" to _answers, so the list shows which of them ran, how often and in
 * what order. One question is open at a time, and a new one settles the one before it. Run lets
 * the box load and its time pass, so clicks and texts come after it.
 */
using static Vela.Client.Tests.UI.GamePanels;

namespace Vela.Client.Tests.UI;

public class SystemPromptTests
{
    GamePanels _panels = null!;
    List<string> _answers = null!;

    [SetUp]
    public void Start()
    {
        _panels = new();
        _answers = [];
    }

    [TearDown]
    public void End() => _panels.Dispose();

    /// <summary>
    /// Both limits are in seconds, and 0 means no countdown. The title is left empty, for which the
    /// box shows "Note".
    /// </summary>
    void Ask(string question, PromptType.Style style = PromptType.Style.CANCEL_OK, string key = "", int toClose = 0, int toSure = 0) =>
        SystemPrompt.ShowMsgBox("", question, style, _ => _answers.Add(question + " yes"), null, _ => _answers.Add(question + " no"), key: key,
            limitTimeToClose: toClose, limitTimeToSure: toSure, limitTimeCallBack: () => _answers.Add(question + " late"));

    [TestCase("sure", "Go? yes")]
    [TestCase("cancel", "Go? no")]
    [TestCase("title", null)]
    public void AButtonAnswersOnce(string button, string? answer)
    {
        Ask("Go?");
        Run(.5f);
        Assert.That((Text<SystemPrompt>("title"), Text<SystemPrompt>("content")), Is.EqualTo(("Note", "Go?")));
        Click<SystemPrompt>(button);
        Assert.That(_answers, Is.EqualTo(answer is null ? [] : new[] { answer }));
        Assert.That(Shows<SystemPrompt>(), Is.EqualTo(answer is null));
    }

    [Test]
    public void ANewQuestionAnswersTheOneBeforeAlsoWhileTheBoxIsLoading()
    {
        var chosen = -1;
        // Starts at -1, so the 1 expected below can only come from onChoose. This question doesn't
        // write to _answers.
        CoroutineBehavior.StartCoroutineTask(SystemPrompt.WaitMessageBox(2, "First?", onChoose: choice => chosen = choice));
        Ask("Second?", PromptType.Style.OK);
        Assert.That(_answers, Is.Empty);
        Ask("Third?");
        // A box with only an OK button has no "no" to give, so being replaced counts as "yes". The
        // others, which can be cancelled, get "no".
        Assert.That(_answers, Is.EqualTo(new[] { "Second? yes" }));
        Run(.5f);
        Assert.That((chosen, Text<SystemPrompt>("content")), Is.EqualTo((1, "Third?")));
        Ask("Fourth?");
        Click(new(20, 20)); // beside the box, and before anybody could read it
        Assert.That(Shows<SystemPrompt>());
        // A click beside the box counts as "no" only once the box has been up for a moment.
        Run(.5f);
        Click(new(20, 20));
        Assert.That(_answers, Is.EqualTo(new[] { "Second? yes", "Third? no", "Fourth? no" }));
        Assert.That(Shows<SystemPrompt>(), Is.False);
    }

    [TestCase(true)]
    [TestCase(false)]
    public void AQuestionWhoseBoxWasStillComingGoesWithAllPanels(bool isWorldLeft)
    {
        Ask("Stay?");
        if (isWorldLeft)
            UIManager.ClearAllPanel();
        else
            UIManager.HideAllPanel(all: true);
        // No frame has run since Ask, so the box is not there yet. The question has to be dropped
        // all the same, and without any answer.
        Assert.That(SystemPrompt.Current, Is.Null, "whoever waits for a free box would wait for ever");
        Run(.5f);
        Assert.That((Shows<SystemPrompt>(), _answers), Is.EqualTo((false, Array.Empty<string>())));
    }

    [Test]
    public void AnAnswerMayAskTheNextQuestion()
    {
        // The second question is asked from inside the first one's answer, so closing the first
        // must neither remove it nor answer it with "no".
        SystemPrompt.ShowMsgBox("", "Sell all?", PromptType.Style.CANCEL_OK, _ => Ask("Really?"), null, _ => _answers.Add("kept"));
        Run(.5f);
        Click<SystemPrompt>("sure");
        Run(.5f);
        Assert.That(Text<SystemPrompt>("content"), Is.EqualTo("Really?"));
        Click<SystemPrompt>("sure");
        Assert.That(_answers, Is.EqualTo(new[] { "Really? yes" }));
        Assert.That(Shows<SystemPrompt>(), Is.False);
    }

    /// <summary>Two that always ask again must neither chase each other without end nor get lost.</summary>
    [Test]
    public void QuestionsThatInsistTakeTurns()
    {
        // Being replaced counts as "no", and "no" asks again, so two of these would push each
        // other out for ever if each took over at once.
        void Insist(string question) => SystemPrompt.ShowMsgBox("", question, PromptType.Style.CANCEL_OK, _ => _answers.Add(question), null, _ => Insist(question));
        Insist("A");
        Insist("B");
        Run(.5f);
        Insist("C");
        for (var i = 0; i < 3; i++)
        {
            Run(.5f);
            Click<SystemPrompt>("sure");
        }
        // Each is answered exactly once, but the order of the turns is left open.
        Assert.That(_answers, Is.EquivalentTo(new[] { "A", "B", "C" }));
        Run(.5f);
        Assert.That(Shows<SystemPrompt>(), Is.False);
    }

    [TestCase(3, 0, "cancelText", "Cancel")]
    [TestCase(0, 3, "sureText", "OK")]
    [TestCase(3, 9, "cancelText", "Cancel")]
    public void ABoxThatWaitsLongEnoughGoesByItself(int toClose, int toSure, string counted, string caption)
    {
        Ask("Join?", toClose: toClose, toSure: toSure);
        Run(.5f);
        Assert.That(Text<SystemPrompt>(counted), Is.EqualTo(caption + " (3)"));
        // 1.6 s after asking the count is at 2, and after 4.2 s the box is gone. It ends with
        // "late", not with "yes" or "no".
        Run(1.1f);
        Assert.That(Text<SystemPrompt>(counted), Is.EqualTo(caption + " (2)"));
        Run(2.6f);
        Assert.That(_answers, Is.EqualTo(new[] { "Join? late" }));
        Assert.That(Shows<SystemPrompt>(), Is.False);
    }

    [Test]
    public void TheCountOfOneQuestionDoesntEndTheNext()
    {
        Ask("Join?", toClose: 2);
        Run(1);
        Ask("Leave?");
        // Well past the 2 s of the first question. Its only answer is the "no" from being
        // replaced.
        Run(3);
        Assert.That(_answers, Is.EqualTo(new[] { "Join? no" }));
        // The blank stays behind the caption because no count follows it.
        Assert.That(Text<SystemPrompt>("cancelText"), Is.EqualTo("Cancel "));
    }

    [Test]
    public void WhoeverWantsNoMoreQuestionsTodayIsAskedAgainTomorrow()
    {
        Ask("Spend?", key: "Spend");
        Run(.5f);
        Click<SystemPrompt>("NeverNotify");
        Click<SystemPrompt>("sure");
        Ask("Spend?", key: "Spend");
        // The second "yes" comes at once, without a frame or a box.
        Assert.That(_answers, Is.EqualTo(new[] { "Spend? yes", "Spend? yes" }));
        Clock.UseSteps(new DateTime(2030, 1, 2));
        Ask("Spend?", key: "Spend");
        Run(.5f);
        Assert.That(Shows<SystemPrompt>());
        Click<SystemPrompt>("cancel");
        // The choice is saved under its key, so it is cleared here to keep it out of later tests.
        Config.SaveTimePrefsKey("Spend", bClear: true);
    }

    [Test]
    public void TheStartUpScreenAsksAndHandsAnOpenQuestionOn()
    {
        var guide = new SceneObject("UpdateUI").Add<GuideUI>();
        guide.CreateBackPanel();
        // While the start-up screen is up, it takes the question itself and no SystemPrompt opens.
        // Once it is destroyed, the unanswered question moves to the usual box, with its
        // callbacks.
        Ask("Install?");
        Run(.5f);
        Assert.That(Shows<SystemPrompt>(), Is.False);
        guide.DestoryPanel();
        Run(.5f);
        Assert.That(Text<SystemPrompt>("content"), Is.EqualTo("Install?"));
        Click<SystemPrompt>("sure");
        Assert.That(_answers, Is.EqualTo(new[] { "Install? yes" }));
    }

    [Test]
    public void TheKingsCallCountsAndEndsOnlyItself()
    {
        // Finds the handler by its message id and invokes it by reflection. The null target works
        // because the method is static.
        var call = ServerCustom.Replies.Single(static r => r.Id == (int)CallbackDefine.SERVER_CUSTOMMSG_TRANSLATE_CONFIRM).Handler;
        var time = new ValueList();
        // Milliseconds: about 3 s are left after the first .5 s, and after 1.6 s the remaining 1.9
        // is shown as 2.
        time.AddInt32(3500);
        call.Invoke(null, [0, time, null]);
        Run(.5f);
        Assert.That(Text<SystemPrompt>("content"), Does.EndWith(" 3 s are left."));
        Run(1.1f);
        Assert.That(Text<SystemPrompt>("content"), Does.EndWith(" 2 s are left."));
        Run(3);
        Assert.That(Shows<SystemPrompt>(), Is.False);
    }
}
