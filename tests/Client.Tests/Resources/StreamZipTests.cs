/*
 * Sends bytes through StreamZip in memory and checks that they come back unchanged, and that
 * damaged input ends in an InvalidDataException.
 */
namespace Vela.Client.Tests.Resources;

public class StreamZipTests
{
    static byte[] Run(Action<Stream, Stream> work, byte[] input)
    {
        var output = new MemoryStream();
        work(new MemoryStream(input), output);
        return output.ToArray();
    }

    [TestCase(0)]
    [TestCase(1)]
    [TestCase(300_000)]
    public void WhatIsPackedComesBack(int size)
    {
        var data = new byte[size];
        // Only the first half is random. The zeros behind it pack to almost nothing, so 300,000
        // bytes must fit in 155,000.
        new Random(1).NextBytes(data.AsSpan(0, size / 2));
        var packed = Run(StreamZip.Zip, data);

        Assert.That(packed[..13], Is.EqualTo((byte[])[0x5D, 0, 0, 0x80, 0, .. BitConverter.GetBytes((long)size)]));
        Assert.That(packed, Has.Length.LessThan(size / 2 + 5000));
        Assert.That(Run(StreamZip.Unzip, packed), Is.EqualTo(data));
    }

    /// <summary>
    /// The first two end inside the 13 header bytes: after four, and after nine, in the middle of
    /// the length.
    /// </summary>
    [TestCase("5D000080", "input .lzma is too short")]
    [TestCase("5D0000800005000000", "Can't Read 1")]
    [TestCase("5D000080000000000001000000", "4294967296")] // claims 4 GB
    [TestCase("5DFFFFFFFF050000000000000000", "broken")] // wants 4 GB of memory
    public void ABrokenFileIsRefused(string hex, string why) =>
        Assert.That(() => Run(StreamZip.Unzip, Convert.FromHexString(hex)), Throws.TypeOf<InvalidDataException>().With.Message.Contains(why));

    [Test]
    public void AFileThatEndsEarlyIsRefused()
    {
        var packed = Run(StreamZip.Zip, new byte[100_000]);
        // The header still promises 100,000 bytes, so the loss shows only while unpacking.
        Assert.That(() => Run(StreamZip.Unzip, packed[..^8]), Throws.TypeOf<InvalidDataException>());
    }
}
