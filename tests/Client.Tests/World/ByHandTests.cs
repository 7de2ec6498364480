/*
 * Plays the client as a person would: most tests put mouse, finger or key events into InputEvents,
 * let the game run, and look at what became of the role, the view, the target or a button. Nothing
 * is handled until _game runs, so the time given after an event is part of each test. Foes are
 * added to the server's room and can be used only when the client has built its own object for
 * them, which is why tests wait for a model and hit points. Middle and FreePlate find the screen
 * points to press.
 */
namespace Vela.Client.Tests.World;

/// <summary>What the screen does for somebody who plays by hand.</summary>
public class ByHandTests : InWorldTests
{
    const int Fox = 600001, Howler = 600003, Sela = 600103;

    /// <summary>Whoever turns the view with a finger on a villager's name only wants to look round.</summary>
    [TestCase(0, true)]
    [TestCase(90, false)]
    public void OnlyATapChoosesAVillager(int way, bool isChosen)
    {
        Vector2 from = default;
        _game.RunUntil(() => FreePlate(out from));
        var to = from + new Vector2(way, 0);
        // Runs the game after each event, so that press, move and release are taken one after the
        // other and not all at once.
        void Send(InputKind kind, Vector2 place)
        {
            InputEvents.Add(new(kind, place, Code: kind == InputKind.MouseMove ? 0 : 1));
            _game.Run(.04);
        }
        Send(InputKind.MouseMove, from);
        Send(InputKind.MouseDown, from);
        Assert.That(Instance.Get<TouchControl>()!.TouchObj, Is.Not.Null, "it began on a name");
        // The press only remembers what it hit; the choice falls with the release, when it is
        // known whether the pointer has moved away.
        Assert.That(Role.selectObj, Is.Null);
        Send(InputKind.MouseMove, to);
        Send(InputKind.MouseUp, to);
        Assert.That(Role.selectObj is not null, Is.EqualTo(isChosen));
    }

    /// <summary>
    /// Distances are from the middle of the ring, in units of the canvas: (60, 50) is about 78 away
    /// and still moves the stick, 190 to the right or upwards is beside it.
    /// </summary>
    [TestCase(false, 60, 50, true)]
    [TestCase(false, 190, 0, false)]
    [TestCase(true, 60, 50, true)]
    [TestCase(true, 0, 190, false)]
    public void WhoeverBeginsBesideTheStickTurnsTheView(bool isFinger, float right, float up, bool walks)
    {
        var ring = Joystick.Find("stick")!.ring!;
        // The scale factor turns canvas units into pixels; at a factor of 2, (60, 50) would be 120
        // and 100 pixels. Without it the cases would hold for one screen size only.
        var from = Middle(ring) + new Vector2(right, up) * Canvas.Of(ring)!.scaleFactor;
        var (camera, place) = (Instance.Get<FirstPersonCameraControl>()!, Role.Position);
        var view = camera.Rotation;
        void Send(InputKind mouse, InputKind finger, Vector2 at)
        {
            InputEvents.Add(new(isFinger ? finger : mouse, at, Code: isFinger ? 7 : mouse == InputKind.MouseMove ? 0 : 1));
            _game.Run(.1);
        }
        Send(InputKind.MouseDown, InputKind.FingerDown, from);
        for (var way = 20; way <= 100; way += 20)
            Send(InputKind.MouseMove, InputKind.FingerMove, from + new Vector2(way, 0));
        // Still held down, so that a role led by the stick has time to get farther than the half
        // unit asked for below.
        _game.Run(.5);
        Send(InputKind.MouseUp, InputKind.FingerUp, from + new Vector2(100, 0));
        // Exactly one of the two may happen: a drag that both walks and turns the view fails, and
        // so does one that does neither.
        Assert.That((Vector3.Distance(place, Role.Position) > .5f, Math.Abs(camera.Rotation - view) > 5), Is.EqualTo((walks, !walks)));
    }

    /// <summary>Who taps fast hits the world while a talk is on its way, or once more than it had pages.</summary>
    [Test]
    public void ATapThatWasForATalkIsNotForTheWorld()
    {
        Vector2 place = default;
        // Begins at a point where a tap would reach the world, or the checks below would prove
        // nothing.
        _game.RunUntil(() => FreePlate(out place) && !FirstPersonCameraControl.TakesTap(place));
        UIManager.CreatePanel<NpcDialogPanel>(true, [Sela]);
        // No game time has passed since the panel was asked for, so the tap must be held back by
        // the request alone. The same goes for the check right after HidePanel.
        Assert.That(FirstPersonCameraControl.TakesTap(place), "before it shows");
        _game.RunUntil(static () => PlayerMainPanel.IsTalking);
        _game.Run(1);
        UIManager.HidePanel(nameof(NpcDialogPanel));
        Assert.That(FirstPersonCameraControl.TakesTap(place), "as it goes");
        _game.RunUntil(() => FreePlate(out place) && !FirstPersonCameraControl.TakesTap(place));
    }

    /// <summary>A key strikes where its button could be pressed: not behind a page or a talk, and not while something covers the screen.</summary>
    [TestCase(nameof(RoleInfoPanel))]
    [TestCase(nameof(NpcDialogPanel), Sela)]
    [TestCase(nameof(NumInputPanel), 1, 99L, 1L, null, true)]
    public void NumberKeysStrikeNobodyBehindWhatLiesInFront(string panel, params Args parameters)
    {
        // Presses and releases the key, and notes whether the role attacks before AIIdle ends it.
        // The second of rest and the check after it make sure that the next call doesn't see an
        // attack left over from this one.
        bool Strikes()
        {
            foreach (var kind in new[] { InputKind.KeyDown, InputKind.KeyUp })
            {
                InputEvents.Add(new(kind, Code: (long)Key.D1));
                _game.Run(.1);
            }
            var strikes = Role.InAIAttack;
            Role.AIIdle();
            _game.Run(1);
            Assert.That(Role.InAIAttack, Is.False);
            return strikes;
        }
        var fox = Npc.Add(ServerRole.Room!, Fox, ServerRole.Place + new Vector2(8, 0)); // not so near that it bites: the role would strike back by itself
        _game.RunUntil(() => ObjectManager.FindObject(fox.Id.ToString()) is { mFBX: not null, mMaxHP: > 0 });
        // The key has to work before the panel comes and after it has gone; only then is the panel
        // the reason for the refusal in between.
        Assert.That(Strikes());
        UIManager.CreatePanel(panel, true, false, parameters);
        _game.RunUntil(() => UIManager.GetPanelScript(panel) is { isShowing: true });
        _game.Run(1);
        Assert.That(Strikes(), Is.False);
        UIManager.HidePanel(panel);
        _game.Run(1);
        Assert.That(Strikes());
    }

    [Test]
    public void KeysLiftTheRoleOnlyInSight()
    {
        // Sends a single event, so a key that goes down stays down over later calls until one with
        // down = false lets it go.
        void Hold(Key key, bool down, float seconds)
        {
            InputEvents.Add(new(down ? InputKind.KeyDown : InputKind.KeyUp, Code: (long)key));
            _game.Run(seconds);
        }
        Do("level 5");
        Main.OnClickWildFlyBtn();
        _game.RunUntil(static () => Role.InFlyStage);
        _game.Run(1);
        var height = Role.Position.Y;
        Hold(Key.Space, true, 1);
        Assert.That(Role.Position.Y, Is.GreaterThan(height + 1));
        // Space is still held here. The page must stop the climb by itself, and the height is
        // taken anew once it shows, as the role may have risen until then.
        UIManager.CreatePanel<RoleInfoPanel>();
        _game.RunUntil(static () => UIManager.GetPanelScript<RoleInfoPanel>() is { isShowing: true });
        _game.Run(.2);
        height = Role.Position.Y;
        _game.Run(1);
        Assert.That(Role.Position.Y, Is.EqualTo(height).Within(.1f), "a page has come before the key was let go");
        Hold(Key.Space, false, .2f);
        // Pressed and let go behind the page, so it must not lower the role; the same key does so
        // below, when the page is gone.
        Hold(Key.C, true, 1);
        Hold(Key.C, false, .2f);
        Assert.That(Role.Position.Y, Is.EqualTo(height).Within(.1f));
        UIManager.HidePanel(nameof(RoleInfoPanel));
        _game.Run(1);
        Hold(Key.C, true, .5f);
        Hold(Key.C, false, .2f);
        Assert.That(Role.Position.Y, Is.LessThan(height - .5f));
    }

    /// <summary>A slow frame hears of press and release at once: the button is gone before anybody asks who stands behind it.</summary>
    [Test]
    public void AButtonThatGoesWhenItIsPressedLetsNothingThrough()
    {
        const string box = PlayerMainPanel.NpcBtnKey_PickUpKey_1;
        var isPressed = false;
        Main.ShowInteractiveBtn(box, true, _ => isPressed = true, null);
        _game.Run(1);
        var at = UIManager.uiCamera!.WorldToScreen(Main.sceneObject.FindRecursively(box)!.transform.position);
        var (place, before) = (new Vector2(at.X, at.Y), Role.Position);
        // All three events wait in the queue before the game runs again, so they are handled
        // together.
        foreach (var kind in new[] { InputKind.MouseMove, InputKind.MouseDown, InputKind.MouseUp })
            InputEvents.Add(new(kind, place, Code: kind == InputKind.MouseMove ? 0 : 1));
        _game.Run(1);
        // The callback was called, the button is gone, and the role hasn't moved at all: a tap
        // that went through to the ground would show as a distance.
        Assert.That((isPressed, Main.IsBtnShown(box), Vector3.Distance(before, Role.Position)), Is.EqualTo((true, false, 0f)));
    }

    [TestCase("BtnWelfare")]
    [TestCase("BtnBag")]
    public void ANameBelowAPictureIsPressedLikeThePicture(string entry)
    {
        var button = Main.sceneObject.FindRecursively(entry)!;
        var name = button.GetInChildren<Text>()!;
        var at = UIManager.uiCamera!.WorldToScreen(name.transform.position);
        var hits = new List<PointerHit>();
        UIEvents.Raycast(new(at.X, at.Y), hits);
        // Only the first hit counts, and the button is looked for among its parents, so something
        // else lying over the label makes this fail.
        Assert.That(hits.FirstOrDefault().SceneObject?.GetInParent<Button>()?.sceneObject, Is.SameAs(button));
    }

    /// <summary>
    /// "is var" matches whatever comes and only gives the point a name, so the default is never
    /// returned.
    /// </summary>
    static Vector2 Middle(UIRect rect) => UIManager.uiCamera!.WorldToScreen(rect.position) is var at ? new(at.X, at.Y) : default;

    /// <summary>
    /// Finds the first villager's name that is on the screen and not covered by the interface.
    /// False means none yet, be it that the camera or the panel is missing; place may then hold the
    /// last name tried and mustn't be used. Callers ask again each time through RunUntil.
    /// </summary>
    static bool FreePlate(out Vector2 place)
    {
        place = default;
        if (UIManager.hudCamera is not { } eye || UIManager.GetPanelScript<PlayerHeadPanel>()?.GetFuncNpcItems() is not { } plates)
            return false;
        foreach (var plate in plates)
        {
            var at = eye.WorldToScreen(plate.transform.position);
            place = new(at.X, at.Y);
            if (place.X > 0 && place.X < Screen.width && place.Y > 0 && place.Y < Screen.height && !FirstPersonCameraControl.IsOnInterface(place))
                return true;
        }
        return false;
    }

    [Test]
    public void WhoStandsBehindTheJoysticksFieldCanBeTouched()
    {
        _game.Run(3); // the view comes to rest
        // All whole steps from -8 to 8 both ways, 17 times 17 places around the role.
        var offsets = from x in Enumerable.Range(-8, 17) from z in Enumerable.Range(-8, 17) select new Vector2(x, z);
        var stick = Middle(Joystick.Find("stick")!.ring!);
        Vector2 OnScreen(Vector3 at) => Camera.Main!.WorldToScreen(at + new Vector3(0, .4f, 0)) is var place ? new(place.X, place.Y) : default;
        // Behind the stick means that the point lies on the interface and yet a tap there is left
        // to the world.
        bool IsBehindStick(Vector2 place) => FirstPersonCameraControl.IsOnInterface(place) && !FirstPersonCameraControl.TakesTap(place);
        // Takes the place whose picture on the screen is nearest to the middle of the stick. The
        // server's second coordinate is the client's Z, hence offset.Y goes there.
        var aside = offsets.MinBy(offset => Vector2.Distance(OnScreen(Role.Position + new Vector3(offset.X, 0, offset.Y)), stick));
        var fox = Npc.Add(ServerRole.Room!, Fox, ServerRole.Place + aside);
        fox.AddBuff("dazed"); // or it would come out of there
        CGameObject? seen = null;
        _game.RunUntil(() => (seen = ObjectManager.FindObject(fox.Id.ToString())) is { mFBX: not null, mMaxHP: > 0 } && IsBehindStick(OnScreen(seen.Position)));
        // Asked again after the wait, since the view or the fox may have moved since the place was
        // chosen.
        var place = OnScreen(seen!.Position);
        foreach (var kind in new[] { InputKind.MouseMove, InputKind.MouseDown, InputKind.MouseUp })
        {
            InputEvents.Add(new(kind, place, Code: kind == InputKind.MouseMove ? 0 : 1));
            _game.Run(.04);
        }
        Assert.That(Instance.Get<LockTargetControl>()!.LockTarget, Is.SameAs(seen));
    }

    /// <summary>Both stand large before the picture already.</summary>
    [Test]
    public void TheWorldShowsNeitherOfTwoWhoTalkAlsoWhenTheGreetingLeadsOn()
    {
        CNpcObject? sela = null;
        _game.RunUntil(() => (sela = ObjectManager.FindCNpcObjectByNpcID(Sela)) is { mFBX: not null });
        ServerRole.Put(new Vector2(sela!.Position.X, sela.Position.Z - 2));
        _game.Run(1);
        // Shifts the bit of the object's layer to the lowest place: with a mask of binary 1010,
        // layer 3 gives 1 and is seen, layer 2 gives 0 and isn't.
        bool IsSeen(CGameObject who) => (Camera.Main!.cullingMask >> who.mFBX!.layer & 1) != 0;
        // The second talk begins with no game time after the end of the first, so whatever the
        // first one puts back mustn't show the two again during the second.
        foreach (var talk in new[] { 1, 2 })
        {
            SpecialCullingManager.LookAtEachother(Sela);
            _game.Run(.2f); // its panel is still on the way
            CRoleObject.Distract(Distraction.Talk, true);
            _game.Run(2);
            Assert.That((IsSeen(Role), IsSeen(sela)), Is.EqualTo((false, false)), $"talk {talk}");
            Assert.That(Vector3.Distance(Camera.Main!.transform.position, Role.Position), Is.LessThan(2));
            CRoleObject.Distract(Distraction.Talk, false);
        }
        _game.Run(2);
        Assert.That((IsSeen(Role), IsSeen(sela)), Is.EqualTo((true, true)));
    }

    [Test]
    public void TheActivitiesComeBackAfterABoss()
    {
        Do("level 12", 0);
        var boss = Npc.Add(ServerRole.Room!, Howler, ServerRole.Place + new Vector2(4, 0));
        _game.RunUntil(() => ObjectManager.FindObject(boss.Id.ToString()) is { mFBX: not null, mMaxHP: > 0 });
        var entries = Main.sceneObject.FindChild<UICommonBind>("RightTop")!.Get<SceneObject>("ActivityBtns")!;
        Assert.That(entries.activeSelf);
        var targets = Instance.Get<LockTargetControl>()!;
        // The entries are looked at right after each call, without running the game, so they have
        // to go and come back within SetLockTarget itself.
        targets.SetLockTarget(ObjectManager.FindObject(boss.Id.ToString()), tell: true);
        Assert.That(entries.activeSelf, Is.False, "the boss's bar has their room");
        targets.SetLockTarget(null, tell: true);
        Assert.That(entries.activeSelf);
    }
}
