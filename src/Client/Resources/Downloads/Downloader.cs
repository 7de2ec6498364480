using System.Diagnostics;

namespace Vela.ResMan;

/// <summary>
/// Fetches one file: goes on with the part that an earlier try has left, checks what came, and only then puts it in its
/// place. It starts at once; its owner asks <see cref="isDone"/> once in each frame. To try again, make a new one.
/// </summary>
public sealed class Downloader : IDisposable
{
    public enum Stage { QuerySize, Downloading, CRCing, Finish }

    /// <summary>After a wrong size or checksum nothing is left of the file. After all others the next try goes on.</summary>
    public enum ErrorType
    {
        None, NetworkError, HttpError, FileRecvSizeError, FileOpenError, FileWriteError, FileMoveError, FileCrcError, DownloadTimeout,
    }

    const int BufferSize = 131072, PartialContent = 206, MostEmptyAnswers = 3;
    static readonly TimeSpan SampleTime = TimeSpan.FromMilliseconds(200);

    readonly IDownloadItem m_item;
    readonly DownloadPace _pace;
    /// <summary>Its lock is the file's, too. The game doesn't wait for it while data comes: the disk may be slow.</summary>
    readonly byte[] m_buffer = new byte[BufferSize];
    readonly long[] m_speeds = new long[5];

    WebRequest? m_curDownload;
    FileStream? _file;
    Task<uint>? _check;
    volatile bool _isOver;
    volatile ErrorType _errType;
    int m_speedIndex, _emptyAnswers;
    long m_recvBytes, _sampled, _furthest, _lastFlush, _lastSample;

    public Downloader(IDownloadItem item, int timeoutSeconds = 30)
    {
        (m_item, _pace) = (item, new(timeoutSeconds));
        partPath = Path.ChangeExtension(item.getStoragePath(), ".tmp");
        if (wasThere = File.Exists(storagePath))
            StartCrc(storagePath);
        else if (OpenPart())
            Ask();
    }

    public Stage stage { get; private set; }
    /// <summary>The file lay in its place already, and was only checked.</summary>
    public bool wasThere { get; }
    public ErrorType errType => _errType;
    public string error { get; private set; } = "";
    /// <summary>What a web server answered that refused.</summary>
    public long responseCode { get; private set; }
    public string url => m_item.getURL();
    public string storagePath => m_item.getStoragePath();
    /// <summary>Holds what has come so far.</summary>
    public string partPath { get; }
    public long size => m_item.getSize();
    /// <summary>Bytes, with those of earlier tries.</summary>
    public long downloadSize => Interlocked.Read(ref m_recvBytes);
    public float progress => size <= 0 ? 1 : (float)downloadSize / size;
    /// <summary>Bytes a second, over the last second.</summary>
    public long speed => m_speeds.Sum() / m_speeds.Length;
    public uint crc { get; private set; }

    /// <summary>Seconds of the computer: a download takes its time, whatever the game's clock does.</summary>
    static double Now => Environment.TickCount64 / 1000.0;

    /// <summary>Does what there is to do in a frame.</summary>
    public bool isDone
    {
        get
        {
            if (stage == Stage.Downloading && !Receives())
                EndDownload();
            else if (stage == Stage.CRCing && _check is null or { IsCompleted: true })
                EndCheck();
            return stage == Stage.Finish;
        }
    }

    /// <summary>False when there is nothing to fetch: the part is whole, or can't be written.</summary>
    bool OpenPart()
    {
        try
        {
            var length = File.Exists(partPath) ? new FileInfo(partPath).Length : -1;
            if (length == size)
            {
                StartCrc(partPath);
                return false;
            }
            Directory.CreateDirectory(Path.GetDirectoryName(partPath)!);
            _file = new(partPath, FileMode.OpenOrCreate, FileAccess.Write, FileShare.Read, bufferSize: 0);
            if (length > size)
                _file.SetLength(0);
            _file.Position = m_recvBytes = _furthest = _file.Length;
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Fail(ErrorType.FileOpenError, e.Message);
            CloseFile();
            stage = Stage.Finish;
            return false;
        }
    }

    void Ask()
    {
        stage = Stage.Downloading;
        _lastSample = Stopwatch.GetTimestamp();
        _pace.Begin(Now, downloadSize);
        var request = m_curDownload = WebRequest.Get(url).Header("Range", $"bytes={downloadSize}-").Header("Accept-Encoding", "");
        (request.TimeOut, request.MostBytes) = (0, 0); // the pace counts, and each piece is looked at
        request.ChunkBuffer = m_buffer;
        request.Chunk = (bytes, count) => Write(request, bytes, count);
        request.Send();
    }

    /// <summary>On a worker, while the request runs.</summary>
    void Write(WebRequest request, byte[] bytes, int count)
    {
        lock (m_buffer)
        {
            if (_file is null || errType != ErrorType.None)
                return;
            try
            {
                if (request.BytesReceived == 0 && request.Status != PartialContent && request.ResponseHeaders.GetValueOrDefault("Content-Length") is { } length && length != $"{size}")
                {
                    Fail(ErrorType.NetworkError, $"something else comes, of {length} bytes"); // such as a network's own page; what there is stays
                    request.Abort();
                    return;
                }
                if (request.BytesReceived == 0 && request.Status != PartialContent && m_recvBytes > 0)
                {
                    _file.SetLength(0); // it sends all from the beginning
                    Interlocked.Exchange(ref m_recvBytes, 0);
                }
                if (m_recvBytes + count > size)
                {
                    Fail(ErrorType.FileRecvSizeError, "Received file size mismatch.");
                    request.Abort();
                    return;
                }
                _file.Write(bytes, 0, count);
                Interlocked.Add(ref m_recvBytes, count);
                Interlocked.Add(ref _sampled, count);
                if (Stopwatch.GetElapsedTime(_lastFlush) < SampleTime && m_recvBytes < size)
                    return;
                _file.Flush(flushToDisk: true);
                _lastFlush = Stopwatch.GetTimestamp();
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Fail(ErrorType.FileWriteError, e.Message);
                request.Abort();
            }
        }
    }

    /// <summary>False when the download is over, well or not.</summary>
    bool Receives()
    {
        TakeSample();
        if (errType != ErrorType.None)
            return false;
        var request = m_curDownload!;
        if (!request.Done)
        {
            if (!_pace.Crawls(Now, downloadSize))
                return true;
            Fail(ErrorType.DownloadTimeout, "download timeout");
            return false;
        }
        if (request.IsError)
        {
            responseCode = request.Status;
            Fail(request.IsNetworkError ? ErrorType.NetworkError : ErrorType.HttpError, request.Error);
            return false;
        }
        if (m_recvBytes == size)
            return false;
        // It ended early: the rest is asked for, as long as that brings anything.
        _emptyAnswers = m_recvBytes > _furthest ? 0 : _emptyAnswers + 1;
        _furthest = Math.Max(_furthest, m_recvBytes);
        if (_emptyAnswers == MostEmptyAnswers)
        {
            Fail(ErrorType.NetworkError, $"no more than {m_recvBytes} bytes come of {size}");
            return false;
        }
        Ask();
        return true;
    }

    void TakeSample()
    {
        var elapsed = Stopwatch.GetElapsedTime(_lastSample);
        if (elapsed < SampleTime)
            return;
        m_speeds[m_speedIndex] = (long)(Interlocked.Exchange(ref _sampled, 0) / elapsed.TotalSeconds);
        m_speedIndex = (m_speedIndex + 1) % m_speeds.Length;
        _lastSample = Stopwatch.GetTimestamp();
    }

    void EndDownload()
    {
        m_curDownload?.Dispose();
        CloseFile();
        if (errType == ErrorType.None)
        {
            StartCrc(partPath);
            return;
        }
        if (errType == ErrorType.FileRecvSizeError)
            DeleteFiles();
        stage = Stage.Finish;
    }

    void StartCrc(string path)
    {
        stage = Stage.CRCing;
        m_recvBytes = size;
        if (m_item.getCrc() == 0)
            return;
        _check = Task.Factory.StartNew(() => CrcOf(path), TaskCreationOptions.LongRunning);
        if (Clock.Stepped)
            ((IAsyncResult)_check).AsyncWaitHandle.WaitOne();
    }

    uint CrcOf(string path)
    {
        using var file = File.OpenRead(path);
        var sum = new CRC32();
        while (!_isOver && file.Read(m_buffer) is > 0 and var count)
            sum.Update(m_buffer, count);
        return sum.Final();
    }

    void EndCheck()
    {
        if (_check is { IsCompletedSuccessfully: false })
            Fail(ErrorType.FileCrcError, "calculate failed for crc.");
        else if (_check is not null && (crc = _check.Result) != m_item.getCrc())
            Fail(ErrorType.FileCrcError, "Received file crc mismatch.");
        if (errType != ErrorType.None)
            DeleteFiles();
        else
            PutInPlace();
        stage = Stage.Finish;
    }

    void PutInPlace()
    {
        try
        {
            if (!File.Exists(storagePath))
                File.Move(partPath, storagePath);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Fail(ErrorType.FileMoveError, e.Message);
        }
    }

    void DeleteFiles()
    {
        try
        {
            File.Delete(storagePath);
            File.Delete(partPath);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[Download] {m_item.getName()} is wrong and can't be deleted: {e.Message}");
        }
    }

    void Fail(ErrorType type, string text)
    {
        error = text;
        _errType = type; // last: the other thread looks for it
    }

    void CloseFile()
    {
        lock (m_buffer)
        {
            _file?.Dispose();
            _file = null;
        }
    }

    /// <summary>Ends whatever runs. What has come stays for the next try.</summary>
    public void Dispose()
    {
        _isOver = true;
        m_curDownload?.Dispose();
        CloseFile();
    }
}
