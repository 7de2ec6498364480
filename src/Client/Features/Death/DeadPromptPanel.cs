namespace Vela.Client;

/// <summary>Tells the player who has killed the role, and how it can come back. Each kind of scene has a part of its own.</summary>
public partial class DeadPromptPanel : PanelLogic
{
    public enum ReviveType { NORMAL_REVIVE, SKILL_REVIVE, BATTLE_PUBLIC_REVIVE }
    /// <summary>How one comes back in a scene.</summary>
    public enum SceneReviveType { NORMAL_REVIVE, NO_REVIVE, BATTLE_REVIVE, SECRET_REVIVE, ACTIVITY_REVIVE, CROSS_REVIVE, CHAOS_REVIVE }

    /// <summary>The kind of a killer who is a player; all others are monsters.</summary>
    public const int ByPlayer = 2;

    const string ReviveTimer = "ReviveTimer", PointTimer = "BattleRepeatTime", LaterTimer = "StillDead", OwnDoing = "FellByOwnDoing";
    const int OpenSound = 33;

    UICommonBind[] _parts = [];
    UIText lblDesc = null!;

    public static SceneReviveType RuleOfScene()
    {
        var rule = 0;
        GameSceneManager.mScene?.QueryPropInt("ReviveType", ref rule);
        return (SceneReviveType)rule;
    }

    protected override bool ComesByItself => true;

    public override void OnInit()
    {
        lblDesc = Child<UIText>("Txt_word");
        InitField(Child<UICommonBind>("Field"));
        InitBattle(Child<UICommonBind>("Battlefield"));
        InitSpecial(Child<UICommonBind>("Special"));
        InitSecret(Child<UICommonBind>("Secret"));
        crossPart = Child<UICommonBind>("cross");
        _parts = [publicPart, battlePart, specialPart, secretPart, crossPart];
        InitChat();
    }

    /// <param name="showParams">What a <see cref="ReviveType"/> needs: the name of a skill or the ident of a place, or the message that explains the blow, the killer and his kind.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        SoundControl.PlayUIAudio(OpenSound);
        Forget();
        foreach (var part in _parts)
            part.sceneObject.SetActive(false);
        lblDesc.sceneObject.SetActive(true);
        switch (showParams)
        {
            case [ReviveType.NORMAL_REVIVE, var lesson, string killer, int killerKind]:
                ShowByRule(killer, killerKind);
                lblDesc.text += Advice(killer, killerKind, lesson as long? ?? 0);
                break;
            case [ReviveType.SKILL_REVIVE, string skill]:
                ShowSkillDead(skill);
                break;
            case [ReviveType.BATTLE_PUBLIC_REVIVE, string place]:
                ShowBattlePublicDead(place);
                break;
        }
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    void ShowByRule(string killer, int killerKind)
    {
        switch (RuleOfScene())
        {
            case SceneReviveType.NORMAL_REVIVE: ShowPublicSceneDead(killer, killerKind); break;
            case SceneReviveType.BATTLE_REVIVE: ShowBattleSceneDead(killer, killerKind); break;
            case SceneReviveType.SECRET_REVIVE: ShowSecretDead(killer, killerKind); break;
            case SceneReviveType.ACTIVITY_REVIVE: ShowSpecialSceneDead(killer, killerKind); break;
            case SceneReviveType.CROSS_REVIVE: ShowCrossDead(killer, killerKind); break;
            case SceneReviveType.CHAOS_REVIVE: ShowChaosSceneDead(killer, killerKind); break;
        }
    }

    protected override void OnLeave()
    {
        Forget();
        CloseChat(slides: false);
    }

    /// <summary>What belongs to one opening ends.</summary>
    void Forget()
    {
        TimerManager.Destroy(ReviveTimer);
        TimerManager.Destroy(PointTimer);
        TimerManager.Destroy(LaterTimer);
        ForgetItem();
        ForgetCost();
    }

    // What the parts share

    /// <summary>Who has killed the role, in the words for a player or a monster. For its own doing nobody else is blamed.</summary>
    static string Blame(string killer, int killerKind, string byPlayer, string byMonster) =>
        killerKind != ByPlayer ? Local(byMonster, GetString(killer, StringType.NpcName))
        : killer == Role?.Name ? Local(OwnDoing)
        : Local(byPlayer, killer);

    /// <summary>What would have helped against a beast, on a line of its own: the player's hand, an answer to its blow, or better gear. Some answers take a second line.</summary>
    static string Advice(string killer, int killerKind, long lesson)
    {
        var advice = killerKind == ByPlayer || Role is not { } role ? null
            : role.FellByItself && IsGreat(killer) ? "AutoBeatsNoBoss"
            : HasString(lesson.ToString(), StringType.CommonLocal) ? lesson.ToString()
            : RuleOfScene() is SceneReviveType.NORMAL_REVIVE or SceneReviveType.ACTIVITY_REVIVE ? role.AdviceOnGear() : null;
        var more = $"{advice}Fallen";
        return advice is null ? "" : "\n" + Local(advice, Role!.Name) + (HasString(more, StringType.CommonLocal) ? "\n" + Local(more) : "");
    }

    /// <summary>A boss, or a beast with a name.</summary>
    static bool IsGreat(string npc) => NpcData.GetTpl(TemplateUtilTools.IntParse(npc)) is { NpcType: 2 or 3 or 8 };

    /// <summary>What would have brought the role back at once may be refused, or come too late: then there are the usual ways, unless it was asked something else meanwhile.</summary>
    internal static void OpenIfStillDead()
    {
        const float secondsToRise = 3;
        TimerManager.AddDelayTimer(LaterTimer, secondsToRise, static _ =>
        {
            if (Role is { IsDead: true } && MessageHandler.LastDeath is { } death)
                UIManager.CreatePanel<DeadPromptPanel>(true, death);
        });
    }

    static void Ask(ReviveRule how) => MessageHandler.OnLogicRequestDeadInfo((int)how);

    void Show(UICommonBind part, string description)
    {
        part.sceneObject.SetActive(true);
        lblDesc.text = description;
    }

    /// <param name="format">Of the seconds that are left.</param>
    void CountDown(UIText label, long seconds, string format, Action? ended)
    {
        StopCounting(label);
        label.sceneObject.SetActive(true);
        TimerManager.AddTimerCount(ReviveTimer, Math.Max(seconds, 0), (left, _) =>
        {
            if (!this.IsAlive())
                return;
            label.text = Local(format, left);
            if (left > 0)
                return;
            StopCounting(label);
            ended?.Invoke();
        });
    }

    static void StopCounting(UIText label)
    {
        TimerManager.Destroy(ReviveTimer);
        label.sceneObject.SetActive(false);
    }
}
