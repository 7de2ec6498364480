namespace Vela.Client;

/// <summary>Has a later camera draw over the world before both are brought to the screen together. On the interface's camera it would blur the interface.</summary>
public class PPTransfer : CameraScript
{
    PPManager? m_ppManager;

    public void SetManager(PPManager? ppManager)
    {
        m_ppManager = ppManager;
        ppManager.Alive()?.SetBlitToCam(false);
    }

    PPManager? Running => m_ppManager.Alive() is { enabled: true } manager && !manager.IsStopRender() ? manager : null;

    protected override void Enabled() => m_ppManager.Alive()?.SetBlitToCam(false);
    protected override void Disabled() => m_ppManager.Alive()?.SetBlitToCam(true);

    protected override void BeforeDrawing()
    {
        if (Running.Alive() is { } manager)
            Get<Camera>()!.output = manager.rtColor;
    }

    protected override void AfterDrawing()
    {
        if (Running.Alive() is not { } manager)
            return;
        Get<Camera>()!.output = null;
        manager.BlitToCam();
    }
}
