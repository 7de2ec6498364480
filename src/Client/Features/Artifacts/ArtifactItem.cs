namespace Vela.Client;

/// <summary>An artifact in the list of <see cref="ArtifactPanel"/>. It opens with its number, and whether it is chosen at once.</summary>
public sealed class ArtifactItem : SubPanelLogic
{
    const string Locked = "461", LevelText = "31";

    UICommonBind uiBind = null!;

    internal ArtifactPanel artifactPanel { private get; set; } = null!;
    public int ID { get; private set; }

    public override void OnInit()
    {
        uiBind = Get<UICommonBind>()!;
        BindButton(Get<Button>(), OnClickSelf, ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [int id, bool isChosen])
            return;
        ID = id;
        RefreshBase();
        RefreshUI();
        if (isChosen)
            OnClickSelf();
    }

    public override void OnRefresh(Args? args)
    {
        RefreshUI();
        if (args is [true])
            OnClickSelf();
    }

    void RefreshBase()
    {
        if (GodWeaponConfigData.GetTpl(ID) is not { } weapon)
            return;
        BindIcon(uiBind.Get<UIImage>("Icon"), weapon.IconName);
        BindIcon(uiBind.Get<UIImage>("Img_icon"), UtilsItem.GetItemFrame(weapon.Color));
        uiBind.Get<Text>("Txt_name")!.text = GetString(ID, StringType.GodWeaponName);
    }

    void RefreshUI() => uiBind.Get<Text>("Txt_lv")!.text = ObjectManager.mRole?.godWeaponRecordData.GetItem(ID) is { State: 1 } row
        ? LabelTool.GreenString(Local(LevelText, row.Level))
        : LabelTool.GreyString(Local(Locked));

    void OnClickSelf() => artifactPanel.OnSelectItem(this);

    public void SetSelect(bool isChosen) => uiBind.Get<SceneObject>("Img_check")!.SetActive(isChosen);
    public void SetRedPoint(bool shown) => uiBind.Get<SceneObject>("RedPoint")!.SetActive(shown);
}
