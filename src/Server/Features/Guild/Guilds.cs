using System.Text.Json;
using Vela.Client;

namespace Vela.Server;

public sealed partial class World
{
    Guilds? _guilds;

    public Guilds Guilds => _guilds ??= new(this, _settings.Folder);

    /// <summary>Stores what belongs to no role.</summary>
    internal void Save() => _guilds?.Save();
}

/// <summary>All guilds. They last between runs, in a file beside the accounts.</summary>
public sealed partial class Guilds
{
    static readonly JsonSerializerOptions Json = new()
    {
        WriteIndented = true, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping, IgnoreReadOnlyProperties = true,
    };

    readonly string? _file;
    readonly List<Guild> _guilds = [];

    internal Guilds(World world, string? folder)
    {
        World = world;
        _file = folder is null ? null : Path.Combine(folder, "guilds", "guilds.json");
        if ((Read(_file) ?? Read(_file + SafeFile.Copy)) is { } stored)
            _guilds.AddRange(stored);
        else
            _guilds.AddRange(MakeSamples());
        foreach (var guild in _guilds)
            guild.All = this;
    }

    public World World { get; }

    /// <summary>A constant of the game, or one of several numbers in it; the last one holds for all behind it.</summary>
    public int Constant(string id, int at = 0)
    {
        var numbers = World.Tables.Constant(id).Split(',');
        return int.Parse(numbers[Math.Clamp(at, 0, numbers.Length - 1)]);
    }

    internal bool HasChanges { get; set; }

    /// <summary>The strongest first.</summary>
    public IReadOnlyList<Guild> Ranked => [.. _guilds.OrderByDescending(static guild => guild.Power)];

    public Guild? Find(string name) => _guilds.Find(guild => guild.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    internal Guild? Of(string uid) => uid.Length == 0 ? null : _guilds.Find(guild => guild.Members.Exists(member => member.Uid == uid));

    internal GuildMember? FindMember(string name) => _guilds.SelectMany(static guild => guild.Members).FirstOrDefault(member => member.Name == name);

    internal void Add(Guild guild)
    {
        guild.All = this;
        _guilds.Add(guild);
        HasChanges = true;
    }

    internal void Remove(Guild guild) => HasChanges |= _guilds.Remove(guild);

    /// <summary>A role is no more, or gone. Whoever is next leads where it led.</summary>
    internal void Forget(string uid)
    {
        ForgetApplicant(uid);
        if (Of(uid) is not { } guild)
            return;
        var member = guild.Members.Find(member => member.Uid == uid)!;
        if (guild.Members.Count == 1)
        {
            guild.End();
            return;
        }
        guild.Announce(GuildLogType.GLT_MEMBER_NEWS, GuildNotice.LogLeft, member.Name);
        guild.Remove(member);
        if (guild.Leader.Position != GuildPosition.MASTER)
            guild.Appoint(guild.Leader, GuildPosition.MASTER);
        guild.TellInfo();
    }

    /// <summary>Somebody has another name.</summary>
    internal void Rename(Player player, string before)
    {
        foreach (var applicant in _guilds.SelectMany(static guild => guild.Applicants).Where(applicant => applicant.Uid == player.Uid))
            applicant.Follow(player);
        player.Membership?.Follow(player);
        player.Guild?.RenameVoter(before, player.Name);
        player.Guild?.TellInfo();
        HasChanges = true;
    }

    /// <summary>Whoever asks to join one no longer asks anywhere else.</summary>
    internal void ForgetApplicant(string uid)
    {
        foreach (var guild in _guilds)
            if (guild.Applicants.RemoveAll(applicant => applicant.Uid == uid) > 0)
                guild.TellApplicants();
    }

    static List<Guild>? Read(string? file)
    {
        if (!File.Exists(file))
            return null;
        try
        {
            var guilds = JsonSerializer.Deserialize<List<Guild?>>(File.ReadAllBytes(file), Json) ?? throw new JsonException("it holds no guilds");
            return [.. guilds.OfType<Guild>().Where(static guild => guild is { Name.Length: > 0, Members.Count: > 0 })];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException or NotSupportedException)
        {
            LogHelper.Error($"[Server] the guilds in {file} can't be read, and are kept as {file + SafeFile.Broken}: {e.Message}");
            SafeFile.PutAside(file);
            return null;
        }
    }

    internal void Save()
    {
        if (_file is null || !HasChanges)
            return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(_file)!);
            SafeFile.Write(_file, JsonSerializer.SerializeToUtf8Bytes(_guilds, Json));
            HasChanges = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Error($"[Server] the guilds can't be stored: {e.Message}");
        }
    }
}
