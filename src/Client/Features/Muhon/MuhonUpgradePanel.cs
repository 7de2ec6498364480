/*
 * Shows a worn muhon beside its next level, with the price against what the role has, and sends
 * the request to raise it. OnOpen keeps the muhon and its place and follows both the worn muhon
 * and the role's money, so that OnBagRefresh redraws all of it on a change. Raise only sends; the
 * new level shows when the data has changed. OnLeave gives the cell back and forgets the place.
 */
namespace Vela.Client;

/// <summary>Raises a worn muhon. It opens with it.</summary>
public sealed class MuhonUpgradePanel : PanelLogic
{
    PropertyCompareView prop_Upgrade = null!;
    Text txt_Upgrade = null!;
    Button btn_Upgrade = null!;
    NormalItem? curTipItem;
    PackDataViewMuhonItem? item;
    /// <summary>Where it is worn; -1 for none.</summary>
    int curSelectedIndex = -1;

    static MuhonEquipDataView Worn => Instance.Get<MuhonEquipDataView>()!;

    /// <summary>The muhon whose tip leads here.</summary>
    [WayIn]
    static Args Arguments(Args usual, Args given) => given;

    public override void OnInit()
    {
        base.OnInit();
        prop_Upgrade = UIManager.ViewOn<PropertyCompareView>(Child("prop_Upgrade"));
        (txt_Upgrade, btn_Upgrade) = (Child<Text>("txt_Upgrade"), Child<Button>("btn_Upgrade"));
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(btn_Upgrade, Raise);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [PackDataViewMuhonItem muhon, ..])
        {
            HideSelf();
            return;
        }
        (item, curSelectedIndex) = (muhon, muhon.index);
        Follow(OnBagRefresh, Worn.muhonEquipDelegate, Role?.moneyData);
        OnBagRefresh();
    }

    public override void OnRefresh(Args? showParams)
    {
        // Leaving and ending the listening come first, or a second opening would add its handlers
        // to those of the first.
        OnLeave();
        EndListening();
        OnOpen(showParams);
    }

    protected override void OnLeave()
    {
        UIManager.RecycleNormalItem(curTipItem);
        (curTipItem, curSelectedIndex) = (null, -1);
        prop_Upgrade.Hide();
    }

    bool IsLast => item!.level >= item.maxLvel;

    /// <summary>One that has left its place stays as it was last seen.</summary>
    void OnBagRefresh()
    {
        // Looks the muhon up by its place again, since the entry there may be another object by
        // now.
        item = Worn.muhonEquipDataViewObjectItems.GetValueOrDefault(curSelectedIndex) ?? item!;
        // One cell is loaded for each opening; later refreshes only open it with new content.
        if (curTipItem == null)
        {
            curTipItem = UIManager.LoadNormalItem();
            curTipItem.Alive()?.transform.AttachTo(Child("root_Item").transform);
        }
        curTipItem.Alive()?.Open([MuhonCells.Of(item)]);
        Write("txt_Name", UtilsItem.GetColorName(item.itemInfo));
        // At level 4 of 10 this compares the properties of 4 and 5; at the last level there is one
        // set and nothing to compare.
        prop_Upgrade.Open(item.GetProps() is not { } now ? null : IsLast ? [now] : [now, item.GetProps(item.level + 1)!]);
        Show("mark_Cost", !IsLast);
        Show("tip_Last", IsLast);
        OnCMuhonCallback(Role?.moneyData.MMuhon ?? 0);
    }

    /// <summary>What the player has of what it costs.</summary>
    void OnCMuhonCallback(long money)
    {
        // Having exactly the cost is enough: 100/100 is green, 99/100 red.
        txt_Upgrade.text = IsLast ? "" : $"{(money < item!.upCost ? LabelTool.RedString(money.ToString()) : LabelTool.GreenString(money.ToString()))}/{item.upCost}";
        btn_Upgrade.ShowReady(IsLast ? Local("FullyGrown") : UtilTools.WhyNotPay($"{(int)MoneyRecordData.CapitalType.CAPTIAL_MUHON}:{item!.upCost}"));
    }

    void Raise() => MessageHandler.OnUpgradeMuhon(item!.index);
}
