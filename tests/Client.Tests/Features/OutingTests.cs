/*
 * Sends the requests a player's taps would send and checks, by scene id, open panels, room count
 * and records, who gets into an instance and what is left after it. A test first brings the role
 * into the needed state with Do commands, then sends a request and calls Arrive, which runs the
 * game until the scene has changed. Where a refusal is expected there is nothing to wait for, so
 * the game runs for a fixed time and the scene must still be the same. The last tests check single
 * panels, trips and floor choices without a whole visit.
 */
namespace Vela.Client.Tests.Features;

/// <summary>Places that players have for themselves for a while: who gets in, and that nothing of them stays.</summary>
public class OutingTests : InWorldTests
{
    const int Copper = (int)SingleCoppyType.CopperCoppy, Stars = (int)SingleCoppyType.StarsPalace, Vault = 501, Meadow = 11;

    void Arrive(int scene)
    {
        // The scene id alone is not enough, as the role may not be ready when it changes; the
        // extra .6 seconds let what follows an arrival happen before the test goes on.
        _game.RunUntil(() => GameSceneManager.sceneID == scene && ObjectManager.mRole is { IsRoleReady: true });
        _game.Run(.6);
    }

    [Test]
    public void TwentyVisitsLeaveNothingBehind()
    {
        Do("level 12", 0);
        // Counted before the first visit, so that rooms which stand there anyway don't matter at
        // the end.
        var rooms = _game.Server.World.RoomCount;
        for (var visit = 0; visit < 20; visit++)
        {
            // Two visits use up the chances, as the next test shows, so without this the third
            // start would be refused and Arrive would wait in vain.
            Do("chances", 0);
            MessageHandler.OnRequestStartInstanceZone(Copper, 1);
            Arrive(Vault);
            // Even visits end by the kills and odd ones by "late", so both ways to the reward
            // panel are taken ten times.
            Do(visit % 2 == 0 ? "kill 80" : "late", 0);
            _game.RunUntil(UIManager.HasPanel<InstanceZoneRewardPanel>);
            MessageHandler.OnRequestLeaveInstanceZone();
            MessageHandler.OnRequestLeaveInstanceZone(); // as by a second tap
            Arrive(Meadow);
        }
        Assert.That((_game.Server.World.RoomCount, Main.oriShowTab), Is.EqualTo((rooms, PlayerMainPanel.SpecialTab.NULL)));
    }

    [Test]
    public void WhoeverMayNotGoStaysWhereHeIs()
    {
        void Try(int type)
        {
            MessageHandler.OnRequestStartInstanceZone(type, 1);
            _game.Run(1);
            Assert.That(GameSceneManager.sceneID, Is.EqualTo(Meadow));
        }

        Do("level 8", 0);
        Try(Copper); // too young
        Do("level 25", 0);
        Try(Stars); // no ticket
        for (var chance = 0; chance < 2; chance++)
        {
            MessageHandler.OnRequestStartInstanceZone(Copper, 1);
            Arrive(Vault);
            Do("kill 80", 0);
            _game.RunUntil(UIManager.HasPanel<InstanceZoneRewardPanel>);
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, [1, Copper, 1]); // from inside: nothing happens
            _game.Run(.5);
            MessageHandler.OnRequestLeaveInstanceZone();
            Arrive(Meadow);
        }
        Try(Copper); // no chance left
        // Six starts named Copper: one too young, two that led in, two from inside and one without
        // a chance. The two that led in are all that may count.
        Assert.That(ObjectManager.mRole!.singleCoppyChallengeRecordData.GetItem(Copper)?.usedTimes, Is.EqualTo(2));
    }

    [Test]
    public void WhoeverLeavesARaidStaysOut()
    {
        const int raid = 502;
        Do("level 15", 0);
        MessageHandler.OnRequestInstanceZoneStart((int)TeamInstanceType.Team_Exp, 1, false);
        Arrive(raid);
        _game.RunUntil(() => ExpRaidPanel.Read("TeamInsEntryType") == 2);
        Do("money 0 5000", 0);
        MessageHandler.OnRequestInstanceZoneEncourage(0);
        _game.Run(.5);
        Assert.That(ExpRaidPanel.Read("WBEncourage"), Is.EqualTo(1));
        MessageHandler.OnRequestInstanceZoneGiveup();
        Arrive(Meadow);
        // Sent by hand, past the client's own handlers, so that it is the server that has to keep
        // him out.
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_MAP, [1, raid, 0]);
        _game.Run(1);
        Assert.That((GameSceneManager.sceneID, ExpRaidPanel.Read("WBEncourage")), Is.EqualTo((Meadow, 0)), "courage stays there, too");
    }

    /// <summary>Whoever lost the line hears it after the next login.</summary>
    [Test]
    public void AResultThatComesLateWaitsForThePlayerAndGoes()
    {
        UIManager.CreatePanel<InstanceZoneRewardPanel>(true, [new InstanceZoneRewardPanelParam()]);
        _game.Run(8);
        Assert.That(UIManager.HasPanel<InstanceZoneRewardPanel>(), "there is nothing to hurry for");
        UIManager.GetPanelScript<InstanceZoneRewardPanel>()!.EnterButton!.onClick.Raise();
        _game.Run(.5);
        Assert.That(UIManager.HasPanel<InstanceZoneRewardPanel>(), Is.False);
    }

    [TestCase(12, true)]
    [TestCase(506, false, TestName = "it wasn't let in there")]
    public void ATripToABossEndsWhereItsDoorStaysClosed(int wanted, bool goesOn)
    {
        const int tarn = 12;
        Role.SetAutoCrossMap(new(0, 0, -20), 2, null, CRoleObject.AutoMoveMode.PLANE, 0, wanted.ToString(), isOnlyThere: true);
        Do($"scene {tarn}", 0);
        Arrive(tarn);
        // Taken after the arrival, so the distance is what he walks in the next second alone.
        // Scene 12 is where he stands, so that trip goes on; 506 is elsewhere, so he stays within
        // one step.
        var from = Role.Position;
        _game.Run(1);
        Assert.That(Vector3.Distance(Role.Position, from) > 1, Is.EqualTo(goesOn));
    }

    [Test]
    public void ABroomForGoldTellsOfItsOwnFloorsOnly()
    {
        Do("floor 6");
        // The sweep covers floors 3 to 6; From is the floor before its first, hence 2.
        Role.OnSweepSuccess(3, 6);
        Assert.That((HeroSweep.State, HeroSweep.From, HeroSweep.Done), Is.EqualTo((HeroSweep.Phase.Finished, 2, 6)));
    }

    /// <summary>
    /// Floors ask for levels 30, 40 and 50. Level 45 passes the first two, so the index is 1; level
    /// 20 passes none, which gives -1; level 99 passes them all and gets the last index, 2.
    /// </summary>
    [TestCase(45, 1)]
    [TestCase(20, -1)]
    [TestCase(99, 2)]
    public void ADoorChoosesTheHighestOpenFloor(int level, int floor) => Assert.That(LibraryDoorPanel.GetBestOption(level, [30, 40, 50]), Is.EqualTo(floor));
}
