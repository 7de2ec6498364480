/*
 * Checks the numbers that rise over whoever is hit, and the test by which a house hides somebody.
 * Hits are handed straight to HurtTextPanel without a fight, and after a short run of the game
 * Numbers counts what the panel shows. What a test adds or switches on, the anchor and the talk,
 * it takes away again at its end.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.World;

/// <summary>Numbers rise where one sees who is hit.</summary>
[ChangesNothing]
public class HurtTextTests : InWorldTests
{
    /// <summary>
    /// Counts by activeInHierarchy, so a number is also gone when something above it is switched
    /// off.
    /// </summary>
    static int Numbers => UIManager.GetPanelScript<HurtTextPanel>()!.sceneObject.FindRecursively("LowerContent")!.transform is var content
        ? Enumerable.Range(0, content.childCount).Count(i => content.GetChild(i).sceneObject.activeInHierarchy) : 0;

    [Test]
    public void EachHitHasItsNumberAlsoFarAway()
    {
        _game.Run(2); // none is left of before
        var eye = Camera.Main!.transform;
        var anchor = new SceneObject("Anchor");
        anchor.transform.position = eye.position + eye.forward * 60;
        // Five hits of one kind and four of the other take turns, so neither kind may swallow or
        // replace the other's numbers.
        for (var hit = 0; hit < 9; hit++)
            UIManager.GetPanelScript<HurtTextPanel>()!.AddHurtInfo("13", hit % 2 == 0 ? EHIT_TYPE.HIT_TYPE_DECHP : EHIT_TYPE.BUFF_TYPE_DECHP, anchor.transform, false);
        _game.Run(.4);
        Assert.That(Numbers, Is.EqualTo(9));
        EngineObject.Destroy(anchor);
    }

    [Test]
    public void TheLastBlowDoesNotHangInATalk()
    {
        _game.Run(2);
        UIManager.GetPanelScript<HurtTextPanel>()!.AddHurtInfo("13", (int)EHIT_TYPE.HIT_TYPE_DECHP, ObjectManager.mRole);
        _game.Run(.2);
        Assert.That(Numbers, Is.EqualTo(1));
        CRoleObject.Distract(Distraction.Talk, true);
        _game.Run(.1);
        Assert.That(Numbers, Is.Zero);
        CRoleObject.Distract(Distraction.Talk, false);
    }

    [Test]
    public void AHouseHidesWhoStandsBehindIt()
    {
        var things = new List<Renderer>();
        Renderer.CollectIn(new(new(-60, -10, -60), new(60, 60, 60)), "Scene/SeeThrough", things);
        var house = things.OfType<MeshRenderer>().First(static thing => thing.sharedMaterial?.GetVector("_Walls") is { W: <= 0, Y: > 2 });
        // The line runs 40 m along x through the middle of the house, a metre above its origin.
        var (middle, aside) = (house.transform.position + Vector3.UnitY, new Vector3(20, 0, 0));
        Assert.That(ClearView.IsBehindHouse(middle - aside, middle + aside));
        // The same line stops after 1 m, still 19 m short of the middle, so the house lies beyond
        // its end.
        Assert.That(ClearView.IsBehindHouse(middle - aside, middle - aside * .95f), Is.False, "before it");
    }
}
