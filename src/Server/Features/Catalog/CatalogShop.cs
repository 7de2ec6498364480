using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

/// <summary>The cards that somebody is offered. Others come at some hours, and when they are asked for.</summary>
public sealed class CatalogShop : Kept
{
    public sealed class Offer
    {
        public string Card { get; set; } = "";
        public int Left { get; set; }
    }

    public List<Offer> Offers { get; set; } = [];
    /// <summary>The hour at which they came, counted from the beginning of time.</summary>
    public long Hour { get; set; }
}

public partial class Player // the shop of cards
{
    const string ShopManagerRecord = DataViewRecordNameDefine.ShopManagerRecord;
    const int CatalogShopType = (int)ShopType.SHOP_TYPE_CATALOG, CatalogGoods = 6, FreeChanges = 2, ChangePrice = 20;
    const int FreeColumn = 1, PaidColumn = 2;
    const int NoMoreChanges = 631203, SoldOut = 160019;

    // The shop, free and paid changes that were made, how many are free, the money and the price of one more, and what is left open.
    [Schema]
    static void DeclareShopChanges(ServerSchema schema) =>
        schema.AddRecord(ShopManagerRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    [Entering]
    void PrepareCatalogShop()
    {
        if (Record(ShopManagerRecord).FindRow(CatalogShopType) < 0)
            Record(ShopManagerRecord).AddRow(CatalogShopType, 0, 0, FreeChanges, (int)CapitalType.CAPITAL_BIND_GOLD, ChangePrice, 0);
    }

    [NewDay]
    void RenewShopChanges()
    {
        for (var row = 0; row < Record(ShopManagerRecord).GetRowCount(); row++)
        {
            Record(ShopManagerRecord).SetInt(row, FreeColumn, 0);
            Record(ShopManagerRecord).SetInt(row, PaidColumn, 0);
        }
    }

    void OnCatalogShop(ValueList args)
    {
        if (!IsOpen(CRoleObject.AFMFunction.AFM_CATALOG))
            return;
        var shop = CardsOnOffer();
        var refusal = (CLIENT_SUB_MSG)args.GetInt32(0, 0) switch
        {
            CLIENT_SUB_MSG.CS_SUB_SHOP_REFRESH => ChangeCardsOnOffer(shop),
            CLIENT_SUB_MSG.CS_SUB_SHOP_BUY => BuyCard(shop, args.GetInt32(2, 0), args.GetInt32(3, 0)),
            _ => 0,
        };
        if (refusal != 0)
            Notify(refusal);
        if (args.GetInt32(0, 0) != (int)CLIENT_SUB_MSG.CS_SUB_SHOP_BUY || refusal != 0)
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SHOP_INFO,
            [
                (int)SERVER_SUB_MSG.SC_SUB_SHOP_RETRIEVE, CatalogShopType, (int)CapitalType.CAPTIAL_CATALOG, 0, 0, shop.Offers.Count,
                .. shop.Offers.SelectMany((offer, place) => new object[] { place + 1, offer.Card, 0, offer.Left, PriceOfCard(offer), 0, 100f, 0 }),
            ]);
    }

    int PriceOfCard(CatalogShop.Offer offer) => Card(offer.Card)?.composeScore * 4 / 5 ?? 0;

    /// <summary>What is offered now: others than those of the last of the hours at which they change.</summary>
    CatalogShop CardsOnOffer()
    {
        var (shop, now) = (Own<CatalogShop>(), World.Now);
        var hours = TemplateUtilTools.FormatIntDot(ConstantText("CatalogRefreshTime"));
        var hour = hours.Where(hour => hour <= now.Hour).DefaultIfEmpty(hours.DefaultIfEmpty().Max() - 24).Max(); // before the first one it is still yesterday's last
        var came = now.Date.Ticks / TimeSpan.TicksPerHour + hour;
        if (shop.Offers.Count == 0 || shop.Hour < came)
            OfferCards(shop, came);
        return shop;
    }

    void OfferCards(CatalogShop shop, long hour)
    {
        var cards = World.Tables.Get<CatalogCardData>().GetAll().Where(static card => card.composeScore > 0).ToArray();
        World.Random.Shuffle(cards);
        (shop.Offers, shop.Hour) = ([.. cards.Take(CatalogGoods).Select(static card => new CatalogShop.Offer { Card = card.strID, Left = 1 })], hour);
        shop.Changed();
    }

    /// <summary>Some changes a day are free; the others cost bound gold, or gold when there is too little of that.</summary>
    int ChangeCardsOnOffer(CatalogShop shop)
    {
        var (record, row) = (Record(ShopManagerRecord), Record(ShopManagerRecord).FindRow(CatalogShopType));
        var (free, paid) = (record.GetRow(row)!.GetInt32(FreeColumn, 0), record.GetRow(row)!.GetInt32(PaidColumn, 0));
        if (free < FreeChanges)
            record.SetInt(row, FreeColumn, free + 1);
        else if (paid >= Constant("MaxRefreshBGraphy"))
            return NoMoreChanges;
        else if (PayGold(ChangePrice) is not null)
            record.SetInt(row, PaidColumn, paid + 1);
        else
            return TooLittleGoldForCards;
        OfferCards(shop, shop.Hour);
        return 0;
    }

    const int TooLittleGoldForCards = 631204;

    int BuyCard(CatalogShop shop, int place, int count)
    {
        if (shop.Offers.ElementAtOrDefault(place - 1) is not { } offer || count < 1)
            return CardIsMissing;
        if (count > offer.Left)
            return SoldOut;
        if (!AddMoney(CapitalType.CAPTIAL_CATALOG, -(long)PriceOfCard(offer) * count))
            return TooLittleDustForCard;
        offer.Left -= count;
        shop.Changed();
        Give(offer.Card, count, isTold: false);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SHOP_INFO, (int)SERVER_SUB_MSG.SC_SUB_SHOP_BUY_SUC, CatalogShopType, place, offer.Card, offer.Left, count);
        return 0;
    }
}
