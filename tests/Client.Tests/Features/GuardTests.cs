/*
 * Checks how the time left of a guard is put into words, and when the main screen shows the button
 * about a guard whose time is over.
 */
namespace Vela.Client.Tests.Features;

public class GuardTests
{
    /// <summary>
    /// Parts of a unit are dropped: 59 minutes 59 seconds give 59 minutes, 90 minutes give 1 hour,
    /// and 27 hours give 1 day.
    /// </summary>
    [TestCase(1, "LimitTime2", 1)]
    [TestCase(59 * 60 + 59, "LimitTime2", 59)]
    [TestCase(60 * 60, "LimitTime1", 1)]
    [TestCase(90 * 60, "LimitTime1", 1)]
    [TestCase(24 * 60 * 60 - 1, "LimitTime1", 23)]
    [TestCase(27 * 60 * 60, "LimitTime", 1)]
    public void TimeIsToldInItsLargestUnit(long seconds, string key, int count) => Assert.That(GuardShow.TimeLeft(seconds), Is.EqualTo((key, count)));
}

public class GuardSignTests : InWorldTests
{
    [Test]
    public void AGuardWhoseTimeIsOverNeedsNoSignWhileOneOfItsKindFollows()
    {
        const string guard = "231502";
        var seen = new List<bool>();
        void Look() => seen.Add(Main.sceneObject.FindRecursively("TipParent")!.GetInChildren<Button>() != null);
        Do("level 18");
        Do($"give {guard}");
        Do("guardtime 1", seconds: 3);
        Look();
        Do($"give {guard}");
        // Two guards of one kind may lie in the bag, so the one with time left is picked.
        Do(() => MessageHandler.PutOnGuard(Role.GetPackageItemData().mPackItems.Values.Single(static item => item.itemInfo!.IsGuard && UtilTools.GetRemainingTime(item.endTime) > 0)));
        Look();
        Do(() => MessageHandler.GetOffGuard(Instance.Get<GuardBoxDataView>()!.selfGuardDatas.Values.Single()));
        Look();
        Assert.That(seen, Is.EqualTo(new[] { true, false, true }));
    }
}
