using Vela.Client.Core;

namespace Vela.Client;

/// <summary>Players who could come into the team: friends, members of the guild, players near, and those whom the server recommends.</summary>
public class TeamInviteListPanel : PanelLogic
{
    const string EntryPool = PoolManagerUtils.PoolKey.Prefab_TeamInfoPrefab;
    const int GuildTab = 1, RecommendedTab = 3;
    static readonly string[] Tabs = ["Friend", "Guild", "Near", "Recommand"];

    readonly List<SceneObject> MemberList = [];
    readonly List<MemeberInfo> guildMemberList = [];
    SceneObject rawImage = null!;
    List<Action> tabActions = [];
    int _tab;

    static CRoleObject? Role => ObjectManager.mRole;

    public override void OnInit()
    {
        base.OnInit();
        rawImage = sceneObject.FindRecursively("NoPeople")!;
        Role?.guildMemberInfoCallBack.AppendCalls(ShowGuildLsit);
        MessageHandler.OnLogicFindNearby();
        BindButton(sceneObject.FindChild<Button>("Root/closeBtn"), HideSelf);
        Action[] shows = [ShowFriends, AskForGuild, ShowNearby, static () => MessageHandler.OnLogicTeamGetRecommand()];
        tabActions = BindTab([.. Tabs.Select((name, i) => new ToggleTab
        {
            btnTab = sceneObject.FindChild<Button>($"Right/TabGrid/{name}"), m_ActiveObj = sceneObject.FindChild($"Right/TabGrid/{name}/Selected"), m_ToggleAction = () =>
            {
                _tab = i;
                shows[i]();
            },
        })]);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        ChangeTab(0);
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        Clear();
        Role?.guildMemberInfoCallBack.RemoveCalls(ShowGuildLsit);
    }

    /// <param name="index">0 friends, 1 the guild, 2 players near, 3 recommended ones.</param>
    public void ChangeTab(int index) => tabActions[index]();

    void Clear()
    {
        foreach (var entry in MemberList)
            PoolManagerUtils.PushPrefab(EntryPool, entry);
        MemberList.Clear();
    }

    void Show(IEnumerable<MemeberInfo> players)
    {
        Clear();
        foreach (var player in players)
        {
            if (PoolManagerUtils.PopPrefab(EntryPool, sceneObject.FindRecursively("TeamPrefab")) is not { } made)
                return;
            made.transform.AttachTo(sceneObject.FindRecursively("InviteContainer")!.transform);
            made.SetActive(true);
            var entry = made.GetOrAdd<TeamPrefab>();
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
        rawImage.SetActive(friends.Count == 0);
        Show(friends.OrderBy(static friend => friend.teamID != 0).Select(Describe));
    }

    void ShowNearby()
    {
        var players = Role?.nearRecommendRecord.GetAllData().Values.ToArray() ?? [];
        rawImage.SetActive(players.Length == 0);
        Show(players.Select(Describe));
    }

    public void ShowRecommandList(List<MemeberInfo> players)
    {
        if (_tab != RecommendedTab)
            return; // the player looks at others by now
        rawImage.SetActive(players.Count == 0);
        Show(players);
    }

    // The guild comes in several answers, which add up

    void AskForGuild()
    {
        Clear();
        guildMemberList.Clear();
        if (Role?.IsJionGuild() == true)
            MessageHandler.OnLogicQueryGuildMember();
        else
            rawImage.SetActive(true);
    }

    public void ShowGuildLsit(Args? args)
    {
        const int perMember = 12, headLength = 3;
        if (_tab != GuildTab || args is not [ValueList list, int start])
            return; // another page has asked
        var at = start + headLength;
        for (var left = list.GetInt32(start + 2, 0); left > 0 && at + perMember <= list.GetCount(); left--, at += perMember)
            if (list.GetInt32(at + 7, 0) == 1) // online
                guildMemberList.Add(new()
                {
                    name = list.GetWideStr(at + 1, ""), sex = list.GetInt32(at + 2, 0), level = list.GetInt32(at + 3, 0), job = list.GetInt32(at + 4, 0),
                    power = list.GetInt32(at + 6, 0), vipLevel = list.GetInt32(at + 10, 0), headIcon = list.GetString(at + 11, ""),
                });
        rawImage.SetActive(guildMemberList.Count < 2); // the role itself is one of them
        Show(guildMemberList.Where(static member => member.name != Role?.Name));
    }
}

/// <summary>A player who could be invited.</summary>
public sealed class TeamPrefab : SubPanelLogic
{
    /// <param name="args">The player, a <see cref="MemeberInfo"/>.</param>
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [MemeberInfo player])
            return;
        BindButton(Child("BtnFunc").Get<Button>(), () => MessageHandler.OnLogicTeamInvite(player.name));
        BindPhoto(Child("JobIcon").Get<UIImage>(), player.name, player.headIcon, player.job, player.sex);
        Child("PlayerName").Get<Text>()!.text = player.name;
        Child("PlayerLevel").Get<Text>()!.text = player.level.ToString();
        Child("PlayerFightNum").Get<Text>()!.text = player.power.ToString();
        Child("InTeamTip").SetActive(false);
    }

    SceneObject Child(string name) => sceneObject.FindRecursively(name)!;
}
