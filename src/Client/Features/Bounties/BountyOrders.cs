namespace Vela.Client;

public static partial class MessageDefine // bounties: gold on somebody's head
{
    /// <summary>When a bounty that began then is over, in seconds.</summary>
    static long BountyEnd(long startTime, string hoursKey) => startTime + WantedConfigData.GetIntConfig(hoursKey, 0) * 3600L;

    /// <summary>The rows of a message behind their number. It ends where the message does, whatever the number says.</summary>
    internal static IEnumerable<T> ReadRows<T>(ValueList list, int first, int width, Func<int, T> read)
    {
        var rows = list.GetInt32(first, 0);
        for (var at = first + 1; rows-- > 0 && at + width <= list.GetCount(); at += width)
            yield return read(at);
    }

    /// <summary>Where somebody is whom the player hunts.</summary>
    public sealed class WantedTrackData
    {
        public string targetName = "";
        /// <summary>-1 when nobody knows.</summary>
        public int sceneId;
        public Vector3 pos;
    }

    /// <summary>A bounty that the player has set.</summary>
    public sealed class MyWantedItemData
    {
        public const int Running = 1, Completed = 2, OutOfTime = 3;

        public string uID = "", targetName = "";
        public int receiveNum, awardNum;
        public long startTime;
        public int state, job, sex;

        /// <summary>Seconds; 0 or less once it is over.</summary>
        public long GetRemainTime() => BountyEnd(startTime, "WantedRemainTime") - UtilTools.GetTotleSeconds();

        public Args Write() => [uID, new WideStr(targetName), receiveNum, awardNum, startTime, state, job, sex];

        internal static IEnumerable<MyWantedItemData> ReadAll(ValueList list, int first) => ReadRows(list, first, width: 8, i => new MyWantedItemData
        {
            uID = list.GetString(i, ""), targetName = list.GetWideStr(i + 1, ""), receiveNum = list.GetInt32(i + 2, 0), awardNum = list.GetInt32(i + 3, 0),
            startTime = list.GetInt64(i + 4, 0), state = list.GetInt32(i + 5, 0), job = list.GetInt32(i + 6, 0), sex = list.GetInt32(i + 7, 0),
        });
    }

    /// <summary>A bounty that the player hunts for.</summary>
    public sealed class MyRewardItemData
    {
        public string uid = "", publisherName = "";
        public int publisherJob, reciveNum, award;
        public string targetName = "";
        public int targetJob, publisherLevel;
        public long startTime;
        public int colorLevel, publisherSex, targetSex;

        /// <summary>Seconds; 0 or less once it is over.</summary>
        public long GetRemainTime() => BountyEnd(startTime, "RewardRemainTime") - UtilTools.GetTotleSeconds();

        public Args Write() =>
        [
            uid, new WideStr(publisherName), new WideStr(targetName), award, startTime, targetJob, colorLevel, publisherJob, reciveNum, publisherLevel, publisherSex, targetSex,
        ];

        internal static IEnumerable<MyRewardItemData> ReadAll(ValueList list, int first) => ReadRows(list, first, width: 12, i => new MyRewardItemData
        {
            uid = list.GetString(i, ""), publisherName = list.GetWideStr(i + 1, ""), targetName = list.GetWideStr(i + 2, ""), award = list.GetInt32(i + 3, 0),
            startTime = list.GetInt64(i + 4, 0), targetJob = list.GetInt32(i + 5, 0), colorLevel = list.GetInt32(i + 6, 0), publisherJob = list.GetInt32(i + 7, 0),
            reciveNum = list.GetInt32(i + 8, 0), publisherLevel = list.GetInt32(i + 9, 0), publisherSex = list.GetInt32(i + 10, 0), targetSex = list.GetInt32(i + 11, 0),
        });
    }

    /// <summary>A bounty that is open to hunters; the highest comes first.</summary>
    public sealed class WantedItemData : IComparable<WantedItemData>
    {
        public string uID = "";
        public int award;
        public long startTime;
        public int colorLevel;
        public string pulisherName = "", targetName = "";
        public int targetJob;
        /// <summary>1: it can be taken; 0: the player has taken it.</summary>
        public int localState = 1;
        public int sex;

        /// <summary>Seconds; 0 or less once it is over.</summary>
        public long GetRemainTime() => BountyEnd(startTime, "WantedRemainTime") - UtilTools.GetTotleSeconds();

        public int CompareTo(WantedItemData? other) => other == null ? 1 : other.award.CompareTo(award);
        public static int CompareToByTime(WantedItemData a, WantedItemData b) => a.startTime.CompareTo(b.startTime);
        public static int ComPareToByAwardNum(WantedItemData a, WantedItemData b) => a.award.CompareTo(b.award);
        public static int CompareToByColorLevel(WantedItemData a, WantedItemData b) => a.colorLevel.CompareTo(b.colorLevel);

        public Args Write() => [uID, new WideStr(targetName), award, startTime, targetJob, colorLevel, sex, new WideStr(pulisherName)];

        internal static IEnumerable<WantedItemData> ReadAll(ValueList list, int first) => ReadRows(list, first, width: 8, i => new WantedItemData
        {
            uID = list.GetString(i, ""), targetName = list.GetWideStr(i + 1, ""), award = list.GetInt32(i + 2, 0), startTime = list.GetInt64(i + 3, 0),
            targetJob = list.GetInt32(i + 4, 0), colorLevel = list.GetInt32(i + 5, 0), sex = list.GetInt32(i + 6, 0), pulisherName = list.GetWideStr(i + 7, ""),
        });
    }

    /// <summary>How many bounties somebody has earned, and what they were worth.</summary>
    public sealed class RewardRankItemData
    {
        public string name = "";
        public int rewardTimesAmount, awardAmount, job, sex;

        // Most first.
        public static int ConpareToByWantedAmount(RewardRankItemData a, RewardRankItemData b) => b.rewardTimesAmount.CompareTo(a.rewardTimesAmount);
        public static int ConpareToByAwardAmount(RewardRankItemData a, RewardRankItemData b) => b.awardAmount.CompareTo(a.awardAmount);
    }

    /// <summary>How many bounties somebody has set, and what they were worth.</summary>
    public sealed class WantedRankItemData
    {
        public string name = "";
        public int wantedTimesAmount, awardAmount, job, sex;

        // Most first.
        public static int ConpareToByWantedAmount(WantedRankItemData a, WantedRankItemData b) => b.wantedTimesAmount.CompareTo(a.wantedTimesAmount);
        public static int ConpareToByAwardAmount(WantedRankItemData a, WantedRankItemData b) => b.awardAmount.CompareTo(a.awardAmount);
    }
}

/// <summary>A player who hunts for a bounty, and what can be done about it.</summary>
public sealed class CommenTeamParam
{
    public string name = "", strButton1 = "", strButton2 = "";
    public long startTime;
    public int job, level, fight;
    public Action? buttonFunc1, buttonFunc2;
}
