using static Vela.Client.DeadPromptPanel;

namespace Vela.Client;

/// <summary>Which ways back to life a scene has. The client offers them, and the server grants no others.</summary>
public static class ReviveRules
{
    public static ReadOnlySpan<ReviveRule> WaysOf(SceneReviveType scene) => scene switch
    {
        SceneReviveType.NORMAL_REVIVE => [ReviveRule.NEARBY_REVIVE, ReviveRule.ITEM_LOCAL_REVIVE, ReviveRule.GOLD_LOCAL_REVIVE],
        SceneReviveType.BATTLE_REVIVE => [ReviveRule.MOVE_BORN_REVIVE],
        SceneReviveType.SECRET_REVIVE => [ReviveRule.SWITCH_SCENE_REVIVE],
        SceneReviveType.ACTIVITY_REVIVE => [ReviveRule.NEARBY_REVIVE, ReviveRule.GOLD_LOCAL_REVIVE],
        SceneReviveType.CROSS_REVIVE => [ReviveRule.NEARBY_REVIVE],
        SceneReviveType.CHAOS_REVIVE => [ReviveRule.TEAM_NO_REVIVE],
        _ => [],
    };

    /// <summary>The currency and the amount for which one rises in place. Bound gold always does, too.</summary>
    public static (MoneyRecordData.CapitalType Type, int Amount) Cost(string cost) => cost.Split(':') is [var type, var amount]
        ? ((MoneyRecordData.CapitalType)TemplateUtilTools.IntParse(type), TemplateUtilTools.IntParse(amount))
        : (MoneyRecordData.CapitalType.CAPITAL_GOLD, 0);
}
