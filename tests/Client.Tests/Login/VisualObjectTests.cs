/*
 * Checks that a registered object takes on a state for some milliseconds, with the time left
 * written after its text, and afterwards gets back its visibility, use and text.
 */
namespace Vela.Client.Tests.Login;

public class VisualObjectTests
{
    const string Button = "button";

    [TestCase(1, true, true)]
    [TestCase(2, false, false)]
    [TestCase(3, true, false)]
    [TestCase(5, true, true)]
    [TestCase(6, false, true)]
    public void AnObjectIsChangedForAWhile(int flag, bool shows, bool works)
    {
        var go = new SceneObject("button", ui: true);
        var control = go.Add<Selectable>();
        var text = go.Add<Text>();
        text.text = "Begin";
        var controller = new GameVisualObjectController();
        controller.RegisterVisualObject(Button, go);
        controller.OnSetUIState(Button, flag, 3000, bAppendText: true);
        Assert.That((go.activeSelf, control.interactable), Is.EqualTo((shows, works)));
        controller.Step(2100);
        Assert.That(text.text, Is.EqualTo("Begin(2s)"));

        // The second change begins while the first has 900 ms left, so what comes back must be the
        // state before both. Flag 3 ends by removal, the others by time.
        controller.OnSetUIState(Button, 2, 9000, bAppendText: false);
        if (flag == 3)
            controller.RemoveVisualObject(Button);
        else
            controller.Step(9000);
        Assert.That((go.activeSelf, control.interactable, text.text), Is.EqualTo((true, true, "Begin")), "all as before, whichever ends first");
    }
}
