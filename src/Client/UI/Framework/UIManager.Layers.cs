namespace Vela.Client;

public partial class UIManager // what lies above what, the joystick below it all, and each frame
{
    const int TouchEffect = 34027;

    /// <summary>The panels on <see cref="UILayer.Top"/>, the highest last.</summary>
    public static List<PanelLogic> topPanels { get; } = [];

    /// <summary>Panels that leave the joystick alone, whatever their layer.</summary>
    internal static readonly HashSet<string> needJoyTitles =
        ["DownloadPanel", "LoginPanel", BackgroundPanelName, "CGShowPanel", "CountDownPanel", "FastUseItemPanel", "FastBuyPanel", nameof(FunctionPreviewOpenPanel)];

    /// <summary>The joystick on the screen, as long as there is a main panel.</summary>
    public static SceneObject? m_joystick { get; set; }

    static int preCullMask;

    /// <summary>Lies in front of the world; touches sparkle on it.</summary>
    Canvas? foregroundCanvas;

    public static int GetTopPanelIndex(PanelLogic panel) => Math.Max(topPanels.IndexOf(panel), 0) * 2;

    public static void UpdateTopUILayer()
    {
        foreach (var panel in topPanels)
            panel.UpdateUIFlag(UILayer.Top);
    }

    /// <summary>An opened panel lies above the others; only the currency bar lies above it.</summary>
    internal static void MoveToTop(PanelLogic panel)
    {
        MoveToEnd(panel);
        if (topPanels.Find(static p => p.panelName == MoneyTitlePanelName) is { } bar)
            MoveToEnd(bar);
        UpdateTopUILayer();
    }

    static void MoveToEnd(PanelLogic panel)
    {
        topPanels.Remove(panel);
        topPanels.Add(panel);
    }

    /// <param name="but">The panel that is to show next.</param>
    public static void HideAllTop(string but = "")
    {
        foreach (var panel in topPanels.ToArray())
            if (panel.isShowing && panel.panelName != but && panel.panelName != MoneyTitlePanelName && !Stays(panel.panelName)) // the bar goes with the last page that needs it
                HidePanel(panel);
    }

    /// <summary>Clears the way to the world for something that begins there: all that the player has opened goes. What came by itself steps aside.</summary>
    public static void HidePages()
    {
        foreach (var panel in panelMap.Values.ToArray())
            if (panel.IsAlive() && panel is { isShowing: true, uiFlag: >= (int)UILayer.Normal and < (int)UILayer.Guide } && !IsPermanentPanel(panel.panelName) && !Stays(panel.panelName) && !Notices.Has(panel.panelName))
                HidePanel(panel);
        ClearCachePanelList(); // else the page behind the last one would come back
    }

    public static void SetJoyStickState(bool enable) => m_joystick.Alive()?.SetActive(enable);
    public static bool GetJoyStickState() => m_joystick.Alive() is { activeSelf: true };

    public static void EnableJoy(bool bEnable)
    {
        if (Joystick.Find("stick") is not { } stick)
            return;
        stick.EndTouch();
        stick.enabled = bEnable;
    }

    /// <summary>Whether the joystick is out of the way while this panel shows.</summary>
    public static bool IsNeedSetJoy(PanelLogic? panel) => panel != null
        && panel.uiFlag >= (int)UILayer.Normal && panel.uiFlag != (int)UILayer.Guide && panel.uiFlag != (int)UILayer.System
        && !needJoyTitles.Contains(panel.name);

    /// <summary>Whether the joystick changes: it goes when this panel opens, or it comes back because this one was the last to hide it.</summary>
    public static bool IsVisibleJoy(PanelLogic? panel, bool bOpen)
    {
        if (!IsNeedSetJoy(panel) || bOpen)
            return bOpen && IsNeedSetJoy(panel);
        foreach (var other in panelMap.Values)
            if (other.IsAlive() && other.sceneObject.layer == GameLayer.Layer_UI && IsNeedSetJoy(other))
                return false;
        return true;
    }

    /// <summary>False: the interface is not drawn; true: it is again.</summary>
    public static void SetUICameraCullMask(bool flag)
    {
        if (uiCamera.Alive() is not { } eye)
            return;
        if (!flag)
            preCullMask = eye.cullingMask;
        eye.cullingMask = flag ? preCullMask : GameLayer.Mask_Nothing;
    }

    protected override void Frame()
    {
        if (Input.GetMouseDown(PointerButton.Left))
            ShowTouch();
        if (Input.GetKeyDown(Key.Escape))
            CloseKey.Press(panelMap.Values);
        if (Input.GetKeyDown(Key.Enter) || Input.GetKeyDown(Key.KeypadEnter))
            CloseKey.Affirm(panelMap.Values);
    }

    void ShowTouch()
    {
        foregroundCanvas = foregroundCanvas.Alive() ?? GetPanelGameObject("HurtTextPanel")?.Get<Canvas>();
        if (foregroundCanvas.Alive() is not { } canvas)
            return;
        var at = MathUtils.ScreenPositionToCanvas(Input.mousePosition, canvas);
        Instance.Get<DEffectControl>()?.CreateEffect(TouchEffect, at, true, effect =>
        {
            if (canvas == null)
                return;
            effect.SetLayerRecursively(GameLayer.Layer_UI);
            effect.transform.SetParent(canvas.transform, keepWorld: false);
            effect.transform.localPosition = at;
        });
    }

    protected override void LateFrame()
    {
        UpdateCachePanelStack();
        Notices.Step();
        UIBase.DrawChanged();
    }
}
