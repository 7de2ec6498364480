/*
 * Passes web requests on to one installed client, shared by the whole process, after completing
 * their headers. Initilize or InitilizeWithHeader stores that client and two default headers;
 * until then a request throws InvalidOperationException. Both request methods merge the headers
 * through WithDefaults and leave time-outs, form and callback to the installed client.
 */
namespace Vela.Client.Core.Net;

public delegate void HttpAsyncCallback(HttpAsyncResult result);

/// <summary>Sends web requests: GET, or POST with a form. Time-outs are in milliseconds.</summary>
public interface IHttpClient
{
    HttpResult Request(string url, Dictionary<string, string>? body, string method, Dictionary<string, string> header, int nTimeout, int nRWTime);
    HttpAsyncResult RequestAsync(string url, Dictionary<string, string>? body, HttpAsyncCallback? cb, string method, Dictionary<string, string> header, int nTimeout, int nRWTime);
}

/// <summary>The client's web requests; <see cref="Initilize"/> comes first.</summary>
public static class HttpClient
{
    const string FormType = "application/x-www-form-urlencoded;charset=utf-8";

    static IHttpClient? ms_pClientImp;
    static readonly Dictionary<string, string> ms_defaultHeader = [];

    static IHttpClient Client => ms_pClientImp ?? throw new InvalidOperationException("no web client is installed");

    public static void Initilize(IHttpClient pClient) => InitilizeWithHeader(pClient, "text/html", FormType);

    /// <summary>
    /// A second call replaces the client and both default values for all later requests.
    /// </summary>
    public static void InitilizeWithHeader(IHttpClient pClient, string strAccept, string strContentType)
    {
        ms_pClientImp = pClient;
        ms_defaultHeader["Accept"] = strAccept;
        ms_defaultHeader["Content-Type"] = strContentType;
    }

    public static HttpResult Request(string url, Dictionary<string, string>? body, string method, Dictionary<string, string>? header, int nTimeout, int nRWTime) =>
        Client.Request(url, body, method, WithDefaults(header, method), nTimeout, nRWTime);

    public static HttpAsyncResult RequestAsync(string url, Dictionary<string, string>? body, HttpAsyncCallback? cb, string method, Dictionary<string, string>? header, int nTimeout, int nRWTime) =>
        Client.RequestAsync(url, body, cb, method, WithDefaults(header, method), nTimeout, nRWTime);

    /// <summary>Adds the default headers that are missing.</summary>
    public static void FillHttpHeader(ref Dictionary<string, string> header, string method)
    {
        // TryAdd leaves a header that is already there, and the comparer of the dictionary passed
        // in decides whether two names are the same.
        foreach (var (name, value) in ms_defaultHeader)
            header.TryAdd(name, value);
    }

    /// <summary>
    /// Copies the headers, so the caller's dictionary stays unchanged and may be null. Given
    /// "accept: application/json", the default "Accept" is not added, while "Content-Type" is.
    /// </summary>
    static Dictionary<string, string> WithDefaults(Dictionary<string, string>? header, string method)
    {
        var all = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase); // as the web reads them
        foreach (var (name, value) in header ?? [])
            all[name] = value;
        FillHttpHeader(ref all, method);
        return all;
    }
}
