namespace Vela.Client;

public static partial class TemplateManager
{
    /// <summary>
    /// What is loaded at start before all else, in this order, and is there even without rows. A table whose class isn't
    /// written yet is skipped. Other tables need no line here: they are loaded as soon as they have rows.
    /// </summary>
    public static readonly IReadOnlyList<string> Names = """
        StrPool UiString LocalString UiPanel RandomName MainTask OfferTask GuildTask TaskConfig TaskChapter
        TaskBonus DailyTask NormalTask DailyTaskRewardRate CameraConfig Dialogue TeamType JadeMain JadeLevel
        JadeAttributePack Item Equip Jewel SceneFuncNpc Scene FuncNpc SceneBoss WorldBossAward NpcWorldBoss
        ArenaConfig ArenaScoreReward RankReward BeastSoulBoss MarryBride FriendGift EquipBasePack EquipStrPack
        JewelBasePack EquipStrengthen EquipStrengthenLimit EquipForging BaptiseProp BaptisePos BaptisePropLimit
        BaptiseConsume JewelUsePos JewelLimit RoleBattleAbilityValueClient EquipRang EquipStrengthenSuit
        EquipStrSuitPack EquipStarPack EquipStarSuit EquipmentConfig EquipShowProp StarApperance
        EquipElfAttributePack EquipElfConfig EquipElfSuitConfig EquipForgingType EquipForgingLimitLv AuctionClient
        AuctionItem PlunderPersonalReward PlunderResultReward PlunderCity Guess CampBattlePass MapCollision
        ItemCompose Rune RuneStrPack RuneUnLock RuneUpLevel RuneCompose RuneBasePack RuneMutex CatalogCard
        CatalogActive CatalogAttributePack PVPScoreReward CG LevelReward CapitalExchange MapProperty
        SceneIdComparision ConvoyAccept ConvoyTask BullTask GameConstClient Reward RankInfo ItemBtn FuncRec
        SystemInfo TargetPosition ShopType Avatar ResourceConfig RoleConfig GoldShopRule BindGoldShopRule
        ArenaShopRule GenieShopRule CapitalCopperShopRule ChivalryShopRule ShopManager BlessCopper BlessExp
        WingAttributePack WingLevelConfig WingStepConfig Npc TrapNpc NpcTalk Fashion EffectResource SkillMain
        SkillUpgradeClient SkillUpgradeConfig SkillLevelCostConfig PetUpgrade PetConfig PetAlchemicUpgrade
        PetAlchemic BuffClient PromoteActivity LevelFightPower PromotePower OPAClient OPAUI GodWeaponPack
        GodWeaponConfig RebirthMain RebirthPack OfflineWorkAward GuildBankLvConfig GuildBuildingLevelUpConfig
        GuildDonateConfig GuildLocalActivity GuildPositionConfig GuildSalaryConfig GuildShopConfig GuildSkillConfig
        GuildSkillInfo GuildSkillLevelUpCost GuildNumUpperLimit GuildBoss GuildRepertoryItemScore TeamInstaceExp
        TeamInsBuyEncourage TeamInsBuyChallenge WildnessStageAward SingleCopyBuyChallenge RedPacketRule
        GuildOfficeConfig ActvtyApprncMain ActvtyApprncPack TreasureTask Answer ExamAnswerSecondRound PassiveSkill
        MoneyTitle HeroPedigree TeamInstance SingleCoppyConfig ActivateFunction DailyReward signin seven_day_login
        online_gift level_up_gift fund_items NpcSkilUseLogic VipRight VipRule ShopItemPackage PassiveSkillReg
        CommerceItem ChamberType AchieveItem AchieveAward AchievePointAward TitleItem PetTravel PetTravelPreview
        TitlePack PetGenre Guide Sounds ItemUsePackage PetSkill DailyActivity TeamInstanceStage WeekCalendar
        ApperancePack MultiArenaInfo SceneBoxTransform SceneBoxType DropPackage TrainState TrainStatePack Element
        ElementStep ElementResoure ElementPack ElementMain ElementLevel SoulStone ServantLevel ServantSkillShow
        Guard GuardPack GuardRenew BossCoppyConfig EnterBossSceneConfig SecretBoss TeamInstaceBoss TeamInstaceGod
        TeamInstaceCouple BeastSoulCollect FashionLevel NpcAttributePack DropAllcoRate SceneBornPos MountConfig
        BeautyCoppyConfig GoldCoppyConfig ElementExchange TokenShopRule VipCard LuckyDrawConfig
        LuckyDrawClientConfig GoldInvestment VipInvestment GoldInvestmentClient WeeklyTask WeeklyTaskScoreReward
        FlashSale LuckyDrawShopRule BranchScene TeamInstaceKnowledge FastNotice PartyFirework MarryAppointment
        WeddingShopRule MarryConfig KillNpcFag TeamInstaceDemon StarsCoppyConfig Muhon MuhonPatch MuhonBasePack
        MuhonStrPack MuhonUpLevel MuhonCompose MuhonPosConfig MuhonMutex BeastConfig BeastBoxConfig BeastStrConfig
        BeastAttributePack BeastDebrisConfig BeastDebrisModifyMap BeastDebrisRandomProp BeastStoneConfig
        AntiIndulgence ImmortalGradeMain FairyOrderTask SceneCG FirstCharge GodRoadCodition ChaosBattleBossInfo
        ChaosBattleScoreReward SpiritAttributePack SpiritEquipConfig SpiritUpgradePropClient
        ChaosBattlePlayerBornPos SpiritShopRule ChaosBattleFindPath SpiritRandomProp LoginView SilverShopRule
        """.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
}
