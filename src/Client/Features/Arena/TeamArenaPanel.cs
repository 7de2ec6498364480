/*
 * Shows the way into the team arena and asks the server to let the role in, alone or with its
 * team. OnInit builds the three member cells and the buttons once; each OnOpen reads the activity
 * anew and fills the step, the rewards and the members. The members are drawn again when the
 * team's data changes, and a change of scene closes the panel.
 */
namespace Vela.Client;

/// <summary>The way into the team arena: who goes, alone or together, and what there is to win.</summary>
public sealed class TeamArenaPanel : PanelLogic
{
    /// <summary>What a team is for that goes there.</summary>
    internal const int TeamTarget = 6;
    internal const int Together = 2;
    const int Activity = 18, Alone = 1;
    const string CutDownTimer = "TeamArenaCutDownTimer";

    readonly TeamMemberItem[] teamMembers = new TeamMemberItem[3];
    DailyActivityTpl? data;
    OneRequest _enter;

    UIText txt_Step => Child<UIText>("txt_Step");

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
        for (var i = 0; i < teamMembers.Length; i++)
        {
            teamMembers[i] = Child($"role_Player{i + 1}").Add<TeamMemberItem>();
            teamMembers[i].Init();
        }
        BindButton(Child<Button>("btn_SingelEntry"), () => Enter(Alone));
        BindButton(Child<Button>("btn_TeamEntry"), () => Enter(Together));
        BindButton(Child<Button>("btn_TeamSet"), static () =>
        {
            // Without a role the comparison is false too, and the list of teams opens.
            if (Role?.teamMemberRecordData.GetTeamMamberNum() > 0)
                UIManager.CreatePanel<MyTeamPanel>();
            else
                UIManager.CreatePanel<TeamPanel>(true, [TeamTarget]);
        });
    }

    void Enter(int type)
    {
        // Begin decides whether the request goes out; when it returns false, nothing is sent.
        if (_enter.Begin(type))
            MessageHandler.OnEnterArena(type);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Must come before ShowStep and ShowRewards, which both read data and take null for "no
        // such activity".
        data = DailyActivityData.GetTpl(Activity);
        Follow(ShowTeamInfo, Role?.teamMemberRecordData);
        ShowStep();
        ShowRewards();
        ShowTeamInfo();
        Listeners.Add(GameSceneManager.mSceneChanged, OnGone);
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(CutDownTimer);
        foreach (var member in teamMembers)
            member.Hide();
    }

    void OnGone(Args? args) => HideSelf();

    void ShowStep()
    {
        const string open = "439", opensIn = "396";
        var isToday = data is not null && Role?.IsActivityOpen(data) == true;
        txt_Step.text = isToday ? Local(open) : "END";
        // Without the row "1" midnight stands in for the opening time. On a day when the activity
        // isn't open the count is 0.
        var left = isToday ? UtilTools.GetTimeWithoutWeekday(MultiArenaInfoData.GetTpl("1")?.sBeginApplyTime ?? "0:00") : 0;
        TimerManager.CountDown(CutDownTimer, left, seconds => txt_Step.text = seconds > 0 ? Local(opensIn, UtilTools.ConvertSecsToHMS(seconds)) : Local(open));
    }

    /// <summary>What there is, not how much: that depends on the floor.</summary>
    void ShowRewards()
    {
        var rewards = data is null ? [] : UtilsItem.ConvertToList(data.ItemsID, 1, 1, 1, 1);
        foreach (var reward in rewards)
            (reward.stackNumber, reward.expNumber) = (0, 0);
        Child<ItemRow>("root_Reward").Show(rewards);
    }

    void ShowTeamInfo()
    {
        if (Role is not { } role)
            return;
        // False sorts before true, so the leader comes first; the sort is stable and leaves the
        // others in their order.
        var rows = role.teamMemberRecordData.GetData().Values.OrderBy(static member => !member.IsLeader).Select(static member => new TeamMemberParam(member)).ToList();
        // Whoever has no team is shown as the only member.
        if (rows.Count == 0)
            rows.Add(new(role.Name, role.mLevel));
        // All three cells are opened, those past the last row with null: with two members the
        // third gets null, so nobody from an earlier team is left in it.
        for (var i = 0; i < teamMembers.Length; i++)
            teamMembers[i].Open(i < rows.Count ? [rows[i]] : null);
    }
}
