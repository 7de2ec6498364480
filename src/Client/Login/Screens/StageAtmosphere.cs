namespace Vela.Client;

/// <summary>Sky and light around the figures on the screens before the world, for as long as their stage shows.</summary>
public class StageAtmosphere : Script
{
    [Authored] public Material? sky { get; set; }
    /// <summary>Light from above, from the sides and from the ground.</summary>
    [Authored] public Color above { get; set; } = Color.Grey;
    [Authored] public Color beside { get; set; } = Color.Grey;
    [Authored] public Color below { get; set; } = Color.Grey;
    [Authored] public Color fog { get; set; } = Color.Grey;
    [Authored] public float fogStart { get; set; } = 20;
    [Authored] public float fogEnd { get; set; } = 100;
    /// <summary>How far shadows reach. The nearer they end, the finer they are.</summary>
    [Authored] public float shadows { get; set; } = 10;

    (Material?, AmbientMode, Color, Color, Color) _lightBefore;
    float _shadowsBefore;
    (bool, FogMode, Color, float, float) _fogBefore;

    protected override void Enabled()
    {
        (_shadowsBefore, Atmosphere.shadowDistance) = (Atmosphere.shadowDistance, shadows);
        _lightBefore = (Atmosphere.sky, Atmosphere.ambientMode, Atmosphere.ambientSky, Atmosphere.ambientEquator, Atmosphere.ambientGround);
        _fogBefore = (Atmosphere.fog, Atmosphere.fogMode, Atmosphere.fogColor, Atmosphere.fogStart, Atmosphere.fogEnd);
        (Atmosphere.sky, Atmosphere.ambientMode, Atmosphere.ambientSky, Atmosphere.ambientEquator, Atmosphere.ambientGround) = (sky, AmbientMode.ThreeWay, above, beside, below);
        (Atmosphere.fog, Atmosphere.fogMode, Atmosphere.fogColor, Atmosphere.fogStart, Atmosphere.fogEnd) = (true, FogMode.Linear, fog, fogStart, fogEnd);
    }

    protected override void Disabled()
    {
        Atmosphere.shadowDistance = _shadowsBefore;
        (Atmosphere.sky, Atmosphere.ambientMode, Atmosphere.ambientSky, Atmosphere.ambientEquator, Atmosphere.ambientGround) = _lightBefore;
        (Atmosphere.fog, Atmosphere.fogMode, Atmosphere.fogColor, Atmosphere.fogStart, Atmosphere.fogEnd) = _fogBefore;
    }
}
