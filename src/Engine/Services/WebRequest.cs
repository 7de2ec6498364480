namespace Vela.Engine;

/// <summary>
/// A request to a web server or, with a "file:" address, for a local file. A routine can wait for it; it finishes on the
/// main thread.
/// </summary>
public sealed class WebRequest : Operation, IDisposable
{
    WebRequest(string method, string address) => (Method, Address) = (method, address);

    public string Method { get; }
    public string Address { get; }

    public static WebRequest Get(string address) => new("GET", address);
    /// <summary>Sends the fields as a web form does.</summary>
    public static WebRequest Post(string address, IEnumerable<KeyValuePair<string, string>> form) => new("POST", address);
    public static WebRequest Post(string address, byte[] body, string contentType = "application/octet-stream") => new("POST", address);
    public static WebRequest Post(string address, IEnumerable<WebPart> parts) => new("POST", address);
    public static WebRequest Put(string address, byte[] body, string contentType = "application/octet-stream") => new("PUT", address);

    /// <summary>Seconds until it fails; 0 waits without end.</summary>
    public float TimeOut { get; set; }
    /// <summary>Gets the answer piece by piece, on a worker: the buffer and how much of it is filled. Then <see cref="Bytes"/> stays empty.</summary>
    public Action<byte[], int>? Chunk { get; set; }
    public byte[]? ChunkBuffer { get; set; }

    public WebRequest Header(string name, string value) => this;
    public WebRequest Send() => this;
    public void Abort() { }
    public void Dispose() => Abort();

    /// <summary>No answer came: no connection, a time-out, aborted.</summary>
    public bool IsNetworkError => false;
    /// <summary>The server answered that it went wrong: a status from 400 on.</summary>
    public bool IsHttpError => false;
    public bool IsError => IsNetworkError || IsHttpError;
    public string Error => "";
    public int Status => 0;
    public long BytesReceived => 0;
    public byte[] Bytes => [];
    public string Text => "";
    public IReadOnlyDictionary<string, string> ResponseHeaders => new Dictionary<string, string>();
}

/// <summary>A field or a file of a form with several parts.</summary>
public sealed record WebPart(string Name, byte[] Data, string? FileName = null, string? ContentType = null);
