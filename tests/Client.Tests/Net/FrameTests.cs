/*
 * Tests the way from messages to a byte stream and back: FrameCodec writes frames, MessagePacker
 * packs and batches, and the processer from TestMessages splits, unpacks and renames. TestMessages
 * notes a message as its first byte in decimal, a colon and the rest in hex, so 05EE01 reads
 * 5:EE01. Since input goes straight into OnReciveData, streams can be cut, damaged or held back at
 * chosen places without a connection.
 */
using Vela.Client.Core.Net;

namespace Vela.Client.Tests;

public class FrameTests
{
    /// <summary>
    /// A mark EE inside a message gets 00 behind it, and EEEE ends the frame. So 10EEEE is written
    /// as 10 EE00 EE00 EEEE, and two marks in a row can't be taken for the end.
    /// </summary>
    [TestCase("05EE01", "05EE0001EEEE")]
    [TestCase("07", "07EEEE")]
    [TestCase("10EEEE", "10EE00EE00EEEE")]
    public void MarksInAMessageAreEscaped(string message, string stream)
    {
        var written = new BufferData();
        FrameCodec.Write(written, Convert.FromHexString(message));
        Assert.That(Convert.ToHexString(written.Content), Is.EqualTo(stream));

        var messages = new TestMessages();
        messages.NewProcesser().OnReciveData(written.Content);
        Assert.That(messages.Received, Is.EqualTo(new[] { $"{Convert.FromHexString(message)[0]}:{message[2..]}" }));
    }

    [Test]
    public void AStreamCutAnywhereGivesTheSameMessages()
    {
        // The pattern EE 01 02 repeated a hundred times: it packs well and is full of marks.
        var row = Enumerable.Range(0, 300).Select(i => (byte)(i % 3 == 0 ? 0xEE : i % 3)).ToArray();
        byte[][] sent = [[16, 1, 0xEE, 0, 2], [17, .. row], [25], [24, 0xEE]];
        var packer = new MessagePacker();
        var stream = new BufferData();
        FrameCodec.Write(stream, sent[0]);
        FrameCodec.Write(stream, packer.Pack(sent[1]));
        foreach (var message in sent)
            Assert.That(packer.AddToBatch(message));
        // A message that is packed already goes into the batch too, so it has to be unpacked twice
        // on arrival.
        Assert.That(packer.AddToBatch(new MessagePacker(level: 3).Pack(sent[1])));
        FrameCodec.Write(stream, packer.TakeBatch());
        FrameCodec.Write(stream, sent[3]);
        // First the two single frames (0, 1), then the batch (0, 1, 2, 3 and the packed 1), then 3
        // alone: eight messages in the order of writing.
        string[] expected = [.. new[] { 0, 1, 0, 1, 2, 3, 1, 3 }.Select(i => $"{sent[i][0]}:{Convert.ToHexString(sent[i].AsSpan(1))}")];
        Assert.That(stream.Length, Is.LessThan(200), "both packed");

        // Both ends are included, so one half may be empty, and some cuts fall between a mark and
        // the byte that follows it.
        for (var cut = 0; cut <= stream.Length; cut++)
        {
            var messages = new TestMessages();
            var processer = messages.NewProcesser();
            processer.OnReciveData(stream.Content[..cut]);
            processer.OnReciveData(stream.Content[cut..]);
            Assert.That(messages.Received, Is.EqualTo(expected), $"cut at {cut}");
        }
    }

    [Test]
    public void WhatAFrameHasNoTimeForComesLaterAndInOrder()
    {
        var (left, messages) = (2, new TestMessages());
        // The processer asks this before it hands on a message; left counts how many times the
        // answer is still yes.
        var processer = messages.NewProcesser(() => left-- > 0);
        processer.OnReciveData(Convert.FromHexString("1901EEEE" + "1902EEEE" + "1903EEEE" + "1904EEEE"));
        Assert.That(messages.Received, Is.EqualTo(new[] { "25:01", "25:02" }));
        left = 1;
        // The new message has to queue behind 03 and 04, although there is time for one message
        // again.
        processer.OnReciveData(Convert.FromHexString("1905EEEE"));
        Assert.That(processer.HandOnWaiting(), Is.False);
        Assert.That(messages.Received, Is.EqualTo(new[] { "25:01", "25:02", "25:03" }));
        left = 9;
        // True means that nothing waits any more, false that the time ran out first.
        Assert.That(processer.HandOnWaiting());
        Assert.That(messages.Received, Is.EqualTo(new[] { "25:01", "25:02", "25:03", "25:04", "25:05" }));
    }

    [Test]
    public void ABatchInABatchIsRefusedAndTheRestIsRead()
    {
        var packer = new MessagePacker();
        packer.AddToBatch([25, 1]);
        // The copy keeps the inner batch apart from the packer, which is used again for the outer
        // one.
        var inner = packer.TakeBatch().ToArray();
        packer.AddToBatch(inner);
        packer.AddToBatch([25, 2]);
        var stream = new BufferData();
        FrameCodec.Write(stream, packer.TakeBatch());
        var messages = new TestMessages();
        messages.NewProcesser().OnReciveData(stream.Content);
        Assert.That(messages.Received, Is.EqualTo(new[] { "25:02" }));
    }

    [Test]
    public void TheIdleMessageAndEmptyFramesReachNobody()
    {
        var messages = new TestMessages();
        messages.NewProcesser().OnReciveData(Convert.FromHexString("06EEEE" + "EEEE" + "1901EEEE"));
        Assert.That(messages.Received, Is.EqualTo(new[] { "25:01" }));
    }

    [Test]
    public void AnIdCanBeReadAsAnother()
    {
        var messages = new TestMessages();
        var processer = messages.NewProcesser();
        var isPacked = false;
        Assert.That((processer.TranslateMessage(71, ref isPacked), isPacked), Is.EqualTo((4, true)));
        // The flag is still true from the call before, so false here shows that it is set even for
        // an id without an entry.
        Assert.That((processer.TranslateMessage(25, ref isPacked), isPacked), Is.EqualTo((25, false)));
        processer.AddTraslateMessage(25, 26, bCompressed: false);
        processer.OnReciveData([25, 1, 0xEE, 0xEE]);
        Assert.That(messages.Received, Is.EqualTo(new[] { "26:01" }));
    }

    /// <summary>
    /// An object's eight bytes, which pass through unchanged. Around them, numbers are read low
    /// byte first: 05F0 is F005, index 5 with four flag bits that come out as 0F, and D204 is 1234,
    /// which becomes the float 12.34.
    /// </summary>
    const string Id = "0102030405060708";

    // Flags and index share a number; -1 and 1234 are hundredths.
    [TestCase("10" + Id + "0580AABB", "16:02" + Id + "0500AABB")]
    [TestCase("11" + Id + "05F0AA", "17:0F" + Id + "0500AA")]
    [TestCase("13" + Id + "4380AA", "19:02" + Id + "01000300AA")]
    [TestCase("1F" + Id + "D204" + "FFFF" + "0000" + "6400", "31:" + Id + "A4704541" + "0AD723BC" + "00000000" + "0000803F")]
    [TestCase("210100" + Id + "64006400640064006400640064006400" + "07000000",
        "33:0100" + Id + "0000803F0000803F0000803F0000803F0000803F0000803F0000803F0000803F" + "07000000")]
    [TestCase("210200" + Id + "6400", "33:0200" + Id + "6400")] // too short for what it promises
    [TestCase("10" + Id, "16:" + Id)]
    [TestCase("14" + Id, "20:" + Id)]
    public void ShortLayoutsAreBroughtToTheUsualOnes(string message, string expected)
    {
        var messages = new TestMessages();
        var processer = messages.NewProcesser();
        processer.SetSimpleProtocol(true);
        processer.OnReciveData(Convert.FromHexString(message + "EEEE"));
        Assert.That(messages.Received, Is.EqualTo(new[] { expected }));
    }

    [Test]
    public void DamagedStreamsNeitherCrashNorHangNorGrow()
    {
        // A fixed seed, so that a failing round comes again in the next run.
        var random = new Random(7);
        var level = LogHelper.logLevel;
        LogHelper.logLevel = LogLevel.Error;
        // Both measurements force a collection first, so what counts is memory still held, not
        // garbage.
        var before = GC.GetTotalMemory(true);
        var messages = new TestMessages();
        var processer = messages.NewProcesser();
        var packer = new MessagePacker();
        var stream = new BufferData();
        for (var round = 0; round < 20000; round++)
        {
            messages.Received.Clear();
            processer.SetSimpleProtocol(round % 2 == 0);
            stream.Clear();
            for (var i = 0; i < 4; i++)
            {
                var message = new byte[random.Next(1, 200)];
                message[0] = (byte)random.Next(81);
                packer.AddToBatch(message);
                // Every message travels twice, in a frame of its own and in the batch.
                FrameCodec.Write(stream, packer.Pack(message));
            }
            FrameCodec.Write(stream, packer.TakeBatch());
            var bytes = stream.Content.ToArray();
            // Spoils up to seven bytes; below, up to 19 bytes are missing at the start as well.
            // The processer stays the same for all rounds, so the remains of one stream run into
            // the next.
            for (var i = random.Next(8); i > 0; i--)
                bytes[random.Next(bytes.Length)] = (byte)random.Next(256);
            Assert.That(processer.OnReciveData(bytes.AsSpan(random.Next(20))));
        }
        LogHelper.logLevel = level;
        Assert.That(GC.GetTotalMemory(true) - before, Is.LessThan(2_000_000));
    }
}
