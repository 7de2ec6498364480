/*
 * Builds one small scene from recipes in a temporary folder, reads the walking grid that comes
 * out, and asks it which surfaces lie at chosen places. Build runs once before the tests and fills
 * _folder and _grid, which they share. One test builds again over the same folders to see that
 * nothing is made anew. End deletes the folder after the last test.
 */
using Vela.Client;
using Vela.Engine;
using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Content.Tests;

/// <summary>A green with a pond, a bridge over dry ground, and things to walk around: where people can go there.</summary>
public class SceneGridTests
{
    string _folder = null!;
    NavGridCells _grid = null!;

    [OneTimeSetUp]
    public void Build()
    {
        Classes.Register(typeof(AssetManager).Assembly);
        _folder = Directory.CreateTempSubdirectory("vela-grid-").FullName;
        // With its turn of 90 the house of 6 by 4 reaches from 28.5 to 32.5 in x and from -2.5 to
        // 3.5 in z. So (30, 3) lies in it and (33, 0) beside it; unturned it would be the other
        // way round.
        Write("scenes/Seven.xml", """
            <scene id="7">
              <ground height="6" hills="0"><lake at="-40 0" size="12 12" depth="3"/><ledge at="40 40" radius="6" up="5"/></ground>
              <prop path="Prefabs/Bridge" at="0.5 20" deck="true"/>
              <prop path="Prefabs/Footbridge" at="-19.5 20.5" deck="true"/>
              <prop path="Prefabs/Tree" at="10.5 0.5"/>
              <prop path="Prefabs/Rug" at="20.5 0.5"/>
              <prop path="Prefabs/House" at="30.5 0.5" turn="90"/>
              <prop path="Prefabs/Gate" at="0.5 -19.5"/>
            </scene>
            """);
        // The "at" of a box gives its underside: the bridge's deck at 3, 0.2 thick, over ground at
        // 6 leaves 3 free below it and is walked on at 9.2.
        Write("models/things.xml", """
            <models>
              <model path="Prefabs/Bridge" material="Materials/M.mat"><box size="3 0.2 9" at="0 3 0"/><box size="0.1 1 9" at="1.4 3 0"/></model>
              <model path="Prefabs/Footbridge" material="Materials/M.mat"><box size="3 0.2 9" at="0 0.1 0"/><box size="0.1 0.1 9" at="-1.45 1.1 0"/></model>
              <model path="Prefabs/Tree" material="Materials/M.mat"><prism radius="0.2" height="3"/><ball soft="true" radius="2" at="0 2.5 0"/></model>
              <model path="Prefabs/Rug" material="Materials/M.mat"><prism radius="2" height="0.1"/></model>
              <model path="Prefabs/House" material="Materials/M.mat" baked="true"><box size="6 3 4"/></model>
              <model path="Prefabs/Gate" material="Materials/M.mat"><box size="0.5 4 0.5" at="-3 0 0"/><box size="0.5 4 0.5" at="3 0 0"/><box size="7 0.5 0.5" at="0 3.5 0"/></model>
            </models>
            """);
        Write("data/Materials/M.mat", "{ \"class\": \"Material\", \"shader\": \"Standard/Diffuse\" }");
        // The second build in NothingIsMadeTwice proves something only if this first one made
        // files.
        Assert.That(Run(), Is.Positive);
        _grid = NavGridCells.Read(File.ReadAllBytes(Path.Combine(_folder, "out", AssetName.Of("Scenes/7/NavGrid.bytes") + ".ab")));
    }

    void Write(string path, string text)
    {
        var full = Path.Combine(_folder, "content", "f", path);
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        File.WriteAllText(full, text);
    }

    int Run()
    {
        var builder = new Builder(Path.Combine(_folder, "content"), Path.Combine(_folder, "out"), Path.Combine(_folder, "cache"));
        builder.Run();
        Assert.That(builder.Errors, Is.Empty);
        return builder.Made;
    }

    [OneTimeTearDown]
    public void End() => Directory.Delete(_folder, recursive: true);

    [TestCase(0, 0, "Ground 6")]
    [TestCase(0, 20, "Ground 6 3, Roof 9.2", TestName = "Below the bridge and on it")]
    [TestCase(-20, 20, "Edge 6 0.2, Roof 6.3", TestName = "On a low one")]
    [TestCase(-22, 20, "Edge 6", TestName = "Nobody gets off it through its rail")]
    [TestCase(-22, 25, "Edge 6", TestName = "Nor close past the rail's end")]
    [TestCase(-20, 26, "Ground 6", TestName = "Its way on is free")]
    [TestCase(-18, 20, "Ground 6", TestName = "There is none on its other side")]
    [TestCase(-40, 0, "Edge 5.4", TestName = "Deep water is only flown over")]
    [TestCase(10, 0, "Edge 6", TestName = "A trunk")]
    [TestCase(12, 0, "Ground 6", TestName = "Below a crown")]
    [TestCase(20, 0, "Ground 6", TestName = "On a rug")]
    [TestCase(30, 0, "Edge 6 0.2, Edge 9", TestName = "A house has a roof")]
    [TestCase(30, 3, "Edge 6 0.2, Edge 9", TestName = "It stands across")]
    [TestCase(33, 0, "Ground 6", TestName = "Beside the house")]
    [TestCase(0, -20, "Ground 6", TestName = "Through a gate")]
    [TestCase(3, -20, "Edge 6", TestName = "Its post")]
    [TestCase(40, 40, "Ground 10.6", TestName = "On the ledge")]
    [TestCase(46, 40, "Edge", TestName = "Its wall")]
    public void PeopleFind(int x, int z, string surfaces)
    {
        _grid.Find(new(x, 0, z), out var ix, out var iz);
        // Gives one text per column, such as "Ground 6 3, Roof 9.2": the kind, the surface's y
        // and, only where hasHeight is set, its height. Invariant keeps the decimal point the same
        // in every culture.
        var found = string.Join(", ", _grid.Column(ix, iz).ToArray().Select(static s => FormattableString.Invariant($"{s.surfaceType} {MathF.Round(s.y, 1)}{(s.hasHeight ? FormattableString.Invariant($" {MathF.Round(s.height, 1)}") : "")}")));
        // The expected text is only a beginning: "Edge" for the ledge's wall leaves its y open,
        // and further surfaces may follow.
        Assert.That(found, Does.StartWith(surfaces));
    }

    [Test]
    public void PeopleWadeOnTheBedAsFarAsTheyCan()
    {
        // The start of 10 lies above the ground at 6, so the first water cell replaces it. The
        // lowest one must then come to 4.65, give or take 0.2.
        var (deepest, cells) = (10f, 0);
        foreach (var cell in _grid.Cells)
            if (cell.storeType == NavGridCellData.StoreType.Data && cell.surfaceType == SurfaceType.Water)
                (deepest, cells) = (Math.Min(deepest, cell.y), cells + 1);
        Assert.That(cells, Is.InRange(20, 300));
        Assert.That(deepest, Is.EqualTo(5.45f - .8f).Within(.2f));
    }

    /// <summary>
    /// Relies on Build having run with the same sources and the same cache folder.
    /// </summary>
    [Test]
    public void NothingIsMadeTwice() => Assert.That(Run(), Is.Zero);
}
