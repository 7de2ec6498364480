namespace Vela.Client;

/// <summary>Packs the folder of a scene into one file and back: the scene file, the lightmaps and the nine regions around the middle.</summary>
public static class SceneZip
{
    const string SceneFile = "Scene.bytes", Lightmaps = "Lightmap";

    public static void Zip(string scenePath, string zipfilePath)
    {
        var archive = new MemoryStream();
        using var writer = new BinaryWriter(archive);
        using (var scene = File.OpenRead(Path.Combine(scenePath, SceneFile)))
            Add(to => StreamZip.Zip(scene, to));
        AddFolder(Lightmaps);
        for (var x = -1; x <= 1; x++)
            for (var y = -1; y <= 1; y++)
            {
                writer.Write(x);
                writer.Write(y);
                AddFolder($"{x}_{y}");
            }
        File.WriteAllBytes(zipfilePath, archive.ToArray());

        void AddFolder(string name) => Add(to => StreamZip.MultiZip(Directory.GetFiles(Path.Combine(scenePath, name)).Order(StringComparer.Ordinal), to));

        void Add(Action<Stream> write)
        {
            var part = new MemoryStream();
            write(part);
            writer.Write((int)part.Length);
            part.WriteTo(archive);
        }
    }

    /// <summary>Unpacks into the folder of this scene in the game's own data.</summary>
    public static void UnZip(string zipfile, int sceneID)
    {
        var folder = Path.Combine(AppPaths.Data, "Data", "Scenes", sceneID.ToString());
        LogHelper.Info($"unzip scene file into ->{folder}");
        using var reader = new BinaryReader(new MemoryStream(File.ReadAllBytes(zipfile)));
        StreamZip.UnzipTo(Path.Combine(folder, SceneFile), StreamZip.ReadBlock(reader));
        StreamZip.MultiUnzip(StreamZip.ReadBlock(reader), Path.Combine(folder, Lightmaps));
        while (reader.BaseStream.Position < reader.BaseStream.Length)
        {
            var region = $"{reader.ReadInt32()}_{reader.ReadInt32()}";
            StreamZip.MultiUnzip(StreamZip.ReadBlock(reader), Path.Combine(folder, region));
        }
    }
}
