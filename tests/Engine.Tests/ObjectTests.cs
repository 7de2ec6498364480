/*
 * Checks the life of scene objects and their scripts: hooks, copies, templates, parents,
 * operations and routines. Probe writes each hook it receives into one static list, and the tests
 * compare that list with the expected order. Counted does no more than count frames. Both fixtures
 * destroy the scene before each test, since objects are held in static state, and tests move time
 * on by hand with Loop.Frame.
 */
namespace Vela.Engine.Tests;

public class Probe : Script
{
    /// <summary>
    /// Shared by all probes, so that the order of calls between objects can be seen; the name of
    /// the object stands before each entry.
    /// </summary>
    public static readonly List<string> Calls = [];
    [Authored] public SceneObject? Target { get; set; }
    [Authored] public Probe? Friend { get; set; }
    [Authored] public List<int>? Numbers { get; set; }
    [Authored] public string Word { get; set; } = "";
    public object? Heard;

    void Note(string what) => Calls.Add($"{name}.{what}");
    protected override void Created() => Note("created");
    protected override void Enabled() => Note("enabled");
    protected internal override void FirstFrame() => Note("first");
    protected internal override void Frame() => Note("frame");
    protected override void Disabled() => Note("disabled");
    protected override void Destroyed() => Note("destroyed");
    /// <summary>
    /// The attribute makes the method reachable by its name through SceneObject.Call, private as it
    /// is.
    /// </summary>
    [Operation] void Hear(object? argument) => Heard = argument;
}

/// <summary>
/// Used where memory is measured: a Probe would make a new string at each hook and spoil the count.
/// </summary>
public class Counted : Script
{
    public int Frames;
    protected internal override void Frame() => Frames++;
}

public class ObjectTests
{
    [SetUp]
    public void Clean()
    {
        SceneObject.DestroyScene();
        // Comes after the scene is destroyed, because probes that go with it may still note their
        // last hooks.
        Probe.Calls.Clear();
        // Templates name their classes as text, and Probe has to be known before one is read.
        Classes.Register(typeof(Probe).Assembly);
    }

    [Test]
    public void ADestroyedObjectEqualsNullAtOnceWithAllBelowIt()
    {
        var parent = new SceneObject("Parent");
        var child = new SceneObject("Child");
        child.transform.SetParent(parent.transform);
        var probe = child.Add<Probe>();
        var place = child.transform;
        EngineObject.DestroyNow(parent);
        Assert.Multiple(() =>
        {
            // The array is of EngineObject so that its own == is used, under which a destroyed
            // object equals null. The references themselves are not null, so Is.Null would fail on
            // them.
            Assert.That(new EngineObject[] { parent, child, probe, place }.All(o => o == null));
            // Alive turns a destroyed object into a real null, which Is.Null can see.
            Assert.That(probe.Alive(), Is.Null);
            Assert.That(Probe.Calls, Is.EqualTo(new[] { "Child.created", "Child.enabled", "Child.disabled", "Child.destroyed" }));
            Assert.That(SceneObject.Roots, Is.Empty);
        });
    }

    [Test]
    public void ScriptsThatComeAndGoBetweenTwoFramesTakeNoMoreRoom()
    {
        Counted[] scripts = [.. Enumerable.Range(0, 40).Select(static _ => new SceneObject().Add<Counted>())];
        Loop.Frame(.1f);
        void ComeAndGo(int times)
        {
            for (var i = 0; i < times; i++)
                foreach (var script in scripts.AsSpan(10))
                {
                    script.enabled = false;
                    script.enabled = true;
                }
        }
        // A first run lets lists grow and code settle, so that the measured run counts what each
        // change costs by itself.
        ComeAndGo(100);
        var before = GC.GetAllocatedBytesForCurrentThread();
        ComeAndGo(1000);
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero);
        scripts[20].enabled = false;
        Loop.Frame(.1f);
        // Every script had one frame before the changes and gets one more after them, however
        // often it was switched; number 20 is off by then and stays at 1.
        Assert.That(scripts.Select(static s => s.Frames), Is.EqualTo(scripts.Select((_, i) => i == 20 ? 1 : 2)));
    }

    [Test]
    public void HooksWaitUntilTheWholeLineOfParentsIsActive()
    {
        var parent = new SceneObject("P");
        parent.SetActive(false);
        var child = new SceneObject("C");
        child.transform.SetParent(parent.transform);
        // Under a parent that is asleep not even Created is called, though the child itself is
        // active.
        child.Add<Probe>();
        Loop.Frame(.1f);
        Assert.That(Probe.Calls, Is.Empty);
        parent.SetActive(true);
        Loop.Frame(.1f);
        parent.SetActive(false);
        Loop.Frame(.1f);
        // The first frame after waking brings both first and frame. The last Loop.Frame adds
        // nothing, as the script was disabled before it.
        Assert.That(Probe.Calls, Is.EqualTo(new[] { "C.created", "C.enabled", "C.first", "C.frame", "C.disabled" }));
    }

    [Test]
    public void ACopyPointsIntoItself()
    {
        var original = new SceneObject("A");
        var child = new SceneObject("B");
        child.transform.SetParent(original.transform);
        var outside = new SceneObject("Outside");
        var a = original.Add<Probe>();
        var b = child.Add<Probe>();
        (a.Target, a.Friend, a.Numbers, b.Target) = (child, b, [1, 2], outside);
        var copy = EngineObject.Copy(original).Get<Probe>()!;
        Assert.Multiple(() =>
        {
            Assert.That(copy.Target!.transform.parent, Is.SameAs(copy.transform));
            // References within the copied tree lead to the copies, those that lead out of it
            // stay, and the list is a new one with the same numbers.
            Assert.That(copy.Friend!.sceneObject, Is.SameAs(copy.Target));
            Assert.That(copy.Friend!.Target, Is.SameAs(outside));
            Assert.That(copy.Numbers, Is.EqualTo(new[] { 1, 2 }).And.Not.SameAs(a.Numbers));
        });
    }

    [Test]
    public void ATemplateSleepsUntilItIsCopied()
    {
        // The type of the property decides what "#1" means: for Target the object at index 1, for
        // Friend the Probe on that object, for Word plain text.
        var template = Template.Read("""
            {"objects":[
              {"name":"Root","place":{"localPosition":[1,2,3]},"parts":[{"class":"Probe","Target":"#1","Friend":"#1","Word":"#1"}]},
              {"name":"Leaf","parent":0,"active":false,"parts":[{"class":"Probe","Numbers":[7]}]}]}
            """u8.ToArray(), (_, _) => null);
        Loop.Frame(.1f);
        Assert.That(Probe.Calls, Is.Empty);
        var parent = new SceneObject("Parent");
        var copy = EngineObject.Copy(template, parent.transform);
        var probe = copy.Get<Probe>()!;
        Assert.Multiple(() =>
        {
            Assert.That(copy.transform.position, Is.EqualTo(new Vector3(1, 2, 3)));
            Assert.That(probe.Target!.activeInHierarchy, Is.False);
            Assert.That(probe.Friend!.Numbers, Is.EqualTo(new[] { 7 }));
            Assert.That(probe.Word, Is.EqualTo("#1"));
            // The leaf is inactive in the template and stays so in the copy, so its hooks are
            // silent. The template itself isn't among the roots.
            Assert.That(Probe.Calls, Is.EqualTo(new[] { "Root.created", "Root.enabled" }));
            Assert.That(SceneObject.Roots, Is.EqualTo(new[] { parent }));
        });
    }

    /// <summary>
    /// A misspelt key must fail with the class and the key in the message, not be passed over.
    /// </summary>
    [Test]
    public void AnUnknownValueNamesItsClass() => Assert.That(() => Template.Read(
        """{"objects":[{"name":"X","parts":[{"class":"Probe","Nmbers":[]}]}]}"""u8.ToArray(), (_, _) => null),
        Throws.TypeOf<FormatException>().With.Message.Contains("Probe").And.Message.Contains("Nmbers"));

    [Test]
    public void ReparentingKeepsThePlaceInTheWorld()
    {
        var parent = new SceneObject("P").transform;
        (parent.position, parent.eulerAngles, parent.localScale) = (new(5, 0, 0), new(0, 90, 0), new(2));
        var child = new SceneObject("C").transform;
        (child.position, child.eulerAngles) = (new(1, 2, 3), new(10, 20, 30));
        // Keeps the place in the world unless told otherwise, so the local values are worked out
        // anew: under a parent of scale 2 the child's own becomes .5.
        child.SetParent(parent);
        Assert.Multiple(() =>
        {
            Assert.That(Vector3.Distance(child.position, new(1, 2, 3)), Is.LessThan(1e-4));
            Assert.That(Vector3.Distance(child.eulerAngles, new(10, 20, 30)), Is.LessThan(1e-2));
            Assert.That(Vector3.Distance(child.localScale, new(.5f)), Is.LessThan(1e-4));
            // Facing north and turned by 90 degrees, one looks east.
            Assert.That(Vector3.Distance(parent.forward, Vector3.UnitX), Is.LessThan(1e-5));
        });
        parent.position = default;
        // The parent moved by -5 along X and takes the child with it, from 1 to -4.
        Assert.That(Vector3.Distance(child.position, new(-4, 2, 3)), Is.LessThan(1e-4));
    }

    /// <summary>
    /// The path starts below the object that is asked and names one child per step, so "B b" alone
    /// misses the grandchild. A slash at the end does no harm, and inactive children are found too.
    /// </summary>
    [TestCase("A/B b", "B b")]
    [TestCase("A/B b/", "B b")]
    [TestCase("A", "A")]
    [TestCase("A/none", null)]
    [TestCase("B b", null)]
    public void ChildrenAreFoundByPath(string path, string? found)
    {
        var root = new SceneObject("Root");
        var a = new SceneObject("A");
        a.transform.SetParent(root.transform);
        var b = new SceneObject("B b");
        b.transform.SetParent(a.transform);
        b.SetActive(false);
        Assert.That(root.transform.Find(path)?.name, Is.EqualTo(found));
    }

    [Test]
    public void OperationsAreCalledByName()
    {
        var probe = new SceneObject("X").Add<Probe>();
        // ToString exists on the script but isn't marked as an operation, so the call reports
        // false.
        Assert.That(probe.sceneObject.Call("Hear", 5) && !probe.sceneObject.Call("ToString"));
        Assert.That(probe.Heard, Is.EqualTo(5));
    }
}

/// <summary>
/// Checks when routines go on, what value they hand over and when they end.
/// </summary>
public class RoutineTests
{
    readonly List<string> _log = [];
    Probe _owner = null!;

    [SetUp]
    public void Start()
    {
        SceneObject.DestroyScene();
        _log.Clear();
        _owner = new SceneObject("Owner").Add<Probe>();
    }

    /// <summary>
    /// Yielding null waits for a frame; the last value yielded is the one a routine passes on.
    /// </summary>
    IEnumerator Inner()
    {
        yield return null;
        yield return "result";
    }

    IEnumerator Outer()
    {
        _log.Add("start");
        yield return Inner();
        _log.Add("inner done");
        yield return Wait.Seconds(1);
        _log.Add("waited");
    }

    [Test]
    public void StepsRunInnerOnesFirstAndWaitInGameTime()
    {
        var routine = _owner.StartRoutine(Outer());
        // The routine runs up to its first wait inside StartRoutine, before any frame is played.
        Assert.That(_log, Is.EqualTo(new[] { "start" }));
        Loop.Frame(.1f);
        Loop.Frame(.1f);
        Assert.That(_log[^1], Is.EqualTo("inner done"));
        // With the scale at 0 even a frame of five seconds adds no game time, so the wait of one
        // second isn't over. At scale 1 a frame of 1.1 is enough.
        Clock.Scale = 0;
        Loop.Frame(5);
        Assert.That(routine.Done, Is.False);
        Clock.Scale = 1;
        Loop.Frame(1.1f);
        Assert.That(routine.Done && _log[^1] == "waited");
    }

    [Test]
    public void TheValueOfInnerStepsIsHandedOn()
    {
        var routine = Routine.Run(Wrap());
        for (var i = 0; i < 4; i++)
            Loop.Frame(.1f);
        // Wrap yields no value of its own, so "result" has come up from Inner.
        Assert.That(routine.Done && routine.Value is "result");

        IEnumerator Wrap() { yield return Inner(); }
    }

    [Test]
    public void ARoutineEndsWithItsObject()
    {
        var routine = _owner.StartRoutine(Outer());
        _owner.sceneObject.SetActive(false);
        // No frame is played in between: switching the object off ends the routine at once.
        Assert.That(routine.Done);
    }
}
