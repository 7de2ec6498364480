/*
 * Checks that a panel draws its list once a frame however often its goods change, and only while
 * it shows, and that rows are opened, filled and given back in step with what is seen. GoodsPanel
 * holds the goods, signals and counters in static fields, which the rows of GoodsPart and
 * StallsPart read too. Start therefore refills the goods, opens the panel and only then sets the
 * counters to zero, so the opening draw doesn't count. Tests change the goods, raise a signal or
 * open a part again, play a frame and look at counters and cells.
 */
using static Vela.Client.Tests.UI.PanelStage;

namespace Vela.Client.Tests.UI;

/// <summary>A panel with a list that is drawn when its goods change.</summary>
public class GoodsPanel : PanelLogic
{
    public static readonly UserDelegate Changed = new();
    public static readonly Signal<int> Sold = new();
    public static readonly List<string> Goods = [];
    /// <summary>
    /// Draws counts the runs of Draw; Sales adds up what OnSold hears.
    /// </summary>
    public static int Draws, Sales;

    public LoopList List = null!;

    public override void OnInit() => List = NewList(transform);

    /// <summary>It has room for four rows.</summary>
    public static LoopList NewList(Transform parent)
    {
        var list = DrawnCanvas.New<LoopList>("List", parent, 0, 0, 100, 200);
        list.horizontal = false;
        list.content = DrawnCanvas.New<UIRect>("Content", list.transform, 0, 0, 100, 0);
        list.content.sceneObject.Add<VerticalGroup>();
        var row = DrawnCanvas.New<UICommonBind>("Row", list.transform, 0, 0, 100, 50).sceneObject;
        row.Add<UIImage>();
        // The row is only a template, so it must not be seen itself. StallsPart finds it by its
        // name.
        row.SetActive(false);
        return list;
    }

    public override void OnOpen(Args? showParams)
    {
        // Follow gathers the changes of a frame into one Draw, while the listener below hears each
        // sale. Both end when the panel hides, so adding them at every opening doesn't double
        // them.
        Follow(Draw, Changed, Sold);
        Listeners.Add(Sold, OnSold);
        // Follow waits for a change, so the first draw has to be made here.
        Draw();
    }

    void OnSold(int good) => Sales += good;

    void Draw()
    {
        Draws++;
        List.Show(Goods, static (row, good) => row.name = good);
        // Reports a change in the middle of drawing. It must wait for a later frame, or Draw would
        // call itself without end.
        if (Goods.Contains("itself"))
            Changed.ExecuteCalls(null);
    }
}

/// <summary>A part of it that lists the same goods, in rows that have a class.</summary>
public class GoodsPart : SubPanelLogic
{
    /// <summary>
    /// Seen holds the goods whose rows are open now: OnOpen adds them and OnLeave takes them out.
    /// Bought keeps each click in order.
    /// </summary>
    public class Row : SubPanelLogic
    {
        public static readonly HashSet<string> Seen = [];
        public static readonly List<string> Bought = [];

        public override void OnOpen(Args? args) => Seen.Add(name = (string)args![0]!);
        public override void OnPointerClick(PointerEvent e) => Bought.Add(name);
        protected override void OnLeave() => Seen.Remove(name);
    }

    public LoopList List = null!;

    public override void OnInit() => List = GoodsPanel.NewList(transform);
    /// <summary>
    /// The first argument is the row to start from, 0 without one. The second tells what the list
    /// is of: while it stays the same the list keeps its place, and when it changes the list goes
    /// to the start row.
    /// </summary>
    public override void OnOpen(Args? args) => List.Show(GoodsPanel.Goods, static (Row row, string good) => row.Open([good]), of: args?.ElementAtOrDefault(1), from: args is [int first, ..] ? first : 0);
}

/// <summary>Another part, whose rows are higher.</summary>
public sealed class StallsPart : GoodsPart
{
    public override void OnInit()
    {
        // The base makes the template, so its height can be changed only after this call, and
        // before the first Show.
        base.OnInit();
        ((UIRect)List.transform.Find("Row")!).SetSize(1, 80);
    }
}

public class ChangingPanelTests
{
    PanelStage _stage = null!;

    [SetUp]
    public void Start()
    {
        _stage = new();
        // Must come before Open, which then creates a GoodsPanel for this window.
        _stage.Use("KeptWindow", typeof(GoodsPanel));
        GoodsPanel.Goods.Clear();
        GoodsPanel.Goods.AddRange(Enumerable.Range(0, 100).Select(static i => $"good {i}"));
        Open("KeptWindow");
        (GoodsPanel.Draws, GoodsPanel.Sales) = (0, 0);
    }

    [TearDown]
    public void End() => _stage.Dispose();

    static GoodsPanel Panel => (GoodsPanel)UIManager.GetPanelScript("KeptWindow")!;

    /// <summary>
    /// Raises 31 signals within one frame: 30 sales and one change. An open panel answers with one
    /// draw and 30 sales, a hidden one with none.
    /// </summary>
    static (int Draws, int Sales) AfterSelling()
    {
        (GoodsPanel.Draws, GoodsPanel.Sales) = (0, 0);
        for (var i = 0; i < 30; i++)
            GoodsPanel.Sold.Raise(1);
        GoodsPanel.Changed.ExecuteCalls(null);
        Frame();
        return (GoodsPanel.Draws, GoodsPanel.Sales);
    }

    [Test]
    public void ManyChangesAreDrawnOnceWhileItShows()
    {
        Assert.That(AfterSelling(), Is.EqualTo((1, 30)));
        Hide("KeptWindow");
        Assert.That(AfterSelling(), Is.EqualTo((0, 0)));
        Open("KeptWindow");
        Assert.That(AfterSelling(), Is.EqualTo((1, 30)), "it doesn't listen twice");
    }

    [Test]
    public void WhatChangesWhileItIsAsideShowsWhenItComesBack()
    {
        Panel.StepAside(true);
        Assert.That(AfterSelling().Draws, Is.Zero);
        Panel.StepAside(false);
        Frame();
        // Unlike a hidden panel, one that stands aside remembers that something changed and makes
        // up for it with a single draw.
        Assert.That(GoodsPanel.Draws, Is.EqualTo(1));
    }

    [Test]
    public void APanelThatChangesWhatItDrawsDoesNotStopTheFrame()
    {
        GoodsPanel.Goods[0] = "itself";
        Assert.That(AfterSelling().Draws, Is.EqualTo(1));
    }

    [Test]
    public void ItsRowsStayWhereTheyAreAndGoWithIt()
    {
        var list = Panel.List;
        LoopScrollManager.GotoIndex(list, 50);
        GoodsPanel.Goods[50] = "new";
        AfterSelling();
        Assert.That((list.firstCell, list.CellAt(50)!.name, list.CellAt(50)!.activeInHierarchy), Is.EqualTo((50, "new", true)));
        // Ten goods are left, so the list can't stay at 50 and must go back to where good 9 is its
        // last row.
        GoodsPanel.Goods.RemoveRange(10, 90);
        AfterSelling();
        Assert.That((list.CellAt(9)!.name, list.CellAt(10)), Is.EqualTo(("good 9", (SceneObject?)null)));
        // Kept now, because a hidden list has no cells to ask for.
        var row = list.CellAt(9)!;
        Hide("KeptWindow");
        Assert.That((list.cellCount, row.activeInHierarchy), Is.EqualTo((0, false)));
        Open("KeptWindow");
        Assert.That(list.CellAt(0)!.name, Is.EqualTo("good 0"));
    }

    [Test]
    public void RowsWithAClassAreOpenAsLongAsTheyAreSeen()
    {
        GoodsPart.Row.Seen.Clear();
        var part = DrawnCanvas.New<GoodsPart>("Part", Panel.transform);
        part.Init();
        part.Open([50]);
        Assert.That(GoodsPart.Row.Seen, Is.EquivalentTo(new[] { "good 50", "good 51", "good 52", "good 53" }));
        LoopScrollManager.GotoIndex(part.List, 70);
        part.Open([20]); // anew, as when something else is to be seen beside the list
        Assert.That(GoodsPart.Row.Seen, Is.EquivalentTo(new[] { "good 70", "good 71", "good 72", "good 73" }));
        // Another second argument makes this another list, so it leaves 70 and starts at 20.
        part.Open([20, "another tab"]);
        Assert.That(GoodsPart.Row.Seen, Is.EquivalentTo(new[] { "good 20", "good 21", "good 22", "good 23" }));
        part.Hide();
        Assert.That((GoodsPart.Row.Seen.Count, part.List.cellCount), Is.EqualTo((0, 0)));
        part.Open();
        Assert.That(part.List.firstCell, Is.Zero);
    }

    /// <summary>Else another offer would be bought than the one that the player has pressed.</summary>
    [Test]
    public void RowsThatAPressIsMeantForChangeOnceTheFingerIsUp()
    {
        GoodsPart.Row.Bought.Clear();
        var part = DrawnCanvas.New<GoodsPart>("Part", Panel.transform);
        part.Init();
        part.Open();
        var row = part.List.CellAt(1)!;
        Touch(row, InputKind.FingerDown);
        foreach (var news in new[] { "new", "newest" })
        {
            // Both new goods go in at the top while the finger is down. The pressed row must stay
            // "good 1" until the click has reached it; then the list catches up and row 1 shows
            // "new".
            GoodsPanel.Goods.Insert(0, news);
            part.Open();
            Frame();
        }
        Touch(row, InputKind.FingerUp);
        Assert.That((GoodsPart.Row.Bought.Single(), part.List.CellAt(0)!.name, part.List.CellAt(1)!.name), Is.EqualTo(("good 1", "newest", "new")));
    }

    static void Touch(SceneObject row, InputKind kind)
    {
        // Aims at the middle of the row, wherever its pivot is. Down and up carry the same Code,
        // so they belong to one finger.
        var at = UIManager.uiCamera!.WorldToScreen(row.transform.TransformPoint(new(row.rect!.rect.Center, 0)));
        InputEvents.Add(new(kind, new(at.X, at.Y), Code: 5));
        Frame();
    }

    /// <summary>Shorter lists give all their rows back, and take them again for what there is now.</summary>
    [Test]
    public void ARowThatWasGivenBackUnderTheFingerIsNotPressed()
    {
        GoodsPart.Row.Bought.Clear();
        var template = DrawnCanvas.New<UIImage>("Row", Panel.transform).sceneObject;
        template.SetActive(false);
        var row = Take("old");
        Touch(row, InputKind.FingerDown);
        AssetManager.Despawn(row);
        // The pool hands out the same object again, now for "new". The finger went down on "old",
        // so lifting it here buys nothing.
        Touch(Take("new"), InputKind.FingerUp);
        Assert.That(GoodsPart.Row.Bought, Is.Empty);
        // A whole press on the first reference buys "new", which also shows that the object was
        // reused.
        Touch(row, InputKind.FingerDown);
        Touch(row, InputKind.FingerUp);
        Assert.That(GoodsPart.Row.Bought, Is.EqualTo(new[] { "new" }));

        SceneObject Take(string good)
        {
            var taken = AssetManager.Spawn("Goods of a short list", template)!;
            taken.transform.AttachTo(Panel.transform);
            UIManager.ViewOn<GoodsPart.Row>(taken).Open([good]);
            return taken;
        }
    }

    [Test]
    public void PartsOfOneNameHaveRowsOfTheirOwn()
    {
        static float HeightIn<T>(Transform panel) where T : GoodsPart, new()
        {
            var part = DrawnCanvas.New<T>("Forms", panel);
            part.Init();
            part.Open();
            var height = part.List.CellAt(0)!.rect!.size.Y;
            // Gives the rows back, so the second part would get rows of 50 instead of 80 if the
            // pool went by the name "Forms" alone.
            part.Hide();
            return height;
        }

        Assert.That((HeightIn<GoodsPart>(Panel.transform), HeightIn<StallsPart>(Panel.transform)), Is.EqualTo((50, 80)));
    }
}
