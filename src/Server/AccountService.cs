using System.Net;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using System.Web;
using Vela.Client;

namespace Vela.Server;

/// <summary>
/// Stands in for the publisher's web service: gives a token for a name and its password, with which the game server then
/// lets the player in; takes the files of players and gives them to others. It lives on threads of its own.
/// </summary>
sealed class AccountService : IDisposable
{
    const string LoginPath = "/api/v1/account/login", UploadPath = "/api/v1/upload", FacePath = "/api/v1/role/face_upload";
    const int Good = 10000, ServerClosed = 10005, WrongPassword = 101003, Refused = 100101;
    const int LongestForm = 16384, LargestUpload = 3 << 20;
    static readonly TimeSpan LongestRequest = TimeSpan.FromSeconds(10);

    readonly HttpListener _listener = new();
    readonly Accounts _accounts;
    readonly Uploads _uploads;
    readonly int _gamePort;
    readonly string _closedServer;

    /// <param name="gamePort">Of the game server, for clients to go there at once; 0 has them ask the list server.</param>
    public AccountService(int port, Accounts accounts, Uploads uploads, int gamePort, string closedServer)
    {
        (_accounts, _uploads, _gamePort, _closedServer) = (accounts, uploads, gamePort, closedServer);
        var host = $"http://127.0.0.1:{port}";
        LoginAddress = host + LoginPath;
        _listener.Prefixes.Add(host + "/");
        _listener.Start();
        _uploads.Host = host;
        _ = Serve();
    }

    public string LoginAddress { get; }

    public void Dispose() => _listener.Close();

    async Task Serve()
    {
        while (_listener.IsListening)
        {
            try
            {
                _ = Answer(await _listener.GetContextAsync()); // one that dawdles keeps nobody else waiting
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
            await Task.Run(() => Serve(context)).WaitAsync(LongestRequest);
        }
        catch (Exception e) when (e is HttpListenerException or ObjectDisposedException or IOException or TimeoutException)
        {
            context.Response.Abort(); // the client hung up, or sends no end
        }
        catch (Exception e) // one bad request must not end the service
        {
            LogHelper.Exception(e);
        }
    }

    async Task Serve(HttpListenerContext context)
    {
        using var response = context.Response;
        var request = context.Request;
        var path = request.Url?.AbsolutePath ?? "";
        if (request.HttpMethod == "GET" && _uploads.Find(path) is { } file)
        {
            response.ContentType = path.EndsWith(".png", StringComparison.Ordinal) ? "image/png" : "application/octet-stream";
            response.Headers["X-Content-Type-Options"] = "nosniff"; // players make these files
            response.OutputStream.Write(file);
            return;
        }
        if (request.HttpMethod != "POST" || path is not (LoginPath or UploadPath or FacePath) || request.ContentLength64 is <= 0 or > LargestUpload || path != UploadPath && request.ContentLength64 > LongestForm)
        {
            response.StatusCode = (int)HttpStatusCode.NotFound;
            return;
        }
        using var body = new MemoryStream();
        await request.InputStream.CopyToAsync(body); // no thread waits: the game needs them, too
        response.ContentType = "application/json";
        response.OutputStream.Write(JsonSerializer.SerializeToUtf8Bytes(path == UploadPath ? Upload(body.ToArray(), request.ContentType) : AnswerForm(path, body.ToArray())));
    }

    object AnswerForm(string path, byte[] body)
    {
        var form = HttpUtility.ParseQueryString(Encoding.UTF8.GetString(body));
        if (path == LoginPath)
            return Login(form["username"] ?? "", form["password"] ?? "", form["serverId"] ?? "");
        return new { code = _accounts.IsTicket(form["token"] ?? "") && _uploads.Has(form["iconUrl"] ?? "") ? Good : Refused };
    }

    /// <summary>Only players may upload.</summary>
    object Upload(byte[] body, string? contentType)
    {
        var form = ReadParts(body, contentType);
        return form.TryGetValue("file", out var file) && file.Length > 0 && _accounts.IsTicket(Encoding.UTF8.GetString(form.GetValueOrDefault("token", [])))
            ? new { code = Good, obj = _uploads.Keep(file) } : new { code = Refused };
    }

    /// <summary>The parts of a form by their names.</summary>
    static Dictionary<string, byte[]> ReadParts(ReadOnlySpan<byte> body, string? contentType)
    {
        var parts = new Dictionary<string, byte[]>();
        if (!MediaTypeHeaderValue.TryParse(contentType, out var type) || type.Parameters.FirstOrDefault(static p => p.Name == "boundary")?.Value?.Trim('"') is not { Length: > 0 } boundary)
            return parts;
        var (line, end) = (Encoding.ASCII.GetBytes("--" + boundary + "\r\n"), Encoding.ASCII.GetBytes("\r\n--" + boundary));
        while (body.IndexOf(line) is >= 0 and var start)
        {
            body = body[(start + line.Length)..];
            if (body.IndexOf("\r\n\r\n"u8) is not (>= 0 and var head) || body[(head + 4)..].IndexOf(end) is not (>= 0 and var length))
                break;
            foreach (var header in Encoding.UTF8.GetString(body[..head]).Split("\r\n"))
                if (header.Split(':', 2) is [var name, var value] && name.Equals("Content-Disposition", StringComparison.OrdinalIgnoreCase) && ContentDispositionHeaderValue.TryParse(value, out var place) && place.Name is { } key)
                    parts[key.Trim('"')] = body.Slice(head + 4, length).ToArray();
            body = body[(head + 4 + length + 2)..];
        }
        return parts;
    }

    object Login(string name, string password, string server)
    {
        if (server != "" && server == _closedServer)
            return new { code = ServerClosed };
        if (name == "" || password == "")
            return new { code = Refused };
        if (_accounts.Login(name, password) is not { } account)
            return new { code = WrongPassword };
        return new
        {
            code = Good,
            obj = new { accountId = account.Name, token = _accounts.GiveTicket(account), channelId = "1", connectId = "1", port = _gamePort, createRole = "true" },
        };
    }
}
