using Vela.Client.Core;
using static Vela.Client.MessageDefine;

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
    const string DeadPrompt = "DeadPromptPanel";

    /// <summary>Asks to come back to life.</summary>
    public static bool OnLogicRequestDeadInfo(int kind)
    {
        if ((ReviveRule)kind is ReviveRule.ITEM_LOCAL_REVIVE or ReviveRule.GOLD_LOCAL_REVIVE)
            Config.bRevived = true;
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
            case ReviveS2CMsg.SC_SKILL_REVIVE:
                ShowDeadPrompt([DeadPromptPanel.ReviveType.SKILL_REVIVE, args.GetWideStr(1, "")]);
                break;
        }
    }

    static void PromptDead(ValueList args)
    {
        var killerKind = args.GetInt32(2, 0);
        var killer = killerKind == DeadPromptPanel.ByPlayer ? args.GetWideStr(3, "") : args.GetString(3, "");
        if (DeadPromptPanel.RuleOfScene() == DeadPromptPanel.SceneReviveType.NO_REVIVE)
            UIManager.HideAllPanel(all: false);
        else
            ShowDeadPrompt([DeadPromptPanel.ReviveType.NORMAL_REVIVE, args.GetInt64(1, 0), killer, killerKind]);
    }

    static void ShowDeadPrompt(Args what)
    {
        UIManager.HideAllPanel(all: false);
        UIManager.CreatePanel(DeadPrompt, true, false, what);
    }
}
