/*
 * Opens the struggle panel, lets fifteen seconds pass untouched, then raises its button and checks
 * that the panel is gone after about ten seconds more, whether or not other taps follow.
 */
namespace Vela.Client.Tests.World;

/// <summary>The struggle in a film: it waits for the player, and lets nobody wait for long.</summary>
public class StruggleTests : InWorldTests
{
    [TestCase(0)]
    [TestCase(.3)]
    [TestCase(.02)]
    public void ItWaitsForTheFirstTapAndEndsSoonAfterIt(double everySeconds)
    {
        UIManager.CreatePanel<QTEPanel>();
        _game.RunUntil(UIManager.HasPanel<QTEPanel>);
        _game.Run(15);
        var panel = UIManager.GetPanelScript<QTEPanel>();
        Assert.That(panel is { isShowing: true });
        var button = panel!.uiComBind!.Get<Button>("Button")!;
        button.onClick.Raise();
        // With everySeconds at 0 the first tap is the only one and the loop goes by whole seconds;
        // otherwise a tap follows each step while the button lives.
        for (var seconds = 0.0; seconds < 10 && UIManager.HasPanel<QTEPanel>(); seconds += everySeconds > 0 ? everySeconds : 1)
        {
            _game.Run(everySeconds > 0 ? everySeconds : 1);
            if (everySeconds > 0 && button.IsAlive())
                button.onClick.Raise();
        }
        Assert.That(UIManager.HasPanel<QTEPanel>(), Is.False);
    }
}
