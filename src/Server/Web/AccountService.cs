/*
 * Answers HTTP calls for login, face pictures, uploads and downloads. WebService picks a marked
 * method by its path, checks the HTTP method and body size, reads the whole body, and closes the
 * response once the returned task ends. A login yields a ticket, which later calls send back as
 * "token"; an upload yields an address, which a face call may then name. The class keeps no state
 * of its own: accounts and files belong to the GameServer, and calls can run side by side.
 */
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
    /// <summary>
    /// Sent in the JSON as "code"; the HTTP status stays 200 even when one of these refuses.
    /// </summary>
    const int Good = 10000, ServerClosed = 10005, WrongPassword = 101003, Refused = 100101;
    /// <summary>
    /// Bounds on the whole body, so an upload's 3,145,728 bytes include its boundaries and part
    /// heads. WebService answers longer ones with 404 before any method here runs.
    /// </summary>
    const int LongestForm = 16384, LargestUpload = 3 << 20;

    [Web(LoginPath, LongestForm)]
    static async Task Login(WebCall call)
    {
        var form = call.Form;
        call.Answer(await Login(call.Server, form["username"] ?? "", form["password"] ?? "", form["serverId"] ?? ""));
    }

    static async Task<object> Login(GameServer game, string name, string password, string server)
    {
        // Comes before the password check, so a closed server gives no ticket. An empty serverId
        // skips it.
        if (server != "" && server == game.Settings.ClosedServer)
            return new { code = ServerClosed };
        if (name == "")
            return new { code = Refused };
        if (await game.Accounts.LoginLater(name, password) is not { } account)
        {
            // Holds back only this answer, and no thread while it waits.
            await Task.Delay(TimeSpan.FromSeconds(game.Accounts.SecondsToRefuse(name)));
            return new { code = WrongPassword };
        }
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
        // The address must start with this service's host and its file must still be kept; older
        // uploads may have been deleted.
        var good = call.Server.Accounts.IsTicket(form["token"] ?? "") && call.Server.World.Uploads.Has(form["iconUrl"] ?? "");
        call.Answer(new { code = good ? Good : Refused });
        return Task.CompletedTask;
    }

    /// <summary>Only players may upload.</summary>
    [Web("/api/v1/upload", LargestUpload)]
    static Task Upload(WebCall call)
    {
        var form = ReadParts(call.Body, call.Request.ContentType);
        var owner = form.TryGetValue("token", out var token) ? call.Server.Accounts.OwnerOf(Encoding.UTF8.GetString(call.Body[token])) : null;
        // The range copies the part out of the body, so the stored array doesn't hold on to the
        // rest. An empty file is refused.
        call.Answer(owner is not null && form.TryGetValue("file", out var file) && call.Body[file] is { Length: > 0 } bytes
            ? new { code = Good, obj = call.Server.World.Uploads.Keep(bytes, owner) } : new { code = Refused });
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
        // Find has let through only names ending in .png or .dat.
        call.Response.ContentType = path.EndsWith(".png", StringComparison.Ordinal) ? "image/png" : "application/octet-stream";
        call.Response.Headers["X-Content-Type-Options"] = "nosniff"; // players make these files
        return call.Response.OutputStream.WriteAsync(file).AsTask();
    }

    /// <summary>Where the parts of a form lie, by their names. Whoever sends more or longer heads than a client would is heard no further.</summary>
    static Dictionary<string, Range> ReadParts(ReadOnlySpan<byte> body, string? contentType)
    {
        const int mostParts = 20, longestHead = 1024;
        var parts = new Dictionary<string, Range>();
        if (!MediaTypeHeaderValue.TryParse(contentType, out var type) || type.Parameters.FirstOrDefault(static p => p.Name == "boundary")?.Value?.Trim('"') is not { Length: > 0 } boundary)
            return parts;
        // The closing "--B--" doesn't match the opening line, which needs a line break right after
        // the boundary; so the loop ends there.
        var (line, end) = (Encoding.ASCII.GetBytes("--" + boundary + "\r\n"), Encoding.ASCII.GetBytes("\r\n--" + boundary));
        for (var at = 0; parts.Count < mostParts && body[at..].IndexOf(line) is >= 0 and var skipped;)
        {
            at += skipped + line.Length;
            var head = body[at..Math.Min(at + longestHead, body.Length)].IndexOf("\r\n\r\n"u8);
            var start = at + head + 4;
            // A missing head end, closing boundary or name, or a repeated name, stops the reading;
            // parts found earlier still count. The test of head must come first, as start means
            // nothing when it is -1.
            if (head < 0 || body[start..].IndexOf(end) is not (>= 0 and var length) || NameOf(Encoding.UTF8.GetString(body.Slice(at, head))) is not { } name || !parts.TryAdd(name, start..(start + length)))
                break;
            // Steps over just the line break before the boundary, since the same "--B" also opens
            // the next part.
            at = start + length + 2;
        }
        return parts;
    }

    static string? NameOf(string head)
    {
        const string place = "Content-Disposition:";
        var line = Array.Find(head.Split("\r\n"), static line => line.StartsWith(place, StringComparison.OrdinalIgnoreCase));
        // Without such a line the parser gets null and fails, which gives null.
        return ContentDispositionHeaderValue.TryParse(line?[place.Length..], out var value) ? value.Name?.Trim('"') : null;
    }
}
