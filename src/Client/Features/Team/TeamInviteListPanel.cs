/*
 * Offers players to invite under four tabs that share one list of pooled entries. Choosing a tab
 * stores its index in _tab and runs its source: friends and near players are read from the role's
 * records, while guild members and recommended players are asked of the server and arrive later
 * through ShowGuildLsit and ShowRecommandList. Such late answers, and changes to the near players'
 * record, are ignored unless their tab is still chosen. The sources end in Show, which returns the
 * old entries to the pool and opens a TeamPrefab per player. A change in the team only refreshes
 * the entries already shown.
 */
namespace Vela.Client;

/// <summary>Players who could come into the team: friends, members of the guild, players near, and those whom the server recommends.</summary>
public class TeamInviteListPanel : PanelLogic
{
    const string EntryPool = PoolManagerUtils.PoolKey.Prefab_TeamInfoPrefab;
    /// <summary>
    /// Positions in Tabs, in the shows array of OnInit and in tabActions, so the order must stay
    /// the same in all of them.
    /// </summary>
    const int FriendsTab = 0, GuildTab = 1, NearTab = 2, RecommendedTab = 3;
    /// <summary>
    /// Used as child names under Right/TabGrid and as the end of the text key in Show, such as
    /// "NobodyToInviteGuild"; a changed spelling must be matched in both.
    /// </summary>
    static readonly string[] Tabs = ["Friend", "Guild", "Near", "Recommand"];

    readonly List<SceneObject> MemberList = [];
    /// <summary>
    /// Online guild members gathered over several answers. AskForGuild empties it; Clear leaves it
    /// alone.
    /// </summary>
    readonly List<MemeberInfo> guildMemberList = [];
    SceneObject rawImage = null!;
    List<Action> tabActions = [];
    int _tab;

    public override void OnInit()
    {
        base.OnInit();
        rawImage = sceneObject.FindRecursively("NoPeople")!;
        BindButton(ChildAt<Button>("Root/closeBtn"), HideSelf);
        Action[] shows = [ShowFriends, AskForGuild, ShowNearby, static () => MessageHandler.OnLogicTeamGetRecommand()];
        tabActions = BindTab([.. Tabs.Select((name, i) => new ToggleTab
        {
            btnTab = ChildAt<Button>($"Right/TabGrid/{name}"), m_ActiveObj = ChildAt($"Right/TabGrid/{name}/Selected"), m_ToggleAction = () =>
            {
                // Set before the source runs, because Show picks its notice by _tab and
                // ShowGuildLsit compares it.
                _tab = i;
                shows[i]();
            },
        })]);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        MessageHandler.OnLogicFindNearby();
        Listeners.Add(Role?.guildMemberInfoCallBack, ShowGuildLsit);
        // Starts with the friends, whichever tab was left chosen when the panel was last open.
        ChangeTab(FriendsTab);
        Follow(ShowWhoIsNear, Role?.nearRecommendRecord);
        Follow(ShowWhoHasCome, Role?.teamMemberRecordData);
    }

    protected override void OnLeave() => Clear();

    /// <param name="index">0 friends, 1 the guild, 2 players near, 3 recommended ones.</param>
    public void ChangeTab(int index) => tabActions[index]();

    void Clear()
    {
        foreach (var entry in MemberList)
            PoolManagerUtils.PushPrefab(EntryPool, entry);
        // Forgets the entries just returned, so that the next Clear does not push the same objects
        // a second time.
        MemberList.Clear();
    }

    void Show(IReadOnlyCollection<MemeberInfo> players)
    {
        Clear();
        rawImage.SetActive(players.Count == 0);
        rawImage.Get<Text>()!.text = Local("NobodyToInvite" + Tabs[_tab]);
        foreach (var player in players)
        {
            // When the pool yields nothing the rest of the players are left out; entries made so
            // far are in MemberList and still go back with Clear.
            if (PoolManagerUtils.PopPrefab(EntryPool, sceneObject.FindRecursively("TeamPrefab")) is not { } made)
                return;
            made.transform.AttachTo(sceneObject.FindRecursively("InviteContainer")!.transform);
            made.SetActive(true);
            var entry = made.GetOrAdd<TeamPrefab>();
            // An entry from the pool may already carry its TeamPrefab: Init runs once, Open for
            // each new player.
            if (!entry.IsInited)
                entry.Init();
            entry.Open([player]);
            MemberList.Add(made);
        }
    }

    static MemeberInfo Describe(FriendRecordItem player) => new()
    {
        name = player.name, job = player.job, level = player.level, sex = player.sex, power = player.power, headIcon = player.headIcon, inTeam = player.teamID != 0,
    };

    void ShowFriends()
    {
        var friends = Role?.friendRecord.GetOnlineFriendList() ?? [];
        // False sorts before true, so friends without a team come first, and the sort keeps the
        // order within both groups: team ids 7, 0, 3, 0 give the second, fourth, first and third
        // friend.
        Show([.. friends.OrderBy(static friend => friend.teamID != 0).Select(Describe)]);
    }

    /// <summary>
    /// Without a role the list is empty, and Show then puts up the notice.
    /// </summary>
    void ShowNearby() => Show([.. Role?.nearRecommendRecord.GetAllData().Values.Select(Describe) ?? []]);

    void ShowWhoIsNear()
    {
        if (_tab == NearTab)
            ShowNearby();
    }

    void ShowWhoHasCome()
    {
        // Only the invite buttons are brought up to date; the list itself is not built again.
        foreach (var entry in MemberList)
            entry.Get<TeamPrefab>()!.ShowWhetherWithRole();
    }

    public void ShowRecommandList(List<MemeberInfo> players)
    {
        if (_tab != RecommendedTab)
            return; // the player looks at others by now
        Show(players);
    }

    // The guild comes in several answers, which add up

    void AskForGuild()
    {
        guildMemberList.Clear();
        // Takes away the former tab's entries and puts up the guild's notice, which stays for a
        // role without a guild.
        Show([]);
        if (Role?.IsJionGuild() != true)
            return;
        rawImage.SetActive(false); // until the answer comes
        MessageHandler.OnLogicQueryGuildMember();
    }

    public void ShowGuildLsit(Args? args)
    {
        const int perMember = 12, headLength = 3;
        if (_tab != GuildTab || args is not [ValueList list, int start])
            return; // another page has asked
        // The member count stands at start + 2 and the members follow, twelve values each. With
        // start 1 and two members, the count is read at 3 and the members begin at 4 and 16.
        var at = start + headLength;
        // A member is read only if its twelve values all lie within the list; in the example above
        // the second needs a list of at least 28.
        for (var left = list.GetInt32(start + 2, 0); left > 0 && at + perMember <= list.GetCount(); left--, at += perMember)
            if (list.GetInt32(at + 7, 0) == 1) // online
                guildMemberList.Add(new()
                {
                    name = list.GetWideStr(at + 1, ""), sex = list.GetInt32(at + 2, 0), level = list.GetInt32(at + 3, 0), job = list.GetInt32(at + 4, 0),
                    power = list.GetInt32(at + 6, 0), vipLevel = list.GetInt32(at + 10, 0), headIcon = list.GetString(at + 11, ""),
                });
        // Leaves out the role itself and, of entries with the same name, keeps the one read first.
        Show([.. guildMemberList.Where(static member => member.name != Role?.Name).DistinctBy(static member => member.name)]); // all may be told once more
    }
}

/// <summary>A player who could be invited.</summary>
public sealed class TeamPrefab : SubPanelLogic
{
    /// <summary>
    /// Kept beyond OnOpen because ShowWhetherWithRole runs again whenever the panel hears of a
    /// change in the team.
    /// </summary>
    string _player = "";

    /// <param name="args">The player, a <see cref="MemeberInfo"/>.</param>
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [MemeberInfo player])
            return;
        _player = player.name;
        BindButton(ChildAt<Button>("BtnFunc"), () => MessageHandler.OnLogicTeamInvite(player.name));
        BindPhoto(ChildAt<UIImage>("JobIcon"), player.name, player.headIcon, player.job, player.sex);
        WriteAt("PlayerName", player.name);
        WriteAt("PlayerLevel", player.level.ToString());
        WriteAt("PlayerFightNum", player.power.ToString());
        ChildAt("InTeamTip").SetActive(false);
        // Needs _player to be set already, or a reused entry would be judged by the player it
        // showed before.
        ShowWhetherWithRole();
    }

    /// <summary>Whoever is in the role's team needs no invitation.</summary>
    internal void ShowWhetherWithRole() =>
        ChildAt<Button>("BtnFunc").ShowOver(Role?.QueryMemByName(_player) is null ? null : Local("ComesAlong"));
}
