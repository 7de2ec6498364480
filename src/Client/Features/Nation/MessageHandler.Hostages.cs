/*
 * Sends the role's three kidnap requests to the server and passes two kinds of answer on to the
 * role. The requests go through SendKidnap as one custom message holding just a sub-message
 * number. Answers arrive in OnResceiveKidnapMsg, which reads the sub-message from the front of the
 * arguments and leaves the rest to the role.
 */
namespace Vela.Client;

public static partial class MessageHandler // hostages
{
    public static void RequestKidnapInfo() => SendKidnap(C2S_Kidnap_SubMsg.C2S_KIDNAP_SUBMSG_REQUEST_PANEL);
    public static void RequestKidnap() => SendKidnap(C2S_Kidnap_SubMsg.C2S_KIDNAP_SUBMSG_REQUEST_ACCEPT);
    public static void RequestKidnapSpeedUp() => SendKidnap(C2S_Kidnap_SubMsg.C2S_KIDNAP_SUBMSG_REQUEST_SPEEDUP);

    static void SendKidnap(C2S_Kidnap_SubMsg what) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_KIDNAP, [(int)what]);

    /// <summary>Whoever arranges it asks first.</summary>
    [Link("Kidnap")]
    static void AskAboutKidnap(int number) => RequestKidnapInfo();

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_KIDNAP)]
    static void OnResceiveKidnapMsg(int id, ValueList args, object? context)
    {
        // Index 0 held the sub-message, so the role starts reading its own values at index 1. If
        // there is no role yet, the news is dropped.
        const int first = 1;
        switch ((S2C_Kidnap_SubMsg)args.GetInt32(0, 0))
        {
            case S2C_Kidnap_SubMsg.S2C_KIDNAP_SUBMSG_SHOW_PANEL: ObjectManager.mRole?.OnKidnapWindowUpdate(args, first); break;
            case S2C_Kidnap_SubMsg.S2C_KIDNAP_SUBMSG_SPEEDUP_CD: ObjectManager.mRole?.OnKidnapSpeedUp(args, first); break;
        }
    }
}
