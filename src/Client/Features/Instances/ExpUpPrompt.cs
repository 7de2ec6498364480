/*
 * Lets the player raise the experience of a raid, with courage bought on one page and helper items
 * used on the other. OnOpen needs the offer, the helper list and a role, and closes the panel
 * again if one is absent. After that Draw follows courage, item rate and bag, while ShowPrices
 * follows courage and money, so each part refreshes on its own. The toggles set curMoneyType,
 * which both the shown price and the purchase use.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>What makes a raid worth more: courage on the first page, drinks and books on the second.</summary>
public sealed class ExpUpPrompt : PanelLogic
{
    readonly record struct Helper(string Item, float Bonus);

    readonly List<Helper> _helpers = [];
    /// <summary>
    /// Filled in OnInit, before anything reads them.
    /// </summary>
    UICommonBind bindUpgrade = null!, bindExp = null!;
    List<Action> tabActions = [];
    CapitalType curMoneyType;
    CourageOffer? curTpl;

    public override void OnInit()
    {
        base.OnInit();
        (bindUpgrade, bindExp) = (Child<UICommonBind>("UpgradePart"), Child<UICommonBind>("ExpPart"));
        tabActions = BindTab([Tab("Btn_Inspire", bindUpgrade, "Btn_Selected1"), Tab("Btn_ExpUp", bindExp, "Btn_Selected2")]);
        BindButton(Child<Button>("Close"), HideSelf);
        BindButton(bindUpgrade.Get<Button>("BtnOneKey"), MessageHandler.OnRequestInstanceZoneOneKey, coolTime: 1);
        // Reads the offer and the money at the click, so one binding serves each later opening and
        // choice.
        BindButton(bindUpgrade.Get<Button>("BtnBuy"), () => curTpl?.Buy(curMoneyType), rest: .5f);
        BindToggle(bindUpgrade.Get<UIToggle>("CopperToggle"), on => Choose(on, CapitalType.CAPITAL_COPPER));
        BindToggle(bindUpgrade.Get<UIToggle>("GoldToggle"), on => Choose(on, CapitalType.CAPITAL_GOLD));
    }

    ToggleTab Tab(string button, UICommonBind page, string mark) =>
        new() { btnTab = Child<Button>(button), m_TabPanel = page.sceneObject, m_ActiveObj = Child(mark) };

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        curTpl = CourageOffer.Of((int)TeamInstanceType.Team_Exp);
        // ReadHelpers comes first so that the list is read, and an empty one logged, even when the
        // offer is missing. Leaving here also skips the subscriptions below.
        if (!ReadHelpers() || curTpl is null || Role is not { } role)
        {
            HideSelf();
            return;
        }
        bindUpgrade.Get<UIToggle>("CopperToggle")!.Set(true);
        // Called directly as well, so that money and prices are right even if the toggle was
        // already on and reports no change.
        Choose(true, CapitalType.CAPITAL_COPPER);
        bindUpgrade.Write("LabelGold", Local("658"));
        Follow(Draw, role.ChangesOf(ObjPropDefine.WBEncourage), role.ChangesOf("ItemKNExpRate"), role.BagChanges);
        Follow(ShowPrices, role.ChangesOf(ObjPropDefine.WBEncourage), role.moneyData);
        Draw();
        tabActions[0]();
    }

    /// <summary>"id:share,id:share".</summary>
    bool ReadHelpers()
    {
        const string constant = "ExpItems";
        _helpers.Clear();
        // "7:0.5,8:1" gives two helpers, shown as 50 and 100 percent. Empty entries and those
        // without exactly two parts are passed over.
        foreach (var entry in GameConfigManager.GetStrVal(constant).Split(',', StringSplitOptions.RemoveEmptyEntries))
            if (entry.Split(':') is [var item, var bonus])
                _helpers.Add(new(item, UtilTools.FloatParse(bonus)));
        if (_helpers.Count == 0)
            LogHelper.Error($"ID:{constant} in GameConstClient.xml Errpr");
        return _helpers.Count > 0;
    }

    void Choose(bool on, CapitalType money)
    {
        // The toggle that goes off reports too; only the one that goes on may decide the money.
        if (!on)
            return;
        curMoneyType = money;
        ShowPrices();
    }

    void ShowPrices() => curTpl?.ShowPrices(bindUpgrade.Get<PriceTag>("Price")!, bindUpgrade.Get<PriceTag>("AllPrice")!, curMoneyType);

    void Draw()
    {
        bindUpgrade.Write("CurrentState", CourageOffer.State);
        Write("BtnState1", Local(curTpl?.Left > 0 ? "839" : "838"));
        // A negative rate is shown as 0, and 0.255 as 25.5.
        Write("BtnState2", Local("837", $"{Math.Max(0, 100 * ExpRaidPanel.ItemRate):0.##}"));
        bindExp.Get<LoopList>("ItemContent")!.Show(_helpers, (row, helper) =>
        {
            var owned = Role?.GetItemCountByItemId(helper.Item) ?? 0;
            row.Get<ItemRow>("Item")!.ShowNeed(helper.Item, owned);
            row.Write("Name", UtilsItem.GetColorName(helper.Item, 0));
            row.Write("Info", Local("ExpHelper", $"{100 * helper.Bonus:0.##}"));
            row.Write("Word", owned > 0 ? Local("Use") : GetString("GuardChooseBuy", StringType.Null));
            BindButton(row.Get<Button>("Button"), () => UseOrFind(helper.Item), rest: 1);
        });
    }

    static void UseOrFind(string item)
    {
        // A role that has the item uses one of the first stack found; otherwise the item's tips
        // open.
        if (Role?.GetFirstUIDByItemId(item) is { } first)
            MessageHandler.OnLogicUseItem(first, 1);
        else
            UIManager.CreatePanel<ItemTipsPanel>(true, [UtilsItem.GetItemInfo(item, 0), true]); // where it can be had
    }
}
