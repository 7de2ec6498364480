namespace Vela.Client;

public partial class PlayerMainPanel // the tabs on the left: tasks, team, and what the scene has to tell
{
    public enum EnumLeftFunc { Task, Team, Special, Max }

    const string TeamID = "TeamID", TeamHideScenes = "TeamHideScenes";
    const float SlideSeconds = .2f, SlidOut = -400;

    readonly ToggleTab[] leftTabs = new ToggleTab[(int)EnumLeftFunc.Max];
    List<Action> listTabsAction = [];
    EnumLeftFunc selectedTab = EnumLeftFunc.Max;
    /// <summary>What the special tab shows, if there is one.</summary>
    SceneObject? specialActiveGo;
    /// <summary>Scenes without the team tab.</summary>
    string[]? listTeamHide;

    /// <summary>The lists are there; otherwise only their tabs.</summary>
    public bool BLeftOpen { get; private set; } = true;

    partial void InitLeftTabs()
    {
        listTabsAction = BindLeftTabs();
        SetSpecialTab(null);
        BindButton(uileftMiddle.Get<Button>("Btn_packup"), OnClickPackBtn);
        BindButton(uileftMiddle.Get<Button>("Btn_carryout"), OnClickCarryBtn);
    }

    List<Action> BindLeftTabs()
    {
        ToggleTab Tab(string toggle, string mark, string page, Action chosen) => new()
        {
            btnTab = uileftMiddle.sceneObject.FindChild<Button>($"UIToggleGroup/{toggle}/Background"),
            m_ActiveObj = uileftMiddle.sceneObject.FindChild($"UIToggleGroup/{toggle}/{mark}"),
            m_TabPanel = uileftMiddle.sceneObject.FindChild(page), m_ToggleAction = chosen,
        };
        leftTabs[(int)EnumLeftFunc.Task] = Tab("Toggle_task", "Background/check", "Task", () => Choose(EnumLeftFunc.Task));
        leftTabs[(int)EnumLeftFunc.Team] = Tab("Toggle_team", "check", "Team", () => Choose(EnumLeftFunc.Team));
        leftTabs[(int)EnumLeftFunc.Special] = Tab("Toggle_special", "check", "Special", () => Choose(EnumLeftFunc.Special));
        selectedTab = EnumLeftFunc.Max;
        return BindTab(leftTabs, bShake: false);
    }

    /// <summary>Chosen again, a tab opens the panel that has more of it.</summary>
    void Choose(EnumLeftFunc tab)
    {
        if (selectedTab != tab)
        {
            selectedTab = tab;
            if (!BLeftOpen)
                OnClickPackBtn();
        }
        else if (tab == EnumLeftFunc.Task)
            OpenIfThere("TaskPanel");
        else if (tab == EnumLeftFunc.Team)
            UIManager.CreatePanel(Role is { teamID: not 0 } ? nameof(MyTeamPanel) : nameof(TeamPanel), true, false, null);
    }

    static void OpenIfThere(string panel)
    {
        if (UiPanelData.GetTpl(panel) is not null)
            UIManager.CreatePanel(panel, true, false, null);
    }

    /// <summary>Shows or hides a tab, and chooses it if wanted.</summary>
    public void SetTabState(EnumLeftFunc type, bool bShow, bool bInvoke)
    {
        if ((uint)type < leftTabs.Length && leftTabs[(int)type].btnTab.Alive() is { } button)
            button.sceneObject.SetActive(bShow);
        if (bShow && bInvoke && listTabsAction.ElementAtOrDefault((int)type) is { } choose)
            choose();
    }

    /// <summary>What the scene has to tell takes the place of the tasks; none gives it back.</summary>
    public void SetSpecialTab(SceneObject? shown)
    {
        specialActiveGo = shown;
        var has = shown != null;
        SetTabState(EnumLeftFunc.Task, !has, !has && selectedTab != EnumLeftFunc.Task); // chosen again, it would open its panel
        SetTabState(EnumLeftFunc.Special, has, has);
    }

    /// <summary>The role has come, or its team.</summary>
    partial void ResetLeftTabs()
    {
        var isFree = GameSceneManager.GetSceneMode() == SceneMode.Normal;
        if (!isFree && selectedTab != EnumLeftFunc.Max)
            return; // a fight isn't the time to turn pages
        var first = specialActiveGo.IsAlive() ? EnumLeftFunc.Special : EnumLeftFunc.Task; // which gives its place to what the scene has to tell
        var wanted = isFree && Role is { teamID: not 0 } ? EnumLeftFunc.Team : first;
        SetTabState(first, true, wanted == first && selectedTab != wanted);
        SetTabState(EnumLeftFunc.Team, true, wanted == EnumLeftFunc.Team && selectedTab != wanted);
    }

    partial void CheckTeamTabState()
    {
        listTeamHide ??= GameConfigManager.GetStrVal(TeamHideScenes) is { Length: > 0 } scenes ? scenes.Split(',') : null;
        if (listTeamHide?.Contains(GameSceneManager.sceneID.ToString()) == true)
            SetTabState(EnumLeftFunc.Team, false, false);
    }

    void OnClickPackBtn() => Slide(open: true);
    void OnClickCarryBtn() => Slide(open: false);

    void Slide(bool open)
    {
        BLeftOpen = open;
        SlideTo(uileftMiddle.Get<UIRect>("TaskPart")!, open);
        SlideTo(uileftMiddle.Get<UIRect>("TeamPart")!, open).OnEnd(() =>
        {
            uileftMiddle.Show("Btn_packup", !open);
            uileftMiddle.Show("Btn_carryout", open);
        });
        if (selectedTab == EnumLeftFunc.Special)
            specialActiveGo.Alive()?.SetActive(open);
    }

    static Tween SlideTo(UIRect part, bool open)
    {
        Tween.KillAll(part);
        return Tween.To(part, static p => p.anchoredPosition.X, static (p, x) => p.anchoredPosition = p.anchoredPosition with { X = x }, open ? 0 : SlidOut, SlideSeconds);
    }
}
