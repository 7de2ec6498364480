/*
 * Shows one gift of the donation panel: the icon of its currency, its price, and a lock while the
 * guild's bank doesn't take it. OnOpen stores the row in data, Draw paints from it, and a click
 * hands the row to the panel's SetSelect. UnionDonatePanel must be set before Open, or an item
 * opened as chosen has no panel to tell.
 */
namespace Vela.Client;

/// <summary>A gift in <see cref="Client.UnionDonatePanel"/>. Opened with its <see cref="GuildDonateTpl"/>, and with true if it is chosen at once.</summary>
public sealed class UnionDonateItem : SubPanelLogic
{
    UIImage imageType = null!;
    Text textCost = null!;
    SceneObject lockGo = null!;
    GuildDonateTpl? data;

    public UnionDonatePanel? UnionDonatePanel { get; set; }

    public override void OnInit()
    {
        base.OnInit();
        (imageType, textCost, lockGo) = (ChildAt<UIImage>("Img_DonateIcon"), ChildAt<Text>("Tex_DonateName"), ChildAt("Img_Lock"));
        BindButton(sceneObject.Get<Button>(), OnClickSelf);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [GuildDonateTpl row, bool isChosen])
            return;
        data = row;
        // Needs data to be set already, since OnClickSelf does nothing without a row.
        if (isChosen)
            OnClickSelf();
        Draw();
    }

    public override void OnRefresh(Args? args)
    {
        base.OnRefresh(args);
        Draw();
    }

    void Draw()
    {
        if (data is not { } row)
            return;
        var type = (MoneyRecordData.CapitalType)row.CapitalType;
        BindIcon(imageType, UtilsItem.GetCapitalIcon(type));
        // Prices are written for the two gold types, the same ones that OnClickDonateBtn accepts.
        if (type is MoneyRecordData.CapitalType.CAPITAL_GOLD or MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD)
            textCost.text = Local(type == MoneyRecordData.CapitalType.CAPITAL_GOLD ? "153" : "648", UtilTools.ConvertNumber(row.CapitalNumber));
        lockGo.SetActive(!UnionDonatePanel.IsOpen(row));
    }

    void OnClickSelf()
    {
        if (UnionDonatePanel.Alive() is { } panel && data is { } row)
            panel.SetSelect(this, row);
    }
}
