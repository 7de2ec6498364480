namespace Vela.Server;

/// <summary>Money in a red envelope, for whoever comes first.</summary>
public sealed class Packet : Kept
{
    /// <summary>The id of the guild that it is for; empty for one that is for all.</summary>
    public string Guild { get; init; } = "";
    /// <summary>A player, or the key of a text for somebody of the game.</summary>
    public string Sender { get; init; } = "";
    /// <summary>The player's id: the name can change, and then belong to others.</summary>
    public string SenderUid { get; init; } = "";
    /// <summary>Words of a player. Those of the game are a value and a text's key, with "," between them.</summary>
    public string Message { get; init; } = "";
    /// <summary>What whoever takes a share says, written like the message.</summary>
    public string Phrase { get; init; } = "";
    public MoneyRecordData.CapitalType Money { get; init; }
    public int Total { get; init; }
    public int Shares { get; init; }
    /// <summary>In seconds.</summary>
    public long End { get; init; }
    public List<PacketShare> Takers { get; init; } = [];

    internal bool IsOfGuild => Guild.Length > 0;
    internal bool IsOfGame => Sender.StartsWith(MessageHandler.SYSTEMREDPACKET);
    internal SendRPType Type => IsOfGuild ? SendRPType.GUILD_RED_PACKET : SendRPType.WORLD_RED_PACKET;
    internal int SharesLeft => Shares - Takers.Count;
    internal int MoneyLeft => Total - Takers.Sum(static taker => taker.Amount);

    /// <summary>At least 1 for everybody, and at most twice what would be fair. The last share is the rest.</summary>
    internal int NextShare(Random random) =>
        SharesLeft == 1 ? MoneyLeft : Math.Min(random.Next(1, 2 * MoneyLeft / SharesLeft + 1), MoneyLeft - (SharesLeft - 1));

    internal Args Row => [Id, (int)Type, new WideStr(Sender), SharesLeft, new WideStr(Message), new WideStr(Phrase)];

    /// <summary>Who has got what; once all is taken, the least and the most, too.</summary>
    internal Args Details
    {
        get
        {
            PacketShare[] extremes = SharesLeft == 0 && Shares > 1 ? [Takers.MinBy(static taker => taker.Amount)!, Takers.MaxBy(static taker => taker.Amount)!] : [];
            return [new WideStr(Sender), Total, new WideStr(Message), new WideStr(Phrase), Shares, Takers.Count, .. List(Takers), .. List(extremes)];
        }
    }

    static Args List(IReadOnlyCollection<PacketShare> takers) => [takers.Count, .. takers.SelectMany(static taker => new object?[] { new WideStr(taker.Name), taker.Amount })];
}

public sealed record PacketShare(string Uid, string Name, int Amount);

public sealed partial class Guild
{
    /// <summary>There is nobody any more to take of them.</summary>
    internal void GiveBackPackets()
    {
        foreach (var packet in World.Rows<Packet>().Where(packet => packet.Guild == Id).ToArray())
            World.End(packet);
    }
}

public sealed partial class World // its red packets
{
    const int MostPackets = 20, SecondsOfPacket = 86400;

    bool _packetsCome;

    /// <summary>What a player may take of, the newest first.</summary>
    internal List<Packet> PacketsFor(Player player)
    {
        foreach (var old in Rows<Packet>().Where(packet => IsOver(packet.End - SecondsOfPacket, SecondsOfPacket)).ToArray())
            End(old);
        return [.. Rows<Packet>().Where(packet => !packet.IsOfGuild || packet.Guild == player.Guild?.Id).Reverse().OrderBy(static packet => packet.IsOfGuild)];
    }

    /// <summary>Everybody whom it is for hears of it. Old ones make room.</summary>
    /// <param name="guild">None for a packet that is for all.</param>
    /// <param name="news">How the game tells of its own, written like the message.</param>
    internal void Leave(Guild? guild, string sender, int total, int shares, string message, string phrase = "", string news = "", string senderUid = "", MoneyRecordData.CapitalType money = MoneyRecordData.CapitalType.CAPITAL_COPPER)
    {
        const int byPlayer = 0, byGame = 1;
        var before = Rows<Packet>().Where(packet => packet.Guild == (guild?.Id ?? "")).ToArray();
        if (before.Length >= MostPackets)
            End(Array.Find(before, static old => old.SharesLeft == 0) ?? before[0]);
        var packet = new Packet
        {
            Guild = guild?.Id ?? "", Sender = sender, SenderUid = senderUid, Message = message, Phrase = phrase, Money = money, Total = total, Shares = shares,
            End = Milliseconds / 1000 + SecondsOfPacket,
        };
        Rows<Packet>().Add(packet);
        foreach (var player in Players.Where(player => guild is null || player.Guild == guild).ToArray())
        {
            if (player.IsOpen(CRoleObject.AFMFunction.AFM_RED_PACKET))
                player.TellOfPackets(RedPacketS2CMsg.RPSC_NEW_RED_PACKET_TIPS, sender, (int)packet.Type, total, packet.IsOfGame ? byGame : byPlayer, new WideStr(news));
            player.HearOfPacket(packet);
        }
    }

    /// <summary>What nobody has taken goes back to the one who gave it.</summary>
    internal void End(Packet packet)
    {
        const string letter = "16501";
        Rows<Packet>().Remove(packet);
        if (packet.SharesLeft == 0 || packet.SenderUid.Length == 0 || PersonById(packet.SenderUid) is not { } giver || giver is ScriptedPlayer)
            return;
        giver.Post("Tib", letter, $"{letter},{giver.Name}", $"{UtilsItem.GetCapitalKey(packet.Money)}:{packet.MoneyLeft}");
    }

    /// <summary>One of the texts that clients have for packets, too.</summary>
    internal string PacketText(string key) => Tables.Get<LocalStringData>().GetTemplate("RedPacket" + key, allowNull: true)?.Name ?? "";

    /// <summary>As long as somebody plays, another packet turns up now and then.</summary>
    internal void AwaitPackets()
    {
        const int soonest = 4 * 60, latest = 12 * 60;
        if (_packetsCome)
            return;
        _packetsCome = true;
        After(Random.Next(soonest, latest), () =>
        {
            _packetsCome = false;
            if (Players.FirstOrDefault(static player => player.HasClient) is not { } player)
                return;
            ScriptedPlayer.LeavePacket(player, (ScriptedPlayer.PacketKind)Random.Next(4));
            AwaitPackets();
        });
    }
}
