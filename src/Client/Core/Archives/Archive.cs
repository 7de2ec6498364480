namespace Vela.Client.Core;

/// <summary>A place in an array of bytes. All numbers there are little-endian, as the machine's own.</summary>
public abstract class Archive
{
    protected byte[] m_pData = [];
    protected int m_nLength;
    protected int m_nCurPosi;

    public byte[] GetData() => m_pData;
    /// <summary>End of the usable bytes, counted from the array's start.</summary>
    public int GetLength() => m_nLength;
    /// <summary>Where the next item is.</summary>
    public int GetOffset() => m_nCurPosi;

    public bool Seek(int position)
    {
        if (position < 0 || position > m_nLength)
            return false;
        m_nCurPosi = position;
        return true;
    }

    public void IncPosi(int count)
    {
        if (!Seek(m_nCurPosi + count))
            throw new ArgumentOutOfRangeException(nameof(count), count, "beyond the end of the archive");
    }

    protected void Attach(byte[] data, int length, int position)
    {
        m_pData = data;
        m_nLength = length;
        m_nCurPosi = position;
    }
}
