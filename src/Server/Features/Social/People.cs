namespace Vela.Server;

/// <summary>Somebody who lives here and is away just now, by name.</summary>
public sealed class ResidentTpl : ITemplate<string>
{
    public string ID = "";
    public int Job, Sex, Level, VipLevel, Charm;
    /// <summary>For how long nobody has seen them.</summary>
    public int Hours;
    public string Guild = "";
    public string Sign = "";
    /// <summary>To whom they are married, by name.</summary>
    public string Partner = "";

    public string GetKey() => ID;
}

public sealed class ResidentData : TemplateDict<string, ResidentTpl>;

public sealed partial class World // everybody, also those who are away: they stand in no room
{
    readonly List<Player> _residents = [];
    readonly Parts _movingIn;

    internal Accounts? Accounts { get; init; }
    public Roles Roles { get; }

    /// <summary>Those who live here and are mostly away.</summary>
    public IEnumerable<Player> Residents => KnownResidents;
    List<Player> KnownResidents
    {
        get
        {
            _movingIn.DoAll();
            return _residents;
        }
    }

    IEnumerable<Player> MoveIn()
    {
        foreach (var row in Tables.Get<ResidentData>().QueryAll(static _ => true))
            foreach (var player in ScriptedPlayer.AddAway(this, row))
                yield return player;
    }

    /// <summary>Somebody whom nobody plays goes, and is still known.</summary>
    internal void AddResident(Player player)
    {
        if (!KnownResidents.Contains(player))
            KnownResidents.Add(player);
    }

    /// <summary>Somebody who talks and sells is called so, in whatever letters: "Pim" for Trader Pim, "Sela" for Sela the Fiddler, or all of it, without the blanks that no role's name has.</summary>
    internal bool IsVillager(string name)
    {
        bool IsCalled(string whole) => whole.Replace(" ", "").Equals(name, StringComparison.OrdinalIgnoreCase)
            || whole.Split([", ", " the "], StringSplitOptions.None)[0].Split(' ')[^1].Equals(name, StringComparison.OrdinalIgnoreCase);
        return Tables.Get<FuncNpcData>().Query(npc => IsCalled(TextOf($"NpcName{npc.ID}"))) is not null;
    }

    /// <summary>One of them has this name, in whatever letters.</summary>
    internal bool IsResident(string name) => Tables.Get<ResidentData>().Query(row => row.ID.Equals(name, StringComparison.OrdinalIgnoreCase)) is not null;

    /// <summary>Everybody once, those who are in the world first.</summary>
    public IEnumerable<Profile> People =>
        Players.Concat(Residents).DistinctBy(static player => player.Uid).Select(static player => player.Profile).Concat(Roles.All.Where(static role => !role.IsOnline));

    /// <summary>Whoever has this name, here or away.</summary>
    public Player? Person(string name) => Known(name)?.Player;
    public Player? PersonById(string uid) => KnownById(uid)?.Player;

    /// <summary>The same as others know them, which costs nothing when they are away.</summary>
    public Profile? Known(string name) => Roles.Named(name) ?? Scripted(name, static player => player.Name);
    public Profile? KnownById(string uid) => Roles.Find(uid) ?? Scripted(uid, static player => player.Uid);

    Profile? Scripted(string id, Func<Player, string> idOf)
    {
        Player? Find() => Meet(id).Players.Concat(Residents).FirstOrDefault(player => !player.HasClient && idOf(player) == id);
        if (Find() is { } known)
            return known.Profile;
        if (Rows<Memory>().Find(id) is not { Home: > 0 and var home })
            return null;
        _ = Room(home); // they come with it
        return Find()?.Profile;
    }
}

public partial class Player // what others may know of it
{
    /// <summary>How much the role is liked.</summary>
    internal const string Charm = "SumCharm";

    [Schema]
    static void DeclareCharm(ServerSchema schema)
    {
        schema.KeepProperty(Charm);
        schema.Remember(Charm);
    }

    public string Uid => Profile.Uid;

    /// <summary>In the world, and not only known.</summary>
    public bool IsOnline => Room is not null;

    /// <summary>When it was last seen, in seconds.</summary>
    internal long LastSeen => Profile.LastSeen;
}

public sealed partial class ScriptedPlayer // those who are away, and come by now and then
{
    const int SecondsBetweenVisits = 150, SecondsOfVisit = 240;

    /// <summary>When it leaves again; none for those who are always there.</summary>
    double? _leavesAt;
    /// <summary>Until then it may not come.</summary>
    double _lockedUntil;

    bool MayCome => !IsOnline && World.Time >= _lockedUntil;

    /// <summary>It comes among the others once it is ready, which takes several parts.</summary>
    internal static IEnumerable<ScriptedPlayer> AddAway(World world, ResidentTpl row)
    {
        const int secondsPerHour = 3600;
        var player = new ScriptedPlayer(world);
        player.Create(row.ID, row.Job, row.Sex);
        player.Object.Set("Level", row.Level);
        player.Object.Set("VipLevel", row.VipLevel);
        player.Object.Set(Charm, row.Charm);
        player.Object.SetWide("GuildName", row.Guild);
        player.Object.SetWide("PersonalitySign", row.Sign);
        player.Object.SetWide("MarryName", row.Partner);
        player.RememberPlayers();
        while (player.PrepareNext())
            yield return player;
        player.Prepare();
        player.Object.Set(LastPlayed, world.Milliseconds - row.Hours * secondsPerHour * 1000L);
        world.AddResident(player);
    }

    /// <summary>One after the other looks in at the village.</summary>
    internal static void BeginVisits(World world)
    {
        var order = new Random(1); // of its own, so that all else happens as before
        void Next() => world.After(SecondsBetweenVisits * (.5 + order.NextDouble()), () =>
        {
            var away = world.Residents.OfType<ScriptedPlayer>().Where(static one => one.MayCome).ToArray();
            if (away.Length > 0 && world.Players.Any(static player => player.HasClient))
                away[order.Next(away.Length)].Visit(world.Room(Meadow));
            Next();
        });
        Next();
    }

    void Visit(Room room)
    {
        (_home, _leavesAt) = (room, World.Time + SecondsOfVisit);
        Enter(room, room.Near(Vector2.Zero, Territory / 2));
        OnReady();
    }

    void GoAway()
    {
        Object.Set(LastPlayed, World.Milliseconds);
        Leave();
        World.AddResident(this);
        TellFriends();
    }

    /// <summary>Nobody plays it, so it goes by itself when it is locked out, and looks in again when it may.</summary>
    internal void BeLockedOut(int seconds)
    {
        const double soon = 5;
        _lockedUntil = World.Time + seconds;
        if (seconds > 0 && IsOnline)
        {
            LeaveTeam();
            GoAway();
        }
        else if (seconds == 0 && _home is { } home)
            World.After(soon, () =>
            {
                if (MayCome)
                    Visit(home);
            });
    }

    /// <summary>Nobody leaves the company that one is in.</summary>
    bool IsTimeToGo => World.Time >= _leavesAt && Team is null;

    /// <summary>Somebody whom nobody plays comes to the player, also from far away.</summary>
    [Command("come NAME")]
    static void ComeByLine(Player player, string name)
    {
        const float beside = 3;
        var guest = Called(player, name);
        if (!guest.IsOnline)
            guest.Visit(player.Room!);
        else if (guest.Room != player.Room)
            guest.Enter(player.Room!, default);
        guest.Put(player.Room!.Beside(player, beside));
    }

    [Command("go NAME")]
    static void GoByLine(Player player, string name) => Called(player, name).GoAway();

    static ScriptedPlayer Called(Player player, string name) => player.World.Person(name) as ScriptedPlayer ?? throw new ArgumentException($"there is no {name}");
}
