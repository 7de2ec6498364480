/*
 * Opens the SamplePage, fills its shared controls with sample values and uses them by clicks on
 * the drawn canvas. Each test has to call Open first, since it creates the canvas and the names by
 * which controls are found; End disposes of the canvas. Where a control takes time to open or
 * close, tests play frames with DrawnCanvas.Run or Shoot before they look. The page is tried in
 * three screen shapes, and the behaviour of single controls in the default one.
 */
namespace Vela.Client.Tests.UI;

/// <summary>The shared templates, filled and used as features do it. The pictures are for people to look at.</summary>
public class ControlGalleryTests
{
    DrawnCanvas _drawn = null!;
    UICommonBind _names = null!;

    [TearDown]
    public void End() => _drawn.Dispose();

    void Open(int width = 1280, int height = 720)
    {
        _drawn = new(width, height);
        _names = _drawn.Open("SamplePage");
        for (var i = 1; i <= 3; i++)
            _names.Get<ElasticMenu>($"Menu{i}")!.Init(_names.Get<ElasticMenuGroup>("Menus"), "");
        Sort.AddOptions(["By level", "By price", "按时间排序"]);
        _names.Get<UIBloodSlider>("Boss")!.InitByCount(48_000, 6);
        var row = _names.Get<UIRect>("Row")!.sceneObject;
        // Rows that scroll out go to the pool "Rows" and come back from it for others, so a few
        // objects serve all 1000.
        LoopScrollManager.Start(Rows, 1000, Fill, static (row, _) => PoolManagerUtils.PushPrefab("Rows", row.sceneObject), _ => PoolManagerUtils.PopPrefab("Rows", row));
        _names.Get<UIText>("Count1")!.text = "12";
        _names.Get<UIImage>("Icon1")!.spriteName = "common_smelt_01";
        _names.Get<UIImage>("Icon2")!.spriteName = "common_shura_01";
        _names.Get<UISlider>("Experience")!.value = .4f;
        foreach (var (cost, text) in new[] { ("Cost1", "<color=#79C77D>12</color>/8"), ("Cost2", "<color=#E2605B>3</color>/8") })
        {
            var line = _names.Get<UICommonBind>(cost)!;
            line.Get<UIText>("txt_Num")!.text = text;
            line.Get<UIImage>("img_Icon")!.spriteName = "common_copper_01";
        }
        var properties = _names.Get<UICommonBind>("Properties")!.sceneObject.Add<PropertyCompareView>();
        // The view is added here in code, so Init has to be called before it can take properties.
        properties.Init();
        properties.CreatePropInfo(0, "Attack", 120, 156);
        properties.CreatePropInfo(1, "HitRate", 1500, 1200);
        // Lets the opening movements end, so clicks meet controls that stand still.
        DrawnCanvas.Run(.3f);
    }

    UIDropdown Sort => _names.Get<UIDropdown>("Sort")!;
    LoopList Rows => _names.Get<LoopList>("Rows")!;

    /// <summary>
    /// Rows are reused, so each text, icon and bar is set anew from the index, or a row would show
    /// what it held before.
    /// </summary>
    static void Fill(SceneObject row, int index, bool refresh)
    {
        var names = row.Get<UICommonBind>()!;
        names.Get<UIText>("Name")!.text = $"Blade {index + 1}";
        names.Get<UIText>("Info")!.text = "Ore and patience";
        names.Get<UIImage>("Icon")!.spriteName = $"common_img_itemcolor_{index % 7}";
        // Spreads the bars without chance: row 3 gives 111 % 100 = 11, so .11.
        names.Get<UISlider>("Done")!.value = index * 37 % 100 / 100f;
    }

    [TestCase(1280, 720)]
    [TestCase(1600, 720)]
    [TestCase(1024, 768)]
    public void NothingIsCutOff(int width, int height)
    {
        Open(width, height);
        DrawnCanvas.Shoot($"controls {width}x{height}");
        LoopScrollManager.GotoIndex(Rows, 990);
        _names.Get<CenterOnChild>("Hour")!.SetPos(6);
        // The menu and the dropdown are left open, so the picture and the check for cut parts
        // include them.
        _drawn.Click(_names.Get<ElasticMenu>("Menu2")!, 0, 0);
        _drawn.Click(Sort);
        // Six layers of 8,000 each: 30,500 leaves three whole ones and 6,500 of the fourth.
        _names.Get<UIBloodSlider>("Boss")!.RefreshValue(30_500);
        DrawnCanvas.Shoot($"controls in use {width}x{height}");

        Assert.That(Rows.cellCount, Is.LessThan(10), "of 1000 rows");
        Assert.That(_drawn.CutParts(), Is.Empty);
    }

    [Test]
    public void ADropdownOpensChoosesAndCloses()
    {
        Open();
        var told = new List<int>();
        Sort.onValueChanged.Add(told.Add);
        // Looked up anew each time, because the list exists only while it is open.
        Transform? List() => Sort.transform.Find("UIDropdown List");

        _drawn.Click(Sort);
        DrawnCanvas.Run();
        var choices = List()!.Find("Choices")!;
        // The options start at child 1, so child 2 is option 1, "By price", and 1 is the number
        // told.
        Assert.That(Enumerable.Range(1, 3).Select(i => choices.GetChild(i).Get<UIToggle>()!.isOn), Is.EqualTo(new[] { true, false, false }));
        _drawn.Click(choices.GetChild(2));
        DrawnCanvas.Run(.3f);
        Assert.That((List(), Sort.captionText!.text, string.Join(",", told)), Is.EqualTo(((Transform?)null, "By price", "1")));

        _drawn.Click(Sort);
        DrawnCanvas.Run();
        _drawn.Click(List()!.Find("Choices")!.GetChild(2));
        DrawnCanvas.Run(.3f);
        _drawn.Click(Sort);
        DrawnCanvas.Run();
        // This click only closes the list; the rows beneath must not scroll.
        _drawn.Click(Rows); // beside it
        DrawnCanvas.Run(.3f);
        Assert.That((List(), told.Count, Rows.firstCell), Is.EqualTo(((Transform?)null, 1, 0)), "the same again, and none, are no change");

        // The screen goes while the list is open, and comes back.
        _drawn.Click(Sort);
        // Hiding the dropdown must take its open list along, or the old one would still be there
        // when it comes back.
        Sort.sceneObject.SetActive(false);
        Sort.Hide();
        Sort.sceneObject.SetActive(true);
        Assert.That(List(), Is.Null);
        _drawn.Click(Sort);
        Assert.That(List(), Is.Not.Null);
    }

    [Test]
    public void ATabWithAGateStaysShut()
    {
        Open();
        var (forge, guild, market) = (_names.Get<UIToggle>("tog_Forge")!, _names.Get<UIToggle>("tog_Guild")!, _names.Get<UIToggle>("tog_Market")!);
        // A handler that returns true holds the toggle back, so the choice stays with Forge.
        guild.onValueChangeHandler = () => true;
        _drawn.Click(guild);
        Assert.That((forge.isOn, guild.isOn), Is.EqualTo((true, false)));
        _drawn.Click(market);
        Assert.That((forge.isOn, market.isOn), Is.EqualTo((false, true)));
    }

    [Test]
    public void APopupClosesByATouchElsewhere()
    {
        Open();
        var popup = _names.Get<UIPopupGrid>("Popup")!.sceneObject;
        Assert.That(popup.activeSelf, Is.False);
        _drawn.Click(_names.Get<Button>("More")!);
        DrawnCanvas.Shoot("controls popup");
        Assert.That(popup.activeSelf);
        _drawn.Click(_names.Get<UICommonBind>("Cost1")!);
        DrawnCanvas.Run();
        Assert.That(popup.activeSelf, Is.False);
        _drawn.Click(_names.Get<Button>("More")!);
        DrawnCanvas.Run();
        // The button lies outside the popup too. The touch must not close it and then open it
        // again with the same click.
        _drawn.Click(_names.Get<Button>("More")!);
        DrawnCanvas.Run();
        Assert.That(popup.activeSelf, Is.False, "by its own button");
    }

    [Test]
    public void AListWithoutRoomBelowOpensUpward()
    {
        Open();
        // Moves the dropdown down until its list no longer fits below.
        Sort.sceneObject.rect!.anchoredPosition -= new Vector2(0, 400);
        _drawn.Click(Sort);
        DrawnCanvas.Shoot("controls upward");
        var list = (UIRect)Sort.transform.Find("UIDropdown List")!;
        var last = list.Find("Choices")!.GetChild(3);
        // Y grows upward here, so a positive difference means that the last option lies above the
        // dropdown.
        Assert.That(_drawn.PixelOf(last).Y - _drawn.PixelOf(Sort).Y, Is.InRange(40, 60), "the last one right above it");
    }
}
