/*
 * Brings one bundle from its address to its local path and checks its digest before it takes its
 * place there. Download runs as a routine: it finds or makes a DownloadItem for the address,
 * starts Fetch on a worker or FetchToMemory as a routine, and looks at the item once a frame until
 * End has been called. The worker and the routine share the item's progress and result under a
 * lock on the item. Each way through fetching has to reach End, or Download would go on waiting.
 */
using Vela.GameResource;
using Vela.ResMan;

namespace Vela.Client;

public sealed partial class AssetDownloader // one bundle
{
    const float Patience = 30;

    /// <summary>A bundle on its way. A worker writes what it locks.</summary>
    public sealed class DownloadItem(BundleVersion bundle, string path, string address)
    {
        public BundleVersion assetNode => bundle;
        public string savePath => path;
        public string url => address;
        public string err { get; internal set; } = "";
        /// <summary>
        /// True from the start, so Download waits even while the worker has not begun.
        /// </summary>
        public bool isDownloading { get; internal set; } = true;
        public DownloadErrorState result { get; internal set; }
        public int completedBytes { get; internal set; }

        internal WebRequest Request { get; } = Ask(address, bundle.Size);

        static WebRequest Ask(string address, int size)
        {
            var request = WebRequest.Get(address);
            (request.TimeOut, request.MostBytes) = (0, Math.Max(1, size)); // its pace is watched; 0 would take any size
            return request;
        }

        /// <summary>
        /// Sets all three under one lock, so whoever sees there that isDownloading is false also
        /// sees the result and text that belong to it.
        /// </summary>
        internal void End(DownloadErrorState state, string text = "")
        {
            lock (this)
                (result, err, isDownloading) = (state, text, false);
        }
    }

    /// <param name="onDone">Told with what went wrong, if anything did.</param>
    /// <param name="onBytes">Told how many bytes more there are; fewer, when it failed.</param>
    public IEnumerator Download(BundleVersion bundle, Action<BundleVersion, DownloadErrorState, string> onDone, Action<int> onBytes, bool repair)
    {
        // Also the key in downloading: a repair has another address because of its query, and so
        // doesn't join a plain download of the same bundle.
        var url = Config.GetRemotedABUrl($"{bundle.Patch}/{bundle.Name}") + (repair ? $"?repair={DLCManager.GetRoleLevel}" : "");
        // Each caller keeps its own count and pace, even when two share one item.
        var reported = 0;
        var pace = new DownloadPace(Patience);
        pace.Begin(Clock.RealTime, 0);
        if (!downloading.TryGetValue(url, out var item)) // else it comes already, and serves both
        {
            item = downloading[url] = new(bundle, ResourceConfig.GetLocalABPath(bundle.FinishPath), url);
            // Ends the item before any fetching starts. The loop below then stops on its first
            // pass, and the failure is reported like any other.
            if (!ResourceConfig.IsLocalABPath(item.savePath))
                item.End(DownloadErrorState.IOException, $"{bundle.Name}|its name leads elsewhere");
            else if (multiThread)
                Jobs.Run(() => Fetch(item));
            else
                StartRoutine(FetchToMemory(item));
        }
        while (true)
        {
            int received;
            lock (item)
            {
                if (!item.isDownloading)
                    break;
                received = item.completedBytes;
            }
            // Tells the growth, not the total: 300 and then 700 received give 300 and 400. For a
            // bundle of 1000 the end adds 300 on success, or takes back 700 on failure, so the sum
            // is the full size or 0.
            if (received > reported)
            {
                onBytes(received - reported);
                reported = received;
            }
            // Abort doesn't leave the loop; the fetching side still has to notice it and call End.
            if (pace.Crawls(Clock.RealTime, received))
                item.Request.Abort();
            yield return null;
        }
        // Lets a later call for this address start afresh. A second caller that waits on the same
        // item holds it in its own variable and still sees the result.
        downloading.Remove(url);
        if (item.result == DownloadErrorState.NoError)
            onBytes(bundle.Size - reported);
        else
        {
            LogHelper.Error($"Download Error: {url}, to: {item.savePath}, what: {item.err}, {item.result} , this file was been downloaded size:{reported}");
            onBytes(-reported);
        }
        onDone(bundle, item.result, item.err);
    }

    /// <summary>Nobody waits for them any more, and others may want the same files.</summary>
    protected override void Destroyed()
    {
        foreach (var item in downloading.Values)
            item.Request.Abort();
    }

    /// <summary>On a worker: into a file beside the place where it belongs. An empty one with ".ing" stands there meanwhile.</summary>
    static object? Fetch(DownloadItem item)
    {
        var (part, mark) = (item.savePath + ".tmp", item.savePath + ".ing");
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(part)!);
            FileUtils.CreateFile(mark);
            // The inner block closes the file before Finish reads and moves it.
            using (var file = File.Create(part))
            {
                // Runs for each piece as it arrives, so the bundle needn't fit into memory. Just
                // the first count bytes of the buffer are valid.
                item.Request.Chunk = (bytes, count) =>
                {
                    file.Write(bytes, 0, count);
                    lock (item)
                        item.completedBytes += count;
                };
                // Blocks the worker until the transfer is over, so the error can be asked for
                // right after the block.
                item.Request.SendAndWait();
            }
            if (item.Request.IsError)
                item.End(DownloadErrorState.NetworkException, $"{item.assetNode.Name}|{item.Request.Error}");
            else
                Finish(item, part);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidOperationException or UriFormatException)
        {
            item.End(DownloadErrorState.IOException, e.Message);
        }
        finally
        {
            // After a successful move the part no longer exists; File.Delete accepts that without
            // an exception.
            Delete(part);
            Delete(mark);
        }
        return null;
    }

    /// <summary>
    /// Checks and moves the finished part. A wrong digest is thrown as an IOException and caught
    /// below, so it ends the item in the same way as a failed move.
    /// </summary>
    static void Finish(DownloadItem item, string part)
    {
        try
        {
            if (!VerfyDownload(part, item.assetNode.Md5)) // before the good one has to go
                throw new IOException("verfy md5 failed! file:" + part);
            // Part and target lie in the same folder, so this is a rename that replaces an older
            // bundle in one go.
            File.Move(part, item.savePath, overwrite: true);
            item.End(DownloadErrorState.NoError);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            item.End(DownloadErrorState.IOException, $"Move tmp file failed: {item.savePath} \n what:{e.Message}");
        }
    }

    /// <summary>
    /// A failure here is just a warning, since the item's result has been set by then and must
    /// stand.
    /// </summary>
    static void Delete(string file)
    {
        try
        {
            File.Delete(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Warning($"{file} can't be deleted: {e.Message}");
        }
    }

    /// <summary>
    /// Compares the texts exactly, so upper and lower case of the hex digits matter.
    /// </summary>
    public static bool VerfyDownload(string file, string md5) => FileUtils.GetFileMd5(file) == md5;

    /// <summary>
    /// The way without a worker: the whole bundle is held in memory, and nothing is written to disk
    /// until its digest is right. It gives up control once a frame, and Download reads the progress
    /// in between.
    /// </summary>
    static IEnumerator FetchToMemory(DownloadItem item)
    {
        item.Request.Send();
        while (!item.Request.Done)
        {
            item.completedBytes = (int)item.Request.BytesReceived;
            yield return null;
        }
        if (item.Request.IsError)
        {
            item.End(DownloadErrorState.NetworkException, item.Request.Error);
            yield break;
        }
        try
        {
            // Thrown to reach the catch below, which ends the item with the bundle's name in the
            // text.
            if (FileUtils.GetMD5Hash(new MemoryStream(item.Request.Bytes)) != item.assetNode.Md5)
                throw new IOException("its digest is wrong");
            Directory.CreateDirectory(Path.GetDirectoryName(item.savePath)!);
            FileUtils.WriteBytes(item.savePath, item.Request.Bytes);
            item.End(DownloadErrorState.NoError);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            item.End(DownloadErrorState.IOException, $"{item.assetNode.Name}|{e.Message}");
        }
    }
}
