using Vela.Client;

namespace Vela.GameResource;

/// <summary>
/// Reads a file of the packaged tree from a chunk that it holds, so that small reads and short ways back cost nothing. When
/// there is no such file it can't be read, which is logged.
/// </summary>
public sealed class PakqStream : Stream
{
    readonly PhysFSFileStream? _file;
    readonly byte[] _chunk = [];
    long _start, _position;
    int _length;

    /// <param name="chunk">Kilobytes.</param>
    public PakqStream(string file, int chunk)
    {
        try
        {
            _file = new(file);
            Length = _file.Length;
            _chunk = new byte[chunk << 10];
        }
        catch (PhysFSException e)
        {
            LogHelper.Error($"Open Z Stream Failed  file:{file}: {e.Message}");
        }
    }

    public override bool CanRead => _file is not null;
    public override bool CanSeek => true;
    public override bool CanWrite => false;
    public override long Length { get; }
    public override long Position { get => _position; set => Seek(value, SeekOrigin.Begin); }

    /// <summary>From the end it counts back.</summary>
    public override long Seek(long offset, SeekOrigin origin)
    {
        var target = origin switch { SeekOrigin.Current => _position + offset, SeekOrigin.End => Length - offset, _ => offset };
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

    /// <summary>Has the chunk hold the byte at the position; false at the end.</summary>
    bool Refill()
    {
        if (_position >= _start && _position < _start + _length)
            return true;
        if (_file is null || _position >= Length)
            return false;
        _file.Position = _start = _position;
        _length = _file.ReadAtLeast(_chunk, _chunk.Length, throwOnEndOfStream: false);
        return _length > 0;
    }

    public override void Flush() { }
    public override void SetLength(long value) => throw new NotSupportedException();
    public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();

    protected override void Dispose(bool disposing)
    {
        if (disposing)
            _file?.Dispose();
        base.Dispose(disposing);
    }
}
