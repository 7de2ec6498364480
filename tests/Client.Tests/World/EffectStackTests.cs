/*
 * Puts a player on a stage shared by the whole fixture and checks that visual effects stack on its
 * model and come off without a trace. Meet adds the figure and waits for its model, the tests show
 * and remove effects through EffectNode or through server properties, and Looks reads the property
 * block of the renderers: an empty block means that nothing is laid over the model. Time passes
 * only while the stage runs, and a test removes its figure at the end so that the next one starts
 * without it.
 */
namespace Vela.Client.Tests.World;

/// <summary>Short effects on a model come and go in any order.</summary>
[TestFixture]
public class EffectStackTests
{
    const int Cape = 13101;

    static readonly string[] All = ["effect2", "effect5", "effect8", "effect9", "effect11", "effect12"];

    SceneStage _stage = null!;

    [OneTimeSetUp]
    public void Start()
    {
        _stage = new();
        _stage.Enter(at: new(0, 0, -6));
    }

    [OneTimeTearDown]
    public void End() => _stage.Dispose();

    (GameSceneObject Told, SceneObject Model) Meet(string buff = "")
    {
        var told = _stage.Add(2, new(3, 0, -4), null, ("Sex", 1), ("Job", 1), ("TaskResource", ""), ("Cloth", 3111), ("Invisible", 0), ("BuffDisplayID", buff));
        // The weapon is waited for as well as the body, because one test goes on to use it and the
        // others look at the renderers below the model.
        _stage.RunUntil(() => SceneStage.Find(told)?.mLeftWeapon != null);
        return (told, SceneStage.Find(told)!.mFBX!);
    }

    static PropertyBlock[] Looks(SceneObject model)
    {
        // Particle systems are left out, since only the looks of the model itself are compared. A
        // new block is made for each renderer because the blocks are kept and read after the loop.
        return [.. model.All<Renderer>().Where(static r => r is not ParticleSystem).Select(static r =>
        {
            var block = new PropertyBlock();
            r.GetBlock(block);
            return block;
        })];
    }

    [Test]
    public void TakenOffInAnyOrderTheyLeaveTheModelAsItWas([Range(1, 6)] int seed)
    {
        var (told, model) = Meet();
        // The seed makes an order that fails repeatable. The second shuffle below continues the
        // same sequence, so the effects come off in an order that does not depend on how they went
        // on.
        var random = new Random(seed);
        var order = All.ToArray();
        random.Shuffle(order);
        foreach (var effect in order)
        {
            Assert.That(EffectNode.ShowEffect(model, effect), Is.EqualTo(effect));
            _stage.Run(.1f);
        }
        Assert.That(Looks(model), Has.All.Property(nameof(PropertyBlock.IsEmpty)).False);
        // Even seeds change clothes while all six effects are on; half a second later the
        // renderers of the new part must carry a block like the rest.
        if (seed % 2 == 0)
            SceneStage.Set(told, "Cloth", Cape); // what it puts on has them, too
        _stage.Run(.5f);
        Assert.That(Looks(model), Has.All.Property(nameof(PropertyBlock.IsEmpty)).False);
        random.Shuffle(order);
        foreach (var effect in order)
            EffectNode.RemoveEffect(model, effect);
        Assert.That(Looks(model), Has.All.Property(nameof(PropertyBlock.IsEmpty)).True);
        _stage.Run(1); // nothing comes back
        Assert.That(Looks(model), Has.All.Property(nameof(PropertyBlock.IsEmpty)).True);
        _stage.Remove(told);
        _stage.Run(.3f);
    }

    [Test]
    public void ThinAndHalfToBeSeenIsThinner()
    {
        var (told, model) = Meet();
        SceneStage.Set(told, "Invisible", 1);
        EffectNode.ShowEffect(model, "effect5");
        _stage.Run(1);
        // Both causes halve the alpha, and they multiply: .5 * .5 = .25. Once Invisible is back to
        // 0, the .5 of the effect remains.
        Assert.That(Looks(model).Select(static look => look.GetFloat("_Alpha")), Has.All.EqualTo(.25f));
        SceneStage.Set(told, "Invisible", 0);
        _stage.Run(.1f);
        Assert.That(Looks(model).Select(static look => look.GetFloat("_Alpha")), Has.All.EqualTo(.5f));
        _stage.Remove(told);
    }

    [Test]
    public void EachTellsItsOwnEnd()
    {
        var (told, model) = Meet();
        var ended = "";
        EffectNode.ShowEffect(model, "effect12", () => ended += "light ");
        EffectNode.ShowEffect(model, "effect2", () => ended += "gone ");
        EffectNode.RemoveEffect(model, "effect2"); // somebody wanted it off: nobody is told
        _stage.Run(2);
        Assert.That(ended, Is.EqualTo("light "));
        // No callback is given this time, yet the one from the first showing is called again when
        // the effect ends.
        EffectNode.ShowEffect(model, "effect12");
        _stage.Run(2);
        Assert.That(ended, Is.EqualTo("light light "), "it waited on the model, and plays again");
        _stage.Remove(told);
    }

    [Test]
    public void AWeaponInItsPoolHasNothingOfItsLastOwner()
    {
        var (told, model) = Meet();
        var weapon = SceneStage.Find(told)!.mLeftWeapon!;
        EffectNode.ShowEffect(model, "effect9");
        // Now the weapon carries traces from two sources, the effect and Invisible, and neither is
        // taken back before the weapon is removed.
        SceneStage.Set(told, "Invisible", 1);
        Assert.That(Looks(weapon), Has.Some.Property(nameof(PropertyBlock.IsEmpty)).False);
        model.Get<Avatar>()!.RemovePart((byte)AssemblerControl.AssembleElement.Weapon);
        _stage.Run(.5f);
        // A weapon that was put away may be switched off, so inactive renderers are asked for,
        // too.
        var renderers = weapon.All<Renderer>(inactive: true);
        var block = new PropertyBlock();
        foreach (var renderer in renderers)
        {
            renderer.GetBlock(block);
            Assert.That(block.IsEmpty, renderer.name);
        }
        _stage.Remove(told);
    }

    [Test]
    public void WhoeverComesWithABuffThatLightsHimUpIsLitUp()
    {
        // The buff is among the properties the figure arrives with, so no later change of the
        // property can start the effect.
        var (told, model) = Meet("buff_1011014_01");
        _stage.Run(.5f);
        Assert.That(Looks(model), Has.All.Property(nameof(PropertyBlock.IsEmpty)).False);
        SceneStage.Set(told, "BuffDisplayID", "");
        _stage.Run(2);
        Assert.That(Looks(model), Has.All.Property(nameof(PropertyBlock.IsEmpty)).True);
        _stage.Remove(told);
    }
}
