/*
 * Drives the helpers that put work off: the step loader, frame and named triggers, the worker
 * machine, coroutines and delayed calls. Start empties the static timers and hosts a TimerManager,
 * which End destroys. Most tests let callbacks write names into _done and compare what Frame
 * returns, so the expected texts show both the frame and the order in which things ran.
 */
namespace Vela.Client.Tests.Util;

/// <summary>Work that is spread over frames or waits for them.</summary>
public class SchedulingTests
{
    readonly List<string> _done = [];
    SceneObject _host = null!;

    [SetUp]
    public void Start()
    {
        TimerManager.ClearTimer();
        _done.Clear();
        _host = new SceneObject("Timers");
        _host.Add<TimerManager>();
    }

    [TearDown]
    public void End() => EngineObject.DestroyNow(_host);

    /// <summary>
    /// Runs one frame of 0.1 seconds and then the frame triggers, and returns what was noted
    /// meanwhile. Earlier notes are lost, so whatever a test wants to keep must be read before the
    /// next call.
    /// </summary>
    string Frame()
    {
        _done.Clear();
        Loop.Frame(0.1f);
        AsyncTrigger.UpdateFrameTrigger();
        return string.Join(" ", _done);
    }

    [Test]
    public void AStartEndsWhenItsSlowestStepHasEnded()
    {
        var loader = new UtilsLoader();
        Action slowEnd = null!;
        loader.AddCall("quick", done => { _done.Add("quick"); done(); });
        // The name is taken already, so this second step is dropped and the first one stays.
        loader.AddCall("quick", _ => _done.Add("never"));
        loader.AddCall("bad", _ => throw new InvalidOperationException());
        loader.AddCall("slow", done => { _done.Add("slow"); slowEnd = done; });
        loader.AddCall("last", done => { _done.Add("last"); done(); });
        loader.Call(() => _done.Add("complete"));
        var errors = Log.ErrorCount;

        // One step starts per frame. The empty second text is the step that throws: it is logged,
        // counts as ended and does not hold up the others. After the fifth frame the slow step
        // alone is outstanding.
        Assert.That(new[] { Frame(), Frame(), Frame(), Frame(), Frame() }, Is.EqualTo(new[] { "quick", "", "slow", "last", "" }));
        Assert.That(Log.ErrorCount, Is.EqualTo(errors + 1));
        slowEnd();
        // Ending a step twice must not complete the start twice.
        slowEnd();
        Assert.That(_done, Is.EqualTo(new[] { "complete" }));

        loader.Clear(); // as after a log-out, while the step of the first start still runs
        // The new callback is added to the one that has already ended, so the later slowEnd call
        // reports both. Neither belongs to the start that is running by then, and so neither may
        // complete it.
        loader.AddCall("slow", done => slowEnd += done);
        loader.Call(() => _done.Add("complete"));
        Frame();
        loader.Clear();
        loader.AddCall("slow", _ => { });
        loader.Call(() => _done.Add("too early"));
        slowEnd();
        Assert.That(_done, Is.Empty);
    }

    [Test]
    public void FrameTriggersCountDownInLateSteps()
    {
        void Add(int delay, string name, Action? then = null) => AsyncTrigger.CreateFrameTrigger(delay, args =>
        {
            _done.Add((string)args![0]!);
            then?.Invoke();
        }, [name]);
        Add(5, "five");
        Add(2, "two", () => Add(1, "from two"));
        Add(0, "none", () => throw new InvalidOperationException());
        Add(3, "three");

        // A delay of 2, 3 or 5 fires in frame 1, 2 or 4. The trigger added by "two" still fires in
        // the frame that added it, although "none" threw before it.
        Assert.That(new[] { Frame(), Frame(), Frame(), Frame() }, Is.EqualTo(new[] { "two none from two", "three", "", "five" }));
    }

    [Test]
    public void TasksRunInOrderSoManyInAFrame()
    {
        var machine = new WorkerMachine<string>();
        machine.Init(2);
        foreach (var task in new[] { "a", "b", "c", "d", "e" })
            machine.AddTask(task, _done.Add);
        string Step()
        {
            _done.Clear();
            machine.UpdateWork();
            return string.Concat(_done);
        }

        // A step runs the tasks taken by the step before and then takes up to two more. The first
        // has nothing to run but takes a and b, which is why deleting b no longer helps while d
        // can still be removed.
        Assert.That(Step(), Is.Empty);
        machine.DeleteTask("b"); // too late: it was taken
        machine.DeleteTask("d");
        Assert.That(new[] { Step(), Step(), Step() }, Is.EqualTo(new[] { "ab", "ce", "" }));
    }

    [Test]
    public void ARoutineHandsOnWhatItYieldedLast()
    {
        static IEnumerator Count()
        {
            yield return null;
            yield return "result";
        }
        CoroutineBehavior.StartCoroutineTask(Count(), value => _done.Add($"{value}"));
        // The routine must outlive the scene, so its host may not be among the destroyed objects.
        SceneObject.DestroyScene();
        for (var i = 0; i < 5 && _done.Count == 0; i++)
            Loop.Frame(0.1f);
        Assert.That(_done, Is.EqualTo(new[] { "result" }));

        var stopped = CoroutineBehavior.StartCoroutineTask(Count(), _ => _done.Add("never"));
        CoroutineBehavior.StopAllCoroutineTask();
        Frame();
        Assert.That((stopped.Done, Frame()), Is.EqualTo((true, "")));
    }

    [Test]
    public void WaitsOfTheSameLengthAreOneObject()
    {
        var half = Yielders.GetWaitForSeconds(0.5f);
        // Lengths that differ by 0.000005 seconds share one object; a tenth of a second more gives
        // another.
        Assert.That(Yielders.GetWaitForSeconds(0.500005f), Is.SameAs(half));
        Assert.That(Yielders.GetWaitForSeconds(0.6f), Is.Not.SameAs(half));
    }

    [Test]
    public void NamedTriggersEndAfterTheirCount()
    {
        void Note(Args? args) => _done.Add((string)args![0]!);
        // A trigger without arguments of its own hands its name to the callback. While it lives, a
        // second one of the same name is refused, even of another kind.
        Assert.That(AsyncTrigger.CreateCountTrigger("twice", 0, 2, Note), Is.True);
        Assert.That(AsyncTrigger.CreateTimeTrigger("twice", 0, Note), Is.False);
        AsyncTrigger.CreateTrigger("join", 2);
        // The first of two calls just counts. The second runs its callback with its own argument,
        // and the third finds no trigger left.
        AsyncTrigger.Trigger("join", Note, ["first"]);

        Assert.That(new[] { Frame(), Frame(), Frame() }, Is.EqualTo(new[] { "twice", "twice", "" }));
        AsyncTrigger.Trigger("join", Note, ["second"]);
        AsyncTrigger.Trigger("join", Note, ["late"]);
        Assert.That(_done, Is.EqualTo(new[] { "second" }));
    }

    [Test]
    public void ADelayedCallEndsWithItsObject()
    {
        var target = _host.Get<TimerManager>()!;
        TimerUtils.DelayedCall(0.25f, () => _done.Add("later"), target);
        // Frames of 0.1 seconds reach 0.25 in the third.
        Assert.That(new[] { Frame(), Frame(), Frame() }, Is.EqualTo(new[] { "", "", "later" }));

        TimerUtils.AtEndOfFrame(() => _done.Add("never"), target);
        // Switching the object off drops the call that waits, and a call asked for while it is off
        // is not taken up either.
        _host.SetActive(false);
        TimerUtils.AtEndOfFrame(() => _done.Add("never"), target);
        Assert.That(Frame(), Is.Empty);
    }
}
