namespace Vela.Client;

/// <summary>
/// A screen or window. Its class is found by its name, and <see cref="UIManager"/> loads, opens and hides it by that name.
/// Panels fill the hooks: <see cref="OnInit"/> once, then <see cref="OnOpen"/> and <see cref="OnHide"/> or <see cref="OnClose"/> in turn, both with <see cref="OnLeave"/>.
/// </summary>
public abstract class PanelLogic : UIBase
{
    const int CloseSound = 5;
    const float SecondsToSee = .4f;

    double _seenFrom;
    /// <summary>It was hidden since it was opened last.</summary>
    bool _hasLeft;

    /// <summary>The layer, or the place among the panels on <see cref="UILayer.Top"/>: half of the canvas's order.</summary>
    protected internal int uiFlag = 1;

    protected PanelLogic() => panelName = GetType().Name;
    protected PanelLogic(string panelName) => this.panelName = panelName;

    public string panelName { get; private set; }

    /// <summary>The names of the layout, there from <see cref="OnInit"/> on.</summary>
    public UICommonBind? uiComBind { get; private set; }

    public bool isShowing { get; internal set; }
    /// <summary>It shows, but something else has the screen for now: see <see cref="Notices"/>.</summary>
    public bool IsAside { get; private set; }
    /// <summary>For panels that ask it themselves.</summary>
    public bool isSound { get; set; } = true;
    /// <summary>Whether going away is heard.</summary>
    public bool isPlayCloseAudio { get; set; } = true;
    /// <summary>Hidden, it doesn't stay loaded.</summary>
    public bool bDestoryOnHide { get; private set; }

    /// <summary>Reads as the order of the canvas, which is twice what is written.</summary>
    public int UIFlag
    {
        get => uiFlag * 2;
        set
        {
            uiFlag = value;
            ChangeFlag();
        }
    }

    public virtual void PlayOpenAnimation() { }

    public virtual void PlayOpenAudio()
    {
        if (UiPanelData.GetTpl(panelName) is { Sound: not 0 } row)
            SoundControl.PlayUIAudio(row.Sound);
    }

    /// <summary>Once, after loading: the place to take the children.</summary>
    public virtual void OnInit() { }
    /// <summary>It is about to show. The parameters are those of whoever opened it.</summary>
    public virtual void OnOpen(Args? showParams) { }
    /// <summary>It was opened again while it shows.</summary>
    public virtual void OnRefresh(Args? showParams) { }
    /// <summary>It was hidden and stays loaded.</summary>
    public virtual void OnHide() => OnLeave();
    /// <summary>It goes for good; <paramref name="forceClose"/> when all panels go, also those that don't show.</summary>
    public virtual void OnClose(bool forceClose)
    {
        if (!_hasLeft)
            OnLeave();
    }

    /// <summary>The first of them: the place to take back what <see cref="OnOpen"/> has registered.</summary>
    protected virtual void OnLeave() { }
    public virtual void OnClick(SceneObject? sender, object? param) { }
    public virtual void OnClickClose() { }
    /// <summary>What the Enter key presses while this panel lies in front; none when that isn't plain.</summary>
    public virtual Button? EnterButton => null;

    /// <summary>What Escape presses in a panel that has no cross.</summary>
    public virtual Button? EscapeButton => null;

    public bool IsShow() => isShowing;
    internal override bool IsInSight => isShowing && !IsAside;

    /// <summary>The player hasn't asked for it: what he presses in its first moment was meant for what lay there before.</summary>
    protected virtual bool ComesByItself => Notices.Has(panelName);
    public override bool TakesPress => IsMomentOver || !ComesByItself;
    /// <summary>The first moment is over.</summary>
    protected bool IsMomentOver => Clock.RealTime >= _seenFrom;
    /// <summary>What it asks from now on, nobody has seen yet.</summary>
    protected void AskAnew() => _seenFrom = Clock.RealTime + SecondsToSee;

    /// <summary>How a panel closes itself.</summary>
    public void HideSelf() => UIManager.HidePanel(this);
    public void HideSelf(bool backPanel) => HideSelf();

    /// <summary>Like <see cref="UIBase.BindEntry(Button, string, Args)"/>, for a panel that takes the place of this one.</summary>
    public void BindExit(Button? button, string panelName, params Args showParams)
    {
        BindEntry(button, panelName, showParams);
        BindButton(button, () =>
        {
            if (Role?.CheckFuncActivityByPanelName(panelName) == false)
                return;
            UIManager.CreatePanel(panelName, true, false, showParams);
            HideSelf();
        });
    }

    /// <summary>Goes out of sight without the rest of hiding: for panels that the manager shows beside others.</summary>
    public virtual void MineHide() => UIManager.HidePanelIns(sceneObject, panelName);

    internal void Init(string panelName)
    {
        this.panelName = panelName;
        uiComBind = Get<UICommonBind>();
        UIManager.InitPanelIns(sceneObject, panelName);
        var layer = UIManager.GetPanelLayer(this);
        bDestoryOnHide = (layer != UILayer.Bottom || panelName == "DownloadPanel") && !UIManager.IsHideNoDestroy(panelName);
        if (layer == UILayer.Top)
        {
            UIManager.topPanels.Add(this);
            UIManager.UpdateTopUILayer();
        }
        else
            UpdateUIFlag(layer);
        OnInit();
    }

    /// <summary>Lets something else have the screen, or comes back as it was.</summary>
    internal void StepAside(bool aside)
    {
        if (IsAside == aside || !isShowing)
            return;
        IsAside = aside;
        UIManager.ShowBG(panelName, !aside);
        if (aside)
        {
            UIManager.HidePanelIns(sceneObject, panelName);
            GiveJoystickBack();
        }
        else
        {
            AskAnew();
            TakeJoystick();
            UIManager.ShowPanelIns(sceneObject, panelName);
        }
        Try(OnStepAside);
        SystemText.LookAgain();
    }

    /// <summary><see cref="IsAside"/> has changed: what counts its seconds waits meanwhile.</summary>
    protected virtual void OnStepAside() { }

    public void UpdateUIFlag() => UpdateUIFlag(UIManager.GetPanelLayer(this));

    public void UpdateUIFlag(UILayer flag)
    {
        uiFlag = (int)flag + (flag == UILayer.Top ? UIManager.GetTopPanelIndex(this) : 0);
        ChangeFlag();
    }

    /// <summary>The canvas takes the order on, and the parts with an order of their own follow.</summary>
    public void ChangeFlag()
    {
        if (!this.IsAlive() || Get<Canvas>() is not { } canvas)
            return;
        canvas.overrideSorting = true;
        canvas.sortingOrder = uiFlag * 2;
        var depths = new List<UIDepth>();
        sceneObject.GetAll(depths, children: true);
        foreach (var depth in depths)
            depth.Reset();
    }

    /// <summary>It lies in front of the others of its layer, like one that is new. At the bottom each has its place.</summary>
    internal void ComeForward()
    {
        if (uiFlag > (int)UILayer.Bottom)
            Get<Canvas>()?.ComeForward();
    }

    public virtual void Open(Args? showParams)
    {
        UIManager.PullHideNoDestroyPanel(this);
        if (UIManager.GetPanelLayer(this) is var layer && layer == UILayer.Top)
            UIManager.MoveToTop(this);
        else
            UpdateUIFlag(layer);
        AskAnew();
        Try(PlayOpenAnimation);
        Try(PlayOpenAudio);
        if (isShowing)
        {
            StepAside(false);
            Try(() => OnRefresh(showParams));
        }
        else
        {
            (isShowing, _hasLeft) = (true, false);
            ComeForward();
            TakeJoystick();
            Try(() => OnOpen(showParams));
            // Even one that failed to open is shown: unseen, it would hold the screen with nothing to close it by.
            if (isShowing)
                UIManager.ShowPanelIns(sceneObject, panelName);
            else
            {
                _hasLeft = false; // it has closed itself, and went on
                EndListening();
            }
        }
        UIManager.OnViewCalls(this);
        SystemText.LookAgain();
    }

    public virtual void Hide()
    {
        if (isShowing)
        {
            isShowing = IsAside = false;
            Try(OnHide);
            _hasLeft = true;
            EndListening();
            SubUIManager.CloseAllSubUIs(panelName);
            DestoryImageMaterial();
            UIManager.PushHideNoDestroyPanel(this);
            UIManager.HidePanelIns(sceneObject, panelName);
            GiveJoystickBack();
            SystemText.LookAgain();
        }
        PlayCloseAudio();
    }

    public virtual void Close(bool forceClose = false)
    {
        if (isShowing || forceClose)
        {
            isShowing = IsAside = false;
            SubUIManager.CloseAllSubUIs(panelName);
            Try(() => OnClose(forceClose));
            EndListening();
            DestoryImageMaterial();
            UIManager.HidePanelIns(sceneObject, panelName);
            GiveJoystickBack();
            SystemText.LookAgain();
        }
        PlayCloseAudio();
    }

    void TakeJoystick()
    {
        if (!UIManager.IsVisibleJoy(this, true))
            return;
        Joystick.Find("stick")?.EndTouch();
        UIManager.SetJoyStickState(false);
    }

    void GiveJoystickBack()
    {
        if (UIManager.IsVisibleJoy(this, false))
            UIManager.SetJoyStickState(true);
    }

    void PlayCloseAudio()
    {
        if (isPlayCloseAudio)
            SoundControl.PlayUIAudio(CloseSound);
    }

    /// <summary>A panel that fails doesn't upset the order of the others.</summary>
    static void Try(Action hook)
    {
        try
        {
            hook();
        }
        catch (Exception e)
        {
            LogHelper.Exception(e);
        }
    }
}
