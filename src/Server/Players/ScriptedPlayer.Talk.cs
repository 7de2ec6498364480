using System.Text.RegularExpressions;
using Vela.Client;

namespace Vela.Server;

/// <summary>Something that scripted players say.</summary>
public sealed class SmallTalkTpl : ITemplate<int>
{
    public int ID;
    /// <summary>What it answers: a pattern for the other's words. Empty for what is said unasked.</summary>
    [TemplateStrPool] public string Hears = "";
    /// <summary>Where it is said; 0 for everywhere.</summary>
    public int Scene;
    /// <summary>{0} is the name of whoever is answered.</summary>
    [TemplateStrPool] public string Says = "";

    public int GetKey() => ID;
}

public sealed class SmallTalkData : TemplateDict<int, SmallTalkTpl>;

public sealed partial class World
{
    /// <summary>What scripted players said unasked: nobody repeats it before most other things have been said, too.</summary>
    internal Queue<int> SmallTalk { get; } = [];
}

public sealed partial class ScriptedPlayer // small talk
{
    double _nextLine;

    /// <summary>Now and then, when somebody is there to hear it.</summary>
    void Chat()
    {
        if (World.Time < _nextLine || !World.Players.Any(static player => player.HasClient))
            return;
        _nextLine = World.Time + 40 + 80 * World.Random.NextDouble();
        var said = World.SmallTalk;
        var lines = World.Tables.Get<SmallTalkData>().QueryAll(row => row.Hears.Length == 0 && (row.Scene == 0 || row.Scene == Room!.Kind.ID)).ToArray();
        while (said.Count > 0 && said.Count >= lines.Length * 3 / 4)
            said.Dequeue();
        if (Choose(lines.Where(row => !said.Contains(row.ID))) is not { } line)
            return;
        said.Enqueue(line.ID);
        Say(ChatType.World, line.Says);
    }

    SmallTalkTpl? Choose(IEnumerable<SmallTalkTpl> lines) => lines.ToArray() is { Length: > 0 } all ? all[World.Random.Next(all.Length)] : null;

    /// <summary>Real players get an answer from the one whom they name, or else from one who is near.</summary>
    protected override void Hear(Player speaker, ChatType channel, string text, Recording voice)
    {
        if (!speaker.HasClient || IsDead || channel != ChatType.Private && Addressed(speaker, text) != this)
            return;
        if (voice != default) // whoever speaks in the Lull wants an echo
        {
            World.After(2, () => Say(channel, text, speaker.Name, voice));
            return;
        }
        // The first rows that fit are about the matter; later ones do for anything.
        var rows = World.Tables.Get<SmallTalkData>().QueryAll(static row => row.Hears.Length > 0).OrderBy(static row => row.ID);
        if (rows.FirstOrDefault(row => Regex.IsMatch(text, row.Hears, RegexOptions.IgnoreCase)) is not { } first)
            return;
        var answer = Choose(rows.Where(row => row.Hears == first.Hears))!.Says.Replace("{0}", speaker.Name);
        World.After(1.5 + 2 * World.Random.NextDouble(), () => Say(channel == ChatType.Speaker ? ChatType.World : channel, answer, speaker.Name));
        _nextLine = Math.Max(_nextLine, World.Time + 30);
    }

    static ScriptedPlayer? Addressed(Player speaker, string text)
    {
        var others = speaker.Room!.Players.OfType<ScriptedPlayer>().Where(static other => !other.IsDead).ToArray();
        return Array.Find(others, other => text.Contains(other.Name, StringComparison.OrdinalIgnoreCase)) ?? others.MinBy(speaker.DistanceTo);
    }
}
