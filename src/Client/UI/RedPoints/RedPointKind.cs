/*
 * Numbers the badges and the panels that hold them, in two separate enums. A member without a
 * number counts on from the one before it, and each explicit number starts a new run. The two
 * series overlap: 100 is ClothTogRPNode in one and FashionPanel in the other, so a bare number
 * says nothing without its enum.
 */
namespace Vela.RedPoint;

/// <summary>The kinds of badges that data may name. A kind is made as the node class of its name; <see cref="RedPointNode"/> is a plain parent.</summary>
public enum RedPointKind
{
    /// <summary>
    /// None is what RedPointData.rpKind holds when an entry sets no kind; RedPointNode comes out as
    /// 1.
    /// </summary>
    None = 0, RedPointNode,
    /// <summary>
    /// WingTogRPNode is 102 and the next is set to 104, so 103 is free. A member put in after that
    /// jump would shift the rest of the run, up to RebirthRPNode at 117.
    /// </summary>
    ClothTogRPNode = 100, WeaponTogRPNode, WingTogRPNode, MountUpBtnRPNode = 104, WingUpBtnRPNode, HairTogRPNode, TrainStateBreakRPNode,
    RoleSkillRPNode, MountTogRPNode, AchievementChangeRPNode, AchievementAwardRPNode, ClothTogRPNode1, WeaponTogRPNode1, HairTogRPNode1,
    RuneLuckyDrawTogRPNode, WeeklyTaskScoreRPNode, RebirthRPNode,
    /// <summary>
    /// Runs on to GuildActivityRPNode at 256; a new member after that one leaves the numbers before
    /// it as they are.
    /// </summary>
    JadeActiveRPNode = 233, JadeLevelRPNode, GuildApplyRPNode, GuildDonateRPNode, GuildSalaryRPNode, GuildSignRPNode, GuildManagerRPNode,
    GuildWelfareRPNode, GodWeaponRPNode, AALvUpRPNode, AAUnLockRPNode, OPARPNode, OPAOpenServerRPNode, TaskDailyRPNode, TaskGuildRPNode,
    GuildSkillRPNode, OPAActivityRPNode, OPADropRPNode, OPAAccChargeRPNode, TaskBranchPNode, GuildBuildRPNode, OPARankRPNode, VipPanelCycleBuyRPNode,
    GuildActivityRPNode,
    WelfarePanelSignRPNode = 800, WelfarePanelSevenRPNode, WelfarePanelOnlineRPNode, WelfarePanelUpgradeRPNode, ActivityRPNode, DailyActivityRPNode,
    /// <summary>
    /// LimitActivityRPNode comes out as 806, and 807 is free.
    /// </summary>
    LimitActivityRPNode, SacredgearUpBtnRPNode = 808, ServantUpBtnRPNode, ServantStepBtnRPNode, MountSkillRPNode, MountSoulRPNode,
    SacredgearSkillRPNode, SacredgearSoulRPNode, ServantSoulRPNode, WelfarePanelGrowthRPNode, ServantSkinBtnRPNode, WingSkinBtnRPNode,
    MountSkinBtnRPNode, VipPanelVipRPNode, VipPanelMCRPNode, VipPanelVipInvestRPNode, VipPanelGoldInvestRPNode, VipPanelRechageRPNode,
    VipPanelGiftRPNode, MuhonEquipRPNode, MuhonUpgrateRPNode, BeastEquipRPNode, BeastUpgradeRPNode, ImmortalGradeRPNode,
    MailTogRPNode = 1024, MailItemRPNode, StrengthRPNode, GemMountRPNode, MindRPNode, CastRPNode, ComposeRPNode, RuneMountRPNode, PrayRPNode,
    FriendTogRPNode, WelfarePanelJadeRPNode, CatalogTotalRPNode, FirstChargeRPNode, RuneDecomposeRPNode, TradingProfitRPNode, BaptiseRPNode,
    SourceGodOrderRPNode = 2000, SourceGodBagRPNode,
    BagRPNode = 3000, WelfarePanelDailyRPNode, WelfarePanelRegressRPNode,
}

/// <summary>The panel that holds a badge.</summary>
public enum PanelKind
{
    None = 0, PlayerMainPanel,
    FashionPanel = 100, MountPanel, WingPanel, TrainStatePanel, RoleSkillPanel, AchievementPanel, LuckyDrawPanel, RebirthPanel,
    JadePanel = 233, GuildPanel, GodWeaponPanel, ActivityAppearancePanel, TaskPanel, GuildSkillPanel, SplendidActivityPanel,
    /// <summary>
    /// WelfarePanel is 801 and RoleInfoPanel 807, which leaves 802 and 808 free.
    /// </summary>
    ActivityPanel = 800, WelfarePanel, ServantPanel = 803, SacredgearPanel, VipPanel, MuhonPanel, RoleInfoPanel, BeastPanel = 809, ImmortalGradePanel,
    FriendPanel = 1024, EquipPanel, ComposePanel, BattlePatternPanel, CatalogPanel, FirstChargePanel, TradingPanel,
    SourceGodPanel = 2000,
}
