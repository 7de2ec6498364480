/*
 * Draws sun rays into a picture of their own and leaves the blending to the last draw, which gets
 * them through composeMat. OnPostProcessing looks up the sun, works out where it stands in view,
 * lets SunRays draw the mask and the blurs, and sets colour, keywords and texture; the picture
 * that came in goes out unchanged. SceneSun keeps what it found in static fields, so this effect
 * and SunShafts share one search.
 */
namespace Vela.Client;

/// <summary>Rays of the sun, in the last draw of the <see cref="PPManager"/>.</summary>
public class PPSunShafts : PPDrawnPass
{
    public const string Screen = "_ENABLE_SUNSHAFTS_SCREEN", Add = "_ENABLE_SUNSHAFTS_ADD";
    const int MostIterations = 2;

    /// <summary>
    /// Made once, so that no frame needs a new delegate. It reads _source, which must be set before
    /// SunRays.Draw calls it.
    /// </summary>
    readonly Action<RenderTexture> _drawMask;
    RenderTexture _source = null!;

    public Color _SunColor = Color.White, _SunThreshold = new(.87f, .74f, .65f);
    public int _RadialBlurIterations = 2;
    public float _SunShaftBlurRadius = 2.5f, _SunShaftIntensity = 1.15f, _SunShaftMaxRadius = .75f;

    public SunShaftsResolution resolution { get; set; }
    public ShaftsScreenBlendMode screenBlendMode { get; set; }
    public Transform? sun { get; private set; }

    public PPSunShafts() : base("PP/SunShafts") => _drawMask = rays => material!.Fill(_source, rays, 1);

    public override Dictionary<string, int> matParams => Params((nameof(_SunColor), ParamKind.Color), (nameof(_SunThreshold), ParamKind.Color), (nameof(_RadialBlurIterations), ParamKind.Int),
        (nameof(_SunShaftBlurRadius), ParamKind.Float), (nameof(_SunShaftIntensity), ParamKind.Float), (nameof(_SunShaftMaxRadius), ParamKind.Float));

    public override void LoadParams()
    {
        (_SunColor, _SunThreshold, _RadialBlurIterations) = (varData.GetColor(nameof(_SunColor)), varData.GetColor(nameof(_SunThreshold)), varData.GetInt(nameof(_RadialBlurIterations)));
        (_SunShaftBlurRadius, _SunShaftIntensity, _SunShaftMaxRadius) =
            (varData.GetFloat(nameof(_SunShaftBlurRadius)), varData.GetFloat(nameof(_SunShaftIntensity)), varData.GetFloat(nameof(_SunShaftMaxRadius)));
        CheckSun();
    }

    public override void SetVarData()
    {
        varData.SetColor(nameof(_SunColor), _SunColor);
        varData.SetColor(nameof(_SunThreshold), _SunThreshold);
        varData.SetInt(nameof(_RadialBlurIterations), _RadialBlurIterations);
        varData.SetFloat(nameof(_SunShaftBlurRadius), _SunShaftBlurRadius);
        varData.SetFloat(nameof(_SunShaftIntensity), _SunShaftIntensity);
        varData.SetFloat(nameof(_SunShaftMaxRadius), _SunShaftMaxRadius);
    }

    public void CheckSun()
    {
        if (sun == null)
            sun = SceneSun.Find()?.transform;
    }

    public override RenderTexture OnPostProcessing(Camera cam, RenderTexture srcClr, RenderTexture srcDepth, bool releaseSrc, Material composeMat, List<RenderTexture?> rts)
    {
        if (enabled)
            CheckSun();
        if (!enabled || sun.Alive() is not { } light)
            return WithoutRays(srcClr, composeMat);
        // The limited count goes back into the field: 5 becomes 2, and SetVarData would then store
        // 2. Each iteration blurs twice, so 2 make four blurs.
        _RadialBlurIterations = Math.Clamp(_RadialBlurIterations, 1, MostIterations);
        var place = cam.WorldToViewport(light.position);
        composeMat.SetVector("_SunColor", SunRays.ColorOf(_SunColor, _SunShaftIntensity, place));
        // Measured from the nearest edge, with height weighted by .6. At the default .75 a sun at
        // x 1.5 is .5 away and still reaches in; one at x 1.8 does not.
        if (!SunRays.Reach(place, _SunShaftMaxRadius))
            return WithoutRays(srcClr, composeMat); // nothing of the picture would shine: why draw it
        _source = srcClr;
        material!.SetTexture("_DepthTex", srcDepth);
        var rays = SunRays.Draw(srcClr, material, place, resolution, _SunShaftBlurRadius, _SunShaftMaxRadius, _SunThreshold, _RadialBlurIterations, blurPass: 0, _drawMask);
        composeMat.SetKeyword(Add, screenBlendMode == ShaftsScreenBlendMode.Add);
        composeMat.SetKeyword(Screen, screenBlendMode == ShaftsScreenBlendMode.Screen);
        composeMat.SetTexture("_SunShaftsTex", rays);
        // Not released here, because composeMat still has to read it after this method returns.
        rts.Add(rays);
        return srcClr;
    }

    static RenderTexture WithoutRays(RenderTexture picture, Material composeMat)
    {
        // Keywords stay on a material until changed, so both go off, or the last draw would still
        // add the rays of an earlier frame.
        composeMat.SetKeyword(Screen, false);
        composeMat.SetKeyword(Add, false);
        return picture;
    }
}

/// <summary>The object "sun". Where a scene has none, nobody looks through all of it again in each frame.</summary>
static class SceneSun
{
    static SceneObject? _sun;
    static GameScene? _missingIn;

    public static SceneObject? Find()
    {
        if (_sun.Alive() is { } known)
            return known;
        if (GameScene.mainScene is { } scene && scene == _missingIn)
            return null;
        _sun = SceneObject.Find("sun");
        // A failed search holds for its scene only. Finding a sun clears the mark, so if that sun
        // dies, the same scene is searched again.
        _missingIn = _sun.IsAlive() ? null : GameScene.mainScene;
        return _sun.Alive();
    }
}
