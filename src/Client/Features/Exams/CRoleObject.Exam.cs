using static Vela.Client.AnswerFunctionTypes;

namespace Vela.Client;

public partial class CRoleObject // exams. In the second round it goes from one examiner to the next
{
    const int ExamEntry = 123, SecondRound = (int)ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND;
    const float NearExaminer = 3, BesideExaminer = 1;

    [RoleTable(DataViewRecordNameDefine.ExamAnswerRec)]
    public ExamAnswerRecordData examAnswerRecordData { get; } = new();

    /// <summary>Gets true when there is another question, and false when an answer has ended a round.</summary>
    public UserDelegate examStepOverCallback { get; } = new();

    /// <summary>The examiner has been asked to begin.</summary>
    public static bool BStartExam { get; set; }

    static int QuestionsPerRound => Math.Max(1, GameConfigManager.GetIntVal("QuizEachCount"));

    static bool IsUnderWay(ExamAnswerRecordItem exam) => exam.AnswerNum < ExamRules.QuestionsOf(exam.Type, GameConfigManager.GetIntVal);

    /// <summary>Whether an exam of a kind is under way; only the second round can be over.</summary>
    public bool CheckExamState(int type) => type != SecondRound || examAnswerRecordData.GetRecordItem(type) is { } exam && IsUnderWay(exam);

    /// <summary>Lists the second round among the tasks while it is under way.</summary>
    /// <param name="bFrist">It was so before the list was there.</param>
    public void CheckExamState(ExamAnswerRecordItem item, bool bFrist)
    {
        if (item.Type == ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND && IsUnderWay(item))
            mPlayerMainPanel.Alive()?.OnTaskAdd(SpecialTaskType.Exam, ExamEntry, bFrist);
    }

    /// <summary>The round that the role is in; none when it isn't in the exam.</summary>
    public ExamAnswerSecondTpl? GetExamRound() => examAnswerRecordData.GetRecordItem(SecondRound) is { } exam && IsUnderWay(exam)
        ? ExamAnswerSecondRoundData.GetTpl(exam.AnswerNum / QuestionsPerRound + 1) : null;

    /// <summary>Goes to the examiner of the present round.</summary>
    public void OnQuizFindNPC()
    {
        if (GetExamRound() is not { } round || TargetPositionData.GetTpl(round.NpcID) is not { } place)
            return;
        CheckTaskCrossMap(place, GetSpecialTaskID(SpecialTaskType.Exam, ExamEntry));
        AutoMove(round.NpcID, NearExaminer, () =>
        {
            if (BStartExam)
                UIManager.CreatePanel<ExaminationPanel>(true, [SecondRound]);
            else
                BStartExam = MessageHandler.OnLogicExamStart(SecondRound);
            ObjectManager.mRole?.FlyOff(null); // another object than this, if the way led into another scene
        }, BesideExaminer, AutoMoveMode.PLANE);
    }

    /// <summary>The exam whose page the player has closed between an answer and the next question, which is on its way and unwanted; 0 for none.</summary>
    internal int leftExam { get; set; }

    /// <summary>The kind whose question came before its row; 0 for none.</summary>
    int _asksWithRow;

    /// <summary>The server asks while the page is closed. In the second round one hears it beside the examiner alone.</summary>
    public void StartExam(int type)
    {
        var isUnwanted = type == leftExam;
        if (isUnwanted)
            leftExam = 0;
        if (isUnwanted || type == (int)ANSWER_FUCTION_TYPE_DAILY && bStartGuildQuiz)
            return;
        _asksWithRow = examAnswerRecordData.HasKey(type) ? 0 : type;
        if (type != SecondRound || GetExamRound() is { } round && TargetPositionData.GetTpl(round.NpcID) is { } place && place.SceneID == GameSceneManager.sceneID &&
            MathUtils.Distance2DLessEqual(Position, new(place.PosX, place.PosY, place.PosZ), NearExaminer + BesideExaminer))
            UIManager.CreatePanel<ExaminationPanel>(true, [type]);
    }

    /// <param name="b">There is another question; otherwise an answer has been counted.</param>
    public void OnExamStepOver(bool b, int type)
    {
        if (UIManager.GetPanelScript<ExaminationPanel>() is not { isShowing: true } page)
            return;
        examStepOverCallback.ExecuteCalls([b]);
        if (b || type != SecondRound || page.Answered % QuestionsPerRound != 0)
            return;
        var isUnderWay = page.Answered < ExamRules.QuestionsOf(ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND, GameConfigManager.GetIntVal);
        UIManager.HidePanel(nameof(ExaminationPanel));
        SystemText.ShowNoneSystemText(GetString(isUnderWay ? "Notice1" : "Notice2", StringType.Examination), 2);
    }

    public void EndExam(int type, long copper, long exp)
    {
        UIManager.HidePanel(nameof(ExaminationPanel));
        leftExam = 0;
        List<PackDataViewBaseItem> rewards = [];
        if (copper > 0)
            rewards.Add(new() { itemInfo = UtilsItem.GetCapitalItemInfo(MoneyRecordData.CapitalType.CAPITAL_COPPER), stackNumber = (int)Math.Min(copper, int.MaxValue) });
        if (exp > 0)
            rewards.Add(new() { itemInfo = UtilsItem.GetItemInfo(UtilsItem.GetExpStrId("LevelExp").ToString(), 0), expNumber = exp });
        if (rewards.Count > 0)
            RewardPanel.ShowAward(bTask: false, "", rewards);
        if (type != SecondRound)
            return;
        BStartExam = false; // tomorrow there is another
        mPlayerMainPanel.Alive()?.OnTaskComplete(SpecialTaskType.Exam, ExamEntry);
    }

    /// <summary>An examiner has something to ask it today; one who leads to no exam always has.</summary>
    public bool HasExamWith(CNpcObject examiner) =>
        TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(examiner.mNpcInfo?.Way.ToString() ?? "", allowNull: true) is not { } way ||
        IsWayOpen(way) && (examAnswerRecordData.GetRecordItem(way.Number) is not { } exam || IsUnderWay(exam));

    static void MarkExaminers(Args? args) => mPlayerHeadPanel.Alive()?.MarkExaminers();

    partial void OnRoleReadyQuiz()
    {
        examAnswerRecordData.RegistCallback(OnExamRecordChange);
        OnFuncActivityReady.AppendCalls(MarkExaminers);
    }

    partial void OnRoleRemoveQuiz()
    {
        examAnswerRecordData.UnRegistCallback(OnExamRecordChange);
        OnFuncActivityReady.RemoveCalls(MarkExaminers);
    }

    /// <summary>An exam begins, or is over.</summary>
    void OnExamRecordChange(RecordMode mode, int type, ExamAnswerRecordItem item)
    {
        MarkExaminers(null);
        if (mode == RecordMode.ADD)
        {
            if (type == SecondRound)
                BStartExam = false;
            CheckExamState(item, bFrist: false);
            if (type == _asksWithRow)
                StartExam(type);
        }
        else if (mode == RecordMode.REMOVE && type == SecondRound || examAnswerRecordData.GetData().Count == 0)
            mPlayerMainPanel.Alive()?.OnTaskComplete(SpecialTaskType.Exam, ExamEntry);
    }
}
