using Vela.Client.Core;
using Vela.Server.Protocol;
using static Vela.Client.AnswerFunctionTypes;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Exams beside a server that asks as it likes.</summary>
public class ExamsElsewhereTests : ElsewhereTests
{
    static AnswerTpl Question => TemplateManager.GetTemplateData<AnswerData>()!.GetAll().First();

    void Begin(AnswerFunctionTypes exam) => Tell(() => Record(DataViewRecordNameDefine.ExamAnswerRec).AddRow((int)exam, 0L, 0, 0, Question.ID));

    void Ask(AnswerFunctionTypes exam) => Say(CallbackDefine.SERVER_CUSTOMMSG_ANSWER, (int)S2C_Answer_SubMsg.S2C_ANSWER_SUBMSG_START, (int)exam);

    void Answer()
    {
        var option = Shown<ExaminationPanel>().uiComBind!.Get<UIToggle>("Answer1")!;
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
        Tell(() => Record(DataViewRecordNameDefine.ExamAnswerRec).SetInt(0, 2, 1)); // one is answered; the question stays
        Ask(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Answer();
        Assert.That(Asked.Count(static asked => asked.StartsWith("CLIENT_CUSTOMMSG_ANSWER")), Is.EqualTo(2));
    }

    [Test]
    public void AnExamOpensAlsoWhereItsQuestionComesBeforeItsRow()
    {
        Ask(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Begin(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Answer();
    }

    [Test]
    public void AQuizMayBeginByItselfAfterAnExam()
    {
        Begin(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Ask(ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);
        Answer();
        Say(CallbackDefine.SERVER_CUSTOMMSG_EXAM_ANSWER, (int)S2CExamAnswerMsg.S2C_EXAM_ANSWER_CLOSE, (int)ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND, 0L, 0L);
        Assert.That(UIManager.GetPanelScript<ExaminationPanel>() is { isShowing: true }, Is.False);
        Begin(ANSWER_FUCTION_TYPE_DAILY);
        Ask(ANSWER_FUCTION_TYPE_DAILY);
        Shown<ExaminationPanel>();
    }
}
