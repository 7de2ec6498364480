namespace Vela.Client;

/// <summary>How the role comes back to life, as the server is asked.</summary>
public enum ReviveRule
{
    NONE_REVIVE = -1,
    /// <summary>As another player's skill offers.</summary>
    SKILL_REVIVE,
    NEARBY_REVIVE,
    /// <summary>In place, for an item or for money.</summary>
    ITEM_LOCAL_REVIVE,
    /// <inheritdoc cref="ITEM_LOCAL_REVIVE"/>
    GOLD_LOCAL_REVIVE,
    MOVE_BORN_REVIVE,
    SWITCH_SCENE_REVIVE,
    TEAM_NO_REVIVE,
    MAX_REVIVE_NUM,
}

public static partial class MessageHandler // the role is dead, and may come back
{
    public static List<string>? deadDeailScene;

    const string Revived = "372", TooLittleGold = "305";

    /// <summary>Asks to come back to life.</summary>
    public static bool OnLogicRequestDeadInfo(int kind)
    {
        Config.bRevived = (ReviveRule)kind is ReviveRule.ITEM_LOCAL_REVIVE or ReviveRule.GOLD_LOCAL_REVIVE;
        return GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_REVIVE, [(int)ReviveC2SMsg.CS_REQUEST_REVIVE, kind]);
    }

    /// <summary>Asks who has killed the role lately.</summary>
    public static bool OnLogicRequestDeadInfo() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_REVIVE, [(int)ReviveC2SMsg.CS_REQUEST_DEAD_INFO]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_REVIVE)]
    static void OnDeadPrompt(int id, ValueList args, object? context)
    {
        switch ((ReviveS2CMsg)args.GetInt32(0, 0))
        {
            case ReviveS2CMsg.SC_DEAD_PANEL:
                PromptDead(args);
                break;
            case ReviveS2CMsg.SC_REV_DEAD_INFO:
                ObjectManager.mRole?.SetDeadDetilInfo(DeadDetailInfo.ReadAll(args, first: 2));
                break;
            case ReviveS2CMsg.SC_SKILL_REVIVE:
                UIManager.HideAllPanel(all: false);
                UIManager.CreatePanel<DeadPromptPanel>(true, [DeadPromptPanel.ReviveType.SKILL_REVIVE, args.GetWideStr(1, "")]);
                break;
            case ReviveS2CMsg.SC_MOVE_TO_BORN_POINT:
                UIManager.HideAllPanel(all: false);
                if (!IsInTeamArena)
                    UIManager.CreatePanel<DeadPromptPanel>(true, [DeadPromptPanel.ReviveType.BATTLE_PUBLIC_REVIVE, args.GetObject(1, ObjectID.zero).ToString()]);
                break;
        }
    }

    /// <summary>What the prompt is opened with; none where there is nothing to choose.</summary>
    internal static Args? LastDeath { get; private set; }

    static void PromptDead(ValueList args)
    {
        var killerKind = args.GetInt32(2, 0);
        var killer = killerKind == DeadPromptPanel.ByPlayer ? args.GetWideStr(3, "") : args.GetString(3, "");
        if (killerKind == DeadPromptPanel.ByPlayer && GameConfigManager.GetStrVal("DeadDetailScenes").Split(',').Contains(GameSceneManager.sceneID.ToString()))
            ObjectManager.mRole?.ShowDeadDetailTip();
        UIManager.HideAllPanel(all: false);
        var rule = DeadPromptPanel.RuleOfScene();
        LastDeath = IsInTeamArena || rule == DeadPromptPanel.SceneReviveType.NO_REVIVE ? null : [DeadPromptPanel.ReviveType.NORMAL_REVIVE, args.GetInt64(1, 0), killer, killerKind];
        if (LastDeath is not { } death)
            return;
        if (PayByItself(rule))
            DeadPromptPanel.OpenIfStillDead();
        else
            UIManager.CreatePanel<DeadPromptPanel>(true, death);
    }

    /// <summary>There the server brings all back by itself.</summary>
    static bool IsInTeamArena => ObjectManager.mRole is { IsInTeamArena: true };

    /// <summary>Whoever has chosen so rises for gold without being asked, where gold helps.</summary>
    static bool PayByItself(DeadPromptPanel.SceneReviveType rule)
    {
        if (ObjectManager.mRole is not { autoRiviveValue: true } role || rule is not (DeadPromptPanel.SceneReviveType.NORMAL_REVIVE or DeadPromptPanel.SceneReviveType.ACTIVITY_REVIVE))
            return false;
        if (!role.CanPayRevival)
        {
            SystemText.ShowNoneSystemText(TooLittleGold, 2);
            return false;
        }
        SystemText.ShowNoneSystemText(Revived, 2);
        return OnLogicRequestDeadInfo((int)ReviveRule.GOLD_LOCAL_REVIVE);
    }
}
