/*
 * Keeps two records per player: Charges has a row for each day with a payment, Rewards one for
 * each group of steps that needs several days. Count adds a payment to today's row and then works
 * out how far each group has come. Take checks a claim against one of the two records, marks the
 * step and gives its items; Untaken lists what was reached in the groups but not claimed. Steps
 * are known by their place in the order that Days makes, so all of these must use Days.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.OPActivityType;

namespace Vela.Server;

/// <summary>
/// Rewards for days on which something was paid: some for each day by itself (entries whose <see cref="SpecialEntryTpl.First"/> is 0), others for several days together, as many
/// as <see cref="SpecialEntryTpl.Last"/> says. Both have the same steps.
/// </summary>
static class Savings
{
    /// <summary>
    /// Both records have a key, a number and the taken steps as bits: steps 0 and 2 taken are 1 + 4
    /// = 5. The number is the sum paid in Charges, but the highest reached step in Rewards.
    /// </summary>
    const string Charges = DataViewRecordNameDefine.OPAAccuDayChargeRec, Rewards = DataViewRecordNameDefine.OPAAccuDayRewardRec;
    const int ChargeColumn = 1, ReachColumn = 1, TakenColumn = 2, NotYet = 620502;

    [Schema]
    static void Declare(ServerSchema schema)
    {
        schema.AddRecord(Charges, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.AddRecord(Rewards, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
    }

    /// <summary>
    /// A step's place after sorting by Goal is its index in the client's data, in the reach and in
    /// the taken bits. Changing the order during a run would make stored bits mean other steps.
    /// </summary>
    static Dictionary<int, SpecialEntryTpl[]> Days(SpecialRun run) => run.Entries.GroupBy(static step => step.First).ToDictionary(static day => day.Key, static day => day.OrderBy(static step => step.Goal).ToArray());

    [Special(OPACTIVITY_TYPE_ACCU_DAY_CHARGE)]
    static OPADataBase Describe(Player player, SpecialRun run)
    {
        BeginAnew(player, run);
        // DayCount comes from the lowest step alone, so the steps of a group are expected to share
        // the same Last.
        return new OPAConChargeData
        {
            dicCumulative = Days(run).ToDictionary(static day => day.Key, static day => new OPAConChargeData.DayShopInfo
            {
                DayIndex = day.Key, DayCount = day.Value[0].Last,
                dicAccInfo = day.Value.Index().ToDictionary(static step => step.Index, step => new OPAConChargeData.ShopInfo { DayIndex = day.Key, GoldIndex = step.Index, CostCaptial = step.Item.Goal, Rewards = step.Item.Items }),
            }),
        };
    }

    /// <summary>The records are those of the last time.</summary>
    static void BeginAnew(Player player, SpecialRun run)
    {
        const string begun = "begun";
        // The count belongs to the run's version and reads 0 again in a new run, whereas the
        // records stay until they are cleared here.
        if (Specials.Count(player, run, begun) > 0)
            return;
        Specials.SetCount(player, run, begun, 1);
        player.Record(Charges).Clear();
        player.Record(Rewards).Clear();
    }

    static int RowOf(GameTable table, int key)
    {
        if (table.FindRow(key) is >= 0 and var row)
            return row;
        table.AddRow(key, 0, 0);
        // Looked up again, since the index of the new row is taken from the table.
        return table.FindRow(key);
    }

    /// <summary>
    /// The row must exist; callers check it or get it from RowOf.
    /// </summary>
    static int Number(GameTable table, int row, int column) => table.GetRow(row)!.GetInt32(column, 0);

    [Deed]
    static void Count(Player player, Payment payment)
    {
        foreach (var run in Specials.Running(player.World, OPACTIVITY_TYPE_ACCU_DAY_CHARGE))
        {
            BeginAnew(player, run);
            var charges = player.Record(Charges);
            var today = RowOf(charges, Today(player, run));
            // The price is cut to a whole number before it is added.
            charges.SetInt(today, ChargeColumn, Number(charges, today, ChargeColumn) + (int)payment.Price);
            // Group 0 is left out, as Take compares its goals with the day's sum directly. With
            // goals 10 and 50, Last 3 and days of 60, 20 and 10, three days reach 10 but one
            // reaches 50, so reach is 0. When nothing is reached no row is made, because a reach
            // of 0 already means the first step.
            foreach (var (day, steps) in Days(run))
                if (day != 0 && Reached(charges, steps) is >= 0 and var reach)
                    player.Record(Rewards).SetInt(RowOf(player.Record(Rewards), day), ReachColumn, reach);
        }
    }

    /// <summary>What each day brings can be earned anew.</summary>
    [NewDay]
    static void Renew(Player player)
    {
        // Only the client needs news: the taken bits of single days sit in each day's own row, so
        // a new date starts without any.
        foreach (var run in Specials.Running(player.World, OPACTIVITY_TYPE_ACCU_DAY_CHARGE))
            Specials.SendData(player, run);
    }

    /// <summary>
    /// Counts from 0, so the first day's row has key 0. That is not the 0 in a request, which means
    /// the steps of single days.
    /// </summary>
    static int Today(Player player, SpecialRun run) => (player.World.Now.Date - run.Begins.Date).Days;

    /// <summary>The highest step for which there were days enough; below 0 for none.</summary>
    static int Reached(GameTable charges, SpecialEntryTpl[] steps) =>
        Array.FindLastIndex(steps, step => Enumerable.Range(0, charges.GetRowCount()).Count(day => Number(charges, day, ChargeColumn) >= step.Goal) >= step.Last);

    /// <summary>What each day brings by itself is for that day.</summary>
    [SpecialUntaken(OPACTIVITY_TYPE_ACCU_DAY_CHARGE)]
    static IEnumerable<SpecialEntryTpl> Untaken(Player player, SpecialRun run)
    {
        BeginAnew(player, run);
        var rewards = player.Record(Rewards);
        // Takes steps up to and including the reach whose bit is unset: reach 2 with taken bits 1
        // leaves steps 1 and 2.
        return from day in Days(run)
               where day.Key != 0 && rewards.FindRow(day.Key) >= 0
               let row = rewards.FindRow(day.Key)
               from step in day.Value.Index()
               where step.Index <= Number(rewards, row, ReachColumn) && (Number(rewards, row, TakenColumn) >> step.Index & 1) == 0
               select step.Item;
    }

    [SpecialRequest(OPACTIVITY_TYPE_ACCU_DAY_CHARGE, ADCC2SMsg.ADC_C2S_TAKE_AWARD)]
    static void Take(Player player, SpecialRun run, ValueReader args)
    {
        var (day, step) = (args.Int(), args.Int());
        var record = player.Record(day == 0 ? Charges : Rewards);
        // Steps of single days can be claimed only against today's row; without a payment today
        // there is none.
        var row = record.FindRow(day == 0 ? Today(player, run) : day);
        // The order matters: the row and the steps must be known to exist before they are read.
        // The cast to uint turns a negative step into a huge number, so one comparison refuses
        // both ends.
        if (row < 0 || !Days(run).TryGetValue(day, out var steps) || (uint)step >= (uint)steps.Length || (Number(record, row, TakenColumn) >> step & 1) != 0
            || (day == 0 ? Number(record, row, ChargeColumn) < steps[step].Goal : Number(record, row, ReachColumn) < step))
        {
            player.Notify(NotYet);
            return;
        }
        // Adds this step's bit and keeps the others: 1 with step 2 becomes 1 | 4 = 5.
        record.SetInt(row, TakenColumn, Number(record, row, TakenColumn) | 1 << step);
        Specials.Give(player, steps[step].Items, isShown: false);
        Specials.Send(player, run, ADCS2CMsg.ADC_S2C_TAKE_REWARD_SUC, run.Kind.ID, steps[step].Items);
    }
}
