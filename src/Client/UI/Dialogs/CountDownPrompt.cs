/*
 * UpdateContent puts a question into m_promptData and, for CANCEL_OK, starts a count under the
 * panel's name. The buttons and the end of the count go through Answer, which takes the question
 * out, calls its callback and hides the box unless another question has arrived. Leaving the panel
 * drops the question without calling anybody.
 */
namespace Vela.Client;

/// <summary>A question that cancels itself when its time is over.</summary>
public class CountDownPrompt : DialogPanel
{
    /// <summary>
    /// The question that still waits for an answer, or null. It's emptied before its callback runs,
    /// so it can't be answered twice.
    /// </summary>
    PromptType? m_promptData;
    Text labTitle = null!, labContent = null!, countDownText = null!;
    Button btnCancel = null!;

    /// <param name="countDownTime">In seconds; without a cancel button nothing is counted.</param>
    public static void ShowMsgBox(string strTitle, string strContent, int countDownTime, string enemyname, PromptType.Style style = PromptType.Style.OK,
        PromptType.CallFunction? funOk = null, object? argsOk = null, PromptType.CallFunction? funCancel = null, object? argsCancel = null)
    {
        var question = new PromptType
        {
            title = strTitle, content = strContent, countDownTime = countDownTime, style = style,
            callback_ok = funOk, okParam = argsOk, callback_cancel = funCancel, cancelParam = argsCancel,
        };
        // The panel is created without arguments; the question follows through CallPanelFunc.
        UIManager.CreatePanel<CountDownPrompt>();
        UIManager.CallPanelFunc<CountDownPrompt>((panel, _) => ((CountDownPrompt)panel).UpdateContent(question), null);
    }

    /// <summary>For <see cref="UIManager.CallPanelFunc{T}(UIManager.OnCallView, Args)"/>, with a <see cref="PromptType"/>.</summary>
    public static void CreateSystemPromptCallback(PanelLogic panel, Args? args)
    {
        if (panel is CountDownPrompt box && args is [PromptType question, ..])
            box.UpdateContent(question);
    }

    public override void OnInit()
    {
        base.OnInit();
        (labTitle, labContent, countDownText) = (Child<Text>("title"), Child<Text>("content"), Child<Text>("cancelText"));
        btnCancel = Child<Button>("cancel");
        // The callback is looked up at the press, so one binding serves whichever question is
        // current.
        BindButton(Child<Button>("sure"), () => Answer(m_promptData?.callback_ok));
        BindButton(btnCancel, Cancel);
        BindButton(Child<Button>("CloseBtn"), Cancel, ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is [PromptType question, ..])
            UpdateContent(question);
    }

    protected override void OnLeave()
    {
        m_promptData = null;
        TimerManager.Destroy(name);
    }

    /// <summary>Asks in place of what was asked before, which counts as cancelled.</summary>
    public void UpdateContent(PromptType question)
    {
        var before = m_promptData;
        m_promptData = question;
        (labTitle.text, labContent.text) = (question.title, question.content);
        btnCancel.sceneObject.SetActive(question.style != PromptType.Style.OK);
        // Stops the last question's count even if the new one has none.
        TimerManager.Destroy(name);
        // A negative time counts as 0. The other styles, NONE included, have no count even though
        // their cancel button shows.
        if (question.style == PromptType.Style.CANCEL_OK)
            TimerManager.AddTimerCount(name, Math.Max(question.countDownTime, 0), (left, _) =>
            {
                // A late tick of a replaced question must not cancel the new one.
                if (m_promptData != question)
                    return;
                countDownText.text = $"{Local("UI_Common_Cancel")}({left})";
                if (left < 1)
                    Cancel();
            });
        // Comes last, when the new question is already in place, so the old callback finds the box
        // in its new state.
        before?.callback_cancel?.Invoke(before);
    }

    void Cancel() => Answer(m_promptData?.callback_cancel);

    /// <summary>The answer may ask the next question.</summary>
    void Answer(PromptType.CallFunction? callback)
    {
        // Emptied first, so that a question asked from within the callback doesn't count this one
        // as cancelled. If one was asked, m_promptData is set again and the box stays.
        var question = m_promptData;
        m_promptData = null;
        callback?.Invoke(question);
        if (m_promptData is null && isShowing)
            HideSelf();
    }
}
