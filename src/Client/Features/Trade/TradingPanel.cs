/*
 * Sets up the market panel and its two levels of tabs, and holds the helpers with which items on
 * sale are named, shown in a cell and opened. OnInit binds everything once. OnOpen checks that the
 * market is open to the role, subscribes to its data, starts a timer that ticks each second and
 * goes to the auction tab, which in turn opens its buying page. OnLeave stops the timer and undoes
 * what the selling page registered.
 */
using static Vela.Client.CRoleObject;
using static Vela.Client.TradingDefine;

namespace Vela.Client;

/// <summary>The market: what players sell to each other, and goods whose prices move. Each page is a part of this class.</summary>
public sealed partial class TradingPanel : PanelLogic
{
    const string Ticks = "AuctionTimer";

    UICommonBind bind_Commerce = null!, auctionPart = null!;
    /// <summary>
    /// The actions that BindTab returns, one for each tab, used to open a tab from code. They are
    /// indexed by TradingTab and AuctionTab, so the order in which OnInit lists the tabs must match
    /// those enums.
    /// </summary>
    List<Action> tradingActions = [], auctionActions = [];
    /// <summary>
    /// Pages whose data changes in the background look here before drawing, so it has to be set
    /// before a page is drawn.
    /// </summary>
    AuctionTab curAuctionTab;

    public override void OnInit()
    {
        base.OnInit();
        (bind_Commerce, auctionPart) = (Child<UICommonBind>("CommerceView"), Child<UICommonBind>("AuctionView"));
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        // The auction tab's action reads auctionActions only when it runs, so it may be written
        // here, before that list is filled.
        tradingActions = BindTab(
        [
            Tab(Names, "CommerceTab", "CommerceActive", bind_Commerce, OpenCommerce),
            Tab(Names, "AuctionTab", "AuctionActive", auctionPart, () => auctionActions[(int)AuctionTab.Buy](), static () => Role?.CheckFuncActivity(AFMFunction.AFM_AUCTION, showTip: true) == true),
        ]);
        // The Init calls come before the auction tabs are made, because Tab reads page.sceneObject
        // at once and sellPart is set in InitSelling. Buying and public offers use one page, told
        // apart by the AuctionTab passed to ShowOffers.
        InitBuying(auctionPart.Get<UICommonBind>("BuyView")!);
        InitSelling(auctionPart.Get<UICommonBind>("MyStall")!);
        auctionActions = BindTab(
        [
            Tab(auctionPart, "BugTab", "BuySelect", buyPart, () => ShowOffers(AuctionTab.Buy)),
            Tab(auctionPart, "SellTab", "SellSelect", sellPart, ShowSellPart),
            Tab(auctionPart, "PublicTab", "PublicSelect", buyPart, () => ShowOffers(AuctionTab.Public)),
        ]);
        InitCommerce();
    }

    static ToggleTab Tab(UICommonBind names, string button, string mark, UICommonBind page, Action chosen, ToggleTab.ToggleEnableAction? mayOpen = null) => new()
    {
        btnTab = names.Get<Button>(button), m_ActiveObj = names.Get<SceneObject>(mark), m_TabPanel = page.sceneObject, m_ToggleAction = chosen, m_ToggleEnableAction = mayOpen,
    };

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Returns before anything is subscribed or timed, so a refused opening leaves nothing
        // running. The check covers the whole panel, commerce included.
        if (Role is not { } role || !role.CheckFuncActivity(AFMFunction.AFM_AUCTION, showTip: true))
        {
            HideSelf();
            return;
        }
        // Subscriptions come first and the tab is opened last, so an answer to what the tab asks
        // for finds its listener in place.
        OpenBuying(role);
        OpenSelling(role);
        FollowCommerce(role);
        TimerManager.AddTimerRepeat(Ticks, 1, _ => ShowTimes());
        tradingActions[(int)TradingTab.Auction]();
    }

    protected override void OnLeave()
    {
        // The timer is known by name only, so it must be the name it was started with.
        TimerManager.Destroy(Ticks);
        LeaveSelling();
    }

    // What all pages show

    /// <summary>What something on sale is called.</summary>
    static string GetName(MessageDefine.AuctionItem item) => item.IsPet ? GetString(item.strId, StringType.PetName) : UtilsItem.GetColorName(InfoOf(item));

    /// <summary>
    /// Quality is part of the lookup. Pets have no item info, so callers test IsPet first.
    /// </summary>
    static ItemInfo? InfoOf(MessageDefine.AuctionItem item) => UtilsItem.GetItemInfo(item.strId.ToString(), item.Quality);

    /// <summary>A cell with something on sale. A tap shows it as it is.</summary>
    static NormalItem.NormalItemParam GetNorParam(MessageDefine.AuctionItem item, int count) => new()
    {
        num = count, itemInfo = item.IsPet ? null : InfoOf(item), icon = item.IsPet ? PetConfigData.GetTpl(item.strId)?.sIcon : null,
        btnAction = item.IsPet && item.packStr.Length == 0 ? null : () => ShowAuctionItemTip(item), // of a pet that was sold nothing more is known
    };

    /// <summary>Shows a piece or a pet as it is, whoever has it.</summary>
    internal static void ShowAuctionItemTip(MessageDefine.AuctionItem item)
    {
        // A pet is built from packStr, and GetNorParam gives no tap to a pet without one.
        // Equipment with packStr shows the properties of that very piece; when it is empty the
        // general info for its ID and quality is shown instead. Other things get the common tip.
        if (item.IsPet)
            UIManager.CreatePanel<PetShowPanel>(true, [UtilsItem.HandlePetPropJson(item.packStr, item.strId.ToString())]);
        else if (InfoOf(item) is { IsEquip: true })
            UIManager.CreatePanel<EquipTipsPanel>(true, [ShowTip.OpenType.Chat, new PackDataViewEquipmentItem { itemInfo = item.packStr.Length == 0 ? InfoOf(item) : UtilsItem.HandlePropJson(item.packStr, item.strId.ToString()) }]);
        else
            Instance.Get<ShowTip>()!.ShowItemTip(InfoOf(item), ShowTip.OpenType.None);
    }
}
