/*
 * Checks how masks, sorting orders and touches work together on a canvas: effects cut by nested
 * masks, a button lifted above its siblings, and a popup that closes by itself. Show makes the
 * pictures and Effect a glowing model with its own order. Positions are relative to the parent, so
 * the probed points follow from adding up the offsets of nested parts.
 */
namespace Vela.Client.Tests.UI;

public class MaskTests
{
    DrawnCanvas _drawn = null!;

    [SetUp]
    public void Start() => _drawn = new();

    [TearDown]
    public void End() => _drawn.Dispose();

    UIImage Show(Component parent, string sprite, float x, float y, float width, float height)
    {
        var image = DrawnCanvas.New<UIImage>(sprite, parent, x, y, width, height);
        (image.spriteName, image.type) = (sprite, ImageType.Sliced);
        return image;
    }

    /// <summary>A glowing ball, larger than what it hangs in.</summary>
    static UIDepth Effect(Component parent, int order)
    {
        // The object stays off until UIDepth has its order and maskable flag, and is switched on
        // last so that it starts with both.
        var o = new SceneObject("Effect") { layer = GameLayer.Layer_UIEffect };
        o.SetActive(false);
        var ball = new SceneObject("Ball") { layer = GameLayer.Layer_UIEffect };
        ball.transform.SetParent(o.transform);
        // The ball reaches 250 to each side, beyond both masks, so wherever its glow is missing
        // something has cut or covered it.
        ball.transform.localScale = new(500, 500, 1);
        var look = ball.Add<MeshRenderer>();
        (look.mesh, look.sharedMaterial) = (Shapes.Cube, new("Particles/Add") { color = new(1, .45f, .1f) });
        o.transform.SetParent(parent.transform, keepWorld: false);
        var depth = o.Add<UIDepth>();
        (depth.maskable, depth.order) = (true, order);
        o.SetActive(true);
        return depth;
    }

    [Test]
    public void EffectsBetweenCanvasesAreCutByNestedMasks()
    {
        _drawn.Canvas.sortingOrder = 10;
        var frame = Show(_drawn.Canvas, "common_panel", 0, 0, 900, 500);
        var outer = Show(frame, "common_button_main", -100, 0, 300, 300);
        outer.sceneObject.Add<UIMask>();
        // The disc has a radius of 120 and sits 100 right of the button's middle. The button ends
        // 150 from its own middle, which is 50 in the disc's measure. So 80, 0 is in the disc but
        // outside the button, and -110, 110 is in the button but outside the disc.
        var inner = Show(outer, "common_knob", 100, 0, 240, 240);
        inner.type = ImageType.Simple;
        inner.sceneObject.Add<UIMask>();
        // An order of 11 puts the effect between the main canvas at 10 and the front one at 20.
        Effect(inner, order: 11);

        var front = DrawnCanvas.New<Canvas>("Front", _drawn.Canvas, 0, 0, 200, 60);
        (front.overrideSorting, front.sortingOrder) = (true, 20);
        Show(front, "common_button", 60, 0, 160, 60);
        var later = Show(front, "common_tab_on", 330, 0, 160, 200);
        later.sceneObject.Add<Mask>();
        // The white strip reaches 200 up and down but its mask only 100, so it shows at 50 and not
        // at 120.
        Show(later, "common_white", 0, 0, 60, 400);
        var shot = DrawnCanvas.Shoot("masks");

        // The limit on blue tells the orange glow from plain white, which has full red as well.
        static bool Glows(Color c) => c.R > .9f && c.B < .8f;
        Assert.Multiple(() =>
        {
            Assert.That(Glows(_drawn.ColorAt(shot, inner, -20, 50)), "inside of both");
            Assert.That(Glows(_drawn.ColorAt(shot, inner, -110, 110)), Is.False, "outside of the disc");
            Assert.That(Glows(_drawn.ColorAt(shot, inner, 80, 0)), Is.False, "outside of the button");
            Assert.That(Glows(_drawn.ColorAt(shot, front, 60)), Is.False, "a canvas in front covers it");
            Assert.That(_drawn.ColorAt(shot, later, 0, 50), Is.EqualTo(Color.White), "masks that come later are as ever");
            Assert.That(_drawn.ColorAt(shot, later, 0, 120), Is.Not.EqualTo(Color.White));
        });
        // Without the disc, the corner point glows again while the point beyond the button stays
        // dark.
        inner.Get<UIMask>()!.enabled = false;
        shot = DrawnCanvas.Shoot("masks fewer");
        Assert.That((Glows(_drawn.ColorAt(shot, inner, -110, 110)), Glows(_drawn.ColorAt(shot, inner, 80, 0))), Is.EqualTo((true, false)), "only the button cuts it now");
    }

    [Test]
    public void APartOfThePanelWithItsOwnOrderCanStillBeClicked()
    {
        _drawn.Canvas.sortingOrder = 20;
        var button = Show(_drawn.Canvas, "common_button", 0, 0, 160, 60).sceneObject.Add<Button>();
        var clicks = 0;
        button.onClick.Add(() => clicks++);
        var depth = button.sceneObject.Add<UIDepth>();
        (depth.isUI, depth.isMatchOrder, depth.MatchCanvas) = (true, true, _drawn.Canvas);
        // The component was added to an active object, so the settings made afterwards are applied
        // by this call. The order becomes the canvas's 20 plus one.
        depth.Reset();
        Show(_drawn.Canvas, "common_panel", 0, 0, 400, 300); // lies over it, but for its order
        DrawnCanvas.Run();
        _drawn.Click(button);
        Assert.That((depth.order, clicks), Is.EqualTo((21, 1)));
    }

    [Test]
    public void APopupIsAsWideAsItsButtonsAndClosesByATouchElsewhere()
    {
        var main = Show(_drawn.Canvas, "common_button", 0, 200, 160, 60).sceneObject.Add<Button>();
        var popup = DrawnCanvas.New<UIRect>("popup", _drawn.Canvas, 0, 150).sceneObject;
        // Hidden while it is put together, so that the popup grid first wakes with its button and
        // raycaster set.
        popup.SetActive(false);
        popup.Add<UIImage>().spriteName = "common_box";
        var grid = popup.Add<GridGroup>();
        (grid.cellSize, grid.spacing, grid.padding) = (new(100, 50), new(5), new(10));
        for (var i = 0; i < 6; i++)
            Show(grid, "common_tab", 0, 0, 100, 50).sceneObject.Add<LayoutElement>().ignoreLayout = i == 5;
        var view = popup.Add<UIPopupGrid>();
        (view.btnMain, view.matchCanvas) = (main, _drawn.Canvas.Get<CanvasRaycaster>());
        popup.SetActive(true);
        Assert.That(popup.activeSelf, Is.False, "closed at first");
        _drawn.Click(main);
        DrawnCanvas.Run();
        // Five of the six buttons count for the layout, four in the first row and one in the
        // second. Width is 4 * 100 + 3 * 5 + 2 * 10 = 435 and height 2 * 50 + 5 + 2 * 10 = 125.
        Assert.That((popup.activeSelf, popup.rect!.size), Is.EqualTo((true, new Vector2(435, 125))));
        _drawn.Click(grid.transform.GetChild(1));
        DrawnCanvas.Run();
        Assert.That(popup.activeSelf, "a button in it was meant");
        _drawn.Click(_drawn.Canvas, 500, -200);
        DrawnCanvas.Run();
        Assert.That(popup.activeSelf, Is.False);
    }
}
