/*
 * Sends a GET or a form POST through one shared client and copies the answer into the caller's
 * HttpResult. Fetch has Make build the request, with Fields supplying the form, and throws on
 * failure; Fail writes a code and message into the same kind of result.
 */
using System.Net.Http;

namespace Vela.Client.Core.Net;

/// <summary>One web request and its answer, as both clients need it.</summary>
static class WebExchange
{
    static readonly System.Net.Http.HttpClient Web = new() { Timeout = Timeout.InfiniteTimeSpan }; // each request has its own

    /// <summary>Fills content, headers and status. Fails when the answer is an error, too.</summary>
    public static async Task Fetch(HttpResult result, string url, Dictionary<string, string>? body, string method, Dictionary<string, string> header, long timeoutMs)
    {
        using var request = Make(url, body, method, header);
        // One deadline spans sending and reading; when it passes, the await throws a cancellation.
        using var deadline = new CancellationTokenSource(TimeSpan.FromMilliseconds(timeoutMs));
        using var response = await Web.SendAsync(request, deadline.Token).ConfigureAwait(false);
        // Throws before anything is written, so an error status leaves the result as it was.
        response.EnsureSuccessStatusCode();
        result.HttpContent = await response.Content.ReadAsStringAsync(deadline.Token).ConfigureAwait(false);
        // Content-Type and its like stand apart in the content's headers, so both sets are merged.
        foreach (var (name, values) in response.Headers.Concat(response.Content.Headers))
            result.Headers[name] = string.Join(", ", values);
        result.HttpRetCode = (int)response.StatusCode;
    }

    public static void Fail(this HttpResult result, int code, string message)
    {
        result.HttpRetCode = code;
        result.ErrorMsg(message);
    }

    static HttpRequestMessage Make(string url, Dictionary<string, string>? body, string method, Dictionary<string, string> header)
    {
        var request = new HttpRequestMessage(HttpMethod.Parse(method), new Uri(url));
        // The case must match: "post" is refused below.
        if (method == "POST")
            request.Content = new FormUrlEncodedContent(Fields(body));
        else if (method != "GET")
            throw new NotSupportedException($"no web request by {method}");

        foreach (var (name, value) in header)
        {
            if (request.Headers.TryAddWithoutValidation(name, value) || request.Content is not { } content)
                continue; // what describes a body has no place without one
            // The form content already brings its own Content-Type, which the caller's replaces
            // instead of joining.
            content.Headers.Remove(name);
            content.Headers.TryAddWithoutValidation(name, value);
        }
        return request;
    }

    static IEnumerable<KeyValuePair<string, string>> Fields(Dictionary<string, string>? body)
    {
        // A null body gives an empty form; a null value drops only its own field.
        foreach (var field in body ?? [])
        {
            if (field.Value is null)
                LogHelper.Error($"www got null param in form key:{field.Key}");
            else
                yield return field;
        }
    }
}
