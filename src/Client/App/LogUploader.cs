using System.IO.Compression;

namespace Vela.Client;

/// <summary>Puts files where the game's operators or its players find them.</summary>
public class VelaUploader
{
    /// <summary>0 once nobody waits for it any longer.</summary>
    public volatile byte threadedFlag = 1;

    /// <summary>Blocks the calling thread. 0 means that the file is there.</summary>
    public virtual int UploadFileThreaded(string file) => 0;
}

/// <summary>Packs and uploads log files, each on a worker of its own.</summary>
public static class LogUploader
{
    public sealed record UploadTask(string filename, VelaUploader uploader, bool finalDelete);

    static readonly Dictionary<string, UploadTask> tasks = [];
    static readonly Lock taskLock = new();

    /// <summary>Begins with a file. False when it is on its way already.</summary>
    /// <param name="finalDelete">The file goes when the upload has failed, too.</param>
    public static bool Upload(string filePath, VelaUploader uploader, bool finalDelete)
    {
        var task = new UploadTask(filePath, uploader, finalDelete);
        lock (taskLock)
            if (!tasks.TryAdd(filePath, task))
                return false;
        Task.Run(() => DoUploadTaskPipe(task));
        return true;
    }

    public static void DoUploadTaskPipe(UploadTask task)
    {
        var packed = task.filename + ".gz";
        try
        {
            if (CreateZip(task.filename, packed) && (task.uploader.UploadFileThreaded(packed) == 0 || task.finalDelete))
                File.Delete(task.filename);
            File.Delete(packed);
        }
        catch (Exception e) // nobody waits for the task: the log tells what went wrong
        {
            Log.Exception(e);
        }
        finally
        {
            lock (taskLock)
                tasks.Remove(task.filename);
        }
    }

    /// <summary>Packs the end of a file, which tells most.</summary>
    public static bool CreateZip(string source, string target)
    {
        try
        {
            using var log = new FileStream(source, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            log.Position = Math.Max(0, log.Length - LogHelper.MaxLogBytesToUpload);
            using var packed = new GZipStream(File.Create(target), CompressionLevel.Optimal);
            log.CopyTo(packed);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Exception(e);
            return false;
        }
    }

    /// <summary>Nobody waits for what is still on its way.</summary>
    public static void StopAll()
    {
        lock (taskLock)
            foreach (var task in tasks.Values)
                task.uploader.threadedFlag = 0;
    }
}

public static partial class LogHelper
{
    public const int MaxLogBytesToUpload = 5 << 20;

    public static void UploadLog(string path, VelaUploader? uploader, bool finalDelete)
    {
        if (uploader is not null && File.Exists(path))
            LogUploader.Upload(path, uploader, finalDelete);
    }
}

public static partial class LogAgent // the logs of earlier runs
{
    public static string deviceID { get; private set; } = "unknow";

    /// <summary>Sends them to the game's bucket in the cloud. Without one they stay where they are.</summary>
    public static void UploadLog()
    {
        deviceID = PlatformUtils.GetDeviceID();
        var folder = Path.Combine(AppPaths.Data, "logs");
        if (UploadUtils.uploader is not CloudGameUploader { uploaderParam.domain: not "" } cloud || !Directory.Exists(folder))
            return;
        foreach (var log in Directory.GetFiles(folder, "*.log"))
            if (Path.GetFileName(log) != currentLogName && !IsWritten(log))
                LogHelper.UploadLog(log, cloud is TencentCloudGameUploader ? new TencentCloudUploader() : new AliCloudUploader(), finalDelete: true);
    }

    /// <summary>Whether another game on this machine still writes it.</summary>
    static bool IsWritten(string log)
    {
        try
        {
            using var alone = new FileStream(log, FileMode.Open, FileAccess.Read, FileShare.None);
            return false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return true;
        }
    }

    public abstract class CloudUploader : VelaUploader
    {
        const float TimeOut = 120;

        readonly CloudGameUploader? _bucket = UploadUtils.uploader as CloudGameUploader;

        public override int UploadFileThreaded(string file)
        {
            if (_bucket is null)
                return 1;
            using var request = _bucket.Put(file, $"Logs/{deviceID}/{Path.GetFileName(file)}", File.ReadAllBytes(file));
            request.TimeOut = TimeOut;
            request.SendAndWait();
            if (!request.IsError)
                return 0;
            Log.Exception(new IOException($"{Path.GetFileName(file)} can't be uploaded: {request.Error}"));
            return 1;
        }
    }

    public sealed class TencentCloudUploader : CloudUploader;
    public sealed class AliCloudUploader : CloudUploader;
}
