using System.Collections.Concurrent;
using System.Text;

namespace Vela.Engine;

/// <summary>
/// A request to a web server or, with a "file:" address, for a local file. A routine can wait for it; it finishes on the
/// main thread. With the stepped clock it is answered within <see cref="Send"/>.
/// </summary>
public sealed class WebRequest : Operation, IDisposable
{
    const string FilePrefix = "file://";

    const float UsualTimeOut = 15;
    const int UsualMostBytes = 8 << 20;

    static readonly HttpClient Web = new(new SameHost()) { Timeout = System.Threading.Timeout.InfiniteTimeSpan }; // each request has its own
    static readonly ConcurrentQueue<WebRequest> Answered = [];

    readonly HttpContent? _body;
    readonly List<(string Name, string Value)> _headers = [];
    readonly Dictionary<string, string> _responseHeaders = new(StringComparer.OrdinalIgnoreCase);
    readonly CancellationTokenSource _end = new();
    long _received;
    bool _aborted;

    static WebRequest() => Loop.On(FramePhase.Input, static () =>
    {
        while (Answered.TryDequeue(out var request))
            request.Finish(request);
    });

    WebRequest(string method, string address, HttpContent? body = null) => (Method, Address, _body) = (method, address, body);

    public string Method { get; }
    public string Address { get; }

    public static WebRequest Get(string address) => new("GET", address);
    /// <summary>Sends the fields as a web form does.</summary>
    public static WebRequest Post(string address, IEnumerable<KeyValuePair<string, string>> form) => new("POST", address, new FormUrlEncodedContent(form));
    public static WebRequest Post(string address, byte[] body, string contentType = "application/octet-stream") => new("POST", address, Body(body, contentType));
    public static WebRequest Post(string address, IEnumerable<WebPart> parts) => new("POST", address, Body(parts));
    public static WebRequest Put(string address, byte[] body, string contentType = "application/octet-stream") => new("PUT", address, Body(body, contentType));

    /// <summary>Seconds until it fails; 0 waits without end.</summary>
    public float TimeOut { get; set; } = UsualTimeOut;
    /// <summary>An answer from the web that is longer fails; 0 takes any.</summary>
    public int MostBytes { get; set; } = UsualMostBytes;
    /// <summary>Gets the answer piece by piece, on a worker: the buffer and how much of it is filled. Then <see cref="Bytes"/> stays empty.</summary>
    public Action<byte[], int>? Chunk { get; set; }
    public byte[]? ChunkBuffer { get; set; }

    public WebRequest Header(string name, string value)
    {
        _headers.Add((name, value));
        return this;
    }

    public WebRequest Send()
    {
        var exchange = Task.Run(Exchange);
        if (Clock.Stepped)
        {
            exchange.Wait();
            Finish(this);
        }
        else
            exchange.ContinueWith(_ => Answered.Enqueue(this), TaskContinuationOptions.ExecuteSynchronously);
        return this;
    }

    /// <summary>Waits for the answer. For workers only: the game would stand still.</summary>
    public void SendAndWait() => Exchange().GetAwaiter().GetResult();

    public void Abort()
    {
        _aborted = true;
        _end.Cancel();
    }

    public void Dispose()
    {
        if (!Done)
            Abort();
    }

    /// <summary>No answer came: no connection, a time-out, aborted.</summary>
    public bool IsNetworkError { get; private set; }
    /// <summary>The server answered that it went wrong: a status from 400 on.</summary>
    public bool IsHttpError => Status >= 400;
    public bool IsError => IsNetworkError || IsHttpError;
    /// <summary>What went wrong; empty when nothing did.</summary>
    public string Error { get; private set; } = "";
    /// <summary>Why no answer came.</summary>
    public Exception? Failure { get; private set; }
    public int Status { get; private set; }
    public long BytesReceived => Volatile.Read(ref _received);
    public byte[] Bytes { get; private set; } = [];
    public string Text => Encoding.UTF8.GetString(Bytes).TrimStart('\uFEFF'); // some editors put a mark there
    public IReadOnlyDictionary<string, string> ResponseHeaders => _responseHeaders;

    /// <summary>The whole of it, for code that waits by itself: it ends with the answer or a <see cref="Failure"/>, and never throws.</summary>
    public async Task Exchange()
    {
        try
        {
            if (TimeOut > 0)
                _end.CancelAfter(TimeSpan.FromSeconds(TimeOut));
            if (Address.StartsWith(FilePrefix, StringComparison.OrdinalIgnoreCase))
            {
                MostBytes = 0;
                await using var file = File.OpenRead(Address[FilePrefix.Length..]);
                await Receive(file, file.Length);
            }
            else
                await Ask();
        }
        catch (OperationCanceledException e)
        {
            Fail(e, _aborted ? "aborted" : $"no answer within {TimeOut} s");
        }
        catch (Exception e)
        {
            Fail(e, e.Message);
        }
    }

    async Task Ask()
    {
        using var request = new HttpRequestMessage(new HttpMethod(Method), Address) { Content = _body };
        foreach (var (name, value) in _headers)
        {
            if (request.Headers.TryAddWithoutValidation(name, value) || _body == null)
                continue;
            _body.Headers.Remove(name); // it describes the body: the caller knows better
            _body.Headers.TryAddWithoutValidation(name, value);
        }
        using var response = await Web.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, _end.Token);
        foreach (var (name, values) in response.Headers.Concat(response.Content.Headers))
            _responseHeaders[name] = string.Join(", ", values);
        Status = (int)response.StatusCode;
        if (IsHttpError)
            Error = $"{Status} {response.ReasonPhrase}";
        await using var stream = await response.Content.ReadAsStreamAsync(_end.Token);
        await Receive(stream, response.Content.Headers.ContentLength ?? 0);
    }

    async Task Receive(Stream stream, long length)
    {
        var buffer = ChunkBuffer ?? new byte[1 << 16];
        var whole = new MemoryStream();
        while (await stream.ReadAsync(buffer, _end.Token) is var count && count > 0)
        {
            if (Chunk != null && !IsHttpError) // the page that explains an error is not what was asked for
                Chunk(buffer, count);
            else
                whole.Write(buffer, 0, count);
            var received = Interlocked.Add(ref _received, count);
            if (MostBytes > 0 && received > MostBytes)
                throw new IOException($"the answer has more than {MostBytes} bytes");
            if (length > 0)
                Progress = (float)received / length;
        }
        Bytes = whole.ToArray();
    }

    void Fail(Exception failure, string why)
    {
        IsNetworkError = true;
        Failure = failure;
        Error = why;
    }

    static ByteArrayContent Body(byte[] body, string contentType)
    {
        var content = new ByteArrayContent(body);
        if (contentType != "")
            content.Headers.TryAddWithoutValidation("Content-Type", contentType);
        return content;
    }

    static MultipartFormDataContent Body(IEnumerable<WebPart> parts)
    {
        var content = new MultipartFormDataContent();
        foreach (var part in parts)
        {
            var data = Body(part.Data, part.ContentType ?? "application/octet-stream");
            if (part.FileName == null)
                content.Add(data, part.Name);
            else
                content.Add(data, part.Name, part.FileName);
        }
        return content;
    }
}

/// <summary>A field or a file of a form with several parts.</summary>
public sealed record WebPart(string Name, byte[] Data, string? FileName = null, string? ContentType = null);
