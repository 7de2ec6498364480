/*
 * Checks how the skins of the role's body are merged into one mesh and when the single skins have
 * to stay. Properties are set on the server's role, the game runs on, and the tests then look at
 * which skins of the client's model are enabled. Each test starts from a finished merge, for which
 * WaitUntilMerged waits. The last test feeds SkinMeshCombineData by hand and checks the numbers it
 * writes.
 */
namespace Vela.Client.Tests.World;

/// <summary>The own role's skins are merged into one.</summary>
public class MergingTests : InWorldTests
{
    const int Cape = 13101, Robe = 3115, Wings = 3601;

    /// <summary>
    /// Looked up anew each time, because a disguise gives the role another model.
    /// </summary>
    static CharacterCombineCustom? Combiner => Role.mFBX.Alive()?.Get<CharacterCombineCustom>();
    static CharacterCombineControl Control => Instance.Get<CharacterCombineControl>()!;

    [SetUp]
    public void WaitUntilMerged() => _game.RunUntil(static () => Combiner?.doneState == CharacterCombineCustom.Done);

    void Set(string property, int value, float wait = 1)
    {
        ServerRole.Object.Set(property, value);
        _game.Run(wait);
    }

    static SkinnedMeshRenderer[] Seen()
    {
        return [.. Role.mFBX!.All<SkinnedMeshRenderer>().Where(static skin => skin.enabled)];
    }

    static void SeeOneSkin()
    {
        Assert.That(Seen(), Is.EqualTo(new[] { Combiner!.CombineSmr }));
        // The merged mesh must have as many corners as its sources together, so a part left out
        // shows here.
        Assert.That(Combiner.CombineSmr!.mesh!.Positions.Count, Is.EqualTo(Combiner.OriSmrs.Sum(static skin => skin.mesh!.Positions.Count)));
    }

    [Test]
    public void ItIsOneSkinInWhateverItWears()
    {
        SeeOneSkin();
        foreach (var cloth in (int[])[Cape, Robe])
        {
            Set("Cloth", cloth);
            SeeOneSkin();
        }
        // The model is held here because the role gives it up for the disguise, and it is the old
        // one that is examined.
        var model = Role.mFBX!;
        ServerRole.Object.Set("TaskResource", "13002");
        _game.Run(1);
        Assert.That((model.Get<SkinnedMeshRenderer>() == null, model.Get<CharacterCombineCustom>()!.doneState), Is.EqualTo((true, CharacterCombineCustom.Idle)),
            "the next owner gets no merged skin");
        ServerRole.Object.Set("TaskResource", "");
        _game.Run(1);
        SeeOneSkin();
    }

    [Test]
    public void WingsStayInSightWhateverItPutsOn()
    {
        Set("Wing", Wings);
        Set("Cloth", Robe);
        // The wings keep a skin of their own beside the merged one.
        Assert.That(Seen(), Is.EquivalentTo(new[] { Combiner!.CombineSmr, Role.mWing!.GetInChildren<SkinnedMeshRenderer>() }));
    }

    [Test]
    public void WhoIsHardToSeeDoesntShowThroughWalls()
    {
        Set("Invisible", 1);
        // New clothes while hardly visible force a new merge, which must take over the fading.
        Set("Cloth", Cape);
        SeeOneSkin();
        var block = new PropertyBlock();
        Combiner!.CombineSmr!.GetBlock(block);
        Assert.That((Combiner.CombineSmr.sharedMaterials.Length, Combiner.CombineSmr.sharedMaterial!.shader, block.GetFloat("_Alpha")), Is.EqualTo((1, "Custom/CharacterCombineFade", .5f)));
        Set("Invisible", 0);
        Assert.That(Array.ConvertAll(Combiner.CombineSmr.sharedMaterials, static m => m!.shader), Is.EqualTo(new[] { "Custom/CharacterCombineOverlay", "Custom/CharacterCombineWithRimLight" }));
    }

    [TestCase(true)]
    [TestCase(false)]
    public void WithoutAMaterialTheSingleSkinsStay(bool answers)
    {
        var load = CharacterCombineCustom.LoadMat;
        // A path with "head" in it gets null or no answer at all, and others go to the real
        // loader.
        CharacterCombineCustom.LoadMat = (path, done) =>
        {
            if (!path.Contains("head")) load!(path, done);
            else if (answers) done([null]);
        };
        Set("Cloth", Cape);
        Assert.That(Seen(), Has.Length.EqualTo(3), "while it is merged, nobody vanishes");
        _game.Run(12);
        CharacterCombineCustom.LoadMat = load;
        // In both cases the merge is given up: the state is Idle, both workers are free and the
        // three single skins are still seen.
        Assert.That((Combiner!.doneState, Control.freeWorkers, Seen().Length), Is.EqualTo((CharacterCombineCustom.Idle, 2, 3)));
        Set("Cloth", Robe);
        WaitUntilMerged();
        SeeOneSkin();
    }

    [Test]
    public void BonesAndCornersOfLaterPartsGetNewNumbers()
    {
        static SkinnedMeshRendererData Part(CharacterCombineCustom of, int bones) => new(of, new()
        {
            bones = [.. Enumerable.Repeat("", bones)], bindPoses = new Matrix4x4[bones], verts = new Vector3[3], tris = [0, 1, 2],
            weights = [new() { boneIndex0 = 0, weight0 = 1 }, new() { boneIndex0 = 1, boneIndex1 = bones - 1, weight0 = .4f, weight1 = .6f }, new() { weight0 = 1 }],
        });
        var (merged, mesh) = (new SkinMeshCombineData(), new Mesh());
        foreach (var bones in (int[])[3, 4, 5])
            merged.Add(Part(Combiner!, bones));
        merged.Write(mesh);
        Assert.That(mesh.Triangles().ToArray(), Is.EqualTo(Enumerable.Range(0, 9)));
        Assert.That(mesh.BindPoses, Has.Length.EqualTo(12));
        // The second corner of the second part: three bones precede it, so bones 1 and 3 become 4
        // and 6, and unused places 0 become 3. Weights .4 and .6 of 255 are 102 and 153.
        Assert.That(mesh.BoneWeights.Items[4], Is.EqualTo(new BoneWeight(4, 6, 3, 3, 102, 153, 0, 0)));
        // Seven bones precede the third part, so 1 and 4 become 8 and 11.
        Assert.That(mesh.BoneWeights.Items[7], Is.EqualTo(new BoneWeight(8, 11, 7, 7, 102, 153, 0, 0)));
    }
}
