/*
 * Pins how callbacks behave when the set of listeners changes in the middle of a call, for Events,
 * TIntCallback and the queue of EventAsyncHelper. Each test collects what was heard in a list and
 * compares the exact order. Listeners of Events<Rung> are static and shared between tests, so each
 * test that adds some removes them at its end.
 */
namespace Vela.Client.Tests.Core;

public class EventTests
{
    sealed class Rung : BaseEvent
    {
        public int Times;
    }

    [Test]
    public void ListenersComeAndGoWhileAnEventIsFired()
    {
        var heard = new List<string>();
        // Changes the list while it is being walked: it takes itself out, takes out Removed before
        // its turn, and adds Late, which is still reached in the same firing.
        void Once(Rung e) { heard.Add($"once {e.Times}"); Events<Rung>.RemoveListener(Once); Events<Rung>.RemoveListener(Removed); Events<Rung>.AddListener(Late); }
        void Removed(Rung e) => heard.Add("removed");
        void Twice(Rung e) => heard.Add("twice");
        void Late(Rung e) => heard.Add("late");
        Events<Rung>.AddListener(Once);
        Events<Rung>.AddListener(Removed);
        Events<Rung>.AddListener(Twice);
        Events<Rung>.AddListener(Twice);

        var e = TEventsPool<Rung>.Instance().Create();
        e.Times = 1;
        Events<Rung>.Fire(e);
        TEventsPool<Rung>.Instance().Destory(e);
        Assert.That(heard, Is.EqualTo(new[] { "once 1", "twice", "twice", "late" }));

        heard.Clear();
        // Twice was added two times, and one removal takes away one registration, so it is heard
        // once more below.
        Events<Rung>.RemoveListener(Twice);
        Events<Rung>.Fire(e);
        Assert.That(heard, Is.EqualTo(new[] { "twice", "late" }));
        Events<Rung>.RemoveListener(Twice);
        Events<Rung>.RemoveListener(Late);
    }

    [Test]
    public void WhoeverLeavesWithinAnInnerFiringSilencesNobody()
    {
        var heard = new List<string>();
        void First(Rung e)
        {
            heard.Add($"first {e.Times}");
            // Only the first call, with Times at 0, goes on to fire again; without this stop the
            // firing would recurse without end.
            if (e.Times++ > 0)
                return;
            // Gone stands before First in the list and has already run. If its removal shifted the
            // entries at once, the outer firing would step over Last, which must be heard twice:
            // once inside and once outside.
            Events<Rung>.RemoveListener(Gone);
            Events<Rung>.Fire(e);
        }
        void Gone(Rung e) => heard.Add("gone");
        void Last(Rung e) => heard.Add("last");
        Action<Rung>[] all = [Gone, First, Last];
        Array.ForEach(all, Events<Rung>.AddListener);
        Events<Rung>.Fire(new());
        // Gone is already out by now, so this also relies on the removal of an absent listener
        // doing no harm.
        Array.ForEach(all, Events<Rung>.RemoveListener);
        Assert.That(heard, Is.EqualTo(new[] { "gone", "first 0", "first 1", "last", "last" }));

        var numbers = new TIntCallback<string>();
        // Removing itself must not make the dispatch skip the listener behind it, so "always" is
        // heard in the first round too.
        void Once(int id, string args, object? context) { heard.Add("once"); numbers.RemoveListener(7, Once); }
        numbers.RegistListener(7, Once, null);
        numbers.RegistListener(7, (_, _, _) => heard.Add("always"), null);
        heard.Clear();
        numbers.Dispatch(7, "");
        numbers.Dispatch(7, "");
        Assert.That(heard, Is.EqualTo(new[] { "once", "always", "always" }));
    }

    [Test]
    public void AFailedActionHoldsUpNoOther()
    {
        var ran = new List<int>();
        EventAsyncHelper.Push(() => throw new InvalidOperationException("expected by the test"));
        // An action pushed by a running action has run by the end of the second update, and the
        // exception before it stops neither.
        EventAsyncHelper.Push(() => { ran.Add(1); EventAsyncHelper.Push(() => ran.Add(2)); });
        EventAsyncHelper.OnUpdate();
        EventAsyncHelper.OnUpdate();
        Assert.That(ran, Is.EqualTo(new[] { 1, 2 }));
    }

    [Test]
    public void CallbacksOfANumberRunInOrderWithTheirContext()
    {
        var heard = new List<object?>();
        void Note(int id, string args, object? context) => heard.Add(context);
        var callbacks = new TIntCallback<string>();
        callbacks.RegistListener(7, Note, "first");
        callbacks.RegistListener(7, Note, "second");
        Assert.That(callbacks.Dispatch(7, ""));
        Assert.That(heard, Is.EqualTo(new[] { "first", "second" }));

        callbacks.RemoveListener(7, Note);
        callbacks.RemoveListener(7, Note);
        // The number stays known after its last listener has gone, so the result tells whether it
        // was ever registered, not whether anybody heard.
        Assert.That(callbacks.Dispatch(7, ""), "known, though nobody is left");
        Assert.That(callbacks.Dispatch(8, ""), Is.False);
        Assert.That(heard, Has.Count.EqualTo(2));
    }
}
