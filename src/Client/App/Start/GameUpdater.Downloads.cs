/*
 * Downloads packages in two passes of like shape: one that the game waits for, and one that runs
 * while it is played. Each pass takes its items in order, makes a new Downloader for each try,
 * watches it frame by frame and disposes of it. Only a try without an error leads on to the next
 * item, so none is skipped. The first pass asks the player before it tries again after a failure,
 * the second waits by itself. Each ends by mounting what has come, and the second looks at
 * forceDownloader to see whether the first is still at work.
 */
using Vela.ResMan;

namespace Vela.Client;

public sealed partial class GameUpdater // one package after the other
{
    const int TimeOut = 30, LocalNetwork = 2;
    /// <summary>Between two tries while one plays: longer each time, as long as nothing comes of it.</summary>
    const float FirstPause = 2, LongestPause = 300;
    /// <summary>As long as the line is broken, a try costs nothing, and the player waits for it.</summary>
    const float LongestPauseOfLine = 15;

    /// <summary>What the game waits for.</summary>
    public Downloader? forceDownloader { get; private set; }
    /// <summary>What comes while one plays.</summary>
    public Downloader? backDownloader { get; private set; }

    static string Text(string key, params object[] values) => string.Format(Config.GetUdpateLangage(key), values);

    static IEnumerator OnTipForcegroundDownload(long forceTotalBytes, long backTotalBytes)
    {
        // While content is being repaired networkReachability gives 1, so even on a local network
        // the notice is then worded as for a line that is paid by the byte.
        var notice = NoticeOf(forceTotalBytes, backTotalBytes, isFree: PlatformUtils.networkReachability == LocalNetwork);
        // Without a notice just a frame passes.
        yield return notice is null ? null : SystemPrompt.WaitMessageBox(1, notice, "OK");
    }

    /// <summary>Tells how much will come. Who pays for it by the byte also hears of what comes while one plays.</summary>
    internal static string? NoticeOf(long now, long later, bool isFree) => (now > 0, later > 0) switch
    {
        (true, _) when isFree => Text("DownloadDLCTip1", UtilTools.GetSizeStr(now)),
        (true, true) => Text("DownloadDLCTip2", UtilTools.GetSizeStr(now), UtilTools.GetSizeStr(later)),
        (true, false) => Text("DownloadDLCTip3", UtilTools.GetSizeStr(now)),
        (false, true) when !isFree => Text("DownloadDLCTip4", UtilTools.GetSizeStr(later)),
        _ => null,
    };

    IEnumerator StartDLOnForceground(List<IDownloadItem> items, long totalBytes)
    {
        // An empty list ends here, before anything is shown or mounted.
        if (items.Count == 0)
            yield break;
        // Bytes of the items that are complete. With items of 10 and 30 MB, 5 MB into the second,
        // the progress is 10 + 5 of 40.
        var finished = 0L;
        OnStartForcegroundDownload(totalBytes);
        foreach (var item in items)
        {
            while (true)
            {
                var download = forceDownloader = new(item, TimeOut);
                // Starts anew with each try, so that the text of the check is set once in a try
                // and not in every frame.
                var isChecked = false;
                while (!download.isDone)
                {
                    if (download.stage == Downloader.Stage.Downloading)
                        OnForcegroundProgress(finished + download.downloadSize, totalBytes, item.getName(), download.speed);
                    else if (!isChecked)
                    {
                        isChecked = true;
                        OnForcegroundCRC();
                    }
                    yield return null;
                }
                download.Dispose();
                if (download.errType == Downloader.ErrorType.None)
                    break;
                // The replacement is fetched at once, without a question to the player.
                if (WasDamagedHere(download))
                    continue;
                LogHelper.Error("Download forceground got error:" + download.error);
                // Falls back to what the next try can build on, with a speed of 0, before the box
                // holds up the routine.
                OnForcegroundProgress(finished + ComeSoFar(download), totalBytes, item.getName(), 0);
                yield return SystemPrompt.WaitMessageBox(1, Config.GetUdpateLangage("DownLoadTip4"), Config.GetUdpateLangage("ReTryBtn"));
            }
            DLCManager.Unmark(item.getStoragePath());
            finished += item.getSize();
        }
        OnFinishForcegroundDownload();
        // The other pass takes null as the sign that this one is over.
        forceDownloader = null;
        MountAllDownloadedPKG();
    }

    IEnumerator StartDLOnBackground(List<IDownloadItem> items, long totalBytes)
    {
        if (items.Count == 0)
            yield break;
        var finished = 0L;
        foreach (var item in items)
        {
            // Each item begins with the short pause, whatever the one before it went through.
            var pause = FirstPause;
            while (true)
            {
                var download = backDownloader = new(item, TimeOut);
                // The size at the start of this try. Only growth beyond it counts as progress,
                // both for the display and for the pause.
                var before = download.downloadSize;
                while (!download.isDone)
                {
                    // From the second wait on the pause is longer than the first, so the notice of
                    // the break stays until new bytes arrive. The exact comparison holds because
                    // the pause is either set from this constant or grown from it.
                    if (pause == FirstPause || download.downloadSize > before) // until then it is still broken
                        OnBackgroundProgress(finished + download.downloadSize, totalBytes, item.getName(), download.speed);
                    if (download.stage == Downloader.Stage.CRCing)
                        OnBackgroundCRC();
                    yield return null;
                }
                download.Dispose();
                if (download.errType == Downloader.ErrorType.None)
                    break;
                // Goes round without a wait, and leaves the pause as it was.
                if (WasDamagedHere(download))
                    continue;
                // A file that is wrong on the server comes whole each time: only what goes on counts as progress.
                if (File.Exists(download.partPath) && download.downloadSize > before)
                    pause = FirstPause;
                LogHelper.Error($"Download background got error:{download.error} will auto-retry at {pause} secs letter.");
                DownloadPanel.ShowBreak(finished + ComeSoFar(download), totalBytes);
                yield return Wait.RealSeconds(pause);
                // Grows only after the wait, so the first is 2 seconds. A broken line gives 2, 4,
                // 8, 15, 15; a wrong file 2, 4, 8 and so on up to 256, then 300. The limit follows
                // the latest error: after a wait of 300, a broken line brings the next down to 15.
                pause = Math.Min(pause * 2, IsWrongFile(download) ? LongestPause : LongestPauseOfLine);
            }
            DLCManager.Unmark(item.getStoragePath());
            finished += item.getSize();
        }
        backDownloader = null;
        MountAllDownloadedPKG();
        OnFinishBackgroundDownload();
        yield return null;
        // While the first pass still has a downloader, the object is left alive.
        if (forceDownloader is null)
            Destroy(sceneObject);
    }

    /// <summary>Nothing has broken off: an old file was no good, and is fetched now.</summary>
    static bool WasDamagedHere(Downloader download) => download.wasThere && !File.Exists(download.storagePath);

    /// <summary>
    /// Tells errors in the content that came from failures on the way; the former get the longer
    /// limit, as trying soon again would bring the same bytes.
    /// </summary>
    static bool IsWrongFile(Downloader download) => download.errType is Downloader.ErrorType.FileCrcError or Downloader.ErrorType.FileRecvSizeError;

    /// <summary>What the next try goes on with.</summary>
    static long ComeSoFar(Downloader download) => File.Exists(download.partPath) ? download.downloadSize : 0;

    /// <summary>
    /// Without a GuideUI the calls to it are dropped, and the download goes on unseen.
    /// </summary>
    static void OnStartForcegroundDownload(long totalSize) => Instance.Get<GuideUI>()?.ShowProgressRate(0, totalSize, 0);
    static void OnForcegroundProgress(long curSize, long totalSize, string name, long speed) => Instance.Get<GuideUI>()?.ShowProgressRate(curSize, totalSize, speed);
    static void OnForcegroundCRC() => Instance.Get<GuideUI>()?.ShowInfo(Config.GetUdpateLangage("DownLoadTip3"), bUpdatePart: false);
    static void OnFinishForcegroundDownload() => Instance.Get<GuideUI>()?.ShowInfo(Config.GetUdpateLangage("DownLoadTip2"), bUpdatePart: false);

    static void OnBackgroundProgress(long curSize, long totalSize, string name, long speed) => DownloadPanel.ShowProgressRate(curSize, totalSize, speed);
    static void OnBackgroundCRC() => DownloadPanel.ShowCRC();
    static void OnFinishBackgroundDownload() => DownloadPanel.OnFinish();
}
