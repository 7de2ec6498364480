/*
 * Keeps the state of three kinds of special activity, namely races, weddings and guild gifts, each
 * as a dictionary of rewards. ReadOwn replaces the whole dictionary from a ValueReader, the Set
 * methods then change single entries in place, and CheckOPARPState looks among the rewards for
 * OPA_REWARD_STATE_EXIST. WriteOwn gives the values back in the order in which ReadOwn takes them,
 * so the two must change together. An update for a reward that has not been read does nothing.
 */
using static Vela.Client.OPARewardState;

namespace Vela.Client;

/// <summary>A race: who is first in level, power and the like.</summary>
public sealed class OPARankData : OPADataBase
{
    /// <summary>A reward for some places, or for whoever reaches something.</summary>
    public sealed class RankItemInfo
    {
        /// <summary>0 for places, 1 for whoever reaches the limit.</summary>
        public int bDependRank;
        public int StartRank, EndRank, Limit;
        public string CaptialRewards = "", ItemRewards = "";
        public int State;

        /// <summary>
        /// Built from the fields as they are now, while the dictionary keeps the key made in
        /// ReadOwn. Changing one of the four later would leave the entry under its old key.
        /// </summary>
        public string GetKey() => KeyOf(bDependRank, StartRank, EndRank, Limit);
    }

    /// <summary>
    /// OPARankList compares this with OPARankAS when the player has no place: unreached and missed
    /// get a text each, other values let the role's present value show if it is above 0.
    /// </summary>
    public int MyState { get; set; }
    public int MyRank { get; set; }
    public long MyRankValue { get; set; }
    public Dictionary<string, RankItemInfo> dicRankItemInfos { get; set; } = [];

    /// <summary>
    /// A reward for places 1 to 3 with bDependRank 0 and limit 0 gets "0_1_3_0". The underscores
    /// keep 1 and 12 apart from 11 and 2.
    /// </summary>
    public static string KeyOf(int bDependRank, int startRank, int endRank, int limit) => $"{bDependRank}_{startRank}_{endRank}_{limit}";

    public void SetRankItemInfo(int bDepend, int start, int end, int limit, int state)
    {
        if (dicRankItemInfos.TryGetValue(KeyOf(bDepend, start, end, limit), out var reward))
            reward.State = state;
    }

    public void SetRankInfo(int rank, long value) => (MyRank, MyRankValue) = (rank, value);

    public override bool CheckOPARPState() => dicRankItemInfos.Holds(static reward => reward.State == (int)OPA_REWARD_STATE_EXIST);

    /// <summary>
    /// The values are taken from left to right, so the written order is the format. The properties
    /// are set after everything has been read: two rewards with the same key make ToDictionary
    /// throw, and the old values stay.
    /// </summary>
    protected override void ReadOwn(ValueReader row) => (MyState, MyRank, MyRankValue, dicRankItemInfos) = (row.Int(), row.Int(), row.Long(), row.Rows(static one => new RankItemInfo
    {
        bDependRank = one.Int(), StartRank = one.Int(), EndRank = one.Int(), Limit = one.Int(), CaptialRewards = one.Text(), ItemRewards = one.Text(), State = one.Int(),
    }).ToDictionary(static reward => reward.GetKey()));

    protected override Args WriteOwn() =>
    [
        MyState, MyRank, MyRankValue,
        .. Rows(dicRankItemInfos.Values, static reward => [reward.bDependRank, reward.StartRank, reward.EndRank, reward.Limit, reward.CaptialRewards, reward.ItemRewards, reward.State]),
    ];
}

/// <summary>Couples that married first.</summary>
public sealed class OPAMarryData : OPADataBase
{
    public sealed class ItemInfo
    {
        /// <summary>The places that it is for.</summary>
        public int StartIndex, EndIndex;
        public string ItemReward = "", CaptialReward = "";
        public OPARewardState RewardState;

        /// <summary>
        /// SetState expects exactly this text, such as "1-3" for places 1 to 3, and ReadOwn throws
        /// when two rewards have the same range.
        /// </summary>
        public string KeyStr => $"{StartIndex}-{EndIndex}";
    }

    public int WeddingType { get; set; }
    public int State { get; set; }
    public int MyRank { get; set; }
    public string RankName1 { get; set; } = "";
    public string RankName2 { get; set; } = "";
    public Dictionary<string, ItemInfo> dicItemInfos { get; set; } = [];

    public void SetState(string key, int state)
    {
        if (dicItemInfos.TryGetValue(key, out var reward))
            reward.RewardState = (OPARewardState)state;
    }

    /// <summary>The last place that gets something.</summary>
    public int GetLastIndex() => dicItemInfos.Values.Select(static reward => reward.EndIndex).DefaultIfEmpty().Max();

    /// <summary>
    /// Without entries the left side is null, which equals no state, so the result is false.
    /// </summary>
    public override bool CheckOPARPState() => dicItemInfos.Values.FirstOrDefault()?.RewardState == OPA_REWARD_STATE_EXIST;

    /// <summary>
    /// The capital reward comes before the item reward, unlike in the declaration. Both are texts,
    /// so no type would reveal a swap.
    /// </summary>
    protected override void ReadOwn(ValueReader row) => (WeddingType, State, MyRank, dicItemInfos) = (row.Int(), row.Int(), row.Int(), row.Rows(static one =>
        new ItemInfo { StartIndex = one.Int(), EndIndex = one.Int(), CaptialReward = one.Text(), ItemReward = one.Text(), RewardState = (OPARewardState)one.Int() }).ToDictionary(static reward => reward.KeyStr));

    protected override Args WriteOwn() =>
    [
        WeddingType, State, MyRank,
        .. Rows(dicItemInfos.Values, static reward => [reward.StartIndex, reward.EndIndex, reward.CaptialReward, reward.ItemReward, (int)reward.RewardState]),
    ];
}

/// <summary>Gifts for those who found or lead a guild.</summary>
public sealed class OPAGuildData : OPADataBase
{
    public sealed class GuildInfo
    {
        public OPAGuildRewardType RewardType;
        public int AimValue, CurValue, LimitTime, ReceiveTime;
        public OPARewardState State;
        public string Rewards = "";
    }

    /// <summary>In the order of their numbers.</summary>
    public SortedDictionary<OPAGuildRewardType, GuildInfo> dicGuildInfos { get; set; } = [];

    /// <summary>
    /// Copies the numbers and the state but leaves Rewards alone, because a gift from ReadGift has
    /// an empty one and would wipe the text known from ReadOwn.
    /// </summary>
    public void SetGuildInfo(OPAGuildRewardType type, GuildInfo info)
    {
        if (dicGuildInfos.TryGetValue(type, out var known))
            (known.AimValue, known.CurValue, known.LimitTime, known.ReceiveTime, known.State) = (info.AimValue, info.CurValue, info.LimitTime, info.ReceiveTime, info.State);
    }

    public override bool CheckOPARPState() => dicGuildInfos.Values.Any(static gift => gift.State == OPA_REWARD_STATE_EXIST);

    /// <summary>All but the reward, which comes with the whole data only.</summary>
    internal static GuildInfo ReadGift(ValueReader one) => new()
    {
        RewardType = (OPAGuildRewardType)one.Int(), AimValue = one.Int(), CurValue = one.Int(), LimitTime = one.Int(), ReceiveTime = one.Int(), State = (OPARewardState)one.Int(),
    };

    public static Args WriteGift(GuildInfo gift) => [(int)gift.RewardType, gift.AimValue, gift.CurValue, gift.LimitTime, gift.ReceiveTime, (int)gift.State];

    /// <summary>
    /// The reward text follows the six values of ReadGift. The sorted copy orders the gifts by
    /// type, whatever order they came in, and WriteOwn keeps that order.
    /// </summary>
    protected override void ReadOwn(ValueReader row) => dicGuildInfos = new(row.Rows(static one =>
    {
        var gift = ReadGift(one);
        gift.Rewards = one.Text();
        return gift;
    }).ToDictionary(static gift => gift.RewardType));

    protected override Args WriteOwn() => Rows(dicGuildInfos.Values, static gift => [.. WriteGift(gift), gift.Rewards]);
}
