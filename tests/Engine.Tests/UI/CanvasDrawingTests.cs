/*
 * Draws canvases through a camera into a small window and compares single pixels of the captured
 * picture. Open makes the window, a canvas and a camera with a black background, and Fit ties a
 * canvas to that camera. Tests place coloured images with Paint, or pictures from Halves, and read
 * colours back with Draw. Black in a result therefore means that nothing covered the point.
 * Several tests draw, change something and draw again, to see that the change reaches the screen.
 */
using System.Runtime.InteropServices;

namespace Vela.Engine.Tests;

using static Screenplay;

/// <summary>Canvases among other things that cameras draw.</summary>
public class CanvasDrawingTests
{
    Camera _eye = null!;
    Canvas _canvas = null!;

    [SetUp]
    public void Open()
    {
        TestWindow.Open(128, 128);
        _canvas = NewCanvas(128, 128);
        _eye = new SceneObject("Eye").Add<Camera>();
        _eye.sceneObject.tag = "MainCamera";
        (_eye.clear, _eye.backgroundColor) = (CameraClear.Color, Color.Black);
        Fit(_canvas);
    }

    /// <summary>
    /// A reference size equal to the window makes one unit one pixel, with 0, 0 in the middle and Y
    /// going up. Draw relies on this when it turns points into shares of the window.
    /// </summary>
    void Fit(Canvas canvas) => (canvas.referenceSize, canvas.worldCamera, canvas.mode) = (new(128), _eye, CanvasMode.Camera);

    Image Paint(Component parent, Color color, float x, float y, float width, float height)
    {
        var image = parent.Add<Image>("image", x, y, width, height);
        image.color = color;
        return image;
    }

    /// <summary>
    /// Draws two frames, then reads the capture at canvas points: -64 to 64 becomes 0 to 1, so 32
    /// is read at .75. Colours come back in the order of the points.
    /// </summary>
    Color[] Draw(params (float X, float Y)[] points)
    {
        Screenplay.Frame();
        Screenplay.Frame();
        var shot = Screen.Capture();
        return [.. points.Select(p => shot.At(p.X / 128 + .5f, p.Y / 128 + .5f))];
    }

    [Test]
    public void AThingOfTheWorldStandsBetweenTwoCanvases()
    {
        Paint(_canvas, Color.Red, 0, 0, 128, 128);
        var front = new SceneObject("Front", ui: true).Add<Canvas>();
        Fit(front);
        front.sortingOrder = 2;
        Paint(front, Color.Blue, 0, 0, 20, 20);
        var thing = new SceneObject("Cube").Add<MeshRenderer>();
        (thing.mesh, thing.sharedMaterial, thing.sortingOrder) = (Shapes.Cube, new() { color = Color.Green }, 1);
        thing.transform.position = new(0, 0, 3);
        // The blue square reaches 10 from the middle, so 16 shows the cube beside it and 60 the
        // red canvas behind both. The order -1 below puts the cube behind the red one too.
        var seen = Draw((0, 0), (16, 0), (60, 0));
        Assert.That((seen[0], seen[1].G > .1f && seen[1].R < .1f, seen[2]), Is.EqualTo((Color.Blue, true, Color.Red)));
        thing.sortingOrder = -1;
        Assert.That(Draw((16, 0))[0], Is.EqualTo(Color.Red));
    }

    /// <summary>After some frames it comes out of a picture of its own, of which only what changes is drawn anew.</summary>
    [Test]
    public void WhatStandsStillLooksAsEverAndLeavesNothingBehind()
    {
        Paint(_canvas, Color.Red, 0, 0, 128, 128);
        Paint(_canvas, Color.Blue.WithAlpha(.5f), -40, 0, 20, 20);
        var mask = Paint(_canvas, Color.Green, 40, 0, 30, 30);
        mask.sceneObject.Add<Mask>();
        var moving = Paint(mask, Color.White, 0, 0, 10, 10);
        // In order: red ground, half clear blue over red, the white square in the middle of the
        // mask, a free spot of the mask, and red ground to the right of it.
        var places = ((float, float)[])[(0, 0), (-40, 0), (40, 0), (48, 8), (60, 0)];
        var first = Draw(places);
        for (var i = 0; i < 10; i++)
            Screenplay.Frame();
        Assert.That(Draw(places), Is.EqualTo(first));
        // The square now covers X 43 to 53 and Y 3 to 13, so white goes from the third place to
        // the fourth. Green at the third shows that the place it left is drawn anew.
        moving.rect.anchoredPosition = new(8, 8);
        Assert.That(Draw(places), Is.EqualTo(new[] { first[0], first[1], Color.Green, Color.White, first[4] }));
        // The square covers 55 to 65, but the mask ends at 55. The place at 60 stays red, where an
        // uncut square would be white.
        moving.rect.anchoredPosition = new(20, 0);
        Assert.That(Draw(places), Is.EqualTo(new[] { first[0], first[1], Color.Green, Color.Green, first[4] }), "its mask cuts it");
        moving.sceneObject.SetActive(false);
        mask.color = Color.Black;
        Assert.That(Draw(places), Is.EqualTo(new[] { first[0], first[1], Color.Black, Color.Black, first[4] }));
    }

    [TestCase(16)]
    [TestCase(512, Description = "too large for the pages that small ones share")]
    public void APictureThatStandsStillShowsWhatIsPaintedOnIt(int size)
    {
        var picture = new Texture(size, size);
        _canvas.Add<RawImage>("picture", 0, 0, 128, 128).texture = picture;
        // Lets the canvas stand still first, so that a kept picture would show the old pixels
        // after the change.
        for (var i = 0; i < 10; i++)
            Screenplay.Frame();
        // A pixel is four bytes, so the bytes are viewed as uints and each is set to a packed
        // colour. The write goes straight into the array; Changed then reports it.
        MemoryMarshal.Cast<byte, uint>(picture.Pixels.AsSpan()).Fill(Color.Red.Packed);
        picture.Changed();
        Assert.That(Draw((0, 0)), Is.EqualTo(new[] { Color.Red }));
    }

    [Test]
    public void ALargePictureIsShownFromSideToSide()
    {
        const int size = 512; // too large for the pages that small ones share
        var pixels = new byte[size * size * 4];
        for (var i = 0; i < size * size; i++)
            BitConverter.TryWriteBytes(pixels.AsSpan(i * 4), (i % size < size / 2 ? Color.Red : Color.Blue).Packed);
        _canvas.Add<RawImage>("picture", 0, 0, 128, 128).texture = new(size, size, pixels);
        Assert.That(Draw((-50, 0), (50, 0)), Is.EqualTo(new[] { Color.Red, Color.Blue }));
    }

    [Test]
    public void AHeadPlateStandsOverAPointOfTheWorld()
    {
        var plate = Paint(_canvas, Color.Red, 0, 20, 20, 10);
        plate.material = new("UI/HeadPlate");
        plate.sceneObject.Add<Aimed>();
        // Half way to the right edge at this distance.
        Aimed.At = new(10 * MathF.Tan(MathF.PI / 6) / 2, 0, 10);
        // At distance 10 half the view is 10 * tan 30° = 5.77 wide, and half of that is X 32 on
        // the canvas. The plate keeps its own 20 upwards. Its place without the shader, at 0, 20,
        // must stay black.
        Assert.That(Draw((32, 20), (0, 20)), Is.EqualTo(new[] { Color.Red, Color.Black }));
    }

    /// <summary>
    /// Tries the values 0 to 7 of Use with each shader whose name starts with UI/. Assert.Multiple
    /// goes on after a failure, so one run lists every combination that fails.
    /// </summary>
    [Test]
    public void EveryShaderOfCanvasesCompiles() => Assert.Multiple(() =>
    {
        foreach (var shader in Shader.All.Where(static s => s.name.StartsWith("UI/")))
            for (var use = 0; use < 8; use++)
                Assert.That(() => CanvasShaders.On(GraphicsDevice.Current!).Find(shader, (CanvasShaders.Use)use), Throws.Nothing);
    });

    /// <summary>
    /// Writes one world point into the normal of each corner, from which the head plate's material
    /// places it. At is static, so it is shared by all instances and must be set before the mesh is
    /// built.
    /// </summary>
    class Aimed : MeshEffect
    {
        public static Vector3 At;

        public override void Change(GraphicMesh mesh)
        {
            foreach (ref var corner in mesh.Vertices)
                corner.normal = At;
        }
    }

    /// <summary>The left half red, the right half blue.</summary>
    static Texture Halves(int width, int height)
    {
        var texture = new Texture(width, height);
        for (var i = 0; i < width * height; i++)
            BitConverter.TryWriteBytes(texture.Pixels.AsSpan(i * 4), (i % width < width / 2 ? Color.Red : Color.Blue).Packed);
        return texture;
    }

    [TestCase(16)]
    [TestCase(1500, Description = "too large for the shared pages")]
    public void APictureShowsAllOfItselfAndWhatIsPaintedOnItLater(int width)
    {
        var image = _canvas.Add<RawImage>("image", 0, 0, 100, 100);
        var texture = Halves(width, 16);
        image.texture = texture;
        // Points 2 inside the outer edges and 8 to either side of the middle: a picture cut short
        // or shifted shows a wrong colour at one of them.
        Assert.That(Draw((-48, 0), (-8, 0), (8, 0), (48, 0)), Is.EqualTo(new[] { Color.Red, Color.Red, Color.Blue, Color.Blue }));
        texture.Pixels.AsSpan().Fill(255);
        texture.Changed();
        Assert.That(Draw((-48, 0))[0], Is.EqualTo(Color.White));
    }

    [TestCase(100, 100, true, false, Description = "as it is")]
    [TestCase(50, 100, false, false, Description = "too wide: both sides go")]
    [TestCase(100, 50, true, true, Description = "too high: the top goes")]
    public void ACroppedPictureKeepsItsShape(float width, float height, bool hasSides, bool hasNoTop)
    {
        // Green, with red sides and a blue top
        var texture = new Texture(16, 16);
        // Row 0 is the top. Columns 0 to 2 and 13 to 15 are red, rows 0 to 2 blue. A box of 50 by
        // 100 has room for 8 of the 16 columns, so taking as much from both sides drops the red;
        // one of 100 by 50 keeps the columns and gives up rows instead.
        for (var i = 0; i < 256; i++)
            BitConverter.TryWriteBytes(texture.Pixels.AsSpan(i * 4), (i % 16 is < 3 or > 12 ? Color.Red : i / 16 < 3 ? Color.Blue : Color.Green).Packed);
        var image = _canvas.Add<RawImage>("image", 0, 0, width, height);
        (image.texture, image.isCropped) = (texture, true);
        Assert.That(Draw((-width / 2 + 4, 0), (width / 2 - 4, 0), (0, height / 2 - 4)),
            Is.EqualTo(new[] { hasSides ? Color.Red : Color.Green, hasSides ? Color.Red : Color.Green, hasNoTop ? Color.Green : Color.Blue }));
    }

    [Test]
    public void MorePicturesThanAPageHoldsFindTheirPlace()
    {
        var images = new List<Image>();
        // 64 textures of different heights, 400 to 463, on a grid of 8 by 8 cells of 16 units,
        // with centres from -56 to 56.
        for (var i = 0; i < 64; i++)
        {
            var image = Paint(_canvas, Color.White, i % 8 * 16 - 56, i / 8 * 16 - 56, 16, 16);
            image.sprite = Sprite.Whole(Halves(500, 400 + i));
            images.Add(image);
        }
        // 4 to the right of each centre lies in the blue half, so a picture that is read from a
        // wrong place on a page can show as another colour.
        var right = images.Select(i => (i.rect.anchoredPosition.X + 4, i.rect.anchoredPosition.Y)).ToArray();
        Assert.That(Draw(right), Is.All.EqualTo(Color.Blue));
    }

    [Test]
    public void AnOverlayHasAWindow()
    {
        var cover = Paint(_canvas, Color.Red, 0, 0, 128, 128);
        cover.material = new("UI/Mask");
        // The mask picture is 16 by 16 and full everywhere. Set at 30, 0 and stretched twice as
        // wide as high, it opens a hole that includes 12 to the side but not 12 upwards.
        cover.material.SetTexture("_MaskTex", new Texture(16, 16, [.. Enumerable.Repeat((byte)255, 16 * 16 * 4)]));
        cover.material.SetVector("_PositionScale", new(30, 0, 2, 1));
        cover.material.SetVector("_SizeInfo", new(128, 128, 1, 1));
        Assert.That(Draw((30, 0), (42, 0), (30, 12), (0, 0)), Is.EqualTo(new[] { Color.Black, Color.Black, Color.Red, Color.Red }));
    }

    [Test]
    public void AMaskCutsEffectsDrawnAfterItUntilItsEnd()
    {
        var shape = Paint(_canvas, Color.Blue, -32, 0, 64, 128);
        // Leaves the shape's mark in the stencil buffer after the mask's own content, for things
        // of a higher order to be tested against.
        shape.sceneObject.Add<Mask>().keepForEffects = true;
        // Sorted at 2, this canvas carries the MaskEnd that clears the mark. An effect at 1 is
        // drawn before it and cut to the shape; one at 3 finds no mark and is not drawn at all.
        var end = _canvas.Add<Canvas>("end", -32, 0, 64, 128);
        (end.overrideSorting, end.sortingOrder) = (true, 2);
        end.sceneObject.Add<Image>();
        end.sceneObject.Add<MaskEnd>();
        MeshRenderer Cut(int order)
        {
            var thing = new SceneObject("Effect").Add<MeshRenderer>();
            (thing.mesh, thing.sharedMaterial, thing.sortingOrder) = (Shapes.Cube, new() { color = Color.Green }, order);
            // Passes where the lowest stencil bit is 1, which is the left half that the shape
            // covers.
            thing.sharedMaterial!.SetFloat("_Stencil", 1);
            thing.sharedMaterial.SetFloat("_StencilReadMask", 1);
            thing.sharedMaterial.SetFloat("_StencilComp", (int)Compare.Equal);
            thing.transform.position = new(0, 0, 3);
            return thing;
        }
        var effect = Cut(order: 1);
        var seen = Draw((-15, 0), (15, 0));
        Assert.That((seen[0].G > .1f && seen[0].B < .5f, seen[1]), Is.EqualTo((true, Color.Black)));
        effect.sortingOrder = 3;
        Assert.That(Draw((-15, 0))[0], Is.EqualTo(Color.Blue), "the shape is cleared by then");
    }

    [Test]
    public void TooManyGlyphsAreForgottenOnce()
    {
        var text = _canvas.Add<Text>("text", 0, 0, 4000, 200);
        (text.fontSize, text.wrap) = (300, false);
        var forgotten = 0;
        void Count(Font font) => forgotten++;
        Font.TextureRebuilt.Add(Count);
        // Shows 16 new characters a frame until the font reports a rebuilt texture. The range
        // holds 1024 characters, so 64 steps at most; without a rebuild the count stays 0 and the
        // test fails.
        for (var next = '\u4E00'; forgotten == 0 && next < '\u5200'; next += (char)16)
        {
            text.text = string.Concat(Enumerable.Range(next, 16).Select(static c => (char)c));
            Screenplay.Frame();
        }
        // The last text now stays for ten frames. Its glyphs must fit after one clearing: another
        // rebuild would raise the count, and rebuilding work in each frame would show up as
        // allocated memory.
        var after = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 10; i++)
            Screenplay.Frame();
        Font.TextureRebuilt.Remove(Count);
        Assert.That(forgotten, Is.EqualTo(1));
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - after, Is.LessThan(5_000_000));
    }
}
