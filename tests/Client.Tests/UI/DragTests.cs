/*
 * Tests dragging on a DrawnCanvas: swipes, drags shared between a listener and the list around it,
 * and pieces that snap into place. Show makes the element, and the local Drag sends mouse events
 * at distances from it with a frame after each, so a test can stop halfway and look. Components
 * get their settings and callbacks before DrawnCanvas.Run, and only then does the pointer move.
 */
namespace Vela.Client.Tests.UI;

public class DragTests
{
    DrawnCanvas _drawn = null!;

    [SetUp]
    public void Start() => _drawn = new();

    [TearDown]
    public void End() => _drawn.Dispose();

    UIImage Show(float x = 0) => DrawnCanvas.New<UIImage>("element", _drawn.Canvas, x, 0);

    /// <summary>
    /// The start is measured once for each call and the steps are distances from it, not from one
    /// another. A gesture may be split over several calls, but a later call measures from wherever
    /// the element has moved to.
    /// </summary>
    void Drag(Component element, params (InputKind Kind, float X)[] steps)
    {
        // From where it lies now: it may move along.
        var start = _drawn.PixelOf(element);
        foreach (var (kind, x) in steps)
        {
            InputEvents.Add(new(kind, start + new Vector2(x, 0), Code: kind == InputKind.MouseMove ? 0 : 1));
            Loop.Frame(.02f);
        }
    }

    [Test]
    public void ASwipeIsToldOnceAndTheElementFollowsALittle()
    {
        var element = Show();
        var swipe = element.sceneObject.Add<DragUI>();
        (swipe.offsetDis, swipe.moveDis) = (100, 40);
        var seen = new List<bool>();
        swipe.DragAction = seen.Add;
        DrawnCanvas.Run();
        Drag(element, (InputKind.MouseDown, 0), (InputKind.MouseMove, -50));
        // The element goes moveDis / offsetDis of the way: -50 * 40 / 100 = -20. Nothing is told
        // yet, as 50 is short of 100.
        Assert.That((element.rect.anchoredPosition.X, seen.Count), Is.EqualTo((-20f, 0)));
        // The element lies at -20 now, so -90 is about 110 from where the finger went down and
        // already beyond 100. The move to -200 must not tell it again. Left is told as true, and
        // letting go brings the element back to 0.
        Drag(element, (InputKind.MouseMove, -90), (InputKind.MouseMove, -200), (InputKind.MouseUp, -200));
        Assert.That((element.rect.anchoredPosition.X, seen), Is.EqualTo((0f, new[] { true })));
    }

    [Test]
    public void ASwipeMayBeginOnAButton()
    {
        var swipe = Show().sceneObject.Add<DragUI>();
        // The button is a child of the swiped element, so the drag starts on the child and has to
        // reach the parent. Going right tells false.
        var button = DrawnCanvas.New<UIImage>("button", swipe).sceneObject.Add<Button>();
        var seen = new List<bool>();
        swipe.DragAction = seen.Add;
        DrawnCanvas.Run();
        Drag(button, (InputKind.MouseDown, 0), (InputKind.MouseMove, 60), (InputKind.MouseMove, 140), (InputKind.MouseUp, 140));
        Assert.That(seen, Is.EqualTo(new[] { false }));
    }

    /// <summary>A listener takes drags from the list around it only if somebody wants to hear them.</summary>
    [TestCase(false)]
    [TestCase(true)]
    public void AListenerInAListLeavesItWhatNobodyHears(bool hearsDrags)
    {
        var list = DrawnCanvas.New<UIScroll>("list", _drawn.Canvas, 0, 0, 300, 200);
        list.content = DrawnCanvas.New<UIRect>("content", list, 0, 0, 900, 200);
        (list.vertical, list.horizontalNormalizedPosition) = (false, .5f);
        var row = DrawnCanvas.New<UIImage>("row", list.content).sceneObject;
        var (clicks, drags) = (0, 0);
        var listener = EventTriggerListener.RegisterListener(row);
        listener.onClick = (_, _) => clicks++;
        if (hearsDrags)
            listener.onDrag = (_, _) => drags++;
        DrawnCanvas.Run();
        _drawn.Click(row.rect!);
        _drawn.Drag(row.rect!, default, new(-60, 0));
        // The content is 600 wider than the list, so following a drag of 60 moves the position by
        // about .1, from .5 past .55. Exactly one of the two gets the drag: the listener if onDrag
        // is set, otherwise the list.
        Assert.That((clicks >= 1, drags > 0, list.horizontalNormalizedPosition > .55f), Is.EqualTo((true, hearsDrags, !hearsDrags)));
    }

    /// <summary>
    /// The target is at 100: let go 3 away, the piece jumps onto it; let go 40 away, it returns to
    /// 0. A piece that fits stops being a hit target, so it can't be picked up again.
    /// </summary>
    [TestCase(97, 100, true)]
    [TestCase(60, 0, false)]
    public void APieceSnapsIntoItsPlaceOrGoesBack(float dragged, float ends, bool fits)
    {
        var element = Show();
        var piece = element.sceneObject.Add<DragUIObj>();
        (piece.canvas, piece.target) = (_drawn.Canvas.rect, new(100, 0, 0));
        var told = false;
        piece.reachTargetAction = () => told = true;
        DrawnCanvas.Run();
        Drag(element, (InputKind.MouseDown, 0), (InputKind.MouseMove, 30), (InputKind.MouseMove, dragged), (InputKind.MouseUp, dragged));
        Assert.That((element.rect.anchoredPosition.X, told, piece.reachTarget, element.isHitTarget), Is.EqualTo((ends, fits, fits, !fits)));
    }
}
