/*
 * Builds one scene from a recipe and reads the output with the game's own classes, first whole and
 * then damaged. Build runs once and makes the files that the tests share. Leave destroys the main
 * scene after each test, since it is static and would reach into the next. The scene's bytes are
 * taken straight from its file, those of regions and water out of a bundle.
 */
using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Tests;

/// <summary>The game reads what the builder writes, and survives what is left of it.</summary>
public class SceneTests
{
    /// <summary>
    /// Three regions make a scene 480 wide, so one is 160. Region 0 is centred on 0 and region 1
    /// runs from 80 to 240: the box at (-30, 100) stands in region 0_1, and the sea lies in 1_0.
    /// </summary>
    const string Recipe = """
        <scene id="7" regions="3">
          <values waterSpecRange="41" coolColor="#336699" tileRange="3" rolePointLightPostion="1 2 3"/>
          <fog color="#204060" from="30" to="170"/>
          <ground height="6" hills="0"><lake at="20 20" size="6 6"/></ground>
          <prop path="Prefabs/Box" at="-30 100" reach="20" seen="90"/>
          <sea from="90 -40" to="130 0" height="7"/>
          <way from="0 0" to="9 0" by="jump"/>
        </scene>
        """;

    string _folder = null!;

    [OneTimeSetUp]
    public void Build()
    {
        Classes.Register(typeof(AssetManager).Assembly);
        _folder = Directory.CreateTempSubdirectory("vela-scene-").FullName;
        Write("scenes/Seven.xml", Recipe);
        Write("models/box.xml", "<models><model path=\"Prefabs/Box\" material=\"Materials/M.mat\"><box size=\"1 1 1\"/></model></models>");
        Write("data/Materials/M.mat", "{ \"class\": \"Material\", \"shader\": \"Standard/Diffuse\" }");
        var builder = new Builder(Path.Combine(_folder, "content"), Path.Combine(_folder, "out"), Path.Combine(_folder, "cache"));
        builder.Run();
        Assert.That(builder.Errors, Is.Empty);
    }

    void Write(string path, string text)
    {
        var full = Path.Combine(_folder, "content", "f", path);
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        File.WriteAllText(full, text);
    }

    [OneTimeTearDown]
    public void End() => Directory.Delete(_folder, recursive: true);

    [TearDown]
    public void Leave() => GameScene.mainScene?.Destroy();

    byte[] SceneFile => File.ReadAllBytes(Path.Combine(_folder, "out", AssetName.Of("Scenes/7/Scene.bytes") + ".ab"));

    byte[] RegionFile(int x, int z) => FileOf($"Scenes/7/Regions/{x}_{z}_Region.bytes");

    byte[] FileOf(string path)
    {
        var name = AssetName.Of(path);
        return ((TextAsset)new Bundle(name, Path.Combine(_folder, "out", name + ".ab")).Load(name, typeof(TextAsset))!).bytes;
    }

    [Test]
    public void TheGameReadsWhatARecipeSays()
    {
        var scene = new GameScene().Read(SceneFile);
        var config = scene.terrainConfig;
        Assert.That((scene.sceneID, config.sceneWidth, config.waterSpecRange, config.tileRange, config.rolePointLightPostion, config.coolColor),
            Is.EqualTo((7, 480, 41f, 3, new Vector3(1, 2, 3), Color.FromBytes(0x33, 0x66, 0x99))));
        Assert.That((Atmosphere.fogStart, Atmosphere.fogEnd), Is.EqualTo((30f, 170f)));
        // A type missing from peConfig gives null, which is not equal to 0, so each type needs an
        // entry, and one that begins with a zero byte.
        Assert.That(PEBase.All.Select(type => scene.peConfig.GetValueOrDefault(type.Name)?[0]), Is.All.EqualTo((byte)0), "what it doesn't name is off");
        Assert.That(scene.terrainData!.GetHeightInWorld(new(100, 0, 100)), Is.EqualTo(6).Within(.11f));
        Assert.That(scene.terrainData.GetHeightInWorld(new(20, 0, 20)), Is.LessThan(5));

        var (near, far) = (new Region(scene).Read(RegionFile(0, 1)), new Region(scene).Read(RegionFile(1, 1)));
        var holds = near.Tiles.Where(static tile => tile.unitCount > 0).Select(static tile => tile.name).ToArray();
        Assert.That(holds, Does.Contain("PerTile_0_1_-1_-2").And.Not.Contain("PerTile_0_1_2_2"), "it stands where four tiles are near");
        // Region and tile must hand out the very same object, not two that are alike.
        Assert.That(near.FindUint(2), Is.Not.Null.And.SameAs(near.GetTileAt(-30, 100)!.FindUnit(2)));
        Assert.That(far.FindUint(2), Is.Null);
        Assert.That(near.GetTileAt(80, 240)!.name, Is.EqualTo("PerTile_0_1_2_2"), "the far rim belongs to the last tile");
    }

    [Test]
    public void TheSeaLiesOverWholeTiles()
    {
        var scene = new GameScene().Read(SceneFile);
        var region = new Region(scene).Read(RegionFile(1, 0));
        var water = new WaterData().Read(new(new MemoryStream(FileOf(region.GetTileAt(100, -10)!.path + "Water.bytes"))));
        Assert.That((water.height, water.depthMapPath), Is.EqualTo((7f, region.GetTileAt(100, -10)!.path + "WaterDepth")));
        // The sea ends at z 0, so the tile at z 30 must not even have a water file.
        Assert.That(File.Exists(Path.Combine(_folder, "out", AssetName.Of(region.GetTileAt(100, 30)!.path + "Water.bytes") + ".ab")), Is.False, "the next tile lies dry");
    }

    /// <summary>Cut off, or with a number in it that nobody wrote there.</summary>
    [Test]
    public void DamagedFilesFailQuicklyAndTakeLittleMemory()
    {
        // The fixed seed brings the same damage on each run, so a failing round can be repeated.
        var random = new Random(5);
        var (scene, region) = (SceneFile, RegionFile(0, 0));
        var whole = new GameScene().Read(scene);
        Assert.That(whole.AddRegion(new Region(whole)), Is.False, "one that was cut off before its place would take another's");
        var head = Math.Min(scene.Length, 700); // behind it lie heights
        // Even rounds damage the region and odd ones the scene. Every third is cut off and the
        // others get a number, which makes 200 cuts and 400 overwrites, shared among both kinds of
        // file.
        for (var round = 0; round < 600; round++)
        {
            var isRegion = round % 2 == 0;
            // The clone keeps damage from adding up over the rounds. Of n bytes a cut leaves 0 to
            // n - 1, and an overwrite starts at n - 5 at the latest, so its four bytes fit.
            var bytes = (byte[])(isRegion ? region : scene).Clone();
            if (round % 3 == 0)
                bytes = bytes[..random.Next(isRegion ? bytes.Length : head)];
            else
                BitConverter.TryWriteBytes(bytes.AsSpan(random.Next((isRegion ? bytes.Length : head) - 4)), random.Next(4) switch { 0 => int.MaxValue, 1 => -1, 2 => 60001, _ => random.Next() });
            // This counter only grows, even when memory is freed meanwhile. A huge array made for
            // a damaged count therefore shows against the limit of 40 MiB.
            var before = GC.GetAllocatedBytesForCurrentThread();
            try
            {
                // Damaged bytes may be read without complaint or fail with one of the caught
                // kinds; EndOfStreamException is an IOException. Anything else that is thrown
                // fails the test.
                if (isRegion)
                    new Region(whole).Read(bytes);
                else
                    new GameScene().Read(bytes);
            }
            catch (Exception e) when (e is IOException or InvalidDataException or FormatException)
            {
                // the loader tells of it
            }
            Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.LessThan(40 << 20), $"round {round}");
            // A Read that threw has returned nothing, so a scene it left behind can be reached
            // only through mainScene.
            if (!isRegion)
                GameScene.mainScene?.Destroy();
        }
    }
}
