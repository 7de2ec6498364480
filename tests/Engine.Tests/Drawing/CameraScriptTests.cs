/*
 * Checks how scripts on a camera take part in a frame, and how temporary RenderTextures are handed
 * out again. Eye builds a scene with a red quad before a blue background, Draw runs one frame and
 * captures the window, and Kind turns a colour into letters that are easy to compare. The scripts
 * write their calls into the static list Told, which Eye empties; the list, the scene and the
 * window are shared, so these tests cannot run side by side.
 */
namespace Vela.Engine.Tests;

/// <summary>What takes part while a camera draws.</summary>
public class CameraScriptTests
{
    static readonly List<string> Told = [];

    sealed class Watcher : CameraScript
    {
        protected internal override void BeforeDrawing() => Told.Add("before");
        protected internal override void AfterDrawing() => Told.Add("after");
    }

    sealed class Effect : CameraScript
    {
        /// <summary>
        /// Passes the picture on unchanged unless a test puts its own step here.
        /// </summary>
        public Action<RenderTexture, RenderTexture> Change = Material.Copy;
        protected internal override bool ChangesImage => true;

        protected internal override void ChangeImage(RenderTexture source, RenderTexture destination)
        {
            // The width of the source shows at which resolution the camera really drew.
            Told.Add($"{name} {source.width}");
            Change(source, destination);
        }
    }

    static Camera Eye()
    {
        TestWindow.Open();
        Told.Clear();
        Atmosphere.ambientMode = AmbientMode.Flat;
        Atmosphere.ambientLight = Color.White;
        var eye = new SceneObject("Eye").Add<Camera>();
        (eye.clear, eye.backgroundColor, eye.near, eye.far) = (CameraClear.Color, Color.Blue, 1, 10);
        // The quad stays at the origin, so it is 2 away from the camera, between near 1 and far
        // 10. The depth test counts on this distance.
        eye.transform.position = new(0, 0, -2);
        var thing = new SceneObject("Thing").Add<MeshRenderer>();
        (thing.mesh, thing.sharedMaterial) = (Shapes.Quad, new() { color = Color.Red });
        return eye;
    }

    static Texture Draw()
    {
        Loop.Frame(.1f);
        return Screen.Capture();
    }

    /// <summary>
    /// Counts a channel from above .3, so small differences in shading do not matter: pure red
    /// gives "R", blue "B" and black an empty text.
    /// </summary>
    static string Kind(Color c) => $"{(c.R > .3f ? "R" : "")}{(c.G > .3f ? "G" : "")}{(c.B > .3f ? "B" : "")}";

    [TestCase(false)]
    [TestCase(true)]
    public void ImageEffectsPassThePictureOnBetweenTheCallsOfACamera(bool composed)
    {
        var eye = Eye();
        if (composed)
            (eye.compose, eye.resolutionScale) = (new("Standard/Copy"), .5f);
        eye.sceneObject.Add<Watcher>();
        eye.sceneObject.Add<Effect>();
        eye.sceneObject.Add<Effect>();
        var shot = Draw();
        // A resolutionScale of .5 turns the 64 pixels of the window into 32, and both effects must
        // see that size.
        var size = composed ? 32 : 64;
        Assert.That(Told, Is.EqualTo(new[] { "before", $"Eye {size}", $"Eye {size}", "after" }));
        Assert.That(Kind(shot.At(.5f, .5f)) + Kind(shot.At(.1f, .1f)), Is.EqualTo("RB"));
    }

    [Test]
    public void AnEffectCanReadHowFarThingsAre()
    {
        var eye = Eye();
        eye.keepsDepth = true;
        eye.sceneObject.Add<Effect>().Change = (_, destination) => Material.Copy(eye.drawnDepth, destination);
        var shot = Draw();
        // 2 between 1 and 10, as the card keeps it: 10 / 9 * (1 - 1 / 2)
        Assert.That((shot.At(.5f, .5f).R, shot.At(.1f, .1f).R), Is.EqualTo((.556f, 1f)).Within(.01f));
    }

    [Test]
    public void ACameraThatShowsNothingCallsNobodyAndLeavesNoOldPicture()
    {
        var eye = Eye();
        eye.sceneObject.Add<Watcher>();
        Draw();
        Told.Clear();
        // The frame before left a red quad in the window. With nothing to show, the picture must
        // still be cleared to blue, or the centre would read "R".
        eye.cullingMask = 0;
        var shot = Draw();
        Assert.That((Told.Count, GraphicsDevice.Current!.DrawCalls, Kind(shot.At(.5f, .5f))), Is.EqualTo((0, 0, "B")));
    }

    [Test]
    public void TemporaryPicturesAreUsedAgainAndThenForgotten()
    {
        TestWindow.Open();
        var first = RenderTexture.Temporary(20, 10);
        RenderTexture.Release(first);
        // The smaller picture is asked for first, while the released one is free: it must not get
        // that one, because the sizes differ. The second request has the right size and does.
        var (other, again) = (RenderTexture.Temporary(10, 10), RenderTexture.Temporary(20, 10));
        Assert.That((ReferenceEquals(first, again), ReferenceEquals(first, other)), Is.EqualTo((true, false)));
        RenderTexture.Release(again);
        // After 40 frames without use the released picture is destroyed; the other was never given
        // back, so it has to survive.
        for (var i = 0; i < 40; i++)
            Loop.Frame(.1f);
        Assert.That((first.IsDestroyed, other.IsDestroyed), Is.EqualTo((true, false)));
    }

    [Test]
    public void ReadingAPictureThatNobodyHasDrawnYetDisturbsNothing()
    {
        var effect = Eye().sceneObject.Add<Effect>();
        effect.Change = static (source, destination) =>
        {
            var mix = new Material("Vela/Effect/MotionBlur");
            // Made anew and never drawn to, yet the shader reads it. The centre must still come
            // out red.
            mix.SetTexture("_LastTex", new RenderTexture(source.width, source.height));
            mix.Fill(source, destination);
        };
        Assert.That(Kind(Draw().At(.5f, .5f)), Is.EqualTo("R"));
    }
}
