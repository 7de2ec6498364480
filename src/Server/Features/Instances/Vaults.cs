/*
 * Sells entry to vaults for one player, runs the fight in them and hands out what beaten foes
 * bring. Enter finds the zone, checks level, place and remaining tries, takes the price and starts
 * a Vault, which sets out its foes and counts the dead whenever it watches. The price lies as a
 * deposit until the end: with no visitor left it goes to World.Return, otherwise it is removed and
 * Vaults.Pass gives the share. Sweep gives the whole reward without a fight. The client follows
 * along through four records of the player.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.DataViewRecordNameDefine;

namespace Vela.Server;

/// <summary>Places that one player enters alone: what they cost, how often a day, and how it goes there.</summary>
static class Vaults
{
    /// <summary>
    /// Columns of the challenge record; column 0 holds the type, by which a row is found.
    /// </summary>
    const int TimesUsed = 1, TimesBought = 2;

    [Schema]
    static void Declare(ServerSchema schema)
    {
        schema.AddRecord(SingleCoppyChallengeRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.AddRecord(SingleCoppyDropRecord, OUTER_TYPE_STRING, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        // Type, zone, the second at which the fight began, foes beaten: Welcome writes them in
        // this order.
        schema.AddRecord(SingleCoppyFightRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD);
        schema.AddRecord(SingleCoppyKillRecord, OUTER_TYPE_STRING, OUTER_TYPE_DWORD);
    }

    [Entering]
    static void Prepare(Player player)
    {
        foreach (var record in (ReadOnlySpan<string>)[SingleCoppyChallengeRecord, SingleCoppyDropRecord, SingleCoppyFightRecord, SingleCoppyKillRecord])
            player.Record(record);
    }

    /// <summary>
    /// Used and bought tries share a row, so both go: a bought try that was not used is lost with
    /// the new day.
    /// </summary>
    [NewDay]
    internal static void Rest(Player player) => player.Record(SingleCoppyChallengeRecord).Clear();

    /// <summary>
    /// Null stands for an unknown id or type. A boss is recast as a zone with a single foe, and his
    /// OpenLv is lowered by a constant: with 5 there, 40 becomes 35. Just the fields named here
    /// come over; SweepItem, which Sweep asks for, is not among them.
    /// </summary>
    internal static SingleZoneTpl? Find(World world, SingleCoppyType type, int id) => type switch
    {
        SingleCoppyType.CopperCoppy => world.Tables.Get<GoldCoppyConfigData>().GetTemplate(id, allowNull: true),
        SingleCoppyType.BeautyCoppy => world.Tables.Get<BeautyCoppyConfigData>().GetTemplate(id, allowNull: true),
        SingleCoppyType.StarsPalace => world.Tables.Get<StarsCoppyConfigData>().GetTemplate(id, allowNull: true),
        SingleCoppyType.BossCoppy => world.Tables.Get<BossCoppyConfigData>().GetTemplate(id, allowNull: true) is { } boss ? new StarsCoppyConfigTpl
        {
            ID = boss.ID, OpenLv = boss.OpenLv - int.Parse(world.Tables.Constant("VipBossOffsetLv")), FreeChance = boss.FreeChance, SceneID = boss.SceneID, FightTime = boss.FightTime,
            RewardID = boss.RewardID, sNpcCount = $"{boss.NpcId}:1", sConsumItem = boss.sConsumItem,
        } : null,
        _ => null,
    };

    /// <summary>
    /// Somebody without a row for this type has neither gone nor bought today, which reads as 0.
    /// </summary>
    static int TimesOf(Player player, SingleCoppyType type, int column) =>
        player.Record(SingleCoppyChallengeRecord) is var today && today.FindRow((int)type) is >= 0 and var row ? today.GetRow(row)!.GetInt32(column, 0) : 0;

    internal static void Count(Player player, SingleCoppyType type, int column = TimesUsed) => player.Record(SingleCoppyChallengeRecord).Count((int)type, column);

    /// <summary>Why somebody can't go there now; 0 if he can.</summary>
    static int WhyNot(Player player, SingleCoppyType type, SingleZoneTpl zone) =>
        player.Level < zone.OpenLv ? OutingNotice.TooYoung
        : !player.CanGo ? OutingNotice.NotFromHere
        : zone.FreeChance + TimesOf(player, type, TimesBought) - TimesOf(player, type, TimesUsed) <= 0 ? OutingNotice.NoneLeft
        : 0;

    /// <summary>
    /// The price is taken here, but the try is not counted yet: Pass does that, and just when a foe
    /// was beaten.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, SingleCoppyC2SMsg.SINGLE_COPPY_C2S_QUERY_CHALLENGE)]
    static void Enter(Player player, ValueList args)
    {
        var type = (SingleCoppyType)args.GetInt32(1, -1);
        if (Find(player.World, type, args.GetInt32(2, 0)) is not { } zone)
            player.Notify(OutingNotice.Unknown);
        else if (WhyNot(player, type, zone) is not 0 and var notice)
        {
            if (notice != OutingNotice.TooYoung || type is not (SingleCoppyType.CopperCoppy or SingleCoppyType.BeautyCoppy)) // their cards say so themselves
                player.Notify(notice, zone.OpenLv);
        }
        else if ((type == SingleCoppyType.BossCoppy ? PayForBoss(player, zone.ID) : Pay(player, zone.sConsumItem) ? zone.sConsumItem : null) is { } paid)
            _ = new Vault(player, type, zone, paid);
        else
            player.Notify(OutingNotice.NoTicket);
    }

    /// <summary>The request names no price. With an invitation the VIP level decides whether it costs gold, too; a VIP without one can pay for it.</summary>
    /// <returns>What was paid; nothing when it can't be.</returns>
    static string? PayForBoss(Player player, int id)
    {
        // Find has already met this id in the same table, so the row is there.
        var boss = player.World.Tables.Get<BossCoppyConfigData>().GetTemplate(id)!;
        var isVip = player.Object.Int("VipLevel") >= boss.VipLevel;
        // Asked before any gold goes, or the gold could be spent and the item then be missing.
        var hasItem = Player.Amounts(boss.sConsumItem).All(piece => player.CountOf(piece.Key) >= piece.Value);
        // A VIP without the item pays TicketCost in gold; others without it can't go.
        if (!hasItem)
            return isVip ? player.PayGold(boss.TicketCost) : null;
        // A VIP gives the item alone, others VipCost in gold as well. If the gold can't be paid,
        // the item isn't touched. The sum names both parts, so that the deposit stands for the
        // whole price.
        return (isVip ? "" : player.PayGold(boss.VipCost)) is { } gold && Pay(player, boss.sConsumItem) ? Player.Sum([gold, boss.sConsumItem]) : null;
    }

    /// <summary>Takes all of a list or nothing.</summary>
    static bool Pay(Player player, string items)
    {
        var cost = Player.Amounts(items);
        // Every piece is checked before the first is taken, so a list with one piece missing costs
        // nothing.
        if (cost.Any(piece => player.CountOf(piece.Key) < piece.Value))
            return false;
        foreach (var (item, count) in cost)
            player.Take(item, count);
        return true;
    }

    /// <summary>The reward without the way: for whoever has grown out of it.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, SingleCoppyC2SMsg.SINGLE_COPPY_C2S_SWEEP)]
    static void Sweep(Player player, ValueList args)
    {
        var type = (SingleCoppyType)args.GetInt32(1, -1);
        // A zone without a SweepItem can't be swept and is answered like an unknown one.
        if (Find(player.World, type, args.GetInt32(2, 0)) is not { SweepItem.Length: > 0 } zone)
            player.Notify(OutingNotice.Unknown);
        else if (WhyNot(player, type, zone) is not 0 and var notice)
            player.Notify(notice, zone.OpenLv);
        else if (player.Level < zone.SweepLv)
            player.Notify(OutingNotice.TooYoung, zone.SweepLv);
        else if (!Pay(player, zone.SweepItem))
            player.Notify(OutingNotice.NoTicket);
        else
        {
            Count(player, type);
            // One of one is the whole reward. It has to be an array, as it is read twice: for
            // giving and for the message.
            var found = Finds(player, zone.RewardID, 1, 1).ToArray();
            Give(player, type, found);
            // Each thing takes two places after the length, its text and its count: three things
            // announce 6.
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SINGLE_COPPY,
                [(int)SingleCoppyS2CMsg.SINGLE_COPPY_S2C_SWEEP, 0, found.Length * 2, .. found.SelectMany(static thing => new object[] { UtilsItem.GetItemStr(thing.Item), thing.Count })]);
        }
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, SingleCoppyC2SMsg.SINGLE_COPPY_C2S_BUY_CHALLENGE)]
    static void BuyTime(Player player, ValueList args)
    {
        var type = (SingleCoppyType)args.GetInt32(1, -1);
        // Types other than StarsPalace are allowed 0, so the test below refuses them even if the
        // table has a price.
        var allowed = type == SingleCoppyType.StarsPalace ? (int)player.VipRight(VipRightType.vip_stars_hall_num) : 0;
        // The price doesn't rise with what was bought before. A missing row makes it 0, which
        // means not for sale.
        var price = player.World.Tables.Get<SingleCopyBuyChallengeData>().GetTemplate((int)type, allowNull: true)?.GetCost(1) ?? 0;
        if (price <= 0 || TimesOf(player, type, TimesBought) >= allowed)
            player.Notify(OutingNotice.NotForSale);
        else if (player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -price))
            Count(player, type, TimesBought);
        else
            player.Notify(OutingNotice.TooDear);
    }

    /// <summary>The share of a reward for so many of those who guard it, by the names that records use. Gear comes whole, with the last of them.</summary>
    internal static IEnumerable<Found> Finds(Player player, int reward, int kills, int of)
    {
        // An unknown reward brings an empty list. The number of guards must not be 0, since shares
        // are divided by it.
        if (player.World.Tables.Get<RewardData>().GetTemplate(reward, allowNull: true) is not { } row)
            yield break;
        // Shares are rounded down from the total: 10 coins for 3 guards are 3, 6 and 10 after each
        // kill. The long keeps the product from overflowing. For gear the division gives 0 until
        // all are beaten, then 1, and the table's number is its colour. Counts of 0 are listed
        // too; the readers leave them out.
        foreach (var (item, number) in Player.Amounts(row.Capitals).Concat(Player.Amounts(row.Items)).Concat(Player.Amounts(row.Exp)))
            if (player.Describe(item) is not EquipItemInfo gear)
                yield return new(item, (int)((long)number * kills / of));
            else if (player.IsForJob(gear))
                yield return new(item, kills / of, number);
    }

    /// <param name="Colour">Of gear.</param>
    internal readonly record struct Found(string Item, int Count, int Colour = 0);

    /// <summary>Whoever has found nothing may try again today.</summary>
    internal static void Pass(Player player, SingleCoppyType type, int id, int kills, int of, long seconds)
    {
        const int won = 0, lost = 1;
        if (Find(player.World, type, id) is not { } zone)
            return;
        // Without a kill neither try nor reward is booked, but the client still hears of the end.
        if (kills > 0)
        {
            Count(player, type);
            Give(player, type, Finds(player, zone.RewardID, kills, of));
        }
        // Winning takes all guards: two of three bring a share of the reward, yet are told as
        // lost.
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SINGLE_COPPY, (int)SingleCoppyS2CMsg.SINGLE_COPPY_S2C_CHALLENGE_END, kills == of ? won : lost, seconds, (int)type);
    }

    static void Give(Player player, SingleCoppyType type, IEnumerable<Found> found)
    {
        Give(player, found);
        // Told even when each share was rounded down to 0: one foe beaten is enough for having
        // tried.
        player.Did(new Trying("vault"));
        if (ActivityOf(type) is not 0 and var activity)
            player.Did(new Join(activity));
    }

    /// <summary>Gives what was found. The feature's own page tells of it.</summary>
    internal static void Give(Player player, IEnumerable<Found> found)
    {
        // Listed to the end before the first is given, as Finds asks about the player while it
        // runs, and giving changes him.
        foreach (var (item, count, colour) in found.Where(static thing => thing.Count > 0).ToArray())
            if (UtilsItem.GetExpStrId(item) != 0)
                player.AddExp(count);
            else if (UtilsItem.GetCapitalStrId(item) is not 0 and var money)
                player.AddMoney(UtilsItem.GetCapitalTypeById(money), count);
            else
                player.Give(item, count, colour, isTold: false);
    }

    /// <summary>So many of each kind are beaten.</summary>
    internal static void WriteKills(Player player, IReadOnlyCollection<Npc> foes)
    {
        var kills = player.Record(SingleCoppyKillRecord);
        // No dead foe means that the fight is fresh, so the rows of an earlier one go.
        if (!foes.Any(static foe => foe.IsDead))
            kills.Clear();
        // One row for each kind, also with 0: if two of three alike are dead, it says 2.
        foreach (var kind in foes.GroupBy(static foe => foe.Kind.ID.ToString()))
            if (kills.FindText(0, kind.Key) is >= 0 and var row)
                kills.SetInt(row, 1, kind.Count(static foe => foe.IsDead));
            else
                kills.AddRow(kind.Key, kind.Count(static foe => foe.IsDead));
    }

    /// <summary>
    /// 0 means that the type counts for no activity, as with bosses, and Give then tells of no
    /// Join.
    /// </summary>
    static int ActivityOf(SingleCoppyType type) => type switch
    {
        SingleCoppyType.CopperCoppy => 26001,
        SingleCoppyType.BeautyCoppy => 26002,
        SingleCoppyType.StarsPalace => (int)DailyActivityType.BaptiseZone,
        _ => 0,
    };
}

/// <summary>One player in a vault. Each of those who live there has a share of what lies in it; whoever has beaten all has won.</summary>
sealed class Vault : Outing
{
    const float RoomForSeveral = 9;
    /// <summary>Bosses have a level of their own, until a role has outgrown all grounds.</summary>
    const int LastGround = 30;
    const double SecondsToSeeTheEnd = 12;

    readonly SingleCoppyType _type;
    readonly SingleZoneTpl _zone;
    /// <summary>
    /// The dead stay in it: its length divides the shares and is the number to reach for winning.
    /// </summary>
    readonly List<Npc> _foes = [];
    readonly int _level;
    /// <summary>
    /// What was paid, until Settle or EndEmpty decides where it goes; it also carries the result so
    /// far.
    /// </summary>
    readonly Deposit _paid;
    int _kills;

    /// <param name="paid">It comes back where the visitor doesn't, and nothing was found: maybe the game was closed on the way there.</param>
    internal Vault(Player player, SingleCoppyType type, SingleZoneTpl zone, string paid) : base(player.World)
    {
        (_type, _zone, _level, _paid) = (type, zone, Math.Max(player.Level, zone.OpenLv), player.PutDown(paid));
        // The fields are set before this, because Begin and Welcome read them.
        Enter(zone.SceneID, [player], DeadPromptPanel.SceneReviveType.ACTIVITY_REVIVE);
        Start();
    }

    protected override int Seconds => _zone.FightTime;
    /// <summary>
    /// Null when nobody with a client is in the run; Settle chooses by it between reward and
    /// return.
    /// </summary>
    Player? Visitor => Run!.Players.FirstOrDefault(static player => player.HasClient);

    protected override void Begin()
    {
        // A text like 501:3 sets out three foes of kind 501, with room between them. Bosses get 0,
        // their own level, while _level is at most 30; from 31 on they take _level as other foes
        // do.
        foreach (var (npc, count) in Player.Amounts(_zone.sNpcCount))
            for (var i = 0; i < count; i++)
                _foes.Add(Add(int.Parse(npc), count > 1 ? RoomForSeveral : 0, _type == SingleCoppyType.BossCoppy && _level <= LastGround ? 0 : _level));
    }

    protected override void Welcome(Player player)
    {
        var fight = player.Record(SingleCoppyFightRecord);
        fight.Clear();
        // The start is reckoned back from the time passed, so that it stays the same for whoever
        // comes in again: 40 seconds into the fight, at second 1000, it is 960.
        fight.AddRow((int)_type, _zone.ID, player.World.Milliseconds / 1000 - (long)Lasted, _kills);
        Write(player);
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SINGLE_COPPY, (int)SingleCoppyS2CMsg.SINGLE_COPPY_S2C_COUNTDOWN_FIGHT_TIME, Seconds, (int)_type);
    }

    /// <summary>So many of a kind are beaten, and so much was found.</summary>
    void Write(Player player)
    {
        Vaults.WriteKills(player, _foes);
        var finds = player.Record(SingleCoppyDropRecord);
        if (_kills == 0)
            finds.Clear();
        // This shows what is earned; Pass gives it. Each count is the whole share so far and
        // replaces the last one, and what still comes to 0 gets no row.
        foreach (var (item, count, colour) in Vaults.Finds(player, _zone.RewardID, _kills, _foes.Count))
            if (finds.FindText(0, item) is >= 0 and var row)
                finds.SetInt64(row, 1, count);
            else if (count > 0)
                finds.AddRow(item, (long)count, colour, 0);
    }

    void CountKills()
    {
        var kills = _foes.Count(static foe => foe.IsDead);
        if (kills == _kills)
            return;
        _kills = kills;
        // Noted with each change, so that a deposit handed to World.Return tells how far the
        // visitor came. Before the first kill nothing is noted.
        _paid.Won = new(IsVault: true, (int)_type, _zone.ID, _kills, _foes.Count);
        _paid.Changed();
        if (Visitor is { } player)
            Write(player);
    }

    protected override void Watch()
    {
        // Counted first, or the last blow would go unnoticed by the test until the next watch.
        CountKills();
        if (_kills == _foes.Count || Lasted > Seconds)
            Finish();
    }

    void Finish()
    {
        // Settled before the living leave the room. They stay in _foes, so the total doesn't
        // shrink.
        Settle();
        foreach (var foe in _foes.Where(static foe => !foe.IsDead))
            Run!.Room.Leave(foe);
        End(SecondsToSeeTheEnd);
    }

    /// <summary>Whoever is there has his finds at once, and nothing back.</summary>
    void Settle()
    {
        // Foes may have died since the last watch.
        CountKills();
        // Remove keeps the reward from being given twice: just a call that still finds the deposit
        // goes on to Pass.
        if (Visitor is not { } player)
            World.Return(_paid);
        else if (World.Rows<Deposit>().Remove(_paid))
            Vaults.Pass(player, _type, _zone.ID, _kills, _foes.Count, (long)Lasted);
    }

    protected override void EndEmpty()
    {
        CountKills();
        World.Return(_paid);
    }

    internal override void Leave(Player player)
    {
        // A fight that hasn't begun, or is over, isn't settled here. Settle must come before the
        // run ends, since it looks for the visitor among the run's players.
        if (!IsOver && Began != 0 && player == Visitor)
        {
            IsOver = true;
            Settle();
        }
        Run!.End();
    }
}

/// <summary>Rows of <see cref="SystemInfoData"/>.</summary>
static class OutingNotice
{
    /// <summary>
    /// 0 is none of them, since WhyNot uses it for no objection.
    /// </summary>
    public const int Unknown = 626201, TooYoung = 626202, NotFromHere = 626203, NoneLeft = 626204, NoTicket = 626205, NotForSale = 626206, TooDear = 626207, BraveEnough = 626208, VipTooLow = 626214, EndedWithoutYou = 626215, NotKnownWell = 626216, NoStrength = 626217, BroomIsUp = 626218,
        TooFewBeaten = 626219;
}
