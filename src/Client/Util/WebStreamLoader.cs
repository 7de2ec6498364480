/*
 * Runs web requests as routines of a script, so that callers go on while an answer is under way.
 * The ReadStream methods start a routine themselves, and the StartStream methods return it for a
 * caller to run. Both ways lead to one shared routine that sends, waits, logs a failure and
 * reports; the small functions handed to it only turn the answer into text or bytes.
 */
namespace Vela.Client;

/// <summary>
/// Only WLS_SUCCESS and WLS_ERROR are ever passed to the callbacks here.
/// </summary>
public enum WebLoadStatus { WLS_INIT, WLS_WAIT, WLS_SUCCESS, WLS_ERROR, WLS_TIMEOUT, WLS_MAX }

/// <summary>Asks web servers and calls back once for each request: with the answer, or with nothing and <see cref="WebLoadStatus.WLS_ERROR"/>.</summary>
public sealed class WebStreamLoader : Script
{
    /// <summary>
    /// The content is an empty string after an error, never null, so only the status tells a
    /// failure from an empty answer.
    /// </summary>
    public delegate void OnResponseStrCallBack(string content, WebLoadStatus eLoadStatus);
    /// <summary>
    /// Unlike text, bytes are null after an error.
    /// </summary>
    public delegate void OnResponseByteCallBack(byte[]? content, WebLoadStatus eLoadStatus);

    const float TimeOut = 30;

    /// <summary>
    /// Makes this script the one that is found through Instance.
    /// </summary>
    protected override void Created() => Instance.Set(this);

    public void ReadStreamStr(string strUrl, OnResponseStrCallBack? oncallback) => StartRoutine(StartStreamStrReader(strUrl, oncallback));

    /// <summary>Line ends ("\r\n") are taken out of the answer.</summary>
    public void ReadStreamStr(string strUrl, byte[] postBytes, OnResponseStrCallBack? oncallback) =>
        StartRoutine(StartStreamStrReader(strUrl, oncallback, postBytes));

    public void ReadStreamByte(string strUrl, OnResponseByteCallBack? oncallback) => StartRoutine(StartStreamByteReader(strUrl, oncallback));

    public void ReadStreamByte(string strUrl, byte[] postBytes, OnResponseByteCallBack? oncallback) =>
        StartRoutine(StartStreamByteReader(strUrl, oncallback, postBytes));

    /// <summary>
    /// The request is built at once, but it is sent only when the returned routine runs. A GET
    /// answer keeps its line ends, unlike that of a POST.
    /// </summary>
    public IEnumerator StartStreamStrReader(string strUrl, OnResponseStrCallBack? oncallback) =>
        Ask(WebRequest.Get(strUrl), (answer, status) => oncallback?.Invoke(answer?.Text ?? "", status));

    public IEnumerator StartStreamStrReader(string strUrl, OnResponseStrCallBack? oncallback, byte[] postBytes) =>
        Ask(WebRequest.Post(strUrl, postBytes), (answer, status) => oncallback?.Invoke(answer?.Text.Replace("\r\n", "") ?? "", status));

    public IEnumerator StartStreamByteReader(string strUrl, OnResponseByteCallBack? oncallback) =>
        Ask(WebRequest.Get(strUrl), (answer, status) => oncallback?.Invoke(answer?.Bytes, status));

    public IEnumerator StartStreamByteReader(string strUrl, OnResponseByteCallBack? oncallback, byte[] postBytes) =>
        Ask(WebRequest.Post(strUrl, postBytes), (answer, status) => oncallback?.Invoke(answer?.Bytes, status));

    /// <summary>
    /// The callback gets the request itself as the answer, or null after an error.
    /// </summary>
    static IEnumerator Ask(WebRequest request, Action<WebRequest?, WebLoadStatus> answered)
    {
        // The callback runs inside this block because it still reads the text or bytes from the
        // request, which is disposed afterwards.
        using (request)
        {
            request.TimeOut = TimeOut;
            // The routine pauses here; the error state below is read only after it resumes.
            yield return request.Send();
            if (request.IsError)
                LogHelper.WarningFormat("url: {0}, error: {1}", request.Address, request.Error);
            answered(request.IsError ? null : request, request.IsError ? WebLoadStatus.WLS_ERROR : WebLoadStatus.WLS_SUCCESS);
        }
    }
}
