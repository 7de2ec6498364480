namespace Vela.Client;

/// <summary>
/// Has the main camera draw the world into a picture of its own, smaller for a lower quality, lets its passes have their say, and
/// brings the result to where the camera belongs in one draw. While it is stopped, the last picture stays.
/// </summary>
public class PPManager : CameraScript
{
    /// <summary>How much of its sharpness a small picture gets back.</summary>
    const float SharpnessOfSmall = .9f;
    const float MuchSmaller = .85f;
    const string Glow = "_ENABLE_GLOW";

    readonly List<RenderTexture?> m_composeTmpRts = [];
    RenderTexture? m_rtColor, m_rtDepth, _glow;
    Material? m_composeMat;
    Camera m_cam = null!;
    bool m_bStopRender, m_blitToCamTarget = true;

    /// <summary>That of the main camera.</summary>
    public static PPManager? main => Camera.Main?.Get<PPManager>();

    /// <summary>Its passes in their order.</summary>
    public List<PEBase?>? PostProcessList { get; set; } = [];

    /// <summary>On the camera that draws over the world, before all is brought to the screen.</summary>
    public PPTransfer? ppTransfer { get; set; }

    public int ResolutionWidth { get; private set; }
    public int ResolutionHeight { get; private set; }
    public RenderTexture? rtColor => m_rtColor.Alive();
    public RenderTexture? GetScreenTexture() => rtColor;
    public RenderTexture? rtDepth => m_rtDepth.Alive();
    public bool IsSupport() => m_composeMat.IsAlive();

    /// <summary>The share of the screen's width and height that the world is drawn in; from a tenth on it counts.</summary>
    public float ResolutionScale
    {
        get => m_cam.resolutionScale; // films take it from the camera, too
        set
        {
            m_cam.resolutionScale = value;
            LogHelper.InfoFormat("set resolution scale: {0}", value);
        }
    }

    protected override void Created()
    {
        m_cam = Get<Camera>()!;
        if (CookShaders.Find("PP/Compose") is not { isSupported: true } shader)
        {
            enabled = false;
            return;
        }
        m_cam.compose = m_composeMat = new(shader.name); // films end with the same look
        ppTransfer.Alive()?.SetManager(this);
    }

    protected override void Enabled()
    {
        m_bStopRender = false;
        (ResolutionWidth, ResolutionHeight) = WantedSize;
        CreateRenderTarget();
    }

    protected override void Disabled()
    {
        ClearRenderTarget();
        StopRender(true);
        foreach (var name in m_composeMat.Alive()?.keywords.ToArray() ?? [])
            m_composeMat!.SetKeyword(name, false);
    }

    protected override void Destroyed()
    {
        ClearTempRts();
        EndGlow();
        DestroyNow(m_composeMat);
    }

    (int Width, int Height) WantedSize
    {
        get
        {
            if (m_cam.target.Alive() is { } target)
                return (target.width, target.height);
            var scale = Math.Clamp(ResolutionScale, .1f, 1);
            return ((int)(scale * Screen.width), (int)(scale * Screen.height));
        }
    }

    public void CheckRenderTarget()
    {
        var size = WantedSize;
        if (size == (ResolutionWidth, ResolutionHeight))
            return;
        (ResolutionWidth, ResolutionHeight) = size;
        CreateRenderTarget();
    }

    public void CreateRenderTarget()
    {
        ClearRenderTarget();
        m_rtDepth = new(ResolutionWidth, ResolutionHeight, TargetKind.Depth) { name = "rt_depth" };
        m_rtColor = new(ResolutionWidth, ResolutionHeight) { name = "rt_color", depth = m_rtDepth };
        m_composeMat.Alive()?.SetFloat("_Sharpness", (1 - Math.Clamp(ResolutionScale, .1f, 1)) * SharpnessOfSmall);
    }

    public void ClearRenderTarget()
    {
        DestroyNow(m_rtColor);
        DestroyNow(m_rtDepth);
        (m_rtColor, m_rtDepth) = (null, null);
    }

    public void ClearTempRts()
    {
        foreach (var picture in m_composeTmpRts)
            RenderTexture.Release(picture);
        m_composeTmpRts.Clear();
    }

    public void StopRender(bool stop)
    {
        m_bStopRender = stop;
        if (!stop)
            return;
        EndGlow();
        // A film draws with this material meanwhile, and these belong to the last picture of the world.
        foreach (var name in (ReadOnlySpan<string>)[PPSunShafts.Screen, PPSunShafts.Add, PPBokeh.Keyword])
            m_composeMat.Alive()?.SetKeyword(name, false);
    }

    public bool IsStopRender() => m_bStopRender;

    /// <summary>Whether it brings the picture to the camera's target itself.</summary>
    public void SetBlitToCam(bool v) => m_blitToCamTarget = v;

    /// <summary>Lays this over the picture in the last draw, and gives it back when the next frame begins.</summary>
    public void TakeGlow(RenderTexture glow)
    {
        EndGlow();
        _glow = glow;
        m_composeMat!.SetTexture("_GlowTex", glow);
        m_composeMat.SetKeyword(Glow, true);
    }

    void EndGlow()
    {
        m_composeMat.Alive()?.SetKeyword(Glow, false);
        RenderTexture.Release(_glow);
        _glow = null;
    }

    protected override void BeforeDrawing()
    {
        EndGlow();
        if (m_bStopRender)
        {
            m_cam.compose = null; // straight into its target
            return;
        }
        CheckRenderTarget();
        m_cam.output = m_rtColor;
    }

    protected override void AfterDrawing()
    {
        (m_cam.output, m_cam.compose) = (null, m_composeMat);
        if (m_bStopRender || m_rtColor.Alive() is not { } color || m_rtDepth.Alive() is not { } depth)
            return;
        var image = RunPasses(color, depth);
        if (m_blitToCamTarget)
            BringToCam(image);
        if (image != color)
            RenderTexture.Release(image);
    }

    RenderTexture RunPasses(RenderTexture color, RenderTexture depth)
    {
        ClearTempRts();
        var image = color;
        if (PostProcessList is not null)
            foreach (var pass in PostProcessList)
                if (pass.IsAlive())
                    image = pass.OnPostProcessing(m_cam, image, depth, image != color, m_composeMat!, m_composeTmpRts);
        return image;
    }

    /// <summary>Draws once out of sight: the card needs its time for the first draw of each kind.</summary>
    public void WarmUp()
    {
        if (GraphicsDevice.Current is null || m_rtColor.Alive() is not { } color || m_rtDepth.Alive() is not { } depth)
            return;
        var nowhere = RenderTexture.Temporary(16, 16);
        m_composeMat!.Fill(RunPasses(color, depth), nowhere);
        RenderTexture.Release(nowhere);
    }

    /// <summary>Brings the picture to the camera's target, for the one who drew over it.</summary>
    public void BlitToCam()
    {
        if (!m_bStopRender && m_rtColor.Alive() is { } color)
            BringToCam(color);
    }

    /// <summary>A small picture gets its look before it is made larger: there are half as many pixels then.</summary>
    void BringToCam(RenderTexture image)
    {
        if (image.width > m_cam.TargetSize.X * MuchSmaller)
        {
            m_composeMat!.Fill(image, m_cam.target);
            return;
        }
        var composed = RenderTexture.Temporary(image.width, image.height);
        m_composeMat!.Fill(image, composed);
        Material.Copy(composed, m_cam.target);
        RenderTexture.Release(composed);
    }

    /// <summary>The first pass whose class has this in its name.</summary>
    public PEBase? GetPostProcess(string name) => PostProcessList?.Find(pass => pass.IsAlive() && pass.GetType().Name.Contains(name));

    /// <summary>Whether a later pass is on.</summary>
    public bool HasValidPPAfter(int s)
    {
        for (var i = s + 1; i < PostProcessList?.Count; i++)
            if (IsOn(PostProcessList[i]))
                return true;
        return false;
    }

    public int GetValidPPCount() => PostProcessList?.Count(IsOn) ?? 0;
    static bool IsOn(PEBase? pass) => pass.Alive() is { enabled: true };
}

public partial class FrameDriver
{
    partial void InitPictureEffects(SceneObject mainCamera) => mainCamera.GetOrAdd<PPManager>();
}
