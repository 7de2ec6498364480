/*
 * Turns marriage actions into custom messages to the server, and hands the server's marriage
 * messages to the player's role. On the way out, the public methods pass a sub-message and its
 * arguments to SendMarriage, which sends them under one header and returns what
 * GameCommand.SendCustom says. On the way in, OnMsgMarry reads the sub-message from the front of
 * the list and calls the matching method of ObjectManager.mRole. No state is kept here, so a
 * caller that wants an answer has to listen to the role's events before it asks.
 */
using static Vela.Client.MessageDefine.C2S_MARRY_SUBMSG;
using static Vela.Client.MessageDefine.S2C_MARRY_SUBMSG;

namespace Vela.Client;

public static partial class MessageHandler // proposals, hours, invitations, parting
{
    /// <summary>
    /// The sub-message goes first as an int, then the arguments in the order given, so their order
    /// in each caller is part of the protocol. OnLogicApplyMarry("Ann", 2) sends the propose
    /// number, the wide text "Ann" and 2.
    /// </summary>
    static bool SendMarriage(C2S_MARRY_SUBMSG message, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_MARRY, [(int)message, .. arguments]);

    /// <param name="type">A row of <see cref="MarryBrideData"/>.</param>
    public static bool OnLogicApplyMarry(string name, int type) => SendMarriage(C2S_MARRY_SUBMSG_PROPOSE, WideStr.Make(name), type);
    /// <param name="result">A <see cref="PROPOSE_REPLY_RESULT"/>.</param>
    public static bool OnLogicReplyMarry(string name, int result) => SendMarriage(C2S_MARRY_SUBMSG_PROPOSE_REPLY, WideStr.Make(name), result);
    /// <summary>
    /// The id is that of a MarryAppointmentData row; ReservationPanel parses it from the chosen
    /// ReservationParam.
    /// </summary>
    public static bool OnLogicOrderMarry(int id) => SendMarriage(C2S_MARRY_SUBMSG_ORDER_APPOINTMENT, id);
    public static bool OnLogicSearchMarriageInfo() => SendMarriage(C2S_MARRY_SUBMSG_QUERY_APPOINTMENT_STATE);
    public static bool OnRequestAppointmentInfos() => SendMarriage(C2S_MARRY_SUBMSG_QUERY_APPOINTMENT_INFOS);
    public static bool OnLogicMarriedGuestInfo() => SendMarriage(C2S_MARRY_SUBMSG_QUERY_GUESTERS_INFO);
    public static bool OnLogicInviteMarriedGuest(string name) => SendMarriage(C2S_MARRY_SUBMSG_INVITE_GUESTERS, WideStr.Make(name));
    public static bool OnLogicBuyInviteNum() => SendMarriage(C2S_MARRY_SUBMSG_BUY_GUESTER_NUMBERS);
    /// <summary>
    /// Both names travel as wide texts, name1 before name2; swapping them changes the message
    /// without any error here.
    /// </summary>
    public static bool OnLogicAskMarriedInviation(string name1, string name2) => SendMarriage(C2S_MARRY_SUBMSG_ASK_INVITATION, WideStr.Make(name1), WideStr.Make(name2));
    public static bool OnLogicQueryMarriedInviation() => SendMarriage(C2S_MARRY_SUBMSG_QUERY_INVITATION_INFO);
    public static bool OnLogicAgreeMarriedInviation(string name) => SendMarriage(C2S_MARRY_SUBMSG_AGREE_INVITATION, WideStr.Make(name));
    public static bool OnLogicRejectMarriedInviation(string name) => SendMarriage(C2S_MARRY_SUBMSG_REJECT_INVITATION, WideStr.Make(name));
    public static bool OnLogicAgreeAllMarriedInviation() => SendMarriage(C2S_MARRY_SUBMSG_ONEKEY_AGREE);
    public static bool OnLogicRejectAllMarriedInviation() => SendMarriage(C2S_MARRY_SUBMSG_ONEKEY_REJECT);
    /// <param name="type">0 asks the other one, 1 does without.</param>
    public static bool OnLogicDivorce(int type) => SendMarriage(C2S_MARRY_SUBMSG_BREAK_MARRY, type);
    /// <param name="result">1 agrees, 0 refuses.</param>
    public static bool OnLogicReplyDivorce(int result) => SendMarriage(C2S_MARRY_SUBMSG_REPOSE_BREAK, result);
    public static bool OnJoinWeddingParty() => SendMarriage(C2S_MARRY_SUBMSG_JOIN_WEDDING);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_MARRY)]
    static void OnMsgMarry(int id, ValueList args, object? context)
    {
        // Index 0 holds the sub-message, so the role's methods begin to read at index 1.
        const int first = 1;
        // Without a role the message is dropped, not kept for later.
        if (ObjectManager.mRole is not { } role)
            return;
        // There is no default case: a sub-message that isn't listed is passed over in silence.
        switch ((S2C_MARRY_SUBMSG)args.GetInt32(0, -1))
        {
            // Each case hands over the whole list and the place to start, so the role's method
            // knows the layout of its own message. A new sub-message needs a case here and a
            // method there.
            case S2C_MARRY_SUBMSG_RECEVE_APPLY: role.OnMsgReceiveMarry(args, first); break;
            case S2C_MARRY_SUBMSG_ORDER_APPOINT_SUC: role.OnAppointmentSuccessed(args, first); break;
            case S2C_MARRY_SUBMSG_APPOINTMENT_INFO: role.OnGetAppointmentInfo(args, first); break;
            case S2C_MARRY_SUBMSG_PUBLISH_GUESTER_INFO: role.OnGuestInfoChanged(args, first); break;
            case S2C_MARRY_SUBMSG_ADD_PLAYER_TO_GUESTER: role.OnAddGuest(args, first); break;
            case S2C_MARRY_SUBMSG_UPDATE_INVITE_NUMS: role.OnAddGuestTime(args, first); break;
            case S2C_MARRY_SUBMSG_PUBLISH_INVITATIONS: role.OnGetGuestList(args, first); break;
            case S2C_MARRY_SUBMSG_DELETE_INVITATIONS: role.OnGuestListChanged(args, first); break;
            case S2C_MARRY_SUBMSG_ANOTHER_BREAK: role.OnMsgBreakMarry(args, first); break;
            case S2C_MARRY_SUBMSG_BEGINING_WEDDING: role.OnStartWedding(args, first); break;
            case S2C_MARRY_SUBMSG_MARRY_SUCCESS: role.OnMarryNotice(args, first); break;
            case S2C_MARRY_SUBMSG_RECEIVE_INVATORS: role.OnGuestAsk(args, first); break;
            case S2C_MARRY_SUBMSG_REPLY_APPOINTMENT_INFOS: role.OnGetAppointmentInfos(args, first); break;
        }
    }
}
