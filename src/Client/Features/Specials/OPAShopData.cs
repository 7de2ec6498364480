/*
 * Holds the goods and steps of five kinds of special activity, each in a dictionary keyed by
 * Index. ReadOwn builds that dictionary anew from a ValueReader, and the Set methods afterwards
 * change the counts or state of one entry, ignoring an index that is not there. WriteOwn lists the
 * same values in the same order, so a new field belongs at the same position in both. Three of the
 * classes also override CheckOPARPState: the totals go by a state they were given, while finds and
 * exchanges work it out from counts and costs.
 */
using static Vela.Client.OPARewardState;

namespace Vela.Client;

/// <summary>Steps of all that was paid, or spent, while it runs.</summary>
public sealed class OPATotalData : OPADataBase
{
    public sealed class ShopItemInfo
    {
        public int Index, TotalProgress;
        public string ItemIDs = "";
        /// <summary>
        /// Comes from ReadOwn or SetState and is not worked out here from CurProgress and
        /// TotalProgress, so a change of CurProgress alone leaves it as it was.
        /// </summary>
        public int State;
    }

    public int CurProgress { get; set; }
    public Dictionary<int, ShopItemInfo> dicShopItemInfos { get; set; } = [];

    public void SetState(int index, int state)
    {
        if (dicShopItemInfos.TryGetValue(index, out var step))
            step.State = state;
    }

    public override bool CheckOPARPState() => dicShopItemInfos.Holds(static step => step.State == (int)OPA_REWARD_STATE_EXIST);

    /// <summary>
    /// CurProgress is read first but set only after the steps have been read, too. A repeated Index
    /// makes ToDictionary throw, and then both properties keep their old values.
    /// </summary>
    protected override void ReadOwn(ValueReader row) => (CurProgress, dicShopItemInfos) = (row.Int(),
        row.Rows(static one => new ShopItemInfo { Index = one.Int(), TotalProgress = one.Int(), ItemIDs = one.Text(), State = one.Int() }).ToDictionary(static step => step.Index));

    protected override Args WriteOwn() => [CurProgress, .. Rows(dicShopItemInfos.Values, static step => [step.Index, step.TotalProgress, step.ItemIDs, step.State])];
}

/// <summary>What is there a few times only.</summary>
public sealed class OPALimitShopData : OPADataBase
{
    public sealed class ShopItemInfo
    {
        public int Index;
        public LimitShopSubType ShopType;
        public int VipLimit, LevelLimit;
        public string Items = "", Flags = "", DisplayStr = "";
        public int CaptialType;
        public float OrgCost, DiscountCost;
        public int BuyLimitTimes, BuyTimes;
        public LimitTimeType CycleType;
        public string UrlIcon = "";
        /// <summary>When this one is sold.</summary>
        public string StartTime = "", EndTime = "";
    }

    public Dictionary<int, ShopItemInfo> dicShopItemInfos { get; set; } = [];

    /// <summary>
    /// Takes the limit first and the count second, and replaces both instead of adding: 5 and 2
    /// mean that two of five are bought.
    /// </summary>
    public void SetBuyTimes(int index, int totleTime, int buyTime)
    {
        if (dicShopItemInfos.TryGetValue(index, out var good))
            (good.BuyLimitTimes, good.BuyTimes) = (totleTime, buyTime);
    }

    /// <summary>
    /// The initializer runs in its written order, which is the order of the values in the row.
    /// Flags is the one text taken with WideText; the others use Text.
    /// </summary>
    protected override void ReadOwn(ValueReader row) => dicShopItemInfos = row.Rows(static one => new ShopItemInfo
    {
        Index = one.Int(), ShopType = (LimitShopSubType)one.Int(), VipLimit = one.Int(), LevelLimit = one.Int(), Items = one.Text(), Flags = one.WideText(), DisplayStr = one.Text(),
        CaptialType = one.Int(), OrgCost = one.Float(), DiscountCost = one.Float(), BuyLimitTimes = one.Int(), BuyTimes = one.Int(), CycleType = (LimitTimeType)one.Int(),
        UrlIcon = one.Text(), StartTime = one.Text(), EndTime = one.Text(),
    }).ToDictionary(static good => good.Index);

    /// <summary>
    /// Flags is wrapped in WideStr to match WideText in ReadOwn, and the enums go out as the int
    /// that is cast back there.
    /// </summary>
    protected override Args WriteOwn() => Rows(dicShopItemInfos.Values, static good =>
    [
        good.Index, (int)good.ShopType, good.VipLimit, good.LevelLimit, good.Items, new WideStr(good.Flags), good.DisplayStr,
        good.CaptialType, good.OrgCost, good.DiscountCost, good.BuyLimitTimes, good.BuyTimes, (int)good.CycleType, good.UrlIcon, good.StartTime, good.EndTime,
    ]);
}

/// <summary>Packages for money.</summary>
public sealed class OPALimitChargeData : OPADataBase
{
    public sealed class ShopItemInfo
    {
        public int Index;
        public string ItemIDs = "";
        public float Cost;
        public int BuyLimitTimes, BuyTimes;
    }

    public Dictionary<int, ShopItemInfo> dicShopItemInfos { get; set; } = [];

    public void SetBuyTimes(int index, int totleTime, int buyTime)
    {
        if (dicShopItemInfos.TryGetValue(index, out var good))
            (good.BuyLimitTimes, good.BuyTimes) = (totleTime, buyTime);
    }

    /// <summary>
    /// First in the order of the dictionary, not the one with the lowest Index; null while there
    /// are no packages.
    /// </summary>
    public ShopItemInfo? GetFristInfo() => dicShopItemInfos.Values.FirstOrDefault();

    protected override void ReadOwn(ValueReader row) => dicShopItemInfos = row.Rows(static one =>
        new ShopItemInfo { Index = one.Int(), ItemIDs = one.Text(), Cost = one.Float(), BuyLimitTimes = one.Int(), BuyTimes = one.Int() }).ToDictionary(static good => good.Index);

    protected override Args WriteOwn() => Rows(dicShopItemInfos.Values, static good => [good.Index, good.ItemIDs, good.Cost, good.BuyLimitTimes, good.BuyTimes]);
}

/// <summary>Finds for better things, up to a limit of one's own.</summary>
public sealed class OPATreatureData : OPADataBase
{
    public sealed class ShopItemInfo
    {
        public int Index, SelfBuyLimit, SelfBuyCount;
        /// <summary>What it gives, and what it costs: money or an item.</summary>
        public string Items = "", CostCapital = "", CostItem = "";

        /// <summary>
        /// Made on first use and then kept, so a later change of CostCapital or CostItem would not
        /// reach it. ReadOwn creates new items, and with them new costs.
        /// </summary>
        internal OPACosts Costs => field ??= new(CostCapital, CostItem);
        /// <summary>
        /// With a limit of 3 and a count of 2 one more is possible, with a count of 3 none. An
        /// entry without any cost does not count, and the check of what the player can pay comes
        /// last.
        /// </summary>
        internal bool CanBeHad => SelfBuyCount < SelfBuyLimit && Costs.All.Length > 0 && Costs.CanPay;
    }

    /// <summary>
    /// Stays at MAX until ReadOwn has brought the real type.
    /// </summary>
    public FestiveExchangeType ActivityType { get; set; } = FestiveExchangeType.MAX;
    public Dictionary<int, ShopItemInfo> dicShopItemInfos { get; set; } = [];

    public void SetBuyTimes(int index, int totleTime, int buyTime)
    {
        if (dicShopItemInfos.TryGetValue(index, out var good))
            (good.SelfBuyLimit, good.SelfBuyCount) = (totleTime, buyTime);
    }

    public override bool CheckOPARPState() => dicShopItemInfos.Holds(static good => good.CanBeHad);

    /// <summary>
    /// ActivityCleanTime is not declared in this class, yet it travels with its own values, between
    /// the type and the goods. WriteOwn has to keep it there.
    /// </summary>
    protected override void ReadOwn(ValueReader row) => (ActivityType, ActivityCleanTime, dicShopItemInfos) = ((FestiveExchangeType)row.Int(), row.Text(), row.Rows(static one =>
        new ShopItemInfo { Index = one.Int(), SelfBuyLimit = one.Int(), SelfBuyCount = one.Int(), Items = one.Text(), CostCapital = one.Text(), CostItem = one.Text() }).ToDictionary(static good => good.Index));

    protected override Args WriteOwn() =>
    [
        (int)ActivityType, ActivityCleanTime,
        .. Rows(dicShopItemInfos.Values, static good => [good.Index, good.SelfBuyLimit, good.SelfBuyCount, good.Items, good.CostCapital, good.CostItem]),
    ];
}

/// <summary>The same with limits for the whole server, and levels.</summary>
public sealed class OPAExchangeData : OPADataBase
{
    public sealed class ShopItemInfo
    {
        public int Index, LevelLimit, VipLevelLimit;
        /// <summary>How many the server has left.</summary>
        public int GlobalBuyLimit;
        /// <summary>
        /// Limit and count of the player alone, set by SetBuyTimes; what the server has left
        /// changes separately through SetGlobalBuyTimes.
        /// </summary>
        public int SelfBuyLimit, SelfBuyCount;
        public string GetItemInfo = "", CostCapital = "", CostItem = "";
        /// <summary>From which level on it shows.</summary>
        public int DisplayLevelLimit, DisplayVipLimit;

        /// <summary>
        /// Kept after the first use like the costs of a find, so the two cost texts must be filled
        /// in before anything asks for it.
        /// </summary>
        internal OPACosts Costs => field ??= new(CostCapital, CostItem);
        /// <summary>A badge for something else would never go out.</summary>
        internal bool CanBeHad => SelfBuyCount < SelfBuyLimit && GlobalBuyLimit > 0 && ObjectManager.mRole is { } role && role.mLevel >= LevelLimit && role.vipLevel >= VipLevelLimit && Costs.CanPay;
    }

    public Dictionary<int, ShopItemInfo> diccShopItemInfos { get; set; } = [];

    public void SetBuyTimes(int index, int totleTime, int buyTime)
    {
        if (diccShopItemInfos.TryGetValue(index, out var good))
            (good.SelfBuyLimit, good.SelfBuyCount) = (totleTime, buyTime);
    }

    /// <summary>
    /// The number is what remains and not a total: at 0 CanBeHad turns false, even if the player's
    /// own limit is not used up.
    /// </summary>
    public void SetGlobalBuyTimes(int index, int totleTime)
    {
        if (diccShopItemInfos.TryGetValue(index, out var good))
            good.GlobalBuyLimit = totleTime;
    }

    /// <summary>
    /// Follows the role's levels and means as they are at the moment of the call. Without a role no
    /// good counts, so the result is false.
    /// </summary>
    public override bool CheckOPARPState() => diccShopItemInfos.Holds(static good => good.CanBeHad);

    /// <summary>
    /// Each level limit is followed by the one for display, unlike in the declaration. All of them
    /// are ints, so a changed order would still compile and put the values into the wrong fields.
    /// </summary>
    protected override void ReadOwn(ValueReader row) => diccShopItemInfos = row.Rows(static one => new ShopItemInfo
    {
        Index = one.Int(), LevelLimit = one.Int(), DisplayLevelLimit = one.Int(), VipLevelLimit = one.Int(), DisplayVipLimit = one.Int(), GlobalBuyLimit = one.Int(),
        SelfBuyLimit = one.Int(), SelfBuyCount = one.Int(), GetItemInfo = one.Text(), CostCapital = one.Text(), CostItem = one.Text(),
    }).ToDictionary(static good => good.Index);

    protected override Args WriteOwn() => Rows(diccShopItemInfos.Values, static good =>
    [
        good.Index, good.LevelLimit, good.DisplayLevelLimit, good.VipLevelLimit, good.DisplayVipLimit, good.GlobalBuyLimit,
        good.SelfBuyLimit, good.SelfBuyCount, good.GetItemInfo, good.CostCapital, good.CostItem,
    ]);
}
