/*
 * Shows one artifact with its icon, name and level, and reports to the panel when it is chosen.
 * The panel has to set artifactPanel before a tap or a choice on opening, as both go through
 * OnSelectItem. Opening draws everything; refreshing redraws only the level.
 */
namespace Vela.Client;

/// <summary>An artifact in the list of <see cref="ArtifactPanel"/>. It opens with its number, and whether it is chosen at once.</summary>
public sealed class ArtifactItem : SubPanelLogic
{
    const string Locked = "461", LevelText = "31";

    internal ArtifactPanel artifactPanel { private get; set; } = null!;
    public int ID { get; private set; }

    public override void OnInit()
    {
        BindButton(Get<Button>(), OnClickSelf, ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [int id, bool isChosen])
            return;
        // Set first: the drawing below reads it, and the panel may ask for it once the item is
        // chosen.
        ID = id;
        RefreshBase();
        RefreshUI();
        if (isChosen)
            OnClickSelf();
    }

    public override void OnRefresh(Args? args)
    {
        RefreshUI();
        // A single true chooses the item again; other arguments only redraw it.
        if (args is [true])
            OnClickSelf();
    }

    void RefreshBase()
    {
        if (GodWeaponConfigData.GetTpl(ID) is not { } weapon)
            return;
        BindIcon(Child<UIImage>("Icon"), weapon.IconName);
        BindIcon(Child<UIImage>("Img_icon"), UtilsItem.GetItemFrame(weapon.Color));
        Write("Txt_name", GetString(ID, StringType.GodWeaponName));
    }

    /// <summary>
    /// Anything but a row with State 1 reads as locked, a missing row included.
    /// </summary>
    void RefreshUI() => Write("Txt_lv", Role?.godWeaponRecordData.GetItem(ID) is { State: 1 } row
        ? LabelTool.GreenString(Local(LevelText, row.Level))
        : LabelTool.GreyString(Local(Locked)));

    void OnClickSelf() => artifactPanel.OnSelectItem(this);

    public void SetSelect(bool isChosen) => Show("Img_check", isChosen);
    public void SetRedPoint(bool shown) => Show("RedPoint", shown);
}
