/*
 * Asks one question against the clock and sends the chosen answer, or word that the player gives
 * up. Opening and refreshing both end in SetAnswerInfo, which forgets the last answer, draws the
 * options and starts the countdown. Clicking an option only notes it and redraws; Confirm sends
 * it. The panel hides after an answer, after giving up and when the time is over.
 */
namespace Vela.Client;

/// <summary>Where a single question comes up.</summary>
public enum Answer_FunctionTypes { ANSWER_FUNCTION_TPYE_NONE, ANSWER_FUNCTION_TPYE_TASK, ANSWER_FUNCTION_TPYE_GUILD, ANSWER_FUNCTION_TPYE_ESCORT, ANSWER_FUNCTION_TPYE_MAX }

/// <summary>One question, and so much time for it. One can also give up. Opened with its <see cref="Answer_FunctionTypes"/>, the question and the seconds.</summary>
public sealed class AnswerPanel : PanelLogic
{
    const string CountTimer = "AnswerPanel";
    const float Width = 700, Height = 360, HeightForCart = 400;

    Answer_FunctionTypes currentType;
    int currentQuestion;
    string answer = "";

    protected override bool ComesByItself => true;

    public override void OnInit()
    {
        BindButton(Child<Button>("Confirm"), () =>
        {
            // Empty means that nothing is chosen yet, so the panel stays open.
            if (answer.Length == 0)
                return;
            MessageHandler.OnLogicAnswerQusetion((int)currentType, currentQuestion, AnswerManager.GetAnswerString(answer));
            HideSelf();
        });
        BindButton(Child<Button>("Cancel"), () => SystemPrompt.ShowMsgBox("", Local("AnswerPanel_Forgive"), PromptType.Style.CANCEL_OK, _ =>
        {
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ANSWER, [(int)MessageDefine.C2S_Answer_SubMsg.C2S_ANSWER_SUBMSG_STOP, (int)currentType]);
            HideSelf();
        }));
    }

    public override void OnOpen(Args? showParams) => OnRefresh(showParams);

    public override void OnRefresh(Args? showParams)
    {
        // Arguments of another shape are ignored, and the panel keeps what it has.
        if (showParams is [int type, int question, int time])
            SetAnswerInfo((Answer_FunctionTypes)type, question, time);
    }

    /// <param name="time">In seconds.</param>
    public void SetAnswerInfo(Answer_FunctionTypes type, int question, int time)
    {
        (currentType, currentQuestion, answer) = (type, question, "");
        Write("Question", GetString(question, StringType.Question));
        var isForCart = type == Answer_FunctionTypes.ANSWER_FUNCTION_TPYE_ESCORT;
        Show("EarningsIncrease", isForCart);
        Child<UIRect>("BG").sizeDelta = new(Width, isForCart ? HeightForCart : Height);
        ShowOptions();
        TimerManager.AddTimerCount(CountTimer, time, (left, _) =>
        {
            Write("CountDown", left > 0 ? $"({left})" : "");
            // Running out of time sends nothing, unlike giving up.
            if (left <= 0)
                HideSelf(); // nobody waits for the answer any more
        });
    }

    void ShowOptions()
    {
        Child<Button>("Confirm").ShowReady(answer.Length > 0 ? null : Local("ChooseAnAnswer"));
        // An option is a text's key and also the answer that is sent: "11,12" makes two rows. An
        // unknown question makes none, so Confirm has nothing to send.
        Child<LoopList>("Options").Show(AnswerData.GetTpl(currentQuestion)?.Option.Split(',') ?? [], (row, option) =>
        {
            row.Write("Text", GetString(option, StringType.Question));
            row.Show("Chosen", option == answer);
            BindButton(row.Get<Button>("Option"), () =>
            {
                answer = option;
                // Moves the mark and readies Confirm, but not from within the click of a row that
                // is itself redrawn.
                DrawSoon(ShowOptions);
            });
        });
    }

    /// <summary>
    /// Otherwise the countdown would go on writing to a panel that was left, and hide it at 0 even
    /// if it had been opened again.
    /// </summary>
    protected override void OnLeave() => TimerManager.Destroy(CountTimer);
}
