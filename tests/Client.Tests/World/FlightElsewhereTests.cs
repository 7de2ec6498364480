/*
 * Checks that flight and automatic fighting survive a server that repeats itself. Answer stands in
 * for the server's reply to a request for wings and, if _tellsTwice is set, reports the new flight
 * state twice; TellAgain repeats a property without changing it. The tests change the server's
 * role through Tell and watch what the client's role makes of it.
 */
namespace Vela.Client.Tests.World;

/// <summary>Flight and hunts beside a server that tells the same once more.</summary>
public class FlightElsewhereTests : OwnServerTests
{
    const string Flight = "WingMotionState", Dead = "Dead";
    const int Wings = 3601;

    bool _tellsTwice;

    /// <summary>
    /// The flag is put back after each test, because some tests count on a server that leaves
    /// requests for wings unanswered.
    /// </summary>
    [TearDown]
    public void TellOnce() => _tellsTwice = false;

    /// <summary>Whoever asks for wings gets them, and is told so twice.</summary>
    private protected override void Answer(CustomHeader command, ValueList arguments)
    {
        if (command != CustomHeader.CLIENT_CUSTOMMSG_WING || !_tellsTwice)
            return;
        // The change of the property is the first telling, and the message sent after it the
        // second.
        ServerRole.Object.Set(Flight, arguments.GetInt32(1, 0));
        ServerRole.Send(_game.Server.World.Messages.Property(ServerRole.Object, Flight));
    }

    [Test]
    public void AWayByAirBeginsAndEndsWhereTheServerTellsThatTwice()
    {
        _tellsTwice = true;
        Tell(() => ServerRole.Object.Set("Wing", Wings));
        Role.FlyOn(null);
        _game.RunUntil(() => Role.InFlyStage);
        Assert.That(Role.DiffHeight, Is.EqualTo(GameConfigManager.GetFloatVal("FlyJumpHeight")).Within(.3f));
        var hasLanded = false;
        Role.FlyOff(() => hasLanded = true);
        _game.RunUntil(() => hasLanded);
    }

    [Test]
    public void WhoeverWantsToFlyDuringABlowDoesSoAfterTheNextOneToo()
    {
        _tellsTwice = true;
        Tell(() => ServerRole.Object.Set("Wing", Wings));
        void Strike() => Role.SetSkillPublicCD(new() { publicCoolDown = 1 });
        Strike();
        Role.OnClickFly();
        _game.Run(.5);
        // The second blow falls half a second into the first one's cooldown of 1, so the wish to
        // fly has to outlast both.
        Strike();
        _game.RunUntil(static () => Role.IsInFly, seconds: 3);
    }

    [Test]
    public void WhoeverSinksIntoAnAbyssAsksForItsWingsOnce()
    {
        Tell(() => ServerRole.Object.Set("Wing", Wings));
        Tell(() => ServerRole.Object.Set(Flight, 1));
        _game.RunUntil(static () => Role.InFlyStage);
        // The lowest height allowed is set just 1 below the role, so sinking soon reaches it.
        Role.mDynamicUnit!.yMoveControl!.Init(Role.mDynamicUnit, maxHeight: 100, minHeight: Role.Position.Y - 1, jumpDiffHeight: 1);
        Tell(() => ServerRole.Object.Set(Flight, 0));
        // The server does not answer here, and still the request must not be repeated.
        Assert.That(Times("CLIENT_CUSTOMMSG_WING"), Is.EqualTo(1));
    }

    [Test]
    public void AutoIsTakenUpAgainWhereTheDeathIsToldTwice()
    {
        // Taking up the fight again depends on this setting, so it is checked first.
        Assert.That(Role.autoHangupValue);
        Role.UseHangUp(CRoleObject.HangUpType.Play);
        _game.Run(1);
        Assert.That(Role.HangUp);
        Tell(() => ServerRole.Object.Set(Dead, 1));
        // The second news of the death must not make the client forget that it was fighting
        // before.
        TellAgain(Dead);
        Assert.That(Role.HangUp, Is.False);
        Tell(() => ServerRole.Object.Set(Dead, 0));
        _game.RunUntil(() => Role.HangUp);
    }

    [TestCase(Dead)]
    [TestCase(Flight)]
    public void WhoeverIsToldOnceMoreThatItLivesOrWalksFightsOn(string property)
    {
        Role.UseHangUp(CRoleObject.HangUpType.Play);
        // The value is the one the client already has, so there is no change that could justify
        // stopping.
        TellAgain(property);
        Assert.That(Role.InAIFight);
    }
}
