/*
 * Blurs an image on a reduced copy: Draw shrinks the source with pass 0, runs pairs of passes back
 * and forth between two temporary textures, then copies the result to the destination. Without a
 * main scene the image goes through unchanged. LoadParams and SetVarData carry settings between
 * the fields and varData.
 */
namespace Vela.Client;

/// <summary>Blurs all of the image while a scene is there.</summary>
public class Blur() : ImageEffect("Vela/Effect/Blur")
{
    public enum BlurType { StandardGauss, SgxGauss }

    /// <summary>How often its size is halved for the work.</summary>
    public int downsample = 1;
    public float blurSize = 1.1f;
    public int blurIterations = 1;
    public BlurType blurType;

    public override Dictionary<string, int> matParams => Params(("threshhold", ParamKind.Float), ("intensity", ParamKind.Float), (nameof(blurSize), ParamKind.Float));
    public override void LoadParams() => (blurSize, blurIterations) = (varData.GetFloat(nameof(blurSize)), varData.GetInt(nameof(blurIterations)));

    public override void SetVarData()
    {
        varData.SetFloat(nameof(blurSize), blurSize);
        varData.SetFloat(nameof(blurIterations), blurIterations);
    }

    private protected override void Draw(Material drawing, RenderTexture source, RenderTexture destination)
    {
        if (GameScene.mainScene is null)
        {
            Material.Copy(source, destination);
            return;
        }
        // Divides the step by the same power of two as the sides: with downsample 1, 1.1 becomes
        // .55 and 1920 by 1080 becomes 960 by 540.
        var size = blurSize / (1 << downsample);
        var (width, height) = (source.width >> downsample, source.height >> downsample);
        drawing.SetVector("_Parameter", new(size, -size, 0, 0));
        var image = RenderTexture.Temporary(width, height, source.Kind);
        drawing.Fill(source, image, 0);
        // Each type owns two consecutive passes, 1 and 2 or 3 and 4.
        var pass = blurType == BlurType.StandardGauss ? 1 : 3;
        for (var i = 0; i < blurIterations; i++)
        {
            // The step grows by one each round: .55, then 1.55. With no rounds, only the reduced
            // copy is shown.
            drawing.SetVector("_Parameter", new(size + i, -size - i, 0, 0));
            var between = RenderTexture.Temporary(width, height, source.Kind);
            drawing.Fill(image, between, pass);
            drawing.Fill(between, image, pass + 1);
            RenderTexture.Release(between);
        }
        Material.Copy(image, destination);
        RenderTexture.Release(image);
    }
}
