/*
 * Names the numbers used for chat, mail, marriage and weddings, red packets, friends, sworn
 * friends and masters, and holds two plain data classes, one for a mail and one for a player in a
 * ceremony scene. Most message enums come in pairs, one for requests and one for what the server
 * sends, and each side is numbered by itself. A number therefore means something only together
 * with its enum. The data classes have public fields and no checks, so whoever fills them is
 * responsible for their content.
 */
namespace Vela.Client;

public static partial class MessageDefine
{
    public enum ChatOpenType { openButtonList = 0, forUrl = 1, forCampBattle = 2, forPrivateChat = 3 }
    public enum ChatContentType { Text = 0, Voice = 1 }
    public enum PrivateChatType { Normal = 0, Friend = 1 }

    public enum MailMsg
    {
        MAIL_SUB_MSG_UNREAD_MAIL = 1,
        MAIL_SUB_MSG_RETRIEVE = 2,
        MAIL_SUB_MSG_DELETE = 3,
        MAIL_SUB_MSG_DELETE_ALL = 4,
        MAIL_SUB_MSG_PICK = 5,
        MAIL_SUB_MSG_PICK_ALL = 6,
        MAIL_SUB_MSG_READ = 7,
        MAIL_SUB_MSG_NEW_MAIL = 8,
    }

    /// <summary>
    /// ErrorMail is 3 here and in ReadMailErrorCode, but 2 in GetAttachmentErrorCode, and 2 here
    /// means HasAttachments. Read a result code with the enum of the request it answers.
    /// </summary>
    public enum DelectMailErrorCode { DelectFailed = 0, DelectSucceed = 1, HasAttachments = 2, ErrorMail = 3 }
    public enum GetAttachmentErrorCode { GetFailed = 0, GetSucceed = 1, ErrorMail = 2 }
    /// <summary>
    /// Has no member for 0 or 2, so a default value is neither success nor error. Compare with
    /// ReadSucceed instead of testing for non-zero, since the error is non-zero too.
    /// </summary>
    public enum ReadMailErrorCode { ReadSucceed = 1, ErrorMail = 3 }
    public enum MailReadState { NotRead = 0, HasRead = 1 }
    public enum MailHasAttachment { None = 0, Has = 1 }
    public enum MailRecievedState { NotRecieved = 0, HasRecieved = 1 }

    /// <summary>
    /// Numbered apart from C2S_MARRY_SUBMSG: 2 is appointment information here and an order for an
    /// appointment there. The direction must be known before the number is decoded.
    /// </summary>
    public enum S2C_MARRY_SUBMSG
    {
        S2C_MARRY_SUBMSG_RECEVE_APPLY = 0,
        S2C_MARRY_SUBMSG_ORDER_APPOINT_SUC = 1,
        S2C_MARRY_SUBMSG_APPOINTMENT_INFO = 2,
        S2C_MARRY_SUBMSG_PUBLISH_GUESTER_INFO = 3,
        S2C_MARRY_SUBMSG_ADD_PLAYER_TO_GUESTER = 4,
        S2C_MARRY_SUBMSG_UPDATE_INVITE_NUMS = 5,
        S2C_MARRY_SUBMSG_PUBLISH_INVITATIONS = 6,
        S2C_MARRY_SUBMSG_DELETE_INVITATIONS = 7,
        S2C_MARRY_SUBMSG_ANOTHER_BREAK = 8,
        S2C_MARRY_SUBMSG_BEGINING_WEDDING = 9,
        S2C_MARRY_SUBMSG_MARRY_SUCCESS = 10,
        S2C_MARRY_SUBMSG_RECEIVE_INVATORS = 11,
        S2C_MARRY_SUBMSG_REPLY_APPOINTMENT_INFOS = 12,
    }

    public enum C2S_MARRY_SUBMSG
    {
        C2S_MARRY_SUBMSG_PROPOSE = 0,
        C2S_MARRY_SUBMSG_PROPOSE_REPLY = 1,
        C2S_MARRY_SUBMSG_ORDER_APPOINTMENT = 2,
        C2S_MARRY_SUBMSG_QUERY_APPOINTMENT_STATE = 3,
        C2S_MARRY_SUBMSG_QUERY_GUESTERS_INFO = 4,
        C2S_MARRY_SUBMSG_INVITE_GUESTERS = 5,
        C2S_MARRY_SUBMSG_BUY_GUESTER_NUMBERS = 6,
        C2S_MARRY_SUBMSG_ASK_INVITATION = 7,
        C2S_MARRY_SUBMSG_QUERY_INVITATION_INFO = 8,
        C2S_MARRY_SUBMSG_AGREE_INVITATION = 9,
        C2S_MARRY_SUBMSG_REJECT_INVITATION = 10,
        C2S_MARRY_SUBMSG_ONEKEY_AGREE = 11,
        C2S_MARRY_SUBMSG_ONEKEY_REJECT = 12,
        C2S_MARRY_SUBMSG_BREAK_MARRY = 13,
        C2S_MARRY_SUBMSG_REPOSE_BREAK = 14,
        C2S_MARRY_SUBMSG_JOIN_WEDDING = 15,
        C2S_MARRY_SUBMSG_QUERY_APPOINTMENT_INFOS = 16,
    }

    /// <summary>
    /// Starts at 1, so 0, the default of an unset field, is neither agreement nor refusal.
    /// </summary>
    public enum PROPOSE_REPLY_RESULT { PROPOSE_REPLY_AGREE = 1, PROPOSE_REPLY_REJECT = 2 }

    public enum MARRY_STEP
    {
        MARRY_STEP_NONE = 0,
        MARRY_STEP_WAIT = 1,
        MARRY_STEP_YYHL = 2,
        MARRY_STEP_INVT = 3,
        MARRY_STEP_WEDD = 4,
        MARRY_STEP_MARK = 5,
    }

    public enum RedPacketC2SMsg
    {
        RPCS_SEND_RED_PACKET = 0,
        RPCS_TAKE_RED_PACKET = 1,
        RPCS_REQUST_RED_PACKET_LIST = 2,
        RPCS_REQUST_RED_PACKET_MEM_LIST = 3,
    }

    /// <summary>
    /// Numbers do not mirror RedPacketC2SMsg: the packet list is requested with 2 and arrives as 0,
    /// and its member list is requested with 3 and arrives as 1.
    /// </summary>
    public enum RedPacketS2CMsg
    {
        RPSC_REV_RED_PACKET_LIST = 0,
        RPSC_REV_RED_PACKET_MEM_LIST = 1,
        RPSC_NEW_RED_PACKET_TIPS = 2,
        RPSC_TAKE_RED_PACKET_SUC = 3,
        RPSC_TAKE_RED_PACKET_FAILED = 4,
        RPSC_GUILD_KEY_PACKET_REV = 5,
        /// <summary>
        /// Skips 6, so the value must stay written out; left to the compiler it would become 6.
        /// </summary>
        RPSC_SYSTEM_PACKET_KEY = 7,
    }

    public enum SNS_DATA_Em
    {
        SNS_DATA_REQUEST_FROM_NA = 1,
        SNS_DATA_REQUEST_FORM_RANK_LIST = 2,
        SNS_DATA_REQUEST_FORM_CHAT = 3,
        SNS_DATA_REQUEST_FORM_FRIEND_UPDATE = 4,
        SNS_DATA_REQUEST_FORM_FRIEND_BLACK = 5,
        SNS_DATA_REQUEST_FORM_FRIEND_FIND = 6,
        SNS_DATA_REQUEST_FORM_NATION_OFFICIAL = 7,
        SNS_DATA_REQUEST_FORM_ADD_FRIEND_APPLY = 8,
        SNS_DATA_REQUEST_FORM_RANK_LIST_PLAYER = 9,
        SNS_DATA_REQUEST_FORM_RANK_LIST_PET = 10,
        SNS_DATA_REQUEST_FORM_RANK_LIST_RIDE = 11,
        SNS_DATA_REQUEST_FORM_RANK_LIST_WING = 12,
    }

    public enum CSBlessSubMsg { C2S_BLESSING_SEND_BLESSING = 0, C2S_BLESSING_GET_BLESSING = 1 }

    /// <summary>
    /// The values 4, 11, 15 and 16 have no member, so a range check from first to last also lets
    /// numbers through that have no name. Members from 19 up are repeated in CSSwornMsg.
    /// </summary>
    public enum FriendMsg
    {
        CS_FRIEND_REQUEST_ADD_FRIEND = 1,
        CS_FRIEND_CONFIRM_ADD_FRIEND = 2,
        CS_FRIEND_REQUEST_DELETE_FRIEND = 3,
        CS_FRIEND_ADD_BLACKLIST = 5,
        CS_FRIEND_DELETE_BLACKLIST = 6,
        CS_FRIEND_DELETE_APPLY = 7,
        CS_FRIEND_REFRESH_FRIEND_RMD = 8,
        CS_FRIEND_INFO_UPDATE = 9,
        CS_FRIEND_DELETE_ALL_BLACKLIST = 10,
        CS_FRIEND_DELETE_ENEMY = 12,
        CS_FRIEND_DELETE_ALL_ENEMY = 13,
        CS_FRIEND_ALL_NEARBY = 14,
        CS_FRIEND_SEND_GIFT = 17,
        CS_FRIEND_CONFIRM_ALL_APPLY = 18,
        CS_FRIEND_APPLAY_SWORN = 19,
        CS_FRIEND_APPLAY_SWORN_REPLY = 20,
        CS_FRIEND_SEEK_AID = 21,
        CS_FRIEND_CHANGE_FRIEND_TITILE = 22,
        CS_FRIEND_DEL_SWORN = 23,
        CS_FRIEND_AID = 24,
        CS_FRIEND_INTIMACY_AWARD = 25,
        CS_FRIEND_ADD_FRIEND_BY_ONE_KEY = 26,
        CS_FRIEND_CHANGE_PERSONALITY_SIGN = 27,
    }

    public enum ManagerMsg { SUB_MSG_SPEAKING_OPERATION = 0, SUB_MSG_BLOCK_OPERATION = 1 }

    public enum CSMasterAprtMsg
    {
        CS_MASTERAPRTC_REQUEST_ADD_MASTER = 0,
        CS_MASTERARPTC_REQUEST_DELETE_MASTER = 1,
        CS_MASTERARPTC_CONFIRM_MASTER_APPLY = 2,
        CS_MASTERARPTC_DELETE_MASTER_APPLY = 3,
        CS_MASTERARPTC_REQUEST_REFRESH_RMD = 4,
        CS_MASTERARPTC_INVITED_BECOME_MASTER = 5,
        CS_MASTERARPTC_REQUEST_FIND_MASTER = 6,
    }

    public enum BlessingType { BLESSING_TYPE_LEVEL = 0, BLESSING_TYPE_FIGHT_ABILITY = 1 }
    /// <summary>
    /// The real activities are counted from 0, with "none" kept outside at -1, so MAX_ACTIVITY_NUM
    /// is both their count and the exclusive bound. A further activity would take 1 and push the
    /// maximum to 2.
    /// </summary>
    public enum ActivityCall { AC_NONE_TYPE = -1, AC_GUILD_STATION = 0, MAX_ACTIVITY_NUM = 1 }
    public enum MasterAprtcApplyType { MSATERAPRTC_APPLY_TYPE_BEMASTER = 0, MSATERAPRTC_APPLY_TYPE_BEARPTC = 1 }

    /// <summary>
    /// Repeats the members 19 to 27 of FriendMsg with the same names and numbers. Change both
    /// together, or one name will stand for two different numbers depending on the enum used.
    /// </summary>
    public enum CSSwornMsg
    {
        CS_FRIEND_APPLAY_SWORN = 19,
        CS_FRIEND_APPLAY_SWORN_REPLY = 20,
        CS_FRIEND_SEEK_AID = 21,
        CS_FRIEND_CHANGE_FRIEND_TITILE = 22,
        CS_FRIEND_DEL_SWORN = 23,
        CS_FRIEND_AID = 24,
        CS_FRIEND_INTIMACY_AWARD = 25,
        CS_FRIEND_ADD_FRIEND_BY_ONE_KEY = 26,
        CS_FRIEND_CHANGE_PERSONALITY_SIGN = 27,
    }

    /// <summary>
    /// Starts again at 0 and does not share the numbers of CSSwornMsg: applying to be sworn is 19
    /// there, and the matching member here is 1.
    /// </summary>
    public enum SCSwornMsg
    {
        S2C_SEEK_AID = 0,
        S2C_APPLAY_SWORN = 1,
        S2C_FRIEND_SYSTEM_RECOMMEND = 2,
        S2C_FRIEND_INTIMACY_AWARD = 3,
        S2C_FRIEND_ADD_RECENT_CONTACTERS = 4,
        S2C_FRIEND_RESULT_REPLY = 5,
    }

    public enum FriendRelation { FRIEND_RELATION_NOMAL = 0, FRIEND_RELATION_DOUBLE = 1, FRIEND_RELATION_SWORN = 2 }

    public enum C2S_WeddingParty_SubMsg
    {
        C2S_WEDDING_PARTY_SUBMSG_REQUEST_CEREMONY = 1,
        C2S_WEDDING_PARTY_SUBMSG_RESPONSE_CEREMONY = 2,
        C2S_WEDDING_PARTY_SUBMSG_REQUEST_EAT = 3,
        C2S_WEDDING_PARTY_SUBMSG_REQUEST_FIREWORK = 4,
        C2S_WEDDING_PARTY_SUBMSG_REQUEST_DANCER = 5,
        C2S_WEDDING_PARTY_SUBMSG_REQUEST_PICK_CANDY = 6,
        C2S_WEDDING_PARTY_SUBMSG_REQUEST_LEAVE = 7,
        C2S_WEDDING_PARTY_SUBMSG_REQUEST_REPEAT_CG = 8,
        C2S_WEDDING_PARTY_SUBMSG_REQUEST_HOT_RANKING = 9,
    }

    /// <summary>
    /// Does not line up with C2S_WeddingParty_SubMsg: the ranking is requested with 9 and its data
    /// has 11, while 9 here shows a fire effect.
    /// </summary>
    public enum S2C_WeddingParty_SubMsg
    {
        S2C_WEDDING_PARTY_SUBMSG_PARTY_ROLE = 1,
        S2C_WEDDING_PARTY_SUBMSG_EAT_DATA = 2,
        S2C_WEDDING_PARTY_SUBMSG_EXP_DATA = 3,
        S2C_WEDDING_PARTY_SUBMSG_CEREMONY_STATE = 4,
        S2C_WEDDING_PARTY_SUBMSG_CANDY_STATE = 5,
        S2C_WEDDING_PARTY_SUBMSG_PARTY_HOT = 6,
        S2C_WEDDING_PARTY_SUBMSG_COUNTDOWN = 7,
        S2C_WEDDING_PARTY_SUBMSG_INVITE_CEREMONY = 8,
        S2C_WEDDING_PARTY_SUBMSG_SHOW_FIRE_EFFECT = 9,
        S2C_WEDDING_PARTY_SUBMSG_PLAY_CG = 10,
        S2C_WEDDING_PARTY_SUBMSG_RANKING_DATA = 11,
    }

    /// <summary>
    /// One mail, held as a mutable reference type: everyone who holds the same instance sees a
    /// change such as marking it read. Text fields start as empty strings, so a mail that is only
    /// partly filled can still be shown without null checks on them.
    /// </summary>
    public sealed class MailData
    {
        public string index = "", sender = "";
        public long existTime, sendTime;
        public int type;
        public string title = "", text = "", capital = "", items = "";
        /// <summary>
        /// Held as int, so comparing with MailReadState, MailHasAttachment or MailRecievedState
        /// needs a cast. A new instance has 0 in each, which those enums name as not read, no
        /// attachment and not received.
        /// </summary>
        public int isRead, hasAttachment, isReceived, isSelect;
        /// <summary>
        /// Null until something assigns it, so check it before use; the mail's own data does not
        /// depend on it.
        /// </summary>
        public UICommonBind? mailComBind;
    }

    public sealed class CeremonyCGPlayerParam
    {
        public string name = "";
        /// <summary>
        /// Both are 0 until set, so fill them along with the name before handing the object on.
        /// </summary>
        public int job, sex;
    }
}
