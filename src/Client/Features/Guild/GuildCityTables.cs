namespace Vela.Client;

/// <summary>A city that guilds fight for.</summary>
public sealed class PlunderCityTpl : ITemplate<int>
{
    public int ID;
    /// <summary>How many guilds fight for it.</summary>
    public int NeedGuildNum;
    /// <summary>The lowest first bid.</summary>
    public int MinPrice;
    /// <summary>What the guild that holds it gets for its funds, and what its members get.</summary>
    public int GuildCapital, RewardID;
    public int SceneID;
    /// <summary>Its place on the map of the cities.</summary>
    public int Index;

    public int GetKey() => ID;
}

public sealed class PlunderCityData : TemplateDict<int, PlunderCityTpl>
{
    public static PlunderCityTpl? GetTpl(int city) => TemplateManager.GetTemplateData<PlunderCityData>()?.GetTemplate(city, allowNull: true);
}

/// <summary>What both guilds get after the fight for a city.</summary>
public sealed class PlunderResultRewardTpl : ITemplate<string>
{
    /// <summary>The city and a <see cref="MessageDefine.BaseBattleResult"/>: "3_1".</summary>
    public string ID = "";
    public int RewardID;

    public string GetKey() => ID;
}

public sealed class PlunderResultRewardData : TemplateDict<string, PlunderResultRewardTpl>
{
    public static PlunderResultRewardTpl? GetTpl(string key) => TemplateManager.GetTemplateData<PlunderResultRewardData>()?.GetTemplate(key, allowNull: true);

    /// <summary>Those of all cities for one result.</summary>
    public static List<PlunderResultRewardTpl> GetTpls(string result) =>
        [.. (TemplateManager.GetTemplateData<PlunderResultRewardData>()?.GetData() ?? []).Where(row => row.ID.Split('_') is [_, var key] && key == result)];
}

/// <summary>What somebody gets for a place among those who fought for a city.</summary>
public sealed class PlunderPersonalRewardTpl : ITemplate<int>
{
    public int ID;
    /// <summary>The city and the result, as in <see cref="PlunderResultRewardTpl"/>.</summary>
    [TemplateStrPool] public string sKey = "";
    /// <summary>The best and the last place; -1 for all behind the first.</summary>
    public int RankingLower, RankingUpper;
    public int RewardID;

    public int GetKey() => ID;
}

public sealed class PlunderPersonalRewardData : TemplateDict<int, PlunderPersonalRewardTpl>
{
    public static PlunderPersonalRewardTpl? GetTpl(int id) => TemplateManager.GetTemplateData<PlunderPersonalRewardData>()?.GetTemplate(id, allowNull: true);

    public static List<PlunderPersonalRewardTpl> GetRewards(int city, int result)
    {
        var key = $"{city}_{result}";
        return [.. (TemplateManager.GetTemplateData<PlunderPersonalRewardData>()?.GetData() ?? []).Where(row => row.sKey == key)];
    }
}

// The server has the rules of the auction. These rows are for data that carries them along.

/// <summary>The rules of the auction and of the battle after it.</summary>
public sealed class GuildPlunder : ITemplate<int>
{
    public int ID;
    public string AuctionOpenWeekDays = "", PlunderOpenWeekDays = "";
    public int AuctionCountWeek, PlunderHistoryCount;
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

/// <summary>A region on the map of the cities: its signs, what it costs, and where it lies.</summary>
public sealed class PlunderRegionBound : ITemplate<int>
{
    public int ID;
    public string worldId = "", Name = "";
    public int Nation, IsChief;
    public string spriteNormal = "", spriteGray = "", SpritePress = "";
    public int FixPrice;
    public float posX, posY;

    public int GetKey() => ID;
}

public sealed class PlunderRegionBoundData : TemplateDict<int, PlunderRegionBound>;
