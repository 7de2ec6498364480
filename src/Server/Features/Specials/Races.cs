/*
 * Ranks players for eight types of race and hands out rewards for places or goals. Standings gives
 * the live ranking while a race runs and afterwards the copy that End stored in the run's Prizes;
 * Own, StateOf, Untaken and Take build on it. Spendings and payments are summed per player in the
 * run's Together, which Counted reads for two of the rankings defined here, while the others read
 * the player's current values. OpeningDays serves a page that lists other activities and refreshes
 * it when one of them changes.
 */
using static Vela.Client.OPActivityType;

namespace Vela.Server;

/// <summary>
/// Races: who is first in something, by a ranking that the table OPAClient names. Rewards are for places, which count when the race is over, or for whoever has reached
/// <see cref="SpecialEntryTpl.Goal"/>; those name no places.
/// </summary>
static class Races
{
    const int MostShown = 50, NotYet = 620502;

    readonly record struct Runner(string Name, long Value);

    /// <summary>The best first. Once it is over, it stays as it was then.</summary>
    static List<Runner> Standings(World world, SpecialRun run)
    {
        // End wrote the value as text, and it is parsed back here. The order of Prizes is the
        // order of places, so it must not be changed.
        if (IsOver(run))
            return [.. run.Prizes.Select(static runner => new Runner(runner.Player, long.Parse(runner.What)))];
        var kind = world.Tables.Get<OPAClientData>().GetTemplate((int)run.Kind.Type) ?? throw new ArgumentException($"OPAClient has no row for {run.Kind.Type}");
        // Columns are looked up by name in the ranking's definition: one holds the player's name,
        // the other, named by Title, the value raced for.
        var (name, value) = (Rankings.Column(world, kind.RankName, RankDefine.RANKNAME), Rankings.Column(world, kind.RankName, kind.Title));
        return [.. Rankings.Of(world, kind.RankName).Select(row => new Runner(((WideStr)row[name]!).Content, Convert.ToInt64(row[value])))];
    }

    /// <summary>
    /// Reached decides here, not State: whatever it is other than BEGIN makes Standings read
    /// Prizes.
    /// </summary>
    static bool IsOver(SpecialRun run) => run.Reached != OPActivityState.OPA_STATE_BEGIN;

    /// <summary>The places are given away.</summary>
    internal static void End(World world, SpecialRun run)
    {
        // Must run while Reached is still BEGIN, since Standings would otherwise return the old
        // Prizes instead of the live ranking. It returns a list of its own, so Clear doesn't empty
        // it.
        var standings = Standings(world, run);
        run.Prizes.Clear();
        run.Prizes.AddRange(standings.Select(static (runner, place) => new SpecialPrize(runner.Name, place + 1, runner.Value.ToString())));
    }

    /// <summary>
    /// Index 2 is place 3. Whoever isn't in the ranking gets place 0 and value 0, and so meets no
    /// goal above 0.
    /// </summary>
    static (int Place, long Value) Own(Player player, List<Runner> standings) =>
        standings.FindIndex(runner => runner.Name == player.Name) is >= 0 and var index ? (index + 1, standings[index].Value) : (0, 0);

    /// <summary>
    /// The goal must be reached in either case. With First 0 that is enough, even during the race.
    /// Otherwise the race must be over and the place within the range: for places 2 to 3 and goal
    /// 100, place 2 with 120 may take it, place 2 with 90 may not.
    /// </summary>
    static OPARewardState StateOf(Player player, SpecialRun run, SpecialEntryTpl reward, (int Place, long Value) own) =>
        Specials.Count(player, run, $"taken{reward.Index}") > 0 ? OPARewardState.OPA_REWARD_STATE_RECEIVED
        : own.Value >= reward.Goal && (reward.First == 0 || IsOver(run) && own.Place >= reward.First && own.Place <= reward.Last)
            ? OPARewardState.OPA_REWARD_STATE_EXIST : OPARewardState.OPA_REWARD_STATE_NONE;

    [Special(OPACTIVITY_TYPE_RANK_LEVELUP)]
    [Special(OPACTIVITY_TYPE_RANK_RIDE)]
    [Special(OPACTIVITY_TYPE_RANK_SERVANT)]
    [Special(OPACTIVITY_TYPE_RANK_JEWEL)]
    [Special(OPACTIVITY_TYPE_RANK_RECHARGE)]
    [Special(OPACTIVITY_TYPE_RANK_BA)]
    [Special(OPACTIVITY_TYPE_RANK_CHARM)]
    [Special(OPACTIVITY_TYPE_RANK_CONSUME)]
    static OPADataBase Describe(Player player, SpecialRun run)
    {
        // Worked out once and handed to StateOf for each reward, so the ranking isn't built again
        // for every one.
        var own = Own(player, Standings(player.World, run));
        // With goals of 50 and 100, a value of 40 is UNREACH and 60 in the ranking is NONE. As
        // place 0 comes with value 0, MISS arises only if the lowest goal is 0 or less. Min needs
        // at least one entry.
        return new OPARankData
        {
            MyState = (int)(own.Value < run.Entries.Min(static reward => reward.Goal) ? OPARankAS.OPA_RANK_AS_UNREACH : own.Place == 0 ? OPARankAS.OPA_RANK_AS_MISS : OPARankAS.OPA_RANK_AS_NONE),
            MyRank = own.Place, MyRankValue = own.Value,
            dicRankItemInfos = run.Entries.Select(reward =>
            {
                var (money, things) = Specials.PartsOf(reward.Items);
                return new OPARankData.RankItemInfo
                {
                    bDependRank = IsAlone(reward), StartRank = reward.First, EndRank = reward.Last, Limit = reward.Goal, CaptialRewards = money, ItemRewards = things, State = (int)StateOf(player, run, reward, own),
                };
            }).ToDictionary(static reward => reward.GetKey()),
        };
    }

    /// <summary>
    /// 1 marks a reward without places, on the page as well as in the answer of Take.
    /// </summary>
    static int IsAlone(SpecialEntryTpl reward) => reward.First == 0 ? 1 : 0;

    [SpecialRequest(OPACTIVITY_TYPE_RANK_LEVELUP, C2S_OPARankMsg.C2S_OPA_RANK_MSG_QUERY_RANK)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_RIDE, C2S_OPARankMsg.C2S_OPA_RANK_MSG_QUERY_RANK)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_SERVANT, C2S_OPARankMsg.C2S_OPA_RANK_MSG_QUERY_RANK)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_JEWEL, C2S_OPARankMsg.C2S_OPA_RANK_MSG_QUERY_RANK)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_RECHARGE, C2S_OPARankMsg.C2S_OPA_RANK_MSG_QUERY_RANK)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_BA, C2S_OPARankMsg.C2S_OPA_RANK_MSG_QUERY_RANK)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_CHARM, C2S_OPARankMsg.C2S_OPA_RANK_MSG_QUERY_RANK)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_CONSUME, C2S_OPARankMsg.C2S_OPA_RANK_MSG_QUERY_RANK)]
    static void List(Player player, SpecialRun run, ValueReader args)
    {
        // The client names how many it wants: 200 becomes 50, and a negative number becomes 0,
        // which sends an empty list.
        var shown = Standings(player.World, run).Take(Math.Clamp(args.Int(), 0, MostShown)).ToArray();
        // After the activity's number and the count come three values for each runner: place from
        // 1, name and value.
        Specials.Send(player, run, S2C_OPARankMsg.S2C_OPA_RANK_MSG_RANK_DATA,
            [run.Kind.ID, shown.Length, .. shown.Index().SelectMany(static runner => new object[] { runner.Index + 1, new WideStr(runner.Item.Name), runner.Item.Value })]);
    }

    [SpecialRequest(OPACTIVITY_TYPE_RANK_LEVELUP, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RANK_AND_VALUE)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_RIDE, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RANK_AND_VALUE)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_SERVANT, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RANK_AND_VALUE)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_JEWEL, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RANK_AND_VALUE)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_RECHARGE, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RANK_AND_VALUE)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_BA, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RANK_AND_VALUE)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_CHARM, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RANK_AND_VALUE)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_CONSUME, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RANK_AND_VALUE)]
    static void TellPlace(Player player, SpecialRun run, ValueReader args) => Specials.SendData(player, run); // the rewards may have changed, too

    [SpecialUntaken(OPACTIVITY_TYPE_RANK_LEVELUP)]
    [SpecialUntaken(OPACTIVITY_TYPE_RANK_RIDE)]
    [SpecialUntaken(OPACTIVITY_TYPE_RANK_SERVANT)]
    [SpecialUntaken(OPACTIVITY_TYPE_RANK_JEWEL)]
    [SpecialUntaken(OPACTIVITY_TYPE_RANK_RECHARGE)]
    [SpecialUntaken(OPACTIVITY_TYPE_RANK_BA)]
    [SpecialUntaken(OPACTIVITY_TYPE_RANK_CHARM)]
    [SpecialUntaken(OPACTIVITY_TYPE_RANK_CONSUME)]
    static SpecialEntryTpl[] Untaken(Player player, SpecialRun run)
    {
        // During a race only rewards without places can be in here; those with places join once it
        // is over.
        var own = Own(player, Standings(player.World, run));
        return [.. run.Entries.Where(reward => StateOf(player, run, reward, own) == OPARewardState.OPA_REWARD_STATE_EXIST)];
    }

    /// <summary>All that the player may have.</summary>
    [SpecialRequest(OPACTIVITY_TYPE_RANK_LEVELUP, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RECIVE_REWARD)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_RIDE, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RECIVE_REWARD)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_SERVANT, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RECIVE_REWARD)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_JEWEL, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RECIVE_REWARD)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_RECHARGE, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RECIVE_REWARD)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_BA, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RECIVE_REWARD)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_CHARM, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RECIVE_REWARD)]
    [SpecialRequest(OPACTIVITY_TYPE_RANK_CONSUME, C2S_OPARankMsg.C2S_OPA_RANK_MSG_RECIVE_REWARD)]
    static void Take(Player player, SpecialRun run, ValueReader args)
    {
        // The array is complete before anything is marked as taken, so the loop isn't affected by
        // the counts it sets.
        var mine = Untaken(player, run);
        if (mine.Length == 0)
            player.Notify(NotYet);
        foreach (var reward in mine)
        {
            // Marked before the items are given. StateOf tests this count first, so a reward can't
            // be had twice, even if the player's place or value would still allow it.
            Specials.SetCount(player, run, $"taken{reward.Index}", 1);
            Specials.Give(player, reward.Items);
            Specials.Send(player, run, S2C_OPARankMsg.S2C_OPA_RANK_MSG_RECEIVED_RESULT, run.Kind.ID, reward.First, reward.Last, reward.Goal, IsAlone(reward), (int)OPARewardState.OPA_REWARD_STATE_RECEIVED);
        }
    }

    /// <summary>Some rewards are for whoever gets that far.</summary>
    [Deed]
    static void Tell(Player player, Growth growth)
    {
        // Only running races are sent: growth no longer changes the standings of one that is over.
        foreach (var run in player.World.Rows<SpecialRun>().Where(static run => run.Kind.Type.IsRace() && run.State == OPActivityState.OPA_STATE_BEGIN).ToArray())
            Specials.SendData(player, run);
    }

    // What counts while the race runs only

    [Deed]
    static void Count(Player player, Spending spending)
    {
        // Only gold counts towards this race; spending other money leaves the sum as it is.
        if (spending.Money == MoneyRecordData.CapitalType.CAPITAL_GOLD)
            Add(player, OPACTIVITY_TYPE_RANK_CONSUME, spending.Amount);
    }

    /// <summary>
    /// The fraction of a price is dropped: 4.99 adds 4.
    /// </summary>
    [Deed]
    static void Count(Player player, Payment payment) => Add(player, OPACTIVITY_TYPE_RANK_RECHARGE, (long)payment.Price);

    static void Add(Player player, OPActivityType type, long amount)
    {
        foreach (var run in Specials.Running(player.World, type))
        {
            // The key is the player's Uid, and Counted must read with the same one. Each running
            // race of the type keeps its own sum, starting at 0.
            run.Together[player.Uid] = run.Together.GetValueOrDefault(player.Uid) + amount;
            run.Changed();
        }
    }

    /// <summary>
    /// Fondness is a remainder, so perDay 40 gives scripted players 0 to 39 for each day.
    /// </summary>
    [Ranking("opa_consume_rank_list")]
    static IEnumerable<Args> BySpending(World world) => Rankings.Best(world, player => Counted(world, OPACTIVITY_TYPE_RANK_CONSUME, player, perDay: 40));

    /// <summary>
    /// With perDay 3, scripted players get 0, 1 or 2 a day.
    /// </summary>
    [Ranking("opa_recharge_rank_list")]
    static IEnumerable<Args> ByPayments(World world) => Rankings.Best(world, player => Counted(world, OPACTIVITY_TYPE_RANK_RECHARGE, player, perDay: 3));

    [Ranking("opa_ride_rank_list")]
    static IEnumerable<Args> ByMounts(World world) => Rankings.Best(world, static player => player.Object.Int("HorseBattleAbility"));

    /// <summary>
    /// A scripted player's number comes from level and name: at level 10 it lies between 200 and
    /// 340, as Fondness gives 0 to 14. For "Ab" the letters add up to 65 + 98 = 163, and 163 % 15
    /// is 13, which makes 330. The same name gives the same number again, so nothing has to be
    /// stored.
    /// </summary>
    [Ranking("opa_pet_rank_list")]
    static IEnumerable<Args> ByPets(World world) => Rankings.Best(world, static player => player.IsScripted ? player.Level * (20 + Fondness(player, most: 15)) : player.Object.Int(Player.StrongestPet));

    [Ranking("opa_jewel_rank_list")]
    static IEnumerable<Args> ByGems(World world) => Rankings.Best(world, static player => player.Object.Int(Player.GemLevels));

    /// <summary>Some of those whom nobody plays are fond of something, others aren't.</summary>
    static int Fondness(Profile player, int most) => player.Name.Sum(static letter => letter) % most;

    /// <param name="perDay">What those whom nobody plays bring at most.</param>
    static int Counted(World world, OPActivityType type, Profile player, int perDay)
    {
        // Without a race of this type that is still on, everybody has 0. That is one more reason
        // why End must read the ranking before Reached changes.
        if (world.Rows<SpecialRun>().FirstOrDefault(run => run.Kind.Type == type && !IsOver(run)) is not { } run)
            return 0;
        // Those whom nobody plays grow with the time since the start, parts of days included: 2.5
        // days at 3 a day make 7.5, cut to 7. For others it is the sum that Add has kept.
        return player.IsScripted ? (int)((world.Now - run.Begins).TotalDays * Fondness(player, perDay)) : (int)run.Together.GetValueOrDefault(player.Uid);
    }
}

/// <summary>Others, which one page shows: their numbers, with "," between them. Those that come later can't be opened yet, and those that have gone aren't named any more.</summary>
static class OpeningDays
{
    /// <summary>
    /// Parsed again whenever it is enumerated; a part that isn't a number throws then.
    /// </summary>
    static IEnumerable<int> All(SpecialRun run) => run.Kind.Param.Split(',').Select(int.Parse);

    /// <summary>One of them has begun or gone, perhaps.</summary>
    internal static void Changed(World world, SpecialRun one)
    {
        // Only pages that name the changed activity are sent again, and those in the state CLEAN
        // are passed over.
        foreach (var page in world.Rows<SpecialRun>().Where(run => run is { Kind.Type: OPACTIVITY_TYPE_OPEN_SERVER, State: not OPActivityState.OPA_STATE_CLEAN } && All(run).Contains(one.Kind.ID)).ToArray())
            foreach (var player in world.Players.Where(static player => player is { HasClient: true, IsReady: true }).ToArray())
            {
                // The page goes out before the activity's own data, so that clients have the new
                // list when the data arrives.
                Specials.SendData(player, page);
                if (one.State == OPActivityState.OPA_STATE_BEGIN)
                    Specials.SendData(player, one); // clients know it as it was before
            }
    }

    [Special(OPACTIVITY_TYPE_OPEN_SERVER)]
    static OPADataBase Describe(Player player, SpecialRun run)
    {
        // An activity stays listed if it is there or still coming. From "4,9,12", with 9 gone, 4
        // and 12 remain, in the order of the parameter.
        var all = All(run).Where(id => (Specials.Find(player.World, id) ?? Specials.FindComing(player.World, id)) is not null).ToList();
        // ListTypes runs parallel to ListIDs: the type at a position belongs to the ID at the same
        // position, so both are made from the same filtered list.
        return new OPAOpenServerData { ListIDs = all, ListTypes = [.. all.Select(id => (int)player.World.Tables.Get<SpecialData>().GetTemplate(id)!.Type)] };
    }
}
