/*
 * Tests the pieces that make up the ground and its things: index lists, painted pixels, atlases,
 * lamps, fading, levels of detail and combined meshes. GroundTests builds small objects by hand,
 * calls the code directly and destroys what it put into the scene. FarGroundTests enters a whole
 * scene through SceneStage instead, lets time run and looks at which tiles and models are active.
 * Its tests end by checking that the stage has met no problems.
 */
using TexPacker = Vela.Client.SceneCore.TexPacker;

namespace Vela.Client.Tests.World;

/// <summary>The ground's pieces, and what lights and dresses them.</summary>
public class GroundTests
{
    /// <summary>
    /// Signed area, positive if the corners run clockwise with X to the right and Y up: (0, 0), (0,
    /// 1), (1, 0) gives .5, and swapping two corners gives -.5.
    /// </summary>
    static float AreaFromAbove(Vector2 a, Vector2 b, Vector2 c) => ((c.X - a.X) * (b.Y - a.Y) - (b.X - a.X) * (c.Y - a.Y)) / 2;

    /// <summary>Whatever is coarser beside a piece: it is covered once, faces up everywhere, and no edge has a corner that the neighbour lacks.</summary>
    [Test]
    public void PiecesOfGroundFitToCoarserNeighbours([Range(0, 15)] int edgeMask, [Values(17, 9)] int corners)
    {
        var triangles = TerrainIndexGenerator.GetTriangles(edgeMask, corners);
        var (area, last) = (0f, corners - 1);
        for (var i = 0; i < triangles.Length; i += 3)
        {
            // A place that isn't needed repeats its first corner. It has no area and would fail
            // the check below.
            if (triangles[i] == triangles[i + 1])
                continue; // unused places
            var (a, b, c) = (At(triangles[i]), At(triangles[i + 1]), At(triangles[i + 2]));
            Assert.That(AreaFromAbove(a, b, c), Is.GreaterThan(0), $"{a} {b} {c} faces down");
            area += AreaFromAbove(a, b, c);
        }
        // A gap makes the sum smaller and an overlap larger. With 17 corners there are 16 steps
        // per side, so 256 is expected.
        Assert.That(area, Is.EqualTo(last * last));
        // Takes the corners of unused places, too, so these may not name an odd corner on an edge
        // that has to be coarse.
        var used = triangles.Select(At).ToHashSet();
        Assert.Multiple(() =>
        {
            // A neighbour of half the fineness has only the even corners. A set bit keeps the odd
            // ones on its edge, a cleared bit must leave them out, or cracks would open there.
            for (var odd = 1; odd < last; odd += 2)
            {
                Assert.That(used.Contains(new(0, odd)), Is.EqualTo((edgeMask & 1) != 0), "left");
                Assert.That(used.Contains(new(last, odd)), Is.EqualTo((edgeMask & 2) != 0), "right");
                Assert.That(used.Contains(new(odd, last)), Is.EqualTo((edgeMask & 4) != 0), "up");
                Assert.That(used.Contains(new(odd, 0)), Is.EqualTo((edgeMask & 8) != 0), "down");
            }
        });

        // Corners are numbered along the second axis first: with 17 per side, corner 20 is (1, 3).
        Vector2 At(int corner) => new(corner / corners, corner % corners);
    }

    /// <summary>
    /// Ground with an empty control picture of 512 by 512. Derive is called before the config's
    /// resolution is read.
    /// </summary>
    static TerrainData Painted()
    {
        var config = new TerrainConfig();
        config.Derive();
        return new(config.sceneHeightmapResolution, 200, 50, config) { splatsControlTex = new Texture(512, 512) };
    }

    /// <summary>A pixel at the rim of its cell is repeated beyond it, in the corner, too.</summary>
    [TestCase(2, 40, 3)]
    [TestCase(31, 36, 9)]
    [TestCase(10, 10, 1)]
    public void TheRimOfATileRepeatsItsEdge(int x, int z, int pixels)
    {
        var ground = Painted();
        ground.SetSplatsmapPixel(x, z, Color.White);
        // White sets all four bytes of a pixel. The cases fit cells of 34 pixels, of which 2 to 31
        // are their own and two on each side are rim. Pixel 2 is thus written at 0, 1 and 2, and a
        // corner such as (31, 36) three times in both directions, which makes 9.
        Assert.That(ground.splatsControlTex!.Pixels.Count(static p => p == 255), Is.EqualTo(pixels * 4));
        // Rows are stored from the top while z counts from below, with four bytes to a pixel: (2,
        // 40) starts at 471 * 512 * 4 + 2 * 4 = 964616.
        var lowerLeft = (511 - z) * 512 * 4 + x * 4;
        Assert.That(ground.splatsControlTex.Pixels[lowerLeft], Is.EqualTo(255));
    }

    /// <summary>
    /// Cells are 32 units wide, and the rims between them make columns jump: from -209 to -208 the
    /// column goes from 31 to 36, over two rim pixels of either cell. The far end at 240 still
    /// belongs to the last cell.
    /// </summary>
    [TestCase(-240, -240, 2, 2)]
    [TestCase(-208, -240, 36, 2)]
    [TestCase(-209, -224, 31, 17)]
    [TestCase(240, 240, 507, 507)]
    public void PlacesHaveTheirPixel(float x, float z, int column, int row)
    {
        Assert.That(Painted().GetSplatsmapTexurePixelIndex(new(x, 0, z), out var px, out var py, out _), Is.True);
        Assert.That((px, py), Is.EqualTo((column, row)));
    }

    /// <summary>
    /// One unit beyond the last place that has a pixel.
    /// </summary>
    [Test]
    public void BeyondTheSceneThereIsNoPixel() => Assert.That(Painted().GetSplatsmapTexurePixelIndex(new(241, 0, 0), out _, out _, out _), Is.False);

    /// <summary>
    /// Four pictures of 512 fill an atlas of 1024, so the fifth needs a second one.
    /// </summary>
    [TestCase(4, 1)]
    [TestCase(5, 2)]
    public void PicturesShareAsFewAtlasesAsTheyNeed(int count, int atlases)
    {
        var packer = new TexPacker();
        var images = packer.Pack([.. Enumerable.Repeat(new Vector3(512, 512, 100), count)], 1024, 0);
        Assert.That(packer.atlasCount, Is.EqualTo(atlases));
        Assert.That(images.Select(static i => (i.atlasIndex, i.x, i.y)).Distinct().Count(), Is.EqualTo(count), "each has a place of its own");
        // Places on multiples of 512 within the atlas, all different as checked above, can't
        // overlap.
        Assert.That(images, Is.All.Matches<SceneCore.Image>(static i => i!.x % 512 == 0 && i.y % 512 == 0 && Math.Max(i.x, i.y) < 1024));
    }

    [Test]
    public void WhatFitsNoAtlasIsSaid() => Assert.Multiple(() =>
    {
        Assert.That(() => new TexPacker().Pack([], 1024, 0), Throws.ArgumentException);
        // The picture alone would fit, but 1020 and twice the 4 make 1028, which is more than 1024
        // and is named in the message.
        Assert.That(() => new TexPacker().Pack([new(1020, 8, 4)], 1024, 4), Throws.ArgumentException.With.Message.Contains("1028"));
    });

    [Test]
    public void GroundOfAnotherShapeStaysWhole()
    {
        var ground = LODTerrain.CreateTerrainGameObject(new(new()));
        var made = new Mesh();
        // Three corners are no square grid, so the index lists of the coarser levels don't suit
        // this mesh.
        made.Positions.Set([default, Vector3.UnitZ, Vector3.UnitX]);
        ground.Show(made);
        (ground.enableLOD, ground.lodLevel) = (true, 1);
        ground.UpdateLOD();
        // Even with levels switched on and level 1 set, UpdateLOD must leave the mesh that was
        // shown.
        Assert.That(ground.terrainRenderer!.mesh, Is.EqualTo(made));
        EngineObject.DestroyNow(ground.sceneObject);
    }

    [Test]
    public void ALampComesBackAsItWasWritten()
    {
        using var file = new MemoryStream();
        new LightParser { type = LightKind.Point, color = new(1, .5f, .25f), intensity = 2, range = 9, spotAngle = 40, cullingMask = 6, shadows = ShadowKind.Soft }.Write(new(file));
        // The length is checked by itself, as a field missing from both Write and Read would go
        // unnoticed by the comparison below unless it is listed there.
        Assert.That(file.Length, Is.EqualTo(56));
        // Writer and reader share the stream, so it has to go back to the start.
        file.Position = 0;
        var read = new LightParser();
        read.Read(new(file));
        Assert.That((read.type, read.color, read.intensity, read.range, read.spotAngle, read.cullingMask, read.shadows),
            Is.EqualTo((LightKind.Point, new Color(1, .5f, .25f), 2f, 9f, 40f, 6, ShadowKind.Soft)));
    }

    [Test]
    public void AThingFadesWithoutItsLikes()
    {
        var shared = new Material("Vela/Diffuse");
        var other = new Material("Standard/Grass");
        var thing = new SceneObject("Thing");
        var renderer = thing.Add<MeshRenderer>();
        renderer.sharedMaterials = [shared, other];
        var fade = thing.Add<SetAlphaForStaticUnit>();
        var ended = 0;
        fade.StartAlphaTween(SetAlphaForStaticUnit.FadeType.FadeIn, () => ended++);
        // Alpha falls from 1 to 0 within a second, though the type is called FadeIn: after .25 it
        // is .75.
        fade.UpdateShineEff(.25f);
        Assert.That(renderer.sharedMaterials.Select(static m => m!.color.A), Is.All.EqualTo(.75f).Within(.001f));
        // The fade works on copies, so the materials that other things share keep their alpha.
        Assert.That((shared.color.A, other.color.A), Is.EqualTo((1f, 1f)), "others have the same materials");
        // Together 1.05 seconds, just past the end: the callback runs once and the renderer gets
        // its shared materials back.
        fade.UpdateShineEff(.8f);
        Assert.That(ended, Is.EqualTo(1));
        Assert.That(renderer.sharedMaterials, Is.EqualTo(new[] { shared, other }));
        EngineObject.DestroyNow(thing);
    }

    /// <summary>A part without a material takes its triangles along, or all later parts would wear the wrong one.</summary>
    [Test]
    public void PartsBecomeOneMeshWithTheirMaterials()
    {
        var root = new SceneObject("Yard");
        // The root is turned so that a mix-up of world and local space shows in the positions and
        // normals below.
        root.transform.eulerAngles = new(0, 90, 0);
        var materials = new List<Material>();
        foreach (var (i, hasMaterial) in new[] { true, false, true }.Index())
        {
            var part = new SceneObject("Part" + i);
            // Without keepWorld the part takes on the turn of the root, and its place counts from
            // there.
            part.transform.SetParent(root.transform, keepWorld: false);
            part.transform.localPosition = new(0, i, 0);
            var renderer = part.Add<MeshRenderer>();
            renderer.mesh = new();
            renderer.mesh.Positions.Set([default, Vector3.UnitZ, Vector3.UnitX]);
            renderer.mesh.Normals.Set([Vector3.UnitZ, Vector3.UnitZ, Vector3.UnitZ]);
            renderer.mesh.Uv2.Set([new(.25f, .5f), new(.75f, 1), new(.5f, .5f)]);
            renderer.mesh.SetTriangles([0, 1, 2]);
            if (i == 0)
                renderer.mesh.SetTriangles([0, 1, 2], 1); // both with its only material
            // Part 1 adds nothing to the list, so materials[1] belongs to part 2.
            if (hasMaterial)
                materials.Add(renderer.sharedMaterial = new Material());
        }
        var combin = root.Add<MeshCombin>();
        combin.Combin();
        var one = root.Get<MeshRenderer>()!;
        Assert.Multiple(() =>
        {
            // Part 0 has two submeshes and one material, which is therefore repeated to keep one
            // material per submesh.
            Assert.That(one.sharedMaterials, Is.EqualTo(new[] { materials[0], materials[0], materials[1] }));
            Assert.That(one.mesh!.SubMeshCount, Is.EqualTo(3));
            // Part 1 is left out with its corners, so those of part 2 follow directly on the three
            // of part 0.
            Assert.That(one.mesh.Triangles(2).ToArray(), Is.EqualTo(new uint[] { 3, 4, 5 }));
            Assert.That(one.mesh.Positions.Items[3], Is.EqualTo(new Vector3(0, 2, 0)).Using<Vector3>(static (a, b) => Vector3.Distance(a, b) < .001f));
            Assert.That(Vector3.Distance(one.mesh.Normals.Items[0], Vector3.UnitZ), Is.LessThan(.001f), "seen from the root");
            // The last two numbers are the largest coordinates in Uv2, .75 and 1.
            Assert.That(MeshUtils.CalculaMesUV2Rect(one.mesh), Is.EqualTo(new Vector4(0, 0, .75f, 1)));
        });
        EngineObject.DestroyNow(root);
    }

    /// <summary>
    /// A distance equal to a limit still belongs to the finer level. Beyond the last limit the
    /// level is the number of infos, here 2.
    /// </summary>
    [TestCase(10, 0)]
    [TestCase(30, 0)]
    [TestCase(31, 1)]
    [TestCase(200, 2)]
    public void LevelsFollowTheDistance(float distance, int level)
    {
        var thing = new SceneObject("Thing");
        var control = thing.Add<StaticUnitLODControl>();
        control.lodInfos = [new() { distance = 30 }, new() { distance = 80 }];
        control.UpdateLOD(distance, -1);
        Assert.That(control.lodLevel, Is.EqualTo(level));
        EngineObject.DestroyNow(thing);
    }
}

/// <summary>Fine ground around the eye and coarse ground beyond, together without a gap.</summary>
public class FarGroundTests
{
    [Test]
    public void AllGroundIsSeenOnceWhereverTheRoleGoes()
    {
        using var stage = new SceneStage();
        stage.Enter(at: new(0, 0, -6));
        stage.Run(4);
        var scene = GameSceneManager.scene!;
        foreach (var place in (Vector3[])[new(0, 0, -6), new(30, 0, -12), new(-20, 0, -18)])
        {
            // The view is moved before the frame, as the shader value read below has to belong to
            // this place.
            for (var i = 0; i < 10; i++)
                scene.UpdateView(place, Vector3.UnitZ);
            Loop.Frame(.03f);
            var cut = ShaderValues.GetVector("_TileCenterPos");
            var half = cut.W / 1.4f * 1.5f; // as the shader has it
            Assert.That(scene.terrainConfig.useTerrainCombine, Is.True);
            for (var x = -64; x <= 64; x += 32)
                for (var z = -64; z <= 64; z += 32)
                {
                    // The coarse ground leaves out a square around its centre; a place right on
                    // the edge counts as outside.
                    var isCut = MathF.Abs(x - cut.X) < half && MathF.Abs(z - cut.Z) < half;
                    var own = scene.GetTileAt(new(x, 0, z))!.terrain.Alive();
                    // Inside the square the tile's own terrain must be active, outside it must be
                    // missing or inactive. Both at once would draw the ground twice, neither would
                    // leave a hole.
                    Assert.That(own?.sceneObject.activeSelf == true, Is.EqualTo(isCut), $"{x} {z} from {place}");
                }
        }
        Assert.That(stage.TakeProblems(), Is.Empty);
    }

    /// <summary>A thing out of reach is seen for a second more, ever fainter; coming back it has its own looks again.</summary>
    [Test]
    public void ThingsFadeAtTheirDistance()
    {
        using var stage = new SceneStage();
        stage.Enter(at: new(0, 0, -6));
        stage.Run(4);
        var house = GameSceneManager.scene!.GetTileAt(new(-9.5f, 0, 3.5f))!.Units.First(static u => u.prePath.EndsWith("House"));
        stage.RunUntil(() => house.ins != null, 5);
        var walls = house.ins!.GetInChildren<MeshRenderer>()!;
        // Kept to see later that the very same material comes back after the fade.
        var own = walls.sharedMaterial;
        // Longer than the second that a fade takes, so that none is under way when the next one
        // starts.
        stage.Run(1.2f);
        (house.near, house.far) = (house.viewDistance - 2, house.viewDistance - 1); // as if the eye had gone away
        stage.Run(.5f);
        Assert.That(house.ins.activeSelf, Is.True);
        // Half a second into the fade alpha is about .5, with some room for the length of frames.
        Assert.That(walls.sharedMaterial!.color.A, Is.EqualTo(.5f).Within(.1f));
        // Now 1.2 seconds have passed, so the fade is over and the model is switched off.
        stage.Run(.7f);
        Assert.That(house.ins.activeSelf, Is.False);
        // Brings near and far back from the values forced above, so the house can be seen again.
        house.UpdateViewRange();
        stage.RunUntil(() => house.visible, 2);
        stage.Run(1.2f);
        Assert.That((house.ins.activeSelf, walls.sharedMaterial == own), Is.EqualTo((true, true)));

        // A new model comes in while the player looks on: its levels of detail keep its own looks, not those of the fade.
        house.Invisible();
        GameSceneManager.scene!.RemoveStaticUnit(house);
        stage.RunUntil(() => house.ins != null, 60);
        stage.Run(1.5f);
        (house.lodControl!.lodLevel, walls) = (1, house.ins!.GetInChildren<MeshRenderer>()!);
        // Going to level 1 and back makes the control put on the materials it has stored, which
        // must be those from before the fade.
        house.lodControl.lodLevel = 0;
        // Compared by name here, while the check above asked for the same object.
        Assert.That(walls.sharedMaterial!.name, Is.EqualTo(own!.name));
        Assert.That(stage.TakeProblems(), Is.Empty);
    }
}
