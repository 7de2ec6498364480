/*
 * Checks Instance, a static registry with one object per type. It makes plain objects when they
 * are first asked for, but hands out scripts only once they are set. Each test starts by clearing
 * it, since entries outlast a test.
 */
namespace Vela.Client.Tests.Util;

public class InstanceTests
{
    class Plain;
    class Tool : Script;
    class ToolOfOurs : Tool;

    [SetUp]
    public void Start() => Instance.ClearAll();

    [Test]
    public void PlainObjectsAreMadeOnDemandAndScriptsRegister()
    {
        var made = Instance.Get<Plain>();
        Assert.That(Instance.Get<Plain>(), Is.SameAs(made).And.Not.Null);
        Instance.Clean<Plain>();
        Assert.That(Instance.Get<Plain>(), Is.Not.SameAs(made).And.Not.Null);

        Assert.That(Instance.Get<Tool>(), Is.Null);
        // Asking for a missing script must not leave an entry behind.
        Assert.That(Instance.Contains<Tool>(), Is.False);
        Assert.That(Instance.Get<ToolOfOurs>(), Is.Not.Null); // not a script of its own right

        // A null that was set counts as an entry, so Get returns it instead of making a new
        // object.
        Instance.Set<Plain>(null);
        Assert.That(Instance.Get<Plain>(), Is.Null);
        Assert.That(Instance.Contains<Plain>(), Is.True);
    }

    [Test]
    public void ADestroyedScriptIsNoLongerThere()
    {
        var host = new SceneObject("Host");
        Instance.Set(host.Add<Tool>());
        // This gives CleanLogic a plain object to drop; the script set before must survive the
        // same call.
        Instance.Get<Plain>();
        Instance.CleanLogic();
        Assert.That(Instance.Contains<Plain>(), Is.False);
        Assert.That(Instance.Get<Tool>(), Is.Not.Null);

        EngineObject.DestroyNow(host);
        Assert.That(Instance.Get<Tool>(), Is.Null);
    }
}
