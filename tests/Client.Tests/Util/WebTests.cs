/*
 * Sends requests to a LocalWeb server that each test starts for itself. WebStreamLoader answers
 * through callbacks, so the first test runs frames until the expected number of answers is there.
 * WebClientTimeoutable blocks its caller, and the second test lets the server answer in pieces
 * with pauses to see which pauses it bears.
 */
using System.Text;
using Vela.Engine.Tests;

namespace Vela.Client.Tests.Util;

public class WebTests
{
    [Test]
    public void EachRequestIsAnsweredOnce()
    {
        using var web = new LocalWeb((request, body, response) =>
        {
            // The 404 carries a body as well, so an empty answer to it shows that the loader drops
            // what comes with an error.
            response.StatusCode = request.Url!.AbsolutePath == "/missing" ? 404 : 200;
            response.OutputStream.Write([.. body, .. "a\r\nb"u8]);
        });
        using var log = new LogLines();
        var loader = new SceneObject("GameLoader").Add<WebStreamLoader>();
        var answers = new List<string>();
        void Text(string name, string content, WebLoadStatus status) => answers.Add($"{name} {status} {content}");

        loader.ReadStreamStr(web.Address, (content, status) => Text("get", content, status));
        loader.ReadStreamStr(web.Address, "你"u8.ToArray(), (content, status) => Text("post", content, status));
        loader.ReadStreamStr(web.Address + "missing", (content, status) => Text("missing", content, status));
        loader.ReadStreamByte(web.Address, (content, status) => Text("bytes", Encoding.UTF8.GetString(content!), status));
        loader.ReadStreamByte(web.Address + "missing", [], (content, status) => Text("nothing", $"{content == null}", status));
        // Nobody listens to this one, which must do no harm; hence five answers to six requests.
        loader.ReadStreamByte(web.Address, oncallback: null);
        Frames.Until(() => answers.Count == 5);

        // Answers may come in any order. The text that was posted for loses its line break, the
        // one that was simply read keeps it. After an error a text is empty, but bytes are null.
        Assert.That(answers, Is.EquivalentTo(new[]
        {
            "get WLS_SUCCESS a\r\nb", "post WLS_SUCCESS 你ab", "missing WLS_ERROR ", "bytes WLS_SUCCESS a\r\nb", "nothing WLS_ERROR True",
        }));
        Assert.That(log.Take(), Does.Contain($"url: {web.Address}missing, error: 404 Not Found"));
        Assert.That(Instance.Get<WebStreamLoader>(), Is.SameAs(loader));
        SceneObject.DestroyScene();
    }

    [Test]
    public void ADownloadMayTakeLongButNotBeSilent()
    {
        using var over = new ManualResetEventSlim();
        using var web = new LocalWeb((request, _, response) =>
        {
            response.SendChunked = true;
            // Eight pieces with 1.5 seconds after each take about 12 seconds, more than the 10
            // that the first client allows. It succeeds because its limit applies to each silence
            // and not to the whole. After /silent has sent its first piece, a limit of one second
            // runs out.
            for (var i = 0; i < 8; i++)
            {
                response.OutputStream.Write([1, 2]);
                response.OutputStream.Flush();
                over.Wait(request.Url!.AbsolutePath == "/silent" ? 60_000 : 1500);
            }
        });
        var file = Path.GetTempFileName();

        new WebClientTimeoutable(10_000).DownloadFile(web.Address, file);
        Assert.That(new FileInfo(file).Length, Is.EqualTo(16));
        Assert.That(() => new WebClientTimeoutable(1000).DownloadFile(web.Address + "silent", file), Throws.InstanceOf<OperationCanceledException>());
        // Wakes the handler that still waits for /silent; it would otherwise sleep up to a minute
        // after each piece.
        over.Set();
        File.Delete(file);
    }
}
