namespace Vela.Client;

public sealed partial class FrameDriver // whether anyone plays
{
    const string IDLESTATECHECK = "IdleStateCheck";
    const double SecondsBetweenChecks = 1;

    int idleCheckInterval;
    double lastIIdleInterval;
    bool bInputOrTouch, bShield;

    /// <summary>Nobody has touched anything for a while.</summary>
    public bool bSetBright { get; private set; }

    /// <summary>The screen never counts as idle while this is on.</summary>
    public bool BShield { set => bShield = value; }

    void UpdateIdleState()
    {
        if (ObjectManager.mRole is null || bShield)
        {
            if (bSetBright)
                ResetBright();
            return;
        }
        bInputOrTouch |= Input.touchCount > 0 || Input.anyKeyDown;
        CheckIdleState();
    }

    void CheckIdleState()
    {
        if (Clock.RealTime <= lastIIdleInterval + SecondsBetweenChecks)
            return;
        lastIIdleInterval = Clock.RealTime;
        if (bInputOrTouch)
        {
            ResetBright();
            return;
        }
        if (bSetBright || TimerManager.IsHaveTimer(IDLESTATECHECK))
            return;
        if (idleCheckInterval == 0)
            idleCheckInterval = GameConfigManager.GetIntVal("IdleCheckInterval");
        TimerManager.AddDelayTimer(IDLESTATECHECK, idleCheckInterval, _ => bSetBright = true);
    }

    void ResetBright()
    {
        TimerManager.Destroy(IDLESTATECHECK);
        bInputOrTouch = bSetBright = false;
    }

    /// <summary>Dims the screen, or brings back what it was.</summary>
    public void SetScreenBrightness(bool on)
    {
        PlatformUtils.SetScreenBrightness(on);
        DimPicture(!on);
    }

    /// <summary>The picture is drawn smaller while the screen is dim.</summary>
    partial void DimPicture(bool isDim);
}
