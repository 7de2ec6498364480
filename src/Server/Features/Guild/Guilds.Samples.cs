/*
 * Fills a world that has no guilds stored yet. The constructor of Guilds runs MakeSamples, which
 * turns each row of SampleGuildData into a guild with buildings, members and a log. The row's
 * leader and the residents of that guild come first, and NameStranger names the rest. Guild.All is
 * still unset meanwhile, so nothing here may use what needs the guild's World or constants.
 */
namespace Vela.Server;

/// <summary>A guild that is there before players found any.</summary>
public sealed class SampleGuildTpl : ITemplate<int>
{
    public int ID;
    public string Name = "", Leader = "";
    public int Flag, Members, Level, Funds;
    public string Declaration = "", Notice = "";

    public int GetKey() => ID;
}

public sealed class SampleGuildData : TemplateDict<int, SampleGuildTpl>;

public sealed partial class Guild
{
    /// <summary>The row of <see cref="SampleGuildData"/> that it was made of; 0 for those that players found.</summary>
    public int Sample { get; set; }
}

public sealed partial class Guilds // those that the world begins with
{
    const int Day = 86400;

    static readonly string[] Families = ["Barley", "Quill", "Thatch", "Reed", "Tallow", "Wick", "Hazel", "Marl", "Finch", "Loam", "Sedge", "Ember"];
    static readonly int[] Jobs = [1, 4, 5];

    /// <summary>No player can be called so.</summary>
    internal static string NameStranger(World world, Random random)
    {
        // Only the first row serves for first names: "Tam", "a" and "Reed" become "Tama Reed".
        // Whether the name is in use is for the caller to check.
        var first = world.Tables.Get<RandomNameData>().GetData().First().strNames;
        return $"{first[random.Next(first.Count)]}{"aeio"[random.Next(4)]} {Families[random.Next(Families.Length)]}";
    }

    IEnumerable<Guild> MakeSamples()
    {
        // Shared by all the guilds and begun with their leaders, so a made-up name neither repeats
        // nor equals a leader's.
        var names = World.Tables.Get<SampleGuildData>().GetData().Select(static row => row.Leader).ToHashSet();
        foreach (var row in World.Tables.Get<SampleGuildData>().GetData())
        {
            // Seeded by the row, so the draws come out the same each time; a draw added in between
            // shifts all later ones.
            var random = new Random(row.ID);
            var guild = new Guild
            {
                Sample = row.ID, Name = row.Name, Flag = row.Flag, Notice = row.Notice, Declaration = row.Declaration, Funds = row.Funds,
                Founded = World.Milliseconds / 1000 - random.Next(20, 200) * Day,
                Buildings = Enumerable.Range(1, 4).ToDictionary(static type => (GuildBuildingType)type, _ => row.Level),
            };
            // The leader has to be first, since place 0 becomes the master. Known names beyond
            // row.Members are left out.
            string[] known = [row.Leader, .. World.Tables.Get<ResidentData>().QueryAll(one => one.Guild == row.Name).Select(static one => one.ID).Where(name => name != row.Leader)];
            for (var i = 0; i < row.Members; i++)
            {
                var isKnown = i < known.Length;
                var name = isKnown ? known[i] : "";
                // The empty name forces a first draw, and Add returns false for a name that is
                // taken, which draws again.
                while (!isKnown && (name.Length == 0 || !names.Add(name)))
                    name = NameStranger(World, random);
                var level = random.Next(7, 18);
                // Next leaves out its upper bound, so at level 10 the power is between 700 and
                // 890. Two random factors make recent visits likelier: 0.5 and 0.5 give 5 days of
                // 20.
                var member = new GuildMember
                {
                    Uid = isKnown ? name : "", Name = name, Level = level, Job = Jobs[random.Next(Jobs.Length)], Sex = random.Next(1, 3), Power = 250 + level * random.Next(45, 65),
                    Merit = random.Next(0, 60) * 10, LastSeen = World.Milliseconds / 1000 - (long)(random.NextDouble() * random.NextDouble() * 20 * Day),
                    Position = i switch
                    {
                        0 => GuildPosition.MASTER,
                        1 or 2 => GuildPosition.VICE_MASTER,
                        < 6 => GuildPosition.ELDERS,
                        < 14 => GuildPosition.ELITE,
                        _ => GuildPosition.GUILDER,
                    },
                };
                if (World.Tables.Get<ResidentData>().GetTemplate(name, allowNull: true) is { } resident)
                {
                    (member.Level, member.Job, member.Sex, member.Vip) = (resident.Level, resident.Job, resident.Sex, resident.VipLevel);
                    member.LastSeen = World.Milliseconds / 1000 - resident.Hours * 3600L;
                }
                guild.Members.Add(member);
            }
            // Must follow the loop, for the log names people by their place among the members.
            guild.Log = PastOf(guild);
            yield return guild;
        }
    }

    /// <summary>What went on there in the last days.</summary>
    List<GuildLogLine> PastOf(Guild guild)
    {
        // A row needs at least three members, or people[2] fails. The oldest entry stands first,
        // as Log has the newest last.
        var people = guild.Members;
        (int Hours, GuildLogType Type, int Notice, object[] Parts)[] past =
        [
            (70, GuildLogType.GLT_GUILD_NEWS, Player.LogBuilding, [people[0].Name, $"GuildBuilding{(int)GuildBuildingType.BUILD_BUILDING_TYPE_COLLEGE}", guild.Level]),
            (52, GuildLogType.GLT_MEMBER_NEWS, GuildNotice.LogJoined, [people[^2].Name]),
            (47, GuildLogType.GLT_MEMBER_NEWS, Player.LogGift, [people[1].Name, 100]),
            (31, GuildLogType.GLT_GUILD_NEWS, GuildNotice.LogNotice, [people[0].Name]),
            (26, GuildLogType.GLT_MEMBER_NEWS, Player.LogGift, [people[2].Name, 50]),
            (20, GuildLogType.GLT_MEMBER_NEWS, GuildNotice.LogJoined, [people[^1].Name]),
            (5, GuildLogType.GLT_MEMBER_NEWS, Player.LogGift, [people[0].Name, 100]),
        ];
        return [.. past.Select(one => new GuildLogLine { Type = one.Type, Notice = one.Notice, Time = World.Milliseconds / 1000 - one.Hours * 3600, Parts = string.Join(',', one.Parts) })];
    }
}
