using Vela.Drive;

namespace Vela.Client.Tests.App;

public class FrameStepsTests
{
    sealed class Sleeper : Script
    {
        protected override void Frame()
        {
            ProfilerSampler.BeginSample("nap");
            Thread.Sleep(40);
            ProfilerSampler.EndSample();
            Thread.Sleep(10);
        }
    }

    [TearDown]
    public void StopListening() => (ProfilerSampler.Listener, ProfilerSampler.enable) = (null, true);

    [Test]
    public void TheSlowestStepCountsWithoutThoseAroundIt()
    {
        var steps = new FrameSteps();
        new SceneObject("Bed").Add<Sleeper>();
        ProfilerSampler.Listener = steps;
        Loop.Frame(.1f);
        Assert.That(steps.Slowest.Name, Is.EqualTo("nap"));
        Assert.That(steps.Slowest.Time, Is.GreaterThanOrEqualTo(39));

        steps.Clear();
        ProfilerSampler.enable = false;
        Loop.Frame(.1f);
        Assert.That(steps.Slowest.Name, Is.Empty);
    }
}
