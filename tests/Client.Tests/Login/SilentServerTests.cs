namespace Vela.Client.Tests.Login;

/// <summary>A server that doesn't answer, as while it is busy: whatever the player presses, nothing is asked for again and again.</summary>
public class SilentServerTests : OwnServerTests
{
    [Test]
    public void NothingIsAskedForWithoutEnd()
    {
        Tell(() => ServerRole.Object.Set("Level", 60));
        foreach (var function in Enum.GetValues<CRoleObject.AFMFunction>())
            Open(function);
        foreach (var panel in TemplateManager.GetTemplateData<UiPanelData>()!.GetAll().Select(static row => row.ID).ToArray())
        {
            UIManager.CreatePanel(panel, true, false, null);
            _game.Run(1);
            if (UIManager.GetPanelScript(panel) is not { isShowing: true } shown)
                continue;
            foreach (var button in shown.sceneObject.All<Button>())
                if (button.IsAlive() && button.sceneObject.activeInHierarchy)
                    button.onClick.Raise();
            _game.Run(1);
            LookFor($"{panel} is open", seconds: 4);
            UIManager.HidePanel(panel);
        }
        LookFor("all is closed", seconds: 25);
        _game.TakeErrors(); // of panels that nobody opens without saying what they shall show
    }

    void LookFor(string when, double seconds)
    {
        Asked.Clear();
        _game.Run(seconds);
        Assert.That(_game.InWorldAs, Is.EqualTo("Ann"), when);
        Assert.That(Asked.CountBy(static asked => asked).Where(static asked => asked.Value > 2), Is.Empty, when);
    }
}
