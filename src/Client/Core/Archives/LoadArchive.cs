using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Vela.Client.Core;

/// <summary>
/// Reads the body of a message, little-endian. A read that finds too few bytes answers false
/// and leaves its output as it was; the message is then dropped.
/// </summary>
public sealed class LoadArchive : Archive
{
    [ThreadStatic] static LoadArchive? _shared;

    LoadArchive() { }

    /// <summary>Reads the array itself.</summary>
    public LoadArchive(byte[] data, int length) => Attach(data, length, position: 0);

    /// <summary>Reads a copy of a part of the array.</summary>
    public LoadArchive(byte[] data, int start, int length) : this(data.AsSpan(start, length).ToArray(), length) { }

    /// <summary>Reads a copy of memory outside the runtime.</summary>
    public LoadArchive(nint address, int length) : this(new byte[length], length) => Marshal.Copy(address, m_pData, 0, length);

    /// <summary>The one reader of this thread. Every <see cref="Load(byte[], int)"/> points it elsewhere.</summary>
    public static LoadArchive ar => _shared ??= new LoadArchive();

    public static LoadArchive Load(byte[] data, int length) => Load(data, 0, length);

    /// <param name="end">Index behind the last readable byte, not a count.</param>
    public static LoadArchive Load(byte[] data, int offset, int end)
    {
        ar.Attach(data, end, offset);
        ar.HasNoNumber = false;
        return ar;
    }

    public bool ReadUInt32(ref uint value) => Read(ref value);
    public bool ReadInt32(ref int value) => Read(ref value);
    public bool ReadUInt64(ref ulong value) => Read(ref value);
    public bool ReadInt64(ref long value) => Read(ref value);

    /// <summary>What was read has "not a number", or infinity, in the place of one. No honest program writes that.</summary>
    public bool HasNoNumber { get; private set; }

    public bool ReadFloat(ref float value)
    {
        var isRead = Read(ref value);
        HasNoNumber |= !float.IsFinite(value);
        return isRead;
    }

    public bool ReadDouble(ref double value)
    {
        var isRead = Read(ref value);
        HasNoNumber |= !double.IsFinite(value);
        return isRead;
    }

    // 8 and 16 bits widen to what the messages keep them in.

    public bool ReadUInt8(ref uint value)
    {
        byte read = 0;
        if (!Read(ref read))
            return false;
        value = read;
        return true;
    }

    /// <summary>0 to 255: the protocol has no negative bytes.</summary>
    public bool ReadInt8(ref int value)
    {
        byte read = 0;
        if (!Read(ref read))
            return false;
        value = read;
        return true;
    }

    public bool ReadUInt16(ref uint value)
    {
        ushort read = 0;
        if (!Read(ref read))
            return false;
        value = read;
        return true;
    }

    public bool ReadInt16(ref int value)
    {
        short read = 0;
        if (!Read(ref read))
            return false;
        value = read;
        return true;
    }

    /// <summary>UTF-8 text behind its length, which counts the closing zero.</summary>
    public bool ReadString(ref string value)
    {
        uint length = 0;
        if (!ReadUInt32(ref length) || length == 0 || !Take(length, out var bytes))
            return false;
        value = Text(bytes[..^1]);
        return true;
    }

    /// <summary>Short texts that were read before, each at the place of its hash: skills, effects and kinds of beasts come again and again.</summary>
    static readonly string?[] Known = new string?[512];

    /// <summary>The role has left: names of its world are among them.</summary>
    public static void ForgetTexts() => Array.Clear(Known);

    static string Text(ReadOnlySpan<byte> bytes)
    {
        const int mostLetters = 32;
        if (bytes.Length > mostLetters)
            return Encoding.UTF8.GetString(bytes);
        var hash = 0;
        foreach (var letter in bytes)
            hash = hash * 31 + letter;
        ref var known = ref Known[hash & Known.Length - 1];
        return known is { } text && Ascii.Equals(bytes, text) ? text : known = Encoding.UTF8.GetString(bytes);
    }

    public bool ReadUTF8String(ref string value) => ReadString(ref value);

    /// <summary>UTF-8 text up to the next zero.</summary>
    public bool ReadStringNoLen(ref string value)
    {
        var length = Rest.IndexOf((byte)0);
        if (length < 0)
            return false;
        Take((uint)length + 1, out var bytes);
        value = Encoding.UTF8.GetString(bytes[..^1]);
        return true;
    }

    public bool ReadUTF8StringNoLen(ref string value) => ReadStringNoLen(ref value);

    /// <summary>UTF-16 text behind its length in bytes, which counts the closing zero.</summary>
    public bool ReadWideStr(ref string value)
    {
        uint length = 0;
        return ReadUInt32(ref length) && length > 1 && ReadUnicodeLen(ref value, (int)length);
    }

    /// <summary>UTF-16 text in a field of <paramref name="count"/> bytes, ended early by a zero.</summary>
    public bool ReadUnicodeLen(ref string value, int count)
    {
        if (!Take((uint)count, out var bytes))
            return false;
        var units = MemoryMarshal.Cast<byte, char>(bytes);
        var length = units.IndexOf('\0');
        value = new string(length < 0 ? units : units[..length]);
        return true;
    }

    /// <summary>UTF-16 text up to the next zero.</summary>
    public bool ReadWideStrNoLen(ref string value)
    {
        var length = MemoryMarshal.Cast<byte, char>(Rest).IndexOf('\0');
        return length >= 0 && ReadUnicodeLen(ref value, length * 2 + 2);
    }

    public bool ReadObject(ref ObjectID value)
    {
        if (!Take(8, out var bytes))
            return false;
        value = new ObjectID(MemoryMarshal.Read<uint>(bytes), MemoryMarshal.Read<uint>(bytes[4..]));
        return true;
    }

    public bool ReadUserData(ref byte[] value)
    {
        uint length = 0;
        return ReadUInt32(ref length) && ReadUserDataNoLen(ref value, (int)length);
    }

    public bool ReadUserDataNoLen(ref byte[] value, int count)
    {
        if (!Take((uint)count, out var bytes))
            return false;
        value = bytes.ToArray();
        return true;
    }

    bool Read<T>(ref T value) where T : unmanaged
    {
        if (!Take((uint)Unsafe.SizeOf<T>(), out var bytes))
            return false;
        value = MemoryMarshal.Read<T>(bytes);
        return true;
    }

    ReadOnlySpan<byte> Rest => m_pData.AsSpan(m_nCurPosi, Math.Max(0, m_nLength - m_nCurPosi));

    bool Take(uint count, out ReadOnlySpan<byte> bytes)
    {
        bytes = Rest;
        if (count > bytes.Length)
            return false;
        bytes = bytes[..(int)count];
        m_nCurPosi += (int)count;
        return true;
    }
}
