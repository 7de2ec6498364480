/*
 * Checks BindPropManager, which keeps callbacks by entity and property name and runs them when
 * that property is reported as changed. Bind adds a callback that notes its name, and Change
 * reports a property and returns the names in the order they ran. The manager is static, so Start
 * clears it before each test.
 */
namespace Vela.Client.Tests.Util;

public class BindPropManagerTests
{
    readonly List<string> _called = [];

    [SetUp]
    public void Start()
    {
        BindPropManager.Clear();
        _called.Clear();
    }

    BindPropManager.BindCallBackDelelage Bind(string prop, string name, Action? then = null)
    {
        void Call(IGameSceneObject? obj)
        {
            _called.Add(name);
            then?.Invoke();
        }
        BindPropManager.BindProp("1-2", prop, Call, FirstCall: false, null);
        // This delegate is a different object from the one bound above, but equal to it, having
        // the same method and the same captured variables. Unbinding therefore relies on equality,
        // not on identity.
        return Call;
    }

    string Change(string prop)
    {
        _called.Clear();
        BindPropManager.CallBackProp("1-2", prop, null);
        return string.Join(" ", _called);
    }

    [Test]
    public void TheLatestRunsFirstAndEachOnce()
    {
        var first = Bind("HP", "first");
        Bind("HP", "second");
        // Binding the same callback again adds no second entry and leaves its place unchanged.
        // FirstCall runs just this one at once.
        BindPropManager.BindProp("1-2", "HP", first, FirstCall: true, null);
        Assert.That(_called, Is.EqualTo(new[] { "first" }));
        Assert.That(Change("HP"), Is.EqualTo("second first"));
        Assert.That(Change("Level"), Is.Empty);
    }

    [Test]
    public void CallbacksMayComeGoAndFail()
    {
        // Declared first because the callback unbinds itself through this variable, which has its
        // value by the time the callback runs.
        BindPropManager.BindCallBackDelelage last = null!;
        Bind("HP", "first");
        Bind("HP", "second", () => throw new InvalidOperationException());
        last = Bind("HP", "last", () =>
        {
            BindPropManager.UnBindProp("1-2", "HP", last);
            Bind("HP", "new");
        });
        // What is bound during a round waits for the next one, where it runs first as the latest.
        // An exception in one callback does not keep the later ones from running.
        Assert.That(Change("HP"), Is.EqualTo("last second first"));
        Assert.That(Change("HP"), Is.EqualTo("new second first"));
    }

    /// <summary>
    /// The latest bound runs first, so "closes" removes "closed" before its turn. In the second
    /// round it unbinds what is already gone, which does no harm.
    /// </summary>
    [Test]
    public void WhoIsUnboundBeforeItsTurnHearsNothing()
    {
        Bind("HP", "first");
        var closed = Bind("HP", "closed");
        Bind("HP", "closes", () => BindPropManager.UnBindProp("1-2", "HP", closed));
        Assert.That(Change("HP"), Is.EqualTo("closes first"));
        Assert.That(Change("HP"), Is.EqualTo("closes first"));
    }

    /// <summary>
    /// The entity counts as bound while one property still has a callback. Unbinding twice returns
    /// false, as does binding without an entity.
    /// </summary>
    [Test]
    public void AnEntityIsForgottenWithItsLastCallback()
    {
        var hp = Bind("HP", "hp");
        var level = Bind("Level", "level");
        Assert.That(BindPropManager.UnBindProp("1-2", "HP", hp), Is.True);
        Assert.That(BindPropManager.UnBindProp("1-2", "HP", hp), Is.False);
        Assert.That(BindPropManager.IsHaveBind("1-2"), Is.True);
        BindPropManager.UnBindProp("1-2", "Level", level);
        Assert.That(BindPropManager.IsHaveBind("1-2"), Is.False);
        Assert.That(BindPropManager.BindProp(null, "HP", hp), Is.False);
    }
}
