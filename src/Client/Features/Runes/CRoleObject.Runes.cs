/*
 * Answers two messages about runes: one reports what taking runes apart brought, the other leads
 * the player with a full bag to the Decompose tab of BattlePatternPanel.
 */
namespace Vela.Client;

public partial class CRoleObject
{
    /// <summary>Runes were taken apart.</summary>
    public UserDelegate battlePatternCallback { get; } = new();

    public void OnBattlePatternResult(ValueList args, int index)
    {
        const int gained = 180200;
        // The listeners get no arguments: BattlePatternPanel reads the bag itself and lists it
        // anew, before the gain is told.
        battlePatternCallback.ExecuteCalls([]);
        SystemText.ShowNoneSystemText(gained, [args.GetInt64(index, 0)]);
    }

    /// <summary>The bag of runes is full.</summary>
    public void OnBattlePatternGotoDecompose(ValueList args, int index) =>
        Notices.Ask(NoticeKind.Happened, static () => SystemPrompt.ShowMsgBox("", Local("RuneMaxTip"), PromptType.Style.CANCEL_OK, static _ =>
        {
            // A panel that is showing only changes its tab. Otherwise the tab goes along as a
            // number, which OnOpen reads.
            if (UIManager.GetPanelScript<BattlePatternPanel>() is { isShowing: true } panel)
                panel.SwitchTab((int)BattlePatternPanel.BattlePatternTab.Decompose);
            else
                UIManager.CreatePanel<BattlePatternPanel>(true, [(int)BattlePatternPanel.BattlePatternTab.Decompose]);
        }, sureText: "573"));
}
