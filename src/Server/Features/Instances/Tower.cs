/*
 * Lets a player climb a tower floor by floor, by fighting or by sweeping floors known from before,
 * and remembers who was first on each. The rows of a record say where the player stands: their
 * number plus one is the current floor. Fights and both kinds of sweep end in Tower.Pass, which
 * adds that row and gives the rewards. A request creates a TowerFight, which then runs on the
 * timer of Outing; a free sweep is carried on by GoOn every second. Sweep, fight and reset shut
 * each other out, so that the rows stay without gaps.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

/// <summary>Who was the first on each floor of the tower. Some of the village have been up already.</summary>
public sealed class TowerNames : Kept
{
    /// <summary>
    /// Name by floor. Floors 1 to 3 are taken from the start, so with these names a player can
    /// first become the first on floor 4.
    /// </summary>
    public Dictionary<int, string> First { get; set; } = new() { [1] = "Isolde", [2] = "Isolde", [3] = "Bram" };
}

/// <summary>The tower: on each floor somebody of the village waits, as they dream of themselves. Floors that a role has known can be swept.</summary>
static class Tower
{
    /// <summary>
    /// Floors has a row for each floor passed since the last reset, FirstRewards one for each floor
    /// whose third reward was given.
    /// </summary>
    const string Floors = DataViewRecordNameDefine.HeroRecord, FirstRewards = DataViewRecordNameDefine.HeroPassRecord;
    /// <summary>
    /// Resets and Sweeps are what is left for the day. Highest outlasts a reset, which is what
    /// makes sweeping possible.
    /// </summary>
    const string Resets = "HeroPedigreeResetNum", Sweeps = "HeroPedigreeSweepNum", Highest = "HighestFloor";
    /// <summary>The floor before the one that is swept now, and when the broom got there, in seconds; 0 when nobody sweeps.</summary>
    const string SweptTo = "TowerSweptTo", SweepTime = "TowerSweepTime";
    const int Done = 3, Received = 2, SecondsForFloor = 10, Free = 0;

    [Schema]
    static void Declare(ServerSchema schema)
    {
        // The order of the columns must match the row that Pass adds: floor, 1, Done, 0, time in
        // seconds, 0.
        schema.AddRecord(Floors, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD);
        schema.AddRecord(FirstRewards, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.KeepProperty(SweptTo);
        schema.KeepProperty(SweepTime);
    }

    [Entering]
    static void Prepare(Player player) => _ = (player.Record(Floors), player.Record(FirstRewards));

    [NewDay]
    static void Rest(Player player)
    {
        // Both are set, not added to: what was left over from the day before is lost.
        player.Object.Set(Resets, player.Constant("HeroResetTime"));
        player.Object.Set(Sweeps, player.Constant("HeroDailySweepTime"));
    }

    /// <summary>Who has been up how far; of the village, by the floors on which they were the first.</summary>
    [Ranking("tower_rank_list")]
    static IEnumerable<Args> ByFloor(World world)
    {
        var first = world.Own<TowerNames>().First;
        // The higher of two numbers counts: the role's own highest floor and the highest on which
        // its name stands. DefaultIfEmpty makes that second one 0 for those without a floor; with
        // the names above, Isolde gets 2 and Bram 3.
        return Rankings.Best(world, player => Math.Max(player.Object.Int(Highest), first.Where(floor => floor.Value == player.Name).Select(static floor => floor.Key).DefaultIfEmpty().Max()));
    }

    /// <summary>Whoever was the first stays so under another name.</summary>
    [Deed]
    static void KeepNames(Player player, Renaming renaming)
    {
        var names = player.World.Own<TowerNames>();
        // Names are stored, not ids, so each floor under the old name has to be rewritten. ToArray
        // ends the search before the first name changes.
        foreach (var floor in names.First.Keys.Where(floor => names.First[floor] == renaming.Before).ToArray())
        {
            names.First[floor] = player.Name;
            names.Changed();
        }
    }

    /// <summary>
    /// Null above the last floor of the table, which is how callers know that the roof is reached.
    /// </summary>
    internal static HeroPedigreeTpl? Find(World world, int floor) => world.Tables.Get<HeroPedigreeData>().GetTemplate(floor, allowNull: true);
    /// <summary>
    /// Holds because floors are passed in order from 1: with four rows, the current floor is 5.
    /// </summary>
    internal static int CurrentFloor(Player player) => player.Record(Floors).GetRowCount() + 1;

    internal static void Tell(Player player, S2C_HEROPEDIGREE_SUBMSG message, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_HERO_PEDIGREE, [(int)message, .. arguments]);

    /// <summary>The page with the result asks for the floor that was just won: what begins is always the current one.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_HERO_PEDIGREE, C2S_Hero_Pedigree_SubMsg.C2S_HERO_PEDIGREE_SUBMSG_START_CHALLENGE)]
    static void Begin(Player player, ValueList args)
    {
        // During a fight the same request means "go on", and no second outing is opened.
        if (player.Outing is TowerFight fight)
            fight.Continue();
        else if (!player.IsOpen(CRoleObject.AFMFunction.AFM_HEROPEDIGREE))
            player.Notify(OutingNotice.TooYoung, player.World.Tables.Get<ActivateFunctionData>().GetTemplate((int)CRoleObject.AFMFunction.AFM_HEROPEDIGREE)?.Value ?? 0);
        else if (player.Object.Long(SweepTime) != 0)
            player.Notify(OutingNotice.BroomIsUp);
        else if (!player.CanGo)
            player.Notify(OutingNotice.NotFromHere);
        else if (Find(player.World, CurrentFloor(player)) is null)
            player.Notify(OutingNotice.NoneLeft);
        else
            _ = new TowerFight(player);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_HERO_PEDIGREE, C2S_Hero_Pedigree_SubMsg.C2S_HERO_PEDIGREE_SUBMSG_LEAVE)]
    static void Leave(Player player, ValueList args) => (player.Outing as TowerFight)?.Leave(player);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_HERO_PEDIGREE, C2S_Hero_Pedigree_SubMsg.C2S_HERO_PEDIGREE_SUBMSG_REQUEST_FP_NAME)]
    static void TellFirst(Player player, ValueList args) =>
        Tell(player, S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_SP_PLAYER_NAME, new WideStr(player.World.Own<TowerNames>().First.GetValueOrDefault(args.GetInt32(1, 0), "")));

    [Request(CustomHeader.CLIENT_CUSTOMMSG_HERO_PEDIGREE, C2S_Hero_Pedigree_SubMsg.C2S_HERO_PEDIGREE_SUBMSG_REQUEST_RESET_FLOOR)]
    static void Reset(Player player, ValueList args)
    {
        // On floor 1 there is nothing to clear. Clearing during a sweep would part the rows from
        // SweptTo, from which GoOn takes its next floor.
        if (player.Object.Int(Resets) < 1 || CurrentFloor(player) == 1 || player.Outing is not null || player.Object.Long(SweepTime) != 0)
        {
            player.Notify(player.Object.Long(SweepTime) != 0 ? OutingNotice.BroomIsUp : player.Outing is not null ? OutingNotice.NotFromHere : OutingNotice.NoneLeft);
            return;
        }
        player.Object.Add(Resets, -1);
        // Highest stays as it is, so all floors up to it can be swept again.
        player.Record(Floors).Clear();
    }

    // What a floor brings

    /// <returns>The rewards, and whether nobody was there before.</returns>
    internal static (List<int> Rewards, bool IsFirst) Pass(Player player, int floor)
    {
        // The floor must be in the table, and must be the player's current one, or the count of
        // rows no longer tells the floor.
        var row = Find(player.World, floor)!;
        var packs = TemplateUtilTools.FormatIntDot(row.RewardList);
        // The first pack comes with every pass, the second with a new personal record, the third
        // if nobody was there before either. With three packs, a role whose highest is 3 gets all
        // of them as the first on floor 4, and just the first pack after a reset.
        var rewards = new List<int> { packs[0] };
        player.Record(Floors).AddRow(floor, 1, Done, 0L, player.World.Milliseconds / 1000, 0);
        var names = player.World.Own<TowerNames>();
        // TryAdd asks and claims in one step; a name that is there already stays.
        var isFirst = names.First.TryAdd(floor, player.Name);
        if (isFirst)
            names.Changed();
        if (floor > player.Object.Int(Highest))
        {
            player.Object.Set(Highest, floor);
            rewards.Add(packs[1]);
            if (isFirst && packs.Length > 2)
            {
                rewards.Add(packs[2]);
                player.Record(FirstRewards).AddRow(floor, Received);
            }
        }
        foreach (var reward in rewards)
            player.GiveReward(reward, isTold: !player.IsOnline); // or its own page tells of it
        player.Did(new Trying("tower"));
        return (rewards, isFirst);
    }

    // The broom

    [Request(CustomHeader.CLIENT_CUSTOMMSG_HERO_PEDIGREE, C2S_Hero_Pedigree_SubMsg.C2S_HERO_PEDIGREE_SUBMSG_SWEEP)]
    static void Sweep(Player player, ValueList args)
    {
        // With 12 as the highest and four rows, the sweep goes from 5 to 12. If from is greater
        // than to, all known floors are already passed, and the answer is -1, as for the other
        // refusals.
        var (from, to) = (CurrentFloor(player), player.Object.Int(Highest));
        if (player.Object.Int(Sweeps) < 1 || from > to || player.Outing is not null || player.Object.Long(SweepTime) != 0)
            Tell(player, S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_SWEEP_AWARD_EFFECT, from, -1);
        else if (args.GetInt32(1, Free) == Free)
        {
            // Counted at the start; EndSweep doesn't give it back.
            player.Object.Add(Sweeps, -1);
            // GoOn always takes the floor after this one, so the sweep starts at the current
            // floor, and its reward comes once SecondsForFloor have passed.
            player.Object.Set(SweptTo, from - 1);
            player.Object.Set(SweepTime, player.World.Milliseconds / 1000);
            Tell(player, S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_BEGIN_SWEEP_SUC);
        }
        else if (!player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -player.Constant("HeroSweepCost") * (to - from + 1L)))
            player.Notify(OutingNotice.TooDear);
        else
        {
            // The gold for all floors, eight times the cost for 5 to 12, is paid by now; a sweep
            // that was too dear costs no try.
            player.Object.Add(Sweeps, -1);
            for (var floor = from; floor <= to; floor++)
                Pass(player, floor);
            Tell(player, S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_SWEEP_AWARD_EFFECT, from, to);
        }
    }

    /// <summary>A floor takes its time, whether the player looks on, is elsewhere, or sleeps.</summary>
    [EachSecond]
    static void GoOn(Player player)
    {
        // A loop, because many floors may be due after a long absence. Begun at 1000 after floor
        // 4, with the highest at 12, a call at 1035 passes 5, 6 and 7.
        while (player.Object.Long(SweepTime) is not 0 and var since && player.World.IsOver(since, SecondsForFloor))
        {
            var floor = player.Object.Int(SweptTo) + 1;
            Pass(player, floor);
            var isLast = floor >= player.Object.Int(Highest);
            player.Object.Set(SweptTo, floor);
            // Counts on from the old time, not from now, so the 5 seconds left over in that
            // example go to floor 8. The 0 after the highest floor ends loop and sweep.
            player.Object.Set(SweepTime, isLast ? 0L : since + SecondsForFloor);
            Tell(player, S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_SWEEP_AWARD_EFFECT, floor, floor);
        }
    }

    /// <summary>After a new login, or in a new scene, its client hears that the broom is still up there.</summary>
    [Ready]
    static void TellOfSweep(Player player)
    {
        if (player.Object.Long(SweepTime) != 0)
            Tell(player, S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_BEGIN_SWEEP_SUC);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_HERO_PEDIGREE, C2S_Hero_Pedigree_SubMsg.C2S_HERO_PEDIGREE_SUBMSG_CANCEL_SWEEP)]
    static void EndSweep(Player player, ValueList args)
    {
        if (player.Object.Long(SweepTime) == 0)
            return;
        // Floors already swept stay passed; the time spent on the unfinished one is lost.
        player.Object.Set(SweepTime, 0L);
        Tell(player, S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_CANCEL_SWEEP_SUC);
    }
}

/// <summary>One floor after the other, until the role falls, has had enough or stands on the roof.</summary>
sealed class TowerFight : Outing
{
    const int Scene = 513, SecondsForFight = 120, SecondsToBreathe = 10;

    Npc? _hero;
    /// <summary>
    /// In world time. _began belongs to the present floor, unlike Began of the whole outing.
    /// _goesOn is set after a victory, _ends after a defeat; 0 means not set, and during a fight
    /// both are 0.
    /// </summary>
    double _began, _goesOn, _ends;
    int _floor;

    internal TowerFight(Player player) : base(player.World)
    {
        // The run must be open before the first look, or Outing would call Prepare instead of
        // waiting for the player.
        Enter(Scene, [player], DeadPromptPanel.SceneReviveType.NO_REVIVE);
        Start();
    }

    protected override int Seconds => SecondsForFight;
    /// <summary>
    /// Null while the connection is lost.
    /// </summary>
    Player? Visitor => Run!.Players.FirstOrDefault(static player => player.HasClient);

    protected override void Begin() => Challenge();

    protected override void Welcome(Player player)
    {
        // Milliseconds left for this floor: begun at 100 and asked at 130, it is 90000. Between
        // two fights there is nothing to count down.
        if (_hero is not null)
            Tower.Tell(player, S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_CHALLENGE_COUNTDOWN, 0, (int)((_began + SecondsForFight - World.Time) * 1000));
    }

    void Challenge()
    {
        // _floor is set within the condition, from the rows as they are now: after a victory it is
        // the next floor, after a defeat the same one.
        if (Visitor is not { } player || Tower.Find(World, _floor = Tower.CurrentFloor(player)) is not { } floor)
        {
            End(0);
            return;
        }
        player.StandUp(); // whoever has fallen tries again
        (_began, _goesOn, _ends) = (World.Time, 0, 0);
        // Without a level it keeps the strength of its kind.
        _hero = Add(floor.NpcID, 0);
        // On later floors nobody else sends the countdown. One who isn't ready yet gets it through
        // Arrive.
        if (player.IsReady)
            Welcome(player);
    }

    /// <summary>The player doesn't want to wait.</summary>
    internal void Continue()
    {
        // Has an effect just in the pause after a fight. Challenge clears both times, so a second
        // press does nothing.
        if ((_goesOn != 0 || _ends != 0) && !IsOver)
            Challenge();
    }

    protected override void Watch()
    {
        // Nothing is decided without the player, but the clock of the fight runs on.
        if (Visitor is not { } player)
            return;
        // Asked before death and time, so a victory counts even if the player fell with the last
        // blow.
        if (_hero is { IsDead: true })
        {
            // Forgotten at once, or the next look would pass the same floor again.
            _hero = null;
            var (rewards, isFirst) = Tower.Pass(player, _floor);
            Tower.Tell(player, S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_CHALLENGE_SUCCESS, [_floor, 0, SecondsToBreathe * 1000, isFirst ? 1 : 0, .. rewards.Select(static reward => (object)reward)]);
            _goesOn = World.Time + SecondsToBreathe;
        }
        else if (_hero is not null && (player.IsDead || World.Time > _began + SecondsForFight))
        {
            Run!.Room.Leave(_hero);
            _hero = null;
            Tower.Tell(player, S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_CHALLENGE_FAILUER, _floor, SecondsToBreathe * 1000);
            _ends = World.Time + SecondsToBreathe;
        }
        else if (_goesOn != 0 && World.Time >= _goesOn)
            Challenge();
        else if (_ends != 0 && World.Time >= _ends)
            End(0);
    }

    /// <summary>Whoever has lost the line with the last blow is past that floor.</summary>
    protected override void EndEmpty()
    {
        // Without a client Watch returns early and leaves the dead hero in place, so the victory
        // is still open here. One that Watch has handled left null, and isn't counted twice.
        if (_hero is { IsDead: true } && Missing.FirstOrDefault() is { } winner)
            Tower.Pass(winner, _floor);
    }

    /// <summary>
    /// The base method would move Began, which Watch doesn't ask here. At 500 this gives 379, and
    /// 500 is more than 379 + 120, so a running fight is lost at the next look.
    /// </summary>
    internal override void RunOut() => _began = World.Time - SecondsForFight - 1;

    internal override void Leave(Player player)
    {
        // Set before the run ends, so that the next look doesn't take it for one that all have
        // lost and call EndEmpty.
        IsOver = true;
        Run!.End();
    }
}
