/*
 * Writes an archive without header or index: a block for the scene file, one for the lightmaps,
 * then for each region its two coordinates and a block. A block is a four-byte length and the
 * packed bytes. Zip and UnZip set the static path and the writer or reader that the single steps
 * share, so the steps depend on that call and must read in the order in which they were written.
 */
using Vela.GameResource;

namespace Vela.Client;

/// <summary>
/// Packs the folder of a scene into one file and back: the scene file, the lightmaps, and the regions around the middle. One
/// scene at a time.
/// </summary>
public static class SceneZip
{
    const string SceneFile = "Scene.bytes", Lightmaps = "Lightmap";

    /// <summary>The regions that are packed, the last ones with them.</summary>
    public static int startRegX { get; set; } = -1;
    /// <summary>
    /// Both ends count: the defaults from -1 to 1 give three by three, nine regions. An end below
    /// its start packs none.
    /// </summary>
    public static int startRegY { get; set; } = -1;
    public static int endRegX { get; set; } = 1;
    public static int endRegY { get; set; } = 1;

    static string zipPath = "", unZipPath = "";
    /// <summary>
    /// Until Zip or UnZip replaces them, what is written here vanishes and reading a number throws
    /// at the end of the stream.
    /// </summary>
    static BinaryWriter sceneZipWriter = new(Stream.Null);
    static BinaryReader sceneZipReader = new(Stream.Null);

    public static void Zip(string scenePath, string zipfilePath)
    {
        var archive = new MemoryStream();
        (zipPath, sceneZipWriter) = (scenePath, new(archive));
        ZipScene();
        ZipLightmap();
        for (var x = startRegX; x <= endRegX; x++)
            for (var y = startRegY; y <= endRegY; y++)
                ZipRegion(x, y);
        // Written only when all parts are packed, so a missing folder or file throws before the
        // target is touched.
        File.WriteAllBytes(zipfilePath, archive.ToArray());
    }

    public static void ZipScene()
    {
        using var scene = File.OpenRead(Path.Combine(zipPath, SceneFile));
        Add(to => StreamZip.Zip(scene, to));
    }

    public static void ZipLightmap() => AddFolder(Lightmaps);

    public static void ZipRegion(int regX, int regY)
    {
        // The coordinates go ahead of the block because UnZipRegion needs them for the folder's
        // name.
        sceneZipWriter.Write(regX);
        sceneZipWriter.Write(regY);
        AddFolder($"{regX}_{regY}");
    }

    /// <summary>
    /// Ordinal order keeps the sequence of files the same whatever the file system or culture.
    /// Subfolders are not packed.
    /// </summary>
    static void AddFolder(string name) =>
        Add(to => StreamZip.MultiZip(Directory.GetFiles(Path.Combine(zipPath, name)).Order(StringComparer.Ordinal), to));

    static void Add(Action<Stream> write)
    {
        // Packed apart first, since the length must stand before the bytes. GetBuffer returns the
        // whole buffer with its unused tail, hence the explicit count.
        var part = new MemoryStream();
        write(part);
        sceneZipWriter.Write((int)part.Length);
        sceneZipWriter.Write(part.GetBuffer(), 0, (int)part.Length);
    }

    /// <summary>Unpacks into the folder of this scene in the game's own data.</summary>
    public static void UnZip(string zipfile, int sceneID)
    {
        unZipPath = $"{PathTool.GetPersistentDataPath()}{AssetDefine.AssetDataPath}Scenes/{sceneID}";
        LogHelper.Info($"unzip scene file into ->{unZipPath}");
        var archive = new MemoryStream(File.ReadAllBytes(zipfile));
        sceneZipReader = new(archive);
        UnZipScene();
        UnZipLightmap();
        // The number of regions is not stored; they go on until the archive is used up.
        while (archive.Position < archive.Length)
            UnZipRegion();
    }

    public static void UnZipScene() => StreamZip.UnzipTo(Path.Combine(unZipPath, SceneFile), StreamZip.ReadBlock(sceneZipReader));
    public static void UnZipLightmap() => UnZipFolder(Lightmaps);
    /// <summary>
    /// The holes of the string are filled from left to right, so x is read before y, and both
    /// before the block: -1 and 0 lead to the folder -1_0.
    /// </summary>
    public static void UnZipRegion() => UnZipFolder($"{sceneZipReader.ReadInt32()}_{sceneZipReader.ReadInt32()}");

    static void UnZipFolder(string name) => StreamZip.MultiUnzip(StreamZip.ReadBlock(sceneZipReader), Path.Combine(unZipPath, name));
}
