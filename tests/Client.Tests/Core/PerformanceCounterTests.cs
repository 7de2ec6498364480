/*
 * Checks that a PerformanceCounter sums up its running stretches and ignores the pauses between
 * them.
 */
using Vela.Client.Core.Util;

namespace Vela.Client.Tests.Core;

public class PerformanceCounterTests
{
    [Test]
    public void TimeAddsUpOnlyWhileItRuns()
    {
        var counter = new PerformanceCounter();
        Run();
        var first = counter.ElapsedTicks;
        Assert.That(first, Is.Positive);
        Pass();
        Assert.That(counter.ElapsedTicks, Is.EqualTo(first));
        Run();
        Assert.That(counter.ElapsedTicks, Is.GreaterThan(first));
        counter.Start();
        Pass();
        // Reset is called while the counter runs: it returns the total with the open stretch
        // included, then clears and stops it, so later time adds nothing.
        Assert.That(counter.Reset(), Is.GreaterThan(first));
        Pass();
        Assert.That(counter.ElapsedTicks, Is.Zero);

        void Run()
        {
            counter.Start();
            Pass();
            counter.Stop();
        }

        static void Pass()
        {
            // A stepped clock moves only when told to, so sleeping would not advance it.
            if (Clock.Stepped)
                Clock.Step(0.01f);
            else
                Thread.Sleep(2);
        }
    }
}
