/*
 * Keeps when each beaten boss is back and what was found on bosses, and answers the clients who
 * ask for either. Fell and StaysAway write the time of return to World.AbsentBosses by the kind of
 * boss; Tell and the query handlers read it through SecondsUntilBack, so all clients get seconds
 * that are left and not a point in time. CountForLoot decides whether a victory leaves anything
 * and takes it off the day's number. Note picks the rare things out of the loot and puts them into
 * BossNews, which TellFinds sends whole.
 */
namespace Vela.Server;

/// <summary>What was found on bosses lately, for all to read.</summary>
public sealed class BossNews : Kept
{
    const int Remembered = 30;

    public sealed class Find
    {
        public string Name { get; set; } = "";
        public string Guild { get; set; } = "";
        public string Item { get; set; } = "";
        public int Sex { get; set; }
        public int Job { get; set; }
        public int Vip { get; set; }
        public int Scene { get; set; }
        public int Boss { get; set; }
        /// <summary>The colour, and the stars.</summary>
        public int Quality { get; set; }
        public int Star { get; set; }
        public long Time { get; set; }
    }

    public List<Find> Finds { get; set; } = [];

    /// <summary>
    /// New finds go to the end and the oldest leaves from the front, so the list stays in the order
    /// of arrival. With 30 in it, the next one makes 31 and the first goes; one removal is enough
    /// because each call adds only one.
    /// </summary>
    internal void Add(Find find)
    {
        Finds.Add(find);
        if (Finds.Count > Remembered)
            Finds.RemoveAt(0);
        Changed();
    }
}

public sealed partial class World
{
    /// <summary>Bosses that aren't there: until when, and who has beaten them.</summary>
    internal Dictionary<int, (double Until, string Killer)> AbsentBosses { get; } = [];
    /// <summary>Floors with bosses, by their scenes: once somebody came, they are there for all.</summary>
    internal Dictionary<int, Lair> Lairs { get; } = [];
}

/// <summary>Where bosses are, when they are back, and who found what on them.</summary>
static class Bosses
{
    /// <summary>
    /// Rare is compared with the tens of an item's quality number. WildLimit and PoolLimit are the
    /// keys of the rows in DropLimitRec, and BossColumn is the column in them that counts beaten
    /// bosses.
    /// </summary>
    const int Rare = 3, WildLimit = 2, PoolLimit = 4, BossColumn = 2;
    const byte OpenWorld = 1;
    internal const int EnoughToday = 626209;

    /// <summary>
    /// The three tables are only strung together: a boss with several rows comes several times,
    /// which is why TellAll sorts out doubles by BossID.
    /// </summary>
    static IEnumerable<BossItem> All(World world) =>
        world.Tables.Get<SceneBossData>().GetBossItems().Concat(world.Tables.Get<SecretBossData>().GetBossItems()).Concat(world.Tables.Get<BeastSoulBossData>().GetBossItems());

    /// <summary>
    /// Rounded up, so that a boss who is still away never shows 0: 0.2 seconds left give 1. An
    /// entry stays after its time is over and then gives 0, as does a boss without an entry.
    /// </summary>
    static long SecondsUntilBack(World world, int npc) =>
        world.AbsentBosses.TryGetValue(npc, out var absence) ? Math.Max(0, (long)Math.Ceiling(absence.Until - world.Time)) : 0;

    /// <summary>Everybody hears when one is gone, and when it is back.</summary>
    internal static void Fell(Npc boss, Actor killer, double back)
    {
        var (world, id) = (boss.World, boss.Kind.ID);
        // A boss that doesn't return, or that is in none of the three tables, gets no entry, and
        // nobody is told of it.
        if (boss.Return <= 0 || All(world).All(item => item.BossID != id))
            return;
        world.AbsentBosses[id] = (world.Time + back, killer is Player ? killer.Name : "");
        Tell(world, id);
        // The tenth of a second makes sure that Until has passed, or rounding up could still give
        // 1. Tell reads the entry anew, so if StaysAway has put the return off meanwhile, clients
        // get the longer wait.
        world.After(back + .1, () => Tell(world, id));
    }

    /// <summary>He would be back, but whoever has beaten him still stands there.</summary>
    internal static void StaysAway(Npc boss, double seconds)
    {
        // Without an entry Fell has passed this boss over, so there is nothing to put off.
        if (!boss.World.AbsentBosses.TryGetValue(boss.Kind.ID, out var absence))
            return;
        // Only the time changes; the name of the killer stays for TellAll.
        boss.World.AbsentBosses[boss.Kind.ID] = absence with { Until = boss.World.Time + seconds };
        Tell(boss.World, boss.Kind.ID);
        boss.World.After(seconds + .1, () => Tell(boss.World, boss.Kind.ID));
    }

    static void Tell(World world, int npc)
    {
        foreach (var player in world.Players.Where(static player => player.HasClient).ToArray())
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_BOSS_INFO, (int)SC_BOSS_MSG.SC_SUBMSG_BOSS_STATE_CHANGE, npc.ToString(), (int)SecondsUntilBack(world, npc));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_BOSS_INFO)]
    static void TellAll(Player player, ValueList args)
    {
        var bosses = All(player.World).DistinctBy(static boss => boss.BossID).ToArray();
        // The number of bosses goes first, then four values for each, in an order the client
        // relies on. A boss without an entry yields a default tuple whose Killer is null, hence
        // the empty name.
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_BOSS_INFO, [(int)SC_BOSS_MSG.SC_SUBMSG_QUERY_BOSS_IN_SCENE, bosses.Length, .. bosses.SelectMany(boss =>
            new object[] { boss.BossID.ToString(), SecondsUntilBack(player.World, boss.BossID), boss.SceneID, new WideStr(player.World.AbsentBosses.GetValueOrDefault(boss.BossID).Killer ?? "") })]);
    }

    /// <summary>
    /// Two values for each boss. TellScene and TellPool send the number of bosses before them, so a
    /// value more here would shift all that follow.
    /// </summary>
    static object[] Describe(World world, IEnumerable<int> npcs) => [.. npcs.SelectMany(npc => new object[] { npc.ToString(), SecondsUntilBack(world, npc) })];

    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE_BOSS_INFO)]
    static void TellScene(Player player, ValueList args)
    {
        var bosses = All(player.World).Where(boss => boss.SceneID == args.GetInt32(0, 0)).Select(static boss => boss.BossID).ToArray();
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_BOSS_INFO, [(int)SC_BOSS_MSG.SC_SUBMSG_BOSS_QUERY_SCENE_INFO, bosses.Length, .. Describe(player.World, bosses)]);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_BEAST_SOUL, CS_PoolBOSS_MSG.BS_C2S_QUERY_BOSS_INFO)]
    static void TellPool(Player player, ValueList args)
    {
        // A scene without pool bosses gives an empty list, and the client is told 0 of them.
        int[] bosses = [.. (player.World.Tables.Get<BeastSoulBossData>().GetBossItems(args.GetInt32(1, 0)) ?? []).Select(static boss => boss.BossID)];
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_BEAST_SOUL, [(int)SC_PoolBOSS_MSG.BS_S2C_RECEIVE_BOSS_INFO, .. SoulPlaces.Describe(player.World), bosses.Length, .. Describe(player.World, bosses)]);
    }

    /// <summary>A day has so many bosses that leave something, and the pool others. To whom the story leads, he always has something, and it takes nothing off the day.</summary>
    internal static bool CountForLoot(Player player, Npc boss, bool isOfStory)
    {
        if (isOfStory)
            return true;
        var (world, id) = (boss.World, boss.Kind.ID);
        // The open world is looked up first, so a boss in both tables would count as wild. Whoever
        // is in neither gets type 0 and has no limit.
        var (type, most) = world.Tables.Get<SceneBossData>().GetBossItems(OpenWorld).Exists(item => item.BossID == id) ? (WildLimit, player.Constant("WildBossCount"))
            : world.Tables.Get<BeastSoulBossData>().GetBossItem(id) is not null ? (PoolLimit, player.Constant("PoolBossCount")) : (0, 0);
        if (type == 0)
            return true;
        var limits = player.Record(DataViewRecordNameDefine.DropLimitRec);
        var row = limits.RowOf(type);
        var beaten = limits.GetRow(row)!.GetInt32(BossColumn, 0);
        // The check comes before the count: with a limit of 2, the first two victories find 0 and
        // 1 and pass, the third finds 2 and leaves nothing. Since this method also does the
        // counting, it must be called once for each victory.
        if (beaten >= most)
        {
            player.Notify(EnoughToday);
            return false;
        }
        limits.SetInt(row, BossColumn, beaten + 1);
        if (type == PoolLimit)
            PoolRewards.Add(player, id.ToString());
        return true;
    }

    // Who found what

    internal static void Note(Player player, Npc boss, IEnumerable<(string Item, int Count)> things)
    {
        // Players without a client are noted for only about one victory in three: of 0, 1 and 2,
        // just 0 goes on.
        if (!player.HasClient && player.World.Random.Next(3) > 0)
            return;
        // The number behind the dash holds the colour in its tens and the stars in its ones: 42 is
        // quality 4 with 2 stars and is noted, 29 is quality 2 and isn't. Items without exactly
        // one dash, or without a number behind it, are passed over.
        foreach (var (item, _) in things)
            if (item.Split('-') is [var gear, var number] && int.TryParse(number, out var quality) && quality / 10 >= Rare)
                player.World.Own<BossNews>().Add(new()
                {
                    Name = player.Name, Sex = player.Object.Int("Sex"), Job = player.Object.Int("Job"), Guild = player.Object.Text("GuildName"), Vip = player.Object.Int("VipLevel"), Scene = boss.Room?.Kind.ID ?? 0,
                    Boss = boss.Kind.ID, Item = gear, Quality = quality / 10, Star = quality % 10, Time = player.World.Milliseconds / 1000,
                });
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_DROP_BROAD)]
    static void TellFinds(Player player, ValueList args)
    {
        var finds = player.World.Own<BossNews>().Finds;
        // Eleven values for each find after their number, the oldest find first.
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_QUERY_DROP_BROAD, [finds.Count, .. finds.SelectMany(static find =>
            new object[] { find.Name, find.Sex, find.Job, new WideStr(find.Guild), find.Vip, find.Scene, find.Boss.ToString(), find.Item, find.Quality, find.Star, find.Time })]);
    }
}
