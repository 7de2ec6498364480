/*
 * Works out what a hunt without the player yields at the role's present level, and uses or sells
 * the things that improve it. OnOpen fills the cells, ties RefreshOffline and RefreshCost to
 * changes of the role and the bag, and then calls both for the first drawing. GetAddRate gives the
 * bonus that RefreshOffline shows and multiplies with.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>"Resting": how long the role can hunt on without its player, what that is worth, and two things that add to it.</summary>
public sealed class OfflinePanel : PanelLogic
{
    const float Percent = 100;

    readonly RewardCells _things = new(), _finds = new();

    /// <summary>
    /// 135 minutes give 2 and 15.
    /// </summary>
    public static string HoursAndMinutes(int minutes) => Local("TimeFormat2", minutes / 60, minutes % 60);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        Follow(RefreshOffline, role.ChangesOf("OfflineTotalTime"), role.ChangesOf("Level"), role.ChangesOf("ExpAdd"), role.ChangesOf("ItemKNExpRate"), role.ChangesOf("LvDiffExpRatio"), role.eventTimerRecordData);
        Follow(RefreshCost, role.BagChanges);
        foreach (var (thing, place) in (ReadOnlySpan<(string, string)>)[("HangupIds", "BaseItem"), ("ExpHangupIds", "ExpBaseItem")])
            _things.Add(new() { itemInfo = UtilsItem.GetItemInfo(GameConfigManager.GetStrVal(thing), 0) }, Child<UIRect>(place));
        // Filled here and not in RefreshOffline, so a level gained while the panel is open changes
        // the numbers but not these cells.
        foreach (var find in UtilsItem.ConvertToList(TemplateManager.GetTemplateData<OfflineWorkAwardData>()?.GetTpl(role.mLevel)?.ShowReward ?? 0, 1, 1, 1, 1))
            _finds.Add(new() { itemInfo = find.itemInfo }, Child<UIRect>("UIScroll"), named: false);
        RefreshOffline();
        RefreshCost();
    }

    /// <summary>What is added to all experience, in percent.</summary>
    public static float GetAddRate()
    {
        // Without a role these stay 0, and so does the result.
        var (level, item, gear) = (0f, 0f, 0);
        Role?.mDataObject?.QueryPropFloat("LvDiffExpRatio", ref level);
        Role?.mDataObject?.QueryPropFloat("ItemKNExpRate", ref item);
        Role?.mDataObject?.QueryPropInt("ExpAdd", ref gear);
        // Three parts are fractions, while gear counts in hundredths of a percent: 0.5 + 0.2 + 0.1
        // give 80, an ExpAdd of 1500 gives 15, together 95.
        return (level + item + (Role?.GetVipRightTimes(VipRightType.vip_pick_up_exp_add_rate) ?? 0)) * Percent + gear / Percent;
    }

    void RefreshOffline()
    {
        // Without a row for this level the old numbers stay.
        if (Role is not { } role || TemplateManager.GetTemplateData<OfflineWorkAwardData>()?.GetTpl(role.mLevel) is not { } award)
            return;
        var rate = GetAddRate();
        // A rate of 95 and 1000 a minute give 1950.
        var each = (rate / Percent + 1) * award.ExpMin;
        Write("Add", string.Create(CultureInfo.InvariantCulture, $"(+{rate:0.##}%)"));
        Write("CurExp", UtilTools.ConvertNumber((long)each));
        Write("CurTime", HoursAndMinutes(role.offlineTotalTime));
        // Cut to a whole number after multiplying, so that fractions of a minute's worth add up:
        // 1.5 over 60 minutes is 90, not 60.
        Write("TotalExp", UtilTools.ConvertNumber((long)(each * role.offlineTotalTime)));
    }

    void RefreshCost()
    {
        SetCostInfo(GameConfigManager.GetStrVal("HangupIds"), "CostLabel", "Text", "Btn_use");
        SetCostInfo(GameConfigManager.GetStrVal("ExpHangupIds"), "ExpLabel", "ExpText", "Btn_expuse");
    }

    /// <summary>Whoever has none is led to where they are sold.</summary>
    void SetCostInfo(string item, string cost, string label, string button)
    {
        // The button's action below holds on to this number, so RefreshCost has to come here again
        // when the bag changes.
        var own = Role?.GetItemCountByItemId(item) ?? 0;
        Write(cost, UtilTools.BuildConsumeString(own, 1));
        Write(label, Local(own < 1 ? "221" : "82"));
        // With none left the shop opens for this item. Otherwise the bag is asked once more at the
        // press, and one piece is used from the first stack found, named by its unique id.
        BindButton(Child<Button>(button), () =>
        {
            if (own < 1)
            {
                HideSelf();
                UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.BindGoldShop, item]);
            }
            else if (Role?.HaveEnoughItem(item, 1, jumpTo: true) == true && Role.GetPackageItemData().GetListByItemId(item) is [var first, ..])
                MessageHandler.OnLogicUseItem(first.uniqueId, 1);
        });
    }

    protected override void OnLeave()
    {
        _things.Clear();
        _finds.Clear();
    }
}
