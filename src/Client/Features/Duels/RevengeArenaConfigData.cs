namespace Vela.Client;

/// <summary>The rules of revenge: row 1. Without it there is none.</summary>
public sealed class RevengeArenaConfig : ITemplate<int>
{
    public int ID, MoneyNum, ChallengeNum;
    /// <summary>Where those meet who want revenge: scene, x, y, z. Empty once the row is there.</summary>
    public string PathFindURL = "";
    /// <summary>The film before the fight.</summary>
    public int CGName;
    /// <summary>How near to the place the role stops.</summary>
    public float RevengeDistance;
    /// <summary>The films after it: for the Lamps, and for the Stars.</summary>
    public string BeHeadCG = "";
    /// <summary>A row of the table of rewards.</summary>
    public string RevengeWinReward = "";
    public int ChallengeAnswerTime;
    public string NeedItem = "";

    public string targetScene { get; private set; } = "";
    public Vector3 targetPos { get; private set; }

    public int GetKey() => ID;

    public void Init()
    {
        if (PathFindURL.Split(',') is [var scene, var x, var y, var z])
            (targetScene, targetPos) = (scene, new(Number(x), Number(y), Number(z)));
        PathFindURL = "";

        static float Number(string text) => float.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : 0;
    }

    /// <summary>The film after a fight, as somebody of this camp sees it.</summary>
    public int FilmFor(int nation)
    {
        const int lamps = 1;
        return TemplateUtilTools.IntParse(BeHeadCG.Split(':').ElementAtOrDefault(nation == lamps ? 0 : 1) ?? "");
    }
}

public sealed class RevengeArenaConfigData : TemplateDict<int, RevengeArenaConfig>;
