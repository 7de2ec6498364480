/*
 * Draws small scenes into a hidden window and checks single pixels for light, depth, blending,
 * stencils, bones, shadows and lightmaps; further tests compile the shaders and draw a whole
 * evening scene. Open gives each test a camera and white flat light. Most tests then place things
 * with Put, play a frame with Draw and reduce pixels to letters with Kind. Positions in a shot run
 * from 0 to 1, with Y upwards. Shader values, draw order and atmosphere are static and outlive a
 * scene, so what Open does not set again is put back by the test that changed it.
 */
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
        // The camera looks along +Z, so a larger Z is farther away and things at Z 0 are five
        // units off. The pixel positions in the tests rest on this distance.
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
        // The frame has to come first, since the capture reads what it drew. Draw calls that a
        // test asks for afterwards are those of this frame too.
        Loop.Frame(.1f);
        return Screen.Capture();
    }

    /// <summary>Which of red, green and blue a pixel shows, whatever the light did to their strength.</summary>
    static string Kind(Color c) => $"{(c.R > .3f ? "R" : "")}{(c.G > .3f ? "G" : "")}{(c.B > .3f ? "B" : "")}";

    [TestCase("_GlobalAmbientColor", false)]
    [TestCase("_GlobalDiffuseColor", true)]
    public void TheColoursOfAScenesPictureTintItsLight(string name, bool isSun)
    {
        Put(Shapes.Quad, default, Color.White);
        if (isSun)
        {
            // With the ambient light gone, what the quad shows comes from the sun, so the tint of
            // the diffuse colour can't be confused with the ambient one.
            Atmosphere.ambientLight = Color.Black;
            new SceneObject("Sun").Add<Light>(); // shines along the view
        }
        ShaderValues.SetColor(name, Color.Red);
        try
        {
            Assert.That(Kind(Draw().At(.5f, .5f)), Is.EqualTo("R"));
        }
        finally
        {
            // The value is global to the shaders and would tint the scenes of later tests, even if
            // the check fails.
            ShaderValues.SetColor(name, Color.White);
        }
    }

    [Test]
    public void RightIsXUpIsYAndTheNearThingHidesTheFarOne()
    {
        Put(Shapes.Quad, new(1, 0, 0), Color.Red);
        Put(Shapes.Quad, new(0, 1, 0), Color.Green);
        Put(Shapes.Quad, new(0, 0, 1), Color.Blue);
        Put(Shapes.Quad, new(0, 0, 0), Color.Red).transform.localScale = new(.5f);
        Put(Shapes.Quad, new(-1, 0, 0), Color.Green).transform.eulerAngles = new(0, 180, 0); // seen from behind
        var shot = Draw();
        // Takes a point on the plane Z 0 and reads the pixel it falls on. The blue quad at Z 1
        // reaches .5 * 5 / 6 = .42 on that plane, and the small red one .25, so (.35, .35) sees
        // blue and the middle sees red. The quad turned by 180 degrees shows its back, which isn't
        // drawn, so black gives an empty string.
        string Seen(float x, float y)
        {
            var pixel = _camera.WorldToScreen(new(x, y, 0));
            return Kind(shot.At(pixel.X / 64, pixel.Y / 64));
        }
        Assert.That(new[] { Seen(1, 0), Seen(0, 1), Seen(.35f, .35f), Seen(0, 0), Seen(-1, 0) }, Is.EqualTo(new[] { "R", "G", "B", "R", "" }));
        var ray = _camera.ScreenRay(new(43, 32)); // one unit is 64 / (2 * tan 30° * 5) = 11 pixels at this distance
        // Follows the ray to the plane Z 0. Pixel 43 is 11 to the right of the middle, 32, and so
        // has to meet X 1.
        Assert.That(Vector3.Distance(ray.At(-ray.Origin.Z / ray.Direction.Z), new(1, 0, 0)), Is.LessThan(.05f));
    }

    [Test]
    public void EqualThingsAreDrawnTogetherEachInItsPlaceAndColour()
    {
        var material = new Material();
        // A grid of three by three around the middle: number 5 gets X 5 % 3 - 1 = 1 and Y 5 / 3 -
        // 1 = 0, the right end of the middle row.
        var things = Enumerable.Range(0, 9).Select(i => Put(Shapes.Quad, new(i % 3 - 1, i / 3 - 1, 0), Color.White)).ToArray();
        foreach (var thing in things)
            thing.sharedMaterial = material;
        // The block colours one thing and leaves the shared material as it is; a material of its
        // own would be another way to red, but here all nine must still fit into one draw call.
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
        // Far off to the side, so that neither camera sees the other's things.
        other.transform.position = new(100, 0, -5);
        // Two units high with its middle at Y 1, it covers Y 0 to 2: the picture is red above its
        // middle and blue below. Upside down, the test would read BR.
        Put(Shapes.Quad, new(100, 1, 0), Color.Red).transform.localScale = new(10, 2, 1);
        // Has to come before Draw, because a camera that isn't enabled doesn't fill its target
        // during the frame.
        other.Render();
        Put(Shapes.Quad, default, Color.White).sharedMaterial!.mainTexture = target;
        var shot = Draw();
        Assert.That(Kind(shot.At(.5f, .55f)) + Kind(shot.At(.5f, .45f)), Is.EqualTo("RB"));
    }

    [Test]
    public void ClearThingsAreLaidOverOthersFromTheBackToTheFront()
    {
        // Made in the wrong order: the near green one lies over the far red one, and nothing clear hides the other.
        Put(Shapes.Quad, new(0, 0, -1), Color.Green.WithAlpha(.5f), "Particles/Alpha");
        Put(Shapes.Quad, new(0, 0, 1), Color.Red.WithAlpha(.5f), "Particles/Alpha");
        var seen = Draw().At(.5f, .5f);
        // Over black, the far red gives .5; the near green then halves it to .25 and adds its own
        // .5.
        Assert.That((seen.R, seen.G), Is.EqualTo((.25f, .5f)).Within(.02f));
        // The sorting order goes before the distance.
        SceneObject.FindAll<MeshRenderer>(_found);
        // The red one now comes last although it is farther away, which swaps the two strengths.
        _found.Find(static r => r.sharedMaterial!.color.R > 0)!.sortingOrder = 1;
        seen = Draw().At(.5f, .5f);
        Assert.That((seen.R, seen.G), Is.EqualTo((.5f, .25f)).Within(.02f));
    }

    readonly List<MeshRenderer> _found = [];

    [Test]
    public void AMaskCutsWhatIsDrawnAfterIt()
    {
        var mask = Put(Shapes.Quad, new(-.25f, 0, 0), Color.Blue, "Particles/Alpha").sharedMaterial!;
        (mask.renderQueue, mask.floats["_Stencil"], mask.floats["_StencilComp"], mask.floats["_StencilOp"]) = (2900, 1, (int)Compare.Always, (int)StencilAction.Replace);
        var cut = Put(Shapes.Quad, new(.25f, 0, 0), Color.Red, "Particles/Alpha").sharedMaterial!;
        (cut.floats["_Stencil"], cut.floats["_StencilComp"]) = (1, (int)Compare.Equal);
        var shot = Draw();
        // The quads span X -.75 to .25 and -.25 to .75. The three pixels lie at about -.6, 0 and
        // .6: mask alone, both, and red alone, where the stencil is still 0 and nothing appears.
        Assert.That(Kind(shot.At(.4f, .5f)) + Kind(shot.At(.5f, .5f)) + Kind(shot.At(.6f, .5f)), Is.EqualTo("BR"));
    }

    [Test]
    public void BonesMoveEachFigureOfOneMeshApart()
    {
        // The second bind pose takes the upper quad down to the origin of its bone. A head at
        // height 1 brings it back to where it was, one at -1 puts it below the figure.
        var mesh = new Mesh { BindPoses = [Matrix4x4.Identity, Matrix4x4.CreateTranslation(0, -1, 0)] };
        // A quad at the middle for the first bone, and one above it for the second.
        mesh.Positions.Set([.. Shapes.Quad.Positions.Items, .. Shapes.Quad.Positions.Items.ToArray().Select(static p => p + Vector3.UnitY)]);
        // Vertices 0 to 3 follow bone 0 and 4 to 7 follow bone 1.
        mesh.BoneWeights.Set([.. Enumerable.Range(0, 8).Select(static i => new BoneWeight(i / 4))]);
        mesh.SetTriangles([0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7]);
        var material = new Material();
        for (var i = 0; i < 2; i++)
        {
            var figure = new SceneObject("Figure").Add<SkinnedMeshRenderer>();
            figure.transform.position = new(i * 2 - 1, 0, 0);
            var head = new SceneObject("Head").transform;
            head.SetParent(figure.transform, keepWorld: false);
            head.localPosition = new(0, i == 0 ? 1 : -1, 0); // the second one hangs its head
            (figure.mesh, figure.sharedMaterial, figure.bones) = (mesh, material, [null, head]);
        }
        var shot = Draw();
        Assert.That(GraphicsDevice.Current!.DrawCalls, Is.EqualTo(1));
        // Reads three pixels from bottom to top, one unit or 11 pixels apart. The first figure
        // stands in the middle and above, giving .##, the second below and in the middle, giving
        // ##. instead.
        string Column(float x) => string.Concat(new[] { -11, 0, 11 }.Select(y => Kind(shot.At(.5f + x / 64, (32.5f + y) / 64)) == "" ? '.' : '#'));
        Assert.That((Column(-11), Column(11)), Is.EqualTo((".##", "##.")));
    }

    [TestCase(.5f, 0, .3f, .7f)] // all of it lets shine through what is behind
    [TestCase(0, 0, 0, 0)] // gone as a whole
    [TestCase(1, 1, 0, 0)] // a hall opens where it hides the followed
    [TestCase(1, 0, .8f, 1)]
    public void WhatIsInTheWayGoes(float alpha, float amount, float least, float most)
    {
        var wall = Put(Shapes.Quad, new(0, 0, 1), Color.Red, "Scene/SeeThrough").sharedMaterial!;
        wall.SetFloat("_Alpha", alpha);
        wall.SetFloat("_Amount", amount);
        // The followed point lies at Z 5, behind the wall at Z 1 as the camera sees it.
        ShaderValues.SetVector("followed", new(0, 0, 5, 1.5f));
        try
        {
            var (shot, seen) = (Draw(), 0f);
            // Takes the mean red of the middle 8 by 8 pixels, so a wall that drops single pixels
            // is judged by the share that is left, just like one that is blended.
            for (var i = 0; i < 64; i++)
                seen += shot.At((28.5f + i % 8) / 64, (28.5f + i / 8) / 64).R;
            Assert.That(seen / 64f, Is.InRange(least, most));
        }
        finally
        {
            ShaderValues.SetVector("followed", default);
        }
    }

    [TestCase(0, true)] // somebody else
    [TestCase(6, false)] // a part of his own
    public void WhoIsHiddenShowsThroughOthers(int layer, bool shows)
    {
        const int own = 6;
        var figure = Put(Shapes.Quad, new(0, 0, 5), Color.Green, "Standard/Character");
        // The overlay is an additional material on the same quad, next to the one that draws the
        // figure itself.
        figure.sharedMaterials = [new Material("Standard/Overlay"), figure.sharedMaterial];
        figure.sceneObject.layer = own;
        Put(Shapes.Quad, new(0, 0, 3), Color.Red, "Standard/Character").sceneObject.layer = layer;
        ShaderValues.SetVector("followed", new(0, 0, 5, 1.5f));
        // A bit for each layer: layer 6 is 1 << 6. In the second case the covering quad is on this
        // layer too, and then no green may come through.
        DrawOrder.LastLayers = 1 << own;
        try
        {
            Assert.That(Draw().At(.5f, .5f).G > .3f, Is.EqualTo(shows));
        }
        finally
        {
            DrawOrder.LastLayers = 0;
            ShaderValues.SetVector("followed", default);
        }
    }

    [Test]
    public void ThingsCastShadowsAwayFromTheSun()
    {
        (Atmosphere.ambientLight, _camera.transform.position, _camera.transform.eulerAngles) = (new(.2f, .2f, .2f), new(0, 6, 0), new(90, 0, 0));
        var sun = new SceneObject("Sun").Add<Light>();
        sun.transform.eulerAngles = new(45, 90, 0); // from the west, half high
        Put(Shapes.Plane, default, Color.White);
        // The cube covers heights .5 to 1.5, and light at 45 degrees moves a shadow sideways by
        // its height, so it falls on X 0 to 2.
        Put(Shapes.Cube, new(0, 1, 0), Color.White);
        var shot = Draw();
        // At six units 12 pixels are about 1.3 units: to the east that is within the shadow, to
        // the west in the sun, and both lie beside the cube as seen from above.
        float West() => shot.At(.5f - 12 / 64f, .5f).R;
        float East() => shot.At(.5f + 12 / 64f, .5f).R;
        Assert.That((West() > .7f, East() < .4f), Is.EqualTo((true, true)), $"{West()} {East()}");
    }

    [Test]
    public void ALightmapLightsItsOwnPartOfAThing()
    {
        // A copy, because the second set of texture positions would otherwise be written into the
        // quad that other tests share.
        var mesh = EngineObject.Copy(Shapes.Quad);
        mesh.Uv2.Set(mesh.Uv.Items);
        var thing = Put(mesh, default, Color.White);
        // The right half of the picture is the thing's: its upper half is lit.
        Atmosphere.lightmaps = [new Texture(4, 2, [.. Enumerable.Range(0, 32).Select(static i => (byte)(i is >= 8 and < 16 ? 255 : 0))]) { Filter = TextureFilter.Point }];
        (thing.lightmapIndex, thing.lightmapPlace) = (0, new(.5f, 1, .5f, 0));
        var shot = Draw();
        Atmosphere.lightmaps = [];
        Assert.That(Kind(shot.At(.5f, .55f)) + "/" + Kind(shot.At(.5f, .45f)), Is.EqualTo("RGB/"));
    }

    /// <summary>With a window of its own, so that all shaders are made for that kind of driver.</summary>
    static void OpenAnew(bool isSoftware)
    {
        GameWindow.Close();
        GameWindow.Open("Tests", 64, 64, hidden: true, out _);
        // Set before anything is drawn in the new window, so that shaders made from here on follow
        // it.
        GraphicsDevice.Current!.IsSoftware = isSoftware;
    }

    [TearDown]
    public void ForgetTheCard()
    {
        // Closes a window that counts as having a card, such as the one OpenAnew(false) leaves
        // behind, so that the next test doesn't go on with it. A software window stays open.
        if (GraphicsDevice.Current is { IsSoftware: false })
            GameWindow.Close();
    }

    [Test]
    public void ProcessorsDrawTheSamePictureAsACard()
    {
        SceneObject.DestroyScene();
        EveningScene.Build();
        for (var i = 0; i < 20; i++)
            Loop.Frame(.1f);
        Texture Evening(bool isSoftware)
        {
            OpenAnew(isSoftware);
            Screen.Resize(640, 360);
            // No time passes, so both windows show the same moment of the scene, two seconds after
            // its start.
            Loop.Frame(0);
            return Screen.Capture();
        }
        var (own, card) = (Evening(isSoftware: true), Evening(isSoftware: false));
        var apart = own.Pixels.Zip(card.Pixels, static (a, b) => Math.Abs(a - b)).ToArray();
        // Small differences in rounding are let through: less than one value in a thousand may be
        // more than 8 apart.
        Assert.That(apart.Count(static d => d > 8), Is.LessThan(apart.Length / 1000), $"{apart.Average():0.00} apart on average, {apart.Max()} at most");
    }

    /// <param name="isSoftware">Where there is no card, shaders get their values another way.</param>
    [TestCase(true)]
    [TestCase(false)]
    public void EveryShaderCompilesForStillAndMovingMeshes(bool isSoftware)
    {
        // Errors of the compiler land in the log, and its count runs on over the tests, so the
        // numbers before and after are compared.
        var errors = Log.ErrorCount;
        OpenAnew(isSoftware);
        // Shaders may share a pass, and Distinct keeps it from being compiled again. A pass over
        // the screen has no mesh or light to vary; the others go through each mix of mesh kind,
        // lighting and keywords.
        foreach (var pass in Shader.All.Where(static s => !s.name.StartsWith("UI/")).SelectMany(static s => s.Passes).Distinct())
            if (pass.IsOverScreen)
                pass.ProgramOverScreen(GraphicsDevice.Current!, keywords: 0);
            else
                foreach (var kind in new[] { MeshKind.Still, MeshKind.Skinned })
                    foreach (var lighting in Enum.GetValues<Lighting>())
                        foreach (var keywords in new[] { ShaderPass.AnyKeywords, 0 })
                            pass.Program(GraphicsDevice.Current!, kind, lighting, keywords);
        Assert.That(Log.ErrorCount, Is.EqualTo(errors), "see the log for the text of the compiler");
    }

    /// <summary>The picture lies beside the tests' results for people to look at.</summary>
    [Test]
    public void TheEveningSceneIsDrawnInFewCalls()
    {
        SceneObject.DestroyScene();
        Screen.Resize(1280, 720);
        var errors = Log.ErrorCount;
        EveningScene.Build();
        for (var i = 0; i < 20; i++)
            Loop.Frame(.1f);
        // Written before the checks, so that the picture is there to look at when they fail.
        var file = Path.Combine(Directory.CreateDirectory(".run/gallery").FullName, "evening.png");
        File.WriteAllBytes(file, Screen.Capture().ToPng());
        TestContext.AddTestAttachment(file);
        Assert.That(GraphicsDevice.Current!.DrawCalls, Is.LessThanOrEqualTo(40));
        Assert.That(Log.ErrorCount, Is.EqualTo(errors));
    }
}
