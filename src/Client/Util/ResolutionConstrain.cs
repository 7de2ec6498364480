namespace Vela.Client;

/// <summary>Keeps the picture from growing higher than pays: larger windows stretch it.</summary>
public sealed class ResolutionConstrain : GameSingleton<ResolutionConstrain>
{
    const int defaultHeight = 1080;

    readonly (int Width, int Height) oriResolution = (Screen.width, Screen.height);

    public void UpdateResolution()
    {
        Screen.LimitHeight(defaultHeight);
        LogHelper.Info($"screen resolustion; {Screen.width} x {Screen.height}");
    }

    /// <summary>False on a phone with a screen of its own kind.</summary>
    public bool CheckMDeviceType() => oriResolution != (2436, 1125);
}
