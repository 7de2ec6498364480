using System.Buffers.Binary;

namespace Vela.Client;

/// <summary>A small message of numbers behind its length, as the server list asks for states.</summary>
public sealed class ByteArray
{
    public const int maxDataBytes = 1024;

    public byte[] m_pData { get; } = new byte[maxDataBytes];

    /// <summary>Bytes written so far; after <see cref="WriteEnd"/> the bytes to send.</summary>
    public int m_nCurPosi { get; private set; }

    public void WriteInt(int iVal)
    {
        BinaryPrimitives.WriteInt32LittleEndian(m_pData.AsSpan(m_nCurPosi), iVal);
        m_nCurPosi += sizeof(int);
    }

    /// <summary>Puts the length in front. False when there is no room for it.</summary>
    public bool WriteEnd()
    {
        var length = m_nCurPosi;
        if (length > maxDataBytes - sizeof(int))
            return false;
        m_pData.AsSpan(0, length).CopyTo(m_pData.AsSpan(sizeof(int)));
        m_nCurPosi = 0;
        WriteInt(length);
        m_nCurPosi += length;
        return true;
    }
}
