using static Vela.Client.AssetManager;

namespace Vela.Client;

/// <summary>
/// Owns all panels. Anyone opens one by the name of its class; it is loaded when first asked for, then placed on its layer,
/// and hiding keeps or destroys it. One component of this class runs beside the camera of the interface.
/// </summary>
public partial class UIManager : Script
{
    public const string MoneyTitlePanelName = "MoneyTitlePanel", BackgroundPanelName = "BackgroundPanel", PlayerMainPanelName = "PlayerMainPanel";

    const string LoadingPanelName = "LoadingPanel";

    /// <summary>Where the layouts of panels lie.</summary>
    internal const string LayoutPath = ResourceDefine.UIPath;

    /// <summary>Gets a layout by its path; tests bring their own.</summary>
    internal static Action<string, AssetCallBack> SpawnLayout { get; set; } = static (path, done) => SpawnAsync(path, path, done);

    /// <summary>One load of a panel. It stays listed when it fails: asking again would fail again, until the world is left.</summary>
    sealed class Load
    {
        /// <summary>Whether it opens when it arrives.</summary>
        public bool IsShow;
        public bool HasFailed;
        public Args? ShowParams;
        /// <summary>See <see cref="Tell"/>.</summary>
        public Action? Arrived;
    }

    /// <summary>All loaded panels, shown or hidden.</summary>
    static readonly Dictionary<string, PanelLogic> panelMap = [];
    static readonly Dictionary<string, Load> loadingPanels = [];
    static readonly List<PanelLogic> hideNoDestroyQue = [];

    /// <summary>They neither fade nor go when all panels are hidden.</summary>
    static readonly HashSet<string> permanentPanels =
    [
        MoneyTitlePanelName, BackgroundPanelName, "UILoadingPanel", LoadingPanelName, "PlayerHeadPanel", "HurtTextPanel", "DownloadPanel",
        PlayerMainPanelName, "SystemText", "LoginPanel", "ChooseRolePanel",
    ];

    static readonly Dictionary<string, int> panelSelectTab = [];
    static UIManager? _runner;

    public static Camera? uiCamera { get; private set; }
    public static Camera? hudCamera { get; private set; }

    /// <summary>Called with the panel's name once it is loaded, and before it is destroyed because it was hidden.</summary>
    public static UserDelegate OnPanelOpen { get; } = new();
    /// <inheritdoc cref="OnPanelOpen"/>
    public static UserDelegate OnPanelClose { get; } = new();

    /// <summary>Once for each run.</summary>
    public static void Init()
    {
        MakeCameras();
        _runner = (uiCamera!.transform.parent?.sceneObject ?? uiCamera.sceneObject).Add<UIManager>();
        SubUIManager.Init();
    }

    /// <summary>The cameras of panels and of what hovers in the world, unless the start scene has them: the first screen needs them early.</summary>
    public static void MakeCameras()
    {
        hudCamera = FindOrMake("HUDCamera", 5, GameLayer.Mask_HUD | GameLayer.Mask_UI | GameLayer.Mask_UIEffect, new(100, -2000, 0));
        uiCamera = FindOrMake("UICamera", 10, GameLayer.Mask_UI | GameLayer.Mask_UIEffect | GameLayer.Mask_UIModel, new(0, -2000, 0));
    }

    /// <summary>They stand apart, far below the world, so that none sees the effects of another.</summary>
    static Camera FindOrMake(string tag, float depth, int mask, Vector3 place)
    {
        if (SceneObject.FindTagged(tag)?.Get<Camera>() is { } found)
            return found;
        var root = SceneObject.Find("UIRoot") ?? new SceneObject("UIRoot");
        root.KeepAcrossScenes();
        var eye = new SceneObject(tag) { tag = tag };
        eye.transform.SetParent(root.transform);
        eye.transform.position = place;
        var camera = eye.Add<Camera>();
        (camera.depth, camera.cullingMask, camera.orthographic, camera.clear) = (depth, mask, true, CameraClear.Depth);
        return camera;
    }

    protected override void Created() => sceneObject.KeepAcrossScenes();
    protected override void Destroyed() => ClearAllPanel();

    /// <summary>
    /// Opens a panel, or opens it anew with other parameters. Without <paramref name="isShow"/> it is only loaded. The
    /// parameters are the panel's own matter.
    /// </summary>
    public static void CreatePanel(string panelName, bool isShow, bool isHud, Args? showParams)
    {
        if (ObjectManager.mRole?.CheckFuncActivityByPanelName(panelName) == false)
            return;
        var gateWasFree = curDelayPanel.Length == 0;
        if (HandleEnqueuePanel(panelName, () => CreatePanel(panelName, isShow, isHud, showParams)))
            return;
        if (loadingPanels.ContainsKey(panelName))
            LogHelper.Info($"[UI] {panelName} is being loaded or could not be: the request is dropped");
        else if (GetPanelScript(panelName) is not { } panel)
        {
            BaseLoadPanel(panelName, isShow, isHud, showParams);
            return;
        }
        else if (isShow)
        {
            if (!panel.isShowing)
                ShowBG(panelName, true);
            PushCachePanelStack(panelName, showParams);
            Open(panel, showParams);
            return;
        }
        // Nobody waits for a panel that this request doesn't open.
        if (gateWasFree)
            HandleDequeuePanel(panelName);
    }

    public static void CreatePanel<T>(bool isShow = true, Args? showParams = null) where T : PanelLogic => CreatePanel(typeof(T).Name, isShow, false, showParams);
    /// <summary>For panels that the camera of name plates and numbers shows.</summary>
    public static void CreateHUDPanel<T>(bool isShow = true, Args? showParams = null) where T : PanelLogic => CreatePanel(typeof(T).Name, isShow, true, showParams);

    static void BaseLoadPanel(string panelName, bool isShow, bool isHud, Args? showParams)
    {
        var load = new Load { IsShow = isShow, ShowParams = showParams };
        loadingPanels[panelName] = load;
        if (UiPanelData.GetTpl(panelName) is not { } row)
        {
            LogHelper.Error($"[UI] {panelName} doesn't open: it has no row in the table UiPanel (tables/UiPanel.tsv of its feature)");
            load.HasFailed = true;
            HandleDequeuePanel(panelName);
            return;
        }
        if (isShow)
        {
            // What the panel does to the screen begins with the wait for it.
            ShowBG(panelName, true);
            PushCachePanelStack(panelName, showParams);
        }
        SpawnLayout(LayoutPath + row.sResPath, args =>
        {
            var layout = args is [SceneObject spawned] ? spawned : null;
            if (loadingPanels.GetValueOrDefault(panelName) != load)
            {
                Despawn(layout, DespawnType.Destroy); // given up meanwhile
                return;
            }
            if (OnPanelLoaded(layout, panelName, load.IsShow, isHud, load.ShowParams))
            {
                load.Arrived?.Invoke();
                return;
            }
            load.HasFailed = true;
            Despawn(layout, DespawnType.Destroy);
            ShowBG(panelName, false);
            PopCachePanelStack(panelName);
            HandleDequeuePanel(panelName);
            if (panelName == nameof(UILoadingPanel))
                SetJoyStickState(true); // nobody will hide what never came
        });
    }

    static bool OnPanelLoaded(SceneObject? layout, string panelName, bool isShow, bool isHud, Args? showParams)
    {
        var eye = isHud ? hudCamera : uiCamera;
        if (layout == null || eye == null)
        {
            LogHelper.Warning($"Error:: prefab {panelName}  transCam:{eye.Alive()?.name}");
            return false;
        }
        if (Classes.Find(panelName, typeof(PanelLogic)) is not { } type)
        {
            LogHelper.Error($"panel: {panelName} is missing it's panellogic.");
            return false;
        }
        layout.name = panelName;
        layout.transform.AttachTo(eye.transform);
        if (layout.Get<Canvas>() is { } canvas)
            canvas.worldCamera = eye;
        var panel = (PanelLogic)layout.Add(type);
        panelMap[panelName] = panel;
        OnPanelOpen.ExecuteCalls([panelName]);
        try
        {
            panel.Init(panelName);
        }
        catch (Exception e)
        {
            // Half made, it could neither be used nor closed.
            LogHelper.Exception(e);
            OnPanelClose.ExecuteCalls([panelName]);
            panelMap.Remove(panelName);
            if (topPanels.Remove(panel))
                UpdateTopUILayer();
            return false;
        }
        if (loadingPanels.Remove(panelName) && isShow) // it may have put itself away
            Open(panel, showParams);
        else
        {
            if (panelName == MoneyTitlePanelName)
                OpenAwaitedMoneyTitle();
            HandleDequeuePanel(panelName);
        }
        return true;
    }

    /// <summary>A panel that has nothing to show doesn't open: nobody waits for it, and the screen is as before.</summary>
    static void Open(PanelLogic panel, Args? showParams)
    {
        panel.Open(showParams);
        if (panel.isShowing || GetPanelScript(panel.panelName) != panel)
            return;
        HandleDequeuePanel(panel.panelName);
        ShowBG(panel.panelName, false);
        PopCachePanelStack(panel.panelName);
    }

    /// <summary>Opens a loaded panel without anything around it.</summary>
    public static void ShowPanel(PanelLogic panel, Args? showParams)
    {
        if (panelMap.ContainsValue(panel))
            panel.Open(showParams);
    }

    /// <summary>What was asked of it meanwhile, and waits its turn, still comes.</summary>
    public static void HidePanel(PanelLogic? panel)
    {
        if (panel != null)
            PutAway(panel.panelName);
    }

    /// <summary>Nobody wants the panel any more: one that is on its way or waits its turn doesn't come either.</summary>
    public static void HidePanel(string panelName)
    {
        ForgetWaiting(panelName);
        Notices.Forget(panelName);
        PutAway(panelName);
    }

    /// <summary>Hides what shows, or gives up the load of what was to show.</summary>
    static void PutAway(string panelName)
    {
        var panel = GetPanelScript(panelName) is { isShowing: true } shown ? shown : null;
        if (panel is null && loadingPanels.GetValueOrDefault(panelName) is not { IsShow: true, HasFailed: false })
            return;
        loadingPanels.Remove(panelName);
        HandleDequeuePanel(panelName);
        if (panel is not null && topPanels.Remove(panel))
            UpdateTopUILayer();
        ShowBG(panelName, false);
        if (panel is not null)
            ClosePanel(panel);
        else if (panelName == nameof(SystemPrompt))
            Questions.Leave(all: false); // as the box would say
        PopCachePanelStack(panelName);
    }

    static void ClosePanel(PanelLogic panel)
    {
        if (!panel.bDestoryOnHide)
        {
            panel.Hide();
            return;
        }
        OnPanelClose.ExecuteCalls([panel.panelName]);
        panelMap.Remove(panel.panelName);
        panel.Close();
        Despawn(panel.sceneObject, DespawnType.Destroy);
    }

    /// <summary>Hides what shows, or was about to, but for the permanent panels and those that stay beside pages; with <paramref name="all"/> nothing that is loaded or loading stays either.</summary>
    public static void HideAllPanel(bool all)
    {
        if (all)
        {
            ClearDelayPanel(); // first, or those that wait for one to close would open now
            Notices.KeepForNextScene();
        }
        foreach (var panelName in (string[])[.. panelMap.Keys, .. loadingPanels.Keys])
            if (!IsPermanentPanel(panelName) && (all || !Stays(panelName)))
                PutAway(panelName);
        if (all)
        {
            // What is still loading goes when it arrives.
            var loading = loadingPanels.Keys.ToArray();
            loadingPanels.Clear();
            foreach (var panelName in loading)
                ShowBG(panelName, false);
            foreach (var panel in hideNoDestroyQue.ToArray())
                CloseForGood(panel);
            hideNoDestroyQue.Clear();
            Questions.LeaveUnseen();
        }
        ClearCachePanelList(); // nothing is there to come back to
        ShowPlayerMainPanel(true);
        HideMainCamera(false);
    }

    static void CloseForGood(PanelLogic panel)
    {
        topPanels.Remove(panel);
        panel.Close(forceClose: true);
        panelMap.Remove(panel.panelName);
        Despawn(panel.sceneObject, DespawnType.Destroy);
    }

    /// <summary>The world is left: only the loading screen stays, to cover that.</summary>
    public static void ClearAllPanel()
    {
        foreach (var (panelName, panel) in panelMap.ToArray())
        {
            if (panelName == LoadingPanelName)
                continue;
            if (panel.IsAlive())
                CloseForGood(panel);
            panelMap.Remove(panelName);
        }
        HideMainCamera(false);
        ClearDelayPanel();
        hideNoDestroyQue.Clear();
        topPanels.Clear();
        loadingPanels.Clear();
        panelSelectTab.Clear();
        mViewCalls.Clear();
        snapshotPanel = null;
        Questions.LeaveUnseen();
        ClearCachePanelList();
        ClearScreenEffects();
        visibleCount = 0;
    }

    /// <summary>Without a word to the panel or anyone.</summary>
    public static void DestroyPanel<T>() where T : PanelLogic
    {
        if (panelMap.Remove(typeof(T).Name, out var panel))
            Despawn(panel.Alive()?.sceneObject, DespawnType.Destroy);
    }

    /// <summary>Whether it is loaded, shown or not.</summary>
    public static bool HasPanel(string panelName) => panelMap.ContainsKey(panelName);
    /// <summary>Whether it shows.</summary>
    public static bool HasPanel<T>() where T : PanelLogic => GetPanelScript<T>() is { isShowing: true };
    /// <summary>Whether it is being loaded.</summary>
    public static bool IsComing<T>() where T : PanelLogic => loadingPanels.GetValueOrDefault(typeof(T).Name) is { HasFailed: false };
    public static bool BPanelRunning<T>() where T : PanelLogic => GetPanelScript<T>() is not null;

    public static PanelLogic? GetPanelScript(string? panelName) => panelMap.GetValueOrDefault(panelName ?? "").Alive();
    public static T? GetPanelScript<T>() where T : PanelLogic => GetPanelScript(NameOf<T>.Text) as T;

    /// <summary>Asked for each frame: the runtime doesn't keep names.</summary>
    static class NameOf<T>
    {
        public static readonly string Text = typeof(T).Name;
    }

    public static SceneObject? GetPanelGameObject(string panelName) => GetPanelScript(panelName)?.sceneObject;
    public static SceneObject? GetPanelGameObject<T>() where T : PanelLogic => GetPanelGameObject(typeof(T).Name);
    public static Camera? GetCurrentCamera() => uiCamera;

    static UiPanelTpl? Row(string panelName, string asker)
    {
        var row = UiPanelData.GetTpl(panelName);
        if (row is null)
            LogHelper.ErrorFormat("[{0}] is error, not panel data, panel name : {1}", asker, panelName);
        return row;
    }

    public static UILayer GetPanelLayer(string panelName) => Row(panelName, nameof(GetPanelLayer))?.Layer ?? UILayer.None;
    public static UILayer GetPanelLayer(PanelLogic panel) => GetPanelLayer(panel.panelName);
    public static bool IsHideCameraRender(string panelName) => Row(panelName, nameof(IsHideCameraRender)) is { HideCameraRender: 1 };
    public static bool IsHidePlayerMainPanel(string panelName) => Row(panelName, nameof(IsHidePlayerMainPanel)) is { HidePlayerMainPanel: 1 };
    public static bool IsHideNoDestroy(string panelName) => Row(panelName, nameof(IsHideNoDestroy)) is { HideNoDestroy: 1 };
    public static bool IsUseBackground(string panelName) => Row(panelName, nameof(IsUseBackground)) is { Layer: UILayer.Normal };
    /// <summary>Whether it lies beside what goes on, and doesn't go with the pages.</summary>
    static bool Stays(string panelName) => UiPanelData.GetTpl(panelName) is { LiesBeside: true };
    public static bool IsPermanentPanel(string panelName) => permanentPanels.Contains(panelName);

    /// <summary>Which tab of a panel was chosen last; 0 at first.</summary>
    public static int GetTabSelect(string panelName) => panelSelectTab.GetValueOrDefault(panelName);
    public static void SetTabSelect(string panelName, int index) => panelSelectTab[panelName] = index;
    public static bool CheckTabSelect(string panelName)
    {
        panelSelectTab.TryAdd(panelName, 0);
        return true;
    }

    public static void StartUICoroutine(IEnumerator routine) => _runner.Alive()?.StartRoutine(routine);
}
