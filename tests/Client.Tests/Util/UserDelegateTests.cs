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
        UserDelegate.OnCallBack first = null!, second = null!;
        first = Add("first", () =>
        {
            _event.RemoveCalls(first);
            _event.RemoveCalls(second);
            _event.AppendCalls(first);
            Add("new");
        });
        second = Add("second");
        Add("third");

        Assert.That(Run(), Is.EqualTo("first second third"));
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
            if (depth++ == 0)
                _event.ExecuteCalls(null);
        });
        Add("last");

        Assert.That(Run(), Is.EqualTo("once again once again last last"));
        Assert.That(Run(), Is.EqualTo("again last"));
    }

    [Test]
    public void OneThatThrowsIsLoggedAndTheNextStillRuns()
    {
        Add("bad", () => throw new InvalidOperationException());
        Add("good");
        var errors = Log.ErrorCount;

        Assert.That(Run(), Is.EqualTo("bad good"));
        Assert.That(Log.ErrorCount, Is.EqualTo(errors + 1));
    }

    [Test]
    public void ClearingEndsTheRun()
    {
        Add("first", () => _event.ClearCalls());
        Add("second");

        Assert.That(Run(), Is.EqualTo("first"));
        Assert.That(Run(), Is.Empty);
    }
}
