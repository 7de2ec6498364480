/*
 * Keeps the fight against a boss whom all players of a world share, with a scripted crowd, a
 * damage ranking and a reward once a day. WorldBossShore is made at first use and stays in
 * world.Lairs; Watch brings the boss when _back is reached, tends him while he lives and settles
 * once he is dead, which moves _back ten minutes on. Settle makes a HuntShare of each place in the
 * ranking, pays whoever is online and leaves the rest in MissedEnds for PayLater. WorldBossDoor
 * answers the client's requests from the same shore.
 */
using static Vela.Client.MessageDefine.SC_WORLD_BOSS_MSG;

namespace Vela.Server;

/// <summary>What the fall of such a boss brings to one of those who fought him.</summary>
/// <param name="Reward">0 for none, as <paramref name="LastBlow"/>.</param>
public sealed record HuntShare(int Rank, long Damage, int Reward, int LastBlow);

/// <summary>The flooded shore, where Grandfather Pike takes on everybody. Some minutes after each defeat he is back.</summary>
sealed class WorldBossShore : Lair
{
    const double SecondsUntilBack = 600, SecondsBetweenRankings = .5;
    const int PikeIsBack = 626212, Hunters = 6;

    /// <summary>
    /// MindCrowd reads these by index up to Hunters, so there must be at least that many.
    /// </summary>
    static readonly (string Name, int Job, int Sex)[] Crowd = [("Mira", 1, 2), ("Toren", 4, 1), ("Isolde", 5, 2), ("Bram", 1, 1), ("Wen", 4, 2), ("Oskar", 5, 1)];

    readonly NpcWorldBossTpl _kind;
    /// <summary>
    /// Null before he first comes, and between a fall and his return.
    /// </summary>
    Npc? _boss;
    /// <summary>
    /// World times: when he may come, 0 until a first fall or command sets it, and when the ranking
    /// was last told.
    /// </summary>
    double _back, _ranked;
    /// <summary>
    /// The sum of all damage when the ranking was last told.
    /// </summary>
    long _damage;

    WorldBossShore(World world, NpcWorldBossTpl kind) : base(world, kind.SceneID, DeadPromptPanel.SceneReviveType.CROSS_REVIVE) => _kind = kind;

    internal static WorldBossShore Of(World world)
    {
        // The first row alone decides about boss and scene, so the table must not be empty. Later
        // calls find the same shore by its scene.
        var kind = world.Tables.Get<NpcWorldBossData>().GetAll()[0];
        if (!world.Lairs.TryGetValue(kind.SceneID, out var shore))
            world.Lairs[kind.SceneID] = shore = new WorldBossShore(world, kind);
        return (WorldBossShore)shore;
    }

    string Killer { get; set; } = "";
    internal bool IsThere => _boss is { IsDead: false };
    internal int Scene => _kind.SceneID;

    /// <summary>
    /// Before his first coming he is told as open, with 0 for both HP and the level of the table.
    /// The level goes out one lower than it is, as in the search for awards.
    /// </summary>
    internal Args Describe() =>
    [
        1, _kind.SceneID, new WideStr(Killer), (int)(IsThere || _back == 0 ? WorldBossActiveStatus.STATE_WBOSS_ACTIVE_OPEN : WorldBossActiveStatus.STATE_WBOSS_ACTIVE_CLOSE),
        _boss?.MaxHP ?? 0L, _boss?.HP ?? 0L, (_boss?.Level ?? _kind.OrgLevel) - 1,
    ];

    /// <summary>
    /// Bring runs just while _boss is null, so this cuts a wait short and leaves a living boss
    /// alone.
    /// </summary>
    internal void Return() => _back = World.Time;

    /// <summary>Whoever has had his share of the day may still fight along.</summary>
    protected override void Welcome(Player player)
    {
        if (DailyActivities.HasJoined(player, WorldBossDoor.OfDay))
            player.Notify(Bosses.EnoughToday);
    }

    protected override void Watch()
    {
        // One state is handled at each watch, so a fallen boss is settled before another can be
        // brought.
        if (_boss is { IsDead: true } fallen)
            Settle(fallen);
        else if (_boss is null && World.Time >= _back)
            Bring();
        else if (_boss is { } boss)
        {
            // His level comes first, because new hunters are made after it.
            Grow(boss);
            MindCrowd(boss);
            TellRanking();
        }
    }

    void Bring()
    {
        // Damage from the last fight would otherwise rank in this one.
        Run!.Damage.Clear();
        _damage = 0;
        // While _back is still 0 nobody has waited for him, and the notice to players elsewhere is
        // left out.
        var isFirst = _back == 0;
        _boss = Add(_kind.ID, 0);
        Run.Counts = foe => foe == _boss;
        foreach (var player in Run.Players.ToArray())
            Tell(player, SC_WORLD_BOSS_ACTIVE_OPEN);
        if (!isFirst)
            foreach (var player in World.Players.Where(player => player.HasClient && player.IsOpen(CRoleObject.AFMFunction.AFM_WORLD_BOSS)).ToArray())
                player.Notify(PikeIsBack);
    }

    /// <summary>He has the level of the strongest who is there, and his wounds stay as deep.</summary>
    void Grow(Npc boss)
    {
        // Scripted hunters don't count, and OrgLevel is the least. The level also sinks again when
        // the strongest leaves.
        var level = Run!.Players.Where(static player => player.HasClient).Select(static player => player.Level).Append(_kind.OrgLevel).Max();
        if (level == boss.Level)
            return;
        // Taken before GrowTo changes him. Rounding up keeps a living boss above 0: 1 of 1000 HP
        // would be .5 of 500 and is set to 1.
        var share = (double)boss.HP / boss.MaxHP;
        boss.GrowTo(level);
        boss.Object.Set("HP", (long)Math.Ceiling(boss.MaxHP * share));
        foreach (var player in Run.Players)
            Tell(player, SC_WORLD_BOSS_ACTIVE_BASE_INFO, Describe());
    }

    /// <summary>Nobody has to face him alone.</summary>
    void MindCrowd(Npc boss)
    {
        // A list of its own, since hunters leave the run while it is walked through.
        var crowd = Run!.Players.OfType<ScriptedPlayer>().ToArray();
        foreach (var gone in Run.Damage.Keys.Where(static who => who is { Account: "", IsOnline: false }).ToArray())
            Run.Damage.Remove(gone); // others of their names come with the next player, and what they have lit may burn on
        // When the last player with a client is gone, the crowd goes too, and nobody fights on.
        if (!Run.Players.Any(static player => player.HasClient))
        {
            foreach (var hunter in crowd)
                Run.Leave(hunter);
            return;
        }
        // Newcomers are added just when no hunter is left. With a boss of level 40 they have 40,
        // 41, 42, 40, 41 and 42. They help from the next watch on, as crowd was listed before they
        // came.
        if (crowd.Length == 0 && World.HasScriptedPlayers)
            for (var i = 0; i < Hunters; i++)
                ScriptedPlayer.Add(Run.Room, Crowd[i].Name, Crowd[i].Job, Crowd[i].Sex, boss.Level + i % 3).Put(Run.Room.Near(boss.Place, 9));
        foreach (var hunter in crowd)
            hunter.HelpAgainst(boss);
    }

    // The ranking

    /// <summary>A fall costs most of what he has done: whoever only stands there comes last, and one who has fallen once may still catch up.</summary>
    internal override void HearOfFall(Player player, Actor killer)
    {
        const int kept = 4;
        // A quarter stays, rounded down: 1000 becomes 250. Whoever has no damage yet gets no
        // entry.
        if (Run!.Damage.TryGetValue(player.Profile, out var damage))
            Run.Damage[player.Profile] = damage / kept;
    }

    void TellRanking()
    {
        // The sum is the sign of news, and it isn't even reckoned within half a second of the last
        // telling. A fall lowers it, so that is told as well.
        if (World.Time < _ranked + SecondsBetweenRankings || Run!.Damage.Values.Sum() is var damage && damage == _damage)
            return;
        (_ranked, _damage) = (World.Time, damage);
        TellRanking(Run.Players);
    }

    internal void TellRanking(IEnumerable<Player> players)
    {
        var ranking = Run!.Ranking;
        // The number of rows leads, then name and damage for each: two hunters make five values.
        Args rows = [ranking.Length, .. ranking.SelectMany(static row => new object[] { new WideStr(row.Who.Name), row.Damage })];
        foreach (var player in players)
        {
            Tell(player, SC_WORLD_BOSS_ACTIVE_HURT_RANK, rows);
            // Whoever isn't ranked is found at -1, so he is told rank 0 and damage 0.
            Tell(player, SC_WORLD_BOSS_SELF_HURT_INFO, Array.FindIndex(ranking, row => row.Who == player.Profile) + 1, Run.Damage.GetValueOrDefault(player.Profile));
        }
    }

    internal static void Tell(Player player, SC_WORLD_BOSS_MSG message, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_WORLD_BOSS_ACTIVE, [(int)message, .. arguments]);

    /// <summary>
    /// Happens once for each fall: _boss becomes null first, so the next watch sees no dead boss.
    /// The damage stays in the run until Bring clears it.
    /// </summary>
    void Settle(Npc boss)
    {
        (_boss, _back) = (null, World.Time + SecondsUntilBack);
        var ranking = Run!.Ranking;
        // Without a known killer the first of the ranking takes his place, and without a ranking
        // nobody.
        Killer = boss.Killer?.Name ?? ranking.FirstOrDefault().Who?.Name ?? "";
        var awards = World.Tables.Get<WorldBossAwardData>().Find(_kind.ID, boss.Level - 1);
        foreach (var player in Run.Players.Where(static player => player.HasClient).Concat(Missing).ToArray())
        {
            var rank = Array.FindIndex(ranking, row => row.Who == player.Profile) + 1;
            if (rank == 0)
                continue;
            // With no awards for this level both rewards are 0, but rank and damage still go into
            // the share. The last blow is matched by name.
            var share = new HuntShare(rank, ranking[rank - 1].Damage, awards?.RewardOf(rank) ?? 0, player.Name == Killer ? awards?.LastHurtAward ?? 0 : 0);
            if (player.IsOnline)
            {
                Pay(player, share);
                continue;
            }
            player.Own<MissedEnds>().Hunt = share;
            player.Own<MissedEnds>().Changed();
        }
        // A text that is no number means no wait. If he is back by then, everybody may stay.
        World.After(World.Tables.Constant("WorldBossLeaveTime") is var text && int.TryParse(text, out var seconds) ? seconds : 0, () =>
        {
            if (_boss is null)
                foreach (var player in Run.Players.ToArray())
                    Leave(player);
        });
    }

    static void Pay(Player player, HuntShare share)
    {
        // Told before the day is checked, so that the deed counts even where no reward is left.
        player.Did(new Trying("worldboss"));
        if (DailyActivities.HasJoined(player, WorldBossDoor.OfDay))
        {
            player.Notify(Bosses.EnoughToday);
            return;
        }
        if (share.Reward != 0)
            player.GiveReward(share.Reward, isTold: false);
        if (share.LastBlow != 0)
            player.GiveReward(share.LastBlow, isShown: false);
        // The test above asks for this same activity; without this a second fall on one day would
        // pay again.
        player.Did(new Join(WorldBossDoor.OfDay));
        Tell(player, SC_WORLD_BOSS_ACTIVE_ACTOR_AWARD, share.Rank, share.Damage, share.Reward);
    }

    [Ready]
    static void PayLater(Player player)
    {
        if (player.Own<MissedEnds>() is not { Hunt: { } share } missed)
            return;
        // Cleared before paying, so that the share isn't paid again next time. Pay looks at the
        // day on which the player returns, not that of the fall.
        missed.Hunt = null;
        missed.Changed();
        player.Notify(OutingNotice.EndedWithoutYou);
        Pay(player, share);
    }
}

static class WorldBossDoor
{
    /// <summary>
    /// The activity under which a paid share is booked, and by which a second one is refused.
    /// </summary>
    internal const int OfDay = 26006;
    /// <summary>
    /// In gold: 10 for the first, then 15, then 20.
    /// </summary>
    const int FirstPrice = 10, MoreForEach = 5;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WORLD_BOSS_ACTIVE, CS_WORLD_BOSS_MSG.CS_WORLD_BOSS_ACTIVE_TRANSMIT)]
    static void Enter(Player player, ValueList args)
    {
        var shore = WorldBossShore.Of(player.World);
        if (!player.IsOpen(CRoleObject.AFMFunction.AFM_WORLD_BOSS) || args.GetInt32(1, 0) != shore.Scene)
            player.Notify(OutingNotice.Unknown);
        else if (!player.CanGo)
            player.Notify(OutingNotice.NotFromHere);
        else
            shore.Let(player);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WORLD_BOSS_ACTIVE, CS_WORLD_BOSS_MSG.CS_WORLD_BOSS_ACTIVE_BACK_TO_LAST_SCENE)]
    static void Leave(Player player, ValueList args)
    {
        if (player.Outing is WorldBossShore shore)
            shore.Leave(player);
        else if (player.Room is { Run: null, Kind.sSceneMode: "WorldBossScene" }) // brought there by the console
            player.Enter(player.World.Room(player.Room.Kind.Resource), player.Arrival(player.Room.Kind.Resource));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WORLD_BOSS_ACTIVE, CS_WORLD_BOSS_MSG.CS_WORLD_BOSS_ACTIVE_QUERY_ACTIVE_STATUS)]
    static void TellState(Player player, ValueList args) =>
        WorldBossShore.Tell(player, WorldBossShore.Of(player.World).IsThere ? SC_WORLD_BOSS_ACTIVE_OPEN : SC_WORLD_BOSS_ACTIVE_CLOSE);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WORLD_BOSS_ACTIVE, CS_WORLD_BOSS_MSG.CS_WORLD_BOSS_ACTIVE_QUERY_BASE_INFO)]
    static void TellBoss(Player player, ValueList args)
    {
        var shore = WorldBossShore.Of(player.World);
        WorldBossShore.Tell(player, SC_WORLD_BOSS_ACTIVE_BASE_INFO, shore.Describe());
        if (player.Outing != shore)
            shore.TellRanking([player]); // those who are there hear it all the time
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WORLD_BOSS_ACTIVE, CS_WORLD_BOSS_MSG.CS_WORLD_BOSS_ACTIVE_BUY_ENCOURAGE_BUFF)]
    static void TakeHeart(Player player, ValueList args)
    {
        // How many he has bought, which also sets the price. All reasons to refuse come before
        // PayGold, and the number rises just when that has paid.
        var bought = player.Object.Int("WBEncourage");
        if (player.Outing is not WorldBossShore)
            player.Notify(OutingNotice.NotForSale);
        else if (DailyActivities.HasJoined(player, OfDay))
            player.Notify(Bosses.EnoughToday); // it would be paid for in vain
        else if (bought >= player.Constant("WorldBossMaxBuyNum"))
            player.Notify(OutingNotice.BraveEnough);
        else if (player.PayGold(MoreForEach * bought + FirstPrice) is not null)
            player.Object.Set("WBEncourage", bought + 1);
        else
            player.Notify(OutingNotice.TooDear);
    }

    /// <summary>Grandfather Pike needs no rest.</summary>
    [Command("pike")]
    static void BringByLine(Player player) => WorldBossShore.Of(player.World).Return();
}
