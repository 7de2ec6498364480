namespace Vela.Client;

/// <summary>Tells the player who has killed the role, and how it can come back.</summary>
public partial class DeadPromptPanel : PanelLogic
{
    public enum ReviveType { NORMAL_REVIVE, SKILL_REVIVE, BATTLE_PUBLIC_REVIVE }
    /// <summary>How one comes back in a scene.</summary>
    public enum SceneReviveType { NORMAL_REVIVE, NO_REVIVE, BATTLE_REVIVE, SECRET_REVIVE, ACTIVITY_REVIVE, CROSS_REVIVE, CHAOS_REVIVE }

    /// <summary>The kind of a killer who is a player; all others are monsters.</summary>
    public const int ByPlayer = 2;

    const string ReviveTimer = "ReviveTimer";
    const int OpenSound = 33;

    UIText lblDesc = null!;

    public static SceneReviveType RuleOfScene()
    {
        var rule = 0;
        GameSceneManager.mScene?.QueryPropInt("ReviveType", ref rule);
        return (SceneReviveType)rule;
    }

    public override void OnInit()
    {
        lblDesc = uiComBind!.Get<UIText>("Txt_word")!;
        InitField(uiComBind.Get<UICommonBind>("Field")!);
    }

    /// <param name="showParams">What a <see cref="ReviveType"/> needs: a skill's name, or a number, the killer and his kind.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        SoundControl.PlayUIAudio(OpenSound);
        switch (showParams)
        {
            case [ReviveType.NORMAL_REVIVE, _, string killer, int killerKind]:
                ShowPublicSceneDead(killer, killerKind);
                break;
            case [ReviveType.SKILL_REVIVE, string skill]:
                ShowSkillDead(skill);
                break;
        }
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        TimerManager.Destroy(ReviveTimer);
    }

    static void Ask(ReviveRule how) => MessageHandler.OnLogicRequestDeadInfo((int)how);
}
