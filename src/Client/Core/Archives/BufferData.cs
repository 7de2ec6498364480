namespace Vela.Client.Core;

/// <summary>Bytes of which a first part may be used up already.</summary>
public sealed class BufferData
{
    public BufferData(int capacity)
    {
        Data = new byte[capacity];
        Capacity = capacity;
    }

    /// <summary>Takes over an array with <paramref name="size"/> bytes from <paramref name="offset"/> on.</summary>
    public BufferData(byte[] data, int size, int offset)
    {
        Data = data;
        Offset = offset;
        Length = Capacity = offset + size;
    }

    public byte[] Data { get; set; }
    /// <summary>First byte not used yet.</summary>
    public int Offset { get; set; }
    /// <summary>End of the valid bytes.</summary>
    public int Length { get; set; }
    public int Capacity { get; set; }
    public int Size => Length - Offset;

    public void Rewind() => Offset = Length = 0;

    /// <summary>Moves what is left to the start.</summary>
    public void RewindData()
    {
        Data.AsSpan(Offset, Size).CopyTo(Data);
        Length = Size;
        Offset = 0;
    }
}
