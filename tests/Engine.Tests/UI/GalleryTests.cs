/*
 * Builds one canvas with six panels, for text, images, controls, masks, a long list and a faded
 * group, and renders it at two window sizes. Fill lays out the panels with Box and Write, using
 * sprites and textures that Frame, Checks and Disc compute pixel by pixel. EverythingIsDrawn then
 * runs some frames, saves the capture as a PNG and checks a few colours in it. Those checks find
 * their places by the object names given in Fill, so renaming or moving things there means
 * adapting them.
 */
namespace Vela.Engine.Tests;

using static Screenplay;

/// <summary>Draws all that the interface can show into a picture for people to look at.</summary>
public class GalleryTests
{
    static readonly Color Ink = new(.09f, .10f, .15f), Gold = new(.85f, .70f, .42f), Paper = new(.93f, .90f, .84f), Accent = new(.33f, .62f, .78f);

    /// <summary>A frame with round corners and a thin rim.</summary>
    static Sprite Frame(int size, int radius, Color fill, Color rim)
    {
        var pixels = new byte[size * size * 4];
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                // Abs folds the four corners into one. p is how far the pixel's centre lies
                // outside the inner core on each axis: with size 32 and radius 10 the core reaches
                // 6 from the middle, so the outermost pixel, 15.5 away, gets 9.5.
                var p = Vector2.Abs(new Vector2(x + .5f, y + .5f) - new Vector2(size / 2f)) - new Vector2(size / 2f - radius);
                // The depth below the rounded outline: negative outside it, and at most the
                // radius. In the middle of a side the outermost pixel has .5 and is half clear,
                // the second has 1.5 and the rim's colour, the third 2.5 and the fill's.
                var inside = radius - Vector2.Max(p, Vector2.Zero).Length() - Math.Min(Math.Max(p.X, p.Y), 0) * 0;
                var c = Color.Lerp(rim, fill, inside - 1.5f).WithAlpha(Math.Clamp(inside, 0, 1) * fill.A).Packed;
                BitConverter.TryWriteBytes(pixels.AsSpan((y * size + x) * 4), c);
            }
        var sprite = Sprite.Whole(new Texture(size, size, pixels) { name = "frame" });
        // The border equals the radius, so a sliced image keeps the round corners at their size
        // and stretches the straight parts between them.
        sprite.border = new(radius);
        return sprite;
    }

    /// <summary>
    /// White as the default tint leaves the sprite's own colours as they are; without a sprite the
    /// colour alone fills the box.
    /// </summary>
    static Image Box(Component parent, string name, float x, float y, float width, float height, Sprite? sprite, Color? color = null)
    {
        var image = parent.Add<Image>(name, x, y, width, height);
        (image.sprite, image.type, image.color) = (sprite, ImageType.Sliced, color ?? Color.White);
        return image;
    }

    static Text Write(Component parent, string text, float x, float y, float width, float height, float size = 20, Alignment alignment = Alignment.MiddleCenter)
    {
        var t = parent.Add<Text>("text", x, y, width, height);
        (t.text, t.fontSize, t.alignment, t.color) = (text, size, alignment, Paper);
        return t;
    }

    /// <summary>
    /// The panels stand in two rows of three, with centres at X -430, 0 and 430 and Y 180 and -180.
    /// Children are placed relative to the middle of their parent.
    /// </summary>
    static void Fill(Canvas canvas)
    {
        var panel = Frame(32, 10, Ink, Gold);
        var knob = Frame(24, 12, Gold, Paper);
        var plain = Frame(16, 6, new(.18f, .20f, .28f), new(.18f, .20f, .28f));

        var texts = Box(canvas, "texts", -430, 180, 380, 320, panel);
        Write(texts, "Interface 界面", 0, 130, 360, 40, 28).outlineColor = Ink;
        Write(texts, "The quick brown fox jumps over the lazy dog.", 0, 95, 360, 30, 16);
        Write(texts, "天地玄黄，宇宙洪荒。日月盈昃，辰宿列张。寒来暑往，秋收冬藏。", 0, 55, 340, 50, 16, Alignment.UpperLeft);
        Write(texts, "<color=#ffcc66>Gold</color> <color=#66ccff80>faded</color> <b>bold</b> <i>italic</i> <size=28>large</size> <size=12>small</size>", 0, 10, 360, 40, 18);
        var rim = Write(texts, "Outline 描边", -85, -40, 170, 40, 26);
        (rim.outlineColor, rim.outlineWidth, rim.color) = (new(.5f, .1f, .05f), 2, new(1, .85f, .5f));
        var shadow = Write(texts, "Shadow 影", 90, -40, 170, 40, 26);
        (shadow.shadowColor, shadow.shadowOffset) = (new(0, 0, 0, .8f), new(2, -2));
        var fitted = Write(texts, "Best fit", -90, -85, 160, 40, 10);
        (fitted.bestFit, fitted.color) = (true, Accent);
        Write(texts, "12px 小字 0123456789", 90, -85, 170, 30, 12);
        Write(texts, "left", 0, -125, 340, 30, 16, Alignment.MiddleLeft);
        Write(texts, "centre", 0, -125, 340, 30, 16);
        Write(texts, "right", 0, -125, 340, 30, 16, Alignment.MiddleRight);

        var images = Box(canvas, "images", 0, 180, 420, 320, panel);
        var icon = Sprite.Whole(Checks(32));
        // Goes through the fill methods 0 to 4 by casting the index, each filled to .65. The last
        // one starts from origin 2, the others from 0.
        for (var i = 0; i < 5; i++)
        {
            var filled = images.Add<Image>("filled", -160 + i * 80, 110, 64, 64);
            (filled.sprite, filled.type, filled.fillMethod, filled.fillAmount, filled.fillOrigin) = (icon, ImageType.Filled, (FillMethod)i, .65f, i == 4 ? 2 : 0);
        }
        var tiled = images.Add<Image>("tiled", -110, 20, 160, 80);
        (tiled.sprite, tiled.type) = (icon, ImageType.Tiled);
        var grey = images.Add<GreyImage>("grey", 20, 20, 64, 64);
        grey.sprite = icon;
        images.Add<Image>("whole", 100, 20, 64, 64).sprite = icon;
        images.Add<Image>("plain", 170, 20, 40, 64).color = Accent;
        var line = images.Add<Polyline>("line", 0, -60, 380, 60);
        (line.points, line.thickness, line.color) = ([new(-180, -20), new(-90, 20), new(0, -20), new(90, 20), new(180, -20)], 3, Gold);
        var turned = images.Add<Image>("turned", -140, -120, 40, 40);
        (turned.sprite, turned.transform.localEulerAngles) = (icon, new(0, 0, 30));
        Write(images, "turned", -60, -120, 100, 30).transform.localEulerAngles = new(0, 0, 15);

        var controls = Box(canvas, "controls", 430, 180, 380, 320, panel);
        var button = Box(controls, "button", -90, 110, 160, 48, plain);
        button.sceneObject.Add<Button>();
        Write(button, "Button", 0, 0, 160, 48);
        var off = Box(controls, "off", 90, 110, 160, 48, plain);
        off.sceneObject.Add<Button>().interactable = false;
        Write(off, "Disabled", 0, 0, 160, 48);
        for (var i = 0; i < 2; i++)
        {
            var toggle = Box(controls, "toggle", -150 + i * 180, 50, 28, 28, plain).sceneObject.Add<Toggle>();
            toggle.graphic = [Box(toggle, "mark", 0, 0, 16, 16, knob)];
            // Set after the mark is assigned, so the toggle has a graphic to show or hide. The
            // first one is on, the second off.
            toggle.isOn = i == 0;
            Write(toggle, i == 0 ? "on" : "off", 50, 0, 60, 28);
        }
        var way = Box(controls, "slider", 0, 5, 320, 10, plain);
        var slider = way.sceneObject.Add<Slider>();
        slider.fillRect = Box(way, "fill", 0, 0, 0, 0, null, Accent).rect;
        // The fill spans the height of the track and starts with no width. The value is set last,
        // once the slider has both parts to place.
        slider.fillRect.anchorMax = new(0, 1);
        slider.fillRect.anchorMin = default;
        slider.handleRect = Box(way, "handle", 0, 0, 24, 24, knob).rect;
        (slider.handleRect.sizeDelta, slider.value) = (new(24, 14), .4f);
        var box = Box(controls, "field", 0, -50, 320, 44, plain);
        var field = box.sceneObject.Add<InputField>();
        field.textComponent = Write(box, "", 0, 0, 300, 44, 20, Alignment.MiddleLeft);
        field.text = "written 文字 text";
        // The caret at 7 and the anchor at 10 select three characters: the space and the two
        // Chinese signs after "written".
        field.Activate();
        (field.caretPosition, field.selectionAnchor) = (7, 10);
        Write(controls, "A longer text wraps at the width of its box, and lines keep their distance.", 0, -115, 320, 60, 16, Alignment.UpperLeft);

        var masks = Box(canvas, "masks", -430, -180, 380, 300, panel);
        var outer = masks.Add<Image>("round", -90, 30, 150, 150);
        outer.sprite = Sprite.Whole(Disc(128));
        outer.sceneObject.Add<Mask>();
        // Moved 30 to the right, the picture leaves a strip of the disc uncovered at the left.
        // That is where the test finds the white of the mask itself.
        outer.Add<Image>("picture", 30, 0, 150, 150).sprite = icon;
        var inner = outer.Add<Image>("inner", 30, 20, 90, 90);
        (inner.sprite, inner.color) = (outer.sprite, Accent);
        inner.sceneObject.Add<Mask>();
        Write(inner, "masked in a mask", 0, 0, 200, 40, 24);
        // A sibling that comes after both masks; it must not be cut by either.
        Write(masks, "after the masks", -90, -70, 200, 30);
        var window = masks.Add<RectMask>("window", 100, 30, 130, 130);
        // Reaches from -35 to 95, while the window ends at 65 on each side, so its right and upper
        // parts are cut off.
        window.Add<Image>("picture", 30, 30, 130, 130).sprite = icon;
        Write(window, "cut by a window", 0, -40, 300, 40, 24);

        var list = Box(canvas, "list", 0, -180, 420, 300, panel).Add<LoopList>("rows", width: 400, height: 280);
        list.sceneObject.Add<RectMask>();
        list.horizontal = false;
        list.content = list.Add<UIRect>("content", width: 400, height: 0);
        list.content.sceneObject.Add<VerticalGroup>().spacing = 6;
        list.totalCount = 1000;
        // Called for a row when the list needs it, so not all 1000 have to exist. The row must be
        // made under list.content, where the vertical group places it.
        list.spawn = index =>
        {
            var row = Box(list.content, "row", 0, 0, 400, 44, plain);
            Write(row, $"Row {index}", -80, 0, 200, 40, 18, Alignment.MiddleLeft);
            Write(row, $"第{index}行", 100, 0, 160, 40, 18, Alignment.MiddleRight).color = Gold;
            return row.sceneObject;
        };
        // Needs the content, the count and spawn, all set above.
        list.RefillCells();
        // A row takes 44 plus a spacing of 6, so 5020 is 100 rows and 20 units more: the list is
        // shown far from its start and with a row cut at the edge.
        list.content.anchoredPosition += new Vector2(0, 5020);

        var group = Box(canvas, "group", 430, -180, 380, 300, panel);
        group.sceneObject.Add<CanvasGroup>().alpha = .6f;
        // Five cells fit side by side, as 5 * 60 + 4 * 8 = 332 of 340. Nine cells make a row of
        // five and one of four, which shows how an unfilled row is aligned.
        var grid = group.Add<GridGroup>("grid", 0, 40, 340, 180);
        (grid.cellSize, grid.spacing, grid.childAlignment) = (new(60, 60), new(8, 8), Alignment.UpperCenter);
        for (var i = 0; i < 9; i++)
            Write(Box(grid, "cell", 0, 0, 60, 60, plain), $"{i + 1}", 0, 0, 60, 60);
        Write(group, "a group at 60%", 0, -110, 300, 30);
    }

    /// <summary>
    /// Asks for grey through the mesh: the second texture coordinates are the first ones moved by 2
    /// in X. The base has to build the corners first, as the loop changes them in place. The test
    /// checks that red, green and blue come out equal.
    /// </summary>
    class GreyImage : Image
    {
        protected override void BuildMesh(GraphicMesh mesh)
        {
            base.BuildMesh(mesh);
            foreach (ref var corner in mesh.Vertices)
                corner.uv1 = corner.uv0 + new Vector2(2, 0);
        }
    }

    /// <summary>
    /// Squares of 8 pixels, so 4 by 4 at size 32. In every other square red grows with x and blue
    /// falls with y, which makes a turned, mirrored or shifted picture easy to see.
    /// </summary>
    static Texture Checks(int size)
    {
        var pixels = new byte[size * size * 4];
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
                BitConverter.TryWriteBytes(pixels.AsSpan((y * size + x) * 4), ((x / 8 + y / 8) % 2 == 0 ? new Color((float)x / size, .4f, 1 - (float)y / size) : new(.95f, .85f, .6f)).Packed);
        return new(size, size, pixels);
    }

    /// <summary>
    /// White with a soft edge: alpha is the radius less the distance of the pixel's centre from the
    /// middle, held within 0 and 1. At size 128 it is 1 up to 63, .5 at 63.5 and 0 from 64 on.
    /// </summary>
    static Texture Disc(int size)
    {
        var pixels = new byte[size * size * 4];
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
                BitConverter.TryWriteBytes(pixels.AsSpan((y * size + x) * 4), Color.White.WithAlpha(Math.Clamp(size / 2f - Vector2.Distance(new(x + .5f, y + .5f), new(size / 2f)), 0, 1)).Packed);
        return new(size, size, pixels);
    }

    [TestCase(1280, 720)]
    [TestCase(1024, 768)]
    public void EverythingIsDrawn(int width, int height)
    {
        TestWindow.Open(width, height);
        var canvas = NewCanvas(width, height);
        var eye = new SceneObject("Eye").Add<Camera>();
        (eye.clear, eye.backgroundColor) = (CameraClear.Color, new(.30f, .26f, .33f));
        (canvas.worldCamera, canvas.mode) = (eye, CanvasMode.Camera);
        Fill(canvas);
        for (var i = 0; i < 20; i++)
            Screenplay.Frame();
        var shot = Screen.Capture();
        // The size in the name keeps the two cases from overwriting each other. The file is
        // written before the checks, so there is a picture to look at when one of them fails.
        var file = Path.Combine(Directory.CreateDirectory(".run/gallery").FullName, $"interface-{width}x{height}.png");
        File.WriteAllBytes(file, shot.ToPng());
        TestContext.AddTestAttachment(file);

        // Reads the colour at a point given in an object's own units, by way of the world and the
        // camera's view, so the same numbers serve both window sizes.
        Color At(string path, float x = 0, float y = 0)
        {
            var p = eye.WorldToViewport(canvas.transform.Find(path)!.TransformPoint(new(x, y, 0)));
            return shot.At(p.X, p.Y);
        }
        // A bare spot of the panel, clear of the disc and the window. It is the colour expected
        // wherever something is cut away.
        var ink = At("masks", 0, 100);
        Assert.Multiple(() =>
        {
            // Batching has to hold for the whole gallery: breaking it shows here and not in the
            // colours.
            Assert.That(GraphicsDevice.Current!.DrawCalls, Is.LessThanOrEqualTo(10));
            // 99 from the middle of a disc with radius 75, so outside it. The next point, 70 away,
            // is inside, but left of the picture that begins at -45.
            Assert.That(At("masks/round", -70, 70), Is.EqualTo(ink), "cut by the mask");
            Assert.That(At("masks/round", -70, 0), Is.EqualTo(Color.White), "the mask itself");
            Assert.That(At("masks/round/inner", -40, 0), Is.EqualTo(Color.FromBytes(84, 158, 199)), "a mask in the mask");
            // 5 beyond the window's edge, where the uncut picture would still be.
            Assert.That(At("masks/window", 70, 30), Is.EqualTo(ink), "cut by the window");
            Assert.That(At("images/grey") is var c && c.R == c.G && c.G == c.B, "greyed");
            // Between the grid and the text, where only the panel lies. At .6 its red of .09 mixes
            // with .4 of the background's .30: .054 + .12 = .174.
            Assert.That(At("group", 0, -60).R, Is.EqualTo(.4f * .30f + .6f * .09f).Within(.01), "a faded group");
        });
    }
}
