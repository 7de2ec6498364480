namespace Vela.Client;

public partial class PlayerMainPanel // the upper right: the map, and the ways to what goes on in the world
{
    /// <summary>How the entries of this corner are laid out; the map is there in each of them.</summary>
    public enum RightTopShowType
    {
        None,
        /// <summary>All entries, unfolded.</summary>
        OnePartWithAllActivity,
        /// <summary>Folded, so that they leave room.</summary>
        OnePartWithPartActivity,
        /// <summary>What the scene offers has their place.</summary>
        TwoPart,
    }

    /// <summary>What some scenes offer.</summary>
    public enum InstanceBtnType { DpsCount, BuyGuard, BuyExpBuff, AddBuff }

    const int RevengeLevel = 10;
    const int MailPage = 1, RechargePage = 4, PackagesPage = 5, WildBossPage = 1, MarriagePage = 3, OpenServerPage = 2, RanksPage = 4;

    static readonly string[] InstanceButtons = ["btn_DpsCount", "btn_BuyGuard", "btn_BuyExpBuff", "btn_AddBuff"];

    static readonly HudEntry[] ActivityEntries =
    [
        new("BtnShop", "ShopPanel"), new("BtnWelfare", "WelfarePanel"), new("BtnEventEntrance", "EventEntrancePanel"), new("SevenBtn", nameof(WelfarePanel), (int)WelfareKind.SevenDay, OnOccasion: true), new("BtnMail", "FriendPanel", MailPage),
        new("BtnRank", "RankPanel"), new("BtnJiaoyi", "TradingPanel"), new("BtnChallenge", "ChallengePanel"), new("BtnWildBoss", "ChallengePanel", WildBossPage),
        new("BtnTimeLimit", "BattleEntryPanel"), new("BtnBianqiang", "StrongerPanel"), new("BtnGuaji", "OfflinePanel"), new("BtnImmortalGrade", "ImmortalGradePanel"),
        new("BtnDraw", "LuckyDrawPanel"), new("Btnpray", "PrayPanel"), new("BtnMarry", "MarriedPropagandaPanel", Click: OpenMarriage),
        new("BtnRedPacket", nameof(RedPacketPanel), Click: static () => Role?.RequestRedPacket(true, -1)), new("BtnChongzhi", "VipPanel", RechargePage), new("BtnShouchong", "FirstChargePanel"),
        new("BtnThirdCharge", "ThirdChargePanel", OnOccasion: true), new("BtnSalePackage", "VipPanel", PackagesPage, OnOccasion: true),
        new("RebateBtn", "RebatePanel", OnOccasion: true), new("BtnOffLine", "ActivityReturnPanel", OnOccasion: true), new("btn_Wedding", "InvitationPanel", OnOccasion: true),
        new("BtnOpenServer", "OpenServerActivityPanel", OpenServerPage, OnOccasion: true), new("BtnDropoutActivity", "DropOutActivityPanel", OnOccasion: true),
        new("BtnSplendidActivity", "SplendidActivityPanel", OnOccasion: true), new("BtnSaleCharge", "SaleChargePanel", OnOccasion: true),
        new("BtnOPARank", "OpenServerActivityPanel", RanksPage, OnOccasion: true), new("BtnLuckTurn", "LuckyTurnTablePanel", OnOccasion: true),
        new("BtnAccCharge", "OPAContinuousChargePanel", OnOccasion: true), new("BtnOPAFashion", "OPAFashionPanel", OnOccasion: true), new("BtnOPAGuild", nameof(OPAGuildPanel), OnOccasion: true),
        new(AuctionButton, nameof(BorderAuctionPanel), OnOccasion: true, Click: GoToAuction),
        new("BtnChalleng", "", OnOccasion: true, Click: WalkToChallenge), new("Btn_RushItem", nameof(FlashSalePanel), OnOccasion: true),
    ];

    RightTopShowType lastRightTopShowType;

    /// <summary>Folds the activities away and back.</summary>
    UIToggle activityTag => uiRightTop.Get<UIToggle>("AcitivityTog")!;
    internal Button? mapButton => uiRightTop.Get<Button>("MapImage");

    void InitRightTop()
    {
        BindEntries(uiRightTop, ActivityEntries);
        BindToggle(activityTag, uiRightTop.Get<SceneObject>("ActivityBtns")!.SetActive);
        BindButton(uiRightTop.Get<Button>("BtnMore"), () =>
        {
            MoreActivities.SetActive(!MoreActivities.activeSelf);
            _moreSince = Clock.RealTime;
        });
        BindButton(mapButton, () =>
        {
            if (bOpenMap)
            {
                UIManager.CreatePanel<MapPanel>();
                this.GetInChildren<BattleBase>()?.FillMap();
            }
            else
                SystemText.ShowNoneSystemText("MapPanel_None", 2);
        }, ButtonAniType.none);
        InitFirstCharge();
        InitFuncActivity();
    }

    partial void InitFirstCharge();
    partial void InitFuncActivity();

    static void OpenMarriage()
    {
        if (Role?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_MARRY, showTip: false) == true)
            UIManager.CreatePanel<FriendPanel>(true, [MarriagePage]);
        else
            UIManager.CreatePanel<MarriedPropagandaPanel>(true, []);
    }

    /// <summary>To where one challenges those whom one hasn't forgiven.</summary>
    static void WalkToChallenge() => Role?.OnChallengePathfind(default(CRoleObject.EnemyInfo) with { name = "" });

    /// <summary>Whoever has no foes needs none.</summary>
    internal void ShowRevenge() => HudButtons.SetOccasion("BtnChalleng", Role is { mLevel: >= RevengeLevel } role && role.enemyRecord.GetData().Count > 0 && CRoleObject.RevengeArenaConfig is not null);

    void OnRoleReadyRightTop()
    {
        HideTimeDown();
        HideQuitBtn();
        ResetFunctions();
        HudButtons.SetOccasion("btn_Wedding", false);
        ShowMarriageSigns();
        ShowRevenge();
        OpenSevenDayReward();
        if (RightTopOf(GameSceneManager.GetSceneMode()) is var wanted && wanted != lastRightTopShowType)
            SwitchRightTop(wanted);
        else
            InitMiniMap(); // of the new scene
        ResetOPAPart();
        ShowJailTime(Role?.inJailTime ?? 0);
    }

    partial void OpenSevenDayReward();
    partial void ResetOPAPart();
    partial void ShowMarriageSigns();

    void CloseRightTop()
    {
        CloseTimeDown();
        SwitchRightTop(RightTopShowType.None);
        CloseInstanceBtn();
        HideSevenDayReward();
        ResetOPAPart();
    }

    partial void HideSevenDayReward();

    // How it is laid out

    /// <summary>In scenes of their own kind there is room for activities only beside the menu, and only if the player wants them; on an old path they are folded.</summary>
    RightTopShowType RightTopOf(SceneMode mode) =>
        Role?.GetCurSecretType > 0 ? RightTopShowType.OnePartWithPartActivity : mode == SceneMode.Normal ? RightTopShowType.OnePartWithAllActivity : bMenuSwitch ? RightTopShowType.TwoPart : RightTopShowType.OnePartWithPartActivity;

    public void SwitchRightTop(RightTopShowType showType)
    {
        lastRightTopShowType = showType;
        if (showType == RightTopShowType.TwoPart)
            ShowRightTopForTwoPart();
        else
            HideRightTopForTwoPart();
        if (showType is RightTopShowType.None or RightTopShowType.TwoPart)
            HideRightTopForOnePart();
        else
            ShowRightTopForOnePart(open: showType == RightTopShowType.OnePartWithAllActivity);
        uiRightTop.Show("MapImage", showType != RightTopShowType.None);
        if (showType == RightTopShowType.None)
            UnInitMiniMap();
        else
            InitMiniMap();
    }

    /// <param name="open">With the activities unfolded, unless a boss's bar needs their room.</param>
    public void ShowRightTopForOnePart(bool open)
    {
        _fights = false; // what folds them in a fight looks anew
        _unfoldsAgain = open && bossHP is { IsShown: true };
        activityTag.Set(open && !_unfoldsAgain);
        uiRightTop.Show("OnePart", true);
    }

    public void HideRightTopForOnePart() => uiRightTop.Show("OnePart", false);
    public void ShowRightTopForTwoPart() => uiRightTop.Show("TwoPart", true);
    public void HideRightTopForTwoPart() => uiRightTop.Show("TwoPart", false);

    /// <summary>The guide needs the activities, or the room that they take.</summary>
    public void CheckForGuide2(bool open) => activityTag.Set(open);

    /// <summary>The guide explains fighting by oneself: first the role stops.</summary>
    public void CheckForGuide3(int guideId)
    {
        if (guideId == GameConfigManager.GetIntVal("AutoFightGuideID"))
            Role?.UseHangUp(CRoleObject.HangUpType.Stop);
    }

    // What a scene offers

    /// <summary>It stays until <see cref="CloseInstanceBtn"/>, or until the role leaves the scene.</summary>
    public void OpenInstanceBtn(InstanceBtnType kind, Action click)
    {
        if (InstanceButton(kind) is not { } button)
            return;
        button.sceneObject.SetActive(true);
        BindButton(button, click);
    }

    /// <summary>Marks a button that has something new.</summary>
    public void ShowInstanceBtnTip(InstanceBtnType kind, bool shown) => InstanceButton(kind)?.transform.GetChild(0).sceneObject.SetActive(shown);

    public void CloseInstanceBtn()
    {
        foreach (var (kind, name) in InstanceButtons.Index())
        {
            var button = uiRightTop.Get<Button>(name)!;
            button.onClick.Clear();
            ShowInstanceBtnTip((InstanceBtnType)kind, false);
            button.sceneObject.SetActive(false);
        }
    }

    Button? InstanceButton(InstanceBtnType kind) => InstanceButtons.ElementAtOrDefault((int)kind) is { } name ? uiRightTop.Get<Button>(name) : null;
}
