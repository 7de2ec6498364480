/*
 * Checks bounties: how the time left is put into words, and what the client makes of the server's
 * messages about orders, hunts and rewards. BountyTimeTests calls plain functions. BountyTests
 * enters a new world for each test, speaks for the server through Tell, and reads the role's data,
 * the callbacks that were called or the chat.
 */
using Vela.Client.Tests.World;
using static Vela.Client.MessageDefine;
using static Vela.Client.MessageDefine.OfferRewardS2CMsg;

namespace Vela.Client.Tests.Features;

public class BountyTimeTests
{
    const int Minute = 60, Hour = 60 * Minute;

    /// <summary>
    /// The text takes a large unit and the rest in the next smaller one: 3599 seconds are 59
    /// minutes and 59 seconds. 29 hours still count as hours; a bare rest of the day would lose 24
    /// of them.
    /// </summary>
    [TestCase(51 * Hour, "Day", 2, 3)]
    [TestCase(29 * Hour, "H", 29, 0, Description = "not five")]
    [TestCase(Hour, "H", 1, 0)]
    [TestCase(Hour - 1, "Min", 59, 59)]
    [TestCase(Minute, "Min", 1, 0)]
    [TestCase(1, "Lessthen1min", 0, 0)]
    [TestCase(0, "OutTime", 0, 0)]
    [TestCase(-5, "OutTime", 0, 0)]
    public void TheWholeTimeCounts(long seconds, string text, long most, long less) =>
        Assert.That(BountyTime.Rule(seconds, BountyTime.OnBoard), Is.EqualTo(($"WantedPanel_RemainTime_{text}", most, less)));

    /// <summary>
    /// The time down to the last whole hour or minute, as in 3725 - 3600 = 125. On such a border
    /// one second is enough, and with no time left the answer is 0.
    /// </summary>
    [TestCase(3725, 125)]
    [TestCase(3600, 1)]
    [TestCase(3599, 59)]
    [TestCase(3540, 1)]
    [TestCase(59, 59)]
    [TestCase(0, 0)]
    [TestCase(-70, 0)]
    public void ARowWaitsUntilItReadsOtherwise(long seconds, long until) => Assert.That(BountyTime.UntilChange(seconds), Is.EqualTo(until));
}

public class BountyTests
{
    const int BoardList = (int)WantedC2SMsg.OFFER_REWARD_CS_REQUEST_LIST;

    SceneStage _game = null!;
    CRoleObject _role = null!;

    [SetUp]
    public void Enter()
    {
        _game = new();
        _role = _game.Enter();
        _game.RunUntil(() => _role.IsRoleReady && !CheckPosManager.IsLoadingShown);
    }

    [TearDown]
    public void Leave() => _game.Dispose();

    void Tell(OfferRewardS2CMsg what, params Args more) => _game.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_OFFER_REWARD, [(int)what, .. more]);

    /// <summary>
    /// Written by the client's own type, so the order of the fields can't drift from what that type
    /// writes.
    /// </summary>
    static Args Order(string id, int award, long began, string issuer) => new WantedItemData { uID = id, award = award, startTime = began, pulisherName = issuer, targetName = "Rook" }.Write();

    [Test]
    public void TheBoardIsInOrderWithoutOnesOwnAndWithoutWhatIsMissing()
    {
        // Of the 99 orders announced only four are whole, and the fifth breaks off. The role's own
        // would lead with 90. Among the others the higher award goes first, and of the two at 50
        // the one begun earlier, 3 before 9.
        Tell(OFFER_REWARD_SC_OR_LIST, [99, .. Order("late", 50, 9, "Mira"), .. Order("own", 90, 1, _role.Name), .. Order("early", 50, 3, "Wen"), .. Order("best", 70, 5, "Mira"), "cut", new WideStr("off")]);
        Assert.That(string.Join(' ', _role.wantedItemList.Select(static order => order.uID)), Is.EqualTo("best early late"));
    }

    [Test]
    public void WhoAsksIsAnsweredOnceAndMayAskAnewMeanwhile()
    {
        var heard = new List<string>();
        void Again(int count)
        {
            heard.Add($"again {count}");
            // Registering while being called counts for the next list; a call at once would go
            // round without end. Registering the same callback twice, as below, gives one call.
            CRoleObject.RegistCallback(BoardList, Again);
        }
        CRoleObject.RegistCallback(BoardList, Again);
        CRoleObject.RegistCallback(BoardList, count => heard.Add($"once {count}"));
        CRoleObject.RegistCallback(BoardList, Again);
        Tell(OFFER_REWARD_SC_OR_LIST, 0);
        Tell(OFFER_REWARD_SC_OR_LIST, [1, .. Order("a", 5, 1, "Mira")]);
        Assert.That(heard, Is.EqualTo(new[] { "again 0", "once 0", "again 1" }));
    }

    [Test]
    public void TheHuntedIsForgottenWhenTheHuntIsOver()
    {
        Tell(OFFER_REWARD_SC_REV_TRACK_INFO, 11, new WideStr("Rook"), 38f, -14f);
        Assert.That((_role.WantedTrackData?.targetName, _role.WantedTrackData?.pos), Is.EqualTo(("Rook", new Vector3(38, 0, -14))));
        Tell(OFFER_REWARD_SC_GIVE_UP_TASK_SUC, "a");
        Assert.That(_role.WantedTrackData, Is.Null);
        // Told again, since giving up has cleared it and the second ending needs something to
        // clear.
        Tell(OFFER_REWARD_SC_REV_TRACK_INFO, 11, new WideStr("Rook"), 38f, -14f);
        Tell(OFFER_REWARD_SC_TASK_COMPLETE, (int)ORTaskResult.OFFER_REWARD_OTHER_COMPLETE, 0);
        Assert.That(_role.WantedTrackData, Is.Null);
    }

    [Test]
    public void ANameWithASignOfItsOwnIsToldAsItIs()
    {
        // The names look like places in a format. If the finished text were formatted once more,
        // {0} would be replaced or the formatting would fail.
        Tell(OFFER_REWARD_SC_SUCCEED_BROADCAST, "", new WideStr("{0}"), 0, 80, "", 0, new WideStr("{oo}"));
        _game.Run(1);
        Assert.That(ChatModule.GetShowList(ChatType.World)[^1].text, Does.Contain("{oo} has earned the 80 silver that {0} had").And.Contain("<url=4,WantedPanel:0>"));
    }
}
