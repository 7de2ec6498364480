/*
 * Hands the outcome of composing to ComposePanel if it is showing, and otherwise drops it; failure
 * just stops the run.
 */
namespace Vela.Client;

public static partial class MessageHandler // what was made
{
    static partial void OnComposed(bool isMade)
    {
        if (UIManager.GetPanelScript<ComposePanel>() is not { isShowing: true } panel)
            return;
        if (isMade)
        {
            panel.ShowComposeEff();
            panel.OnCompose();
        }
        else
            panel.StopRun();
    }
}
