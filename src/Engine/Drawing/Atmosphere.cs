namespace Vela.Engine;

/// <summary>Numbers as scene files hold them.</summary>
public enum FogMode { Linear = 1, Thickening = 2, ThickeningSquared = 3 }

/// <summary>Numbers as scene files hold them.</summary>
public enum AmbientMode { Sky = 0, ThreeWay = 1, Flat = 3, Custom = 4 }

/// <summary>What surrounds the scene: sky, fog, light from everywhere, and light that was baked into pictures.</summary>
public static class Atmosphere
{
    public static bool fog { get; set; }
    public static FogMode fogMode { get; set; } = FogMode.Linear;
    public static Color fogColor { get; set; } = Color.Grey;
    public static float fogDensity { get; set; } = .01f;
    public static float fogStart { get; set; } = 50;
    public static float fogEnd { get; set; } = 200;

    public static AmbientMode ambientMode { get; set; } = AmbientMode.ThreeWay;
    /// <summary>From everywhere alike, in the flat mode.</summary>
    public static Color ambientLight { get; set; } = new(.5f, .5f, .55f);
    public static Color ambientSky { get; set; } = new(.55f, .6f, .75f);
    public static Color ambientEquator { get; set; } = new(.5f, .45f, .5f);
    public static Color ambientGround { get; set; } = new(.3f, .27f, .25f);
    public static float ambientIntensity { get; set; } = 1;

    /// <summary>Drawn by cameras that clear with the sky.</summary>
    public static Material? sky { get; set; }

    /// <summary>Pictures of baked light, by the renderers' <see cref="Renderer.lightmapIndex"/>.</summary>
    public static Texture?[] lightmaps { get; set; } = [];

    /// <summary>
    /// The pictures hold no finished light but how much of the lamps (red), of the sky (green) and of the sun (blue) reaches
    /// a place. The sun then moves with the scene's own, and whoever walks there casts a shadow, too.
    /// </summary>
    public static bool lightmapsHoldShares { get; set; }

    /// <summary>What all lamps of such pictures shine with.</summary>
    public static Color lampLight { get; set; } = new(1, .72f, .4f);

    /// <summary>
    /// Leads from x and z in the world to a place in the first of such pictures, that of the ground: factors in x and y, then what
    /// is added. What has no baked light of its own is lit as the ground there. 0 for nothing of that kind.
    /// </summary>
    public static Vector4 groundInLightmap { get; set; }

    /// <summary>Pixels along each side of the picture of the sun's shadows; 0 switches them off.</summary>
    public static int shadowSize { get; set; } = 1024;

    /// <summary>How far from the camera the sun's shadows reach.</summary>
    public static float shadowDistance { get; set; } = 40;

    internal static (Color Sky, Color Side, Color Ground) Ambient => ambientMode == AmbientMode.Flat
        ? (ambientLight * ambientIntensity, ambientLight * ambientIntensity, ambientLight * ambientIntensity)
        : (ambientSky * ambientIntensity, ambientEquator * ambientIntensity, ambientGround * ambientIntensity);
}

/// <summary>Numbers as scene files hold them.</summary>
public enum ShadowKind { None, Hard, Soft }

/// <summary>Numbers as scene files hold them.</summary>
public enum LightKind { Spot, Sun, Point }

/// <summary>
/// The sun or the moon: light from one direction, along its object's forward. The strongest one shines. Lamps don't: their light is
/// baked, and here are the values for that.
/// </summary>
public sealed class Light : Component
{
    static readonly List<Light> Lit = [];

    [Authored] public LightKind kind { get; set; } = LightKind.Sun;
    /// <summary>How far a lamp reaches, and how wide its cone is in degrees.</summary>
    [Authored] public float range { get; set; } = 10;
    /// <inheritdoc cref="range"/>
    [Authored] public float spotAngle { get; set; } = 30;
    [Authored] public int cullingMask { get; set; } = -1;
    [Authored] public Color color { get; set; } = Color.White;
    [Authored] public float intensity { get; set; } = 1;
    [Authored] public ShadowKind shadows { get; set; } = ShadowKind.Soft;
    [Authored] public float shadowStrength { get; set; } = 1;
    [Authored] public float shadowBias { get; set; } = .05f;

    protected override void Enabled() => Lit.Add(this);
    protected override void Disabled() => Lit.Remove(this);

    public static Light? Sun
    {
        get
        {
            Light? sun = null;
            foreach (var light in Lit)
                if (light.kind == LightKind.Sun && (sun is null || light.intensity > sun.intensity))
                    sun = light;
            return sun;
        }
    }
}
