using System.Globalization;
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.OPActivityType;

namespace Vela.Server;

/// <summary>
/// A wheel of twelve prizes: "ONE,TEN", what one turn costs and what ten. Half of that goes into a pool. An entry gives things or, when it has none, the share of the pool that its
/// price says; <see cref="SpecialEntryTpl.Goal"/> says how likely it is, and the best have a <see cref="SpecialEntryTpl.First"/>.
/// </summary>
static class Wheel
{
    const string Pool = "pool", Wins = DataViewRecordNameDefine.OPALotteryRec;
    const double SecondsBetweenOthers = 90;
    const int FirstPool = 500, PointsForOne = 1, MostKept = 50, NotYet = 620506;

    [Schema]
    static void Declare(ServerSchema schema) => schema.AddRecord(Wins, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_STRING);

    static (int One, int Ten) Costs(SpecialRun run) => run.Kind.Param.Split(',') is [var one, var ten]
        ? (int.Parse(one), int.Parse(ten)) : throw new FormatException($"special activity {run.Kind.ID}: \"{run.Kind.Param}\" is no price");

    static int PoolOf(SpecialRun run) => (int)run.Together.GetValueOrDefault(Pool, FirstPool);
    static OPAPrizeType KindOf(SpecialEntryTpl prize) => prize.Items.Length > 0 ? OPAPrizeType.OPA_PRIZE_TYPE_NORMAL : OPAPrizeType.OPA_PRIZE_TYPE_GOLD_RATE;

    /// <summary>By itself, or it would hold the player who asked first until it is over.</summary>
    static void LetOthersTurn(World world, SpecialRun run) => Specials.LetOthersJoin(world, run, SecondsBetweenOthers, name => TurnForOther(world, run, name));

    [Special(OPACTIVITY_TYPE_PRIZE_WHEEL)]
    static OPADataBase Describe(Player player, SpecialRun run)
    {
        player.World.After(0, () => TellWins(player, run)); // the client forgets them when it asks
        LetOthersTurn(player.World, run);
        return new OPAPrizeWheelData
        {
            poolTotalGold = PoolOf(run), oneCostGold = Costs(run).One, tenCostGold = Costs(run).Ten,
            listPoolItemInfos = [.. run.Entries.Select(static prize => new OPAPrizeWheelData.PoolItemInfo { Index = prize.Index, Type = (int)KindOf(prize), bBest = prize.First > 0, GetItemInfo = prize.Items, ratio = prize.Price })],
        };
    }

    static void TellWins(Player player, SpecialRun run) => Specials.Send(player, run, S2C_OPAPrizeWheelMsg.S2C_OPA_PRIZE_WHEEL_MSG_LOTTERY_RECORD,
        [run.Kind.ID, run.Prizes.Count, .. run.Prizes.SelectMany(static win => new object[] { win.Player, win.Kind, win.What })]);

    [SpecialRequest(OPACTIVITY_TYPE_PRIZE_WHEEL, C2S_OPAPrizeWheelMsg.C2S_OPA_PRIZE_WHEEL_MSG_LOTTERY)]
    static void Turn(Player player, SpecialRun run, ValueReader args)
    {
        var way = (OPALotteryWay)args.Int();
        var (cost, times) = way == OPALotteryWay.OPA_LOTTERY_WAY_TEN ? (Costs(run).Ten, 10) : (Costs(run).One, 1);
        if (run.State != OPActivityState.OPA_STATE_BEGIN)
        {
            player.Notify(Specials.IsOver);
            return;
        }
        if (!Enum.IsDefined(way) || !player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -cost))
        {
            player.Notify(NotYet);
            return;
        }
        run.Together[Pool] = PoolOf(run) + cost / 2;
        for (var i = 0; i < times; i++)
            Win(player, run, way);
        player.AddMoney(MoneyRecordData.CapitalType.CAPTIAL_PW_SCORE, times * PointsForOne);
        TellAll(player.World, run);
    }

    static void TellAll(World world, SpecialRun run)
    {
        run.Changed();
        foreach (var player in world.Players.Where(static player => player.HasClient))
        {
            Specials.Send(player, run, S2C_OPAPrizeWheelMsg.S2C_OPA_PRIZE_WHEEL_MSG_BONUS_NUM, run.Kind.ID, PoolOf(run));
            TellWins(player, run);
        }
    }

    static void TurnForOther(World world, SpecialRun run, string name)
    {
        run.Together[Pool] = PoolOf(run) + Costs(run).One / 2;
        Draw(world, run, name);
        TellAll(world, run);
    }

    /// <summary>What luck brings somebody: a prize, and in words what it is worth today. A share leaves the pool.</summary>
    static (SpecialEntryTpl Prize, string What) Draw(World world, SpecialRun run, string name)
    {
        var luck = world.Random.Next(run.Entries.Sum(static prize => prize.Goal));
        var prize = run.Entries.First(prize => (luck -= prize.Goal) < 0);
        var what = prize.Items;
        if (KindOf(prize) == OPAPrizeType.OPA_PRIZE_TYPE_GOLD_RATE)
        {
            var gold = (int)(PoolOf(run) * prize.Price);
            run.Together[Pool] = PoolOf(run) - gold;
            what = gold.ToString(CultureInfo.InvariantCulture);
        }
        run.Note(new(name, (int)KindOf(prize), what));
        return (prize, what);
    }

    static void Win(Player player, SpecialRun run, OPALotteryWay way)
    {
        var (prize, what) = Draw(player.World, run, player.Name);
        var kind = KindOf(prize);
        if (kind == OPAPrizeType.OPA_PRIZE_TYPE_NORMAL)
            Specials.Give(player, what, isShown: false);
        else
            player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, int.Parse(what, CultureInfo.InvariantCulture));
        var wins = player.Record(Wins);
        if (wins.GetRowCount() >= MostKept)
            wins.DeleteRow(0);
        wins.AddRow(player.World.NewWin(), run.Kind.ID, (int)kind, what);
        Specials.Send(player, run, S2C_OPAPrizeWheelMsg.S2C_OPA_PRIZE_WHEEL_MSG_LOTTERY_RESULT, run.Kind.ID, (int)way, prize.Index, (int)kind, what);
    }

    /// <summary>A number that no other has, also not after a new start.</summary>
    static long NewWin(this World world) => world.Milliseconds * 1000 + world.NewCast() % 1000;
}
