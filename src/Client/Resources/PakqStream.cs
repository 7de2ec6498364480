using System.IO.Compression;

namespace Vela.GameResource;

/// <summary>
/// Reads a packed file from a chunk that it holds, so that small reads and short ways back cost nothing. When there is no
/// such file it can't be read, which is logged.
/// </summary>
public sealed class PakqStream : Stream
{
    Func<(Stream File, long Length)>? _open;
    Stream? _file;
    ZipArchive? _package;
    byte[] _chunk = [];
    /// <summary>Where the packed file stands, and which part of it the chunk holds.</summary>
    long _filePlace, _start;
    int _length;
    long _position, _fileLength;

    /// <summary>A file of the mounted tree.</summary>
    /// <param name="chunk">Kilobytes.</param>
    public PakqStream(string file, int chunk) => Open(chunk, $" file:{file}", () =>
    {
        var found = new PhysFSFileStream(file, PhysFSFileMode.Read);
        return (found, found.Length);
    });

    /// <summary>A file of a package or folder, mounted or not.</summary>
    public PakqStream(string zip, string file, int chunk) => Open(chunk, $"zip:{zip} file:{file}", () =>
    {
        if (Directory.Exists(zip))
        {
            var found = File.OpenRead(Path.Combine(zip, file));
            return (found, found.Length);
        }
        _package ??= ZipFile.OpenRead(zip);
        var entry = _package.GetEntry(file) ?? throw new FileNotFoundException("there is no such file in it");
        return (entry.Open(), PhysFSFileStream.Believed(entry.Length));
    });

    void Open(int chunk, string what, Func<(Stream File, long Length)> open)
    {
        try
        {
            (_file, _fileLength) = open();
            (_open, _chunk) = (open, new byte[chunk << 10]);
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            LogHelper.Error($"Open Z Stream Failed {what} handle: {e.Message}");
        }
    }

    /// <summary>A file beside another one of the package that the game came in.</summary>
    public static PakqStream ReadAtStreaming(string zipPath, string fileName, int chunk) =>
        new(PlatformUtils.dataPath, Path.Combine(Path.GetDirectoryName(zipPath) ?? "", fileName), chunk);

    /// <summary>A file of a package in the folder that lasts between runs.</summary>
    public static PakqStream ReadAtCache(string zipPath, string fileName, int chunk) => new(Path.Combine(PathTool.GetPersistentDataPath(), zipPath), fileName, chunk);

    public override bool CanRead => _open is not null;
    public override bool CanSeek => true;
    public override bool CanWrite => false;
    public override long Length => _fileLength;
    public override long Position { get => _position; set => Seek(value, SeekOrigin.Begin); }

    /// <summary>From the end it counts back.</summary>
    public override long Seek(long offset, SeekOrigin origin)
    {
        var target = origin switch { SeekOrigin.Begin => offset, SeekOrigin.Current => _position + offset, SeekOrigin.End => Length - offset, _ => _position };
        if (target < 0)
            throw new IndexOutOfRangeException($"seek pos:{target} less than zero");
        if (target > Length)
            throw new IndexOutOfRangeException($"seek pos:{target} over than fsize:{Length}");
        return _position = target;
    }

    public override int Read(byte[] buffer, int offset, int count) => Read(buffer.AsSpan(offset, count));

    public override int Read(Span<byte> buffer)
    {
        var read = 0;
        while (read < buffer.Length && Refill())
        {
            var from = _chunk.AsSpan((int)(_position - _start), (int)(_start + _length - _position));
            var part = from[..Math.Min(from.Length, buffer.Length - read)];
            part.CopyTo(buffer[read..]);
            read += part.Length;
            _position += part.Length;
        }
        return read;
    }

    public override int ReadByte() => Refill() ? _chunk[_position++ - _start] : -1;

    /// <summary>All of it, from the beginning.</summary>
    public byte[] ReadAll()
    {
        if (!CanRead)
            throw new InvalidDataException("bad zip file.");
        var bytes = new byte[Length];
        Position = 0;
        ReadExactly(bytes);
        return bytes;
    }

    /// <summary>Has the chunk hold the byte at the position; false at the end.</summary>
    bool Refill()
    {
        if (_position >= _start && _position < _start + _length)
            return true;
        if (_open is null || _position >= _fileLength)
            return false;
        var file = GoTo(_position);
        _start = _position;
        _length = file.ReadAtLeast(_chunk, _chunk.Length, throwOnEndOfStream: false);
        _filePlace = _start + _length;
        return _length > 0;
    }

    Stream GoTo(long place)
    {
        if (_file!.CanSeek)
        {
            _file.Position = place;
            return _file;
        }
        // What is being unpacked only goes on: for a place that lies behind, it begins anew.
        if (place < _filePlace)
        {
            _file.Dispose();
            (_file, _filePlace) = (_open!().File, 0);
        }
        while (_filePlace < place && _file.Read(_chunk, 0, (int)Math.Min(_chunk.Length, place - _filePlace)) is > 0 and var read)
            _filePlace += read;
        return _file;
    }

    public override void Flush() => throw new NotImplementedException();
    public override void SetLength(long value) => throw new NotImplementedException();
    public override void Write(byte[] buffer, int offset, int count) => throw new NotImplementedException();

    protected override void Dispose(bool disposing)
    {
        if (disposing)
        {
            _file?.Dispose();
            _package?.Dispose();
        }
        _open = null;
        base.Dispose(disposing);
    }
}
