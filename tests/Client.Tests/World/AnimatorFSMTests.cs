/*
 * Tests three parts of the animation that don't depend on each other here: which state an
 * AnimatorFSM lets follow on which, which clip an AniSetData gives for an action, and which
 * matrices a SkeletonAnimator makes of a pose. Each test builds its own small objects in code and
 * loads no figure.
 */
using Kind = Vela.Client.AnimatorFSM.AnimatorFSMType;
using State = Vela.Client.DAnimatorControl.CustomState;

namespace Vela.Client.Tests.World;

/// <summary>What a kind of figure may do after what, with which clip, and where its bones are.</summary>
public class AnimatorFSMTests
{
    /// <summary>
    /// A refused state raises nothing and leaves CurState alone, so expected is then where the step
    /// is allowed and first where it isn't. A villager in Action refuses Idle but accepts Move.
    /// </summary>
    [TestCase(Kind.Player, State.ActionSpec, State.Attack1, State.Attack1)]
    [TestCase(Kind.Player, State.Die, State.Skill8, State.Skill8)]
    [TestCase(Kind.Monster, State.Attack1, State.Skill3, State.Skill3)]
    [TestCase(Kind.Monster, State.Idle, State.Skill4, State.Idle, Description = "beasts have three skills")]
    [TestCase(Kind.Monster, State.Move, State.ActionSpec, State.Move)]
    [TestCase(Kind.NPC, State.Move, State.Action, State.Action)]
    [TestCase(Kind.NPC, State.Action, State.Idle, State.Action, Description = "villagers end what they do")]
    [TestCase(Kind.NPC, State.Action, State.Move, State.Move, Description = "unless they set out")]
    [TestCase(Kind.NPC, State.Idle, State.Attack1, State.Idle)]
    [TestCase(Kind.Mount, State.Action, State.Move, State.Move)]
    [TestCase(Kind.Mount, State.Idle, State.Die, State.Idle)]
    [TestCase(Kind.Wing, State.Move, State.ActionSpec, State.ActionSpec)]
    [TestCase(Kind.Wing, State.Move, State.ActionLoop, State.Move)]
    public void AKindGoesOnlyWhereItCan(Kind kind, State first, State then, State expected)
    {
        var o = new SceneObject("Figure");
        var machine = new AnimatorFSM(kind, o.Add<DAnimatorAgent>());
        // first must itself be allowed from the starting state; otherwise the second check would
        // say nothing about the step from first to then.
        machine.EnterState(first, "");
        Assert.That(machine.CurState, Is.EqualTo(first));
        machine.EnterState(then, "");
        Assert.That(machine.CurState, Is.EqualTo(expected));
        // Reset goes to Idle from anywhere, even from a villager's Action, which EnterState
        // wouldn't leave for it.
        machine.Reset();
        Assert.That(machine.CurState, Is.EqualTo(State.Idle));
        EngineObject.DestroyNow(o);
    }

    /// <summary>
    /// walk has no clip, so it borrows gallop from run. skill2 is a known action without a clip and
    /// gets the default, usual. bow is no known action and gives its own name, not the default.
    /// </summary>
    [TestCase("idle", "stand")]
    [TestCase("walk", "gallop", Description = "who can't walk runs")]
    [TestCase("skill2", "usual", Description = "listed without a clip")]
    [TestCase("bow", "bow", Description = "not listed")]
    public void ASetNamesTheClipOfAnAction(string action, string clip)
    {
        // idle is there twice, and the first entry wins.
        var set = new AniSetData { AniSets = [new() { AniName = "idle", ClipName = "stand" }, new() { AniName = "idle", ClipName = "second" }, new() { AniName = "run", ClipName = "gallop" }] };
        set.AniSets.Add(new() { AniName = "dreams", ClipName = "dreams" });
        set.RefreshNames();
        // RefreshNames has dropped dreams by now, so the name comes back as its own clip although
        // the default is empty.
        Assert.That(set.GetValue("dreams", ""), Is.EqualTo("dreams"));
        // Known actions that were missing get an entry without a clip, which makes one for each
        // name, plus the second idle.
        Assert.That(set.AniSets, Has.Count.EqualTo(AniSetData.avatarActionNames.Length + 1), "the second idle stays, what the game doesn't know goes");
        Assert.That(set.GetValue(action, "usual"), Is.EqualTo(clip));
    }

    [Test]
    public void APoseMovesTheCornersOfASkinWithItsBone()
    {
        var skeleton = new Skeleton();
        skeleton.joints.Add(new());
        // The matrix is given column by column, so the last four numbers are a move by -2 in
        // height: from the bone's resting place to the origin.
        skeleton.joints.Add(new() { inverseBindPose = [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, -2, 0, 1] }); // two above the ground
        var animator = new SkeletonAnimator(skeleton);
        animator.Pose([new(), new() { rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2), translation = new(0, 2, 5) }]);
        Assert.That(animator.globalPose.numJointPoses, Is.EqualTo(2));
        // The result has twelve numbers for a joint, three rows of four, unlike the matrix given
        // above. The second joint begins at 12.
        var bone = animator.globalMatrices[12..].ToArray();
        Vector3 Move(Vector4 p) => new(Vector4.Dot(new(bone.AsSpan(0, 4)), p), Vector4.Dot(new(bone.AsSpan(4, 4)), p), Vector4.Dot(new(bone.AsSpan(8, 4)), p));
        // The corner (1, 2, 0) goes down by 2 to (1, 0, 0), a quarter turn around Z makes it (0,
        // 1, 0), and the move by (0, 2, 5) brings it to (0, 3, 5).
        Assert.That(Vector3.Distance(Move(new(1, 2, 0, 1)), new(0, 3, 5)), Is.LessThan(1e-5f), "a hand's breadth beside the bone is now above it");
        // A joint with a default pose keeps the identity, here without its fourth row.
        Assert.That(animator.globalMatrices[..12].ToArray(), Is.EqualTo(new float[] { 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0 }));
    }
}
