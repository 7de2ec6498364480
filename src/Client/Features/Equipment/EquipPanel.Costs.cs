/*
 * Fills a scroll list with what an action costs, in currencies or in items, and keeps the figures
 * in step with what the role holds. Both methods reuse cells or take new ones, build a closure
 * that redraws one cell, register it with the role and return the closures by key. Nothing here
 * unregisters them: the caller has to do that with the returned dictionary.
 */
using static Vela.Client.CRoleObject;
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

public partial class EquipPanel // what something costs: red while the role hasn't enough
{
    SceneObject equipCapitalItem = null!;

    /// <summary>Lists amounts of currencies. They follow the purse until the caller takes the calls back.</summary>
    Dictionary<CapitalType, DelegateFunction> ShowCapitalCost(Dictionary<int, long> capitalDic, UIScroll attachSR)
    {
        var calls = new Dictionary<CapitalType, DelegateFunction>();
        var list = attachSR.content!;
        foreach (var (type, amount) in capitalDic)
        {
            // The number of calls is also the index of the next cell, as each turn adds one. With
            // 2 cells and 3 currencies, the third turn finds 2 == 2 and takes another cell from
            // the pool.
            if (calls.Count == list.childCount)
                PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_EquipCapitalItem, equipCapitalItem)!.transform.AttachTo(list);
            var shown = list.GetChild(calls.Count).sceneObject;
            shown.SetActive(true);
            var names = shown.Get<UICommonBind>()!;
            BindIcon(names.Get<UIImage>("Icon"), UtilsItem.GetCapitalIcon((CapitalType)type));
            var cost = names.Get<Text>("Cost")!;
            var text = UtilTools.ConvertNumber(amount);
            DelegateFunction show = held => cost.text = held < amount ? LabelTool.RedString(text) : LabelTool.WhiteString(text);
            calls[(CapitalType)type] = show;
            // Only show writes the amount, so the first call requested here is what fills a reused
            // cell.
            ObjectManager.mRole?.moneyData.RegistMoneyCallback((CapitalType)type, show, firstCall: true);
        }
        for (var i = calls.Count; i < list.childCount; i++)
            list.GetChild(i).sceneObject.SetActive(false); // of a longer cost before
        return calls;
    }

    /// <summary>The same for items, which follow the bag.</summary>
    /// <param name="itemObjDic">The cells, which the caller keeps for the next cost.</param>
    Dictionary<string, PackDataUpdataCallBack> ShowItemCost(Dictionary<string, int> itemDic, Dictionary<string, NormalItem> itemObjDic, UIScroll attachSR)
    {
        var calls = new Dictionary<string, PackDataUpdataCallBack>();
        // Cells of an earlier cost are hidden, not given back, so that a later cost with the same
        // item can show them again.
        foreach (var (id, cell) in itemObjDic)
            cell.sceneObject.SetActive(itemDic.ContainsKey(id));
        foreach (var (id, count) in itemDic)
        {
            if (!itemObjDic.TryGetValue(id, out var cell))
            {
                if (UIManager.LoadNormalItem() is not { } made)
                    continue;
                itemObjDic[id] = cell = made;
                cell.transform.AttachTo(attachSR.content!);
            }
            var info = UtilsItem.GetItemInfo(id, 0);
            PackDataUpdataCallBack show = (_, _, _) =>
            {
                var held = ObjectManager.mRole?.GetItemCountByItemId(id) ?? 0;
                cell.Open([new NormalItem.NormalItemParam { itemInfo = info, showLink = true, bEnough = held >= count, name = UtilTools.BuildConsumeString(held, count) }]);
            };
            calls[id] = show;
            // Draws the cell once at the start; show ignores its arguments and counts the bag
            // anew.
            show(UpdataType.CREATE, null, null);
            ObjectManager.mRole?.AddPackDataUpdataCallBack(show);
        }
        return calls;
    }
}
