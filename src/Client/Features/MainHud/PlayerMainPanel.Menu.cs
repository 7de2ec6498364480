/*
 * Turns the lower right corner between two sides, the skills or their substitute and the menu, and
 * lays out the upper right corner to suit. InitRightBottom has to run first, because it fetches
 * the part objects that a switch touches. A click goes to RefreshMenuBtn, which flips bMenuSwitch,
 * then hands nextOneRBShowType or nextTwoRBShowType to SwitchRightBottom and a layout to
 * SwitchRightTop. ForceMenuBtn changes what a side holds and then takes the same path. The upper
 * right keeps its layout in lastRightTopShowType, which decides what is done when the role is
 * ready.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // the lower right: skills or the menu, and the ways to other panels
{
    /// <summary>What the lower right corner shows.</summary>
    public enum RightBottomShowType { None, SkillPart, MenuPart, WorshipPart, MarryPart, FlyPart }

    /// <summary>How the entries of the upper right corner are laid out.</summary>
    public enum RightTopShowType { None, OnePartWithAllActivity, OnePartWithPartActivity, TwoPart }

    const int NoSceneRow = 20101, NothingWorn = 120000;
    const float TurnSeconds = .2f, TurnDegrees = 90;

    /// <summary>Buttons of the menu and what they open. Each is there once its panel is.</summary>
    static readonly (string Button, string Panel)[] MenuEntries =
    [
        ("BtnYujue", "JadeBranchiatePanel"), ("BtnZuoqi", "MountPanel"), ("BtnChibang", "WingPanel"), ("BtnSkill", "RoleSkillPanel"), ("BtnWaiguan", "FashionPanel"),
        ("BtnMetaphysic", "ArtifactPanel"), ("BtnPet2", "ServantPanel"), ("BtnCompose", "ComposePanel"), ("BtnTrainState", "TrainStatePanel"), ("BtnRune", "BattlePatternPanel"),
        ("BtnXianqi", "SacredgearPanel"), ("BtnTuKu", "BiographyPanel"), ("Btn_shouling", "BeastPanel"), ("BtnRebirth", "RebirthPanel"), ("BtnSourceGod", "SourceGodPanel"),
    ];

    SceneObject skillPartForRightBottom = null!, menuPartForRightbottom = null!;
    Button btnMenu = null!;

    /// <summary>Where gained items fly to.</summary>
    public Button? btnBag => uiRightBottom.Get<Button>("BtnBag");

    /// <summary>The first side shows, which is the skills or what took their place; otherwise the menu.</summary>
    bool bMenuSwitch;
    /// <summary>What the first side goes back to, and what each side shows next.</summary>
    RightBottomShowType defaultOneRBShowType = RightBottomShowType.SkillPart, nextOneRBShowType = RightBottomShowType.SkillPart, nextTwoRBShowType = RightBottomShowType.MenuPart;
    RightTopShowType lastRightTopShowType;

    void InitRightBottom()
    {
        (skillPartForRightBottom, menuPartForRightbottom) = (uiRightBottom.Get<SceneObject>("SkillPart")!, uiRightBottom.Get<SceneObject>("MenuPart")!);
        BindButton(btnMenu = uiRightBottom.Get<Button>("BtnMenu")!, OnClickMenuBtn, ButtonAniType.none);
        BindButton(btnBag, static () => UIManager.CreatePanel<RoleInfoPanel>(true, [RoleInfoPage.Bag]));
        // A menu without entries would be a riddle.
        btnMenu.sceneObject.SetActive(BindMenuButtons());
        // The flag has to agree with the part shown next. It starts true with the skills, so the
        // first click flips it to false and brings nextTwoRBShowType, the menu.
        bMenuSwitch = true;
        SwitchRightBottom(nextOneRBShowType);
        InitStrongerSet();
    }

    partial void InitStrongerSet();

    void UnInitRightBottom() => SwitchRightBottom(RightBottomShowType.None);

    /// <summary>Whether there is anything in the menu.</summary>
    bool BindMenuButtons()
    {
        foreach (var (button, panel) in MenuEntries)
            BindEntry(uiRightBottom.Get<Button>(button), panel);
        // Equipment stands outside the table because its click needs a check first:
        // OnClickEquipBtn opens the panel only if something is worn.
        var equipment = uiRightBottom.Get<Button>("BtnZhuangbei");
        BindEntry(equipment, "EquipPanel");
        BindButton(equipment, OnClickEquipBtn);
        var grid = menuPartForRightbottom.transform;
        // The entries' own flags are asked, not whether they can be seen, since the menu part
        // itself may be hidden now. One active child is enough; with none, the caller hides the
        // menu button.
        for (var i = 0; i < grid.childCount; i++)
            if (grid.GetChild(i).sceneObject.activeSelf)
                return true;
        return false;
    }

    static void OnClickEquipBtn()
    {
        if (UtilsItem.GetNotNullEquipInfo() is null)
            SystemText.ShowNoneSystemText(NothingWorn, null);
        else
            UIManager.CreatePanel("EquipPanel", true, false, null);
    }

    /// <summary>Shows one part of the corner, and hides the others.</summary>
    public void SwitchRightBottom(RightBottomShowType showType)
    {
        // HideSkillPart also releases the slots, so it runs only for a part that is active. The
        // other parts get their hide call whenever something else is wanted, whether they showed
        // or not.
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
        // Hiding came first, so the old part is gone when the new one appears. None has no case
        // here and leaves the corner empty.
        switch (showType)
        {
            case RightBottomShowType.SkillPart:
                ShowSkillPart();
                break;
            case RightBottomShowType.MenuPart:
                menuPartForRightbottom.SetActive(true);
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
        InitSlots();
        skillPartForRightBottom.SetActive(true);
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
        // Without a template the scene's mode is unknown, so nothing turns and the flag keeps its
        // value. The message is held back when CrossBattleType is set; with no scene object the
        // variable stays 0 and the message shows.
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
        Tween.KillAll(button);
        button.localRotation = Quaternion.Identity;
        // The angle runs from 0 to pi, so its sine goes 0, 1, 0: the button tips to 90 degrees at
        // pi/2 and comes back. The end sets the rotation exactly, since the sine of a rounded pi
        // is not quite zero.
        Tween.Value(0f, MathF.PI, TurnSeconds, angle => button.localRotation = Rotation.FromEuler(0, 0, TurnDegrees * MathF.Sin(angle))).For(button)
            .OnEnd(() => button.localRotation = Quaternion.Identity);
        // In a normal scene the activities stay unfolded on both sides. Elsewhere the first side
        // gives their place to TwoPart, and the menu side shows them folded.
        var isNormal = GameSceneManager.GetSceneType(scene.sSceneMode) == (int)SceneMode.Normal;
        SwitchRightBottom(bMenuSwitch ? nextOneRBShowType : nextTwoRBShowType);
        SwitchRightTop(isNormal ? RightTopShowType.OnePartWithAllActivity : bMenuSwitch ? RightTopShowType.TwoPart : RightTopShowType.OnePartWithPartActivity);
    }

    /// <summary>The role moves: the skills come back.</summary>
    public void ForceRefreshMenuBtn()
    {
        // RefreshMenuBtn only flips, so without this test a moving role would open the menu when
        // the skills already show.
        if (!bMenuSwitch)
            RefreshMenuBtn();
    }

    /// <summary>Shows a part whichever side is there. <see cref="RightBottomShowType.None"/> ends flying.</summary>
    [Operation]
    public void ForceMenuBtn(RightBottomShowType RBShowType)
    {
        // Set to the opposite of what is wanted, because RefreshMenuBtn flips it. MenuPart sets
        // true, the flip makes it false, and nextTwoRBShowType shows; any other value sets false
        // and ends on nextOneRBShowType.
        bMenuSwitch = RBShowType == RightBottomShowType.MenuPart;
        switch (RBShowType)
        {
            case RightBottomShowType.None:
                nextOneRBShowType = defaultOneRBShowType;
                break;
            case RightBottomShowType.MenuPart:
                nextTwoRBShowType = RBShowType;
                break;
            case RightBottomShowType.FlyPart:
                // Flying leaves the default alone, so that None can undo it: with WorshipPart as
                // the default, FlyPart takes the first side and a later None brings WorshipPart
                // back.
                nextOneRBShowType = RBShowType;
                break;
            default:
                defaultOneRBShowType = nextOneRBShowType = RBShowType;
                break;
        }
        RefreshMenuBtn();
    }

    public void ResetDefaultOneRBShowType() => defaultOneRBShowType = RightBottomShowType.SkillPart;

    /// <summary>The guide needs a button of the skills, or one of the menu.</summary>
    public void CheckForGuide(bool bSkill) => ForceMenuBtn(bSkill ? RightBottomShowType.SkillPart : RightBottomShowType.MenuPart);

    // The upper right

    void InitRightTop()
    {
        BindEntry(uiRightTop.Get<Button>("BtnOffLine"), "ActivityReturnPanel");
        BindEntry(uiRightTop.Get<Button>("BtnTimeLimit"), "BattleEntryPanel");
        BindEntry(uiRightTop.Get<Button>("BtnRank"), "RankPanel");
        BindEntry(uiRightTop.Get<Button>("BtnShop"), nameof(ShopPanel));
        InitSevenDayReward();
        InitFuncActivity();
    }

    partial void InitSevenDayReward();
    partial void InitFuncActivity();

    void OnRoleReadyRightTop()
    {
        OpenSevenDayReward();
        // None means that the corner was closed or has yet to be laid out, so it gets the full
        // layout. Otherwise the layout is kept, and only the map is set up again, unless TwoPart
        // has the place.
        if (lastRightTopShowType == RightTopShowType.None)
            SwitchRightTop(RightTopShowType.OnePartWithAllActivity);
        else if (lastRightTopShowType != RightTopShowType.TwoPart)
            InitMiniMap(); // of the new scene
        ResetOPAPart();
    }

    partial void OpenSevenDayReward();
    partial void ResetOPAPart();

    void CloseRightTop()
    {
        CloseTimeDown();
        // This also sets lastRightTopShowType to None, which makes the next OnRoleReadyRightTop
        // lay the corner out again.
        SwitchRightTop(RightTopShowType.None);
        HideSevenDayReward();
        ResetOPAPart();
    }

    partial void HideSevenDayReward();

    public void SwitchRightTop(RightTopShowType showType)
    {
        lastRightTopShowType = showType;
        // None hides both halves. The two OnePart layouts show the same half and differ in whether
        // the activities are unfolded.
        if (showType != RightTopShowType.TwoPart)
            HideRightTopForTwoPart();
        if (showType is RightTopShowType.None or RightTopShowType.TwoPart)
            HideRightTopForOnePart();
        else
            ShowRightTopForOnePart(open: showType == RightTopShowType.OnePartWithAllActivity);
        if (showType == RightTopShowType.TwoPart)
            ShowRightTopForTwoPart();
    }

    partial void ShowRightTopForOnePart(bool open);
    partial void HideRightTopForOnePart();
    partial void ShowRightTopForTwoPart();
    partial void HideRightTopForTwoPart();

    // The middle below

    void InitMidBottom()
    {
        BindEntry(uiMiddleBottom.Get<Button>("Chat"), "ChatPanel");
        RegistNpcBtnFuncs();
        InitChat();
        InitWedding();
    }

    partial void RegistNpcBtnFuncs();
    partial void InitChat();
    partial void InitWedding();
}
