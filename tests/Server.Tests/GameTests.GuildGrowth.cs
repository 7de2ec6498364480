/*
 * Checks the give and take between a guild and its members: gifts, salary, houses, skills and the
 * shop. Gather provides the guild Crumpets with Ann, who leads it, and Cay as a member, while Dan
 * stays outside. Tests send guild messages with Ask, let the server work with Run, and compare the
 * notices and the text from Growth. That text holds both sides of a trade, so a payment without
 * its counterpart shows up.
 */
using static Vela.Client.MessageDefine;
using static Vela.Client.MessageDefine.CSGuildMsg;
using static Vela.Client.MessageDefine.SCGuildMsg;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server.Tests;

public partial class GameTests // what members give to their guild, and what it gives to them
{
    const int Draughts = 1, Feathers = 4; // goods of the guild's shop
    const int Breath = 618001;

    /// <summary>
    /// The guild is the same whoever is named, so it works for Dan too. The values are in a fixed
    /// order with a space after each number but the last; comparisons such as "merit 40 " need that
    /// space, or 400 would pass as well.
    /// </summary>
    string Growth(string name)
    {
        var (player, guild) = (Find(name), _server.World.Guilds.Find("Crumpets")!);
        return $"funds {guild.Funds} houses {string.Join(' ', guild.Buildings.Values)} merit {player.Money(CapitalType.CAPITAL_GUILD_DONATE)} bound {player.Money(CapitalType.CAPITAL_BIND_GOLD)} "
            + $"gifts {player.Object.Int("GuildDonateTimes")} things {player.Bag.Items.Sum(static item => item.Int("Amount"))}";
    }

    /// <summary>
    /// Each case must bring exactly the one notice and change nothing. The two counts at the edge
    /// matter most: -1 could pay the buyer, and the price of int.MaxValue pieces doesn't fit into
    /// an int.
    /// </summary>
    [TestCase("Cay", CS_GUILD_DONATE, 618401, 2, Description = "A gift that the bank doesn't take yet")]
    [TestCase("Cay", CS_GUILD_DONATE, 618401, 9, Description = "A gift that isn't there")]
    [TestCase("Dan", CS_GUILD_DONATE, 618001, 1, Description = "A gift of a stranger")]
    [TestCase("Cay", CS_GUILD_TAKE_SALARY, 618405, Description = "A salary for nothing")]
    [TestCase("Cay", CS_GUILD_BUILDING_LEVEL_UP, 618002, 1, Description = "A member raises the house")]
    [TestCase("Cay", CS_GUILD_SKILL_LEVEL_UP, 618408, Breath, Description = "A skill without merit")]
    [TestCase("Cay", CS_GUILD_SKILL_LEVEL_UP, 618407, 612001, Description = "A skill that no college teaches")]
    [TestCase("Cay", CS_GUILD_BUY_ITEM, 618408, Draughts, 1, Description = "Too little merit")]
    [TestCase("Cay", CS_GUILD_BUY_ITEM, 618409, Draughts, -1, Description = "Less than nothing")]
    [TestCase("Cay", CS_GUILD_BUY_ITEM, 618409, Draughts, int.MaxValue, Description = "More than there is")]
    [TestCase("Cay", CS_GUILD_BUY_ITEM, 618409, Feathers, 1, Description = "A good that is still locked")]
    public void GuildsPayNobodyForNothing(string who, CSGuildMsg what, int notice, params object[] arguments)
    {
        var (_, _, cay, dan) = Gather();
        var before = Growth(who);
        var client = who == "Dan" ? dan : cay;
        Ask(client, what, arguments);
        Run();
        Assert.That(Notices(client), Is.EqualTo(new[] { notice }));
        Assert.That(Growth(who), Is.EqualTo(before));
    }

    [Test]
    public void GiftsEndForTheDayAndAreOnlyPaidInTheWeekAfter()
    {
        var (_, _, cay, _) = Gather();
        // Three gifts count and the fourth is refused. Each adds 100 to the funds and 10 merit and
        // costs 5 of the 50 bound gold, which leaves 35.
        for (var gift = 0; gift < 4; gift++)
            Ask(cay, CS_GUILD_DONATE, 1);
        Ask(cay, CS_GUILD_TAKE_SALARY);
        Run();
        Assert.That(Notices(cay), Is.EqualTo(new[] { 618402, 618405 }));
        Assert.That(Growth("Cay"), Does.StartWith("funds 300 houses 1 1 1 1 merit 30 bound 35 gifts 3"));

        cay.Dispose();
        Run();
        // Moves the clock on by a week while Cay is away, so that she comes back to a new day and
        // a new week. Her gifts start at 0 again, and the salary for the past week is due: 10
        // merit, once, though she asks twice.
        _server.World.SecondsAhead += 7 * 86400;
        cay = Play("Cay");
        cay.TakeCustoms();
        Ask(cay, CS_GUILD_TAKE_SALARY);
        Ask(cay, CS_GUILD_TAKE_SALARY);
        Run();
        Assert.That(Heard(cay, SC_GUILD_SALARY_TAKE_SUC), Is.EqualTo(new object[] { 18021, 18011 }));
        Assert.That((cay.Me.Int("GuildTakeSalary"), cay.Me.Int("GuildDonateTimes")), Is.EqualTo((1, 0)));
        Assert.That(Growth("Cay"), Does.Contain("merit 40 "), "it is paid once");
    }

    [Test]
    public void AFullBankTakesWhatFitsAndWhoReadsTheLogSeesIt()
    {
        var (ann, _, cay, _) = Gather();
        _server.World.Console.Run("funds 9950", Find("Ann"));
        Ask(ann, CS_GUILD_LOG, (int)GuildLogType.ALL);
        Run();
        // Takes the first answer out of the way. What is heard later was sent without another
        // request, because Ann has the log open.
        Heard(ann, SC_GUILD_LOG);
        Ask(cay, CS_GUILD_DONATE, 1);
        Ask(cay, CS_GUILD_DONATE, 1);
        // Only 50 of the first 100 fit below 10000 and nothing of the second, yet Cay gets 10
        // merit for each, and the log names the 50 that were really added.
        Run(1.5f);
        Assert.That(Notices(cay), Is.EqualTo(new[] { 618410, 618410 }));
        Assert.That(Growth("Cay"), Does.StartWith("funds 10000 houses 1 1 1 1 merit 20 "));
        Assert.That(Heard(ann, SC_GUILD_LOG)?[^1], Is.EqualTo("Cay,50"));
    }

    [Test]
    public void WhatTheLeaderRaisesOpensMoreToAll()
    {
        var (ann, _, cay, _) = Gather();
        _server.World.Console.Run("money 6 500", Find("Cay"));
        Ask(ann, CS_GUILD_BUILDING_LEVEL_UP, 1); // without funds
        Run();
        _server.World.Console.Run("funds 6000", Find("Ann"));
        // The college (4) is refused at first, goes up once the main house (1) has, and a house 9
        // doesn't exist. With the attempt without funds that makes the five answers 1, 2, 0, 0 and
        // -1. The two raises cost 5000 of the 6000.
        foreach (var house in (int[])[4, 1, 4, 9]) // the college waits for the main house
            Ask(ann, CS_GUILD_BUILDING_LEVEL_UP, house);
        Run();
        Assert.That(ann.TakeCustoms().Where(static told => told is [(int)CallbackDefine.SERVER_CUSTOMMSG_GUILD, (int)SS_GUILD_BUILDING_LEVEL_UP, ..]).Select(static told => told[2]), Is.EqualTo(new object[] { 1, 2, 0, 0, -1 }));
        Assert.That(Heard(cay, SC_GUILD_SKILL_LIST)?[..2], Is.EqualTo(new object[] { Breath, 4 }), "members hear of it");
        // The fifth attempt is one too many and brings the only notice. That the feathers can be
        // bought without another shows that they are no longer locked.
        for (var level = 0; level < 5; level++)
            Ask(cay, CS_GUILD_SKILL_LEVEL_UP, Breath);
        Ask(cay, CS_GUILD_BUY_ITEM, Feathers, 2);
        Run();
        Assert.That(Notices(cay), Is.EqualTo(new[] { 618407 }), "the college teaches four levels");
        Assert.That(Growth("Cay"), Does.StartWith("funds 1000 houses 2 1 1 2 merit 120 "));
    }
}
