/*
 * Sells limited offers, for money of the game or as paid products, and, in Exchanges, trades
 * things for others. Requests pass through Offers.Find, which checks time, limit, level and VIP
 * level and tells the player of a refusal. Buy and Exchange then take the price, raise the count
 * and give the items, in that order. Order only starts a payment; Count raises the count when the
 * payment arrives. Counts are kept per player and run under the keys of KeyOf, and exchanges open
 * to all also keep a common count in the run's Together.
 */
using static Vela.Client.OPActivityType;

namespace Vela.Server;

/// <summary>Shops in which a player can buy each thing a few times, with money of the game or play money.</summary>
static class Offers
{
    const int SoldOut = 620504, NotForYou = 620505;
    internal const int LacksThings = 620506;

    /// <summary>
    /// An offer with a product is shown as one for real money, one without as one for money of the
    /// game; Find separates them by the same test. Indexes must differ within a run, or
    /// ToDictionary throws.
    /// </summary>
    [Special(OPACTIVITY_TYPE_LIMIT_SHOP)]
    static OPADataBase Describe(Player player, SpecialRun run) => new OPALimitShopData
    {
        dicShopItemInfos = run.Entries.ToDictionary(static offer => offer.Index, offer => new OPALimitShopData.ShopItemInfo
        {
            Index = offer.Index, ShopType = offer.Product.Length > 0 ? LimitShopSubType.LIMIT_SHOP_SUBTYPE_RMB : LimitShopSubType.LIMIT_SHOP_SUBTYPE_GOLD,
            VipLimit = offer.Vip, LevelLimit = offer.Level, Items = offer.Items, Flags = offer.Name, DisplayStr = offer.Shows,
            CaptialType = (int)offer.Money, OrgCost = offer.OldPrice, DiscountCost = PriceOf(player.World, offer), BuyLimitTimes = offer.Limit, BuyTimes = Bought(player, run, offer), CycleType = offer.Cycle,
        }),
    };

    [Special(OPACTIVITY_TYPE_LIMIT_CHARGE)]
    static OPADataBase DescribePackages(Player player, SpecialRun run) => new OPALimitChargeData
    {
        dicShopItemInfos = run.Entries.ToDictionary(static offer => offer.Index, offer => new OPALimitChargeData.ShopItemInfo
        {
            Index = offer.Index, ItemIDs = offer.Items, Cost = PriceOf(player.World, offer), BuyLimitTimes = offer.Limit, BuyTimes = Bought(player, run, offer),
        }),
    };

    /// <summary>
    /// A product's price comes from its own row, with the discount as the percentage still to be
    /// paid: 30 at 80 is 24. Without a product, or without a row for it, the offer's own price
    /// holds.
    /// </summary>
    static float PriceOf(World world, SpecialEntryTpl offer) =>
        offer.Product.Length > 0 && world.Tables.Get<PayProductData>().GetTemplate(offer.Product) is { } product ? product.Price * product.Discount / 100 : offer.Price;

    /// <summary>What was bought on another day, or in another week, doesn't count where the offer is there anew.</summary>
    static string KeyOf(World world, SpecialEntryTpl offer) => offer.Cycle switch
    {
        LimitTimeType.LTT_DAY_TIME => $"bought{offer.Index}-{world.Today}",
        LimitTimeType.LTT_WEEK_TIME => $"bought{offer.Index}-w{world.Today / 7}", // day 0 was a Monday
        _ => $"bought{offer.Index}",
    };

    /// <summary>
    /// Reads under the key of today. For offer 3 on day 15 that is "bought3-15" if it renews daily,
    /// "bought3-w2" if weekly (15 / 7 = 2), and "bought3" otherwise. A new day or week thus starts
    /// from a new key, and nothing needs resetting.
    /// </summary>
    internal static int Bought(Player player, SpecialRun run, SpecialEntryTpl offer) => (int)Specials.Count(player, run, KeyOf(player.World, offer));

    /// <summary>
    /// Sets the total rather than adding to it, so callers pass Bought plus what is new. Both must
    /// use KeyOf, or the limit would be checked against another count.
    /// </summary>
    internal static void SetBought(Player player, SpecialRun run, SpecialEntryTpl offer, int count) => Specials.SetCount(player, run, KeyOf(player.World, offer), count);

    /// <summary>The offer; none, and the player told why, when it can't be had so many times.</summary>
    /// <param name="isProduct">One that is paid with money.</param>
    internal static SpecialEntryTpl? Find(Player player, SpecialRun run, int index, int count, bool isProduct = false)
    {
        // The comparison with 0 binds first: an offer with a product is found only when isProduct
        // is true, one without only when it is false. So Buy can't sell a paid product for money
        // of the game.
        var offer = run.Entries.FirstOrDefault(entry => entry.Index == index && isProduct == entry.Product.Length > 0);
        var isOpen = run.State == OPActivityState.OPA_STATE_BEGIN || run.Kind.Type == OPACTIVITY_TYPE_FESTIVE_EXCHANGE; // what one has found is good for something until that goes
        // With a limit of 5 and 3 bought, a count of 2 passes and 3 is refused. Counts below 1 are
        // refused too, since a negative one would turn the price in Buy into a gain. The test for
        // null must precede the use of the offer's level.
        var refusal = !isOpen ? Specials.IsOver : offer is null || count < 1 || count > offer.Limit - Bought(player, run, offer) ? SoldOut
            : player.Level < offer.Level || player.Object.Int("VipLevel") < offer.Vip ? NotForYou : 0;
        if (refusal != 0)
            player.Notify(refusal);
        // Callers need only return on null, as the player has been notified by then.
        return refusal == 0 ? offer : null;
    }

    [SpecialRequest(OPACTIVITY_TYPE_LIMIT_SHOP, C2S_OPALimitShopMsg.C2S_OPA_LIMIT_SHOP_MSG_BUY)]
    static void Buy(Player player, SpecialRun run, ValueReader args)
    {
        // The values are read from left to right, so the index must come before the count in the
        // message.
        var (index, count) = (args.Int(), args.Int());
        if (Find(player, run, index, count) is not { } offer)
            return;
        // The price becomes a long before it is multiplied: 3,000,000 times 1000 exceeds an int.
        // Nothing has been counted or given yet, so a failed payment can simply return.
        if (!player.AddMoney(offer.Money, -(long)offer.Price * count))
        {
            player.Notify(LacksThings);
            return;
        }
        // Counted before TellBought, which reads the count again for its answer.
        SetBought(player, run, offer, Bought(player, run, offer) + count);
        Specials.Give(player, offer.Items, count);
        TellBought(player, run, offer);
    }

    [SpecialRequest(OPACTIVITY_TYPE_LIMIT_SHOP, C2S_OPALimitShopMsg.C2S_OPA_LIMIT_SHOP_MSG_RMB_BUY)]
    [SpecialRequest(OPACTIVITY_TYPE_LIMIT_CHARGE, C2S_OPALimitChargeMsg.C2S_OPA_LIMIT_CHARGE_MSG_BUY)]
    static void Order(Player player, SpecialRun run, ValueReader args)
    {
        player.BookPayments(); // what is paid counts
        // The count stays as it is here and rises only in Count, once the payment is there. The
        // text that goes along with the order is read only if the offer was found.
        if (Find(player, run, args.Int(), count: 1, isProduct: true) is { } offer)
            player.Order(offer.Product, args.Text());
    }

    /// <summary>The product has brought the things already.</summary>
    [Deed]
    static void Count(Player player, Payment payment)
    {
        // One payment counts for each running offer that names its product, in shops and packages
        // alike. Limits aren't asked here: the payment has been made.
        foreach (var run in Specials.Running(player.World, OPACTIVITY_TYPE_LIMIT_SHOP).Concat(Specials.Running(player.World, OPACTIVITY_TYPE_LIMIT_CHARGE)).ToArray())
            foreach (var offer in run.Entries.Where(offer => offer.Product == payment.Product.ID))
            {
                SetBought(player, run, offer, Bought(player, run, offer) + 1);
                TellBought(player, run, offer);
            }
    }

    static void TellBought(Player player, SpecialRun run, SpecialEntryTpl offer)
    {
        // Shops have a short message for one offer; for packages the whole data is sent anew.
        if (run.Kind.Type == OPACTIVITY_TYPE_LIMIT_SHOP)
            Specials.Send(player, run, S2C_OPALimitShopMsg.S2C_OPA_LIMIT_SHOP_MSG_BUY_RESULT, run.Kind.ID, offer.Index, offer.Limit, Bought(player, run, offer));
        else
            Specials.SendData(player, run);
    }

    /// <summary>Some of it is there anew.</summary>
    [NewDay]
    static void Renew(Player player)
    {
        // The counts renew by their keys, so only the clients' pages need refreshing. Weekly
        // offers cause this daily as well, though their key changes only every seventh day.
        foreach (var run in Specials.Running(player.World, OPACTIVITY_TYPE_LIMIT_SHOP))
            if (run.Entries.Any(static offer => offer.Cycle != LimitTimeType.LTT_SHOP_TIME))
                Specials.SendData(player, run);
    }
}

/// <summary>Things for better things.</summary>
static class Exchanges
{
    const int NoneLeft = 620504;

    /// <summary>
    /// GlobalBuyLimit is what is left for everybody, while SelfBuyLimit is the player's full limit,
    /// with the number used beside it.
    /// </summary>
    [Special(OPACTIVITY_TYPE_EXCHANGE)]
    static OPADataBase Describe(Player player, SpecialRun run) => new OPAExchangeData
    {
        diccShopItemInfos = run.Entries.ToDictionary(static one => one.Index, one => new OPAExchangeData.ShopItemInfo
        {
            Index = one.Index, LevelLimit = one.Level, VipLevelLimit = one.Vip, GlobalBuyLimit = LeftForAll(run, one), SelfBuyLimit = one.Limit, SelfBuyCount = Offers.Bought(player, run, one),
            GetItemInfo = one.Items, CostCapital = one.CostCapital, CostItem = one.CostItem,
        }),
    };

    /// <summary>
    /// Here no common limit is sent, and Exchange doesn't check one for this type.
    /// </summary>
    [Special(OPACTIVITY_TYPE_FESTIVE_EXCHANGE)]
    static OPADataBase DescribeFestive(Player player, SpecialRun run) => new OPATreatureData
    {
        ActivityType = FestiveExchangeType.FESTIVE_EXCHANGE_NORMAL,
        dicShopItemInfos = run.Entries.ToDictionary(static one => one.Index, one => new OPATreatureData.ShopItemInfo
        {
            Index = one.Index, SelfBuyLimit = one.Limit, SelfBuyCount = Offers.Bought(player, run, one), Items = one.Items, CostCapital = one.CostCapital, CostItem = one.CostItem,
        }),
    };

    /// <summary>
    /// Of 100 for all, with 30 had, 70 are left; before the first exchange there is no entry, which
    /// counts as 0.
    /// </summary>
    static int LeftForAll(SpecialRun run, SpecialEntryTpl one) => one.ForAll - (int)run.Together.GetValueOrDefault($"had{one.Index}");

    [SpecialRequest(OPACTIVITY_TYPE_EXCHANGE, C2S_OPAExchangeMsg.C2S_OPA_EXCHANGE_MSG_EXCHANGE)]
    [SpecialRequest(OPACTIVITY_TYPE_FESTIVE_EXCHANGE, C2S_OPAFestiveExchangeMsg.C2S_OPA_FESTIVE_EXCHANGE_MSG_EXCHANGE)]
    static void Exchange(Player player, SpecialRun run, ValueReader args)
    {
        var (index, count) = (args.Int(), args.Int());
        if (Offers.Find(player, run, index, count) is not { } one)
            return;
        var isForAll = run.Kind.Type == OPACTIVITY_TYPE_EXCHANGE;
        // Checked before Pay, so nothing is taken when too few are left for all. The player's own
        // limit has been checked by Find.
        if (isForAll && LeftForAll(run, one) < count)
        {
            player.Notify(NoneLeft);
            return;
        }
        // Pay is the last step that can refuse. Once it returns true the costs are gone, and the
        // count and the items must follow.
        if (!Pay(player, one, count))
        {
            player.Notify(Offers.LacksThings);
            return;
        }
        Offers.SetBought(player, run, one, Offers.Bought(player, run, one) + count);
        Specials.Give(player, one.Items, count);
        Specials.Send(player, run, S2C_OPAExchangeMsg.S2C_OPA_EXCHANGE_MSG_EXCHANGE_RESULT, run.Kind.ID, one.Index, one.Limit, Offers.Bought(player, run, one));
        if (!isForAll)
            return;
        // The common count rises by the number exchanged, not by one. It has to be stored before
        // the loop, as LeftForAll reads it for what clients are told.
        run.Together[$"had{one.Index}"] = run.Together.GetValueOrDefault($"had{one.Index}") + count;
        run.Changed();
        foreach (var other in player.World.Players.Where(static other => other.HasClient))
            Specials.Send(other, run, S2C_OPAExchangeMsg.S2C_OPA_EXCHANGE_MSG_LIMIT_SERVER_NUM, run.Kind.ID, one.Index, LeftForAll(run, one));
    }

    /// <summary>All of it, or nothing.</summary>
    static bool Pay(Player player, SpecialEntryTpl one, int count)
    {
        // Costs in money are keyed by ID, which is turned into the type that Money and AddMoney
        // take. Amounts are multiplied as long, so a large count can't overflow an int.
        var money = Player.Amounts(one.CostCapital).Select(cost => (Type: UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(cost.Key)), Amount: (long)cost.Value * count)).ToArray();
        var things = Player.Amounts(one.CostItem).Select(cost => (cost.Key, Amount: (long)cost.Value * count)).ToArray();
        // Both kinds of cost are compared before either is taken; otherwise a lack of things would
        // be found after the money had gone. With no costs at all, this passes.
        if (money.Any(cost => player.Money(cost.Type) < cost.Amount) || things.Any(cost => player.CountOf(cost.Key) < cost.Amount))
            return false;
        foreach (var (type, amount) in money)
            player.AddMoney(type, -amount);
        foreach (var (item, amount) in things)
            player.Take(item, (int)amount);
        return true;
    }
}
