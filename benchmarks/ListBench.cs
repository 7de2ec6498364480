/*
 * Scrolls a list of 10,000 rows and measures what a frame allocates and how long it takes.
 * LoopScrollManager gets Fill to dress a row, and two callbacks that give cells back to a pool and
 * take them from it. The list is rolled through at high speed first, so that pool and code are
 * warm when the slower scroll is measured.
 */
using Vela.Client;
using Vela.Engine;

namespace Vela.Bench;

[Bench("list", "10,000 rows of the game's look and of different heights scrolled at speed, without a window")]
sealed class ListBench : IBench
{
    const string Pool = "Prefab_BenchRow";

    readonly string[] _names = [.. Enumerable.Range(0, 10_000).Select(static i => $"Row {i}")];
    readonly string[] _frames = [.. Enumerable.Range(0, 7).Select(static i => $"common_img_itemcolor_{i}")];
    /// <summary>
    /// Holds each row object once, however often it is filled, so its count is the number of
    /// different cells.
    /// </summary>
    readonly HashSet<SceneObject> _made = [];
    int _most;

    public void Run(Report report)
    {
        AssetManager.Init();
        var panel = AssetManager.Spawn("SamplePage", "UI/Panel/SamplePage")!;
        panel.Get<Canvas>()!.mode = CanvasMode.Screen;
        var names = panel.Get<UICommonBind>()!;
        var (list, row) = (names.Get<LoopList>("Rows")!, names.Get<UIRect>("Row")!.sceneObject);
        Loop.Frame(.016f);
        LoopScrollManager.Start(list, _names.Length, Fill, static (cell, _) => PoolManagerUtils.PushPrefab(Pool, cell.sceneObject), _ => PoolManagerUtils.PopPrefab(Pool, row));
        // Once through, so that every row has been seen.
        Roll(list, 0, 400_000, 200);
        Thread.Sleep(300); // the compiler makes its best code in these pauses
        Roll(list, 9999, 400_000, 200);
        Thread.Sleep(300);
        // 12,000 a second is 192 a frame, a little over two rows of 84 to 92. The 600 frames
        // below, warming up included, come to 115,200, far from the end of the list, so it rolls
        // throughout.
        list.ScrollTo(0, 12_000);
        void Frame()
        {
            Loop.Frame(.016f);
            _most = Math.Max(_most, list.cellCount);
        }
        report.Count("bytes allocated per frame", Measure.Bytes(Frame, 200), 0);
        report.Time("time per frame, about two new rows in each", Measure.Time(Frame), .5);
        report.Count("most cells at once, of which 7 fit", _most, 9);
        report.Note("cells ever made", _made.Count);
    }

    static void Roll(LoopList list, int to, float speed, int frames)
    {
        list.ScrollTo(to, speed);
        for (var i = 0; i < frames; i++)
            Loop.Frame(.016f);
    }

    void Fill(SceneObject row, int index, bool refresh)
    {
        _made.Add(row);
        row.rect!.SetSize(1, 84 + index % 3 * 4);
        var names = row.Get<UICommonBind>()!;
        names.Get<UIText>("Name")!.text = _names[index];
        names.Get<UIImage>("Icon")!.spriteName = _frames[index % _frames.Length];
        names.Get<UISlider>("Done")!.value = index % 10 * .1f;
    }
}
