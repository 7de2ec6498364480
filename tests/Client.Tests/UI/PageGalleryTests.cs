/*
 * Fills the SampleRows page the way features do and checks what its list rows, buttons and counter
 * then show. Each test opens the page on its own canvas of 1280 by 720 and reaches the parts by
 * name through _names. ShowDays is the shared way to fill the day list, and calling it again with
 * another day refills the same rows.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client.Tests.UI;

/// <summary>What pages are filled with, used as features do it. The pictures are for people to look at.</summary>
public class PageGalleryTests
{
    static readonly string[] Days = ["Come once", "Come again", "Come a third time", "Stay", "Stay longer", "Bring a friend"];

    DrawnCanvas _drawn = null!;
    UICommonBind _names = null!;

    [SetUp]
    public void Open()
    {
        _drawn = new(1280, 720);
        _names = _drawn.Open("SampleRows");
        _names.Get<PriceTag>("Price")!.Show(CapitalType.CAPITAL_GOLD, 30, judge: false);
    }

    [TearDown]
    public void End() => _drawn.Dispose();

    LoopList List(string name) => _names.Get<LoopList>(name)!;

    static string Caption(Button button) => button.GetInChildren<Text>()!.text;

    /// <summary>
    /// The distance to today picks the look: below 0 is taken, 0 is ready, above 0 waits. With
    /// today 1 the first three rows give -1, 0 and 1. Both calls run for every row, since a
    /// refilled row must also lose its old state, hence the null.
    /// </summary>
    void ShowDays(int today) => List("Days").Show(Days, (row, day) =>
    {
        var ahead = Array.IndexOf(Days, day) - today;
        row.Get<Text>("Name")!.text = day;
        var take = row.Get<Button>("Take")!;
        take.ShowReady(ahead == 0);
        take.ShowOver(ahead < 0 ? "Taken" : null);
    });

    [Test]
    public void AButtonWaitsIsThereAndIsOver()
    {
        ShowDays(today: 1);
        List("Stalls").Show<string>([], static (_, _) => { });
        DrawnCanvas.Shoot("pages");
        Assert.That(_drawn.CutParts(), Is.Empty);
        // Caption and opacity of the first three buttons. A picture that is switched off counts as
        // 0, which tells a button that is over from one that waits at 0.5.
        string[] Looks() =>
        [
            .. Enumerable.Range(0, 3).Select(i => List("Days").CellAt(i)!.Get<UICommonBind>()!.Get<Button>("Take")!)
                .Select(static take => $"{Caption(take)} {(take.image!.enabled ? take.image.tint.A : 0)}"),
        ];
        Assert.That(Looks(), Is.EqualTo(new[] { $"{LabelTool.GreenString("Taken")} 0", "Take 1", "Take 0.5" }));
        ShowDays(today: 0);
        DrawnCanvas.Run(.3f);
        Assert.That(Looks(), Is.EqualTo(new[] { "Take 1", "Take 0.5", "Take 0.5" }), "on another day");
    }

    [Test]
    public void AListStaysWhereItIsWhileItsRowsChange()
    {
        ShowDays(today: 0);
        LoopScrollManager.GotoIndex(List("Days"), 2);
        DrawnCanvas.Run();
        // Read before the refill, so that the comparison proves both that the jump to row 2 worked
        // and that new contents did not undo it.
        var before = List("Days").firstCell;
        ShowDays(today: 3);
        Assert.That((before, List("Days").firstCell), Is.EqualTo((2, 2)));
    }

    [Test]
    public void AnEmptyListSaysSo()
    {
        var words = List("Stalls").transform.Find("NothingYet")!.sceneObject;
        // Full, empty and full again: the words must also go away when rows come back.
        foreach (var (stalls, empty) in new[] { (new[] { "Lanterns" }, false), ([], true), (["Buns"], false) })
        {
            List("Stalls").Show(stalls, static (row, stall) => row.Get<Text>("Name")!.text = stall);
            Assert.That((words.activeSelf, List("Stalls").cellCount), Is.EqualTo((empty, stalls.Length)));
        }
    }

    /// <summary>
    /// Presses are names of child buttons, and the bounds are 1 and 5. "Most More" goes to 5, then
    /// 6 is refused and told. "Most Less Least Less" goes 5, 4, 1, and the last press stays at 1
    /// without telling anyone.
    /// </summary>
    [TestCase("More More", 3, "")]
    [TestCase("Most More", 5, "6")]
    [TestCase("Most Less Least Less", 1, "")]
    public void ANumberStaysWithinItsBounds(string presses, int expected, string refused)
    {
        var (count, told) = (_names.Get<HowMany>("Count")!, "");
        count.Begin(1, 5, 1, static _ => { }, tooMany => told += tooMany);
        foreach (var press in presses.Split(' '))
            count.sceneObject.FindChild<Button>(press)!.onClick.Raise();
        Assert.That((count.Value, count.entry!.GetInChildren<Text>()!.text, told), Is.EqualTo((expected, $"{expected}", refused)));
    }
}
