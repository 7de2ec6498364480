/*
 * Shows the price and contents of a locked package and uses the package once the player agrees.
 * The package comes as the first argument, and its row in ItemUsePackageData holds the price and
 * the key to the contents. Opening and refreshing both hand back the old item cells before new
 * ones are made.
 */
namespace Vela.Client;

/// <summary>Opens a locked package for gold. Opened with the package.</summary>
public class BuyItemPanel : PanelLogic
{
    Text _title = null!, _price = null!;
    UIScroll _things = null!;

    [WayIn]
    static Args Arguments(Args usual, Args given) => [.. given.Take(1)];

    public override void OnInit()
    {
        base.OnInit();
        (_title, _price, _things) = (Child<Text>("Tex_Tips"), Child<Text>("Tex_Value"), Child<UIScroll>("UIScroll"));
        BindButton(Child<Button>("cancel"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        Clear();
        // Without a package that has a row, the list stays empty, and the texts are left as they
        // were.
        if (showParams is not [ItemInfo package, ..] || ItemUsePackageData.GetTpl(package.strUse) is not { } row)
            return;
        _title.text = Local("LockTip", row.ExtParam01);
        _price.text = row.ExtParam01;
        BindButton(Child<Button>("sure"), () => Pay(package, TemplateUtilTools.IntParse(row.ExtParam01)));
        foreach (var thing in UtilsItem.ConvertItemToList(DropPackageData.GetDropStr(row.sEffectValue)))
            UIManager.CreateNormalItem(thing.itemInfo, thing.StackNumber, tip: true).Alive()?.transform.AttachTo(_things.content!);
    }

    void Pay(ItemInfo package, int price)
    {
        // Without a role the result is null, which isn't true either, so nothing is used. The
        // panel closes in any case.
        if (Role?.HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, price, jumpTo: true, completeCallBack: null, showTip: true) == true)
            MessageHandler.OnLogicUseItem(package.uniqueId, 1);
        HideSelf();
    }

    protected override void OnLeave() => Clear();

    void Clear()
    {
        // Runs backwards, as a recycled cell may leave the content and move those after it
        // forward.
        for (var i = _things.content!.childCount - 1; i >= 0; i--)
            UIManager.RecycleNormalItem(_things.content.GetChild(i));
    }
}
