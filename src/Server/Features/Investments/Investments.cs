/*
 * Sells three investments for gold and pays them back piece by piece: two run by days, the third
 * by a tier and the player's level. Every purchase passes through Pay, and only its true lets the
 * handler store what was bought. For the two that run by days, Start sets the first day and the
 * count, CountDays derives the count anew from that first day, and Take holds a claim against the
 * count and the record of days already taken. Every claim is written to its record before the
 * reward is handed out.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CustomHeader;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

/// <summary>Gold that comes back with more: day by day, or with the levels.</summary>
static class Investments
{
    /// <summary>
    /// Names of player properties. The first two hold the running day, counted from 1, with 0 for
    /// not running; the third holds the ID of the tier owned, 0 for none.
    /// </summary>
    const string MonthDays = "MonthInvestmentDays", VipDays = "VipInvestmentDays", Tier = "GoldInvestmentLv";
    /// <summary>Behind the name of an investment's days: the day on which it began.</summary>
    const string Begin = "Begin";
    const string MonthTaken = DataViewRecordNameDefine.MCInvestmentRecordData, VipTaken = DataViewRecordNameDefine.VIPInvestmentRecordData, GrowthTaken = DataViewRecordNameDefine.GoldInvestmentRecordData;
    const int NotNow = 632301, TooPoor = 632302;

    /// <summary>
    /// The first column is the key that FindRow looks up: a day in the first two records, a step's
    /// ID in the third. The second column holds the reward's ID for the VIP days and the gold paid
    /// so far for growth.
    /// </summary>
    [Schema]
    static void Declare(ServerSchema schema)
    {
        schema.AddRecord(MonthTaken, OUTER_TYPE_DWORD);
        schema.AddRecord(VipTaken, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.AddRecord(GrowthTaken, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.KeepProperty(MonthDays + Begin);
        schema.KeepProperty(VipDays + Begin);
    }

    /// <summary>
    /// Any name but MonthDays gets the VIP length, so a further investment needs a branch of its
    /// own here.
    /// </summary>
    static int DaysOf(Player player, string investment) => player.Constant(investment == MonthDays ? "ENV_VALUE_MONTH_INVESTMENT_REWARD_DAYS" : "ENV_VALUE_VIP_INVESTMENT_REWARD_DAYS");

    /// <summary>Days pass for those who are away, too. After the last one it can be bought again.</summary>
    [NewDay]
    static void CountDays(Player player)
    {
        foreach (var investment in (ReadOnlySpan<string>)[MonthDays, VipDays])
            if (player.Object.Int(investment + Begin) is > 0 and var began)
            {
                // Keeps the count as it stood: on world day 100 with a count of 5 the start
                // becomes 96, and the next lines arrive at 5 again.
                if (began > player.World.Today) // the clock was ahead then: its days go on from here
                    player.Object.Set(investment + Begin, began = player.World.Today - Math.Max(player.Object.Int(investment), 1) + 1);
                var day = player.World.Today - began + 1;
                // The start day stays behind when the count drops to 0; later days only lie
                // further past the end, so it remains 0 until Start writes a new one.
                player.Object.Set(investment, day <= DaysOf(player, investment) ? day : 0);
            }
    }

    /// <summary>As if both had begun so many days ago.</summary>
    [Command("investday DAY")]
    static void SetDay(Player player, int day)
    {
        foreach (var investment in (ReadOnlySpan<string>)[MonthDays, VipDays])
            if (player.Object.Int(investment) > 0)
                player.Object.Set(investment + Begin, player.World.Today - day + 1);
        // Turns the new start into a count: on world day 100, DAY 3 gives a start of 98 and a
        // count of 3. A DAY beyond the length ends the investment.
        CountDays(player);
    }

    /// <summary>
    /// Charges only what is on offer, and tells the player why when it answers false. After true
    /// the gold is gone, so callers check everything else beforehand, through isOffered.
    /// </summary>
    static bool Pay(Player player, bool isOffered, int gold)
    {
        if (!isOffered)
            player.Notify(NotNow);
        else if (player.AddMoney(CapitalType.CAPITAL_GOLD, -gold))
            return true;
        else
            player.Notify(TooPoor);
        return false;
    }

    static void Start(Player player, string investment, string record)
    {
        // Days taken in an earlier run would otherwise count as taken in this one.
        player.Record(record).Clear();
        player.Object.Set(investment + Begin, player.World.Today);
        player.Object.Set(investment, 1);
    }

    /// <summary>The payout of a day, which is marked as taken; false, and the player told, when it isn't there to take.</summary>
    static bool Take(Player player, string investment, string record, int day, params Args more)
    {
        var taken = player.Record(record);
        // Callers pass -1 to have a claim refused here, with the usual notice.
        if (day < 0 || day > DaysOf(player, investment) || InvestRules.OfDay(day, player.Object.Int(investment), taken.FindRow(day) >= 0) != InvestState.CanGet)
        {
            player.Notify(NotNow);
            return false;
        }
        // The day and what follows must match the columns declared for the record: none more for
        // the month, the reward for VIP.
        taken.AddRow([day, .. more]);
        return true;
    }

    // The month card

    [Request(CLIENT_CUSTOMMSG_MONTH_INVESTMENT, C2SMonthInvestmentMsg.C2S_MONTH_INVESTMENT_BUY)]
    static void BuyMonth(Player player, ValueList args)
    {
        if (!Pay(player, player.Object.Int(MonthDays) == 0, player.Constant("ENV_VALUE_MONTH_INVESTMENT_GOLD")))
            return;
        Start(player, MonthDays, MonthTaken);
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_MONTH_INVESTMENT, (int)S2CMonthInvestmentMsg.S2C_MONTH_INVESTMENT_BUY_SUCCESS);
    }

    [Request(CLIENT_CUSTOMMSG_MONTH_INVESTMENT, C2SMonthInvestmentMsg.C2S_MONTH_INVESTMENT_GET_REWARD)]
    static void TakeMonth(Player player, ValueList args)
    {
        // A missing argument becomes -1 and is refused, since 0 is a real claim here: the reward
        // for buying.
        var day = args.GetInt32(1, -1);
        if (!Take(player, MonthDays, MonthTaken, day))
            return;
        var gold = player.Constant(day == 0 ? "ENV_VALUE_MONTH_INVESTMENT_BUY_REWARD" : "ENV_VALUE_MONTH_INVESTMENT_DAY_REWARD");
        player.AddMoney(CapitalType.CAPITAL_BIND_GOLD, gold);
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_MONTH_INVESTMENT, (int)S2CMonthInvestmentMsg.S2C_MONTH_INVESTMENT_GET_REWARD_SUCCESS, gold);
    }

    // The 28 days

    /// <summary>What a day brings at the player's level; 0 for nothing.</summary>
    static int RewardOf(Player player, int day) => player.World.Tables.Get<VipInvestmentData>().GetTplsByIndexAndLevel(day, player.Level)?.RewardID ?? 0;

    [Request(CLIENT_CUSTOMMSG_VIP_INVESTMENT, C2SVipInvestmentMsg.C2S_VIP_INVESTMENT_BUY)]
    static void BuyVip(Player player, ValueList args)
    {
        // Without a reward for day 1 at the player's level nothing is sold.
        if (!Pay(player, player.Object.Int(VipDays) == 0 && RewardOf(player, 1) > 0, player.Constant("ENV_VALUE_VIP_INVESTMENT_GOLD")))
            return;
        Start(player, VipDays, VipTaken);
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_VIP_INVESTMENT, (int)S2CVipInvestmentMsg.S2C_VIP_INVESTMENT_BUY_SUCCESS);
    }

    [Request(CLIENT_CUSTOMMSG_VIP_INVESTMENT, C2SVipInvestmentMsg.C2S_VIP_INVESTMENT_GET_REWARD)]
    static void TakeVip(Player player, ValueList args)
    {
        var day = args.GetInt32(1, 0);
        var reward = RewardOf(player, day);
        // The level at the time of the claim decides the reward, not the one at purchase; a day
        // without a reward is turned into -1.
        if (!Take(player, VipDays, VipTaken, reward > 0 ? day : -1, reward))
            return;
        player.GiveReward(reward, isTold: false);
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_VIP_INVESTMENT, (int)S2CVipInvestmentMsg.S2C_VIP_INVESTMENT_GET_REWARD_SUCCESS, reward);
    }

    // Growth

    [Request(CLIENT_CUSTOMMSG_GOLD_INVESTMENT, C2SGoldInvestmentMsg.C2S_GOLD_INVESTMENT_BUY)]
    static void BuyTier(Player player, ValueList args)
    {
        var (tiers, own) = (player.World.Tables.Get<GoldInvestmentClientData>(), player.Object.Int(Tier));
        var wanted = tiers.GetTemplate(args.GetInt32(1, 0), allowNull: true);
        // A tier's Level serves as its price, and a higher tier costs the difference: from 1000 to
        // 3000 it takes 2000. An unknown ID gives null, which is never greater than own, so it is
        // refused before the price matters.
        if (!Pay(player, wanted?.ID > own, (wanted?.Level ?? 0) - (tiers.GetTemplate(own, allowNull: true)?.Level ?? 0)))
            return;
        player.Object.Set(Tier, wanted!.ID);
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GOLD_INVESTMENT, (int)S2CGoldInvestmentMsg.S2C_GOLD_INVESTMENT_BUY_SUCCESS);
    }

    [Request(CLIENT_CUSTOMMSG_GOLD_INVESTMENT, C2SGoldInvestmentMsg.C2S_GOLD_INVESTMENT_GET_REWARD)]
    static void TakeStep(Player player, ValueList args)
    {
        var (own, given) = (player.Object.Int(Tier), player.Record(GrowthTaken));
        var step = player.World.Tables.Get<GoldInvestmentData>().GetTemplate(args.GetInt32(1, 0), allowNull: true);
        var row = step is null ? -1 : given.FindRow(step.ID);
        var before = row < 0 ? 0 : given.GetRow(row)!.GetInt32(1, 0);
        // The gold answered is treated as what is still to be paid, on top of before: with 100
        // paid and 50 answered, the row goes to 150 and the player receives 50.
        if (step is null || InvestRules.OfLevel(step, own, own, player.Object.Int("Level"), before) is not (InvestState.CanGet or InvestState.CanFill, var gold))
        {
            player.Notify(NotNow);
            return;
        }
        if (row < 0)
            given.AddRow(step.ID, gold);
        else
            given.SetInt(row, 1, before + gold);
        player.AddMoney(CapitalType.CAPITAL_BIND_GOLD, gold);
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GOLD_INVESTMENT, (int)S2CGoldInvestmentMsg.S2C_GOLD_INVESTMENT_GET_REWARD_SUCCESS, gold);
    }
}
