namespace Vela.Client;

/// <summary>One pause for all buttons that ask here: after one acted, none acts for a second.</summary>
public sealed class ButtonTimerPlugins
{
    const float m_time = 1;

    public static ButtonTimerPlugins getInstance { get; } = new();

    bool TimerClick = true;

    /// <summary>Whether a button may act.</summary>
    public bool GetButtonTimeType() => TimerClick;

    public void AwakeInit() => TimerClick = true;

    /// <summary>A button has acted.</summary>
    public void SrtatTimer()
    {
        TimerClick = false;
        TimerManager.AddTimer(nameof(ButtonTimerPlugins), m_time, _ => TimerClick = true);
    }
}
