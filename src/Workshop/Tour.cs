using System.Numerics;
using Vela.Client;
using Vela.Engine;

namespace Vela.Workshop;

/// <summary>Shapes a little by itself and takes pictures, to see that all tools work.</summary>
static class Tour
{
    const float FrameLength = 1 / 30f;

    public static void Take(Workbench bench, string folder)
    {
        Directory.CreateDirectory(folder);
        Run(() => bench.Work is not null, 40);
        Run(4);
        Shoot("before");
        var (tools, eye) = (bench.Tools!, Camera.Main!.transform);
        var middle = GroundRay.Meet(bench.Scene!, new(eye.position, eye.forward), 400)!.Value;
        tools.TakeRoundBrush(24);
        tools.brush.tool = LODTerrainTool.PaintHeight;
        for (var i = 0; i < 12; i++)
            tools.Paint(middle, .5f);
        tools.EndStroke();
        (tools.brush.tool, tools.layer) = (LODTerrainTool.PaintTexture, GroundTools.Layer.Sand);
        tools.TakeRoundBrush(14);
        for (var i = 0; i < 4; i++)
            tools.Paint(middle, .5f);
        tools.EndStroke();
        Run(1);
        Shoot("hill");
        tools.recorder.Undo();
        tools.recorder.Undo();
        Run(1);
        Shoot("undone");
        tools.recorder.Redo();
        tools.recorder.Redo();
        Run(1);
        Shoot("redone");
        var (place, turn) = (eye.position, eye.localEulerAngles);
        (eye.position, eye.localEulerAngles) = (new(34, 60, 90), new(50, 0, 0));
        Run(5);
        Shoot("above");
        (eye.position, eye.localEulerAngles) = (place, turn);
        Run(2);
        bench.ShowMarks();
        bench.ShowGrid(bench.Scene!);
        bench.Walk();
        Run(2);
        Shoot("walking");

        void Shoot(string name) => File.WriteAllBytes(Path.Combine(folder, name + ".png"), Screen.Capture().ToPng());
    }

    static void Run(float seconds) => Run(static () => false, seconds);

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
