namespace Vela.Client.Core.Net;

/// <summary>
/// How messages lie in the stream between client and game server: every mark byte in a message is followed by a zero,
/// and two marks end it. A message is its id, one byte, and its body.
/// </summary>
public static class FrameCodec
{
    internal const byte Mark = 0xEE;

    /// <summary>Adds the message to the stream.</summary>
    public static void Write(BufferData stream, ReadOnlySpan<byte> message)
    {
        var room = stream.Room(message.Length + message.Count(Mark) + 2);
        var written = 0;
        int plain;
        while ((plain = message.IndexOf(Mark)) >= 0)
        {
            message[..++plain].CopyTo(room[written..]);
            written += plain;
            room[written++] = 0;
            message = message[plain..];
        }
        message.CopyTo(room[written..]);
        written += message.Length;
        room[written++] = Mark;
        room[written++] = Mark;
        stream.Grow(written);
    }
}

/// <summary>Takes the messages out of a stream that comes in any pieces.</summary>
public sealed class FrameReader(int capacity = 256)
{
    /// <summary>A longer message is none: the other side is broken or means harm.</summary>
    public const int LongestMessage = 0x280000;

    readonly BufferData _message = new(capacity);
    bool _marked; // the last byte was a mark, and the next one tells what it means

    /// <summary>Holds the last message from its start on, until the next call of <see cref="Next"/>.</summary>
    public byte[] Data => _message.Data;

    /// <summary>The stream cannot be read any further.</summary>
    public bool Overflowed { get; private set; }

    public void Reset()
    {
        _message.Clear();
        _marked = Overflowed = false;
    }

    /// <summary>
    /// Reads on in <paramref name="stream"/> up to the end of a message, which may be empty;
    /// false when the bytes end first.
    /// </summary>
    public bool Next(ref ReadOnlySpan<byte> stream, out int length)
    {
        length = 0;
        if (stream.Length <= LongestMessage)
            _message.Room(stream.Length); // at once: a long message would make it grow again and again
        while (!stream.IsEmpty && !Overflowed)
        {
            if (_marked)
            {
                _marked = false;
                var next = stream[0];
                if (next == FrameCodec.Mark)
                {
                    stream = stream[1..];
                    length = _message.Length;
                    _message.Clear();
                    return true;
                }
                Append([FrameCodec.Mark]);
                if (next == 0)
                    stream = stream[1..];
                continue;
            }

            var plain = stream.IndexOf(FrameCodec.Mark);
            _marked = plain >= 0;
            if (plain < 0)
                plain = stream.Length;
            Append(stream[..plain]);
            stream = stream[(_marked ? plain + 1 : plain)..];
        }
        return false;
    }

    void Append(ReadOnlySpan<byte> bytes)
    {
        if (_message.Length + bytes.Length > LongestMessage)
            Overflowed = true;
        else
            _message.Append(bytes);
    }
}
