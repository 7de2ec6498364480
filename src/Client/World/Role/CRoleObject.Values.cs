/*
 * Keeps the values that describe a role: a plain record of its attributes, and on the player's own
 * role the many counters, flags and texts that handlers fill in by reference. Nothing here
 * announces a change, except that photoUserDelegate stands ready for the picture. The read-only
 * properties turn raw numbers into answers at the moment they are asked, so they are as fresh as
 * the field behind them. As a scene brings a new role, these values start again from their
 * defaults until they are told anew.
 */
namespace Vela.Client;

/// <summary>Who a role is and what it has of each attribute.</summary>
public sealed class RoleInfo
{
    public string PropName = "", PropGuild = "", PropCustomHeadIcon = "";
    public int PropSex, PropJob, PropLvl, PropPower, PropRebirthLevel, PropVip, PropTitle, PropTrainStateLevel;
    public int PropAttack, PropDefend, PropCrit, PropHit, PropMiss, PropAttackPower, PropFinalAttack, PropFinalDefend, PropAddHurt, PropDecHurt;
    public int PropAddHurtRate, PropDecHurtRate, PropAddCritHurt, PropDecCritHurt, PropIgnoreDefense, PropIgnoreDefenseRes, PropFinalAdd, PropFinalDec;
    public int PropFatal, PropFatalHurt, PropBlock, PropBlockDec, PropRecoverHp, PropSkillDec, PropPenetrate, PropAbsoluteMiss, PropGoldenAttack;
    public int PropGoldenDefend, PropWoodAttack, PropWoodDefend, PropWaterAttack, PropWaterDefend, PropFireAttack, PropFireDefend, PropSoilAttack;
    public int PropSoilDefend, PropAttributeAddHurtRate, PropAttributeDecHurtRate;
    public long PropCurHP, PropMaxHP;
    public float PropMoveSpeed;
}

public partial class CRoleObject // what it keeps of its properties
{
    // Written by their handlers only, by reference.
    public int SevenDayObjStarAward, SevenDayObjStarNum, mContinueKillNum, miGuildVoicePer, SkillPoint, dayChaseNum, mGuildLevel, HighestFloor;
    /// <summary>
    /// These stay fields because C# can't pass a property by ref.
    /// </summary>
    public int TowerResetNum, TowerSweepNum, maxPower, DailyTeamSecretTimes, mcurFillCheck, mFeedVal, freeTransferWorldBossScene, sumFlower;
    public int weekFlower, offerTakeTaskPro, offerScore, smeltLevel, autoMatch, pleadNum, insultNum, groupID = -1, mWorshipNum, mWorshipBombNum;
    public int mWorshipFlowerNum, mTeamScreteTimes, auctionStallNum, auctionProfit, CumulativeDay, CumulativeAwardsTimes, vipPickFlag, crossPvpScore;
    /// <summary>
    /// The defaults 0 and -1 both read as "not forbidden", since the getters below test for exactly
    /// 1.
    /// </summary>
    public int SevenDayGiftAward, inJailTime, secretIndex, DailyDeadTimes, activityValue, mCantAttack, mCantUseSkill, miSilent = -1, mCantNormalAttack;
    public int NCAddExpNum, signVersion, stabberMarkLevel = -1, achievePoint, teamArenaStep, teamArenaCamp, fashionLv, fashionExp, weeklyTaskScore;
    public int abyssEntryNum, poolEntryNum, usedBaptiseFreeNum, beastExpendNum, immortalGrade, ChaosBattleScore, stiffState, power, lastPower;
    public int offlineTotalTime, offlineLastTime = -1, vipLevel, vipMaxLevel, ChaosBattleTeamNo, abyssFag;
    /// <summary>
    /// OnLineDay is a moment in Unix seconds, not a count of days: OnCreateDay subtracts it from
    /// now, so 90000 seconds later gives 90000 / 86400 + 1 = day 2. While it is still 0, the days
    /// count from 1970.
    /// </summary>
    public long OnLineDay, mcurExp, mupgradeExp, BoughtVipItem, vipPickItem, limitGiftData, PlayerFundFlag, NCAddExp, signMoment, skillExp;
    public float vipExp, totalWeeklyScore, decHerdCD, itemKNExpRate;
    public string mCurHateTarget = "", chaseName = "", sign = "", activityResetTime = "", marryName = "", marryWhishs = "", godRoleUid = "";
    int mTotalPay, lastQinggongEnergy, maxQinggongEnergy;
    bool cantRide;
    /// <summary>
    /// Null until needShowPropDic is first read, then kept as long as this role: a later change of
    /// ShowProps reaches only the next one.
    /// </summary>
    Dictionary<string, int>? _needShowPropDic;

    /// <summary>
    /// One instance for the role's whole life, changed in place. Whoever holds on to it past a
    /// change of scene keeps the old role's values.
    /// </summary>
    public RoleInfo mRoleInfo { get; } = new();
    /// <summary>
    /// Forbids until told otherwise.
    /// </summary>
    public bool mbCantAttackNpc { get; private set; } = true;
    public string photo { get; private set; } = "";
    /// <summary>The picture changed.</summary>
    public UserDelegate photoUserDelegate { get; } = new();

    /// <summary>The player wants to hear of others who call for help.</summary>
    public bool ShowHelpTip { get; set; } = true;

    /// <summary>Of a scene with several lines, the one where the role is.</summary>
    public int curBranchNo => ReadInt("CurBranchNo");
    public bool CantRide => cantRide;
    /// <summary>
    /// Group 0 is a group too; only a negative number, as at the start, means none.
    /// </summary>
    public bool InGroup => groupID >= 0;
    public bool CantAttack => mCantAttack == 1;
    public bool CantUseSkill => mCantUseSkill == 1;
    public bool Silent => miSilent == 1;
    public bool CantNormalAttack => mCantNormalAttack == 1;
    public int VipLevel => vipLevel;
    public int TotalPay => mTotalPay;
    public int curFillCheck => mcurFillCheck;
    public int LastQinggongEnergy => lastQinggongEnergy;
    public int MaxQinggongEnergy => maxQinggongEnergy;
    /// <summary>Today's present for VIPs is still there.</summary>
    public bool vipDayPickItem => vipPickFlag == 0 && vipLevel != 0;

    /// <summary>The day of the role's life, from 1.</summary>
    public long OnCreateDay => ((UtilTools.GetLocalDataTime().Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerSecond - OnLineDay) / (24 * 60 * 60) + 1;

    /// <summary>Attributes whose changes the player is to see, with their places.</summary>
    public Dictionary<string, int> needShowPropDic => _needShowPropDic ??= Places(GameConfigManager.GetStrVal("ShowProps"));

    /// <summary>
    /// Maps each name to its position in the list. Names aren't trimmed, so a space after a comma
    /// becomes part of the name.
    /// </summary>
    static Dictionary<string, int> Places(string list)
    {
        var places = new Dictionary<string, int>();
        // A repeated name keeps its first place and leaves a gap: "A,B,A,C" gives A 0, B 1, C 3.
        // Add would throw here instead, and the property would fail at each read.
        foreach (var (i, name) in list.Split(',').Index())
            if (!places.TryAdd(name, i))
                LogHelper.Warning($"[Role] the constant ShowProps names {name} twice");
        return places;
    }
}
