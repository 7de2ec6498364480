/*
 * Sends the client's mail requests and hands the server's answers to the role. Requests and
 * answers both carry a MailMsg number as their first value, and OnMsgMail switches on it. Getting
 * the list takes two trips: the unread request is answered with a number, OnLogicGetMail sends
 * that number back in a RETRIEVE, and the answer to this one reaches OnGetMailList.
 */
namespace Vela.Client;

public static partial class MessageHandler // mail
{
    static void SendMail(MailMsg message, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SYSTEM_MAIL, [(int)message, .. arguments]);

    public static void OnLogicGetMailData() => SendMail(MailMsg.MAIL_SUB_MSG_UNREAD_MAIL);
    /// <summary>Has the list sent that the server has announced.</summary>
    public static void OnLogicGetMail(int arg) => SendMail(MailMsg.MAIL_SUB_MSG_RETRIEVE, 1, arg);
    public static void OnLogicDelectMail(string index) => SendMail(MailMsg.MAIL_SUB_MSG_DELETE, index);
    public static void OnLogicDelectAllMail() => SendMail(MailMsg.MAIL_SUB_MSG_DELETE_ALL);
    /// <summary>Takes what came with a mail.</summary>
    public static void OnLogicPickMail(string index) => SendMail(MailMsg.MAIL_SUB_MSG_PICK, index);
    public static void OnLogicPickAllMail() => SendMail(MailMsg.MAIL_SUB_MSG_PICK_ALL);
    public static void OnLogicReadMailData(string index) => SendMail(MailMsg.MAIL_SUB_MSG_READ, index);

    /// <summary>
    /// Without a role the answers meant for it are dropped, while the two cases that only send a
    /// further request still run.
    /// </summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SYSTEM_MAIL)]
    static void OnMsgMail(int nid, ValueList args, object? text)
    {
        var role = ObjectManager.mRole;
        switch ((MailMsg)args.GetInt32(0, 0))
        {
            case MailMsg.MAIL_SUB_MSG_UNREAD_MAIL: OnLogicGetMail(args.GetInt32(2, 0)); break;
            case MailMsg.MAIL_SUB_MSG_RETRIEVE: role?.OnGetMailList(1, args, 2); break;
            case MailMsg.MAIL_SUB_MSG_DELETE: role?.OnDeleteMail(1, args, 3); break;
            case MailMsg.MAIL_SUB_MSG_DELETE_ALL: role?.OnDeleteAllMails(1, args, 4); break;
            case MailMsg.MAIL_SUB_MSG_PICK: role?.OnGetAttachments(1, args); break;
            case MailMsg.MAIL_SUB_MSG_PICK_ALL: role?.OnGetAllAttachments(1, args); break;
            case MailMsg.MAIL_SUB_MSG_READ: role?.OnReadMail(1, args); break;
            // This notice is not used to fill the list; it starts the same two trips over.
            case MailMsg.MAIL_SUB_MSG_NEW_MAIL: OnLogicGetMailData(); break;
        }
    }
}
