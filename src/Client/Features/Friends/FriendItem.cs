namespace Vela.Client;

/// <summary>Somebody in the list of <see cref="FriendPanel"/>: a tap on the row opens the talk, one on the head a menu.</summary>
public sealed class FriendItem : SubPanelLogic
{
    public FriendRecordItem friendRec { get; private set; } = new();
    public string friendUid => friendRec.id;
    /// <summary>In whose list it stands.</summary>
    public FriendPanel friendPanel { get; set; } = null!;

    public override void OnInit()
    {
        BindButton(Get<Button>(), () => friendPanel.SelectFriendTab(friendUid));
        BindButton(Child<Button>("ButtonHead"), () => friendPanel.ShowFriendButtonList(friendRec));
    }

    /// <param name="args">The player, a <see cref="FriendRecordItem"/>.</param>
    public override void OnOpen(Args? args)
    {
        if (args is not [FriendRecordItem player])
            return;
        friendRec = player;
        ShowInfo();
        ShowMarks();
    }

    public void ShowInfo()
    {
        var (player, isThere) = (friendRec, friendRec.online == 1);
        BindIcon(Child<UIImage>("ImgSex"), UtilTools.GetSexIcon(player.sex));
        var head = Child("ButtonHead").Get<UIImage>()!;
        BindPhoto(head, player.name, player.headIcon, player.job, player.sex);
        head.isEnabled = isThere;
        Write("TextLevel", player.level.ToString());
        Write("TextPlayerName", player.name);
        Write("TextPersonalSet", player.guildname.Length > 0 ? player.guildname : Local("307"));
        Write("TxtName2", Local(isThere ? "168" : "403"));
        Write("Value", (Role?.friendRecord.GetValue(player.id)?.intimacyExp ?? 0).ToString());
    }

    /// <summary>Whether it is chosen, and whether it has something new.</summary>
    public void ShowMarks()
    {
        Show("SubSelectBG", friendPanel.selectUId == friendUid);
        Show("redpoint", showRedPoint);
    }

    public bool showRedPoint => ChatModule.HasNews(friendUid) || ChatModule.recentFriendDic.GetValueOrDefault(friendUid) is { isNew: true }
        || friendPanel.ShowsRecent && Role?.applyFriendList.Contains(friendUid) == true;
}
