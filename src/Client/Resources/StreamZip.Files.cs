using System.Text;

namespace Vela.Client;

public static partial class StreamZip
{
    /// <summary>Packs files one after the other: for each its name, the packed length and the packed content.</summary>
    public static void MultiZip(IEnumerable<string> filePaths, Stream outStream)
    {
        using var writer = new BinaryWriter(outStream, Encoding.UTF8, leaveOpen: true);
        foreach (var path in filePaths)
        {
            using var file = File.OpenRead(path);
            var packed = new MemoryStream();
            Zip(file, packed);
            writer.Write(Path.GetFileName(path));
            writer.Write((int)packed.Length);
            packed.WriteTo(outStream);
        }
    }

    /// <summary>Unpacks such files into a folder, and only there: a name that leads elsewhere is refused.</summary>
    public static void MultiUnzip(byte[] zipbytes, string dir)
    {
        using var reader = new BinaryReader(new MemoryStream(zipbytes), Encoding.UTF8);
        while (reader.BaseStream.Position < zipbytes.Length)
        {
            var name = reader.ReadString();
            if (name is "" or "." or ".." || name.AsSpan().ContainsAny('/', '\\', ':') || name.Contains('\0'))
                throw new InvalidDataException($"\"{name}\" is no plain file name");
            UnzipTo(Path.Combine(dir, name), ReadBlock(reader));
        }
    }

    /// <summary>A block that begins with its length; one that claims more than there is, is refused.</summary>
    internal static byte[] ReadBlock(BinaryReader reader)
    {
        var length = reader.ReadInt32();
        var left = reader.BaseStream.Length - reader.BaseStream.Position;
        return length >= 0 && length <= left ? reader.ReadBytes(length) : throw new InvalidDataException($"a part of {length} bytes in the last {left}");
    }

    internal static void UnzipTo(string path, byte[] packed)
    {
        var content = new MemoryStream();
        Unzip(new MemoryStream(packed), content);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, content.ToArray());
    }
}
