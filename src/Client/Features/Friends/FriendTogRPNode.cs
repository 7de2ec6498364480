namespace Vela.RedPoint;

/// <summary>Somebody has written to the player or would like to be a friend, and the player hasn't seen it.</summary>
public sealed class FriendTogRPNode : RoleRPNode
{
    /// <summary>A row of the open panel is marked as unread.</summary>
    public bool showChatRedPiont
    {
        get;
        set
        {
            field = value;
            Evaluate();
        }
    }

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.applyFriendDelegate, ChatModule.privateChatCallBack];

    protected override bool IsRed(CRoleObject role)
    {
        var applicants = role.applyFriendList;
        var isSeen = UIManager.GetPanelScript<FriendPanel>() is { isShowing: true } panel && applicants.Contains(panel.selectUId);
        return showChatRedPiont || applicants.Count > 0 && !isSeen || ChatModule.recentFriendDic.Values.Any(static partner => partner.isNew);
    }
}
