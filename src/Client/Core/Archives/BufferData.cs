namespace Vela.Client.Core;

/// <summary>Bytes that are gathered and taken as a whole; it grows by doubling and keeps its size.</summary>
public sealed class BufferData(int capacity = 256)
{
    public byte[] Data { get; private set; } = new byte[capacity];
    public int Length { get; private set; }
    public ReadOnlySpan<byte> Content => Data.AsSpan(0, Length);

    public void Clear() => Length = 0;

    /// <summary>Drops what lies behind the first <paramref name="length"/> bytes.</summary>
    public void Cut(int length) => Length = length;

    public void Append(ReadOnlySpan<byte> bytes)
    {
        bytes.CopyTo(Room(bytes.Length));
        Length += bytes.Length;
    }

    /// <summary>Space behind the content; <see cref="Grow"/> makes what was written there part of it.</summary>
    public Span<byte> Room(int count)
    {
        if (Length + count > Data.Length)
        {
            var grown = new byte[Math.Max(Data.Length * 2, Length + count)];
            Content.CopyTo(grown);
            Data = grown;
        }
        return Data.AsSpan(Length, count);
    }

    public void Grow(int count) => Length += count;
}
