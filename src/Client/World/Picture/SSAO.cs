/*
 * Works out a shade picture from the camera's depth and darkens the image with it. Draw fills the
 * shade, made smaller by m_Downsampling, has Blurred smooth it sideways and then upright at the
 * full size of the source, and lays it over the image in the last pass. Each temporary picture is
 * released once the next one has been drawn from it. ShaderPictures keeps the noise picture that
 * LoadParams fetches for Draw.
 */
namespace Vela.Client;

/// <summary>Darkens corners and places close to others, where less light comes.</summary>
public class SSAO() : ImageEffect("Vela/Effect/SSAO")
{
    /// <summary>
    /// Draw uses the number of a member as its shader pass, 0 to 2, just before BlurPass, so their
    /// order must stay.
    /// </summary>
    public enum SSAOSamples { Low, Medium, High }

    const int BlurPass = 3, LastPass = 4;

    public float m_Radius = .4f;
    public SSAOSamples m_SampleCount = SSAOSamples.High;
    public float m_OcclusionIntensity = 1.5f;
    public int m_Blur = 2, m_Downsampling = 1;
    public float m_OcclusionAttenuation = 1, m_MinZ = .01f;
    public Texture? m_RandomTexture;

    public override Dictionary<string, int> matParams => Params(("_pRadius", ParamKind.Float), ("_pOcclusionIntensity", ParamKind.Float), ("_pBlur", ParamKind.Int),
        ("_pDownsampling", ParamKind.Int), ("_pOcclusionAttenuation", ParamKind.Float));

    public override void LoadParams()
    {
        (m_Radius, m_OcclusionIntensity, m_Blur) = (varData.GetFloat("_pRadius"), varData.GetFloat("_pOcclusionIntensity"), varData.GetInt("_pBlur"));
        (m_Downsampling, m_OcclusionAttenuation) = (varData.GetInt("_pDownsampling"), varData.GetFloat("_pOcclusionAttenuation"));
        m_RandomTexture = ShaderPictures.Load("Textures/Shader/RandomVectors");
    }

    public override void SetVarData()
    {
        varData.SetFloat("_pRadius", m_Radius);
        varData.SetFloat("_pOcclusionIntensity", m_OcclusionIntensity);
        varData.SetInt("_pBlur", m_Blur);
        varData.SetInt("_pDownsampling", m_Downsampling);
        varData.SetFloat("_pOcclusionAttenuation", m_OcclusionAttenuation);
    }

    protected override void Enabled() => Get<Camera>()!.keepsDepth = true;

    private protected override void Draw(Material drawing, RenderTexture source, RenderTexture destination)
    {
        (m_Downsampling, m_Radius) = (Math.Clamp(m_Downsampling, 1, 6), Math.Clamp(m_Radius, .05f, 1));
        (m_MinZ, m_Blur) = (Math.Clamp(m_MinZ, .00001f, .5f), Math.Clamp(m_Blur, 0, 4));
        var camera = Get<Camera>()!;
        // The limits above keep the divisor between 1 and 6, so it cannot be zero. A source 1920
        // wide gives a shade of 960 at 2.
        var shade = RenderTexture.Temporary(source.width / m_Downsampling, source.height / m_Downsampling);
        // Half the height of the far plane; the constant turns degrees into radians. A field of 60
        // degrees and a far distance of 1000 give 1000 * tan(30°), about 577.
        var up = camera.far * MathF.Tan(camera.fieldOfView * 0.017453292f * .5f);
        var noise = m_RandomTexture.Alive() is { } picture ? new Vector2(picture.width, picture.height) : Vector2.One;
        drawing.SetVector("_FarCorner", new(up * camera.aspect, up, camera.far, 0));
        // How often the noise fits across the shade: 960 over a picture 64 wide is 15.
        drawing.SetVector("_NoiseScale", new(shade.width / noise.X, shade.height / noise.Y, 0, 0));
        // Attenuation goes in as its inverse, 2 as .5; zero stays zero instead of becoming
        // infinite.
        drawing.SetVector("_Params", new(m_Radius, m_MinZ, m_OcclusionAttenuation == 0 ? 0 : 1 / m_OcclusionAttenuation, m_OcclusionIntensity));
        drawing.SetTexture("_RandomTexture", m_RandomTexture);
        drawing.SetTexture("_CameraDepthTexture", camera.drawnDepth);
        drawing.Fill(m_Blur == 0 ? source : null, shade, (int)m_SampleCount);
        if (m_Blur > 0)
        {
            // Without the cast, 2 / 1920 would be 0 in whole numbers. Blurred releases the shade
            // it is given, so its answer has to replace the variable.
            shade = Blurred(drawing, null, shade, source, new((float)m_Blur / source.width, 0, 0, 0));
            shade = Blurred(drawing, source, shade, source, new(0, (float)m_Blur / source.height, 0, 0));
        }
        drawing.SetTexture("_SSAO", shade);
        drawing.Fill(source, destination, LastPass);
        RenderTexture.Release(shade);
    }

    /// <summary>Answers another picture, and gives the first one back.</summary>
    static RenderTexture Blurred(Material drawing, RenderTexture? input, RenderTexture shade, RenderTexture size, Vector4 step)
    {
        var blurred = RenderTexture.Temporary(size.width, size.height);
        drawing.SetVector("_TexelOffsetScale", step);
        drawing.SetTexture("_SSAO", shade);
        drawing.Fill(input, blurred, BlurPass);
        RenderTexture.Release(shade);
        return blurred;
    }
}

/// <summary>Pictures that shaders of effects read, each loaded once.</summary>
static class ShaderPictures
{
    static readonly Dictionary<string, Texture?> Known = [];

    public static Texture? Load(string path)
    {
        if (Known.GetValueOrDefault(path).Alive() is not { } picture)
        {
            // Reached for a missing or dead entry, so a load that failed is tried again at the
            // next call.
            Known[path] = picture = AssetManager.Load(path, AssetManager.TYPERES.ETE_TEXTURE2D_PNG) as Texture;
            if (picture.IsAlive())
                picture.Repeat = true;
        }
        return picture;
    }
}
