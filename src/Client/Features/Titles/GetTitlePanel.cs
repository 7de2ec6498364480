namespace Vela.Client;

/// <summary>Tells of a new title and offers to wear it, for a while: the page of titles has it, too. Opened with its number.</summary>
public sealed class GetTitlePanel : PanelLogic
{
    const string CloseTimer = "GetTitleClose";
    const float SecondsToRead = 10;

    UICommonBind _view = null!;
    TitlePicture _picture = null!;
    TitleTime _time = null!;
    int _title;

    public override void OnInit()
    {
        base.OnInit();
        _view = Child<UICommonBind>("TitleView");
        _picture = new(_view.Get<Text>("TxtTitleName")!.transform);
        _time = new("GetTitleTimeDown", _view.Get<Text>("TxtTitleTime")!);
        BindButton(_view.Get<Button>("ButtonClose"), HideSelf);
        BindButton(_view.Get<Button>("ButtonEquip"), () =>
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
        if (showParams is [int title]) // else it comes back with the one that it told of
        {
            _title = title;
            TimerManager.AddDelayTimer(CloseTimer, SecondsToRead, _ => HideSelf());
        }
        if (TitleItemData.GetTpl(_title) is null)
        {
            HideSelf();
            return;
        }
        _view.Get<Text>("TxtTitleName")!.enabled = !_picture.Show(_title);
        _time.Show(Role?.GetTitleValidTime(_title) ?? -1);
    }

    protected override void OnStepAside() => TimerManager.Rest(CloseTimer, IsAside);

    protected override void OnLeave()
    {
        TimerManager.Destroy(CloseTimer);
        _time.Stop();
        _picture.Clear();
    }
}
