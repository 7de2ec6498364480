/*
 * Runs small visual components on one object, _o, and checks the materials, meshes and transforms
 * they leave. All tests share a stage with the player in its world, because starting the client
 * takes long; _o is made and destroyed for each. Most tests fill in a component while _o is
 * inactive or before the first frame, let the stage run, then compare with times worked out from
 * the settings. Run plays whole frames of .03 seconds, so checks keep away from the exact moment
 * of a change.
 */
namespace Vela.Client.Tests.World;

/// <summary>Trails, sheets, spawners, halos and images of figures, in a world that runs.</summary>
[TestFixture]
public class SmallEffectTests
{
    SceneStage _stage = null!;
    SceneObject _o = null!;

    [OneTimeSetUp]
    public void Start()
    {
        _stage = new();
        _stage.Enter(at: new(0, 0, -6));
    }

    [OneTimeTearDown]
    public void End() => _stage.Dispose();

    [SetUp]
    public void MakeObject() => _o = new("Thing");

    [TearDown]
    public void DestroyObject()
    {
        EngineObject.DestroyNow(_o);
        // The trail is an object of its own beside _o, so it has to be gone by itself.
        Assert.That(SceneObject.Find("_weapon_trail") == null);
    }

    [TestCase(4, 4, -1, 1, .35f, .5f, .25f)] // picture 10 of a sheet that begins in its upper left corner
    [TestCase(4, 4, -1, 1, 3, .75f, 0)] // stays on the last one
    [TestCase(4, 4, 5, -1, .27f, .75f, .75f)] // three into the second round of five
    public void ASheetPlaysRowByRow(int columns, int rows, int frames, int cycles, float seconds, float x, float y)
    {
        // Switched off while the values are set, so that the component begins with all of them.
        _o.SetActive(false);
        _o.Add<MeshRenderer>().sharedMaterial = new("Particles/Add");
        var sheet = _o.Add<TextureSheetAnimation>();
        (sheet.xTiles, sheet.yTiles, sheet.frameCount, sheet.cycles) = (columns, rows, frames, cycles);
        _o.SetActive(true);
        _stage.Run(seconds);
        // The offset counts from the lower left corner. Picture 10 is in column 2 (10 % 4) and row
        // 2 (10 / 4) from the top, so x is 2 / 4 = .5 and y is 1 - 3 / 4 = .25. In the round of
        // five, picture 8 is 8 % 5 = 3, in the top row: .75 and .75.
        Assert.That(_o.Get<MaterialObject>()!.GetVector("_MainTex_ST"), Is.EqualTo(new Vector4(1f / columns, 1f / rows, x, y)));
    }

    [Test]
    public void ABladeDrawsARibbonThatEndsByItself()
    {
        var (handle, tip) = (new SceneObject("Handle"), new SceneObject("Tip"));
        handle.transform.SetParent(_o.transform);
        tip.transform.SetParent(_o.transform);
        tip.transform.localPosition = Vector3.UnitY;
        _o.SetActive(false);
        var creator = _o.Add<WeaponTrailCreator>();
        (creator.baseTransform, creator.tipTransform, creator.emitTime, creator.lifeTime, creator.delayTime) = (handle.transform, tip.transform, .3f, .2f, .1f);
        _o.SetActive(true);
        _o.SetActive(false);
        // Longer than the delay of .1, so a start that was still pending would have shown itself
        // by now.
        _stage.Run(.3f);
        Assert.That(SceneObject.Find("_weapon_trail") == null, "it was switched off before its time came");
        _o.SetActive(true);
        _stage.Run(.12f);
        for (var i = 0; i < 5; i++)
        {
            // Five steps of one metre, with the tip a metre above the handle: a ribbon about 1
            // high and 4 to 5 long.
            _o.transform.localPosition += Vector3.UnitX;
            _stage.Run(.03f);
        }
        var mesh = SceneObject.Find("_weapon_trail")!.Get<MeshRenderer>()!.mesh!;
        Assert.That((mesh.bounds.Size.Y, mesh.bounds.Size.X), Is.EqualTo((1f, 4f)).Within(1.1f));
        // Five plain quads would have 20 corners; more means that the ribbon is divided more
        // finely than the steps.
        Assert.That(mesh.Positions.Count, Is.GreaterThan(4 * 5));
        // Outlasts the .3 seconds of drawing and the .2 that each piece lives. DestroyObject then
        // looks for a trail that stayed.
        _stage.Run(1);
    }

    [Test]
    public void ABladeLeavesAnArcThatGrowsAndFadesEachTimeAnew()
    {
        _o.SetActive(false);
        var renderer = _o.Add<MeshRenderer>();
        var arc = _o.Add<SwingArc>();
        (arc.from, arc.to, arc.delay, arc.time, arc.stay) = (-90, 90, .1f, .2f, .2f);
        // The highest byte of the colour is its alpha. Index 0 is where the swing begins, ^1 where
        // it ends.
        uint Alpha(Index at) => renderer.mesh!.Colors.Items[at] >> 24;
        // The second round proves that switching the object on again starts the arc from nothing.
        for (var i = 0; i < 2; i++)
        {
            _o.SetActive(true);
            _stage.Run(.05f);
            Assert.That(renderer.enabled, Is.False, "the blade hasn't begun");
            _stage.Run(.1f);
            Assert.That((renderer.enabled, Alpha(0) > 0, Alpha(^1)), Is.EqualTo((true, true, 0)), "half of the way");
            _stage.Run(.2f);
            Assert.That((Alpha(0), Alpha(^1) > 0), Is.EqualTo((0, true)), "its beginning is gone first");
            _stage.Run(.3f);
            Assert.That(renderer.enabled, Is.False);
            _o.SetActive(false);
        }
    }

    [Test]
    public void ASpawnerPlaysItsRowAndCleansUp()
    {
        var template = new SceneObject("Spark" + Guid.NewGuid().ToString("N"));
        template.SetActive(false);
        // Counts only active children, so copies that were switched off for later use don't
        // matter.
        int Shown() => Enumerable.Range(0, _o.transform.childCount).Count(i => _o.transform.GetChild(i).sceneObject.activeSelf);
        var spawner = _o.Add<EffectSpawner>();
        // The first has no life time and stays. The second comes at .5 and is gone at .8. The
        // third shows nothing, but its time makes a pass one second long.
        spawner.effects = [new() { effect = template }, new() { time = .5f, effect = template, lifeTime = .3f }, new() { time = 1 }];
        spawner.loopCount = 2;
        var seen = new List<int>();
        foreach (var seconds in (float[])[.6f, .35f, .3f, .4f, 1, 1])
        {
            _stage.Run(seconds);
            seen.Add(Shown());
        }
        // Pass one shows 2 and then 1. The second pass adds another lasting copy at 1 second, so
        // 2, then 3 while its short one lives, and 2 from 1.8 on.
        Assert.That(seen, Is.EqualTo(new[] { 2, 1, 2, 3, 2, 2 }), "after .6, .9, 1.2, 1.6, 2.6 and 3.6 seconds of two passes");
        spawner.OnRecycle();
        Assert.That(Shown(), Is.Zero);
        // The template was never a child of _o, so it isn't destroyed along with it.
        EngineObject.DestroyNow(template);
    }

    [Test]
    public void AFigureDissolvesWhateverItsPartsAreCalled()
    {
        var parts = new List<Renderer>();
        for (var i = 0; i < 2; i++)
        {
            // Both parts have the same name on purpose: a fade that told them apart by name would
            // lose one.
            var part = new SceneObject("Body");
            part.transform.SetParent(_o.transform);
            parts.Add(part.Add<SkinnedMeshRenderer>());
            parts[^1].sharedMaterial = new("Standard/Character") { color = Color.White };
        }
        // The materials before the fade, to prove that each part gets its own back.
        var (usual, done) = (parts.ConvertAll(static part => part.sharedMaterial), 0);
        var fade = _o.Add<SetAlpha>();
        fade.StartAlphaTween(SetAlpha.FadeType.FadeOut, [.. parts], needOverlay: false, () => done++);
        _stage.Run(.6f);
        Assert.That(parts.ConvertAll(static part => part.sharedMaterial!.GetFloat("_Amount")), Has.All.EqualTo(.5f).Within(.06f));
        _stage.Run(1);
        Assert.That((done, _o.activeSelf), Is.EqualTo((1, false)));
        Assert.That(parts.ConvertAll(static part => part.sharedMaterial), Is.EqualTo(usual));
        // The fade out has switched the object off, so it must be on again before it can fade in.
        _o.SetActive(true);
        fade.StartAlphaTween(SetAlpha.FadeType.FadeIn, [.. parts], needOverlay: false, () => done++);
        _stage.Run(.3f);
        _o.SetActive(false); // in the middle: nobody is told
        // Done is still 1 from the first fade, and switching off must put the usual material back
        // as well.
        Assert.That((done, parts[0].sharedMaterial == usual[0]), Is.EqualTo((1, true)));
    }

    [Test]
    public void OneIsEatenAwayWithoutItsLikes()
    {
        var renderer = _o.Add<MeshRenderer>();
        renderer.sharedMaterial = new("Standard/Cutout");
        _o.Add<AlphaCutoffControler>();
        _stage.Run(.5f);
        var look = new PropertyBlock();
        renderer.GetBlock(look);
        // The value lives in the renderer's own block. In the shared material it would eat away
        // everything else that uses it.
        Assert.That((look.GetFloat("_Cutoff"), renderer.sharedMaterial.GetFloat("_Cutoff")), Is.EqualTo((.5f, 0f)).Within(.05f), "half of it is gone; the material knows nothing of it");
        _stage.Run(.7f);
        renderer.GetBlock(look);
        // After 1.2 seconds it's over: the object is off and its block is cleared, so it would
        // show whole if used again.
        Assert.That((_o.activeSelf, look.IsEmpty), Is.EqualTo((false, true)));
    }

    [TestCase(true)]
    [TestCase(false)]
    public void ACardFacesThePlayer(bool upright)
    {
        // Three metres above the role, so that facing the camera and standing upright are
        // different directions.
        _o.transform.position = ObjectManager.mRole!.Position + new Vector3(2, 3, 5);
        _o.Add<Billboard>().lockXZPlane = upright;
        _stage.Run(.1f);
        var way = Camera.Main!.transform.position - _o.transform.position;
        if (upright)
            way.Y = 0;
        // A dot product of .98 allows about 11 degrees between the two directions.
        Assert.That(Vector3.Dot(Vector3.Normalize(way), _o.transform.forward), Is.GreaterThan(.98f));
    }

    [Test]
    public void ABeamReachesWhomItFollows()
    {
        var role = ObjectManager.mRole!;
        _o.transform.position = role.Position + new Vector3(0, 1, 7);
        var beam = _o.Add<EffectFlex>();
        beam.FollowTartget(role);
        _stage.Run(.1f);
        // The beam's own point one unit ahead must land a metre above the role's feet. That takes
        // both the turn and the stretch: the way is 7 metres, so one unit has to become 7.
        Assert.That(_o.transform.TransformPoint(Vector3.UnitZ), Is.EqualTo(role.Position + Vector3.UnitY).Using<Vector3>(static (a, b) => Vector3.Distance(a, b) < .05f));
        beam.FollowTartget(null);
        _stage.Run(.1f);
        // The field still refers to the object; a destroyed one compares equal to null.
        Assert.That(_o == null);
    }

    [TestCase(true)]
    [TestCase(false, TestName = "So do images that fade by themselves")]
    public void ImagesStandBesideWhomTheyFollow(bool together)
    {
        var role = ObjectManager.mRole!;
        // The images are made from the role's figure, so it has to be put together first.
        _stage.RunUntil(() => role.mFBX?.Get<CharacterCombineCustom>()?.doneState == CharacterCombineCustom.Done);
        // Both components take the same settings, and the rest of the test needs only a way to ask
        // for one image.
        Action sample;
        if (together)
        {
            var blur = _o.Add<ModelBlurEffect>();
            blur.Enable(role, Color.White, time: .5f, bFollow: true, followDistance: .5f, scale: 0);
            sample = blur.CreateSample;
        }
        else
        {
            var blur = _o.Add<ModelBlur>();
            blur.Enable(role, Color.White, time: .5f, bFollow: true, followDistance: .5f, scale: 0);
            sample = blur.Sample;
        }
        for (var i = 0; i < 4; i++)
            sample();
        var images = role.mVisualTrans!.sceneObject.All<MeshRenderer>();
        images.RemoveAll(static image => image.name != "ModelBlurEffect");
        // Measured along the role's right side, so its heading doesn't matter. Samples go right
        // and left in turn, the second pair farther out.
        Assert.That(images.ConvertAll(image => MathF.Round(Vector3.Dot(image.transform.position - role.mFBX!.transform.position, role.mVisualTrans.right), 2)),
            Is.EqualTo(new[] { .5f, -.5f, 1.5f, -1.5f }), "one for each sample: the role is one skin");
        // The image has the size of somebody who stands there, wherever his bones are now.
        Assert.That(images[0].mesh!.bounds.Size.Y, Is.EqualTo(1.8f).Within(.25f));
        // Twice the .5 seconds that an image lasts; by then it may be destroyed or just not drawn.
        _stage.Run(1);
        Assert.That(images, Has.All.Matches<MeshRenderer>(static image => image == null || !image.enabled));
    }
}
