using Vela.Client.Tests.Login;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.World;

/// <summary>Numbers rise where one sees who is hit.</summary>
[ChangesNothing]
public class HurtTextTests : InWorldTests
{
    static int Numbers => UIManager.GetPanelScript<HurtTextPanel>()!.sceneObject.FindRecursively("LowerContent")!.transform is var content
        ? Enumerable.Range(0, content.childCount).Count(i => content.GetChild(i).sceneObject.activeSelf) : 0;

    [TestCase(10, 1)]
    [TestCase(60, 0)]
    public void WhoIsFarAwayHasNone(float metres, int numbers)
    {
        _game.Run(2); // none is left of before
        var eye = Camera.Main!.transform;
        var anchor = new SceneObject("Anchor");
        anchor.transform.position = eye.position + eye.forward * metres;
        UIManager.GetPanelScript<HurtTextPanel>()!.AddHurtInfo("13", EHIT_TYPE.HIT_TYPE_DECHP, anchor.transform, false);
        _game.Run(.2);
        Assert.That(Numbers, Is.EqualTo(numbers));
        EngineObject.Destroy(anchor);
    }

    [Test]
    public void ANumberLeavesTheNameBelowIt()
    {
        _game.Run(2);
        var plates = new List<HeadInfoItem>();
        UIManager.GetPanelScript<PlayerHeadPanel>()!.sceneObject.GetAll(plates, children: true);
        var (role, own) = (ObjectManager.mRole!, plates.Single(static plate => plate.obj is CRoleObject));
        var panel = UIManager.GetPanelScript<HurtTextPanel>()!;
        panel.AddHurtInfo("13", EHIT_TYPE.HIT_TYPE_DECHP, role.HurtTextPoint!.transform, false, role.mstrIdent);
        _game.Run(.1);
        var content = panel.sceneObject.FindRecursively("LowerContent")!.transform;
        var number = Enumerable.Range(0, content.childCount).Select(content.GetChild).Single(static child => child.sceneObject.activeSelf);
        Assert.That(((UIRect)number).anchoredPosition.Y, Is.GreaterThan(own.Place.Y + own.Height));
    }

    [Test]
    public void HitsOfOneBlowAreOneNumber()
    {
        _game.Run(2);
        var (role, panel) = (ObjectManager.mRole!, UIManager.GetPanelScript<HurtTextPanel>()!);
        void Hit(string text, string ident) => panel.AddHurtInfo(text, EHIT_TYPE.HIT_TYPE_DECHP, role.HurtTextPoint!.transform, false, ident);
        string[] Shown()
        {
            var all = new List<Text>();
            panel.sceneObject.GetAll(all, children: true);
            return [.. all.Where(static shown => shown.sceneObject.activeInHierarchy).Select(static shown => shown.text).Order()];
        }
        Hit("40", role.mstrIdent);
        Hit("41", role.mstrIdent);
        Hit("7", "another one");
        _game.Run(.2);
        Assert.That(Shown(), Is.EqualTo(["7", "81"]));
        _game.Run(.45);
        Hit("5", role.mstrIdent);
        _game.Run(.1);
        Assert.That(Shown(), Does.Contain("5"), "the next blow");
    }

    [Test]
    public void AWideBlowHasOneNumberForAllBesideTheTarget()
    {
        _game.Run(2);
        var (role, panel, locks) = (ObjectManager.mRole!, UIManager.GetPanelScript<HurtTextPanel>()!, Instance.Get<LockTargetControl>()!);
        locks.SetLockTarget(role, tell: false);
        foreach (var (text, kind, ident) in new[] { ("40", EHIT_TYPE.HIT_TYPE_DECHP, role.mstrIdent), ("7", EHIT_TYPE.HIT_TYPE_DECHP, "one"), ("", EHIT_TYPE.HIT_TYPE_CRIT_FLAG, "another"), ("20", EHIT_TYPE.HIT_TYPE_CRIT, "another") })
            panel.AddHurtInfo(text, kind, role.HurtTextPoint!.transform, false, ident);
        _game.Run(.2);
        var all = new List<Text>();
        panel.sceneObject.GetAll(all, children: true);
        locks.SetLockTarget(null, tell: false);
        Assert.That(all.Where(static shown => shown.sceneObject.activeInHierarchy).Select(static shown => shown.text).Order(), Is.EqualTo(["27", "40"]));
    }

    [Test]
    public void TheWordStandsRightAboveItsNumber()
    {
        _game.Run(2);
        var (role, panel) = (ObjectManager.mRole!, UIManager.GetPanelScript<HurtTextPanel>()!);
        void Hit(string text, EHIT_TYPE kind) => panel.AddHurtInfo(text, kind, role.HurtTextPoint!.transform, false, role.mstrIdent);
        Hit("7", EHIT_TYPE.HIT_TYPE_DECHP);
        Hit("", EHIT_TYPE.HIT_TYPE_CRIT_FLAG);
        Hit("583", EHIT_TYPE.HIT_TYPE_CRIT);
        _game.Run(.5);
        float HeightOf(string text)
        {
            var all = new List<Text>();
            panel.sceneObject.GetAll(all, children: true);
            return all.Single(shown => shown.text == text && shown.sceneObject.activeInHierarchy).rect.anchoredPosition.Y;
        }
        Assert.That(HeightOf("Critical") - HeightOf("583"), Is.InRange(40, 66));
    }

    [Test]
    public void AHouseHidesWhoStandsBehindIt()
    {
        var things = new List<Renderer>();
        Renderer.CollectIn(new(new(-60, -10, -60), new(60, 60, 60)), "Scene/SeeThrough", things);
        var house = things.OfType<MeshRenderer>().First(static thing => thing.sharedMaterial?.GetVector("_Walls") is { W: <= 0, Y: > 2 });
        var (middle, aside) = (house.transform.position + Vector3.UnitY, new Vector3(20, 0, 0));
        Assert.That(ClearView.IsBehindHouse(middle - aside, middle + aside));
        Assert.That(ClearView.IsBehindHouse(middle - aside, middle - aside * .95f), Is.False, "before it");
    }
}
