/*
 * Publishes a scene's fog, light colours and lightmap strength as global shader values. LoadParams
 * takes the scene's settings from varData into the fields, and SetVarData writes them back under
 * the same keys. Each Frame calls ForceUpdate, which packs the fields into vectors, keywords and
 * colours that materials everywhere share. As these outlive the component, Disabled puts neutral
 * values in their place.
 */
namespace Vela.Client;

/// <summary>The haze of a scene, and the strength of its light. It draws nothing: all shaders read what it tells them.</summary>
public class Fog : PEBase
{
    static readonly Color Haze = Color.FromBytes(116, 129, 178);

    /// <summary>
    /// The first is a master switch over the other three, and each kind takes effect only while
    /// both are on.
    /// </summary>
    public bool enableFog = true, enableLinearFog = true, enableExpFog, enableHeightFog;
    public Color linearFogColor = Haze, expFogColor = Haze, heightFogColor = Haze;
    /// <summary>
    /// The range in use. GameScene.UpdateFog derives it from the defaults below times the tile
    /// culling factor: at .5, 50 and 200 become 25 and 100.
    /// </summary>
    public float fogStart = 50, fogEnd = 200;
    /// <summary>As the scene has them; a shorter view brings both nearer.</summary>
    public float defaultFogEnd = 200, defaultFogStart = 50;
    /// <summary>
    /// Two ranges for the height fog, one by height and one by distance. The heights start out
    /// equal, which gives a factor of 0.
    /// </summary>
    public float fogHeightStart = 50, fogHeightEnd = 50, fogDisHeightStart = 500, fogDisHeightEnd = 1000;
    public float lightmapMul = 1.2f, lightmapAdd;
    public Color ambientColor = Color.White, diffuseColor = Color.White, specularColor = Color.White;
    /// <summary>Strengths of the three colours above.</summary>
    public Vector4 colorFactor = Vector4.One;
    public float fogDensity;

    /// <summary>What shaders read.</summary>
    public Vector4 customFogParams { get; private set; }
    /// <summary>
    /// X and Y hold the start and factor of the distance range, Z and W those of the height range.
    /// </summary>
    public Vector4 customHeightFogParams { get; private set; }

    public override Dictionary<string, int> matParams => Params(("_pLinearFogEnable", ParamKind.Int), ("_pExpFogEnable", ParamKind.Int), ("_pHeightFogEnable", ParamKind.Int),
        ("_pLinearFogColor", ParamKind.Color), ("_pExpFogColor", ParamKind.Color), ("_pHeightFogColor", ParamKind.Color),
        ("_pFogHeightStart", ParamKind.Float), ("_pFogHeightEnd", ParamKind.Float), ("_pFogDisHeightStart", ParamKind.Float), ("_pFogDisHeightEnd", ParamKind.Float),
        ("_pFogStart", ParamKind.Float), ("_pFogEnd", ParamKind.Float), ("_pFogDensity", ParamKind.Float),
        ("_pAmbientColor", ParamKind.Color), ("_pDiffuseColor", ParamKind.Color), ("_pSpecularColor", ParamKind.Color), ("_pColorFactor", ParamKind.Vector),
        ("lightmapMul", ParamKind.Float), ("lightmapAdd", ParamKind.Float));

    public override void LoadParams()
    {
        // The master switch has no key in varData, so it is set here; otherwise it would keep its
        // last value into the next scene.
        enableFog = true;
        (enableLinearFog, enableExpFog, enableHeightFog) = (varData.GetInt("_pLinearFogEnable") == 1, varData.GetInt("_pExpFogEnable") == 1, varData.GetInt("_pHeightFogEnable") == 1);
        (linearFogColor, expFogColor, heightFogColor) = (varData.GetColor("_pLinearFogColor"), varData.GetColor("_pExpFogColor"), varData.GetColor("_pHeightFogColor"));
        (fogHeightStart, fogHeightEnd) = (varData.GetFloat("_pFogHeightStart"), varData.GetFloat("_pFogHeightEnd"));
        (fogDisHeightStart, fogDisHeightEnd) = (varData.GetFloat("_pFogDisHeightStart"), varData.GetFloat("_pFogDisHeightEnd"));
        (fogStart, fogEnd, fogDensity) = (varData.GetFloat("_pFogStart"), varData.GetFloat("_pFogEnd"), varData.GetFloat("_pFogDensity"));
        (ambientColor, diffuseColor, specularColor) = (varData.GetColor("_pAmbientColor"), varData.GetColor("_pDiffuseColor"), varData.GetColor("_pSpecularColor"));
        (colorFactor, lightmapMul, lightmapAdd) = (varData.GetVector("_pColorFactor"), varData.GetFloat("lightmapMul"), varData.GetFloat("lightmapAdd"));
        (defaultFogStart, defaultFogEnd) = (fogStart, fogEnd);
    }

    public override void SetVarData()
    {
        // Flags are stored as 1 and 0, and LoadParams takes only 1 as on.
        varData.SetInt("_pLinearFogEnable", enableLinearFog ? 1 : 0);
        varData.SetInt("_pExpFogEnable", enableExpFog ? 1 : 0);
        varData.SetInt("_pHeightFogEnable", enableHeightFog ? 1 : 0);
        varData.SetColor("_pLinearFogColor", linearFogColor);
        varData.SetColor("_pExpFogColor", expFogColor);
        varData.SetColor("_pHeightFogColor", heightFogColor);
        varData.SetFloat("_pFogHeightStart", fogHeightStart);
        varData.SetFloat("_pFogHeightEnd", fogHeightEnd);
        varData.SetFloat("_pFogDisHeightStart", fogDisHeightStart);
        varData.SetFloat("_pFogDisHeightEnd", fogDisHeightEnd);
        varData.SetFloat("_pFogStart", fogStart);
        varData.SetFloat("_pFogEnd", fogEnd);
        varData.SetFloat("_pFogDensity", fogDensity);
        varData.SetColor("_pAmbientColor", ambientColor);
        varData.SetColor("_pDiffuseColor", diffuseColor);
        varData.SetColor("_pSpecularColor", specularColor);
        varData.SetVector("_pColorFactor", colorFactor);
        varData.SetFloat("lightmapMul", lightmapMul);
        varData.SetFloat("lightmapAdd", lightmapAdd);
    }

    /// <summary>
    /// Repeated each frame, so that a changed field, scene configuration or shortened range reaches
    /// the shaders without anybody announcing it.
    /// </summary>
    protected override void Frame() => ForceUpdate();

    /// <summary>
    /// Can also be called directly when new values must not wait for the next frame.
    /// </summary>
    public void ForceUpdate()
    {
        (Atmosphere.fogStart, Atmosphere.fogEnd, Atmosphere.fogDensity) = (fogStart, fogEnd, fogDensity);
        // X and Y both carry the density. W is the share of the range that one unit covers: from
        // 50 to 200 it is 1 / 150, about .0067. Equal ends give 0 and no division by zero.
        customFogParams = new(Atmosphere.fogDensity, Atmosphere.fogDensity, fogStart, Part(fogStart, fogEnd));
        var height = new Vector4(fogDisHeightStart, Part(fogDisHeightStart, fogDisHeightEnd), fogHeightStart, Part(fogHeightStart, fogHeightEnd));
        // Height fog has no keyword of its own as the other two have. Zeros in Z and W stand for
        // off, while the distance part stays.
        customHeightFogParams = enableHeightFog && enableFog ? height : height with { Z = 0, W = 0 };
        // The factor's X, Y and Z belong to ambient, diffuse and specular in this order: an X of
        // .5 halves the ambient colour.
        ShaderValues.SetColor("_GlobalAmbientColor", ambientColor * colorFactor.X);
        ShaderValues.SetColor("_GlobalDiffuseColor", diffuseColor * colorFactor.Y);
        ShaderValues.SetColor("_GlobalSpecularColor", specularColor * colorFactor.Z);
        var scene = GameScene.mainScene?.terrainConfig;
        // A second set of colours, straight from the scene's configuration and apart from the
        // global ones above. Without a main scene they are white.
        SetSceneColors(scene?.ambientColor ?? Color.White, scene?.diffuseColor ?? Color.White, scene?.specularColor ?? Color.White);
        ShaderValues.SetFloat("_LMMul", lightmapMul);
        ShaderValues.SetFloat("_LMAdd", lightmapAdd);
        // The background takes the colour of the linear fog, so that distant things fade into it
        // without an edge. This happens even while the fog is off.
        if (Get<Camera>() is { } camera)
            camera.backgroundColor = linearFogColor;
        // Keywords are global too, so they are written in both directions: leaving out the false
        // case would keep the fog on after a switch is turned off.
        ShaderValues.SetKeyword("ENABLE_FOG_LINEAR", enableLinearFog && enableFog);
        ShaderValues.SetKeyword("ENABLE_FOG_EXP", enableExpFog && enableFog);
        ShaderValues.SetColor("linearFogColor", linearFogColor);
        ShaderValues.SetColor("expFogColor", expFogColor);
        ShaderValues.SetColor("heightFogColor", heightFogColor);
        ShaderValues.SetVector("custom_FogParams", customFogParams);
        ShaderValues.SetVector("custom_HeightFogParams", customHeightFogParams);
    }

    /// <summary>What one unit between them counts.</summary>
    static float Part(float start, float end) => end == start ? 0 : 1 / (end - start);

    static void SetSceneColors(Color ambient, Color diffuse, Color specular)
    {
        ShaderValues.SetColor("_AmbientColor", ambient);
        ShaderValues.SetColor("_DiffuseColor", diffuse);
        ShaderValues.SetColor("_SpecularColor", specular);
    }

    /// <summary>The next stage has clear air.</summary>
    protected override void Disabled()
    {
        // Turns the fog off for all materials, whatever the fields say. The fields keep their
        // values, so ForceUpdate can bring everything back once the component runs again.
        ShaderValues.SetKeyword("ENABLE_FOG_LINEAR", false);
        ShaderValues.SetKeyword("ENABLE_FOG_EXP", false);
        // All zeros, the height part among them, which is the same sign for off that ForceUpdate
        // uses.
        ShaderValues.SetVector("custom_HeightFogParams", default);
        // White is neutral for colours that are multiplied in, as 1 and 0 are for the lightmap's
        // factor and addend below.
        foreach (var name in (ReadOnlySpan<string>)["_GlobalAmbientColor", "_GlobalDiffuseColor", "_GlobalSpecularColor"])
            ShaderValues.SetColor(name, Color.White);
        SetSceneColors(Color.White, Color.White, Color.White);
        ShaderValues.SetFloat("_LMMul", 1);
        ShaderValues.SetFloat("_LMAdd", 0);
    }
}
