/*
 * Runs the lower right corner: it binds the menu's entries, shows one part at a time and remembers
 * what each of the two sides holds. A click on the menu button reaches RefreshMenuBtn, which flips
 * bMenuSwitch, passes the next part of that side to SwitchRightBottom and then fits the upper
 * right corner to it. ForceMenuBtn first changes what a side holds and then takes the same way.
 * InitRightBottom has to come before a switch, since it fetches the part objects.
 */
using Vela.RedPoint;

namespace Vela.Client;

public partial class PlayerMainPanel // the lower right: skills or the menu
{
    /// <summary>What the lower right corner shows.</summary>
    public enum RightBottomShowType { None, SkillPart, MenuPart, WorshipPart, MarryPart, FlyPart }

    const int NoSceneRow = 20101, NothingWorn = 120000;
    const float TurnSeconds = .2f, TurnDegrees = 90;

    const string RebirthBadge = "RebirthPanel_0_RedPoint";

    /// <summary>
    /// The panel named in an entry isn't always what its click opens: BtnGuildList names
    /// UnionListPanel but brings guild members to UnionPanel, and Btn_Muhon opens a page of
    /// RoleInfoPanel.
    /// </summary>
    static readonly HudEntry[] MenuEntries =
    [
        new("BtnZhuangbei", "EquipPanel", Click: OnClickEquipBtn), new("BtnYujue", "JadeBranchiatePanel"), new("BtnZuoqi", "MountPanel"),
        new("BtnChibang", "WingPanel", Click: OnClickWingBtn), new("BtnSkill", "RoleSkillPanel"), new("BtnGuildList", "UnionListPanel", Click: OnClickUnionListBtn),
        new("BtnWaiguan", "FashionPanel"), new("BtnMetaphysic", "ArtifactPanel"), new("BtnPet2", "ServantPanel"), new("BtnCompose", "ComposePanel"),
        new("BtnTrainState", "TrainStatePanel"), new("BtnRune", "BattlePatternPanel"), new("BtnXianqi", "SacredgearPanel"), new("BtnTuKu", "BiographyPanel"),
        new("Btn_Muhon", "MuhonUpgradePanel", Click: static () => UIManager.CreatePanel<RoleInfoPanel>(true, [RoleInfoPage.Muhon])),
        new("Btn_shouling", "BeastPanel"), new("BtnRebirth", "RebirthPanel", Click: OnClickRebirthBtn), new("BtnSourceGod", "SourceGodPanel"),
    ];

    SceneObject skillPartForRightBottom = null!, menuPartForRightbottom = null!;
    Button btnMenu = null!;

    /// <summary>Where gained items fly to.</summary>
    public Button? btnBag => uiRightBottom.Get<Button>("BtnBag");

    /// <summary>The first side shows, which is the skills or what took their place; otherwise the menu.</summary>
    bool bMenuSwitch;
    /// <summary>What the first side goes back to, and what each side shows next.</summary>
    RightBottomShowType defaultOneRBShowType = RightBottomShowType.SkillPart, nextOneRBShowType = RightBottomShowType.SkillPart, nextTwoRBShowType = RightBottomShowType.MenuPart;

    void InitRightBottom()
    {
        (skillPartForRightBottom, menuPartForRightbottom) = (uiRightBottom.Get<SceneObject>("SkillPart")!, uiRightBottom.Get<SceneObject>("MenuPart")!);
        BindButton(btnMenu = uiRightBottom.Get<Button>("BtnMenu")!, OnClickMenuBtn, ButtonAniType.none);
        BindButton(btnBag, static () => UIManager.CreatePanel<RoleInfoPanel>(true, [RoleInfoPage.Bag]));
        BindEntries(uiRightBottom, MenuEntries);
        // The listener is added before the refresh, so that a change raised by RefreshHudButtons
        // already leads to a layout.
        HudButtons.Changed.Add(() => DrawSoon(LayEntries));
        RefreshHudButtons();
        bMenuSwitch = true;
        SwitchRightBottom(nextOneRBShowType);
        InitStrongerSet();
    }

    partial void InitStrongerSet();

    void UnInitRightBottom() => SwitchRightBottom(RightBottomShowType.None);

    static void OnClickEquipBtn()
    {
        if (UtilsItem.GetNotNullEquipInfo() is null)
            SystemText.ShowNoneSystemText(NothingWorn, null);
        else
            UIManager.CreatePanel<EquipPanel>();
    }

    static void OnClickWingBtn()
    {
        if (Role?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_WING_FUNCTION, showTip: true) == true)
            UIManager.CreatePanel<WingPanel>(true, []);
    }

    static void OnClickUnionListBtn() => UIManager.CreatePanel(Role?.IsJionGuild() == true ? "UnionPanel" : "UnionListPanel", true, false, []);

    static void OnClickRebirthBtn()
    {
        UIManager.CreatePanel<RebirthPanel>(true, []);
        // Once the panel has been asked for, the badge has done its work and is hidden.
        Instance.Get<RedPointControl>()?.HideRPNode(RebirthBadge);
    }

    internal bool IsMenuOpen => menuPartForRightbottom.Alive() is { activeSelf: true };

    /// <summary>What has unfolded folds away again.</summary>
    public override Button? EscapeButton =>
        MoreActivities.activeInHierarchy ? uiRightTop.Get<Button>("BtnMore") : PKModeSelectPanel.activeInHierarchy ? uiLeftTop.Get<Button>("PKMode") : !bMenuSwitch ? btnMenu : null;

    /// <summary>Shows one part of the corner, and hides the others.</summary>
    public void SwitchRightBottom(RightBottomShowType showType)
    {
        if (showType != RightBottomShowType.SkillPart && skillPartForRightBottom.activeSelf)
            HideSkillPart();
        if (showType != RightBottomShowType.MenuPart)
            menuPartForRightbottom.SetActive(false);
        if (showType != RightBottomShowType.WorshipPart)
            HideWorshipPart();
        if (showType != RightBottomShowType.MarryPart)
            HideMarryPart();
        if (showType != RightBottomShowType.FlyPart)
            HideFlyPart();
        // None brings these neighbours back too, as does each part but the menu.
        foreach (var neighbour in new[] { uiMiddleBottom.Get<SceneObject>("ChatChannels"), uiMiddleBottom.Get<SceneObject>("People"), uiRightBottom.Get<SceneObject>("BesideKeys") })
            neighbour.Alive()?.SetActive(showType != RightBottomShowType.MenuPart); // they lie where the menu grows to
        switch (showType)
        {
            case RightBottomShowType.SkillPart:
                ShowSkillPart();
                break;
            case RightBottomShowType.MenuPart:
                menuPartForRightbottom.SetActive(true);
                FuncMenuon(menuPartForRightbottom.transform);
                break;
            case RightBottomShowType.WorshipPart:
                ShowWorshipPart();
                break;
            case RightBottomShowType.MarryPart:
                ShowMarryPart();
                break;
            case RightBottomShowType.FlyPart:
                ShowFlyPart();
                break;
        }
        UIManager.GetPanelScript<FastUseItemPanel>()?.MakeWay();
    }

    /// <summary>The menu unfolds from its corner.</summary>
    static void FuncMenuon(Transform menu)
    {
        const float folded = .6f;
        // An unfolding still under way is ended first, or two tweens would set the scale at once.
        // Each opening starts at .6 and grows to full size in .2 seconds.
        Tween.KillAll(menu);
        menu.localScale = new(folded);
        menu.ScaleTo(1, TurnSeconds);
    }

    partial void ShowWorshipPart();
    partial void HideWorshipPart();
    partial void ShowMarryPart();
    partial void HideMarryPart();
    partial void ShowFlyPart();
    partial void HideFlyPart();

    void ShowSkillPart()
    {
        BindRideButtons("Btn_FlyOn", "BtnRide");
        // The fly button loses its occasion only if a role is there and its scene forbids flying;
        // with no role the pattern still holds and the button stays allowed.
        if (HudButtons.Find("Btn_FlyOn") is not null)
            HudButtons.SetOccasion("Btn_FlyOn", Role is not { IsCanFlyScene: false });
        skillPartForRightBottom.SetActive(true); // first: hidden buttons can't show that their skills rest
        InitSlots();
    }

    void HideSkillPart()
    {
        UnInitSlots();
        skillPartForRightBottom.SetActive(false);
    }

    void OnClickMenuBtn() => RefreshMenuBtn();

    /// <summary>Turns to the other side.</summary>
    [Operation]
    public void RefreshMenuBtn()
    {
        // Without a template the flag and both corners stay as they are. crossBattle starts at 0,
        // so the message also shows when there is no scene to ask.
        if (SceneData.GetTpl(GameSceneManager.sceneID) is not { } scene)
        {
            var crossBattle = 0;
            GameSceneManager.mScene?.QueryPropInt("CrossBattleType", ref crossBattle);
            if (crossBattle == 0)
                SystemText.ShowNoneSystemText(NoSceneRow, null);
            return;
        }
        bMenuSwitch = !bMenuSwitch;
        var button = btnMenu.transform;
        // A quick second click can catch the button halfway. Ending the old tween and setting the
        // rotation straight lets the new turn begin from zero.
        Tween.KillAll(button);
        button.localRotation = Quaternion.Identity;
        // Half a sine wave: 0 degrees at angle 0, about 64 at pi/4, 90 at pi/2, then back. OnEnd
        // removes the rounding left at pi.
        Tween.Value(0f, MathF.PI, TurnSeconds, angle => button.localRotation = Rotation.FromEuler(0, 0, TurnDegrees * MathF.Sin(angle))).For(button)
            .OnEnd(() => button.localRotation = Quaternion.Identity);
        SwitchRightBottom(bMenuSwitch ? nextOneRBShowType : nextTwoRBShowType);
        // RightTopOf reads bMenuSwitch, so it has to come after the flip. Outside normal scenes,
        // and with GetCurSecretType not above 0, the first side gives TwoPart and the menu
        // OnePartWithPartActivity.
        SwitchRightTop(RightTopOf((SceneMode)GameSceneManager.GetSceneType(scene.sSceneMode)));
        SystemText.MakeWay();
    }

    /// <summary>The role moves: the skills come back, and there is no time to choose foes.</summary>
    public void ForceRefreshMenuBtn()
    {
        // This runs on either side; the turn below happens only from the menu, because
        // RefreshMenuBtn would otherwise flip the skills away.
        ClosePkModes();
        if (!bMenuSwitch)
            RefreshMenuBtn();
    }

    /// <summary>Shows a part whichever side is there. <see cref="RightBottomShowType.None"/> ends flying.</summary>
    [Operation]
    public void ForceMenuBtn(RightBottomShowType RBShowType)
    {
        // Holds the opposite of the wanted side until RefreshMenuBtn flips it. For SkillPart it is
        // false here, true after the flip, and so nextOneRBShowType is shown.
        bMenuSwitch = RBShowType == RightBottomShowType.MenuPart;
        switch (RBShowType)
        {
            case RightBottomShowType.None:
                // Takes back what the first side held before flying, as the FlyPart case leaves
                // the default untouched: MarryPart, then FlyPart, then None ends on MarryPart.
                nextOneRBShowType = defaultOneRBShowType;
                break;
            case RightBottomShowType.MenuPart:
                nextTwoRBShowType = RBShowType;
                break;
            case RightBottomShowType.FlyPart:
                nextOneRBShowType = RBShowType;
                break;
            default:
                // These parts replace the default too, so CheckForGuide(true) also makes the
                // skills what None returns to.
                defaultOneRBShowType = nextOneRBShowType = RBShowType;
                break;
        }
        RefreshMenuBtn();
    }

    /// <summary>
    /// Nothing on the screen changes yet: nextOneRBShowType keeps its part until ForceMenuBtn is
    /// called with None and copies the default, or with another part for the first side.
    /// </summary>
    public void ResetDefaultOneRBShowType() => defaultOneRBShowType = RightBottomShowType.SkillPart;

    /// <summary>The guide needs a button of the skills, or one of the menu.</summary>
    public void CheckForGuide(bool bSkill) => ForceMenuBtn(bSkill ? RightBottomShowType.SkillPart : RightBottomShowType.MenuPart);
}
