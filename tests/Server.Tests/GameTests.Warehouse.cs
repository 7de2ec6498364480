/*
 * Tests the shared warehouse of a guild, where members give gear for points and take gear for
 * points. ShareAWarehouse puts Ann and Ben into one guild with three coats each, AskWarehouse
 * sends a request, and Heard picks the answer out after a Run. The tests then compare those
 * answers with the guild, the bags and the points on the server. Heard empties the client's
 * messages, so one Run can be asked about one kind of answer only.
 */
using static Vela.Client.MessageDefine;
using static Vela.Client.MessageDefine.CSGuildMsg;
using static Vela.Client.MessageDefine.SCGuildMsg;

namespace Vela.Server.Tests;

public partial class GameTests // the warehouse of a guild
{
    const string Coat = "12010001", Oars = "Nine Oars";

    /// <summary>Two members, each with a plain coat, one that could go, and one that is bound.</summary>
    (TestClient Ann, TestClient Ben) ShareAWarehouse()
    {
        var clients = new[] { "Ann", "Ben" }.Select(name =>
        {
            var client = Play(name);
            client.Requester.OnReady();
            Run(.5f);
            // The ending of a coat gives its colour and then its stars: 20 is colour 2 without a
            // star, 32 is colour 3 with two. Only the latter may be given away, and the tests find
            // their coats by these colours.
            foreach (var line in (string[])["level 9", $"guild {Oars}", $"give {Coat}-20", $"give {Coat}-32", $"bound {Coat}"])
                _server.World.Console.Run(line, Find(name));
            Run(.5f);
            client.TakeCustoms();
            return client;
        }).ToArray();
        return (clients[0], clients[1]);
    }

    static void AskWarehouse(TestClient client, CSGuildMsg what, params Args more) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_GUILD, [(int)what, .. more]);

    /// <summary>What a client heard of one kind last, without what names it.</summary>
    static object?[]? Heard(TestClient client, SCGuildMsg what) =>
        client.TakeCustoms().LastOrDefault(told => told is [(int)CallbackDefine.SERVER_CUSTOMMSG_GUILD, int kind, ..] && kind == (int)what)?.Skip(2).ToArray();

    /// <summary>
    /// First throws when no such coat is in the bag, so ask for it before it has been given away.
    /// </summary>
    string CoatOf(string name, int color) => Find(name).Bag.Items.First(item => item.Text("Config") == Coat && item.Int("ColorLevel") == color).Text("UniqueID");

    [Test]
    public void WhatOneGivesAnotherTakesAsItWas()
    {
        var (ann, ben) = ShareAWarehouse();
        var piece = Find("Ann").Bag.Items.First(static item => item.Int("ColorLevel") == 3);
        // A value that no fresh coat would have by chance. It must show up in the answer to the
        // gift and again on the piece that Ben takes, after a restart in between.
        piece.Set("ModifyAddPackage", "77");
        var uid = piece.Text("UniqueID");
        AskWarehouse(ann, CS_GUILD_DONATE_EQUIP, uid);
        Run(.5f);
        Assert.That(Heard(ann, SC_GUILD_REPERTORY_DONATE_RESULT), Is.EqualTo(new object[] { 15, 1, uid, Coat, """{"props":{"Star":2,"ColorLevel":3,"ModifyAddPackage":"77"}}""" }));

        AskWarehouse(ben, CS_GUILD_REDEEM_EQUIP, uid, 1);
        Run(.5f);
        Assert.That(Heard(ben, SC_GUILD_REPERTORY_REDEEM_RESULT), Is.EqualTo(new object[] { 0, 0, "" }), "he has no points");
        StopServer();
        StartServer();
        ben = Play("Ben");
        ben.Requester.OnReady();
        Run(.5f);
        // Ann's gift was worth 15 points and taking it costs the same, so of these 20 Ben keeps
        // the 5 that the answer below names.
        _server.World.Console.Run("warepoints 20", Find("Ben"));
        AskWarehouse(ben, CS_GUILD_REDEEM_EQUIP, uid, 1);
        // The same request twice before the server runs: the second finds the piece gone and must
        // neither cost points again nor make a second coat, which Single below would catch.
        AskWarehouse(ben, CS_GUILD_REDEEM_EQUIP, uid, 1);
        Run(.5f);
        Assert.That(Heard(ben, SC_GUILD_REPERTORY_REDEEM_RESULT), Is.EqualTo(new object[] { 5, 0, uid }), "it is there once");
        var taken = Find("Ben").Bag.Items.Single(item => item.Text("UniqueID") == uid);
        Assert.That((taken.Int("Star"), taken.Int("ColorLevel"), taken.Text("ModifyAddPackage")), Is.EqualTo((2, 3, "77")));
        // The gift was logged before the restart and the taking after it, so this also shows that
        // the log is kept.
        Assert.That(_server.World.Guilds.Find(Oars)!.WarehouseLog.TakeLast(2).Select(static line => (line.Who, line.What)),
            Is.EqualTo(new[] { ("Ann", GuildWareOperate.GUILD_ITEM_ALTER_DONATE), ("Ben", GuildWareOperate.GUILD_ITEM_ALTER_REDEEM) }));
    }

    [Test]
    public void AnOldGuildsNameBringsNoneOfItsGear()
    {
        var ann = PlayGrown("Ann", 100);
        _server.World.Guilds.Find(Oars)!.End();
        Ask(ann, CS_GUILD_CREATE, new WideStr(Oars), 2, new WideStr("Ours now."));
        // Both requests are handled in the one Run below, the founding first, so the query already
        // meets the new guild.
        AskWarehouse(ann, CS_GUILD_QUERY_REPERTORY_ITEM);
        Run(.5f);
        Assert.That(Find("Ann").Guild!.Warehouse, Is.Empty);
    }

    [Test]
    public void TheWarehouseRefusesAndNothingChanges()
    {
        const int unfit = 618301, tooDear = 618303, gone = 618304, noRight = 618002;
        var (ann, ben) = ShareAWarehouse();
        var guild = _server.World.Guilds.Find(Oars)!;
        AskWarehouse(ben, CS_GUILD_DONATE_EQUIP, CoatOf("Ben", 3));
        Run(.5f);
        // The assignment inside the tuple gives Ann 30 points and hands the same 30 to points.
        // Ben's gift has to be finished by now, or the count of the warehouse would be off by one
        // later.
        var (before, things, points) = (guild.Warehouse.Count, Find("Ann").Bag.Items.Count(), Find("Ann").Membership!.WarehousePoints = 30);
        ann.TakeCustoms();
        AskWarehouse(ann, CS_GUILD_DONATE_EQUIP, CoatOf("Ann", 2)); // no star
        AskWarehouse(ann, CS_GUILD_DONATE_EQUIP, Find("Ann").Bag.Items.First(static item => item.Int("BindStatus") == 1).Text("UniqueID"));
        AskWarehouse(ann, CS_GUILD_DONATE_EQUIP, CoatOf("Ben", 2)); // not hers
        AskWarehouse(ann, CS_GUILD_REDEEM_EQUIP, "200021", 0);
        AskWarehouse(ann, CS_GUILD_REDEEM_EQUIP, "200021", -5);
        // Taken as amounts, 0 would cost nothing, -5 would pay points out, and the largest int
        // could overflow when multiplied by a price and look cheap. All three are answered as too
        // dear.
        AskWarehouse(ann, CS_GUILD_REDEEM_EQUIP, "200021", int.MaxValue);
        AskWarehouse(ann, CS_GUILD_REDEEM_EQUIP, "200005", 1); // not on offer
        AskWarehouse(ann, CS_GUILD_DELETE_EQUIP, guild.Warehouse[0].Uid);
        Run(1);
        // Eight requests, eight notices in the order of asking, so a request that is passed over
        // in silence fails here as well.
        Assert.That(Notices(ann), Is.EqualTo(new[] { unfit, unfit, unfit, tooDear, tooDear, tooDear, gone, noRight }));
        Assert.That((guild.Warehouse.Count, Find("Ann").Bag.Items.Count(), Find("Ann").Membership!.WarehousePoints), Is.EqualTo((before, things, points)));

        Find("Ann").Membership!.Position = GuildPosition.VICE_MASTER;
        ben.TakeCustoms();
        var uid = guild.Warehouse[^1].Uid;
        // The same piece named twice and one that does not exist: the answer counts 1, and the
        // warehouse shrinks by one.
        AskWarehouse(ann, CS_GUILD_DELETE_EQUIP, uid, uid, "nothing");
        Run(.5f);
        Assert.That(Heard(ben, SC_GUILD_REPERTORY_DEL_ITEMS), Is.EqualTo(new object[] { 1, uid }), "all members hear of it");
        Assert.That(guild.Warehouse, Has.Count.EqualTo(before - 1));
    }
}
