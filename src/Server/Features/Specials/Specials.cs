using System.Globalization;
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.OPActivityState;
using static Vela.Client.OPActivityType;

namespace Vela.Server;

/// <summary>Writes the data of a kind of special activity: (player, <see cref="SpecialRun"/>), answers its <see cref="OPADataBase"/> with all but the head.</summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class SpecialAttribute(OPActivityType type) : Attribute
{
    public OPActivityType Type => type;
}

/// <summary>
/// Handles a request about special activities of a kind: (player, <see cref="SpecialRun"/>, <see cref="ValueReader"/> of what follows the activity's number). The activity runs,
/// or its results show.
/// </summary>
/// <param name="about">The second argument of the message.</param>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class SpecialRequestAttribute(OPActivityType type, object about) : Attribute
{
    public (OPActivityType, int) About => (type, Convert.ToInt32(about));
}

/// <summary>Names the entries of a kind that a player has earned and not taken: (player, <see cref="SpecialRun"/>). When the activity goes, they come by letter.</summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class SpecialUntakenAttribute(OPActivityType type) : Attribute
{
    public OPActivityType Type => type;
}

/// <summary>A special activity as it runs now, or ran last.</summary>
public sealed class SpecialRun : Kept
{
    /// <summary>Grows each time that it comes. What players have done counts for this one.</summary>
    public int Version { get; set; }
    /// <summary>Its last turn by the calendar, so that one that was taken away doesn't come back at once.</summary>
    public int Turn { get; set; } = -1;
    public DateTime Begins { get; set; }
    public DateTime Ends { get; set; }
    /// <summary>Until then its results show.</summary>
    public DateTime Goes { get; set; }
    /// <summary>How far it has come with all that this brings: its end gives the places of a race away, and when it goes letters bring what was left.</summary>
    public OPActivityState Reached { get; set; } = OPA_STATE_CLEAN;
    /// <summary>What all players have done together, by names of the kind.</summary>
    public Dictionary<string, long> Together { get; init; } = [];

    /// <summary>What players have won of late, the newest last.</summary>
    public List<SpecialPrize> Prizes { get; init; } = [];

    internal SpecialTpl Kind { get; set; } = new();
    /// <summary>What it holds, in its order.</summary>
    internal IReadOnlyList<SpecialEntryTpl> Entries { get; set; } = [];
    internal OPActivityState State { get; set; } = OPA_STATE_CLEAN;
    /// <summary>The version that clients know.</summary>
    internal int Told { get; set; }
    /// <summary>How clients know the gifts for guilds, by player and gift.</summary>
    internal Dictionary<(string, OPAGuildRewardType), (int, int, OPARewardState)> Gifts { get; } = [];
    /// <summary>The version in which those whom nobody plays join in.</summary>
    internal int Joined { get; set; }

    internal void Note(SpecialPrize prize)
    {
        const int most = 50;
        if (Prizes.Count >= most)
            Prizes.RemoveAt(0);
        Prizes.Add(prize);
        Changed();
    }

    internal void Rename(string before, string name)
    {
        var isOfCouples = Kind.Type == OPActivityType.OPACTIVITY_TYPE_RANK_WEDDING;
        if (!Prizes.Exists(prize => prize.Player == before || isOfCouples && prize.What == before))
            return;
        for (var i = 0; i < Prizes.Count; i++)
            Prizes[i] = Prizes[i] with { Player = Prizes[i].Player == before ? name : Prizes[i].Player, What = isOfCouples && Prizes[i].What == before ? name : Prizes[i].What };
        Changed();
    }

    /// <summary>One that begins in the future was made while the clock went wrong.</summary>
    internal OPActivityState StateAt(DateTime now) => now < Begins ? OPA_STATE_CLEAN : now < Ends ? OPA_STATE_BEGIN : now < Goes ? OPA_STATE_END : OPA_STATE_CLEAN;
}

/// <param name="Kind">Of a wheel the kind of the prize, of a game for gold what was paid.</param>
public sealed record SpecialPrize(string Player, int Kind, string What);

/// <summary>What a player has done in special activities.</summary>
public sealed class SpecialDeeds : Kept
{
    public sealed record Of(int Version, Dictionary<string, long> Counts);

    public Dictionary<int, Of> ByActivity { get; init; } = [];
}

/// <summary>The first day of this world.</summary>
public sealed class Beginning : Kept
{
    public DateTime Day { get; set; }
}

/// <summary>Opens special activities when their time comes, tells players of them, and answers what they ask.</summary>
static class Specials
{
    const string Ongoing = DataViewRecordNameDefine.OngoingOPARec, EveryDay = "0:0,1,2,3,4,5,6";
    const string LetterOfRewards = "20501";
    const int StateColumn = 2, VersionColumn = 3, NotYet = 620502, HasItAlready = 620503;
    internal const int IsOver = 620501;
    const double SecondsBetweenLooks = 1;

    static readonly Dictionary<OPActivityType, Func<Player, SpecialRun, OPADataBase>> Writers =
        Marks.Calls<SpecialAttribute, Func<Player, SpecialRun, OPADataBase>>().ToDictionary(static writer => writer.Mark.Type, static writer => writer.Call);

    static readonly Dictionary<(OPActivityType, int), Action<Player, SpecialRun, ValueReader>> Handlers =
        Marks.Calls<SpecialRequestAttribute, Action<Player, SpecialRun, ValueReader>>().ToDictionary(static handler => handler.Mark.About, static handler => handler.Call);

    static readonly Dictionary<OPActivityType, Func<Player, SpecialRun, IEnumerable<SpecialEntryTpl>>> Untaken =
        Marks.Calls<SpecialUntakenAttribute, Func<Player, SpecialRun, IEnumerable<SpecialEntryTpl>>>().ToDictionary(static one => one.Mark.Type, static one => one.Call);

    [Schema]
    static void Declare(ServerSchema schema) => schema.AddRecord(Ongoing, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    /// <summary>The first player who comes finds all in order; from then on they come and go by themselves.</summary>
    [Entering]
    static void Prepare(Player player)
    {
        if (!player.HasClient)
            return;
        if (!IsWatched(player.World))
            Watch(player.World);
        player.Record(Ongoing).Clear();
        foreach (var run in player.World.Rows<SpecialRun>())
            Tell(player, run);
    }

    /// <summary>What somebody has won stays his under another name.</summary>
    [Deed]
    static void KeepPrizes(Player player, Renaming renaming)
    {
        foreach (var run in player.World.Rows<SpecialRun>())
            run.Rename(renaming.Before, player.Name);
    }

    static bool IsWatched(World world) => world.Rows<SpecialRun>().Any(static run => run.Kind.ID != 0);

    static void Watch(World world)
    {
        Look(world);
        world.After(SecondsBetweenLooks, () => Watch(world));
    }

    static void Look(World world)
    {
        var beginning = world.Own<Beginning>();
        if (beginning.Day == default || beginning.Day > world.Now)
        {
            beginning.Day = world.Now.Date;
            beginning.Changed();
        }
        foreach (var kind in world.Tables.Get<SpecialData>().GetData())
        {
            var run = RunOf(world, kind);
            Settle(world, run);
            var day = (world.Now.Date - beginning.Day).Days - kind.FirstDay;
            if (day >= 0 && day / kind.Every is var turn && (turn != run.Turn || run.Begins > world.Now) && day % kind.Every < kind.Days && run.StateAt(world.Now) == OPA_STATE_CLEAN)
            {
                run.Turn = turn;
                Begin(run, beginning.Day.AddDays(kind.FirstDay + turn * kind.Every), TimeSpan.FromDays(kind.Days));
            }
            Update(world, run);
        }
    }

    static SpecialRun RunOf(World world, SpecialTpl kind)
    {
        var id = kind.ID.ToString();
        if (world.Rows<SpecialRun>().Find(id) is not { } run)
            world.Rows<SpecialRun>().Add(run = new() { Id = id });
        if (run.Kind != kind)
            (run.Kind, run.Entries) = (kind, world.Tables.Get<SpecialEntryData>().QueryAll(entry => entry.Activity == kind.ID));
        return run;
    }

    static void Begin(SpecialRun run, DateTime begins, TimeSpan lasts)
    {
        (run.Version, run.Begins, run.Ends) = (run.Version + 1, begins, begins + lasts);
        (run.Goes, run.Reached) = (run.Ends.AddDays(run.Kind.ResultDays), OPA_STATE_BEGIN);
        run.Together.Clear();
        run.Prizes.Clear();
        run.Changed();
    }

    /// <summary>Its end, and its going, each once: also when nobody was there in that moment.</summary>
    static void Settle(World world, SpecialRun run)
    {
        for (var state = run.StateAt(world.Now); run.Reached < state; run.Changed())
        {
            if (run.Reached == OPA_STATE_BEGIN && run.Kind.Type.IsRace())
                Races.End(world, run);
            else if (run.Reached == OPA_STATE_BEGIN && run.Kind.Type == OPACTIVITY_TYPE_RANK_WEDDING)
                Couples.End(world, run);
            run.Reached++;
            if (run.Reached == OPA_STATE_CLEAN)
                SendUntaken(world, run);
        }
    }

    static void SendUntaken(World world, SpecialRun run)
    {
        if (!Untaken.TryGetValue(run.Kind.Type, out var untaken))
            return;
        var begun = new DateTimeOffset(run.Begins).ToUnixTimeSeconds();
        foreach (var player in world.People.Where(person => !person.IsScripted && person.LastSeen >= begun).Select(static person => person.Player).ToArray())
        {
            var rewards = untaken(player, run).Select(static entry => PartsOf(entry.Items)).ToArray();
            if (rewards.Length > 0)
                player.Post("Tib", LetterOfRewards, $"{LetterOfRewards},{player.Name},{run.Kind.Name}", Player.Sum(rewards.Select(static reward => reward.Money)), Player.Sum(rewards.Select(static reward => reward.Things)));
        }
    }

    /// <summary>Those whom nobody plays join in, too: one every so many seconds, as long as it runs.</summary>
    internal static void LetOthersJoin(World world, SpecialRun run, double seconds, Action<string> join)
    {
        if (run.Joined == run.Version)
            return;
        var version = run.Joined = run.Version;
        var order = new Random(version); // of its own, so that all else happens as before
        Next();

        void Next() => world.After(seconds * (.5 + order.NextDouble()), () =>
        {
            if (run.State != OPA_STATE_BEGIN || run.Version != version)
                return;
            var others = world.People.Where(static person => person.IsScripted).Select(static person => person.Name).Distinct().ToArray();
            if (others.Length > 0)
                join(others[order.Next(others.Length)]);
            Next();
        });
    }

    /// <summary>Tells everybody when its time has come, or is over.</summary>
    static void Update(World world, SpecialRun run)
    {
        Settle(world, run);
        var state = run.StateAt(world.Now);
        if (run.State == state && run.Told == run.Version)
            return;
        (run.State, run.Told) = (state, run.Version);
        if (run.Kind.Type == OPACTIVITY_TYPE_LIMIT_BOSS)
            Hunted.Changed(world);
        foreach (var player in world.Players.Where(static player => player.HasClient))
            Tell(player, run);
        OpeningDays.Changed(world, run);
    }

    static void Tell(Player player, SpecialRun run)
    {
        var rows = player.Record(Ongoing);
        var row = rows.FindRow(run.Kind.ID);
        if (row >= 0 && (run.State == OPA_STATE_CLEAN || run.State == OPA_STATE_BEGIN && rows.GetRow(row)!.GetInt32(StateColumn, 0) == (int)OPA_STATE_BEGIN))
        {
            rows.DeleteRow(row); // it goes, or another one takes its place at once
            row = -1;
        }
        if (run.State == OPA_STATE_CLEAN)
            return;
        if (row < 0)
            rows.AddRow(run.Kind.ID, (int)run.Kind.Type, (int)run.State, run.Version);
        else
        {
            rows.SetInt(row, VersionColumn, run.Version); // first, or clients don't see that it is another one
            rows.SetInt(row, StateColumn, (int)run.State);
            if (run.State == OPA_STATE_END)
                SendData(player, run); // with its results
        }
    }

    /// <summary>One that runs, or whose results show.</summary>
    internal static SpecialRun? Find(World world, int id) => world.Rows<SpecialRun>().Find(id.ToString()) is { State: not OPA_STATE_CLEAN } run ? run : null;

    /// <summary>It hasn't been here, but will come.</summary>
    internal static SpecialRun? FindComing(World world, int id) => world.Rows<SpecialRun>().Find(id.ToString()) is { Version: 0, Kind.ID: > 0 } run ? run : null;

    internal static IEnumerable<SpecialRun> Running(World world, OPActivityType type) =>
        world.Rows<SpecialRun>().Where(run => run.Kind.Type == type && run.State == OPA_STATE_BEGIN);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_OPA_LOGIC)]
    static void OnRequest(Player player, ValueList args)
    {
        var (type, about, id) = ((OPActivityType)args.GetInt32(0, 0), args.GetInt32(1, 0), args.GetInt32(2, 0));
        if ((Find(player.World, id) ?? (about == InfoOf(type) ? FindComing(player.World, id) : null)) is not { } run || run.Kind.Type != type)
        {
            if (about != InfoOf(type))
                player.Notify(IsOver); // data is asked for by the client alone
        }
        else if (Handlers.TryGetValue((type, about), out var handle))
            handle(player, run, new ValueReader(args, first: 3));
        else if (about == InfoOf(type))
            SendData(player, run);
    }

    static int InfoOf(OPActivityType type) => type is OPACTIVITY_TYPE_ACCU_DAY_CHARGE or OPACTIVITY_TYPE_RETURN_CASH ? 0 : 1;

    /// <summary>All that the player's client needs to know of it.</summary>
    internal static void SendData(Player player, SpecialRun run)
    {
        if (!Writers.TryGetValue(run.Kind.Type, out var write))
            throw new NotSupportedException($"nobody writes the data of special activities of the kind {run.Kind.Type}");
        var (kind, data) = (run.Kind, write(player, run));
        (data.ActivityID, data.Panel, data.ActivityName, data.ActivityDesc) = (kind.ID, kind.Panel, kind.Name, kind.Desc);
        (data.ActivityStartTime, data.ActivityEndTime, data.ActivityCleanTime) = (TextOf(run.Begins), TextOf(run.Ends), TextOf(run.Goes));
        Send(player, run, InfoOf(kind.Type), data.Write(kind.Type, EveryDay, kind.Hours));
    }

    /// <summary>As players read it.</summary>
    static string TextOf(DateTime time) => time.ToString(time.Second == 0 ? "yyyy-MM-dd HH:mm" : "yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);

    /// <summary>Tells the player's client something: what it is about, then usually the activity's number.</summary>
    internal static void Send(Player player, SpecialRun run, object about, params Args arguments) =>
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_OPA_LOGIC, [(int)run.Kind.Type, Convert.ToInt32(about), .. arguments]);

    // What a player has done, by names of the kind: it begins anew with the activity

    static Dictionary<string, long>? Counts(Player player, SpecialRun run) =>
        player.Own<SpecialDeeds>().ByActivity.GetValueOrDefault(run.Kind.ID) is { } deeds && deeds.Version == run.Version ? deeds.Counts : null;

    internal static long Count(Player player, SpecialRun run, string what) => Counts(player, run)?.GetValueOrDefault(what) ?? 0;

    internal static void SetCount(Player player, SpecialRun run, string what, long count)
    {
        var deeds = player.Own<SpecialDeeds>();
        if (Counts(player, run) is not { } counts)
            deeds.ByActivity[run.Kind.ID] = new(run.Version, counts = []);
        counts[what] = count;
        deeds.Changed();
    }

    // Steps: each is reached, and then taken once

    internal static OPARewardState StateOf(Player player, SpecialRun run, SpecialEntryTpl step, long reached) =>
        Count(player, run, $"taken{step.Index}") > 0 ? OPARewardState.OPA_REWARD_STATE_RECEIVED : reached >= step.Goal ? OPARewardState.OPA_REWARD_STATE_EXIST : OPARewardState.OPA_REWARD_STATE_NONE;

    /// <summary>Gives what a step brings. False, and the player told, when it isn't reached or was taken.</summary>
    /// <param name="isShown">Not for what the client shows by itself.</param>
    internal static bool Take(Player player, SpecialRun run, int index, long reached, bool isShown)
    {
        var step = run.Entries.FirstOrDefault(entry => entry.Index == index);
        var state = step is null ? OPARewardState.OPA_REWARD_STATE_NONE : StateOf(player, run, step, reached);
        if (state != OPARewardState.OPA_REWARD_STATE_EXIST)
        {
            player.Notify(state == OPARewardState.OPA_REWARD_STATE_NONE ? NotYet : HasItAlready);
            return false;
        }
        SetCount(player, run, $"taken{index}", 1);
        Give(player, step!.Items, isShown: isShown);
        return true;
    }

    /// <summary>"CapitalGold:10;200021:3": money by its names, then things; without ";" things alone.</summary>
    internal static (string Money, string Things) PartsOf(string reward) => reward.Split(';') is [var money, var things] ? (money, things) : ("", reward);

    internal static void Give(Player player, string reward, int times = 1, bool isShown = true)
    {
        var (money, things) = PartsOf(reward);
        var all = Player.Amounts(money).Select(static piece => (Id: UtilsItem.GetCapitalStrId(piece.Key).ToString(), piece.Value)).Concat(Player.Amounts(things).Select(static piece => (Id: piece.Key, piece.Value)));
        player.GiveThings(string.Join(',', all.Select(piece => $"{piece.Id}:{piece.Value * times}")), isShown);
    }

    /// <summary>One that comes when somebody has it come, and not by itself.</summary>
    internal static void BeginNow(World world, int activity, TimeSpan lasts)
    {
        var run = RunOf(world, world.Tables.Get<SpecialData>().GetTemplate(activity)!);
        Begin(run, world.Now, lasts);
        Update(world, run);
    }

    [Command("special start|end|clear|restart ACTIVITY [HOURS]")]
    static void Switch(Player player, string how, int activity, int hours = 24)
    {
        var world = player.World;
        if (world.Tables.Get<SpecialData>().GetTemplate(activity, allowNull: true) is not { } kind)
            throw new ArgumentException("there is no such activity");
        var (run, now) = (RunOf(world, kind), world.Now);
        switch (how)
        {
            case "start" or "restart": Begin(run, now, TimeSpan.FromHours(hours)); break;
            case "end": (run.Ends, run.Goes) = (now, now.AddDays(kind.ResultDays)); break;
            case "clear": (run.Ends, run.Goes) = (now, now); break;
            default: throw new ArgumentException("start, end, clear or restart");
        }
        run.Changed();
        Update(world, run);
    }
}
