/*
 * Keeps two lists, members and applicants, behind two tabs, and redraws them from the server's
 * answers. Each answer changes the list first and the rows afterwards: members go through
 * ShowSorted, which sorts the list and takes the snapshot that ShowRows draws, applicants through
 * ShowApplicantRows. OnOpen subscribes before it chooses the first tab, since choosing a tab sends
 * the request for its list. The counts combine the member list with the numbers in the role's
 * guildInfo, which several handlers adjust.
 */
using Vela.RedPoint;

namespace Vela.Client;

/// <summary>The members of the guild, and those who would like to be some.</summary>
public sealed partial class UnionMemberPanel : SubPanelLogic
{
    const int Several = 50;

    /// <summary>
    /// Indexed by GuildMemberOrder, both for the clicks and for placing the arrow, so the order
    /// here must match the enum.
    /// </summary>
    static readonly string[] Headers = ["Btn_Level", "Btn_Position", "Btn_Contribute1", "Btn_Contribute2", "Btn_LeaveTime"];

    List<Action> tabActions = [];
    /// <summary>
    /// Sorted like the rows after ShowSorted, which is what makes a row's index valid here. Empty
    /// between a request and its answer.
    /// </summary>
    readonly List<GuildMemberUnit> orgMemberList = [];
    /// <summary>The members in the list: they stay there while it is asked for anew.</summary>
    (int Index, GuildMemberUnit Member)[] _shown = [];
    readonly List<GuildApplyMemberUnit> applyList = [];
    GuildMemberOrder _order;
    bool _isReversed;

    public UnionPanel? unionPanel { get; set; }

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_RefuseAll"), RefuseAll);
        foreach (var (i, header) in Headers.Index())
            BindButton(Child<Button>(header), () => SortByType((GuildMemberOrder)i));
        tabActions = BindTab([Tab("UIToggle", ShowMembers), Tab("UIToggle2", ShowApplicants)]);
        InitMenu();
    }

    ToggleTab Tab(string name, Action chosen)
    {
        var button = Child<Button>(name);
        return new() { btnTab = button, m_ActiveObj = button.sceneObject.FindChild("Select"), m_ToggleAction = chosen };
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role is { } role)
        {
            Listeners.Add(role.guildMemberInfoCallBack, OnGuildMemberList);
            Listeners.Add(role.guildFireMemberCallBack, OnFired);
            Listeners.Add(role.guildMemberUpAndDownPositionCallBack, OnAppointed);
            Listeners.Add(role.guildCaptainTransferCallBack, OnHandedOver);
            Listeners.Add(role.guildApplyerListCallBack, OnGuildApplyerList);
            Listeners.Add(role.guildAcceptApplyerCallBack, OnAccepted);
            Listeners.Add(role.guildRefuseApplyerCallBack, OnRefused);
            Listeners.Add(role.searchInfoDelegate, OnFound);
            Follow(RefreshCounts, role.guildInfoCallBack);
            Listeners.Add(role.guildImpeachStateInfoCallBack, OnImpeachment);
            Listeners.Add(role.guildImpeachProgressCallBack, OnImpeachment);
            // The second handler on this callback: OnGuildMemberList fills the list, this one
            // looks for the leader alone.
            Listeners.Add(role.guildMemberInfoCallBack, OnMembers);
            Listeners.Add(role, "GuildPosition", OnPositionChange, now: true);
            Listeners.Add(role, "GuildName", OnGuildNameChange);
        }
        tabActions[0]();
        MessageHandler.OnLogicGuildImpeachSteta();
    }

    protected override void OnLeave()
    {
        // The countdown writes to a text of this page, so it must not outlive the visit.
        TimerManager.Destroy(TIMEKEY);
        HideOperatePanel();
        orgMemberList.Clear();
        applyList.Clear();
    }

    void OnGuildNameChange(IGameSceneObject? obj)
    {
        // Without a guild the whole window goes, not just this page.
        if (Role?.IsJionGuild() == false)
            unionPanel.Alive()?.HideSelf();
    }

    // Members

    void ShowMembers()
    {
        Show("UnionMember", true);
        Show("UnionApplyList", false);
        Show("Btn_RefuseAll", false);
        AskForMembers();
    }

    void AskForMembers()
    {
        (_order, _isReversed) = (GuildMemberOrder.Presence, false);
        // _shown is left alone, so the old rows stay visible until the answer comes.
        orgMemberList.Clear();
        MessageHandler.OnLogicQueryGuildMember();
    }

    /// <summary>They come in several answers, and other pages ask for them, too: there is one row for each name.</summary>
    void OnGuildMemberList(Args? args)
    {
        if (args is not [ValueList reply, int start])
            return;
        // The number at start + 1 decides together with what is held. With 30 members held and 30
        // there, the list is emptied and refilled, so those who left disappear; with 50 held and
        // 80 there, it stays and the rest is added by name.
        if (reply.GetInt32(start + 1, 0) <= Several && orgMemberList.Count < Several)
            orgMemberList.Clear(); // this is all of them, or the first part
        foreach (var member in GuildMemberUnit.ReadAll(reply, start + 3, reply.GetInt32(start + 2, 0)))
            if (orgMemberList.FindIndex(known => known.name == member.name) is >= 0 and var at)
                orgMemberList[at] = member;
            else
                orgMemberList.Add(member);
        // The length of the list replaces the number in guildInfo; an empty list says nothing
        // about the guild and leaves it alone.
        if (Role?.guildInfo is { } info && orgMemberList.Count > 0)
            info.num = orgMemberList.Count;
        ShowSorted();
    }

    /// <summary>
    /// A click on the current header turns the order round, a click on another starts it
    /// unreversed. Both new values are worked out from the old ones before either is stored, so the
    /// comparison still sees the previous order.
    /// </summary>
    void SortByType(GuildMemberOrder type)
    {
        (_order, _isReversed) = (type, type == _order && !_isReversed);
        ShowSorted();
    }

    void ShowSorted()
    {
        const float down = -90, up = -270;
        // Copied to an array before the list is emptied, as a sequence still reading from the list
        // would come out empty.
        var sorted = GuildMemberRules.Sort(orgMemberList, _order, _isReversed).ToArray();
        orgMemberList.Clear();
        orgMemberList.AddRange(sorted);
        var arrow = Child("TransSort").transform;
        arrow.AttachTo(Child<Button>(Headers[(int)_order]).transform);
        arrow.localEulerAngles = new(0, 0, _isReversed ? up : down);
        ((UIRect)arrow).anchoredPosition = new(40, 0);
        arrow.sceneObject.SetActive(true);
        // Pairs each member with its place in the sorted list; the row hands this place back to
        // SetCurIndex.
        _shown = [.. sorted.Index()];
        ShowRows();
        RefreshCounts();
    }

    void ShowRows() => Child<LoopList>("MemberScroll").Show(_shown, (UnionMemberItem row, (int Index, GuildMemberUnit Member) entry) =>
    {
        row.unionMemberPanel = this;
        row.Open([entry.Member, entry.Index]);
    });

    void RefreshCounts()
    {
        // Counted from the list, while the total below comes from guildInfo, so the two can differ
        // until the members have arrived.
        Write("Tex_OnlineMember", Local("172", orgMemberList.Count(static member => member.online == 1)));
        if (Role?.guildInfo is { } info)
            Write("Tex_MemberNumValue", $"{info.num}/{info.maxNum}");
    }

    // Applicants

    void ShowApplicants()
    {
        Show("UnionMember", false);
        Show("UnionApplyList", true);
        AskForApplicants();
        ClearBadges();
    }

    /// <summary>The player sees who waits.</summary>
    static void ClearBadges()
    {
        foreach (var flag in (string[])["GuildPanel_0_RedPoint", "GuildPanel_1_RedPoint"])
            (Instance.Get<RedPointControl>()?.GetRPNode(flag) as GuildApplyRPNode)?.SetState(false);
    }

    void AskForApplicants()
    {
        applyList.Clear();
        MessageHandler.OnLogicQueryGuildApplyMember();
    }

    void OnGuildApplyerList(Args? args)
    {
        if (args is not [ValueList reply, int start])
            return;
        applyList.Clear();
        // The count is at start and the applicants follow from start + 1. The strongest by fight
        // come first.
        applyList.AddRange(GuildApplyMemberUnit.ReadAll(reply, start + 1, reply.GetInt32(start, 0)).OrderByDescending(static applicant => applicant.fight));
        ShowApplicantRows();
        ClearBadges();
    }

    void ShowApplicantRows()
    {
        Show("Img_Empty", applyList.Count == 0);
        // An answer can arrive while the members' page is open, and the button must not appear
        // there.
        Show("Btn_RefuseAll", applyList.Count > 0 && Child("UnionApplyList").activeSelf);
        Child<LoopList>("ApplyScroll").Show(applyList.ToArray(), static (UnionApplyItem row, GuildApplyMemberUnit applicant) => row.UpdateMemberItem(applicant)); // the list is emptied when it is asked for anew
        RefreshCounts();
    }

    void RefuseAll()
    {
        // Sends one request for each applicant and removes nobody here; each goes when OnRefused
        // gets its answer.
        foreach (var applicant in applyList)
            MessageHandler.OnLogicRefuseApplyMember(new(applicant.name));
    }

    void OnAccepted(Args? args)
    {
        if (args is not [ValueList reply, int at])
            return;
        if (reply.GetInt32(at, 0) != 1)
        {
            AskForApplicants();
            return;
        }
        // The member list isn't touched here, so the total is raised by hand.
        if (Role?.guildInfo is { } info)
            info.num++;
        // The name stands at at + 2 here, but at at + 1 in the answer to a refusal.
        Forget(reply.GetWideStr(at + 2, ""));
    }

    void OnRefused(Args? args)
    {
        if (args is not [ValueList reply, int at])
            return;
        if (reply.GetInt32(at, 0) == 1)
            Forget(reply.GetWideStr(at + 1, ""));
        else
            AskForApplicants();
    }

    void Forget(string applicant)
    {
        // A name that is not in the list changes nothing, so a repeated answer does no harm.
        applyList.RemoveAll(one => one.name == applicant);
        ShowApplicantRows();
    }
}
