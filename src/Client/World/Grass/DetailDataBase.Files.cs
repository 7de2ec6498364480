/*
 * Reads and writes a scene's grass as two blocks: one with the path of the shared picture and a
 * rect for each kind, the other with resolution, kinds and patches. A scene with a shared picture
 * needs ReadAtlas before Read, because Read ends up in RefreshPrototypes, which goes by the path
 * and hands out the rects. Patches with a full set of samples are passed on as segments of the
 * given bytes, so the caller must not alter that array afterwards. Release gives the picture up,
 * even one that is still loading.
 */
using System.Runtime.InteropServices;
using System.Text;

namespace Vela.Client;

public sealed partial class DetailDataBase // its two blocks in the file of a scene: the picture that all kinds share, and what grows where
{
    const int AtlasVersion = 2018, ShortCounts = 2019, WithHeights = 2020;
    /// <summary>
    /// Even a bare patch takes 8 bytes: the length of its list of kinds and the length of its
    /// counts, both 0.
    /// </summary>
    const int LeastRecord = 2 * sizeof(int), MostSamplesOfScene = 1 << 13;

    /// <summary>
    /// One for each kind, in the order of m_DetailPrototypes; the two are matched by index alone.
    /// </summary>
    List<Rect> m_PreloadTextureAtlasUVLayout = [];
    bool _isReleased;

    /// <summary>Of the picture; none in old files, whose kinds bring their own.</summary>
    public string m_AtlasTexturePath { get; set; } = "";
    /// <summary>Pictures of the kinds, for those who make a new one of them.</summary>
    public List<Texture?>? m_PreloadTextureAtlasData { get; set; }

    public void ReadAtlas(byte[] bytes)
    {
        using var file = new SceneFileReader(bytes);
        file.ReadInt32(); // whatever the version, it is laid out alike
        m_AtlasTexturePath = file.ReadString();
        AssetManager.LoadAsync(m_AtlasTexturePath, AssetManager.TYPERES.ETE_TEXTURE2D_PNG, args =>
        {
            if (args is not [Texture picture])
                return;
            // Loading may end after Release has run, and then nobody would give the picture back
            // later, so it goes at once.
            if (_isReleased)
                AssetManager.Unload(picture);
            else
                m_AtlasTexture = picture;
        }, AssetManager.LoadingPriority.High);
        m_PreloadTextureAtlasUVLayout = [.. file.ReadArray<Vector4>().Select(static part => new Rect(part.X, part.Y, part.Z, part.W))];
    }

    public byte[] WriteAtlas()
    {
        var file = new MemoryStream();
        using var to = new BinaryWriter(file, Encoding.UTF8);
        to.Write(AtlasVersion);
        to.Write(m_AtlasTexturePath);
        // A count and then four floats for each kind is what ReadAtlas takes in as an array of
        // Vector4: x, y, width, height.
        to.Write(m_DetailPrototypes.Count);
        foreach (var kind in m_DetailPrototypes)
            Write(to, kind.rect.X, kind.rect.Y, kind.rect.Width, kind.rect.Height);
        return file.ToArray();
    }

    public void Read(byte[] bytes, int version) => Read(new ArraySegment<byte>(bytes), version);

    /// <inheritdoc cref="Read(byte[], int)"/>
    /// <param name="bytes">They may be part of the scene's own file, and stay in use.</param>
    internal void Read(ArraySegment<byte> bytes, int version)
    {
        using var file = new SceneFileReader(bytes);
        var (resolution, perPatch) = (file.ReadInt32(), file.ReadInt32());
        // A patch size of 0 or less gives no patches instead of a division by zero.
        var side = perPatch <= 0 ? 0 : Math.Max(resolution / perPatch, 0);
        // Tested before SetDetailResolution acts on numbers that the block cannot bear out. 1024
        // samples at 16 a patch make 64 by 64 patches, which need at least 32768 bytes. The
        // product is taken as long so that it cannot overflow.
        if (resolution > MostSamplesOfScene || (long)side * side * LeastRecord > bytes.Count)
            throw new InvalidDataException($"grass for {resolution} samples of {perPatch} in {bytes.Count} bytes");
        SetDetailResolution(resolution, perPatch);
        var kinds = new List<KDetailPrototype>();
        for (var left = file.ReadCount(); left > 0; left--)
            kinds.Add(ReadPrototype(file));
        m_DetailPrototypes = kinds;
        RefreshPrototypes(rebuild: false);
        var patches = file.ReadCount(LeastRecord);
        // Fewer patches than the grid has are accepted, and the rest stay as SetDetailResolution
        // left them; more would run past the array.
        if (patches > m_Patches.Length)
            throw new InvalidDataException($"grass for {patches} patches of {m_Patches.Length}");
        for (var i = 0; i < patches; i++)
            ReadPatch(file, bytes, i, version);
    }

    /// <summary>
    /// Initialisers run in the order they are written, so this is the order of the fields in the
    /// file and has to match Write.
    /// </summary>
    static KDetailPrototype ReadPrototype(SceneFileReader file) => new()
    {
        index = file.ReadInt32(), path = file.ReadString(), healthyColor = file.ReadVector4(), dryColor = file.ReadVector4(),
        minWidth = file.ReadSingle(), maxWidth = file.ReadSingle(), minHeight = file.ReadSingle(), maxHeight = file.ReadSingle(),
        noiseSpread = file.ReadSingle(), bendFactor = file.ReadSingle(), lightmapFactor = file.ReadSingle(),
        renderMode = (DetailRenderMode)file.ReadInt32(), usePrototypeMesh = file.ReadInt32(),
    };

    /// <summary>Most patches are never looked at, so a whole one stays in the file until somebody does.</summary>
    void ReadPatch(SceneFileReader file, ArraySegment<byte> bytes, int index, int version)
    {
        var (patch, samples) = (m_Patches[index], m_PatchSamples * m_PatchSamples);
        foreach (var kind in file.ReadArray<int>())
            AddLayerIndex(kind, patch);
        // Only these two versions hold counts of two bytes. Any other has four-byte ones, which
        // must be converted and so are read at once. Two-byte counts are left for later only if
        // each sample has one: 16 samples a side make 256 counts, or 512 bytes.
        if (version is not (ShortCounts or WithHeights))
            Fill(patch, Array.ConvertAll(file.ReadArray<int>(), static number => (ushort)number));
        else if (ReadWhole(file, bytes, samples) is { } counts)
            patch.Counts.TakeLater(counts);
        else
            Fill(patch, file.ReadArray<ushort>());
        if (version != WithHeights)
            return;
        if (ReadWhole(file, bytes, samples) is { } heights)
            patch.OwnHeights.TakeLater(heights);
        else
            patch.InitHeights(index, file.ReadArray<short>().Length, m_PatchCount); // which tells what is wrong
    }

    void Fill(DetailPatch patch, ushort[] counts)
    {
        // Takes one patch of counts at most: a longer array is cut off, and a shorter one leaves
        // the remaining samples untouched.
        if (counts.Length > 0) // a bare patch takes no room
            counts.AsSpan(0, Math.Min(counts.Length, m_PatchSamples * m_PatchSamples)).CopyTo(patch.numberOfObjects);
    }

    /// <summary>Where the two bytes of each sample lie; none, and nothing read, when there is another number of them.</summary>
    static ArraySegment<byte>? ReadWhole(SceneFileReader file, ArraySegment<byte> bytes, int samples)
    {
        var start = file.BaseStream.Position;
        if (file.ReadCount(sizeof(short)) != samples)
        {
            // Goes back to before the count, so that the caller can read the same array in the
            // ordinary way.
            file.BaseStream.Position = start;
            return null;
        }
        // Slice counts from the start of the segment, as the reader's position must too. The part
        // shares the array, and skipping it puts the reader at whatever follows.
        var part = bytes.Slice((int)file.BaseStream.Position, samples * sizeof(short));
        file.Skip(part.Count);
        return part;
    }

    /// <summary>
    /// The layout is that of WithHeights, but no version is written, so whoever stores the block
    /// must keep that number for Read.
    /// </summary>
    public byte[] Write()
    {
        var file = new MemoryStream();
        using var to = new BinaryWriter(file, Encoding.UTF8);
        to.Write(m_Resolution);
        to.Write(m_ResolutionPerPatch);
        to.Write(m_DetailPrototypes.Count);
        foreach (var kind in m_DetailPrototypes)
        {
            to.Write(kind.index);
            to.Write(kind.path);
            foreach (var c in (Color[])[kind.healthyColor, kind.dryColor])
                Write(to, c.R, c.G, c.B, c.A);
            Write(to, kind.minWidth, kind.maxWidth, kind.minHeight, kind.maxHeight, kind.noiseSpread, kind.bendFactor, kind.lightmapFactor);
            to.Write((int)kind.renderMode);
            to.Write(kind.usePrototypeMesh);
        }
        to.Write(m_Patches.Length);
        foreach (var patch in m_Patches)
        {
            WriteArray<int>(to, CollectionsMarshal.AsSpan(patch.layerIndices));
            WriteArray<ushort>(to, patch.GetRealNumberOfObjects());
            WriteArray<short>(to, patch.Heights);
        }
        return file.ToArray();
    }

    static void WriteArray<T>(BinaryWriter to, ReadOnlySpan<T> items) where T : unmanaged
    {
        // The length is in items, not bytes: three ushorts give a 3 and then 6 bytes, 10 in all.
        to.Write(items.Length);
        to.Write(MemoryMarshal.AsBytes(items));
    }

    static void Write(BinaryWriter to, params ReadOnlySpan<float> numbers)
    {
        foreach (var number in numbers)
            to.Write(number);
    }

    // What the kinds are made of

    public void RefreshPrototypes(bool rebuild)
    {
        // Without a path the picture is made from those of the kinds. With one, a rebuild makes it
        // from the pictures handed in, and otherwise the kinds only take their meshes while the
        // picture from ReadAtlas stays.
        if (m_AtlasTexturePath.Length == 0)
            (m_AtlasTexture, m_PreloadTextureAtlasUVLayout) = GrassAtlas.Make(RefreshPrototypesStep1());
        else if (rebuild)
            GenerateTextureAtlasThreaded();
        else
            RefreshPrototypesStep1();
        // Ends with the shorter list, so a kind without a rect is not given a place.
        for (var i = 0; i < m_DetailPrototypes.Count && i < m_PreloadTextureAtlasUVLayout.Count; i++)
            m_DetailPrototypes[i].TakePlace(m_PreloadTextureAtlasUVLayout[i]);
    }

    /// <summary>Answers a picture for each kind that has one.</summary>
    List<Texture?> RefreshPrototypesStep1() => m_DetailPrototypes.ConvertAll(static kind => kind.TakeMesh());

    /// <summary>Makes one picture of those that were given, if none is missing.</summary>
    public void GenerateTextureAtlasThreaded()
    {
        RefreshPrototypesStep1();
        // No list, or a single missing picture in it, leaves the present picture and rects as they
        // are.
        if (m_PreloadTextureAtlasData is { } pictures && pictures.TrueForAll(static picture => picture != null))
            (m_AtlasTexture, m_PreloadTextureAtlasUVLayout) = GrassAtlas.Make(pictures);
    }

    /// <summary>The scene is gone.</summary>
    public void Release()
    {
        _isReleased = true;
        // Without a path RefreshPrototypes made the picture itself, so the asset manager has
        // nothing to unload and it is destroyed instead.
        if (m_AtlasTexturePath.Length > 0)
            AssetManager.Unload(m_AtlasTexture);
        else
            EngineObject.Destroy(m_AtlasTexture);
        m_AtlasTexture = null;
    }
}
