namespace Vela.Client;

/// <summary>Tells of a new title and offers to wear it. Opened with the <see cref="TitleRecordItem"/>.</summary>
public sealed class GetTitlePanel : PanelLogic
{
    UICommonBind _names = null!;
    TitlePicture _picture = null!;
    TitleTime _time = null!;
    int _title;

    public override void OnInit()
    {
        base.OnInit();
        _names = Child<UICommonBind>("TitleView");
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
        _names.sceneObject.SetActive(!IsAside);
        if (showParams is [TitleRecordItem { uid: var title }])
            _title = title; // else it comes back with the one that it told of
        if (TitleItemData.GetTpl(_title) is null)
        {
            HideSelf();
            return;
        }
        _names.Get<Text>("TxtTitleName")!.enabled = !_picture.Show(_title);
        _time.Show(ObjectManager.mRole?.GetTitleValidTime(_title) ?? -1);
    }

    protected override void Frame()
    {
        if (_names.sceneObject.activeSelf == IsAside)
            _names.sceneObject.SetActive(!IsAside);
    }

    protected override void OnLeave()
    {
        _time.Stop();
        _picture.Clear();
    }
}
