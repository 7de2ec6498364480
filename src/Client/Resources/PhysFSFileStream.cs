namespace Vela.GameResource;

/// <summary>Reads one file of the packaged tree, compressed or not.</summary>
public sealed class PhysFSFileStream : Stream
{
    readonly int _session = PhysFS.Session;
    nint _file;

    public PhysFSFileStream(string fileName)
    {
        if (PhysFS.Exists(fileName))
            _file = PhysFS.Native.PHYSFS_openRead(fileName);
        if (_file == 0)
            throw new PhysFSException($"{fileName}: {PhysFS.LastError}");
    }

    ~PhysFSFileStream() => Dispose(false);

    nint File => _file != 0 && _session == PhysFS.Session ? _file : throw new ObjectDisposedException(nameof(PhysFSFileStream));

    public override bool CanRead => _file != 0;
    public override bool CanSeek => _file != 0;
    public override bool CanWrite => false;
    public override long Length => Checked(PhysFS.Native.PHYSFS_fileLength(File));
    public override long Position { get => Checked(PhysFS.Native.PHYSFS_tell(File)); set => Seek(value, SeekOrigin.Begin); }

    public override long Seek(long offset, SeekOrigin origin)
    {
        if (origin != SeekOrigin.Begin)
            throw new PhysFSException("Only seek origin of \"Begin\" is supported");
        if (offset < 0 || PhysFS.Native.PHYSFS_seek(File, (ulong)offset) == 0)
            throw new PhysFSException();
        return offset;
    }

    public override int Read(byte[] buffer, int offset, int count) => Read(buffer.AsSpan(offset, count));

    public override unsafe int Read(Span<byte> buffer)
    {
        fixed (byte* to = buffer)
            return (int)Checked(PhysFS.Native.PHYSFS_read(File, to, 1, (uint)buffer.Length));
    }

    static long Checked(long result) => result >= 0 ? result : throw new PhysFSException();

    public override void Flush() { }
    public override void SetLength(long value) => throw new NotSupportedException("SetLength method not supported in PhysFSFileStream objects.");
    public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();

    protected override void Dispose(bool disposing)
    {
        // Files of an earlier session were closed with it.
        if (_file != 0 && _session == PhysFS.Session && PhysFS.Native.PHYSFS_isInit() != 0)
            PhysFS.Native.PHYSFS_close(_file);
        _file = 0;
        base.Dispose(disposing);
        GC.SuppressFinalize(this);
    }
}
