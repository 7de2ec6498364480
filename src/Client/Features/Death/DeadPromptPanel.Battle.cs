namespace Vela.Client;

public partial class DeadPromptPanel // the one choice of battles, of a friend's skill, and of a place that calls all back
{
    const string ComesBack = "292", Camp = "234", Accept = "233";

    UICommonBind battlePart = null!;
    UIText lblBattleCountDown = null!, lblBtn = null!;
    UIButton btnBattleRevive = null!;

    void InitBattle(UICommonBind part)
    {
        battlePart = part;
        (lblBattleCountDown, lblBtn, btnBattleRevive) = (part.Get<UIText>("Txt_time")!, part.Get<UIText>("Txt_Btn")!, part.Get<UIButton>("Btn_return")!);
    }

    void ShowBattleSceneDead(string killer, int killerKind) => ShowBattle(killer, killerKind, ReviveRule.MOVE_BORN_REVIVE);
    void ShowChaosSceneDead(string killer, int killerKind) => ShowBattle(killer, killerKind, ReviveRule.TEAM_NO_REVIVE);

    void ShowBattle(string killer, int killerKind, ReviveRule how)
    {
        Show(battlePart, Blame(killer, killerKind, "227", "256"));
        OfferOne(Camp, () => Ask(how), () =>
        {
            btnBattleRevive.sceneObject.SetActive(false);
            lblDesc.text = Local(ComesBack);
        });
    }

    /// <summary>Another player's skill would bring the role back at once.</summary>
    void ShowSkillDead(string skill)
    {
        Show(battlePart, Local("232", skill));
        OfferOne(Accept, AcceptHelp, null);
    }

    static void AcceptHelp()
    {
        Ask(ReviveRule.SKILL_REVIVE);
        OpenIfStillDead();
    }

    /// <summary>One button, which is taken when the time is over.</summary>
    void OfferOne(string caption, Action take, Action? ended)
    {
        lblBtn.text = Local(caption);
        btnBattleRevive.sceneObject.SetActive(true);
        BindButton(btnBattleRevive, () =>
        {
            StopCounting(lblBattleCountDown);
            take();
        });
        CountDown(lblBattleCountDown, GameConfigManager.GetIntVal("BattleReviveTime"), "228", () =>
        {
            ended?.Invoke();
            take();
        });
    }

    /// <summary>The server brings the role back when the place says; the client may not know it yet.</summary>
    void ShowBattlePublicDead(string place)
    {
        const float pause = .5f;
        lblDesc.sceneObject.SetActive(false);
        TimerManager.AddTimerRepeat(PointTimer, pause, _ =>
        {
            if (!this.IsAlive() || ObjectManager.FindObject(place)?.mDataObject is not { } point)
                return;
            TimerManager.Destroy(PointTimer);
            lblDesc.sceneObject.SetActive(true);
            btnBattleRevive.sceneObject.SetActive(false);
            Show(battlePart, Local(ComesBack));
            var time = 0L;
            point.QueryPropInt64("ReviveTime", ref time);
            CountDown(lblBattleCountDown, time - UtilTools.GetTotleSeconds(), "289", null);
        });
    }
}
