using System.Net;

namespace Vela.Client.Core.Net;

/// <summary>What both web clients share: one request and its answer.</summary>
public abstract class WebClient : IHttpClient
{
    static readonly System.Net.Http.HttpClient Web = new() { Timeout = Timeout.InfiniteTimeSpan }; // each request has its own

    public HttpResult Request(string url, Dictionary<string, string>? body, string method, Dictionary<string, string> header, int nTimeout, int nRWTime)
    {
        var result = new HttpResult();
        Fetch(result, url, body, method, header, (long)nTimeout + nRWTime).Wait();
        return result;
    }

    public HttpAsyncResult RequestAsync(string url, Dictionary<string, string>? body, HttpAsyncCallback? cb, string method, Dictionary<string, string> header, int nTimeout, int nRWTime)
    {
        var result = new HttpAsyncResult(cb);
        CompleteAfter(Fetch(result, url, body, method, header, (long)nTimeout + nRWTime), result);
        return result;
    }

    /// <summary>The status of a request that went well.</summary>
    protected virtual int Success(HttpStatusCode answered) => (int)answered;

    /// <summary>The status and text of one that failed.</summary>
    protected abstract (int Code, string Message) Explain(Exception failure, string url);

    /// <summary>Completes the result once the request has ended; that never fails.</summary>
    protected abstract void CompleteAfter(Task fetch, HttpAsyncResult result);

    async Task Fetch(HttpResult result, string url, Dictionary<string, string>? body, string method, Dictionary<string, string> header, long timeoutMs)
    {
        try
        {
            using var request = Make(url, body, method, header);
            using var deadline = new CancellationTokenSource(TimeSpan.FromMilliseconds(timeoutMs));
            using var response = await Web.SendAsync(request, deadline.Token).ConfigureAwait(false);
            response.EnsureSuccessStatusCode();
            result.HttpContent = await response.Content.ReadAsStringAsync(deadline.Token).ConfigureAwait(false);
            foreach (var (name, values) in response.Headers.Concat(response.Content.Headers))
                result.Headers[name] = string.Join(", ", values);
            result.HttpRetCode = Success(response.StatusCode);
        }
        catch (Exception e) // whatever it was, the caller reads it in the result
        {
            (result.HttpRetCode, var message) = Explain(e, url);
            result.ErrorMsg(message);
        }
    }

    static HttpRequestMessage Make(string url, Dictionary<string, string>? body, string method, Dictionary<string, string> header)
    {
        var request = new HttpRequestMessage(HttpMethod.Parse(method), new Uri(url));
        if (method == "POST")
            request.Content = new FormUrlEncodedContent(Fields(body));
        else if (method != "GET")
            throw new NotSupportedException($"no web request by {method}");

        foreach (var (name, value) in header)
        {
            if (request.Headers.TryAddWithoutValidation(name, value) || request.Content is not { } content)
                continue; // what describes a body has no place without one
            content.Headers.Remove(name);
            content.Headers.TryAddWithoutValidation(name, value);
        }
        return request;
    }

    static IEnumerable<KeyValuePair<string, string>> Fields(Dictionary<string, string>? body)
    {
        foreach (var field in body ?? [])
        {
            if (field.Value is null)
                LogHelper.Error($"www got null param in form key:{field.Key}");
            else
                yield return field;
        }
    }
}
