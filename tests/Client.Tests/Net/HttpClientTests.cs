/*
 * Sends requests through the static HttpClient, with EngineHttpClient and SimpleHttpClient in
 * turn, to a listener that echoes them. The path or query chooses how the server behaves: silence,
 * a redirect, a charset or the echo. An asynchronous result is completed by
 * ThreadPoolHelper.Process, so Finish calls that until the answer is there. The chosen client is
 * shared state, which is why a test calls Initilize before its requests.
 */
using System.Diagnostics;
using System.Net;
using Vela.Client.Core.Net;
using Vela.Client.Core.Thread;
using Vela.Engine.Tests;

namespace Vela.Client.Tests;

/// <summary>Requests to a small server of this test, which answers with what it was asked.</summary>
public class HttpClientTests
{
    const int Patience = 60_000; // milliseconds: a busy machine takes its time

    HttpListener _server = null!;
    string _address = "";

    [OneTimeSetUp]
    public void Listen()
    {
        _server = LocalWeb.Listen();
        _address = _server.Prefixes.Single();
        // Runs beside the tests without being awaited, until Stop closes the listener.
        _ = Answer();
    }

    [OneTimeTearDown]
    public void Stop() => _server.Close();

    async Task Answer()
    {
        while (true)
        {
            // Stands outside the try, so closing the listener ends the loop, while a client that
            // hangs up merely ends its own request.
            var context = await _server.GetContextAsync();
            try
            {
                await Answer(context);
            }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException or IOException)
            {
                // The client has given up; the next one gets its answer.
            }
        }
    }

    static async Task Answer(HttpListenerContext context)
    {
        var request = context.Request;
        // The response is never closed, so the client waits until its own time is up.
        if (request.Url!.AbsolutePath == "/silence")
            return;
        if (request.Url.AbsolutePath == "/elsewhere") // this server by another name
        {
            context.Response.KeepAlive = false;
            context.Response.StatusCode = 307;
            context.Response.RedirectLocation = $"http://localhost:{request.Url.Port}/";
            context.Response.Close();
            return;
        }
        if (request.QueryString["letters"] is { } letters)
        {
            context.Response.KeepAlive = false;
            context.Response.ContentType = "text/plain; charset=" + letters;
            // B5 C6 is the same character in GBK. Any other name gets UTF-8, so the unknown
            // charset in the tests shows what the client falls back to.
            context.Response.Close(letters == "gbk" ? [0xB5, 0xC6] : "灯"u8.ToArray(), willBlock: true);
            return;
        }
        using var body = new StreamReader(request.InputStream);
        // Method, Accept, type and body, parted by spaces. A GET without body has neither type nor
        // text, hence the two spaces at the end of the expected line.
        var text = $"{request.HttpMethod} {request.Headers["Accept"]} {request.ContentType} {await body.ReadToEndAsync()}";
        context.Response.KeepAlive = false;
        // 201 rather than 200 shows whether a client passes the server's number on: the simple one
        // does, the engine's reports 200.
        context.Response.StatusCode = request.Url.AbsolutePath == "/" ? 201 : 404;
        context.Response.Headers["Answer"] = "yes";
        context.Response.Close(System.Text.Encoding.UTF8.GetBytes(text), willBlock: true);
    }

    /// <summary>
    /// An entry without value is left out of the form. The others are escaped as UTF-8: Ä becomes
    /// %C3%84, a space becomes + and a plus sign %2B.
    /// </summary>
    static readonly Dictionary<string, string> Form = new() { ["name"] = "Änn", ["left out"] = null!, ["pw"] = "a&b=1 +" };
    const string FormText = "name=%C3%84nn&pw=a%26b%3D1+%2B";

    [TestCase("GET", "GET text/html  ")]
    [TestCase("POST", "POST text/html application/x-www-form-urlencoded;charset=utf-8 " + FormText)]
    public void RequestsCarryHeadersAndForm(string method, string seen)
    {
        HttpClient.Initilize(new EngineHttpClient());
        var result = Finish(HttpClient.RequestAsync(_address, Form, null, method, null, Patience, Patience));
        Assert.That((result.HttpRetCode, result.HttpContent, result.GetErrMsg()), Is.EqualTo((200, seen, "")));
        Assert.That(result.Headers["Answer"], Is.EqualTo("yes"));

        HttpClient.Initilize(new SimpleHttpClient());
        var simple = HttpClient.Request(_address, Form, method, new() { ["Accept"] = "text/html" }, Patience, Patience);
        Assert.That((simple.HttpRetCode, simple.HttpContent), Is.EqualTo((201, seen)));
    }

    [TestCase("gbk")]
    [TestCase("utf8")]
    [TestCase("of our own")]
    public void AnAnswerIsReadInTheLettersThatItNames(string letters)
    {
        HttpClient.Initilize(new EngineHttpClient());
        Assert.That(Finish(HttpClient.RequestAsync($"{_address}?letters={letters}", null, null, "GET", null, Patience, Patience)).HttpContent, Is.EqualTo("灯"));
    }

    /// <summary>
    /// The server would answer a PUT with 201, so the 400 comes from the client itself. The
    /// engine's client gives 417 for a missing page as well as for the redirect to another host,
    /// and the simple one gives 400 for every failure here.
    /// </summary>
    [TestCase("", "PUT", 400, 400)]
    [TestCase("none", "GET", 417, 400)]
    [TestCase("silence", "GET", 408, 400)]
    [TestCase("elsewhere", "POST", 417, 400)]
    public void FailuresHaveANumberAndAText(string path, string method, int code, int simpleCode)
    {
        // Silence is the one case that has to run out of time; the others get the long wait, so
        // that a slow machine doesn't turn them into time-outs.
        var wait = path == "silence" ? 100 : Patience;
        HttpClient.InitilizeWithHeader(new EngineHttpClient(), "application/json", "text/plain");
        var result = Finish(HttpClient.RequestAsync(_address + path, null, null, method, null, wait, wait));
        Assert.That((result.HttpRetCode, result.IsException()), Is.EqualTo((code, true)));
        Assert.That(result.GetErrMsg(), code == 408 ? Is.EqualTo("http request timeout") : Is.Not.Empty);

        HttpClient.Initilize(new SimpleHttpClient());
        var simple = HttpClient.Request(_address + path, null, method, null, wait, wait);
        Assert.That((simple.HttpRetCode, simple.IsException()), Is.EqualTo((simpleCode, true)));
    }

    [Test]
    public void TheAnswerArrivesOnTheMainThreadEvenWhenCanceled()
    {
        HttpClient.Initilize(new EngineHttpClient());
        var thread = 0;
        // The longest times that fit, which must not overflow when they are added to something.
        var result = HttpClient.RequestAsync(_address, null, _ => thread = Environment.CurrentManagedThreadId, "GET", null, int.MaxValue, int.MaxValue);
        result.Cancel();
        // Time enough for the canceled request to end on another thread; the result must still be
        // open after it.
        Thread.Sleep(100);
        Assert.That(result.IsCompleted(), Is.False, "only when the main thread asks");
        Finish(result);
        // Cancelling doesn't swallow the callback: it still runs, on the thread that called
        // Process.
        Assert.That((thread, result.IsCanceled()), Is.EqualTo((Environment.CurrentManagedThreadId, true)));
    }

    static HttpAsyncResult Finish(HttpAsyncResult result)
    {
        for (var watch = Stopwatch.StartNew(); !result.IsCompleted(); Thread.Sleep(1))
        {
            // Twice the longest wait of a request, so that the request's own time-out is seen
            // before this one.
            Assert.That(watch.ElapsedMilliseconds, Is.LessThan(2 * Patience), "it never came");
            ThreadPoolHelper.GetInstance().Process();
        }
        return result;
    }
}
