/*
 * Loads figures into scene boxes and checks which parts they wear, where weapons and riders hang,
 * and what is left after closing. Loading takes many frames: Step moves the canvas and the
 * assembler together, and Run repeats it until a condition holds. Begin waits for the tables
 * before any test asks for a model. The assembler, the animator control and the timers are shared
 * by all tests, so End cleans them up.
 */
using static Vela.Client.AssemblerControl;

namespace Vela.Client.Tests.UI;

/// <summary>Panels show figures and dress them. The pictures are for people to look at.</summary>
public class PanelFigureTests
{
    const int Warrior = 3011, MageBody = 3115, Bow = 3404, Sword = 3401, Wing = 3601, Horse = 3501, Wolf = 2001;

    DrawnCanvas _drawn = null!;
    LogLines _log = null!;

    static AssemblerControl Assembler => Instance.Get<AssemblerControl>()!;

    [SetUp]
    public void Begin()
    {
        _drawn = new();
        _log = new();
        var ready = false;
        TemplateManager.Init(() => ready = true);
        Run(() => ready);
        // Lines logged while the tables load are thrown away, so a test that expects an empty log
        // sees only its own.
        _log.Take();
    }

    [TearDown]
    public void End()
    {
        _log.Dispose();
        _drawn.Dispose();
        Instance.Clean<AssemblerControl>();
        Instance.Clean<DAnimatorControl>();
        TimerManager.ClearTimer();
    }

    /// <summary>
    /// The condition is tested before each step, so nothing runs if it already holds. After 500
    /// steps of 0.02 seconds, 10 in all, the test fails instead of hanging.
    /// </summary>
    static void Run(Func<bool> reached)
    {
        for (var frames = 0; !reached(); frames++)
        {
            Assert.That(frames, Is.LessThan(500), "it never came");
            Step();
        }
    }

    static void Step()
    {
        DrawnCanvas.Run(.02f);
        Assembler.AssembleUpdate();
    }

    UISceneBox NewBox(float x)
    {
        var box = DrawnCanvas.New<UISceneBox>("box", _drawn.Canvas, x, 0, 280, 440);
        box.RenderConstantly = true;
        return box;
    }

    /// <summary>
    /// Sorted resource ids of the parts on the first avatar at or below the model. It also finds a
    /// rider under a mount, and needs an avatar to be there.
    /// </summary>
    static ushort[] WornBy(SceneObject? model) => [.. model!.GetInChildren<Avatar>(inactive: true)!.parts.Values.Select(static part => part.resId).Order()];

    [Test]
    public void AFigureIsDressedArmedAndMounted()
    {
        var (box, plain, back) = (NewBox(0), NewBox(-260), NewBox(300));
        SceneObject? model = null;
        AssembleRoleForCustom? look = null, plainLook = null;
        // Three boxes load side by side: one with a sword as it comes, one whose callback puts the
        // figure out of fight, and one with another body and a bow, which the rest of the test
        // changes.
        Assembler.LoadUIModel(LoadModelEnum.Fashion, LEVELSTAGE, 1, plain, $"{Warrior},{Sword}", (_, itsLook) => plainLook = itsLook, isChangeRot: true);
        Assembler.LoadUIModel(LoadModelEnum.Fashion, LEVELSTAGE, 1, back, $"{Warrior}", (_, itsLook) => Assembler.EditWeaponState(itsLook, inFight: false), isChangeRot: true);
        Assembler.LoadUIModel(LoadModelEnum.Fashion, LEVELSTAGE, 1, box, $"{Warrior},{MageBody},{Bow}", (made, itsLook) => (model, look) = (made, itsLook), isChangeRot: true);
        Run(() => box.selfModel != null && plain.selfModel != null && back.selfModel != null);
        Assert.That(WornBy(model), Does.Contain((ushort)MageBody).And.Contain((ushort)Bow).And.Not.Contain((ushort)Sword));
        Assert.That((look!.LeftWeaponModel!.transform.parent!.name, plainLook!.LeftWeaponModel!.transform.parent!.name), Is.EqualTo(("weapon01", "lowered01")), "a sword points to the ground");

        // Changes one piece and waits until it is done. The callback hands the new root to the
        // box, because a mount becomes the outermost object, and the next edit must start from the
        // root that the box holds then.
        void Edit(ushort id, AssembleElement kind, bool equip = true)
        {
            var done = false;
            Assembler.EditSelfModel(id, kind, 0, box.selfModel, equip, root =>
            {
                box.EditModel(root);
                done = true;
            });
            Run(() => done);
        }
        Edit(Sword, AssembleElement.Weapon);
        Edit(Wing, AssembleElement.Wing);
        Edit(Horse, AssembleElement.Mount);
        // A second mount while riding has to replace the first, not carry it.
        Edit(Horse + 1, AssembleElement.Mount);
        box.SetPoint($"{Horse}_1", dotween: false);
        Assembler.LoadUIModel(LoadModelEnum.LevelShow, LEVELSTAGE, 6, NewBox(600), $"{Wolf}", null, isChangeRot: true);
        for (var i = 0; i < 30; i++)
            Step();
        DrawnCanvas.Shoot("panel figures");
        // The role info sits on the figure, so a root without it is the mount.
        Assert.That(box.selfModel!.Get<AssemblerRoleInfo>(), Is.Null, "the horse is the outermost");
        // The figure itself still exists and now hangs from a point of the mount.
        Assert.That(model!.transform.parent!.name, Is.EqualTo("back04"));
        Assert.That(WornBy(box.selfModel), Does.Contain((ushort)Sword).And.Contain((ushort)Wing).And.Not.Contain((ushort)Bow));

        // Without a mount the same figure is the root again, not a new copy, and the wing is gone
        // from it.
        Edit(Horse, AssembleElement.Mount, equip: false);
        Edit(Wing, AssembleElement.Wing, equip: false);
        Assert.That((box.selfModel, WornBy(model).Contains((ushort)Wing)), Is.EqualTo((model, false)));
        Assembler.DestoryUIModel(box, LoadModelEnum.Fashion, destroyRoot: true);
        // The test still holds the figure after the box let go of it, and can see that no part was
        // left on it.
        Assert.That((box.selfModel, WornBy(model)), Is.EqualTo(((SceneObject?)null, Array.Empty<ushort>())), "it went back undressed");
        Assert.That(_log.Take(), Is.Empty);
    }

    [Test]
    public void OfQuickRequestsTheLastOneShows()
    {
        var box = NewBox(0);
        var shown = new List<string>();
        // All requests go to the same box without a step between them, so the slow first one would
        // finish last if it were not dropped.
        void Load(string ids) => Assembler.LoadUIModel(LoadModelEnum.Default, LEVELSTAGE, 1, box, ids, (_, _) => shown.Add(ids), isChangeRot: true);
        Load($"{Warrior},{MageBody}"); // takes much longer than a beast
        Load($"{Warrior}");
        Load($"{Wolf}");
        for (var i = 0; i < 50; i++)
            Step();
        // Only the last callback ran, and the beast in the box has no avatar, so nothing of the
        // two warriors came through.
        Assert.That((string.Join(' ', shown), box.selfModel?.GetInChildren<Avatar>()), Is.EqualTo(($"{Wolf}", (Avatar?)null)));
        Load($"{Warrior}");
        Assembler.DestoryUIModel(box, LoadModelEnum.Default, destroyRoot: true);
        for (var i = 0; i < 50; i++)
            Step();
        // The count stays at the 1 from the beast: a request whose box was emptied must neither
        // call back nor put a model there 50 steps later.
        Assert.That((shown.Count, box.selfModel), Is.EqualTo((1, (SceneObject?)null)), "the panel has closed meanwhile");
    }

    [Test]
    public void PartsThatCantBeHadAreLeftOut()
    {
        var look = new AssembleRoleForCustom();
        // The template comes first, so that the three bad ids set after it are the ones that are
        // loaded.
        look.SetData(AvatarData.GetTpl(Warrior));
        (look.hairId, look.weaponId, look.falunId) = (Wolf, Wolf, 60000); // a beast is no hair, and the last one is unknown
        SceneObject? model = null;
        look.callback = made => model = made;
        Assembler.LoadModel(look);
        Run(() => model != null);
        // Loading still finishes: the weapon is left out, and the body, 3115 - 4 = 3111, is worn
        // all the same.
        Assert.That((look.LeftWeaponModel, WornBy(model).Contains((ushort)(MageBody - 4))), Is.EqualTo(((SceneObject?)null, true)));
    }

    [Test]
    public void SomeModelsShowOffAgainAndAgain()
    {
        const string timer = "ModelActionTimer2";
        var model = AssetManager.Spawn("model", "Prefabs/Avatar/Npc/1001")!;
        new SceneObject("Timers").Add<TimerManager>();
        // The model gets its animator agent before the action starts on it.
        Instance.Get<DAnimatorControl>()!.AlloceAgent(model);
        LevelShowAction(timer, "talk;idle,2:2", model);
        Assert.That(TimerManager.IsHaveTimer(timer));
        EngineObject.DestroyNow(model);
        // 150 steps are 3 seconds. The timer has to notice by itself that its model is gone and
        // end.
        for (var i = 0; i < 150; i++)
            Step();
        Assert.That(TimerManager.IsHaveTimer(timer), Is.False, "nobody is left to act");
    }
}
