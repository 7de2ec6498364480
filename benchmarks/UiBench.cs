/*
 * Builds a grid of 375 cells with four elements each in a hidden window, and measures draw calls,
 * frame times and allocated bytes. Fill puts the changing texts and icons into two lists, and
 * Frame alters some of them, chosen by the running number _frame, before it runs the engine's
 * loop. The order in Run matters: what needs the real driver is measured first, then an idle one
 * takes its place for the rest, and Reopen, which destroys the first grid, comes last.
 */
using Vela.Engine;

namespace Vela.Bench;

[Bench("ui", "a screen with 1,500 interface elements, 20 of them changing each frame")]
sealed class UiBench : IBench
{
    const int Cells = 375, Changing = 20;

    readonly List<Text> _counts = [];
    readonly List<Image> _icons = [];
    /// <summary>
    /// Made beforehand, so that Frame builds no strings of its own while allocated bytes are
    /// counted against a target of 0.
    /// </summary>
    readonly string[] _numbers = [.. Enumerable.Range(0, 200).Select(static i => $"{i}")];
    int _frame;

    public void Run(Report report)
    {
        if (!GameWindow.Open("Bench", 1280, 720, hidden: true, out var problem))
            throw new InvalidOperationException(problem);
        Screen.Resize(1280, 720);
        var eye = new SceneObject("Eye").Add<Camera>();
        eye.clear = CameraClear.Color;
        var canvas = new SceneObject("Canvas", ui: true).Add<Canvas>();
        canvas.worldCamera = eye;
        canvas.sceneObject.Add<CanvasRaycaster>();
        Fill(canvas);
        // Copied before any frame has run and kept inactive, so that Reopen has a grid to copy
        // after the first one is destroyed.
        var template = EngineObject.Copy(canvas.transform.GetChild(0).sceneObject);
        template.SetActive(false);
        for (var i = 0; i < 30; i++)
            Frame();
        var device = GraphicsDevice.Current!;
        report.Count("draw calls", device.DrawCalls, 40);
        report.Note("whole frame with the driver", Measure.Time(Frame), " ms");
        report.Count("bytes allocated per frame", Measure.Bytes(Frame), 0); // once the compiler has made its best code
        // From here on the times leave out the graphics driver's work.
        device.Gl = Measure.IdleDriver;
        report.Time("engine's own time per frame", Measure.Time(Frame), 1);
        ((UIRect)canvas.transform.GetChild(0)).anchoredPosition = new(1, 1);
        report.Note("the same when all elements move", Measure.Time(FrameWithScroll), " ms");

        report.Note("time with a moving mouse", Measure.Time(FrameWithMouse, 1000), " ms");
        report.Count("bytes allocated per frame with a moving mouse", Measure.Bytes(FrameWithMouse), 0);
        report.Note("a copy of the whole screen appears", Measure.Time(Reopen, 20), " ms");

        void FrameWithMouse()
        {
            // The pointer jumps by 37 and 11 pixels a frame and wraps at the window's size: frame
            // 40 gives x = 1480 % 1280 = 200 and y = 440.
            InputEvents.Add(new(InputKind.MouseMove, new(_frame * 37 % 1280, _frame * 11 % 720)));
            Frame();
        }

        // _counts and _icons still refer to the first grid, which the first call destroys. That is
        // why this runs Loop.Frame and not Frame, and why no measurement that uses Frame may
        // follow it.
        void Reopen()
        {
            EngineObject.DestroyNow(canvas.transform.GetChild(0).sceneObject);
            EngineObject.Copy(template, canvas.transform).SetActive(true);
            Loop.Frame(.016f);
        }

        // Moves the parent of all cells by a pixel each frame, as _frame grows by one in Frame,
        // and jumps back after 99.
        void FrameWithScroll()
        {
            ((UIRect)canvas.transform.GetChild(0)).anchoredPosition = new(_frame % 100, 0);
            Frame();
        }
    }

    /// <summary>Cells of a bag: frame, icon, name and count.</summary>
    void Fill(Canvas canvas)
    {
        var (frame, icon) = (Picture(32, new(.2f, .22f, .3f)), Picture(48, new(.8f, .6f, .3f)));
        frame.border = new(8);
        // 375 cells in 25 columns make 15 rows. They fill 25 × 48 + 24 × 2 = 1248 by 15 × 46 + 14
        // × 2 = 718 pixels, so the whole grid fits into 1280 × 720.
        var grid = Parts.Add<GridGroup>(canvas, default, new(1280, 720));
        (grid.cellSize, grid.spacing, grid.constraint, grid.constraintCount) = (new(48, 46), new(2), GridConstraint.Columns, 25);
        for (var i = 0; i < Cells; i++)
        {
            var cell = Parts.Add<Image>(grid, default, new(48, 46));
            (cell.sprite, cell.type) = (frame, ImageType.Sliced);
            _icons.Add(Parts.Add<Image>(cell, new(0, 4), new(32)));
            _icons[^1].sprite = icon;
            var name = Parts.Add<Text>(cell, new(0, 15), new(48, 14));
            (name.text, name.fontSize) = ("Sword 剑", 10);
            var count = Parts.Add<Text>(cell, new(10, -14), new(28, 16));
            (count.text, count.fontSize, count.alignment) = (_numbers[^1], 13, Alignment.LowerRight);
            (count.outlineColor, count.outlineWidth) = (Color.Black, 1);
            _counts.Add(count);
        }
    }

    /// <summary>
    /// One colour for the whole picture: its packed bytes are repeated once for each of the size ×
    /// size pixels.
    /// </summary>
    static Sprite Picture(int size, Color color) => Sprite.Whole(new(size, size, [.. Enumerable.Repeat(BitConverter.GetBytes(color.Packed), size * size).SelectMany(static b => b)]));

    /// <summary>Ten numbers change, five icons move and five fade.</summary>
    void Frame()
    {
        _frame++;
        for (var i = 0; i < Changing; i++)
        {
            // 31 and 375 share no factor, so the 20 cells of one frame differ. In frame 1 they
            // begin with 7, 38 and 69. Even i change a number, 1, 5, 9, 13 and 17 move an icon,
            // and 3, 7, 11, 15 and 19 fade one.
            var n = (_frame * 7 + i * 31) % Cells;
            if (i % 2 == 0)
                _counts[n].text = _numbers[(_frame + i) % 200];
            else if (i % 4 == 1)
                _icons[n].rect.anchoredPosition = new(_frame % 5, 4);
            else
                _icons[n].color = Color.White.WithAlpha(_frame % 10 / 10f);
        }
        Loop.Frame(.016f);
    }
}

static class Parts
{
    /// <summary>A new interface object with a part.</summary>
    public static T Add<T>(Component parent, Vector2 at, Vector2 size) where T : Component, new()
    {
        var o = new SceneObject(typeof(T).Name, ui: true);
        // The parent comes first, so that the position and size set next are meant relative to it.
        o.transform.SetParent(parent.transform, keepWorld: false);
        (o.rect!.anchoredPosition, o.rect.sizeDelta) = (at, size);
        return o.Add<T>();
    }
}
