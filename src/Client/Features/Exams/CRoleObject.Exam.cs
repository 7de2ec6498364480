using static Vela.Client.AnswerFunctionTypes;

namespace Vela.Client;

public partial class CRoleObject // the exam's second round, for which it goes from one examiner to the next
{
    const int ExamEntry = 123;
    const float NearExaminer = 3, BesideExaminer = 1;

    [RoleTable(DataViewRecordNameDefine.ExamAnswerRec)]
    public ExamAnswerRecordData examAnswerRecordData { get; } = new();

    /// <summary>The examiner has been asked to begin.</summary>
    public static bool BStartExam { get; set; }

    static int QuestionsPerRound => Math.Max(1, GameConfigManager.GetIntVal("QuizEachCount"));

    static bool IsUnderWay(ExamAnswerRecordItem exam) => exam.AnswerNum < QuestionsPerRound * GameConfigManager.GetIntVal("QuizRoundCount");

    /// <summary>Whether an exam of a kind is under way; only the second round can be over.</summary>
    public bool CheckExamState(int type) =>
        type != (int)ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND || examAnswerRecordData.GetRecordItem(type) is { } exam && IsUnderWay(exam);

    /// <summary>Lists the second round among the tasks while it is under way.</summary>
    /// <param name="bFrist">It was so before the list was there.</param>
    public void CheckExamState(ExamAnswerRecordItem item, bool bFrist)
    {
        if (item.Type == ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND && IsUnderWay(item))
            mPlayerMainPanel.Alive()?.OnTaskAdd(SpecialTaskType.Exam, ExamEntry, bFrist);
    }

    /// <summary>The round that the role is in; none when it isn't in the exam.</summary>
    public ExamAnswerSecondTpl? GetExamRound() => examAnswerRecordData.GetRecordItem((int)ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND) is { } exam
        ? ExamAnswerSecondRoundData.GetTpl(exam.AnswerNum / QuestionsPerRound + 1) : null;

    /// <summary>Goes to the examiner of the present round.</summary>
    public void OnQuizFindNPC()
    {
        if (GetExamRound() is not { } round || TargetPositionData.GetTpl(round.NpcID) is not { } place)
            return;
        CheckTaskCrossMap(place, GetSpecialTaskID(SpecialTaskType.Exam, ExamEntry));
        AutoMove(round.NpcID, NearExaminer, static () =>
        {
            if (BStartExam)
                UIManager.CreatePanel("ExaminationPanel", true, false, [(int)ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND]);
            else
                BStartExam = MessageHandler.OnLogicExamStart((int)ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND);
        }, BesideExaminer, AutoMoveMode.PLANE);
    }

    partial void OnRoleReadyQuiz() => examAnswerRecordData.RegistCallback(OnExamRecordChange);

    /// <summary>An exam begins, or is over.</summary>
    void OnExamRecordChange(RecordMode mode, int type, ExamAnswerRecordItem item)
    {
        if (mode == RecordMode.ADD)
            CheckExamState(item, bFrist: false);
        else if (mode == RecordMode.REMOVE && type == (int)ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND)
            mPlayerMainPanel.Alive()?.OnTaskComplete(SpecialTaskType.Exam, ExamEntry);
    }
}

public static partial class MessageHandler // exams
{
    public static bool OnLogicExamStart(int type) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_EXAM_ANSWER, [(int)MessageDefine.C2SExamAnswerMsg.C2S_EXAM_ANSWER_BEGIN, type]);
}
