/*
 * Keeps the team's members on numbered places and shows name, level, scene and figure for those
 * that have a slot. PosNameDic is the shared state: ShowSelfMemberInfo fills it with the leader
 * first, the listeners added by RegistMembers change it, and SlotOf looks members up in it.
 * Figures come later: the server is asked about a member, OnMemberLook gathers the answer in info,
 * and LoadRoleModel shows the figure and notes its box in modelObjDic. ClearMembers ends this when
 * the panel leaves.
 */
namespace Vela.Client;

public partial class MyTeamPanel // its members, each on a place with a figure
{
    const int Places = 5; // of which the page shows three
    const string FilledLevel = "11", ChangedLevel = "31";

    /// <summary>Who stands on each place, by id; empty for nobody.</summary>
    readonly SortedDictionary<int, string> PosNameDic = [];
    /// <summary>
    /// By member id, the boxes in which a figure was shown. ClearFigure has to run before an entry
    /// is dropped, as the box is found through it.
    /// </summary>
    readonly Dictionary<string, UISceneBox> modelObjDic = [];
    ThirdRoleBaseInfo info = new();

    void RegistMembers()
    {
        Listeners.Add(Team?.MemberChangeDelegate, OnMemberChanged);
        Listeners.Add(Team?.MemberAddCallBack, OnMemberAdded);
        Listeners.Add(Team?.MemberRemoveCallBack, OnMemberRemoved);
        Listeners.Add(Team?.teamRecordClear, OnTeamCleared);
        Listeners.Add(MessageHandler.queryRoleInfoDelegate, OnMemberLook);
    }

    void ClearMembers()
    {
        // The timers that ask for looks are named by member id, so they are destroyed while
        // PosNameDic still knows the ids.
        foreach (var member in PosNameDic.Values)
            TimerManager.Destroy(member);
        foreach (var box in modelObjDic.Values)
            ClearFigure(box);
        modelObjDic.Clear();
        PosNameDic.Clear();
    }

    SceneObject Slot(int place) => ChildAt($"BG/TeamPlayer/Player{place}");
    /// <summary>
    /// Null for an unknown id, and also for a place beyond MostTeamMembers, where a member is
    /// recorded but has no slot.
    /// </summary>
    SceneObject? SlotOf(string uid) => GetModelPosByName(uid) is > 0 and <= CRoleObject.MostTeamMembers and var place ? Slot(place) : null;

    /// <summary>
    /// The dictionary is sorted, so the lowest free place wins: if the member on 2 of 1, 2 and 3
    /// leaves, the next newcomer gets 2. With all places taken, the default key 0 comes back.
    /// </summary>
    int GetFreePos() => GetModelPosByName("");

    /// <summary>The first place with this member, or for no id the first free one; 0 for none.</summary>
    int GetModelPosByName(string uid) => PosNameDic.FirstOrDefault(place => place.Value == uid).Key;

    void ShowSelfMemberInfo()
    {
        const float betweenQuestions = .1f;
        // GetFreePos can only find places whose key exists, so they are all entered as empty
        // before anybody is placed.
        for (var place = 1; place <= Places; place++)
            PosNameDic[place] = "";
        ShowLeaderPart();
        for (var place = 1; place <= CRoleObject.MostTeamMembers; place++)
        {
            BindButton(Slot(place).FindRecursively("inviteBtn")!.Get<Button>(), static () => UIManager.CreatePanel<TeamInviteListPanel>());
            Empty(Slot(place));
        }
        // False sorts before true, so the leader gets place 1; the others keep their order, as
        // OrderBy is stable.
        var members = Team?.GetData().Values.OrderBy(static member => !member.IsLeader).ToArray() ?? [];
        for (var i = 0; i < members.Length && i < Places; i++)
        {
            Place(members[i], i + 1, FilledLevel);
            // The questions are spread out: the first three members are asked after 0, .1 and .2.
            // The timer's name is the member's id, by which ClearMembers stops it.
            TimerManager.AddDelayTimer(members[i].uid, i * betweenQuestions, AskForLook, [members[i].memName]);
        }
        CheckFriendAddBuff();
    }

    static void AskForLook(Args? args)
    {
        if (args is [string name])
            MessageHandler.OnLogicQueryPlayer(name);
    }

    static void SetLook(SceneObject slot, bool isTaken)
    {
        slot.FindRecursively("havePeople")!.SetActive(isTaken);
        slot.FindRecursively("notHavePeople")!.SetActive(!isTaken);
        // For a couple's target, GetTeamInfoCallBack puts the lock on the last slot afterwards.
        slot.FindRecursively("LockPart")!.SetActive(false);
    }

    static void Empty(SceneObject slot)
    {
        SetLook(slot, isTaken: false);
        // Otherwise a tap on the empty slot would still open the panel for the member who left.
        slot.Get<Button>()!.onClick.Clear();
    }

    void Place(TeamMemeberRecordItem member, int place, string levelText)
    {
        // Recorded before the check below, so a member without a slot takes up a place as well.
        PosNameDic[place] = member.uid;
        if (place > CRoleObject.MostTeamMembers)
            return;
        var slot = Slot(place);
        SetLook(slot, isTaken: true);
        Describe(slot, member, levelText);
        BindButton(slot.FindRecursively("addFriend")!.Get<Button>(), () => MessageHandler.OnLogicAddFriend(member.memName));
        BindButton(slot.Get<Button>(), member.IsRole ? null : () => UIManager.CreatePanel<InteractivePanel>(true, [TeamMemberInfo.ButtonsFor(member, HideSelf), new Information(member.memName, member.uid), null]), ButtonAniType.none);
    }

    void Describe(SceneObject slot, TeamMemeberRecordItem member, string levelText)
    {
        void WriteIn(string child, string text) => slot.FindRecursively(child)!.Get<Text>()!.text = text;
        // Any value but 1 counts as away: the name turns grey, and neither the scene nor its line
        // is shown.
        var isAway = member.online != 1;
        WriteIn("memberName", isAway ? LabelTool.GreyString(member.memName) : member.memName);
        ShowFriendButton(slot, member);
        WriteIn("memberLevel", Local(levelText, member.level));
        slot.FindRecursively("leader")!.SetActive(member.IsLeader);
        WriteIn("TextSceneName", isAway ? Local("Team_Away") : GetString(member.roleSceneId, StringType.SceneName));
        var hasLines = !isAway && BranchSceneData.GetTpl(member.roleSceneId) is not null;
        slot.FindRecursively("ServerLine")!.SetActive(hasLines);
        if (hasLines)
            WriteIn("ServerLine", Local("636", member.ServerLine));
    }

    /// <summary>
    /// Without a role the friend list yields null, which counts as not being a friend.
    /// </summary>
    static void ShowFriendButton(SceneObject slot, TeamMemeberRecordItem member) =>
        slot.FindRecursively("addFriend")!.SetActive(!member.IsRole && Role?.IsInFriendList(member.memName) != true);

    /// <summary>The role has another friend, or one less.</summary>
    void ShowFriendButtons()
    {
        foreach (var member in Team?.GetData().Values.ToArray() ?? [])
            if (SlotOf(member.uid) is { } slot)
                ShowFriendButton(slot, member);
    }

    void ShowLeaderPart()
    {
        var leads = Role?.MyselfIsTeamLeader() == true;
        ChildAt("TeamLeaderContainer").SetActive(leads);
        ChildAt("GoBtn").SetActive(leads);
    }

    /// <summary>What the role gets more for fighting beside its companions, and whether there is room for others.</summary>
    void CheckFriendAddBuff()
    {
        // Without a team, or without a row for this number of members, the rate is 0. A rate of
        // .05 is written as 5%; G7 keeps seven significant digits, so small rounding errors of the
        // product don't show.
        var rate = TemplateManager.GetTemplateData<DropAllcoRateData>()?.GetTemplate(Team?.GetSameSceneMemberNum() ?? 0, allowNull: true)?.AddExpRate ?? 0;
        WriteAt("TextAddRate", $"{(rate * 100).ToString("G7", System.Globalization.CultureInfo.InvariantCulture)}%");
        ChildAt<Button>("Btn_AutoMate").ShowReady(Team?.GetTeamMamberNum() < CRoleObject.MostTeamMembers);
    }

    // Changes

    void OnMemberChanged(Args? args)
    {
        if (args is not [TeamMemeberRecordItem member])
            return;
        if (SlotOf(member.uid) is { } slot)
            Describe(slot, member, ChangedLevel);
        // The role's own row may have gained or lost the lead.
        if (member.IsRole)
            ShowLeaderPart();
        CheckFriendAddBuff();
    }

    void OnMemberAdded(Args? args)
    {
        // With no free place the newcomer is passed over.
        if (args is not [TeamMemeberRecordItem member] || GetFreePos() is not (> 0 and var place))
            return;
        Place(member, place, ChangedLevel);
        ShowLeaderPart();
        MessageHandler.OnLogicQueryPlayer(member.memName);
        CheckFriendAddBuff();
    }

    void OnMemberRemoved(Args? args)
    {
        if (args is not [TeamMemeberRecordItem member])
            return;
        // SlotOf searches PosNameDic, so the slot is emptied before the id is erased below.
        if (SlotOf(member.uid) is { } slot)
            Empty(slot);
        if (GetModelPosByName(member.uid) is > 0 and var place)
            PosNameDic[place] = "";
        if (modelObjDic.Remove(member.uid, out var box))
            ClearFigure(box);
        CheckFriendAddBuff();
    }

    /// <summary>All go at once, and some may come again: with another leader the places change.</summary>
    void OnTeamCleared(Args? args)
    {
        // The places are about to be dealt out again, and a figure left in its box could stand
        // beside another member's name.
        foreach (var box in modelObjDic.Values)
            ClearFigure(box);
        modelObjDic.Clear();
        ShowSelfMemberInfo();
    }

    // Figures

    static void ClearFigure(UISceneBox box)
    {
        if (box != null)
            box.ClearModels(static model => Instance.Get<AssemblerControl>()!.UnloadModel(model), destroyRoot: true);
    }

    void OnMemberLook(Args? args)
    {
        if (args is [Core.ValueList page])
            info.UpdataInfo(page, LoadRoleModel);
    }

    void LoadRoleModel()
    {
        var (who, look) = (info.mRoleInfo, info.mRoleModel);
        // The next answer gets a fresh object; who and look have to be taken out of the old one
        // before.
        info = new();
        // The answer names a player who may have left the team by now, or who has no slot; then it
        // is dropped.
        if (Team?.QueryMemByName(who.PropName) is not { } member || SlotOf(member.uid)?.GetInChildren<UISceneBox>(inactive: true) is not { } box)
            return;
        if (look.Show(box, who.PropSex, who.PropJob))
            modelObjDic[member.uid] = box;
    }
}
