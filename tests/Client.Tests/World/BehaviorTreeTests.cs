/*
 * Ticks small behaviour trees and compares what their leaves write down with what is expected.
 * Each Leaf notes in the shared _log when it enters and exits; Tick empties that log, asks the
 * tree whether it can go on, updates it or lets it go, and joins the lines into one string with
 * the tree's answer after "= ". How far a tree has come belongs to the working data, so ticks that
 * continue each other must share it, as they do through _data.
 */
using Vela.BehaviorTree;
using static Vela.BehaviorTree.BTRunningStatus;

namespace Vela.Client.Tests.World;

public class BehaviorTreeTests
{
    readonly List<string> _log = [];
    readonly TBTWorkingData _data = new();

    /// <summary>Answers one status after the other, and then the last one for ever.</summary>
    sealed class Leaf(List<string> log, string name, params int[] statuses) : BTActionLeaf
    {
        /// <summary>
        /// Counted in the leaf and not in the working data, so it runs on over exits: with
        /// (FINISHED, EXECUTING) only the very first execution answers 1.
        /// </summary>
        int _next;

        protected override void onEnter(TBTWorkingData wData) => log.Add($"{name} enters");
        protected override int onExecute(TBTWorkingData wData) => statuses[Math.Min(_next++, statuses.Length - 1)];
        protected override void onExit(TBTWorkingData wData, int runningStatus) => log.Add($"{name} exits {runningStatus}");
    }

    sealed class Switch(bool on) : BTPreconditionLeaf
    {
        public bool On = on;
        public override bool IsTrue(TBTWorkingData wData) => On;
    }

    Leaf New(string name, params int[] statuses) => new(_log, name, statuses);

    /// <summary>
    /// A result without "= " means that the tree refused to go on. It can then be empty, and a test
    /// that splits it at "= " and takes the second part would throw.
    /// </summary>
    string Tick(BTAction tree, TBTWorkingData? data = null)
    {
        _log.Clear();
        data ??= _data;
        if (tree.Evaluate(data))
            _log.Add("= " + tree.Update(data));
        else
            tree.Transition(data);
        return string.Join(", ", _log);
    }

    static T With<T>(T tree, params BTTreeNode[] children) where T : BTTreeNode
    {
        foreach (var child in children)
            tree.AddChild(child);
        return tree;
    }

    [TestCase(FINISHED, "a enters, a exits 1, = 1")]
    [TestCase(USER_FINISHED, "a enters, a exits 1000, = 1000")]
    [TestCase(-1, "a enters, a exits -1, = -1")]
    [TestCase(EXECUTING, "a enters, = 0")]
    [TestCase(TRANSITION, "a enters, = 2")]
    [TestCase(USER_EXECUTING, "a enters, = 100")]
    public void ALeafExitsWhenItIsFinished(int status, string heard)
    {
        var leaf = New("a", status);
        Assert.That(Tick(leaf), Is.EqualTo(heard));
        // A finished leaf enters anew at the next tick, a running one doesn't: "a enters, = 0"
        // becomes "= 0".
        Assert.That(Tick(leaf), Is.EqualTo(IsFinished(status) ? heard : heard.Replace("a enters, ", "")));
    }

    [Test]
    public void TheFirstBranchThatCanGoOnInterruptsALaterOne()
    {
        var first = new Switch(false);
        var second = new Switch(true);
        var tree = With(new BTActionPrioritizedSelector(), New("a", EXECUTING).SetPrecondition(first), New("b", EXECUTING).SetPrecondition(second));
        Assert.That(Tick(tree), Is.EqualTo("b enters, = 0"));
        Assert.That(Tick(tree, new()), Is.EqualTo("b enters, = 0"), "another owner has a state of his own");
        first.On = true;
        Assert.That(Tick(tree), Is.EqualTo("b exits 2, a enters, = 0"));
        // Now Evaluate says no, and Transition makes the running leaf exit, hence no answer at the
        // end.
        first.On = second.On = false;
        Assert.That(Tick(tree), Is.EqualTo("a exits 2"));
    }

    [Test]
    public void AChoiceWithoutRankStaysWhileItCanGoOn()
    {
        var (first, second) = (new Switch(false), new Switch(true));
        var tree = With(new BTActionNonPrioritizedSelector(), New("a", EXECUTING).SetPrecondition(first), New("b", EXECUTING).SetPrecondition(second));
        Tick(tree);
        first.On = true;
        Assert.That(Tick(tree), Is.EqualTo("= 0"));
        second.On = false;
        Assert.That(Tick(tree), Is.EqualTo("b exits 2, a enters, = 0"));
    }

    /// <summary>
    /// In the first case b's error ends the sequence with -1, and the third tick begins with a
    /// again. In the second the error is passed over, c ends the sequence with 1, and the fourth
    /// tick begins anew.
    /// </summary>
    [TestCase(false, "0 -1 0 -1")]
    [TestCase(true, "0 0 1 0")]
    public void AnErrorEndsASequenceUnlessItMayGoOn(bool goesOn, string answers)
    {
        var tree = With(new BTActionSequence().SetContinueIfErrorOccors(goesOn), New("a", FINISHED), New("b", -1), New("c", FINISHED));
        Assert.That(string.Join(' ', Enumerable.Range(0, 4).Select(_ => Tick(tree).Split("= ")[1])), Is.EqualTo(answers));
    }

    [Test]
    public void ALoopCountsAndBeginsAnewWhenItIsInterrupted()
    {
        var tree = With(new BTActionLoop().SetLoopCount(3), New("a", USER_FINISHED));
        // Two rounds answer 0 because the loop isn't over; the third hands on the leaf's own 1000.
        Assert.That(Enumerable.Range(0, 3).Select(_ => Tick(tree).Split("= ")[1]), Is.EqualTo(new[] { "0", "0", "1000" }));
        Assert.That(Tick(tree), Is.Empty, "it is over, and this tick ends it");
        Assert.That(Tick(tree), Does.EndWith("= 0"));
    }

    /// <summary>
    /// With AND, a's 1 has to be remembered until b finishes at the third tick, for a would answer
    /// 0 if it were asked again. With OR it ends the first tick, and b's 1 ends the third.
    /// </summary>
    [TestCase(BTActionParallel.ECHILDREN_RELATIONSHIP.AND, "0 0 1")]
    [TestCase(BTActionParallel.ECHILDREN_RELATIONSHIP.OR, "1 0 1")]
    public void SideBySideAllOrOneMustFinish(BTActionParallel.ECHILDREN_RELATIONSHIP relationship, string answers)
    {
        var tree = With(new BTActionParallel().SetRunningStatusRelationship(relationship), New("a", FINISHED, EXECUTING), New("b", EXECUTING, EXECUTING, FINISHED));
        Assert.That(string.Join(' ', Enumerable.Range(0, 3).Select(_ => Tick(tree).Split("= ")[1])), Is.EqualTo(answers));
    }

    [Test]
    public void AChildTooManyIsLeftOut()
    {
        using var log = new LogLines();
        Assert.That(With(new BTActionLoop(), New("a", FINISHED), New("b", FINISHED)).GetChildCount(), Is.EqualTo(1));
        Assert.That(log.Take(), Has.One.Contains("**BT** exceeding child count"));
    }
}
