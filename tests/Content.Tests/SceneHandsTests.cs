/*
 * Changes a built scene with the ground tools, saves the work, builds again and checks that the
 * changes are still there. Start writes a bare recipe into a new folder for each test; Open builds
 * it, loads the scene with one region, its tiles and the grid, and returns the scene. The main
 * scene and NavGrid are static, so Open destroys the earlier scene before it loads the next. Work
 * and tools are given one scene, and have to be made anew after another Open.
 */
using Vela.Client;
using Vela.Content.Kinds;
using Vela.Engine;

namespace Vela.Content.Tests;

/// <summary>A hill that somebody raised is there after a fresh build, and one can walk up.</summary>
public class SceneHandsTests
{
    static readonly Vector3 Top = new(30, 0, -20);

    string _folder = null!;

    string Recipe => Path.Combine(_folder, "content", "f", "scenes", "Seven.xml");

    [SetUp]
    public void Start()
    {
        Classes.Register(typeof(AssetManager).Assembly);
        _folder = Directory.CreateTempSubdirectory("vela-hands-").FullName;
        Directory.CreateDirectory(Path.GetDirectoryName(Recipe)!);
        File.WriteAllText(Recipe, """
            <scene id="7">
              <ground height="6" hills="0">
                <path points="0 0 5 5"/>
              </ground>
              <grass/>
            </scene>
            """);
        Directory.CreateDirectory(Path.Combine(_folder, "content", "f", "textures"));
        File.WriteAllText(Path.Combine(_folder, "content", "f", "textures", "scene.xml"), """
            <textures folder="Textures/Scene">
              <texture name="Grass" size="4 4"/>
            </textures>
            """);
    }

    [TearDown]
    public void End()
    {
        GameScene.mainScene?.Destroy();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>Builds anew, and opens the scene with all its ground in sight.</summary>
    GameScene Open()
    {
        GameScene.mainScene?.Destroy();
        var builder = new Builder(Path.Combine(_folder, "content"), Path.Combine(_folder, "out"), Path.Combine(_folder, "cache"));
        builder.Run();
        Assert.That(builder.Errors, Is.Empty);
        var scene = new GameScene().Read(File.ReadAllBytes(FileOf("Scene.bytes")));
        scene.terrainData!.splatsControlTex = (Texture)Load("Splatsmap.png", typeof(Texture));
        // The places the tests ask for lie in region 0_0, so no other is loaded. The region joins
        // the scene before its tiles do.
        var region = new Region(scene).Read(((TextAsset)Load("Regions/0_0_Region.bytes", typeof(TextAsset))).bytes);
        scene.AddRegion(region);
        foreach (var tile in region.Tiles)
            scene.AddTile(tile);
        NavGrid.Use(NavGridCells.Read(File.ReadAllBytes(FileOf("NavGrid.bytes"))));
        return scene;
    }

    string FileOf(string name) => Path.Combine(_folder, "out", AssetName.Of("Scenes/7/" + name) + ".ab");
    EngineObject Load(string name, Type type) => new Bundle(AssetName.Of("Scenes/7/" + name), FileOf(name)).Load(AssetName.Of("Scenes/7/" + name), type)!;

    static float HeightOf(GameScene scene) => scene.terrainData!.GetHeightInWorld(Top);

    /// <summary>
    /// There are two detail cells to a metre, counted from -80: Top at (30, -20) becomes cell (220,
    /// 120).
    /// </summary>
    static int GrowsOn(GameScene scene) => scene.detailDatabase!.GetKinds((int)(Top.X + 80) * 2, (int)(Top.Z + 80) * 2);

    /// <summary>
    /// Where Top has no pixel this gives default, which can't pass for the blue that a test paints.
    /// </summary>
    static Color GroundOf(GameScene scene) => scene.terrainData!.GetSplatsmapTexurePixelIndex(Top, out _, out _, out var color) ? color : default;

    [Test]
    public void WhoeverGotIntoShallowWaterWalksOutOfIt()
    {
        const int around = 8;
        Open();
        var place = Top with { Y = 6 };
        NavGrid.WorldPositionToCellIndex(place, out var cellX, out var cellZ);
        for (var x = -around; x <= around; x++)
            for (var z = -around; z <= around; z++)
                NavGrid.SetCellSurfaceType(cellX + x, cellZ + z, 0, (int)NavGridCellData.SurfaceType.Water);
        var taster = new SceneObject("Taster").Add<SceneTaster>();
        taster.target = taster.transform;
        taster.transform.position = place;
        // A speed of 5 over 0.2 seconds asks for one metre; the check below wants only some gain
        // in x.
        Assert.That(taster.WalkAStepInUpdate(Vector3.UnitX, speed: 5, deltaTime: .2f, squee: false));
        Assert.That(taster.transform.position.X, Is.GreaterThan(place.X));
        EngineObject.DestroyNow(taster.sceneObject);
    }

    [Test]
    public void WhoeverUndoesAStrokeBeforeItsEndHasTheGroundBack()
    {
        var scene = Open();
        var tools = new GroundTools(scene);
        tools.TakeRoundBrush(40);
        // EndStroke is not called, so the stroke is still open when Undo has to take it back.
        tools.Paint(Top, 1);
        tools.Undo();
        Assert.That(HeightOf(scene), Is.EqualTo(6).Within(.11f));
    }

    [Test]
    public void WhatHandsChangedOutlivesAFreshBuild()
    {
        var scene = Open();
        var work = new SceneHandWork(scene, Recipe);
        var tools = new GroundTools(scene);
        tools.TakeRoundBrush(40);
        // Eight dabs of strength 1 make one stroke and raise the ground from 6 to about 14. A
        // single Undo below takes back all eight.
        for (var i = 0; i < 8; i++)
            tools.Paint(Top, 1);
        tools.EndStroke();
        var raised = HeightOf(scene);
        Assert.That(raised, Is.EqualTo(14).Within(.5f));
        Assert.That(NavGrid.GetNearestGround(Top).y, Is.EqualTo(raised).Within(.1f), "whoever tries ways walks over it at once");
        // Undo runs while the tiles are out of the scene, and Redo once they are back. So height
        // and grid have to follow without any of this region's tiles, and tiles that return must
        // not bring an old state with them.
        var tiles = scene.GetTileAt(Top)!.region.Tiles.ToArray();
        foreach (var tile in tiles)
            scene.RemoveTile(tile, destroy: false); // the eye has gone elsewhere
        tools.Undo();
        Assert.That((HeightOf(scene), NavGrid.GetNearestGround(Top).y), Is.EqualTo((6f, 6f)).Within(.11f));
        foreach (var tile in tiles)
            scene.AddTile(tile);
        tools.Redo();
        Assert.That(HeightOf(scene), Is.EqualTo(raised));
        scene.terrainData!.GetSplatsmapTexurePixelIndex(Top, out var x, out var z, out _);
        scene.terrainData.SetSplatsmapPixel(x, z, Color.Blue.WithAlpha(0)); // sand
        (tools.brush.tool, tools.plant) = (LODTerrainTool.PaintDetail, GroundTools.Plant.Flowers);
        tools.Paint(Top, 1);
        tools.EndStroke();
        var flowers = GrowsOn(scene);
        // The shift comes before the mask, so only bits 8 to 11 are looked at: 0x300 would give 3.
        Assert.That(flowers >> 8 & 15, Is.Positive);
        // One cell away from the hill becomes an edge. After the next build it must still be one,
        // and its neighbour at cellX + 1 still ground: the mark is neither lost nor spread.
        NavGrid.WorldPositionToCellIndex(new(-30, 0, 30), out var cellX, out var cellZ);
        NavGrid.SetCellSurfaceType(cellX, cellZ, 0, (int)NavGridCellData.SurfaceType.Edge);
        NavGridGenerater.MarkNavGridEdit(cellX, cellZ, 0, 1);
        work.Save();
        var road = new SceneObject("Road").Add<PathPointCreator>();
        foreach (var place in (Vector3[])[new(-10, 0, 0), new(-20.04f, 0, 8)])
        {
            road.MoveTo(place);
            road.CreateNewPoint();
        }
        // No Save follows, as AddPath writes into the recipe at once. It keeps x and z only, and
        // rounds: (-20.04, 0, 8) becomes "-20 8".
        work.AddPath(road.Points.Select(static point => point.Pos), width: 3);
        EngineObject.DestroyNow(road.sceneObject);

        scene = Open();
        Assert.That(HeightOf(scene), Is.EqualTo(raised).Within(.4f), "the ground has a corner every two metres");
        Assert.That(GroundOf(scene), Is.EqualTo(Color.Blue.WithAlpha(0)));
        Assert.That(GrowsOn(scene), Is.EqualTo(flowers));
        var corners = new List<NavGridIndex>();
        Assert.That(NavGrid.FindPathSync(new(0, 6, -20), Top with { Y = raised }, 1.8f, .5f, ref corners, 0), Is.Positive);
        // The height of the last corner shows that the path ends on the hill and not at its foot.
        Assert.That(NavGrid.GetCellSurface(corners[^1]).y, Is.EqualTo(raised).Within(.5f), "one can walk up");
        Assert.That((NavGrid.GetCellSurface(cellX, cellZ, 0).surfaceType, NavGrid.GetCellSurface(cellX + 1, cellZ, 0).surfaceType), Is.EqualTo((NavGridCellData.SurfaceType.Edge, NavGridCellData.SurfaceType.Ground)));
        Assert.That(File.ReadAllText(Recipe), Does.Contain("<path points=\"-10 0 -20 8\" width=\"3\"/>"));

        // A second time, more is added to what is there.
        work = new(scene, Recipe);
        tools = new(scene);
        tools.TakeRoundBrush(20);
        // Save comes while this stroke is still open, and its two metres have to be kept all the
        // same.
        tools.Paint(Top, 2);
        work.Save();
        Assert.That(HeightOf(Open()), Is.EqualTo(raised + 2).Within(.6f));

        // A row of things is read as it was written.
        work.AddProps("Prefabs/F/Fence", [(new(3, 6, 4.256f), 90), (new(6, 6, 4.256f), 90)]);
        // The height of 6 is left out, and 4.256 is rounded to 4.26.
        Assert.That(File.ReadAllText(Recipe), Does.Contain("<prop path=\"Prefabs/F/Fence\" at=\"3 4.26\" turn=\"90\"/>"));
        // The content has no such prefab, so the build must complain of that and of nothing else.
        // The complaint also shows that the added line was read as a prop.
        var builder = new Builder(Path.Combine(_folder, "content"), Path.Combine(_folder, "out"), Path.Combine(_folder, "cache"));
        builder.Run();
        Assert.That(builder.Errors, Is.Not.Empty.And.All.Contains("there is no prefabs/f/fence"));
    }
}
