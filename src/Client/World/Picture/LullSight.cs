namespace Vela.Client;

/// <summary>On an effect: while it lasts, the player whose role wears it sees the world without colours.</summary>
public sealed class LullSight : Script
{
    bool _isNew;

    protected override void Enabled() => _isNew = true; // it comes from a pool, and hears later whom it follows

    protected override void LateFrame()
    {
        if (_isNew && Get<DEffectAgent>()?.IsOn(ObjectManager.mRole?.mVisualTrans) == true)
            Camera.Main?.sceneObject.GetOrAdd<FadingColors>().Watch(this);
        _isNew = false;
    }
}

/// <summary>On the camera: takes the colours out of the picture, and lets them come back.</summary>
sealed class FadingColors : Script
{
    const float SecondsToGo = 2.5f, SecondsToReturn = 1.2f, Left = .2f;
    const string Strength = nameof(PPColorAdjust._ColorAdjustParam);

    LullSight? _cause;
    float _gone;

    public void Watch(LullSight cause) => (_cause, enabled) = (cause, true);

    protected override void Frame()
    {
        var isThere = _cause.Alive() is { sceneObject.activeInHierarchy: true };
        _gone = Math.Clamp(_gone + Clock.Delta / (isThere ? SecondsToGo : -SecondsToReturn), 0, 1);
        if (PPManager.main.Alive()?.GetPostProcess(nameof(PPColorAdjust)) is PPColorAdjust colors)
        {
            var usual = colors.varData.GetVector(Strength); // the scene's own
            colors._ColorAdjustParam = usual with { X = float.Lerp(usual.X, Left, _gone) };
        }
        enabled = isThere || _gone > 0;
    }
}
