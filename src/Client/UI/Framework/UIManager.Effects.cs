namespace Vela.Client;

public partial class UIManager // what panels do to the rest of the screen while they show
{
    // Who asks for each effect: it ends when nobody does any more.
    static readonly HashSet<string> backgroundUsers = [], mainPanelHiders = [], mainCameraStoppers = [];
    static readonly List<string> moneyTitleUsers = []; // the last one to ask is the last

    static void ClearScreenEffects()
    {
        moneyTitleUsers.Clear();
        backgroundUsers.Clear();
        mainPanelHiders.Clear();
        mainCameraStoppers.Clear();
    }

    /// <summary>All that the rows of a panel ask for, or the end of it.</summary>
    public static void ShowBG(string panelName, bool real)
    {
        ShowMoneyTitlePanel(panelName, real);
        ShowBackgroundPanel(panelName, real);
        ShowPlayerMainPanel(panelName, !real);
        HideMainCamera(panelName, real);
    }

    /// <summary>The bar shows the currencies of the panel that asked last.</summary>
    public static void ShowMoneyTitlePanel(string panelName, bool real)
    {
        if (!IsNeedMoneyTitle(panelName))
            return;
        var bar = GetPanelScript(MoneyTitlePanelName);
        if (!real)
        {
            Release(moneyTitleUsers, panelName, bar);
            return;
        }
        moneyTitleUsers.Remove(panelName);
        moneyTitleUsers.Add(panelName);
        bar?.Open([MoneyTitleData.GetMoneyTypes(panelName)]);
    }

    /// <summary>The bar may arrive after a panel that wants it.</summary>
    static void OpenAwaitedMoneyTitle()
    {
        if (moneyTitleUsers is [.., var last])
            ShowMoneyTitlePanel(last, true);
    }

    public static bool IsNeedMoneyTitle(string panelName) => MoneyTitleData.GetTpl(panelName) is not null;

    public static void ShowBackgroundPanel(string panelName, bool real)
    {
        if (GetPanelScript(BackgroundPanelName) is not { } background || !IsHideCameraRender(panelName))
            return;
        if (!real)
            Release(backgroundUsers, panelName, background);
        else if (backgroundUsers.Add(panelName) && backgroundUsers.Count == 1)
            background.Open(null);
    }

    static void Release(ICollection<string> users, string panelName, PanelLogic? helper)
    {
        if (!users.Remove(panelName) || users.Count > 0 || helper == null)
            return;
        helper.MineHide();
        helper.isShowing = false;
    }

    /// <summary>A page or a talk has the screen.</summary>
    public static bool IsMainPanelCovered => mainPanelHiders.Count > 0;

    const float LateTap = .3f;
    static double _uncovered = -LateTap;

    /// <summary>A tap now isn't for the world: what it was meant for, a talk or a page, is still on its way or has gone this moment.</summary>
    public static bool IsBetweenPanels => mainPanelHiders.Any(loadingPanels.ContainsKey) || Clock.RealTime < _uncovered + LateTap || ObjectManager.mRole is { HasJustTalked: true };

    /// <summary>False covers the main panel for a panel, true uncovers it.</summary>
    public static void ShowPlayerMainPanel(string panelName, bool real)
    {
        if (!IsHidePlayerMainPanel(panelName) || GetPanelScript<PlayerMainPanel>() is not { } main)
            return;
        if (!real)
        {
            mainPanelHiders.Add(panelName);
            if (HasPanel<FashionPanel>())
                return;
            HidePanelIns(main.sceneObject, PlayerMainPanelName);
            main.HideMainPanel();
        }
        else if (mainPanelHiders.Remove(panelName) && mainPanelHiders.Count == 0 && main.isShowing)
        {
            _uncovered = Clock.RealTime;
            ShowPanelIns(main.sceneObject, PlayerMainPanelName);
            main.ShowMainPanel();
        }
    }

    /// <summary>At once, whoever asked for what.</summary>
    public static void ShowPlayerMainPanel(bool real)
    {
        if (GetPanelGameObject(PlayerMainPanelName) is not { } main)
            return;
        if (real)
            ShowPanelIns(main, PlayerMainPanelName);
        else
            HidePanelIns(main, PlayerMainPanelName);
    }

    /// <summary>Stops drawing the world behind a panel, or ends that.</summary>
    public static void HideMainCamera(string panelName, bool stop)
    {
        if (string.IsNullOrEmpty(panelName) || !IsHideCameraRender(panelName))
            return;
        if (stop ? mainCameraStoppers.Add(panelName) : mainCameraStoppers.Remove(panelName) && mainCameraStoppers.Count == 0)
            HideMainCamera(stop);
    }

    /// <summary>At once, whoever asked for what.</summary>
    public static void HideMainCamera(bool stop) => Instance.Get<FirstPersonCameraControl>()?.Cover(FirstPersonCameraControl.WorldCover.Page, stop);

    /// <summary>Loaded unseen with the main panel, so that it is there when a panel needs it.</summary>
    public static void InitBackgroundPanel() => CreatePanel(BackgroundPanelName, false, false, null);
    /// <inheritdoc cref="InitBackgroundPanel"/>
    public static void InitMoneyTitlePanel() => CreatePanel(MoneyTitlePanelName, false, false, null);
}
