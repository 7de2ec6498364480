using System.Buffers;
using System.Buffers.Binary;

namespace Vela.Client.Core.Net;

/// <summary>
/// Blocks in the QuickLZ format, levels 1 and 3.
/// A block is a header and then groups of up to 31 items. Each group begins with a word that has a bit for every item:
/// clear for a plain byte, set for a repeat of earlier bytes. Level 1 names their place by the hash of the three bytes
/// there, level 3 by the distance.
/// </summary>
public static class QuickLz
{
    /// <summary>A packed block is at most this much larger than its content.</summary>
    public const int MostHeader = 9;

    const int ShortHeader = 3;
    const int ShortestForLongHeader = 216;
    const int PackedFlag = 1, LongHeaderFlag = 2, AlwaysFlag = 64;

    const int GroupSize = 31;
    const uint GroupEnd = 1u << GroupSize;

    const int Hashes = 4096;
    const int ShortestRepeat = 3; // also the least distance
    // Decoders copy the last bytes without looking for repeats.
    const int PlainBytesAtEnd = 4, LastRepeatStart = 11;

    /// <summary>How many bytes a block holds, as its header says.</summary>
    public static uint UnpackedSize(ReadOnlySpan<byte> block)
    {
        if (block.IsEmpty || block.Length < HeaderSize(block))
            throw new InvalidDataException("no header");
        return HeaderSize(block) == MostHeader ? BinaryPrimitives.ReadUInt32LittleEndian(block[5..]) : block[2];
    }

    /// <summary>Fills <paramref name="target"/>, which must have the size that the header tells.</summary>
    /// <exception cref="InvalidDataException">The block is damaged.</exception>
    public static void Unpack(ReadOnlySpan<byte> block, Span<byte> target)
    {
        try
        {
            var content = block[HeaderSize(block)..];
            var level = block[0] >> 2 & 3;
            if ((block[0] & PackedFlag) == 0)
                content[..target.Length].CopyTo(target);
            else if (level is 1 or 3)
                UnpackItems(content, target, level);
            else
                throw new InvalidDataException($"level {level}");
        }
        catch (Exception e) when (e is ArgumentOutOfRangeException or IndexOutOfRangeException)
        {
            throw new InvalidDataException("the block ends too early or points outside", e);
        }
    }

    /// <summary>
    /// Writes a block with the bytes of <paramref name="source"/> and returns its size; bytes that don't shrink are stored.
    /// <paramref name="target"/> needs room for the source and <see cref="MostHeader"/> more.
    /// </summary>
    public static int Pack(ReadOnlySpan<byte> source, Span<byte> target, int level)
    {
        var header = source.Length < ShortestForLongHeader ? ShortHeader : MostHeader;
        var packed = PackItems(source, target.Slice(header, source.Length), level);
        var size = header + (packed > 0 ? packed : source.Length);
        if (packed == 0)
            source.CopyTo(target[header..]);

        target[0] = (byte)(AlwaysFlag | level << 2 | (packed > 0 ? PackedFlag : 0));
        if (header == ShortHeader)
        {
            target[1] = (byte)size;
            target[2] = (byte)source.Length;
        }
        else
        {
            target[0] |= LongHeaderFlag;
            BinaryPrimitives.WriteInt32LittleEndian(target[1..], size);
            BinaryPrimitives.WriteInt32LittleEndian(target[5..], source.Length);
        }
        return size;
    }

    static int HeaderSize(ReadOnlySpan<byte> block) => (block[0] & LongHeaderFlag) != 0 ? MostHeader : ShortHeader;

    static void UnpackItems(ReadOnlySpan<byte> from, Span<byte> to, int level)
    {
        var places = new Places(stackalloc int[level == 1 ? Hashes : 0], []);
        var read = 0;
        var written = 0;
        var kinds = 1u; // of the items left in this group, closed by a set bit
        while (written < to.Length)
        {
            if (kinds == 1)
            {
                kinds = BinaryPrimitives.ReadUInt32LittleEndian(from[read..]);
                read += 4;
                if (kinds < GroupEnd)
                    throw new InvalidDataException("a group without end");
            }

            var plain = Math.Min(BitOperations.TrailingZeroCount(kinds), to.Length - written);
            from.Slice(read, plain).CopyTo(to[written..]);
            kinds >>= plain;
            read += plain;
            written += plain;
            if (kinds == 1 || written == to.Length)
                continue;

            kinds >>= 1;
            int place, length;
            if (level == 1)
            {
                read += ReadHash(from[read..], out var hash, out length);
                place = places.Find(to, written, hash);
            }
            else
            {
                read += ReadDistance(from[read..], out var distance, out length);
                place = written - distance;
            }
            if (place < 0 || place >= written || length < ShortestRepeat)
                throw new InvalidDataException("a repeat of nothing");
            Repeat(to, place, written, length);
            if (level == 1)
                places.Pass(to, written, length);
            written += length;
        }
    }

    static void Repeat(Span<byte> bytes, int place, int position, int length)
    {
        var target = bytes.Slice(position, length);
        if (position - place >= length)
        {
            bytes.Slice(place, length).CopyTo(target);
            return;
        }
        for (var i = 0; i < length; i++) // what is repeated grows meanwhile
            target[i] = bytes[place + i];
    }

    /// <summary>The size of the items, or 0 when storing the bytes is shorter.</summary>
    static int PackItems(ReadOnlySpan<byte> from, Span<byte> to, int level)
    {
        const int MostForNextItem = 4 + 4; // with a new group
        var chains = level == 3 ? ArrayPool<int>.Shared.Rent(from.Length) : [];
        var places = new Places(stackalloc int[Hashes], chains);
        var written = 0;
        var group = 0;
        var kinds = 0u;
        var items = GroupSize;
        for (var read = 0; read < from.Length; items++)
        {
            if (written + MostForNextItem > to.Length)
            {
                written = 0;
                break;
            }
            if (items == GroupSize)
            {
                group = written;
                written += 4;
                items = 0;
                kinds = GroupEnd;
            }

            var length = 0;
            var place = -1;
            if (read <= from.Length - LastRepeatStart)
                place = places.FindLongest(from, read, out length);
            if (place < 0)
            {
                to[written++] = from[read++];
            }
            else
            {
                kinds |= 1u << items;
                if (level == 1)
                {
                    written += WriteHash(to[written..], Hash(from, read), length);
                    places.Pass(from, read, length);
                }
                else
                {
                    written += WriteDistance(to[written..], read - place, length);
                }
                read += length;
            }
            BinaryPrimitives.WriteUInt32LittleEndian(to[group..], kinds);
        }
        if (level == 3)
            ArrayPool<int>.Shared.Return(chains);
        return written;
    }

    // Level 1: hash and length share two bytes, longer lengths have a third.

    static int ReadHash(ReadOnlySpan<byte> from, out int hash, out int length)
    {
        int word = BinaryPrimitives.ReadUInt16LittleEndian(from);
        hash = word >> 4;
        length = (word & 15) + 2;
        if (length > 2)
            return 2;
        length = from[2];
        return 3;
    }

    static int WriteHash(Span<byte> to, int hash, int length)
    {
        BinaryPrimitives.WriteUInt16LittleEndian(to, (ushort)(hash << 4 | (length < 18 ? length - 2 : 0)));
        if (length < 18)
            return 2;
        to[2] = (byte)length;
        return 3;
    }

    // Level 3: distance and length share one to four bytes, and the lowest bits tell how.

    static int ReadDistance(ReadOnlySpan<byte> from, out int distance, out int length)
    {
        uint word = from[0];
        length = ShortestRepeat;
        switch (word & 3)
        {
            case 0:
                distance = (int)word >> 2;
                return 1;
            case 1:
                distance = BinaryPrimitives.ReadUInt16LittleEndian(from) >> 2;
                return 2;
            case 2:
                word = BinaryPrimitives.ReadUInt16LittleEndian(from);
                distance = (int)word >> 6;
                length += (int)word >> 2 & 15;
                return 2;
        }
        if ((word & 127) != 3)
        {
            word |= (uint)BinaryPrimitives.ReadUInt16LittleEndian(from[1..]) << 8;
            distance = (int)word >> 7;
            length = (int)(word >> 2 & 31) + 2;
            return 3;
        }
        word = BinaryPrimitives.ReadUInt32LittleEndian(from);
        distance = (int)(word >> 15);
        length += (int)(word >> 7 & 255);
        return 4;
    }

    static int WriteDistance(Span<byte> to, int distance, int length)
    {
        if (length == ShortestRepeat && distance < 1 << 6)
        {
            to[0] = (byte)(distance << 2);
            return 1;
        }
        if (length == ShortestRepeat && distance < 1 << 14)
        {
            BinaryPrimitives.WriteUInt16LittleEndian(to, (ushort)(distance << 2 | 1));
            return 2;
        }
        if (length <= 18 && distance < 1 << 10)
        {
            BinaryPrimitives.WriteUInt16LittleEndian(to, (ushort)(distance << 6 | length - 3 << 2 | 2));
            return 2;
        }
        if (length <= 33)
        {
            var word = distance << 7 | length - 2 << 2 | 3;
            BinaryPrimitives.WriteUInt16LittleEndian(to, (ushort)word);
            to[2] = (byte)(word >> 16);
            return 3;
        }
        BinaryPrimitives.WriteUInt32LittleEndian(to, (uint)distance << 15 | (uint)(length - 3) << 7 | 3);
        return 4;
    }

    static int Hash(ReadOnlySpan<byte> bytes, int place)
    {
        var three = bytes[place] | bytes[place + 1] << 8 | bytes[place + 2] << 16;
        return (three >> 12 ^ three) & Hashes - 1;
    }

    /// <summary>
    /// Where bytes with a certain hash were last. Packing and unpacking at level 1 must know the same places:
    /// those at least three bytes back, and of a repeat only its start.
    /// </summary>
    /// <param name="last">The last place of each hash, counted from 1.</param>
    /// <param name="chains">For each place the one before it with the same hash; may be empty.</param>
    ref struct Places(Span<int> last, Span<int> chains)
    {
        const int MostTries = 16;
        const int FarthestPlace = (1 << 17) - 1;

        readonly Span<int> _last = last, _chains = chains;
        int _next;

        public int Find(ReadOnlySpan<byte> bytes, int position, int hash)
        {
            EnterUpTo(position - ShortestRepeat, bytes);
            return _last[hash] - 1;
        }

        public int FindLongest(ReadOnlySpan<byte> bytes, int position, out int length)
        {
            var most = Math.Min(255, bytes.Length - PlainBytesAtEnd - position);
            var here = bytes.Slice(position, most);
            var best = -1;
            length = ShortestRepeat - 1;
            var place = Find(bytes, position, Hash(bytes, position));
            for (var tries = 0; place >= 0 && tries < MostTries && position - place < FarthestPlace; tries++)
            {
                var same = bytes.Slice(place, most).CommonPrefixLength(here);
                if (same > length)
                {
                    length = same;
                    best = place;
                }
                place = _chains.IsEmpty ? -1 : _chains[place] - 1;
            }
            return best;
        }

        /// <summary>A repeat was found at <paramref name="position"/>: the places inside it don't count.</summary>
        public void Pass(ReadOnlySpan<byte> bytes, int position, int length)
        {
            EnterUpTo(position, bytes);
            _next = position + length;
        }

        void EnterUpTo(int place, ReadOnlySpan<byte> bytes)
        {
            for (; _next <= place; _next++)
            {
                ref var last = ref _last[Hash(bytes, _next)];
                if (!_chains.IsEmpty)
                    _chains[_next] = last;
                last = _next + 1;
            }
        }
    }
}
