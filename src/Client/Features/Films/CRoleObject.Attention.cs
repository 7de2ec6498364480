namespace Vela.Client;

/// <summary>What keeps the player from defending the role.</summary>
[Flags]
public enum Distraction { Talk = 1, Film = 2, Gathering = 4 }

public partial class CRoleObject
{
    /// <summary>As the server knows them: while somebody listens, beasts leave him alone.</summary>
    public const string Listens = "listens", ListensNoMore = "listens no more";

    Distraction _distractions;
    double _talkEnded = double.NegativeInfinity;

    /// <summary>Whoever taps his way through a talk may tap once too often: that is meant for no button that lay below it.</summary>
    public bool HasJustTalked => Clock.RealTime < _talkEnded + .7;

    /// <summary>A talk is on the screen.</summary>
    public bool IsInTalk => (_distractions & Distraction.Talk) != 0;

    /// <summary>The server hears when the player looks away from the world, and when he is back.</summary>
    public static void Distract(Distraction by, bool isOn)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        if (by == Distraction.Talk && !isOn)
            role._talkEnded = Clock.RealTime;
        var before = role._distractions;
        role._distractions = isOn ? before | by : before & ~by;
        if (before == 0 == (role._distractions == 0))
            return;
        role.TellTried(isOn ? Listens : ListensNoMore);
        role.ShowMarks((role._distractions & ~Distraction.Gathering) == 0);
    }
}
