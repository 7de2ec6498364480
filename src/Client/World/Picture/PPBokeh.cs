/*
 * Prepares a blurred, quarter-size copy of the picture for the last draw, which PPManager makes
 * with composeMat. OnPostProcessing updates the focus, turns the lens values into shader values,
 * fills the copy in three passes and hands it over with a keyword; the image itself goes on
 * unchanged. While the effect is off it only clears that keyword.
 */
namespace Vela.Client;

/// <summary>What lies nearer or farther than the focus is out of it, as with a lens.</summary>
public class PPBokeh() : PPDrawnPass("PP/Bokeh")
{
    public const string Keyword = "_ENABLE_BOKEH";
    /// <summary>Half of the film's height in metres, doubled.</summary>
    const float Film = .024f * 2;

    public float _FocusDistance = 10, _FocalLength = .05f, _Aperture = 1.4f;

    /// <summary>Stays in focus.</summary>
    public SceneObject? target { get; private set; }

    public void SetFocusTarget(SceneObject? focus) => target = focus;

    /// <summary>
    /// Measured along the view and kept in the field: an object 3 to the side and 4 ahead gives 4,
    /// not 5.
    /// </summary>
    public float CalculateFocusDistance(SceneObject focus, Camera cam) =>
        _FocusDistance = Vector3.Dot(focus.transform.position - cam.transform.position, cam.transform.forward);

    public override Dictionary<string, int> matParams => Params((nameof(_FocusDistance), ParamKind.Float), (nameof(_FocalLength), ParamKind.Float), (nameof(_Aperture), ParamKind.Float));

    public override void LoadParams() => (_FocusDistance, _FocalLength, _Aperture) =
        (varData.GetFloat(nameof(_FocusDistance)), varData.GetFloat(nameof(_FocalLength)), varData.GetFloat(nameof(_Aperture)));

    public override void SetVarData()
    {
        varData.SetFloat(nameof(_FocusDistance), _FocusDistance);
        varData.SetFloat(nameof(_FocalLength), _FocalLength);
        varData.SetFloat(nameof(_Aperture), _Aperture);
    }

    public override RenderTexture OnPostProcessing(Camera cam, RenderTexture srcClr, RenderTexture srcDepth, bool releaseSrc, Material composeMat, List<RenderTexture?> rts)
    {
        if (!enabled)
        {
            composeMat.SetKeyword(Keyword, false);
            return srcClr;
        }
        if (target.Alive() is { } focus)
            CalculateFocusDistance(focus, cam);
        var (halfWidth, halfHeight) = (srcClr.width / 2, srcClr.height / 2);
        // Never less than the focal length, so the difference below can't be negative; where
        // spread is 0 the coefficient is 0, too. The defaults give a spread of 1.4 * 9.95 * .048,
        // about .669, and a coefficient of about .0037.
        var distance = MathF.Max(_FocusDistance, _FocalLength);
        var spread = _Aperture * (distance - _FocalLength) * Film;
        // At a half height of 540 this is 6 / 540, about .011; up to 120 the cap of .05 holds.
        var most = MathF.Min(.05f, 6f / halfHeight);
        material!.SetFloat("_Distance", distance);
        material.SetFloat("_LensCoeff", spread == 0 ? 0 : _FocalLength * _FocalLength / spread);
        material.SetFloat("_MaxCoC", most);
        material.SetFloat("_RcpMaxCoC", 1 / most);
        material.SetFloat("_RcpAspect", (float)halfHeight / halfWidth);
        material.SetTexture("_DepthTex", srcDepth);
        var blurred = RenderTexture.Temporary(srcClr.width / 4, srcClr.height / 4);
        material.Fill(srcClr, blurred, 0);
        var between = RenderTexture.Temporary(srcClr.width / 4, srcClr.height / 4);
        material.Fill(blurred, between, 1);
        material.Fill(between, blurred, 2);
        RenderTexture.Release(between);
        composeMat.SetKeyword(Keyword, true);
        composeMat.SetTexture("_BokehTex", blurred);
        // The last draw still reads it, so it isn't released here: PPManager does that when it
        // clears this list.
        rts.Add(blurred);
        return srcClr;
    }
}
