/*
 * Two activities that reward the player by days, each telling the badge whether something can be
 * taken. For login days the server sends the state of each reward along with the data, so the
 * badge reads it from the steps. For paid days the data holds only prices and rewards, and the
 * state is worked out from two role tables: one looked up by day, one by group of days. A step
 * finds its bit in those tables by GoldIndex, its position within its day or group.
 */
using static Vela.Client.OPARewardState;

namespace Vela.Client;

/// <summary>Rewards for days of login.</summary>
public sealed class OPAAccLoginData : OPADataBase
{
    public sealed class ItemInfo
    {
        public int DayCount;
        public string CaptialRewards = "", ItemRewards = "";
        public OPARewardState RewardState;
    }

    public Dictionary<int, ItemInfo> dicItemInfos { get; set; } = [];

    /// <summary>
    /// Changes the step in place, so the data needn't be read again. The number is cast as it
    /// comes: 1 makes the reward wait to be taken, 2 marks it as received. A day count without a
    /// step is ignored.
    /// </summary>
    public void SetRewardState(int dayCount, int state)
    {
        if (dicItemInfos.TryGetValue(dayCount, out var step))
            step.RewardState = (OPARewardState)state;
    }

    public override bool CheckOPARPState() => dicItemInfos.Holds(static step => step.RewardState == OPA_REWARD_STATE_EXIST);

    /// <summary>
    /// The initializer reads the fields from the row in the order written here, which must stay
    /// that of WriteOwn. Two rows with the same day count would make ToDictionary throw.
    /// </summary>
    protected override void ReadOwn(ValueReader row) => dicItemInfos = row.Rows(static one =>
        new ItemInfo { DayCount = one.Int(), CaptialRewards = one.Text(), ItemRewards = one.Text(), RewardState = (OPARewardState)one.Int() }).ToDictionary(static step => step.DayCount);

    protected override Args WriteOwn() => Rows(dicItemInfos.Values, static step => [step.DayCount, step.CaptialRewards, step.ItemRewards, (int)step.RewardState]);
}

/// <summary>Rewards for days on which something was paid. How far the role is stands in two records.</summary>
public sealed class OPAConChargeData : OPADataBase
{
    public sealed class ShopInfo
    {
        /// <summary>
        /// GoldIndex isn't in the row: ReadOwn counts it up from 0 within each day. DayIndex
        /// repeats that of the DayShopInfo around it.
        /// </summary>
        public int DayIndex, GoldIndex, CostCaptial;
        public string Rewards = "";
    }

    public sealed class DayShopInfo
    {
        /// <summary>0 for what each day brings by itself, others for what some days bring together.</summary>
        public int DayIndex;
        public int DayCount;
        public Dictionary<int, ShopInfo> dicAccInfo = [];
    }

    public Dictionary<int, DayShopInfo> dicCumulative { get; set; } = [];

    IEnumerable<DayShopInfo> Together => dicCumulative.Values.Where(static day => day.DayIndex != 0);

    /// <summary>
    /// Sorted apart from GetDayIndexs, so the same position in both lists means the same group only
    /// while DayCount rises along with DayIndex.
    /// </summary>
    public List<int> GetTitles() => [.. Together.Select(static day => day.DayCount).Order()];
    public List<int> GetDayIndexs() => [.. Together.Select(static day => day.DayIndex).Order()];
    /// <summary>
    /// Counts the steps of the last entry alone, so it holds for the others only while they have as
    /// many. 0 without data.
    /// </summary>
    public int GetGoldIndexs() => dicCumulative.Values.LastOrDefault()?.dicAccInfo.Count ?? 0;
    public ShopInfo? GetShopInfo(int goldIndex, int dayIndex) => dicCumulative.GetValueOrDefault(dayIndex)?.dicAccInfo.GetValueOrDefault(goldIndex);
    public DayShopInfo? GetDefaultInfo() => dicCumulative.GetValueOrDefault(0);

    /// <summary>Counted by the calendar: 0 on the day on which it began.</summary>
    public int Today => (int)((UtilTools.GetLocalDataTime().Date.Ticks - new DateTime(OPAManager.GetTime(ActivityStartTime) * TimeSpan.TicksPerSecond).Date.Ticks) / TimeSpan.TicksPerDay);

    public override bool CheckOPARPState()
    {
        if (ObjectManager.mRole is not { } role)
            return false;
        // What single days bring is asked for today only, by the amount paid; the groups are asked
        // by the step they have reached. Without an entry 0 the first half is null, which compares
        // as false, and the groups still decide.
        return GetDefaultInfo()?.dicAccInfo.Values.Any(step => role.OPAAccuDayChargeRecordData.CheckRewardState(Today, step.GoldIndex, step.CostCaptial) == OPA_REWARD_STATE_EXIST) == true ||
            Together.Any(day => day.dicAccInfo.Keys.Any(step => role.OPAAccuDayRewardRecordData.CheckRewardState(day.DayIndex, step) == OPA_REWARD_STATE_EXIST));
    }

    protected override void ReadOwn(ValueReader row) => dicCumulative = row.Rows(static one =>
    {
        var day = new DayShopInfo { DayIndex = one.Int(), DayCount = one.Int() };
        foreach (var step in one.Rows(step => new ShopInfo { DayIndex = day.DayIndex, CostCaptial = step.Int(), Rewards = step.Text() }))
        {
            // Taken before the Add, so the first step gets 0, the second 1. The bits in the role
            // tables count the same way.
            step.GoldIndex = day.dicAccInfo.Count;
            day.dicAccInfo.Add(step.GoldIndex, step);
        }
        return day;
    }).ToDictionary(static day => day.DayIndex);

    /// <summary>
    /// GoldIndex is left out because the reader numbers the steps anew. Their order must therefore
    /// stay as it is, or a step would be judged by the bit of another.
    /// </summary>
    protected override Args WriteOwn() => Rows(dicCumulative.Values, static day => [day.DayIndex, day.DayCount, .. Rows(day.dicAccInfo.Values, static step => [step.CostCaptial, step.Rewards])]);
}

/// <summary>What was paid on a day, and which steps of it were taken.</summary>
public readonly record struct OPAAccuDayChargeRecordItem(RecordItem Values) : IRecordItem
{
    public int day => Values.GetInt32(column: 0, missing: 0);
    public int charge => Values.GetInt32(column: 1, missing: 0);
    /// <summary>A bit for each step.</summary>
    public int isReward => Values.GetInt32(column: 2, missing: 0);
}

public sealed class OPAAccuDayChargeRecordData() : RecordData<int, OPAAccuDayChargeRecordItem>(columns: 3, static values => new(values))
{
    /// <summary>
    /// No row for the day, or less paid than the step costs, gives NONE; otherwise the step's bit
    /// decides. With isReward 5 (binary 101), steps 0 and 2 are received, and step 1 still waits if
    /// enough was paid.
    /// </summary>
    public OPARewardState CheckRewardState(int dayIndex, int goldIndex, int charge) =>
        !HasKey(dayIndex) || GetValue(dayIndex) is var day && day.charge < charge ? OPA_REWARD_STATE_NONE
        : (day.isReward >> goldIndex & 1) != 0 ? OPA_REWARD_STATE_RECEIVED : OPA_REWARD_STATE_EXIST;

    /// <summary>On how many days so much was paid.</summary>
    public int GetAccDay(int charge, int dayIndex) => GetData().Values.Count(day => day.day <= dayIndex && day.charge >= charge);
}

/// <summary>How far the role is with what several days bring together.</summary>
public readonly record struct OPAAccuDayRewardRecordItem(RecordItem Values) : IRecordItem
{
    public int type => Values.GetInt32(column: 0, missing: 0);
    /// <summary>The highest step that is reached.</summary>
    public int reach => Values.GetInt32(column: 1, missing: 0);
    /// <summary>A bit for each step that was taken.</summary>
    public int take => Values.GetInt32(column: 2, missing: 0);
}

public sealed class OPAAccuDayRewardRecordData() : RecordData<int, OPAAccuDayRewardRecordItem>(columns: 3, static values => new(values))
{
    /// <summary>
    /// Works like the check for single days, but compares positions instead of money, and the
    /// reached step counts too. With reach 1 and take 1, step 0 is received, step 1 waits and step
    /// 2 gives NONE.
    /// </summary>
    public OPARewardState CheckRewardState(int dayIndex, int goldIndex) =>
        !HasKey(dayIndex) || GetValue(dayIndex) is var row && row.reach < goldIndex ? OPA_REWARD_STATE_NONE
        : (row.take >> goldIndex & 1) != 0 ? OPA_REWARD_STATE_RECEIVED : OPA_REWARD_STATE_EXIST;
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.OPAAccuDayChargeRec)]
    public OPAAccuDayChargeRecordData OPAAccuDayChargeRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.OPAAccuDayRewardRec)]
    public OPAAccuDayRewardRecordData OPAAccuDayRewardRecordData { get; } = new();
}
