/*
 * Checks how the client dresses other players when the server changes their looks while earlier
 * parts are still loading. One stage serves all tests; Meet puts somebody in it and returns both
 * the server's object and what the client shows. The tests set properties on the first, let the
 * game run and examine the second. TakeProblems hands over what has been reported so far, so a
 * test that checks it sees only its own trouble.
 */
using static Vela.Client.AssemblerControl;

namespace Vela.Client.Tests.World;

/// <summary>Others change their clothes, models and mounts, faster than those load.</summary>
[TestFixture]
public class OutfitTests
{
    const int Cape = 13101, Plain = 3111, Robe = 3115, Wings = 3601, Wheel = 13001, Horse = 3501, Wolf = 2001, Fox = 2002;

    SceneStage _stage = null!;

    [OneTimeSetUp]
    public void Start()
    {
        _stage = new();
        _stage.Enter(at: new(0, 0, -6));
    }

    [OneTimeTearDown]
    public void End() => _stage.Dispose();

    (GameSceneObject Told, CGameObject Shown) Meet(params (string, object)[] more)
    {
        // The test's own values come last, so one that names TaskResource itself follows the empty
        // one.
        var told = _stage.Add(2, new(3, 0, -4), null, [("Sex", 1), ("Job", 1), ("TaskResource", ""), .. more]);
        _stage.RunUntil(() => SceneStage.Find(told)?.mFBX != null);
        // The model is there before its clothes, which get another second.
        _stage.Run(1);
        _stage.TakeProblems();
        return (told, SceneStage.Find(told)!);
    }

    /// <summary>
    /// Gives 0 when there is no model, no Avatar on it or nothing worn at that part, so a disguise
    /// counts as wearing nothing.
    /// </summary>
    static int Worn(CGameObject o, AssembleElement part) => o.mFBX.Alive()?.Get<Avatar>()?.GetPart((byte)part)?.resId ?? 0;

    [TestCase("TaskResource", "13002", "")]
    [TestCase("ChangeSkin", 1, 0)]
    public void WhoeverComesBackFromADisguiseHasEverythingOn(string property, object disguised, object himself)
    {
        var (told, shown) = Meet(("Wing", Wings), ("RebirthShowId", Wheel), ("Cloth", Cape), ("RideAvatar", Horse));
        void SeeAll() => Assert.That((Worn(shown, AssembleElement.Body), Worn(shown, AssembleElement.Weapon) != 0, shown.mLeftWeapon != null, shown.mWing != null,
            shown.mFalun != null, shown.mMount != null), Is.EqualTo((Cape, true, true, true, true, true)));
        SeeAll();
        SceneStage.Set(told, property, disguised);
        _stage.Run(2);
        // The disguise has neither wings nor wheel nor body part, so these must all come back
        // afterwards from the properties alone.
        Assert.That((shown.mWing == null, shown.mFalun == null, Worn(shown, AssembleElement.Body)), Is.EqualTo((true, true, 0)));
        SceneStage.Set(told, property, himself);
        _stage.Run(2);
        SeeAll();
        Assert.That(_stage.TakeProblems(), Is.Empty);
    }

    [TestCase("TaskResource", "13002", "")]
    [TestCase("ChangeSkin", 1, 0)]
    public void NobodyHasTwoModelsHoweverFastHeChanges(string property, object disguised, object himself)
    {
        var (told, shown) = Meet();
        // The pause grows by .03 s a round, so that the changes fall into different moments of
        // loading.
        for (var wait = 0f; wait < .5f; wait += .03f) // also while a model is there, and its clothes are not
        {
            SceneStage.Set(told, property, disguised);
            _stage.Run(.5f);
            SceneStage.Set(told, property, himself);
            _stage.Run(wait);
            SceneStage.Set(told, property, disguised);
            _stage.Run(wait);
            SceneStage.Set(told, property, himself);
            _stage.Run(1);
            // Models that are switched off are counted too, so a second one can't hide.
            var models = shown.mVisualTrans!.sceneObject.All<Avatar>(inactive: true);
            Assert.That((models.Count, shown.mFBX != null, Worn(shown, AssembleElement.Body)), Is.EqualTo((1, true, Plain)), $"after {wait} s");
        }
    }

    [Test]
    public void WhoIsToldTwiceOfHisDisguiseStaysInTheSaddle()
    {
        var (told, shown) = Meet(("TaskResource", "13002"), ("RideAvatar", Horse));
        SceneStage.Set(told, "TaskResource", "13002");
        // So short that a horse taken away and loaded anew would still be missing.
        _stage.Run(.03f);
        Assert.That(shown.mMount != null);
    }

    [TestCase(new[] { Cape, Plain, Cape }, Cape)]
    [TestCase(new[] { Cape, Robe }, Robe)]
    [TestCase(new[] { Robe, 0 }, Plain)]
    public void TheLastClothesAskedForAreWorn(int[] clothes, int worn)
    {
        var (told, shown) = Meet(("Cloth", Plain));
        // No time passes between the changes, so their loading overlaps and only the last may win.
        // A cloth of 0 means the plain one.
        foreach (var cloth in clothes)
            SceneStage.Set(told, "Cloth", cloth);
        _stage.Run(1);
        Assert.That((Worn(shown, AssembleElement.Body), shown.bodyId), Is.EqualTo((worn, worn)));
    }

    [Test]
    public void NewClothesDontGiveAwayWhoIsHardToSee()
    {
        var (told, shown) = Meet(("Cloth", Plain), ("Invisible", 1));
        SceneStage.Set(told, "Cloth", Cape);
        _stage.Run(1);
        var block = new PropertyBlock();
        Assert.That(Worn(shown, AssembleElement.Body), Is.EqualTo(Cape));
        // Each skin is asked, because the new clothes bring skins that weren't there when the role
        // was faded.
        foreach (var skin in shown.SkinnedMeshRenderers)
        {
            skin.GetBlock(block);
            Assert.That(block.GetFloat("_Alpha"), Is.EqualTo(.5f), skin.name);
        }
    }

    [Test]
    public void ClothesThatComeTooLateAreNotWornByTheNextOwner()
    {
        var (told, shown) = Meet();
        // Held here, since the disguise takes the model away and what arrives late would land on
        // it.
        var model = shown.mFBX!;
        SceneStage.Set(told, "Cloth", Cape);
        SceneStage.Set(told, "Wing", Wings);
        SceneStage.Set(told, "ChangeSkin", 1); // the model goes back while both load
        _stage.Run(1);
        Assert.That(model.Get<Avatar>()!.parts, Is.Empty);
    }

    [TestCase(0)]
    [TestCase(.1f)]
    [TestCase(1)]
    public void NothingStaysBehindOfSomebodyWhoGoes(float after)
    {
        static int Wheels()
        {
            var wheels = new List<FalunBehavior>();
            SceneObject.FindAll(wheels);
            return wheels.Count;
        }
        // People of earlier tests are still on the stage, so their wheels are counted first and
        // only the difference matters.
        var before = Wheels();
        var (told, _) = Meet();
        SceneStage.Set(told, "RebirthShowId", Wheel);
        SceneStage.Set(told, "Cloth", Cape);
        SceneStage.Set(told, "RideAvatar", Horse);
        // With 0 s nothing has had time to load when he goes, and a part arriving later must not
        // stay in the scene.
        _stage.Run(after);
        _stage.Remove(told);
        _stage.Run(1);
        Assert.That((Wheels(), string.Join('|', _stage.TakeProblems())), Is.EqualTo((before, "")));
    }

    [Test]
    public void ANewWeaponIsInTheHandOnlyDuringAFight()
    {
        const int sword = 3401, fang = 8002;
        var (told, shown) = Meet(("Weapon", sword));
        Assert.That(shown.mLeftWeapon!.transform.parent!.name, Is.EqualTo("back01"));
        SceneStage.Set(told, "FightState", 1);
        // The fight has already begun, so the new weapon has to go straight to the hand and not by
        // way of the back.
        SceneStage.Set(told, "Weapon", fang);
        _stage.Run(1);
        Assert.That((Worn(shown, AssembleElement.Weapon), shown.mLeftWeapon!.transform.parent!.name), Is.EqualTo((fang, "weapon01")));
    }

    /// <summary>Some servers say so with each blow.</summary>
    [Test]
    public void WhoIsToldAgainThatHeFightsGoesOnInHisStride()
    {
        var (told, shown) = Meet(("FightState", 1));
        var figure = shown.mFBX!.Get<Animator>()!;
        var before = figure.GetState().NormalizedTime;
        SceneStage.Set(told, "FightState", 1);
        _stage.Run(.03f);
        // A stance begun again would start near 0 and fall behind the time noted before.
        Assert.That(figure.GetState().NormalizedTime, Is.GreaterThan(before));
    }

    [Test]
    public void WhatHangsOnAFigureIsUsedAgain()
    {
        var (told, shown) = Meet(("Wing", Wings));
        var wing = shown.mWing;
        SceneStage.Set(told, "Wing", 0);
        _stage.Run(.5f);
        // The wing is switched off but still exists, which is what lets the same object come back
        // below.
        Assert.That((shown.mWing == null, wing!.activeInHierarchy), Is.EqualTo((true, false)));
        SceneStage.Set(told, "Wing", Wings);
        _stage.Run(.5f);
        Assert.That(shown.mWing, Is.SameAs(wing));
    }

    [Test]
    public void AModelThatCantBeHadIsAskedForAgain()
    {
        var (told, shown) = Meet();
        // A row other than that of the horse ridden elsewhere in this class, so that no model
        // loaded before can serve.
        var row = ResourceConfigData.GetTpl(Horse + 1)!;
        var resource = row.Resource;
        row.Resource = 99; // there is no such horse
        SceneStage.Set(told, "RideAvatar", Horse + 1);
        _stage.Run(3);
        Assert.That(_stage.TakeProblems(), Has.Some.Contains("99"));
        row.Resource = resource;
        // The property isn't set again, so the horse can only come from a repeated attempt, for
        // which 12 s are enough.
        _stage.Run(12);
        Assert.That(shown.mMount != null);
        // Takes what the failed attempts have reported, so that the next test doesn't find it.
        _stage.TakeProblems();
    }

    [Test]
    public void PetsLookAsTheirMasterHasRaisedThem()
    {
        var row = TemplateManager.GetTemplateData<NpcData>()!.GetTemplate(600001)!;
        row.sScript = "ServantNpc";
        // Init must follow the change of the row and come before the pet, which is made by the
        // script named there.
        NPCManager.Init();
        var pet = _stage.Add(4, new(2, 0, -5), null, ("Script", "ServantNpc"), ("Config", "600001"), ("ServantAvatar", Wolf));
        _stage.RunUntil(() => SceneStage.Find(pet)?.mFBX != null);
        var shown = SceneStage.Find(pet)!;
        Assert.That(shown.boneId, Is.EqualTo(Wolf));
        SceneStage.Set(pet, "ServantAvatar", Fox);
        _stage.RunUntil(() => shown.mFBX != null);
        Assert.That(shown.boneId, Is.EqualTo(Fox));
        // The templates are shared by all tests, so the beast gets a monster's script and Init
        // runs again.
        row.sScript = "MonsterNpc";
        NPCManager.Init();
    }
}
