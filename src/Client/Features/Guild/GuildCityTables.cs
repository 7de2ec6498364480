namespace Vela.Client;

// The battle for cities goes by what the server tells. These rows are for data that carries its rules along.

/// <summary>The rules of the auction and of the battle after it.</summary>
public sealed class GuildPlunder : ITemplate<int>
{
    public int ID;
    public string AuctionOpenWeekDays = "", PlunderOpenWeekDays = "";
    public int auction_count_week, plunder_history_count;
    /// <summary>The currency of bids, the first one, and the one that ends the auction.</summary>
    public int CapitalType, AuctionBase, AuctionOneOff;
    public int valueGateFix;
    /// <summary>What a guild needs to bid: a level, and points for actions.</summary>
    public int AuctionGuildLvLimit, AuctionActionPoint;
    public int auctionPriceAdd;
    public string AuctionStartTime = "", AuctionEndTime = "";
    public string PlunderStartTimeJianghu = "", PlunderEndTimeJianghu = "", PlunderStartTimeChaoting = "", PlunderEndTimeChaoting = "";
    public float PlunderUpdateTime;
    public string PlunderStartTimeInWeek = "", PlunderEndTimeInWeek = "";

    public int GetKey() => ID;
}

public sealed class GuildPlunderData : TemplateDict<int, GuildPlunder>
{
    const int Chaoting = 1;

    static GuildPlunder? Rules => TemplateManager.GetTemplateData<GuildPlunderData>()?.GetData().FirstOrDefault();

    /// <summary>When the battle begins for a nation.</summary>
    public static string GetPlunderStartTime(int nation) => (nation == Chaoting ? Rules?.PlunderStartTimeChaoting : Rules?.PlunderStartTimeJianghu) ?? "";
    public static string GetPlunderEndTime(int nation) => (nation == Chaoting ? Rules?.PlunderEndTimeChaoting : Rules?.PlunderEndTimeJianghu) ?? "";
}

/// <summary>An office of a city that guilds bid for.</summary>
public sealed class GuildCityAuction : ITemplate<int>
{
    public int ID;
    public string officeName = "";
    public int auctionOrder, startPrice;
    /// <summary>Three ways to raise a bid.</summary>
    public int minAddPrice, moreAddPrice, mostAddPrice;
    public int auctionActionPoint, auctionOneoff, valueGateFix;

    public int GetKey() => ID;
}

public sealed class GuildCityAuctionData : TemplateDict<int, GuildCityAuction>;

/// <summary>When guilds of a level bid, and when they hold what they won.</summary>
public sealed class CityAuction : ITemplate<int>
{
    public int ID, guildLevel, auctionWaitTime;
    public string auctionStartTime_3 = "", auctionEndTime_3 = "", auctionStartTime_2 = "", auctionEndTime_2 = "", auctionStartTime_1 = "", auctionEndTime_1 = "";
    public string occupyStartTime_3 = "", occupyEndTime_3 = "", occupyStartTime_2 = "", occupyEndTime_2 = "", occupyStartTime_1 = "", occupyEndTime_1 = "";
    public string OccupyAuctionStartTimeInWeek = "", OccupyAuctionEndTimeInWeek = "";

    public int GetKey() => ID;
}

public sealed class CityAuctionData : TemplateDict<int, CityAuction>;
