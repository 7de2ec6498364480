/*
 * Names the numbers of the task and bounty messages, and holds the data classes for bounties and
 * their rankings. The remaining time of a bounty is not stored: GetRemainTime works it out at each
 * call from startTime and a length in hours taken from the configuration, through the shared
 * BountyEnd. Lists are ordered with the static comparison methods, or with CompareTo where no
 * comparison is given. Fill startTime before asking for the time left, and the compared fields
 * before sorting.
 */
namespace Vela.Client;

public static partial class MessageDefine
{
    public enum S2C_Task_SumMsg
    {
        S2C_TASK_SUMMSG_SHOW_REWARD = 1,
        S2C_TASK_SUMMSG_SHOW_BONUS = 2,
        S2C_TASK_SUMMSG_FINDPATH = 3,
        S2C_TASK_SUMMSG_DETAIL_INFO = 4,
    }

    public enum C2S_Task_SubMsg
    {
        C2S_TASK_SUBMSG_ACCEPT = 1,
        C2S_TASK_SUBMSG_UPDATE = 2,
        C2S_TASK_SUBMSG_SUBMIT = 3,
        C2S_TASK_SUBMSG_CLEAR = 4,
        C2S_TASK_SUBMSG_DIALOG_END = 5,
        C2S_TASK_SUBMSG_GATHER = 6,
        C2S_TASK_SUBMSG_USE_ITEM = 7,
        C2S_TASK_SUBMSG_SWITCH_GROUP = 8,
        C2S_TASK_SUBMSG_SET_PATHFINDING = 9,
        C2S_TASK_SUBMSG_RECEIVE_CHAP_REWARD = 10,
        C2S_TASK_SUBMSG_RECEIVE_BONUS = 11,
        C2S_TASK_SUBMSG_SUBMIT_EQUIP = 12,
        C2S_TASK_SUBMSG_ONEKEY_SUBMIT = 13,
        C2S_TASK_SUBMSG_RECEIVE_WTSREWARD = 14,
        /// <summary>
        /// One above the last message, so it is an exclusive bound and not a count: numbering
        /// starts at 1, and 14 messages come before it. A new message takes 15 and moves this to
        /// 16.
        /// </summary>
        C2S_TASK_SUBMSG_TOTAL = 15,
    }

    /// <summary>
    /// Numbers here and in OfferRewardS2CMsg are unrelated: the list is requested with 2 and its
    /// data has 1, and information on an offer is requested with 4 and comes as 2.
    /// </summary>
    public enum WantedC2SMsg
    {
        OFFER_REWARD_CS_ISSUE_REWARD = 1,
        OFFER_REWARD_CS_REQUEST_LIST = 2,
        OFFER_REWARD_CS_ACCEPT_TASK = 3,
        OFFER_REWARD_CS_REQUEST_OFFER_INFO = 4,
        OFFER_REWARD_CS_REQUEST_SEIZE_INFO = 5,
        OFFER_REWARD_CS_RECEIPT_REWARD = 6,
        OFFER_REWARD_CS_ADD_REWARD = 7,
        OFFER_REWARD_CS_REQUEST_ACCEPT_LIST = 8,
        OFFER_REWARD_CS_GIVE_UP_TASK = 9,
        OFFER_REWARD_CS_TRACK_TARGET = 10,
        OFFER_REWARD_CS_TAKE_TASK_REWARD = 11,
    }

    public enum OfferRewardS2CMsg
    {
        OFFER_REWARD_SC_OR_LIST = 1,
        OFFER_REWARD_SC_OFFER_INFO = 2,
        OFFER_REWARD_SC_SEIZE_INFO = 3,
        OFFER_REWARD_SC_TASK_COMPLETE = 4,
        OFFER_REWARD_SC_ACCEPT_LIST = 5,
        OFFER_REWARD_SC_TAKE_REWARD_SUC = 6,
        OFFER_REWARD_SC_REV_TRACK_INFO = 7,
        OFFER_REWARD_SC_ISSUE_TASK_SUC = 8,
        OFFER_REWARD_SC_GIVE_UP_TASK_SUC = 9,
        OFFER_REWARD_SC_ADD_TASK_REWARD_SUC = 10,
        OFFER_REWARD_SC_TAKE_TASK_SUC = 11,
        OFFER_REWARD_SC_NOTICE_ISSUER_TASK_SUC = 12,
        OFFER_REWARD_SC_NOTICE_ISSUER_TASK_ACEEPT = 13,
        OFFER_REWARD_SC_OPEN_HELP_FUNC = 14,
        OFFER_REWARD_SC_SUCCEED_BROADCAST = 15,
    }

    /// <summary>
    /// Starts at 1, so 0, as in an unset field, names no outcome.
    /// </summary>
    public enum ORTaskResult
    {
        OFFER_REWARD_TASK_COMPLETE = 1,
        OFFER_REWARD_OTHER_COMPLETE = 2,
        OFFER_REWARD_ISSUE_EXPIRE = 3,
        OFFER_REWARD_ACCEPT_EXPIRE = 4,
    }

    /// <summary>When a bounty that began then is over, in seconds.</summary>
    static long BountyEnd(long startTime, string hoursKey) => startTime + WantedConfigData.GetIntConfig(hoursKey, 0) * 3600L;

    /// <summary>
    /// Tells where a tracked target is: the position only makes sense together with sceneId, so
    /// update the two together.
    /// </summary>
    public sealed class WantedTrackData
    {
        public string targetName = "";
        public int sceneId;
        public Vector3 pos;
    }

    /// <summary>A bounty that the player has set.</summary>
    public sealed class MyWantedItemData
    {
        public string uID = "", targetName = "";
        public int receiveNum, awardNum;
        /// <summary>
        /// In seconds, on the same scale as the clock GetRemainTime subtracts. With a start of 1000
        /// and a configured length of 2 hours, BountyEnd gives 1000 + 7200 = 8200, so at 8000 there
        /// are 200 seconds left and at 8300 the result is -100. A configured 0 ends the bounty at
        /// its start.
        /// </summary>
        public long startTime;
        public int state, job, sex;

        /// <summary>Seconds; 0 or less once it is over.</summary>
        public long GetRemainTime() => BountyEnd(startTime, "WantedRemainTime") - UtilTools.GetSconds();
    }

    /// <summary>A bounty that the player hunts for.</summary>
    public sealed class MyRewardItemData
    {
        public string uid = "", publisherName = "";
        public int publisherJob, reciveNum, award;
        public string targetName = "";
        public int targetJob, publisherLevel;
        /// <summary>
        /// Measured against the RewardRemainTime setting, while the player's own bounties use
        /// WantedRemainTime, so two bounties with the same start can end at different times.
        /// </summary>
        public long startTime;
        public int colorLevel, publisherSex, targetSex;

        /// <summary>Seconds; 0 or less once it is over.</summary>
        public long GetRemainTime() => BountyEnd(startTime, "RewardRemainTime") - UtilTools.GetSconds();
    }

    /// <summary>A bounty that is open to hunters; the highest comes first.</summary>
    public sealed class WantedItemData : IComparable<WantedItemData>
    {
        public string uID = "";
        public int award;
        public long startTime;
        public int colorLevel;
        public string pulisherName = "", targetName = "";
        /// <summary>
        /// localState starts at 1, unlike the numbers beside it, so a new item is in state 1 before
        /// anything sets it.
        /// </summary>
        public int targetJob, localState = 1, sex;

        /// <summary>Seconds; 0 or less once it is over.</summary>
        public long GetRemainTime() => BountyEnd(startTime, "WantedRemainTime") - UtilTools.GetTotleSeconds();

        /// <summary>
        /// Swaps the two sides to sort downwards: for awards of 300 and 100 it evaluates
        /// 100.CompareTo(300), which is negative, so 300 comes first. An instance counts as greater
        /// than null, as is usual in .NET. Equal awards give 0, and List.Sort does not keep their
        /// earlier order.
        /// </summary>
        public int CompareTo(WantedItemData? other) => other == null ? 1 : other.award.CompareTo(award);
        /// <summary>
        /// Sorts upwards, so the oldest bounty comes first. Like the two comparisons below it reads
        /// both items directly and throws on a null one.
        /// </summary>
        public static int CompareToByTime(WantedItemData a, WantedItemData b) => a.startTime.CompareTo(b.startTime);
        /// <summary>
        /// Lowest award first, the reverse of CompareTo, so a sort that passes this method and one
        /// that passes nothing give opposite lists.
        /// </summary>
        public static int ComPareToByAwardNum(WantedItemData a, WantedItemData b) => a.award.CompareTo(b.award);
        public static int CompareToByColorLevel(WantedItemData a, WantedItemData b) => a.colorLevel.CompareTo(b.colorLevel);
    }

    /// <summary>
    /// One row of a ranking with two separate totals, each with its own comparison; the rank is not
    /// stored, so it follows from the position after sorting.
    /// </summary>
    public sealed class RewardRankItemData
    {
        public string name = "";
        public int rewardTimesAmount, awardAmount, job, sex;

        // Most first.
        public static int ConpareToByWantedAmount(RewardRankItemData a, RewardRankItemData b) => b.rewardTimesAmount.CompareTo(a.rewardTimesAmount);
        /// <summary>
        /// Takes b before a so that the larger sum leads: 50 against 80 gives 80.CompareTo(50),
        /// which is positive and puts 80 first. Rows with equal sums have no fixed order between
        /// them.
        /// </summary>
        public static int ConpareToByAwardAmount(RewardRankItemData a, RewardRankItemData b) => b.awardAmount.CompareTo(a.awardAmount);
    }

    public sealed class WantedRankItemData
    {
        public string name = "";
        public int wantedTimesAmount, awardAmount, job, sex;

        // Most first.
        public static int ConpareToByWantedAmount(WantedRankItemData a, WantedRankItemData b) => b.wantedTimesAmount.CompareTo(a.wantedTimesAmount);
        /// <summary>
        /// Compares the sums alone; the number of bounties does not break a tie.
        /// </summary>
        public static int ConpareToByAwardAmount(WantedRankItemData a, WantedRankItemData b) => b.awardAmount.CompareTo(a.awardAmount);
    }
}
