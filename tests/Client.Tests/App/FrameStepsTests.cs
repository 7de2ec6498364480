using System.Diagnostics;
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
            _milliseconds += 10;
        }
    }

    [TearDown]
    public void StopListening() => (ProfilerSampler.Listener, ProfilerSampler.enable) = (null, true);

    [Test]
    public void TheSlowestStepCountsWithoutThoseAroundIt()
    {
        var steps = new FrameSteps(static () => _milliseconds * Stopwatch.Frequency / 1000);
        new SceneObject("Bed").Add<Sleeper>();
        ProfilerSampler.Listener = steps;
        Loop.Frame(.1f);
        Assert.That(steps.Slowest.Name, Is.EqualTo("nap"));
        Assert.That(steps.Slowest.Time, Is.EqualTo(40));

        steps.Clear();
        ProfilerSampler.enable = false;
        Loop.Frame(.1f);
        Assert.That(steps.Slowest.Name, Is.Empty);
    }
}
