/*
 * Follows a team's instance from the vote to the rewards, as the server's messages arrive.
 * OnMsgStartTeamInstanceZone fills teamAdventure, shows it on the main panel with a clock and
 * starts the automatic fighting; later messages write stage and grade to the same object. Damage
 * and the adventure's number go out through delegates, so listeners need not be known here.
 * OnMsgAccountInstance opens the reward page, while OnMsgEndInstance and OnMsgInstanceDelayQuit
 * show the way out on the main panel if it is alive.
 */
using static Vela.Client.SoundControl;

namespace Vela.Client;

public partial class CRoleObject // adventures of its team
{
    const int SecondsToSeeTheEnd = 5;

    [RoleTable(DataViewRecordNameDefine.teamInsChallengeRecordData)]
    public TeamInsChallengeRecordData teamInsChallengeRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.teamInsDropRecordData)]
    public TeamInsDropRecordData teamInsDropRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.teamInsPerfectRecordData)]
    public TeamInsPerfectRecordData teamInsPerfectRecordData { get; } = new();

    /// <summary>What it passes with its team just now.</summary>
    public TeamAdventure teamAdventure { get; } = new();

    /// <summary>What each of the team has done to the foes, who has done most first.</summary>
    public List<InstanceDamageInfo> DamageInfos { get; } = [];
    /// <summary>Gets a <see cref="TeamRankPanelParam"/> with that list.</summary>
    public UserDelegate DamageChangedDelegate { get; } = new();

    /// <summary>Gets the number that a server tells of the adventure.</summary>
    public UserDelegate OnTeamInstanceInfoChanged { get; } = new();

    /// <summary>
    /// The number is passed on and not kept, so whoever listens later misses it.
    /// </summary>
    public void OnMsgTeamInstanceZoneInfoChanged(ValueList args, int index) => OnTeamInstanceInfoChanged.ExecuteCalls([args.GetInt32(index, 0)]);

    internal static void HideTeamSet() => UIManager.HidePanel(nameof(TeamSetPanel));

    // All agree

    public void OnMsgTeamMebJoinInInstanceZone(ValueList args, int index) =>
        UIManager.CreatePanel<TeamSetPanel>(true, [args.GetInt32(index, 0), args.GetInt32(index + 1, 0)]);

    public void OnMsgInstanceTeamConfirm(ValueList args, int index)
    {
        var name = args.GetWideStr(index, "");
        UIManager.Tell<TeamSetPanel>(panel => panel.SetTeamState(name));
    }

    // It begins

    public void OnMsgStartTeamInstanceZone(ValueList args, int index)
    {
        // Must come before ShowAdventure, which gets its type and id from teamAdventure. It also
        // runs without a main panel, so the state is kept.
        teamAdventure.Begin(args.GetInt32(index, 0), args.GetInt32(index + 1, 0));
        if (mPlayerMainPanel.Alive() is { } main)
        {
            main.OnEnterTeamSecret();
            main.ShowAdventure((TeamInstanceType)teamAdventure.Type, teamAdventure.Id);
            main.ShowTimeDownPart(args.GetInt32(index + 2, 0), static () => AskToLeave(MessageHandler.OnRequestInstanceZoneGiveup));
        }
        HideTeamSet();
        DelayToHangUp();
    }

    /// <summary>Asks whether the player means to leave an adventure.</summary>
    internal static void AskToLeave(Action leave) =>
        SystemPrompt.ShowMsgBox("435", Local("120"), PromptType.Style.CANCEL_OK, _ => leave(), sureText: "573");

    /// <summary>Fights by itself from now on.</summary>
    public void DelayToHangUp() => HangUpCallBack([]);

    /// <summary>
    /// The panel gets the moment of the start, not the seconds left: at 1000 with 3 to wait it is
    /// 1003.
    /// </summary>
    public void OnMsgInstanceDelayStart(ValueList args, int index) =>
        UIManager.CreatePanel<CountDownPanel>(true, [UtilTools.GetTotleSeconds() + args.GetInt32(index, 0)]);

    // It goes on

    public void OnMsgRefreshStageInfo(ValueList args, int index) => teamAdventure.Progress(args.GetInt32(index, 0), args.GetInt32(index + 1, 0));

    public void OnMsgShowTeamInstanceZoneGrade(ValueList args, int index) => teamAdventure.Rate(args.GetInt32(index, 0), args.GetInt32(index + 1, 0));

    public void OnMsgRefreshDamageInfo(ValueList args, int index)
    {
        // Read writes into the one DamageInfos list, so it must run before the listeners are
        // called.
        InstanceDamageInfo.Read(args.GetWideStr(index, ""), DamageInfos);
        DamageChangedDelegate.ExecuteCalls([new TeamRankPanelParam { DamageInfos = DamageInfos }]);
    }

    // It ends

    public void OnMsgAccountInstance(ValueList args, int index)
    {
        var (reward, grade, type) = (args.GetInt32(index, 0), args.GetInt32(index + 1, 0), (TeamInstanceType)args.GetInt32(index + 2, 0));
        var result = new InstanceZoneRewardPanelParam();
        // Result and reward are the plain page, which Team_Demon_Palace keeps as it is. Team_Exp
        // and Team_Couple fill in result after page has taken it, which relies on the param being
        // a reference type.
        Args page = [result, reward];
        switch (type)
        {
            case TeamInstanceType.Team_Boss or TeamInstanceType.Team_Knowledge or TeamInstanceType.Team_God:
                page = [result, reward, grade];
                break;
            // For this kind alone two more values are read, the rate and the rank.
            case TeamInstanceType.Team_Exp:
                (result.insType, result.expRate, result.expRank) = ((int)SingleCoppyType.TeamExp, args.GetInt64(index + 3, 0), args.GetInt32(index + 4, 0));
                break;
            case TeamInstanceType.Team_Couple:
                result.insType = (int)SingleCoppyType.TeamMarry;
                break;
            case TeamInstanceType.Team_Demon_Palace:
                break;
            // A type without a case opens no page and plays no sound.
            default:
                return;
        }
        UIManager.CreatePanel<InstanceZoneRewardPanel>(true, page);
        PlaySpecAudio(SoundKind.InstanceZone, [job % 10, sex, result.isWin]);
    }

    public void OnMsgEndInstance(ValueList args, int index)
    {
        mPlayerMainPanel.Alive()?.ShowQuitFlag(SecondsToSeeTheEnd);
        UseHangUp(HangUpType.Stop);
    }

    /// <summary>
    /// Here the server sets the seconds, and the adventure's display goes too; the automatic
    /// fighting isn't touched.
    /// </summary>
    public void OnMsgInstanceDelayQuit(ValueList args, int index)
    {
        if (mPlayerMainPanel.Alive() is not { } main)
            return;
        main.ShowQuitFlag(args.GetInt32(index, 0));
        main.HideAdventure();
    }
}
