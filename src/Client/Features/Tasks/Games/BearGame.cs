/*
 * Runs the game of dragging bears to their places. Show resets them and starts a repeating check;
 * each bear that arrives sets off a short flash, and once all have arrived, Check ends the game
 * and reports to the panel through Win. The panel calls Stop when it is left or refreshed, which
 * clears the named timers.
 */
namespace Vela.Client;

/// <summary>Five bears, each to be dragged to the place that fits it.</summary>
sealed class BearGame
{
    const string CheckTimer = "BearGameResult", PlacedTimer = "ReachTargetDelayOver", OverTimer = "BearDelayOver";
    const int Bears = 5;
    const float CheckSeconds = 1, FlashSeconds = 1.2f, OverSeconds = .5f;

    readonly TaskGamePanel _panel;
    readonly SceneObject _root, overEff;
    readonly DragUIObj[] dragObjs;

    public BearGame(TaskGamePanel panel, SceneObject root)
    {
        (_panel, _root, overEff) = (panel, root, root.FindChild("Over")!);
        panel.SetOrder(overEff);
        // Bears and places are paired by number: "bear0" belongs to "target0", up to 4.
        dragObjs = [.. Enumerable.Range(0, Bears).Select(i =>
        {
            var bear = root.FindChild<DragUIObj>("bear" + i)!;
            bear.target = new(root.FindChild("target" + i)!.rect!.anchoredPosition, 0);
            bear.canvas = (UIRect)panel.transform;
            bear.reachTargetAction = Flash;
            return bear;
        })];
    }

    public void Show(bool on)
    {
        _root.SetActive(on);
        if (!on)
            return;
        overEff.SetActive(false);
        foreach (var bear in dragObjs)
            bear.Restart();
        TimerManager.AddTimerRepeat(CheckTimer, CheckSeconds, _ => Check());
    }

    void Flash()
    {
        overEff.SetActive(true);
        _panel.After(PlacedTimer, FlashSeconds, () => overEff.SetActive(false));
    }

    void Check()
    {
        if (!_panel.IsAlive() || !Array.TrueForAll(dragObjs, static bear => bear.reachTarget))
            return;
        // Must come before the closing effect. A check 0.9 seconds after the last bear would
        // otherwise let its 1.2 second flash switch the effect off 0.3 seconds into the closing
        // half second.
        Stop();
        overEff.SetActive(true);
        _panel.After(OverTimer, OverSeconds, () =>
        {
            _root.SetActive(false);
            _panel.Win();
        });
    }

    public void Stop()
    {
        foreach (var timer in (ReadOnlySpan<string>)[CheckTimer, PlacedTimer, OverTimer])
            TimerManager.Destroy(timer);
    }
}
