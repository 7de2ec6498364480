namespace Vela.Client;

/// <summary>Tells of a new title and offers to wear it, for a while: the page of titles has it, too. Opened with its number.</summary>
public sealed class GetTitlePanel : PanelLogic
{
    const float SecondsToRead = 10;

    UICommonBind _view = null!;
    TitlePicture _picture = null!;
    TitleTime _time = null!;
    int _title;
    float _secondsSeen;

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
        _view.sceneObject.SetActive(!IsAside);
        if (showParams is [int title])
            (_title, _secondsSeen) = (title, 0); // else it comes back with the one that it told of
        if (TitleItemData.GetTpl(_title) is null)
        {
            HideSelf();
            return;
        }
        _view.Get<Text>("TxtTitleName")!.enabled = !_picture.Show(_title);
        _time.Show(Role?.GetTitleValidTime(_title) ?? -1);
    }

    protected override void Frame()
    {
        if (_view.sceneObject.activeSelf == IsAside)
            _view.sceneObject.SetActive(!IsAside);
        if (!IsAside && (_secondsSeen += Clock.Delta) > SecondsToRead)
            HideSelf();
    }

    protected override void OnLeave()
    {
        _time.Stop();
        _picture.Clear();
    }
}
