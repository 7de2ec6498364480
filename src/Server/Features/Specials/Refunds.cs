/*
 * Turns payments into a refund that players claim in daily shares while the activity runs or its
 * results show. Count adds each payment to a counter, and Shares derives from it and from the
 * activity's Param what each kind of money owes in all, still owes and gives today. Take pays
 * those shares out and records them, while Tell, Remind and Renew only inform the client. All
 * counters live in Specials under the run's version, so a new run starts from zero.
 */
using System.Globalization;
using static Vela.Client.OPActivityType;

namespace Vela.Server;

/// <summary>A part of what is paid comes back, day by day, in two kinds of money: "CapitalGold:0.1,CapitalBindGold:0.5;5" for so much of the gold in all, in five days.</summary>
static class Refunds
{
    const string Paid = "paid", TakenOn = "takenOn", Taken = "taken";
    /// <summary>
    /// Info and Claim are what clients ask for, Waits and HasChanged what they are told, so Claim
    /// and Waits can share a number.
    /// </summary>
    const int Info = 0, Claim = 1, Waits = 1, HasChanged = 2, NotYet = 620502, GoldForPrice = 100;

    /// <summary>What is left of a kind of money, and what of it comes today.</summary>
    readonly record struct Share(MoneyRecordData.CapitalType Money, int Total, int Left, int Today);

    /// <summary>
    /// Counts calendar dates from 1, not spans of 24 hours. It must not start at 0, because a
    /// TakenOn that was never set reads as 0 and the first day would seem taken.
    /// </summary>
    static int Day(Player player, SpecialRun run) => (player.World.Now.Date - run.Begins.Date).Days + 1;

    static Share[] Shares(Player player, SpecialRun run)
    {
        if (run.Kind.Param.Split(';') is not [var kinds, var days])
            throw new FormatException($"special activity {run.Kind.ID}: \"{run.Kind.Param}\" pays nothing back");
        return [.. kinds.Split(',').Select(kind =>
        {
            // A kind without ":" is paid back at rate 1.
            var (name, rate) = kind.Split(':') is [var first, var second] ? (first, float.Parse(second, CultureInfo.InvariantCulture)) : (kind, 1);
            var money = UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(name));
            var total = (int)(Specials.Count(player, run, Paid) * rate);
            var left = total - (int)Specials.Count(player, run, Taken + money);
            // The daily share is rounded up and capped by what is left: a total of 12 over 5 days
            // gives (12 + 4) / 5 = 3, so four claims bring 3 each and a fifth finds 0.
            return new Share(money, total, left, Math.Min(left, (total + int.Parse(days) - 1) / int.Parse(days)));
        })];
    }

    /// <summary>All kinds of money are taken together, once a day.</summary>
    static bool IsTaken(Player player, SpecialRun run) => Specials.Count(player, run, TakenOn) == Day(player, run);

    [SpecialRequest(OPACTIVITY_TYPE_RETURN_CASH, Info)]
    static void Tell(Player player, SpecialRun run, ValueReader args)
    {
        var isTaken = IsTaken(player, run);
        Specials.Send(player, run, Info, [run.Kind.ID, (int)Specials.Count(player, run, Paid), run.Ends.ToString("d MMMM", CultureInfo.InvariantCulture),
            .. Shares(player, run).SelectMany(share => new object[] { (int)share.Money, share.Today, share.Total, share.Left, isTaken ? 1 : 0 })]);
    }

    /// <summary>Clients ask for the rest when the player wants to see it.</summary>
    [Ready]
    static void Remind(Player player)
    {
        foreach (var run in Specials.Running(player.World, OPACTIVITY_TYPE_RETURN_CASH))
            if (Shares(player, run).Any(static share => share.Left > 0))
                Specials.Send(player, run, Waits);
    }

    /// <summary>Another share waits.</summary>
    [NewDay]
    static void Renew(Player player)
    {
        foreach (var run in Specials.Running(player.World, OPACTIVITY_TYPE_RETURN_CASH))
            if (Shares(player, run).Any(static share => share.Left > 0))
                Specials.Send(player, run, HasChanged);
    }

    [Deed]
    static void Count(Player player, Payment payment)
    {
        foreach (var run in Specials.Running(player.World, OPACTIVITY_TYPE_RETURN_CASH))
        {
            // Paid is kept in gold, not in the currency of the price: a price of 6 adds 600.
            Specials.SetCount(player, run, Paid, Specials.Count(player, run, Paid) + (long)(payment.Price * GoldForPrice));
            Specials.Send(player, run, HasChanged);
        }
    }

    [SpecialRequest(OPACTIVITY_TYPE_RETURN_CASH, Claim)]
    static void Take(Player player, SpecialRun run, ValueReader args)
    {
        var shares = Shares(player, run);
        // With nothing to give, the day isn't marked as taken, so a payment later that day can
        // still be claimed at once.
        if (IsTaken(player, run) || Array.TrueForAll(shares, static share => share.Today == 0))
        {
            player.Notify(NotYet);
            return;
        }
        Specials.SetCount(player, run, TakenOn, Day(player, run));
        foreach (var share in shares)
        {
            // Total - Left is what was taken before: with 12 in all, 9 left and 3 today, 6 is
            // stored. The key must be built as in Shares, or the same money would be owed again.
            Specials.SetCount(player, run, Taken + share.Money, share.Total - share.Left + share.Today);
            player.AddMoney(share.Money, share.Today);
        }
        Specials.Send(player, run, HasChanged);
    }
}
