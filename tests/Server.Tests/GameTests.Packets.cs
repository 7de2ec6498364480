/*
 * Sends red packets from a guild's member and from the console and checks who gets a share, how
 * the sum is divided and where the rest goes. The tests ask through Packets, which returns the
 * answers to one request, and through Take, which makes one number of an answer. Amounts are above
 * 0 and refusals below, so a test can compare either with a plain int.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // red packets
{
    /// <summary>
    /// Empties the queue first, so that old messages are not mistaken for answers. The callback's
    /// id is cut off, which leaves the RedPacketS2CMsg at index 0.
    /// </summary>
    Args[] Packets(TestClient client, RedPacketC2SMsg what, params Args arguments)
    {
        client.TakeCustoms();
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_RED_PACKET_MODULE, [(int)what, .. arguments]);
        Run();
        return [.. client.TakeCustoms().Where(static custom => custom[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_RED_PACKET_MODULE).Select(static custom => custom[1..])];
    }

    /// <summary>How much came of it; below 0 the reason why nothing did, less one.</summary>
    int Take(TestClient client, object? uid, string phrase = "") => Packets(client, RedPacketC2SMsg.RPCS_TAKE_RED_PACKET, 1, uid, new WideStr(phrase)).First() switch
    {
        [(int)RedPacketS2CMsg.RPSC_TAKE_RED_PACKET_SUC, _, _, int amount] => amount,
        [(int)RedPacketS2CMsg.RPSC_TAKE_RED_PACKET_FAILED, int reason, _] => -reason - 1,
        _ => 0,
    };

    [Test]
    public void APacketIsSharedOutAmongTheGuildToTheLastCopper()
    {
        // Refusals as Take returns them, -reason - 1: reason 0 becomes -1, 3 becomes -4 and 4
        // becomes -5. Without the 1, reason 0 would look like an amount of nothing.
        const int gone = -1, empty = -4, hadOne = -5, cost = 500, shares = 8;
        var members = Enumerable.Range(0, shares + 1).Select(i => Play($"Member{i}")).ToArray();
        var ann = members[0];
        void Console(int member, string line) => _server.World.Console.Run(line, _server.World.Players.Single(player => player.Name == $"Member{member}"));
        void Send() => Packets(ann, RedPacketC2SMsg.RPCS_SEND_RED_PACKET, 1, new WideStr("Supper!"));
        var before = Copper(ann);
        Send();
        Assert.That(Copper(ann), Is.EqualTo(before), "without a guild");
        Console(0, "guild Slow Lanterns");
        Send();
        Assert.That(Copper(ann), Is.EqualTo(before), "too young");
        Console(0, "level 8");
        before = Copper(ann);
        Send();
        Assert.That(Copper(ann), Is.EqualTo(before - cost));

        var list = Packets(ann, RedPacketC2SMsg.RPCS_REQUST_RED_PACKET_LIST).Single();
        Assert.That((list[1], list[3], list[4], list[5], list[6]), Is.EqualTo((1, 1, "Member0", shares, "Supper!")));
        var uid = list[2];
        Assert.That(Take(members[1], uid), Is.EqualTo(gone), "it is for others");
        for (var i = 1; i <= shares; i++)
            Console(i, "guild Slow Lanterns");
        var first = Take(ann, uid);
        Assert.That(Take(ann, uid), Is.EqualTo(hadOne));
        StopServer();
        StartServer();
        // The earlier clients belonged to the server that was stopped, so all nine have to play
        // anew.
        members = [.. Enumerable.Range(0, shares + 1).Select(i => Play($"Member{i}"))];
        Assert.That(Take(members[0], uid), Is.EqualTo(hadOne), "the guild remembers");
        // Members 1 to 7 take theirs here, and the first share makes eight. ToArray is needed:
        // Select is lazy, and a second pass over it would ask for the shares again and get
        // refusals.
        var amounts = members[1..shares].Select(member => Take(member, uid)).Append(first).ToArray();
        Assert.That(amounts, Has.All.GreaterThan(0));
        Assert.That(amounts.Sum(), Is.EqualTo(cost));
        Assert.That(Take(members[shares], uid), Is.EqualTo(empty));
        // Reads only the last five values. An answer of another shape gives (0, 0), which cannot
        // match, as the amounts are above 0.
        Assert.That(Packets(members[0], RedPacketC2SMsg.RPCS_REQUST_RED_PACKET_MEM_LIST, 1, uid, new WideStr("")).Single() is [.., 2, _, int least, _, int most] ? (least, most) : default,
            Is.EqualTo((amounts.Min(), amounts.Max())));
    }

    /// <summary>The guild is no more, and the giver has another name.</summary>
    [Test]
    public void WhatNobodyHasTakenComesBack()
    {
        const string guild = "Slow Lanterns";
        var (ann, bob) = (Play("Ann"), Play("Bob"));
        // The keys are the names of this moment, so "Ann" still finds her when she is called Anna.
        var players = _server.World.Players.Where(static player => player.HasClient).ToDictionary(static player => player.Name);
        foreach (var player in players.Values)
        {
            _server.World.Console.Run("guild " + guild, player);
            _server.World.Console.Run("level 8", player);
        }
        Packets(ann, RedPacketC2SMsg.RPCS_SEND_RED_PACKET, 1, new WideStr("Supper!"));
        var share = Take(bob, Packets(bob, RedPacketC2SMsg.RPCS_REQUST_RED_PACKET_LIST).Single()[2]);
        players["Ann"].Object.SetWide("Name", "Anna");
        _server.World.Guilds.Find(guild)!.End();
        // If Bob drew 60 of the 500, a mail with 440 has to come.
        Assert.That(players["Ann"].Mails[0].Capitals, Is.EqualTo($"CapitalCopper:{500 - share}"));
    }

    [Test]
    public void APhraseHasToBeSaidAsItIs()
    {
        const int wrongPhrase = -6;
        var (ann, bob) = (Play("Ann"), Play("Bob"));
        _server.World.Console.Run("packet 3");
        Run();
        var list = Packets(ann, RedPacketC2SMsg.RPCS_REQUST_RED_PACKET_LIST).Single();
        // The wrong phrase must not use up her turn, since the right one, at index 7 of the list,
        // still has to bring her a share.
        Assert.That(Take(ann, list[2], "Good evening."), Is.EqualTo(wrongPhrase));
        bob.TakeCustoms();
        Assert.That(Take(ann, list[2], (string)list[7]!), Is.GreaterThan(0));
        // These messages have not gone through Packets, so the callback's id is still at index 0
        // and the taker's name at 4.
        Assert.That(bob.TakeCustoms().Any(custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_RED_PACKET_MODULE, (int)RedPacketS2CMsg.RPSC_SYSTEM_PACKET_KEY, _, _, "Ann", ..]), "everybody hears it");
    }
}
