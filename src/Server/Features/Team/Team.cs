namespace Vela.Server;

/// <summary>
/// Players who go together, the leader first. Each has a record of all, which follows how they are. Who loses the connection keeps
/// the place for a while.
/// </summary>
public sealed class Team
{
    public const int MostMembers = 3;
    const double SecondsBetweenLooks = .5;
    internal const int SecondsToReturn = 120, LastLevel = 100;
    const int WhateverComes = 521;

    readonly World _world;
    readonly List<Player> _members = [];
    readonly Dictionary<Player, double> _away = [];
    readonly KeptTeam _kept;

    internal Queue<Args> Said { get; } = [];

    public Team(Player leader, int target) : this(leader.World, new() { Target = target })
    {
        Add(leader);
        _world.Rows<KeptTeam>().Add(_kept);
    }

    /// <summary>One of the server before this one. The others have as much time to return as whoever has lost the connection.</summary>
    internal Team(KeptTeam kept, Player first) : this(first.World, kept)
    {
        _members.AddRange(kept.Members.Select(id => id == first.Uid ? first : _world.PersonById(id)).OfType<Player>().Where(static member => member.Team is null));
        foreach (var member in _members)
            member.JoinTeam(this);
        foreach (var member in _members)
            TellAll(member);
        Keep();
    }

    Team(World world, KeptTeam kept)
    {
        (_world, _kept, Id) = (world, kept, world.NewTeamId());
        kept.Waits = false;
        _world.After(SecondsBetweenLooks, Look);
    }

    void Keep()
    {
        _kept.Members = [.. _members.Select(static member => member.Uid)];
        _kept.Changed();
    }

    public int Id { get; }
    public IReadOnlyList<Player> Members => _members;
    public Player Leader => _members[0];
    /// <summary>What it is for, a row of <see cref="TeamTypeData"/>; 0 for nothing special.</summary>
    public int Target => _kept.Target;
    /// <summary>As which it stands in lists: without a target it is open for whatever comes.</summary>
    internal int Aim => Target == 0 ? WhateverComes : Target;
    public int LowestLevel => _kept.LowestLevel;
    public int HighestLevel => _kept.HighestLevel;
    /// <summary>Whoever wants to join is let in without a question.</summary>
    public bool LetsIn => _kept.LetsIn;
    /// <summary>Whether all are ready for a challenge; the last one may be answered.</summary>
    internal ChallengeQuestion? Question { get; set; }
    /// <summary>It waits for members whom the server finds.</summary>
    public bool Seeks { get; private set; }
    public bool IsFull => _members.Count >= MostMembers;

    public bool Takes(Player player) => WhyNot(player) == 0;

    /// <summary>The notice that says why a player can't join, with the name of either; 0 if it can.</summary>
    public int WhyNot(Player player) =>
        player.Team is not null ? TeamNotice.HasTeam : IsFull ? TeamNotice.Full : player.Level < LowestLevel || player.Level > HighestLevel ? TeamNotice.WrongLevel : 0;

    public void Add(Player player)
    {
        player.JoinTeam(this);
        foreach (var member in _members)
        {
            member.TeamRecord.AddRow(player.DescribeForTeam(isLeader: false));
            member.Notify(TeamNotice.Joined, new WideStr(player.Name));
        }
        _members.Add(player);
        Keep();
        TellAll(player);
        if (_members.Count > 1)
            player.Did(new Trying("team"));
        if (_members.Count == 2)
            _members[0].Did(new Trying("team")); // nobody was with him until now
        if (!IsFull)
            return;
        if (Seeks)
            Seek(false);
        Leader.TellTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_FULL_FOR_INS);
    }

    /// <summary>Writes the record of one member anew.</summary>
    void TellAll(Player player)
    {
        player.TeamRecord.Clear();
        foreach (var member in _members)
            player.TeamRecord.AddRow(member.DescribeForTeam(member == Leader));
    }

    /// <summary>One goes. If it was the leader, the next leads; the last one to be alone ends the team.</summary>
    public void Remove(Player player)
    {
        var place = _members.IndexOf(player);
        if (place < 0)
            return;
        _members.RemoveAt(place);
        _away.Remove(player);
        if (_members.Count > 0)
            Keep();
        else
            _world.Rows<KeptTeam>().Remove(_kept);
        player.LeaveTeam();
        foreach (var member in _members)
        {
            member.TeamRecord.DeleteRow(place);
            member.Notify(TeamNotice.Left, new WideStr(player.Name));
        }
        if (place != 0 || _members.Count == 0)
            return;
        if (_members.TrueForAll(static member => member is ScriptedPlayer))
            End(); // they came along with the leader, and are free for others now
        else
            ShowState();
    }

    public void End()
    {
        foreach (var member in _members)
            member.LeaveTeam();
        _members.Clear();
        _world.Rows<KeptTeam>().Remove(_kept);
    }

    /// <summary>The members' order is that of the rows, so all get them anew.</summary>
    public void Lead(Player player)
    {
        if (!_members.Remove(player))
            return;
        _members.Insert(0, player);
        Keep();
        foreach (var member in _members)
            TellAll(member);
    }

    /// <summary>A member is back after it has lost the connection.</summary>
    public void Return(Player before, Player now)
    {
        _members[_members.IndexOf(before)] = now;
        _away.Remove(before);
        now.JoinTeam(this);
        foreach (var member in _members)
            TellAll(member);
    }

    // How they are

    void Look()
    {
        foreach (var member in _members.ToArray())
            if (member.Room is not null)
                _away.Remove(member);
            else if (!_away.TryAdd(member, _world.Time) && _world.Time - _away[member] > SecondsToReturn)
                Remove(member);
        ShowState();
        if (_members.Exists(static member => member.Room is not null))
            _world.After(SecondsBetweenLooks, Look);
        else
            Rest();
    }

    /// <summary>All have lost the line. The first to come back finds the team as it was, as after a pause of the server.</summary>
    void Rest()
    {
        foreach (var member in _members)
            member.LeaveTeam();
        _members.Clear();
        _kept.Waits = true;
    }

    void ShowState()
    {
        for (var row = 0; row < _members.Count; row++)
        {
            var state = _members[row].DescribeForTeam(isLeader: row == 0);
            foreach (var viewer in _members)
                viewer.TeamRecord.Update(row, state);
        }
    }

    // What its leader wants

    public void SetTarget(int target)
    {
        if (target == Target)
            return;
        _kept.Target = target;
        _kept.Changed();
        foreach (var member in _members)
            member.TellTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_SET_TEAM_OBJECT_ID, target);
        TellInfo();
    }

    public void SetLevels(int lowest, int highest)
    {
        (_kept.LowestLevel, _kept.HighestLevel) = (Math.Clamp(lowest, 1, LastLevel), Math.Clamp(highest, 1, LastLevel));
        _kept.Changed();
        TellInfo();
    }

    public void SetDoor(bool letsIn)
    {
        _kept.LetsIn = letsIn;
        _kept.Changed();
        TellInfo();
    }

    public void Seek(bool seeks)
    {
        Seeks = seeks && !IsFull;
        foreach (var member in _members)
            member.ShowSearch(Seeks);
        TellInfo();
    }

    void TellInfo()
    {
        foreach (var member in _members)
            TellInfo(member);
    }

    public void TellInfo(Player player) =>
        player.TellTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_GET_TEAM_INFO, LetsIn ? 1 : 0, 0, Target, Seeks ? 1 : 0, LowestLevel, HighestLevel);
}

/// <summary>Rows of <see cref="Client.SystemInfoData"/>. All take a player's name.</summary>
static class TeamNotice
{
    public const int HasTeam = 100501, Asked = 100502, Refused = 100503, Full = 100505, NoTeam = 100506, WrongLevel = 100507, SentAway = 100508, Away = 100509, OwnWay = 100510, TooLate = 100511, Ended = 100512, LeaderSeeks = 100513, LeaderBegins = 1051, ChallengesDone = 100514, HasChallenge = 100515, Alone = 100516, Joined = 100517, Left = 100518;
}
