/*
 * Checks layout by comparing where rectangles end up with numbers worked out by hand. RectTests
 * takes single rectangles: the scale of the canvas, anchors, stretching, flipping and the way
 * through a camera. GroupTests builds a padded group with Filled, lets Frame run the layout and
 * reads the outcome as text with Places, so each change to a group or child is followed by a Frame
 * before the next look.
 */
namespace Vela.Engine.Tests;

using static Screenplay;

public class RectTests
{
    [TestCase(1280, 720, 1, 1280, 720)]
    [TestCase(1600, 720, 1, 1600, 720)]
    [TestCase(1024, 768, .8f, 1280, 960)]
    [TestCase(2560, 1440, 2, 1280, 720)]
    public void TheCanvasShowsTheWholeLayoutOnEveryScreen(int width, int height, float scale, float unitsAcross, float unitsUp)
    {
        // The scale is the smaller of width / 1280 and height / 720: 1024 by 768 gives min(.8,
        // 1.07) = .8, hence 1280 by 960 units.
        var canvas = NewCanvas(width, height);
        var corner = canvas.Add<UIRect>("Corner");
        corner.anchorMin = corner.anchorMax = corner.pivot = Vector2.One;
        corner.anchoredPosition = new(-10, -20);
        Assert.Multiple(() =>
        {
            Assert.That(canvas.scaleFactor, Is.EqualTo(scale).Within(1e-5));
            Assert.That(canvas.rect.size, Is.EqualTo(new Vector2(unitsAcross, unitsUp)));
            // Anchors and pivot are all the upper right corner, so position is that corner in
            // pixels and the offset counts times the scale: (2540, 1400) on 2560 by 1440.
            Assert.That(Vector3.Distance(corner.position, new(width - 10 * scale, height - 20 * scale, 0)), Is.LessThan(.01));
        });
    }

    [Test]
    public void AStretchedRectangleFollowsItsParentAndTellsSo()
    {
        var outer = NewCanvas().Add<UIRect>("Outer", width: 200, height: 100);
        var inner = outer.Add<Watcher>("Inner");
        var rect = inner.sceneObject.rect!;
        rect.Stretch(10);
        // Building and stretching may already have counted. From here the resize of the parent
        // counts once, and moving it adds nothing because no size changes.
        inner.Calls = 0;
        outer.sizeDelta = new(300, 100);
        outer.anchoredPosition = new(5, 0);
        Assert.Multiple(() =>
        {
            Assert.That(rect.size, Is.EqualTo(new Vector2(280, 80)));
            Assert.That(inner.Calls, Is.EqualTo(1));
            Assert.That(rect.offsetMin, Is.EqualTo(new Vector2(10)));
            Assert.That(rect.offsetMax, Is.EqualTo(new Vector2(-10)));
        });
    }

    class Watcher : Script
    {
        public int Calls;
        protected internal override void RectChanged() => Calls++;
    }

    [Test]
    public void AFlippedListOpensOnTheOtherSide()
    {
        var list = NewCanvas().Add<UIRect>("List", 0, -50, 100, 200);
        (list.anchorMin, list.anchorMax, list.pivot) = (new(0, 0), new(1, 0), new(.5f, 1));
        // Axis 1 is the vertical one. Anchors and pivot turn y into 1 - y and the offset changes
        // its sign, so a list hanging 50 below the lower edge comes to stand 50 above the upper
        // one.
        list.Flip(1);
        Assert.That((list.anchorMin, list.anchorMax, list.pivot, list.anchoredPosition.Y), Is.EqualTo((new Vector2(0, 1), new Vector2(1, 1), new Vector2(.5f, 0), 50f)));
    }

    [Test]
    public void APointFindsItsWayThroughACamera()
    {
        // Needed only for its side effects: an empty scene and a screen of 1280 by 720.
        NewCanvas();
        var eye = new SceneObject("Eye").Add<Camera>();
        eye.transform.position = new(30, -5, 2);
        var canvas = new SceneObject("Panel", ui: true).Add<Canvas>();
        canvas.transform.SetParent(eye.transform, keepWorld: false);
        canvas.worldCamera = eye;
        var box = canvas.Add<UIRect>("Box", 100, 50);
        Assert.Multiple(() =>
        {
            // The panel lies 100 before the camera, where one unit covers one pixel. The middle of
            // the box is therefore seen at (740, 410), and the point (750, 405) is 10 right of it
            // and 5 below.
            Assert.That(box.ScreenToLocal(new(640 + 110, 360 + 45), eye, out var local));
            Assert.That(Vector2.Distance(local, new(10, -5)), Is.LessThan(.05));
            Assert.That(Vector3.Distance(eye.WorldToScreen(box.position), new(740, 410, 100)), Is.LessThan(.05));
        });
    }
}

public class GroupTests
{
    /// <summary>
    /// Gives each child as left,top and size in whole units, counted from the upper left corner of
    /// the group with y growing downward. Inactive children are listed too.
    /// </summary>
    static string Places(Component group)
    {
        var all = "";
        for (var i = 0; i < group.transform.childCount; i++)
            if (group.transform.GetChild(i) is UIRect r)
            {
                var (min, size) = (r.localPosition, r.size);
                // localPosition is the pivot and rect is measured from the pivot, so their sum is
                // an edge wherever the pivot lies.
                all += $"{min.X + r.rect.X - ((UIRect)group.transform).rect.Left:0},{((UIRect)group.transform).rect.Top - min.Y - r.rect.Top:0} {size.X:0}x{size.Y:0}; ";
            }
        return all;
    }

    static T Filled<T>(params (float Width, float Height)[] children) where T : LayoutGroup, new()
    {
        var group = NewCanvas().Add<T>("Group", width: 300, height: 200);
        // The order is left, top, right, bottom, which leaves children 260 by 140 of the 300 by
        // 200.
        group.padding = new(10, 20, 30, 40);
        foreach (var (width, height) in children)
            group.Add<LayoutElement>("Child", width: width, height: height);
        return group;
    }

    [Test]
    public void ARowPlacesChildrenOneAfterAnother()
    {
        var row = Filled<HorizontalGroup>((50, 30), (70, 40));
        row.spacing = 5;
        Frame();
        Assert.That(Places(row), Is.EqualTo("10,20 50x30; 65,20 70x40; "));
        row.childAlignment = Alignment.LowerRight;
        Frame();
        // The row is 50 + 5 + 70 = 125 wide and starts at 300 - 30 - 125 = 145. Both children end
        // at 200 - 40 = 160 below the top.
        Assert.That(Places(row), Is.EqualTo("145,130 50x30; 200,120 70x40; "));
    }

    [Test]
    public void ARowClosesUpWhenAChildHides()
    {
        var row = Filled<HorizontalGroup>();
        var (first, second) = (row.Add<UIRect>("First", width: 50, height: 30), row.Add<UIRect>("Second", width: 70, height: 40));
        Frame();
        // The left edge, as the pivot is in the middle. Widths differ, so comparing positions
        // alone would not do.
        var place = first.anchoredPosition.X - first.size.X / 2;
        first.sceneObject.SetActive(false);
        Frame();
        Assert.That(second.anchoredPosition.X - second.size.X / 2, Is.EqualTo(place));
    }

    [Test]
    public void RoomIsSharedByWhatChildrenAskFor()
    {
        var row = Filled<HorizontalGroup>((50, 30), (70, 40));
        (row.controlWidth, row.controlHeight, row.expandHeight) = (true, true, true);
        var (a, b) = (row.transform.GetChild(0).Get<LayoutElement>()!, row.transform.GetChild(1).Get<LayoutElement>()!);
        (a.preferredWidth, b.preferredWidth, b.flexibleWidth) = (60, 100, 1);
        Frame();
        // Only the second child is flexible, so it takes all that 60 leaves of 260.
        Assert.That(Places(row), Is.EqualTo("10,20 60x140; 70,20 200x140; "));
        (a.minWidth, b.preferredWidth, b.flexibleWidth) = (20, 400, 0);
        Frame();
        // Between least (20 + 0) and preferred (60 + 400) widths lie 440 units, of which 240 are
        // to be had. Each child gets 240/440 of its own span: 20 + 40 * .545 = 42 and 400 * .545 =
        // 218.
        Assert.That(Places(row), Is.EqualTo("10,20 42x140; 52,20 218x140; "), "too little room: each gives up the same share of what it can");
    }

    [Test]
    public void AFittedColumnGrowsWithTheTextInIt()
    {
        var column = Filled<VerticalGroup>();
        (column.controlWidth, column.controlHeight) = (true, true);
        column.sceneObject.Add<SizeFitter>().vertical = Fit.Preferred;
        var text = column.Add<Text>("Text");
        text.text = "one";
        Frame();
        var before = column.rect.size.Y;
        text.text = "one\ntwo\nthree";
        Frame();
        Assert.That((before, column.rect.size.Y), Is.EqualTo((60 + 24 * 1.2f, 60 + 3 * 24 * 1.2f)).Using<(float, float)>((a, b) => MathF.Abs(a.Item1 - b.Item1) < 1 && MathF.Abs(a.Item2 - b.Item2) < 1));
    }

    [Test]
    public void AGridFillsItsColumns()
    {
        var grid = Filled<GridGroup>((1, 1), (1, 1), (1, 1));
        (grid.cellSize, grid.spacing, grid.constraint) = (new(40, 30), new(2, 4), GridConstraint.Columns);
        Frame();
        // The cell size replaces the children's own 1 by 1. Two columns are expected although 260
        // units would hold six.
        Assert.That(Places(grid), Is.EqualTo("10,20 40x30; 52,20 40x30; 10,54 40x30; "));
        grid.transform.GetChild(0).sceneObject.SetActive(false);
        Frame();
        // The hidden child still comes first in the text, so only the end is compared: the other
        // two have moved up a place.
        Assert.That(Places(grid), Does.EndWith("10,20 40x30; 52,20 40x30; "));
        // Padding of 10 + 30, two cells of 40 and one gap of 2.
        Assert.That(grid.preferredWidth, Is.EqualTo(122));
    }
}
