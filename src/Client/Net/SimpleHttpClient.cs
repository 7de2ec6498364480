namespace Vela.Client.Core.Net;

/// <summary>
/// Web requests for where no main thread runs: answers arrive on a thread of the system.
/// The status is the server's own, or 400 for every failure.
/// </summary>
public sealed class SimpleHttpClient : IHttpClient
{
    public HttpResult Request(string url, Dictionary<string, string>? body, string method, Dictionary<string, string> header, int nTimeout, int nRWTime)
    {
        var result = new HttpResult();
        Fetch(result, url, body, method, header, (long)nTimeout + nRWTime).Wait();
        return result;
    }

    public HttpAsyncResult RequestAsync(string url, Dictionary<string, string>? body, HttpAsyncCallback? cb, string method, Dictionary<string, string> header, int nTimeout, int nRWTime)
    {
        var result = new HttpAsyncResult(cb);
        _ = Complete();
        return result;

        async Task Complete()
        {
            await Fetch(result, url, body, method, header, (long)nTimeout + nRWTime).ConfigureAwait(false);
            result.Complete();
        }
    }

    static async Task Fetch(HttpResult result, string url, Dictionary<string, string>? body, string method, Dictionary<string, string> header, long timeoutMs)
    {
        try
        {
            await WebExchange.Fetch(result, url, body, method, header, timeoutMs).ConfigureAwait(false);
        }
        catch (Exception e) // whatever it was, the caller reads it in the result
        {
            result.Fail(400, e.Message);
        }
    }
}
