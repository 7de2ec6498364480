using Vela.Client;

namespace Vela.Server;

/// <summary>A guild that is there before players found any.</summary>
public sealed class SampleGuildTpl : ITemplate<int>
{
    public int ID;
    public string Name = "", Leader = "";
    public int Flag, Members, Level, Funds;
    [TemplateStrPool] public string Declaration = "", Notice = "";

    public int GetKey() => ID;
}

public sealed class SampleGuildData : TemplateDict<int, SampleGuildTpl>;

public sealed partial class Guilds // those that the world begins with
{
    const int Day = 86400;

    static readonly string[] Families = ["Barley", "Quill", "Thatch", "Reed", "Tallow", "Wick", "Hazel", "Marl", "Finch", "Loam", "Sedge", "Ember"];
    static readonly int[] Jobs = [1, 4, 5];

    IEnumerable<Guild> MakeSamples()
    {
        HasChanges = true;
        var first = World.Tables.Get<RandomNameData>().GetData().First().Text.Split(',');
        var names = new HashSet<string>();
        foreach (var row in World.Tables.Get<SampleGuildData>().GetData())
        {
            var random = new Random(row.ID);
            var guild = new Guild
            {
                Name = row.Name, Flag = row.Flag, Notice = row.Notice, Declaration = row.Declaration, Funds = row.Funds,
                Founded = World.Milliseconds / 1000 - random.Next(20, 200) * Day,
                Buildings = Enumerable.Range(1, 4).ToDictionary(static type => (GuildBuildingType)type, _ => row.Level),
            };
            for (var i = 0; i < row.Members; i++)
            {
                var leads = i == 0;
                var name = leads ? row.Leader : "";
                while (!leads && (name.Length == 0 || !names.Add(name)))
                    name = $"{first[random.Next(first.Length)]}{"aeio"[random.Next(4)]} {Families[random.Next(Families.Length)]}"; // no player can be called so
                var level = random.Next(7, 18);
                guild.Members.Add(new()
                {
                    Uid = leads ? name : "", Name = name, Level = level, Job = Jobs[random.Next(Jobs.Length)], Sex = random.Next(1, 3), Power = level * random.Next(90, 140),
                    Merit = random.Next(0, 60) * 10, LastSeen = World.Milliseconds / 1000 - (long)(random.NextDouble() * random.NextDouble() * 20 * Day),
                    Position = i switch
                    {
                        0 => GuildPosition.MASTER,
                        1 or 2 => GuildPosition.VICE_MASTER,
                        < 6 => GuildPosition.ELDERS,
                        < 14 => GuildPosition.ELITE,
                        _ => GuildPosition.GUILDER,
                    },
                });
            }
            yield return guild;
        }
    }
}
