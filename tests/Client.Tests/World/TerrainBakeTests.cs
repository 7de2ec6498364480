/*
 * Draws the layers of a terrain into pictures on the graphics card and reads the pixels back.
 * Drawing needs a window, so Open sees to one before the first test. TerrainBake keeps its
 * pictures in static state, which is why Init is called before the first Bake and again at the
 * end.
 */
namespace Vela.Client.Tests.World;

/// <summary>Pictures of the ground, drawn by the card.</summary>
public class TerrainBakeTests
{
    [OneTimeSetUp]
    public void Open()
    {
        // A window that is already open is used again; if a new one can't be opened, the tests
        // fail with the reason.
        if (!GameWindow.IsOpen && !GameWindow.Open("Tests", 64, 64, hidden: true, out var problem))
            Assert.Fail(problem);
    }

    static Texture Plain(byte r, byte g, byte b, byte a) => new(1, 1, [r, g, b, a]);

    static LODTerrain Ground(Texture control)
    {
        var terrain = LODTerrain.CreateTerrainGameObject(new(new TerrainConfig()));
        terrain.BuildMaterial();
        terrain.matrial!.SetTexture("_Control", control);
        terrain.matrial.SetTexture("_Splat0", Plain(255, 0, 0, 128));
        terrain.matrial.SetTexture("_Splat1", Plain(0, 255, 0, 128));
        return terrain;
    }

    /// <summary>In the light of a place it would be another one for each hour and quality.</summary>
    [TestCase("Scene/Terrain")]
    [TestCase("Scene/TerrainFlat")]
    public void APictureShowsTheLayersWhereTheyLie(string shader)
    {
        var control = new Texture(2, 1, [255, 0, 0, 0, 0, 255, 0, 0]); // the first layer on the left, the second on the right
        // Without this the two halves would blend at their border instead of staying pure red and
        // pure green.
        control.Filter = TextureFilter.Point;
        var terrain = Ground(control);
        terrain.matrial!.shader = shader;
        TerrainBake.Init();
        TerrainBake.mapsCount = 2;
        Assert.That(TerrainBake.Bake(terrain, 0), Is.EqualTo(0));
        var picture = TerrainBake.GetMap(0).Read();
        // A pixel has four bytes, of which the first three are compared.
        string At(int x, int y) => string.Join(' ', picture.Pixels.Skip((y * picture.width + x) * 4).Take(3));
        Assert.That((At(2, 2), At(130, 130)), Is.EqualTo(("255 0 0", "0 255 0")), "it fills the picture");
        // With a mapsCount of 2 the pictures are 0 and 1, so a third Bake gets -1 until Cancel
        // frees one.
        Assert.That((TerrainBake.Bake(terrain, 0), TerrainBake.Bake(terrain, 0)), Is.EqualTo((1, -1)), "all are in use");
        TerrainBake.Cancel(0);
        Assert.That(TerrainBake.Bake(terrain, 0), Is.Zero);
        Assert.That(terrain.matrial.HasKeyword("ENABLE_BAKE_COMBINE"), Is.False);
        TerrainBake.Init();
        EngineObject.DestroyNow(terrain.sceneObject);
    }
}
