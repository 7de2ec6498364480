/*
 * Checks how SpecialScreen learns the width of a phone's notch from a web answer and moves the
 * sides of panels out of its way. Ask serves one answer from a local server and runs Init and a
 * frame. A usable offset leaves a SpecialScreen object in the scene, which then follows
 * Device.Orientation frame by frame. Offsets and orientation are static, so End resets them.
 */
using Vela.Engine.Tests;

namespace Vela.Client.Tests.UI;

public class SpecialScreenTests
{
    UIRect _left = null!, _right = null!;

    [SetUp]
    public void Start()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        SceneObject.DestroyScene();
        (_left, _right) = (new SceneObject("left", ui: true).rect!, new SceneObject("right", ui: true).rect!);
        // The height of 7 must survive, since only x may be shifted.
        _left.anchoredPosition = _right.anchoredPosition = new(0, 7);
    }

    [TearDown]
    public void End()
    {
        EngineObject.DestroyNow(SceneObject.Find(nameof(SpecialScreen)));
        SceneObject.DestroyScene();
        (Device.Orientation, SpecialScreen.BFitScreen, SpecialScreen.PmpOffsetX, SpecialScreen.PmpHoleOffsetX) = (default, false, 0, 0);
    }

    static void Ask(string answer)
    {
        // The server is gone when Ask returns, so the request has to be done within this one
        // frame.
        using var web = new LocalWeb((_, _, response) => response.OutputStream.Write(System.Text.Encoding.UTF8.GetBytes(answer)));
        Config.mDictUpdaterHttp["device"] = web.Address;
        SpecialScreen.Init();
        Loop.Frame(.02f);
        Config.mDictUpdaterHttp.Remove("device");
    }

    /// <summary>
    /// A hole offset alone, a word, a number in place of the object, a page that isn't JSON and an
    /// empty answer all count as no notch.
    /// </summary>
    [TestCase("""{"obj":{"screenOffset":0,"holeOffset":30}}""")]
    [TestCase("""{"obj":{"screenOffset":"wide"}}""")]
    [TestCase("""{"obj":44}""")]
    [TestCase("<html>")]
    [TestCase("")]
    public void NothingMovesWithoutANotch(string answer)
    {
        Ask(answer);
        Assert.That((SpecialScreen.BFitScreen, SceneObject.Find(nameof(SpecialScreen))), Is.EqualTo((false, (SceneObject?)null)));
    }

    [Test]
    public void TheSidesFollowThePhone()
    {
        // The offset may be text with blanks around it and is still read as 44.
        Ask("""{"obj":{"screenOffset":" 44 "}}""");
        var fit = Instance.Get<SpecialScreen>()!;
        fit.AddToScreenFitDic("panel", [_left, null], [_right]);
        fit.OnScreenRotate();
        Assert.That((_left.anchoredPosition, _right.anchoredPosition), Is.EqualTo((new Vector2(44, 7), new Vector2(0, 7))), "nobody knows how it is held");
        Device.Orientation = DeviceOrientation.LandscapeRight;
        Loop.Frame(.02f);
        Assert.That((_left.anchoredPosition.X, _right.anchoredPosition.X), Is.EqualTo((0f, -44f)));
        Device.Orientation = DeviceOrientation.Portrait;
        Loop.Frame(.02f);
        // Portrait changes nothing: the sides stay as the last landscape left them.
        Assert.That(_right.anchoredPosition.X, Is.EqualTo(-44));
        fit.ClearScreenFitDic("panel");
        Device.Orientation = DeviceOrientation.LandscapeLeft;
        Loop.Frame(.02f);
        // A side that was taken off the list keeps its last place and is not moved back.
        Assert.That(_right.anchoredPosition.X, Is.EqualTo(-44), "the panel is closed");
    }
}
