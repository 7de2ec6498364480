namespace Vela.Client;

/// <summary>A picture below a cover, to be rubbed free.</summary>
sealed class EraserGame(TaskGamePanel panel, SceneObject root)
{
    const string CheckTimer = "EraserGameResult", CoverTimer = "Test";
    const float CheckSeconds = 1, CoverSeconds = .1f;
    /// <summary>So much of the cover has to go.</summary>
    const float Enough = .1f;

    readonly UIEraserTexture eraserTexture = root.FindChild<UIEraserTexture>("EraserTexture")!;

    public void Show(bool on)
    {
        root.SetActive(on);
        if (!on)
            return;
        if (eraserTexture.GetTransparentPercent() > 0)
            eraserTexture.Init(); // what was rubbed free before must not be seen
        else
            panel.After(CoverTimer, CoverSeconds, eraserTexture.Init); // its size is known by then
        TimerManager.AddTimerRepeat(CheckTimer, CheckSeconds, _ => Check());
    }

    void Check()
    {
        if (!panel.IsAlive() || eraserTexture.GetTransparentPercent() <= Enough)
            return;
        Stop();
        root.SetActive(false);
        panel.Win();
    }

    public void Stop()
    {
        TimerManager.Destroy(CheckTimer);
        TimerManager.Destroy(CoverTimer);
    }
}
