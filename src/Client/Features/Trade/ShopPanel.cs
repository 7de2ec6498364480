using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>Ways into the shop: a page, or a tab on one.</summary>
public enum ShopEnum
{
    Null, GoldShop, BindGoldShop, TSilverShop, OtherShop, SmeltShop, AreanShop, GenieShop, RechargeShop, TokenShop, CountShop, FashionShop, TreasureShop, ResShop,
    LuckyShop, WeddingShop, MarryShop, LimitShop, TersonShop, BindOtherShop, SpiritShop, SilverShop,
}

/// <summary>
/// The shops: a page for each currency, tabs on it, and the goods of the chosen one. Opened with a <see cref="ShopEnum"/> it begins
/// there, and with the id of an item it offers that at once.
/// </summary>
public partial class ShopPanel : PanelLogic
{
    readonly List<GoodInfo> goodInfos = [];
    ShopPage curShopPage;
    /// <summary>The chosen tab on it, and the one that the next page begins with.</summary>
    int curShopSubPage, mustShopSubPage = 1;
    /// <summary>What the player came for.</summary>
    string curSelectShopItem = "";
    CapitalType curCapitalType = CapitalType.CAPITAL_MIN_TYPE;

    UIImage _capitalIcon = null!;
    Text _capitalNum = null!;

    /// <summary>The shop, and what to buy there.</summary>
    [WayIn]
    static Args Arguments(Args usual, Args given) => usual.Length == 0 ? [] : [.. usual, WayInAttribute.ThingOf(given)];

    public override void OnInit()
    {
        base.OnInit();
        (_capitalIcon, _capitalNum) = (Child<UIImage>("img_CapitalIcon"), Child<Text>("txt_CapitalNum"));
        BindButton(Child<Button>("button_Close"), HideSelf);
        BindButton(Child<Button>("btn_CapitalTip"), () => Instance.Get<ShowTip>()!.ShowItemTip(UtilsItem.GetCapitalItemInfo(curCapitalType), ShowTip.OpenType.None), ButtonAniType.none);
        InitTabs();
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        curSelectShopItem = "";
        if (showParams is [{ } shop, .. var item])
        {
            ChooseShop((ShopEnum)shop);
            mustShopSubPage = curShopSubPage;
            curSelectShopItem = item is [{ } id, ..] ? id.ToString()! : "";
        }
        SwitchPageOn();
    }

    void ChooseShop(ShopEnum shop)
    {
        (curShopPage, curShopSubPage) = shop switch
        {
            ShopEnum.GoldShop => (ShopPage.GoldShop, mustShopSubPage),
            ShopEnum.BindGoldShop => (ShopPage.BindGoldShop, mustShopSubPage),
            ShopEnum.TSilverShop => (ShopPage.TSilverShop, mustShopSubPage),
            ShopEnum.OtherShop => (ShopPage.OtherShop, mustShopSubPage),
            ShopEnum.SilverShop => (ShopPage.SiliverShop, mustShopSubPage),
            ShopEnum.CountShop => (ShopPage.GoldShop, 1),
            ShopEnum.TreasureShop => (ShopPage.GoldShop, 2),
            ShopEnum.ResShop => (ShopPage.GoldShop, 3),
            ShopEnum.FashionShop => (ShopPage.GoldShop, 4),
            ShopEnum.MarryShop => (ShopPage.GoldShop, 5),
            ShopEnum.LimitShop => (ShopPage.BindGoldShop, 1),
            ShopEnum.TersonShop => (ShopPage.BindGoldShop, 2),
            ShopEnum.BindOtherShop => (ShopPage.BindGoldShop, 3),
            ShopEnum.AreanShop => (ShopPage.OtherShop, 1),
            ShopEnum.GenieShop => (ShopPage.OtherShop, 2),
            ShopEnum.SmeltShop => (ShopPage.OtherShop, 3),
            ShopEnum.TokenShop => (ShopPage.OtherShop, 4),
            ShopEnum.LuckyShop => (ShopPage.OtherShop, 5),
            ShopEnum.SpiritShop => (ShopPage.OtherShop, 6),
            _ => (curShopPage, curShopSubPage),
        };
    }

    protected override void OnLeave()
    {
        ForgetCapital();
        curShopPage = ShopPage.Null;
    }

    // The goods

    /// <summary>Lists the goods of the chosen tab, as far as the role may see them.</summary>
    public void ShowGoods()
    {
        ShowCapital();
        goodInfos.Clear();
        if (curShopSubType1 is not null && curShopSubType2 is not null && Role?.GetShopGoods(curShopPage, curShopSubType1.type, curShopSubType2.type) is { } goods)
            goodInfos.AddRange(goods.Where(static good => good.limitLevel <= Role!.mLevel));
        ShowRows();
    }

    void ShowRows() => Child<LoopList>("scroll_ShopList").Show(goodInfos, (ShopGoodItem row, GoodInfo good) =>
    {
        row.Open([good]);
        if (curSelectShopItem != good.strID)
            return;
        curSelectShopItem = "";
        row.Buy();
    }, from: goodInfos.FindLastIndex(good => good.strID == curSelectShopItem));

    /// <summary>Until it is known what the chosen tab has.</summary>
    void ClearGoods()
    {
        goodInfos.Clear();
        ShowRows();
    }

    /// <summary>Something was bought: its number is another one.</summary>
    public void RefreshGood(GoodInfo good, int index) => ShowRows();

    // What the player can spend here

    CapitalType CapitalOfPage => curShopPage switch
    {
        ShopPage.BindGoldShop => CapitalType.CAPITAL_BIND_GOLD,
        ShopPage.TSilverShop => CapitalType.CAPITAL_COPPER,
        ShopPage.SiliverShop => CapitalType.CAPITAL_TSILVER,
        ShopPage.OtherShop => curShopSubPage switch
        {
            1 => CapitalType.CAPITAL_AREAN,
            2 => CapitalType.CAPITAL_GENIE,
            3 => CapitalType.CAPITAL_SMELT,
            4 => CapitalType.CAPITAL_Token,
            6 => CapitalType.CAPITAL_SPIRIT,
            _ => CapitalType.CAPITAL_LUCKY_DRAW,
        },
        _ => CapitalType.CAPITAL_GOLD,
    };

    void ShowCapital()
    {
        var capital = CapitalOfPage;
        if (capital == curCapitalType)
            return;
        ForgetCapital();
        curCapitalType = capital;
        BindIcon(_capitalIcon, UtilsItem.GetCapitalIcon(capital));
        Role?.moneyData.RegistMoneyCallback(capital, ShowAmount, firstCall: true);
    }

    void ShowAmount(long amount) => _capitalNum.text = amount.ToString();

    void ForgetCapital()
    {
        if (curCapitalType != CapitalType.CAPITAL_MIN_TYPE)
            Role?.moneyData.UnRegistMoneyCallback(curCapitalType, ShowAmount);
        curCapitalType = CapitalType.CAPITAL_MIN_TYPE;
    }
}
