/*
 * Exercises file, folder, digest and message helpers against the real file system. Each test gets
 * a temporary folder of its own, in which _file is only a path until something writes it, and the
 * folder is removed afterwards with all it holds. Most checks concern edges: missing files, reads
 * past the end, failed writes and links between folders. The last test needs no disk and looks at
 * the bytes of a ByteArray.
 */
namespace Vela.Client.Tests.Util;

public class FileUtilsTests
{
    string _dir = "", _file = "";

    [SetUp]
    public void NewFolder()
    {
        _dir = Directory.CreateTempSubdirectory("vela").FullName;
        _file = Path.Combine(_dir, "file");
    }

    [TearDown]
    public void Remove() => Directory.Delete(_dir, recursive: true);

    [Test]
    public void WhatIsMissingGivesNothing()
    {
        Assert.Multiple(() =>
        {
            Assert.That(FileUtils.Exists(" "), Is.False);
            Assert.That(FileUtils.Read(_file), Is.Null);
            Assert.That(FileUtils.ReadAllLine(null), Is.Null);
            Assert.That(FileUtils.GetFileMd5(_file), Is.Empty);
            Assert.That(FileUtils.DeleteFile(_file), Is.False);
            // Writing an empty text reports False and creates no file even with FileMode.Create,
            // and QFileUtils.Write does not create a missing file either; the last check of this
            // block proves both.
            Assert.That(FileUtils.Write(_file, "", FileMode.Create), Is.False);
            Assert.That(QFileUtils.Write(_file, "text"), Is.False);
            Assert.That(_file, Does.Not.Exist);
        });
    }

    [Test]
    public void TextsAndLines()
    {
        // An empty list still leaves one line break in the file.
        FileUtils.WriteAllLine(_file, []);
        Assert.That(FileUtils.Read(_file), Is.EqualTo(Environment.NewLine));

        // This replaces the earlier content, and null becomes an empty line. WriteLine and the
        // Append write then add to the end, which gives the four lines expected below.
        FileUtils.WriteAllLine(_file, ["你好", null]);
        FileUtils.WriteLine(_file, "end");
        FileUtils.Write(_file, "!", FileMode.Append);
        Assert.That(FileUtils.ReadLine(_file), Is.EqualTo("你好"));
        Assert.That(FileUtils.ReadAllLine(_file), Is.EqualTo(new[] { "你好", "", "end", "!" }));
        // Truncate must drop the longer old text, or its tail would follow "short".
        Assert.That(FileUtils.Write(_file, "short", FileMode.Truncate), Is.True);
        Assert.That(FileUtils.Read(_file), Is.EqualTo("short"));
    }

    [Test]
    public void PartsOfAFile()
    {
        FileUtils.WriteBySeek(_file, [1, 2, 3, 4], seek: 2);
        FileUtils.WriteBySeek(_file, [9], seek: 3);
        // The file holds 0, 0, 1, 9, 3, 4: the gap before the first write is zeros, and the 9
        // replaced the 2. Reading seven bytes from offset 1 finds five, and the rest of the array
        // stays zero.
        Assert.That(FileUtils.ReadBySeek(_file, seek: 1, count: 7), Is.EqualTo(new byte[] { 0, 1, 9, 3, 4, 0, 0 }));
    }

    [Test]
    public void AFailedWriteKeepsTheOldFileAndLeavesNothingBeside()
    {
        var packed = new MemoryStream();
        StreamZip.Zip(new MemoryStream(new byte[100_000]), packed);
        var half = Path.Combine(_dir, "half");
        // Without its last eight bytes the packed stream ends too early, so unpacking fails after
        // it has begun.
        File.WriteAllBytes(half, packed.ToArray()[..^8]);
        File.WriteAllText(_file, "old");

        Assert.That(() => FileUtils.DecompressFileLZMA(half, _file), Throws.TypeOf<InvalidDataException>());
        Assert.That(File.ReadAllText(_file), Is.EqualTo("old"));
        // Listing the whole folder also catches a temporary file left behind by the failed
        // unpacking.
        Assert.That(Directory.GetFiles(_dir), Is.EquivalentTo(new[] { _file, half }));

        File.SetAttributes(_file, FileAttributes.ReadOnly);
        Assert.That(() => FileUtils.WriteBytes(_file, [1]), Throws.TypeOf<UnauthorizedAccessException>());
        Assert.That(FileUtils.Read(_file), Is.EqualTo("old"));
    }

    [Test]
    public void DigestsAsServersWriteThem()
    {
        File.WriteAllText(_file, "");
        Assert.That(FileUtils.GetFileMd5(_file), Is.EqualTo("d41d8cd98f00b204e9800998ecf8427e"));
        // Unlike GetFileMd5, this digest is in capitals and writes each byte without a leading
        // zero: 00, 04 and 09 become 0, 4 and 9, which leaves 29 characters instead of 32.
        Assert.That(FileUtils.GetStringMd5(""), Is.EqualTo("D41D8CD98F0B24E980998ECF8427E"));
    }

    [Test]
    public void DeletingATreeSparesWhatItsLinksLeadTo()
    {
        string tree = Path.Combine(_dir, "tree"), kept = Path.Combine(_dir, "kept");
        Directory.CreateDirectory(kept);
        File.WriteAllText(Path.Combine(kept, "photo"), "");
        Directory.CreateDirectory(Path.Combine(tree, "below"));
        Directory.CreateSymbolicLink(Path.Combine(tree, "below", "link"), kept);
        // This link leads back to the tree itself, so a walk that followed links would go round in
        // circles.
        Directory.CreateSymbolicLink(Path.Combine(tree, "below", "up"), tree);

        // From the tree, the photo can be reached only through a link, which the search must not
        // follow; from _dir it is found through the real folder.
        Assert.That(FileUtils.FindFile(tree, "photo"), Is.False);
        Assert.That(FileUtils.FindFile(_dir, "photo"), Is.True);
        Assert.That(FileUtils.DeleteDir(tree, onlyDir: false), Is.False);
        Assert.That(FileUtils.DeleteDir(tree, onlyDir: true), Is.True);
        Assert.That(tree, Does.Not.Exist);
        Assert.That(Path.Combine(kept, "photo"), Does.Exist);
    }

    [Test]
    public void CopyingATreeKeepsItsFolders()
    {
        string tree = Path.Combine(_dir, "tree"), copy = Path.Combine(_dir, "copy");
        // Nothing else makes the folders a and b, so CreateFile has to create missing parents.
        QFileUtils.CreateFile(Path.Combine(tree, "a", "b", "file"));
        FileUtils.CopyDir(tree, copy);
        Assert.That(Path.Combine(copy, "a", "b", "file"), Does.Exist);
    }

    [Test]
    public void AMessageOfNumbersStartsWithItsLength()
    {
        var message = new ByteArray();
        foreach (var number in (int[])[1, 2, 3])
            message.WriteInt(number);
        Assert.That(message.WriteEnd(), Is.True);
        // The first four bytes hold the length of what follows, three ints of four bytes, lowest
        // byte first. The length does not count itself, so 12 stands before a message of 16 bytes
        // in all.
        Assert.That(message.m_pData[..message.m_nCurPosi], Is.EqualTo(new byte[] { 12, 0, 0, 0, 1, 0, 0, 0, 2, 0, 0, 0, 3, 0, 0, 0 }));

        var full = new ByteArray();
        // These are 1,024 bytes of numbers. Writing them must not throw; the refusal comes from
        // WriteEnd.
        for (var i = 0; i < 256; i++)
            full.WriteInt(i);
        Assert.That(full.WriteEnd(), Is.False);
    }
}
