using static Vela.GameResource.PhysFS_DLL;

namespace Vela.GameResource;

/// <summary>A file of the packaged tree, compressed or not. Written is only into the folder that was set for it.</summary>
public sealed class PhysFSFileStream : Stream
{
    /// <summary>More than any file of the game: a package that claims more is broken, and must not fill the memory, nor a download that has no end the disk.</summary>
    const long MostBytes = 512L << 20;

    readonly int _session = PhysFS.Session;
    readonly nint pHandle;

    public PhysFSFileStream(string fileName, PhysFSFileMode mode, long bufferSize = 0)
    {
        if (PHYSFS_isInit() != 0)
            pHandle = mode switch
            {
                PhysFSFileMode.Read => PHYSFS_openRead(fileName),
                PhysFSFileMode.Write => PHYSFS_openWrite(fileName),
                PhysFSFileMode.Append => PHYSFS_openAppend(fileName),
                _ => throw new PhysFSException("Invalid FileMode specified"),
            };
        if (pHandle == 0 || PHYSFS_setBuffer(pHandle, (ulong)bufferSize) == 0)
            throw new PhysFSException($"{fileName}: {PhysFS.LastError}");
    }

    ~PhysFSFileStream() => Dispose(false);

    public bool Closed { get; private set; }

    // Files of an earlier session were closed with it.
    bool IsOpen => pHandle != 0 && !Closed && _session == PhysFS.Session && PHYSFS_isInit() != 0;
    nint File => IsOpen ? pHandle : throw new ObjectDisposedException(nameof(PhysFSFileStream));

    public override bool CanRead => !Closed;
    public override bool CanSeek => !Closed;
    public override bool CanWrite => !Closed;
    public override long Length => Believed(Checked(PHYSFS_fileLength(File)));
    public override long Position { get => Checked(PHYSFS_tell(File)); set => Seek(value, SeekOrigin.Begin); }

    public override long Seek(long offset, SeekOrigin origin)
    {
        if (origin != SeekOrigin.Begin)
            throw new PhysFSException("Only seek origin of \"Begin\" is supported");
        if (offset < 0 || PHYSFS_seek(File, (ulong)offset) == 0)
            throw new PhysFSException();
        return offset;
    }

    public override int Read(byte[] buffer, int offset, int count) => Read(buffer.AsSpan(offset, count));

    public override unsafe int Read(Span<byte> buffer)
    {
        fixed (byte* to = buffer)
            return (int)Checked(PHYSFS_read(File, to, 1, (uint)buffer.Length));
    }

    public override void Write(byte[] buffer, int offset, int count) => Write(buffer.AsSpan(offset, count));

    public override unsafe void Write(ReadOnlySpan<byte> buffer)
    {
        fixed (byte* from = buffer)
            if (PHYSFS_write(File, from, 1, (uint)buffer.Length) != buffer.Length)
                throw new PhysFSException();
    }

    internal static long Believed(long length) => length <= MostBytes ? length : throw new PhysFSException($"a file that claims {length} bytes");
    static long Checked(long result) => result >= 0 ? result : throw new PhysFSException();

    public override void Flush()
    {
        if (PHYSFS_flush(File) == 0)
            throw new PhysFSException();
    }

    public override void SetLength(long value) => throw new NotSupportedException("SetLength method not supported in PhysFSFileStream objects.");

    protected override void Dispose(bool disposing)
    {
        // What was written last may not find room any more. The file stays open then, and a second try may do better.
        if (IsOpen && PHYSFS_close(pHandle) == 0 && disposing)
            throw new PhysFSException();
        Closed = true;
        base.Dispose(disposing);
        GC.SuppressFinalize(this);
    }
}
