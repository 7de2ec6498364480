namespace Vela.Client;

/// <summary>Where a line is said. The numbers are those of the server.</summary>
public enum ChatType
{
    Private = 0, World = 1, System = 2, Guild = 3, Team = 4, TeamInvite = 5,
    /// <summary>Called over the horn, to everybody.</summary>
    Speaker = 6,
    Scene = 7, InterAct = 11,
    /// <summary>All channels together.</summary>
    Complex = 99,
    CrossServer = 100, None = 101,
}

/// <summary>A line of the chat.</summary>
public sealed class ChatInfo
{
    public ChatType type;
    public string name = "", text = "";
    /// <summary>In seconds of the server.</summary>
    public long time;
    /// <summary>The main screen may show it.</summary>
    public bool bPMP = true;
}
