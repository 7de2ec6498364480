/*
 * Sits exams against the running server, which decides whether an answer counts. A test raises the
 * role's level, begins an exam with Begin and then answers by message, by command or through the
 * panel. Exam reads the client's copy of the row, one for each type of exam, so time has to pass
 * between an answer and a look at its count.
 */
namespace Vela.Client.Tests.Features;

public class ExamTests : InWorldTests
{
    const int First = (int)AnswerFunctionTypes.ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND, Daily = (int)AnswerFunctionTypes.ANSWER_FUCTION_TYPE_DAILY;

    /// <summary>
    /// The row is looked up at each call, so its numbers are current. It throws where the exam has
    /// no row, so an exam must have begun before.
    /// </summary>
    static ExamAnswerRecordItem Exam(int type) => Role.examAnswerRecordData.GetRecordItem(type)!.Value;

    void Begin(int type)
    {
        MessageHandler.OnLogicExamStart(type);
        _game.Run(.5);
    }

    [Test]
    public void OnlyTheOpenQuestionTakesAnAnswerAndOnlyOne()
    {
        Begin(First);
        Assert.That(Role.examAnswerRecordData.GetRecordItems(), Is.Empty, "a new role is too young");
        Do("level 14");
        Begin(First);
        var question = AnswerData.GetTpl(Exam(First).CurQuestion)!;
        // None of these three may count: the first has an answer that does not fit, the second
        // another question and the third another exam.
        MessageHandler.OnLogicAnswerQusetion(First, question.ID, "0");
        MessageHandler.OnLogicAnswerQusetion(First, question.ID + 1, question.AnswerID);
        MessageHandler.OnLogicAnswerQusetion(Daily, question.ID, question.AnswerID);
        _game.Run(.5);
        Assert.That(Exam(First).AnswerNum, Is.Zero);
        // The right answer is sent twice before any time passes, as by a double tap, and counts
        // once.
        MessageHandler.OnLogicAnswerQusetion(First, question.ID, question.AnswerID);
        MessageHandler.OnLogicAnswerQusetion(First, question.ID, question.AnswerID);
        _game.Run(.5);
        Assert.That((Exam(First).AnswerNum, Exam(First).CorrectNum), Is.EqualTo((1, 1)));
    }

    [Test]
    public void AnExaminerHasAMarkWhileThereIsAnExam()
    {
        static bool IsMarked()
        {
            var plates = UIManager.GetPanelScript<PlayerHeadPanel>()!.sceneObject.All<HeadInfoItem>();
            // Single also makes sure that exactly one head plate belongs to this examiner; none or
            // two would throw.
            return plates.Single(static plate => (plate.obj as CNpcObject)?.mConfig == 620001).Get<UICommonBind>()!.Get<SceneObject>("Quiz")!.activeSelf;
        }

        Do("goto 2 -14");
        _game.Run(1);
        Assert.That(IsMarked(), Is.False, "a new role is too young");
        Do("level 14");
        _game.Run(1);
        Assert.That(IsMarked());
        Begin(First);
        Do($"answer {First} 1 10");
        _game.Run(3);
        Assert.That(IsMarked(), Is.False, "it was sat today");
    }

    [Test]
    public void TheBuyerOfACartAsksWhatTheExamDoesnt()
    {
        Do("level 14");
        Begin(First);
        var asked = new List<int>();
        // The answer is given in the step of the loop, after the body has noted the question. The
        // loop ends when the row no longer names a question above 0.
        for (; Exam(First).CurQuestion is > 0 and var question; Do($"answer {First} 1"))
            asked.Add(question);
        Assert.That(asked, Has.Count.EqualTo(10));
        Assert.That(CartBuyer.Questions(ServerRole).Select(static question => question.ID), Is.Not.Empty.And.No.AnyOf([.. asked]));
    }

    [Test]
    public void TwoExamsAtOnceKeepTheirOwnCount()
    {
        Do("level 14");
        Begin(Daily);
        Do($"answer {Daily} 1 2");
        Begin(First);
        UIManager.CreatePanel<ExaminationPanel>(true, [Daily]);
        _game.Run(.5);
        const int questionColumn = 4;
        var exams = ServerRole.Record(DataViewRecordNameDefine.ExamAnswerRec);
        // The exam begun last has the last row. It gets the question that the daily one is at, so
        // the panel cannot tell the two apart by their question: it must show 1 of 10 and 0 right,
        // though two daily ones are answered.
        exams.SetInt(exams.GetRowCount() - 1, questionColumn, Exam(Daily).CurQuestion); // both may ask the same
        _game.Run(.5);
        UIManager.CreatePanel<ExaminationPanel>(true, [First]);
        _game.Run(.5);
        var names = UIManager.GetPanelScript<ExaminationPanel>()!.uiComBind!;
        Assert.That((names.Get<Text>("text_questionprogress")!.text, names.Get<Text>("text_rightnum")!.text), Is.EqualTo(("Question 1 of 10", "0 right")));
        UIManager.HidePanel(nameof(ExaminationPanel));
    }

    [Test]
    public void WhoeverGoesAfterAnAnswerIsNotCalledBack()
    {
        Do("level 14");
        Begin(First);
        UIManager.GetPanelScript<ExaminationPanel>()!.uiComBind!.Get<UIToggle>("Answer1")!.isOn = true;
        UIManager.GetPanelScript<ExaminationPanel>()!.uiComBind!.Get<Button>("CloseBtn")!.onClick.Raise();
        // Three seconds leave time for the next question to arrive, which must not open the panel
        // again. Beginning the exam once more does open it.
        _game.Run(3);
        Assert.That((Exam(First).AnswerNum, UIManager.HasPanel<ExaminationPanel>()), Is.EqualTo((1, false)));
        Begin(First);
        Assert.That(UIManager.HasPanel<ExaminationPanel>());
        UIManager.HidePanel(nameof(ExaminationPanel));
    }

    /// <summary>
    /// The draw runs through hundredths: 0 to 19 give -20 for its 0.2, the next ten, 20 to 29, give
    /// 30 for its 0.1, and from 30 on the bull goes straight.
    /// </summary>
    [TestCase(0, -20)]
    [TestCase(19, -20)]
    [TestCase(20, 30)]
    [TestCase(29, 30)]
    [TestCase(30, 0)]
    public void ABullTurnsAsideAsOftenAsItsTableSays(int draw, int angle) => Assert.That(HerdingRules.DrawAngle("-20:0.2,30:0.1", draw), Is.EqualTo(angle));
}
