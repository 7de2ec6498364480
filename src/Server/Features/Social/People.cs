using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Vela.Client;
using Vela.Server.Protocol;

namespace Vela.Server;

/// <summary>Somebody who lives here and is away just now, by name.</summary>
public sealed class ResidentTpl : ITemplate<string>
{
    public string ID = "";
    public int Job, Sex, Level, VipLevel, Charm;
    /// <summary>For how long nobody has seen them.</summary>
    public int Hours;
    [TemplateStrPool] public string Guild = "";
    [TemplateStrPool] public string Sign = "";

    public string GetKey() => ID;
}

public sealed class ResidentData : TemplateDict<string, ResidentTpl>;

public sealed partial class World // everybody, also those who are away: they stand in no room
{
    /// <summary>Stored roles as they were when they left.</summary>
    readonly ConditionalWeakTable<JsonObject, Player> _stored = [];
    Player[]? _residents;

    internal Accounts? Accounts { get; init; }

    /// <summary>Those who live here and are away.</summary>
    public IEnumerable<Player> Residents => _residents ??= [.. Tables.Get<ResidentData>().QueryAll(static _ => true).Select(row => ScriptedPlayer.AddAway(this, row))];

    /// <summary>One of them has this name, in whatever letters.</summary>
    internal bool IsResident(string name) => Tables.Get<ResidentData>().Query(row => row.ID.Equals(name, StringComparison.OrdinalIgnoreCase)) is not null;

    /// <summary>Everybody once, those who are in the world first.</summary>
    public IEnumerable<Player> People => Players.Concat(Residents).Concat(StoredRoles()).DistinctBy(static player => player.Uid);

    /// <summary>Whoever has this name, here or away.</summary>
    public Player? Person(string name) => Players.Concat(Residents).FirstOrDefault(player => player.Name == name) ?? StoredRoles(name).FirstOrDefault();

    public Player? PersonById(string uid) => People.FirstOrDefault(player => player.Uid == uid);

    IEnumerable<Player> StoredRoles(string? name = null) =>
        (Accounts?.Roles ?? []).Where(role => name is null || role.Name == name).Select(role => _stored.GetValue(role.State, Restore)).Where(static player => player.Name.Length > 0);

    Player Restore(JsonObject state)
    {
        var player = new Player(this, client: null);
        Safely(() => SavedRole.Load(state, player));
        return player;
    }
}

public partial class Player // what others may know of it
{
    /// <summary>How much the role is liked.</summary>
    internal const string Charm = "SumCharm";

    [Schema]
    static void DeclareCharm(ServerSchema schema) => schema.KeepProperty(Charm);

    public string Uid => Object.Text("Uid") is { Length: > 0 } uid ? uid : Name;

    /// <summary>In the world, and not only known.</summary>
    public bool IsOnline => Room is not null;

    /// <summary>When it was last seen, in seconds.</summary>
    long LastSeen => (IsOnline ? World.Milliseconds : Object.Long(LastPlayed)) / 1000;
}

public sealed partial class ScriptedPlayer // those who are away
{
    internal static ScriptedPlayer AddAway(World world, ResidentTpl row)
    {
        const int secondsPerHour = 3600;
        var player = new ScriptedPlayer(world);
        player.Create(row.ID, row.Job, row.Sex);
        player.Object.Set("Level", row.Level);
        player.Object.Set("VipLevel", row.VipLevel);
        player.Object.Set(Charm, row.Charm);
        player.Object.SetWide("GuildName", row.Guild);
        player.Object.SetWide("PersonalitySign", row.Sign);
        player.Prepare();
        player.Object.Set(LastPlayed, world.Milliseconds - row.Hours * secondsPerHour * 1000L);
        return player;
    }
}
