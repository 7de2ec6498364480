using System.Globalization;
using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>What is there a few times only.</summary>
public abstract class LimitShopView : OPAListView<OPALimitShopData, OPALimitShopData.ShopItemInfo>
{
    const string SoldOut = "660", FromLevel = "517", ToBuy = "221", Sure = "573";
    const int NeedsVip = 19702;

    /// <summary>Whoever is on sale now; most have no times of their own.</summary>
    protected static bool IsOnSale(OPALimitShopData.ShopItemInfo offer)
    {
        if (offer.StartTime.Length == 0 || offer.EndTime.Length == 0)
            return true;
        var now = UtilTools.GetLocalDataTime().Ticks / TimeSpan.TicksPerSecond;
        return OPAManager.GetTime(offer.StartTime) <= now && now < OPAManager.GetTime(offer.EndTime);
    }

    protected override IEnumerable<OPALimitShopData.ShopItemInfo> Entries(OPALimitShopData data) => data.dicShopItemInfos.Values.Where(IsOnSale).OrderBy(static offer => offer.Index);

    protected static bool IsForMoney(OPALimitShopData.ShopItemInfo offer) => offer.ShopType == LimitShopSubType.LIMIT_SHOP_SUBTYPE_RMB;

    protected static string VipTip(OPALimitShopData.ShopItemInfo offer) =>
        offer.VipLimit == 0 ? "" : Local("252", offer.VipLimit) is var tip && offer.VipLimit <= (Role?.vipLevel ?? 0) ? tip : LabelTool.RedString(tip);

    /// <summary>What it costs now, with the price before when that was higher.</summary>
    protected void FillPrice(UICommonBind row, OPALimitShopData.ShopItemInfo offer)
    {
        string Money(float price) => Local("675", price.ToString("0.##", CultureInfo.InvariantCulture));
        row.Get<Text>("text_nownum")!.text = IsForMoney(offer) ? Money(offer.DiscountCost) : offer.DiscountCost.ToString("0.##", CultureInfo.InvariantCulture);
        row.Get<UIImage>("img_capital")!.sceneObject.SetActive(!IsForMoney(offer));
        BindIcon(row.Get<UIImage>("img_capital"), UtilsItem.GetCapitalIcon((MoneyRecordData.CapitalType)offer.CaptialType));
        var (isCheaper, before) = (offer.OrgCost > offer.DiscountCost, row.Get<Text>("text_originalnum")!);
        before.text = IsForMoney(offer) ? Money(offer.OrgCost) : offer.OrgCost.ToString("0.##", CultureInfo.InvariantCulture);
        before.sceneObject.SetActive(isCheaper);
        row.Get<SceneObject>("text_discountnum")!.SetActive(isCheaper);
        if (isCheaper)
            row.Get<Text>("text_discountnum")!.text = Local("SpecialOff", MathF.Round((1 - offer.DiscountCost / offer.OrgCost) * 100));
    }

    protected void FillBuy(Button buy, OPALimitShopData.ShopItemInfo offer, string? caption = null)
    {
        var isOver = offer.BuyTimes >= offer.BuyLimitTimes;
        buy.ShowReady(WhyNot(offer) is null);
        buy.ShowOver(isOver ? Local("244") : null);
        if (!isOver)
            buy.GetInChildren<Text>(inactive: true)!.text = caption ?? Local(ToBuy);
        BindButton(buy, () => Press(offer));
    }

    static Action? WhyNot(OPALimitShopData.ShopItemInfo offer) =>
        offer.BuyTimes >= offer.BuyLimitTimes ? static () => SystemText.ShowNoneSystemText(SoldOut, 2)
        : offer.LevelLimit > (Role?.mLevel ?? 0) ? () => SystemText.ShowNoneSystemText(Local(FromLevel, offer.LevelLimit), 2)
        : offer.VipLimit > (Role?.vipLevel ?? 0) ? static () => SystemText.ShowNoneSystemText(NeedsVip, null)
        : null;

    protected virtual void Press(OPALimitShopData.ShopItemInfo offer) => Buy(offer.Index);

    /// <summary>What was offered a moment ago may have changed meanwhile.</summary>
    protected void Buy(int index)
    {
        if (Data?.dicShopItemInfos.GetValueOrDefault(index) is not { } offer)
            return;
        if (WhyNot(offer) is { } refusal)
            refusal();
        else if (IsForMoney(offer))
            Send(() => MessageHandler.OnLogicRMBBuyOPALSItem((int)OPACTIVITY_TYPE_LIMIT_SHOP, activityID, index));
        else if (Role?.HaveEnoughMoney((MoneyRecordData.CapitalType)offer.CaptialType, (long)offer.DiscountCost, jumpTo: true, completeCallBack: null, showTip: true) == true)
            Confirm(() => Send(() => MessageHandler.OnLogicBuyOPALSItem((int)OPACTIVITY_TYPE_LIMIT_SHOP, activityID, index, 1)));
    }

    protected virtual void Confirm(Action buy) =>
        SystemPrompt.ShowMsgBox(Local("47"), Local("691"), PromptType.Style.CANCEL_OK, _ => buy(), sureText: Local(Sure));

    void Send(Func<bool> send)
    {
        if (Request.Begin())
            send();
    }
}

public sealed class BuyLimitView : LimitShopView
{
    protected override void Fill(UICommonBind row, OPALimitShopData.ShopItemInfo offer)
    {
        ShowItems(row, "ItemParent", offer.Items);
        row.Get<Text>("Name")!.text = UtilsItem.GetColorName(CRoleObject.GetOPARewardList(offer.Items)?.FirstOrDefault()?.itemInfo);
        row.Get<Text>("text_limittime")!.text = Local("SpecialLeft", Math.Max(0, offer.BuyLimitTimes - offer.BuyTimes), offer.BuyLimitTimes);
        var tip = row.Get<Text>("text_VipLevelTip")!;
        tip.text = VipTip(offer);
        FillPrice(row, offer);
        FillBuy(row.Get<Button>("Button_Achieve")!, offer, offer.LevelLimit > (Role?.mLevel ?? 0) ? Local("644", offer.LevelLimit) : null);
    }
}

/// <summary>Gifts of the day and of the week, for VIPs and others: some for nothing.</summary>
public sealed class OPACycleBuyView : LimitShopView
{
    public const string TIMERKEYOPACYCLEBUYVIEW = "TimerKeyOPACycleBuyView";
    const float SecondsBetweenLooks = 1;
    const int Day = 24 * 60 * 60, Minute = 60;

    int _onSale = -1;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(uiBind!.Get<Button>("Btn_CommonTip"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["Gift"]));
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        MessageHandler.SendCheckOPAData(activityID, (int)OPACTIVITY_TYPE_LIMIT_SHOP);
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
            waits |= IsFree(offer) && offer.BuyTimes >= offer.BuyLimitTimes && offer.CycleType != LimitTimeType.LTT_SHOP_TIME;
        }
        if (waits || onSale != _onSale)
            Draw();
        _onSale = onSale;
    }

    static bool IsFree(OPALimitShopData.ShopItemInfo offer) => offer is { OrgCost: 0, DiscountCost: 0 };
    static string Gift(string key, params Args args) => TextManager.GetString(key, TextManager.StringType.LimitGiftVip, args);

    protected override void Fill(UICommonBind row, OPALimitShopData.ShopItemInfo offer)
    {
        var (left, isFree) = (Math.Max(0, offer.BuyLimitTimes - offer.BuyTimes), IsFree(offer));
        var wait = isFree && left == 0 ? SecondsToNext(offer) : 0;
        row.Get<Text>("Txt_Name")!.text = offer.Flags;
        ShowItems(row, "Items", offer.Items);
        var cycle = offer.CycleType switch { LimitTimeType.LTT_WEEK_TIME => Gift("3"), LimitTimeType.LTT_DAY_TIME => Gift("4"), _ => "" };
        row.Get<Text>("Txt_Times")!.text = wait > 0 ? $"{UtilTools.ConvertSecs(wait)}{Gift("2")}" : $"{cycle}{Gift(isFree ? "6" : "5")}{left}/{offer.BuyLimitTimes}";
        row.Get<Text>("Txt_VipLimit")!.text = VipTip(offer);
        row.Get<SceneObject>("CostPart")!.SetActive(!isFree);
        if (!isFree)
            FillPrice(row, offer);
        FillBuy(row.Get<Button>("Button")!, offer, Local(isFree ? "Accept" : "221"));
    }

    /// <summary>Until it is there again, with a minute for the server; 0 when that isn't before the end.</summary>
    long SecondsToNext(OPALimitShopData.ShopItemInfo offer)
    {
        var (now, second) = (UtilTools.GetLocalDataTime(), UtilTools.GetLocalTotleSecond());
        var days = offer.CycleType == LimitTimeType.LTT_WEEK_TIME ? (8 - (int)now.DayOfWeek) % 7 : 1;
        var wait = (days == 0 ? 7 : days) * Day - second;
        return offer.CycleType == LimitTimeType.LTT_SHOP_TIME || Data is not { } data || OPAManager.GetOPATimeDown(data, (int)OPActivityState.OPA_STATE_BEGIN) <= wait ? 0 : wait + Minute;
    }

    /// <summary>First one sees what is in it.</summary>
    protected override void Press(OPALimitShopData.ShopItemInfo offer)
    {
        if (offer.BuyTimes < offer.BuyLimitTimes)
            PreviewAndBuyPanel.Open(CRoleObject.GetOPARewardList(offer.Items) ?? [], () => Buy(offer.Index), Local(IsFree(offer) ? "Accept" : "221"));
    }

    protected override void Confirm(Action buy) => buy();
}

/// <summary>One package for money.</summary>
public sealed class SaleChargeView : OPAViewBase
{
    OneRequest _request;

    OPALimitChargeData? Data => ObjectManager.mRole?.GetOPAItems((int)OPAPanelType.SaleChargePanel) is [var first, ..] ? OPAManager.GetOPAData<OPALimitChargeData>(first) : null;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(uiBind!.Get<Button>("Button"), Buy);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Draw();
    }

    protected override void OnOPADataChange(Args? args)
    {
        if (args is not [int id, ..] || id != Data?.ActivityID)
            return;
        _request.End();
        DrawSoon(Draw);
    }

    void Draw()
    {
        if (Data is not { } data || data.GetFristInfo() is not { } package)
            return;
        uiBind!.Get<Text>("Tex_Introduce")!.text = data.ActivityDesc;
        uiBind.Get<Text>("Text_moneynum")!.text = TextManager.GetString("675", TextManager.StringType.CommonLocal, [package.Cost.ToString("0.##", CultureInfo.InvariantCulture)]);
        OPARewardList.Show(uiBind, "ItemParent", package.ItemIDs);
        SetActivityTimeDown(data);
        uiBind.Get<Button>("Button")!.ShowOver(package.BuyTimes < package.BuyLimitTimes ? null : TextManager.GetString("244", TextManager.StringType.CommonLocal));
    }

    void Buy()
    {
        if (Data is { } data && data.GetFristInfo() is { } package && package.BuyTimes < package.BuyLimitTimes && _request.Begin())
            MessageHandler.OnLogicBuyOPALCItem((int)OPACTIVITY_TYPE_LIMIT_CHARGE, data.ActivityID, package.Index);
    }
}

public sealed class SaleChargePanel() : OPASinglePanelBase(OPAPanelType.SaleChargePanel);
