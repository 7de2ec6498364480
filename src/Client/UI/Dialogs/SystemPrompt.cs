namespace Vela.Client;

/// <summary>The game's message box: a way for everybody to ask the player, and the view of what <see cref="Questions"/> asks.</summary>
public partial class SystemPrompt : PanelLogic
{
    const string UsualSure = "573";
    const float OpenSeconds = .27f;

    Text labTitle = null!, labContent = null!, sureText = null!, cancelText = null!;
    Button btnSure = null!, btnCancel = null!, closeArea = null!;
    SceneObject ani = null!;
    UIToggle neverNotify = null!;

    /// <summary>What is asked now. Whoever changes or hides a box looks first whether it is still their own.</summary>
    public static PromptType? Current => Questions.Current;

    /// <summary>Asks the player.</summary>
    /// <param name="strTitle">A text or its key; without one, "Note".</param>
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
        Questions.Ask(new()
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
        Questions.Ask(question);
        while (choice < 0 && Questions.IsOpen(question))
            yield return null;
        onChoose?.Invoke(choice < 0 ? buttonCount - 1 : choice);
    }

    /// <summary>Puts a question into the box, which opens if need be.</summary>
    internal static void ShowQuestion(PromptType question)
    {
        if (UIManager.GetPanelScript<SystemPrompt>() is not { isShowing: true } box)
        {
            UIManager.CreatePanel<SystemPrompt>();
            return;
        }
        box.PlayOpenAnimation();
        box.ShowAll(question);
    }

    /// <summary>The start-up screen has usual captions of its own, which are there before the game's texts.</summary>
    internal static string GuideCaption(string text) => GetStringOrText(text) is var caption && caption != UsualSure ? caption : "";

    public override Button? EnterButton => btnSure;
    protected override bool ComesByItself => Current is { comesByItself: true };

    public override void OnInit()
    {
        base.OnInit();
        labTitle = Child<Text>("title");
        labContent = Child<Text>("content");
        sureText = Child<Text>("sureText");
        cancelText = Child<Text>("cancelText");
        btnSure = Child<Button>("sure");
        btnCancel = Child<Button>("cancel");
        closeArea = Child<Button>("CloseBtn");
        ani = Child("TweenRoot");
        neverNotify = Child<UIToggle>("NeverNotify");
        BindButton(btnSure, OnSureClick);
        BindButton(btnCancel, OnCancelClick);
        BindToggle(neverNotify, static on => Config.SaveTimePrefsKey(Current?.prefsKey ?? "", !on));
    }

    /// <param name="showParams">Whoever opens the box may give it a <see cref="PromptType"/>, for its texts and buttons alone.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        UIManager.SetJoyStickState(false);
        if (showParams is [PromptType question, ..])
        {
            Questions.Replace(question);
            CalculateChildPos(question);
        }
        else if (Current is not null)
            ShowAll(Current);
    }

    public override void OnHide() => OnClose(forceClose: false);

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        UIManager.SetJoyStickState(true);
        Questions.Leave(all: forceClose);
    }

    /// <summary>For those who make the question themselves.</summary>
    public void UpdateContent(PromptType question) => Questions.Ask(question);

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
        AskAnew();
        closeArea.onClick.Clear();
        if (question.bSpaceCancel)
            BindButton(closeArea, OnClickSpaceClose, ButtonAniType.none);
        neverNotify.SetIsOnSilently(false);
        neverNotify.sceneObject.SetActive(question.isSaveTip);
        CalculateChildPos(question);
        var counted = question.CountsOnCancel ? cancelText : sureText;
        var caption = counted.text;
        Questions.StartCount(left =>
        {
            if (counted.IsAlive())
                counted.text = $"{caption}({left})";
        });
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

    void OnSureClick() => Questions.Answer(Current?.callback_ok);
    void OnCancelClick() => Questions.Answer(Current?.callback_cancel);

    /// <summary>A tap in its first moment was meant for what lay there before.</summary>
    void OnClickSpaceClose()
    {
        if (IsMomentOver)
            Questions.Answer(Current?.SpaceCallback);
    }
}
