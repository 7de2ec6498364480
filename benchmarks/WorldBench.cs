using Vela.Drive;

namespace Vela.Bench;

[Bench("world", "from the login into the village, live but without drawing")]
sealed class WorldBench : IBench
{
    public void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("vela-bench-").FullName;
        using (var game = new GameHost(new() { Live = true, Folder = folder }))
        {
            void Play(string what, double target, params string[] steps)
            {
                (game.MostWork, game.LongestFrame) = (0, 0);
                var told = new StringWriter();
                if (!new Scenario(game, told, shots: null).Play(steps))
                    throw new InvalidOperationException(told.ToString());
                report.Time($"the most work in a frame {what}", game.MostWork, target);
                report.Note("the longest of these frames", game.LongestFrame, " ms");
            }

            Play("until a player can log in", 250, "wait idle 5");
            Play("into the world", 50, "login Ann pw");
            Play("until all is there", 50, "wait panel PlayerMainPanel", "wait idle 2");
            Play("when a film begins", 50, "server film 100103", "wait panel CGPanel", "wait idle 6", "tap CGPanel/Skip", "wait gone CGPanel");
            Play("on the way out of the village", 16, "stick 120 5");
        }
        Directory.Delete(folder, recursive: true);
    }
}
