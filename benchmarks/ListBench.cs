using Vela.Engine;

namespace Vela.Bench;

[Bench("list", "10,000 rows of different heights scrolled at speed, without a window")]
sealed class ListBench : IBench
{
    readonly Stack<SceneObject> _pool = new();
    readonly string[] _names = [.. Enumerable.Range(0, 10_000).Select(static i => $"Row {i}")];
    int _made, _most;

    public void Run(Report report)
    {
        var canvas = new SceneObject("Canvas", ui: true).Add<Canvas>();
        canvas.mode = CanvasMode.Screen;
        var list = Parts.Add<LoopList>(canvas, default, new(400, 600));
        list.horizontal = false;
        list.content = Parts.Add<VerticalGroup>(list, default, new(400, 0)).rect;
        (list.totalCount, list.spawn, list.fill, list.despawn) = (_names.Length, Spawn, Fill, Despawn);
        list.RefillCells();
        // Once through, so that every row has been seen.
        Roll(list, 0, 200_000, 200);
        Roll(list, 9999, 200_000, 200);
        list.ScrollTo(0, 6000);
        void Frame()
        {
            Loop.Frame(.016f);
            _most = Math.Max(_most, list.cellCount);
        }
        report.Count("bytes allocated per frame", Measure.Bytes(Frame, 200), 0);
        report.Time("time per frame, about two new rows in each", Measure.Time(Frame), .5);
        report.Count("most cells at once, of which 15 fit", _most, 17);
        report.Note("cells ever made", _made);
    }

    static void Roll(LoopList list, int to, float speed, int frames)
    {
        list.ScrollTo(to, speed);
        for (var i = 0; i < frames; i++)
            Loop.Frame(.016f);
    }

    SceneObject Spawn(int index)
    {
        if (_pool.TryPop(out var old))
            return old;
        _made++;
        var row = new SceneObject("Row", ui: true);
        row.Add<Image>();
        Parts.Add<Image>(row.transform, new(-170, 0), new(32));
        Parts.Add<Text>(row.transform, new(20, 0), new(300, 30));
        for (var i = 0; i < 4; i++)
            Parts.Add<Image>(row.transform, new(60 + i * 34, 0), new(30));
        return row;
    }

    void Fill(SceneObject row, int index, bool refresh)
    {
        row.rect!.sizeDelta = new(400, 40 + index % 3 * 4);
        row.GetInChildren<Text>()!.text = _names[index];
    }

    void Despawn(Transform row, int index)
    {
        row.sceneObject.SetActive(false);
        _pool.Push(row.sceneObject);
    }
}
