/*
 * Sells refills of a shop's daily goods for gold. OnShop calls OfferRefill, which sends the price
 * and the refills made and allowed; OnRefill then checks the conditions again, takes the gold,
 * counts the refill and lists the shop anew.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

public partial class Player // shelves that are filled before the next day, for gold
{
    const int RefillPrice = 20, TooLittleMoney = 140010;

    /// <summary>One more for every second VIP level.</summary>
    int MostRefills => 1 + (HasVipRunOut ? 0 : Object.Int("VipLevel")) / 2;

    int RefillsOf(int shop) => Record(ShopManagerRecord).GetRow(Record(ShopManagerRecord).FindRow(shop))?.GetInt32(PaidColumn, 0) ?? 0;

    /// <summary>
    /// One good with none left is enough. Goods without a daily limit never count, as Left gives
    /// AnyNumber for them.
    /// </summary>
    bool IsSoldOut(int shop) => GoodsOf(shop).Any(entry => Left(entry.Good) == 0);

    /// <summary>False where nothing can be filled.</summary>
    bool OfferRefill(int shop)
    {
        if (ShopRules.Of(shop).Refill is not { } kind || !IsSoldOut(shop))
            return false;
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_BUY_INFO, (int)kind, RefillPrice, RefillsOf(shop), MostRefills, shop);
        return true;
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_BUY_INFO)]
    void OnRefill(ValueList args)
    {
        var shop = args.GetInt32(1, 0);
        // At VIP level 5 the most is 1 + 5 / 2 = 3, so this passes with 0, 1 or 2 made.
        if (ShopRules.Of(shop).Refill is not { } kind || (int)kind != args.GetInt32(0, 0) || !IsSoldOut(shop) || RefillsOf(shop) is var made && made >= MostRefills)
            return;
        if (!AddMoney(CapitalType.CAPITAL_GOLD, -RefillPrice))
        {
            Notify(TooLittleMoney);
            return;
        }
        var record = Record(ShopManagerRecord);
        // The counter needs a row to stand in, and a shop may not have one yet.
        if (record.FindRow(shop) < 0)
            record.AddRow(shop, 0, 0, 0, (int)CapitalType.CAPITAL_GOLD, RefillPrice, 0);
        record.SetInt(record.FindRow(shop), PaidColumn, made + 1);
        // Every good of the shop starts again at 0 bought, not just those sold out.
        foreach (var (_, good) in GoodsOf(shop))
            Object.Set(BoughtOf(good), 0);
        ListGoods(shop);
    }
}
