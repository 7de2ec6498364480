/*
 * Checks what the client does about things near the role: places that tell when it comes or goes,
 * doors, buttons for talking, statues and the people of the story. Each test enters a new stage
 * and waits until the role is ready and the loading screen is gone. Near makes a place that writes
 * to _told, and Go moves the role and gives the game time to notice.
 */
namespace Vela.Client.Tests.World;

public class NearbyTests
{
    SceneStage _game = null!;
    CRoleObject _role = null!;
    readonly List<string> _told = [];

    [SetUp]
    public void Enter()
    {
        _game = new();
        _role = _game.Enter();
        _game.RunUntil(() => _role.IsRoleReady && !CheckPosManager.IsLoadingShown);
        // The places are static, so those the scene itself has added are dropped and only a test's
        // own ones speak.
        CheckPosManager.Clear();
        // The list belongs to the class's instance, which NUnit shares among the tests.
        _told.Clear();
    }

    [TearDown]
    public void Leave() => _game.Dispose();

    /// <summary>
    /// The place keeps the role's height and depth, so only x decides who is within the radius of
    /// 5.
    /// </summary>
    CheckPos Near(string who, float x) => new(_role.Position with { X = x }, check => _told.Add($"{who} {check.isEnter}"), 5, null);

    void Go(float x)
    {
        _role.mDynamicUnit!.OnLocation(new(x, 0, 0), 0);
        _game.Run(.7f);
    }

    [Test]
    public void APlaceTellsWhenTheRoleComesAndGoes()
    {
        CheckPosManager.Add(Near("here", 0));
        CheckPosManager.Add(Near("there", 12));
        Go(12);
        // From 6 it is 6 m to either place, so "there" is left and "here" is not entered again.
        Go(6);
        Assert.That(_told, Is.EqualTo(new[] { "here True", "here False", "there True", "there False" }));
    }

    [Test]
    public void WhoeverPassesAClosedDoorLeavesItShut()
    {
        var scene = GameSceneManager.scene!;
        GameObjectUnit door = new(1), passer = new(2) { position = CRoleObject.OnGround(_role.Position), isCollider = true, collisionSize = 3 };
        passer.Update();
        scene.UpdateCollisionForDynamic(passer, true);
        // The door gets a copy of the passer's cells, so both mark exactly the same ones.
        door.grids = [.. passer.grids!];
        int[] Marks() => [.. door.grids.Select(static cell => NavGrid.GetCellSurface((int)cell.X, (int)cell.Y, (int)cell.Z).userData).Distinct()];
        scene.UpdateCollisionForStatic(door, true);
        // The passer goes while the door is shut. Its clearing must leave the door's mark of 1 on
        // each cell, and only opening the door brings back 0.
        scene.UpdateCollisionForDynamic(passer, false);
        Assert.That(Marks(), Is.EqualTo(new[] { 1 }));
        scene.UpdateCollisionForStatic(door, false);
        Assert.That(Marks(), Is.EqualTo(new[] { 0 }));
    }

    [Test]
    public void WhoeverIsToldMayForgetOtherPlaces()
    {
        var second = Near("second", 12);
        // This place is added before "second" and removes it while the places are being gone
        // through. "second" must stay silent and "third" must not be skipped.
        CheckPosManager.Add(new(new(12, _role.Position.Y, 0), _ => CheckPosManager.Remove(second), 5, null));
        CheckPosManager.Add(second);
        CheckPosManager.Add(Near("third", 12));
        Go(12);
        Assert.That(_told, Is.EqualTo(new[] { "third True" }));
    }

    [Test]
    public void AButtonStaysWhileSomebodyElseOffersTheSame()
    {
        var button = () => _role.mPlayerMainPanel!.sceneObject.FindRecursively("InteractiveParent")!.transform.GetChild(0).sceneObject;
        _role.AddNpcDialogChecks(600101, new(0, 0, 0), PlayerMainPanel.DialogIcon, 11, "", 5, false);
        _role.AddNpcDialogChecks(600102, new(4, 0, 0), PlayerMainPanel.DialogIcon, 11, "", 5, false);
        // Both offer the same icon, number and text and share one button, which goes only with the
        // last of them.
        _role.RemoveNpcDialog(600102, "");
        Assert.That(button().activeSelf, Is.True);
        _role.RemoveNpcDialog(600101, "");
        Assert.That(button().activeSelf, Is.False);
    }

    /// <summary>
    /// Empty as long as the root doesn't exist, and statues that are switched off don't count.
    /// </summary>
    static Transform[] Statues() => SceneObject.Find("funcNpcInsRoot")?.transform is { } root
        ? [.. Enumerable.Range(0, root.childCount).Select(root.GetChild).Where(static o => o.sceneObject.activeSelf)] : [];

    ValueList OneStatue()
    {
        var list = new ValueList();
        // The last value is the direction in radians: a quarter turn, which makes the statue look
        // along x.
        Args values = [1, 1, 1, 0, 0, 3111, 3f, _role.Position.Y, 3f, MathF.PI / 2];
        foreach (var value in values)
            list.AddBoxed(value);
        return list;
    }

    [Test]
    public void ANewListOfStatuesTakesThePlaceOfTheOldOne()
    {
        var list = OneStatue();
        for (var i = 0; i < 2; i++)
        {
            SpecialCullingManager.RefreshWorships(0, list, null);
            _game.RunUntil(() => Statues().Length > 0);
            // The wait above may end at once on the statue of the first round, so the second list
            // gets time to replace it.
            _game.Run(.5f);
        }
        Assert.That(Statues(), Has.Length.EqualTo(1));
        Assert.That(Vector3.Distance(Statues()[0].forward, Vector3.UnitX), Is.LessThan(.01f), "it looks where the list says");
    }

    [Test]
    public void AStatueThatCantBeHadIsAskedForAgain()
    {
        var row = ResourceConfigData.GetTpl(AvatarData.GetTpl(RoleConfigData.GetTemplate(1, 1)!.Avatar)!.Bone)!;
        var resource = row.Resource;
        row.Resource = 99; // there is no such skeleton
        SpecialCullingManager.RefreshWorships(0, OneStatue(), null);
        _game.Run(3);
        // Put back before the check, so that a failure doesn't leave the table spoilt for others.
        row.Resource = resource;
        Assert.That(Statues(), Is.Empty);
        // Nobody calls RefreshWorships again, so the new attempt has to come from the manager
        // itself.
        _game.RunUntil(() => Statues().Length == 1);
    }

    [Test]
    public void LinesThatWereNotChosenBecomeMoreLikely()
    {
        int[] weights = [1, 1, 999];
        var chosen = CNpcTalk.Choose(weights);
        // The chosen line keeps its weight and the others gain 1, but 999 starts again at 1. If
        // the first line is chosen, [1, 1, 999] becomes [1, 2, 1].
        int[] expected = [2, 2, 1];
        expected[chosen] = chosen == 2 ? 999 : 1;
        Assert.That(weights, Is.EqualTo(expected));
    }

    // Someone leaves when the story reaches a task, or is only there between two.
    [TestCase(100, 0, 0, true)]
    [TestCase(100, 0, 99, true)]
    [TestCase(100, 0, 100, false)]
    [TestCase(100, 200, 99, false)]
    [TestCase(100, 200, 100, true)]
    [TestCase(100, 200, 200, false)]
    public void TheStoryDecidesWhoIsThere(int from, int until, int task, bool isThere) =>
        Assert.That(new NpcTpl { TaskIDMin = from, TaskIDMax = until }.IsThereDuring(task), Is.EqualTo(isThere));
}
