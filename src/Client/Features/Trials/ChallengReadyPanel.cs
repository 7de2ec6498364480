namespace Vela.Client;

/// <summary>Before a challenge all of the team say that they are ready. It opens with the seconds that they have; the server tells each answer.</summary>
public sealed class ChallengReadyPanel : PanelLogic
{
    const string Timer = "OfferWanted";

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
        BindButton(closeBtn, () => Answer(false));
        BindButton(Child<Button>("BtnReady"), () => Answer(true));
        BindButton(Child<Button>("BtnNotNow"), () => Answer(false));
        if (Role is { } role && Team?.QueryMemByName(role.Name) is { } own)
        {
            ShowWaiting(own.IsLeader);
            closeBtn.sceneObject.SetActive(own.IsLeader);
        }
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(Role, "TeamID", TeamIDChanged);
        if (showParams is not [int seconds])
            return;
        ShowMemberState();
        TimerManager.AddTimerCount(Timer, seconds, (left, _) => leaderTime.text = Local("569", left));
    }

    static void Answer(bool isReady) => MessageHandler.OnLogicTeamOfferReady(isReady);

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
        foreach (var member in team.GetData().Values)
        {
            var row = EngineObject.Copy(memberPrefab);
            row.SetActive(true);
            row.transform.AttachTo(prefabContaienr);
            row.FindRecursively("name")!.Get<Text>()!.text = member.memName;
            var ready = row.FindRecursively("ready")!;
            ready.SetActive(member.IsLeader);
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
        if (isOwn)
        {
            ShowWaiting(true);
            leaderTime.sceneObject.SetActive(false);
        }
        readyDic.GetValueOrDefault(name).Alive()?.SetActive(true);
    }

    public void TeamIDChanged(Core.IGameSceneObject? role)
    {
        if (Role is not { teamID: not 0 } || Team?.GetTeamMamberNum() == 0)
            HideSelf();
    }

    protected override void OnLeave() => TimerManager.Destroy(Timer);
}
