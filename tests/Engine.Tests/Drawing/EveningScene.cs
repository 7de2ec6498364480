/*
 * Builds a fixed scene from code alone: ground, lake, grass, woods, houses, people and a fire,
 * with light, fog and a camera. Build runs the Add methods one after another, and most of them
 * place their things with Height, so a change to that function moves the whole village together.
 * Put makes the plain static objects, while figures and particles set up their own. The scatter
 * comes from one seeded Random, shared by the methods, so the order and number of draws decide
 * where things stand. Build adds to the scene that is there and returns the camera; clearing the
 * scene beforehand is up to the caller.
 */
namespace Vela.Engine.Tests;

/// <summary>A village by a lake at dusk, with everything that the engine draws: for people to look at, and for tests that count.</summary>
static class EveningScene
{
    /// <summary>
    /// The fixed seed gives the same village in every run of the program. A second Build in one run
    /// goes on in the sequence and scatters differently, and one more draw anywhere shifts whatever
    /// is scattered after it.
    /// </summary>
    static readonly Random Random = new(7);

    public static Camera Build()
    {
        var sun = new SceneObject("Sun").Add<Light>();
        sun.transform.eulerAngles = new(24, 118, 0);
        (sun.color, sun.intensity, sun.shadowStrength) = (new(1, .78f, .56f), 1.5f, .9f);
        Atmosphere.ambientMode = AmbientMode.ThreeWay;
        (Atmosphere.ambientSky, Atmosphere.ambientEquator, Atmosphere.ambientGround) = (new(.62f, .64f, .84f), new(.58f, .5f, .56f), new(.4f, .34f, .34f));
        (Atmosphere.fog, Atmosphere.fogColor, Atmosphere.fogStart, Atmosphere.fogEnd) = (true, new(.86f, .66f, .58f), 30, 170);

        AddGround();
        AddWater();
        AddGrass();
        AddWoods();
        AddHouses();
        AddFigures();
        AddFire(new(1.5f, Height(1.5f, 1), 1));

        var camera = new SceneObject("Camera") { tag = "MainCamera" }.Add<Camera>();
        (camera.fieldOfView, camera.compose) = (50, new Material("Standard/Compose"));
        // Height is added so that the camera stays 4.2 above the ground if the hills change; the
        // point it looks at is tied to the ground in the same way.
        camera.transform.position = new(-7, Height(-7, -12) + 4.2f, -12);
        camera.transform.LookAt(new(2, Height(2, 2) + 1.2f, 3));
        return camera;
    }

    /// <summary>
    /// Gives the height of the ground at a point without any state or chance, so that meshes and
    /// objects made separately agree. Within 6 of the origin the hills count nothing, and from 20
    /// on they count in full. Mountains begin at 45: at 65 they add (20 / 20)² * 5 = 5. At the
    /// origin the result is 0.
    /// </summary>
    static float Height(float x, float z)
    {
        var hills = MathF.Sin(x * .11f) * MathF.Cos(z * .09f) * 1.6f + MathF.Sin(x * .23f + 1) * MathF.Sin(z * .19f) * .7f;
        var away = new Vector2(x, z).Length();
        hills *= Math.Clamp((away - 6) / 14, 0, 1); // even ground where people live
        hills += MathF.Pow(Math.Max(away - 45, 0) / 20, 2) * 5; // mountains around
        // An ellipse around (14, 12), reaching 13 along x and 9 along z. The value is 1 in the
        // middle and 0 at the rim and beyond, so the bed sinks evenly to 5 below the hills.
        var lake = Math.Clamp(1 - new Vector2((x - 14) / 13, (z - 12) / 9).Length(), 0, 1);
        return hills - lake * 5;
    }

    /// <summary>
    /// The turn is in degrees around the upright axis. The renderer is returned so that callers can
    /// change shadows or scale afterwards; mesh and material are shared, not copied here.
    /// </summary>
    static MeshRenderer Put(Mesh mesh, Material material, Vector3 at, float turn = 0, float scale = 1)
    {
        var o = new SceneObject("Thing") { isStatic = true };
        o.transform.SetLocal(at, Rotation.FromEuler(0, turn, 0), new(scale));
        var renderer = o.Add<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial) = (mesh, material);
        return renderer;
    }

    static void AddGround()
    {
        const int cells = 90;
        const float size = 180f / cells;
        var mesh = new Mesh { name = "Ground" };
        // 90 cells in a row need 91 corners, so there are 91 * 91 = 8281 of them.
        var positions = mesh.Positions.Write((cells + 1) * (cells + 1));
        var colors = mesh.Colors.Write(positions.Length);
        for (var i = 0; i < positions.Length; i++)
        {
            // Columns and rows run from -45 to 45, times 2, which spans -90 to 90. Up to .8 is
            // added to break the regular grid, and the height is taken at the shifted point, so
            // the corners lie exactly on Height.
            var (x, z) = ((i % (cells + 1) - cells / 2) * size + Random.NextSingle() * .8f, (i / (cells + 1) - cells / 2) * size + Random.NextSingle() * .8f);
            var y = Height(x, z);
            positions[i] = new(x, y, z);
            // The path winds around x = -sin(.3z) * 1.5. It has its full colour up to .75 from
            // that line, since 1.6 - .75 * .8 = 1, fades out at 2, and stops at z = 30.
            var path = Math.Clamp(1.6f - MathF.Abs(x + MathF.Sin(z * .3f) * 1.5f) * .8f, 0, 1) * (z < 30 ? 1 : 0);
            var grass = Color.Lerp(new(.42f, .55f, .33f), new(.56f, .62f, .34f), Random.NextSingle());
            var color = Color.Lerp(grass, new(.72f, .58f, .42f), path);
            // Sand sets in below -.5 and is complete at -1; the rock colour of the next line sets
            // in above 7 and is complete at 13.
            if (y < -.5f) color = Color.Lerp(color, new(.8f, .72f, .52f), (-y - .5f) * 2);
            if (y > 7) color = Color.Lerp(color, new(.55f, .5f, .55f), (y - 7) / 6);
            colors[i] = color.Packed;
        }
        var corners = mesh.WriteTriangles(cells * cells * 6);
        for (var i = 0; i < cells * cells; i++)
        {
            // Rows have one corner more than cells, so the row number is multiplied by 91 and not
            // 90. Cell 0 has a = 0 and b = 91, giving the triangles 0, 91, 92 and 0, 92, 1; cell
            // 90 starts the second row at corner 91.
            var a = (uint)(i / cells * (cells + 1) + i % cells);
            var b = a + cells + 1;
            Span<uint> both = [a, b, b + 1, a, b + 1, a + 1];
            both.CopyTo(corners[(i * 6)..]);
        }
        Put(mesh, new Material(), default);
    }

    static void AddWater()
    {
        const int size = 64;
        var depth = new Texture(size, size);
        for (var i = 0; i < size * size; i++)
        {
            // Spreads the 64 pixels over 32 units around (14, 12): x runs from -2 to 30, and z
            // falls from 28 to -4 because the first row is the top one. The plane put down below
            // must cover the same square, or the depths no longer fit the shore.
            var (x, z) = (14 + (i % size / (size - 1f) - .5f) * 32, 12 - (i / size / (size - 1f) - .5f) * 32);
            // Depth below the water level of -.9, full at 3. Where the ground is at -2.4 this
            // gives 1.5 / 3 * 255, cut to 127; dry land gives 0. The level appears again where the
            // plane is placed, and both must change together.
            var d = (byte)(Math.Clamp((-.9f - Height(x, z)) / 3, 0, 1) * 255);
            depth.Pixels.AsSpan(i * 4, 4).Fill(d);
        }
        var material = new Material("Standard/Water");
        material.SetTexture("_DeepTex", depth);
        var water = Put(Shapes.Plane, material, new(14, -.9f, 12), scale: 3.2f);
        (water.castsShadows, water.receivesShadows) = (false, true);
    }

    static void AddGrass()
    {
        const int tufts = 6000, size = 32;
        // Positions hold just the roots of the tufts, so a box taken from them would miss the
        // height of the blades; it is given by hand, wider than the 25 units to which the tufts
        // reach.
        var mesh = new Mesh { name = "Grass", bounds = new(new(-30, -5, -30), new(30, 10, 30)) };
        var (positions, tangents) = (new List<Vector3>(), new List<Vector4>());
        var (uv, colors, corners) = (new List<Vector2>(), new List<uint>(), new List<uint>());
        for (var i = 0; i < tufts; i++)
        {
            var (x, z) = (Random.NextSingle() * 50 - 25, Random.NextSingle() * 50 - 25);
            // Keeps grass off the path and out of the water. Skipped tufts add no corners, so 6000
            // is the upper limit, and the first index of a tuft is read from the list instead of
            // being counted from i.
            if (MathF.Abs(x) < 2.5f || Height(x, z) < -.6f)
                continue;
            var first = (uint)positions.Count;
            var (half, high, wave) = (.12f + Random.NextSingle() * .12f, .25f + Random.NextSingle() * .3f, Random.NextSingle() * 255);
            var color = Color.Lerp(new(.5f, .6f, .3f), new(.68f, .66f, .36f), Random.NextSingle());
            positions.AddRange(Enumerable.Repeat(new Vector3(x, Height(x, z) - .02f, z), 4));
            // The four corners share one root, and their way from it is in x and y here. The third
            // number is 0 at the foot and 1 at the tip, and the fourth, set at the tip alone, is
            // one random number for the whole tuft. The order must match the uv of Shapes.Quad and
            // the indices below.
            tangents.AddRange([new(-half, 0, 0, 0), new(-half, high, 1, wave), new(half, high, 1, wave), new(half, 0, 0, 0)]);
            uv.AddRange(Shapes.Quad.Uv.Items);
            // Darker at the foot and brighter at the tip. Multiplying a colour may change its
            // alpha too, so the top byte is set to 255 afterwards.
            colors.AddRange([(color * .8f).Packed | 0xff000000, (color * 1.1f).Packed | 0xff000000, (color * 1.1f).Packed | 0xff000000, (color * .8f).Packed | 0xff000000]);
            corners.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        mesh.Positions.Set([.. positions]);
        mesh.Tangents.Set([.. tangents]);
        mesh.Uv.Set([.. uv]);
        mesh.Colors.Set([.. colors]);
        mesh.SetTriangles([.. corners]);

        // Four blades side by side.
        var blades = new Texture(size, size);
        for (var i = 0; i < size * size; i++)
        {
            // Dividing i by size first, in whole numbers, gives the row; up is then 1 in the top
            // row and 0 in the bottom one.
            var (x, up) = (i % size, 1 - i / size / (size - 1f));
            // Every blade is 8 pixels wide. Whole-number arithmetic on the blade's number mixes
            // the heights: blades 0 to 3 get .6, 1, .87 and .73.
            var (blade, top) = (x / 8, .6f + .4f * (x / 8 * 7 % 4 / 3f));
            // Distance from the middle line of the blade, in units of 4 pixels. The second term
            // grows with height and bends the outer blades towards the middle of the picture.
            // Below, the allowed distance shrinks from .75 at the foot to 0 at the tip, and alpha
            // is either 255 or 0.
            var away = MathF.Abs((x % 8 - 3.5f) / 4 + (blade - 1.5f) * .15f * up);
            blades.Pixels.AsSpan(i * 4, 3).Fill(255);
            blades.Pixels[i * 4 + 3] = (byte)(up < top && away < .75f * (1 - up / top) ? 255 : 0);
        }
        var material = new Material("Standard/Grass") { color = Color.Grey, mainTexture = blades };
        material.SetKeyword("USE_BILLBOARD", true);
        material.SetVector("_CameraRight", new(.9f, 0, -.4f, 0));
        Put(mesh, material, default).castsShadows = false;
    }

    static void AddWoods()
    {
        var wood = new Material();
        Color bark = new(.42f, .3f, .25f), pine = new(.24f, .42f, .34f), leaf = new(.72f, .5f, .26f), leaf2 = new(.78f, .4f, .26f);
        // The order matters: the first tree, the pine, is the one that grows on high ground. The
        // three meshes are built once and shared by all trees.
        Mesh[] trees =
        [
            new ModelBuilder().Cone(default, .18f, 1.2f, bark, 5, .7f).Cone(new(0, .8f, 0), 1.2f, 1.6f, pine).Cone(new(0, 1.7f, 0), .95f, 1.4f, pine * 1.08f, turn: 1).Cone(new(0, 2.6f, 0), .65f, 1.3f, pine * 1.18f, turn: 2).Build(),
            new ModelBuilder().Cone(default, .16f, 1.5f, bark, 5, .7f).Cone(new(0, 1.2f, 0), .5f, .7f, leaf * .9f, 6, 2.2f).Cone(new(0, 1.9f, 0), 1.1f, .8f, leaf, 6, .8f, .4f).Cone(new(0, 2.7f, 0), .88f, .6f, leaf * 1.1f, 6, 0, .8f).Build(),
            new ModelBuilder().Cone(default, .14f, 1.2f, bark, 5, .7f).Cone(new(0, 1, 0), .4f, .6f, leaf2 * .9f, 6, 2.2f).Cone(new(0, 1.6f, 0), .88f, .7f, leaf2, 6, .8f, .4f).Cone(new(0, 2.3f, 0), .7f, .5f, leaf2 * 1.1f, 6, 0, .8f).Build(),
        ];
        var rock = new ModelBuilder().Cone(default, .7f, .5f, new(.55f, .52f, .56f), 6, .7f).Cone(new(0, .5f, 0), .49f, .2f, new(.62f, .59f, .62f), 6).Build();
        for (var i = 0; i < 900; i++)
        {
            var at = new Vector3(Random.NextSingle() * 150 - 75, 0, Random.NextSingle() * 150 - 75);
            at.Y = Height(at.X, at.Z);
            // Leaves the village within 13 of the origin, the path up to z = 30 and the lake free.
            // The && binds tighter than the ||, so the limit on z concerns the path alone. Turn
            // and size are drawn for accepted places only, so a change to this rule also moves the
            // trees that come later.
            var clear = new Vector2(at.X, at.Z).Length() < 13 || MathF.Abs(at.X) < 4 && at.Z < 30 || at.Y < -.6f;
            // Every ninth try is a rock. These have i % 3 == 0 as well, so of nine low places two
            // get a pine, three each of the other trees, and one the rock.
            if (!clear)
                Put(i % 9 == 0 ? rock : trees[at.Y > 4 ? 0 : i % 3], wood, at, Random.Next(360), .9f + Random.NextSingle() * .9f);
        }
    }

    static void AddHouses()
    {
        var material = new Material();
        Color wall = new(.86f, .78f, .66f), roof = new(.62f, .3f, .27f), beam = new(.4f, .28f, .24f);
        var house = new ModelBuilder().Box(new(0, 1.1f, 0), new(3.4f, 2.2f, 2.8f), wall).Cone(new(0, 2.2f, 0), 2.9f, 1.9f, roof, 4, .12f, MathF.PI / 4)
            .Box(new(0, .75f, -1.42f), new(.8f, 1.5f, .1f), beam).Box(new(1.1f, 3.4f, .4f), new(.4f, 1.2f, .4f), new(.6f, .55f, .55f)).Build();
        foreach (var side in (float[])[-1.72f, 1.72f])
            house.name = $"House {side}";
        var lamp = new Material { color = new(1, .8f, .45f) };
        lamp.SetColor("_EmissionColor", new(1, .62f, .25f));
        foreach (var (x, z, turn) in new[] { (-6f, 6f, 20f), (6.5f, 8.5f, -25f), (-8.5f, -1f, 70f), (-1f, 13f, 0f) })
        {
            // Sunk by .1 so that the floor does not hover where the ground falls away under the
            // house.
            var at = new Vector3(x, Height(x, z) - .1f, z);
            var home = Put(house, material, at, turn).transform;
            // The front wall ends at z = -1.4, half of 2.8, so the panes at -1.42 stand out just
            // enough to be seen. They are not children of the house: TransformPoint carries their
            // place into the world, and the turn is passed again. The scale given to Put is
            // replaced at once by the flat one.
            foreach (var window in new[] { new Vector3(-1.1f, 1.2f, -1.42f), new(1.1f, 1.2f, -1.42f) })
                Put(Shapes.Cube, lamp, home.TransformPoint(window), turn, .5f).transform.localScale = new(.5f, .55f, .06f);
        }
    }

    static void AddFigures()
    {
        Color skin = new(.93f, .72f, .58f);
        (Color Cloth, Color Hair, float X, float Z, float Turn)[] people =
        [
            (new(.66f, .22f, .26f), new(.2f, .16f, .2f), .2f, .2f, 70), (new(.25f, .4f, .6f), new(.55f, .35f, .2f), 2.6f, 2.2f, 215),
            (new(.85f, .65f, .3f), new(.3f, .2f, .16f), 2.9f, .1f, 300), (new(.4f, .55f, .4f), new(.8f, .75f, .7f), -3, 3.2f, 160),
        ];
        foreach (var (cloth, hair, x, z, turn) in people)
        {
            // Bones: hips, chest, head, arms, legs
            Vector3[] joints = [new(0, .85f, 0), new(0, 1.05f, 0), new(0, 1.5f, 0), new(-.26f, 1.42f, 0), new(.26f, 1.42f, 0), new(-.12f, .85f, 0), new(.12f, .85f, 0)];
            // The number after the colour ties a box to its joint, and the matrices given to Build
            // move that joint to the origin. The arm around (-.32, 1.15) belongs to joint 3 at
            // (-.26, 1.42), so it hangs .27 below its shoulder and swings around it.
            var mesh = new ModelBuilder().Box(new(0, .95f, 0), new(.4f, .3f, .26f), cloth * .8f, 0).Box(new(0, 1.27f, 0), new(.36f, .42f, .26f), cloth, 1, 1.25f)
                .Box(new(0, 1.66f, 0), new(.25f, .28f, .26f), skin, 2).Box(new(0, 1.78f, .03f), new(.31f, .2f, .32f), hair, 2, .8f)
                .Box(new(-.32f, 1.15f, 0), new(.13f, .62f, .15f), cloth * .92f, 3).Box(new(.32f, 1.15f, 0), new(.13f, .62f, .15f), cloth * .92f, 4)
                .Box(new(-.12f, .42f, 0), new(.16f, .84f, .19f), new(.3f, .26f, .3f), 5).Box(new(.12f, .42f, 0), new(.16f, .84f, .19f), new(.3f, .26f, .3f), 6)
                .Build([.. joints.Select(static j => Matrix4x4.CreateTranslation(-j))]);
            var figure = new SceneObject("Figure");
            figure.transform.SetLocal(new(x, Height(x, z), z), Rotation.FromEuler(0, turn, 0), Vector3.One);
            var renderer = figure.Add<SkinnedMeshRenderer>();
            (renderer.mesh, renderer.sharedMaterial) = (mesh, new Material("Standard/Character"));
            renderer.bones = [.. joints.Select((joint, i) =>
            {
                var bone = new SceneObject($"Bone{i}").transform;
                // Every bone hangs directly on the figure, so a joint can serve as local position
                // as it is. It also means that turning the chest does not take the head or arms
                // along.
                bone.SetParent(figure.transform, keepWorld: false);
                bone.localPosition = joint;
                return bone;
            })];
            // The pose is set after the bones stand at their joints. Bones 3 and 4 are the arms, 5
            // and 6 the legs, turned 14 degrees to opposite sides as in a step.
            renderer.bones[3]!.localEulerAngles = new(-35, 0, -14);
            renderer.bones[4]!.localEulerAngles = new(20, 0, 12);
            renderer.bones[5]!.localEulerAngles = new(14, 0, 0);
            renderer.bones[6]!.localEulerAngles = new(-14, 0, 0);
        }
    }

    static void AddFire(Vector3 at)
    {
        Put(new ModelBuilder().Box(new(0, .08f, 0), new(.9f, .14f, .16f), new(.35f, .24f, .2f)).Box(new(0, .16f, 0), new(.16f, .14f, .9f), new(.4f, .28f, .22f)).Build(), new Material(), at);
        var dot = new Texture(32, 32);
        for (var i = 0; i < 32 * 32; i++)
        {
            // Distance from the middle of the picture, which lies between pixels 15 and 16, hence
            // 15.5. Alpha falls from 243 at pixel (15, 15) to 0 at the edge; the corners, at about
            // 1.41, are held at 0 by the clamp.
            var away = new Vector2(i % 32 - 15.5f, i / 32 - 15.5f).Length() / 15.5f;
            dot.Pixels.AsSpan(i * 4, 3).Fill(255);
            dot.Pixels[i * 4 + 3] = (byte)(Math.Clamp(1 - away, 0, 1) * 255);
        }
        var flames = Burn("Particles/Add", (70, new(.4f, .8f), new(.9f, 1.5f), new(.35f, .6f)), [new(1, .75f, .3f), new(1, .4f, .12f, .8f), new(.5f, .1f, .05f, 0)]);
        flames.size = Curve.Line(0, 1, 1, .3f);
        // The first and last colours have an alpha of 0, so smoke appears and vanishes softly,
        // while flames and sparks start at full strength. Smoke also grows with age, whereas
        // flames shrink.
        var smoke = Burn("Particles/Alpha", (9, new(2.5f, 3.5f), new(.7f, 1.1f), new(.4f, .7f)), [new(.4f, .36f, .4f, 0), new(.45f, .4f, .44f, .3f), new(.5f, .46f, .5f, 0)]);
        smoke.size = Curve.Line(0, .8f, 1, 2.6f);
        var sparks = Burn("Particles/Add", (14, new(.8f, 1.6f), new(1.5f, 2.6f), new(.03f, .05f)), [new(1, .8f, .4f), new(1, .5f, .2f, 0)]);
        (sparks.facing, sparks.stretch, sparks.sourceAngle) = (ParticleFacing.Way, 1.5f, 30);

        // Uses at and dot of the enclosing method, so the three systems rise from one point, .15
        // above the given one, and share one picture. What differs is passed in; size curves and
        // facing are set by the caller on the result.
        ParticleSystem Burn(string shader, (float Rate, Vector2 Life, Vector2 Speed, Vector2 Size) kind, Color[] colors)
        {
            var o = new SceneObject("Fire");
            o.transform.position = at + new Vector3(0, .15f, 0);
            var particles = o.Add<ParticleSystem>();
            particles.sharedMaterial = new Material(shader) { mainTexture = dot };
            (particles.rate, particles.life, particles.startSpeed, particles.startSize, particles.colors) = (kind.Rate, kind.Life, kind.Speed, kind.Size, colors);
            return particles;
        }
    }
}
