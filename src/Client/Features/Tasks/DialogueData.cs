using System.Globalization;

namespace Vela.Client;

/// <summary>One thing that is said.</summary>
public sealed class Talk
{
    /// <summary>Who says it, a kind of NPC; 0: the player.</summary>
    public int Name;
    /// <summary>Seconds until the next one follows by itself.</summary>
    public float Time;
    /// <summary>A text of the kind <see cref="StringType.DialogName"/>.</summary>
    public int Content;
    public int Sound;
    /// <summary>What the speaker does: a <see cref="DAnimatorControl.CustomState"/> and its clip. Empty: it just stands there.</summary>
    public int AniType;
    public string AniName = "";
}

/// <summary>What is said about a task.</summary>
public sealed class DialogueTpl : ITemplate<int>
{
    public int No;
    /// <summary>"SPEAKER:SECONDS:TEXT[:SOUND[:STATE:CLIP]]", and more of these behind semicolons. Without a clip the speaker moves as people do who talk.</summary>
    [TemplateStrPool] public string sTalks = "";

    public List<Talk> TalkDataList => field ??= [.. sTalks.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(Read)];

    static Talk Read(string text)
    {
        var words = text.Split(':');
        return new()
        {
            Name = int.Parse(words[0]), Time = float.Parse(words[1], CultureInfo.InvariantCulture), Content = int.Parse(words[2]),
            Sound = words.Length > 3 ? int.Parse(words[3]) : 0,
            AniType = words.Length > 5 ? int.Parse(words[4]) : (int)DAnimatorControl.CustomState.Idle, AniName = words.Length > 5 ? words[5] : AnimDefine.AC_IDLE_TALK,
        };
    }

    public int GetKey() => No;
}

public sealed class DialogueData : TemplateDict<int, DialogueTpl>;
