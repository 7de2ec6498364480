/*
 * Draws a glow over a picture in four passes of one material: the bright parts go into a
 * half-sized picture, are blurred upwards and across, and are then combined with the source. The
 * settings reach the shader packed into one vector, which both SetVarData and Draw take from
 * Parameter.
 */
namespace Vela.Client;

/// <summary>A light glow, drawn at half the size.</summary>
public class Bloom() : ImageEffect("Vela/Effect/Bloom")
{
    const int LastPass = 0, BrightPass = 1, UpwardsPass = 2, AcrossPass = 3;

    public float threshhold = .25f, intensity = .32f, blurSize = 1;
    /// <summary>It is always one.</summary>
    public int blurIterations = 1;

    /// <summary>
    /// The field names are also the parameter names, so renaming a field changes the key under
    /// which its value is looked up.
    /// </summary>
    public override Dictionary<string, int> matParams => Params((nameof(threshhold), ParamKind.Float), (nameof(intensity), ParamKind.Float), (nameof(blurSize), ParamKind.Float));

    public override void LoadParams() => (threshhold, intensity, blurSize) = (varData.GetFloat(nameof(threshhold)), varData.GetFloat(nameof(intensity)), varData.GetFloat(nameof(blurSize)));

    public override void SetVarData()
    {
        varData.SetFloat(nameof(threshhold), threshhold);
        varData.SetFloat(nameof(intensity), intensity);
        varData.SetFloat(nameof(blurSize), blurSize);
        varData.SetVector("_Parameter", Parameter);
    }

    /// <summary>
    /// The defaults give (.5, 0, .25, .32).
    /// </summary>
    Vector4 Parameter => new(blurSize * .5f, 0, threshhold, intensity);

    private protected override void Draw(Material drawing, RenderTexture source, RenderTexture destination)
    {
        var (width, height) = (source.width / 2, source.height / 2);
        var bright = RenderTexture.Temporary(width, height, source.Kind);
        drawing.Fill(source, bright, BrightPass); // with the values of the frame before
        drawing.SetVector("_Parameter", Parameter);
        var between = RenderTexture.Temporary(width, height, source.Kind);
        drawing.Fill(bright, between, UpwardsPass);
        // The second blur lands in bright again, so between can go back at once.
        drawing.Fill(between, bright, AcrossPass);
        RenderTexture.Release(between);
        drawing.SetTexture("_Bloom", bright);
        drawing.Fill(source, destination, LastPass);
        // Released only now, because the last pass still reads it as _Bloom.
        RenderTexture.Release(bright);
    }
}
