/*
 * Carries what the client and the server tell each other about being in jail: gambling there,
 * leaving, the reason for being put in, visiting, and paying off crime. Requests are plain number
 * lists whose first number tells the kind, sent under different headers for jail, prisoners and
 * crime. Answers on the jail header reach OnResceiveJailMsg, which feeds GamblePanel or queues a
 * notice with a message box.
 */
namespace Vela.Client;

public static partial class MessageHandler // the jail
{
    const string AnyText = "573";

    /// <param name="selectType">1 for big, 0 for little.</param>
    public static void BeginGamble(int selectType) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_JAIL, [(int)JailC2SMsg.JAIL_C2S_BEGIN_GAMBLE, 0, selectType]);
    public static void ConfirmLeaveJail() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_JAIL, [(int)JailC2SMsg.JAIL_C2S_CONFIRM_LEAVE_JAIL]);

    /// <summary>Somebody at the door lets visitors in.</summary>
    [Link("VisitJail")]
    static void VisitJail(int number) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PRISONER, [3]);

    /// <summary>Buys off so much of a bad name.</summary>
    public static void BuyOffCrime(int amount) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PK_MODEL, [(int)PKC2SMsg.PK_C2S_COST_MONEY_CLEAN_CRIME, amount]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_JAIL)]
    static void OnResceiveJailMsg(int id, ValueList args, object? context)
    {
        switch ((JailS2CMsg)args.GetInt32(0, 0))
        {
            case JailS2CMsg.JAIL_S2C_GAMBLE_RESULT:
                // The order differs from that of the message: its second value goes first, then
                // its first, then its third.
                GamblePanel.Tell(args.GetInt32(2, 0), args.GetInt32(1, 0), args.GetInt32(3, 0));
                break;
            case JailS2CMsg.JAIL_S2C_LEAVE_JAIL:
                UIManager.HidePanel(nameof(GamblePanel));
                // The server's number is divided by 1000 as a whole number, so 30000 gives 30 and
                // 1500 gives 1; the box takes what is left of it as its limit. ConfirmLeaveJail is
                // given for the OK, for the end of the limit and as the miss of the notice, so the
                // server is told in each of these cases.
                Notices.Ask(NoticeKind.Asked, args.GetInt32(1, 0) / 1000, static left => SystemPrompt.ShowMsgBox("JailTitle", Local("JailPanel_Exit"), PromptType.Style.OK, static _ => ConfirmLeaveJail(), sureText: "",
                    limitTimeToSure: left, limitTimeCallBack: ConfirmLeaveJail), miss: ConfirmLeaveJail);
                break;
            case JailS2CMsg.JAIL_S2C_START_BE_JAIL:
                var reason = args.GetInt32(1, 0);
                // Texts are numbered from 1 while reasons count from 0: reason 0 reads
                // "JailReason01". A reason outside the known range shows the box with an empty
                // text rather than asking for a key that has no reason.
                Notices.Ask(NoticeKind.Asked, () => SystemPrompt.ShowMsgBox("JailTitle", reason is >= 0 and <= (int)JailReason.JR_OFFER_REWARD_JAIL ? Local($"JailReason0{reason + 1}") : "", sureText: AnyText), name: "JailReason");
                UIManager.CreatePanel<JailPunishPanel>(); // below the box
                break;
        }
    }
}
