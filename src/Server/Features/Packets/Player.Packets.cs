/*
 * Answers clients that ask for the list of red packets, for a packet's takers, for a share or to
 * leave a packet for their guild, and lets scripted players do their part. Requests look a packet
 * up through World.PacketsFor, so players reach only what is for them, and TakeShare decides on
 * the share. World.Leave calls HearOfPacket for those a packet is for; a scripted player then sets
 * two timers that end in the same TakeShare. The packet's Takers are the shared state from which
 * the shares and money left are worked out.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MessageDefine.RedPacketC2SMsg;
using static Vela.Client.MessageDefine.RedPacketS2CMsg;

namespace Vela.Server;

public partial class Player // red packets
{
    /// <summary>
    /// One row for each packet taken, with its id. TakeShare adds rows and PreparePackets weeds
    /// them, but whether somebody had a share is decided by the packet's Takers, not by this.
    /// </summary>
    const string TakenPackets = DataViewRecordNameDefine.TakeRedPacketRec;
    const int TooYoungForPacket = 616501, TooPoorForPacket = 616502, BadWordsForPacket = 616503;

    /// <summary>Why there is no share: clients know these numbers.</summary>
    private protected enum NoShare { Gone = 0, Empty = 3, HadOne = 4, WrongPhrase = 5 }

    [Schema]
    static void DeclarePackets(ServerSchema schema) => schema.AddRecord(TakenPackets, OUTER_TYPE_STRING);

    /// <summary>After its guild is known: packets that are gone are forgotten.</summary>
    [Entering(1)]
    void PreparePackets()
    {
        // PacketsFor ends expired packets first, so their ids go, as do those of a guild that the
        // player has left.
        var (taken, there) = (Record(TakenPackets), World.PacketsFor(this).Select(static packet => packet.Id).ToHashSet());
        // From the last row to the first: a deleted row moves up those after it, and counting
        // upwards would skip one.
        for (var row = taken.GetRowCount() - 1; row >= 0; row--)
            if (!there.Contains(taken.GetRow(row)!.GetString(0, "")))
                taken.DeleteRow(row);
    }

    [Ready]
    void AwaitPackets()
    {
        // Scripted players don't start the wait. It stops when it finds no player with a client,
        // so the next one to get ready must start it again.
        if (HasClient)
            World.AwaitPackets();
    }

    internal void TellOfPackets(RedPacketS2CMsg what, params Args arguments) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_RED_PACKET_MODULE, [(int)what, .. arguments]);

    /// <summary>There is one to take of.</summary>
    internal virtual void HearOfPacket(Packet packet) { }

    /// <summary>
    /// The count comes first, then six values for each packet: two packets make 13 values.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_RED_PACKET_MODULE, RPCS_REQUST_RED_PACKET_LIST)]
    void OnAskedForPackets(ValueList args) =>
        TellOfPackets(RPSC_REV_RED_PACKET_LIST, World.PacketsFor(this) is var packets ? [packets.Count, .. packets.SelectMany(static packet => packet.Row)] : []);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_RED_PACKET_MODULE, RPCS_REQUST_RED_PACKET_MEM_LIST)]
    void OnAskedForTakers(ValueList args)
    {
        var uid = args.GetString(2, "");
        if (World.PacketsFor(this).Find(packet => packet.Id == uid) is { } packet)
            TellOfPackets(RPSC_REV_RED_PACKET_MEM_LIST, packet.Details);
        else
            TellOfPackets(RPSC_TAKE_RED_PACKET_FAILED, (int)NoShare.Gone, uid);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_RED_PACKET_MODULE, RPCS_TAKE_RED_PACKET)]
    void OnTakePacket(ValueList args)
    {
        var (uid, phrase) = (args.GetString(2, ""), args.GetString(3, ""));
        // Null means that TakeShare has already told of the success. Gone is 0 but not null, so it
        // is still sent as a reason.
        if (TakeShare(World.PacketsFor(this).Find(packet => packet.Id == uid), phrase) is { } reason)
            TellOfPackets(RPSC_TAKE_RED_PACKET_FAILED, (int)reason, uid);
    }

    /// <summary>Answers why there is none.</summary>
    private protected NoShare? TakeShare(Packet? packet, string phrase)
    {
        if (packet is null)
            return NoShare.Gone;
        // Comes before the check for an empty packet, so whoever has a share hears that rather
        // than that nothing is left.
        if (packet.Takers.Exists(taker => taker.Uid == Uid))
            return NoShare.HadOne;
        if (packet.SharesLeft <= 0)
            return NoShare.Empty;
        if (packet.Phrase != phrase)
            return NoShare.WrongPhrase;
        // Must be drawn before the taker is added, as both money and shares left are counted from
        // Takers. With 300 for 4 shares the first is 1 to 150; if it is 150, the next is 1 to 100.
        var share = packet.NextShare(World.Random);
        packet.Takers.Add(new(Uid, Name, share));
        packet.Changed();
        AddMoney(packet.Money, share);
        Record(TakenPackets).AddRow(packet.Id);
        TellOfPackets(RPSC_TAKE_RED_PACKET_SUC, packet.Id, packet.Sender, share);
        if (packet.Phrase.Length > 0)
            SayPhrase(packet);
        return null;
    }

    /// <summary>Everybody hears the words. Those of the game are in the language of each client.</summary>
    private protected virtual void SayPhrase(Packet packet)
    {
        var o = Object;
        if (packet.IsOfGame)
            foreach (var player in World.Players.ToArray())
                player.TellOfPackets(RPSC_SYSTEM_PACKET_KEY, (int)ChatType.World, new WideStr(packet.Phrase), new WideStr(Name), Level, player.Object.Int("Nation"), o.Int("Job"), o.Int("VipLevel"),
                    o.Int("Sex"), new WideStr(o.Text("GuildName")));
        else
            Say(packet.IsOfGuild ? ChatType.Guild : ChatType.World, packet.Phrase);
    }

    /// <summary>For the player's guild, at the price that the rule names.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_RED_PACKET_MODULE, RPCS_SEND_RED_PACKET)]
    void OnSendPacket(ValueList args)
    {
        const int longest = 40;
        var message = args.GetString(2, "");
        if (World.Tables.Get<RedPacketRuleData>().GetTemplate(args.GetInt32(1, 0), allowNull: true) is not { } rule)
            return;
        // Payment is the last condition because AddMoney takes the price as soon as it succeeds; a
        // check after it could refuse somebody who has paid.
        if (Guild is not { } guild)
            Notify(GuildNotice.NoGuild);
        else if (Level < Constant("RedPacketLevelLimit"))
            Notify(TooYoungForPacket, Constant("RedPacketLevelLimit"));
        else if (!IsProper(message, longest) || message.Contains('<'))
            Notify(BadWordsForPacket);
        else if (!AddMoney((MoneyRecordData.CapitalType)rule.CostCapitalType, -rule.CostCapital))
            Notify(TooPoorForPacket);
        else
            LeaveForGuild(guild, rule.CostCapital, rule.PacketNum, message, (MoneyRecordData.CapitalType)rule.CostCapitalType);
    }

    /// <summary>A line in the guild's chat leads there, too.</summary>
    private protected void LeaveForGuild(Guild guild, int total, int shares, string message, MoneyRecordData.CapitalType money)
    {
        // The caller has seen to the money. The uid lets World.End send a player what nobody took.
        World.Leave(guild, Name, total, shares, message, senderUid: Uid, money: money);
        // The link wraps what stands in brackets: "Take [this]" becomes "Take
        // <url=...>[this]</url>".
        Say(ChatType.Guild, World.PacketText("22").Replace("[", $"<url={(int)ChatUrl.UrlType.GuildRedPacket},{guild.Name}>[").Replace("]", "]</url>"));
    }
}

public sealed partial class ScriptedPlayer // is generous now and then
{
    /// <summary>
    /// The order counts: World.AwaitPackets draws 0 to 3 and the command takes a number, and both
    /// are cast to this.
    /// </summary>
    internal enum PacketKind { OfPlayer, OfGuild, OfGame, WithPhrase }

    /// <summary>
    /// The upper bound of the draw is excluded, so a total is 300 to 899.
    /// </summary>
    const int Shares = 4, Least = 300, Most = 900;

    /// <summary>Somebody leaves one for all, or for the player's guild if there is a member who can.</summary>
    internal static void LeavePacket(Player player, PacketKind kind)
    {
        var (world, random) = (player.World, player.World.Random);
        var words = world.PacketText("21").Split(',');
        var (total, wish) = (random.Next(Least, Most), world.PacketText(words[random.Next(words.Length)]));
        // Without a scripted member present, a packet for the guild becomes one for all from any
        // scripted player. If there is none of those either, it comes from the game.
        if (kind == PacketKind.OfGuild && player.Guild is { } guild && guild.Present.OfType<ScriptedPlayer>().FirstOrDefault() is { } member)
            member.LeaveForGuild(guild, total, Shares, wish, MoneyRecordData.CapitalType.CAPITAL_COPPER);
        else if (kind is PacketKind.OfPlayer or PacketKind.OfGuild && world.Players.OfType<ScriptedPlayer>().ToArray() is { Length: > 0 } givers)
            world.Leave(null, givers[random.Next(givers.Length)].Name, total, Shares, wish);
        else
        {
            // Somebody of the village, and what that is known for: {0} is for those who hear of it.
            var (giver, things) = (random.Next(3), random.Next(5, 13));
            // Both share their numbers with the news below, so that they fit together: giver 1 and
            // things 7 make "7,PacketWish1" and "7,PacketPhrase1".
            var (message, phrase) = ($"{things},PacketWish{giver}", $"{things},PacketPhrase{giver}");
            var hasPhrase = kind == PacketKind.WithPhrase;
            // The sender's prefix is what makes IsOfGame true. A packet has either a message or a
            // phrase, and with no uid nothing is given back at its end.
            world.Leave(null, $"{MessageHandler.SYSTEMREDPACKET}_{giver}", total, Shares, hasPhrase ? "" : message, hasPhrase ? phrase : "", news: $"{things},PacketNews{giver}");
        }
    }

    /// <summary>For a while half of it is for others. Then whoever has none yet takes what is left.</summary>
    internal override void HearOfPacket(Packet packet)
    {
        const int soonest = 8, latest = 90, patience = 100;
        var moment = soonest + (latest - soonest) * World.Random.NextDouble();
        World.After(moment, () =>
        {
            // Of 4 shares, scripted players take only while 3 or 4 are left, so 2 stay for others.
            // The giver holds back in this round.
            if (packet.Sender != Name && packet.SharesLeft > packet.Shares / 2)
                TakeShare(packet, packet.Phrase);
        });
        // Needs no check, since TakeShare turns away whoever has a share or comes to an empty
        // packet. Here the giver may take, too.
        World.After(moment + patience, () => TakeShare(packet, packet.Phrase));
    }

    /// <summary>Kinds: 0 of a player, 1 for the guild, 2 of the game, 3 with a phrase.</summary>
    [Command("packet [KIND]")]
    static void LeaveByLine(Player player, int kind = 0) => LeavePacket(player, (PacketKind)kind);
}
