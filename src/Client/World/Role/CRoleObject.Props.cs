/*
 * Copies the own role's properties into its fields and lets features react to them.
 * RolePropHandlers pairs each name with a handler: plain values get theirs from the factories Int,
 * Long, Float, Text, Wide and Attribute, others call a method of their own. RegistPropsChange runs
 * that table to fill the fields, and later OnPropChangeCallBack finds the handler of a changed
 * property through RoleHandlerOf. To follow one more plain value, add a table entry whose factory
 * fits the field's type.
 */
namespace Vela.Client;

public partial class CRoleObject // how it follows the properties that only the own role has
{
    /// <summary>
    /// Returns the field itself and not its value, so that one shared handler can write to
    /// whichever field an entry names. Func can't return by reference, hence a delegate of its own.
    /// The role is passed in at each call, which lets the static tables serve any instance.
    /// </summary>
    delegate ref T Field<T>(CRoleObject role);

    /// <summary>
    /// Each property with its handler, after those that all entities have. They run once, in this order, when the role
    /// comes into the scene.
    /// </summary>
    static readonly (string Name, Action<CRoleObject, string> Handle)[] RolePropHandlers =
    [
        ("LastObject", static (r, name) => r.OnPropLastObjectChange(name)),
        ("CantAttackNpc", static (r, name) => r.OnPropCantAttackNpcChange(name)),
        Int("SevenDayObjStarAward", static r => ref r.SevenDayObjStarAward),
        Int("SevenDayObjStarNum", static r => ref r.SevenDayObjStarNum),
        Long("RoleCreateTime", static r => ref r.OnLineDay),
        Text("CurHateTarget", static r => ref r.mCurHateTarget),
        Int("ContinueKillNum", static r => ref r.mContinueKillNum),
        ("VipLevel", static (r, name) => r.OnPropVipLevelChange(name)),
        ("CurTitle", static (r, name) => r.OnPropTitleChange(name)),
        Int("GuildVoicePer", static r => ref r.miGuildVoicePer),
        Int("SkillPoint", static r => ref r.SkillPoint),
        Int("BlessCopper", static r => ref r.blessCopper),
        Int("BlessExp", static r => ref r.blessExp),
        Long("FreeTime", static r => ref r.freePrayerTime),
        Int("MonthInvestmentDays", static r => ref r.monthInvestmentDays),
        Int("VipInvestmentDays", static r => ref r.vipInvestmentDays),
        Int("GoldInvestmentLv", static r => ref r.goldInvestmentLv),
        Int("DayChaseNum", static r => ref r.dayChaseNum),
        Int("GuildLevel", static r => ref r.mGuildLevel),
        Int("HighestFloor", static r => ref r.HighestFloor),
        Int("HeroPedigreeResetNum", static r => ref r.TowerResetNum),
        Int("HeroPedigreeSweepNum", static r => ref r.TowerSweepNum),
        ("BattleAbility", static (r, name) => r.OnBattleAbiliChanged(name)),
        Int("HighestBattleAbility", static r => ref r.maxPower),
        Long("PlayerExp", static r => ref r.mcurExp),
        Long("PlayerUpgradeExp", static r => ref r.mupgradeExp),
        Int("DailyTeamSecretTimes", static r => ref r.DailyTeamSecretTimes),
        Int("FillCheckTimes", static r => ref r.mcurFillCheck),
        Int("CurFeeding", static r => ref r.mFeedVal),
        Int("SwitchWBSceneTimes", static r => ref r.freeTransferWorldBossScene),
        Int("SumFlower", static r => ref r.sumFlower),
        Int("WeekFlower", static r => ref r.weekFlower),
        Int("OfferTakeTaskPro", static r => ref r.offerTakeTaskPro),
        Int("OfferScore", static r => ref r.offerScore),
        Int("SmeltLevel", static r => ref r.smeltLevel),
        Int("AutoMatch", static r => ref r.autoMatch),
        Int("PleadNum", static r => ref r.pleadNum),
        Int("InsultNum", static r => ref r.insultNum),
        ("TreasureTaskID", static (r, name) => r.OnPropTreasureTaskIDChange(name)),
        ("GroupID", static (r, name) => r.OnPropGroupIDChange(name)),
        ("FlyEnergy", static (r, name) => r.OnQinggongEnergyChange(name)),
        ("MaxFlyEnergy", static (r, name) => r.OnMaxQinggongEnergyChange(name)),
        Int("WorshipTimes", static r => ref r.mWorshipNum),
        Int("BombTimes", static r => ref r.mWorshipBombNum),
        Int("FlowerTimes", static r => ref r.mWorshipFlowerNum),
        Int("TeamSecretTimes", static r => ref r.mTeamScreteTimes),
        ("TotalPay", static (r, name) => r.TotalPayChanged(name)),
        Long("BoughtVipItem", static r => ref r.BoughtVipItem),
        Int("AuctionStallNum", static r => ref r.auctionStallNum),
        Int("AuctionProfit", static r => ref r.auctionProfit),
        Int("CumulativeDay", static r => ref r.CumulativeDay),
        Int("CumulativeAwardsTimes", static r => ref r.CumulativeAwardsTimes),
        Float("VipExp", static r => ref r.vipExp),
        Long("PickedVipItem", static r => ref r.vipPickItem),
        Int("VipPickedFlag", static r => ref r.vipPickFlag),
        ("RouletteNum", static (r, name) => r.OnRouletteNumUpdate(name)),
        ("RouletteLastTime", static (r, name) => r.OnRouletteLastTimeUpdate(name)),
        ("RouletteDayMax", static (r, name) => r.OnRouletteDayMaxUpdate(name)),
        ("RouletteLevel", static (r, name) => r.OnRouletteLevelUpdate(name)),
        Int("StiffState", static r => ref r.stiffState),
        Long("LimitGiftData", static r => ref r.limitGiftData),
        Long("PlayerFundFlag", static r => ref r.PlayerFundFlag),
        Int("CrossPvpScore", static r => ref r.crossPvpScore),
        Int("SevenDayGiftAward", static r => ref r.SevenDayGiftAward),
        Int("InJailTime", static r => ref r.inJailTime),
        Int("SecretIndex", static r => ref r.secretIndex),
        Int("DailyDeadTimes", static r => ref r.DailyDeadTimes),
        Text("ChaseName", static r => ref r.chaseName),
        Float("TotalWeeklyScore", static r => ref r.totalWeeklyScore),
        ("Wing", static (r, name) => r.OnWingChange(name)),
        ("WingLevel", static (r, name) => r.OnWingLevelChange(name)),
        ("WingStep", static (r, name) => r.OnWingStepChange(name)),
        ("WingStepBless", static (r, name) => r.OnWingBlessChange(name)),
        Wide("PersonalitySign", static r => ref r.sign),
        Int("DailyActivityValue", static r => ref r.activityValue),
        Wide("DailyActivityResetTime", static r => ref r.activityResetTime),
        Int("CantAttack", static r => ref r.mCantAttack),
        Int("CantUseSkill", static r => ref r.mCantUseSkill),
        Int("Silent", static r => ref r.miSilent),
        Int("CantNormalAttack", static r => ref r.mCantNormalAttack),
        Int("NCAddExpNum", static r => ref r.NCAddExpNum),
        Long("NCAddExp", static r => ref r.NCAddExp),
        Int("SignInVersion", static r => ref r.signVersion),
        Long("SignInMoment", static r => ref r.signMoment),
        Int("StabberMark", static r => ref r.stabberMarkLevel),
        ("FlagCamp", static (r, name) => r.OnPropBattleFlagChange(name)),
        Int("AchievePoint", static r => ref r.achievePoint),
        Int("MultiArenaFloor", static r => ref r.teamArenaStep),
        Int("Camp", static r => ref r.teamArenaCamp),
        Float("DecHerdCD", static r => ref r.decHerdCD),
        ("Guards", static (r, name) => r.OnGuardsChanged(name)),
        Long("SkillExp", static r => ref r.skillExp),
        Int("FashionLevel", static r => ref r.fashionLv),
        Int("FashionExp", static r => ref r.fashionExp),
        ("SelectRide", static (r, name) => r.OnPropSelectRideChange(name)),
        ("OfflineTotalTime", static (r, name) => r.OnPropOfflineTotalTimeChange(name)),
        ("ServantAvatar", static (r, name) => r.OnServantAvatarChanged(name)),
        ("ImmortalAvatar", static (r, name) => r.OnImmortalAvatarChanged(name)),
        Float("ItemKNExpRate", static r => ref r.itemKNExpRate),
        Int("WeeklyTaskScore", static r => ref r.weeklyTaskScore),
        ("CurBranchNo", static (r, name) => r.OnPropCurBranchNoChange(name)),
        ("HeadPhoto", static (r, name) => r.OnPropSelfIconChange(name)),
        ("CantRide", static (r, name) => r.OnPropCantRideChange(name)),
        Wide("MarryName", static r => ref r.marryName),
        Int("AbyssEntryNum", static r => ref r.abyssEntryNum),
        Int("PropPoolEntryNum", static r => ref r.poolEntryNum),
        Wide("MarryWhishs", static r => ref r.marryWhishs),
        Int("UsedBaptiseFreeNum", static r => ref r.usedBaptiseFreeNum),
        Int("ExpendNum", static r => ref r.beastExpendNum),
        Int("ImmortalGrade", static r => ref r.immortalGrade),
        Text("GodRoleUid", static r => ref r.godRoleUid),
        Int("ChaosBattleScore", static r => ref r.ChaosBattleScore),
        ("ChaosBattleTeamNo", static (r, name) => r.OnPropChaosBattleNoChange(name)),
        Attribute("GoldenAttack", static r => ref r.mRoleInfo.PropGoldenAttack),
        Attribute("GoldenDefend", static r => ref r.mRoleInfo.PropGoldenDefend),
        Attribute("WoodAttack", static r => ref r.mRoleInfo.PropWoodAttack),
        Attribute("WoodDefend", static r => ref r.mRoleInfo.PropWoodDefend),
        Attribute("WaterAttack", static r => ref r.mRoleInfo.PropWaterAttack),
        Attribute("WaterDefend", static r => ref r.mRoleInfo.PropWaterDefend),
        Attribute("FireAttack", static r => ref r.mRoleInfo.PropFireAttack),
        Attribute("FireDefend", static r => ref r.mRoleInfo.PropFireDefend),
        Attribute("SoilAttack", static r => ref r.mRoleInfo.PropSoilAttack),
        Attribute("SoilDefend", static r => ref r.mRoleInfo.PropSoilDefend),
        Attribute("AttributeAddHurtRate", static r => ref r.mRoleInfo.PropAttributeAddHurtRate),
        Attribute("AttributeDecHurtRate", static r => ref r.mRoleInfo.PropAttributeDecHurtRate),
        Attribute("Attack", static r => ref r.mRoleInfo.PropAttack),
        Attribute("Defend", static r => ref r.mRoleInfo.PropDefend),
        Attribute("Crit", static r => ref r.mRoleInfo.PropCrit),
        Attribute("Hit", static r => ref r.mRoleInfo.PropHit),
        Attribute("Miss", static r => ref r.mRoleInfo.PropMiss),
        Attribute("AttackPower", static r => ref r.mRoleInfo.PropAttackPower),
        Attribute("FinalAttack", static r => ref r.mRoleInfo.PropFinalAttack),
        Attribute("FinalDefend", static r => ref r.mRoleInfo.PropFinalDefend),
        Attribute("AddHurt", static r => ref r.mRoleInfo.PropAddHurt),
        Attribute("DecHurt", static r => ref r.mRoleInfo.PropDecHurt),
        Attribute("AddHurtRate", static r => ref r.mRoleInfo.PropAddHurtRate),
        Attribute("DecHurtRate", static r => ref r.mRoleInfo.PropDecHurtRate),
        Attribute("AddCritHurt", static r => ref r.mRoleInfo.PropAddCritHurt),
        Attribute("DecCritHurt", static r => ref r.mRoleInfo.PropDecCritHurt),
        Attribute("IgnoreDefense", static r => ref r.mRoleInfo.PropIgnoreDefense),
        Attribute("IgnoreDefenseRes", static r => ref r.mRoleInfo.PropIgnoreDefenseRes),
        Attribute("FinalAdd", static r => ref r.mRoleInfo.PropFinalAdd),
        Attribute("FinalDec", static r => ref r.mRoleInfo.PropFinalDec),
        Attribute("Fatal", static r => ref r.mRoleInfo.PropFatal),
        Attribute("FatalHurt", static r => ref r.mRoleInfo.PropFatalHurt),
        Attribute("Block", static r => ref r.mRoleInfo.PropBlock),
        Attribute("BlockDec", static r => ref r.mRoleInfo.PropBlockDec),
        Attribute("RecoverHp", static r => ref r.mRoleInfo.PropRecoverHp),
        Attribute("SkillDec", static r => ref r.mRoleInfo.PropSkillDec),
        Attribute("Penetrate", static r => ref r.mRoleInfo.PropPenetrate),
        Attribute("AbsoluteMiss", static r => ref r.mRoleInfo.PropAbsoluteMiss),
    ];

    /// <summary>Read when they change for the first time.</summary>
    static readonly (string Name, Action<CRoleObject, string> Handle)[] LaterPropHandlers =
    [
        ("VipHighLevel", static (r, name) => r.OnPropVipLevelChange(name)),
        ("ReadyPhoto", static (r, name) => r.OnPropSelfIconChange(name)),
        ("AbyssFag", static (r, name) => r.OnPropAbyssFagChange(name)),
    ];

    /// <summary>
    /// Must stay below both tables: static fields are initialised in the order of the text, and
    /// Concat would meet a null table otherwise. ToDictionary throws on a repeated key, so a name
    /// may stand in only one of the tables, and only once; a second entry would make the whole
    /// class fail to initialise.
    /// </summary>
    static readonly Dictionary<string, Action<CRoleObject, string>> RoleHandlerOf =
        RolePropHandlers.Concat(LaterPropHandlers).ToDictionary(static p => p.Name, static p => p.Handle);

    /// <summary>
    /// Builds the table entry for a plain value. The handler keeps prop and field from here and
    /// ignores the name it is called with, so it reads its own property whatever has triggered it.
    /// Long, Float and Text below differ only in the type, which picks the overload of Read.
    /// </summary>
    static (string, Action<CRoleObject, string>) Int(string prop, Field<int> field) => (prop, (r, _) => r.Read(prop, ref field(r)));
    static (string, Action<CRoleObject, string>) Long(string prop, Field<long> field) => (prop, (r, _) => r.Read(prop, ref field(r)));
    static (string, Action<CRoleObject, string>) Float(string prop, Field<float> field) => (prop, (r, _) => r.Read(prop, ref field(r)));
    static (string, Action<CRoleObject, string>) Text(string prop, Field<string> field) => (prop, (r, _) => r.Read(prop, ref field(r)));
    /// <summary>
    /// Fills a string field as Text does, but through ReadWide. The compiler accepts either factory
    /// for a string, so the choice between them has to be made by hand for each property.
    /// </summary>
    static (string, Action<CRoleObject, string>) Wide(string prop, Field<string> field) => (prop, (r, _) => r.ReadWide(prop, ref field(r)));

    /// <summary>The player sees how it changes.</summary>
    static (string, Action<CRoleObject, string>) Attribute(string prop, Field<int> field) => (prop, (r, _) =>
    {
        // An alias of the field: after Read it shows the new value, while before is a copy and
        // keeps the old one. Going from 100 to 120 therefore reports 100 and 120; a read that
        // changes nothing reports nothing.
        ref var value = ref field(r);
        var before = value;
        r.Read(prop, ref value);
        if (value != before && r.IsRoleReady) // until then they are those of the role as it comes
            SystemText.ShowRoleProp(prop, before, value);
    });

    /// <summary>
    /// LaterPropHandlers take no part here. VipHighLevel and ReadyPhoto are read all the same, by
    /// the handlers of VipLevel and HeadPhoto, but AbyssFag keeps its initial value until it
    /// changes. Handlers with effects run here too, so they must cope with a role that is still
    /// being set up.
    /// </summary>
    protected override void RegistPropsChange()
    {
        base.RegistPropsChange();
        foreach (var (name, handle) in RolePropHandlers)
            Guard(this, handle, name);
    }

    /// <summary>
    /// The base class reacts first, so a handler here finds its work done. A name that the base
    /// handles as well gets both reactions, and one without an entry in the two tables ends with
    /// the base.
    /// </summary>
    protected override void OnPropChangeCallBack(string name)
    {
        base.OnPropChangeCallBack(name);
        if (RoleHandlerOf.TryGetValue(name, out var handle))
            Guard(this, handle, name);
    }

    // Those of features that keep more than the value.
    partial void OnPropLastObjectChange(string name);
    /// <summary>
    /// These are optional hooks: C# drops the call to a partial void method that has no body, so a
    /// table entry compiles either way.
    /// </summary>
    partial void OnPropTreasureTaskIDChange(string name);
    partial void OnRouletteNumUpdate(string name);
    partial void OnRouletteLastTimeUpdate(string name);
    partial void OnRouletteDayMaxUpdate(string name);
    partial void OnRouletteLevelUpdate(string name);
    partial void OnWingChange(string name);
    partial void OnWingLevelChange(string name);
    partial void OnWingStepChange(string name);
    partial void OnWingBlessChange(string name);
    partial void OnPropBattleFlagChange(string name);
    /// <summary>
    /// Called on entering the scene as well, so guards that the property already names are loaded
    /// without waiting for a change.
    /// </summary>
    partial void OnGuardsChanged(string name);
    partial void OnPropSelectRideChange(string name);
    partial void OnServantAvatarChanged(string name);
    partial void OnImmortalAvatarChanged(string name);
    partial void OnPropCurBranchNoChange(string name);
    /// <summary>
    /// Takes no name because it isn't in the tables; OnPropAbyssFagChange calls it once the new
    /// value is stored.
    /// </summary>
    partial void MindAbyssExit();

    /// <summary>
    /// Serves two entries, VipLevel and VipHighLevel, and reads both values whichever has changed,
    /// so the two fields are renewed together.
    /// </summary>
    void OnPropVipLevelChange(string name)
    {
        Read("VipLevel", ref vipLevel);
        Read("VipHighLevel", ref vipMaxLevel);
    }

    /// <summary>
    /// The new id is stored before the display changes, so whatever asks for the group meanwhile
    /// finds the current one.
    /// </summary>
    void OnPropGroupIDChange(string name)
    {
        Read("GroupID", ref groupID);
        ShowChangeGroupEff(InGroup, false);
    }

    /// <summary>Those who wait for a task are hidden from groups.</summary>
    public void ShowChangeGroupEff(bool inGroup, bool ignore)
    {
        // The battle guide scene keeps its layers as they are. Elsewhere the argument is turned
        // round: in a group, true becomes false for the task villagers.
        if (!GameSceneManager.bInBattleGuideScene())
            SpecialCullingManager.ChangeTaskNpcLayer(!inGroup);
    }

    void OnPropCantAttackNpcChange(string name) => mbCantAttackNpc = ReadInt("CantAttackNpc") == 0;
    /// <summary>
    /// True for exactly 1; 0 and other numbers give false.
    /// </summary>
    void OnPropCantRideChange(string name) => cantRide = ReadInt("CantRide") == 1;

    /// <summary>
    /// The property is read as a float but kept as an int, so it goes through a local. The cast
    /// cuts off the fraction: 12.9 becomes 12. As paid starts at 0, nothing of an earlier total is
    /// carried over.
    /// </summary>
    void TotalPayChanged(string name)
    {
        var paid = 0f;
        Read("TotalPay", ref paid);
        mTotalPay = (int)paid;
    }

    /// <summary>
    /// The old power is saved first, because Read overwrites it. An old power of 0 counts as not
    /// known yet: going from 0 to 5000, as on entering the scene, stays silent, while 5000 to 5200
    /// shows both numbers.
    /// </summary>
    void OnBattleAbiliChanged(string name)
    {
        lastPower = power;
        Read("BattleAbility", ref power);
        if (lastPower != 0)
            SystemText.ShowBattleAbility(lastPower, power);
    }

    /// <summary>The minutes that the role can hunt without its player.</summary>
    void OnPropOfflineTotalTimeChange(string name)
    {
        const int timeAdded = 180201;
        Read("OfflineTotalTime", ref offlineTotalTime);
        // An offlineLastTime of -1 means that there is nothing to compare with, so no gain is
        // shown. From 60 to 180 the message says 120; when time is used up, as from 180 to 170,
        // there is none.
        if (offlineLastTime != -1 && offlineTotalTime > offlineLastTime)
            SystemText.ShowNoneSystemText(timeAdded, [offlineTotalTime - offlineLastTime]);
        // Stored even when nothing was shown, so the next gain counts from the latest value: after
        // a fall to 170, a rise to 200 reports 30 and not 20.
        offlineLastTime = offlineTotalTime;
    }

    /// <summary>
    /// Renews the maximum along with the energy, so the two fit together after either a gain or a
    /// loss. The name handed on has no effect, since the method below reads MaxFlyEnergy by its own
    /// literal.
    /// </summary>
    void OnQinggongEnergyChange(string name)
    {
        Read("FlyEnergy", ref lastQinggongEnergy);
        OnMaxQinggongEnergyChange(name);
    }

    /// <summary>
    /// Also an entry of its own in the table, for when the maximum changes alone; the current
    /// energy is then left as it is.
    /// </summary>
    void OnMaxQinggongEnergyChange(string name) => Read("MaxFlyEnergy", ref maxQinggongEnergy);

    /// <summary>Whoever has no strength left must leave the abyss.</summary>
    void OnPropAbyssFagChange(string name)
    {
        // Stored first, so that the check for leaving sees the new value and not the one before.
        Read("AbyssFag", ref abyssFag);
        MindAbyssExit();
    }

    void OnPropChaosBattleNoChange(string name)
    {
        // Has to precede RefreshName, so that names built from the team number show the new one.
        Read("ChaosBattleTeamNo", ref ChaosBattleTeamNo);
        ObjectManager.RefreshName();
    }

    /// <summary>A new picture counts before it is approved.</summary>
    void OnPropSelfIconChange(string name)
    {
        // Serves HeadPhoto and ReadyPhoto, and needs both texts whichever has changed. A ready "b"
        // wins over a head "a"; when ReadyPhoto is null or empty, the picture falls back to "a".
        photo = ReadText("ReadyPhoto") is { Length: > 0 } ready ? ready : ReadText("HeadPhoto");
        // Listeners get null and no picture, so they have to look at photo themselves; that is why
        // it is set before they are called.
        photoUserDelegate.ExecuteCalls(null);
    }
}
