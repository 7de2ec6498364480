/*
 * Drives the workbench through made-up mouse and key events and writes a picture after each group
 * of steps. `Take` is the script; `Hold` and `Press` queue events and let frames pass through
 * `Run`, so that the workbench sees each change before the next one. The steps build on each
 * other, since many buttons are switches or appear only in a certain state.
 */
using Vela.Engine;

namespace Vela.Workshop;

/// <summary>Uses the tools as a hand does, out of sight, and takes pictures: to see that they all work. Nothing is saved.</summary>
static class Tour
{
    const float FrameLength = 1 / 30f;

    static readonly Vector2 Middle = new(700, 330);

    public static void Take(Workbench bench, string folder)
    {
        Directory.CreateDirectory(folder);
        // Waits until `Workbench.Frame` has found the recipe, for at most 40 seconds counted in
        // frames: 40 times 30 is about 1200 frames.
        Run(() => bench.Work is not null, 40);
        Run(3);
        Shoot("1-before");
        bench.Tools!.TakeRoundBrush(24);
        Click("Raise");
        Hold(Middle, 1.5f);
        Click("Sand");
        Hold(Middle, .5f);
        Shoot("2-hill");
        Press(Key.Z);
        Press(Key.Z);
        Run(.5f);
        Shoot("3-undone");
        // The button is called "Redo" only while something can be redone, so this has to follow
        // the undoing.
        Click("Redo");
        Click("Redo");
        Click("Flowers");
        Hold(new(820, 420), 1);
        Click("Mow");
        Hold(new(560, 470), 1);
        Shoot("3b-grown");
        Click("Mow"); // puts it away
        Click("起始点:");
        Hold(new(400, 250), 0);
        Click("终点:");
        Hold(new(1000, 330), 0);
        Click("寻路");
        Click("Add point");
        Camera.Main!.transform.position += new Vector3(9, 0, 9);
        Click("Add point");
        Click("Set");
        Run(1);
        Shoot("4-ways");
        // "Keep out" is drawn only while the grid is shown, so this click must come first. The
        // same click hides the grid later on.
        Click("Show where one can stand");
        Click("Keep out");
        Hold(new(760, 420), .2f);
        Hold(new(800, 420), .2f);
        Click("Keep out"); // puts it away
        Shoot("4b-barred");
        Click("Show where one can stand");
        Click("Show what things are");
        Run(1);
        Shoot("4c-marks");
        Click("Show where one can stand");
        Click("Walk");
        Run(1);
        Hold(new(500, 200), 0);
        Run(2);
        Shoot("5-walking");

        void Shoot(string name) => File.WriteAllBytes(Path.Combine(folder, name + ".png"), Screen.Capture().ToPng());

        // Finds the button by its text in the overlay and clicks its place. A text that isn't
        // there ends the tour with an exception.
        void Click(string text) => Hold(bench.Overlay.PlaceOf(text) ?? throw new InvalidOperationException($"there is no \"{text}\""), 0);
    }

    /// <summary>
    /// The pointer moves two frames before the press, so that whatever depends on its place is up
    /// to date. With 0 seconds the button is still down for two frames, which makes a click.
    /// </summary>
    static void Hold(Vector2 place, float seconds)
    {
        InputEvents.Add(new(InputKind.MouseMove, place));
        Run(FrameLength * 2);
        InputEvents.Add(new(InputKind.MouseDown, place, Code: 1));
        Run(FrameLength * 2 + seconds);
        InputEvents.Add(new(InputKind.MouseUp, place, Code: 1));
        Run(FrameLength * 3);
    }

    static void Press(Key key)
    {
        InputEvents.Add(new(InputKind.KeyDown, Code: (long)Key.Control));
        InputEvents.Add(new(InputKind.KeyDown, Code: (long)key));
        Run(FrameLength * 2);
        InputEvents.Add(new(InputKind.KeyUp, Code: (long)key));
        InputEvents.Add(new(InputKind.KeyUp, Code: (long)Key.Control));
        Run(FrameLength);
    }

    static void Run(float seconds) => Run(static () => false, seconds);

    /// <summary>
    /// Each frame is told the same length, however long it really took. `until` is asked before
    /// each frame, and running out of time isn't reported.
    /// </summary>
    static void Run(Func<bool> until, float seconds)
    {
        for (; seconds > 0 && !until(); seconds -= FrameLength)
        {
            GameWindow.TakeEvents();
            Loop.Frame(FrameLength);
            Thread.Sleep(2); // workers load
        }
    }
}
