namespace Vela.Client;

/// <summary>
/// The small overlay for waiting, which can also ask the player. Open it through
/// <see cref="UIManager.OpenUILoadingPanel(string, int)"/>: what shows is then changed in place.
/// </summary>
public class UILoadingPanel : PanelLogic
{
    public enum OpenType { Loading, System }

    const string SERVERTIMERREPEAT = "ServerTimerRepeat", LoadingLimitTimer = "LoadingLimitTimer";

    SceneObject loadingPart = null!, systemPart = null!;
    Text textInfo = null!, textTime = null!, lblTitle = null!, lblContent = null!, lblSure = null!, lblCancel = null!;
    Button btnSure = null!, btnCancel = null!;
    int tick, maxTick;

    public override Button? EnterButton => IsAsking ? btnSure : null;
    internal bool IsAsking => systemPart.activeSelf;
    protected override bool ComesByItself => IsAsking;

    public override void OnInit()
    {
        base.OnInit();
        loadingPart = Child("LoadingPart");
        systemPart = Child("SystemPart");
        textInfo = Child<Text>("Text");
        textTime = Child<Text>("Time");
        lblTitle = Child<Text>("title");
        lblContent = Child<Text>("content");
        btnSure = Child<Button>("sure");
        btnCancel = Child<Button>("cancel");
        lblSure = Child<Text>("sureText");
        lblCancel = Child<Text>("cancelText");
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OpenUI(showParams!);
    }

    protected override void OnLeave() => StopTimers();

    static void StopTimers()
    {
        TimerManager.Destroy(SERVERTIMERREPEAT);
        TimerManager.Destroy(LoadingLimitTimer);
    }

    /// <summary>Changes what it shows. The parameters are those of <see cref="UIManager"/>.</summary>
    public void OpenUI(Args showParams)
    {
        StopTimers(); // they belong to what it showed before
        tick = 0;
        textTime.sceneObject.SetActive(false);
        var type = (OpenType)showParams[0]!;
        UpdateUIFlag(type == OpenType.System ? UILayer.Loading : UIManager.GetPanelLayer(this)); // the loading screen may wait for the answer
        loadingPart.SetActive(type == OpenType.Loading);
        systemPart.SetActive(type == OpenType.System);
        var content = showParams[1]?.ToString() ?? "";
        if (type == OpenType.Loading)
        {
            RefreshUI(content, showParams is [_, _, int seconds, ..] ? seconds : 0);
            return;
        }
        ComeForward(); // windows may have opened since it began to say that the game waits
        ShowMsgBox(content, (PromptType.Style)showParams[2]!, (PromptType.CallFunction?)showParams[3], (PromptType.CallFunction?)showParams[4],
            (string)showParams[5]!, (string)showParams[6]!, (int)showParams[7]!);
    }

    public void RefreshUI(string content, int seconds)
    {
        textInfo.text = GetStringOrText(content);
        textInfo.sceneObject.SetActive(true);
        loadingPart.Get<Image>()!.enabled = textInfo.text.Length > 0; // whoever waits for an answer and is told nothing sees no empty frame
        if (seconds < 1)
            return;
        maxTick = seconds;
        TimerManager.AddTimerRepeat(SERVERTIMERREPEAT, 1, RefreshTimePart);
    }

    void RefreshTimePart(Args? args)
    {
        textTime.sceneObject.SetActive(true);
        textTime.text = $"({++tick}s)";
        if (tick >= maxTick)
            End();
    }

    public void ShowMsgBox(string content, PromptType.Style style, PromptType.CallFunction? sureFunc, PromptType.CallFunction? cancelFunc,
        string sureText, string cancelText, int limitTimeToSure)
    {
        AskAnew();
        var sure = GetStringOrText(sureText == "" ? "Retry" : sureText);
        lblTitle.text = GetStringOrText("Tip1");
        lblContent.text = content;
        lblSure.text = sure;
        lblCancel.text = GetStringOrText(cancelText == "" ? "Exit" : cancelText);
        if (style is PromptType.Style.OK or PromptType.Style.CANCEL_OK)
        {
            btnSure.sceneObject.SetActive(true);
            btnCancel.sceneObject.SetActive(style == PromptType.Style.CANCEL_OK);
        }
        BindButton(btnSure, () => Answer(sureFunc));
        BindButton(btnCancel, () => Answer(cancelFunc));
        if (limitTimeToSure != 0)
            TimerManager.AddTimerCount(LoadingLimitTimer, limitTimeToSure, (left, _) =>
            {
                lblSure.text = $"{sure}({left}s)";
                if (left <= 0)
                    Answer(sureFunc);
            });
    }

    void Answer(PromptType.CallFunction? callback)
    {
        systemPart.SetActive(false);
        End();
        callback?.Invoke(null);
    }

    /// <summary>Nobody else brings the joystick back when the overlay ends by itself.</summary>
    static void End() => UIManager.HideUILoadingPanel(isUI: false);
}
