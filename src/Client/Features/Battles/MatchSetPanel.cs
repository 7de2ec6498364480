/*
 * Asks the members of a team whether they come along to a battle and shows who has agreed so far.
 * OnRefresh starts each question afresh: it clears the accepted names, starts the countdown and
 * enters the leader as agreed. Accept and Refuse send the player's answer through
 * MessageHandler.OnTeamMemberAgreeChaos, while agreements reach the list through SetTeamState. The
 * panel goes away on a refusal, or once the list is as long as the team.
 */
namespace Vela.Client;

/// <summary>A team is about to go to a battle: each member says whether he comes. Opened with the <see cref="MatchBattleType"/>.</summary>
public sealed class MatchSetPanel : PanelLogic
{
    const string MatchSetPanelTimerKey = nameof(MatchSetPanelTimerKey);
    const int MostMembers = 3, HasAgreed = 160059;

    readonly List<string> listAcceptName = [];
    MatchBattleType matchInstanceType;
    /// <summary>The answer of the player is on its way: the end of the time must send no other one.</summary>
    bool _hasAnswered;

    protected override bool ComesByItself => true;

    public override void OnInit()
    {
        BindButton(Child<Button>("sure"), Accept);
        BindButton(Child<Button>("cancel"), Refuse);
        BindButton(Child<Button>("CloseBtn"), Refuse);
    }

    public override void OnOpen(Args? showParams)
    {
        Follow(RefreshMembers, Role?.teamMemberRecordData);
        OnRefresh(showParams);
    }

    /// <summary>The server may ask anew while the last question still shows.</summary>
    public override void OnRefresh(Args? showParams)
    {
        listAcceptName.Clear();
        // Without arguments, or when the first is no int, the kind becomes None: the target label
        // stays hidden and Accept does nothing.
        matchInstanceType = showParams is [int kind, ..] ? (MatchBattleType)kind : MatchBattleType.None;
        (_hasAnswered, var target) = (false, matchInstanceType == MatchBattleType.Chaos ? Local("867") : "");
        var label = Child<UIText>("TextTargetValue");
        label.sceneObject.SetActive(target.Length > 0);
        label.text = target;
        TimerManager.CountDown(MatchSetPanelTimerKey, CRoleObject.SecondsToComeAlong, left =>
        {
            Write("TextTime", Local("569", left));
            // The leader is entered as agreed below, so for him the end of the time sends no
            // refusal.
            if (left <= 0 && !_hasAnswered && !HasAccepted(Role?.Name))
                Refuse();
        });
        if (Role?.teamMemberRecordData.GetTeamLeader()?.memName is { Length: > 0 } leader)
            SetTeamState(leader);
        RefreshMembers();
    }

    protected override void OnLeave() => TimerManager.Destroy(MatchSetPanelTimerKey);

    bool HasAccepted(string? name) => name is not null && listAcceptName.Contains(name);

    void Accept()
    {
        if (matchInstanceType != MatchBattleType.Chaos || Role is not { } role)
            return;
        // The leader counts as having agreed from the start, so he gets the notice instead of a
        // second answer.
        if (_hasAnswered || HasAccepted(role.Name) || role.MyselfIsTeamLeader())
        {
            SystemText.ShowNoneSystemText(HasAgreed, null);
            return;
        }
        // The player's own name isn't added here. His mark appears when SetTeamState is called
        // with it.
        _hasAnswered = true;
        MessageHandler.OnTeamMemberAgreeChaos(MemberAgreeStatus.MEMBER_AGREE_STATUS_YES);
    }

    void Refuse()
    {
        MessageHandler.OnTeamMemberAgreeChaos(MemberAgreeStatus.MEMBER_AGREE_STATUS_NO);
        HideSelf();
    }

    /// <summary>A member comes along.</summary>
    public void SetTeamState(string name)
    {
        if (!HasAccepted(name))
        {
            listAcceptName.Add(name);
            // In a team of three the leader makes 1, the next member 2, and the third reaches 3
            // and closes the panel. A name given twice isn't counted again.
            if (listAcceptName.Count >= (Role?.teamMemberRecordData.GetData().Count ?? 0))
            {
                HideSelf();
                return;
            }
        }
        RefreshMembers();
    }

    void RefreshMembers()
    {
        var members = Role?.teamMemberRecordData.GetData().Values.Take(MostMembers).ToArray() ?? [];
        for (var i = 0; i < MostMembers; i++)
        {
            // The child names count from 1, so index 0 fills Pos1, Ready1 and Name1.
            var (slot, place) = (i + 1, Child<UIImage>($"Pos{i + 1}"));
            place.sceneObject.SetActive(i < members.Length);
            Show($"Ready{slot}", i < members.Length && HasAccepted(members[i].memName));
            Write($"Name{slot}", i < members.Length ? members[i].memName : "");
            if (i < members.Length)
                BindPhoto(place, members[i].memName, members[i].headIcon, members[i].job, members[i].sex);
        }
    }
}
