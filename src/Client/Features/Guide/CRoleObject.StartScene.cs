namespace Vela.Client;

/// <summary>How the player gets on in the fight that a story may begin with.</summary>
public enum StartSceneMsg
{
    START_SCENE_CANCEL_WARING_SKILL_STOP = 0,
    START_SCENE_CANCEL_CONTROL_HP_STOP = 1,
    START_SCENE_CHANGE_NCP_RESOURCE = 3,
    START_SCENE_FORCE_LOCATE_POS = 4,
    START_SCENE_SKIP_START_SCENE = 5,
}

public partial class CRoleObject // that fight waits for the player, and tells the server when it goes on
{
    const float WarningEnds = 1, WarningIsTold = 2;

    /// <summary>What a warning had stopped goes on.</summary>
    public Action? CancelWarningSkillStopAction { get; set; }

    public void CancelWarningSkillStop()
    {
        TimerManager.AddDelayTimer("CancelWarningSkillStop", WarningEnds, _ => CancelWarningSkillStopAction?.Invoke());
        TimerManager.AddDelayTimer("CancelWarningSkillStop2", WarningIsTold, static _ => Tell(StartSceneMsg.START_SCENE_CANCEL_WARING_SKILL_STOP));
    }

    public void CancelControlHpStop() => Tell(StartSceneMsg.START_SCENE_CANCEL_CONTROL_HP_STOP);
    public void GuideQingGongEnd() => Tell(StartSceneMsg.START_SCENE_FORCE_LOCATE_POS);
    public void SkipBattleGuide() => Tell(StartSceneMsg.START_SCENE_SKIP_START_SCENE);
    public void ShowBattleGuideShanbiEff() { }

    static void Tell(StartSceneMsg what) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_STARTSCENE, [(int)what]);
}
