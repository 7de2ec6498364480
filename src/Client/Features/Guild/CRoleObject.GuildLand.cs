namespace Vela.Client;

public enum LoaderBattleState { GUILD_PLUNDER_STATE_CLOSE = -1, GUILD_PLUNDER_STATE_AUCTION = 0 }

/// <summary>A city, and whether it has earned something for the guild that holds it.</summary>
public sealed class LoaderBattleCityState
{
    public int id;
    public string belongGuild = "";
    /// <summary>See <see cref="CRoleObject.GetGuildIcon"/>.</summary>
    public int belongGuildFlag;
    /// <summary>Who fights for it.</summary>
    public string firstGuild = "", secondGuild = "";
    /// <summary>0 or less while nobody does.</summary>
    public int warSceneID;
    public bool bInBit;
    public int rewardState;

    public bool bHaveReward => rewardState == 1;
}

public sealed class LoaderBattleCityDetail
{
    public int id, rewardID;
    /// <summary>Key of the text that says what the city does for its guild.</summary>
    public string buffID = "";
    public string belongGuild = "";
    public int warSceneID;
    /// <summary>1: the player can take it.</summary>
    public int bHaveReward;
    public string firstGuild = "", secondGuild = "";

    public bool CanFight => firstGuild.Length > 0 && secondGuild.Length > 0;
}

public partial class CRoleObject // the cities that guilds hold
{
    public LoaderBattleState loaderBattleState { get; private set; } = LoaderBattleState.GUILD_PLUNDER_STATE_CLOSE;
    /// <summary>Seconds until the auction ends.</summary>
    public int loaderBattleApplyTime { get; private set; }
    public Dictionary<int, LoaderBattleCityState> dicLBStates { get; } = [];

    public UserDelegate loaderBattleCityStateDelegate { get; } = new();
    /// <summary>Gets the <see cref="LoaderBattleCityDetail"/>.</summary>
    public UserDelegate loaderBattleCityDetailDelegate { get; } = new();

    public void OnMsgLoaderBattleState(ValueList reply, int at)
    {
        (loaderBattleState, loaderBattleApplyTime) = ((LoaderBattleState)reply.GetInt32(at, 0), reply.GetInt32(at + 1, 0));
        foreach (var row in RowsOf(reply, at + 3, 8))
            dicLBStates[reply.GetInt32(row, 0)] = new()
            {
                id = reply.GetInt32(row, 0), belongGuild = reply.GetWideStr(row + 1, ""), belongGuildFlag = reply.GetInt32(row + 2, 0), firstGuild = reply.GetWideStr(row + 3, ""),
                secondGuild = reply.GetWideStr(row + 4, ""), warSceneID = reply.GetInt32(row + 5, 0), bInBit = reply.GetInt32(row + 6, 0) == 1, rewardState = reply.GetInt32(row + 7, 0),
            };
        loaderBattleCityStateDelegate.ExecuteCalls([]);
    }

    public void OnMsgLoaderBattleDetail(ValueList reply, int at) => loaderBattleCityDetailDelegate.ExecuteCalls(
    [
        new LoaderBattleCityDetail
        {
            id = reply.GetInt32(at, 0), rewardID = reply.GetInt32(at + 1, 0), buffID = reply.GetString(at + 2, ""), belongGuild = reply.GetWideStr(at + 3, ""),
            warSceneID = reply.GetInt32(at + 4, 0), bHaveReward = reply.GetInt32(at + 5, 0), firstGuild = reply.GetWideStr(at + 6, ""), secondGuild = reply.GetWideStr(at + 7, ""),
        },
    ]);
}
