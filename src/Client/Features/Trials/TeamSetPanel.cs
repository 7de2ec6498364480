/*
 * Asks each member whether to come along on an adventure and shows who has agreed. OnRefresh
 * starts a question from nothing: it forgets the earlier answers, names the target and starts the
 * countdown. Answers arrive by name through SetTeamState, which draws the places again, as a
 * change in the team does. At the end of the time OnTick answers for a player who has not, as the
 * auto-confirm toggle says.
 */
namespace Vela.Client;

/// <summary>
/// The team sets off on an adventure: does the player come along? Opened with a <see cref="TeamInstanceType"/> and which of that kind. The server
/// says who has agreed, and ends the question.
/// </summary>
public sealed class TeamSetPanel : PanelLogic
{
    public const string TEAMSETPANELTIMERKEY = "TeamSetPanelTimerKey";
    /// <summary>
    /// Agreeing is sent as 0 and refusing as 1, so the value must not be read as a yes or no flag.
    /// </summary>
    const int Places = CRoleObject.MostTeamMembers, Agree = 0, Refuse = 1, AgreedAlready = 160059;

    /// <summary>
    /// Names for which SetTeamState was called in this question; they decide the ready marks and
    /// count in HasAgreed.
    /// </summary>
    readonly List<string> listAcceptName = [];
    /// <summary>The player has said yes; the server may tell of it only after the time is up.</summary>
    bool _agreed;

    static TeamMemberRecord? Team => Role?.teamMemberRecordData;

    /// <summary>Leaders have agreed by asking.</summary>
    bool HasAgreed => _agreed || Role is { } role && (listAcceptName.Contains(role.Name) || role.teamMemberRecordData.CheckIsTeamLeader());

    protected override bool ComesByItself => true;

    public override void OnInit()
    {
        base.OnInit();
        Child<UIToggle>("tog_AutoConfim").Set(true); // what the player chooses here holds for later questions
        BindButton(Child<Button>("sure"), OnClickAgree);
        BindButton(Child<Button>("cancel"), OnClickRefuse);
        BindButton(Child<Button>("CloseBtn"), OnClickRefuse);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Follow(RefreshUI, Team);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        // The old answers go before RefreshUI draws, or members would appear ready for a question
        // they have not been asked.
        _agreed = false;
        listAcceptName.Clear();
        RefreshUI();
        // Only exactly two ints name a target; otherwise its text is hidden.
        ShowTarget(showParams is [int type, int id] ? FindTarget((TeamInstanceType)type, id) : null);
        TimerManager.CountDown(TEAMSETPANELTIMERKEY, CRoleObject.SecondsToComeAlong, OnTick);
    }

    /// <summary>
    /// Without this the countdown could still answer for the player after the panel has gone.
    /// </summary>
    protected override void OnLeave() => TimerManager.Destroy(TEAMSETPANELTIMERKEY);

    public void SetTeamState(string name)
    {
        if (!listAcceptName.Contains(name))
            listAcceptName.Add(name);
        RefreshUI();
    }

    public void RefreshUI()
    {
        // Members beyond the number of places are left out, and without a team record each place
        // is hidden.
        var members = Team?.GetData().Values.Take(Places).ToArray() ?? [];
        for (var place = 1; place <= Places; place++)
        {
            // The names of the children count from 1 and the array from 0. With two members, place
            // 2 reads index 1, and the places after it get null and are hidden.
            var member = members.ElementAtOrDefault(place - 1);
            Show($"Pos{place}", member is not null);
            if (member is null)
                continue;
            BindPhoto(Child<UIImage>($"Photo{place}"), member.memName, member.headIcon, member.job, member.sex);
            // _agreed is not looked at here, so the player's own mark waits until the name comes
            // in through SetTeamState.
            Show($"Ready{place}", member.IsLeader || listAcceptName.Contains(member.memName));
            Write($"Name{place}", member.memName);
        }
    }

    /// <summary>
    /// Each type has its own table, so the same id can mean different adventures; a type without a
    /// case has no target to show.
    /// </summary>
    static TeamInstaceTpl? FindTarget(TeamInstanceType type, int id) => type switch
    {
        TeamInstanceType.Team_Boss => TeamInstaceBossData.GetTpl(id),
        TeamInstanceType.Team_Exp => Find<TeamInstaceExpData, TeamInstaceExpTpl>(id),
        TeamInstanceType.Team_Knowledge => TeamInstaceKnowledgeData.GetTpl(id),
        TeamInstanceType.Team_God => Find<TeamInstaceGodData, TeamInstaceBossTpl>(id),
        TeamInstanceType.Team_Couple => Find<TeamInstaceCoupleData, TeamInstaceCoupleTpl>(id),
        TeamInstanceType.Team_Demon_Palace => TeamInstaceDemonData.GetTpl(id),
        _ => null,
    };

    static TRow? Find<T, TRow>(int id) where T : TemplateDict<int, TRow> where TRow : TeamInstaceTpl, new() =>
        TemplateManager.GetTemplateData<T>()?.GetTemplate(id, allowNull: true);

    void ShowTarget(TeamInstaceTpl? adventure)
    {
        var text = Child<Text>("TextTargetValue");
        text.sceneObject.SetActive(adventure is not null);
        if (adventure is not null)
            text.text = GetString(adventure.TeamType, StringType.TeamSubName);
    }

    void OnTick(int left)
    {
        Write("TextTime", Local("569", left));
        // HasAgreed also covers leaders, so the panel stays open for them at 0 and no answer is
        // sent.
        if (left > 0 || HasAgreed)
            return; // whoever has agreed waits for the others
        if (Child<UIToggle>("tog_AutoConfim").isOn)
            OnClickAgree();
        else
            OnClickRefuse();
    }

    void OnClickAgree()
    {
        // _agreed is set before sending, so a second click gets the message and not a second
        // request, even before the server has told of the first. A leader's click gets only the
        // message too.
        if (HasAgreed)
            SystemText.ShowNoneSystemText(AgreedAlready, null);
        else
        {
            _agreed = true;
            MessageHandler.OnRequestInstanceZoneQuit(Agree);
        }
    }

    void OnClickRefuse()
    {
        // HasAgreed is not asked here, so a refusal is sent even after a yes. Unlike agreeing, it
        // closes the panel at once.
        MessageHandler.OnRequestInstanceZoneQuit(Refuse);
        HideSelf();
    }
}
