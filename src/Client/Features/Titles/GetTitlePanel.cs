namespace Vela.Client;

/// <summary>
/// Tells of a new title and offers to wear it. Opened with the <see cref="TitleRecordItem"/>; a newer one takes its place. It goes by
/// itself, as the player may be in the middle of a fight.
/// </summary>
public sealed class GetTitlePanel : PanelLogic
{
    const string CloseTimer = "GetTitleClose";
    const float SecondsToRead = 15;

    UICommonBind _names = null!;
    TitlePicture _picture = null!;
    TitleTime _time = null!;
    int _title;

    public override void OnInit()
    {
        base.OnInit();
        _names = uiComBind!.Get<UICommonBind>("TitleView")!;
        _picture = new(_names.Get<Text>("TxtTitleName")!.transform);
        _time = new("GetTitleTimeDown", _names.Get<Text>("TxtTitleTime")!);
        BindButton(_names.Get<Button>("ButtonClose"), HideSelf);
        BindButton(_names.Get<Button>("ButtonEquip"), () =>
        {
            MessageHandler.EquipTitle(_title);
            HideSelf();
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        TimerManager.AddTimerRepeat(CloseTimer, SecondsToRead, _ =>
        {
            if (!UIManager.IsMainPanelCovered && !TakePhotoPanel.bTakePhoto) // nobody has read it behind a page
                HideSelf();
        });
        if (showParams is not [TitleRecordItem { uid: var title }] || TitleItemData.GetTpl(title) is null)
            return;
        _title = title;
        _names.Get<Text>("TxtTitleName")!.enabled = !_picture.Show(title);
        _time.Show(ObjectManager.mRole?.GetTitleValidTime(title) ?? -1);
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(CloseTimer);
        _time.Stop();
        _picture.Clear();
    }
}
