/*
 * Draws sun rays straight into a camera's image, from source to destination. Init has to come
 * first, as it gets the material and the camera that the other steps use. ChangeImage finds the
 * sun, moves it if asked, has SunRays make the rays with DrawMask as the first step, and lays them
 * over the source. The sun object comes from SceneSun, so moving it here moves it for PPSunShafts
 * as well.
 */
namespace Vela.Client;

/// <summary>Rays of the sun, laid over the image of a camera.</summary>
public class SunShafts : PEBase
{
    const int MostIterations = 4;
    const int ScreenPass = 0, BlurPass = 1, DepthPass = 2, SkyPass = 3, AddPass = 4;

    readonly Action<RenderTexture> _drawMask;
    /// <summary>
    /// Carries the image to DrawMask, whose delegate takes only the target; it must be set before
    /// SunRays.Draw.
    /// </summary>
    RenderTexture _source = null!;
    Camera mainCamera = null!;

    public SunShaftsResolution resolution;
    public ShaftsScreenBlendMode screenBlendMode;
    public Transform? sunTransform;
    public int radialBlurIterations = 2;
    public Color sunColor = Color.White, sunThreshold = new(.87f, .74f, .65f);
    public float sunShaftBlurRadius = 2.5f, sunShaftIntensity = 1.15f, maxRadius = .75f;
    /// <summary>The sky shines where nothing stands before it; otherwise where the image looks like the sky.</summary>
    public bool useDepthTexture = true;
    public Shader? shader;
    public Material? material;
    public SceneObject? sun;
    public Vector4 sunPositon;
    /// <summary>The sun goes with the eye, so far ahead and up.</summary>
    public bool updateSunPostionForwardCamera;
    public float sunDistance = 100, sunHeight = 20;

    public SunShafts() => _drawMask = DrawMask;

    public override Dictionary<string, int> matParams => Params(("_pSunColor", ParamKind.Color), ("_pSunThreshold", ParamKind.Color), ("_SunPostion", ParamKind.Vector),
        ("_pRadialBlurIterations", ParamKind.Int), ("_pSunShaftBlurRadius", ParamKind.Float), ("_pSunShaftIntensity", ParamKind.Float));

    public override void LoadParams()
    {
        (sunColor, sunThreshold, sunPositon) = (varData.GetColor("_pSunColor"), varData.GetColor("_pSunThreshold"), varData.GetVector("_SunPostion"));
        (radialBlurIterations, sunShaftBlurRadius, sunShaftIntensity) = (varData.GetInt("_pRadialBlurIterations"), varData.GetFloat("_pSunShaftBlurRadius"), varData.GetFloat("_pSunShaftIntensity"));
        CheckSun();
        if (sun.Alive() is { } found)
            found.transform.position = new(sunPositon.X, sunPositon.Y, sunPositon.Z);
    }

    public override void SetVarData()
    {
        varData.SetColor("_pSunColor", sunColor);
        varData.SetColor("_pSunThreshold", sunThreshold);
        // Stores where the sun stands now, not sunPositon, which may be older; without a living
        // transform it stores zeros.
        varData.SetVector("_SunPostion", sunTransform.Alive() is { } place ? new(place.position, 0) : default);
        varData.SetInt("_pRadialBlurIterations", radialBlurIterations);
        varData.SetFloat("_pSunShaftBlurRadius", sunShaftBlurRadius);
        varData.SetFloat("_pSunShaftIntensity", sunShaftIntensity);
    }

    public override void Init()
    {
        shader = shader.Alive() ?? CookShaders.Find("Vela/Effect/SunShaftsComposite");
        material = CheckShaderAndCreateMaterial(shader, material);
        mainCamera = Get<Camera>()!;
    }

    public void CheckSun()
    {
        if (sun != null || SceneSun.Find() is not { } found)
            return;
        (sun, sunTransform) = (found, found.transform);
    }

    public void SetSunPostion()
    {
        // Taken in the axes of this object's own transform: by default 20 up and 100 ahead,
        // turning along with it.
        sunPositon = new(transform.TransformPoint(new(0, sunHeight, sunDistance)), 0);
        if (sunTransform.Alive() is { } place)
            place.position = new(sunPositon.X, sunPositon.Y, sunPositon.Z);
    }

    /// <summary>
    /// Only adds to what is set: if something else already asked for depth, it stays on even when
    /// this effect does without.
    /// </summary>
    protected override void Enabled() => mainCamera.keepsDepth |= useDepthTexture;
    protected override bool ChangesImage => true;

    protected override void ChangeImage(RenderTexture source, RenderTexture destination)
    {
        CheckSun();
        if (material.Alive() is not { } drawing || sun == null)
        {
            // The destination has to be filled in any case, so without a sun or material the image
            // passes through unchanged.
            Material.Copy(source, destination);
            return;
        }
        // Comes before the place in view is worked out, or the rays would start from where the sun
        // stood before the move.
        if (updateSunPostionForwardCamera)
            SetSunPostion();
        // Without a living transform the rays start from the middle of the image; a z of 0 still
        // counts as before the eye in ColorOf.
        var place = sunTransform.Alive() is { } at ? mainCamera.WorldToViewport(at.position) : new(.5f, .5f, 0);
        radialBlurIterations = Math.Clamp(radialBlurIterations, 1, MostIterations);
        _source = source;
        var rays = SunRays.Draw(source, drawing, place, resolution, sunShaftBlurRadius, maxRadius, sunThreshold, radialBlurIterations, BlurPass, _drawMask);
        // Zero while the sun is behind the eye. The last pass runs all the same, since it is what
        // fills the destination.
        drawing.SetVector("_SunColor", SunRays.ColorOf(sunColor, sunShaftIntensity, place));
        drawing.SetTexture("_ColorBuffer", rays);
        drawing.Fill(source, destination, screenBlendMode == ShaftsScreenBlendMode.Screen ? ScreenPass : AddPass);
        RenderTexture.Release(rays);
    }

    void DrawMask(RenderTexture rays)
    {
        if (useDepthTexture)
        {
            material!.SetTexture("_CameraDepthTexture", mainCamera.drawnDepth);
            material.Fill(_source, rays, DepthPass);
            return;
        }
        // Holds the sky alone, in the size and kind of the source, for SkyPass to set the image
        // against; without a living sky material the camera's background colour takes its place.
        var sky = RenderTexture.Temporary(_source.width, _source.height, _source.Kind);
        if (Atmosphere.sky.Alive() is { } material_)
            material_.Fill(null, sky);
        else
            sky.Clear(mainCamera.backgroundColor);
        material!.SetTexture("_Skybox", sky);
        material.Fill(_source, rays, SkyPass);
        RenderTexture.Release(sky);
    }

    /// <summary>
    /// The effect holds the material from Init on, and ends it together with itself.
    /// </summary>
    protected override void Destroyed() => DestroyNow(material);
}
