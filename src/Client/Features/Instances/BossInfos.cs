namespace Vela.Client;

public enum WorldBossActiveStatus { STATE_WBOSS_ACTIVE_CLOSE, STATE_WBOSS_ACTIVE_NOTICE, STATE_WBOSS_ACTIVE_OPEN }

/// <summary>The world's boss, as the server told.</summary>
public sealed class WorldBossInfo
{
    public required NpcWorldBossTpl tplBoss;
    public string killerName = "";
    public WorldBossActiveStatus state;
    /// <summary>The level as the server counts it; players see one more. Of health that it hasn't told the most is 0.</summary>
    public int level = 1;
    public long hp, maxHp;
    /// <summary>It could be fought at this hour, and was beaten.</summary>
    public bool bEnd;
}

public sealed record DemageRankInfo(int rank, string name, long hitNum);

/// <summary>Any other boss, or a place where one collects.</summary>
public sealed class WildBossInfo
{
    public int npcID, sceneID, awardId;
    public string killer = "";
    long _end;

    /// <summary>Seconds until it is back, as the server told; 0 when it is there, -1 when nobody knows.</summary>
    public long remainSecond
    {
        get;
        set => (field, _end) = (value, value > 0 ? UtilTools.GetTotleSeconds() + value : 0);
    }

    /// <summary>The same as of now.</summary>
    public long LastTime => remainSecond < 0 ? remainSecond : Math.Max(0, _end - UtilTools.GetTotleSeconds());

    /// <summary>That it is there, or the time until then, if anybody knows it.</summary>
    public string State => LastTime switch
    {
        0 => LabelTool.GreenString(Local("45")),
        > 0 and var left => LabelTool.RedString(UtilTools.TimeFormatWithoutHour((int)left)),
        _ => "",
    };
}

/// <summary>Somebody got something rare from a boss.</summary>
public sealed record BossDropBroadInfo(string name, int sex, int job, string guildName, int vipLevel, int sceneId, string bossId, string itemId, int quality, int star, long killTime);

/// <summary>The end of a fight against a boss: the own place, damage and reward.</summary>
public sealed class ActivityBossSettleData
{
    public int rank, rewardID;
    public long hitNum;
}
