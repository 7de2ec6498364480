using static Vela.Client.MessageDefine;
using static Vela.Client.TextManager;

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

    public override void OnInit()
    {
        BindButton(uiComBind!.Get<Button>("sure"), Accept);
        BindButton(uiComBind.Get<Button>("cancel"), Refuse);
        BindButton(uiComBind.Get<Button>("CloseBtn"), Refuse);
    }

    public override void OnOpen(Args? showParams)
    {
        matchInstanceType = showParams is [int kind, ..] ? (MatchBattleType)kind : MatchBattleType.None;
        (_hasAnswered, var target) = (false, matchInstanceType == MatchBattleType.Chaos ? GetString("867", StringType.CommonLocal) : "");
        var label = uiComBind!.Get<UIText>("TextTargetValue")!;
        label.sceneObject.SetActive(target.Length > 0);
        label.text = target;
        TimerManager.AddTimerCount(MatchSetPanelTimerKey, CRoleObject.SecondsToComeAlong, (left, _) =>
        {
            uiComBind.Get<UIText>("TextTime")!.text = GetString("569", StringType.CommonLocal, [left]);
            if (left <= 0 && !_hasAnswered && !HasAccepted(Role?.Name))
                Refuse();
        });
        Follow(RefreshMembers, Role?.teamMemberRecordData);
        if (Role?.teamMemberRecordData.GetTeamLeader()?.memName is { Length: > 0 } leader)
            SetTeamState(leader);
        RefreshMembers();
    }

    protected override void OnLeave()
    {
        listAcceptName.Clear();
        TimerManager.Destroy(MatchSetPanelTimerKey);
    }

    bool HasAccepted(string? name) => name is not null && listAcceptName.Contains(name);

    void Accept()
    {
        if (matchInstanceType != MatchBattleType.Chaos || Role is not { } role)
            return;
        if (_hasAnswered || HasAccepted(role.Name) || role.MyselfIsTeamLeader())
        {
            SystemText.ShowNoneSystemText(HasAgreed, null);
            return;
        }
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
            var (slot, place) = (i + 1, uiComBind!.Get<UIImage>($"Pos{i + 1}")!);
            place.sceneObject.SetActive(i < members.Length);
            uiComBind.Get<SceneObject>($"Ready{slot}")!.SetActive(i < members.Length && HasAccepted(members[i].memName));
            uiComBind.Get<UIText>($"Name{slot}")!.text = i < members.Length ? members[i].memName : "";
            if (i < members.Length)
                BindPhoto(place, members[i].memName, members[i].headIcon, members[i].job, members[i].sex);
        }
    }
}
