namespace Vela.Client;

/// <summary>A pass of the <see cref="PPManager"/>. Most only say what its last draw does: each has a keyword of the material for that.</summary>
public abstract class PPPass : PEBase
{
    public override bool IsManaged() => true;

    protected override void FirstFrame()
    {
        if (!supportsImageEffects)
            enabled = false;
    }
}

/// <summary>A pass that draws a picture of its own first.</summary>
public abstract class PPDrawnPass(string shaderName) : PPPass
{
    public Shader? shader { get; set; }
    public Material? material { get; private set; }

    public override void Init()
    {
        shader = shader.Alive() ?? CookShaders.Find(shaderName);
        material = CheckShaderAndCreateMaterial(shader, material);
        if (material == null)
            enabled = false;
    }

    protected override void Destroyed() => DestroyNow(material);
}

/// <summary>Colours of the whole picture: a tint, and how strong, warm and bright they are.</summary>
public class PPColorAdjust : PPPass
{
    const string Keyword = "_ENABLE_COLOR_ADJUST";

    /// <summary>What light looks like. Shade takes on the opposite, as far as the split says.</summary>
    public Color _BaseColor = Color.White;
    /// <summary>Strength of colours, split of light and shade, contrast, brightness.</summary>
    public Vector4 _ColorAdjustParam = new(1, 0, 1, 1);

    public override Dictionary<string, int> matParams => Params((nameof(_BaseColor), ParamKind.Color), (nameof(_ColorAdjustParam), ParamKind.Vector));

    public override void LoadParams() => (_BaseColor, _ColorAdjustParam) = (varData.GetColor(nameof(_BaseColor)), varData.GetVector(nameof(_ColorAdjustParam)));

    public override void SetVarData()
    {
        varData.SetColor(nameof(_BaseColor), _BaseColor);
        varData.SetVector(nameof(_ColorAdjustParam), _ColorAdjustParam);
    }

    public override RenderTexture OnPostProcessing(Camera cam, RenderTexture srcClr, RenderTexture srcDepth, bool releaseSrc, Material composeMat, List<RenderTexture?> rts)
    {
        composeMat.SetKeyword(Keyword, enabled);
        if (enabled)
        {
            composeMat.SetColor(nameof(_BaseColor), _BaseColor);
            composeMat.SetVector(nameof(_ColorAdjustParam), _ColorAdjustParam);
        }
        return srcClr;
    }
}

/// <summary>Darkens the corners.</summary>
public class PPVignetting : PPPass
{
    const string Keyword = "_ENABLE_VIGNETTING";

    /// <summary>How suddenly it darkens, how much, and how wide the light middle is across and upwards.</summary>
    public Vector4 _VignettingParam = new(3, .2f, 1, 1);

    public override Dictionary<string, int> matParams => Params((nameof(_VignettingParam), ParamKind.Vector));
    public override void LoadParams() => _VignettingParam = varData.GetVector(nameof(_VignettingParam));
    public override void SetVarData() => varData.SetVector(nameof(_VignettingParam), _VignettingParam);

    public override RenderTexture OnPostProcessing(Camera cam, RenderTexture srcClr, RenderTexture srcDepth, bool releaseSrc, Material composeMat, List<RenderTexture?> rts)
    {
        composeMat.SetKeyword(Keyword, enabled);
        if (enabled)
            composeMat.SetVector(nameof(_VignettingParam), _VignettingParam);
        return srcClr;
    }
}

/// <summary>Light that falls in from above, in the sky's colour.</summary>
public class PPTopGradual : PPPass
{
    const string Keyword = "_ENABLE_TOPGRADUAL";

    public Color _GradualColor = new(0, 55 / 255f, 1);
    /// <summary>Heights in the picture where it is full and where it ends, from 0 to 1, and how fast it fades between them.</summary>
    public float _GradualStart = 1, _GradualEnd, _GradualExp = 3;

    public override Dictionary<string, int> matParams => Params((nameof(_GradualColor), ParamKind.Color), (nameof(_GradualStart), ParamKind.Float),
        (nameof(_GradualEnd), ParamKind.Float), (nameof(_GradualExp), ParamKind.Float));

    public override void LoadParams() => (_GradualColor, _GradualStart, _GradualEnd, _GradualExp) = (varData.GetColor(nameof(_GradualColor)),
        varData.GetFloat(nameof(_GradualStart)), varData.GetFloat(nameof(_GradualEnd)), varData.GetFloat(nameof(_GradualExp)));

    public override void SetVarData()
    {
        varData.SetColor(nameof(_GradualColor), _GradualColor);
        varData.SetFloat(nameof(_GradualStart), _GradualStart);
        varData.SetFloat(nameof(_GradualEnd), _GradualEnd);
        varData.SetFloat(nameof(_GradualExp), _GradualExp);
    }

    public override RenderTexture OnPostProcessing(Camera cam, RenderTexture srcClr, RenderTexture srcDepth, bool releaseSrc, Material composeMat, List<RenderTexture?> rts)
    {
        composeMat.SetKeyword(Keyword, enabled);
        if (!enabled)
            return srcClr;
        composeMat.SetColor(nameof(_GradualColor), _GradualColor);
        composeMat.SetFloat(nameof(_GradualStart), _GradualStart);
        composeMat.SetFloat(nameof(_GradualEnd), _GradualEnd);
        composeMat.SetFloat(nameof(_GradualExp), _GradualExp);
        composeMat.SetVector("_ViewDirection", new(cam.transform.forward, 0));
        return srcClr;
    }
}

/// <summary>Only ever ends itself: the glow of the game is that of <see cref="MobileBloom"/>.</summary>
public class PPBloom() : PPDrawnPass("PP/Bloom")
{
    public float _Threshold = .8f, _SoftKnee = .5f, _Radius = 2.5f, _Intensity = .8f;

    public override Dictionary<string, int> matParams => Params((nameof(_Threshold), ParamKind.Float), (nameof(_SoftKnee), ParamKind.Float),
        (nameof(_Radius), ParamKind.Float), (nameof(_Intensity), ParamKind.Float));

    public override void LoadParams() => (_Threshold, _SoftKnee, _Radius, _Intensity) =
        (varData.GetFloat(nameof(_Threshold)), varData.GetFloat(nameof(_SoftKnee)), varData.GetFloat(nameof(_Radius)), varData.GetFloat(nameof(_Intensity)));

    public override void SetVarData()
    {
        varData.SetFloat(nameof(_Threshold), _Threshold);
        varData.SetFloat(nameof(_SoftKnee), _SoftKnee);
        varData.SetFloat(nameof(_Radius), _Radius);
        varData.SetFloat(nameof(_Intensity), _Intensity);
    }

    public override RenderTexture OnPostProcessing(Camera cam, RenderTexture srcClr, RenderTexture srcDepth, bool releaseSrc, Material composeMat, List<RenderTexture?> rts)
    {
        enabled = false;
        composeMat.SetKeyword("_ENABLE_BLOOM", false);
        return srcClr;
    }
}

/// <summary>Only ever ends itself.</summary>
public class PPScreenBlur() : PPDrawnPass("PP/ScreenBlur")
{
    public Vector4 _ScreenBlurParam = new(.1f, 2, 1, 1);

    public override Dictionary<string, int> matParams => Params((nameof(_ScreenBlurParam), ParamKind.Vector));
    public override void LoadParams() => _ScreenBlurParam = varData.GetVector(nameof(_ScreenBlurParam));
    public override void SetVarData() => varData.SetVector(nameof(_ScreenBlurParam), _ScreenBlurParam);

    public override RenderTexture OnPostProcessing(Camera cam, RenderTexture srcClr, RenderTexture srcDepth, bool releaseSrc, Material composeMat, List<RenderTexture?> rts)
    {
        enabled = false;
        composeMat.SetKeyword("_ENABLE_SCREENBLUR", false);
        return srcClr;
    }
}
