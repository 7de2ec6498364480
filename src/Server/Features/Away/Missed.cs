/*
 * Counts for each kind of activity how often a player missed it, and sells back a part or all of
 * its reward. Joining raises a counter for the day; the new day turns what is lacking into missed
 * times, kept for at most three days' worth, and clears that counter. Offers are the kinds with
 * missed times left, and the client gets them when the player is ready, after a new day and on
 * request. Buying takes the whole price first, then clears the missed times and hands out the
 * reward. All of them go through Kinds, which leaves out what isn't open to the player and adds
 * rows that are lacking.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CRoleObject;
using static Vela.Client.CustomHeader;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

/// <summary>What an activity of the day gives back to whoever has missed it.</summary>
public sealed class MissedActivityTpl : ITemplate<int>
{
    /// <summary>A <see cref="CompensateType"/>.</summary>
    public int ID;
    /// <summary>The row of <see cref="DailyActivityData"/>, and how often a day it counts.</summary>
    public int Activity, Times;
    /// <summary>In thousandths of what the role's level takes.</summary>
    public int Exp;
    /// <summary>
    /// Copper and items are for one missed time as well, and are multiplied by the times when
    /// bought.
    /// </summary>
    public int Copper;
    public string Items = "";
    /// <summary>For one time: a part of it for copper, all for bound gold.</summary>
    public int CostCopper, CostGold;

    public int GetKey() => ID;
}

public sealed class MissedActivityData : TemplateDict<int, MissedActivityTpl>;

/// <summary>Activities that a role didn't join on the last days, from the function on that lets it hunt alone.</summary>
static class Missed
{
    const string Name = "missed_rec", CountedDay = "MissedDay";
    /// <summary>
    /// Column 0 holds the ID of the kind. Missed times last until they are bought, joined ones
    /// until the next day is counted.
    /// </summary>
    const int MissedColumn = 1, JoinedColumn = 2, MostDays = 3;
    const int StateSub = 0, OfferSub = 1, ResultSub = 2;
    const float CopperShare = .6f;

    [Schema]
    static void Declare(ServerSchema schema)
    {
        schema.AddRecord(Name, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.KeepProperty(CountedDay);
    }

    /// <summary>
    /// Walks over the table and not over the record, so it can add rows on the way. Being lazy, it
    /// adds them only as far as the caller reads.
    /// </summary>
    static IEnumerable<(MissedActivityTpl Kind, int Row)> Kinds(Player player)
    {
        if (!player.IsOpen(AFMFunction.AFM_OFFLINE_WORK))
            yield break;
        var missed = player.Record(Name);
        foreach (var kind in player.World.Tables.Get<MissedActivityData>().GetData())
        {
            if (!player.IsOpen(FunctionOf(player, kind)))
                continue;
            if (missed.FindRow(kind.ID) < 0)
                missed.AddRow(kind.ID, 0, 0);
            yield return (kind, missed.FindRow(kind.ID));
        }
    }

    /// <summary>
    /// An activity is open with the function its daily row links to. The row must exist for each
    /// kind in the table.
    /// </summary>
    static AFMFunction FunctionOf(Player player, MissedActivityTpl kind) => (AFMFunction)player.World.Tables.Get<DailyActivityData>().GetTemplate(kind.Activity)!.LinkID;

    static int MissedOf(Player player, int row) => player.Record(Name).GetRow(row)!.GetInt32(MissedColumn, 0);

    [NewDay]
    static void CountDay(Player player)
    {
        // The first time there is no day to compare with, so 0 days count and only the date is
        // kept. Later it is 1 to 3, however long the player was away.
        var days = player.Object.Int(CountedDay) is > 0 and var last ? Math.Clamp(player.World.Today - last, 1, MostDays) : 0;
        player.Object.Set(CountedDay, player.World.Today);
        if (days == 0)
            return;
        foreach (var (kind, row) in Kinds(player))
        {
            // What was joined makes up for one day at most. With 2 times a day, 3 days and 1
            // joined, 5 are missed; joining 4 times instead still leaves 4.
            var more = Math.Max(kind.Times * days - Math.Min(player.Record(Name).GetRow(row)!.GetInt32(JoinedColumn, 0), kind.Times), 0);
            // With 2 times a day no more than 6 are kept: 4 from before and 5 new ones make 6.
            player.Record(Name).SetInt(row, MissedColumn, Math.Min(MissedOf(player, row) + more, kind.Times * MostDays));
            player.Record(Name).SetInt(row, JoinedColumn, 0);
        }
        // Whoever isn't ready yet is told by TellState once he is.
        if (player.IsReady)
            TellState(player);
    }

    [Deed]
    static void Count(Player player, Join join)
    {
        foreach (var (kind, row) in Kinds(player))
            if (kind.Activity == join.Activity)
                player.Record(Name).SetInt(row, JoinedColumn, player.Record(Name).GetRow(row)!.GetInt32(JoinedColumn, 0) + 1);
    }

    /// <summary>
    /// An array, so that the number sent and the offers sent after it come from the same reading.
    /// </summary>
    static (MissedActivityTpl Kind, int Row)[] Offers(Player player) => [.. Kinds(player).Where(offer => MissedOf(player, offer.Row) > 0)];

    static void Tell(Player player, int what, params Args args) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_COMPENSATE_REWARD, [what, .. args]);

    [Ready]
    static void TellState(Player player)
    {
        // Without offers the client hears nothing, not even an empty list.
        if (Offers(player).Length == 0)
            return;
        Tell(player, StateSub);
        TellOffers(player, null);
    }

    /// <summary>
    /// Follows the player's present level. With 50000 to the next level and Exp 25 it is 1250,
    /// rounded down.
    /// </summary>
    static long ExpOf(Player player, MissedActivityTpl kind) => player.Object.Long("PlayerUpgradeExp") * kind.Exp / 1000;

    [Request(CLIENT_CUSTOMMSG_COMPENSATE_DETAIL)]
    static void TellOffers(Player player, ValueList? args)
    {
        var offers = Offers(player);
        Tell(player, OfferSub, [offers.Length, .. offers.SelectMany(offer => Write(offer.Kind, MissedOf(player, offer.Row)))]);

        Args Write(MissedActivityTpl kind, int times)
        {
            var items = Player.Amounts(kind.Items);
            // Amounts are for one time and in full, without the cut for copper. The client reads
            // by position: the number of items tells it how many pairs come before the two prices,
            // gold first.
            return [kind.ID, times, ExpOf(player, kind), (long)kind.Copper, 0, items.Count, .. items.SelectMany(static item => new object[] { item.Key, item.Value }), kind.CostGold, kind.CostCopper];
        }
    }

    [Request(CLIENT_CUSTOMMSG_COMPENSATE_REWARD)]
    static void OnBuy(Player player, ValueList args)
    {
        var (wanted, isForCopper) = (args.GetInt32(0, -1), args.GetInt32(1, 0) == (int)CompensateGetType.CompensateGet_Copper);
        // The times are copied here, since the rows are set to 0 before the reward is worked out.
        // CompensateType_Max asks for all offers at once.
        var offers = Offers(player).Where(offer => wanted == (int)CompensateType.CompensateType_Max || offer.Kind.ID == wanted).Select(offer => (offer.Kind, offer.Row, Times: MissedOf(player, offer.Row))).ToArray();
        var price = offers.Sum(offer => (long)(isForCopper ? offer.Kind.CostCopper : offer.Kind.CostGold) * offer.Times);
        // This also pays: the price for everything wanted is taken in one go, or nothing is
        // bought. Copper from the reward comes later and can't help to pay.
        var result = offers.Length == 0 ? CompensateGetResult.CompensateGetResult_NoneReward
            : isForCopper ? player.AddMoney(CapitalType.CAPITAL_COPPER, -price) ? CompensateGetResult.CompensateGetResult_Succ : CompensateGetResult.CompensateGetResult_CapitalLack
            : player.PayGold(price) is not null ? CompensateGetResult.CompensateGetResult_Succ : CompensateGetResult.CompensateGetResult_CapitalLack;
        if (result != CompensateGetResult.CompensateGetResult_Succ)
        {
            Tell(player, ResultSub, (int)result);
            return;
        }
        foreach (var (_, row, _) in offers)
            player.Record(Name).SetInt(row, MissedColumn, 0);
        // Rounds down, after the times are multiplied in: for copper, one missed time with a
        // single item gives 0.6 and so nothing, two give 1.2 and so one item.
        long Share(long amount) => isForCopper ? (long)(amount * CopperShare) : amount;
        var exp = offers.Sum(offer => Share(ExpOf(player, offer.Kind) * offer.Times));
        foreach (var (kind, _, times) in offers)
        {
            player.AddMoney(CapitalType.CAPITAL_COPPER, Share(kind.Copper * times));
            foreach (var (item, number) in Player.Amounts(kind.Items))
                if (Share(number * times) is > 0 and var some)
                    player.Give(item, (int)some, isTold: false);
        }
        // The last number tells how it was paid: 0 for copper, 1 for gold.
        Tell(player, ResultSub, (int)result, wanted, isForCopper ? 0 : 1);
        player.AddExp(exp); // another level would change what the rest is worth
    }
}
