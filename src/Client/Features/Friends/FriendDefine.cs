/*
 * Holds the limits, file names, keys, tab numbers and data classes that friend lists and private
 * chats share. A RecentFriendInfo stands for one partner and carries the RecentChatInfo lines of
 * that talk.
 */
namespace Vela.Client;

/// <summary>Friends and private chats, and how chats are stored on the device.</summary>
public static class FriendDefine
{
    public const int RecentFriendMax = 40;
    public const int ChatContentRowMax = 50;
    public const int RecentFriendSize = 200;
    public const int ChatContentSize = 500;
    public const int ChatHeaderSize = 3;
    public const int ChatVerCode = 0;

    public const string ChatRootDir = "ChatFileRoot";
    public const string ChatFriendTitle = "Recent";
    public const string ChatOverview = "ChatOverview.json";
    public const string ChatFile = "ChatFile";

    // Keys of a stored line.
    public const string ChatFileUid = "UID";
    public const string ChatFileName = "Name";
    public const string ChatFileNew = "IsNew";
    public const string ChatFileTime = "Time";
    public const string ChatFileContent = "Content";
    public const string ChatFileSend = "IsSend";
    public const string ChatFileSpecialType = "SpecialType";

    public enum FriendTab { Friend, Mail, Sworn, Married, Master }
    public enum MasterTaskTab { Disciple, Together }
    /// <summary>
    /// The numbers serve as indexes: FriendPanel picks the tab's action by them, lists its SubTabs
    /// in this order and builds the text names FriendNobody0 to FriendNobody2. Change the order in
    /// all of these together.
    /// </summary>
    public enum FriendSubTab { Last, Connect, Black }
    public enum PrivateChatMode { Modify, Add, Remove }

    public sealed class RecentFriendInfo
    {
        public string uid = "";
        public bool isNew;
        public long time;
        /// <summary>
        /// The newest line stands last: FriendPanel scrolls to the end and takes the last entry for
        /// the latest.
        /// </summary>
        public List<RecentChatInfo> chatContentList = [];
    }

    public sealed class RecentChatInfo
    {
        /// <summary>Written by the player, not by the friend.</summary>
        public bool bSend;
        public string uid = "";
        public long time;
        public string content = "";
        /// <summary>
        /// A line of type Friend makes its partner an applicant, whom the buttons that answer
        /// everybody will find.
        /// </summary>
        public MessageDefine.PrivateChatType specialType;
        public PrivateChatMode mode;
    }

    /// <summary>A page of chat expressions.</summary>
    public sealed class ExpressionInfo
    {
        public string id = "";
        public float width, height, spaceX, spaceY;
        public int row;
        public List<string> expressionList = [];
    }
}
