/*
 * Sells cards for card dust and lets the player swap the goods on offer for others, free of charge
 * or for gold. OnOpen asks the server for the shop and follows the role's data; ShowGoods and
 * ShowChanges redraw when that data changes, so the buttons only send requests and leave the list
 * alone. A named timer asks for the shop again at the next configured hour and is set anew each
 * time, until OnLeave destroys it.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>Some cards for card dust. Others come at some hours, or when the player asks for them.</summary>
public sealed class BiographyShop : SubPanelLogic
{
    /// <summary>
    /// NextHour names the timer: ShowNextHour adds it and OnLeave destroys it by the same name.
    /// </summary>
    const string NextHour = "CatalogShopTime", Sure = "573";
    const int Shop = (int)ShopType.SHOP_TYPE_CATALOG, Changed = 160013;
    const int SecondsOfHour = 3600, SecondsOfDay = 24 * SecondsOfHour;

    /// <summary>
    /// Change begins it before a request goes out, and ShowChanges ends it once the shop's row is
    /// drawn again.
    /// </summary>
    OneRequest _change;

    static int MostPaidChanges => GameConfigManager.GetIntVal("MaxRefreshBGraphy");
    static List<GoodInfo>? Goods => Role?.mShopGoods.GetValueOrDefault(ShopPage.CatalogShop);
    static ShopManagerRecordItem? Changes => Role?.shopManagerRecordData.GetItem(Shop);

    public override void OnInit()
    {
        BindButton(Child<Button>("Btn_renovate"), AskForOthers);
    }

    public override void OnOpen(Args? args)
    {
        if (Role is not { } role)
            return;
        MessageHandler.OnLogicQueryShop(Shop);
        // The goods are redrawn for cards and entries too, because the mark set through
        // IsNeedCatalog depends on both.
        Follow(ShowGoods, role.shopUserDelegate, Instance.Get<CatalogDataView>()!.packDataDelegate, role.CatalogActiveRecordData);
        Follow(ShowChanges, role.shopManagerRecordData);
        Listeners.Add(role.moneyData, CapitalType.CAPTIAL_CATALOG, points => Write("Text", points.ToString()), now: true);
        ShowChanges();
        ShowNextHour();
    }

    /// <summary>The tab was chosen.</summary>
    public override void OnRefresh(Args? args) => ShowGoods();

    /// <summary>
    /// Without this the timer would go on querying the shop after the panel has closed.
    /// </summary>
    protected override void OnLeave() => TimerManager.Destroy(NextHour);

    /// <summary>
    /// Data can change while another tab is in front, so nothing is drawn then; OnRefresh draws the
    /// list when this tab is chosen.
    /// </summary>
    void ShowGoods()
    {
        if (sceneObject.activeInHierarchy && Goods is { } goods)
            Child<LoopList>("UIScroll").Show(goods, Fill);
    }

    void Fill(UICommonBind names, GoodInfo good)
    {
        names.Get<ItemPlace>("Img_icon")!.Show(new() { itemInfo = good.ItemInfo, num = 1, showTip = true });
        names.Write("Txt_name", UtilsItem.GetColorName(good.ItemInfo));
        names.Write("Text", good.costNomal.ToString());
        names.Show("Soldout", good.count == 0);
        // A sold-out card gets no mark, even if an entry still lacks it.
        names.Show("Img_need", good.count > 0 && IsNeedCatalog(good.ItemInfo));
        var buy = names.Get<Button>("Btn_exchange")!;
        buy.ShowReady(good.count > 0);
        BindButton(buy, () => Buy(good));
    }

    /// <summary>The role lacks it for an entry that isn't active yet.</summary>
    public static bool IsNeedCatalog(ItemInfo? card) => UtilTools.IntParse(card?.strID) is var id && !Instance.Get<CatalogDataView>()!.Has(id)
        && TemplateManager.GetTemplateData<CatalogActiveData>()?.GetAll().Any(chapter => chapter.ChapterItems.Any(entry => entry.Cards.Contains(id) && Role?.CatalogActiveRecordData.HasKey(entry.id) == false)) == true;

    static void Buy(GoodInfo good)
    {
        if (Role?.HaveEnoughMoney(CapitalType.CAPTIAL_CATALOG, good.costNomal, jumpTo: true, completeCallBack: null, showTip: true) == true)
            SystemPrompt.ShowMsgBox("", Local("ComfireBuyCatalog"), PromptType.Style.CANCEL_OK, _ =>
            {
                // The request carries only the place, and the goods may change while the box is
                // open. Place, card and price must therefore all still match what the player
                // agreed to.
                if (Goods?.Exists(now => (now.index, now.strID, now.costNomal) == (good.index, good.strID, good.costNomal)) == true)
                    MessageHandler.OnLogicBuyShop(Shop, good.index, 1);
                else
                    SystemText.ShowNoneSystemText(Changed, null); // another card has its place by now
            }, sureText: Sure);
    }

    // Others

    void ShowChanges()
    {
        if (Changes is not { } changes)
            return;
        var isFree = changes.curFreeNum < changes.maxFreeNum;
        Show("Pay", !isFree);
        Show("FreePay", isFree);
        Write("RefreshPrice", changes.refreshPrice.ToString());
        Write("NumLabel", Local(isFree ? "BGraphyFree" : "BGraphyPay"));
        // With 1 of 3 free changes used this reads "2/3". Once the free ones are gone it counts
        // the paid ones, held at 0 if more were used than the limit allows.
        Write("Num", isFree ? $"{changes.maxFreeNum - changes.curFreeNum}/{changes.maxFreeNum}" : $"{Math.Max(0, MostPaidChanges - changes.curPayNum)}/{MostPaidChanges}");
        Child<Button>("Btn_renovate").ShowReady(isFree || changes.curPayNum < MostPaidChanges ? null : Local("NoneLeftToday"));
        if (_change.End(true)) // a paid one
            SystemText.ShowNoneSystemText(Changed, null);
        _change.End();
    }

    void AskForOthers()
    {
        if (Changes is not { } changes)
            return;
        var price = changes.refreshPrice; // the row may go before the answer
        // The box with the price comes up only when the free changes are used up and paid ones
        // remain.
        if (changes.curFreeNum < changes.maxFreeNum || changes.curPayNum >= MostPaidChanges)
            Change(isPaid: false);
        else
            SystemPrompt.ShowMsgBox("", Local("IsRefreshGraphy", price), PromptType.Style.CANCEL_OK, _ =>
            {
                // Gold is checked on the player's answer, since it may have been spent while the
                // box was open.
                if (Role is { } role && role.HaveEnoughGold(price))
                    Change(isPaid: true);
            }, sureText: Sure);
    }

    void Change(bool isPaid)
    {
        if (_change.Begin(isPaid))
            MessageHandler.OnLogicRefreshShop(Shop);
    }

    /// <summary>When others come by themselves, and how many seconds that is from now.</summary>
    public static (string Hour, int Wait)? NextChange(string hours, int secondsOfDay)
    {
        // The hours must be in ascending order, because the first one later than now is taken.
        // With "9,12,18" at 13:00 (46800) that is 18, with a wait of 64800 - 46800 = 18000. At
        // 20:00 none is left, so 9 of the next day is taken: 32400 - 72000 + 86400 = 46800.
        // Exactly on an hour the comparison fails and the following one is chosen, so the wait
        // isn't 0.
        var all = hours.Split(',', StringSplitOptions.RemoveEmptyEntries);
        if (all.Length == 0)
            return null;
        var next = Array.Find(all, hour => secondsOfDay < UtilTools.IntParse(hour) * SecondsOfHour);
        return (next ?? all[0], UtilTools.IntParse(next ?? all[0]) * SecondsOfHour - secondsOfDay + (next is null ? SecondsOfDay : 0));
    }

    void ShowNextHour()
    {
        if (NextChange(GameConfigManager.GetStrVal("CatalogRefreshTime"), (int)UtilTools.GetLocalDataTime().TimeOfDay.TotalSeconds) is not var (hour, wait))
            return;
        Write("Time", $"{hour}:00");
        TimerManager.AddTimerRepeat(NextHour, UtilTools.Lasting(wait), _ =>
        {
            MessageHandler.OnLogicQueryShop(Shop);
            // The gaps between hours differ, so the wait is worked out again after each one.
            ShowNextHour();
        });
    }
}
