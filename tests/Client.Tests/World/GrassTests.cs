/*
 * Tests how DetailDataBase keeps grass, builds meshes from it and turns it into bytes and back,
 * and how DetailPatchRender bends a built mesh. Meadow makes the usual data with the help of
 * Filled, and MeshOf asks for the billboard mesh of patch (0, 0), whose positions the tests then
 * count or compare. The file format is tried both by a round trip and with bytes put together by
 * hand for older versions. Each test builds its own data, so their order doesn't matter for it.
 */
namespace Vela.Client.Tests.World;

public class GrassTests
{
    const int Samples = 16;
    static readonly Vector3 Size = new(16, 0, 16);

    /// <summary>Two by two patches; on the first grows so much of one kind at each sample.</summary>
    static DetailDataBase Meadow(int count = 1, DetailRenderMode mode = DetailRenderMode.kDetailBillboard)
    {
        var grass = new DetailDataBase { m_AtlasTexturePath = "none" };
        // A resolution of 32 with 16 samples to a patch gives two patches per side. The layer set
        // below covers samples 0 to 15 both ways, so patch (1, 1) stays bare.
        grass.SetDetailResolution(Samples * 2, Samples);
        grass.SetDetailPrototypes([new() { renderMode = mode, minHeight = .5f, maxHeight = 1, path = "Grass" }], rebuild: false);
        grass.SetLayer(0, 0, Samples, Samples, 0, Filled(count));
        return grass;
    }

    static int[,] Filled(int count, int side = Samples)
    {
        var counts = new int[side, side];
        // One running index covers both dimensions: with a side of 16, i = 35 lands in [2, 3].
        for (var i = 0; i < counts.Length; i++)
            counts[i / side, i % side] = count;
        return counts;
    }

    /// <summary>
    /// Gives null if no kind is drawn as a billboard, so a caller has to allow for that or know
    /// what grows.
    /// </summary>
    static Mesh? MeshOf(DetailDataBase grass, float density) => grass.BuildMesh(0, 0, Size, -1, DetailRenderMode.kDetailBillboard, density);

    /// <summary>
    /// A tuft has four corners. Two tufts per sample at a density of .25 make 256 * 2 * .25 = 128
    /// tufts and so 512 positions. At density 0 a missing mesh counts like an empty one.
    /// </summary>
    [TestCase(1, 1f, Samples * Samples)]
    [TestCase(3, 1f, Samples * Samples * 3)]
    [TestCase(1, .5f, Samples * Samples / 2)]
    [TestCase(2, .25f, Samples * Samples / 2)]
    [TestCase(1, 0f, 0)]
    public void ItGrowsAsThicklyAsTheQualityHasIt(int count, float density, int tufts) =>
        Assert.That(MeshOf(Meadow(count), density)?.Positions.Count ?? 0, Is.EqualTo(tufts * 4));

    /// <summary>What a quality leaves out are whole rows of samples.</summary>
    [TestCase(.25f)]
    [TestCase(.4f)]
    public void ThinnedOutItStandsInNoRows(float density)
    {
        var feet = MeshOf(Meadow(), density)!.Positions.Items.ToArray();
        // Takes the part of Z behind the point. If all feet stood at the same place within their
        // unit, the count would be none or all of them; between a third and two thirds means that
        // they are scattered.
        Assert.That(feet.Count(static f => f.Z - MathF.Floor(f.Z) < .5f), Is.InRange(feet.Length / 3, feet.Length * 2 / 3));
    }

    [Test]
    public void TheDensestPatchKeepsWhatFitsAllOverIt()
    {
        var grass = new DetailDataBase { m_AtlasTexturePath = "none" };
        grass.SetDetailResolution(64, 64);
        grass.SetDetailPrototypes([new(), new()], rebuild: false);
        // Two kinds of 15 on 64 * 64 samples ask for 122880 tufts or 491520 corners, and the mesh
        // has to stay within kClampedVertexCount.
        grass.SetLayer(0, 0, 64, 64, 0, Filled(15, 64));
        grass.SetLayer(0, 0, 64, 64, 1, Filled(15, 64));
        var feet = MeshOf(grass, 1)!.Positions.Items.ToArray();
        Assert.That(feet, Has.Length.InRange(40000, DetailDataBase.kClampedVertexCount));
        // Filling sample after sample until the limit would leave the far end empty. A foot beyond
        // 15 of 16 shows that the thinning is spread over the patch.
        Assert.That(feet.Max(static f => f.Z), Is.GreaterThan(15), "no bare strip at the end");
    }

    [Test]
    public void ItLooksAlikeWheneverItIsMade()
    {
        var grass = Meadow();
        var first = MeshOf(grass, 1)!;
        // Builds into a mesh that is handed in, which must give the same positions in the same
        // order as a mesh made anew.
        var again = grass.BuildMesh(0, 0, Size, -1, DetailRenderMode.kDetailBillboard, 1, into: new());
        Assert.That(again!.Positions.Items.ToArray(), Is.EqualTo(first.Positions.Items.ToArray()));
        // Heights run from .5 to 1, so bounds that ended at the feet would be too low.
        Assert.That(first.bounds.Max.Y, Is.GreaterThan(.5f), "its tips count, too");
        Assert.That(MeshOf(Meadow(mode: DetailRenderMode.kDetailQuad), 1), Is.Null, "it stands in another way");
    }

    [Test]
    public void WhatIsWrittenIsReadAgain()
    {
        var grass = Meadow(count: 3);
        grass.GetPatch(0, 0).InitHeights(0, Samples * Samples, 2);
        // The index is 5 + 2 * 16 = 37, which GetHeight(2, 5) reads below. Heights are kept in
        // tenths, so 123 comes back as 12.3.
        grass.GetPatch(0, 0).Heights[5 + 2 * Samples] = 123; // z + x * samples
        var read = new DetailDataBase { m_AtlasTexturePath = "none" };
        read.Read(grass.Write(), 2020);
        Assert.Multiple(() =>
        {
            Assert.That((read.GetPatchCount(), read.GetResolution(), read.m_DetailPrototypes[0].maxHeight, read.m_DetailPrototypes[0].path), Is.EqualTo((2, Samples * 2, 1f, "Grass")));
            Assert.That(read.GetPatch(0, 0).GetHeight(2, 5), Is.EqualTo(12.3f).Within(.001f));
            Assert.That(read.GetPatch(0, 0).numberOfObjects, Is.EqualTo(grass.GetPatch(0, 0).numberOfObjects));
            Assert.That((read.IsPatchEmpty(1, 1), read.IsPatchEmpty(0, 0)), Is.EqualTo((true, false)));
        });
    }

    /// <summary>Older files have counts of four bytes or no heights; heights that don't fit are read over.</summary>
    [TestCase(2016, 4, false)]
    [TestCase(2019, 2, false)]
    [TestCase(2020, 2, true)]
    public void EachVersionHasItsOwnCounts(int version, int width, bool hasHeights)
    {
        var file = new MemoryStream();
        var to = new BinaryWriter(file);
        // A resolution of 16 with 8 samples to a patch makes two patches per side, four in all,
        // each with 64 samples.
        foreach (var number in (int[])[16, 8, 0, 4]) // resolutions, kinds, patches
            to.Write(number);
        for (var patch = 0; patch < 4; patch++)
        {
            // No layers, then the number of counts that follow.
            to.Write(0);
            to.Write(64);
            // Each count tells its patch and place: the last one of patch 3 is 3 * 100 + 63 = 363,
            // too large for one byte, so a wrong width shows at once.
            for (var i = 0; i < 64; i++)
                to.Write(BitConverter.GetBytes(patch * 100 + i)[..width]);
            if (!hasHeights)
                continue;
            // Three heights can't belong to 64 samples, so they are dropped. Their six bytes must
            // still be passed over, or the next patch would be read from the wrong place.
            to.Write(3);
            to.Write(new byte[6]);
        }
        var grass = new DetailDataBase { m_AtlasTexturePath = "none" };
        grass.Read(file.ToArray(), version);
        Assert.That((grass.GetPatch(1, 1).numberOfObjects[63], grass.GetPatch(1, 1).HasHeights), Is.EqualTo(((ushort)363, false)));
    }

    [Test]
    public void AnOldFileMayBeAllBare()
    {
        // Each of the four patches is two zeros, so a patch without counts must be read as empty.
        int[] file = [16, 8, 0, 4, .. new int[4 * 2]]; // resolutions, kinds, patches without layers and counts
        var grass = new DetailDataBase { m_AtlasTexturePath = "none" };
        grass.Read([.. file.SelectMany(BitConverter.GetBytes)], 2019);
        Assert.That((grass.GetPatchCount(), grass.IsPatchEmpty(1, 1)), Is.EqualTo((2, true)));
    }

    /// <summary>
    /// The sizes promise far more patches than the twelve bytes can hold: 4096 samples with one to
    /// a patch would be 4096 * 4096 = 16777216 patches. Read has to refuse this with
    /// InvalidDataException.
    /// </summary>
    [TestCase(1 << 30, 8)]
    [TestCase(4096, 1)]
    public void ABrokenFileAsksForNoMoreThanItHolds(int resolution, int perPatch) =>
        Assert.That(() => new DetailDataBase().Read([.. BitConverter.GetBytes(resolution), .. BitConverter.GetBytes(perPatch), 0, 0, 0, 0], 2020), Throws.InstanceOf<InvalidDataException>());

    [Test]
    public void ABrushReachesOverPatchesAndTakesNoFifthKind()
    {
        var grass = Meadow(count: 0);
        grass.SetDetailPrototypes([.. Enumerable.Range(0, 5).Select(static _ => new KDetailPrototype())], rebuild: false);
        Assert.That(grass.GetPatch(0, 0).layerIndices, Is.Empty, "what doesn't grow has no layer");
        // The brush covers samples 14 to 17 both ways and so a corner of two by two samples in
        // each of the four patches. The kinds 0 to 4 get the counts 12 to 16.
        for (var kind = 0; kind < 5; kind++)
            grass.SetLayer(Samples - 2, Samples - 2, 4, 4, kind, Filled(kind + 12, 4));
        Assert.Multiple(() =>
        {
            // Sample 13 lies just before the brush and has 0, sample 14 lies in it and has the 13
            // of kind 1.
            Assert.That(grass.GetLayer(Samples - 3, Samples - 2, 2, 1, 1), Is.EqualTo(new[,] { { 0 }, { 13 } }));
            // A sample packs four counts of four bits, the first layer lowest: 12, 13, 14 and 15
            // are C, D, E and F. The fifth kind finds no place left.
            Assert.That(grass.GetPatch(1, 1).numberOfObjects[0], Is.EqualTo(0xFEDC));
            Assert.That(grass.GetSupportedLayers(0, 0, 32, 32), Is.EqualTo(new[] { 0, 1, 2, 3 }));
        });
        grass.SetLayer(Samples - 2, Samples - 2, 4, 4, 1, Filled(0, 4));
        // Once kind 1 is gone its layer is removed and the later ones move down four bits, so C, E
        // and F remain as 0xFEC.
        Assert.That((grass.GetPatch(1, 1).numberOfObjects[0], grass.GetPatch(1, 1).layerIndices.Count), Is.EqualTo(((ushort)0xFED & 0xFF0 | 0xC, 3)));
    }

    [Test]
    public void WalkingThroughItAllocatesNothing()
    {
        var root = new SceneObject("root");
        var patch = new DetailPatchRender(0, 0, 0);
        patch.Create(root.transform, default);
        DetailRenderer.dynamicDetail = true;
        patch.Take(MeshOf(Meadow(count: 4), 1), new(), -1);
        // A copy from before the first walk, to tell later which tangents were bent.
        var touched = patch.mesh!.Tangents.Items.ToArray();
        void Walk()
        {
            for (var x = 0f; x < 8; x += .1f)
            {
                patch.AddTurbulence(new(x, 0, 4), 2, 35);
                patch.OnUpdate(1 / 30f);
            }
        }
        long Bytes()
        {
            // Counts this thread only, so what other threads allocate meanwhile doesn't matter.
            var before = GC.GetAllocatedBytesForCurrentThread();
            Walk();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
        // The delegate is run anew every 10 ms for up to 2 seconds, so early walks may allocate
        // and one without any is enough.
        Assert.That(() => Bytes(), Is.Zero.After(2000, 10), "once lists have their size and the compiler is done");
        var bent = patch.mesh.Tangents.Items.ToArray().Index().Where(t => t.Item != touched[t.Index]).Select(t => patch.mesh.Positions.Items[t.Index]).ToArray();
        // The walk ends before x = 8 at z = 4 with a radius of 2, hence the limits of 10 in X and
        // 2 to either side in Z.
        Assert.That(bent, Is.Not.Empty.And.All.Matches<Vector3>(static foot => MathF.Abs(foot.Z - 4) <= 2 && foot.X < 10), "only what is near bends");
        patch.Clear();
        EngineObject.DestroyNow(root);
    }

    /// <summary>Down in a third of a second, half a second there, then slowly up again.</summary>
    [TestCase(.2f, .5f, 1)]
    [TestCase(.7f, 1, 1)]
    [TestCase(1.5f, .4f, .8f)]
    [TestCase(2.8f, 0, 0)]
    public void ATuftGivesWayAndRisesAgain(float seconds, float least, float most)
    {
        const float strength = 35, step = 1 / 60f;
        var tuft = new DetailPatchRender.DetailSub { scale = DetailPatchRender.DetailSub.scaleInit, waveScaleInit = 1 };
        Assert.That(tuft.AddTurbulence(strength, 0), Is.True);
        for (var time = 0f; time < seconds; time += step)
            if (tuft.isTurbulence)
                tuft.UpdateTurbulence(step);
        // Maps the scale to 0 for upright and 1 for fully bent: with a strength of 35, a scale of
        // 18 is 17 / 34 = .5.
        Assert.That((tuft.scale - 1) / (strength - 1), Is.InRange(least, most));
        Assert.That(tuft.isTurbulence, Is.EqualTo(most > 0));
        tuft.AddTurbulence(strength * 2, 0);
        // A single step of .4 is longer than the way down takes, so the full new strength must be
        // reached, whatever state the tuft was in.
        tuft.UpdateTurbulence(.4f);
        Assert.That(tuft.scale, Is.EqualTo(strength * 2), "a stronger one bends it further at any time");
    }
}
