namespace Vela.Client;

/// <summary>On an effect: while it lasts, the player whose role wears it sees the world without colours.</summary>
public sealed class LullSight : Script
{
    bool _isNew;

    protected override void Enabled() => _isNew = true; // it comes from a pool, and hears later whom it follows

    protected override void LateFrame()
    {
        if (_isNew && Get<DEffectAgent>()?.IsOn(ObjectManager.mRole?.mVisualTrans) == true)
            Camera.Main?.sceneObject.GetOrAdd<FadingColors>().Watch(() => this.Alive() is { sceneObject.activeInHierarchy: true });
        _isNew = false;
    }
}

/// <summary>A place that has lost its colours: whoever stands there sees the whole world so.</summary>
[OfRole]
public sealed class LullPlace : Script
{
    static bool _isTold;

    [Authored] public float radius { get; set; } = 8;

    bool _isInside;

    protected override void Frame()
    {
        var wasInside = _isInside;
        _isInside = ObjectManager.mRole?.mVisualTrans.Alive() is { } role && Vector3.Distance(role.position with { Y = 0 }, transform.position with { Y = 0 }) < radius;
        if (!_isInside || wasInside)
            return;
        Camera.Main?.sceneObject.GetOrAdd<FadingColors>().Watch(() => this.Alive() is { _isInside: true, sceneObject.activeInHierarchy: true });
        if (!_isTold)
            SystemText.ShowNoneSystemText("LullPlace", 2);
        _isTold = true;
    }
}

/// <summary>On the camera: takes the colours out of the picture, and lets them come back. Figures keep more of theirs: one has to see whom one fights.</summary>
sealed class FadingColors : Script
{
    const float SecondsToGo = 2.5f, SecondsToReturn = 1.2f, Left = .2f, LeftOfFigures = .75f;
    const string Strength = nameof(PPColorAdjust._ColorAdjustParam), OfFigures = "_FigureColors";

    Func<bool>? _lasts;
    float _gone;

    /// <summary>How much of the colours is gone from the picture, from 0 to 1: what warns has to be the stronger.</summary>
    public static float Gone => Camera.Main?.sceneObject.Get<FadingColors>() is { } colors ? colors._gone : 0;

    /// <param name="lasts">The colours come back once it is false.</param>
    public void Watch(Func<bool> lasts) => (_lasts, enabled) = (lasts, true);

    protected override void Frame()
    {
        var isThere = _lasts?.Invoke() == true;
        _gone = Math.Clamp(_gone + Clock.Delta / (isThere ? SecondsToGo : -SecondsToReturn), 0, 1);
        if (PPManager.main.Alive()?.GetPostProcess(nameof(PPColorAdjust)) is PPColorAdjust { enabled: true } colors)
        {
            var usual = colors.varData.GetVector(Strength); // the scene's own
            colors._ColorAdjustParam = usual with { X = float.Lerp(usual.X, Left, _gone) };
            ShaderValues.SetFloat(OfFigures, float.Lerp(usual.X, LeftOfFigures, _gone) / colors._ColorAdjustParam.X - 1);
            Get<Camera>()?.compose.Alive()?.SetVector(Strength, colors._ColorAdjustParam); // a film draws with it while the passes rest
        }
        else
            ShaderValues.SetFloat(OfFigures, 0); // this picture keeps its colours
        enabled = isThere || _gone > 0;
    }

    protected override void Disabled() => ShaderValues.SetFloat(OfFigures, 0); // the scene may end in the middle of it
}
