/*
 * Draws offers that can be bought a limited number of times and sends the purchases. LimitShopView
 * sorts the rows, while LimitShopItem fills price and button and decides at the click whether an
 * offer may still be bought. BuyLimitView asks for confirmation in a message box. OPACycleBuyView
 * filters by sale time, looks again on a timer, and has its rows show the contents first.
 * SaleChargeView stands apart and sells a single package.
 */
using System.Globalization;
using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>What is there a few times only.</summary>
public abstract class LimitShopView : OPAListView<OPALimitShopData, OPALimitShopData.ShopItemInfo>
{
    protected override IEnumerable<OPALimitShopData.ShopItemInfo> Entries(OPALimitShopData data) => data.dicShopItemInfos.Values.OrderBy(static offer => offer.Index);
}

/// <summary>An offer of such a shop, with its price and the button that buys it.</summary>
public abstract class LimitShopItem : OPAListItem<OPALimitShopData.ShopItemInfo>
{
    const string SoldOut = "660", FromLevel = "517", Sure = "573";
    const int NeedsVip = 19702;

    protected bool IsForMoney => shopinfo.ShopType == LimitShopSubType.LIMIT_SHOP_SUBTYPE_RMB;

    /// <summary>
    /// The text turns red when the player's VIP level is too low; a missing role counts as level 0.
    /// "is var tip" always matches and only gives the text a name.
    /// </summary>
    protected string VipTip => shopinfo.VipLimit == 0 ? "" : Local("252", shopinfo.VipLimit) is var tip && shopinfo.VipLimit <= (Role?.vipLevel ?? 0) ? tip : LabelTool.RedString(tip);

    /// <summary>What it costs now, with the price before when that was higher.</summary>
    protected void FillPrice()
    {
        // The invariant culture keeps the decimal point the same on each system: 6.5 gives "6.5"
        // and 6 gives "6".
        string Money(float price) => Local("675") + price.ToString("0.##", CultureInfo.InvariantCulture);
        Write("text_nownum", IsForMoney ? Money(shopinfo.DiscountCost) : shopinfo.DiscountCost.ToString("0.##", CultureInfo.InvariantCulture));
        Show("img_capital", !IsForMoney);
        BindIcon(Child<UIImage>("img_capital"), UtilsItem.GetCapitalIcon((MoneyRecordData.CapitalType)shopinfo.CaptialType));
        var (isCheaper, before) = (shopinfo.OrgCost > shopinfo.DiscountCost, Child<Text>("text_originalnum"));
        before.text = IsForMoney ? Money(shopinfo.OrgCost) : shopinfo.OrgCost.ToString("0.##", CultureInfo.InvariantCulture);
        before.sceneObject.SetActive(isCheaper);
        Show("text_discountnum", isCheaper);
        // From 100 down to 75 this gives 25. The condition also keeps offers whose two prices are
        // both 0 away from the division.
        if (isCheaper)
            Write("text_discountnum", Local("SpecialOff", MathF.Round((1 - shopinfo.DiscountCost / shopinfo.OrgCost) * 100)));
    }

    /// <param name="caption">The key of what it says.</param>
    /// <param name="over">What stands there once it is used up.</param>
    protected void FillBuy(Button buy, string caption = "221", string over = "244")
    {
        var isOver = shopinfo.BuyTimes >= shopinfo.BuyLimitTimes;
        // The row may have shown a used-up offer before, so that mark is cleared before this offer
        // is judged.
        buy.ShowOver(null);
        buy.GetInChildren<Text>(inactive: true)!.text = Local(caption);
        // Where level and VIP level are both too low, the level is named; null means that neither
        // stands in the way.
        buy.ShowReady(shopinfo.LevelLimit > (Role?.mLevel ?? 0) ? Local("644", shopinfo.LevelLimit) : shopinfo.VipLimit > (Role?.vipLevel ?? 0) ? Local("FromVip", shopinfo.VipLimit) : null);
        // This comes after ShowReady, so being used up is set last.
        if (isOver)
            buy.ShowOver(Local(over));
        // The click is bound in each state; Buy checks the offer itself.
        BindButton(buy, OnClickBuyBtn);
    }

    /// <summary>
    /// Gives the message that refuses a purchase, or null when it may go ahead. The first reason
    /// found counts: used up, then level, then VIP level.
    /// </summary>
    static Action? WhyNot(OPALimitShopData.ShopItemInfo offer) =>
        offer.BuyTimes >= offer.BuyLimitTimes ? static () => SystemText.ShowNoneSystemText(SoldOut, 2)
        : offer.LevelLimit > (Role?.mLevel ?? 0) ? () => SystemText.ShowNoneSystemText(Local(FromLevel, offer.LevelLimit), 2)
        : offer.VipLimit > (Role?.vipLevel ?? 0) ? static () => SystemText.ShowNoneSystemText(NeedsVip, null)
        : null;

    /// <summary>
    /// Reads the row at the click. A subclass that puts a step in between has to keep these values
    /// itself.
    /// </summary>
    protected virtual void OnClickBuyBtn() => Buy(View, activityID, shopinfo.Index);

    /// <summary>What was offered a moment ago may have changed meanwhile, and the row may show another offer.</summary>
    protected void Buy(OPAViewBase view, int activity, int index)
    {
        // The offer is fetched by its index from the current data, not taken from the row. If it
        // is gone, nothing happens.
        if (OPAManager.GetOPAData<OPALimitShopData>(activity)?.dicShopItemInfos.GetValueOrDefault(index) is not { } offer)
            return;
        if (WhyNot(offer) is { } refusal)
            refusal();
        else if (offer.ShopType == LimitShopSubType.LIMIT_SHOP_SUBTYPE_RMB)
            view.Ask(() => MessageHandler.OnLogicRMBBuyOPALSItem((int)OPACTIVITY_TYPE_LIMIT_SHOP, activity, index), index);
        else if (Role?.HaveEnoughMoney((MoneyRecordData.CapitalType)offer.CaptialType, (long)offer.DiscountCost, jumpTo: true, completeCallBack: null, showTip: true) == true)
            Confirm(() => view.Ask(() => MessageHandler.OnLogicBuyOPALSItem((int)OPACTIVITY_TYPE_LIMIT_SHOP, activity, index, 1), index));
    }

    /// <summary>
    /// The purchase runs from the callback of the box, thus some time after the checks in Buy.
    /// </summary>
    protected virtual void Confirm(Action buy) =>
        SystemPrompt.ShowMsgBox(Local("47"), Local("691"), PromptType.Style.CANCEL_OK, _ => buy(), sureText: Local(Sure));
}

public sealed class BuyLimitView : LimitShopView
{
    protected override void Fill(UICommonBind row, OPALimitShopData.ShopItemInfo offer) => Open<BuyLimitItem>(row, offer);

    public sealed class BuyLimitItem : LimitShopItem
    {
        public override void RefreshUI()
        {
            ShowItems("ItemParent", shopinfo.Items);
            // The title is that of the first item in the package; an empty or missing list passes
            // null on.
            Write("Name", UtilsItem.GetColorName(CRoleObject.GetOPARewardList(shopinfo.Items)?.FirstOrDefault()?.itemInfo));
            // The number left doesn't go below 0, even if more was bought than the limit now
            // allows.
            Write("text_limittime", Local("SpecialLeft", Math.Max(0, shopinfo.BuyLimitTimes - shopinfo.BuyTimes), shopinfo.BuyLimitTimes));
            Write("text_VipLevelTip", VipTip);
            FillPrice();
            FillBuy(Child<Button>("Button_Achieve"));
        }
    }
}

/// <summary>Gifts of the day and of the week, for VIPs and others: some for nothing.</summary>
public sealed class OPACycleBuyView : LimitShopView
{
    /// <summary>
    /// The timer is found by this key, so adding and destroying it must use the same one.
    /// </summary>
    public const string TIMERKEYOPACYCLEBUYVIEW = "TimerKeyOPACycleBuyView";
    const float SecondsBetweenLooks = 1;

    /// <summary>
    /// No count equals -1, so the first look that finds data draws.
    /// </summary>
    int _onSale = -1;

    /// <summary>Some have times of their own.</summary>
    static bool IsOnSale(OPALimitShopData.ShopItemInfo offer)
    {
        // An offer needs both times to be limited; if either is empty, it is on sale throughout.
        if (offer.StartTime.Length == 0 || offer.EndTime.Length == 0)
            return true;
        var now = UtilTools.GetLocalDataTime().Ticks / TimeSpan.TicksPerSecond;
        // Both sides are in whole seconds. The start belongs to the sale and the end doesn't: from
        // 100 to 200 it is there at 100 and gone at 200.
        return OPAManager.GetTime(offer.StartTime) <= now && now < OPAManager.GetTime(offer.EndTime);
    }

    protected override IEnumerable<OPALimitShopData.ShopItemInfo> Entries(OPALimitShopData data) => base.Entries(data).Where(IsOnSale);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_CommonTip"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["Gift"]));
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        MessageHandler.SendCheckOPAData(activityID, (int)OPACTIVITY_TYPE_LIMIT_SHOP);
        // Sale times pass without any message, so the view has to look for itself; OnLeave stops
        // that.
        TimerManager.AddTimerRepeat(TIMERKEYOPACYCLEBUYVIEW, SecondsBetweenLooks, _ => Look());
    }

    protected override void OnLeave()
    {
        base.OnLeave();
        TimerManager.Destroy(TIMERKEYOPACYCLEBUYVIEW);
    }

    /// <summary>Some come and go, and some wait for tomorrow; otherwise nothing has to be drawn.</summary>
    void Look()
    {
        if (Data is not { } data)
            return;
        var onSale = 0;
        var waits = false;
        foreach (var (_, offer) in data.dicShopItemInfos)
        {
            onSale += IsOnSale(offer) ? 1 : 0;
            // These rows show a countdown, so they need a new drawing at each look. LTT_SHOP_TIME
            // is left out because SecondsToNext gives 0 for it.
            waits |= OPACycleBuyItem.IsFree(offer) && offer.BuyTimes >= offer.BuyLimitTimes && offer.CycleType != LimitTimeType.LTT_SHOP_TIME;
        }
        if (waits || onSale != _onSale)
            Draw();
        _onSale = onSale;
    }

    protected override void Fill(UICommonBind row, OPALimitShopData.ShopItemInfo offer) => Open<OPACycleBuyItem>(row, offer);
}

public sealed class OPACycleBuyItem : LimitShopItem
{
    const int Day = 24 * 60 * 60, Minute = 60;

    /// <summary>
    /// Both prices must be 0; an offer reduced to 0 from a higher price still counts as one with a
    /// price.
    /// </summary>
    internal static bool IsFree(OPALimitShopData.ShopItemInfo offer) => offer is { OrgCost: 0, DiscountCost: 0 };
    static string Gift(string key, params Args args) => GetString(key, StringType.LimitGiftVip, args);

    bool bFree => IsFree(shopinfo);
    string VipNumber => shopinfo.VipLimit > (Role?.vipLevel ?? 0) ? LabelTool.RedString(shopinfo.VipLimit.ToString()) : LabelTool.White(shopinfo.VipLimit.ToString());

    public override void RefreshUI()
    {
        var left = Math.Max(0, shopinfo.BuyLimitTimes - shopinfo.BuyTimes);
        // Only a free gift that is used up counts down; for the others wait stays 0.
        var wait = bFree && left == 0 ? SecondsToNext() : 0;
        Write("Txt_Name", shopinfo.Flags);
        ShowItems("Items", shopinfo.Items);
        var cycle = shopinfo.CycleType switch { LimitTimeType.LTT_WEEK_TIME => Gift("3"), LimitTimeType.LTT_DAY_TIME => Gift("4"), _ => "" };
        // Either the countdown or the number left is shown: with 1 of 3 taken, the line ends in
        // "2/3".
        Write("Txt_Times", wait > 0 ? $"{UtilTools.ConvertSecs(wait)}{Gift("2")}" : $"{cycle}{Gift(bFree ? "6" : "5")}{left}/{shopinfo.BuyLimitTimes}");
        Write("Txt_VipLimit", !bFree ? VipNumber : shopinfo.CycleType switch
        {
            LimitTimeType.LTT_WEEK_TIME => Gift("0", shopinfo.VipLimit, Local("Week")),
            LimitTimeType.LTT_DAY_TIME => Gift("0", shopinfo.VipLimit, Local("Day")),
            _ => Gift("1", shopinfo.VipLimit),
        });
        // Free gifts always show this line, others only when they ask for a VIP level.
        Show("VipLimit", bFree || shopinfo.VipLimit > 0);
        Show("CostPart", !bFree);
        // The cost part is hidden for free gifts, so its price needn't be filled.
        if (!bFree)
            FillPrice();
        FillBuy(Child<Button>("Button"), bFree ? "Accept" : "221", bFree ? "73" : "244");
    }

    /// <summary>Until it is there again, with a minute for the server; 0 when that isn't before the end.</summary>
    long SecondsToNext()
    {
        var (now, second) = (UtilTools.GetLocalDataTime(), UtilTools.GetLocalTotleSecond());
        // Counts the days to the start of next Monday: Sunday gives 8 % 7 = 1 and Wednesday 5.
        // Monday gives 0, which the next line turns into 7. Gifts that aren't weekly use 1.
        var days = shopinfo.CycleType == LimitTimeType.LTT_WEEK_TIME ? (8 - (int)now.DayOfWeek) % 7 : 1;
        // The seconds already gone today are taken off. On a Wednesday at 72000 seconds that is 5
        // * 86400 - 72000 = 360000.
        var wait = UtilTools.Lasting((days == 0 ? 7 : days) * Day - second);
        // The time left is compared with the wait before the minute is added, and an equal time
        // counts as too late.
        return shopinfo.CycleType == LimitTimeType.LTT_SHOP_TIME || OPAManager.GetOPAData<OPADataBase>(activityID) is not { } data ||
            OPAManager.GetOPATimeDown(data, (int)OPActivityState.OPA_STATE_BEGIN) <= wait ? 0 : wait + Minute;
    }

    /// <summary>First one sees what is in it.</summary>
    protected override void OnClickBuyBtn()
    {
        // The values are kept now because the row may show another offer by the time the player
        // agrees in the preview.
        var (view, activity, index) = (View, activityID, shopinfo.Index);
        if (shopinfo.BuyTimes < shopinfo.BuyLimitTimes)
            PreviewAndBuyPanel.Open(CRoleObject.GetOPARewardList(shopinfo.Items) ?? [], () => Buy(view, activity, index), Local(bFree ? "Accept" : "221"));
    }

    /// <summary>
    /// The preview has already asked for consent, so no message box follows.
    /// </summary>
    protected override void Confirm(Action buy) => buy();
}

/// <summary>One package for money.</summary>
public sealed class SaleChargeView : OPAViewBase
{
    /// <summary>
    /// The package belongs to the first activity offered for this panel. This is null without a
    /// role or an activity, and each user of it stops then.
    /// </summary>
    OPALimitChargeData? Data => Role?.GetOPAItems((int)OPAPanelType.SaleChargePanel) is [var first, ..] ? OPAManager.GetOPAData<OPALimitChargeData>(first) : null;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Button"), Buy);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Draw();
    }

    protected override void OnOPADataChange(Args? args)
    {
        // With no data the right side is null, which differs from any id, so the change is passed
        // over.
        if (args is not [int id, ..] || id != Data?.ActivityID)
            return;
        // Any change of this activity ends the request, whatever else it carries.
        Request.End();
        DrawSoon(Draw);
    }

    void Draw()
    {
        if (Data is not { } data || data.GetFristInfo() is not { } package)
            return;
        Write("Tex_Introduce", data.ActivityDesc);
        Write("Text_moneynum", package.Cost.ToString("0.##", CultureInfo.InvariantCulture));
        OPARewardList.Show(Names, "ItemParent", package.ItemIDs);
        SetActivityTimeDown(data);
        // Null takes the mark away again, should the package become available once more.
        Child<Button>("Button").ShowOver(package.BuyTimes < package.BuyLimitTimes ? null : Local("244"));
    }

    void Buy()
    {
        // The limit is checked again with current data, since the button was drawn earlier.
        if (Data is { } data && data.GetFristInfo() is { } package && package.BuyTimes < package.BuyLimitTimes)
            Ask(() => MessageHandler.OnLogicBuyOPALCItem((int)OPACTIVITY_TYPE_LIMIT_CHARGE, data.ActivityID, package.Index));
    }
}

public sealed class SaleChargePanel() : OPASinglePanelBase(OPAPanelType.SaleChargePanel);
