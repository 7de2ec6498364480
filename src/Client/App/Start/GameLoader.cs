/*
 * Runs one endless routine, started when the script is created, that takes queued addresses in
 * order and has a single request under way at a time. AddLoadTask only queues; the outcome comes
 * later, through one of its two callbacks, called from that routine.
 */
namespace Vela.Client;

/// <summary>Fetches files one after the other.</summary>
public sealed class GameLoader : Script
{
    const string HTTP = "http:";
    const float TimeOut = 30;

    /// <summary>The request is over when this returns.</summary>
    public delegate void OnFileLoaded(WebRequest request);
    /// <inheritdoc cref="OnFileLoaded"/>
    public delegate void OnFileError(WebRequest request);

    readonly record struct LoadInfo(string strFileInfo, OnFileLoaded? monLoad, OnFileError? monError);

    readonly Queue<LoadInfo> mLoadQueue = new();

    public void AddLoadTask(string strFilePath, OnFileLoaded? onLoaded, OnFileError? onError) => mLoadQueue.Enqueue(new(strFilePath, onLoaded, onError));

    protected override void Created() => StartRoutine(Download());

    IEnumerator Download()
    {
        while (true)
        {
            yield return null;
            // With nothing queued it looks again in the next frame.
            if (!mLoadQueue.TryDequeue(out var info))
                continue;
            // An address with "https:" doesn't begin with "http:", so it goes out unchanged, as a
            // local path does.
            var address = info.strFileInfo.StartsWith(HTTP, StringComparison.Ordinal) ? $"{info.strFileInfo}?p={FileUtils.GetHttpReqPlus()}" : info.strFileInfo;
            using var request = WebRequest.Get(address);
            request.TimeOut = TimeOut;
            yield return request.Send();
            Tell(info, request);
        }
    }

    static void Tell(LoadInfo info, WebRequest request)
    {
        // An exception that left a callback would end the routine, and nothing queued after it
        // would be fetched.
        try
        {
            if (request.IsError)
                info.monError?.Invoke(request);
            else
                info.monLoad?.Invoke(request);
        }
        catch (Exception e) // the next file is another's
        {
            LogHelper.Exception(e);
        }
    }
}
