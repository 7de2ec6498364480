/*
 * Runs one exam, or the quiz of the day, from the first question to the last. OnRefresh fixes the
 * type and forgets the question in hand, Draw puts the record's question on the toggles, and
 * Choose sends the answer and marks it at once from the template. OnExamStepOver then either lets
 * the next question in or ends the run. The flag _isNext ties these together: only while it is set
 * may Draw replace the question, so the marks stay visible until the server goes on.
 */
using static Vela.Client.AnswerFunctionTypes;

namespace Vela.Client;

/// <summary>
/// An exam, or the quiz of the day: one question after the other. As soon as one has chosen, it shows what was right. Opened with one
/// of <see cref="AnswerFunctionTypes"/>.
/// </summary>
public sealed class ExaminationPanel : PanelLogic
{
    const string ClockTimer = "ExaminationPanelRepeatTimeKey", CloseTimer = "ExaminationPanelCloseTimeKey";
    const int QuizOfDay = 21, BusyWithGuild = 160060;
    const float nextCoolTime = 2.5f;

    readonly UIToggle[] questionItems = new UIToggle[4];

    AnswerFunctionTypes curType;
    /// <summary>
    /// 0 in curQuestionID means that nothing is drawn yet. _answered is the record's count when the
    /// question was drawn, and _wrong the wrong answers at the last tick of the clock.
    /// </summary>
    int curQuestionID, _answered, _wrong;
    string[] options = [];
    string currentAnswer = "";
    /// <summary>The server has a question that isn't answered yet: it stands in the record by now, or will in a moment.</summary>
    bool _isNext;

    /// <summary>With the last answer, which the record may count a moment later.</summary>
    internal int Answered => Math.Max(Exam?.AnswerNum ?? 0, _isNext ? 0 : _answered + 1);

    /// <summary>
    /// Null while the record has no row for this type; Draw and OnRefresh then hide the panel.
    /// </summary>
    ExamAnswerRecordItem? Exam => Role?.examAnswerRecordData.GetRecordItem((int)curType);

    static string Local(int key, params Args args) => GetString(key.ToString(), StringType.Examination, args);

    /// <summary>Who comes by a link asks the server to begin. In the second round one goes to the examiner.</summary>
    [WayIn]
    static Args? Begin(Args usual, Args param)
    {
        if (usual is not [int type] || Role is not { } role)
            return null;
        if (type == (int)ANSWER_FUCTION_TYPE_DAILY && role.bStartGuildQuiz)
            SystemText.ShowNoneSystemText(BusyWithGuild, null);
        else if (type == (int)ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND && role.CheckExamState(type))
            role.OnQuizFindNPC();
        else
            MessageHandler.OnLogicExamStart(type);
        // No path hands back arguments: after OnLogicExamStart it is the server's question,
        // handled in OnExamQuestion, that starts the exam.
        return null;
    }

    public override void OnInit()
    {
        BindButton(Child<Button>("CloseBtn"), () =>
        {
            // Leaving between an answer and the next question is noted on the role;
            // OnLogicExamStart sets the note back to 0.
            if (!_isNext && Role is { } role)
                role.leftExam = (int)curType;
            HideSelf();
        });
        for (var i = 0; i < questionItems.Length; i++)
        {
            // Each callback needs its own copy: the loop's variable is shared, and would be 4 for
            // all of them by the time of a click.
            var option = i;
            questionItems[i] = Child<UIToggle>($"Answer{i + 1}");
            BindToggle(questionItems[i], isOn =>
            {
                if (isOn)
                    Choose(option);
            }, handler: () => curQuestionID == 0 || !IsMomentOver); // before the first question, or meant for the one before
        }
    }

    public override void OnOpen(Args? showParams)
    {
        // The record's change and the step callback may come in either order. Both lead to Draw,
        // which waits until the two agree.
        Follow(Draw, Role?.examAnswerRecordData);
        Listeners.Add(Role?.examStepOverCallback, OnExamStepOver);
        TimerManager.AddTimerRepeat(ClockTimer, 1, _ => ShowClock());
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        // Without a type the question in hand stays. With one, the 0 makes Draw's comparison fail
        // even if the new exam has the same question and count.
        if (showParams is [int type])
            (curType, _isNext, curQuestionID) = ((AnswerFunctionTypes)type, true, 0); // two exams may ask the same
        if (Exam is not { } exam)
        {
            HideSelf();
            return;
        }
        var isQuiz = curType == ANSWER_FUCTION_TYPE_DAILY;
        // Taken before ShowClock runs, so that old mistakes don't show as a fresh penalty: 5
        // answered and 3 correct give 2, and 2 > 2 is false.
        _wrong = exam.AnswerNum - exam.CorrectNum;
        Write("TextEventName", Local(isQuiz ? 8 : 7));
        Write("text_timedesc", Local(isQuiz ? 10 : 9));
        Write("text_tips", isQuiz ? "" : Local(curType == ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND ? 14 : 13));
        BindIcon(Child<UIImage>("img_Exam"), isQuiz ? "events_quiz" : curType == ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND ? "events_exam1" : "events_exam2");
        Show("ItemParent", isQuiz);
        if (isQuiz)
            Child<ItemRow>("ItemParent").Show(GameConfigManager.GetIntVal("DailyQuizRewardID"));
        // OnLeave destroys the timer that unlocks this button, so a panel left during that wait
        // would otherwise open with it locked.
        Child<Button>("CloseBtn").interactable = true;
        Draw();
        ShowClock();
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(ClockTimer);
        TimerManager.Destroy(CloseTimer);
    }

    void Draw()
    {
        if (Exam is not { } exam)
        {
            HideSelf(); // it is over
            return;
        }
        Write("text_rightnum", Local(3, exam.CorrectNum));
        // The count is compared along with the question, so the same question asked again after
        // another answer is still drawn as new. The number of right answers above is written even
        // when this returns.
        if (!_isNext || (exam.CurQuestion, exam.AnswerNum) == (curQuestionID, _answered) || AnswerData.GetTpl(exam.CurQuestion) is not { } question)
            return;
        AskAnew();
        (_answered, curQuestionID, currentAnswer, options) = (exam.AnswerNum, question.ID, question.AnswerID, question.Option.Split(','));
        // With 0 answered this is question 1.
        Write("text_questionprogress", Local(6, exam.AnswerNum + 1, ExamRules.QuestionsOf(curType, GameConfigManager.GetIntVal)));
        Write("text_question", GetString(question.ID, StringType.Question));
        foreach (var (i, item) in questionItems.Index())
        {
            item.sceneObject.SetActive(i < options.Length);
            if (i >= options.Length)
                continue;
            // Cleared without the callback, then unlocked, since Choose locked it for the previous
            // question.
            item.Set(false, sendCallback: false);
            item.interactable = true;
            item.sceneObject.FindChild<Text>("Background/text_answer")!.text = GetString(options[i], StringType.Question);
            Mark(item, isRight: false, isWrong: false);
        }
    }

    static void Mark(UIToggle item, bool isRight, bool isWrong)
    {
        item.sceneObject.FindChild("img_right")!.SetActive(isRight);
        item.sceneObject.FindChild("img_wrong")!.SetActive(isWrong);
    }

    /// <summary>
    /// Sends the option's text key, not its place, and judges without waiting for the reply. If the
    /// third option is right and the first was chosen, the first gets the wrong mark and the third
    /// the right one.
    /// </summary>
    void Choose(int chosen)
    {
        _isNext = false;
        MessageHandler.OnLogicAnswerQusetion((int)curType, curQuestionID, options[chosen]);
        for (var i = 0; i < options.Length; i++)
        {
            // All are locked, so that one question can't be answered twice.
            questionItems[i].interactable = false;
            Mark(questionItems[i], options[i] == currentAnswer, i == chosen && options[i] != currentAnswer);
        }
    }

    void OnExamStepOver(Args? args)
    {
        if (args is [true])
        {
            _isNext = true;
            DrawSoon(Draw);
            return;
        }
        var close = Child<Button>("CloseBtn");
        close.interactable = false;
        // Closing is held back for this wait only; OnLeave cancels the timer.
        TimerManager.AddDelayTimer(CloseTimer, nextCoolTime, _ => close.interactable = true);
    }

    /// <summary>An exam tells how long it has taken, with so many seconds more for each wrong answer. The quiz ends with its day.</summary>
    void ShowClock()
    {
        if (Exam is not { } exam)
            return;
        var (wrong, cost) = (exam.AnswerNum - exam.CorrectNum, GameConfigManager.GetIntVal("QuizFailAddCount"));
        var isQuiz = curType == ANSWER_FUCTION_TYPE_DAILY;
        var added = Child<Text>("text_addtime");
        added.text = $"+{cost}";
        // Visible from the tick that finds a new mistake to the next one: going from 2 to 3 wrong
        // shows it, then 3 > 3 hides it.
        added.sceneObject.SetActive(!isQuiz && wrong > _wrong);
        _wrong = wrong;
        // With a cost of 10, 95 seconds and 3 wrong answers count as 125. The quiz uses its
        // activity's end instead, or 24:00 if none is given.
        Write("text_timenum", isQuiz ? UtilTools.ConvertSecsToHMS((int)UtilTools.GetTimeWithoutWeekday(DailyActivityData.GetTpl(QuizOfDay)?.sEndTime ?? "24:00"))
            : UtilTools.ConvertSecsToMinute((int)(UtilTools.GetTotleSeconds() - exam.BeginTime) + wrong * cost));
    }
}
