/*
 * Drives the role's automatic ways against a server that the test scripts. A test changes the
 * server's role through Tell, starts a way with Role.AutoMove or a tap, and lets the game run so
 * that messages and frames pass between the two sides. Answer grants wings and mounts when the
 * client asks; other requests stay unanswered there, which the trips to another scene rely on.
 * SetUp empties the field of npcs and puts the role at a known place first, so that no fight
 * disturbs a way.
 */
using Vela.Client.Tests.UI;
using Vela.Skill;
using static Vela.Client.CRoleObject;

namespace Vela.Client.Tests.World;

/// <summary>Ways that the role goes by itself, beside a server that holds it, moves it and forbids it this and that whenever it likes.</summary>
public class WaysElsewhereTests : OwnServerTests
{
    const int Wings = 3601, Horse = 3501;
    static readonly Vector2 Field = new(-4, 13);

    /// <summary>Whoever asks for wings or a mount gets that.</summary>
    private protected override void Answer(CustomHeader command, ValueList arguments)
    {
        const int mount = 2;
        // The second argument is the motion state that the client wants: Flight takes off, and
        // whatever else comes lands.
        if (command == CustomHeader.CLIENT_CUSTOMMSG_WING)
            _ = arguments.GetInt32(1, 0) == (int)MotionState.Flight ? ServerRole.TakeOff() : ServerRole.Land();
        else if (command == CustomHeader.CLIENT_CUSTOMMSG_FASHION && arguments.GetInt32(0, 0) == mount)
            ServerRole.Mount();
        else if (command == CustomHeader.CLIENT_CUSTOMMSG_FASHION)
            ServerRole.Dismount();
    }

    /// <summary>Nobody is there to fight.</summary>
    [SetUp]
    public void GoToField()
    {
        // ToArray copies the npcs first, because they leave the room while the loop is still
        // running.
        foreach (var npc in ServerRole.Room!.Actors.OfType<Npc>().ToArray())
            npc.Room!.Leave(npc);
        Tell(() => ServerRole.Put(Field));
    }

    static void Send(InputKind kind, Vector2 place = default, long code = 0) => InputEvents.Add(new(kind, place, Code: code));

    /// <summary>Taps the ground at the nearest place in sight that has something between it and the role, or nothing.</summary>
    void TapGround(bool behindSomething)
    {
        // Candidates lie on a grid of 29 by 29 points, one apart, with the role in the middle.
        // Those nearer than 5 would be reached too soon for a test to step in.
        const float near = 5, far = 14;
        _game.Run(2); // the view comes to rest
        Vector2 Seen(Vector3 place) => Camera.Main!.WorldToScreen(place) is var at ? new(at.X, at.Y) : default;
        // A place must be walkable, in front of the camera, within the screen and not under a
        // control that takes the tap itself. The last condition asks the grid whether a barrier
        // crosses the straight line from the role. First throws where no place is left, so a
        // changed scene shows up here and not as a tap that does nothing.
        var at = (from x in Enumerable.Range(-14, 29)
                  from z in Enumerable.Range(-14, 29)
                  let place = OnGround(Role.Position + new Vector3(x, 0, z))
                  let away = Vector3.Distance(place, Role.Position)
                  where away is > near and < far && GameSceneManager.scene!.IsValidForWalk(place, out _, 1.8f, -1, true) && Camera.Main!.WorldToScreen(place).Z > 0
                      && Seen(place) is { X: > 0, Y: > 0 } seen && seen.X < Screen.width && seen.Y < Screen.height && !FirstPersonCameraControl.TakesTap(seen)
                      && NavGrid.CheckBarrierBySegmentInWorld(Role.Position, place) != behindSomething
                  orderby away
                  select Seen(place)).First();
        // The pointer moves there before it presses, and the game runs after each event, so that
        // press and release fall into different frames.
        foreach (var kind in new[] { InputKind.MouseMove, InputKind.MouseDown, InputKind.MouseUp })
        {
            Send(kind, at, kind == InputKind.MouseMove ? 0 : 1);
            _game.Run(.04);
        }
        _game.Run(.5);
        // Makes sure that the tap became an automatic way; otherwise the tests that interrupt it
        // would pass without one.
        Assert.That((Role.InAIStop, Role.IsAutoMove), Is.EqualTo((true, true)));
    }

    [Test]
    public void WhoeverTapsTheGroundAndThenSteersElsewhereStaysThere()
    {
        // This replaces the place from SetUp, and TapGround then needs a barrier near the new one.
        Tell(() => ServerRole.Put(new Vector2(3, 0)));
        TapGround(behindSomething: true);
        Send(InputKind.KeyDown, code: (long)Key.S);
        _game.Run(1);
        Send(InputKind.KeyUp, code: (long)Key.S);
        _game.Run(.2);
        // The place is noted only after the key is up and the role has had .2 seconds to stop. If
        // the tapped way were taken up again, two more seconds would carry it much further than
        // .1.
        var place = Place;
        _game.Run(2);
        Assert.That(Vector2.Distance(place, Place), Is.LessThan(.1f));
    }

    /// <summary>On foot, on its horse, and over the lake on its wings.</summary>
    [TestCase(0, 0, false)]
    [TestCase(0, Horse, false)]
    [TestCase(Wings, 0, false)]
    [TestCase(Wings, 0, true, Description = "before it sets off")]
    public void WhoIsHeldOnItsWayGoesOnOnceItIsFree(int wings, int horse, bool atOnce)
    {
        // Each start has its own direction: from the field z goes from 13 to 53, from the lake's
        // side from -9 to -47.
        var (from, way) = wings == 0 ? (Field, 40) : (new(-36, -9), -38);
        void Hold(int isHeld) => Tell(() => ServerRole.Object.Set("CantMove", isHeld));
        Tell(() =>
        {
            ServerRole.Object.Set("Wing", wings);
            ServerRole.Object.Set("SelectRide", horse);
            ServerRole.Put(from);
        });
        var ends = 0;
        // Held before the order is given, the role must not even ask for its wings.
        if (atOnce)
            Hold(1);
        Role.AutoMove(GameSceneManager.sceneID.ToString(), from.X, 0, from.Y + way, 2, () => ends++, 0, AutoMoveMode.PLANE);
        _game.Run(3);
        if (!atOnce)
        {
            // Three seconds in, it must really be under way, and in the air or on the horse just
            // where the case gave it one.
            Assert.That((Vector2.Distance(from, Place) > 1, Role.IsInFly, Role.IsOnMount), Is.EqualTo((true, wings != 0, horse != 0)));
            Hold(1);
        }
        // Two seconds let it come to rest; in the third it may not move at all, hence the exact 0
        // for the distance below.
        _game.Run(2);
        var held = Place;
        _game.Run(1);
        // The wing message counts only for atOnce, because in the other case with wings it was
        // rightly sent before the hold.
        Assert.That((ends, Vector2.Distance(held, Place), atOnce && Times("CLIENT_CUSTOMMSG_WING") > 0), Is.EqualTo((0, 0f, false)), "neither does it take off");
        Hold(0);
        // No new order is given: the first one must end by itself, and its callback must run once.
        _game.RunUntil(() => ends == 1, 30);
    }

    /// <summary>The server doesn't take it there, and says nothing. Much later it comes there all the same.</summary>
    [TestCase(true)]
    [TestCase(false, Description = "it goes elsewhere by itself")]
    public void ATripIsOverOnceThePlayerDoesSomethingElse(bool byHand)
    {
        const int tarn = 12;
        Tell(() => ServerRole.Object.Set("Level", 30));
        var ends = 0;
        Role.AutoMove(tarn.ToString(), 0, 0, -20, 2, () => ends++, 0, AutoMoveMode.PLANE);
        // The client has now asked for the other scene. Answer has no case for that message, so
        // the trip stays open until the command below.
        _game.RunUntil(() => Times("CLIENT_CUSTOMMSG_MAP") > 0);
        if (byHand)
            Send(InputKind.KeyDown, code: (long)Key.S);
        else
            Role.AutoMove(GameSceneManager.sceneID.ToString(), Field.X, 0, Field.Y + 5, 2, null, 0, AutoMoveMode.FOOT);
        _game.Run(.5);
        // The key goes up in both cases; where none was pressed this has nothing to release.
        Send(InputKind.KeyUp, code: (long)Key.S);
        _game.Run(3);
        Do($"scene {tarn}", 0);
        _game.RunUntil(static () => GameSceneManager.sceneID == tarn && Role is { IsRoleReady: true });
        _game.Run(1);
        // Arriving late must not wake the old trip: the role doesn't walk on, and the callback
        // given up with the trip never ran.
        Assert.That((Role.InAIMove, ends), Is.EqualTo((false, 0)));
    }

    /// <summary>Nobody sees where it would go.</summary>
    [Test]
    public void ATripGoesOnThoughAKeyWasPressedWhileTheNextSceneLoaded()
    {
        const int tarn = 12;
        Tell(() => ServerRole.Object.Set("Level", 30));
        Role.AutoMove(tarn.ToString(), 0, 0, -20, 2, null, 0, AutoMoveMode.PLANE);
        _game.RunUntil(() => Times("CLIENT_CUSTOMMSG_MAP") > 0);
        Do($"scene {tarn}", 0);
        // Waits for the short time in which the role has its control but isn't ready yet. The
        // assertion after it proves that the key falls into that time.
        _game.RunUntil(static () => GameSceneManager.sceneID == tarn && Role is { mRoleControl: not null });
        Assert.That(Role.IsRoleReady, Is.False);
        Send(InputKind.KeyDown, code: (long)Key.S);
        _game.Run(.1);
        Send(InputKind.KeyUp, code: (long)Key.S);
        _game.RunUntil(static () => Role.IsRoleReady);
        _game.Run(1);
        Assert.That(Role.InAIMove);
    }

    [Test]
    public void WhoeverWalksPastSomebodyStaysForTheTalk()
    {
        var (place, hasArrived) = (Role.Position, false);
        void Go(Vector3 to, float near, Action? there) => Role.AutoMove(GameSceneManager.sceneID.ToString(), to.X, to.Y, to.Z, near, there, 0, AutoMoveMode.FOOT);
        Go(place + new Vector3(0, 0, 30), 1, null);
        _game.RunUntil(static () => Role.IsAutoMove);
        _game.Run(.5);
        // The goal is the role's own position and 3 is near enough, so the new way is over at
        // once. It must also replace the long one, or the role would walk on during the talk.
        Go(Role.Position, 3, () => hasArrived = true);
        _game.Run(.5);
        Assert.That((hasArrived, Role.IsAutoMove), Is.EqualTo((true, false)));
    }

    /// <summary>
    /// Height is left out, so ground and flight don't count in the distances.
    /// </summary>
    static Vector2 Place => new(Role.Position.X, Role.Position.Z);

    [Test]
    public void AutoComesBackAfterATappedWayThatTheServerCutsShort()
    {
        Role.UseHangUp(HangUpType.Play);
        _game.Run(.5);
        TapGround(behindSomething: false);
        Assert.That(Role.hangUpType, Is.EqualTo(HangUpType.Pause));
        // The server moves the role off its tapped way, so the way can't end by arriving. Auto
        // must still return after the configured delay, with 3 seconds to spare.
        Tell(() => ServerRole.Put(Field + new Vector2(-3, 2)));
        _game.RunUntil(() => Role.hangUpType == HangUpType.Play, GameConfigManager.GetIntVal("AutoHandUpDelTime4") + 3);
    }

    /// <summary>As with somebody whom it leads along.</summary>
    [Test]
    public void WhoMayNotRideWalksWithoutAWord()
    {
        var told = 0;
        Tell(() =>
        {
            ServerRole.Object.Set("SelectRide", Horse);
            ServerRole.Object.Set("CantRide", 1);
        });
        var start = Role.Position;
        Role.AutoMove(GameSceneManager.sceneID.ToString(), start.X, 0, start.Z + 40, 2, null, 0, AutoMoveMode.PLANE);
        // The texts are read every tenth of a second, since one that was shown only briefly could
        // be missed by a single look at the end. One text may count several times; only zero
        // matters.
        for (var i = 0; i < 30; i++)
        {
            _game.Run(.1);
            told += SystemTexts().Length;
        }
        Assert.That((Vector3.Distance(start, Role.Position) > 5, told), Is.EqualTo((true, 0)));
    }

    [TestCase(true)]
    [TestCase(false)]
    public void WhoDiesInTheAirLiesThere(bool landsFirst)
    {
        var other = ScriptedPlayer.Add(ServerRole.Room!, "Mira", 1, 1, level: 12);
        Tell(() => other.Put(Field + new Vector2(2, 3)));
        CGameObject? mira = null;
        // The other player can be found before its model is there, and the animation state asked
        // for at the end needs the model.
        _game.RunUntil(() => (mira = ObjectManager.FindObject(other.Id.ToString())) is { mFBX: not null });
        Tell(() => other.Object.Set("WingMotionState", 1));
        _game.RunUntil(() => mira!.InFlyStage);
        // Death and landing reach the client as two separate changes, so both orders are tried.
        foreach (var (property, value) in landsFirst ? new[] { ("WingMotionState", 0), ("Dead", 1) } : [("Dead", 1), ("WingMotionState", 0)])
            Tell(() => other.Object.Set(property, value));
        _game.RunUntil(() => mira!.InGroundStage);
        _game.Run(2);
        // A blow that throws back has an animation of its own, which must not replace that of the
        // dead.
        mira!.OnHit(hitIndex: 1, (int)SkillEntityHitType.HitBack, "12001", Role); // the last blow is told late
        _game.Run(1);
        Assert.That(Instance.Get<DAnimatorControl>()!.GetAnimAgentState(mira.mFBX), Is.EqualTo(DAnimatorControl.CustomState.Die));
    }

    static string[] SystemTexts() => GamePanels.Told;
}
