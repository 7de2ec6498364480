/*
 * Passes what a client asks about marriage on to the world's Weddings, which does the work. Each
 * method is bound by its attribute to one sub-message of CLIENT_CUSTOMMSG_MARRY and reads its
 * values from position 1 on; the second argument of a read is the fallback, "" for a name and 0
 * for a number. Values go on as they came, so rules belong in Weddings: scripted players call its
 * methods directly, and a check added here would not hold for them.
 */
using static Vela.Client.CustomHeader;
using static Vela.Client.MessageDefine.C2S_MARRY_SUBMSG;

namespace Vela.Server;

/// <summary>What clients ask about marriage.</summary>
static class MarriageRequests
{
    /// <summary>
    /// The name is that of the one who is asked, the number a row of MarryBrideData. A missing
    /// number gives 0, while the simplest wedding is row 1.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_PROPOSE)]
    static void Propose(Player player, ValueList args) => player.World.Weddings.Propose(player, args.GetWideStr(1, ""), args.GetInt32(2, 0));

    /// <summary>
    /// The name is that of the one who asked. Any number but PROPOSE_REPLY_AGREE counts as a no.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_PROPOSE_REPLY)]
    static void AnswerProposal(Player player, ValueList args) => player.World.Weddings.Answer(player, args.GetWideStr(1, ""), args.GetInt32(2, 0) == (int)PROPOSE_REPLY_RESULT.PROPOSE_REPLY_AGREE);

    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_ORDER_APPOINTMENT)]
    static void ReserveHour(Player player, ValueList args) => player.World.Weddings.Reserve(player, args.GetInt32(1, 0));

    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_QUERY_APPOINTMENT_STATE)]
    static void AskForHours(Player player, ValueList args) => player.World.Weddings.TellHours(player);

    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_QUERY_APPOINTMENT_INFOS)]
    static void AskWhoMarries(Player player, ValueList args) => player.World.Weddings.TellHolders(player);

    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_QUERY_GUESTERS_INFO)]
    static void AskForGuests(Player player, ValueList args) => player.World.Weddings.TellGuests(player);

    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_INVITE_GUESTERS)]
    static void Invite(Player player, ValueList args) => player.World.Weddings.Invite(player, args.GetWideStr(1, ""));

    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_BUY_GUESTER_NUMBERS)]
    static void BuyInvitations(Player player, ValueList args) => player.World.Weddings.BuyInvitations(player);

    /// <summary>
    /// The names are those of the couple, Marriage.One before Marriage.Other, in the order that
    /// EntertainOthers uses too.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_ASK_INVITATION)]
    static void AskToCome(Player player, ValueList args) => player.World.Weddings.AskToCome(player, args.GetWideStr(1, ""), args.GetWideStr(2, ""));

    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_QUERY_INVITATION_INFO)]
    static void AskForAskers(Player player, ValueList args) => player.World.Weddings.TellAskers(player);

    /// <summary>
    /// Yes and no come as two sub-messages but end in the same AnswerAsker, told apart only by
    /// agrees.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_AGREE_INVITATION)]
    static void LetIn(Player player, ValueList args) => player.World.Weddings.AnswerAsker(player, args.GetWideStr(1, ""), agrees: true);

    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_REJECT_INVITATION)]
    static void KeepOut(Player player, ValueList args) => player.World.Weddings.AnswerAsker(player, args.GetWideStr(1, ""), agrees: false);

    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_ONEKEY_AGREE)]
    static void LetAllIn(Player player, ValueList args) => player.World.Weddings.AnswerAll(player, agrees: true);

    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_ONEKEY_REJECT)]
    static void KeepAllOut(Player player, ValueList args) => player.World.Weddings.AnswerAll(player, agrees: false);

    /// <summary>
    /// With 0 the other one is asked and replies through AnswerParting; any other number goes to
    /// PartAlone. A missing number falls back to 0, and so to asking.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_BREAK_MARRY)]
    static void Part(Player player, ValueList args)
    {
        const int agreed = 0;
        if (args.GetInt32(1, 0) == agreed)
            player.World.Weddings.AskToPart(player);
        else
            player.World.Weddings.PartAlone(player);
    }

    /// <summary>
    /// Here 1 is the yes, whereas Part takes 0 for agreement. A 0, a 2 or a missing number is a no.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_REPOSE_BREAK)]
    static void AnswerParting(Player player, ValueList args) => player.World.Weddings.AnswerParting(player, agrees: args.GetInt32(1, 0) == 1);

    [Request(CLIENT_CUSTOMMSG_MARRY, C2S_MARRY_SUBMSG_JOIN_WEDDING)]
    static void JoinWedding(Player player, ValueList args) => player.World.Weddings.Join(player);
}
