/*
 * Holds the guilds of a world and answers who is in which. World.Guilds makes it at first use: the
 * constructor takes the stored rows, or samples when there are none, and links each guild back
 * through All before GoOn runs on them. Forget, Rename and ForgetApplicant carry a player's
 * departure, new name or new choice through the guilds.
 */
namespace Vela.Server;

public sealed partial class World
{
    public Guilds Guilds
    {
        get
        {
            if (field is not null)
                return field;
            // Set before GoOn, so that code called from there which reads World.Guilds gets this
            // instance and doesn't make another one.
            field = new(this);
            field.GoOn();
            return field;
        }
    }
}

public sealed partial class Guilds
{
    readonly Rows<Guild> _guilds;

    internal Guilds(World world)
    {
        World = world;
        _guilds = world.Rows<Guild>();
        if (_guilds.Count == 0)
            foreach (var sample in MakeSamples())
                _guilds.Add(sample);
        foreach (var guild in _guilds)
            guild.All = this;
    }

    public World World { get; }

    /// <summary>After a restart those whom nobody plays still answer, and vote.</summary>
    internal void GoOn()
    {
        foreach (var guild in _guilds)
            guild.GoOn();
    }

    /// <summary>A constant of the game, or one of several numbers in it; the last one holds for all behind it.</summary>
    public int Constant(string id, int at = 0)
    {
        // With "10,20,30", at 1 gives 20, at 7 gives 30 and at -1 gives 10.
        var numbers = World.Tables.Constant(id).Split(',');
        return int.Parse(numbers[Math.Clamp(at, 0, numbers.Length - 1)]);
    }

    /// <summary>The strongest first.</summary>
    public IReadOnlyList<Guild> Ranked => [.. _guilds.OrderByDescending(static guild => guild.Power)];

    public Guild? Find(string name) => _guilds.FirstOrDefault(guild => guild.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>
    /// Members whom nobody plays share the empty Uid, so without the check it would find one of
    /// their guilds.
    /// </summary>
    internal Guild? Of(string uid) => uid.Length == 0 ? null : _guilds.FirstOrDefault(guild => guild.Members.Exists(member => member.Uid == uid));

    internal GuildMember? FindMember(string name) => _guilds.SelectMany(static guild => guild.Members).FirstOrDefault(member => member.Name == name);

    internal void Add(Guild guild)
    {
        guild.All = this;
        _guilds.Add(guild);
    }

    internal void Remove(Guild guild) => _guilds.Remove(guild);

    /// <summary>A role is no more, or gone. Whoever is next leads where it led.</summary>
    internal void Forget(string uid)
    {
        ForgetApplicant(uid);
        if (Of(uid) is not { } guild)
            return;
        var member = guild.Members.Find(member => member.Uid == uid)!;
        // The last member has nobody to hand over to, so the guild ends with it.
        if (guild.Members.Count == 1)
        {
            guild.End();
            return;
        }
        guild.Announce(GuildLogType.GLT_MEMBER_NEWS, GuildNotice.LogLeft, member.Name);
        guild.Remove(member);
        // Leader is whoever has the lowest position value, so once the master has gone it is the
        // next in rank, who still needs the post.
        if (guild.Leader.Position != GuildPosition.MASTER)
            guild.Appoint(guild.Leader, GuildPosition.MASTER);
        guild.TellInfo();
    }

    /// <summary>Somebody has another name.</summary>
    internal void Rename(Player player, string before)
    {
        // Applicants and members are found by Uid, which outlasts the name. The warehouse log
        // holds only names, so its lines are compared with the old one.
        foreach (var guild in _guilds)
            if (guild.Applicants.Find(applicant => applicant.Uid == player.Uid) is { } applicant)
            {
                applicant.Follow(player.Profile);
                guild.Changed();
            }
        player.Membership?.Follow(player.Profile);
        player.Guild?.RenameVoter(before, player.Name);
        foreach (var line in player.Guild?.WarehouseLog ?? [])
            if (line.Who == before)
                line.Who = player.Name;
        player.Guild?.TellInfo();
        player.Guild?.Changed();
    }

    /// <summary>Whoever asks to join one no longer asks anywhere else.</summary>
    internal void ForgetApplicant(string uid)
    {
        foreach (var guild in _guilds)
            if (guild.Applicants.RemoveAll(applicant => applicant.Uid == uid) > 0)
            {
                guild.Changed();
                guild.TellApplicants();
            }
    }
}
