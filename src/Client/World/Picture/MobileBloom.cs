namespace Vela.Client;

/// <summary>What both small glows share: bright parts of the image shine, drawn at a quarter of its size; a blow lets all of it shine for a moment.</summary>
public abstract class SmallBloom(string supportName, string drawnName) : PEBase
{
    const float AgonyPerSecond = 2.75f;
    const int BrightPass = 1, AcrossPass = 2, UpwardsPass = 3, LastPass = 4, AgonyPass = 5;

    public delegate bool MobileBloomCallBack();

    public float intensity = .5f, colorMixBlend;
    public Color colorMix = Color.White;
    /// <summary>How much of a blow is still seen, from 1 to 0.</summary>
    public float agonyTint;
    public Shader? bloomShader;
    public TargetKind rtFormat;
    /// <summary>Asked whether it may be switched on.</summary>
    public MobileBloomCallBack? _mMobileBloomCallBack;
    public Material? material { get; private set; }

    public override Dictionary<string, int> matParams => Params(("_Intensity", ParamKind.Float), ("_ColorMix", ParamKind.Color), ("_ColorMixBlend", ParamKind.Float));

    public override void Init() => material = CheckShaderAndCreateMaterial(CookShaders.Find(drawnName), material);

    public void FindShaders() => bloomShader = bloomShader.Alive() ?? CookShaders.Find(supportName);
    public bool Supported() => supportsImageEffects && bloomShader.Alive() is { isSupported: true };

    public bool CheckSupport()
    {
        rtFormat = TargetKind.Color;
        if (Supported())
            return true;
        enabled = false;
        return false;
    }

    public void OnDamage() => agonyTint = 1;

    protected override void Enabled()
    {
        if (_mMobileBloomCallBack?.Invoke() == false)
        {
            enabled = false;
            return;
        }
        FindShaders();
        CheckSupport();
    }

    protected override bool ChangesImage => true;

    /// <summary>Where a manager draws the picture once more anyway, it lays the glow over it then: that saves a draw of the whole picture.</summary>
    protected override bool ChangesInPlace => TakesGlow.IsAlive();

    PPManager? TakesGlow => Get<PPManager>() is { IsActive: true } manager && !manager.IsStopRender() ? manager : null;

    protected override void ChangeImage(RenderTexture source, RenderTexture destination)
    {
        if (material.Alive() is not { } drawing)
        {
            if (source != destination)
                Material.Copy(source, destination);
            return;
        }
        agonyTint = Math.Clamp(agonyTint - AgonyPerSecond * Clock.Delta, 0, 1);
        SetValues(drawing);
        var bright = RenderTexture.Temporary(source.width / 4, source.height / 4, rtFormat);
        var between = RenderTexture.Temporary(source.width / 4, source.height / 4, rtFormat);
        drawing.Fill(source, bright, agonyTint >= .5f ? AgonyPass : BrightPass);
        drawing.Fill(bright, between, AcrossPass);
        drawing.Fill(between, bright, UpwardsPass);
        RenderTexture.Release(between);
        if (source == destination)
        {
            TakesGlow!.TakeGlow(bright);
            return;
        }
        drawing.SetTexture("_Bloom", bright);
        drawing.Fill(source, destination, LastPass);
        RenderTexture.Release(bright);
    }

    private protected virtual void SetValues(Material drawing) { }

    protected override void Destroyed() => DestroyNow(material);
}

/// <summary>The glow of the game's lights.</summary>
public class MobileBloom() : SmallBloom("Hidden/MobileBloom", "Hidden/MobileBloom")
{
    public override void LoadParams() => (intensity, colorMix, colorMixBlend) = (varData.GetFloat("intensity"), varData.GetColor("threshhold"), varData.GetFloat("blurSize"));

    public override void SetVarData()
    {
        varData.SetFloat("intensity", intensity);
        varData.SetColor("threshhold", colorMix);
        varData.SetFloat("blurSize", colorMixBlend);
    }

    private protected override void SetValues(Material drawing)
    {
        SetVarData();
        drawing.SetColor("_ColorMix", colorMix);
        drawing.SetVector("_Parameter", new(colorMixBlend * .25f, 0, 0, 1 - intensity - agonyTint));
    }
}

/// <summary>A glow of fixed strength.</summary>
public class PEMobileBloom() : SmallBloom("Hidden/PEMobileBloom", "Vela/Effect/Bloom");
