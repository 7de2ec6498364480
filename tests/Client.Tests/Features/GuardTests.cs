namespace Vela.Client.Tests.Features;

public class GuardTests
{
    [TestCase(1, "LimitTime2", 1)]
    [TestCase(59 * 60 + 59, "LimitTime2", 59)]
    [TestCase(60 * 60, "LimitTime1", 1)]
    [TestCase(90 * 60, "LimitTime1", 1)]
    [TestCase(24 * 60 * 60 - 1, "LimitTime1", 23)]
    [TestCase(27 * 60 * 60, "LimitTime", 1)]
    public void TimeIsToldInItsLargestUnit(long seconds, string key, int count) => Assert.That(GuardShow.TimeLeft(seconds), Is.EqualTo((key, count)));
}
