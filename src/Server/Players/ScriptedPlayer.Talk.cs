using System.Text.RegularExpressions;

namespace Vela.Server;

/// <summary>Something that scripted players say.</summary>
public sealed class SmallTalkTpl : ITemplate<int>
{
    public int ID;
    /// <summary>What it answers: a pattern for the other's words. Empty for what is said unasked.</summary>
    public string Hears = "";
    /// <summary>Where it is said; 0 for everywhere.</summary>
    public int Scene;
    /// <summary>What somebody near has just done: "grew", "came", or "beat" and the number of a boss.</summary>
    public string After = "";
    /// <summary>{0} is the name of whoever is answered.</summary>
    public string Says = "";

    public int GetKey() => ID;
}

public sealed class SmallTalkData : TemplateDict<int, SmallTalkTpl>;

public sealed partial class World
{
    /// <summary>When scripted players said what: nobody repeats it within the hour.</summary>
    internal Dictionary<string, double> SmallTalk { get; } = [];
    internal double NextSmallTalk { get; set; }

    /// <summary>The language in which somebody has spoken last: they go on in it.</summary>
    internal bool SpeaksChinese { get; set; }
}

public partial class Player // what others say to what it does
{
    const double SecondsBetweenRemarks = 25;

    double _nextRemark;

    [Deed]
    void HearOfGrowth(Growth growth) => Remark("grew");

    [Deed]
    void HearOfVisit(Visit visit)
    {
        if (!SeesFilmOfScene) // that is for whoever has never been here
            Remark("came");
    }

    [Deed]
    void HearOfVictory(Victory victory)
    {
        if (victory.Loser is Npc { IsBoss: true, Kind.ID: var boss })
            Remark($"beat {boss}");
    }

    void Remark(string occasion)
    {
        const float hearing = 45;
        if (!HasClient || World.Time < _nextRemark || Room!.Players.OfType<ScriptedPlayer>().Where(other => !other.IsDead && DistanceTo(other) < hearing).MinBy(DistanceTo) is not { } other)
            return;
        _nextRemark = World.Time + SecondsBetweenRemarks;
        other.Comment(this, occasion);
    }
}

public sealed partial class ScriptedPlayer // small talk
{
    const double AnHour = 3600;

    double _nextLine;

    bool IsFresh(SmallTalkTpl line) => IsFresh(line.Says);
    bool IsFresh(string words) => !World.SmallTalk.TryGetValue(words, out var said) || World.Time - said > AnHour;

    /// <summary>Others may have said the words already.</summary>
    private protected override void SayPhrase(Packet packet)
    {
        var words = packet.Phrase.Split(',')[^1];
        if (!IsFresh(words))
            return;
        World.SmallTalk[words] = World.Time;
        base.SayPhrase(packet);
    }

    /// <summary>Now and then, when somebody is there to hear it.</summary>
    void Chat()
    {
        if (World.Time < _nextLine || World.Time < World.NextSmallTalk || !World.Players.Any(static player => player.HasClient))
            return;
        _nextLine = World.Time + 240 + 480 * World.Random.NextDouble();
        var lines = World.Tables.Get<SmallTalkData>().QueryAll(row => row.Hears.Length == 0 && row.After.Length == 0 && IsChinese(row.Says) == World.SpeaksChinese && (row.Scene == 0 || row.Scene == Room!.Kind.ID)).ToArray();
        if (Choose(lines.Where(IsFresh)) is not { } line)
            return;
        World.NextSmallTalk = World.Time + AnHour / lines.Length; // so that they last
        World.SmallTalk[line.Says] = World.Time;
        Say(ChatType.World, line.Says);
    }

    /// <summary>Says something about what somebody has just done.</summary>
    internal void Comment(Player about, string occasion)
    {
        var scene = Room!.Kind.ID;
        if (Choose(World.Tables.Get<SmallTalkData>().QueryAll(row => row.After == occasion && IsChinese(row.Says) == World.SpeaksChinese && (row.Scene == 0 || row.Scene == scene) && IsFresh(row))) is not { } line)
            return;
        World.SmallTalk[line.Says] = World.Time;
        World.After(2 + 2 * World.Random.NextDouble(), () =>
        {
            if (!IsDead && Room == about.Room)
                Say(ChatType.Scene, line.Says.Replace("{0}", about.Name));
        });
        _nextLine = Math.Max(_nextLine, World.Time + 20);
    }

    static bool IsChinese(string text) => text.Any(static letter => letter is >= '\u4e00' and <= '\u9fff');

    SmallTalkTpl? Choose(IEnumerable<SmallTalkTpl> lines) => lines.ToArray() is { Length: > 0 } all ? all[World.Random.Next(all.Length)] : null;

    /// <summary>Real players get an answer from the one whom they name, or else from one who is near.</summary>
    protected override void Hear(Player speaker, ChatType channel, string text, Recording voice)
    {
        if (!speaker.HasClient || IsDead || channel != ChatType.Private && Addressed(speaker, text) != this)
            return;
        World.SpeaksChinese = IsChinese(text);
        if (voice != default) // whoever speaks in the Lull wants an echo
        {
            World.After(2, () => Say(channel, text, speaker.Name, voice));
            return;
        }
        // The first rows that fit are about the matter; later ones do for anything.
        var rows = World.Tables.Get<SmallTalkData>().QueryAll(static row => row.Hears.Length > 0).OrderBy(static row => row.ID);
        if (rows.FirstOrDefault(row => Regex.IsMatch(text, row.Hears, RegexOptions.IgnoreCase)) is not { } first)
            return;
        var answers = rows.Where(row => row.Hears == first.Hears).ToArray();
        var chosen = Choose(answers.Where(IsFresh)) ?? Choose(answers)!; // whoever asks gets an answer
        World.SmallTalk[chosen.Says] = World.Time;
        var answer = chosen.Says.Replace("{0}", speaker.Name);
        World.After(1.5 + 2 * World.Random.NextDouble(), () => Say(channel == ChatType.Speaker ? ChatType.World : channel, answer, speaker.Name));
        _nextLine = Math.Max(_nextLine, World.Time + 30);
    }

    static ScriptedPlayer? Addressed(Player speaker, string text)
    {
        var others = speaker.Room!.Players.OfType<ScriptedPlayer>().Where(static other => !other.IsDead).ToArray();
        return Array.Find(others, other => text.Contains(other.Name, StringComparison.OrdinalIgnoreCase)) ?? others.MinBy(speaker.DistanceTo);
    }
}
