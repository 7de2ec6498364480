namespace Vela.Engine.Tests;

/// <summary>Small scenes, drawn out of sight and read back by the colours of single pixels.</summary>
public class SceneTests
{
    Camera _camera = null!;

    [SetUp]
    public void Open()
    {
        TestWindow.Open();
        Atmosphere.ambientMode = AmbientMode.Flat;
        Atmosphere.ambientLight = Color.White;
        _camera = new SceneObject("Camera").Add<Camera>();
        (_camera.clear, _camera.backgroundColor) = (CameraClear.Color, Color.Black);
        _camera.transform.position = new(0, 0, -5);
    }

    static MeshRenderer Put(Mesh mesh, Vector3 at, Color color, string shader = "Standard/Diffuse")
    {
        var o = new SceneObject("Thing");
        o.transform.position = at;
        var renderer = o.Add<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial) = (mesh, new Material(shader) { color = color });
        return renderer;
    }

    static Texture Draw()
    {
        Loop.Frame(.1f);
        return Screen.Capture();
    }

    /// <summary>Which of red, green and blue a pixel shows, whatever the light did to their strength.</summary>
    static string Kind(Color c) => $"{(c.R > .3f ? "R" : "")}{(c.G > .3f ? "G" : "")}{(c.B > .3f ? "B" : "")}";

    [Test]
    public void RightIsXUpIsYAndTheNearThingHidesTheFarOne()
    {
        Put(Shapes.Quad, new(1, 0, 0), Color.Red);
        Put(Shapes.Quad, new(0, 1, 0), Color.Green);
        Put(Shapes.Quad, new(0, 0, 1), Color.Blue);
        Put(Shapes.Quad, new(0, 0, 0), Color.Red).transform.localScale = new(.5f);
        Put(Shapes.Quad, new(-1, 0, 0), Color.Green).transform.eulerAngles = new(0, 180, 0); // seen from behind
        var shot = Draw();
        // One unit is 64 / (2 * tan 30° * 5) = 11 pixels at the distance of the things.
        var seen = new[] { (11, 0), (0, 11), (4, 4), (0, 0), (-11, 0) }.Select(p => Kind(shot.At((32.5f + p.Item1) / 64, (32.5f + p.Item2) / 64)));
        Assert.That(seen, Is.EqualTo(new[] { "R", "G", "B", "R", "" }));
    }

    [Test]
    public void EqualThingsAreDrawnTogetherEachInItsPlaceAndColour()
    {
        var material = new Material();
        var things = Enumerable.Range(0, 9).Select(i => Put(Shapes.Quad, new(i % 3 - 1, i / 3 - 1, 0), Color.White)).ToArray();
        foreach (var thing in things)
            thing.sharedMaterial = material;
        var block = new PropertyBlock();
        block.SetColor("_Color", Color.Red);
        things[5].SetBlock(block);
        var shot = Draw();
        Assert.That(GraphicsDevice.Current!.DrawCalls, Is.EqualTo(1));
        Assert.That(Kind(shot.At(.5f + 11 / 64f, .5f)) + " " + Kind(shot.At(.5f - 11 / 64f, .5f)), Is.EqualTo("R RGB"));
    }

    [Test]
    public void APictureThatACameraDrewStandsUprightOnAThing()
    {
        var target = new RenderTexture(32, 32);
        var other = new SceneObject("Other").Add<Camera>();
        other.enabled = false; // draws when asked
        (other.target, other.clear, other.backgroundColor) = (target, CameraClear.Color, Color.Blue);
        other.transform.position = new(100, 0, -5);
        Put(Shapes.Quad, new(100, 1, 0), Color.Red).transform.localScale = new(10, 2, 1);
        other.Render();
        Put(Shapes.Quad, default, Color.White).sharedMaterial!.mainTexture = target;
        var shot = Draw();
        Assert.That(Kind(shot.At(.5f, .55f)) + Kind(shot.At(.5f, .45f)), Is.EqualTo("RB"));
    }
}
