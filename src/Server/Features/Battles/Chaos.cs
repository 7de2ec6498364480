/*
 * Gathers players for a chaos battle and starts it. A request goes through Apply, which makes a
 * Group: a team's group is kept until each member has agreed through Answer, while a lone player's
 * goes straight to Wait. Wait marks the group and schedules Begin, which drops groups that no
 * longer fit, packs the rest into teams and creates a ChaosBattle. The list of groups and the flag
 * for a scheduled Begin are shared by all these steps. Timers are not taken back, so the methods
 * they call check the state again.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CustomHeader;
using static Vela.Client.MessageDefine.C2S_Sub_Match_Msg;
using static Vela.Client.MessageDefine.MemberAgreeStatus;
using static Vela.Client.MessageDefine.S2C_Sub_Match_Msg;

namespace Vela.Server;

public sealed partial class World
{
    /// <summary>
    /// Made on first use and then kept by the world, so that requests of all its players meet the
    /// same list of groups.
    /// </summary>
    internal Chaos Chaos => field ??= new(this);
}

/// <summary>
/// The way into the chaos battle. A leader asks for his team, and each member has to agree; others go alone, and share a team. All who wait for a moment meet in the same
/// battle.
/// </summary>
sealed class Chaos(World world)
{
    /// <summary>
    /// The first is how long the members of a team have before GiveUp ends their group; the second
    /// is the time from the first waiting group to Begin, and between later rounds.
    /// </summary>
    const double SecondsToAnswer = CRoleObject.SecondsToComeAlong + 3, SecondsToFindOthers = 5;
    const int NoneLeft = 627109;
    /// <summary>
    /// One row for each scene, with the scene in column 0. The columns Joined and Bought are read
    /// here; column 2 is only ever written as 0.
    /// </summary>
    const string Entries = DataViewRecordNameDefine.CrossBattleRecord;

    /// <summary>
    /// The first player counts as having agreed, so the array must not be empty and its order
    /// matters. A group is either still asking or, once IsWaiting is set, ready for Begin.
    /// </summary>
    sealed class Group(Player[] players, bool isTeam)
    {
        public readonly Player[] Players = players;
        public readonly bool IsTeam = isTeam;
        public readonly HashSet<Player> Agreed = [players[0]]; // by asking
        /// <summary>All have agreed.</summary>
        public bool IsWaiting;
    }

    /// <summary>
    /// Holds groups that are still asking as well as those that wait. Leaving this list is what
    /// ends a group, and late timers find out by looking here.
    /// </summary>
    readonly List<Group> _groups = [];
    /// <summary>
    /// True while a call of Begin is scheduled, so that there is one timer for all groups and not
    /// one for each.
    /// </summary>
    bool _isAboutToBegin;

    [Schema]
    static void Declare(ServerSchema schema)
    {
        schema.AddRecord(Entries, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        // The order of these eleven columns must match the cells that ChaosBattle.TellTeam writes.
        schema.AddRecord(DataViewRecordNameDefine.ChaosTeammateRecordData, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DOUBLE, OUTER_TYPE_QWORD, OUTER_TYPE_QWORD, OUTER_TYPE_FLOAT,
            OUTER_TYPE_FLOAT, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_STRING);
        // The boss's id as text, and how often the player's side has felled it; ChaosBattle.Reward
        // pays by this count.
        schema.AddRecord(DataViewRecordNameDefine.ChaosBossKillRecordData, OUTER_TYPE_STRING, OUTER_TYPE_DWORD);
    }

    /// <summary>
    /// The kind of message goes first, so its arguments begin at index 1, as they do in the
    /// requests that come in.
    /// </summary>
    internal static void Tell(Player player, S2C_Sub_Match_Msg what, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_CHAOS_BATTLE_APPLY, [(int)what, .. arguments]);

    static void Tell(Group group, S2C_Sub_Match_Msg what, params Args arguments)
    {
        foreach (var player in group.Players)
            Tell(player, what, arguments);
    }

    // How often

    const int Joined = 1, Bought = 3;

    /// <summary>
    /// Clears bought entries along with used ones. Without a row there is nothing to do, because
    /// EntryOf reads a missing row as 0.
    /// </summary>
    [NewDay]
    static void Renew(Player player)
    {
        if (player.Record(Entries) is var entries && entries.FindRow(ChaosBattle.Scene) is >= 0 and var row)
            entries.Update(row, [ChaosBattle.Scene, 0, 0, 0]);
    }

    static int EntryOf(Player player, int column) =>
        player.Record(Entries) is var entries && entries.FindRow(ChaosBattle.Scene) is >= 0 and var row ? entries.GetRow(row)!.GetInt32(column, 0) : 0;

    /// <summary>
    /// Bought entries add to the daily limit. With a limit of 2 and 1 bought, a player may go at 0,
    /// 1 or 2 joined and is refused at 3.
    /// </summary>
    static bool HasEntry(Player player) => EntryOf(player, Joined) < EntryOf(player, Bought) + Limit(player.World);

    static int Limit(World world) => world.Tables.Get<DailyActivityData>().GetTemplate(DailyActivities.Chaos)!.EventLimit;

    /// <summary>
    /// Called when the fight begins, not when somebody applies, so a wait that comes to nothing
    /// costs no entry. The first entry makes the row with Joined at 1; later ones raise only that
    /// column.
    /// </summary>
    internal static void CountEntry(Player player)
    {
        var entries = player.Record(Entries);
        if (entries.FindRow(ChaosBattle.Scene) is >= 0 and var row)
            entries.SetInt(row, Joined, EntryOf(player, Joined) + 1);
        else
            entries.AddRow(ChaosBattle.Scene, 1, 0, 0);
    }

    // Who may go

    /// <summary>What keeps somebody from going; YES for nothing.</summary>
    MemberAgreeStatus StateOf(Player player) => player switch
    {
        { HasClient: false } and not ScriptedPlayer => MEMBER_AGREE_STATUS_OFFLINE,
        { Outing: Battle } => MEMBER_AGREE_STATUS_IN_ROOM,
        { CanGo: false } => MEMBER_AGREE_STATUS_OTHER_ACTION,
        { HasClient: false } => MEMBER_AGREE_STATUS_YES,
        _ when !player.IsOpen(CRoleObject.AFMFunction.AFM_CHAOS_BATTLE) => MEMBER_AGREE_STATUS_UNACTIVITY,
        _ when GroupOf(player) is not null || world.FlagQueue.Has(player) || world.CrossFlagQueue.Has(player) => MEMBER_AGREE_STATUS_ISDOING,
        _ when !HasEntry(player) => MEMBER_AGREE_STATUS_NO_PARTICIPATE_NUM,
        _ => MEMBER_AGREE_STATUS_YES,
    };

    /// <summary>
    /// Finds a group in either state; callers that care test IsWaiting themselves.
    /// </summary>
    Group? GroupOf(Player player) => _groups.Find(group => group.Players.Contains(player));

    /// <summary>Tells the leader who can't go, if there is anybody.</summary>
    bool IsReady(Player leader)
    {
        // Stops at the first member who can't go, so the leader hears of one at a time. The team
        // must exist, which is why callers ask Leads first.
        foreach (var member in leader.Team!.Members)
            if (StateOf(member) is not MEMBER_AGREE_STATUS_YES and var state)
            {
                Tell(leader, S2C_SUB_MSG_APPLY_TEAMMATE_STATUS, (int)TeammateStatusResult.TEAMMATE_STATUS_RESULT_NO, new WideStr(member.Name), (int)state);
                return false;
            }
        return true;
    }

    /// <summary>
    /// Tells the player himself why not, so callers simply return on false.
    /// </summary>
    static bool Leads(Player player)
    {
        if (player.Team?.Leader == player)
            return true;
        player.Notify(player.Team is null ? TeamNotice.NoTeam : TeamNotice.LeaderBegins);
        return false;
    }

    /// <summary>
    /// The type comes from the client as a bare number: whatever isn't the team type is treated as
    /// going alone.
    /// </summary>
    void Apply(Player player, DesperateApplyType type)
    {
        if (type == DesperateApplyType.CHAOS_APPLY_TYPE_TEAM)
        {
            if (!Leads(player) || !IsReady(player))
                return;
            // The members are copied, so later changes in the team don't alter who has to agree or
            // who goes.
            var group = new Group([.. player.Team!.Members], isTeam: true);
            _groups.Add(group);
            // With one member nobody is left to agree, and Answer, which would otherwise start the
            // wait, would never get there.
            if (group.Players.Length == 1)
                Wait(group);
            else
            {
                Tell(group, S2C_SUB_MSG_APPLY_REQUEST_MEMBER_READY);
                // This timer runs out even if the group has been settled by then; GiveUp sorts
                // that out.
                world.After(SecondsToAnswer, () => GiveUp(group));
            }
        }
        else if (player.Team is not null)
            player.Notify(BattleNotice.InTeam);
        else if (StateOf(player) is not MEMBER_AGREE_STATUS_YES and var state)
            player.Notify(state switch
            {
                MEMBER_AGREE_STATUS_UNACTIVITY => BattleNotice.NotOpen, MEMBER_AGREE_STATUS_ISDOING => BattleNotice.Waits, MEMBER_AGREE_STATUS_NO_PARTICIPATE_NUM => NoneLeft, _ => BattleNotice.NotFromHere,
            });
        else
        {
            // Marked as no team, so Begin drops him if he has joined one in the meantime.
            var alone = new Group([player], isTeam: false);
            _groups.Add(alone);
            Wait(alone);
        }
    }

    /// <summary>Somebody hasn't answered in time.</summary>
    void GiveUp(Group group)
    {
        // Does nothing if the group waits already or has been refused. Otherwise somebody is
        // missing from Agreed, since the last agreement would have set IsWaiting, so the search
        // finds a player. Of several who are silent, the first is named.
        if (!group.IsWaiting && _groups.Contains(group))
            Refuse(group, Array.Find(group.Players, player => !group.Agreed.Contains(player))!);
    }

    /// <summary>One keeps all from going, and they hear who it was.</summary>
    void Refuse(Group group, Player by)
    {
        // The whole group goes, including those who had agreed; the leader has to apply again.
        _groups.Remove(group);
        Tell(group, S2C_SUB_MSG_APPLY_RESPONSE_MEMBER_STATUS, new WideStr(by.Name), (int)MEMBER_AGREE_STATUS_NO);
    }

    void Answer(Player player, bool agrees)
    {
        // Answers count only while the group is still asking. Once it waits, Cancel is the way
        // out.
        if (GroupOf(player) is not { IsWaiting: false } group)
            return;
        // A no ends the group even if the same player had said yes before.
        if (!agrees)
        {
            Refuse(group, player);
            return;
        }
        // A repeated yes, or one from the player who counted from the start, is not announced
        // again.
        if (!group.Agreed.Add(player))
            return;
        Tell(group, S2C_SUB_MSG_APPLY_RESPONSE_MEMBER_STATUS, new WideStr(player.Name), (int)MEMBER_AGREE_STATUS_YES);
        if (group.Agreed.Count == group.Players.Length)
            Wait(group);
    }

    // Until it begins

    void Wait(Group group)
    {
        // From here on Begin may take the group, and GiveUp leaves it alone.
        group.IsWaiting = true;
        Tell(group, S2C_SUB_MSG_APPLY_SUCCESS);
        // A group that comes later shares the running timer. If the first began to wait at 0 and
        // another at 3 seconds, Begin comes at 5 and the second has waited only 2.
        if (_isAboutToBegin)
            return;
        _isAboutToBegin = true;
        world.After(SecondsToFindOthers, Begin);
    }

    /// <summary>Whoever comes to another scene, or back with a new line, would go on waiting for a battle that doesn't know him any more.</summary>
    [Ready]
    static void TellWait(Player player) => Tell(player, player.World.Chaos.GroupOf(player) is { IsWaiting: true } ? S2C_SUB_MSG_APPLY_SUCCESS : S2C_SUB_MSG_APPLY_CANCE);

    /// <summary>
    /// One member is enough to end the wait for the whole group, and all of them are told. Begin
    /// also uses this to take groups out once their battle is certain.
    /// </summary>
    void Cancel(Player player)
    {
        if (GroupOf(player) is not { IsWaiting: true } group)
            return;
        _groups.Remove(group);
        Tell(group, S2C_SUB_MSG_APPLY_CANCE);
    }

    void Begin()
    {
        _isAboutToBegin = false;
        // FindAll gives a list of its own, so Cancel can change _groups meanwhile. A group goes if
        // one of its players can no longer wait, or if its first player has joined or left a team
        // since applying.
        foreach (var gone in _groups.FindAll(static group => group.IsWaiting && (!Array.TrueForAll(group.Players, static player => player.CanWait) || group.IsTeam != (group.Players[0].Team is not null))))
        {
            // One call removes the whole group, whichever member is named.
            Cancel(gone.Players[0]);
            foreach (var player in gone.Players)
                player.Notify(BattleNotice.WithoutYou);
        }
        // Groups whose players can wait but not go just now stay in the list for the next round.
        var waiting = _groups.FindAll(static group => group.IsWaiting && Array.TrueForAll(group.Players, static player => player.CanGo));
        // Teams come first, then lone players in the order they applied, cut into threes; five
        // teams at most. With 4 teams and 7 lone players, the first 3 of these make the fifth team
        // and 4 go on waiting. The last cut may be short, and ChaosBattle fills it up.
        var teams = waiting.Where(static group => group.IsTeam).Select(static group => group.Players)
            .Concat(waiting.Where(static group => !group.IsTeam).SelectMany(static group => group.Players).Chunk(ChaosBattle.Members)).Take(ChaosBattle.Teams).ToArray();
        foreach (var player in teams.SelectMany(static team => team))
            Cancel(player); // the wait is over
        // Left are those who couldn't go yet and those beyond the fifth team. Nothing else would
        // call Begin for them, because Wait has already run.
        if (_groups.Exists(static group => group.IsWaiting))
        {
            _isAboutToBegin = true;
            world.After(SecondsToFindOthers, Begin);
        }
        // Comes last, when the players are out of the list and the next round is scheduled, so
        // trouble while the battle is set up doesn't hold up the others.
        if (teams.Length > 0)
            _ = new ChaosBattle(world, teams);
    }

    // What players ask

    [Request(CLIENT_CUSTOMMSG_CHAOS_BATTLE, C2S_SUB_MSG_REQUEST_APPLY)]
    static void OnApply(Player player, ValueList args) => player.World.Chaos.Apply(player, (DesperateApplyType)args.GetInt32(1, 0));

    [Request(CLIENT_CUSTOMMSG_CHAOS_BATTLE, C2S_SUB_MSG_CANCE_APPLY)]
    static void OnCancel(Player player, ValueList args) => player.World.Chaos.Cancel(player);

    /// <summary>
    /// Any number other than the one for yes is taken as a refusal.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_CHAOS_BATTLE, C2S_SUB_MSG_AGREE_APPLY)]
    static void OnAnswer(Player player, ValueList args) => player.World.Chaos.Answer(player, args.GetInt32(1, 0) == (int)MEMBER_AGREE_STATUS_YES);

    /// <summary>
    /// Only asks, and puts nobody in a group. Leads and IsReady report what is wrong themselves, so
    /// just the good news is left to tell.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_CHAOS_BATTLE, C2S_SUB_MSG_CHECK_TEAMMATE_STATUS)]
    static void OnCheck(Player player, ValueList args)
    {
        if (Leads(player) && player.World.Chaos.IsReady(player))
            Tell(player, S2C_SUB_MSG_APPLY_TEAMMATE_STATUS, (int)TeammateStatusResult.TEAMMATE_STATUS_RESULT_YES);
    }

    /// <summary>
    /// The cast gives null for a player who is in no chaos battle, and the request is then ignored.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_CHAOS_BATTLE, C2S_SUB_MSG_REQUEST_LEAVE_ROOM)]
    static void OnLeave(Player player, ValueList args) => (player.Outing as ChaosBattle)?.Leave(player);

    [Request(CLIENT_CUSTOMMSG_CHAOS_BATTLE, C2S_SUB_MSG_REQUEST_HELP)]
    static void OnCall(Player player, ValueList args) => (player.Outing as ChaosBattle)?.Call(player, args.GetInt32(1, -1));

    [Request(CLIENT_CUSTOMMSG_CHAOS_BATTLE, C2S_SUB_MSG_REQUEST_RANK)]
    static void OnRanking(Player player, ValueList args) => (player.Outing as ChaosBattle)?.TellRanking(player);

    /// <summary>The next boss comes at once.</summary>
    [Command("chaosboss")]
    static void CallBossByLine(Player player) => (player.Outing as ChaosBattle ?? throw new ArgumentException("you are in no chaos battle")).CallBoss();
}
