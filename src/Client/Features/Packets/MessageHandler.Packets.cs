/*
 * Sends the player's red packet requests and turns the server's answers into data for the role,
 * the panel and the chat. Requests pass through SendPacketRequest, which puts the operation code
 * first; answers arrive in OnMsgRedPacket, which branches on the code in that same place. Lists
 * and details are unpacked by position and handed to the current role, which passes them on to the
 * panel if it is shown. News of a packet becomes a broadcast whose tap leads through
 * OnClickRedPacketBtn to the panel, or to a new request for the list.
 */
using static Vela.Client.MessageDefine.RedPacketC2SMsg;
using static Vela.Client.MessageDefine.RedPacketS2CMsg;

namespace Vela.Client;

public static partial class MessageHandler // red packets
{
    /// <summary>
    /// RedPacketWords.IsOfGame looks for this anywhere in a giver's name, so it also matches the
    /// three longer keys below. NewsOfPacket compares those three exactly.
    /// </summary>
    public const string SYSTEMREDPACKET = "system_red_packet";
    public const string SYSTEMREDPACKET0 = "system_red_packet_0";
    public const string SYSTEMREDPACKET1 = "system_red_packet_1";
    public const string SYSTEMREDPACKET2 = "system_red_packet_2";

    const int PacketSound = 28;

    /// <param name="type">The row of <see cref="RedPacketRuleData"/>.</param>
    /// <param name="passwordStr">Words for those who take a share.</param>
    public static bool OnLogicSendRedPacket(int type, string passwordStr) => SendPacketRequest(RPCS_SEND_RED_PACKET, type, WideStr.Make(passwordStr));

    /// <param name="passwordStr">The packet's own phrase; empty when it has none.</param>
    public static bool OnLogicTakeRedPacket(SendRPType type, string uid, string passwordStr)
    {
        // Without a role or a guild, a guild packet is refused here and nothing is sent. The false
        // result matters: the card stores it in isC2Sing, so the panel doesn't wait for an answer.
        if (type != SendRPType.GUILD_RED_PACKET || ObjectManager.mRole?.IsJionGuild() == true)
            return SendPacketRequest(RPCS_TAKE_RED_PACKET, (int)type, uid, WideStr.Make(passwordStr));
        SystemText.ShowNoneSystemText(GetString("20", StringType.RedPacket), 2);
        return false;
    }

    /// <summary>
    /// Leaves the role's wish to open the panel as it is; RequestRedPacket sets that first and then
    /// calls this.
    /// </summary>
    public static bool OnLogicRequstRedPacketList() => SendPacketRequest(RPCS_REQUST_RED_PACKET_LIST);

    /// <summary>Asks who has got what of a packet.</summary>
    public static bool OnLogicRequstRedPacketInfo(SendRPType type, string uid, string passwordStr) =>
        SendPacketRequest(RPCS_REQUST_RED_PACKET_MEM_LIST, (int)type, uid, WideStr.Make(passwordStr));

    static bool SendPacketRequest(RedPacketC2SMsg what, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_RED_PACKET_MODULE, [(int)what, .. arguments]);

    /// <summary>The player has tapped the news of a packet.</summary>
    /// <param name="index">A <see cref="SendRPType"/>.</param>
    public static void OnClickRedPacketBtn(int index)
    {
        // A shown panel switches tabs with the packets it has. Otherwise the index is kept in the
        // role, and the panel opens only when the list arrives.
        if (CRoleObject.ShownPackets() is { } panel)
            panel.OpenTab((SendRPType)index);
        else
            ObjectManager.mRole?.RequestRedPacket(true, index);
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_RED_PACKET_MODULE)]
    static void OnMsgRedPacket(int id, ValueList args, object? context)
    {
        // Without a role, lists, details and results of taking are dropped, while TellOfNewPacket
        // can still broadcast.
        var role = ObjectManager.mRole;
        switch ((RedPacketS2CMsg)args.GetInt32(0, -1))
        {
            case RPSC_REV_RED_PACKET_LIST:
                role?.UpdateRedPacketItems(ReadPackets(args));
                break;
            case RPSC_REV_RED_PACKET_MEM_LIST:
                role?.OpenRedPacket(ReadPacketDetails(args));
                break;
            case RPSC_NEW_RED_PACKET_TIPS:
                TellOfNewPacket(args);
                break;
            case RPSC_TAKE_RED_PACKET_SUC:
                // The uid is argument 1 here but argument 2 in the failure answer, where the
                // reason comes first.
                role?.OpenRedPacketSuccess(args.GetString(1, ""), args.GetInt32(3, 0), args.GetString(2, ""));
                break;
            case RPSC_TAKE_RED_PACKET_FAILED:
                role?.OpenRedPacketFailed(args.GetString(2, ""), args.GetInt32(1, 0));
                break;
            case RPSC_SYSTEM_PACKET_KEY:
                HearPhrase(args);
                break;
        }
    }

    /// <summary>
    /// Argument 1 is the number of packets, and six values for each follow from argument 2. A kind
    /// without packets gets no key, so readers must allow for a missing list.
    /// </summary>
    static Dictionary<SendRPType, List<RedPacketInfo>> ReadPackets(ValueList args)
    {
        const int first = 2, perPacket = 6;
        var packets = new Dictionary<SendRPType, List<RedPacketInfo>>();
        var left = args.GetInt32(1, 0);
        // The announced number is limited by what really came: with 3 announced but 14 arguments,
        // packets are read at 2 and 8, and the loop stops at 14 because 20 exceeds the count.
        for (var at = first; left-- > 0 && at + perPacket <= args.GetCount(); at += perPacket)
        {
            var packet = new RedPacketInfo
            {
                uid = args.GetString(at, ""), type = (SendRPType)args.GetInt32(at + 1, 0), playerName = ChatModule.CleanMarkup(args.GetWideStr(at + 2, "")), residualCount = args.GetInt32(at + 3, 0),
                messageStr = args.GetWideStr(at + 4, ""), passwordStr = args.GetWideStr(at + 5, ""),
            };
            if (!packets.TryGetValue(packet.type, out var list))
                packets[packet.type] = list = [];
            list.Add(packet);
        }
        return packets;
    }

    /// <summary>
    /// Six fixed values are followed by two lists of shares, one right after the other. With two
    /// takers, their number is at 7, their pairs at 8 to 11, and the number of best shares at 12.
    /// </summary>
    static SubRPRankPanel.RPOpenParam ReadPacketDetails(ValueList args)
    {
        const int takers = 7;
        var details = new SubRPRankPanel.RPOpenParam
        {
            playerName = ChatModule.CleanMarkup(args.GetWideStr(1, "")), value = args.GetInt32(2, 0), messageStr = args.GetWideStr(3, ""),
            passwordStr = args.GetWideStr(4, ""), maxNum = args.GetInt32(5, 0), curNum = args.GetInt32(6, 0),
        };
        var best = ReadShares(args, takers, details.listDetailInfos);
        ReadShares(args, best, details.listBestInfos);
        return details;
    }

    /// <summary>A number and so many shares. Answers what comes next.</summary>
    static int ReadShares(ValueList args, int at, List<SubRPRankPanel.RPDetailInfo> shares)
    {
        // Stepping past the number first means that an empty list still answers the next position,
        // where the second list starts.
        var left = args.GetInt32(at++, 0);
        for (; left-- > 0 && at + 2 <= args.GetCount(); at += 2)
            shares.Add(new() { playerName = ChatModule.CleanMarkup(args.GetWideStr(at, "")), value = args.GetInt32(at + 1, 0) });
        return at;
    }

    static void TellOfNewPacket(ValueList args)
    {
        if (!UIManager.HasPanel<SystemText>())
            return;
        var (giver, type, amount) = (ChatModule.CleanMarkup(args.GetString(1, "")), args.GetInt32(2, 0), args.GetInt32(3, 0));
        var line = NewsOfPacket(giver, amount, isByGame: args.GetInt32(4, 0) == 1, args.GetWideStr(5, ""));
        if (line is not null)
            SystemText.ShowSingleBroadcast(line, () => OnClickRedPacketBtn(type));
        // The limit itself counts as reached, and an effect id of 0 or less shows no effect.
        if (amount >= GameConfigManager.GetIntVal("RedPacketEffectLimit") && GameConfigManager.GetIntVal("RedPacketEffectID") is > 0 and var effect)
            SystemText.ShowEffectOnBroadcast(effect);
        if (line is null)
            return;
        ObjectManager.mRole?.mPlayerMainPanel.Alive()?.SetRedPacketTip(true);
        SoundControl.PlayUIAudio(PacketSound);
        // A shown panel holds an older list, so it is asked for anew; a closed one gets its list
        // when it is opened.
        if (CRoleObject.ShownPackets() is not null)
            OnLogicRequstRedPacketList();
    }

    /// <summary>Nothing when the words of the game make no sense.</summary>
    static string? NewsOfPacket(string giver, int amount, bool isByGame, string words)
    {
        // The words must split into exactly two parts: "5,key" gives the value 5 for the text
        // "key", while "a,b,c" gives null, and then TellOfNewPacket shows no line, sign or sound.
        // Only packets marked as the game's also pass the amount to the text.
        if (isByGame ? giver is SYSTEMREDPACKET0 or SYSTEMREDPACKET1 or SYSTEMREDPACKET2 : RedPacketWords.IsOfGame(giver))
            return RedPacketWords.Pair(words) is var (value, key) ? GetString(key, StringType.Null, isByGame ? [value, amount] : [value]) : null;
        return isByGame ? GetString("14", StringType.RedPacket, [GetStringOrText(giver), amount]) : GetString("15", StringType.RedPacket, [giver, amount]);
    }

    /// <summary>Somebody has said the phrase of a packet. Those of the other camp don't hear it.</summary>
    static void HearPhrase(ValueList args)
    {
        if (ObjectManager.mRole is not { } role || args.GetInt32(5, 0) != role.Nation)
            return;
        // The last part of the text is the key and those before it are its values, at most two:
        // "a,b,key" fills "key" with a and b. Four or more parts give an empty text.
        ChatModule.AddSpeechInfos(new()
        {
            type = (ChatType)args.GetInt32(1, 0), name = ChatModule.CleanMarkup(args.GetWideStr(3, "")), Level = args.GetInt32(4, 0), Job = args.GetInt32(6, 0), vip = args.GetInt32(7, 0),
            Sex = args.GetInt32(8, 0), guildName = ChatModule.CleanMarkup(args.GetWideStr(9, "")), bPMP = true,
            text = args.GetWideStr(2, "").Split(',') switch
            {
                [var key] => GetString(key, StringType.Null),
                [var value, var key] => GetString(key, StringType.Null, [value]),
                [var value, var other, var key] => GetString(key, StringType.Null, [value, other]),
                _ => "",
            },
        });
    }
}
