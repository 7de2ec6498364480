/*
 * Runs WebRequest against a LocalWeb whose handler each test writes as a lambda, so that a test
 * states both sides of the exchange. Answered sends a request and lets frames pass until it is
 * done; then the test reads text, status, headers and error from the request itself. Most handlers
 * echo what has reached them, so the text of the answer shows what was sent. Failures are read
 * from properties too: no test expects an exception.
 */
using System.Text;

namespace Vela.Engine.Tests;

public class WebRequestTests
{
    /// <summary>
    /// The result of the wait is asserted, so a request that doesn't finish fails here and not in
    /// some later comparison.
    /// </summary>
    static WebRequest Answered(WebRequest request)
    {
        request.Send();
        Assert.That(Frames.Until(() => request.Done));
        return request;
    }

    [Test]
    public void TheServerGetsMethodHeadersAndBody()
    {
        using var web = new LocalWeb((request, body, response) =>
        {
            response.AddHeader("X-Kind", request.ContentType ?? "none");
            // Method, key and body are joined by single spaces, and a missing header leaves
            // nothing between them: hence "GET a " ends with a space and "PUT  你好" has two.
            response.OutputStream.Write(Encoding.UTF8.GetBytes($"{request.HttpMethod} {request.Headers["X-Key"]} {Encoding.UTF8.GetString(body)}"));
        });
        var get = Answered(WebRequest.Get(web.Address).Header("X-Key", "a"));
        var put = Answered(WebRequest.Put(web.Address, "你好"u8.ToArray()).Header("Content-Type", "text/plain"));
        var form = Answered(WebRequest.Post(web.Address, new Dictionary<string, string> { ["name"] = "x y&z" }));
        var parts = Answered(WebRequest.Post(web.Address, [new WebPart("photo", [65, 66], "a.png", "image/png")]));

        Assert.Multiple(() =>
        {
            // The header is set as X-Kind and read as x-kind, so the lookup has to ignore case.
            Assert.That((get.Text, get.Status, get.IsError, get.ResponseHeaders["x-kind"]), Is.EqualTo(("GET a ", 200, false, "none")));
            Assert.That((put.Text, put.ResponseHeaders["X-Kind"]), Is.EqualTo(("PUT  你好", "text/plain")));
            // In a form a space becomes + and & becomes %26; a bare & would begin another field.
            Assert.That(form.Text, Is.EqualTo("POST  name=x+y%26z"));
            Assert.That(parts.Text, Does.Contain("filename=a.png").And.Contain("image/png").And.Contain("AB"));
        });
    }

    [Test]
    public void ALargeAnswerComesInPiecesButAnErrorPageDoesNot()
    {
        var data = new byte[300_000];
        new Random(1).NextBytes(data);
        using var web = new LocalWeb((request, _, response) =>
        {
            // Both paths give the same 300,000 bytes, so only the status can decide whether Chunk
            // gets them.
            response.StatusCode = request.Url!.AbsolutePath == "/file" ? 200 : 404;
            response.OutputStream.Write(data);
        });
        // Both requests write here. The second comparison holds only if the first request has left
        // it empty.
        var got = new MemoryStream();
        void Take(byte[] buffer, int count) => got.Write(buffer, 0, count);

        var missing = WebRequest.Get(web.Address + "other");
        missing.Chunk = Take;
        // The tuple is evaluated from left to right: Answered has finished the request before
        // Error and the length are read.
        Assert.That((Answered(missing).IsHttpError, missing.Error, got.Length), Is.EqualTo((true, "404 Not Found", 0)));

        var file = WebRequest.Get(web.Address + "file");
        file.Chunk = Take;
        // Far smaller than the answer, so the buffer is filled again and again, and Take may write
        // no more than count bytes of it.
        file.ChunkBuffer = new byte[1000];
        Assert.That(Answered(file).IsError, Is.False);
        Assert.That(got.ToArray(), Is.EqualTo(data));
        // What goes to Chunk is counted but not kept as well, so Bytes stays empty.
        Assert.That((file.BytesReceived, file.Bytes.Length), Is.EqualTo((data.Length, 0)));
    }

    [TestCase(302, "there", ExpectedResult = "GET  of 127.0.0.1")]
    [TestCase(307, "there", ExpectedResult = "POST secret of 127.0.0.1")]
    [TestCase(302, "http://localhost", ExpectedResult = "")]
    [TestCase(307, "http://localhost", ExpectedResult = "")]
    public string WhatIsSentStaysWithItsHost(int status, string place)
    {
        // Known only once the server runs. The handler reads the variable when a request comes, so
        // it must be set before anything is sent.
        var port = 0;
        using var web = new LocalWeb((request, body, response) =>
        {
            if (request.Url!.AbsolutePath == "/")
                (response.StatusCode, response.RedirectLocation) = (status, place == "there" ? "/there" : $"{place}:{port}/there");
            else
                response.OutputStream.Write(Encoding.UTF8.GetBytes($"{request.HttpMethod} {Encoding.UTF8.GetString(body)} of {request.Url.Host}"));
        });
        port = new Uri(web.Address).Port;
        var sent = Answered(WebRequest.Post(web.Address, "secret"u8.ToArray()));
        Assert.That(sent.IsNetworkError, Is.EqualTo(place != "there"));
        return sent.Text;
    }

    [Test]
    public void AnAnswerWithoutEndIsGivenUp()
    {
        using var web = new LocalWeb((_, _, response) =>
        {
            // The loop has no end of its own; only a failing write stops it.
            while (true)
                response.OutputStream.Write(new byte[1 << 20]);
        });
        var endless = Answered(WebRequest.Get(web.Address));
        Assert.That(endless.IsNetworkError);
        Assert.That(endless.BytesReceived, Is.LessThan(10 << 20));
    }

    [Test]
    public void SilenceAnAbortAndNoServerAreNetworkErrors()
    {
        // Keeps the handler silent until Set. It is declared before the server and therefore
        // disposed after it.
        using var over = new ManualResetEventSlim();
        using var web = new LocalWeb((_, _, _) => over.Wait());
        var slow = WebRequest.Get(web.Address);
        slow.TimeOut = .1f;
        Assert.That((Answered(slow).IsNetworkError, slow.Error), Is.EqualTo((true, "no answer within 0.1 s")));

        var aborted = WebRequest.Get(web.Address);
        // Aborted before it is sent: Answered still calls Send, and the request must end as
        // aborted all the same.
        aborted.Abort();
        Assert.That((Answered(aborted).IsNetworkError, aborted.Error), Is.EqualTo((true, "aborted")));
        // Only now may the waiting handlers go on; earlier, the requests above could have got an
        // answer.
        over.Set();

        Assert.That(Answered(WebRequest.Get("http://127.0.0.1:1/")).IsNetworkError, Is.True);
        // Text that is no address at all must also end as a network error, not as an exception out
        // of Send.
        Assert.That(Answered(WebRequest.Get("no address")).IsNetworkError, Is.True);
    }

    [Test]
    public void ALocalFileIsReadLikeAnAnswer()
    {
        var file = Path.GetTempFileName();
        File.WriteAllText(file, "text");
        Assert.That(Answered(WebRequest.Get("file://" + file)).Text, Is.EqualTo("text"));
        File.Delete(file);
        Assert.That(Answered(WebRequest.Get("file://" + file)).IsNetworkError, Is.True);
    }
}
