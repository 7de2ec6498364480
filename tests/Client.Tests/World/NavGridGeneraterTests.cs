/*
 * Builds a small scene of colliders, lets NavGridGenerater make a grid of it and compares the
 * surfaces found in single cells. The scene and the grid are made once for the whole class, and
 * the cases of RaysFind only read them. The last test saves and loads the grid, edits two cells,
 * builds over one of them and generates again, to see which edit survives.
 */
using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Client.Tests.World;

/// <summary>A yard of 16 by 16 metres: a bridge, steps, a pond and a hill that nobody climbs, each where rays find it.</summary>
public class NavGridGeneraterTests
{
    /// <summary>
    /// The crown's layer, NoStanding, isn't named here, and the pond below it is expected to look
    /// just like the open one.
    /// </summary>
    const int Wanted = GameLayer.Mask_Ground | GameLayer.Mask_Building | GameLayer.Mask_Water;

    NavGridGenerater _grid = null!;

    [OneTimeSetUp]
    public void Make()
    {
        SceneObject.DestroyScene();
        // Edits are held in a static field, and those of another test would otherwise flow into
        // this grid.
        NavGridGenerater.editMeta = null;
        var ground = new Mesh();
        // The ground reaches a metre beyond the grid on each side, so the rim is an edge although
        // the ground goes on.
        ground.Positions.Set([new(-9, 1, -9), new(-9, 1, 9), new(9, 1, 9), new(9, 1, -9)]);
        ground.SetTriangles([0, 1, 2, 0, 2, 3]);
        new SceneObject("Ground") { layer = GameLayer.Layer_Ground }.Add<MeshCollider>().mesh = ground;
        // Its underside is at 3.75, which leaves 2.75 free above the ground at 1.
        Box(GameLayer.Layer_Building, new(-4, 4, 0), new(3, .5f, 8)); // a bridge, its deck at 4.25
        // The top is at 1.4 and is kept as 1.4375, the next sixteenth above, which At prints as
        // 1.44.
        Box(GameLayer.Layer_Ground, new(4.5f, 1, 4.5f), new(2, .8f, 2)); // a step of .4
        Box(GameLayer.Layer_Ground, new(4.5f, 1, -4.5f), new(2, 4, 2)); // a ledge of 2
        Box(GameLayer.Layer_Water, new(0.5f, 1.3f, 0.5f), new(2, .4f, 2)); // a pond of .5
        Box(GameLayer.Layer_Water, new(0.5f, 1.3f, -5.5f), new(2, .4f, 2));
        Box(GameLayer.Layer_NoStanding, new(0.5f, 6, -5.5f), new(2, 2, 2)); // a crown over a second one
        _grid = Generate();
    }

    [OneTimeTearDown]
    public void End() => SceneObject.DestroyScene();

    static void Box(int layer, Vector3 at, Vector3 size)
    {
        var box = new SceneObject("Box") { layer = layer }.Add<BoxCollider>();
        (box.transform.position, box.size) = (at, size);
    }

    static NavGridGenerater Generate()
    {
        var config = new TerrainConfig { regionSize = 16, tileSize = 16, reginRows = 1, reginColumns = 1 };
        config.Derive();
        return NavGridGenerater.GenerateNavGrid(config, default, Vector2.One, Wanted, .5f);
    }

    /// <summary>
    /// Writes each surface of the cell as type, y and height, the lower one first. The y of 0
    /// doesn't matter, as the whole column is returned.
    /// </summary>
    string At(float x, float z) => string.Join(", ", _grid.GetCellInWorld(new(x, 0, z)).Select(static s => $"{s.surfaceType} {s.y:0.##} {s.height:0.##}"));

    [TestCase(6, 0, "Ground 1 0")]
    [TestCase(-8, 3, "Edge 1 0", TestName = "The rim of the grid")]
    [TestCase(-4, 0, "Ground 1 2.75, Roof 4.25 0", TestName = "Under the bridge and on it")]
    [TestCase(4, 4, "Ground 1.44 0", TestName = "On the step")]
    [TestCase(3, 4, "Ground 1 0", TestName = "Beside the step")]
    [TestCase(4, -4, "Edge 3 0", TestName = "On the ledge")]
    [TestCase(3, -4, "Edge 1 0", TestName = "Below the ledge")]
    [TestCase(0, 0, "Water 1.5 0.5", TestName = "In the pond")]
    [TestCase(0, -6, "Water 1.5 0.5", TestName = "In the pond below a crown")]
    public void RaysFind(float x, float z, string surfaces) => Assert.That(At(x, z), Is.EqualTo(surfaces));

    [Test]
    public void WhatHandsChangedIsDoneAgainWhereNothingWasBuilt()
    {
        var folder = Path.Combine(TestContext.CurrentContext.WorkDirectory, "grid-" + Guid.NewGuid());
        try
        {
            Assert.That(_grid.Save(Path.Combine(folder, "NavGrid.bytes"), zip: false, navPath: null), Is.Zero);
            _grid = NavGridGenerater.Load(Path.Combine(folder, "NavGrid.bytes"))!;
            Assert.That(At(-4, 0), Is.EqualTo("Ground 1 2.75, Roof 4.25 0"));
            foreach (var (x, z) in ((int, int)[])[(15, 8), (13, 13)]) // somewhere on the ground
            {
                // An edit takes both calls: one changes the loaded grid, the other notes in
                // editMeta that a hand did it. The cells begin at (7, 0) and (5, 5) in the world.
                NavGrid.SetCellSurfaceType(x, z, 0, (int)SurfaceType.Road);
                NavGridGenerater.MarkNavGridEdit(x, z, 0, 1);
            }
            // It spans 4.6 to 6.4 in x and z and so covers the whole second cell.
            Box(GameLayer.Layer_Building, new(5.5f, 5, 5.5f), new(1.8f, .5f, 1.8f)); // over the second place
            var again = Generate();
            Assert.That(again.GetCellWithIndex(15, 8)[0].surfaceType, Is.EqualTo(SurfaceType.Road));
            Assert.That(again.GetCellWithIndex(13, 13)[0].surfaceType, Is.Not.EqualTo(SurfaceType.Road));
            Assert.That(NavGridGenerater.editMeta![13, 13].hasModified, Is.False, "it is forgotten");
        }
        finally
        {
            // The loaded grid and the edits are static and would outlive this test.
            NavGrid.UnloadNavGrid();
            NavGridGenerater.editMeta = null;
            Directory.Delete(folder, recursive: true);
        }
    }
}
