namespace Vela.Client;

public enum PanelNavigationMode { None, IgnoreNavigation, NormalNavigation }
public enum PanelShowMode { DoNothing, DestroyOtherWindow }

public partial class UIManager // which panel comes back, and which must wait
{
    public sealed class PanelStackInfo(string panelName, Args? showParams)
    {
        public string panelName { get; } = panelName;
        /// <summary>With what it comes back. A panel with tabs can say here where the player was.</summary>
        public Args? showParams { get; set; } = showParams;
    }

    /// <summary>Full panels take each other's place; the last one shows.</summary>
    static readonly List<PanelStackInfo> cachePanelStack = [];

    /// <summary>The entry whose panel goes at the end of this frame.</summary>
    static PanelStackInfo? delCache;

    /// <summary>Panels that may open while the guide forces a step.</summary>
    static readonly List<string> guideNotClose =
        [PlayerMainPanelName, "PlayerHeadPanel", "HurtTextPanel", GuidePanelName, "DownloadPanel", BackgroundPanelName, MoneyTitlePanelName, "DeadPromptPanel"];

    /// <summary>Panels that let others wait until they are hidden, with those that needn't: <see cref="UiPanelTpl.OpensOver"/>.</summary>
    static Dictionary<string, List<string>> delayPopDic => TemplateManager.GetTemplateData<UiPanelData>()?.Delays ?? [];

    const string GuidePanelName = "GuidePanel";

    /// <summary>The panel that others wait for; empty for none.</summary>
    static string curDelayPanel = "";
    static readonly Queue<(string PanelName, Action Request)> waitForShowQue = new();

    /// <summary>How many cutscenes have the panels hidden.</summary>
    public static int visibleCount { get; set; }

    public static void PushCachePanelStack(string panelName, Args? showParams)
    {
        if (GetNavigationMode(panelName) != PanelNavigationMode.NormalNavigation)
            return;
        if (PeekCachePanelStack() is { } top && top.panelName == panelName)
        {
            if (delCache == top) // it was closed a moment ago
                (delCache, top.showParams) = (null, showParams);
            return;
        }
        if (PeekCachePanelStack() is { } before && GetShowMode(panelName) == PanelShowMode.DestroyOtherWindow)
            delCache = before;
        cachePanelStack.Add(new(panelName, showParams));
    }

    public static void PopCachePanelStack(string panelName)
    {
        if (panelName.Length > 0 && PeekCachePanelStack() is { } top && top.panelName == panelName)
            delCache = top;
    }

    /// <summary>After all that happened in a frame: the panel that was left goes, and the one before a closed panel comes back.</summary>
    public static void UpdateCachePanelStack()
    {
        if (delCache is not { } entry)
            return;
        delCache = null;
        if (entry == PeekCachePanelStack())
        {
            cachePanelStack.RemoveAt(cachePanelStack.Count - 1);
            if (PeekCachePanelStack() is { } before)
                CreatePanel(before.panelName, true, false, before.showParams);
        }
        PutAway(entry.panelName);
    }

    /// <summary>A panel that waits behind others doesn't come back.</summary>
    public static void ForgetCachePanel(string panelName)
    {
        var top = PeekCachePanelStack();
        cachePanelStack.RemoveAll(entry => entry != top && entry.panelName == panelName);
    }

    public static PanelStackInfo? PeekCachePanelStack() => cachePanelStack.LastOrDefault();
    public static string PeekCachePanelStackStr() => PeekCachePanelStack()?.panelName ?? "";

    public static void ClearCachePanelList()
    {
        cachePanelStack.Clear();
        delCache = null;
    }

    public static PanelNavigationMode GetNavigationMode(string panelName) =>
        panelName.Length > 0 && IsNeedNavigation(panelName) ? PanelNavigationMode.NormalNavigation : PanelNavigationMode.IgnoreNavigation;

    public static bool IsNeedNavigation(string panelName) => Row(panelName, nameof(IsNeedNavigation)) is { NeedNavigation: 1, Layer: UILayer.Normal };

    public static PanelShowMode GetShowMode(string panelName) =>
        GetPanelLayer(panelName) == UILayer.Normal ? PanelShowMode.DestroyOtherWindow : PanelShowMode.DoNothing;

    /// <summary>True when the request must wait; it is made again once the panel before it is hidden.</summary>
    public static bool HandleEnqueuePanel(string panelName, Action request)
    {
        if (curDelayPanel.Length == 0)
        {
            if (delayPopDic.ContainsKey(panelName))
                curDelayPanel = panelName;
            return false;
        }
        if (panelName == curDelayPanel || !delayPopDic.TryGetValue(curDelayPanel, out var allowed) || allowed.Contains(panelName))
            return false;
        if (curDelayPanel == GuidePanelName && GetPanelLayer(panelName) >= UILayer.System)
            return false; // such as a lost connection: the player can't end the step first
        waitForShowQue.Enqueue((panelName, request));
        return true;
    }

    /// <summary>Makes the waiting requests, if this is what they wait for. One of them may let those behind it wait again.</summary>
    public static void HandleDequeuePanel(string panelName)
    {
        if (panelName.Length == 0 || panelName != curDelayPanel)
            return;
        curDelayPanel = "";
        for (var count = waitForShowQue.Count; count > 0 && waitForShowQue.TryDequeue(out var waiting); count--)
            waiting.Request();
    }

    static void ForgetWaiting(string panelName)
    {
        for (var count = waitForShowQue.Count; count > 0; count--)
            if (waitForShowQue.Dequeue() is var waiting && waiting.PanelName != panelName)
                waitForShowQue.Enqueue(waiting);
    }

    public static void ClearDelayPanel()
    {
        curDelayPanel = "";
        waitForShowQue.Clear();
    }

    /// <summary>Others wait for the guide's panel from now on, also if that shows already.</summary>
    public static void AddGuidePanel()
    {
        delayPopDic.TryAdd(GuidePanelName, guideNotClose);
        if (curDelayPanel.Length == 0 && (GetPanelScript(GuidePanelName) is { isShowing: true } || loadingPanels.GetValueOrDefault(GuidePanelName) is { HasFailed: false }))
            curDelayPanel = GuidePanelName;
    }

    public static void DelGuidePanel() => delayPopDic.Remove(GuidePanelName);

    /// <summary>The name if it was added, else an empty text.</summary>
    public static string AddGuideNotHidePanel(string panelName)
    {
        if (panelName.Length == 0 || guideNotClose.Contains(panelName))
            return "";
        guideNotClose.Add(panelName);
        return panelName;
    }

    public static void DelGuideNotHidePanel(string panelName) => guideNotClose.Remove(panelName);

    /// <summary>Clears the way for a step of the guide.</summary>
    public static void HidePanelByGuide()
    {
        foreach (var panelName in (string[])[.. panelMap.Keys, .. loadingPanels.Keys])
            if (IsInWayOfGuide(panelName))
                PutAway(panelName);
        // Nor do those behind them come back once the step is done.
        while (cachePanelStack is [.., var behind, var top] && IsInWayOfGuide(top.panelName) && IsInWayOfGuide(behind.panelName))
            cachePanelStack.Remove(behind);
    }

    static bool IsInWayOfGuide(string panelName) => !guideNotClose.Contains(panelName) && GetPanelLayer(panelName) is > UILayer.None and <= UILayer.Guide;

    /// <summary>Takes the panels out of sight for a cutscene, and brings them back after the last one.</summary>
    public static void VisibleCG(bool bShow)
    {
        visibleCount += bShow ? 1 : -1;
        if (!bShow && visibleCount > 0)
            return;
        visibleCount = Math.Max(visibleCount, 0);
        Joystick.Find("stick")?.EndTouch();
        foreach (var (panelName, panel) in panelMap.ToArray())
        {
            if (!panel.IsAlive() || !panel.isShowing || panelName is PlayerMainPanelName or "UILoadingPanel" || delayPopDic.GetValueOrDefault("CGPanel")?.Contains(panelName) == true)
                continue;
            if (bShow)
                HidePanelIns(panel.sceneObject, panelName);
            else if (!panel.IsAside)
                ShowPanelIns(panel.sceneObject, panelName);
        }
        if (bShow)
            return;
        HidePanel(nameof(CGPanel));
        HidePanel(nameof(CGShowPanel));
        HidePanel(nameof(TaskDialoguePanel));
    }
}
