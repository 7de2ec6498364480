/*
 * Holds two full-screen effects, a colour gradient and a vignette, on a base that switches itself
 * off where image effects are unsupported. A scene's values arrive in varData, LoadParams moves
 * them into the fields, and Draw hands the fields to the material before one fill from source to
 * destination. SetVarData goes the other way, from fields to varData. The gradient also needs Init
 * to have found its camera before the first Draw.
 */
namespace Vela.Client;

/// <summary>An image effect that ends where the device has none.</summary>
public abstract class CheckedImageEffect(string shaderName) : ImageEffect(shaderName)
{
    /// <summary>
    /// It only ever switches off, so an effect that is already disabled stays so on a device with
    /// support.
    /// </summary>
    protected override void FirstFrame()
    {
        if (!supportsImageEffects)
            enabled = false;
    }
}

/// <summary>Colours the image towards its top.</summary>
public class TopGradualColor() : CheckedImageEffect("Vela/Effect/TopGradualColor")
{
    public Color _GradualColor = new(0, 55 / 255f, 1);
    public float _fGradualStart = 2, _fGradualEnd = 1, _fGradualExp = 3;
    /// <summary>
    /// Worked out anew in each Draw from the camera, so it is neither loaded nor stored with the
    /// other values.
    /// </summary>
    public Vector3 _VecViewDirection;
    public Vector4 _vColorAdjustParam = new(1, 0, 3, 1);
    public Color _GradualBaseColor = Color.White;
    /// <summary>
    /// Set by Init and read without a check in Draw, so the effect must sit on an object that has a
    /// camera.
    /// </summary>
    Camera mainCamera = null!;

    public override Dictionary<string, int> matParams => Params((nameof(_GradualColor), ParamKind.Color), (nameof(_fGradualStart), ParamKind.Float), (nameof(_fGradualEnd), ParamKind.Float),
        (nameof(_fGradualExp), ParamKind.Float), (nameof(_vColorAdjustParam), ParamKind.Vector), (nameof(_GradualBaseColor), ParamKind.Color));

    public override void Init()
    {
        base.Init();
        mainCamera = Get<Camera>()!;
    }

    public override void LoadParams()
    {
        (_GradualColor, _fGradualStart, _fGradualEnd) = (varData.GetColor(nameof(_GradualColor)), varData.GetFloat(nameof(_fGradualStart)), varData.GetFloat(nameof(_fGradualEnd)));
        (_fGradualExp, _vColorAdjustParam, _GradualBaseColor) = (varData.GetFloat(nameof(_fGradualExp)), varData.GetVector(nameof(_vColorAdjustParam)), varData.GetColor(nameof(_GradualBaseColor)));
    }

    public override void SetVarData()
    {
        // The field's name is the key in varData, in matParams and on the material alike. Renaming
        // a field therefore changes all three, and values stored under the old name are no longer
        // found.
        varData.SetColor(nameof(_GradualColor), _GradualColor);
        varData.SetFloat(nameof(_fGradualStart), _fGradualStart);
        varData.SetFloat(nameof(_fGradualEnd), _fGradualEnd);
        varData.SetFloat(nameof(_fGradualExp), _fGradualExp);
        varData.SetVector(nameof(_vColorAdjustParam), _vColorAdjustParam);
        varData.SetColor(nameof(_GradualBaseColor), _GradualBaseColor);
    }

    private protected override void Draw(Material drawing, RenderTexture source, RenderTexture destination)
    {
        _VecViewDirection = mainCamera.transform.forward;
        drawing.SetColor(nameof(_GradualColor), _GradualColor);
        drawing.SetFloat(nameof(_fGradualStart), _fGradualStart);
        drawing.SetFloat(nameof(_fGradualEnd), _fGradualEnd);
        drawing.SetFloat(nameof(_fGradualExp), _fGradualExp);
        drawing.SetVector(nameof(_vColorAdjustParam), _vColorAdjustParam);
        drawing.SetColor(nameof(_GradualBaseColor), _GradualBaseColor);
        // The shader takes four numbers, so the direction is widened with a W of 0, as usual for a
        // direction rather than a point.
        drawing.SetVector(nameof(_VecViewDirection), new(_VecViewDirection, 0));
        drawing.Fill(source, destination);
    }
}

/// <summary>Darkens and blurs the corners.</summary>
public class Vignetting() : CheckedImageEffect("Vela/Effect/Vignetting")
{
    public float _Intensity = 3, _Blur = .2f;

    public override Dictionary<string, int> matParams => Params((nameof(_Intensity), ParamKind.Float), (nameof(_Blur), ParamKind.Float));
    public override void LoadParams() => (_Intensity, _Blur) = (varData.GetFloat(nameof(_Intensity)), varData.GetFloat(nameof(_Blur)));

    public override void SetVarData()
    {
        varData.SetFloat(nameof(_Intensity), _Intensity);
        varData.SetFloat(nameof(_Blur), _Blur);
    }

    private protected override void Draw(Material drawing, RenderTexture source, RenderTexture destination)
    {
        // Fields are sent on every draw, so a value changed while the game runs shows in the next
        // image.
        drawing.SetFloat(nameof(_Intensity), _Intensity);
        drawing.SetFloat(nameof(_Blur), _Blur);
        drawing.Fill(source, destination);
    }
}
