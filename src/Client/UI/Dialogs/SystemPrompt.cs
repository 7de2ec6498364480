using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>
/// The game's message box. It asks one question at a time: a new one takes the place of the one before, which is answered
/// as by a tap beside the box. As long as there is a start-up screen, that shows the questions.
/// </summary>
public partial class SystemPrompt : PanelLogic
{
    const string CountTimer = "SyspromtClose", UsualSure = "573";
    const float OpenSeconds = .27f;

    /// <summary>The question that shows, or will once the box is loaded. None while its answer is given.</summary>
    static PromptType? m_promptData;

    /// <summary>What an answer asked at once although the next question was there already.</summary>
    static readonly Queue<PromptType> Later = [];

    Text labTitle = null!, labContent = null!, sureText = null!, cancelText = null!;
    Button btnSure = null!, btnCancel = null!, closeArea = null!;
    SceneObject ani = null!;
    UIToggle neverNotify = null!;

    /// <summary>What is asked now. Whoever changes or hides a box looks first whether it is still their own.</summary>
    public static PromptType? Current => m_promptData;

    /// <summary>Asks the player.</summary>
    /// <param name="strTitle">A text or its key; "Note" for none.</param>
    /// <param name="argsOk">Comes back with the box, as its <see cref="PromptType.okParam"/>.</param>
    /// <param name="limitTimeToSure">Seconds after which the box goes without an answer, and <paramref name="limitTimeCallBack"/> is called; 0 for never.</param>
    /// <param name="limitTimeToClose">The same, counted on the cancel button.</param>
    /// <param name="key">With a key the player can say not to be asked again today: then the answer is yes at once, without a box.</param>
    public static void ShowMsgBox(string strTitle, string strContent, PromptType.Style style = PromptType.Style.OK,
        PromptType.CallFunction? funOk = null, object? argsOk = null, PromptType.CallFunction? funCancel = null, object? argsCancel = null,
        string sureText = UsualSure, string cancelText = "", bool bSpaceCancel = true,
        int limitTimeToSure = 0, Action? limitTimeCallBack = null, int limitTimeToClose = 0, string key = "")
    {
        if (key.Length > 0 && Config.GetTimePrefsKey(key) == Clock.Now.DayOfYear)
        {
            funOk?.Invoke(null);
            return;
        }
        Ask(new()
        {
            title = strTitle, content = strContent, style = style, callback_ok = funOk, okParam = argsOk, callback_cancel = funCancel, cancelParam = argsCancel,
            sureText = sureText, cancelText = cancelText, bSpaceCancel = bSpaceCancel, prefsKey = key, isSaveTip = key.Length > 0,
            limitTimeToSure = limitTimeToSure, limitTimeCallBack = limitTimeCallBack, limitTimeToClose = limitTimeToClose,
        });
    }

    /// <summary>Asks and waits for the answer: 0 for the first button, 1 for the other. A box that goes unanswered counts as cancelled.</summary>
    public static IEnumerator WaitMessageBox(int buttonCount, string content, string confirmBtnString = "", string cancelBtnString = "", Action<int>? onChoose = null)
    {
        var choice = -1;
        var question = new PromptType
        {
            content = content, style = buttonCount == 1 ? PromptType.Style.OK : PromptType.Style.CANCEL_OK, sureText = confirmBtnString, cancelText = cancelBtnString,
            callback_ok = _ => choice = 0, callback_cancel = _ => choice = 1, bSpaceCancel = true,
        };
        Ask(question);
        while (choice < 0 && (m_promptData == question || Later.Contains(question)))
            yield return null;
        onChoose?.Invoke(choice < 0 ? buttonCount - 1 : choice);
    }

    static void Ask(PromptType question)
    {
        Tell(m_promptData?.SpaceCallback);
        if (m_promptData is { } asked)
            Later.Enqueue(asked);
        m_promptData = question;
        ShowQuestion();
    }

    /// <summary>Shows what is asked, if anything is: also when the start-up screen has gone in the middle of a question.</summary>
    internal static void ShowQuestion()
    {
        if (m_promptData is not { } question)
            return;
        if (Instance.Get<GuideUI>() is { } guide)
        {
            guide.ShowMsgBox(question.style == PromptType.Style.OK ? 1 : 2, question.content, GuideCaption(question.sureText), GuideCaption(question.cancelText),
                () => Answer(question.callback_ok), () => Answer(question.callback_cancel));
            StartCount(question, null, null);
        }
        else if (UIManager.GetPanelScript<SystemPrompt>() is { isShowing: true } box)
        {
            box.PlayOpenAnimation();
            box.ShowAll(question);
        }
        else
            UIManager.CreatePanel<SystemPrompt>();
    }

    /// <summary>That screen has usual captions of its own, which are there before the game's texts.</summary>
    static string GuideCaption(string text) => GetStringOrText(text) is var caption && caption != UsualSure ? caption : "";

    /// <summary>Gives the answer. Whoever gets it may ask the next question.</summary>
    static void Tell(PromptType.CallFunction? callback)
    {
        var question = m_promptData;
        m_promptData = null;
        try
        {
            callback?.Invoke(question);
        }
        catch (Exception e)
        {
            LogHelper.Exception(e);
        }
    }

    /// <summary>Gives the answer; then the box goes, unless there is another question.</summary>
    static void Answer(PromptType.CallFunction? callback)
    {
        Tell(callback);
        if (m_promptData is not null)
            return;
        if (Later.TryDequeue(out var next))
            Ask(next);
        else
            UIManager.HidePanel(nameof(SystemPrompt));
    }

    /// <summary>Counts the seconds on a button until the question goes by itself.</summary>
    static void StartCount(PromptType question, Text? sure, Text? cancel)
    {
        var (seconds, label) = question.limitTimeToClose > 0 ? (question.limitTimeToClose, cancel) : (question.limitTimeToSure, sure);
        TimerManager.Destroy(CountTimer);
        if (seconds < 1)
            return;
        var caption = label.Alive()?.text;
        TimerManager.AddTimerCount(CountTimer, seconds, (left, _) =>
        {
            if (m_promptData != question)
                return;
            if (left < 1)
            {
                TimerManager.Destroy(CountTimer);
                Instance.Get<GuideUI>()?.HideMsgBox();
                Answer(_ => question.limitTimeCallBack?.Invoke());
            }
            else if (label.Alive() is { } counted)
                counted.text = $"{caption}({left})";
        });
    }

    public override void OnInit()
    {
        base.OnInit();
        labTitle = uiComBind!.Get<Text>("title")!;
        labContent = uiComBind.Get<Text>("content")!;
        sureText = uiComBind.Get<Text>("sureText")!;
        cancelText = uiComBind.Get<Text>("cancelText")!;
        btnSure = uiComBind.Get<Button>("sure")!;
        btnCancel = uiComBind.Get<Button>("cancel")!;
        closeArea = uiComBind.Get<Button>("CloseBtn")!;
        ani = uiComBind.Get<SceneObject>("TweenRoot")!;
        neverNotify = uiComBind.Get<UIToggle>("NeverNotify")!;
        BindButton(btnSure, OnSureClick);
        BindButton(btnCancel, OnCancelClick);
        BindToggle(neverNotify, static on => Config.SaveTimePrefsKey(m_promptData?.prefsKey ?? "", !on));
    }

    /// <param name="showParams">Whoever opens the box may give it a <see cref="PromptType"/>, for its texts and buttons alone.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        UIManager.SetJoyStickState(false);
        if (showParams is [PromptType question, ..])
        {
            m_promptData = question;
            CalculateChildPos(question);
        }
        else if (m_promptData is not null)
            ShowAll(m_promptData);
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        m_promptData = null;
        TimerManager.Destroy(CountTimer);
        UIManager.SetJoyStickState(true);
        if (forceClose)
            Later.Clear();
        else if (Later.TryDequeue(out var next))
            Ask(next);
    }

    /// <summary>For those who make the question themselves.</summary>
    public void UpdateContent(PromptType question) => Ask(question);

    /// <summary>Rewrites the question that shows.</summary>
    public void UpdateLabelContent(string content) => labContent.text = GetStringOrText(content);

    /// <summary>For <see cref="UIManager.CallPanelFunc{T}(UIManager.OnCallView, Args)"/>, with a <see cref="PromptType"/>.</summary>
    public static void CreateSystemPromptCallback(PanelLogic panel, Args? args)
    {
        if (panel is SystemPrompt box && args is [PromptType question, ..])
            box.UpdateContent(question);
    }

    void ShowAll(PromptType question)
    {
        closeArea.onClick.Clear();
        if (question.bSpaceCancel)
            BindButton(closeArea, OnClickSpaceClose, ButtonAniType.none);
        neverNotify.SetIsOnSilently(false);
        neverNotify.sceneObject.SetActive(question.isSaveTip);
        CalculateChildPos(question);
        StartCount(question, sureText, cancelText);
    }

    void CalculateChildPos(PromptType question)
    {
        labTitle.text = GetStringOrText(question.title.Length > 0 ? question.title : "Tip1");
        labContent.text = question.content;
        sureText.text = GetStringOrText(question.sureText.Length > 0 ? question.sureText : "Sure");
        cancelText.text = GetStringOrText(question.cancelText.Length > 0 ? question.cancelText : "Cancel");
        btnCancel.sceneObject.SetActive(question.style != PromptType.Style.OK);
    }

    public override void PlayOpenAnimation()
    {
        Tween.KillAll(ani.transform);
        ani.transform.localScale = Vector3.Zero;
        ani.transform.ScaleTo(1, OpenSeconds).Ease(Ease.OutBack).InRealTime();
    }

    void OnSureClick() => Answer(m_promptData?.callback_ok);
    void OnCancelClick() => Answer(m_promptData?.callback_cancel);
    void OnClickSpaceClose() => Answer(m_promptData?.SpaceCallback);
}
