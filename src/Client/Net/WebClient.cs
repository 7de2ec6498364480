/*
 * Runs one GET or POST and puts the outcome, good or bad, into a result object. Request blocks
 * until Fetch is done, while RequestAsync returns at once and leaves it to the subclass, through
 * CompleteAfter, when and where the result completes. Fetch turns exceptions from the exchange
 * into a status and text by Explain, so callers look at the result instead of catching.
 */
using System.Text;

namespace Vela.Client.Core.Net;

/// <summary>What both web clients share: one request and its answer.</summary>
public abstract class WebClient : IHttpClient
{
    const float LongestWait = 86400;

    /// <summary>
    /// Makes the code page encodings known, so that ReadText can decode answers whose charset .NET
    /// does not offer by default.
    /// </summary>
    static WebClient() => Encoding.RegisterProvider(CodePagesEncodingProvider.Instance);

    public HttpResult Request(string url, Dictionary<string, string>? body, string method, Dictionary<string, string> header, int nTimeout, int nRWTime)
    {
        var result = new HttpResult();
        // Blocking here relies on the ConfigureAwait(false) in Fetch and ReadText: their
        // continuations don't need the waiting thread.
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
    protected virtual int Success(int answered) => answered;

    /// <summary>The status and text of one that failed.</summary>
    protected abstract (int Code, string Message) Explain(Exception failure, string url);

    /// <summary>Completes the result once the request has ended; that never fails.</summary>
    protected abstract void CompleteAfter(Task fetch, HttpAsyncResult result);

    async Task Fetch(HttpResult result, string url, Dictionary<string, string>? body, string method, Dictionary<string, string> header, long timeoutMs)
    {
        try
        {
            using var request = Make(url, body, method);
            foreach (var (name, value) in header)
                request.Header(name, value);
            // Both times are added as long, so two large ints can't overflow, and form one limit
            // in seconds: 5000 and 10000 give 15. Zero or less becomes a millisecond.
            request.TimeOut = Math.Clamp(timeoutMs / 1000f, .001f, LongestWait);
            await request.Exchange().ConfigureAwait(false);
            // Thrown so that a failed exchange takes the same way through Explain as a bad status
            // or an unknown method.
            if (request.Failure is { } failure)
                throw failure;
            if (request.Status is < 200 or >= 300)
                throw new HttpRequestException($"the server answers {request.Status}");
            foreach (var (name, value) in request.ResponseHeaders)
                result.Headers[name] = value;
            result.HttpContent = await ReadText(request).ConfigureAwait(false);
            // Set last, after the text was read; if reading fails, the status comes from Explain,
            // though the headers are already filled in.
            result.HttpRetCode = Success(request.Status);
        }
        catch (Exception e) // whatever it was, the caller reads it in the result
        {
            (result.HttpRetCode, var message) = Explain(e, url);
            result.ErrorMsg(message);
        }
    }

    /// <summary>
    /// The method must be in capitals. A body given with GET is ignored.
    /// </summary>
    static WebRequest Make(string url, Dictionary<string, string>? body, string method) => method switch
    {
        "GET" => WebRequest.Get(url),
        "POST" => WebRequest.Post(url, Fields(body)),
        _ => throw new NotSupportedException($"no web request by {method}"),
    };

    /// <summary>In the letters that the server names; in the usual ones if nobody knows that name.</summary>
    static async Task<string> ReadText(WebRequest request)
    {
        using var text = new ByteArrayContent(request.Bytes);
        // Added without validation, so a malformed type from the server does not raise here.
        text.Headers.TryAddWithoutValidation("Content-Type", request.ResponseHeaders.GetValueOrDefault("Content-Type", ""));
        try
        {
            return await text.ReadAsStringAsync().ConfigureAwait(false);
        }
        catch (InvalidOperationException)
        {
            return request.Text;
        }
    }

    /// <summary>
    /// No body gives an empty form. A field without a value is logged and left out, and the others
    /// are still sent.
    /// </summary>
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
