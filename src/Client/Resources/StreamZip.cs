/*
 * Packs in one go in memory and unpacks piece by piece, both through the native liblzma. Zip
 * writes the header itself and lets Lzma.Encode add the raw data behind it. Unzip checks the
 * header, then hands Lzma.Decode everything from the first byte on, because the native decoder
 * reads the header again. Failures of the native calls come out of Check as InvalidDataException.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Vela.Client;

/// <summary>
/// Packs and unpacks streams as LZMA-alone: five bytes of properties, the unpacked length in eight, then the data without an end marker.
/// </summary>
public static partial class StreamZip
{
    /// <summary>More than any file of the game. A length beyond it is a broken or hostile file, which must not fill disk or memory.</summary>
    const long MostUnpacked = 512L << 20;

    /// <summary>
    /// One byte of properties, four of dictionary size and eight of length.
    /// </summary>
    const int HeaderSize = 13;
    /// <summary>
    /// 8 MiB. It goes into the header and into the encoder's options, and the two must agree, or
    /// the decoder may keep too little history.
    /// </summary>
    const uint DictionarySize = 8 << 20;
    const int LiteralContextBits = 3, PositionBits = 2;

    /// <summary>Packs what is left of the input.</summary>
    public static void Zip(Stream inStream, Stream outStream)
    {
        using var left = new MemoryStream();
        inStream.CopyTo(left);
        var data = left.GetBuffer().AsSpan(0, (int)left.Length);

        // For 300 bytes of input this is 13 + 300 + 100 + 128 = 541. If the room were too small,
        // the encoder would return an error and Check would throw.
        var packed = new byte[HeaderSize + data.Length + data.Length / 3 + 128]; // room for what can't be made smaller
        // The format's formula is (position bits * 5 + literal position bits) * 9 + literal
        // context bits. The middle one is zero here, so this gives 2 * 45 + 3 = 93.
        packed[0] = PositionBits * 5 * 9 + LiteralContextBits;
        BinaryPrimitives.WriteUInt32LittleEndian(packed.AsSpan(1), DictionarySize);
        BinaryPrimitives.WriteInt64LittleEndian(packed.AsSpan(5), data.Length);
        outStream.Write(packed, 0, HeaderSize + Lzma.Encode(data, packed.AsSpan(HeaderSize)));
    }

    public static void Unzip(Stream inStream, Stream outStream)
    {
        var input = new byte[1 << 16];
        // Asks for at least the header but may fill the whole buffer; count tells Decode how much
        // is there already.
        var count = inStream.ReadAtLeast(input, HeaderSize, throwOnEndOfStream: false);
        if (count < 5)
            throw new InvalidDataException("input .lzma is too short");
        if (count < HeaderSize)
            throw new InvalidDataException("Can't Read 1");
        var length = BinaryPrimitives.ReadInt64LittleEndian(input.AsSpan(5));
        // The format marks an unknown length with eight bytes of 0xFF, which read as -1, so such
        // files are refused too.
        if (length is < 0 or > MostUnpacked)
            throw new InvalidDataException($"the .lzma claims {length} bytes");
        // For a length of zero nothing is written, and whatever follows the header is not looked
        // at.
        if (length > 0)
            Lzma.Decode(input, count, inStream, outStream);
    }

    static unsafe partial class Lzma
    {
        const string Library = GameResource.NativeLibraries.Lzma;
        const ulong Lzma1WithoutEndMarker = 0x4000000000000002, NoMoreFilters = ulong.MaxValue;
        /// <summary>
        /// 256 MiB. The input names its own dictionary size, and a huge one makes the decoder
        /// return an error instead of allocating it.
        /// </summary>
        const ulong MostMemory = 256 << 20;
        const int Ok = 0, StreamEnd = 1;
        const int Run = 0, Finish = 3;

        /// <summary>
        /// An explicit static constructor runs before the first method of this class, so Use comes
        /// ahead of each native call.
        /// </summary>
        static Lzma() => GameResource.NativeLibraries.Use();

        /// <summary>
        /// Native code reads this by offset, so order, types and total size must match
        /// lzma_options_lzma. The private fields only keep their places and stay zero.
        /// </summary>
        [StructLayout(LayoutKind.Sequential)]
        struct Options
        {
            public uint DictionarySize;
            void* _presetDictionary;
            uint _presetDictionarySize;
            public uint LiteralContextBits, LiteralPositionBits, PositionBits, Mode, FastBytes, MatchFinder;
            fixed uint _rest[17];
        }

        [StructLayout(LayoutKind.Sequential)]
        struct Filter
        {
            public ulong Id;
            public Options* Options;
        }

        /// <summary>
        /// Laid out as lzma_stream. The rest holds the decoder's internal pointer, among others,
        /// and must be zero before the decoder is set up.
        /// </summary>
        [StructLayout(LayoutKind.Sequential)]
        struct Coder
        {
            public byte* NextIn;
            public nuint AvailableIn;
            public ulong TotalIn;
            public byte* NextOut;
            public nuint AvailableOut;
            public ulong TotalOut;
            fixed ulong _rest[11];
        }

        public static int Encode(ReadOnlySpan<byte> data, Span<byte> packed)
        {
            var options = new Options
            {
                DictionarySize = StreamZip.DictionarySize,
                LiteralContextBits = StreamZip.LiteralContextBits,
                PositionBits = StreamZip.PositionBits,
                Mode = 2, // the thorough one
                FastBytes = 128,
                MatchFinder = 0x14, // bt4
            };
            var filters = stackalloc Filter[] { new() { Id = Lzma1WithoutEndMarker, Options = &options }, new() { Id = NoMoreFilters } };
            // Goes in as the position at which to start writing and comes back as the end of the
            // packed data.
            nuint size = 0;
            fixed (byte* from = data, to = packed)
                Check(lzma_raw_buffer_encode(filters, null, from, (nuint)data.Length, to, &size, (nuint)packed.Length), Ok);
            return (int)size;
        }

        /// <param name="input">Buffer for the input; its first <paramref name="count"/> bytes are read already.</param>
        public static void Decode(byte[] input, int count, Stream more, Stream outStream)
        {
            var output = new byte[1 << 16];
            var coder = new Coder();
            Check(lzma_alone_decoder(&coder, MostMemory), Ok);
            try
            {
                fixed (byte* from = input, to = output)
                {
                    int result;
                    do
                    {
                        // Refills only when all input is used. In the first pass TotalIn is still
                        // zero, so the bytes that Unzip read are taken before the stream is asked
                        // for more.
                        if (coder.AvailableIn == 0)
                        {
                            if (coder.TotalIn > 0)
                                count = more.Read(input);
                            coder.NextIn = from;
                            coder.AvailableIn = (nuint)count;
                        }
                        coder.NextOut = to;
                        coder.AvailableOut = (nuint)output.Length;
                        // A count of zero means that the input has ended. Without Finish and
                        // further progress the decoder returns an error rather than Ok, so a file
                        // cut short leaves the loop.
                        result = lzma_code(&coder, count == 0 ? Finish : Run);
                        // Writes only what this pass produced: with 65000 of 65536 bytes still
                        // free, that is 536. It happens before the result is judged, so the output
                        // can hold a part of the content when Check throws.
                        outStream.Write(output, 0, output.Length - (int)coder.AvailableOut);
                    }
                    while (result == Ok);
                    Check(result, StreamEnd);
                }
            }
            finally
            {
                // Frees the decoder's native memory, also when reading, writing or Check throws.
                lzma_end(&coder);
            }
        }

        static void Check(int result, int expected)
        {
            if (result != expected)
                throw new InvalidDataException($"the .lzma is broken or ends early ({result})");
        }

        [LibraryImport(Library)]
        private static partial int lzma_raw_buffer_encode(Filter* filters, void* allocator, byte* from, nuint fromSize, byte* to, nuint* position, nuint toSize);
        [LibraryImport(Library)]
        private static partial int lzma_alone_decoder(Coder* coder, ulong mostMemory);
        [LibraryImport(Library)]
        private static partial int lzma_code(Coder* coder, int action);
        [LibraryImport(Library)]
        private static partial void lzma_end(Coder* coder);
    }
}
