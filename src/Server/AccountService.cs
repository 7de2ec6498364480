using System.Net;
using System.Text;
using System.Text.Json;
using System.Web;
using Vela.Client;

namespace Vela.Server;

/// <summary>
/// Stands in for the publisher's web service: gives a token for a name and its password, with which the game server then
/// lets the player in. It lives on threads of its own.
/// </summary>
sealed class AccountService : IDisposable
{
    const string LoginPath = "/api/v1/account/login";
    const int Good = 10000, ServerClosed = 10005, WrongPassword = 101003, Refused = 100101;
    const int LongestForm = 16384;
    static readonly TimeSpan LongestRequest = TimeSpan.FromSeconds(10);

    readonly HttpListener _listener = new();
    readonly Accounts _accounts;
    readonly int _gamePort;
    readonly string _closedServer;

    /// <param name="gamePort">Of the game server, for clients to go there at once; 0 has them ask the list server.</param>
    public AccountService(int port, Accounts accounts, int gamePort, string closedServer)
    {
        (_accounts, _gamePort, _closedServer) = (accounts, gamePort, closedServer);
        LoginAddress = $"http://127.0.0.1:{port}{LoginPath}";
        _listener.Prefixes.Add($"http://127.0.0.1:{port}/");
        _listener.Start();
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
        if (context.Request is not { HttpMethod: "POST", Url.AbsolutePath: LoginPath, ContentLength64: > 0 and <= LongestForm } request)
        {
            response.StatusCode = (int)HttpStatusCode.NotFound;
            return;
        }
        using var body = new StreamReader(request.InputStream, Encoding.UTF8);
        var form = HttpUtility.ParseQueryString(await body.ReadToEndAsync()); // no thread waits: the game needs them, too
        response.ContentType = "application/json";
        response.OutputStream.Write(JsonSerializer.SerializeToUtf8Bytes(Login(form["username"] ?? "", form["password"] ?? "", form["serverId"] ?? "")));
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
