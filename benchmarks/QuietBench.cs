/*
 * Loads the engine with timers, frame triggers and listeners, then measures a frame in which these
 * wait and a round of notifications that reach listeners. Run builds the load once and passes
 * Frame and Change to Measure, with a target of no allocated bytes for either. Timers and bindings
 * are kept by static managers, so Run clears both when it is done.
 */
using Vela.Client;
using Vela.Engine;

namespace Vela.Bench;

[Bench("quiet", "frames in which timers, triggers and workers wait, and events that reach those who listen")]
sealed class QuietBench : IBench
{
    const int Waiting = 300, Listeners = 20, Idents = 200;

    readonly WorkerMachine<string> _workers = new();
    readonly UserDelegate _event = new();
    readonly string[] _idents = [.. Enumerable.Range(0, Idents).Select(static i => $"1-{i}")];
    int _heard;

    public void Run(Report report)
    {
        new SceneObject("Timers").Add<TimerManager>();
        _workers.Init(3);
        for (var i = 0; i < Waiting; i++)
        {
            TimerManager.AddTimerRepeat($"QuietBench{i}", 10_000, null);
            AsyncTrigger.CreateFrameTrigger(int.MaxValue, null);
        }
        for (var i = 0; i < Listeners; i++)
        {
            // The loop has a single i for its turns, so without this copy each callback would add
            // its final value, 20, in place of 0 to 19.
            var step = i; // each callback is another one
            _event.AppendCalls(_ => _heard += step);
            foreach (var ident in _idents)
                BindPropManager.BindProp(ident, "HP", _ => _heard += step, FirstCall: false, null);
        }
        // One frame goes by unmeasured, so that the first one after the setup is not in the
        // figures.
        Loop.Frame(.016f);

        report.Count($"bytes of a frame with {Waiting} timers and triggers", Measure.Bytes(Frame), 0);
        report.Time("its time", Measure.Time(Frame), .02);
        report.Count($"bytes of {Idents} changes and an event, {Listeners} listeners each", Measure.Bytes(Change), 0);
        report.Time("their time", Measure.Time(Change), .04);
        TimerManager.ClearTimer();
        BindPropManager.Clear();
    }

    void Frame()
    {
        Loop.Frame(.016f);
        AsyncTrigger.UpdateFrameTrigger();
        _workers.UpdateWork();
    }

    void Change()
    {
        foreach (var ident in _idents)
            BindPropManager.CallBackProp(ident, "HP", null);
        _event.ExecuteCalls(null);
    }
}
