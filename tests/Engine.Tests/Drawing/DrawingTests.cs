/*
 * Gives the drawing tests one hidden window and checks how pixels travel from a Texture to the
 * screen and back. A test calls TestWindow.Open first, which empties the scene, then runs
 * Loop.Frame and reads colours from Screen.Capture with At. DeviceTests hooks its own small quad
 * into the frame through DrawOrder, which outlives a test, so it is taken out again in a finally
 * block.
 */
using System.Runtime.InteropServices;

namespace Vela.Engine.Tests;

/// <summary>One window out of sight for all tests that draw.</summary>
static class TestWindow
{
    /// <summary>
    /// The window is opened once, at 64 by 64, and then kept; later calls destroy the scene and
    /// resize. If no window can be had, the test fails with the reason given.
    /// </summary>
    public static void Open(int width = 64, int height = 64)
    {
        SceneObject.DestroyScene();
        if (!GameWindow.IsOpen && !GameWindow.Open("Tests", 64, 64, hidden: true, out var problem))
            Assert.Fail(problem);
        Screen.Resize(width, height);
    }

    /// <summary>The colour at a point of the picture, from 0 to 1 from its lower left corner.</summary>
    public static Color At(this Texture picture, float x, float y)
    {
        // Pixels are stored from the top row down, four bytes apiece, so y is turned over. In a 64
        // by 64 picture the point (.25, .1) is column 16 of row 57, which makes (57 * 64 + 16) * 4
        // = 14656.
        var i = ((int)((1 - y) * picture.height) * picture.width + (int)(x * picture.width)) * 4;
        var p = picture.Pixels;
        return Color.FromBytes(p[i], p[i + 1], p[i + 2], p[i + 3]);
    }
}

/// <summary>
/// Goes to the card as raw bytes, so the order of the fields counts: At fills bytes 0 to 7 and Uv
/// bytes 8 to 15. The VertexPart offsets and the size of 16 in Draw must follow a change here.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
record struct Corner(Vector2 At, Vector2 Uv);

public class DeviceTests
{
    /// <summary>A canvas in small: a picture over the lower left quarter.</summary>
    sealed class Picture(Texture texture) : IOrderedDrawing
    {
        public int sortingOrder => 0;
        public bool IsSeenBy(Camera camera) => true;

        public void Draw(DrawContext context)
        {
            using var shader = new ShaderProgram(context.Device, "Test",
                "layout(location=0) in vec2 at; layout(location=1) in vec2 uv; out vec2 at_uv; void main() { at_uv = uv; gl_Position = vec4(at, 0, 1); }",
                "in vec2 at_uv; uniform sampler2D picture; out vec4 color; void main() { color = texture(picture, at_uv); }");
            using var quad = new Geometry(context.Device, 16, new VertexPart(0, 2, VertexKind.Float, 0), new VertexPart(1, 2, VertexKind.Float, 8));
            // Positions are in clip space, where -1 to 0 is the left and lower half. The v of 1
            // lies at the upper edge, which puts the first row of the texture on top.
            quad.SetVertices<Corner>([new(new(-1, -1), new(0, 0)), new(new(-1, 0), new(0, 1)), new(new(0, 0), new(1, 1)), new(new(0, -1), new(1, 0))]);
            quad.SetIndices([0, 1, 2, 0, 2, 3]);
            context.Device.Apply(RenderState.Overlay);
            context.Device.Bind(0, texture);
            shader.Set("picture", 0);
            context.Device.Draw(quad, 0, 6);
        }
    }

    [Test]
    public void APictureStandsUprightAndTakesItsChanges()
    {
        TestWindow.Open();
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.clear, camera.backgroundColor) = (CameraClear.Color, Color.Blue);
        // red above green
        var texture = new Texture(1, 2, [255, 0, 0, 255, 0, 255, 0, 255]) { Filter = TextureFilter.Point };
        var picture = new Picture(texture);
        DrawOrder.Add(picture);
        try
        {
            Loop.Frame(.1f);
            var shot = Screen.Capture();
            // The quad reaches up to .5 of the window. At .4 the point is in its upper half and
            // red, at .1 in its lower half and green, and (.75, .75) lies outside and shows the
            // background.
            Assert.That(new[] { shot.At(.25f, .4f), shot.At(.25f, .1f), shot.At(.75f, .75f) }, Is.EqualTo(new[] { Color.Red, Color.Green, Color.Blue }));
            // Byte 2 is the blue of the first, red pixel, which becomes magenta. Changed has to
            // follow the write, as it announces the new pixels.
            texture.Pixels[2] = 255;
            texture.Changed();
            Loop.Frame(.1f);
            Assert.That(Screen.Capture().At(.25f, .4f), Is.EqualTo(new Color(1, 0, 1)));
        }
        finally
        {
            DrawOrder.Remove(picture);
        }
    }

    [Test]
    public void PixelsThatNobodyLooksAtGoAndComeBackFromTheFile()
    {
        TestWindow.Open();
        // Time now moves by the steps given to Loop.Frame, so 61 seconds pass without waiting. The
        // finally block goes back to real time for the tests that follow.
        Clock.UseSteps(DateTime.UnixEpoch);
        new SceneObject("Camera").Add<Camera>();
        var file = new Texture(1, 2, [255, 0, 0, 255, 0, 255, 0, 255]).ToPng();
        var (drawn, painted) = (Decoded(file), Decoded(file));
        painted.Pixels[2] = 255;
        painted.Changed();
        var picture = new Picture(drawn);
        DrawOrder.Add(picture);
        try
        {
            for (var round = 0; round < 3; round++)
            {
                Loop.Frame(61);
                Texture.PackUnseen();
            }
            Assert.That((drawn.IsPacked, painted.IsPacked), Is.EqualTo((true, false)), "what was painted is in no file");
            var version = drawn.Version;
            // The parts are evaluated from left to right: reading Pixels brings the picture back
            // from its file, and IsPacked is looked at after that. The version was noted
            // beforehand, as it must not move.
            Assert.That((drawn.Pixels[0], drawn.IsPacked, drawn.Version), Is.EqualTo((255, false, version)), "it is the same picture: nobody has to take it anew");
            Assert.That(painted.Pixels[2], Is.EqualTo(255));
        }
        finally
        {
            DrawOrder.Remove(picture);
            Clock.UseRealTime();
        }

        static Texture Decoded(byte[] file)
        {
            var texture = new Texture { Filter = TextureFilter.Point };
            ((IDecodedAsset)texture).Decode(file, static (_, _) => null);
            return texture;
        }
    }
}
