/*
 * Checks how toggles in a UIToggleGroup switch each other and what they tell their listeners.
 * Start builds a group with the toggles a, b and c, each of which notes its name with + or - in
 * _told. Tests change toggles and compare the notes, so both the order and repeated calls count.
 * The scene is destroyed before and after each test.
 */
namespace Vela.Client.Tests.UI;

public class ToggleTests
{
    readonly List<string> _told = [];
    UIToggleGroup _group = null!;
    UIToggle[] _toggles = null!;

    [SetUp]
    public void Start()
    {
        SceneObject.DestroyScene();
        _told.Clear();
        _group = new SceneObject("group", ui: true).Add<UIToggleGroup>();
        _toggles = [.. "abc".Select(name =>
        {
            var toggle = new SceneObject($"{name}", ui: true).Add<UIToggle>();
            toggle.group = _group;
            toggle.onValueChanged.Add(on => _told.Add($"{name}{(on ? '+' : '-')}"));
            return toggle;
        })];
    }

    [TearDown]
    public void End() => SceneObject.DestroyScene();

    /// <summary>
    /// Reading empties the list, so a value covers what happened since the last reading. In a tuple
    /// it must be read once only.
    /// </summary>
    string Told
    {
        get
        {
            var told = string.Join(" ", _told);
            _told.Clear();
            return told;
        }
    }

    [Test]
    public void TheLastOneOfAGroupStaysOnUnlessAllGoOff()
    {
        // Switching b on turns a off first. Switching the last one off is refused, but its
        // listener still hears "b+". SetAllTogglesOff gets past that rule and leaves
        // allowSwitchOff false.
        _toggles[0].isOn = true;
        _toggles[1].Submit();
        Assert.That(Told, Is.EqualTo("a+ a- b+"));
        _toggles[1].isOn = false;
        Assert.That((Told, _toggles[1].isOn), Is.EqualTo(("b+", true)));
        _group.SetAllTogglesOff();
        Assert.That((Told, _group.AnyTogglesOn(), _group.allowSwitchOff), Is.EqualTo(("b-", false, false)));
    }

    [Test]
    public void TheOneAtAnIndexIsSwitchedOnWhereNoneIs()
    {
        // Index 5 is out of range and gives the first toggle without switching it on. Index 1
        // switches b on, and as one is on then, index 2 gives b again and repeats its call.
        Assert.That((_group.GetToggleOn(5), Told), Is.EqualTo((_toggles[0], "")));
        Assert.That((_group.GetToggleOn(1), Told), Is.EqualTo((_toggles[1], "b+")));
        Assert.That((_group.GetToggleOn(2), Told), Is.EqualTo((_toggles[1], "b+")));
        // A toggle leaves the group when it is switched off as an object and joins again at the
        // end, so indexes can shift.
        _toggles[1].sceneObject.SetActive(false);
        Assert.That(_group.Members, Has.Count.EqualTo(2));
        _toggles[1].sceneObject.SetActive(true);
        Assert.That(_group.Members[2], Is.EqualTo(_toggles[1]));
    }

    /// <summary>
    /// A handler that returns true holds back Submit and both Switch methods, and b keeps its
    /// place.
    /// </summary>
    [Test]
    public void AGateKeepsAToggleOff()
    {
        var toggle = _toggles[0];
        (_toggles[1].isOn, toggle.onValueChangeHandler) = (true, () => true);
        _told.Clear();
        toggle.Submit();
        toggle.SwitchToggleOn();
        toggle.SwitchToggleOff();
        Assert.That((Told, toggle.isOn, _toggles[1].isOn), Is.EqualTo(("", false, true)));
        toggle.onValueChangeHandler = null;
        toggle.SwitchToggleOn();
        toggle.SwitchToggleOn();
        toggle.onValueChangeHandler = () => true;
        _group.allowSwitchOff = true;
        // Setting isOn passes the handler by, so a goes off although the gate is closed. The group
        // must allow it, as a is the last one on.
        toggle.isOn = false;
        Assert.That(Told, Is.EqualTo("b- a+ a+ a-"));
    }
}
