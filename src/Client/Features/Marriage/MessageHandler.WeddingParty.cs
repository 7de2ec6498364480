/*
 * Sends what a player wants to do at a wedding, and passes the server's news of the party on to
 * the role. Requests go through SendToParty under a header of their own; OnRequestEat looks at the
 * role first and may send nothing. OnMsgWeddingParty unpacks each message with a ValueReader,
 * which moves on with every read, so the order of the reads is the layout of the message. The role
 * gets finished values and needs no knowledge of that layout.
 */
using static Vela.Client.MessageDefine.C2S_WeddingParty_SubMsg;
using static Vela.Client.MessageDefine.S2C_WeddingParty_SubMsg;

namespace Vela.Client;

public static partial class MessageHandler // at a wedding
{
    const int NothingLeftToEat = 17686;

    static bool SendToParty(C2S_WeddingParty_SubMsg message, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_WEDDING_PARTY, [(int)message, .. arguments]);

    public static bool OnRequestCeremony() => SendToParty(C2S_WEDDING_PARTY_SUBMSG_REQUEST_CEREMONY);
    /// <param name="result">1 agrees, 0 refuses.</param>
    public static bool OnResponseCeremony(int result) => SendToParty(C2S_WEDDING_PARTY_SUBMSG_RESPONSE_CEREMONY, result);
    /// <param name="type">A <see cref="WeddingPartyFireworkType"/>.</param>
    public static bool OnRequestFirework(int type) => SendToParty(C2S_WEDDING_PARTY_SUBMSG_REQUEST_FIREWORK, type);
    public static bool OnRequestPickCandy(ObjectID basket) => SendToParty(C2S_WEDDING_PARTY_SUBMSG_REQUEST_PICK_CANDY, basket);
    public static bool OnRequestLeaveWedding() => SendToParty(C2S_WEDDING_PARTY_SUBMSG_REQUEST_LEAVE);
    public static bool OnRequestReplayWeddingCG() => SendToParty(C2S_WEDDING_PARTY_SUBMSG_REQUEST_REPEAT_CG);
    public static bool OnRequestHotRankInfo() => SendToParty(C2S_WEDDING_PARTY_SUBMSG_REQUEST_HOT_RANKING);

    /// <summary>False for somebody who has eaten all that there was.</summary>
    public static bool OnRequestEat()
    {
        // Comparing with true makes a missing role count as one that may not eat: the text is
        // shown and nothing is sent.
        if (ObjectManager.mRole?.MayEat == true)
            return SendToParty(C2S_WEDDING_PARTY_SUBMSG_REQUEST_EAT);
        SystemText.ShowNoneSystemText(NothingLeftToEat, null);
        return false;
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_WEDDING_PARTY)]
    static void OnMsgWeddingParty(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        var rows = new ValueReader(args);
        // This read takes the sub-message, so the reads in the cases begin with the second value.
        switch ((S2C_WeddingParty_SubMsg)rows.Int())
        {
            case S2C_WEDDING_PARTY_SUBMSG_PARTY_ROLE: role.OnPartyRoleChanged(rows.Int()); break;
            case S2C_WEDDING_PARTY_SUBMSG_EAT_DATA: // taken, allowed
                // The message has the eaten count before the allowed one, but the role's method
                // takes them the other way round. The local keeps them apart: 2, 5 becomes
                // OnEatTimesChanged(5, 2).
                var eaten = rows.Int();
                role.OnEatTimesChanged(rows.Int(), eaten);
                break;
            case S2C_WEDDING_PARTY_SUBMSG_EXP_DATA: role.OnPartyExpChanged(rows.Long()); break;
            case S2C_WEDDING_PARTY_SUBMSG_CEREMONY_STATE: role.OnCeremonyStateChanged(rows.Int()); break;
            case S2C_WEDDING_PARTY_SUBMSG_CANDY_STATE: role.OnCandyStateChanged(rows.Int()); break;
            case S2C_WEDDING_PARTY_SUBMSG_PARTY_HOT: // current, goal
                // The same turn as for eating: 30, 100 becomes OnPartyHotChanged(100, 30).
                var heat = rows.Int();
                role.OnPartyHotChanged(rows.Int(), heat);
                break;
            case S2C_WEDDING_PARTY_SUBMSG_COUNTDOWN: role.OnPartyCDChanged(rows.Int()); break;
            case S2C_WEDDING_PARTY_SUBMSG_INVITE_CEREMONY: role.OnInviteCeremony(rows.WideText()); break;
            case S2C_WEDDING_PARTY_SUBMSG_SHOW_FIRE_EFFECT: role.OnPlayFirework(rows.Int()); break;
            case S2C_WEDDING_PARTY_SUBMSG_PLAY_CG:
                // Arguments are evaluated from left to right, and initializers in the order
                // written, so the text is read before the rows, and name, job and sex within a
                // row. Reordering them would read the wrong values.
                role.OnPlayCeremony(rows.Text(), rows.Rows(static row => new CeremonyCGPlayerParam { name = row.WideText(), job = row.Int(), sex = row.Int() }));
                break;
            case S2C_WEDDING_PARTY_SUBMSG_RANKING_DATA:
                // Six reads make one row; leaving one out would shift all that follow.
                role.GetHotRankInfo(rows.Rows(static row => new HotRankInfo { rank = row.Int(), name = row.WideText(), hot = row.Int(), job = row.Int(), sex = row.Int(), level = row.Int() }));
                break;
        }
    }
}
