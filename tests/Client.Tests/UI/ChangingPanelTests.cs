using static Vela.Client.Tests.UI.PanelStage;

namespace Vela.Client.Tests.UI;

/// <summary>A panel with a list that is drawn when its goods change.</summary>
public class GoodsPanel : PanelLogic
{
    public static readonly UserDelegate Changed = new();
    public static readonly Signal<int> Sold = new();
    public static readonly List<string> Goods = [];
    public static int Draws, Sales;

    public LoopList List = null!;

    public override void OnInit()
    {
        List = DrawnCanvas.New<LoopList>("List", transform, 0, 0, 100, 200);
        List.horizontal = false;
        List.content = DrawnCanvas.New<UIRect>("Content", List.transform, 0, 0, 100, 0);
        List.content.sceneObject.Add<VerticalGroup>();
        DrawnCanvas.New<UICommonBind>("Row", List.transform, 0, 0, 100, 50).sceneObject.SetActive(false);
    }

    public override void OnOpen(Args? showParams)
    {
        Follow(Draw, Changed, Sold);
        Listeners.Add(Sold, OnSold);
        Draw();
    }

    void OnSold(int good) => Sales += good;

    void Draw()
    {
        Draws++;
        List.Show(Goods, static (row, good) => row.name = good);
        if (Goods.Contains("itself"))
            Changed.ExecuteCalls(null);
    }
}

public class ChangingPanelTests
{
    PanelStage _stage = null!;

    [SetUp]
    public void Start()
    {
        _stage = new();
        _stage.Use("KeptWindow", typeof(GoodsPanel));
        GoodsPanel.Goods.Clear();
        GoodsPanel.Goods.AddRange(Enumerable.Range(0, 100).Select(static i => $"good {i}"));
        Open("KeptWindow");
        (GoodsPanel.Draws, GoodsPanel.Sales) = (0, 0);
    }

    [TearDown]
    public void End() => _stage.Dispose();

    static GoodsPanel Panel => (GoodsPanel)UIManager.GetPanelScript("KeptWindow")!;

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
        GoodsPanel.Goods.RemoveRange(10, 90);
        AfterSelling();
        Assert.That((list.CellAt(9)!.name, list.CellAt(10)), Is.EqualTo(("good 9", (SceneObject?)null)));
        var row = list.CellAt(9)!;
        Hide("KeptWindow");
        Assert.That((list.cellCount, row.activeInHierarchy), Is.EqualTo((0, false)));
        Open("KeptWindow");
        Assert.That(list.CellAt(0)!.name, Is.EqualTo("good 0"));
    }
}
