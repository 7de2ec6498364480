namespace Vela.Client;

/// <summary>The client takes up a login that a lost connection interrupted.</summary>
public sealed class GameEventLoginContinuing : BaseEvent;

public sealed class GameEventLoginSucceed : BaseEvent
{
    /// <summary>The role that was in play is chosen already; otherwise the player chooses.</summary>
    public bool IsAutoChooseRole;
    public int RoleCount;
}

/// <summary>The server is full: the player waits at this place, or no longer when it is below 1.</summary>
public sealed class GameEventServerQueueFull : BaseEvent
{
    public int position;
}

/// <summary>The connection moves between game and fight server.</summary>
public sealed class GameEventSwitchMember : BaseEvent
{
    /// <summary>Where it goes, a <see cref="ServerType"/>.</summary>
    public int SrvType;
}

/// <summary>Everything ends, and the player comes back to the login screen.</summary>
public sealed class GameEventTerminate : BaseEvent;
