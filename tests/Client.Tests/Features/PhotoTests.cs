/*
 * Opens and closes the photo panel in a running game and checks what it hides, which settings it
 * changes for the time being, who stays in sight, which choices are kept and which files are
 * written. Open goes through the main panel's button and lets a second pass; HidePanel ends the
 * picture taking, and the tests usually run the game a little before they compare. Shown, Seen and
 * InSight read the live state at each use: the active children of the main panel, the objects
 * whose body is active, and the sorted names of those that have an animator.
 */
namespace Vela.Client.Tests.Features;

/// <summary>Taking pictures: who is in them, what becomes of them, and that the screen is as before afterwards.</summary>
public class PhotoTests : InWorldTests
{
    const int Fight = 1;
    /// <summary>Whoever is further off comes into view and leaves it by himself.</summary>
    const float Near = 20;

    static TakePhotoPanel Photos => Main.TakePhotoPanel!;
    static FirstPersonCameraControl View => Instance.Get<FirstPersonCameraControl>()!;

    static string[] Shown => [.. Enumerable.Range(0, Main.transform.childCount).Select(static i => Main.transform.GetChild(i).sceneObject).Where(static o => o.activeSelf).Select(static o => o.name)];
    static IEnumerable<CGameObject> Seen => ObjectManager.mObjects.mList.Select(static id => ObjectManager.mObjects[id]).Where(static o => o.mDynamicUnit?.ins.Alive()?.activeSelf == true);
    /// <summary>Who moves. The notice board and other things stay where they stand.</summary>
    static string[] InSight => [.. Seen.Where(static o => o.mFBX.Alive()?.GetInChildren<Animator>(inactive: true) is not null).Select(static o => o.Name).Order()];

    /// <summary>
    /// Clicks the button but doesn't check that the panel came, because in a fight it must not.
    /// </summary>
    void Open()
    {
        _game.RunUntil(static () => UIManager.GetPanelScript<PlayerMainPanel>() is { isShowing: true });
        Main.OnClickTakePhotoBtn();
        _game.Run(1);
    }

    static UIToggle Choice(int number) => Photos.Get<UICommonBind>()!.Get<UIToggle>("Toggle" + number)!;

    [Test]
    public void TheScreenIsAsBefore()
    {
        _game.RunUntil(static () => UIManager.GetPanelScript<PlayerMainPanel>() is { isShowing: true });
        _game.Run(3);
        Main.HideLeftMid(); // something hid it before
        // Low quality without effects is the opposite of what the panel sets, so settings that
        // weren't put back would show in the comparison.
        SystemSetting.ImageEffectSwitch = false;
        SystemSetting.ImageQuality = GameQuality.LOW;
        var before = (string.Join(' ', Shown), View.Distance, SystemSetting.ImageQuality, SystemSetting.ImageEffectSwitch);
        // ToArray matters: Seen is worked out anew at each use, and this has to keep who was there
        // before the panel hid them.
        var near = Seen.Where(static o => o.mDynamicUnit!.viewDistance < Near).ToArray();
        Open();
        Assert.That(Shown, Is.EquivalentTo(new[] { "AnalogJoystick", nameof(TakePhotoPanel) }));
        Assert.That((SystemSetting.ImageQuality, SystemSetting.ImageEffectSwitch, InSight.Length), Is.EqualTo((GameQuality.HIGH, true, 1)));
        // Whoever ends the game here finds the old choice again.
        Assert.That(Preferences.GetInt(SystemSetting.StrImageQuality, -1), Is.EqualTo((int)GameQuality.LOW));
        Photos.HidePanel(bNormalClose: true);
        _game.Run(.5);
        Assert.That((string.Join(' ', Shown), View.Distance, SystemSetting.ImageQuality, SystemSetting.ImageEffectSwitch), Is.EqualTo(before));
        // Others may have come into view meanwhile, so those seen before need only be among those
        // seen now.
        Assert.That(Seen, Is.SupersetOf(near));
    }

    [Test]
    public void PutAwayAtOnceItLeavesTheQualityAlone()
    {
        // The first full round could leave a remembered quality behind. In the second the panel is
        // closed with no time in between, and that closing must not bring the old value back over
        // the LOW chosen since.
        Open();
        Photos.HidePanel(bNormalClose: true);
        var usual = SystemSetting.ImageQuality = GameQuality.LOW;
        Main.OnClickTakePhotoBtn();
        Photos.HidePanel(bNormalClose: true);
        _game.Run(.5);
        Assert.That(SystemSetting.ImageQuality, Is.EqualTo(usual));
    }

    [Test]
    public void PutAwayBeforeItIsThereItStaysAway()
    {
        _game.RunUntil(static () => UIManager.GetPanelScript<PlayerMainPanel>() is { isShowing: true });
        Main.OnClickTakePhotoBtn();
        // Closed before the game has run on, so the panel may still be on its way and must not
        // turn up within the next second. Opening it again afterwards must work, so the closing
        // may not linger either.
        Main.CloseTakePhoto(bCheckScene: false); // a talk begins
        _game.Run(1);
        Assert.That(TakePhotoPanel.bTakePhoto, Is.False);
        Open();
        Assert.That(TakePhotoPanel.bTakePhoto);
    }

    /// <summary>
    /// The number is read digit by digit from the left, one digit for each of the first four
    /// toggles: 1010 switches on 1 and 3. Toggles 5 and 6 have no digit and start switched off.
    /// </summary>
    [TestCase(1010, "1 3")]
    [TestCase(1111, "1 2 3 4")]
    [TestCase(0, "")]
    public void TheChoiceIsRemembered(int stored, string on)
    {
        Config.SaveTakePhoto(stored);
        Open();
        Assert.That(string.Join(' ', Enumerable.Range(1, 6).Where(static n => Choice(n).isOn)), Is.EqualTo(on));
        Choice(6).isOn = true; // not kept
        Photos.HidePanel(bNormalClose: true);
        Assert.That(Config.GetTakePhoto(), Is.EqualTo(stored));
    }

    [Test]
    public void EachPictureIsAFileOfItsOwn()
    {
        Open();
        var folder = PhotoFiles.GenerateSavePath()!;
        // The folder may hold older pictures, so only the growth counts: two saved pictures, and
        // nothing for the third save.
        var before = Directory.GetFiles(folder).Length;
        for (var i = 0; i < 2; i++) // within one second
        {
            Photos.OnClickTakePhotoBtn();
            _game.Run(.1);
            Photos.OnClickSaveBtn();
        }
        Photos.OnClickSaveBtn(); // nothing was taken
        Assert.That(Directory.GetFiles(folder), Has.Length.EqualTo(before + 2));
    }

    /// <summary>
    /// The slider runs from 0 to 1, and its ends must give exactly minDis and maxDis.
    /// </summary>
    [TestCase(0f)]
    [TestCase(1f)]
    public void TheEyeStaysBetweenItsLimits(float end)
    {
        Open();
        Photos.OnSliderValueChange(end);
        Assert.That(View.Distance, Is.EqualTo(end == 0 ? View.minDis : View.maxDis));
    }

    [Test]
    public void NobodyTakesPicturesInAFight()
    {
        _game.RunUntil(static () => UIManager.GetPanelScript<PlayerMainPanel>() is { isShowing: true });
        Role.fightState = Fight;
        Open();
        // An open photo panel leaves just two things shown, itself and the joystick. More than two
        // means that the usual screen was left alone.
        Assert.That((Main.TakePhotoPanel == null, TakePhotoPanel.bTakePhoto, Shown.Length > 2), Is.EqualTo((true, false, true)));
    }

    [TestCase(5, "Toren", TestName = "Players whom the role doesn't know are a choice of their own")]
    [TestCase(3, "Mira", TestName = "So are those of its guild")]
    [TestCase(1, "Isolde", TestName = "And whom it married")]
    public void TheOthersAreChosenByWhoTheyAre(int choice, string name)
    {
        // With 0 stored, all choices start switched off, so at first only the role itself is in
        // sight.
        Config.SaveTakePhoto(0);
        Do("crowd 3", 0);
        _game.RunUntil(static () => Others.All(static other => ObjectManager.playerObjects.GetValueOrDefault(other) is { mFBX: not null }), 20);
        // The role and Mira get the same guild, and below Isolde's name is set as the role's
        // spouse. Toren gets neither, which leaves him a stranger.
        foreach (var who in (string[])["me", "Mira"])
            Do($"set {who} GuildName Nine Oars", 0);
        Do("set me MarryName Isolde", 0);
        _game.Run(.2f);
        Open();
        Assert.That(InSight, Is.EqualTo(new[] { "Ann" }));
        Choice(choice).isOn = true;
        // Exactly one more name may appear, so the three groups must not overlap. InSight is
        // sorted, and Ann comes before the other three.
        Assert.That(InSight, Is.EqualTo(new[] { "Ann", name }));
    }

    static readonly string[] Others = ["Toren", "Mira", "Isolde"];

    [Test]
    public void AfterwardsNobodyWhoSneaksIsGivenAway()
    {
        Do("crowd 3", 0);
        _game.RunUntil(static () => ObjectManager.playerObjects.GetValueOrDefault("Toren") is { mFBX: not null }, 20);
        Do("set Toren SneakState 1", 0);
        _game.Run(.5f);
        Open();
        Photos.HidePanel(bNormalClose: true);
        _game.Run(.5f);
        var plates = UIManager.GetPanelScript<PlayerHeadPanel>()!.sceneObject.FindRecursively("HeadContent")!;
        // Ann's plate shows that the plates are back after closing. Toren's must be missing, since
        // bringing back all of them would show where he sneaks.
        Assert.That(plates.All<HeadInfoItem>().Select(static plate => plate.obj?.Name), Has.Member("Ann").And.No.Member("Toren"));
    }

    [Test]
    public void WhatWouldBeInThePictureComesAfterwards()
    {
        // The names below are hung on the role's body, so that has to be there as well as the
        // panel.
        _game.RunUntil(static () => UIManager.GetPanelScript<PlayerHeadPanel>() is { isShowing: true } && Role.mFBX is not null);
        var plates = UIManager.GetPanelScript<PlayerHeadPanel>()!;
        var things = plates.sceneObject.FindRecursively("LowerContent")!.transform;
        plates.AddItemName("before", Role.mFBX!.transform, "Whetstone");
        var named = things.childCount;
        Open();
        plates.AddItemName("meanwhile", Role.mFBX!.transform, "Fox Tail");
        Do("title 11003 300", 0);
        _game.Run(5);
        // While the pictures are taken, the name from before is gone, the new one isn't added and
        // the title's panel stays away, hence one less than counted.
        Assert.That((things.childCount, UIManager.GetPanelScript<GetTitlePanel>()?.isShowing == true), Is.EqualTo((named - 1, false)));
        Photos.HidePanel(bNormalClose: true);
        _game.RunUntil(static () => UIManager.GetPanelScript<GetTitlePanel>() is { isShowing: true });
        // The old name is back and the held one has joined it, hence one more than before the
        // panel was opened.
        Assert.That(things.childCount, Is.EqualTo(named + 1));
    }
}
