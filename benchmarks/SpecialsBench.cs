/*
 * Starts a game in a temporary folder, raises the player, starts twenty activities on the server
 * and measures one badge and the frames around their page. Play runs scenario steps and throws
 * with their transcript if one fails. BytesOfClient gives the client's share of a frame, before
 * the page opens and after.
 */
using Vela.Client;
using Vela.Drive;
using Vela.RedPoint;

namespace Vela.Bench;

[Bench("specials", "the badges of twenty special activities, and a page that stays open")]
sealed class SpecialsBench : IBench
{
    const int Activities = 20, Frames = 300;

    public void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("vela-bench-").FullName;
        using (var game = new GameHost(new() { Folder = folder }))
        {
            void Play(params string[] steps)
            {
                var told = new StringWriter();
                if (!new Scenario(game, told, shots: null).Play(steps))
                    throw new InvalidOperationException(told.ToString());
            }

            double BytesOfClient()
            {
                // The server allocates in the same process, so its growth is spread over the
                // frames and taken off: 60,000 bytes over 300 frames lower the result by 200.
                var server = game.BytesOfServer;
                return Measure.Bytes(game.Frame, Frames) - (game.BytesOfServer - server) / (double)Frames;
            }

            Play("login Ann pw", "wait panel PlayerMainPanel", "server level 14", "server give 200011 9");
            // The list holds exactly twenty ids, so a higher value of Activities would start no
            // more.
            Play([.. new[] { 20504, 20502, 20505, 20522, 20513, 20520, 20503, 20515, 20516, 20521, 20501, 20514, 20523, 20532, 20518, 20507, 20519, 20517, 20530, 20509 }.Take(Activities).Select(static id => $"server special start {id}")]);
            Play("wait idle 60"); // by then most of the village has been seen: before, that was all there was to measure

            var badge = Instance.Get<RedPointControl>()!.GetRPNode("PlayerMainPanel_240_RedPoint")!;
            report.Count("bytes when copper changes", Measure.Bytes(badge.Evaluate), 0);
            report.Count("bytes when its badge looks at them anew", Measure.Bytes(badge.OnEvaluate), 0);
            report.Time("time of that", Measure.Time(badge.OnEvaluate), .02);

            // Taken while the page is still closed, to compare with the last figure.
            var before = BytesOfClient();
            Play("open SplendidActivityPanel", "wait panel SplendidActivityPanel", "wait idle 3");
            report.Note("bytes of a frame before", before);
            report.Note("bytes of a frame with the page, whose time counts down", BytesOfClient());
        }
        Directory.Delete(folder, recursive: true);
    }
}
