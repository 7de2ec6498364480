/*
 * Work given to the pool is a function that returns true when it is done and false when it wants
 * another call in a later frame. Process stands for one frame: it runs main thread work and lets
 * waiting worker items go again. Initialize starts the workers and Release ends them, after which
 * Initialize may be called anew. The clock decides who does the workers' work, so each test begins
 * on real time.
 */
using Vela.Client.Core.Thread;

namespace Vela.Client.Tests;

public class ThreadPoolTests
{
    readonly ThreadPoolHelper _pool = new();

    [SetUp]
    public void Live() => Clock.UseRealTime();

    [TearDown]
    public void Release() => _pool.Release(bIsGrace: false);

    [Test]
    public void MainThreadWorkRunsOnceAFrameUntilItIsDone()
    {
        var calls = 0;
        _pool.RunInMainThread(() => ++calls == 3);
        for (var frame = 1; frame <= 5; frame++)
        {
            _pool.Process();
            Assert.That(calls, Is.EqualTo(Math.Min(frame, 3)));
        }
    }

    [Test]
    public void WorkAfterAFailureFollowsInTheNextFrame()
    {
        var done = false;
        _pool.RunInMainThread(() => throw new IOException());
        _pool.RunInMainThread(() => done = true);
        // The exception leaves Process and ends that frame's work, so the second item waits. The
        // failed item is dropped, or the next Process would throw again.
        Assert.That(_pool.Process, Throws.InstanceOf<IOException>());
        Assert.That(done, Is.False);
        _pool.Process();
        Assert.That(done);
    }

    [Test]
    public void WorkersOutliveFailuresAndRetryInTheNextFrame()
    {
        // A refused count doesn't leave the pool marked as running, since the next call succeeds.
        Assert.That(_pool.Initialize(0), Is.False);
        Assert.That(_pool.Initialize(2));
        Assert.That(_pool.Initialize(2), Is.False, "runs already");
        var calls = 0;
        using var called = new SemaphoreSlim(0);
        // Five failures for two workers: if a failure ended its thread, nobody would be left for
        // the item below.
        for (var i = 0; i < 5; i++)
            _pool.RunInWorkThread(() => throw new IOException(), bNextFrame: false);
        _pool.RunInWorkThread(() =>
        {
            var isOver = ++calls == 2;
            called.Release();
            return isOver;
        }, bNextFrame: false);

        Assert.That(called.Wait(120_000));
        // The item asked for another call, but only Process begins a new frame, so nothing may
        // come in these 50 ms.
        Assert.That(called.Wait(50), Is.False, "before the next frame");
        // Each turn waits up to 10 ms and then makes a frame, which gives the retry about two
        // minutes on a slow machine.
        for (var i = 0; i < 12_000 && !called.Wait(10); i++)
            _pool.Process();
        Assert.That(calls, Is.EqualTo(2));
        _pool.Release(bIsGrace: true);
        Assert.That(_pool.Initialize(1), "again");
    }

    [Test]
    public void OnSteppedTimeTheMainThreadDoesTheWorkersWork()
    {
        // With stepped time the item runs inside Process on the calling thread, even though two
        // workers were asked for.
        Clock.UseSteps(new DateTime(2030, 1, 1));
        _pool.Initialize(2);
        var thread = 0;
        _pool.RunInWorkThread(() => (thread = Environment.CurrentManagedThreadId) > 0, bNextFrame: false);
        _pool.Process();
        Assert.That(thread, Is.EqualTo(Environment.CurrentManagedThreadId));
    }
}
