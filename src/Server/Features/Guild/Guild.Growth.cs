namespace Vela.Server;

public sealed partial class GuildMember // what it gives
{
    /// <summary>The week in which it last gave something, what it earned by that, and what in the week before.</summary>
    public int GaveIn { get; set; }
    public int Given { get; set; }
    public int GivenBefore { get; set; }

    /// <summary>What its gifts of a week have earned.</summary>
    internal int GivenInWeek(int week) => week == GaveIn ? Given : week == GaveIn - 1 ? GivenBefore : 0;

    internal void CountGift(int merit, int week)
    {
        (GivenBefore, Given) = (GivenInWeek(week - 1), GivenInWeek(week) + merit);
        GaveIn = week;
    }
}

public sealed partial class Guild // what it has room for
{
    /// <summary>Gifts above that are lost.</summary>
    public long MostFunds
    {
        get
        {
            var bank = BuildingLevel(GuildBuildingType.BUILD_BUILDING_TYPE_BANK);
            var more = World.Tables.Get<GuildNumUpperLimitData>().GetData()
                .FirstOrDefault(row => row.GuildBuildingLevel == bank && row.GuildBuildType == (int)GuildBuildingType.BUILD_BUILDING_TYPE_BANK)?.UpperLimit;
            return All.Constant("BaseGuildCaptial") + (more ?? 0);
        }
    }

    /// <summary>What follows from a building's new level.</summary>
    internal void Raise(GuildBuildingType type)
    {
        Buildings[type] = BuildingLevel(type) + 1;
        Changed();
        foreach (var player in Present.ToArray())
            if (type == GuildBuildingType.BUILD_BUILDING_TYPE_MAIN_HOUSE)
                player.Object.Set("GuildLevel", Level);
            else if (type == GuildBuildingType.BUILD_BUILDING_TYPE_COLLEGE)
                player.TellGuildSkills();
        TellInfo();
    }
}
