namespace Vela.Client;

/// <summary>Shows the wings on whose object it lies, and has them fade out and come back. With the timer they do so by turns.</summary>
public sealed class WingBehavior : Ornament
{
    string SHOWWINGTIMER = "ShowWing", HIDEWINGTIMER = "HideWing";

    public bool isShowWing => IsShown;

    protected override void Created()
    {
        base.Created();
        (SHOWWINGTIMER, HIDEWINGTIMER) = (SHOWWINGTIMER + InstanceId, HIDEWINGTIMER + InstanceId);
    }

    /// <param name="needTimer">They are wings of somebody who stands on the ground. There they stay in sight.</param>
    public static void ShowWing(SceneObject? wing, bool needTimer) => wing.Alive()?.GetOrAdd<WingBehavior>().ShowWing(needTimer: false);

    public static void HideWing(SceneObject? wing, bool needTimer) => wing.Alive()?.GetOrAdd<WingBehavior>().HideWing(needTimer);

    /// <param name="needTimer">They vanish again after a while.</param>
    public void ShowWing(bool needTimer)
    {
        const int seconds = 5;
        Appear();
        Repeat(needTimer ? SHOWWINGTIMER : "", seconds, () => HideWing(true));
    }

    /// <param name="needTimer">They come back after a while.</param>
    public void HideWing(bool needTimer)
    {
        Vanish();
        Repeat(needTimer ? HIDEWINGTIMER : "", Chance.Range(8, 10), () => ShowWing(true));
    }

    void Repeat(string timer, int seconds, Action next)
    {
        TimerManager.Destroy(SHOWWINGTIMER);
        TimerManager.Destroy(HIDEWINGTIMER);
        if (timer.Length > 0)
            TimerManager.AddTimer(timer, seconds, _ =>
            {
                if (this.IsAlive())
                    next();
            });
    }

    protected override void Disabled()
    {
        base.Disabled();
        TimerManager.Destroy(SHOWWINGTIMER);
        TimerManager.Destroy(HIDEWINGTIMER);
    }
}
