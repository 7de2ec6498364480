namespace Vela.RedPoint;

/// <summary>Somebody has written to the player or would like to be a friend, and the player hasn't seen it.</summary>
public sealed class FriendTogRPNode : RedPointNode
{
    CRoleObject? _role;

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

    public override void SetListeners()
    {
        base.SetListeners();
        _role = ObjectManager.mRole;
        _role?.applyFriendDelegate.AppendCalls(OnNews);
        ChatModule.privateChatCallBack.AppendCalls(OnNews);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        _role?.applyFriendDelegate.RemoveCalls(OnNews);
        ChatModule.privateChatCallBack.RemoveCalls(OnNews);
        _role = null;
    }

    void OnNews(Args? args) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        var applicants = _role?.applyFriendList ?? [];
        var isSeen = UIManager.GetPanelScript<FriendPanel>() is { isShowing: true } panel && applicants.Contains(panel.selectUId);
        ShowRed = showChatRedPiont || applicants.Count > 0 && !isSeen || ChatModule.recentFriendDic.Values.Any(static partner => partner.isNew);
    }
}
