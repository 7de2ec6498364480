namespace Vela.Client;

public sealed partial class FrameDriver // whether anyone plays
{
    const string IDLESTATECHECK = "IdleStateCheck";
    const double SecondsBetweenChecks = 1;

    /// <summary>So much smaller the picture is drawn while the screen is dim.</summary>
    const float DimScale = .6f;

    int idleCheckInterval;
    float _usualScale = -1; // of the picture; below 0 while the screen is bright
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
        if (Input.touchCount > 0 || Input.anyKeyDown)
        {
            bInputOrTouch = true;
            ObjectManager.mRole.FeelPlayer();
        }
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
        if (PPManager.main.Alive() is not { } pictures || on == _usualScale < 0)
            return;
        (pictures.ResolutionScale, _usualScale) = on ? (_usualScale, -1) : (pictures.ResolutionScale * DimScale, pictures.ResolutionScale);
    }
}
