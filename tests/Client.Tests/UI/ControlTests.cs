/*
 * Drives interface controls in a real DrawnCanvas and checks what they report and where they end
 * up. Start makes a fresh canvas for each test and End destroys it with its scene. A test builds
 * its objects, sets their fields, and then lets time pass through DrawnCanvas.Run or Loop.Frame,
 * in frames of .02 s unless it asks for another length. Mouse and Click each run a frame as well,
 * so they count towards timed behaviour. Results are read back from the components, from
 * callbacks, or as pixels through PixelOf.
 */
namespace Vela.Client.Tests.UI;

public class ControlTests
{
    /// <summary>
    /// Replaced before each test, because its constructor clears the scene, resets the input and
    /// starts the stepped clock again.
    /// </summary>
    DrawnCanvas _drawn = null!;

    [SetUp]
    public void Start() => _drawn = new();

    [TearDown]
    public void End() => _drawn.Dispose();

    [Test]
    public void AHeldButtonTellsTenTimesASecondWhereItIsHit()
    {
        // The custom hit area begins away from the picture, so a click at the button's middle must
        // tell nothing, while the same click moved by x = 100 counts.
        var button = DrawnCanvas.New<UIImage>("button", _drawn.Canvas).sceneObject.Add<UIButton>();
        (button.m_customClickRect, button.m_clickRect) = (true, new(100, 0, 60, 60));
        button.ProcessClickProxy();
        var (told, held) = ("", 0);
        button.onClickDown.Add(() => told += "down ");
        button.onPress.Add(() => held++);
        button.onClickUp.Add(() => told += "up ");
        button.onClick.Add(() => told += "click");
        DrawnCanvas.Run();
        _drawn.Click(button);
        Assert.That(told, Is.Empty, "its picture is not where it is hit");
        _drawn.Mouse(InputKind.MouseDown, button, 100);
        DrawnCanvas.Run(.5f);
        // The button has been down for about .52 s: one frame inside Mouse and 25 in Run. At ten
        // calls a second that makes five, and the range leaves room for one more.
        Assert.That(held, Is.InRange(5, 6));
        button.interactable = false;
        _drawn.Mouse(InputKind.MouseUp, button, 100);
        // Reset only after the release, so that presses counted before it don't matter; during the
        // next half second a button still thought to be held would raise it again.
        held = 0;
        DrawnCanvas.Run(.5f);
        Assert.That((held, told), Is.EqualTo((0, "down ")), "let go while it was switched off");
        button.interactable = true;
        _drawn.Click(button, 100);
        Assert.That(told, Is.EqualTo("down down up click"));
    }

    [Test]
    public void AGroupFadesItsPicturesUpToWhatTheyWere()
    {
        var group = DrawnCanvas.New<UIRect>("group", _drawn.Canvas).sceneObject;
        var picture = DrawnCanvas.New<UIImage>("picture", group.transform);
        var text = DrawnCanvas.New<UIText>("text", group.transform);
        // The picture must have its own alpha before the group is added, because this .5 is the
        // limit that a later fade to 1 may not pass. The text keeps 1.
        picture.color = Color.White.WithAlpha(.5f);
        (float, float) Alphas() => (picture.color.A, text.color.A);
        var ended = "";
        group.Add<UIAlphaGroup>();
        DrawnCanvas.Run();

        UIAlphaGroup.SetAlpha(group, .3f);
        // A group's alpha is a ceiling and not a factor: .3 gives .3 for both, where multiplying
        // would give the picture .15.
        Assert.That(Alphas(), Is.EqualTo((.3f, .3f)));
        // Three fades are started in the same frame and the last one wins. The first two are
        // dropped without calling their completeAction, so "never" and "replaced" must not turn up
        // in ended.
        UIAlphaGroup.FadeIn(group, .5f, .2f, .1f, completeAction: _ => ended += "never");
        UIAlphaGroup.FadeIn(group, 0, .9f, .1f, completeAction: _ => ended += "replaced");
        UIAlphaGroup.FadeIn(group, 0, 1, .2f, completeAction: alpha => ended += alpha);
        DrawnCanvas.Run(.1f);
        // Halfway through the .2 s the text has to be between its ends, which shows that the fade
        // takes time and doesn't jump to 1.
        Assert.That(Alphas().Item2, Is.InRange(.2f, .9f));
        DrawnCanvas.Run(.2f);
        Assert.That((Alphas(), ended), Is.EqualTo(((.5f, 1f), "1")));

        UIAlphaGroup.FadeOut(group, 1, 0, .4f, completeAction: _ => ended += "hidden");
        DrawnCanvas.Run(.2f);
        // Hiding the group in the middle of a fade ends that fade for good: after it is shown
        // again the alpha stays where it was, and "hidden" is never added.
        group.SetActive(false);
        group.SetActive(true);
        var (left, _) = Alphas();
        DrawnCanvas.Run(.5f);
        Assert.That((Alphas().Item1, ended), Is.EqualTo((left, "1")));
    }

    [Test]
    public void AWheelStopsAtTheNearestEntry()
    {
        var names = _drawn.Open("SamplePage");
        var wheel = names.Get<CenterOnChild>("Hour")!;
        var entries = wheel.Get<ScrollView>()!.content!;
        SceneObject? chosen = null;
        wheel.onCenter += entry => chosen = entry;
        DrawnCanvas.Run(.3f);
        // Distance in pixels, up or down, between the middle of an entry and the middle of the
        // wheel; below 1 counts as centred.
        float OffMiddle(int entry) => MathF.Abs(_drawn.PixelOf(entries.GetChild(entry)).Y - _drawn.PixelOf(wheel).Y);
        Assert.That(OffMiddle(0), Is.LessThan(1), "the first one at first");
        // The pointer goes up by 110 in steps of 10, a frame for each, and lets go between
        // entries; the wheel then has to settle by itself on entry 2 and tell it through onCenter.
        _drawn.Mouse(InputKind.MouseDown, wheel);
        for (var way = 10; way <= 110; way += 10)
            _drawn.Mouse(InputKind.MouseMove, wheel, 0, way);
        _drawn.Mouse(InputKind.MouseUp, wheel, 0, 110);
        DrawnCanvas.Run(1);
        Assert.That((chosen, OffMiddle(2) < 1), Is.EqualTo((entries.GetChild(2).sceneObject, true)));
        wheel.SetPos(7);
        DrawnCanvas.Run(1);
        Assert.That(OffMiddle(7), Is.LessThan(1));
        // An index past the end is not an error and does not stay at entry 7: the wheel goes to
        // entry 0.
        wheel.SetPos(8);
        DrawnCanvas.Run(1);
        Assert.That(OffMiddle(0), Is.LessThan(1), "beyond the last one");
    }

    /// <summary>
    /// Columns of 100 with gaps of 10 need 110 * n - 10: 430 for four, 320 for three, 210 for two.
    /// So 300 holds two and 320 just holds three. One column stays even when 50 is too narrow for
    /// it.
    /// </summary>
    [TestCase(300, 2)]
    [TestCase(320, 3)]
    [TestCase(50, 1)]
    public void AGridDropsColumnsUntilItFits(float width, int columns)
    {
        var fitter = new SceneObject("grid", ui: true);
        // Kept inactive while components are added, so that the fitter first wakes with its grid,
        // reference and list in place. The list starts disabled, and the fitter has to enable it
        // once the columns are known.
        fitter.SetActive(false);
        var grid = fitter.Add<GridGroup>();
        (grid.constraint, grid.constraintCount, grid.cellSize, grid.spacing) = (GridConstraint.Columns, 4, new(100), new(10));
        var list = fitter.Add<LoopList>();
        list.enabled = false;
        var fit = fitter.Add<GridSizeFitter>();
        (fit.m_content, fit.m_reference) = (grid, DrawnCanvas.New<UIRect>("reference", null, 0, 0, width, 400));
        fitter.SetActive(true);
        DrawnCanvas.Run();
        Assert.That((grid.constraintCount, fitter.rect!.size, list.enabled), Is.EqualTo((columns, new Vector2(width, 400), true)));
    }

    /// <summary>
    /// On the full circle the glow runs clockwise from the top with radius 100: .25 is at the
    /// right, .5 at the bottom. With isShanBi set, the point for 1 lies about 71 from the middle,
    /// so it is not on that circle.
    /// </summary>
    [TestCase(false, .25f, 100, 0)]
    [TestCase(false, .5f, 0, -100)]
    [TestCase(true, 1, -55, -45)]
    public void AGlowStaysAtTheEndOfARoundBar(bool isQuarter, float value, float x, float y)
    {
        var glow = DrawnCanvas.New<UIRect>("glow", _drawn.Canvas).sceneObject.Add<SliderEffFitter>();
        (glow.slider, glow.r, glow.isShanBi) = (new SceneObject("bar", ui: true).Add<Slider>(), 100, isQuarter);
        glow.slider.value = value;
        DrawnCanvas.Run();
        Assert.That(Vector2.Distance(glow.sceneObject.rect!.anchoredPosition, new(x, y)), Is.LessThan(.01f));
    }

    /// <summary>With usual frames, and with a first one so slow that a step is longer than the way.</summary>
    [TestCase(.02f)]
    [TestCase(3)]
    public void AnObjectOnItsWayArrives(float firstFrame)
    {
        var moving = new SceneObject("moving");
        var way = moving.Add<TweenObject>();
        way.mvTarget = new(12, 0, 5);
        // Called directly, since Run knows only frames of .02 s. The position is compared exactly
        // afterwards, so overshooting the target by a little would fail.
        Loop.Frame(firstFrame);
        DrawnCanvas.Run(2);
        Assert.That((moving.transform.position, way.IsAlive()), Is.EqualTo((new Vector3(12, 0, 5), false)));
    }

    [Test]
    public void ShadersLearnWhenTheInterfaceIsSeenLarger()
    {
        _drawn.Eye.orthographic = true;
        _drawn.Eye.orthographicSize = 5;
        _drawn.Eye.sceneObject.Add<SetUICamVP2Shader>();
        // For an upright orthographic camera M22 of the view projection is 1 / orthographicSize,
        // so its inverse is the size that shaders were last given.
        float Seen(float size)
        {
            _drawn.Eye.orthographicSize = size;
            DrawnCanvas.Run();
            return 1 / ShaderValues.GetMatrix("UI_CAM_MATRIX_VP").M22;
        }
        // The step from 5 to 5.005 must not reach the shaders: the second value is still 5, and
        // the tolerance of .001 is finer than that step. The step to 8 must.
        Assert.That(new[] { Seen(5), Seen(5.005f), Seen(8) }, Is.EqualTo(new[] { 5, 5, 8f }).Within(.001f));
    }

    [Test]
    public void WhatShakesStandsStraightWhenItComesBack()
    {
        var bell = DrawnCanvas.New<UIShake>("bell", _drawn.Canvas);
        DrawnCanvas.Run(.3f);
        Assert.That(bell.transform.localRotation, Is.Not.EqualTo(Quaternion.Identity));
        bell.sceneObject.SetActive(false);
        // Checked while the bell is still hidden: the rotation is put back on disabling, not at
        // the next showing.
        Assert.That(bell.transform.localEulerAngles.Length(), Is.LessThan(.01f));
    }

    [Test]
    public void AMaterialMovesToItsEndEachTimeItShows()
    {
        var shown = new SceneObject("shown");
        shown.SetActive(false);
        var shared = new Material();
        shown.Add<MeshRenderer>().sharedMaterial = shared;
        TweenMaterial Tween(string property, TweenMaterial.PropertyTypes type, object from, object to)
        {
            var tween = shown.Add<TweenMaterial>();
            (tween.propertyName, tween.propertyType, tween.from, tween.to, tween.duration) = (property, type, from, to, .2f);
            return tween;
        }
        // With colorLerpType set to Gradient the colours come from colorGradient, so the black and
        // white given here must not appear; the test expects red first and blue last.
        var glow = Tween("_Color", TweenMaterial.PropertyTypes.Color, Color.Black, Color.White);
        (glow.colorLerpType, glow.colorGradient) = (TweenMaterial.ColorLerpTypes.Gradient, [Color.Red, Color.Blue]);
        var slide = Tween("_MainTex", TweenMaterial.PropertyTypes.TexParam, new Vector4(1, 1, 0, 0), new Vector4(1, 1, 3, 0));
        var fade = Tween("_Cutoff", TweenMaterial.PropertyTypes.Float, 0f, 5f);
        // The null entry is deliberate input: the replay has to pass over it and still start slide
        // and fade behind it.
        shown.Add<ReplayTweenOnEnable>().tweens = [glow, null, slide, fade];
        // The second round shows that values return to their start on enabling, before any frame
        // has run, although the first round left them at their ends.
        for (var round = 0; round < 2; round++)
        {
            shown.SetActive(true);
            Assert.That((glow.value, slide.value, fade.value), Is.EqualTo(((object)Color.Red, (object)new Vector4(1, 1, 0, 0), (object)0f)));
            DrawnCanvas.Run(.4f);
            Assert.That((glow.value, slide.value, fade.value), Is.EqualTo(((object)Color.Blue, (object)new Vector4(1, 1, 3, 0), (object)5f)));
            shown.SetActive(false);
        }
        // Moving _MainTex must leave no entry in the shared material, or other renderers using it
        // would move too.
        Assert.That(shared.textureScales, Is.Empty, "others share the material");
    }
}
