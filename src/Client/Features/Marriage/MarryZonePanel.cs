/*
 * Leads a married couple into their shared instance and counts the kills there.
 * MarryZoneEnterPanel takes the first entry of the table as the bay, shows attempts and rewards,
 * and on a click either starts the instance or sees to the next thing that is missing for it.
 * MarryZonePanel shows the progress from teamAdventure against the KillNum of the same bay.
 */
namespace Vela.Client;

/// <summary>The way to the bay that only two can enter.</summary>
public sealed class MarryZoneEnterPanel : PanelLogic
{
    const int Couple = (int)TeamInstanceType.Team_Couple;

    TeamInstaceCoupleTpl? _bay;
    OneRequest _request;

    /// <summary>The only one that there is.</summary>
    internal static TeamInstaceCoupleTpl? Bay => TemplateManager.GetTemplateData<TeamInstaceCoupleData>()?.GetData().FirstOrDefault();

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("ButtonJoin"), OnJumpTeam);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        _bay = Bay;
        // Without a role or a bay nothing is followed and the texts stay as they are.
        if (Role is not { } role || _bay is null)
            return;
        Follow(ShowInstanceInfo, role.teamInsChallengeRecordData);
        ShowInstanceInfo();
        if (role.teamID != 0)
            MessageHandler.OnLogicTeamAutoMatch(0, _bay.TeamType);
    }

    public void ShowInstanceInfo()
    {
        if (Role is not { teamInsChallengeRecordData: var today } || _bay is null)
            return;
        // Free and bought attempts less the used ones, over the free ones alone: 2 free, 1 bought
        // and none used give 3/2.
        Write("TextRemainingTimes", Local("DailyTimes", $"{_bay.FreeTime + today.GetBuyTimesByInsType(Couple) - today.GetTotalTimesByInsType(Couple)}/{_bay.FreeTime}"));
        Child<ItemRow>("RewardRoot").ShowKinds(_bay.RewardID);
    }

    /// <summary>Goes, or helps the two to be a team.</summary>
    void OnJumpTeam()
    {
        if (Role is not { } role || _bay is not { TeamType: var target })
            return;
        // The checks build on each other: a marriage, a team, members in its list, then the
        // partner among them. The first thing missing ends the click with a message or a question,
        // and only with all of them met is the start requested.
        if (role.marryName.Length == 0)
            SystemText.ShowNoneSystemText("NoMarriage", 2);
        else if (role.teamID == 0)
            Ask(Local("578"), () => MessageHandler.OnLogicTeamCreate(target));
        else if (role.GetTeamMemberList().Count == 0)
            Ask(Local("MarryZone1"), () =>
            {
                MessageHandler.OnLogicTeamInvite(role.marryName);
                MessageHandler.OnLogicTeamSetObjectID(target);
                UIManager.CreatePanel<MyTeamPanel>();
            });
        else if (!role.CheckMarriedMember())
            SystemText.ShowNoneSystemText("MarryZone2", 2);
        else if (_request.Begin())
            MessageHandler.OnRequestInstanceZoneStart(Couple, _bay.ID, bTeam: true);
    }

    static void Ask(string text, Action then) => SystemPrompt.ShowMsgBox("", text, PromptType.Style.CANCEL_OK, _ => then(), sureText: "573");
}

/// <summary>On the main screen in the bay: how many are beaten, of how many.</summary>
public sealed class MarryZonePanel : SubPanelLogic
{
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role is not { teamAdventure: var adventure })
            return;
        Listeners.Add(adventure.Progressed, at => RefreshKillMonster(at.Kills));
        // Draws the kills made so far, without waiting for the next progress.
        RefreshKillMonster(adventure.Kills);
    }

    /// <summary>
    /// Without a bay the part after the slash stays empty, as in 5/.
    /// </summary>
    public void RefreshKillMonster(int kills) => Write("txt_Content", $"{kills}/{MarryZoneEnterPanel.Bay?.KillNum}");
}
