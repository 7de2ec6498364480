/*
 * Plays a drawn game in a temporary folder and measures what the client allocates per frame while
 * the player stands, walks, fights and hunts. Look repeats an action until things settle, then
 * lets SecondCounter record it and reports the usual figure and the steps that allocate most.
 * SecondCounter is a script in the scene: between Begin and End its LateFrame closes a record
 * after a fixed number of frames. The beasts' health decides whether they outlast a measurement.
 */
using Vela.Client;
using Vela.Drive;
using Vela.Engine;
using Vela.Server;

namespace Vela.Bench;

[Bench("steady", "what the client allocates in a frame of the village while its player stands, walks and fights, and who does it")]
sealed class SteadyBench : IBench // a steady frame is one of nine seconds in ten: in the others something is seen for the first time, or loaded again
{
    const int Most = 200, Rounds = 5, RoundsToSettle = 3, Told = 3;
    const long Tough = 1_000_000_000, Weak = 400;
    const float Seconds = 20;

    public void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("vela-bench-").FullName;
        using (var game = new GameHost(new() { Drawn = true, Folder = folder }))
        {
            SecondCounter counter = null!;

            void Play(params string[] steps)
            {
                var told = new StringWriter();
                if (!new Scenario(game, told, shots: null).Play(steps))
                    throw new InvalidOperationException(told.ToString());
            }

            void Look(string what, Action act, bool isSteady = true)
            {
                for (var i = 0; i < RoundsToSettle; i++) // things are seen for the first time, and pools fill
                {
                    act();
                    Thread.Sleep(300); // the compiler makes its best code meanwhile: the first one puts numbers into objects to sort them
                }
                // Recording begins only now, so the settling rounds are in no figure.
                counter.Begin(game);
                for (var i = 0; i < Rounds; i++)
                    act();
                var seconds = counter.End();
                // End sorts by bytes, so this drops the costliest tenth: of 47 records 43 stay and
                // 4 are noted apart below. At least ten records are needed, or that last average
                // has nothing to work on and throws.
                var usual = seconds[..^(seconds.Length / 10)];
                if (isSteady)
                    report.Count($"bytes of a frame while the player {what}", usual.Average(static second => second.Bytes), Most);
                else
                    report.Note($"bytes of a frame while the player {what}", usual.Average(static second => second.Bytes));
                // Bytes are summed by step over the usual records and divided by their number, so
                // a step missing from a record counts as 0 there and the result compares with the
                // figure above.
                foreach (var step in usual.SelectMany(static second => second.Steps).GroupBy(static step => step.Name, static step => step.Bytes).OrderByDescending(Enumerable.Sum).Take(Told))
                    report.Note($"  of these by {step.Key}", step.Sum() / usual.Length);
                report.Note("  in the tenth of all seconds with the most", seconds[usual.Length..].Average(static second => second.Bytes));
            }

            void Have(long health)
            {
                // Reaches only those now in the room, so it has to be called again after a spawn.
                // Single throws unless exactly one player has a client.
                foreach (var actor in game.Server.World.Players.Single(static player => player.HasClient).Room!.Actors)
                    if (actor is Npc { CanFight: true })
                    {
                        actor.Object.Set("MaxHP", health);
                        actor.Object.Set("HP", health);
                    }
            }

            Play("login Ann pw", "wait panel PlayerMainPanel", "wait idle 3");
            counter = new SceneObject("Counter").Add<SecondCounter>();
            GraphicsDevice.Current!.Gl = Measure.DriverWithoutPixels;
            game.Draw(() =>
            {
                Have(Tough); // whoever falls leaves things behind, and another one comes: that is no steady frame
                Look("stands", () => game.Run(Seconds));
                Look("walks", () => Play("server goto 0 -14", "stick 120 5", "stick 300 5", "stick 30 5", "stick 210 5"));
                Play("server level 12", "wait panel GetTitlePanel 30", "wait gone GetTitlePanel 60"); // or it comes in a pause of the fight, once for good
                Play("server spawn 600002 3");
                Have(Tough);
                CRoleObject.ForceHangUp();
                Look("fights", () => game.Run(Seconds));
                Play("server spawn 600002 20");
                // This also weakens the beasts made tough before, so that they fall during the
                // hunt.
                Have(Weak);
                Look("hunts, with beasts that fall, loot and new ones", () => game.Run(Seconds), isSteady: false);
            });
        }
        Directory.Delete(folder, recursive: true);
    }
}

/// <summary>What frames allocate, second by second, and who does it.</summary>
sealed class SecondCounter : Script
{
    /// <summary>
    /// A "second" is counted in frames, not by the clock.
    /// </summary>
    const int Frames = 30;

    /// <summary>
    /// Steps are measured by the thread's plain count, from which the server's bytes are not taken
    /// off as they are in Bytes, so their sum need not match the total.
    /// </summary>
    readonly FrameSteps _steps = new(GC.GetAllocatedBytesForCurrentThread);
    readonly List<(double Bytes, (string Name, double Bytes)[] Steps)> _seconds = [];
    GameHost? _game;
    long _start;
    int _frames;

    /// <summary>
    /// The count belongs to the calling thread, so Begin has to run on the thread that runs the
    /// frames. Needs _game, and is read only between Begin and End.
    /// </summary>
    long Bytes => GC.GetAllocatedBytesForCurrentThread() - _game!.BytesOfServer;

    public void Begin(GameHost game)
    {
        (_game, ProfilerSampler.Listener) = (game, _steps);
        _seconds.Clear();
        BeginSecond();
    }

    void BeginSecond()
    {
        // Cleared before the new start is read, so that clearing is not counted.
        _steps.Clear();
        (_frames, _start) = (0, Bytes);
    }

    protected internal override void LateFrame()
    {
        // Idle before Begin and after End; otherwise the 30th frame closes the record.
        if (_game is null || ++_frames < Frames)
            return;
        // Read before the lines below allocate the record, and BeginSecond reads the count anew
        // after them, so the counter's own garbage stays out of the totals.
        var bytes = Bytes - _start;
        _seconds.Add((bytes / (double)Frames, Array.ConvertAll(_steps.Largest(int.MaxValue), static step => (step.Name, step.Sum / (double)Frames))));
        BeginSecond();
    }

    /// <summary>All seconds, the one with the most bytes last.</summary>
    public (double Bytes, (string Name, double Bytes)[] Steps)[] End()
    {
        (_game, ProfilerSampler.Listener) = (null, null);
        // A record not yet full is left out: 100 frames give 3, and the last 10 frames are
        // dropped.
        return [.. _seconds.OrderBy(static second => second.Bytes)];
    }
}
