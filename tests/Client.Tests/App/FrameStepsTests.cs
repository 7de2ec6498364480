/*
 * Checks that the profiler's listener names the step with the most time of its own. The script
 * moves a counter that serves as the clock, so the measured times are exact and do not depend on
 * the machine.
 */
using Vela.Drive;

namespace Vela.Client.Tests.App;

public class FrameStepsTests
{
    static long _milliseconds;

    sealed class Sleeper : Script
    {
        protected override void Frame()
        {
            ProfilerSampler.BeginSample("nap");
            _milliseconds += 40;
            ProfilerSampler.EndSample();
            // Falls outside the sample. A sample around the script would last 50 in all, but only
            // 10 without the nap, so "nap" with 40 has to come first.
            _milliseconds += 10;
        }
    }

    /// <summary>
    /// Both settings are static and would reach into other tests.
    /// </summary>
    [TearDown]
    public void StopListening() => (ProfilerSampler.Listener, ProfilerSampler.enable) = (null, true);

    [Test]
    public void TheLargestStepCountsWithoutThoseAroundIt()
    {
        var steps = new FrameSteps(static () => _milliseconds);
        new SceneObject("Bed").Add<Sleeper>();
        ProfilerSampler.Listener = steps;
        Loop.Frame(.1f);
        Assert.That(steps.Largest(1), Is.EqualTo([("nap", 40L)]));

        steps.Clear();
        // With sampling off nothing reaches the listener, so the cleared list stays empty.
        ProfilerSampler.enable = false;
        Loop.Frame(.1f);
        Assert.That(steps.Largest(1), Is.Empty);
    }
}
