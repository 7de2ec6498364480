/*
 * Tests QuickLz packing at levels 1 and 3 against fixed blocks, by round trips over random data,
 * and with damaged blocks. Sample makes the random input, Pack cuts the output buffer to the
 * length QuickLz reports, and Unpack sizes its array from the block's header. The random tests use
 * the level as seed, so a failing round comes back on the next run.
 */
using Vela.Client.Core.Net;

namespace Vela.Client.Tests;

public class QuickLzTests
{
    const string Thrice = "abcabcabcabcabcabcabcabc";

    // Flags, packed size, plain size; then 3 plain bytes, a repeat of 17, 4 plain bytes.
    [TestCase(1, Thrice, "45 10 18  08 00 00 80  61 62 63  7F 45  63 61 62 63")]
    [TestCase(3, Thrice, "4D 10 18  08 00 00 80  61 62 63  FA 00  63 61 62 63")]
    [TestCase(1, "abc", "44 06 03  61 62 63")]
    [TestCase(3, "", "4C 03 00")]
    public void KnownBlocks(int level, string text, string hex)
    {
        var plain = System.Text.Encoding.ASCII.GetBytes(text);
        var block = Convert.FromHexString(hex.Replace(" ", ""));
        // The first block adds up to its packed size 0x10: 3 header bytes, 4 control bytes, 3
        // plain, 2 for the repeat and 4 plain. "abc" is stored as it is behind 3 header bytes,
        // which gives 6.
        Assert.That(Unpack(block), Is.EqualTo(plain));
        Assert.That(Pack(plain, level), Is.EqualTo(block));
    }

    [Test]
    public void LongHeaderTellsSizesInFourBytes()
    {
        // 70000 does not fit in two bytes. The long header has one flag byte and two four-byte
        // sizes, hence the offsets 1 and 5.
        var block = Pack(new byte[70000], level: 1);
        Assert.That(block[0], Is.EqualTo(0x47));
        Assert.That(BitConverter.ToInt32(block, 1), Is.EqualTo(block.Length));
        Assert.That(BitConverter.ToInt32(block, 5), Is.EqualTo(70000));
        Assert.That(block, Has.Length.LessThan(2000));
    }

    [Test]
    public void EverythingComesBackAsItWas([Values(1, 3)] int level)
    {
        var random = new Random(level);
        for (var round = 0; round < 3000; round++)
        {
            var plain = Sample(random, most: round % 500 == 0 ? 400_000 : 5000);
            var block = Pack(plain, level);
            Assert.That(block, Has.Length.LessThanOrEqualTo(plain.Length + QuickLz.MostHeader));
            Assert.That(Unpack(block).AsSpan().SequenceEqual(plain), $"round {round}, {plain.Length} bytes");
        }
    }

    [Test]
    public void DamagedBlocksAreRefusedOrReadWithinBounds([Values(1, 3)] int level)
    {
        var random = new Random(level);
        var refused = 0;
        for (var round = 0; round < 20000; round++)
        {
            var block = Pack(Sample(random, most: 400), level);
            // One to four bytes are overwritten, and then up to half of the block is cut off. Even
            // empty input packs to a 3-byte header, so there is a byte to hit.
            for (var i = random.Next(1, 5); i > 0; i--)
                block[random.Next(block.Length)] = (byte)random.Next(256);
            block = block[..random.Next(block.Length / 2, block.Length + 1)];
            try
            {
                // A damaged header can claim a huge size; such blocks are skipped before Unpack
                // allocates for them. Only InvalidDataException counts as a refusal, and any other
                // exception fails the test.
                if (QuickLz.UnpackedSize(block) < 0xFFFF)
                    Unpack(block);
            }
            catch (InvalidDataException)
            {
                refused++;
            }
        }
        Assert.That(refused, Is.GreaterThan(1000));
    }

    /// <summary>Noise, runs, and repeats from near and far.</summary>
    static byte[] Sample(Random random, int most)
    {
        var bytes = new byte[random.Next(4) == 0 ? random.Next(40) : random.Next(most)];
        // Between 1 and 256 different byte values; few letters make chance repeats frequent.
        var letters = 1 << random.Next(9);
        for (var i = 0; i < bytes.Length;)
        {
            // At least 1, so the loop moves on, and never past the end of the array.
            var length = Math.Min(random.Next(1, random.Next(2, 400)), bytes.Length - i);
            switch (random.Next(3))
            {
                case 0 when i > 0:
                    var from = random.Next(i);
                    // Copied byte by byte because source and target may overlap: with i = 5 and
                    // from = 4 the last byte is repeated length times.
                    for (var j = 0; j < length; j++)
                        bytes[i + j] = bytes[from + j];
                    break;
                case 1:
                    bytes.AsSpan(i, length).Fill((byte)random.Next(letters));
                    break;
                default:
                    for (var j = 0; j < length; j++)
                        bytes[i + j] = (byte)random.Next(letters);
                    break;
            }
            i += length;
        }
        return bytes;
    }

    static byte[] Pack(byte[] plain, int level)
    {
        var block = new byte[plain.Length + QuickLz.MostHeader];
        return block[..QuickLz.Pack(plain, block, level)];
    }

    static byte[] Unpack(byte[] block)
    {
        var plain = new byte[QuickLz.UnpackedSize(block)];
        QuickLz.Unpack(block, plain);
        return plain;
    }
}
