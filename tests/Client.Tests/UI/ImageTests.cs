/*
 * Checks pictures of the interface: sprites and their atlases, mirrored, grey and masked images,
 * frame movies, guide overlays, erasable covers, models in a canvas and plates over points of the
 * world. Each test gets a new DrawnCanvas and disposes it afterwards. Most work on the same path:
 * build parts with Show or DrawnCanvas.New, run some frames, then compare colours in a screenshot
 * or a string that callbacks have built up. Offsets given to ColorAt, Click and Mouse are measured
 * from the middle of the part.
 */
namespace Vela.Client.Tests.UI;

public class ImageTests
{
    DrawnCanvas _drawn = null!;

    [SetUp]
    public void Start() => _drawn = new();

    [TearDown]
    public void End() => _drawn.Dispose();

    /// <summary>
    /// The object is named after its sprite, which lets a test find it again below the canvas by
    /// that name.
    /// </summary>
    UIImage Show(string sprite, float x, float y = 0, float width = 100, float height = 100)
    {
        var image = DrawnCanvas.New<UIImage>(sprite, _drawn.Canvas, x, y, width, height);
        image.spriteName = sprite;
        return image;
    }

    [Test]
    public void GreyMirroredMaskedAndTrimmedIconsAreOneDraw()
    {
        var plain = Show("common_arrow", -500);
        var grey = Show("common_btn_warrior_01", -380);
        grey.isEnabled = false;
        var sideways = Show("common_arrow", -200, width: 200);
        (sideways.enableMirror, sideways.m_MirrorType) = (true, MirrorType.Horizontal);
        var quarter = Show("common_arrow", 20, width: 200, height: 200);
        (quarter.enableMirror, quarter.m_MirrorType) = (true, MirrorType.Quarter);
        var frame = Show("common_tab_on", 220, width: 160);
        (frame.type, frame.enableMirror, frame.m_MirrorType) = (ImageType.Sliced, true, MirrorType.Horizontal);
        var tiles = Show("common_arrow", 420, width: 128, height: 96);
        (tiles.type, tiles.enableMirror, tiles.m_MirrorType) = (ImageType.Tiled, true, MirrorType.Horizontal);
        var masked = Show("common_list", 560);
        (masked.enableMask, masked.maskSprite) = (true, UISpriteManager.GetSprite("common_knob"));
        Show("common_copper_01", 560, 150).noGraphics = true;
        var shot = DrawnCanvas.Shoot("images");

        // The arrow's picture is 100 wide, so 60 from its middle is 10 past its edge and gives the
        // bare background.
        var back = _drawn.ColorAt(shot, plain, 60);
        Assert.Multiple(() =>
        {
            Assert.That(_drawn.CountDraws(), Is.EqualTo(1));
            Assert.That(_drawn.ColorAt(shot, grey, 20, -20) is var c && Math.Abs(c.R - c.B) < .02f && c != back, "greyed");
            Assert.That(_drawn.ColorAt(shot, plain, 12) != back && _drawn.ColorAt(shot, plain, -40) == back, "an arrow to the right");
            // At double width each half holds one arrow. The left half is centred at -50, so the
            // point 12 right of an arrow's middle falls on -38, and its mirror image on 38. The
            // middle of the whole stays empty.
            Assert.That(_drawn.ColorAt(shot, sideways, -38) != back && _drawn.ColorAt(shot, sideways, 38) != back && _drawn.ColorAt(shot, sideways) == back, "the other half points to the left");
            // Opposite corners must match, since a quarter picture is mirrored both across and
            // upwards.
            Assert.That(_drawn.ColorAt(shot, quarter, 38, 50), Is.EqualTo(_drawn.ColorAt(shot, quarter, -38, -50)));
            // The point 40, 40 is about 57 from the middle, outside a disc of radius 50 but inside
            // the square picture.
            Assert.That(_drawn.ColorAt(shot, masked, 40, 40) == back && _drawn.ColorAt(shot, masked) != back, "cut to a disc");
            Assert.That(_drawn.ColorAt(shot, _drawn.Canvas.transform.Find("common_copper_01")!) == back, "nothing to see");
        });
    }

    [Test]
    public void ANameFindsItsAtlasAndAMissingOneIsToldOnce()
    {
        using var log = new LogLines();
        // The second round asks for the same names again, yet each message may appear only once in
        // the log.
        for (var i = 0; i < 2; i++)
        {
            Assert.That(UISpriteManager.GetSprite("common_img_itemcolor_6")!.name, Is.EqualTo("common_img_itemcolor_6"));
            Assert.That(UISpriteManager.GetHUDSprite("talk", out var look)!.name, Is.EqualTo("talk"));
            Assert.That(look!.shader, Is.EqualTo("UI/HeadPlate"));
            foreach (var missing in new[] { "common_absent", "nowhere_1", "nowhere_2", "../Textures/x_1", "", "_icon" })
                Assert.That(UISpriteManager.GetSprite(missing), Is.Null);
        }
        // Lines that start with a bracket are left out of the comparison. Two names of the same
        // absent atlas give a line each, so the memory goes by sprite name and not by atlas. The
        // empty name and the one without an atlas part give null without a line here.
        Assert.That(log.Take().Where(static line => !line.StartsWith('[')), Is.EqualTo(new[]
        {
            "can't find sprite common_absent in atlas UI/Atlas/commonAtlas", "can't find sprite nowhere_1, invalid atlas UI/Atlas/nowhereAtlas",
            "can't find sprite nowhere_2, invalid atlas UI/Atlas/nowhereAtlas", "../Textures/x_1 is no name of a sprite",
        }));
        // Unloading also forgets which names were missing, so the next request is reported anew.
        UISpriteManager.UnLoadUnseen();
        UISpriteManager.GetSprite("nowhere_1");
        Assert.That(log.Take(), Has.Some.Contains("nowhere_1"), "in the next scene it is looked for again");
        var atlas = UISpriteManager.GetAtlas("UI/Atlas/commonAtlas")!;
        // The search ignores case, and words parted by a space find a name that has an underscore
        // between them.
        Assert.That((atlas.GetListOfSprites("COMMON_ARROW"), atlas.GetListOfSprites("copper 01")), Is.EqualTo((new[] { "common_arrow" }, new[] { "common_copper_01" })));
    }

    [Test]
    public void AnAtlasGoesWhenNobodyHasShownItForLong()
    {
        var (shown, closed) = (Show("common_arrow", 0), Show("mounts_oats", 0));
        var (common, mounts) = (UISpriteManager.GetAtlas("UI/Atlas/commonAtlas"), UISpriteManager.GetAtlas("UI/Atlas/mountsAtlas"));
        closed.sceneObject.SetActive(false);
        // No time of grace is given, so only the hidden but still living image keeps the atlas.
        UISpriteManager.UnLoadUnseen(secondsKept: 0);
        Assert.That(UISpriteManager.GetAtlas("UI/Atlas/mountsAtlas"), Is.SameAs(mounts), "a hidden window may come back");
        EngineObject.DestroyNow(closed.sceneObject);
        UISpriteManager.UnLoadUnseen();
        Assert.That(UISpriteManager.GetAtlas("UI/Atlas/mountsAtlas"), Is.SameAs(mounts), "it was there a moment ago");
        // Now the user is destroyed and the grace is zero, so the atlas goes and the next request
        // returns a different object. The common atlas stays, because an image still shows it.
        UISpriteManager.UnLoadUnseen(secondsKept: 0);
        GameResource.ResourceManager.UnloadUnusedAssets();
        Assert.That((UISpriteManager.GetAtlas("UI/Atlas/mountsAtlas") == mounts, UISpriteManager.GetAtlas("UI/Atlas/commonAtlas") == common, shown.sprite!.texture.IsAlive()), Is.EqualTo((false, true, true)));
    }

    [TestCase(2, false, false, .1f, "1230123!")]
    [TestCase(-1, true, false, .1f, "12332100")]
    [TestCase(1, false, true, .3f, "3")] // backwards it skips none
    public void SpritesPlayInTheirOrder(int loops, bool pingPong, bool reverse, float step, string shown)
    {
        var image = Show("common_arrow", 0);
        var movie = image.sceneObject.Add<UIImageAnimation>();
        movie.anims = ["common_img_itemcolor_0", "common_img_itemcolor_1", "common_img_itemcolor_2", "common_img_itemcolor_3"];
        (movie.frameRate, movie.loopCount, movie.isPingPong, movie.isReverse) = (10, loops, pingPong, reverse);
        movie.Reload();
        var seen = "";
        // The index -1 stands for the end of the movie, so the mark is added when the loops are
        // used up.
        movie.AddAnimEventHandler(-1, (_, mark) => seen += mark, "!");
        movie.Play();
        if (reverse)
            movie.SetFrame(4);
        for (var i = 0; i < shown.Length; i++)
            if (movie.OnUpdate(step + .0001f, true) && movie.isPlaying)
                seen += image.sprite!.name[^1];
        Assert.That(seen, Is.EqualTo(shown));
    }

    [Test]
    public void AnOverlayLetsTouchesThroughItsWindowAndACoverIsWipedAway()
    {
        var below = Show("common_panel", 0, 0, 400, 300);
        below.type = ImageType.Sliced;
        var clicks = 0;
        below.sceneObject.Add<Button>().onClick.Add(() => clicks++);
        var overlay = DrawnCanvas.New<UIImageMask>("overlay", _drawn.Canvas, 0, 0, 1280, 720);
        overlay.color = new(0, 0, 0, .7f);
        overlay.maskTexture = new Texture(64, 64, [.. Enumerable.Repeat((byte)255, 64 * 64 * 4)]);
        // A mask of 64 by 64, moved to 100, 50 and doubled in width, opens a window from 36 to 164
        // across and 18 to 82 upwards. The click at 150, 60 falls inside it and would miss without
        // the doubling; the one at 20, 50 falls outside, though the button below reaches that far.
        overlay.positionScale = new(100, 50, 2, 1);
        DrawnCanvas.Run();
        _drawn.Click(below, 150, 60);
        _drawn.Click(below, 20, 50);
        Assert.That(clicks, Is.EqualTo(1));

        // Made after the overlay, the cover lies above it and gets the mouse itself.
        var cover = DrawnCanvas.New<RawImage>("cover", _drawn.Canvas, 0, -210, 300, 200);
        cover.color = new(.5f, .4f, .3f);
        var eraser = cover.sceneObject.Add<UIEraserTexture>();
        (eraser.image, eraser.canvas, eraser.brushScale) = (cover, _drawn.Canvas, 80);
        eraser.Init();
        _drawn.Mouse(InputKind.MouseDown, cover, -60);
        _drawn.Mouse(InputKind.MouseMove, cover, 60);
        // At 140 a brush of radius 20 would reach 160, past the cover's edge at 150, and must wipe
        // nothing.
        _drawn.Mouse(InputKind.MouseMove, cover, 140); // the brush would reach over the edge
        _drawn.Mouse(InputKind.MouseUp, cover);
        var shot = DrawnCanvas.Shoot("overlay");
        // The share of one disc of radius 20 in the cover, about .021. Two are expected, at -60
        // and 60: a move wipes a spot where it arrives, not a line on the way.
        var wiped = MathF.PI * 20 * 20 / (300 * 200);
        Assert.That(eraser.GetTransparentPercent(), Is.EqualTo(2 * wiped).Within(wiped * .1f));
        Assert.That(_drawn.ColorAt(shot, cover, 0, 80), Is.Not.EqualTo(_drawn.ColorAt(shot, cover, 60)));
    }

    /// <summary>A movie that ends shows its last picture once more, and may be put away by the one who waited for it.</summary>
    [TestCase(false, "012end2")]
    [TestCase(true, "012end")]
    public void AMovieTellsItsFramesAndItsEnd(bool finishes, string expected)
    {
        var image = DrawnCanvas.New<Image>("screen", _drawn.Canvas);
        // Kept off until the materials, events and end action are set, so that the movie starts
        // with all of them when it is switched on.
        image.sceneObject.SetActive(false);
        var movie = image.sceneObject.Add<FrameMovie>();
        (movie.m_materials, movie.IsLoop) = ([new("UI/Default"), new("UI/Default"), new("UI/Default")], false);
        var told = "";
        for (var i = 0; i < 3; i++)
        {
            // A copy for each turn, because the callbacks would otherwise share the loop variable
            // and all report 3.
            var frame = i;
            movie.RegistMovieEvent(i, () => told += frame);
        }
        movie.action = () =>
        {
            told += "end";
            if (finishes)
                movie.Finish();
        };
        image.sceneObject.SetActive(true);
        DrawnCanvas.Run(.5f);
        // Both ways the object ends up hidden and the movie disabled. Only Finish called from
        // within the action clears the material and spares the repeat of frame 2.
        Assert.That((told, image.sceneObject.activeSelf, movie.enabled, image.material == null), Is.EqualTo((expected, false, false, finishes)));
    }

    [Test]
    public void ModelsLieInFrontOfTheirCanvas()
    {
        _drawn.Canvas.sortingOrder = 10;
        var holder = DrawnCanvas.New<UIObject3D>("things", _drawn.Canvas);
        (int, int) Add(string name, int queue)
        {
            var thing = new SceneObject(name);
            var look = thing.Add<MeshRenderer>();
            look.sharedMaterial = new() { renderQueue = queue };
            holder.AddObject(thing, "");
            return (look.sortingOrder, look.material!.renderQueue);
        }
        using var log = new LogLines();
        // Each model is sorted one above the last, from the canvas order 10 to 11 and 12. A queue
        // of 2000 is raised to 3000, while 3100 is high enough to stay.
        Assert.That(new[] { Add("crate", 2000), Add("flame", 3100) }, Is.EqualTo(new[] { (11, 3000), (12, 3100) }));
        Add("crate", 0);
        Assert.That(log.Take(), Is.EqualTo(new[] { "add 3d object crate to ui failed, object already exist." }));
    }

    [Test]
    public void HeadPlatesStandOverTheirPointsOfTheWorld()
    {
        var world = new SceneObject("World") { tag = "MainCamera" }.Add<Camera>();
        (world.depth, world.cullingMask, world.clear) = (-1, 0, CameraClear.Color);
        world.transform.position = new(0, 2, -10);
        // The third point is behind the camera, which stands at -10 and looks towards larger z. It
        // has no colour check but takes part in the draw count.
        var heads = new[] { new Vector3(-4, 3, 0), new Vector3(3, 2, 6), new Vector3(0, 4, -30) };
        for (var i = 0; i < heads.Length; i++)
        {
            var plate = DrawnCanvas.New<HUDImage>("plate", _drawn.Canvas, 0, 30, 90, 10);
            (plate.spriteName, plate.type) = ("bar", ImageType.Sliced);
            var name = DrawnCanvas.New<HUDText>("name", _drawn.Canvas, 0, 50, 200, 24);
            (name.text, name.fontSize, name.alignment, name.outlineColor, name.material) = ($"Guard {i}", 18, Alignment.MiddleCenter, Color.Black, plate.material);
            plate.UpdateTargetPosition(heads[i]);
            name.UpdateTargetPosition(heads[i]);
        }
        var still = DrawnCanvas.New<HUDImage>("still", _drawn.Canvas, 0, -200, 90, 30);
        still.spriteName = "title";
        var shot = DrawnCanvas.Shoot("plates");
        var back = _drawn.ColorAt(shot, _drawn.Canvas);
        Color Over(Vector3 head)
        {
            var at = world.WorldToScreen(head);
            // Screen points count from the bottom and picture rows from the top, four bytes to a
            // pixel. The extra 30 goes up to where the plate was placed: in a picture 720 high, a
            // point at 400 gives row 289.
            var pixel = ((shot.height - 1 - (int)at.Y - 30) * shot.width + (int)at.X) * 4;
            return Color.FromBytes(shot.Pixels[pixel], shot.Pixels[pixel + 1], shot.Pixels[pixel + 2]);
        }
        Assert.That((Over(heads[0]) != back, Over(heads[1]) != back), Is.EqualTo((true, true)));
        Assert.That(_drawn.ColorAt(shot, still), Is.Not.EqualTo(back), "without a point of the world it stays where it is");
        Assert.That(_drawn.CountDraws(), Is.EqualTo(1), "pictures and names together");
    }
}
