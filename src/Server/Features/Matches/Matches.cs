/*
 * Takes requests for matches and counts what they bring. A match here starts at once against a
 * scripted opponent. For a cross match OnApply puts the player on its World's waiting list, and
 * Look comes back every quarter of a second to pair the first two who can go, or to give a lone
 * one a scripted opponent. When a Match is settled it calls CountHere or CountCross, which raise
 * the counters, pay the rewards and add the bonuses for the first win and the fifth match. Renew
 * clears the day, and Rank makes the day's list from the same counters.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

/// <summary>Who wants a match, who waits for one, and what they have brought.</summary>
static class Matches
{
    const string CrossRecord = DataViewRecordNameDefine.CrossBattleRecord, Ranking = "betop_rank_list";
    const int CrossBattle = 904, Joins = 1, Wins = 2, ForFive = 5;
    /// <summary>
    /// Only what the client's countdown shows. Look goes by ShortestWait, so a lone player is
    /// usually matched long before it runs out.
    /// </summary>
    const int SecondsToFind = 12;
    const double ShortestWait = 3, SecondsBetweenLooks = .25;
    const int NotFromHere = 627401, NoTeam = 627402, NoneLeft = 627403, WaitsAlready = 627404;

    sealed class Waiting(Player player)
    {
        public readonly Player Player = player;
        /// <summary>
        /// Look measures the wait of a lone player from here.
        /// </summary>
        public readonly double Since = player.World.Time;
    }

    /// <summary>
    /// Those who wait, in the order in which they applied, separately for each World.
    /// </summary>
    static readonly System.Runtime.CompilerServices.ConditionalWeakTable<World, List<Waiting>> Lists = [];

    // How often it has been there, and how often it has won; the last column counts what was bought.
    [Schema]
    static void DeclareCross(ServerSchema schema) => schema.AddRecord(CrossRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    /// <summary>
    /// Tells the player the reason itself, so a caller just returns on false. Members of a team are
    /// refused.
    /// </summary>
    static bool MayMatch(Player player, CRoleObject.AFMFunction function)
    {
        if (!player.CanGo || !player.IsOpen(function))
            player.Notify(NotFromHere);
        else if (player.Team is not null)
            player.Notify(NoTeam);
        else
            return true;
        return false;
    }

    // Here

    [Request(CustomHeader.CLIENT_CUSTOMMSG_BETOP_BATTLE, C2SCampaignBeTopBattleMsg.C2S_BETOP_BATTLE_SUB_MSG_APPLY)]
    static void OnEnter(Player player, ValueList args)
    {
        if (!MayMatch(player, CRoleObject.AFMFunction.AFM_BETOP_BATTLE))
            return;
        // DailyBattle rises when a match is settled, not when it starts.
        if (player.Object.Int("DailyBattle") >= player.Constant("BeTopTotalNum"))
            player.Notify(NoneLeft);
        else
            _ = new Match(player, second: null, isCross: false);
    }

    /// <summary>
    /// Does nothing for somebody who isn't in a Match.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_BETOP_BATTLE, C2SCampaignBeTopBattleMsg.C2S_BETOP_BATTLE_SUB_MSG_LEAVE)]
    static void OnLeave(Player player, ValueList args) => (player.Outing as Match)?.Leave(player);

    /// <summary>
    /// Called once per player and match. The counters are raised before they are compared, and
    /// compared for equality, so each bonus falls on exactly one match of the day.
    /// </summary>
    internal static void CountHere(Player player, bool won, int points)
    {
        player.Object.Add("DailyBattle", 1);
        player.Object.Add("BeTopScore", points);
        player.GiveReward(player.Constant(won ? "BeTopReward" : "BeTopTryReward"), isTold: false);
        if (won)
        {
            player.Object.Add("DailyWin", 1);
            // True at the day's first win alone; the second makes it 2.
            if (player.Object.Int("DailyWin") == 1)
                player.GiveReward(player.Constant("BeTopFirstReward"), isShown: false);
        }
        if (player.Object.Int("DailyBattle") == ForFive)
            player.GiveReward(player.Constant("BeTopFiveReward"), isShown: false);
    }

    /// <summary>
    /// With the counters at 0 and the cross record empty, the limits and the bonuses for a first
    /// win and five matches start anew. CrossPvpScore isn't touched here.
    /// </summary>
    [NewDay]
    static void Renew(Player player)
    {
        foreach (var property in (ReadOnlySpan<string>)["DailyBattle", "DailyWin", "BeTopScore"])
            player.Object.Set(property, 0);
        player.Record(CrossRecord).Clear();
    }

    /// <summary>The best of the day. Those whom nobody plays have their matches, too: more and more as the day goes on.</summary>
    [Ranking(Ranking)]
    static IEnumerable<Args> Rank(World world) =>
        from player in world.People.DistinctBy(static player => player.Name)
        let day = player.IsScripted ? DayOf(world, player) : (Score: player.Object.Int("BeTopScore"), Wins: player.Object.Int("DailyWin"), Battles: player.Object.Int("DailyBattle"))
        where day.Battles > 0
        orderby day.Score descending, day.Wins descending, player.Name
        select new object?[] { new WideStr(player.Name), day.Score, day.Wins, day.Battles };

    /// <summary>
    /// Makes up the day of somebody scripted. The seed comes from the day and the name, so the
    /// draws repeat whenever the list is made and nothing has to be stored. At 9 o'clock at most 9
    /// / 4 + 1 = 3 battles can have been: a draw of 5 becomes 3, and with one win the score is 20 +
    /// 2 * 5 = 30.
    /// </summary>
    static (int Score, int Wins, int Battles) DayOf(World world, Profile player)
    {
        // The points repeat WonPoints and LostPoints of Match, so change them together or the
        // ranking compares unlike scores.
        const int hoursForOne = 4, wonPoints = 20, lostPoints = 5;
        var luck = new Random(player.Name.Aggregate(world.Today, static (sum, letter) => sum * 31 + letter));
        var battles = player.Level < 14 ? 0 : Math.Min(luck.Next(0, 6), world.Now.Hour / hoursForOne + 1);
        var wins = luck.Next(0, battles + 1);
        return (wins * wonPoints + (battles - wins) * lostPoints, wins, battles);
    }

    // Against another server

    static void TellCross(Player player, S2C_PVP_SubMsg what, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_CROSS_PVP, [(int)what, .. arguments]);

    /// <summary>
    /// Puts a player on the waiting list. Refused are those who can't go or have a team, who
    /// already wait or have a match, and who have used up the day's matches.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_CROSS_BATTLE_PVP, C2S_PVP_SubMsg.C2S_PVP_SUBMSG_REQUEST_APPLY)]
    static void OnApply(Player player, ValueList args)
    {
        const int milliseconds = 1000;
        var waiting = Lists.GetOrCreateValue(player.World);
        if (args.GetInt32(1, 0) != CrossBattle || !MayMatch(player, CRoleObject.AFMFunction.AFM_MS_BETOP_BATTLE))
            return;
        if (waiting.Exists(one => one.Player == player) || player.World.RunsFor(player).Any(static run => run.Outing is Match)) // it may not have set off yet
            player.Notify(WaitsAlready);
        else if (JoinsOf(player) >= player.Constant("BeTopCrossTotalNum"))
            player.Notify(NoneLeft);
        else
        {
            waiting.Add(new(player));
            TellCross(player, S2C_PVP_SubMsg.S2C_PVP_SUBMSG_APPLY_COUNTDOWN, SecondsToFind * milliseconds);
            // The first on the list starts the looks; after that Look schedules itself as long as
            // somebody waits.
            if (waiting.Count == 1)
                player.World.After(SecondsBetweenLooks, () => Look(player.World));
        }
    }

    /// <summary>
    /// Without a row for this battle the player hasn't taken part yet, which counts as 0.
    /// </summary>
    static int JoinsOf(Player player) => player.Record(CrossRecord) is var record && record.FindRow(CrossBattle) is >= 0 and var row ? record.GetRow(row)!.GetInt32(Joins, 0) : 0;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_CROSS_BATTLE_PVP, C2S_PVP_SubMsg.C2S_PVP_SUBMSG_CANCEL_APPLY)]
    static void OnCancel(Player player, ValueList args) => Drop(player);

    /// <summary>
    /// The client hears of it only if the player was on the list, so cancelling twice is harmless.
    /// </summary>
    static void Drop(Player player)
    {
        if (Lists.GetOrCreateValue(player.World).RemoveAll(one => one.Player == player) > 0)
            TellCross(player, S2C_PVP_SubMsg.S2C_PVP_SUBMSG_APPLY_CANCEL);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_CROSS_BATTLE_PVP, C2S_PVP_SubMsg.C2S_PVP_SUBMSG_REQUEST_LEAVE)]
    static void OnQuit(Player player, ValueList args) => (player.Outing as Match)?.Leave(player);

    /// <summary>Two who wait meet each other. Whoever waits alone meets somebody from afar.</summary>
    static void Look(World world)
    {
        var waiting = Lists.GetOrCreateValue(world);
        // FindAll gives a list of its own, so Drop may take entries off the waiting list during
        // the loop. It removes those who can't wait any longer or have joined a team since they
        // applied.
        foreach (var gone in waiting.FindAll(static one => !one.Player.CanWait || one.Player.Team is not null))
        {
            Drop(gone.Player);
            gone.Player.Notify(BattleNotice.WithoutYou);
        }
        // Whoever can wait but not go just now keeps the place and is passed over this time.
        var ready = waiting.FindAll(static one => one.Player.CanGo);
        // One match per look, for those who applied first. A lone player who applied at time 100
        // gets a scripted opponent once the time is past 103.
        if (ready is [var first, var second, ..])
            Begin(first.Player, second.Player);
        else if (ready is [var alone] && world.Time > alone.Since + ShortestWait)
            Begin(alone.Player, null);
        // The looks stop with an empty list, and the next to apply starts them again.
        if (waiting.Count > 0)
            world.After(SecondsBetweenLooks, () => Look(world));

        void Begin(Player one, Player? other)
        {
            // Taken off before the match is made, so that no later look pairs them again. When
            // other is null, this removes only the one.
            waiting.RemoveAll(entry => entry.Player == one || entry.Player == other);
            World.Safely(() => _ = new Match(one, other, isCross: true));
        }
    }

    /// <summary>
    /// The counterpart of CountHere: joins and wins are kept in the record's row for this battle,
    /// the score in a property.
    /// </summary>
    internal static void CountCross(Player player, bool won, int points)
    {
        var record = player.Record(CrossRecord);
        var row = record.RowOf(CrossBattle);
        record.SetInt(row, Joins, record.GetRow(row)!.GetInt32(Joins, 0) + 1);
        player.Object.Add("CrossPvpScore", points);
        // Read after the points were added, so they already count for the stage below: 90 and a
        // win of 25 look for the stage that holds 115.
        var score = player.Object.Int("CrossPvpScore");
        if (won)
        {
            record.SetInt(row, Wins, record.GetRow(row)!.GetInt32(Wins, 0) + 1);
            if (record.GetRow(row)!.GetInt32(Wins, 0) == 1)
                player.GiveReward(player.Constant("BeTopCrossFirstReward"), isShown: false);
            // Both bounds belong to the stage. A score that no stage holds brings no reward here.
            if (player.World.Tables.Get<PVPScoreRewardData>().Query(stage => stage.MinScore <= score && score <= stage.MaxScore) is { } stage)
                player.GiveReward(TemplateUtilTools.IntParse(stage.RewardID), isTold: false);
        }
        // Compared after the count was raised, so it is the fifth match itself that pays, won or
        // lost.
        if (record.GetRow(row)!.GetInt32(Joins, 0) == ForFive)
            player.GiveReward(player.Constant("BeTopCrossFiveReward"), isShown: false);
    }

    /// <summary>Sends the client to a server, as one that leads nowhere.</summary>
    [Command("room ADDRESS")]
    static void EnterRoomByLine(Player player, string address) =>
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_CROSS_BATTLE, (int)CROSS_BATTLE_ENTER.S2C_CROSS_BATTLE_ENTER_ROOM, address, "secret-login-text");
}
