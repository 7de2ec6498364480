/*
 * Fills in power and life on opening, lets two numbers count up for a second, and closes on a tap
 * or after five seconds. OnLeave ends both the timer and the counting.
 */
namespace Vela.Client;

/// <summary>Shows for a moment how strong a new level has made the role.</summary>
public sealed class LevelPropertyPanel : PanelLogic
{
    const string Closing = "AutoClosePanel";
    const float Seconds = 5, CountSeconds = 1;

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        BindButton(Child<Button>("BG"), HideSelf);
        TimerManager.AddDelayTimer(Closing, Seconds, _ => HideSelf());
        if (Role is not { } role)
            return;
        // Opened again while still counting, it would have two tweens writing to the same text.
        Tween.KillAll(this);
        var (gain, life) = (Child<Text>("FightPowerUpgrade"), Child<Text>("LifeUpgrade"));
        Write("FightPowerVal", role.power.ToString());
        Write("LifeVal", role.lastHP.ToString());
        Count(role.power - role.lastPower, value => gain.text = $"+{value}");
        Count(role.mMaxHP, value => life.text = value.ToString());
    }

    /// <summary>
    /// Half way to 2500 it shows 1250. The double keeps digits of a large number that a float would
    /// lose.
    /// </summary>
    void Count(long to, Action<long> show) => Tween.Value(0, 1, CountSeconds, share => show((long)(to * (double)share))).For(this);

    protected override void OnLeave()
    {
        TimerManager.Destroy(Closing);
        Tween.KillAll(this);
    }
}
