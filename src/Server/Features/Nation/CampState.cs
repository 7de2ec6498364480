namespace Vela.Server;

/// <summary>Somebody who holds an office when the world begins, and stands for it again each week.</summary>
public sealed class CampPostTpl : ITemplate<int>
{
    public int ID, Camp, Post;
    public string Name = "";
    /// <summary>How much honour they bring in a day.</summary>
    public int Diligence;

    public int GetKey() => ID;
}

public sealed class CampPostData : TemplateDict<int, CampPostTpl>;

/// <summary>Both camps: their offices, who stands for election, and what officials have opened. People are known by their ids, as names can change.</summary>
public sealed class CampState : Kept
{
    public sealed class Side
    {
        /// <summary>Who holds each office.</summary>
        public Dictionary<int, string> Officials { get; set; } = [];
        /// <summary>What the officials may do, a bit for each right.</summary>
        public Dictionary<int, long> Rights { get; set; } = [];
        public string Notice { get; set; } = "";
        /// <summary>Players who stand for election, with the votes of players.</summary>
        public Dictionary<string, int> Candidates { get; set; } = [];
        /// <summary>On which day something was opened, and on which an office has sent help to a flag.</summary>
        public Dictionary<int, int> Opened { get; set; } = [];
        /// <summary>When its king was elected, in milliseconds.</summary>
        public long Crowned { get; set; }
    }

    /// <summary>The week, in a count that goes on. It begins with the election, and all honour with it.</summary>
    public int Week { get; set; }
    public Side Lamps { get; set; } = new();
    public Side Stars { get; set; } = new();

    internal Side Of(int camp) => camp == (int)CampType.JIANG ? Lamps : Stars;
}

/// <summary>Where a week stands: it begins on Sunday at ten.</summary>
public static class CampWeek
{
    const int Days = 7;
    static readonly DateTime First = new(2001, 1, 7, 10, 0, 0), MidnightAfterWednesday = new(2001, 1, 11);

    internal static int Of(DateTime now) => (int)Math.Floor((now - First).TotalDays / Days);
    internal static double DaysOf(DateTime now) => (now - First).TotalDays % Days;
    /// <summary>How many days of a week have passed: all of one that is over.</summary>
    internal static double DaysOf(DateTime now, int week) => Of(now) == week ? DaysOf(now) : Days;

    /// <summary>Until Wednesday one can stand for election, and then all vote.</summary>
    public static ENationOfficialState PhaseOf(DateTime now) =>
        DaysOf(now) < (MidnightAfterWednesday - First).TotalDays ? ENationOfficialState.NATION_OFFICIAL_apply : ENationOfficialState.NATION_OFFICIAL_vote;

    /// <summary>How many have voted by now, as a share.</summary>
    internal static double Turnout(DateTime now) =>
        (MidnightAfterWednesday - First).TotalDays is var begins ? Math.Max(0, (DaysOf(now) - begins) / (Days - begins)) : 0;
}
