using System.Net;
using System.Text;
using System.Text.Json;
using System.Web;

namespace Vela.Server;

/// <summary>
/// Answers what clients ask at an address of the web service: (<see cref="WebCall"/>), on a thread of its own. The path is a whole
/// one, or ends with "/" and stands for all that follows; the longest that fits counts.
/// </summary>
/// <param name="longest">Bytes that a client may send along; without any the address is asked with GET.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class WebAttribute(string path, int longest = 0) : Attribute
{
    public string Path => path;
    public int Longest => longest;
}

/// <summary>A question to the web service, and the answer.</summary>
public sealed class WebCall(GameServer server, HttpListenerContext context, string rest, byte[] body)
{
    public GameServer Server => server;
    public HttpListenerRequest Request => context.Request;
    public HttpListenerResponse Response => context.Response;
    /// <summary>What follows the marked path.</summary>
    public string Rest => rest;
    public byte[] Body => body;

    /// <summary>What stands behind the "?".</summary>
    public string Query(string name) => Request.QueryString[name] ?? "";
    /// <summary>The fields of a form that was sent.</summary>
    public System.Collections.Specialized.NameValueCollection Form => HttpUtility.ParseQueryString(Encoding.UTF8.GetString(body));

    public void Answer(object json)
    {
        Response.ContentType = "application/json";
        Response.OutputStream.Write(JsonSerializer.SerializeToUtf8Bytes(json));
    }

    public void Refuse(HttpStatusCode status = HttpStatusCode.NotFound) => Response.StatusCode = (int)status;
}

/// <summary>The sample server's side of the web: what features answer there is marked with <see cref="WebAttribute"/>.</summary>
sealed class WebService : IDisposable
{
    static readonly (WebAttribute Mark, Func<WebCall, Task> Call)[] Addresses =
        [.. Marks.Calls<WebAttribute, Func<WebCall, Task>>().OrderByDescending(static address => address.Mark.Path.Length)];

    readonly HttpListener _listener = new();
    readonly GameServer _server;

    public WebService(GameServer server, int port)
    {
        _server = server;
        Host = $"http://127.0.0.1:{port}";
        _listener.Prefixes.Add(Host + "/");
        _listener.Start();
        _ = Serve();
    }

    /// <summary>Such as "http://127.0.0.1:7080".</summary>
    public string Host { get; }

    public void Dispose() => _listener.Close();

    async Task Serve()
    {
        while (_listener.IsListening)
        {
            try
            {
                var context = await _listener.GetContextAsync();
                _ = Task.Run(() => Answer(context)); // one that dawdles keeps nobody else waiting
            }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
            {
                // The service has ended, or the client hung up.
            }
        }
    }

    async Task Answer(HttpListenerContext context)
    {
        try
        {
            context.Response.KeepAlive = false; // a busy listener may drop a connection unsaid, and what is then posted on it is lost
            await Find(context);
            context.Response.Close();
        }
        catch (Exception e) when (e is HttpListenerException or ObjectDisposedException or IOException or TimeoutException)
        {
            context.Response.Abort(); // the client hung up, or sends no end
        }
        catch (Exception e) // one bad request must not end the service
        {
            LogHelper.Exception(e);
            context.Response.Abort();
        }
    }

    async Task Find(HttpListenerContext context)
    {
        var request = context.Request;
        var path = request.Url?.AbsolutePath ?? "";
        var (mark, call) = Addresses.FirstOrDefault(address => path == address.Mark.Path || address.Mark.Path.EndsWith('/') && path.StartsWith(address.Mark.Path, StringComparison.Ordinal));
        if (mark is null || (mark.Longest == 0 ? request.HttpMethod != "GET" : request.HttpMethod != "POST" || request.ContentLength64 <= 0 || request.ContentLength64 > mark.Longest))
        {
            context.Response.StatusCode = (int)HttpStatusCode.NotFound;
            return;
        }
        using var body = new MemoryStream();
        if (mark.Longest > 0)
            await request.InputStream.CopyToAsync(body).WaitAsync(_server.Settings.LongestRequest); // no thread waits: the game needs them, too
        await call(new(_server, context, path[mark.Path.Length..], body.ToArray()));
    }
}
