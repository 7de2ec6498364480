/*
 * Fills the one dialog that serves both for offering something new and for dealing with a stall
 * that is already there. ShowAuctionPutOnInfo opens it for a Good, with a price to set and others'
 * offers beside it; ShowAuctionPutOutInfo opens it for a stall, with price and count fixed. Both
 * go through OpenPutPart first, which sets _putGood, and that field tells the price pad and the
 * list of others which case it is. Both bind the same two buttons to their own actions, and
 * ClosePutPart hides the dialog.
 */
using static Vela.Client.MoneyRecordData;
using AuctionItem = Vela.Client.MessageDefine.AuctionItem;

namespace Vela.Client;

public sealed partial class TradingPanel // putting something on sale, and taking it back
{
    UICommonBind auctionPutPart = null!;
    HowMany _putCount = null!;
    /// <summary>What goes on sale; none while it is about a stall that is there.</summary>
    Good? _putGood;
    /// <summary>
    /// The price of one piece, in either case. It can stand below the minimum while the player is
    /// typing; PutOnItem settles that.
    /// </summary>
    int _putPrice;

    /// <summary>In the same words as on the buttons: the one that acts, and the one beside it.</summary>
    void NameButtons(string act, string beside)
    {
        foreach (var label in (string[])["title", "sellButton"])
            auctionPutPart.Write(label, Local(act));
        auctionPutPart.Write("sureText", Local(beside));
    }

    void InitPutPart(UICommonBind names)
    {
        (auctionPutPart, _putCount) = (names, names.Get<HowMany>("Count")!);
        BindButton(names.Get<Button>("Button"), () =>
        {
            // The pad opens only for a new offer, within the bounds of the good's row, and hands
            // its number to SetPrice.
            if (_putGood is { Row: var row })
                NumInputPanel.ShowInputPanel(row.TradPriceMin, row.TradePriceMax, _putPrice, SetPrice);
        });
        BindButton(names.Get<Button>("btnShowRef"), () => names.Show("AnotherPrice", !names.Get<SceneObject>("AnotherPrice")!.activeSelf));
    }

    void SetPrice(long price)
    {
        _putPrice = (int)price;
        DrawSum();
    }

    /// <summary>The whole price, and what the stall costs.</summary>
    void DrawSum()
    {
        auctionPutPart.Write("Price", _putPrice.ToString());
        // Multiplied as long, since a price of 3,000,000 for 999 pieces is 2,997,000,000, more
        // than an int holds.
        auctionPutPart.Get<PriceTag>("TotalPrice")!.Show(CapitalType.CAPITAL_TSILVER, (long)_putPrice * _putCount.Value, judge: false);
        auctionPutPart.Get<PriceTag>("TradePrice")!.Show(CapitalType.CAPITAL_COPPER, GetStallMoney());
    }

    int GetStallMoney() =>
        TradeRules.Fee(GameConfigManager.GetFloatVal("StallRate"), _putPrice, _putCount.Value, GameConfigManager.GetIntVal("StallMin"), GameConfigManager.GetIntVal("StallMax"));

    /// <summary>What only a new offer has: a price and a number to choose, and what others ask.</summary>
    void OpenPutPart(Good? good)
    {
        // Set before anything is drawn, because ShowAuctionPutOnOther does nothing while it is
        // null.
        _putGood = good;
        auctionPutPart.sceneObject.SetActive(true);
        auctionPutPart.Show("AnotherPrice", good is not null);
        auctionPutPart.Show("btnShowRef", good is not null);
        auctionPutPart.Get<Button>("Button")!.interactable = good is not null;
        _putCount.sceneObject.SetActive(good is { Count: > 1 }); // else there is nothing to choose
    }

    void ShowAuctionPutOnInfo(Good good)
    {
        OpenPutPart(good);
        NameButtons("PutOn", "Cancel");
        auctionPutPart.Show("StallCost", true);
        // The offer starts at the lowest price allowed. It has to be set before DrawSum, which
        // reads it.
        _putPrice = good.Row.TradPriceMin;
        auctionPutPart.Get<ItemPlace>("ItemPoint")!.Show(ParamOf(good, () => ShowTipOf(good)));
        // A Good has either a Pet or a Piece, so without a pet name the piece is there to be
        // named.
        auctionPutPart.Write("Name", good.Pet?.petName ?? UtilsItem.GetColorName(good.Piece!.itemInfo));
        _putCount.Begin(1, good.Count, 1, _ => DrawSum());
        DrawSum();
        BindButton(auctionPutPart.Get<Button>("sure"), () => PutOnItem(good));
        BindButton(auctionPutPart.Get<Button>("cancel"), ClosePutPart);
        // Shows at once what the list at hand contains. The request below then brings the rest,
        // and role.auctionSingleInfoDelegate calls the same method again.
        ShowAuctionPutOnOther(null);
        MessageHandler.OnLogicAuctionInfo(good.Row.TradeCate); // what others ask for the same
    }

    void ClosePutPart() => auctionPutPart.sceneObject.SetActive(false);

    static void ShowTipOf(Good good)
    {
        // Equipment gets its own panel and other pieces the common tip. A pet has no Piece, so
        // nothing opens for it.
        if (good.Piece is { itemInfo: EquipItemInfo { IsEquip: true } gear })
            UIManager.CreatePanel<EquipTipsPanel>(true, [ShowTip.OpenType.Chat, new PackDataViewEquipmentItem { itemInfo = gear }]);
        else if (good.Piece is not null)
            Instance.Get<ShowTip>()!.ShowItemTip(good.Piece.itemInfo, ShowTip.OpenType.None);
    }

    void PutOnItem(Good good)
    {
        // A tap that comes after the dialog has closed puts nothing on sale.
        if (Role is not { } role || !auctionPutPart.sceneObject.activeSelf)
            return;
        // A half-typed price cannot be refused earlier. With a minimum of 50 and 12 typed, the
        // price is raised to 50, the player is told, and the dialog stays open for a second tap.
        if (_putPrice < good.Row.TradPriceMin) // the pad tells each key
        {
            SetPrice(good.Row.TradPriceMin);
            SystemText.ShowNoneSystemText(Local("AuctionPanelTooCheap", good.Row.TradPriceMin), 2);
            return;
        }
        // Takes the lowest free slot, counted from 1: with 1 and 3 taken it is 2. With none free
        // nothing is sent, and the dialog closes all the same.
        for (var slot = 1; slot <= TradeRules.MostStalls; slot++)
            if (!role.auctionSellingRecordData.HasKey(slot))
            {
                MessageHandler.OnLogicPutOnAuction(slot, good.Uid, _putPrice, _putCount.Value, good.Row.ItemType);
                break;
            }
        ClosePutPart();
    }

    void ShowAuctionPutOutInfo(AuctionSellingRecordItem stall, AuctionItem item)
    {
        OpenPutPart(null);
        // Taken once at opening, so the buttons act on what the player was shown even if the
        // stall's time runs out meanwhile.
        var (slot, price, isOver) = (stall.index, stall.price, IsOver(stall));
        NameButtons("PutOut", isOver ? "RePutOn" : "Cancel");
        auctionPutPart.Show("StallCost", isOver); // taken back it costs nothing
        auctionPutPart.Get<ItemPlace>("ItemPoint")!.Show(GetNorParam(item, item.Left));
        auctionPutPart.Write("Name", GetName(item));
        _putPrice = price;
        // Lowest, highest and current count are the same, as a stall is handled whole. No callback
        // is given, so DrawSum is called by hand.
        _putCount.Begin(item.Left, item.Left, item.Left);
        DrawSum();
        BindButton(auctionPutPart.Get<Button>("sure"), () =>
        {
            MessageHandler.OnLogicPutOutAuction(slot);
            ClosePutPart();
        });
        // Only a stall whose time is over is offered again from here, in its slot and at its old
        // price; otherwise this button just closes.
        BindButton(auctionPutPart.Get<Button>("cancel"), () =>
        {
            if (isOver)
                MessageHandler.OnLogicRePutOn(slot, price);
            ClosePutPart();
        });
    }

    /// <summary>What others ask for the same, once the server has said it.</summary>
    void ShowAuctionPutOnOther(Args? args)
    {
        if (_putGood is not { } good || !auctionPutPart.sceneObject.activeSelf)
            return;
        // Offers with the same row, without the role's own stalls, cheapest first. The comparison
        // with true lets offers through when there is no role to ask.
        var others = (Role?.auctionItemList ?? []).Where(item => item.Row == good.Row && Role?.auctionSellingRecordData.HasAuctionSelling(item.id) != true).OrderBy(static item => item.price).ToArray();
        auctionPutPart.Show("NoOthers", others.Length == 0);
        auctionPutPart.Get<LoopList>("ShowAuctionPutOnOther")!.Show(others, FillStall);
    }
}
