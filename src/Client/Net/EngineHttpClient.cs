using System.Net.Http;
using Vela.Client.Core.Thread;

namespace Vela.Client.Core.Net;

/// <summary>
/// The client's own way to the web: answers arrive on the main thread, in <see cref="ThreadPoolHelper.Process"/>.
/// Status 200 is success, 417 an error answer or no connection, 408 none in time, 400 a request that cannot be sent.
/// </summary>
public sealed class EngineHttpClient : IHttpClient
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
        var fetch = Fetch(result, url, body, method, header, (long)nTimeout + nRWTime);
        if (fetch.IsCompleted) // it could not even be sent
            result.Complete();
        else
            ThreadPoolHelper.GetInstance().RunInMainThread(() =>
            {
                if (!fetch.IsCompleted)
                    return false;
                result.Complete();
                return true;
            });
        return result;
    }

    static async Task Fetch(HttpResult result, string url, Dictionary<string, string>? body, string method, Dictionary<string, string> header, long timeoutMs)
    {
        try
        {
            await WebExchange.Fetch(result, url, body, method, header, timeoutMs).ConfigureAwait(false);
            result.HttpRetCode = 200;
        }
        catch (OperationCanceledException)
        {
            result.Fail(408, "http request timeout");
        }
        catch (HttpRequestException e)
        {
            result.Fail(417, e.Message);
        }
        catch (Exception e)
        {
            LogHelper.Error($"RequestAsync : Exception : URL {url.Split('?')[0]} {e}"); // the rest may hold a login
            result.Fail(400, e.Message);
        }
    }
}
