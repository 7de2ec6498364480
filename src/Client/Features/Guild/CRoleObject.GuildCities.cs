namespace Vela.Client;

/// <summary>How the cities stand that guilds bid for. The server tells it in each scene, and whenever something changes.</summary>
public partial class CRoleObject
{
    const string UnionBattleStateTimer = nameof(UnionBattleStateTimer);

    public GuildPlunderState guildBattleState { get; private set; } = GuildPlunderState.GUILD_PLUNDER_STATE_CLOSE;
    /// <summary>Seconds until the next state.</summary>
    public int guildBattleApplyTime { get; private set; }
    /// <summary>What the guild has for bids.</summary>
    public int guildBattleMoney { get; private set; }
    /// <summary>By the city: who holds it, and the two highest bids.</summary>
    public Dictionary<int, GuildBattleAuction> guildBattleAreaDic { get; private set; } = [];
    public List<GuildBatleFight> guildBattleFightList { get; private set; } = [];
    /// <summary>The own guild's bids.</summary>
    public List<GuildBattleAuctionPrice> guildBattleSelfPriceDic { get; private set; } = [];
    /// <summary>All bids for a city, the highest first.</summary>
    public Dictionary<int, List<GuildBattleAuctionInfo>> guildBattleAuctionDic { get; } = [];

    public UserDelegate guildBattleApplyStateDelegate { get; } = new();
    public UserDelegate guildBattleAreaDelegate { get; } = new();
    public UserDelegate guildBattleFightDelegate { get; } = new();
    public UserDelegate guildBattleSelfPriceDelegate { get; } = new();
    public UserDelegate guildBattleAuctionDelegate { get; } = new();
    public UserDelegate guildBattleMoneyDelegate { get; } = new();
    /// <summary>Gets what <see cref="OnMsgGuess"/> read.</summary>
    public UserDelegate guessDelegate { get; } = new();

    /// <summary>The own guild's bid for a city, 0 without one.</summary>
    public int GuildBidFor(int city) => guildBattleSelfPriceDic.FindLast(bid => bid.id == city)?.price ?? 0;

    public void OnMsgGuildBattleApply(ValueList reply, int at)
    {
        (guildBattleState, guildBattleApplyTime) = ((GuildPlunderState)reply.GetInt32(at, 0), reply.GetInt32(at + 1, 0));
        TimerManager.CountDown(UnionBattleStateTimer, guildBattleApplyTime, left => guildBattleApplyTime = left);
        guildBattleApplyStateDelegate.ExecuteCalls([]);
    }

    public void OnMsgGuildBattleAreaInfo(ValueList reply, int at)
    {
        guildBattleState = (GuildPlunderState)reply.GetInt32(at, 0);
        guildBattleAreaDic = [];
        foreach (var row in RowsOf(reply, at + 2, 6))
            guildBattleAreaDic[reply.GetInt32(row, 0)] = new()
            {
                id = reply.GetInt32(row, 0), ownGuild = reply.GetWideStr(row + 1, ""), firstName = reply.GetWideStr(row + 2, ""), firstPrice = reply.GetInt32(row + 3, 0),
                secondName = reply.GetWideStr(row + 4, ""), secondPrice = reply.GetInt32(row + 5, 0),
            };
        guildBattleAreaDelegate.ExecuteCalls([]);
    }

    public void OnMsgGuildBattleFightInfo(ValueList reply, int at)
    {
        guildBattleFightList =
            [.. RowsOf(reply, at + 1, 3).Select(row => new GuildBatleFight { id = reply.GetInt32(row, 0), battleState = (BattleState)reply.GetInt32(row + 1, 0), sceneId = reply.GetInt32(row + 2, 0) })];
        guildBattleFightDelegate.ExecuteCalls([]);
    }

    public void OnMsgGuildBattleSelfAuction(ValueList reply, int at)
    {
        guildBattleSelfPriceDic = [.. RowsOf(reply, at + 1, 2).Select(row => new GuildBattleAuctionPrice { id = reply.GetInt32(row, 0), price = reply.GetInt32(row + 1, 0) })];
        guildBattleSelfPriceDelegate.ExecuteCalls([]);
    }

    public void OnMsgGuildBattleAuctionInfo(ValueList reply, int at)
    {
        guildBattleAuctionDic[reply.GetInt32(at, 0)] =
        [
            .. RowsOf(reply, at + 2, 6).Select(row => new GuildBattleAuctionInfo
            {
                rank = reply.GetInt32(row, 0), guildName = reply.GetWideStr(row + 1, ""), flag = reply.GetInt32(row + 2, 0), guildLv = reply.GetInt32(row + 3, 0),
                masterName = reply.GetWideStr(row + 4, ""), price = reply.GetInt32(row + 5, 0),
            }),
        ];
        guildBattleAuctionDelegate.ExecuteCalls([]);
    }

    public void OnMsgGuildBattleGuildMoney(ValueList reply, int at)
    {
        guildBattleMoney = reply.GetInt32(at, 0);
        guildBattleMoneyDelegate.ExecuteCalls([]);
    }

    /// <summary>
    /// What can be guessed, for those who listen: the <see cref="GuessingFunc"/>, the city, both guilds, and whether the player has
    /// guessed; if so, the guild and the stake, too.
    /// </summary>
    public void OnMsgGuess(ValueList reply, int at)
    {
        var hasGuessed = reply.GetInt32(at + 1, 0) == 1;
        guessDelegate.ExecuteCalls((GuessingFunc)reply.GetInt32(at, 0) != GuessingFunc.GuildBattle ? [] :
        [
            GuessingFunc.GuildBattle, reply.GetInt32(at + 2, 0), reply.GetWideStr(at + 3, ""), reply.GetWideStr(at + 4, ""), hasGuessed,
            .. hasGuessed ? [reply.GetWideStr(at + 5, ""), reply.GetInt32(at + 6, 0)] : (object[])[],
        ]);
    }

    /// <summary>Where the whole rows of a message begin, whatever number it names.</summary>
    static IEnumerable<int> RowsOf(ValueList reply, int first, int width)
    {
        for (var at = first; at + width <= reply.GetCount(); at += width)
            yield return at;
    }
}
