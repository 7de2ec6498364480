using static Vela.Client.MessageDefine.MARRY_STEP;

namespace Vela.Server;

/// <summary>Two players, from the proposal until they part. <see cref="Weddings"/> moves it from step to step.</summary>
public sealed class Marriage : Kept
{
    /// <summary>Ids, as names can change. The first has asked the other.</summary>
    public string One { get; set; } = "";
    public string Other { get; set; } = "";
    /// <summary>A row of <see cref="MarryBrideData"/>.</summary>
    public int Tier { get; set; } = 1;
    public MARRY_STEP Step { get; set; } = MARRY_STEP_WAIT;
    /// <summary>When the question was asked, in seconds since 1970.</summary>
    public long Asked { get; set; }
    /// <summary>The name under which the first one did, as the answer says it.</summary>
    internal string AskedAs { get; set; } = "";

    /// <summary>The hour that they have reserved, a row of <see cref="MarryAppointmentData"/>, and when it begins.</summary>
    public string Hour { get; set; } = "";
    public long Begins { get; set; }

    public int Invitations { get; set; }
    /// <summary>Ids of those who may come, and of those who would like to.</summary>
    public List<string> Guests { get; set; } = [];
    public List<string> Askers { get; set; } = [];

    /// <summary>How their party goes.</summary>
    public PartyCourse Party { get; set; } = new();

    /// <summary>When they said yes for good, and how many gifts the post has brought since.</summary>
    public long Married { get; set; }
    public int Gifts { get; set; }

    protected internal override bool IsSound => One.Length > 0 && Other.Length > 0 && One != Other && Step is >= MARRY_STEP_WAIT and <= MARRY_STEP_MARK;

    internal bool IsOf(string uid) => One == uid || Other == uid;
    internal string PartnerOf(string uid) => One == uid ? Other : One;
    /// <summary>Their party is still to come, or goes on: also once they have said yes there.</summary>
    internal bool HasHour => Step is MARRY_STEP_INVT or MARRY_STEP_WEDD || Party.IsOn;
    internal int InvitationsLeft => Invitations - Guests.Count;
}

/// <summary>What has come of a party so far. It goes on if the game is closed meanwhile.</summary>
public sealed class PartyCourse
{
    public bool IsOn { get; set; }
    public int Heat { get; set; }
    /// <summary>How often there was candy, and how many baskets are still there.</summary>
    public int Candy { get; set; }
    public int Baskets { get; set; }
    public bool IsHeld { get; set; }
    public bool HostsCame { get; set; }
    public HashSet<int> Danced { get; set; } = [];
    /// <summary>By the ids of guests.</summary>
    public Dictionary<string, int> Eaten { get; set; } = [];
    public Dictionary<string, long> Learned { get; set; } = [];
}

/// <summary>What players are told about marriage: rows of <see cref="SystemInfoData"/>.</summary>
static class MarriageNotice
{
    public const int TooYoung = 629001, NoFriend = 629002, Away = 629003, NotClose = 629004, OwnPromise = 629005, Promised = 629006, TooDear = 629007, Asked = 629008, TooLate = 629009,
        SaidNo = 629010, SaidNothing = 629011, SaidYes = 629012, NoHour = 629013, HourTaken = 629014, MissedHour = 629015, NoInvitations = 629016, CantInvite = 629017, Invited = 629018,
        NoWedding = 629019, HasAsked = 629020, MayCome = 629021, MayNotCome = 629022, MoreInvitations = 629023, NotInvited = 629024, NotNow = 629025, NobodyToPart = 629026,
        AskedToPart = 629027, WontPart = 629028, Parted = 629029, LeftAlone = 629030, KeepSpouse = 629031, HourComes = 629032, NotAtParty = 629033, OnlyTwo = 629034;
}
