namespace Vela.Client;

public enum SunShaftsResolution { Low, Normal, High }
public enum ShaftsScreenBlendMode { Screen, Add }

/// <summary>Draws the rays that the sun sends over the picture: what is bright around it, blurred away from it.</summary>
static class SunRays
{
    const float Step = .0013020834f, FurtherSteps = 6f / 768; // in shares of the picture
    /// <summary>Pictures are wider than high: the shaders measure by this, too.</summary>
    static readonly Vector2 Flat = new(1, .6f);

    /// <summary>Makes the picture of them, which the caller gives back.</summary>
    /// <param name="sun">Its place in the picture, and its distance.</param>
    /// <param name="mask">Draws what shines into a picture.</param>
    public static RenderTexture Draw(RenderTexture source, Material material, Vector3 sun, SunShaftsResolution resolution, float radius, float maxRadius, Color threshold, int iterations, int blurPass,
        Action<RenderTexture> mask)
    {
        var divisor = resolution switch { SunShaftsResolution.Low => 4, SunShaftsResolution.Normal => 2, _ => 1 };
        var (width, height) = (source.width / divisor, source.height / divisor);
        var rays = RenderTexture.Temporary(width, height);
        material.SetVector("_BlurRadius4", new(radius, radius, 0, 0));
        material.SetVector("_SunPosition", new(sun, maxRadius));
        material.SetColor("_SunThreshold", threshold);
        mask(rays);
        material.SetVector("_BlurRadius4", new(radius * Step, radius * Step, 0, 0));
        for (var i = 0; i < iterations; i++)
        {
            Blur(radius * (2 * i + 1) * FurtherSteps);
            Blur(radius * (2 * i + 2) * FurtherSteps);
        }
        return rays;

        void Blur(float next)
        {
            var blurred = RenderTexture.Temporary(width, height);
            material.Fill(rays, blurred, blurPass);
            RenderTexture.Release(rays);
            rays = blurred;
            material.SetVector("_BlurRadius4", new(next, next, 0, 0));
        }
    }

    /// <summary>Whether any of the picture is as near to the sun as rays begin.</summary>
    public static bool Reach(Vector3 sun, float maxRadius)
    {
        var away = new Vector2(sun.X, sun.Y) - Vector2.Clamp(new(sun.X, sun.Y), Vector2.Zero, Vector2.One);
        return sun.Z >= 0 && (away * Flat).Length() < maxRadius;
    }

    /// <summary>None while it is behind the eye.</summary>
    public static Vector4 ColorOf(Color color, float intensity, Vector3 sun) => sun.Z >= 0 ? (Vector4)color * intensity : default;
}
