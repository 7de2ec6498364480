using System.Net;
using System.Net.Http.Headers;
using System.Text;

namespace Vela.Server;

/// <summary>
/// Stands in for the publisher's web service: gives a token for a name and its password, with which the game server then
/// lets the player in; takes the files of players and gives them to others.
/// </summary>
static class AccountService
{
    public const string LoginPath = "/api/v1/account/login";
    const int Good = 10000, ServerClosed = 10005, WrongPassword = 101003, Refused = 100101;
    const int LongestForm = 16384, LargestUpload = 3 << 20;

    [Web(LoginPath, LongestForm)]
    static Task Login(WebCall call)
    {
        var form = call.Form;
        call.Answer(Login(call.Server, form["username"] ?? "", form["password"] ?? "", form["serverId"] ?? ""));
        return Task.CompletedTask;
    }

    static object Login(GameServer game, string name, string password, string server)
    {
        if (server != "" && server == game.Settings.ClosedServer)
            return new { code = ServerClosed };
        if (name == "" || password == "")
            return new { code = Refused };
        if (game.Accounts.Login(name, password) is not { } account)
            return new { code = WrongPassword };
        return new
        {
            code = Good,
            obj = new { accountId = account.Name, token = game.Accounts.GiveTicket(account), channelId = "1", connectId = "1", port = game.Port, createRole = "true" },
        };
    }

    [Web("/api/v1/role/face_upload", LongestForm)]
    static Task SetFace(WebCall call)
    {
        var form = call.Form;
        var good = call.Server.Accounts.IsTicket(form["token"] ?? "") && call.Server.World.Uploads.Has(form["iconUrl"] ?? "");
        call.Answer(new { code = good ? Good : Refused });
        return Task.CompletedTask;
    }

    /// <summary>Only players may upload.</summary>
    [Web("/api/v1/upload", LargestUpload)]
    static Task Upload(WebCall call)
    {
        var form = ReadParts(call.Body, call.Request.ContentType);
        call.Answer(form.TryGetValue("file", out var file) && file.Length > 0 && call.Server.Accounts.IsTicket(Encoding.UTF8.GetString(form.GetValueOrDefault("token", [])))
            ? new { code = Good, obj = call.Server.World.Uploads.Keep(file) } : new { code = Refused });
        return Task.CompletedTask;
    }

    [Web(Uploads.Files)]
    static Task GiveFile(WebCall call)
    {
        var path = Uploads.Files + call.Rest;
        if (call.Server.World.Uploads.Find(path) is not { } file)
        {
            call.Refuse();
            return Task.CompletedTask;
        }
        call.Response.ContentType = path.EndsWith(".png", StringComparison.Ordinal) ? "image/png" : "application/octet-stream";
        call.Response.Headers["X-Content-Type-Options"] = "nosniff"; // players make these files
        return call.Response.OutputStream.WriteAsync(file).AsTask();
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
}
