/*
 * Notes draw calls, triangles and processor time per frame at several places of the game, at each
 * quality. Run plays the steps that lead to a place in one game that goes on from place to place,
 * and Look then sets the quality, lets it settle and measures. It only makes notes and sets no
 * limits.
 */
using System.Diagnostics;
using Vela.Client;
using Vela.Drive;
using Vela.Engine;

namespace Vela.Bench;

[Bench("places", "what a frame draws in the village, by its pond and at the tarn, at each quality")]
sealed class PlacesBench : IBench
{
    const int Frames = 24, FramesToSettle = 8; // the first ones make shaders and bring pictures to the card

    /// <summary>
    /// The order matters: only the first entry logs in, and each later one starts from where the
    /// one before left the player. The shore is reached from the tarn's scene.
    /// </summary>
    static readonly (string Name, string[] Steps)[] Places =
    [
        ("village", ["login Ann pw", "wait panel PlayerMainPanel", "wait idle 3"]),
        ("pond", ["server goto -17 9", "wait idle 3"]),
        ("tarn", ["server scene 12", "scene 12 30", "wait idle 3"]),
        ("shore", ["server goto -18 2", "wait idle 3"]),
    ];

    public void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("vela-bench-").FullName;
        using (var game = new GameHost(new() { Drawn = true, Folder = folder }))
            foreach (var (place, steps) in Places)
            {
                var told = new StringWriter();
                if (!new Scenario(game, told, shots: null).Play(steps))
                    throw new InvalidOperationException(told.ToString());
                // Counting up works only while the qualities have consecutive values from
                // SUPER_LOW to HIGH.
                for (var quality = GameQuality.SUPER_LOW; quality <= GameQuality.HIGH; quality++)
                    Look(game, report, place, quality);
            }
        Directory.Delete(folder, recursive: true);
    }

    static void Look(GameHost game, Report report, string place, GameQuality quality)
    {
        SystemSetting.ImageQuality = quality;
        game.Run(2); // what it changes comes in over some frames
        game.Draw(() =>
        {
            for (var i = 0; i < FramesToSettle; i++)
                Loop.Frame(GameHost.FrameLength);
            var (device, process) = (GraphicsDevice.Current!, Process.GetCurrentProcess());
            var before = process.TotalProcessorTime;
            for (var i = 0; i < Frames; i++)
                Loop.Frame(GameHost.FrameLength);
            // A Process keeps what it has read; without this the second reading could repeat the
            // first.
            process.Refresh();
            var work = (process.TotalProcessorTime - before).TotalMilliseconds / Frames;
            report.Note($"{place}, {quality}: draw calls", device.DrawCalls);
            report.Note($"{place}, {quality}: triangles", device.Triangles);
            report.Note($"{place}, {quality}: work of all processors", work, " ms"); // drawing in software: of little worth but for comparing
        });
    }
}
