/*
 * Shows a set gem beside the one it would become, with the properties of both and the price in
 * gold, and asks the server for that step. ShowUpgrade stores the gem and its place, which the
 * button reads at the click. OnUpJewelCallBack takes the new gem from the changed row and goes
 * through ShowUpgrade again, which also ends the order that the click began.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

public partial class EquipPanel // making a set gem a better one
{
    const int HighestLevelReached = 100034, CannotBeUpgraded = 100052;

    UICommonBind _upgrade = null!;
    SceneObject _upgradeView = null!;
    NormalItem? _before, _after;
    int curUpGem;
    JewelItemInfo? curUpInfo;
    /// <summary>The server hasn't answered yet: asking again would buy the level after this one.</summary>
    OneRequest _upgradeOrder;

    void InitUpJewelView(UICommonBind view)
    {
        (_upgrade, _upgradeView) = (view, view.sceneObject);
        BindButton(view.Get<Button>("Btn_close"), () => _upgradeView.SetActive(false));
        BindButton(view.Get<Button>("Btn_join"), () =>
        {
            // Begin stands last on purpose: if it came before the check of the purse, a click
            // without enough gold would open an order that no answer ends.
            if (!_upgradeOrder.IsWaiting && curUpInfo is { } gem && ObjectManager.mRole?.HaveEnoughMoney(CapitalType.CAPITAL_GOLD, gem.UpMoney, jumpTo: true, null, showTip: true) == true && _upgradeOrder.Begin())
                MessageHandler.OnLogicUpGemMount(GetSelectEquipPos(), curUpGem);
        }, rest: 1); // the next level stands here then: a double click must not take that, too
    }

    void ShowUpgrade(JewelItemInfo gem, int place)
    {
        (curUpGem, curUpInfo) = (place, gem);
        _upgradeOrder.End();
        OnUpJewelPart(gem);
    }

    void OnUpJewelPart(JewelItemInfo gem)
    {
        // Comes before the tests below, so that the icons of the former gem go back even when this
        // one has no next level.
        ClearUpJewelPart();
        var next = UtilsItem.GetItemInfo(gem.upJewel, 0) as JewelItemInfo;
        _upgradeView.SetActive(next is not null && gem.UpMoney > 0);
        if (next is null || gem.UpMoney <= 0)
        {
            SystemText.ShowNoneSystemText(next is null ? HighestLevelReached : CannotBeUpgraded, null);
            return;
        }
        _before = ShowGem("LeftPoint", gem);
        _after = ShowGem("RightPoint", next);
        _upgrade.Write("Tex_JewelPropNow", PropLines(gem));
        _upgrade.Write("Tex_JewelPropNext", PropLines(next));
        _upgrade.Write("Cost", gem.UpMoney.ToString());
    }

    NormalItem? ShowGem(string place, JewelItemInfo gem)
    {
        var icon = UIManager.CreateNormalItem(gem, 0, name: UtilsItem.GetColorName(gem), tip: true);
        icon.Alive()?.transform.AttachTo(_upgrade.Get<SceneObject>(place)!.transform);
        return icon;
    }

    void ClearUpJewelPart()
    {
        UIManager.RecycleNormalItem(_before);
        UIManager.RecycleNormalItem(_after);
        (_before, _after) = (null, null);
    }

    /// <summary>The gem is a better one now, and may become a better one still.</summary>
    void OnUpJewelCallBack(EquipRecordItem row)
    {
        // Places count from 1 and the gems of the row from 0, so place 3 reads index 2.
        if (UtilsItem.GetItemInfo(row.GetGemInfo()[curUpGem - 1], 0) is JewelItemInfo gem)
            ShowUpgrade(gem, curUpGem);
    }
}
