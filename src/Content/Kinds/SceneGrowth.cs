/*
 * Works out how many tufts of grass, flowers or reeds stand on each sample of a scene and returns
 * them in the game's own detail format. Make is the way in: the constructor samples the ground's
 * height at the corners of all samples, then Fill runs for each patch in parallel and asks GrowsAt
 * for kind and count, which a value set by hand overrides. Once Fill starts, the height grid is
 * only read, and each Fill writes to its own patch. Chance is seeded from the patch's position, so
 * the order in which threads run doesn't change the result.
 */
using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// What grows in a scene, for each half metre: meadow grass with high grass and flowers in places, and reeds in shallow water.
/// <c>thick</c> says how much of it there is, <c>flowers</c> and <c>reeds</c> how many of these.
/// </summary>
sealed class SceneGrowth
{
    public const string Picture = "Textures/Scene/Grass";
    const int Samples = 64, HeightSteps = 10;
    const float Steepest = .75f, MostPath = .08f;

    /// <summary>
    /// These numbers are both prototype index and layer in a sample's packed value, so their order
    /// has to match that of Kinds and the digits in the hand file, where meadow is the last of
    /// four.
    /// </summary>
    enum Kind { Meadow, High, Flowers, Reeds }

    readonly SceneGround _ground;
    readonly List<SceneProp> _solid;
    readonly float _thick, _flowers, _reeds, _step;
    readonly int _side;
    /// <summary>
    /// Metres at the corners of the samples, row by row along z. Each side has one corner more than
    /// samples, so that Corners can read x + 1 and z + 1 at the far edge.
    /// </summary>
    readonly float[] _heights;
    readonly DetailDataBase _grass = new() { m_AtlasTexturePath = Picture };

    SceneGrowth(Element grass, SceneGround ground, List<SceneProp> props, TerrainConfig config)
    {
        (_ground, _solid) = (ground, props.FindAll(static p => p.Block.Length > 0));
        (_thick, _flowers, _reeds) = (grass.Take("thick", 1f), grass.Take("flowers", 1f), grass.Take("reeds", 1f));
        _side = config.reginRows * config.tileCountPerSide * Samples;
        _step = (float)config.sceneWidth / _side;
        _grass.SetDetailResolution(_side, Samples);
        _grass.m_DetailPrototypes.AddRange(Kinds(ground.GrassColors));
        _heights = new float[(_side + 1) * (_side + 1)];
        Parallel.For(0, _side + 1, z =>
        {
            for (var x = 0; x <= _side; x++)
                _heights[z * (_side + 1) + x] = ground.HeightAt(x * _step - ground.Size / 2f, z * _step - ground.Size / 2f);
        });
    }

    /// <summary>Changes with the way in which the game writes its grass.</summary>
    public static string Format
    {
        get
        {
            var grass = new DetailDataBase();
            grass.SetDetailResolution(8, 8);
            grass.m_DetailPrototypes.Add(new());
            grass.GetPatch(0, 0).numberOfObjects[0] = 1;
            return Convert.ToHexString([.. grass.WriteAtlas(), .. grass.Write()]);
        }
    }

    public static SceneGrass Make(Element grass, SceneGround ground, List<SceneProp> props, TerrainConfig config)
    {
        var growth = new SceneGrowth(grass, ground, props, config);
        var count = growth._grass.GetPatchCount();
        Parallel.For(0, count * count, i => growth.Fill(i % count, i / count));
        return new(growth._grass.WriteAtlas(), growth._grass.Write());
    }

    static IEnumerable<KDetailPrototype> Kinds(Color[] ground)
    {
        var (fresh, dry) = (ground[0], ground[^1]);
        // Sizes spread around the given ones: reeds of height 1.25 come out between .875 and
        // 1.625. Each kind shows its own quarter of the one picture.
        KDetailPrototype Make(Kind kind, Color healthy, Color faded, float width, float height, Rect part) => new()
        {
            index = (int)kind, path = Picture, healthyColor = healthy, dryColor = faded, minWidth = width * .75f, maxWidth = width * 1.25f,
            minHeight = height * .7f, maxHeight = height * 1.3f, noiseSpread = .23f, rect = part,
        };
        yield return Make(Kind.Meadow, fresh * 1.02f, dry * 1.08f, 1, .48f, new(0, .5f, .5f, .5f));
        yield return Make(Kind.High, fresh * 1.1f, dry * 1.2f, .85f, .75f, new(.5f, .5f, .5f, .5f));
        yield return Make(Kind.Flowers, new(.92f, .92f, .92f), Color.White, .6f, .48f, new(0, 0, .5f, .5f));
        yield return Make(Kind.Reeds, fresh * 1.05f, dry * 1.2f, .8f, 1.25f, new(.5f, 0, .5f, .5f));
    }

    void Fill(int column, int row)
    {
        var patch = _grass.GetPatch(column, row);
        var random = new Random(column * 1013 + row);
        var middle = new Vector2(column + .5f, row + .5f) * Samples * _step - new Vector2(_ground.Size / 2f);
        // Narrows the props down once per patch. A patch's corner is only .71 of its side from the
        // middle, so a whole side plus twice the radius leaves room to spare.
        var solid = _solid.FindAll(p => Vector2.Distance(new(p.At.X, p.At.Z), middle) < Samples * _step + p.Radius * 2);
        foreach (var kind in Enum.GetValues<Kind>())
            DetailDataBase.AddLayerIndex((int)kind, patch);
        var any = false;
        for (var z = 0; z < Samples; z++)
            for (var x = 0; x < Samples; x++)
            {
                // GrowsAt is asked even where a hand value wins, so that its draws from random,
                // and with them all later samples of the patch, stay as they were.
                var (kind, count) = GrowsAt(column * Samples + x, row * Samples + z, random, solid);
                var tufts = _ground.GrownAt(column * Samples + x - _side / 2, row * Samples + z - _side / 2) ?? (ushort)DetailDataBase.SetLayerNumberOfObjects(0, (int)kind, count);
                patch.numberOfObjects[x + z * Samples] = tufts;
                any |= tufts > 0;
            }
        if (!any)
            return;
        patch.InitHeights(0, Samples * Samples, 1);
        // Heights run along z first, the tufts above along x first. At 1.23 m, or 12.3 steps,
        // about 70 of 100 samples get 12 and the others 13.
        for (var x = 0; x < Samples; x++) // rounded by chance: in equal steps it would stand in rows along a slope
            for (var z = 0; z < Samples; z++)
                patch.Heights[z + x * Samples] = (short)MathF.Floor(_heights[(row * Samples + z) * (_side + 1) + column * Samples + x] * HeightSteps + random.NextSingle());
    }

    /// <summary>The lowest and the highest ground around a sample.</summary>
    (float Low, float High) Corners(int x, int z)
    {
        var at = z * (_side + 1) + x;
        var (a, b, c, d) = (_heights[at], _heights[at + 1], _heights[at + _side + 1], _heights[at + _side + 2]);
        return (Math.Min(Math.Min(a, b), Math.Min(c, d)), Math.Max(Math.Max(a, b), Math.Max(c, d)));
    }

    (Kind Kind, int Count) GrowsAt(int x, int z, Random random, List<SceneProp> solid)
    {
        var place = new Vector2(x + .5f, z + .5f) * _step - new Vector2(_ground.Size / 2f);
        var (low, high) = Corners(x, z);
        var chance = random.NextSingle();
        if ((high - low) / _step > Steepest || solid.Exists(p => p.IsIn(place)))
            return default;
        // Depth at the lowest corner, negative above water. In a lake, and up to 15 cm above its
        // level, there are reeds or nothing, never meadow.
        var below = _ground.WaterLevel - low;
        if (_ground.IsLake(place) && below > -.15f)
            return (Kind.Reeds, below < .45f && high < _ground.WaterLevel && _ground.Noise(place * .11f + new Vector2(60)) > .56f && chance < .16f * _reeds ? 1 : 0);
        // The limit is drawn between 0 and .16 for each sample, so growth frays out along a path
        // instead of ending in a line.
        if (!_ground.IsGrassy(place) || _ground.PathAt(place) > MostPath * random.NextSingle() * 2)
            return default;
        var thick = (_ground.Noise(place * .16f + new Vector2(7)) * 2.2f - .1f) * _thick; // it grows in patches
        // The fraction becomes a chance: .95 gives one tuft in 95 of 100 cases, and the most is
        // 1.9 plus chance, so two.
        var count = (int)(Math.Clamp(thick, 0, 2) * .95f + chance);
        var kind = _ground.Noise(place * .09f + new Vector2(31)) > .6f && random.NextSingle() < .45f ? Kind.High : Kind.Meadow;
        // Flowers replace the grass chosen above, even where its count was 0.
        if (random.NextSingle() < .05f * _flowers && _ground.Noise(place * .2f + new Vector2(83)) > .5f)
            (kind, count) = (Kind.Flowers, 1);
        return (kind, count);
    }
}
