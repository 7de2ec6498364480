/*
 * Drives the exam panel with rows and messages that the test sends itself, in orders and at
 * moments of its choosing. Begin writes the row of an exam, Ask sends the message that starts a
 * question, and Answer ticks the first option in the panel. What the client sends back is counted
 * with Times, and otherwise the tests look at whether the panel is open. Row and message are
 * separate, so a test can send one without the other or turn them round.
 */
using Vela.Server.Protocol;
using static Vela.Client.AnswerFunctionTypes;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Exams beside a server that asks as it likes.</summary>
public class ExamsElsewhereTests : OwnServerTests
{
    static AnswerTpl FirstQuestion => TemplateManager.GetTemplateData<AnswerData>()!.GetAll().First();

    /// <summary>
    /// The third value is how many questions are answered, the column that tests later set with
    /// SetInt(0, 2, 1). The question is the first of the table, as any existing one will do.
    /// </summary>
    void Begin(AnswerFunctionTypes exam) => Tell(() => Record(ExamAnswerRec).AddRow((int)exam, 0L, 0, 0, FirstQuestion.ID));

    void Ask(AnswerFunctionTypes exam) => Say(CallbackDefine.SERVER_CUSTOMMSG_ANSWER, (int)S2C_Answer_SubMsg.S2C_ANSWER_SUBMSG_START, (int)exam);

    void Answer()
    {
        var option = Shown<ExaminationPanel>().uiComBind!.Get<UIToggle>("Answer1")!;
        // Fails here if the options are still locked after the last answer, and not later at a
        // count that is one too low.
        Assert.That(option.interactable);
        option.isOn = true;
        _game.Run(.3);
    }

    [Test]
    public void TheSameQuestionCanComeTwiceRunning()
    {
        Begin(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Ask(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Answer();
        Tell(() => Record(ExamAnswerRec).SetInt(0, 2, 1)); // one is answered; the question stays
        Ask(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Answer();
        // The question's id was the same both times, so the panel must take the message and not a
        // changed id as the sign of a new question.
        Assert.That(Times("CLIENT_CUSTOMMSG_ANSWER"), Is.EqualTo(2));
    }

    /// <summary>The next question may come at once, and lies where the last one was.</summary>
    [Test]
    public void ADoubleTapAnswersOneQuestion()
    {
        Begin(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Ask(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Answer();
        // Row and message go out directly here, so that the test itself steps up to the first
        // moment at which the option can be ticked again.
        Record(ExamAnswerRec).SetInt(0, 2, 1);
        ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ANSWER, (int)S2C_Answer_SubMsg.S2C_ANSWER_SUBMSG_START, (int)ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        var option = UIManager.GetPanelScript<ExaminationPanel>()!.uiComBind!.Get<UIToggle>("Answer1")!;
        _game.RunUntil(() => option.interactable);
        // A tick at that very moment is taken for the second half of a double tap and not sent.
        // After another .3 seconds the same option answers the new question.
        option.isOn = true;
        _game.Run(.3);
        Assert.That(Times("CLIENT_CUSTOMMSG_ANSWER"), Is.EqualTo(1));
        Answer();
        Assert.That(Times("CLIENT_CUSTOMMSG_ANSWER"), Is.EqualTo(2));
    }

    [Test]
    public void AnExamCanBeLeftAsTheNextQuestionComes()
    {
        Begin(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Ask(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Answer();
        Record(ExamAnswerRec).SetInt(0, 2, 1);
        ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ANSWER, (int)S2C_Answer_SubMsg.S2C_ANSWER_SUBMSG_START, (int)ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        var panel = UIManager.GetPanelScript<ExaminationPanel>()!;
        // The panel is closed at the first moment of the new question, while it is still changing
        // over, and must stay closed.
        _game.RunUntil(() => panel.uiComBind!.Get<UIToggle>("Answer1")!.interactable);
        Press(panel, "CloseBtn");
        Assert.That(UIManager.GetPanelScript<ExaminationPanel>() is { isShowing: true }, Is.False);
    }

    [Test]
    public void AnExamOpensAlsoWhereItsQuestionComesBeforeItsRow()
    {
        // The message names an exam that has no row yet. The panel has to open once the row
        // follows, or Answer finds none.
        Ask(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Begin(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Answer();
    }

    [TestCase(4, true)]
    [TestCase(5, false)]
    public void ARoundEndsWithItsLastAnswerThoughItsRowCountsItLater(int before, bool isOver)
    {
        const int exam = (int)ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND;
        // The row is not touched again after this, so the panel must add the answer just given by
        // itself: 4 and one more end the round when the result comes, while 5 and one more do not.
        Tell(() => Record(ExamAnswerRec).AddRow(exam, 0L, before, 0, FirstQuestion.ID));
        Show<ExaminationPanel>(exam);
        Answer();
        Say(CallbackDefine.SERVER_CUSTOMMSG_EXAM_ANSWER, (int)S2CExamAnswerMsg.S2C_EXAM_ANSWER_RESULT, exam);
        Assert.That(UIManager.HasPanel<ExaminationPanel>(), Is.EqualTo(!isOver));
    }

    [Test]
    public void AQuizMayBeginByItselfAfterAnExam()
    {
        Begin(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Ask(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Answer();
        // The server closes the exam here, so the panel goes without the player's doing and a quiz
        // may open it again.
        Say(CallbackDefine.SERVER_CUSTOMMSG_EXAM_ANSWER, (int)S2CExamAnswerMsg.S2C_EXAM_ANSWER_CLOSE, (int)ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND, 0L, 0L);
        Assert.That(UIManager.GetPanelScript<ExaminationPanel>() is { isShowing: true }, Is.False);
        Begin(ANSWER_FUCTION_TYPE_DAILY);
        Ask(ANSWER_FUCTION_TYPE_DAILY);
        Shown<ExaminationPanel>();
    }

    [Test]
    public void AQuizMayBeginByItselfAfterAnExamThatWasLeft()
    {
        Begin(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Ask(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Answer();
        Press(Shown<ExaminationPanel>(), "CloseBtn");
        Begin(ANSWER_FUCTION_TYPE_DAILY);
        Ask(ANSWER_FUCTION_TYPE_DAILY);
        Press(Shown<ExaminationPanel>(), "CloseBtn");
        // The player left this exam with the button, and having opened and closed a quiz since
        // does not undo that.
        Ask(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Assert.That(UIManager.GetPanelScript<ExaminationPanel>() is { isShowing: true }, Is.False, "the next question of the exam is still unwanted");
    }

    [TestCase(false)]
    [TestCase(true)]
    public void AGuildsQuestionIsAnsweredOnceUnlessItEndsBefore(bool endsBefore)
    {
        QuizPanel.ShowQuizPanel(FirstQuestion.ID, timeDown: 6, ANSWER_FUCTION_TYPE_GUILD);
        _game.Run(1);
        // Ticking alone sends nothing: the answer goes out when the 6 seconds are over. A stop
        // that comes before then leaves the count at 0.
        Main.sceneObject.FindRecursively("Question1")!.Get<UIToggle>()!.isOn = true;
        if (endsBefore)
            Say(CallbackDefine.SERVER_CUSTOMMSG_ANSWER, (int)S2C_Answer_SubMsg.S2C_ANSWER_SUBMSG_STOP, (int)ANSWER_FUCTION_TYPE_GUILD);
        _game.Run(6);
        Assert.That(Times("CLIENT_CUSTOMMSG_ANSWER"), Is.EqualTo(endsBefore ? 0 : 1));
    }
}
