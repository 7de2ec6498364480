/*
 * Checks UserDelegate and its triggle linker by recording which callbacks ran and in which order.
 * Add wraps a name in a callback of its own and appends it to the shared _event; Run empties
 * _called, raises the event once and joins the names, so an expected string describes a single
 * raise. Run keeps the subscriptions, so a second Run shows what the callbacks changed during the
 * first. NewEvent gives each test a fresh event.
 */
namespace Vela.Client.Tests.Util;

public class UserDelegateTests
{
    readonly List<string> _called = [];
    UserDelegate _event = null!;

    [SetUp]
    public void NewEvent()
    {
        _called.Clear();
        _event = new UserDelegate();
    }

    string Run()
    {
        _called.Clear();
        _event.ExecuteCalls(null);
        return string.Join(" ", _called);
    }

    /// <summary>
    /// Returns the very delegate that was appended, so that a test can remove this subscription
    /// later. The name is recorded before then runs, so a callback that throws or clears the event
    /// still shows in the result.
    /// </summary>
    UserDelegate.OnCallBack Add(string name, Action? then = null)
    {
        void Call(Args? args)
        {
            _called.Add(name);
            then?.Invoke();
        }
        _event.AppendCalls(Call);
        return Call;
    }

    [Test]
    public void CallbacksMayComeAndGoWhileTheEventRuns()
    {
        // Declared before Add is called because the lambda uses both; it runs only when the event
        // is raised, and by then they are set.
        UserDelegate.OnCallBack first = null!, second = null!;
        first = Add("first", () =>
        {
            _event.RemoveCalls(first);
            _event.RemoveCalls(first);
            _event.RemoveCalls(second);
            _event.AppendCalls(first);
            Add("new");
        });
        second = Add("second");
        Add("third");

        // second is removed before its turn but is still called, and new has to wait: changes
        // count from the next raise on.
        Assert.That(Run(), Is.EqualTo("first second third"));
        // Though removed and appended again, first keeps its place before third. This raise adds
        // another new, which again isn't called yet.
        Assert.That(Run(), Is.EqualTo("first third new"));
    }

    [Test]
    public void AnEventRaisedWithinItselfReachesEveryone()
    {
        var depth = 0;
        UserDelegate.OnCallBack once = null!;
        once = Add("once", () => _event.RemoveCalls(once));
        Add("again", () =>
        {
            // Only the first call raises the event again; without the depth the recursion wouldn't
            // end.
            if (depth++ == 0)
                _event.ExecuteCalls(null);
        });
        Add("last");

        // The outer raise calls once and again, the inner one calls all three, and then the outer
        // one reaches last. once has removed itself by then, but that shows only in the next Run.
        Assert.That(Run(), Is.EqualTo("once again once again last last"));
        Assert.That(Run(), Is.EqualTo("again last"));
    }

    [Test]
    public void OneThatThrowsIsLoggedAndTheNextStillRuns()
    {
        Add("bad", () => throw new InvalidOperationException());
        Add("good");
        // The counter is static and may not be zero here, so only its growth is checked.
        var errors = Log.ErrorCount;

        Assert.That(Run(), Is.EqualTo("bad good"));
        Assert.That(Log.ErrorCount, Is.EqualTo(errors + 1));
    }

    [Test]
    public void ClearingEndsTheRun()
    {
        Add("first", () => _event.ClearCalls());
        Add("second");

        // Unlike RemoveCalls, ClearCalls acts on the raise that is under way: second isn't called
        // any more.
        Assert.That(Run(), Is.EqualTo("first"));
        Assert.That(Run(), Is.Empty);
    }

    [Test]
    public void ALinkerWaitsForAllResults()
    {
        var results = new List<string>();
        // The context given to GetTriggle is the triggle's index, which becomes the slot for its
        // result in the linker.
        void Deliver(UserDelegateTriggle triggle, Args? args) =>
            triggle.GetTriggleLinker()!.SetLinkerArgs((int)triggle.GetContexts()![0]!, args![0]);
        var triggles = Enumerable.Range(0, 3).Select(i => UserDelegateTriggle.GetTriggle(Deliver, [i])).ToArray();
        UserDelegateTriggleLinker.SetTriggleLinker(triggles).SetLinker(3, (_, args) => results.Add(string.Concat(args)));

        // The slots are filled in the order 2, 0, 1, yet the results come sorted by slot as 012.
        // The second 1 arrives when all three are there and must not cause another answer.
        foreach (var i in (int[])[2, 0, 1, 1])
            UserDelegateTriggle.Triggle(triggles[i], [$"{i}"]);

        Assert.That(results, Is.EqualTo(new[] { "012" }));
        // Finished triggles are handed out again, so a reference kept beyond that point may soon
        // serve somebody else. The fourth one taken is none of the three.
        Assert.That(new[] { Taken(), Taken(), Taken() }, Is.EqualTo(triggles));
        Assert.That(triggles, Does.Not.Contain(Taken()));

        static UserDelegateTriggle Taken() => UserDelegateTriggle.GetTriggle((_, _) => { }, null);
    }

    sealed class Leaver
    {
        public int Heard;
        public void Hear(Args? args) => Heard++;
    }

    [Test]
    public void WhoeverGoesHearsItsEventsBefore()
    {
        var (goes, stays) = (new Leaver(), new Leaver());
        _event.AppendCalls(goes.Hear);
        _event.AppendCalls(stays.Hear);
        // The two delegates differ only in their target, which is what FinishCallsOf is given. A
        // count of 2 for goes would mean that both this call and the raise had reached it.
        _event.FinishCallsOf(goes);
        _event.ExecuteCalls(null);
        Assert.That((goes.Heard, stays.Heard), Is.EqualTo((1, 1)));
    }
}
