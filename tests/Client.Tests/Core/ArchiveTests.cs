/*
 * Pins the byte layout that StoreArchive writes and LoadArchive reads. Items pairs single writes
 * with their exact hex, WhatIsWrittenIsReadBack hands the buffer of one archive to the other, and
 * Texts lists odd or broken input with the offset it must leave behind. Numbers are little-endian,
 * and a text's length counts bytes, its closing zero included. A refused read returns false and
 * leaves the caller's variable as it was.
 */
namespace Vela.Client.Tests.Core;

public class ArchiveTests
{
    static IEnumerable<TestCaseData> Items()
    {
        // Three letters and the closing zero make the length 4.
        yield return Item("text", ar => ar.WriteString("abc"), "04000000 61626300");
        yield return Item("empty text", ar => ar.WriteString(""), "01000000 00");
        yield return Item("text beyond ASCII", ar => ar.WriteString("é"), "03000000 C3A900");
        yield return Item("text without length", ar => ar.WriteStringNoLen("ab"), "616200");
        // Two UTF-16 units and a two-byte zero make 6 bytes, so the length is neither the 2
        // characters nor the 3 units.
        yield return Item("wide text", ar => ar.WriteWideStr("ab"), "06000000 61006200 0000");
        yield return Item("empty wide text", ar => ar.WriteWideStr(""), "02000000 0000");
        yield return Item("wide text without length", ar => ar.WriteWideStrNoLen("中"), "2D4E 0000");
        // The field is 6 bytes wide and keeps its last two for the zero, so only two of the five
        // letters fit.
        yield return Item("wide field, cut", ar => ar.WriteUnicodeLen("abcde", 6), "61006200 0000");
        yield return Item("wide field, padded", ar => ar.WriteUnicodeLen("a", 6), "61000000 0000");
        yield return Item("object", ar => ar.WriteObject(new ObjectID(1, 2)), "01000000 02000000");
        yield return Item("bytes", ar => ar.WriteUserData([7, 8]), "02000000 0708");
        yield return Item("numbers", ar => ar.WriteInt8(-1) && ar.WriteInt16(-2) && ar.WriteInt32(3) && ar.WriteInt64(-4),
            "FF FEFF 03000000 FCFFFFFFFFFFFFFF");
        yield return Item("floats", ar => ar.WriteFloat(1) && ar.WriteDouble(-2), "0000803F 00000000000000C0");

        static TestCaseData Item(string name, Func<StoreArchive, bool> write, string bytes) =>
            new TestCaseData(write, bytes).SetArgDisplayNames(name);
    }

    [TestCaseSource(nameof(Items))]
    public void ItemsHaveTheirBytes(Func<StoreArchive, bool> write, string bytes)
    {
        var ar = new StoreArchive(1);
        Assert.That(write(ar));
        // The buffer may be longer than what was written, so the offset marks where the valid
        // bytes end.
        Assert.That(Convert.ToHexString(ar.GetData(), 0, ar.GetOffset()), Is.EqualTo(bytes.Replace(" ", "")));
    }

    [Test]
    public void WhatIsWrittenIsReadBack()
    {
        var writer = new StoreArchive(4);
        writer.WriteInt32(-5);
        writer.WriteInt64(long.MinValue);
        // The Int32 fills the first 4 bytes and the Int64 brings the need to 12, while doubling
        // would give only 8.
        Assert.That(writer.GetLength(), Is.EqualTo(12), "grows to what is needed, when twice is too little");
        writer.WriteString("Zoë");
        // The last character lies outside the 16-bit range and takes a surrogate pair, so a count
        // of characters would fall short.
        writer.WriteWideStr("勇士𠀀");
        writer.WriteObject(new ObjectID(1, 2));

        var reader = new LoadArchive(writer.GetData(), writer.GetOffset());
        int number = 0;
        long big = 0;
        string text = "", wide = "";
        ObjectID id = default;
        Assert.That(reader.ReadInt32(ref number) && reader.ReadInt64(ref big) && reader.ReadString(ref text)
            && reader.ReadWideStr(ref wide) && reader.ReadObject(ref id));
        Assert.That((number, big, text, wide), Is.EqualTo((-5, long.MinValue, "Zoë", "勇士𠀀")));
        // The first part is the upper half: 1 * 2^32 + 2 = 4294967298.
        Assert.That(id.ToString(), Is.EqualTo("4294967298"));
        Assert.That(reader.GetOffset(), Is.EqualTo(writer.GetOffset()));
    }

    /// <summary>
    /// Func cannot carry a ref parameter, hence a delegate of its own.
    /// </summary>
    delegate bool Read(LoadArchive ar, ref string value);

    static IEnumerable<TestCaseData> Texts()
    {
        // A refused text with a length has still consumed the 4 length bytes; one without a length
        // leaves the offset at 0.
        yield return Text("no length", (LoadArchive ar, ref string v) => ar.ReadString(ref v), "00000000", null, 4);
        yield return Text("only the zero", (LoadArchive ar, ref string v) => ar.ReadString(ref v), "01000000 00", "", 5);
        yield return Text("lying length", (LoadArchive ar, ref string v) => ar.ReadString(ref v), "FFFFFFFF 6100", null, 4);
        yield return Text("no closing zero", (LoadArchive ar, ref string v) => ar.ReadStringNoLen(ref v), "6162", null, 0);
        yield return Text("wide length of one", (LoadArchive ar, ref string v) => ar.ReadWideStr(ref v), "01000000 0000", null, 4);
        // The text ends at the first zero, yet all 8 announced bytes are skipped: 4 + 8 = 12.
        // Otherwise the next item would be read from the middle of this one.
        yield return Text("wide, zero inside", (LoadArchive ar, ref string v) => ar.ReadWideStr(ref v), "08000000 6100000062000000", "a", 12);
        yield return Text("wide to the zero", (LoadArchive ar, ref string v) => ar.ReadWideStrNoLen(ref v), "68006900 0000 7A00", "hi", 6);
        yield return Text("wide without a zero", (LoadArchive ar, ref string v) => ar.ReadWideStrNoLen(ref v), "68006900", null, 0);
        yield return Text("wide field too long", (LoadArchive ar, ref string v) => ar.ReadUnicodeLen(ref v, 66), "6800", null, 0);

        static TestCaseData Text(string name, Read read, string bytes, string? expected, int consumed) =>
            new TestCaseData(read, bytes, expected, consumed).SetArgDisplayNames(name);
    }

    /// <summary>
    /// The reader is passed as object because the private delegate type may not appear in a public
    /// signature.
    /// </summary>
    [TestCaseSource(nameof(Texts))]
    public void TextsAreReadOrRefused(object read, string bytes, string? expected, int consumed)
    {
        var data = Convert.FromHexString(bytes.Replace(" ", ""));
        var ar = new LoadArchive(data, data.Length);
        var value = "before";
        Assert.That(((Read)read)(ar, ref value), Is.EqualTo(expected != null));
        Assert.That(value, Is.EqualTo(expected ?? "before"));
        Assert.That(ar.GetOffset(), Is.EqualTo(consumed));
    }

    [Test]
    public void TheSharedReaderStopsAtTheEndIndex()
    {
        // Offsets count from the start of the array, and end is exclusive. One byte at 1 gives
        // 255, unsigned; two bytes at 2 give -1, signed; that leaves the offset at 4. An Int32
        // would need the bytes up to 7 and is refused, although the array has them.
        var ar = LoadArchive.Load([0xEE, 0xFF, 0xFF, 0xFF, 4, 5, 6, 7, 8, 9], offset: 1, end: 5);
        int small = 0, word = 0, number = 42;
        Assert.That(ar.ReadInt8(ref small) && ar.ReadInt16(ref word));
        Assert.That((small, word), Is.EqualTo((255, -1)));
        Assert.That(ar.ReadInt32(ref number), Is.False);
        Assert.That((number, ar.GetOffset()), Is.EqualTo((42, 4)));
    }
}
