/*
 * Lets a player stake gold and get it back times a random rate; Calls, beside it, reads where an
 * activity's page leads. Rules parses the activity's parameter anew at each use. Count adds up
 * payments, Try holds that sum and the tries so far against the rules, and Note records a result
 * and has TellWinners send the whole record to players with a client. Describe answers with the
 * rules and the player's counts, and schedules the record to follow.
 */
using System.Globalization;
using static Vela.Client.OPActivityType;

namespace Vela.Server;

/// <summary>Pay gold, and get more back: "COST,TRIES,PAID;LEAST-MOST", with what must have been paid before, and the rates between which luck decides.</summary>
static class GoldGame
{
    const double SecondsBetweenOthers = 150;
    const string Tries = "tries", Paid = "paid";
    const int NotYet = 620502;

    /// <summary>
    /// "100,5,300;1.2-2.2" is a stake of 100, 5 tries, 300 paid before, and rates from 1.2 to 2.2.
    /// As "-" separates too, a minus sign anywhere makes a sixth part, and that throws.
    /// </summary>
    static (int Cost, int Tries, int Paid, float Least, float Most) Rules(SpecialRun run) => run.Kind.Param.Split(',', ';', '-') is [var cost, var tries, var paid, var least, var most]
        ? (int.Parse(cost), int.Parse(tries), int.Parse(paid), float.Parse(least, CultureInfo.InvariantCulture), float.Parse(most, CultureInfo.InvariantCulture))
        : throw new FormatException($"special activity {run.Kind.ID}: \"{run.Kind.Param}\" is no game");

    /// <summary>By itself, or it would hold the player who asked first until it is over.</summary>
    static void LetOthersPlay(World world, SpecialRun run) => Specials.LetOthersJoin(world, run, SecondsBetweenOthers, name => Note(world, run, name, RateOf(world, Rules(run))));

    [Special(OPACTIVITY_TYPE_MAKE_MONEY)]
    static OPADataBase Describe(Player player, SpecialRun run)
    {
        var rules = Rules(run);
        player.World.After(0, () => TellWinners(player, run)); // after the data, which they belong to
        LetOthersPlay(player.World, run);
        return new MakeMoneyInfo
        {
            actCost = rules.Cost, actTotalTimes = rules.Tries, actJoinTimes = (int)Specials.Count(player, run, Tries), actChargeLimit = rules.Paid, actCharge = (int)Specials.Count(player, run, Paid),
        };
    }

    /// <summary>
    /// Three values follow for each prize: name, stake and winnings. Note stored the winnings as
    /// text, so they are parsed back here.
    /// </summary>
    static void TellWinners(Player player, SpecialRun run) => Specials.Send(player, run, S2C_OPAMakeMoneyMsg.S2C_OPA_MAKE_MONEY_MSG_RECORD,
        [run.Kind.ID, run.Prizes.Count, .. run.Prizes.SelectMany(static prize => new object[] { new WideStr(prize.Player), prize.Kind, int.Parse(prize.What) })]);

    [Deed]
    static void Count(Player player, Payment payment)
    {
        foreach (var run in Specials.Running(player.World, OPACTIVITY_TYPE_MAKE_MONEY))
        {
            // The cast drops the fraction of each payment before adding: two of 4.99 count as 8.
            Specials.SetCount(player, run, Paid, Specials.Count(player, run, Paid) + (long)payment.Price);
            Specials.Send(player, run, S2C_OPAMakeMoneyMsg.S2C_OPA_MAKE_MONEY_MSG_CHARGE_UPDATE, run.Kind.ID, (int)Specials.Count(player, run, Paid));
        }
    }

    [SpecialRequest(OPACTIVITY_TYPE_MAKE_MONEY, C2S_OPAMakeMoneyMsg.C2S_OPA_MAKE_MONEY_MSG_EXEC)]
    static void Try(Player player, SpecialRun run, ValueReader args)
    {
        var (rules, tries, paid) = (Rules(run), Specials.Count(player, run, Tries), Specials.Count(player, run, Paid));
        // AddMoney stands last because it takes the stake: whoever is refused for time, tries or
        // payments loses nothing. 0 means that the stake has been taken.
        var refusal = run.State != OPActivityState.OPA_STATE_BEGIN ? Specials.IsOver : tries >= rules.Tries || paid < rules.Paid ? NotYet : player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -rules.Cost) ? 0 : Offers.LacksThings;
        if (refusal != 0)
        {
            player.Notify(refusal);
            return;
        }
        var rate = RateOf(player.World, rules);
        var won = WonBy(run, rate);
        // The stake is gone already, so a rate of 1.5 on 100 pays 150 and leaves the player 50
        // richer.
        player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, won);
        Specials.SetCount(player, run, Tries, tries + 1);
        Specials.Send(player, run, S2C_OPAMakeMoneyMsg.S2C_OPA_MAKE_MONEY_MSG_SUCCESS, run.Kind.ID, rate, won, rules.Cost, rules.Tries, (int)tries + 1, rules.Paid, (int)paid);
        Note(player.World, run, player.Name, rate);
    }

    /// <summary>
    /// Least 1.2, most 2.2 and luck 0.34 make 1.54, rounded to 1.5. WonBy uses this rounded rate,
    /// so the winnings fit the rate that clients are told.
    /// </summary>
    static float RateOf(World world, (int, int, int, float Least, float Most) rules) => MathF.Round(rules.Least + world.Random.NextSingle() * (rules.Most - rules.Least), 1);
    static int WonBy(SpecialRun run, float rate) => (int)MathF.Round(Rules(run).Cost * rate);

    static void Note(World world, SpecialRun run, string name, float rate)
    {
        run.Note(new(name, Rules(run).Cost, WonBy(run, rate).ToString(CultureInfo.InvariantCulture)));
        foreach (var player in world.Players.Where(static player => player.HasClient))
            TellWinners(player, run);
    }
}

/// <summary>A call to go somewhere: "2;42" for a row of FuncRec, "1;https://…" for an address.</summary>
static class Calls
{
    /// <summary>
    /// The limit of 2 leaves any further ";" inside the second part, so an address may contain
    /// them.
    /// </summary>
    [Special(OPACTIVITY_TYPE_GOTO)]
    static OPADataBase Describe(Player player, SpecialRun run) => run.Kind.Param.Split(';', 2) is [var kind, var where]
        ? new OPANormalParticpateData { Type = int.Parse(kind), ParamStr = where }
        : throw new FormatException($"special activity {run.Kind.ID}: \"{run.Kind.Param}\" leads nowhere");
}
