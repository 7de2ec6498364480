using Vela.Client;
using Vela.Drive;
using Vela.Engine;

namespace Vela.Bench;

[Bench("steady", "what the client allocates in a frame of the village while its player stands, walks and fights, and who does it")]
sealed class SteadyBench : IBench
{
    const int Most = 100, RoundsToSettle = 3, FightsToSettle = 8, Told = 3;
    const float Seconds = 20;

    public void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("vela-bench-").FullName;
        using (var game = new GameHost(new() { Drawn = true, Folder = folder }))
        {
            void Play(params string[] steps)
            {
                var told = new StringWriter();
                if (!new Scenario(game, told, shots: null).Play(steps))
                    throw new InvalidOperationException(told.ToString());
            }

            void Look(string what, Action act, int settle = RoundsToSettle)
            {
                var steps = new FrameSteps(GC.GetAllocatedBytesForCurrentThread);
                ProfilerSampler.Listener = steps;
                for (var i = 0; i < settle; i++) // things are seen for the first time, and pools fill
                    act();
                steps.Clear();
                var (first, bytes) = (Clock.FrameCount, GC.GetAllocatedBytesForCurrentThread() - game.BytesOfServer);
                act();
                var frames = (double)(Clock.FrameCount - first);
                ProfilerSampler.Listener = null;
                report.Count($"bytes of a frame while the player {what}", (GC.GetAllocatedBytesForCurrentThread() - game.BytesOfServer - bytes) / frames, Most);
                foreach (var (name, sum) in steps.Largest(Told))
                    report.Note($"  of these by {name}", sum / frames);
            }

            Play("login Ann pw", "wait panel PlayerMainPanel", "wait idle 3");
            GraphicsDevice.Current!.Gl = Measure.DriverWithoutPixels;
            game.Draw(() =>
            {
                Look("stands", () => game.Run(Seconds));
                Look("walks", () => Play("server goto 0 0", "stick 120 5", "stick 300 5", "stick 30 5", "stick 210 5"));
                Play("server level 12", "wait panel GetTitlePanel 30", "wait gone GetTitlePanel 60"); // or it comes in a pause of the fight, once for good
                Play("server spawn 600002 20");
                CRoleObject.ForceHangUp();
                Look("fights", () => game.Run(Seconds), FightsToSettle);
            });
        }
        Directory.Delete(folder, recursive: true);
    }
}
