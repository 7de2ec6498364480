/*
 * Lets a player turn a wheel for prizes, free or paid. Turn finds the pool for the wheel's level,
 * lets Pay check and count the turn, and draws from the prizes that aren't in the Won record yet.
 * With the last of them the record is emptied and the level rises. Renew gives new turns each day
 * but leaves level and won prizes alone, so a round can go on for days.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MessageDefine.EmRouletteResult;

namespace Vela.Server;

/// <summary>A wheel that turns a few times a day. What was won is gone until all prizes are; then it has better ones.</summary>
static class DailyWheel
{
    const string Free = "RouletteNum", Left = "RouletteDayMax", Last = "RouletteLastTime", Level = "RouletteLevel", Won = "roulette_won_rec";
    const int UsualChance = 4;

    [Schema]
    static void Declare(ServerSchema schema) => schema.AddRecord(Won, OUTER_TYPE_DWORD);

    static RouletteBaseTpl? BaseOf(Player player) => player.World.Tables.Get<RouletteBaseData>().For(player.Level);

    [NewDay]
    static void Renew(Player player)
    {
        // Without a row for the player's level, the old numbers stay.
        if (BaseOf(player) is not { } row)
            return;
        player.Object.Set(Free, row.MaxFreeNum);
        player.Object.Set(Left, row.MaxTotalNum);
        // 0 stands for no free turn yet today; Pay hands it to IsFree.
        player.Object.Set(Last, 0L);
        // Gives a new player level 1 and keeps a higher one.
        player.Object.Set(Level, Math.Max(player.Object.Int(Level), 1));
    }

    static void Tell(Player player, EmMsgRouletteSC what, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ROULETTE, [(int)what, .. arguments]);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ROULETTE, EmMsgRouletteCS.EM_MSG_CS_ROULETTE_DISABLE_QUERY)]
    static void TellWon(Player player, ValueList args)
    {
        int[] won = [.. Enumerable.Range(0, player.Record(Won).GetRowCount()).Select(row => player.Record(Won).GetRow(row)!.GetInt32(0, 0))];
        Tell(player, EmMsgRouletteSC.EM_MSG_SC_ROULETTE_DISABLE_LIST, [won.Length, .. won]);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ROULETTE, EmMsgRouletteCS.EM_MSG_CS_ROULETTE_PICK)]
    static void Turn(Player player, ValueList args)
    {
        var pools = player.World.Tables.Get<RouletteRewardsData>().rewardPools;
        if (BaseOf(player) is not { } row || !pools.TryGetValue(player.Object.Int(Level), out var pool))
        {
            Tell(player, EmMsgRouletteSC.EM_MSG_SC_ROULETTE_PICK, (int)EM_ROULETTE_RESULT_NO_CONFIG);
            return;
        }
        // Comes after the pool is found, because Pay takes the money and the turn: a wheel without
        // prizes must cost nothing.
        if (Pay(player, row, isFree: args.GetInt32(1, 0) == (int)EmRoulettePickType.Free) is not EM_ROULETTE_RESULT_SUCCEED and var refusal)
        {
            Tell(player, EmMsgRouletteSC.EM_MSG_SC_ROULETTE_PICK, (int)refusal);
            return;
        }
        var there = pool.FindAll(prize => player.Record(Won).FindRow(prize.ID) < 0);
        if (there.Count == 0) // the game has fewer prizes than when it was last turned
        {
            player.Record(Won).Clear();
            there = pool;
        }
        // Each prize takes up as many numbers as its chance. With chances of 4, 4 and 1 the draw
        // is 0 to 8: 0 to 3 hit the first, 4 to 7 the second, 8 the third. A 5 becomes 1 and then
        // -3, so it is the second.
        var chance = player.World.Random.Next(there.Sum(ChanceOf));
        var won = there.Find(prize => (chance -= ChanceOf(prize)) < 0)!;
        player.Record(Won).AddRow(won.ID);
        player.GiveThings(won.Rewards, isShown: false); // the wheel shows it
        Tell(player, EmMsgRouletteSC.EM_MSG_SC_ROULETTE_PICK, (int)EM_ROULETTE_RESULT_SUCCEED, won.ID);
        player.MindWon(Player.Amounts(won.Rewards));
        // Counted before this win, so 1 means that the last prize has just gone and a new round
        // begins.
        if (there.Count > 1)
            return;
        player.Record(Won).Clear();
        // At the highest level it stays there and begins the same pool again.
        player.Object.Set(Level, Math.Min(player.Object.Int(Level) + 1, pools.Keys.Max()));
        Tell(player, EmMsgRouletteSC.EM_MSG_SC_ROULETTE_DISABLE_RESET);
    }

    static int ChanceOf(RouletteRewardTpl prize) => prize.Unusual ? 1 : UsualChance;

    /// <summary>Counts the turn, too.</summary>
    static EmRouletteResult Pay(Player player, RouletteBaseTpl row, bool isFree)
    {
        var (free, left, now) = (player.Object.Int(Free), player.Object.Int(Left), player.World.Milliseconds / 1000);
        // Left covers free and paid turns alike, so free ones are of no use once it is 0.
        if (left <= 0 || isFree && free <= 0)
            return EM_ROULETTE_RESULT_NO_FREE;
        if (isFree && !row.IsFree(free, player.Object.Long(Last), now))
            return EM_ROULETTE_RESULT_NO_CD;
        // No price means no turn. AddMoney stands last among the checks, so money is taken only
        // when nothing else can refuse.
        if (!isFree && (row.NextPrice(free, left) is not var (money, amount) || !player.AddMoney(money, -amount)))
            return EM_ROULETTE_RESULT_NO_GOLD;
        if (isFree)
        {
            player.Object.Set(Free, free - 1);
            // The wait for the next free turn runs from here; paid turns don't touch it.
            player.Object.Set(Last, now);
        }
        player.Object.Set(Left, left - 1);
        return EM_ROULETTE_RESULT_SUCCEED;
    }

    /// <summary>As if the day had just begun for the wheel.</summary>
    [Command("turns")]
    static void GiveTurns(Player player) => Renew(player);
}
