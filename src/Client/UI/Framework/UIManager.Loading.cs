namespace Vela.Client;

public partial class UIManager // screens for waiting
{
    /// <summary>Shows that the game waits, with the seconds that have passed if it ends after some.</summary>
    public static void OpenUILoadingPanel(string content, int seconds)
    {
        if (!IsAsking)
            OpenUILoadingPanel([UILoadingPanel.OpenType.Loading, content, seconds]);
    }

    /// <summary>The overlay asks the player something, or will once it is loaded: whoever waits for an answer of the server neither changes nor hides that.</summary>
    static bool IsAsking => GetPanelScript<UILoadingPanel>() is { isShowing: true, IsAsking: true } || ComingOverlay is { ShowParams: [UILoadingPanel.OpenType.System, ..] };

    static Load? ComingOverlay => loadingPanels.GetValueOrDefault(nameof(UILoadingPanel)) is { HasFailed: false } load ? load : null;

    /// <summary>A message box that shows at any time. Without keys of their own, its buttons say "Retry" and "Exit".</summary>
    /// <param name="limitTimeToSure">Seconds after which the box answers itself with yes; 0 for never.</param>
    public static void OpenUILoadingPanel(string content, PromptType.Style style, PromptType.CallFunction? sureFunc, PromptType.CallFunction? cancelFunc,
        string sureText, string cancelText, int limitTimeToSure)
    {
        if (Instance.Get<GuideUI>() is null)
            OpenUILoadingPanel([UILoadingPanel.OpenType.System, content, style, sureFunc, cancelFunc, sureText, cancelText, limitTimeToSure]);
        else // it would cover the panel
            SystemPrompt.ShowMsgBox("", content, style, sureFunc, null, cancelFunc, null, sureText == "" ? "Retry" : sureText, cancelText == "" ? "Exit" : cancelText,
                limitTimeToSure: limitTimeToSure, limitTimeCallBack: () => sureFunc?.Invoke(null));
    }

    static void OpenUILoadingPanel(Args showParams)
    {
        if (HasPanel<UILoadingPanel>())
            GetPanelScript<UILoadingPanel>()!.OpenUI(showParams);
        else if (ComingOverlay is { } load)
            load.ShowParams = showParams;
        else
            CreatePanel<UILoadingPanel>(true, showParams);
        if (loadingPanels.GetValueOrDefault(nameof(UILoadingPanel)) is not { HasFailed: true })
            SetJoyStickState(false);
    }

    /// <param name="isUI">Another panel takes the screen, and the joystick stays off.</param>
    public static void HideUILoadingPanel(bool isUI)
    {
        const string panelName = nameof(UILoadingPanel);
        if (IsAsking)
            return;
        var wasComing = loadingPanels.Remove(panelName);
        if (wasComing)
            ShowBG(panelName, false);
        if (!wasComing && !HasPanel<UILoadingPanel>())
            return;
        if (!isUI)
            SetJoyStickState(true);
        HidePanel(panelName);
    }

    /// <summary>Has the loading screen ready for when it is needed.</summary>
    public static void PreloadLoadingPanel()
    {
        if (!HasPanel(LoadingPanelName))
            CreatePanel(LoadingPanelName, false, false, null);
    }

    /// <summary>Shows or hides the loading screen, which covers a change of scene. One that is still loading does what was asked last.</summary>
    public static PanelLogic? ShowLoadingPanel(bool real)
    {
        if (GetPanelScript(LoadingPanelName) is { } panel)
        {
            if (real)
                panel.Open(null);
            else if (panel.isShowing)
            {
                panel.isShowing = false;
                panel.MineHide();
                ShowBG(LoadingPanelName, false);
                SetJoyStickState(true);
            }
        }
        else if (loadingPanels.GetValueOrDefault(LoadingPanelName) is { } load)
        {
            load.IsShow = real;
            if (!real)
                ShowBG(LoadingPanelName, false);
        }
        else if (real)
            CreatePanel(LoadingPanelName, true, false, null);
        return GetPanelScript(LoadingPanelName);
    }
}
