/*
 * Draws a glow from the bright parts of a picture and lays it over that picture; ChangeImage runs
 * the whole path. The source is shrunk to a quarter of its width and height, filtered by
 * brightness, blurred in rounds, given lens flares if asked for, and blended with the source into
 * the destination. Two quarter pictures carry the work: glow holds the result, while small is
 * scratch space whose content changes from step to step. The steps share four materials whose
 * values stay set between draws, so their order matters. LoadParams and SetVarData move six of the
 * settings between the fields and varData.
 */
namespace Vela.Client;

/// <summary>A wide glow of bright parts, and the flares that a lens makes of them.</summary>
public class AdvanceBloom : PEBase
{
    public enum TweakMode { Basic, Complex }
    /// <summary>
    /// The numbers serve as pass numbers of screenBlend in the last draw, 0 for Screen and 1 for
    /// Add, and they are stored as integers in varData. Reordering them changes both.
    /// </summary>
    public enum BloomScreenBlendMode { Screen, Add }
    public enum HDRBloomMode { Auto, On, Off }
    public enum BloomQuality { Cheap, High }
    public enum LensFlareStyle { Ghosting, Anamorphic, Combined }

    /// <summary>One step of a blur, as a share of the picture.</summary>
    const float Step = .001953125f;
    const int MostIterations = 10;

    // Passes of the material that blends, and of the one that blurs
    const int HalfPass = 2, MaskPass = 3, QuarterPass = 6, OwnMaskPass = 7, AddPass = 9, GatherPass = 10;
    const int StretchPass = 1, FlarePass = 2, TintPass = 3, BlurPass = 4;

    public TweakMode tweakMode;
    public BloomScreenBlendMode screenBlendMode = BloomScreenBlendMode.Add;
    public HDRBloomMode hdr;
    /// <summary>Whether this frame has light beyond white.</summary>
    public bool doHdr;
    public float sepBlurSpread = 10;
    public BloomQuality quality;
    public float bloomIntensity = 1, bloomThreshold = .4f;
    public Color bloomThresholdColor = Color.White;
    public int bloomBlurIterations = 4, hollywoodFlareBlurIterations = 2;
    /// <summary>Direction of the stretched flares, in radians.</summary>
    public float flareRotation;
    public LensFlareStyle lensflareMode = LensFlareStyle.Anamorphic;
    public float hollyStretchWidth = 2.5f, lensflareIntensity, lensflareThreshold = .3f, lensFlareSaturation = .75f;
    public Color flareColorA = new(.4f, .4f, .8f, .75f), flareColorB = new(.4f, .8f, .8f, .75f), flareColorC = new(.8f, .4f, .8f, .75f), flareColorD = new(.8f, .4f, 0, .75f);
    public Texture? lensFlareVignetteMask;
    public Shader? lensFlareShader, screenBlendShader, blurAndFlaresShader, brightPassFilterShader;
    Material? lensFlareMaterial, screenBlend, blurAndFlaresMaterial, brightPassFilterMaterial;

    /// <summary>
    /// Names and kinds must agree with LoadParams and SetVarData. Quality, HDR mode and the flare
    /// settings are not among them and keep what their fields hold.
    /// </summary>
    public override Dictionary<string, int> matParams => Params(("_pScreenBlendMode", ParamKind.Int), ("_pBloomIntensity", ParamKind.Float), ("_pBloomThresholdColor", ParamKind.Color),
        ("_pBloomThreshold", ParamKind.Float), ("_pBloomBlurIterations", ParamKind.Int), ("_psSepBlurSpread", ParamKind.Float));

    public override void LoadParams()
    {
        (screenBlendMode, bloomIntensity, bloomThresholdColor) = ((BloomScreenBlendMode)varData.GetInt("_pScreenBlendMode"), varData.GetFloat("_pBloomIntensity"), varData.GetColor("_pBloomThresholdColor"));
        (bloomThreshold, bloomBlurIterations, sepBlurSpread) = (varData.GetFloat("_pBloomThreshold"), varData.GetInt("_pBloomBlurIterations"), varData.GetFloat("_psSepBlurSpread"));
    }

    public override void SetVarData()
    {
        varData.SetInt("_pScreenBlendMode", (int)screenBlendMode);
        varData.SetFloat("_pBloomIntensity", bloomIntensity);
        varData.SetColor("_pBloomThresholdColor", bloomThresholdColor);
        varData.SetFloat("_pBloomThreshold", bloomThreshold);
        varData.SetInt("_pBloomBlurIterations", bloomBlurIterations);
        varData.SetFloat("_psSepBlurSpread", sepBlurSpread);
    }

    public override void Init()
    {
        // A shader that was set beforehand and still lives is kept; the lookup by name only fills
        // the gaps.
        lensFlareShader = lensFlareShader.Alive() ?? CookShaders.Find("Vela/Effect/LensFlareCreate");
        screenBlendShader = screenBlendShader.Alive() ?? CookShaders.Find("Vela/Effect/BlendForBloom");
        blurAndFlaresShader = blurAndFlaresShader.Alive() ?? CookShaders.Find("Vela/Effect/BlurAndFlares");
        brightPassFilterShader = brightPassFilterShader.Alive() ?? CookShaders.Find("Vela/Effect/BrightPassFilter2");
    }

    public bool CheckResources()
    {
        CheckSupport(needDepth: false);
        // All four materials are tried before isSupported is read, so one answer covers them
        // together.
        screenBlend = CheckShaderAndCreateMaterial(screenBlendShader, screenBlend);
        lensFlareMaterial = CheckShaderAndCreateMaterial(lensFlareShader, lensFlareMaterial);
        blurAndFlaresMaterial = CheckShaderAndCreateMaterial(blurAndFlaresShader, blurAndFlaresMaterial);
        brightPassFilterMaterial = CheckShaderAndCreateMaterial(brightPassFilterShader, brightPassFilterMaterial);
        if (!isSupported)
            ReportAutoDisable();
        return isSupported;
    }

    protected override bool ChangesImage => true;

    protected override void ChangeImage(RenderTexture source, RenderTexture destination)
    {
        if (!CheckResources() || !enabled) // a missing shader switches it off
        {
            Material.Copy(source, destination);
            return;
        }
        // On asks for HDR whatever the source is, Auto only when the source itself is HalfColor.
        // The next line takes it back where such textures are not supported.
        doHdr = hdr == HDRBloomMode.On || hdr == HDRBloomMode.Auto && source.Kind == TargetKind.HalfColor;
        doHdr &= supportHDRTextures;
        var kind = doHdr ? TargetKind.HalfColor : TargetKind.Color;
        // A source of 1920 x 1080 gives a half of 960 x 540 and a quarter of 480 x 270.
        var (halfWidth, halfHeight, width, height) = (source.width / 2, source.height / 2, source.width / 4, source.height / 4);
        var aspect = (float)source.width / source.height;
        var small = RenderTexture.Temporary(width, height, kind);
        MakeSmall(source, small, halfWidth, halfHeight);
        var glow = RenderTexture.Temporary(width, height, kind);
        BrightFilter(bloomThresholdColor * bloomThreshold, small, glow);
        // At least one round is needed: with high quality the first round replaces the unfiltered
        // picture in small, which is later drawn into glow. The clamped number stays in the field,
        // so SetVarData stores it too.
        bloomBlurIterations = Math.Clamp(bloomBlurIterations, 1, MostIterations);
        for (var i = 0; i < bloomBlurIterations; i++)
        {
            // Each round reaches a quarter of the base spread farther. With a spread of 10 the
            // first round uses 10 and the fourth 17.5, which is about .034 of the height.
            var spread = (1 + i * .25f) * sepBlurSpread;
            glow = Blur(glow, new(0, spread * Step, 0, 0));
            // Dividing by the aspect makes the step equally long in pixels both ways. At 480 x 270
            // and a spread of 10 it is about 5.3 pixels upwards and across.
            glow = Blur(glow, new(spread / aspect * Step, 0, 0, 0));
            if (quality != BloomQuality.High)
                continue;
            // Until now small held the shrunken source. The first round overwrites it with the
            // blurred glow, and the later ones are gathered on top with their wider blur.
            if (i == 0)
                Material.Copy(glow, small);
            else
                screenBlend!.Fill(glow, small, GatherPass);
        }
        if (quality == BloomQuality.High)
            screenBlend!.Fill(small, glow, QuarterPass);
        // With the default intensity of 0 this is skipped. From here on small is free to be
        // overwritten, as its content has already gone into glow or is no longer needed.
        if (lensflareIntensity > float.Epsilon)
            AddFlares(small, glow, aspect);
        // These two values must be set after the flares: AddTo leaves its own _Intensity on this
        // material, and Vignette may leave the mask in _ColorBuffer.
        screenBlend!.SetFloat("_Intensity", bloomIntensity);
        screenBlend.SetTexture("_ColorBuffer", source);
        // An HDR frame is added whatever screenBlendMode says; the mode counts only without HDR.
        var pass = (int)(doHdr ? BloomScreenBlendMode.Add : screenBlendMode);
        if (quality == BloomQuality.High)
        {
            // High quality enlarges the glow in two steps, from a quarter to a half and then to
            // the destination, instead of one.
            var large = RenderTexture.Temporary(halfWidth, halfHeight, kind);
            Material.Copy(glow, large);
            screenBlend.Fill(large, destination, pass);
            RenderTexture.Release(large);
        }
        else
            screenBlend.Fill(glow, destination, pass);
        RenderTexture.Release(small);
        // This is the picture that the last Blur answered; those before it were released there.
        RenderTexture.Release(glow);
    }

    void MakeSmall(RenderTexture source, RenderTexture small, int halfWidth, int halfHeight)
    {
        // Both ways end in small. High quality halves twice with HalfPass and then filters at
        // quarter size, while the cheap way copies to the half and filters on the way down.
        var half = RenderTexture.Temporary(halfWidth, halfHeight, small.Kind);
        if (quality == BloomQuality.High)
        {
            screenBlend!.Fill(source, half, HalfPass);
            var quarter = RenderTexture.Temporary(small.width, small.height, small.Kind);
            screenBlend.Fill(half, quarter, HalfPass);
            screenBlend.Fill(quarter, small, QuarterPass);
            RenderTexture.Release(quarter);
        }
        else
        {
            Material.Copy(source, half);
            screenBlend!.Fill(half, small, QuarterPass);
        }
        RenderTexture.Release(half);
    }

    /// <summary>Answers another picture, and gives the first one back.</summary>
    RenderTexture Blur(RenderTexture from, Vector4 offsets)
    {
        // The caller must go on with the answer, as in glow = Blur(glow, ...), because the picture
        // handed in is released and may be given out again.
        var blurred = RenderTexture.Temporary(from.width, from.height, from.Kind);
        BlurInto(from, blurred, offsets);
        RenderTexture.Release(from);
        return blurred;
    }

    void BlurInto(RenderTexture from, RenderTexture to, Vector4 offsets)
    {
        blurAndFlaresMaterial!.SetVector("_Offsets", offsets);
        blurAndFlaresMaterial.Fill(from, to, BlurPass);
    }

    void AddFlares(RenderTexture small, RenderTexture glow, float aspect)
    {
        // Ghosting makes its flares from the filtered glow and blends them straight into it. The
        // other two styles build streaks in small and add those to glow at the end; Combined first
        // blends ghosts made from the streaks into them.
        var flares = RenderTexture.Temporary(glow.width, glow.height, glow.Kind);
        if (lensflareMode == LensFlareStyle.Ghosting)
        {
            BrightFilter(lensflareThreshold, glow, flares);
            if (quality == BloomQuality.High)
            {
                // The offsets are 1.5 pixels of the small picture, first upwards and then across.
                // Two draws bring the result back into flares.
                BlurInto(flares, small, new(0, 1.5f / small.height, 0, 0));
                BlurInto(small, flares, new(1.5f / small.width, 0, 0, 0));
            }
            Vignette(1, flares, flares);
            BlendFlares(flares, glow);
        }
        else
        {
            Stretch(small, glow, flares, aspect);
            if (lensflareMode == LensFlareStyle.Combined)
            {
                Vignette(1, small, flares);
                BlendFlares(flares, small);
            }
            AddTo(1, small, glow);
        }
        RenderTexture.Release(flares);
    }

    /// <summary>Draws what shines out into long streaks, which end up in the first picture.</summary>
    void Stretch(RenderTexture small, RenderTexture glow, RenderTexture flares, float aspect)
    {
        // An angle of 0 gives c = 1 and s = 0, so the streaks run across; a quarter turn makes
        // them run upwards.
        var (s, c) = MathF.SinCos(flareRotation);
        var blur = blurAndFlaresMaterial!;
        blur.SetVector("_Offsets", new(c, s, 0, 0));
        blur.SetVector("_Threshhold", new(lensflareThreshold, 1, 0, 0));
        // The colour is weighted by its own alpha as well as by the intensity: red .4 with alpha
        // .75 and intensity 1 becomes .3. BlendFlares uses the intensity alone.
        blur.SetVector("_TintColor", (Vector4)flareColorA * flareColorA.A * lensflareIntensity);
        blur.SetFloat("_Saturation", lensFlareSaturation);
        blur.Fill(glow, small, FlarePass); // the glow is what shines: nothing was drawn into the flares yet
        blur.Fill(small, flares, TintPass);
        var width = hollyStretchWidth / aspect * Step;
        blur.SetVector("_Offsets", new(c * width, s * width, 0, 0));
        blur.SetFloat("_StretchWidth", hollyStretchWidth);
        // The width doubles with each draw, 2.5, 5 and 10 by default. Three draws take the streaks
        // from flares to small, where the caller expects them; adding or removing a single one
        // would leave them in the wrong picture.
        blur.Fill(flares, small, StretchPass);
        blur.SetFloat("_StretchWidth", hollyStretchWidth * 2);
        blur.Fill(small, flares, StretchPass);
        blur.SetFloat("_StretchWidth", hollyStretchWidth * 4);
        blur.Fill(flares, small, StretchPass);
        // Each round draws there and back, so the streaks end in small after any number of rounds,
        // also after none.
        for (var i = 0; i < hollywoodFlareBlurIterations; i++)
        {
            BlurInto(small, flares, new(c * width * 2, s * width * 2, 0, 0));
            BlurInto(flares, small, new(c * width * 2, s * width * 2, 0, 0));
        }
    }

    public void BrightFilter(Color threshColor, RenderTexture from, RenderTexture to) => Filter(threshColor, from, to, pass: 1);
    public void BrightFilter(float thresh, RenderTexture from, RenderTexture to) => Filter(new(thresh), from, to, pass: 0);

    /// <summary>
    /// The threshold stays on the material until the next call. A plain number fills all four
    /// components and uses pass 0, a colour brings its own components and uses pass 1.
    /// </summary>
    void Filter(Vector4 threshold, RenderTexture from, RenderTexture to, int pass)
    {
        brightPassFilterMaterial!.SetVector("_Threshhold", threshold);
        brightPassFilterMaterial.Fill(from, to, pass);
    }

    /// <summary>Brings a picture into another one, or leaves it where it is, darkened by the mask.</summary>
    public void Vignette(float amount, RenderTexture from, RenderTexture to)
    {
        if (lensFlareVignetteMask.Alive() is { } mask)
        {
            screenBlend!.SetTexture("_ColorBuffer", mask);
            // When both pictures are the same, no source is handed over and another pass is used,
            // so that the target is not read while it is drawn into. Without a mask such a call
            // changes nothing.
            screenBlend.Fill(from == to ? null : from, to, from == to ? OwnMaskPass : MaskPass);
        }
        else if (from != to)
            Material.Copy(from, to);
    }

    public void BlendFlares(RenderTexture from, RenderTexture to)
    {
        lensFlareMaterial!.SetVector("colorA", (Vector4)flareColorA * lensflareIntensity);
        lensFlareMaterial.SetVector("colorB", (Vector4)flareColorB * lensflareIntensity);
        lensFlareMaterial.SetVector("colorC", (Vector4)flareColorC * lensflareIntensity);
        lensFlareMaterial.SetVector("colorD", (Vector4)flareColorD * lensflareIntensity);
        lensFlareMaterial.Fill(from, to);
    }

    public void AddTo(float intensity_, RenderTexture from, RenderTexture to)
    {
        // This overwrites the intensity that the last blend in ChangeImage also uses, so that one
        // has to be set afterwards.
        screenBlend!.SetFloat("_Intensity", intensity_);
        screenBlend.Fill(from, to, AddPass);
    }

    protected override void Destroyed()
    {
        // The materials were made for this effect and go with it; the shaders and the mask are
        // left alone.
        foreach (var material in (ReadOnlySpan<Material?>)[lensFlareMaterial, screenBlend, blurAndFlaresMaterial, brightPassFilterMaterial])
            DestroyNow(material);
    }
}
