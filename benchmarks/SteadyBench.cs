using Vela.Client;
using Vela.Drive;
using Vela.Engine;
using Vela.Server;

namespace Vela.Bench;

[Bench("steady", "what the client allocates in a frame of the village while its player stands, walks and fights, and who does it")]
sealed class SteadyBench : IBench
{
    const int Most = 100, Rounds = 3, RoundsToSettle = 5, Told = 3;
    const long Tough = 1_000_000_000, Weak = 400;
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

            void Look(string what, Action act, bool isSteady = true)
            {
                var steps = new FrameSteps(GC.GetAllocatedBytesForCurrentThread);
                ProfilerSampler.Listener = steps;
                for (var i = 0; i < RoundsToSettle; i++) // things are seen for the first time, and pools fill
                    act();
                // The middle one of some rounds: in another one something may still be new.
                var (bytes, who) = Enumerable.Range(0, Rounds).Select(_ => Measure(act, steps)).OrderBy(static round => round.Bytes).ElementAt(Rounds / 2);
                ProfilerSampler.Listener = null;
                if (isSteady)
                    report.Count($"bytes of a frame while the player {what}", bytes, Most);
                else
                    report.Note($"bytes of a frame while the player {what}", bytes);
                foreach (var (name, sum) in who)
                    report.Note($"  of these by {name}", sum);
            }

            (double Bytes, (string Name, double Bytes)[] Who) Measure(Action act, FrameSteps steps)
            {
                steps.Clear();
                var (first, before) = (Clock.FrameCount, GC.GetAllocatedBytesForCurrentThread() - game.BytesOfServer);
                act();
                var frames = (double)(Clock.FrameCount - first);
                return ((GC.GetAllocatedBytesForCurrentThread() - game.BytesOfServer - before) / frames, Array.ConvertAll(steps.Largest(Told), step => (step.Name, step.Sum / frames)));
            }

            void Have(long health)
            {
                foreach (var actor in game.Server.World.Players.Single(static player => player.HasClient).Room!.Actors)
                    if (actor is Npc { CanFight: true })
                    {
                        actor.Object.Set("MaxHP", health);
                        actor.Object.Set("HP", health);
                    }
            }

            Play("login Ann pw", "wait panel PlayerMainPanel", "wait idle 3");
            GraphicsDevice.Current!.Gl = Bench.Measure.DriverWithoutPixels;
            game.Draw(() =>
            {
                Have(Tough); // whoever falls leaves things behind, and another one comes: that is no steady frame
                Look("stands", () => game.Run(Seconds));
                Look("walks", () => Play("server goto 0 0", "stick 120 5", "stick 300 5", "stick 30 5", "stick 210 5"));
                Play("server level 12", "wait panel GetTitlePanel 30", "wait gone GetTitlePanel 60"); // or it comes in a pause of the fight, once for good
                Play("server spawn 600002 3");
                Have(Tough);
                CRoleObject.ForceHangUp();
                Look("fights", () => game.Run(Seconds));
                Play("server spawn 600002 20");
                Have(Weak);
                Look("hunts, with beasts that fall, loot and new ones", () => game.Run(Seconds), isSteady: false);
            });
        }
        Directory.Delete(folder, recursive: true);
    }
}
