using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Vela.Engine.Tests;

public class PreferenceTests
{
    string _path = "";

    [SetUp]
    public void Start() => _path = Path.Combine(Directory.CreateTempSubdirectory("vela-test-").FullName, "preferences.json");

    [TearDown]
    public void Clean() => Directory.Delete(Path.GetDirectoryName(_path)!, recursive: true);

    PreferenceFile Saved(params (string Key, object Value)[] values)
    {
        var file = new PreferenceFile(_path);
        foreach (var (key, value) in values)
            file.Set(key, value);
        Assert.That(file.Save());
        return file;
    }

    [TestCase(5)]
    [TestCase(5f)]
    [TestCase(-1.5e-12f)]
    [TestCase("with \"quotes\", 汉字\nand a line")]
    public void ValuesComeBackAsTheyWere(object value)
    {
        Saved(("a key", value));
        var read = new PreferenceFile(_path).Get("a key");
        Assert.That(read, Is.EqualTo(value).And.TypeOf(value.GetType()));
    }

    [Test]
    public void ABreakBetweenWritingAndRenamingLeavesTheOldState()
    {
        Saved(("volume", 3));
        File.WriteAllText(_path + ".new", "{\"volume\": 4, \"hal");
        Assert.That(new PreferenceFile(_path).Get("volume"), Is.EqualTo(3));
        Saved(("volume", 5));
        Assert.That(new PreferenceFile(_path).Get("volume"), Is.EqualTo(5));
    }

    [TestCase("")]
    [TestCase("{\"volume\": 7, ")]
    [TestCase("[1]")]
    public void ABrokenFileIsKeptAsideAndTheStateBeforeItCounts(string content)
    {
        var file = Saved(("volume", 3));
        file.Set("volume", 4);
        Assert.That(file.Save());
        File.WriteAllText(_path, content);
        Assert.That(new PreferenceFile(_path).Get("volume"), Is.EqualTo(3));
        Assert.That(File.ReadAllText(_path + ".broken"), Is.EqualTo(content));
    }

    [Test]
    public void WhatCannotBeWrittenNowIsWrittenLater()
    {
        var file = Saved(("volume", 3));
        Directory.CreateDirectory(_path + ".new"); // in the way, as a full disk would be
        file.Set("volume", 4);
        Assert.That(file.Save(), Is.False);
        Assert.That(file.Get("volume"), Is.EqualTo(4));
        Directory.Delete(_path + ".new");
        Assert.That(file.Save());
        Assert.That(new PreferenceFile(_path).Get("volume"), Is.EqualTo(4));
    }
}

public class WebRequestTests
{
    TcpListener _server = null!;
    string _address = "";

    [SetUp]
    public void Start()
    {
        _server = new(IPAddress.Loopback, 0);
        _server.Start();
        _address = $"http://127.0.0.1:{((IPEndPoint)_server.LocalEndpoint).Port}/";
    }

    [TearDown]
    public void Stop() => _server.Dispose();

    /// <summary>Takes one request and answers it; tells what came.</summary>
    async Task<string> Answer(string head, byte[] body)
    {
        using var client = await _server.AcceptTcpClientAsync();
        var stream = client.GetStream();
        var buffer = new byte[65536];
        var heard = "";
        do
            heard += Encoding.UTF8.GetString(buffer, 0, await stream.ReadAsync(buffer));
        while (!heard.Contains("\r\n\r\n") || heard.Contains("Content-Length") && heard.EndsWith("\r\n\r\n"));
        await stream.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 {head}\r\nContent-Length: {body.Length}\r\nX-Test: yes\r\n\r\n"));
        await stream.WriteAsync(body);
        return heard;
    }

    static void Wait(WebRequest request)
    {
        for (var until = DateTime.Now.AddSeconds(10); !request.Done && DateTime.Now < until; Thread.Sleep(1))
            Loop.Frame(.001f);
        Assert.That(request.Done);
    }

    [Test]
    public void AFormIsEncodedAndItsAnswerRead()
    {
        var heard = Answer("200 OK", Encoding.UTF8.GetBytes("好"));
        using var request = WebRequest.Post(_address, new Dictionary<string, string> { ["a"] = "1&b=2" })
            .Header("Content-Type", "application/x-www-form-urlencoded;charset=utf-8").Send();
        Wait(request);
        Assert.That((request.Text, request.Status, request.IsError, request.ResponseHeaders["x-test"]), Is.EqualTo(("好", 200, false, "yes")));
        Assert.That(heard.Result, Does.StartWith("POST / ").And.Contains("Content-Type: application/x-www-form-urlencoded;charset=utf-8").And.EndWith("a=1%26b%3D2"));
    }

    [Test]
    public void AnErrorOfTheServerIsNoneOfTheNetwork()
    {
        _ = Answer("404 Not Found", "no such page"u8.ToArray());
        var chunks = 0;
        using var request = WebRequest.Get(_address).InChunks(new byte[16], (_, _) => chunks++).Send();
        Wait(request);
        Assert.That((request.IsHttpError, request.IsNetworkError, request.Error, request.Text, chunks), Is.EqualTo((true, false, "404 Not Found", "no such page", 0)));

        _server.Stop();
        using var second = WebRequest.Get(_address).Send();
        Wait(second);
        Assert.That((second.IsHttpError, second.IsNetworkError, second.Status), Is.EqualTo((false, true, 0)));
    }

    [TestCase(true)]
    [TestCase(false)]
    public void ASilentServerIsLeftAfterATimeOrWhenAsked(bool abort)
    {
        using var request = WebRequest.Get(_address);
        request.TimeOut = abort ? 0 : .05f;
        request.Send();
        if (abort)
            request.Abort();
        Wait(request);
        Assert.That((request.IsNetworkError, request.Error), Is.EqualTo((true, abort ? "The request was aborted." : "The request timed out.")));
    }

    [Test]
    public void ALargeFileComesInChunks()
    {
        var content = new byte[100_000];
        Random.Shared.NextBytes(content);
        var file = Path.GetTempFileName();
        File.WriteAllBytes(file, content);
        var received = new MemoryStream();
        using var request = WebRequest.Get(new Uri(file).AbsoluteUri).InChunks(new byte[4096], (buffer, count) => received.Write(buffer, 0, count)).Send();
        Wait(request);
        File.Delete(file);
        Assert.That(received.ToArray(), Is.EqualTo(content));
        Assert.That((request.Progress, request.BytesReceived, request.Bytes.Length), Is.EqualTo((1f, 100_000L, 0)));
    }
}

public class DeviceTests
{
    [TestCase("https://example.com/a?b=c", true)]
    [TestCase("http://example.com", true)]
    [TestCase("example.com", false)]
    [TestCase("file:///etc/passwd", false)]
    [TestCase("javascript:alert(1)", false)]
    public void OnlyWebAddressesAreOpened(string address, bool opens)
    {
        var browser = Device.Browser;
        Uri? opened = null;
        Device.Browser = uri => (opened = uri) is not null;
        Assert.That(Device.OpenAddress(address), Is.EqualTo(opens));
        Assert.That(opened is not null, Is.EqualTo(opens));
        Device.Browser = browser;
    }
}
