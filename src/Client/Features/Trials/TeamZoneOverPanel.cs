/*
 * Shows how a team's run ended, from the list the server sent. OnOpen hides the page, copies the
 * list into a Result and starts a timer, and ShowResult fills the page when that is over. After a
 * win each member gets a row whose bar fills up to its share of the damage, then ShowBest puts a
 * mark on the strongest row and ShowThings lists what was found. The rows, the item cells and the
 * mark are borrowed, so OnLeave stops both timers and gives them back.
 */
namespace Vela.Client;

/// <summary>One of the team in the result: what the member has done to the foes.</summary>
public sealed record TeamZoneMemberInfo(string name, int dps);

/// <summary>
/// How it went for the team: everybody's share and what was found or, when it was lost, what would make one stronger. Opened with the
/// server's result: something, whether it was won, how many there are, their names and damage, and the things as "id:count,id:count".
/// </summary>
public sealed class TeamZoneOverPanel : PanelLogic
{
    const string ShowTimer = "ShowReuslt", BestTimer = "ShowBest", RowPool = PoolManagerUtils.PoolKey.Prefab_TeamZoneMember;
    const float SecondsUntilShown = 2, SecondsToFill = 1.5f, RowSize = .8f;

    /// <summary>
    /// Rows lent by RowPool, each with the figures it shows: ShowBest compares these, and OnLeave
    /// returns the rows.
    /// </summary>
    readonly List<(TeamZoneMemberInfo Member, SceneObject Row)> _members = [];
    readonly List<SceneObject> itemsList = [];
    /// <summary>
    /// A long, since the damage of several members can add up to more than an int holds.
    /// </summary>
    long totalDPS;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("BtnQuitWin"), HideSelf);
        BindButton(Child<Button>("BtnQuitFail"), HideSelf);
        BindGrowth("melt", CRoleObject.AFMFunction.AFM_SMELT, nameof(CharacterMainPanel), [0]);
        BindGrowth("forge", CRoleObject.AFMFunction.AFM_SMELT, nameof(ComposePanel), null);
        BindGrowth("skill", CRoleObject.AFMFunction.NONE_FUNCTION_TYPE, nameof(RoleSkillPanel), null);
        BindGrowth("mount", CRoleObject.AFMFunction.AFM_RIDE, "MountPanel", null);
    }

    /// <summary>A way to grow, which opens once the role is back in the world.</summary>
    void BindGrowth(string name, CRoleObject.AFMFunction function, string panel, Args? args)
    {
        var button = Child<Button>(name);
        // Decided once, when the panel is initialised. Without a role the comparison with true
        // fails, so the button stays hidden.
        var isOpen = Role?.CheckFuncActivity(function, showTip: false) == true && UiPanelData.GetTpl(panel) is not null;
        button.sceneObject.SetActive(isOpen);
        if (isOpen)
            BindButton(button, () =>
            {
                UIManager.ResetSnapShotPanel(panel, args, force: true);
                HideSelf();
            });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Comes before the arguments are checked, so a call without a result leaves nothing of an
        // earlier one on view.
        Show("AllPanel", false);
        if (showParams is not [ValueList told, ..])
            return;
        UIManager.HidePanel(nameof(RoleInfoPanel));
        Role?.UseHangUp(CRoleObject.HangUpType.Stop);
        Instance.Get<FirstPersonCameraControl>()?.ResetCamera();
        var result = Read(told);
        // The callback holds the copied Result and not the list, which may be gone by the time it
        // runs.
        TimerManager.AddDelayTimer(ShowTimer, SecondsUntilShown, _ => ShowResult(result));
        CRoleObject.GiveViewBackWhenReady();
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(ShowTimer);
        TimerManager.Destroy(BestTimer);
        // The mark hangs on the best member's row by now. It has to return to WinFrame before the
        // rows go to the pool, or it would go with its row and Child would no longer find it here.
        Child("TeamZoneBest").transform.AttachTo(Child("WinFrame").transform);
        foreach (var (_, row) in _members)
            PoolManagerUtils.PushPrefab(RowPool, row);
        _members.Clear();
        foreach (var cell in itemsList)
            UIManager.RecycleCommonUI<NormalItem>(PoolManagerUtils.PoolKey.Prefab_NormalItem, cell);
        itemsList.Clear();
    }

    readonly record struct Result(bool IsWon, TeamZoneMemberInfo[] Members, string Things);

    /// <summary>The server's list goes back once it is handled, so it is read at once.</summary>
    static Result Read(ValueList told)
    {
        // Place of the first name. From there on names and damage alternate, and the things follow
        // the last pair: with 2 members the names are at 3 and 5, the damage at 4 and 6, the
        // things at 7.
        const int first = 3;
        if (told.GetInt32(1, 0) == 0)
            return new(false, [], "");
        // The told count is cut to the pairs the list has room for: 8 entries leave (8 - 3) / 2 =
        // 2 members, even if 5 are told. The inner Max keeps the upper bound from going below 0
        // for a very short list, where Clamp would throw.
        var members = new TeamZoneMemberInfo[Math.Clamp(told.GetInt32(2, 0), 0, Math.Max(0, (told.GetCount() - first) / 2))];
        for (var i = 0; i < members.Length; i++)
            members[i] = new(told.GetWideStr(first + 2 * i, ""), told.GetInt32(first + 2 * i + 1, 0));
        return new(true, members, told.GetString(first + 2 * members.Length, ""));
    }

    void ShowResult(Result result)
    {
        Show("AllPanel", true);
        Show("WinFrame", result.IsWon);
        Show("FailFrame", !result.IsWon);
        Show("TeamZoneBest", false);
        // Rows and things belong to a win; a lost run needs no more than its frame.
        if (!result.IsWon || Role is not { } role)
            return;
        totalDPS = result.Members.Sum(static member => (long)member.dps);
        // Without a team there are no members to look up, so the row is filled from the role
        // itself with a share of 1, and the mark comes when its bar is full.
        if (role.teamID == 0)
        {
            if (result.Members is [var own, ..])
                ShowMember(own, role.job, role.mLevel, role.Name, 1, ShowBest);
        }
        else
        {
            // Damage of 300 and 100 gives shares of .75 and .25. Whoever is no longer found by
            // name gets no row but still counts in the total, and a total of 0 gives 0 instead of
            // a division by zero.
            foreach (var member in result.Members)
                if (role.QueryMemByName(member.name) is { } row)
                    ShowMember(member, row.job, row.level, row.memName, totalDPS > 0 ? (float)member.dps / totalDPS : 0, null);
            // One timer as long as the bars take to fill, so that the mark is set once for the
            // whole team and not at the end of each row.
            TimerManager.AddDelayTimer(BestTimer, SecondsToFill, _ => ShowBest());
        }
        ShowThings(result.Things);
    }

    void ShowMember(TeamZoneMemberInfo member, int job, int level, string name, float share, Action? done)
    {
        if (PoolManagerUtils.PopPrefab(RowPool, Child("TeamMemberInfo")) is not { } row)
            return;
        row.SetActive(true);
        row.transform.AttachTo(Child("TeamMemberContainer").transform);
        row.transform.localScale = new(RowSize);
        BindIcon(row.FindRecursively("Job")!.Get<UIImage>(), UtilTools.GetJobIconSpriteName(job));
        row.FindRecursively("Level")!.Get<Text>()!.text = level.ToString();
        row.FindRecursively("playerName")!.Get<Text>()!.text = name;
        var (bar, percent) = (row.FindRecursively("Slider")!.Get<Slider>()!, row.FindRecursively("MemberDPS")!.Get<Text>()!);
        // The row may have served before, so it starts from nothing until the tween moves it.
        bar.value = 0;
        percent.text = "0%";
        Tween.Value(0, share, SecondsToFill, value =>
        {
            bar.value = value;
            percent.text = $"{MathF.Round(value * 100, 2)}%";
        }).For(bar).OnEnd(() => done?.Invoke());
        var befriend = row.FindRecursively("AddFriendBtn")!;
        // Offered for others who are not friends yet. Without a role the friend check yields null,
        // which is not false, so the button is hidden.
        befriend.SetActive(name != Role?.Name && Role?.IsInFriendList(name) == false);
        BindButton(befriend.Get<Button>(), () => MessageHandler.OnLogicAddFriend(name));
        _members.Add((member, row));
    }

    void ShowBest()
    {
        // MaxBy throws on an empty list of tuples, and there are no rows if the pool gave none or
        // no name was found.
        if (_members.Count == 0)
            return;
        // With equal damage the row that was added first wins.
        var best = _members.MaxBy(static shown => shown.Member.dps).Row;
        var mark = Child("TeamZoneBest");
        mark.SetActive(true);
        mark.transform.AttachTo(best.FindRecursively("BestPlace")!.transform);
        mark.transform.localRotation = Rotation.FromEuler(0, 0, 25);
        mark.transform.localScale = new(2);
        // The mark stays at double size for 1.2 seconds and then shrinks to its normal size within
        // half a second.
        Tween.Value(2f, 1f, .5f, scale => mark.transform.localScale = new(scale)).Ease(Ease.InExpo).Delay(1.2f).For(mark);
    }

    void ShowThings(string things)
    {
        foreach (var thing in UtilsItem.ConvertItemToList(things))
        {
            if (UIManager.CreateNormalItem(thing.itemInfo, thing.stackNumber, tip: true) is not { } cell)
                return;
            cell.transform.AttachTo(Child("itemContainer").transform);
            itemsList.Add(cell.sceneObject);
        }
        // OnLeave empties the list, so the count is that of the present result.
        Show("NothingFound", itemsList.Count == 0);
    }
}
