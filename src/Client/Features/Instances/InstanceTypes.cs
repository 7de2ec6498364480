namespace Vela.Client;

/// <summary>Kinds of adventures that a team begins together.</summary>
public enum TeamInstanceType { Team_Boss, Team_Exp, Team_Knowledge, Team_God, Team_Couple, Team_Demon_Palace, Team_Ins_Num }

/// <summary>Kinds of adventures that one has alone; from 100 on, how the result of a team's one is shown.</summary>
public enum SingleCoppyType
{
    CopperCoppy, BeautyCoppy, BossCoppy, DailyTaskCoppy, StarsPalace, SingleCoppyNum,
    TeamExp = 100, TeamBoss, TeamMarry,
}

/// <summary>What the page with the result shows.</summary>
public sealed class InstanceZoneRewardPanelParam
{
    /// <summary>0 when it was won.</summary>
    public int isWin;
    public int time;
    /// <summary>A <see cref="SingleCoppyType"/>.</summary>
    public int insType;
    public long expRate;
    public int expRank;
}
