/*
 * Lets a king start a day's luck for his camp, which pays copper to its members in several rounds.
 * Begin checks the office and the day, notes the day in the camp's Opened, tells the members, and
 * leaves the rounds to timers that call Find. TellLuck and TellHelp change nothing and answer 1 or
 * 0 for what an official can still do today.
 */
using static Vela.Client.MessageDefine.CSNationOfficialModuleMsg;
using static Vela.Client.MessageDefine.SCNationOfficialMsg;

namespace Vela.Server;

/// <summary>Once a day a king wishes his camp luck: a few times, a minute apart, all who are about find some copper.</summary>
static class CampLuck
{
    /// <summary>Among what officials have opened today.</summary>
    const int Deed = 28003;
    /// <summary>
    /// A member of level 30 finds 120 copper in a round, and 600 in all five.
    /// </summary>
    const int Times = 5, SecondsBetween = 60, CopperForLevel = 4;
    const int Wished = 628022, Found = 628023;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_start_country_fate)]
    static void Begin(Player player, ValueList args)
    {
        if (Offices.SideOfKing(player) is not { } side)
            return;
        if (Offices.IsSpent(player, side, Deed))
        {
            player.Notify(CampNotice.NotNow);
            return;
        }
        // The day is written into a plain dictionary, which can't report it, so Changed has to be
        // called on the state that holds it.
        side.Opened[Deed] = player.World.Today;
        Offices.Of(player.World).Changed();
        // The timers keep the world and the camp, not the king, so the rounds go on for this camp
        // even if he leaves it.
        var (world, camp, king) = (player.World, Camps.CampOf(player), player.Name);
        foreach (var member in MembersOf(world, camp))
        {
            Offices.Tell(member, SC_NATION_OFFICIAL_MODULE_country_fate_start_cast, Times, SecondsBetween * 1000, camp, Offices.King, new WideStr(king));
            member.Notify(Wished, new WideStr(king));
        }
        // Rounds come 2, 62, 122, 182 and 242 seconds after the wish.
        for (var time = 0; time < Times; time++)
            world.After(2 + time * SecondsBetween, () => Find(world, camp));
    }

    /// <summary>
    /// A copy, so that players who come or go don't disturb a loop over it.
    /// </summary>
    static Player[] MembersOf(World world, int camp) => [.. world.Players.Where(player => player.HasClient && Camps.CampOf(player) == camp)];

    static void Find(World world, int camp)
    {
        // Members are looked up anew in each round: latecomers share in the rounds that are left,
        // and whoever has gone misses them.
        foreach (var member in MembersOf(world, camp))
        {
            member.AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, CopperForLevel * member.Level);
            member.Notify(Found, CopperForLevel * member.Level);
        }
    }

    /// <summary>Whether the king can still wish luck today.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_lookup_country_fate_state)]
    static void TellLuck(Player player, ValueList args)
    {
        if (Offices.SideOf(player) is { } side)
            Offices.Tell(player, SC_NATION_OFFICIAL_MODULE_country_fate_info, Offices.IsSpent(player, side, Deed) ? 0 : 1);
    }

    /// <summary>Whether the official can still send help to a flag today.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_lookup_grant_state)]
    static void TellHelp(Player player, ValueList args)
    {
        // Help is noted under the number of the post, so each office has its own; whoever holds
        // none is told 0.
        if (Offices.SideOf(player) is { } side)
            Offices.Tell(player, SC_NATION_OFFICIAL_MODULE_grant_info, Offices.PostOf(player) is > 0 and var post && !Offices.IsSpent(player, side, post) ? 1 : 0);
    }
}
