/*
 * Builds small packages as zip files, mounts them with ResourceManager.AutoMount and checks which
 * package's file counts, how damaged or missing data is met, and how long bundles and assets live.
 * File, Text and Manifest make the names and bytes, Package writes them into the test's own
 * folder, and Load reads a text back at once. Mounted packages, the manifest and loaded assets are
 * static state, so Start shuts AssetManager down and starts it again on an empty content folder,
 * and End undoes this. A test must mount its packages before it loads from them.
 */
using System.IO.Compression;
using System.Text;
using Vela.GameResource;

namespace Vela.Client.Tests.Resources;

/// <summary>Packages in a folder of their own, mounted over the sample game's content.</summary>
public partial class PackageTests
{
    string _folder = null!, _content = null!;

    [SetUp]
    public void Start()
    {
        _content = AppPaths.Content;
        _folder = Directory.CreateTempSubdirectory("vela-päckages-").FullName;
        AppPaths.Content = Path.Combine(_folder, "base");
        Directory.CreateDirectory(AppPaths.Content);
        // Something may have been started on other content before, so it is shut down first. Init
        // has to come after AppPaths.Content is set, or the old folder would be the base.
        AssetManager.UnInit();
        AssetManager.Init();
    }

    [TearDown]
    public void End()
    {
        AppPaths.Content = _content;
        // Shut down before the folder is deleted, since the packages in it may be mounted until
        // then.
        AssetManager.UnInit();
        Directory.Delete(_folder, recursive: true);
    }

    static string File(string text) => $"assets/data/{text}.txt.ab";

    /// <summary>
    /// The asset inside goes by the bundle's name without ".ab": File("a") is assets/data/a.txt.ab,
    /// and its asset is assets/data/a.txt.
    /// </summary>
    static byte[] Text(string name, string text) => Bundle.Write([(File(name)[..^3], "TextAsset", Encoding.UTF8.GetBytes(text))]);

    /// <summary>
    /// Needs are places in the same list: in ("a", [1]), ("b", []) the bundle a needs b. Names and
    /// needs are two lists in step, so the order of the arguments gives each bundle its number.
    /// </summary>
    static (string, byte[]) Manifest(params (string Name, int[] Needs)[] bundles) => ("assets/bundle", Bundle.Write([(BundleManifest.AssetName, "BundleManifest",
        new BundleManifest { bundles = [.. bundles.Select(b => File(b.Name))], dependencies = [.. bundles.Select(static b => b.Needs)] }.ToJson())]));

    string Package(string name, params (string Name, byte[] Data)[] files) => Package(name, CompressionLevel.NoCompression, files);

    /// <summary>
    /// Create mode throws if the file exists, so a test can use each package name once. The zip is
    /// closed before the caller gets the path, and so is complete when it is mounted.
    /// </summary>
    string Package(string name, CompressionLevel level, params (string Name, byte[] Data)[] files)
    {
        var path = Path.Combine(_folder, name);
        using var zip = ZipFile.Open(path, ZipArchiveMode.Create);
        foreach (var (file, data) in files)
            using (var entry = zip.CreateEntry(file, level).Open())
                entry.Write(data);
        return path;
    }

    static string? Load(string name) => (AssetManager.Load(name, AssetManager.TYPERES.ETE_CONFIG_TXT) as TextAsset)?.text;

    [Test]
    public void APatchReplacesWhatTheBaseHoldsAndTheLatestOneCounts()
    {
        var (manifest, a, b, c) = (Manifest(("a", []), ("b", []), ("c", [])), File("a"), File("b"), File("c"));
        Assert.That(new[]
        {
            Package("bundle.pkg", manifest, (a, Text("a", "base")), (b, Text("b", "base")), (c, Text("c", "base"))),
            Package("abp.1-5.pkg", (a, Text("a", "new"))),
            Package("abp.1-3.pkg", (a, Text("a", "old")), (b, Text("b", "old"))),
            Package("dlc.1.2.3.7.pkg", (c, Text("c", "further"))),
        }.All(ResourceManager.AutoMount));
        // abp.1-5 gives a although abp.1-3 was mounted after it. Only abp.1-3 patches b, so its
        // "old" beats the base. The dlc package ranks behind bundle.pkg, so c stays "base". The
        // capital A shows that case doesn't matter.
        Assert.That((Load("A"), Load("b"), Load("c")), Is.EqualTo(("new", "old", "base")));
    }

    [TestCase("abp.1-3.pkg", "abp.1-5.pkg", "abp.2-3.pkg", "bundle.pkg", ExpectedResult = "abp.1-5 abp.1-3 abp.2-3 bundle base")]
    [TestCase("bundle.pkg", "dlc.1.2.3.7.pkg", "dlc.1.2.3.9.pkg", "dlc.9.9.9.7.pkg", ExpectedResult = "bundle dlc.1.2.3.9 dlc.1.2.3.7 dlc.9.9.9.7 base")]
    [TestCase("bundle.pkg", "main.obb", "other.pkg", "abp.0-1.pkg", ExpectedResult = "abp.0-1 main bundle base other")]
    public string PackagesFindTheirPlaceWhateverTheOrder(params string[] names)
    {
        foreach (var name in names)
            Assert.That(ResourceManager.AutoMount(Package(name, ("x", []))), name);
        // Mounting again must succeed without adding a second entry, as the expected path names
        // each package once.
        Assert.That(ResourceManager.AutoMount(Path.Combine(_folder, names[0])), "a second time");
        return string.Join(' ', PhysFS.GetSearchPath().Select(Path.GetFileNameWithoutExtension));
    }

    /// <summary>
    /// With place 0 the bytes stay whole and the name alone is bad; -1 keeps only the first half of
    /// the file. Otherwise place is an offset in a zip central directory entry, where 20 is the
    /// packed size, 24 the unpacked size and 28 the length of the name, and lie is written there.
    /// </summary>
    [TestCase("abp.nine.pkg", CompressionLevel.NoCompression, 0, 0u)]
    [TestCase("dlc.1.2.pkg", CompressionLevel.NoCompression, 0, 0u)]
    [TestCase("abp.1-9.pkg", CompressionLevel.NoCompression, -1, 0u, TestName = "cut short")]
    [TestCase("abp.1-9.pkg", CompressionLevel.NoCompression, 20, 1u << 31, TestName = "a length beyond the end")]
    [TestCase("abp.1-9.pkg", CompressionLevel.NoCompression, 24, 1u << 31, TestName = "more than is stored")]
    [TestCase("abp.1-9.pkg", CompressionLevel.Optimal, 24, uint.MaxValue - 1, TestName = "more than can be packed")]
    [TestCase("abp.1-9.pkg", CompressionLevel.NoCompression, 28, 9999u, TestName = "a name beyond the end")]
    public void ABadPackageIsSkippedWithALineAndTheRestLoads(string name, CompressionLevel level, int place, uint lie)
    {
        var bad = Package(name, level, Manifest(("a", [])), (File("a"), Text("a", "bad")));
        var bytes = System.IO.File.ReadAllBytes(bad);
        if (place > 0) // in the entry for the first file
            BitConverter.TryWriteBytes(bytes.AsSpan(bytes.AsSpan().IndexOf("PK\x1\x2"u8) + place), lie);
        System.IO.File.WriteAllBytes(bad, place < 0 ? bytes[..(bytes.Length / 2)] : bytes);
        using var log = new LogLines();
        Assert.That(ResourceManager.AutoMount(bad), Is.False);
        Assert.That(log.Take(), Has.Some.Contains(name).And.Some.Contains("skipped"));
        Assert.That(ResourceManager.AutoMount(Package("bundle.pkg", Manifest(("a", [])), (File("a"), Text("a", "fine")))));
        Assert.That(Load("a"), Is.EqualTo("fine"));
    }

    [Test]
    public void APatchWithABrokenManifestGoesAndTheBaseCounts()
    {
        using var log = new LogLines();
        ResourceManager.AutoMount(Package("bundle.pkg", Manifest(("a", [])), (File("a"), Text("a", "fine"))));
        // This manifest lists a twice, and the first one needs itself. What AutoMount returns
        // isn't checked; what matters is that the patch's "bad" doesn't come and that the log
        // names the package.
        ResourceManager.AutoMount(Package("abp.1-2.pkg", Manifest(("a", [0]), ("a", [])), (File("a"), Text("a", "bad"))));
        Assert.That(Load("a"), Is.EqualTo("fine"));
        Assert.That(log.Take(), Has.Some.Contains("abp.1-2.pkg is skipped"));
    }

    [Test]
    public void CompressedFilesLoadToo()
    {
        ResourceManager.AutoMount(Package("bundle.pkg", CompressionLevel.Optimal, Manifest(("a", [])), (File("a"), Text("a", new string('x', 5000)))));
        Assert.That(PhysFS.GetFileInfo(File("a"), out _, out _), Is.EqualTo(PhysFSFileState.Compressed));
        Assert.That(Load("a"), Has.Length.EqualTo(5000));
    }

    [TestCase(CompressionLevel.NoCompression, true)]
    [TestCase(CompressionLevel.Optimal, true)]
    [TestCase(CompressionLevel.Optimal, false)]
    public void APackedStreamGoesWhereItIsSent(CompressionLevel level, bool isMounted)
    {
        // Since 7 is odd, the pattern repeats only every 256 bytes, so a chunk put in the wrong
        // place shows unless it is off by a multiple of 256.
        var bytes = Enumerable.Range(0, 5000).Select(static i => (byte)(i * 7)).ToArray();
        var package = Package("bundle.pkg", level, ("x", bytes));
        if (isMounted)
            ResourceManager.AutoMount(package);
        using var stream = isMounted ? new PakqStream("x", chunk: 1) : new PakqStream(package, "x", chunk: 1);
        var all = new byte[6000];
        Assert.That(stream.Read(all), Is.EqualTo(5000));
        Assert.That(all[..5000], Is.EqualTo(bytes));
        Assert.That(stream.ReadByte(), Is.EqualTo(-1));
        // The order matters, as the first seek starts at 5000, where reading ended: -2 leads to
        // 4998. From the end the offset counts backwards, so 3 leads to 4997. Seeking to 5000
        // itself is allowed and reads -1; only 5001 throws.
        foreach (var (offset, origin, place) in new[] { (-2L, SeekOrigin.Current, 4998), (100L, SeekOrigin.Begin, 100), (3L, SeekOrigin.End, 4997), (5000L, SeekOrigin.Begin, 5000) })
            Assert.That((stream.Seek(offset, origin), stream.ReadByte()), Is.EqualTo(((long)place, place < 5000 ? bytes[place] : -1)));
        Assert.That(() => stream.Seek(5001, SeekOrigin.Begin), Throws.TypeOf<IndexOutOfRangeException>().With.Message.Contains("over than fsize:5000"));
        // A name that isn't there doesn't make the constructor throw; CanRead is what tells.
        Assert.That(isMounted ? new PakqStream("none", chunk: 1).CanRead : new PakqStream(package, "none", chunk: 1).CanRead, Is.False);
    }

    [Test]
    public void FilesOfTheTreeAreWrittenWhereThatIsAllowed()
    {
        Assert.That(() => new PhysFSFileStream("x", PhysFSFileMode.Write), Throws.TypeOf<PhysFSException>());
        PhysFS_DLL.PHYSFS_setWriteDir(AppPaths.Content);
        // Write starts the file afresh, so "ne" leaves nothing of "old", and Append then makes it
        // "new". The file is read back through the search path, to which the content folder
        // belongs.
        foreach (var (mode, text) in new[] { (PhysFSFileMode.Write, "old"), (PhysFSFileMode.Write, "ne"), (PhysFSFileMode.Append, "w") })
            using (var file = new PhysFSFileStream("x", mode, bufferSize: 100))
                file.Write(Encoding.UTF8.GetBytes(text));
        using var written = new PhysFSFileStream("x", PhysFSFileMode.Read);
        Assert.That(new StreamReader(written).ReadToEnd(), Is.EqualTo("new"));
    }

    [Test]
    public void ABundleGoesWithItsLastHolder()
    {
        // A needs B and C, and B needs C.
        ResourceManager.AutoMount(Package("bundle.pkg", Manifest(("a", [1, 2]), ("b", [2]), ("c", [])),
            (File("a"), Text("a", "")), (File("b"), Text("b", "")), (File("c"), Text("c", ""))));
        ResourceMainfest.LoadMainfest();
        var manager = AssetBundleManager.Instance;
        // 99 stands for a bundle that has no data any more, which tells it from one that is still
        // there with 0 holders.
        ulong Holders(string name) => manager._GetAssetBundleData(ResourceMainfest.GetBundleID(File(name)))?.RefCount ?? 99;

        ResourceManager.LoadAssetBundle("a.txt");
        // c is held twice, by a and by b. Unloading a takes all of this back, but the data stays
        // until UnloadUnusedAssets.
        Assert.That((Holders("a"), Holders("b"), Holders("c")), Is.EqualTo((1, 1, 2)));
        ResourceManager.UnloadAssetBundle("a.txt");
        Assert.That((Holders("a"), Holders("b"), Holders("c")), Is.EqualTo((0, 0, 0)));
        ResourceManager.UnloadUnusedAssets();
        Assert.That(Holders("c"), Is.EqualTo(99));
    }

    [Test]
    public void AMissingFileIsAskedForAgain()
    {
        ResourceManager.AutoMount(Package("bundle.pkg", Manifest(("a", []))));
        Assert.That(Load("a"), Is.Null);
        // The first Load found nothing; that failure must not be remembered once a package brings
        // the file.
        ResourceManager.AutoMount(Package("abp.1-2.pkg", (File("a"), Text("a", "here"))));
        Assert.That(Load("a"), Is.EqualTo("here"));
    }

    [Test]
    public void AnAssetThatWasThrownAwayWhileOneWaitsIsLoadedAgain()
    {
        ResourceManager.AutoMount(Package("bundle.pkg", Manifest(("a", [])), (File("a"), Text("a", "there"))));
        var waiting = ResourceManager.LoadAsync<TextAsset>("a.txt");
        for (var frame = 0; frame < 2; frame++)
            Loop.Frame(.02f);
        // Loads the same asset at once while the other request is under way, then gives it back
        // and sweeps. The sweep must not leave the waiting request with a destroyed asset.
        ResourceManager.Unload(ResourceManager.Load<TextAsset>("a.txt"));
        ResourceManager.UnloadUnusedAssets();
        RunUntil(() => waiting.isDone);
        var text = waiting.asset as TextAsset;
        // The comparison with null is the engine's own and also holds for a destroyed object,
        // while ?. looks only at the reference; so both are checked.
        Assert.That((text != null, text?.text), Is.EqualTo((true, "there")));
    }

    [TestCase(1)] // it is loaded again later
    [TestCase(2)] // another one waits for it too
    public void WhoThrowsAnAssetAwayAtOnceTakesItFromNobody(int asking)
    {
        var names = MountMany();
        var asked = Enumerable.Range(0, asking).Select(static _ => ResourceManager.LoadAsync<TextAsset>("t0.txt")).ToArray();
        asked[0].callback = () =>
        {
            ResourceManager.Unload(asked[0].asset);
            ResourceManager.UnloadUnusedAssets();
        };
        RunUntil(() => asked[0].isDone);
        // With two askers, the second must have its asset as soon as the first is done, although
        // the first one's callback released it and swept. With one, the asset is simply loaded
        // anew.
        var held = asking > 1 ? asked[1].asset : ResourceManager.Load<TextAsset>("t0.txt");
        // Runs more assets through the cache than it keeps without a holder, which would push out
        // t0 if its holder had been lost.
        foreach (var name in names[1..])
            AssetManager.Unload(AssetManager.Load(name, AssetManager.TYPERES.ETE_CONFIG_TXT));
        Assert.That((held != null, ResourceManager.TakeLoaded("t0.txt")), Is.EqualTo((true, held)));
    }

    [Test]
    public void AManifestThatRunsInACircleIsRefused()
    {
        using var log = new LogLines();
        ResourceManager.AutoMount(Package("bundle.pkg", Manifest(("a", [1]), ("b", [0]))));
        Assert.That(Load("a"), Is.Null);
        Assert.That(log.Take(), Has.Some.Contains("needs itself"));
    }

    [Test]
    public void AllWhoAskForAnAssetGetItInOrderAndHoldItOnce()
    {
        ResourceManager.AutoMount(Package("bundle.pkg", Manifest(("a", [])), (File("a"), Text("a", "shared"))));
        var told = new List<string>();
        void Ask(string who, string path) => AssetManager.LoadAsync(path, AssetManager.TYPERES.ETE_CONFIG_TXT, args => told.Add(who + ((TextAsset?)args![0])?.text));
        Ask("1 ", "a");
        Ask("2 ", "a");
        Ask("3 ", "none");
        var other = ResourceDataManager.Instance.LoadAsyncSec(ResourceManager.PathToHash("a.txt"), typeof(TextAsset), null, LoadingPriority.Low);
        RunUntil(() => told.Count == 3 && other.isDone);
        Ask("4 ", "a");
        // Sorted, because the missing asset may be reported before or after the others; only the
        // order of the two who asked for a is fixed, and that is checked next.
        Assert.That(told.Order(), Is.EqualTo(new[] { "1 shared", "2 shared", "3 ", "4 shared" }));
        Assert.That(told.IndexOf("1 shared"), Is.LessThan(told.IndexOf("2 shared")));
        var data = ResourceDataManager.Instance._GetResourceData(ResourceManager.PathToHash("A.txt"))!;
        // The four holders are askers 1, 2 and 4 and the request without a callback; asker 3 got
        // nothing. Four unloads therefore free the asset for the sweep.
        Assert.That((data.RefCount, other.asset), Is.EqualTo((4, data.asset)));
        for (var i = 0; i < 4; i++)
            AssetManager.Unload(data.asset);
        ResourceManager.UnloadUnusedAssets();
        Assert.That(ResourceDataManager.Instance.GetResourcePathList(), Is.Empty);
    }

    /// <summary>More than are kept without a holder.</summary>
    string[] MountMany()
    {
        var names = Enumerable.Range(0, ResourceConfig.MAX_ASSET_COUNT + 2).Select(static i => $"t{i}").ToArray();
        ResourceManager.AutoMount(Package("bundle.pkg", [Manifest([.. names.Select(static n => (n, Array.Empty<int>()))]), .. names.Select(static n => (File(n), Text(n, n)))]));
        return names;
    }

    [Test]
    public void ReleasedAssetsStayUntilOthersTakeTheirPlace()
    {
        var assets = MountMany().Select(static n => AssetManager.Load(n, AssetManager.TYPERES.ETE_CONFIG_TXT)!).ToArray();
        // Releases MAX_ASSET_COUNT + 1 assets, which are all kept. The release of the last one
        // then pushes out the one released first, and the second stays.
        foreach (var asset in assets[..^1])
            AssetManager.Unload(asset);
        Assert.That(assets[0] != null);
        AssetManager.Unload(assets[^1]);
        Assert.That(assets[0] == null && assets[1] != null);
    }

    /// <summary>
    /// Three corners have the numbers 0 to 2, so 3 is out of range. The ground object must come in
    /// both cases; null means that it has no MeshRenderer.
    /// </summary>
    [TestCase(2u, ExpectedResult = 3)]
    [TestCase(3u, ExpectedResult = null)] // a triangle with a corner that isn't there
    public int? TheGroundOfATileIsMadeOfItsFile(uint lastCorner)
    {
        var file = new MemoryStream();
        using (var to = new BinaryWriter(file, Encoding.UTF8, leaveOpen: true))
        {
            to.Write(10016);
            to.Write(1);
            to.Write("Textures/Terrain/Sand");
            to.Write(new byte[16]);
            // Three corners of 12 bytes each follow, and then three indexes: 0, 1 and lastCorner.
            to.Write(3);
            to.Write(new byte[3 * 12]);
            foreach (var number in (uint[])[3, 0, 1, lastCorner, 0, 0, 0])
                to.Write(number);
        }
        const string path = "Scenes/7/0_0/1_1_terrainData", name = $"assets/data/{path}.bytes.ab";
        // Built by hand, because File and Manifest only make names that end in .txt.ab.
        var manifest = new BundleManifest { bundles = [name], dependencies = [[]] }.ToJson();
        ResourceManager.AutoMount(Package("bundle.pkg", ("assets/bundle", Bundle.Write([(BundleManifest.AssetName, "BundleManifest", manifest)])),
            (name, Bundle.Write([(name[..^3], "TextAsset", file.ToArray())]))));
        var (isLoaded, ground) = (false, (LODTerrain?)null);
        AssetManager.LoadLODTerrainData(path, args => (isLoaded, ground) = (true, args?[0] as LODTerrain));
        RunUntil(() => isLoaded);
        return ground!.Get<MeshRenderer>()?.mesh!.Triangles().Length;
    }
}
