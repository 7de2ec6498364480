namespace Vela.Client;

/// <summary>Somebody in the list of <see cref="FriendPanel"/>: a tap on the row opens the talk, one on the head a menu.</summary>
public sealed class FriendItem : SubPanelLogic
{
    UICommonBind _names = null!;

    public FriendRecordItem friendRec { get; private set; } = new();
    public string friendUid => friendRec.id;
    /// <summary>In whose list it stands.</summary>
    public FriendPanel friendPanel { get; set; } = null!;

    public override void OnInit()
    {
        _names = Get<UICommonBind>()!;
        BindButton(Get<Button>(), () => friendPanel.SelectFriendTab(friendUid));
        BindButton(_names.Get<Button>("ButtonHead"), () => friendPanel.ShowFriendButtonList(friendRec));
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
        BindIcon(_names.Get<UIImage>("ImgSex"), UtilTools.GetSexIcon(player.sex));
        var head = _names.Get<SceneObject>("ButtonHead")!.Get<UIImage>()!;
        BindPhoto(head, player.name, player.headIcon, player.job, player.sex);
        head.isEnabled = isThere;
        _names.Get<Text>("TextLevel")!.text = player.level.ToString();
        _names.Get<Text>("TextPlayerName")!.text = player.name;
        _names.Get<Text>("TextPersonalSet")!.text = player.guildname.Length > 0 ? player.guildname : Local("307");
        _names.Get<Text>("TxtName2")!.text = Local(isThere ? "168" : "403");
        _names.Get<Text>("Value")!.text = (ObjectManager.mRole?.friendRecord.GetValue(player.id)?.intimacyExp ?? 0).ToString();
    }

    /// <summary>Whether it is chosen, and whether it has something new.</summary>
    public void ShowMarks()
    {
        _names.Get<SceneObject>("SubSelectBG")!.SetActive(friendPanel.selectUId == friendUid);
        _names.Get<SceneObject>("redpoint")!.SetActive(showRedPoint);
    }

    public bool showRedPoint => ChatModule.HasNews(friendUid) || ChatModule.recentFriendDic.GetValueOrDefault(friendUid) is { isNew: true }
        || friendPanel.ShowsRecent && ObjectManager.mRole?.applyFriendList.Contains(friendUid) == true;
}
