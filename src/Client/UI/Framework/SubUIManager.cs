using static Vela.Client.AssetManager;

namespace Vela.Client;

/// <summary>
/// Parts of panels that have a layout of their own: loaded into a node of their host when first opened, found by the names
/// of both, and closed with the host. The custom id tells several of one class apart.
/// </summary>
public static class SubUIManager
{
    /// <summary>The parts of one host.</summary>
    static readonly Dictionary<string, SubUIUnit> dicSubPanelRels = [];

    /// <summary>Called with the part's object when it opens for the first time, and before it goes.</summary>
    public static UserDelegate OnPanelOpen { get; private set; } = new();
    /// <inheritdoc cref="OnPanelOpen"/>
    public static UserDelegate OnPanelClose { get; private set; } = new();

    public static void Init()
    {
        dicSubPanelRels.Clear();
        OnPanelOpen = new();
        OnPanelClose = new();
    }

    /// <summary>Opens a part below a node, or opens it anew. With <paramref name="orgGo"/> it is a copy of that, else its layout is loaded.</summary>
    public static void OpenSubUI(string panelName, string subPanelName, Transform parentNode, SceneObject? orgGo = null, string customID = "", Args? args = null)
    {
        if (!dicSubPanelRels.TryGetValue(panelName, out var unit))
            dicSubPanelRels[panelName] = unit = new();
        unit.OpenSubUI(subPanelName, parentNode, orgGo, customID, args);
    }

    public static void OpenSubUI<T>(string panelName, Transform parentNode, SceneObject? orgGo = null, string customID = "", Args? args = null) where T : SubPanelLogic =>
        OpenSubUI(panelName, typeof(T).Name, parentNode, orgGo, customID, args);

    public static void RefreshSubUI(string panelName, string subPanelName, string customID = "", Args? args = null) => GetSubUI(panelName, subPanelName, customID)?.OnRefresh(args);
    public static void RefreshSubUI<T>(string panelName, string customID = "", Args? args = null) where T : SubPanelLogic => RefreshSubUI(panelName, typeof(T).Name, customID, args);

    /// <summary>It stays loaded; one that is still loading is given up.</summary>
    public static void HideSubUI(string panelName, string subPanelName, string customID = "") => Unit(panelName)?.HideSubUI(subPanelName + customID);

    public static void HideSubUI<T>(string panelName, string customID = "") where T : SubPanelLogic => HideSubUI(panelName, typeof(T).Name, customID);
    public static void HideAllSubUIs(string panelName) => Unit(panelName)?.HideAllSubUI();

    /// <summary>Closes an open part; a hidden one stays.</summary>
    public static void CloseSubUI(string panelName, string subPanelName, string customID = "") => Unit(panelName)?.CloseSubUI(subPanelName + customID);
    public static void CloseSubUI<T>(string panelName, string customID = "") where T : SubPanelLogic => CloseSubUI(panelName, typeof(T).Name, customID);

    public static void CloseAllSubUIs(string panelName)
    {
        if (dicSubPanelRels.Remove(panelName, out var unit))
            unit.CloseAllSubUI();
    }

    /// <summary>Nothing while it is loading.</summary>
    public static SubPanelLogic? GetSubUI(string panelName, string subPanelName, string customID = "") => Unit(panelName)?.Find(subPanelName + customID)?.SubPanelLogic.Alive();
    public static T? GetSubUI<T>(string panelName, string customID = "") where T : SubPanelLogic => GetSubUI(panelName, typeof(T).Name, customID) as T;

    /// <summary>One for each host that has it; nothing for those where it is loading.</summary>
    public static List<SubPanelLogic?> GetAllSubUIs(string subPanelName, string customID = "") =>
        [.. dicSubPanelRels.Values.Select(unit => unit.Find(subPanelName + customID)).OfType<SubUIInfo>().Select(static info => info.SubPanelLogic.Alive())];

    public static List<SubPanelLogic?> GetAllSubUIs<T>(string customID = "") where T : SubPanelLogic => GetAllSubUIs(typeof(T).Name, customID);

    public static bool IsShowing(string panelName, string subPanelName, string customID = "") => GetSubUI(panelName, subPanelName, customID) is { IsOpened: true };
    public static bool IsShowing<T>(string panelName, string customID = "") where T : SubPanelLogic => IsShowing(panelName, typeof(T).Name, customID);

    static SubUIUnit? Unit(string panelName) => dicSubPanelRels.GetValueOrDefault(panelName);

    sealed class SubUIInfo
    {
        /// <summary>Nothing while it is loading.</summary>
        public SubPanelLogic? SubPanelLogic;
        /// <summary>Stays so if the load fails.</summary>
        public bool IsLoading = true;
        public int GroupID;
    }

    sealed class SubUIUnit
    {
        readonly Dictionary<string, SubUIInfo> dicSubPanels = [];

        public SubUIInfo? Find(string key) => dicSubPanels.GetValueOrDefault(key);

        public void OpenSubUI(string subPanelName, Transform parentNode, SceneObject? orgGo, string customID, Args? args)
        {
            var key = subPanelName + customID;
            if (Find(key) is { } known && (known.IsLoading || known.SubPanelLogic.IsAlive())) // else it went with its node
            {
                CheckGroup(known);
                if (known.SubPanelLogic.Alive() is not { } part)
                    return; // the load that runs will open it
                if (part.IsOpened)
                    part.OnRefresh(args);
                else
                    part.Open(args);
                return;
            }
            var info = dicSubPanels[key] = new();
            if (orgGo.IsAlive())
            {
                Finish(info, Spawn(subPanelName, orgGo), subPanelName, key, parentNode, args);
                return;
            }
            if (UiPanelData.GetTpl(subPanelName) is not { } row)
            {
                Missing.Report($"[UI] {subPanelName} has no row in UiPanel");
                return;
            }
            info.GroupID = row.GroupID;
            UIManager.SpawnLayout(UIManager.LayoutPath + row.sResPath, result => Finish(info, result is [SceneObject spawned] ? spawned : null, subPanelName, key, parentNode, args));
        }

        void Finish(SubUIInfo info, SceneObject? spawned, string subPanelName, string key, Transform parentNode, Args? args)
        {
            if (spawned == null)
                return;
            // Closed meanwhile, and perhaps opened again: that load brings its own.
            if (Find(key) != info || parentNode == null)
            {
                Despawn(spawned);
                return;
            }
            if (Classes.Find(subPanelName, typeof(SubPanelLogic)) is not { } type)
            {
                LogHelper.Error($"[UI] there is no class {subPanelName}");
                Despawn(spawned);
                return;
            }
            spawned.name = key;
            spawned.transform.AttachTo(parentNode);
            var part = (SubPanelLogic)(spawned.Get(type) ?? spawned.Add(type));
            (info.SubPanelLogic, info.IsLoading) = (part, false);
            part.Init();
            part.Open(args);
            if (Find(key) != info)
                return; // closed itself
            OnPanelOpen.ExecuteCalls([spawned]);
            CheckGroup(info);
        }

        /// <summary>Of a group one part shows.</summary>
        void CheckGroup(SubUIInfo shown)
        {
            if (shown.GroupID == 0)
                return;
            foreach (var info in dicSubPanels.Values.ToArray())
                if (info != shown && info.GroupID == shown.GroupID && info.SubPanelLogic.Alive() is { IsOpened: true } other)
                    other.Hide();
        }

        public void HideAllSubUI()
        {
            foreach (var key in dicSubPanels.Keys.ToArray())
                HideSubUI(key);
        }

        /// <summary>One that is still loading would show itself later: it is given up.</summary>
        public void HideSubUI(string key)
        {
            if (Find(key) is { IsLoading: true })
                dicSubPanels.Remove(key);
            else if (Find(key)?.SubPanelLogic.Alive() is { IsOpened: true } part)
                part.Hide();
        }

        public void CloseSubUI(string key)
        {
            if (Find(key)?.SubPanelLogic.Alive() is not { IsOpened: true } part)
                return;
            dicSubPanels.Remove(key);
            Recycle(part);
        }

        public void CloseAllSubUI()
        {
            var all = dicSubPanels.Values.ToArray();
            dicSubPanels.Clear();
            foreach (var info in all)
                if (info.SubPanelLogic.Alive() is { } part)
                    Recycle(part);
        }

        /// <summary>Closes it for good: from a pool, its fields and lists would go on telling the part that has ended.</summary>
        static void Recycle(SubPanelLogic part)
        {
            try
            {
                part.Close();
            }
            catch (Exception e)
            {
                LogHelper.Exception(e); // the others, and the host, close all the same
            }
            var spawned = part.sceneObject;
            OnPanelClose.ExecuteCalls([spawned]);
            EngineObject.DestroyNow(part);
            Despawn(spawned, DespawnType.Destroy);
        }
    }
}
