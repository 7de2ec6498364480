/*
 * Asks a team whether it is ready for a challenge and shows each answer. OnOpen passes to
 * OnRefresh, which chooses the waiting or the asking view and, when it is given seconds, builds
 * the member rows anew and starts the countdown. RefreshReadyState then finds a row by its
 * member's name in readyDic and marks it. A refusal, the end of the time or the loss of the team
 * hides the panel, and OnLeave stops the countdown.
 */
namespace Vela.Client;

/// <summary>Before a challenge all of the team say that they are ready. It opens with the seconds that they have; the server tells each answer.</summary>
public sealed class ChallengReadyPanel : PanelLogic
{
    const string Timer = "OfferWanted";
    /// <summary>So long after the time is over the server may still say how it ended.</summary>
    const int SecondsToEnd = 3;

    readonly Dictionary<string, SceneObject> readyDic = [];
    SceneObject memberPrefab = null!, leaderContainer = null!, memberContainer = null!;
    Transform prefabContaienr = null!;
    Text leaderTime = null!;
    Button closeBtn = null!;

    static TeamMemberRecord? Team => Role?.teamMemberRecordData;

    protected override bool ComesByItself => true;

    public override void OnInit()
    {
        base.OnInit();
        (memberPrefab, prefabContaienr) = (Child("teamMember"), Child("prefabContaienr").transform);
        (leaderContainer, memberContainer) = (Child("LeaderContainer"), Child("MemeberContainer"));
        (leaderTime, closeBtn) = (Child<Text>("leaderTime"), Child<Button>("closeBtn"));
        BindButton(closeBtn, Refuse);
        BindButton(Child<Button>("BtnReady"), static () => MessageHandler.OnLogicTeamOfferReady(true));
        BindButton(Child<Button>("BtnNotNow"), Refuse);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(Role, "TeamID", TeamIDChanged);
        OnRefresh(showParams);
    }

    /// <summary>Also when the team is asked anew: what was answered before counts no more.</summary>
    public override void OnRefresh(Args? showParams)
    {
        if (Role is { } role && Team?.QueryMemByName(role.Name) is { } own)
        {
            ShowWaiting(own.IsLeader);
            closeBtn.sceneObject.SetActive(own.IsLeader);
        }
        // Only a list of exactly one int starts a new round; with anything else the rows and the
        // countdown stay as they are.
        if (showParams is not [int seconds])
            return;
        ShowMemberState();
        leaderTime.sceneObject.SetActive(true);
        // Given 30 seconds the timer runs for 33: the text goes from 30 down to 0, stays at 0 for
        // the last three, and then the panel hides.
        TimerManager.AddTimerCount(Timer, seconds + SecondsToEnd, (left, _) =>
        {
            leaderTime.text = Local("569", Math.Max(left - SecondsToEnd, 0));
            if (left <= 0)
                HideSelf();
        });
    }

    void Refuse()
    {
        MessageHandler.OnLogicTeamOfferReady(false);
        HideSelf();
    }

    /// <summary>Whoever has said yes, as the leader has, waits; the others are asked.</summary>
    void ShowWaiting(bool waits)
    {
        leaderContainer.SetActive(waits);
        memberContainer.SetActive(!waits);
    }

    public void ShowMemberState()
    {
        if (Team is not { } team)
            return;
        // From last to first, so that taking out a row does not shift the indexes still to be
        // visited.
        for (var i = prefabContaienr.childCount - 1; i >= 0; i--)
            EngineObject.DestroyNow(prefabContaienr.GetChild(i).sceneObject);
        foreach (var member in team.GetData().Values)
        {
            var row = EngineObject.Copy(memberPrefab);
            row.SetActive(true);
            row.transform.AttachTo(prefabContaienr);
            row.FindRecursively("name")!.Get<Text>()!.text = member.memName;
            var ready = row.FindRecursively("ready")!;
            ready.SetActive(member.IsLeader);
            // Entries are replaced by name but not removed with the rows, which is why
            // RefreshReadyState checks that the mark is alive before showing it.
            readyDic[member.memName] = ready;
        }
    }

    /// <param name="result">0 refuses.</param>
    public void RefreshReadyState(string name, int result)
    {
        var isOwn = name == Role?.Name;
        if (result == 0)
        {
            if (!isOwn)
                SystemText.ShowNoneSystemText(Local("TeamHaveRefuse", name), 2);
            HideSelf();
            return;
        }
        // The player's own yes hides the time, but the timer runs on and still closes the panel at
        // its end.
        if (isOwn)
        {
            ShowWaiting(true);
            leaderTime.sceneObject.SetActive(false);
        }
        readyDic.GetValueOrDefault(name).Alive()?.SetActive(true);
    }

    public void TeamIDChanged(Core.IGameSceneObject? role)
    {
        // A team record that is missing does not count as empty, since null == 0 is false; a
        // missing role or a teamID of 0 does hide the panel.
        if (Role is not { teamID: not 0 } || Team?.GetTeamMamberNum() == 0)
            HideSelf();
    }

    protected override void OnLeave() => TimerManager.Destroy(Timer);
}
