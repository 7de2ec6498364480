namespace Vela.Client;

public static partial class ChatModule // those who want to be friends
{
    /// <summary>The role is new in each scene: whose question still stands in the stored chats waits for its answer.</summary>
    internal static void FindApplicants(CRoleObject role)
    {
        if (curChatUid != role.mstrUid)
            return; // they are another role's, and its own ones are read soon
        foreach (var (uid, partner) in recentFriendDic)
            if (!role.applyFriendList.Contains(uid) && partner.chatContentList.Exists(static line => line.specialType == MessageDefine.PrivateChatType.Friend))
                role.AddApplyFriend(uid);
    }
}
