namespace Vela.Client;

/// <summary>
/// The download that goes on while one plays: a small button that says how far it is, which opens a window. When all is
/// there, the role finds its thanks here. Hidden, the panel is gone: what it shows is kept apart from it.
/// </summary>
public sealed partial class DownloadPanel : PanelLogic
{
    public enum ShowStage { DownLoad, GetAward, None }

    /// <summary>How far the download is, in bytes and bytes a second.</summary>
    readonly record struct Rate(long Done, long Total, long Speed, bool IsBroken = false)
    {
        public float Share => Total <= 0 ? 0 : Math.Clamp((float)Done / Total, 0, 1);

        /// <summary>Bytes come in each frame; the texts change a few times a second.</summary>
        public bool ReadsAs(Rate other) => (int)(Share * 1000) == (int)(other.Share * 1000) && this with { Done = 0 } == other with { Done = 0 };
    }

    const string DotsTimer = "GUIDEUICONTENT";
    const float DotSeconds = .2f;

    static readonly string[] Dots = ["", ".", "..", "..."];

    [OfGame] static Rate _rate;
    [OfGame] static bool _isChecked;

    SceneObject panelGo = null!, downloadAwardBtn = null!, progressPart = null!;
    Text textTitle = null!, textTipContent = null!, textCurProgress = null!, lblInfo = null!, lblFunc1 = null!, downLoadNum = null!;
    UISlider sliderProgress = null!, downLoadSlider = null!;
    Button btnFunc1 = null!, btnDownLoadProgress = null!;
    UIRect? _corner;
    Rate _shown;
    bool _isCovered;

    public ShowStage curStage { get; private set; } = ShowStage.None;
    /// <summary>From 0 to 1.</summary>
    public float curProgress { get; private set; }

    static DownloadPanel? Current => UIManager.GetPanelScript<DownloadPanel>().Alive() is { isShowing: true } panel ? panel : null;

    /// <summary>Opens the panel.</summary>
    /// <param name="maxsize">With its window; otherwise only the button shows.</param>
    public static void Show(bool maxsize)
    {
        if (Config.mbVerifyVersion || !HasTable)
            return;
        if (Current.Alive() is { } panel)
            panel.MinimizePanel(!maxsize);
        else if (!UIManager.IsComing<DownloadPanel>())
            UIManager.CreatePanel<DownloadPanel>(true, [maxsize]);
    }

    /// <summary>Nobody goes to a place that is still on its way: the player sees how far it is.</summary>
    public static bool HoldsBack(int scene)
    {
        if (!DLCManager.IsOnItsWay(scene))
            return false;
        Show(maxsize: true);
        return true;
    }

    /// <summary>The start-up screen comes first, which has a bar of its own.</summary>
    static bool HasTable => Instance.Get<GuideUI>() is null && TemplateManager.GetTemplateData<UiPanelData>() is not null;

    /// <summary>In each frame of the download.</summary>
    public static void ShowProgressRate(long curValue, long totalValue, long speed) => ShowRate(new(curValue, totalValue, speed));

    /// <summary>It has broken off, and will be tried again.</summary>
    public static void ShowBreak(long curValue, long totalValue) => ShowRate(new(curValue, totalValue, Speed: 0, IsBroken: true));

    static void ShowRate(Rate rate)
    {
        (_rate, _isChecked) = (rate, false);
        if (Current.Alive() is { } panel && !panel._shown.ReadsAs(_rate))
            panel.DrawRate();
    }

    /// <summary>What came is being checked.</summary>
    public static void ShowCRC()
    {
        _isChecked = true;
        if (Current.Alive() is { } panel)
            panel.DrawCheck();
        else
            Show(maxsize: false);
    }

    /// <summary>The download is over.</summary>
    public static void OnFinish()
    {
        _isChecked = false;
        if (DLCManager.IsClientDLCCompleted)
            Current.Alive()?.ChangeStage(ShowStage.GetAward);
    }

    public override void OnInit()
    {
        base.OnInit();
        panelGo = Child("SelectModule");
        textTitle = Child<Text>("Title");
        textTipContent = Child<Text>("Desc");
        textCurProgress = Child<Text>("ProgressValue");
        lblInfo = Child<Text>("Value2");
        sliderProgress = Child<UISlider>("Progress");
        btnFunc1 = Child<Button>("PauseBtn");
        lblFunc1 = Child<Text>("sureText");
        progressPart = Child("Mid");
        btnDownLoadProgress = Child<Button>("DownloadBtn");
        downloadAwardBtn = Child("DownloadAwardBtn");
        downLoadSlider = Child<UISlider>("Slider");
        downLoadNum = Child<Text>("Num");
        _corner = Child<UIRect>("RightTop");
        InitAward();
        FitCorner();
        BindButton(btnDownLoadProgress, OnClickDownLoadBtn);
        BindButton(Child<Button>("CloseBtn"), OnClickCloseBtn);
        BindButton(Child<Button>("CloseBtn2"), OnClickCloseBtn);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        var isComplete = DLCManager.IsClientDLCCompleted;
        if (isComplete && !DownloadAward.Waits)
        {
            HideSelf();
            return;
        }
        ChangeStage(isComplete ? ShowStage.GetAward : ShowStage.DownLoad);
        MinimizePanel(showParams is not [true]);
    }

    protected override void OnLeave()
    {
        ClearAward();
        TimerManager.Destroy(DotsTimer);
    }

    public void ChangeStage(ShowStage stage)
    {
        curStage = stage;
        downloadAwardBtn.SetActive(stage != ShowStage.DownLoad);
        downLoadSlider.sceneObject.SetActive(stage == ShowStage.DownLoad);
        downLoadNum.sceneObject.SetActive(stage == ShowStage.DownLoad);
        progressPart.SetActive(true);
        if (stage != ShowStage.DownLoad)
        {
            ShowAward();
            return;
        }
        textTitle.text = GetString("Desc01", StringType.DownLoad);
        textTipContent.text = GetString(Role is null ? "WhyNoRole" : "WhyNoWay", StringType.DownLoad);
        btnFunc1.sceneObject.SetActive(false);
        DrawRate();
        if (_isChecked)
            DrawCheck();
    }

    public void MinimizePanel(bool minimised)
    {
        if (!minimised)
            MakeAwardItems();
        panelGo.SetActive(!minimised && !GameSceneManager.bInCrossScene());
        ShowButton();
        UpdateUIFlag(minimised ? UILayer.Bottom : UILayer.Guide); // who can't travel is told so over the map
    }

    /// <summary>The button belongs to the main screen, and goes with it. Where a role is made there is no room for it.</summary>
    static bool IsCovered => UIManager.IsMainPanelCovered || LoginLauncher.IsIn(LoginLauncher.LoginStage.CreateRole);

    void ShowButton()
    {
        _isCovered = IsCovered;
        btnDownLoadProgress.sceneObject.SetActive(!panelGo.activeSelf && !_isCovered && !GameSceneManager.bInCrossScene());
    }

    /// <summary>On narrow screens, as large as the entries around it.</summary>
    void FitCorner()
    {
        if (_corner.Alive() is { } corner)
            corner.localScale = new Vector3(UtilTools.GetModiUIScale()) { Z = 1 };
    }

    protected override void RectChanged() => FitCorner();

    protected override void Frame()
    {
        if (_isCovered != IsCovered)
            ShowButton();
    }

    public void OnClickDownLoadBtn()
    {
        ChangeStage(DLCManager.IsClientDLCCompleted ? ShowStage.GetAward : ShowStage.DownLoad);
        MinimizePanel(false);
    }

    public void OnClickCloseBtn()
    {
        if (DLCManager.IsClientDLCCompleted && Role is null)
            HideSelf();
        else
            MinimizePanel(true);
    }

    void DrawRate()
    {
        _shown = _rate;
        TimerManager.Destroy(DotsTimer);
        curProgress = _rate.Share;
        var percent = $"{curProgress * 100:F1}";
        textCurProgress.text = percent;
        downLoadNum.text = percent + "%";
        sliderProgress.value = downLoadSlider.value = curProgress;
        var (done, total) = (UtilTools.GetSizeStr(_rate.Done), UtilTools.GetSizeStr(_rate.Total));
        lblInfo.text = _rate.Total <= 0 ? GetString("NothingComes", StringType.DownLoad)
            : _rate.IsBroken ? GetString("BrokeOff", StringType.DownLoad, [done, total])
            : string.Format(Config.GetUdpateLangage("promptisdownloadassets"), UtilTools.GetSpeedStr(_rate.Speed), done, total);
    }

    void DrawCheck()
    {
        var text = Config.GetUdpateLangage("DownLoadTip3");
        if (!text.EndsWith("...", StringComparison.Ordinal))
        {
            lblInfo.text = text;
            return;
        }
        if (TimerManager.IsHaveTimer(DotsTimer))
            return;
        var (texts, count) = (Array.ConvertAll(Dots, dots => text[..^3] + dots), 0);
        lblInfo.text = texts[0];
        TimerManager.AddTimerRepeat(DotsTimer, DotSeconds, _ => lblInfo.text = texts[count++ % texts.Length]);
    }
}
