/*
 * Checks the named timers of TimerManager and the Alarm: when they fire, in which order, and what
 * happens when handlers add, replace or destroy timers during the walk. The timers are static and
 * a component on _host drives them, so Start clears them and makes a new host, which End destroys.
 * Handlers made by Note write into _fired, and Frame advances the time and returns what was
 * written. Tests that gather values over many frames call Loop.Frame themselves and keep their own
 * list.
 */
namespace Vela.Client.Tests.Util;

public class TimerManagerTests
{
    readonly List<string> _fired = [];
    SceneObject _host = null!;

    [SetUp]
    public void Start()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        TimerManager.ClearTimer();
        _fired.Clear();
        _host = new SceneObject("Timers");
        _host.Add<TimerManager>();
    }

    [TearDown]
    public void End() => EngineObject.DestroyNow(_host);

    /// <summary>What fires in a frame.</summary>
    string Frame(float seconds = 0.1f)
    {
        _fired.Clear();
        Loop.Frame(seconds);
        return string.Join(" ", _fired);
    }

    /// <summary>
    /// The name is written before the follow-up runs, so a handler that throws or changes the
    /// timers is still seen to have fired.
    /// </summary>
    TimerManager.TimerManagerHandler Note(string name, Action? then = null) => _ =>
    {
        _fired.Add(name);
        then?.Invoke();
    };

    [Test]
    public void EachKindKeepsItsOwnTime()
    {
        TimerManager.AddTimer("once", 0.5f, Note("once"));
        TimerManager.AddDelayTimer("delay", 0.5f, Note("delay"));
        TimerManager.AddTimerRepeat("repeat", 1, Note("repeat"));
        TimerManager.AddDelayTimer("early", -1, Note("early"));

        // A negative delay fires within the call that adds it, before a frame has run, whereas
        // AddTimer refuses a negative time.
        Assert.That(_fired, Is.EqualTo(new[] { "early" }));
        Assert.That(TimerManager.AddTimer("early", -1, Note("early")), Is.False);
        // Quarters of a second add up exactly in a float, so the second frame lands on 0.5 itself
        // and shows the difference between reaching a time and passing it.
        Assert.That(Frame(0.25f), Is.Empty);
        Assert.That(Frame(0.25f), Is.EqualTo("once")); // a delay waits until more than its time has passed
        Assert.That(Frame(0.25f), Is.EqualTo("delay"));
        Assert.That(Frame(0.25f), Is.EqualTo("repeat"));
        Assert.That(Frame(0.75f), Is.Empty);
        Assert.That(Frame(0.25f), Is.EqualTo("repeat"));
    }

    [Test]
    public void ACountDownGoesOnWithZeroUntilItIsDestroyed()
    {
        var shown = new List<string>();
        TimerManager.AddTimerCount("count", 3, (count, args) => shown.Add($"{args![0]}{count}"), ["left "]);
        for (var i = 0; i < 60; i++)
            Loop.Frame(0.1f);
        // Sixty frames make about six seconds and so six calls, the first in the first frame. The
        // count stops at 0 but the calls go on.
        Assert.That(shown, Is.EqualTo(new[] { "left 3", "left 2", "left 1", "left 0", "left 0", "left 0" }));

        // The new handler gets the current count as its first argument and the old arguments,
        // still packed together, as its second.
        TimerManager.RefreshTimer("count", args => shown.Add($"new {args![0]}, {((Args)args[1]!)[0]}"));
        Loop.Frame(2);
        Assert.That(shown[^1], Is.EqualTo("new 0, left "));

        TimerManager.Destroy("count");
        Loop.Frame(2);
        Assert.That(shown, Has.Count.EqualTo(7));
    }

    [Test]
    public void ACountDownEndsWithItsTime()
    {
        var shown = new List<int>();
        void Count(int seconds) => TimerManager.CountDown("count", seconds, left =>
        {
            shown.Add(left);
            // The new count down takes the name of the one just ending, so the ending one must not
            // remove it afterwards. The test for more than 1 keeps the second from starting a
            // third.
            if (left == 0 && seconds > 1)
                Count(1); // its last call begins another
        });
        Count(2);
        for (var i = 0; i < 60; i++)
            Loop.Frame(0.1f);
        Assert.That(shown, Is.EqualTo(new[] { 2, 1, 0, 1, 0 }));
        Assert.That(TimerManager.IsHaveTimer("count"), Is.False);

        Count(5);
        Loop.Frame(0.1f);
        // A count of 0 ends the one that runs and shows nothing itself: the five earlier values
        // and the 5 make six.
        Count(0);
        Loop.Frame(2);
        Assert.That(shown, Has.Count.EqualTo(6));
    }

    [Test]
    public void WhatComesGoesAndReplacesWithinAFrame()
    {
        TimerManager.AddTimer("gone", 0, Note("gone"));
        TimerManager.Destroy("gone");
        Assert.That(TimerManager.IsHaveTimer("gone"), Is.False);
        Assert.That(Frame(), Is.Empty);

        TimerManager.AddTimerRepeat("first", 0, Note("first"));
        TimerManager.AddTimerRepeat("second", 0, Note("second"));
        Assert.That(Frame(), Is.EqualTo("first second"));
        TimerManager.Destroy("first");
        // The name was destroyed in the same frame, yet the new timer takes over its place in the
        // order and fires before "second".
        TimerManager.AddTimerRepeat("first", 0, Note("new first"));
        Assert.That(TimerManager.IsHaveTimer("first"), Is.True);
        Assert.That(Frame(), Is.EqualTo("new first second"));
    }

    [Test]
    public void HandlersMayChangeTheTimersThatAreWalked()
    {
        TimerManager.AddTimerRepeat("first", 0, Note("first", () =>
        {
            TimerManager.Destroy("first");
            TimerManager.Destroy("second");
            TimerManager.AddTimerRepeat("third", 0, Note("new third"));
            TimerManager.AddTimerRepeat("fourth", 0, Note("fourth"));
        }));
        TimerManager.AddTimerRepeat("second", 0, Note("second"));
        TimerManager.AddTimerRepeat("third", 0, Note("third"));

        Assert.That(Frame(), Is.EqualTo("first second third")); // the walk ends as it began
        // What the handler did takes effect now: "first" and "second" are gone, "third" has its
        // new handler and "fourth" has joined.
        Assert.That(Frame(), Is.EqualTo("new third fourth"));

        TimerManager.AddTimerRepeat("third", 0, Note("clear", TimerManager.ClearTimer));
        // Unlike Destroy, ClearTimer ends the walk at once: "fourth" comes later in the order and
        // does not fire any more.
        Assert.That(Frame(), Is.EqualTo("clear"));
        Assert.That(Frame(), Is.Empty);
    }

    /// <summary>The log says so: whoever needs that has a timer that repeats.</summary>
    [Test]
    public void AOneShotThatAddsItselfAgainIsOver()
    {
        void Again(string name) => TimerManager.AddTimer(name, 0, Note("again"));
        void AgainAtOnce(string name) => TimerManager.AddDelayTimer(name, 0, Note("again"));
        // Adding its own name while it fires loses the new timer and logs one error, even if all
        // timers were cleared just before. The number in each action must equal its place in the
        // array, because the loop below names the timer after it.
        Action[] losing = [() => Again("0"), () => AgainAtOnce("1"), () => { TimerManager.ClearTimer(); Again("2"); }, () => { TimerManager.ClearTimer(); AgainAtOnce("3"); }];
        // No error is due when the timer is not wanted any more, through Destroy or ClearTimer, or
        // when the new one has another name.
        Action[] good = [() => TimerManager.Destroy("0"), () => { Again("1"); TimerManager.Destroy("1"); }, () => { AgainAtOnce("2"); TimerManager.Destroy("2"); }, TimerManager.ClearTimer, () => Again("other")];
        foreach (var (calls, errors) in new[] { (losing, 1), (good, 0) })
            for (var i = 0; i < calls.Length; i++)
                foreach (var add in (Func<string?, float, TimerManager.TimerManagerHandler?, Args?, bool>[])[TimerManager.AddTimer, TimerManager.AddDelayTimer])
                {
                    var before = Log.ErrorCount;
                    add($"{i}", 0, Note("once", calls[i]), null);
                    Assert.That((Frame(), Log.ErrorCount - before), Is.EqualTo(("once", errors)), $"{errors} {i}");
                    // The last good action leaves this timer waiting, and it would fire in the
                    // next frame.
                    TimerManager.Destroy("other");
                    Assert.That(Frame(), Is.Empty);
                }
    }

    [TestCase(1)]
    [TestCase(4, Description = "as with three guards in the bag")]
    public void AnAlarmCanBeSetAnewWhileItRings(int times)
    {
        Alarm? alarm = null;
        alarm = new(() =>
        {
            _fired.Add("rings");
            // Each start replaces the one before, so of 4, 3, 2 and 1 seconds the last counts:
            // silent after 0.5, ringing after 1.1.
            for (var i = times; i > 0; i--)
                alarm!.Start(i);
        });
        alarm.Start(0);
        Assert.That(Frame(), Is.EqualTo("rings"));
        Assert.That(Frame(.5f), Is.Empty);
        Assert.That(Frame(.6f), Is.EqualTo("rings"));
        alarm.Stop();
        Assert.That(Frame(2), Is.Empty);
    }

    [Test]
    public void AFamilyIsDestroyedByItsPrefix()
    {
        TimerManager.AddTimerRepeat("Cool_1", 0, Note("1"));
        TimerManager.AddTimerRepeat("Other", 0, Note("other"));
        Frame();
        // This one is added after the last frame and still waits to join the others. The prefix
        // reaches those that have joined, so it goes on to fire.
        TimerManager.AddTimerRepeat("Cool_2", 0, Note("2"));
        TimerManager.ClearTimerWithPrefix("Cool_");

        Assert.That(Frame(), Is.EqualTo("other 2"));
    }

    [Test]
    public void AHandlerThatThrowsIsLoggedAndOnlyRepeatingGoesOn()
    {
        static void Fail() => throw new InvalidOperationException();
        TimerManager.AddTimer("once", 0, Note("once", Fail));
        TimerManager.AddTimerRepeat("repeat", 0, Note("repeat", Fail));
        TimerManager.AddTimerCount("count", 5, (_, _) => Fail());
        var errors = Log.ErrorCount;

        Assert.That(Frame(), Is.EqualTo("once repeat"));
        // All three handlers threw once. In the next frame one error is added, since the one-shot
        // and the count down are gone and the repeating timer stays.
        Assert.That(Log.ErrorCount, Is.EqualTo(errors + 3));
        Assert.That(Frame(2), Is.EqualTo("repeat"));
        Assert.That(Log.ErrorCount, Is.EqualTo(errors + 4));
    }

    [Test]
    public void WaitingTimersCostNoMemory()
    {
        for (var i = 0; i < 100; i++)
            TimerManager.AddTimer($"far{i}", 1000, null);
        // This frame takes the new timers in, so that work is not measured. The loop then covers
        // one second of their thousand and calls Loop.Frame directly, which keeps the helper's own
        // list and text out of the count.
        Frame();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            Loop.Frame(0.01f);
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero);
    }
}
