using System.Net.Http;
using System.Net.Http.Headers;
using System.Text;

namespace Vela.Engine;

/// <summary>A field or a file of a form with several parts.</summary>
public sealed record WebPart(string Name, byte[] Data, string? FileName = null, string? ContentType = null);

/// <summary>
/// A request to a web server or, with a "file:" address, for a local file. A routine can wait for it; it finishes on the
/// main thread.
/// </summary>
public sealed class WebRequest : Operation, IDisposable
{
    static readonly HttpClient Web = new() { Timeout = Timeout.InfiniteTimeSpan }; // each request has its own
    static readonly List<WebRequest> UnderWay = [];

    readonly HttpContent? _content;
    readonly List<(string Name, string Value)> _headers = [];
    readonly CancellationTokenSource _end = new();
    readonly SemaphoreSlim _news = new(0), _taken = new(0);
    readonly Dictionary<string, string> _responseHeaders = new(StringComparer.OrdinalIgnoreCase);
    byte[]? _chunkBuffer;
    Action<byte[], int>? _chunk;
    int _chunkLength;
    bool _isAborted;

    static WebRequest() => Loop.On(FramePhase.Input, static () =>
    {
        for (var i = UnderWay.Count - 1; i >= 0; i--)
            Guard.Run(UnderWay[i], static r => r.TakeNews());
        UnderWay.RemoveAll(static r => r.Done);
    });

    WebRequest(string method, string address, HttpContent? content = null) => (Method, Address, _content) = (method, address, content);

    public static WebRequest Get(string address) => new("GET", address);
    /// <summary>Sends the fields as a web form does.</summary>
    public static WebRequest Post(string address, IEnumerable<KeyValuePair<string, string>> form) => new("POST", address, new FormUrlEncodedContent(form));
    public static WebRequest Post(string address, byte[] body, string contentType = "application/octet-stream") => new("POST", address, Body(body, contentType));
    public static WebRequest Put(string address, byte[] body, string contentType = "application/octet-stream") => new("PUT", address, Body(body, contentType));

    public static WebRequest Post(string address, IEnumerable<WebPart> parts)
    {
        var form = new MultipartFormDataContent();
        foreach (var part in parts)
        {
            var content = Body(part.Data, part.ContentType);
            if (part.FileName is null)
                form.Add(content, part.Name);
            else
                form.Add(content, part.Name, part.FileName);
        }
        return new("POST", address, form);
    }

    static ByteArrayContent Body(byte[] data, string? type) =>
        new(data) { Headers = { ContentType = type is null ? null : MediaTypeHeaderValue.Parse(type) } };

    public string Method { get; }
    public string Address { get; }

    /// <summary>Seconds until it fails; 0 waits without end.</summary>
    public float TimeOut { get; set; }

    /// <summary>No answer came: no connection, a time-out, aborted.</summary>
    public bool IsNetworkError { get; private set; }
    /// <summary>The server answered that it went wrong: with a status from 400 on.</summary>
    public bool IsHttpError => Status >= 400;
    public bool IsError => IsNetworkError || IsHttpError;
    public string Error { get; private set; } = "";
    /// <summary>The server's status; 0 before and without an answer.</summary>
    public int Status { get; private set; }
    public long BytesReceived { get; private set; }
    public byte[] Bytes { get; private set; } = [];
    public string Text => Encoding.UTF8.GetString(Bytes);
    public IReadOnlyDictionary<string, string> ResponseHeaders => _responseHeaders;

    /// <summary>The last value given to a name counts, also over those that the request has by itself.</summary>
    public WebRequest Header(string name, string value)
    {
        _headers.RemoveAll(h => h.Name.Equals(name, StringComparison.OrdinalIgnoreCase));
        _headers.Add((name, value));
        return this;
    }

    /// <summary>
    /// Hands the answer over piece by piece, on the main thread, each time in this buffer with the number of bytes in it.
    /// <see cref="Bytes"/> then stay empty.
    /// </summary>
    public WebRequest InChunks(byte[] buffer, Action<byte[], int> chunk)
    {
        (_chunkBuffer, _chunk) = (buffer, chunk);
        return this;
    }

    public WebRequest Send()
    {
        UnderWay.Add(this);
        if (TimeOut > 0)
            _end.CancelAfter(TimeSpan.FromSeconds(TimeOut));
        Task.Run(Fetch);
        return this;
    }

    /// <summary>Gives it up: it finishes with a network error.</summary>
    public void Abort()
    {
        if (Done)
            return;
        _isAborted = true;
        _end.Cancel();
    }

    public void Dispose() => Abort();

    async Task Fetch()
    {
        try
        {
            var address = new Uri(Address);
            if (address.IsFile)
                await ReadFile(address.LocalPath).ConfigureAwait(false);
            else
                await Ask(address).ConfigureAwait(false);
        }
        catch (OperationCanceledException)
        {
            Fail(_isAborted ? "The request was aborted." : "The request timed out.");
        }
        catch (Exception e) // whatever it is, someone waits for the answer
        {
            Fail(e.Message);
        }
        _news.Release();
    }

    void Fail(string error) => (IsNetworkError, Error, Status) = (true, error, 0);

    async Task ReadFile(string path)
    {
        await using var file = File.OpenRead(path);
        Status = 200;
        await Receive(file, file.Length).ConfigureAwait(false);
    }

    async Task Ask(Uri address)
    {
        using var request = new HttpRequestMessage(new(Method), address) { Content = _content };
        foreach (var (name, value) in _headers)
        {
            if (request.Headers.TryAddWithoutValidation(name, value) || _content is null)
                continue; // what describes a body has no place without one
            _content.Headers.Remove(name);
            _content.Headers.TryAddWithoutValidation(name, value);
        }
        using var response = await Web.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, _end.Token).ConfigureAwait(false);
        foreach (var (name, values) in response.Headers.Concat(response.Content.Headers))
            _responseHeaders[name] = string.Join(", ", values);
        Status = (int)response.StatusCode;
        if (IsHttpError)
            Error = $"{Status} {response.ReasonPhrase}";
        await using var body = await response.Content.ReadAsStreamAsync(_end.Token).ConfigureAwait(false);
        await Receive(body, response.Content.Headers.ContentLength ?? 0).ConfigureAwait(false);
    }

    async Task Receive(Stream from, long length)
    {
        var buffer = _chunkBuffer ?? new byte[81920];
        using var all = new MemoryStream();
        int count;
        while ((count = await from.ReadAsync(buffer, _end.Token).ConfigureAwait(false)) > 0)
        {
            BytesReceived += count;
            if (length > 0)
                Progress = (float)BytesReceived / length;
            if (_chunk is null || IsHttpError) // the text of an error is no part of what was asked for
            {
                all.Write(buffer, 0, count);
                continue;
            }
            _chunkLength = count;
            _news.Release();
            await _taken.WaitAsync(_end.Token).ConfigureAwait(false);
        }
        Bytes = all.ToArray();
    }

    void TakeNews()
    {
        // On the stepped clock, answers come within the frame, so that two runs are alike. Else a fast download may hand
        // over several chunks in a frame, without holding it up for long.
        for (var i = 0; !Done && _news.Wait(Clock.Stepped ? 1000 : i is > 0 and < 8 ? 1 : 0); i++)
        {
            var count = _chunkLength;
            _chunkLength = 0;
            if (count == 0)
            {
                Finish(this);
                return;
            }
            try
            {
                if (!_isAborted)
                    _chunk!(_chunkBuffer!, count);
            }
            finally
            {
                _taken.Release();
            }
        }
    }
}
