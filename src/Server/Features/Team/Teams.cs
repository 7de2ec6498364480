/*
 * Handles what a player asks of teams and keeps its side of the one it is in. OnTeamRequest serves
 * everyone and hands the rest to OnLeaderRequest if the sender leads. Questions between players
 * wait in _asked until Answer settles them, while FindTeam and FindMember search on timers. New
 * members come in through Team.Add, which calls JoinTeam back here, as Team's ways of letting go
 * call LeaveTeam, so that both sides agree. Calls for help end in GoTo, which also brings a player
 * to its leader.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // its team, and who asks whom into one
{
    const string TeamRecordName = DataViewRecordNameDefine.TeamRecordName;
    const float BesideLeader = 2.5f, CompanyReach = 50;

    /// <summary>Who has asked this player, by their ids, and for what: only they are answered. Clients know them by the names that they had then.</summary>
    readonly Dictionary<(TeamRequestType Type, string Asker), string> _asked = [];
    /// <summary>The teams that were asked in the present search, each once; none while the player doesn't search.</summary>
    HashSet<Team>? _search;
    bool _followsLeader;

    /// <summary>
    /// Set by JoinTeam and LeaveTeam, which Team calls; where a new team is assigned here, its
    /// constructor has already done the same through JoinTeam.
    /// </summary>
    public Team? Team { get; private set; }
    public GameTable TeamRecord => Record(TeamRecordName);

    [Schema]
    static void DeclareTeams(ServerSchema schema)
    {
        // The 24 columns match the values of DescribeForTeam one by one, in order and type; change
        // both together.
        schema.AddRecord(TeamRecordName,
            OUTER_TYPE_STRING, OUTER_TYPE_STRING, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD,
            OUTER_TYPE_DWORD, OUTER_TYPE_STRING, OUTER_TYPE_QWORD, OUTER_TYPE_STRING, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD,
            OUTER_TYPE_DWORD, OUTER_TYPE_FLOAT, OUTER_TYPE_FLOAT, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_STRING);
    }

    /// <summary>A role may come back to a team that it has left without a word.</summary>
    [Entering]
    void PrepareTeam()
    {
        // With a team this is only a change of scene. Without one, what is left of an earlier team
        // is wiped first, and only then is a team to return to looked for.
        if (Team is not null)
            return;
        TeamRecord.Clear();
        Object.Set("TeamID", 0);
        ShowSearch(_search is not null); // it goes on in the next scene
        EndChallenge();
        // A running team comes first, if it still holds this player's earlier object. If all its
        // members lost the line, Team.Rest has emptied it and left a kept row that waits, which is
        // opened again with this player as the first one back. After more than SecondsToReturn the
        // row is deleted instead, for the other members too.
        if (World.Players.Select(static player => player.Team).FirstOrDefault(team => FindBefore(team) is not null) is { } team)
            team.Return(FindBefore(team)!, this);
        else if (HasClient && World.Rows<KeptTeam>().FirstOrDefault(team => team.Waits && team.Members.Contains(Uid)) is { } kept)
            if (!World.IsOver(Object.Long(LastPlayed) / 1000, Team.SecondsToReturn))
                Team = new(kept, this);
            else
                World.Rows<KeptTeam>().Remove(kept); // that was long ago
    }

    /// <summary>
    /// A member without a scene has lost the line; the same Profile shows that it was this player,
    /// though the object is a new one.
    /// </summary>
    Player? FindBefore(Team? team) => team?.Members.FirstOrDefault(member => member.Room is null && member.Profile == Profile);

    internal object?[] DescribeForTeam(bool isLeader)
    {
        var o = Object;
        // Without a scene, the last SceneID stands in for the room, and the 17th value is 0 to
        // show that the member is away.
        return
        [
            Uid, Name, Level, o.Int("Job"), o.Int("Sex"), o.Int("BattleAbility"), 0L, isLeader ? 1 : 0, Room?.Kind.ID ?? o.Int("SceneID"), "", HP, o.Text("GuildName"), MaxHP,
            _followsLeader ? 1 : 0, 0, 0, Room is null ? 0 : 1, Place.X, Place.Y, 0, o.Int("FightState"), o.Int("VipLevel"), o.Int("CurBranchNo"), o.Text("HeadPhoto"),
        ];
    }

    /// <summary>
    /// Clearing _search ends a running FindTeam at its next look. Invitations are void now, and
    /// their askers are told, except those in the team being joined. Requests to join stay, since
    /// Answer can still pass them to the leader. The keys are copied because the loop removes from
    /// _asked.
    /// </summary>
    internal void JoinTeam(Team team)
    {
        (Team, _search) = (team, null);
        foreach (var (type, asker) in _asked.Keys.Where(static asked => asked.Type == TeamRequestType.InviteTeam).ToArray())
        {
            _asked.Remove((type, asker));
            if (World.PersonById(asker) is { } other && !team.Members.Contains(other))
                other.Hear(TeamNotice.HasTeam, Name);
        }
        ShowSearch(team.Seeks);
        Object.Set("TeamID", team.Id);
    }

    /// <summary>The server looks for a team, or for more members of this one.</summary>
    internal void ShowSearch(bool goesOn) => Object.Set("AutoMatch", goesOn ? 1 : 0);

    /// <summary>
    /// Clears only the player's side. To take someone out, call Team.Remove, which also drops the
    /// member from the list and from the others' records.
    /// </summary>
    internal void LeaveTeam()
    {
        (Team, _followsLeader) = (null, false);
        EndChallenge();
        ShowSearch(false);
        Object.Set("TeamID", 0);
        TeamRecord.Clear();
    }

    internal void TellTeam(SubTeamMsg message, params Args arguments) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAM, [(int)message, .. arguments]);

    /// <summary>Those of the team who had a part in a victory of this one, itself among them: who is near, and who has fought, even if he lies on the ground now. Before a boss all do who are there.</summary>
    IEnumerable<Player> CompanyAgainst(Npc loser) =>
        Team?.Members.Where(member => member.Room == Room && ((!member.IsDead || loser.IsBoss) && member.DistanceTo(this) < CompanyReach || loser.HasFought(member))).ToArray() ?? [this];

    /// <summary>What fighting together is worth.</summary>
    float CompanyBonus => Team is { } team && World.Tables.Get<DropAllcoRateData>().GetTemplate(team.Members.Count(member => member.Room == Room), allowNull: true) is { } row ? row.AddExpRate : 0;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TEAM)]
    void OnTeamRequest(ValueList args)
    {
        // Position 1 holds a number in some messages and a name in others, so each is read only if
        // its type fits; otherwise it is 0 or empty.
        int Number(int index) => args.GetType(index) == VarType.VT_INT32 ? args.GetInt32(index, 0) : 0;
        var (what, number, second, name) = ((SubTeamMsg)args.GetInt32(0, 0), Number(1), Number(2), args.GetType(1) == VarType.VT_WIDESTR ? args.GetWideStr(1, "") : "");
        // A case whose condition fails falls to the default. So a search request from a player
        // with a team goes to OnLeaderRequest if it leads, and otherwise is answered with the
        // leader's name.
        switch (what)
        {
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_CREATE when Team is null:
                if (!MayAimAt(number))
                    break;
                Team = new Team(this, World.Tables.Get<TeamTypeData>().HasTemplate(number) ? number : 0);
                TellTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_CREATE, Team.Target);
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_LEAVE:
                Team?.Remove(this);
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_GET_TEAM_INFO:
                Team?.TellInfo(this);
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_GET_TEAM_LIST:
                ListTeams(number);
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_REQUEST_RECOMMAND_LIST:
                var free = World.Players.Where(player => player != this && player.Team is null).ToArray();
                TellTeam(what, [free.Length, .. free.SelectMany(static player => player.Introduce(player.Object.Int("BattleAbility"), player.Object.Text("HeadPhoto")))]);
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_TRANSFER_CAPTAIN_SITE when !IsDead && Team?.Leader is { } leader && leader != this:
                GoTo(leader);
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_SET_TEAM_FOLLOW:
                _followsLeader = number == 1 && Team is not null;
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_AUTO_MATCH when Team is null:
                if (number == 1 && !MayAimAt(second))
                    break;
                // A new request replaces the running search, and any number but 1 just ends it.
                // One refused for its level has left above, and the old search goes on.
                _search = null;
                ShowSearch(number == 1);
                if (number == 1)
                    FindTeam(second);
                break;
            default:
                if (Team?.Leader == this)
                    OnLeaderRequest(Team, what, number, name, second);
                else if (Team is not null && what == SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_AUTO_MATCH)
                    Notify(TeamNotice.LeaderSeeks, new WideStr(Team.Leader.Name));
                break;
        }
    }

    /// <summary>Whether the player has the level for what a team would be for; otherwise the player is told.</summary>
    bool MayAimAt(int target)
    {
        // A target without a row, such as none at all, has no limit. With a LimitLevel of 30,
        // level 29 is refused and 30 is not.
        if (World.Tables.Get<TeamTypeData>().GetTemplate(target, allowNull: true) is not { } row || Level >= row.LimitLevel)
            return true;
        Notify(LevelTooLow, row.LimitLevel);
        return false;
    }

    static void OnLeaderRequest(Team team, SubTeamMsg what, int number, string name, int second)
    {
        var member = team.Members.FirstOrDefault(member => member.Name == name);
        switch (what)
        {
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_DESTROY when name.Length == 0:
                // Taken before End, which empties the list: afterwards there is neither a leader
                // nor anyone to tell.
                var (leader, others) = (team.Leader, team.Members.Skip(1).ToArray());
                team.End();
                foreach (var other in others)
                    other.Notify(TeamNotice.Ended, new WideStr(leader.Name));
                break;
            // The same message with a name sends away one member. The leader is left out, so
            // team.Leader is still the same one after Remove.
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_KICKOUT or SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_DESTROY when member is not null && member != team.Leader:
                team.Remove(member);
                member.Notify(TeamNotice.SentAway, new WideStr(team.Leader.Name));
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_CHANGE_CAPTAIN when member is not null:
                team.Lead(member);
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_SET_AUTO_JOIN:
                team.SetDoor(number == 1);
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_SET_TEAM_OBJECT_ID when number == 0 || team.Leader.World.Tables.Get<TeamTypeData>().HasTemplate(number):
                team.SetTarget(number);
                break;
            // The lower level has to be below the higher one: 30 to 31 is taken, 30 to 30 is
            // ignored.
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_SET_TEAM_LIMIT_LEVEL when number < second:
                team.SetLevels(number, second);
                break;
            case SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_AUTO_MATCH:
                if (number == 1 && !team.Leader.MayAimAt(second))
                    break;
                if (number == 1 && team.Leader.World.Tables.Get<TeamTypeData>().HasTemplate(second))
                    team.SetTarget(second); // whoever comes knows what for
                // FindMember keeps calling itself while the team seeks, so it is started only when
                // the search goes from off to on. Seeks is read back because Seek refuses a full
                // team.
                var hasSought = team.Seeks;
                team.Seek(number == 1);
                if (team.Seeks && !hasSought)
                    FindMember(team);
                break;
        }
    }

    // Searching

    void ListTeams(int target)
    {
        // Every member yields its team, hence Distinct. Target 0 lists all; a team without a
        // target is found under its Aim, not under 0.
        var teams = World.Players.Select(static player => player.Team).OfType<Team>().Distinct().Where(team => target == 0 || team.Aim == target).ToArray();
        TellTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_GET_TEAM_LIST,
        [
            teams.Length,
            .. teams.SelectMany(Describe),
        ]);
    }

    Args Describe(Team team) =>
    [
        team.Aim, team.Members.Count, .. team.Members.SelectMany(member => member.Introduce(member == team.Leader ? 1 : 0, member.Object.Int("BattleAbility"))),
        team.LowestLevel, team.HighestLevel, team.Takes(this) ? 0 : 1,
    ];

    /// <summary>Who it is, and what else a list has of it.</summary>
    Args Introduce(params Args more) => [new WideStr(Name), Level, Object.Int("Job"), Object.Int("Sex"), .. more];

    /// <summary>Looks again and again until the player has a team or has had enough. Where there is none to join, one begins with the player, and others are found for it.</summary>
    void FindTeam(int target)
    {
        const double secondsBetweenLooks = 2, secondsAlone = 5, secondsToAnswer = 20;
        // The set is also the mark of this search: Look compares it by reference and stops once
        // _search holds another set or none, so an older timer can't go on beside a new one.
        HashSet<Team> asked = _search = [];
        var patience = World.Time + secondsAlone;
        World.After(secondsBetweenLooks, Look);

        void Look()
        {
            if (_search != asked)
                return;
            if (Team is not null || Room is null)
            {
                _search = null; // whoever comes back later isn't told that it goes on
                return;
            }
            // A team is asked once in a search; after that it is passed over, even if it opens its
            // door later.
            var found = World.Players.Select(static player => player.Team).FirstOrDefault(team =>
                team is { Leader.Room: not null } && team.Takes(this) && (target == 0 || team.Aim == target) && !asked.Contains(team));
            if (found is { LetsIn: true } or { Seeks: true })
            {
                Join(found, this);
                return;
            }
            if (found is not null)
            {
                asked.Add(found);
                found.Leader.Ask(TeamRequestType.JoinTeam, this);
                // Asking gives the leader 20 seconds before the player begins a team of its own.
                // With nobody to ask, that happens at the third look, some 6 seconds in, as 4 is
                // still within the 5 of secondsAlone.
                patience = World.Time + secondsToAnswer;
            }
            else if (World.Time > patience)
            {
                Team = new Team(this, target);
                TellTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_JOIN_TEAM_RESULT);
                Team.Seek(true);
                FindMember(Team);
                return;
            }
            World.After(secondsBetweenLooks, Look);
        }
    }

    /// <summary>
    /// Looks every 3 seconds until the team is full, stops seeking or is empty; the count is
    /// checked before Leader, which reads the first member. Only players without a client in the
    /// leader's scene are invited, one at a time.
    /// </summary>
    static void FindMember(Team team) => team.Leader.World.After(3, () =>
    {
        if (!team.Seeks || team.Members.Count == 0)
            return;
        if (team.Leader.Room?.Players.FirstOrDefault(player => !player.HasClient && team.Takes(player)) is { } found)
            found.Ask(TeamRequestType.InviteTeam, team.Leader);
        FindMember(team);
    });

    // Asking each other

    [Request(CustomHeader.CLIENT_CUSTOMMSG_REQUEST)]
    void OnAsk(ValueList args)
    {
        var type = (TeamRequestType)args.GetInt32(0, 0);
        var name = args.GetString(1, "");
        // An invitation to somebody who has a team, from somebody who has none, is turned into a
        // request to join that team. Such requests go to the team's leader, whoever was named,
        // unless the door is open.
        if (World.Players.FirstOrDefault(player => player.Name == name) is not { } other)
            Notify(TeamNotice.Away, new WideStr(name));
        else if (other == this)
            return;
        else if (type == TeamRequestType.InviteTeam && (Team is not null || other.Team is null)) // else that one may take it along
            AskOrSay(other.Team is not null ? TeamNotice.HasTeam : Team is { IsFull: true } ? TeamNotice.Full : 0, type, other);
        else if (other.Team is { LetsIn: true } open && open.Takes(this))
            Join(open, this);
        else
            AskOrSay(other.Team is { } team ? team.WhyNot(this) : TeamNotice.NoTeam, TeamRequestType.JoinTeam, other.Team?.Leader ?? other);
    }

    /// <param name="whyNot">0 if there is something to ask.</param>
    void AskOrSay(int whyNot, TeamRequestType type, Player other)
    {
        if (whyNot == 0)
            other.Ask(type, this);
        // Picks whose name the notice carries. A wrong level is the asker's. HasTeam is about the
        // asker who wants to join but about the one who is invited; with Full it is the other way
        // round.
        var isAboutAsker = whyNot == TeamNotice.WrongLevel || whyNot == (type == TeamRequestType.JoinTeam ? TeamNotice.HasTeam : TeamNotice.Full);
        Notify(whyNot == 0 ? TeamNotice.Asked : whyNot, new WideStr(isAboutAsker ? Name : other.Name));
    }

    /// <summary>The player is asked something.</summary>
    void Ask(TeamRequestType type, Player asker)
    {
        // Hears comes first, so an asker it turns down leaves no entry behind.
        if (!Hears(asker) || !_asked.TryAdd((type, asker.Uid), asker.Name))
            return; // that one waits already
        var o = asker.Object;
        TellTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_REQ_ADD_TEAM, (int)type, new WideStr(asker.Name), asker.Level, o.Int("BattleAbility"), o.Int("Sex"), o.Int("Job"));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_REQUEST_ANSWER)]
    void OnAnswer(ValueList args) => Answer((TeamRequestType)args.GetInt32(0, 0), args.GetString(1, ""), args.GetInt32(2, 0) == 1);

    private protected void Answer(TeamRequestType type, string name, bool agrees)
    {
        // Clients answer with a name, the key has the id. If nothing fits, the default key has a
        // null Asker, which finds no player, and the answer ends in the branch below.
        var question = _asked.FirstOrDefault(asked => asked.Key.Type == type && asked.Value == name).Key;
        if (World.Players.FirstOrDefault(player => player.Uid == question.Asker) is not { } asker) // who has lost the line may be back
        {
            // JoinTeam drops invitations, so a late yes to one lands here with a team already
            // there, and HasTeam with the player's own name explains it. Otherwise the one who
            // asked is gone.
            if (agrees)
                Notify(Team is null || type == TeamRequestType.JoinTeam ? TeamNotice.TooLate : TeamNotice.HasTeam, new WideStr(Team is null || type == TeamRequestType.JoinTeam ? name : Name));
            return;
        }
        _asked.Remove(question);
        var (leader, guest) = type == TeamRequestType.JoinTeam ? (this, asker) : (asker, this);
        // A request to join needs a team here and is passed on if another leads now. An inviter
        // without a team gets one only at this yes. Requests have to pass WhyNot, but invitations
        // only need a free place: a team for levels 30 to 50 refuses a request from level 20, yet
        // can invite that player.
        if (!agrees)
            asker.Notify(TeamNotice.Refused, new WideStr(Name));
        else if (type == TeamRequestType.JoinTeam && Team is null)
            NotifyBoth(TeamNotice.NoTeam, this);
        else if (type == TeamRequestType.JoinTeam && Team!.Leader != this)
            Team.Leader.Ask(type, asker); // who leads now decides
        else if (type == TeamRequestType.InviteTeam && Team is not null)
            NotifyBoth(TeamNotice.HasTeam, this);
        else if ((leader.Team ??= new Team(leader, 0)) is var team && (type == TeamRequestType.JoinTeam ? team.WhyNot(guest) : team.IsFull ? TeamNotice.Full : 0) is not 0 and var whyNot)
            NotifyBoth(whyNot, whyNot == TeamNotice.Full ? leader : guest);
        else
            Join(team, guest);

        void NotifyBoth(int notice, Player about)
        {
            Notify(notice, new WideStr(about.Name));
            asker.Notify(notice, new WideStr(about.Name));
        }
    }

    /// <summary>
    /// Team.Add checks nothing, so callers make sure first that there is a place and that the
    /// player has no team.
    /// </summary>
    static void Join(Team team, Player player)
    {
        team.Add(player);
        player.TellTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_JOIN_TEAM_RESULT);
    }

    // Calling for help

    const int HelpRest = 220, HelpRestMilliseconds = 30_000, CalledByPlayer = 1;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_REQUEST_CALLHELP)]
    void OnCallForHelp(ValueList args)
    {
        const int fromLevel = 30; // younger ones hear no call for help, but that their leader wants them there
        if (Team is null || !IsRested(HelpRest))
            return;
        if (Team.Members.Count == 1)
        {
            Notify(TeamNotice.Alone);
            return;
        }
        // Starts only after the check for being alone, so a call that nobody could hear costs no
        // waiting time.
        CoolDown(HelpRest, HelpRestMilliseconds);
        // The level matters only if the leader calls: then a client of level 29 gets the summons
        // and one of level 30 the call. From any other member both get the call.
        foreach (var member in Team.Members.Where(member => member != this))
            if (Team.Leader == this && member.HasClient && member.Level < fromLevel)
                member.TellTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_CONVENE);
            else
                member.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_CALLHELP, new WideStr(Name), Level, Object.Int("Job"), Object.Int("Sex"), Room!.Kind.ID, CalledByPlayer, Object.Long("RoleId"));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_RESPONSE_CALLHELP)]
    void OnHelp(ValueList args) => Help(args.GetInt64(0, 0));

    /// <summary>Goes to the side of one of the team.</summary>
    private protected void Help(long roleId)
    {
        // The id is the RoleId sent at the end of the call; if its owner has left the team since,
        // nothing happens.
        if (!IsDead && Team?.Members.FirstOrDefault(member => member != this && member.Object.Long("RoleId") == roleId) is { } caller)
            GoTo(caller);
    }

    void GoTo(Player other)
    {
        // In the same scene the player is only moved. For a scene with a Run, its own MayEnter
        // decides; the level check is for scenes without one.
        if (other.Room is not { } room)
            Notify(TeamNotice.Away, new WideStr(other.Name));
        else if (room == Room)
            Put(room.Beside(other, BesideLeader));
        else if (room.Run?.MayEnter(this) == false)
            Notify(TeamNotice.OwnWay, new WideStr(other.Name));
        else if (room.Run is null && !MayEnter(room.Kind.ID))
            Notify(LevelTooLow, room.Kind.LowLevel);
        else
            Enter(room, room.Beside(other, BesideLeader));
    }
}
