/*
 * Keeps the guild flags standing in one scene and lets them change hands. NightFlags is built on
 * first use of World.NightFlags: it restores the flags from the kept NightFlagOwners and starts
 * Look, which rearms itself every second and offers free places, watches standing flags, replaces
 * fallen ones and now and then begins a raid. While it runs, its dictionary of flags is what
 * counts, and Keep writes that back to the owners after a change. The Player part turns client
 * requests into calls on it, and also counts the day's extra experience in that scene.
 */
namespace Vela.Server;

/// <summary>Rows of <see cref="SystemInfoData"/>.</summary>
static class NightNotice
{
    internal const int Raised = 628401, Taken = 628402, Enough = 628403, Leader = 628404, Thanks = 628405, NoThanks = 628406, Saved = 628407, Sent = 628408, Peace = 628409, SentToday = 628411, WatchCame = 628412;
}

/// <summary>Whose flag stands at which place of the night city.</summary>
public sealed class NightFlagOwners : Kept
{
    public Dictionary<int, string> Guilds { get; set; } = new() { [1] = "Nine Oars" };
}

public sealed partial class Guild
{
    /// <summary>
    /// Reads the kept owners instead of World.NightFlags, so that asking doesn't build the flags
    /// and start their loop.
    /// </summary>
    internal bool HasNightFlag => World.Own<NightFlagOwners>().Guilds.ContainsValue(Name);
}

public sealed partial class World
{
    /// <summary>
    /// The first access puts the flags in the room and starts the loop; before that no flag stands
    /// and no raid begins.
    /// </summary>
    internal NightFlags NightFlags => field ??= new(this);
}

/// <summary>
/// The flags of guilds in the night city. Whose people strike one down raise their own there; a free place is taken by whoever of a guild without a flag
/// walks up to it. Now and then others go for the flag of a guild whose people are about, and run when one of them comes. The guild hears how its flag fares.
/// </summary>
sealed class NightFlags
{
    internal const int Scene = 300;
    const int Kind = 628410, SecondsBetweenLooks = 1, SecondsBetweenNews = 8, SecondsBetweenRaids = 1500, SecondsOfRaid = 300, SecondsBetweenNewsOfRaid = 30;
    const float Near = 4, Defended = 14;

    sealed class Flag(Npc npc, string guild)
    {
        public Npc Npc => npc;
        public string Guild { get; set; } = guild;
        /// <summary>
        /// HP at the last look. Watch compares it with the present HP to notice damage, whoever did
        /// it.
        /// </summary>
        public long Health = npc.HP;
        public double NextNews;
        /// <summary>So often others will still strike it, if nobody comes, and how often in all.</summary>
        public int Raid, StepsOfRaid;
    }

    readonly World _world;
    /// <summary>
    /// By the ID of the place, so a place has one flag at most. That a guild has only one rests on
    /// the callers, who ask Has before they raise another.
    /// </summary>
    readonly Dictionary<int, Flag> _flags = [];
    double _nextRaid;

    internal NightFlags(World world)
    {
        _world = world;
        _nextRaid = world.Time + SecondsBetweenRaids;
        // A guild that can't be found gets no flag. Its entry stays among the kept owners until
        // the next Keep, which writes only what stands.
        foreach (var point in Points.ToArray())
            if (Owners.Guilds.GetValueOrDefault(point.ID) is { } guild && world.Guilds.Find(guild) is not null)
                Put(point, guild);
        world.After(SecondsBetweenLooks, Look);
    }

    NightFlagOwners Owners => _world.Own<NightFlagOwners>();
    Room Room => _world.Room(Scene);
    IEnumerable<TplNightCityPoint> Points => _world.Tables.Get<NightCityPointData>().QueryAll(static point => point.SceneID == Scene);

    internal IEnumerable<(int Point, string Guild)> All => _flags.Select(static flag => (flag.Key, flag.Value.Guild));
    internal bool Has(string guild) => _flags.Values.Any(flag => flag.Guild == guild);

    /// <summary>
    /// Only places the Npc and enters it, without saving or telling, which is why the constructor
    /// can use it to restore. The place must be free, as an older entry would be overwritten.
    /// </summary>
    void Put(TplNightCityPoint point, string guild)
    {
        var flag = Npc.Add(Room, Kind, new(point.flagPos.X, point.flagPos.Z));
        flag.Object.SetWide("GuildName", guild);
        _flags[point.ID] = new(flag, guild);
    }

    /// <summary>
    /// Rebuilds the owners from the flags that stand, so it has to come after the change to _flags
    /// and not before.
    /// </summary>
    void Keep()
    {
        Owners.Guilds = _flags.ToDictionary(static flag => flag.Key, static flag => flag.Value.Guild);
        Owners.Changed();
    }

    /// <summary>
    /// Checks nothing: the callers have made sure that the place is free and the guild has no other
    /// flag. Put comes first because Keep and TellScene read what it enters.
    /// </summary>
    void Raise(TplNightCityPoint point, string guild)
    {
        Put(point, guild);
        Keep();
        TellGuild(guild, (int)GuildFlagS2CMsg.GF_S2C_MSG_PUT_GUILD_FLAG_SUC, new WideStr(guild), point.ID);
        TellScene();
    }

    /// <summary>
    /// False if the place is taken, the guild already has a flag, or the scene has no place of that
    /// ID.
    /// </summary>
    internal bool Raise(int id, string guild)
    {
        if (_flags.ContainsKey(id) || Has(guild) || Points.FirstOrDefault(point => point.ID == id) is not { } free)
            return false;
        Raise(free, guild);
        return true;
    }

    internal void TakeBack(string guild)
    {
        // Works on a copy, since the loop removes from the same dictionary. Entry and Npc must go
        // together: Look takes an entry whose Npc has no room for a fallen flag.
        foreach (var (id, flag) in _flags.Where(flag => flag.Value.Guild == guild).ToArray())
        {
            _flags.Remove(id);
            Room.Leave(flag.Npc);
        }
        Keep();
        TellScene();
    }

    /// <summary>
    /// Flags know their guild by name only. Without this a renamed guild would no longer match its
    /// flag, and would get neither news nor reward for it.
    /// </summary>
    internal void Rename(string guild, string name)
    {
        foreach (var flag in _flags.Values.Where(flag => flag.Guild == guild))
        {
            flag.Guild = name;
            flag.Npc.Object.SetWide("GuildName", name);
        }
        Keep();
        TellScene();
    }

    /// <summary>
    /// Reaches members in whatever room they are, while TellScene reaches whoever is in the scene,
    /// of any guild.
    /// </summary>
    void TellGuild(string guild, params Args arguments)
    {
        foreach (var member in _world.Players.Where(player => player.HasClient && player.Guild?.Name == guild).ToArray())
            member.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_FLAG, arguments);
    }

    void TellScene()
    {
        foreach (var player in Room.Players.ToArray())
            Tell(player);
    }

    /// <summary>
    /// After the message number and the count come three values for each flag: place, guild and 1.
    /// Two flags make 2 + 2 * 3 = 8 values.
    /// </summary>
    internal void Tell(Player player) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_FLAG,
        [(int)GuildFlagS2CMsg.GF_S2C_MSG_REV_SCENE_FLAG, _flags.Count, .. All.SelectMany(static flag => new object[] { flag.Point, new WideStr(flag.Guild), 1 })]);

    void Look()
    {
        // Rearmed before anything else, because the method returns early on most looks and the
        // loop would end there.
        _world.After(SecondsBetweenLooks, Look);
        // Goes through the table of places and not through _flags, so Raise and Fall may change
        // _flags on the way. A flag that fell to no player of a guild has no winner, and its place
        // becomes free.
        foreach (var point in Points)
            if (!_flags.TryGetValue(point.ID, out var flag))
                OfferPlace(point);
            else if (flag.Npc.IsDead || flag.Npc.Room is null)
                Fall(point, flag, (flag.Npc.Killer as Player)?.Guild?.Name);
            else
                Watch(point, flag);
        if (_world.Time < _nextRaid)
            return;
        // Set before a target is sought: if no flag's guild has anybody online, this raid is left
        // out and the next chance comes 1500 seconds later.
        _nextRaid = _world.Time + SecondsBetweenRaids;
        if (_flags.Values.FirstOrDefault(flag => _world.Players.Any(player => player.HasClient && player.Guild?.Name == flag.Guild)) is { } target)
            BeginRaid(target.Guild, SecondsOfRaid);
    }

    /// <summary>Somebody of a guild that has none stands where a flag could be.</summary>
    void OfferPlace(TplNightCityPoint point)
    {
        var place = new Vector2(point.flagPos.X, point.flagPos.Z);
        if (Room.Players.FirstOrDefault(player => player is { HasClient: true, IsReady: true, IsDead: false, Guild: { } guild } && !Has(guild.Name) && player.DistanceTo(place) < Near) is not { } first)
            return;
        Raise(point, first.Guild!.Name);
        first.Notify(NightNotice.Raised);
    }

    void Watch(TplNightCityPoint point, Flag flag)
    {
        // Asked before the raid takes its next step, so a member who arrives for the last one
        // still saves the flag.
        if (flag.Raid > 0 && _world.Players.FirstOrDefault(player => player.Guild?.Name == flag.Guild && player.Room == Room && player.DistanceTo(flag.Npc) < Defended) is { } saviour)
        {
            Save(flag);
            saviour.Notify(NightNotice.Saved);
        }
        else if (flag.Raid > 0)
        {
            flag.Raid--;
            // The division drops the remainder: with 1000 MaxHP and 300 steps each takes 3, and
            // 100 are left at the end. So the count in Raid decides when the flag falls, not its
            // HP, which is held at 1 or more so that the flag doesn't die of a step.
            flag.Npc.Object.Set("HP", Math.Max(1, flag.Npc.HP - flag.Npc.MaxHP / flag.StepsOfRaid));
            if (flag.Raid == 0)
            {
                Fall(point, flag, RaidersOf(flag.Guild));
                // The flag is out of _flags and its guild has heard of the loss; news of damage
                // would come too late.
                return;
            }
        }
        if (flag.Npc.HP < flag.Health && _world.Time >= flag.NextNews)
        {
            // A raid of full length is reported every 30 seconds at most. Other damage, and a
            // shorter raid, is reported every 8, so that one of 14 seconds is heard of about
            // twice.
            flag.NextNews = _world.Time + (flag.Raid > 0 && flag.StepsOfRaid == SecondsOfRaid ? SecondsBetweenNewsOfRaid : SecondsBetweenNews);
            TellGuild(flag.Guild, (int)GuildFlagS2CMsg.GF_S2C_MSG_GUILD_FLAG_BE_DAMAGE, point.ID, point.ID, flag.Npc.HP, flag.Npc.MaxHP);
        }
        // Also updated when the news was held back, so old damage isn't reported later unless more
        // is added.
        flag.Health = flag.Npc.HP;
    }

    /// <summary>Whoever struck it runs.</summary>
    static void Save(Flag flag)
    {
        flag.Raid = 0;
        flag.Npc.Object.Set("HP", flag.Npc.MaxHP);
    }

    /// <summary>An official sends help. False for a flag that needs none.</summary>
    internal bool Help(int place, Player official)
    {
        // Any missing HP is enough; there need not be a raid.
        if (!_flags.TryGetValue(place, out var flag) || flag.Npc.IsDead || flag.Npc.HP >= flag.Npc.MaxHP)
            return false;
        Save(flag);
        foreach (var member in _world.Players.Where(player => player.HasClient && player != official && player.Guild?.Name == flag.Guild).ToArray())
            member.Notify(NightNotice.WatchCame, new WideStr(official.Name));
        return true;
    }

    /// <summary>
    /// The entry goes first, so that Has and Keep no longer count the lost flag. After a raid the
    /// Npc is still alive and has to be taken out of the room here.
    /// </summary>
    void Fall(TplNightCityPoint point, Flag flag, string? winner)
    {
        _flags.Remove(point.ID);
        if (flag.Npc is { IsDead: false, Room: not null })
            Room.Leave(flag.Npc);
        Keep();
        TellGuild(flag.Guild, (int)GuildFlagS2CMsg.GF_S2C_MSG_GUILD_FLAG_DEAD, point.ID);
        // A winner who has a flag elsewhere, or whose guild can't be found, leaves the place free.
        // Raise tells the scene itself, so it is told here only when nobody follows.
        if (winner is not null && !Has(winner) && _world.Guilds.Find(winner) is not null)
            Raise(point, winner);
        else
            TellScene();
    }

    /// <summary>
    /// The second name is there so that a guild is never raided by itself.
    /// </summary>
    static string RaidersOf(string guild) => guild == "Slow Lanterns" ? "Nine Oars" : "Slow Lanterns";

    /// <summary>Others go for the flag of a guild. They run as soon as somebody of it comes near.</summary>
    internal bool BeginRaid(string guild, int seconds)
    {
        if (_flags.Values.FirstOrDefault(flag => flag.Guild == guild) is not { } flag)
            return false;
        // Seconds serve as steps because Watch takes one step per look and looks are one second
        // apart. It must be above 0, or Watch sees no raid. A second call during a raid starts the
        // count anew.
        flag.Raid = flag.StepsOfRaid = seconds;
        return true;
    }
}

public partial class Player // in the night city
{
    /// <summary>What its beasts bring is counted under this number.</summary>
    internal const int NightLoot = 2;
    const int NightActivity = 28001, VictoriesOfActivity = 10, FlagCopper = 2500;
    const string BonusTimes = "NCAddExpNum", BonusExp = "NCAddExp", FlagDay = "NightFlagDay";

    [Schema]
    static void DeclareNight(ServerSchema schema) => schema.KeepProperty(FlagDay);

    bool IsInNight => Room?.Kind.ID == NightFlags.Scene;

    /// <summary>What a victory teaches there beyond the usual, as a share, so many times a day.</summary>
    float NightBonus => IsInNight && Object.Int(BonusTimes) < Constant("MaxNCAddExpNum") ? 1 : 0;

    /// <summary>
    /// Each call uses up one of the day's bonuses, as NightBonus compares the same count with its
    /// limit. The activity is credited at the 10th, 20th, 30th victory and so on.
    /// </summary>
    void CountNightBonus(long exp)
    {
        Object.Add(BonusTimes, 1);
        Object.Set(BonusExp, Object.Long(BonusExp) + exp);
        if (Object.Int(BonusTimes) % VictoriesOfActivity == 0)
            Did(new Join(NightActivity));
    }

    [NewDay]
    void RenewNight()
    {
        Object.Set(BonusTimes, 0);
        Object.Set(BonusExp, 0L);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD_FLAG, GuildFlagC2SMsg.GF_C2S_MSG_QUERY_SCENE_FLAG)]
    void OnAskedForFlags(ValueList args) => World.NightFlags.Tell(this);

    /// <summary>The flags of the own guild. Clients don't read them yet.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD_FLAG, GuildFlagC2SMsg.GF_C2S_MSG_QUERY_GUILD_FLAG)]
    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD_FLAG, GuildFlagC2SMsg.GF_C2S_MSG_TIP_PUT_FLAG)]
    void OnAskedForOwnFlags(ValueList args)
    {
        // Without a guild the name is null and matches no flag, so the answer is an empty list.
        var own = World.NightFlags.All.Where(flag => flag.Guild == Guild?.Name).ToArray();
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_FLAG, [(int)GuildFlagS2CMsg.GF_S2C_MSG_REV_GUILD_FLAG, own.Length, .. own.SelectMany(static flag => new object[] { flag.Point, 1 })]);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD_FLAG, GuildFlagC2SMsg.GF_C2S_MSG_OCCUPY_FLAG)]
    void OnRaiseFlag(ValueList args)
    {
        if (Guild is null || !IsInNight || !World.NightFlags.Raise(args.GetInt32(1, 0), Guild.Name))
            Notify(NightNotice.Taken);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD_FLAG, GuildFlagC2SMsg.GF_C2S_MSG_DESTORY_GUILD_FLAG)]
    void OnTakeFlagBack(ValueList args)
    {
        // Somebody without a guild is turned away here too, since null differs from his Uid;
        // below, Guild is therefore set.
        if (Guild?.Leader?.Uid != Uid)
        {
            Notify(NightNotice.Leader);
            return;
        }
        World.NightFlags.TakeBack(Guild.Name);
        // The place the client named is only sent back. TakeBack goes by the guild.
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_FLAG, (int)GuildFlagS2CMsg.GF_S2C_MSG_GUILD_FLAG_TAKE_BACK, args.GetInt32(1, 0));
    }

    /// <summary>Once a day, for a flag that flies.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD_FLAG, GuildFlagC2SMsg.GF_C2S_MSG_TAKE_BOX_REWARD)]
    void OnTakeFlagReward(ValueList args)
    {
        // The day of the last reward is compared with today, so nothing has to be reset when a new
        // day begins.
        if (Guild is null || !World.NightFlags.Has(Guild.Name) || Object.Int(FlagDay) == World.Today)
        {
            Notify(NightNotice.NoThanks);
            return;
        }
        Object.Set(FlagDay, World.Today);
        AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, FlagCopper);
        Notify(NightNotice.Thanks, FlagCopper);
    }

    /// <summary>Whose guild has a flag there hears of it, wherever they are.</summary>
    [Ready]
    static void WatchNightFlags(Player player)
    {
        // Read only to have it built: from then on the loop runs, and raids and news can reach
        // this player.
        if (player is { HasClient: true, Guild.HasNightFlag: true })
            _ = player.World.NightFlags;
    }

    /// <summary>Others go for the flag of the role's guild in the night city, in a hurry.</summary>
    [Command("flagraid")]
    static void RaidFlagByLine(Player player)
    {
        if (player.Guild is not { } guild || !player.World.NightFlags.BeginRaid(guild.Name, seconds: 14))
            throw new ArgumentException("your guild has no flag there");
    }
}
