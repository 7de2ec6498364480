namespace Vela.Client;

/// <summary>Holds one effect, as large as the panel.</summary>
public sealed class SkillUIEffectPanel : PanelLogic
{
    const float EffectWidth = 1136, EffectHeight = 640;

    SceneObject? effect;

    /// <param name="args">The effect.</param>
    public void OnEffectedLoaded(Args? args)
    {
        effect = args is [SceneObject loaded, ..] ? loaded : null;
        if (effect == null)
            return;
        var size = Get<UIRect>()!.rect.Size;
        effect.transform.AttachTo(transform);
        effect.transform.localScale = new(size.X / EffectWidth, size.Y / EffectHeight, 1);
    }
}

/// <summary>A frame of four corners around what is chosen.</summary>
public sealed class SkillSelectFrame : Script
{
    public IReadOnlyList<Transform?> frameList { get; private set; } = [];

    protected override void Created() =>
        frameList = [.. new[] { "TopLeft", "BottomLeft", "TopRight", "BottomRight" }.Select(corner => sceneObject.FindChild(corner).Alive()?.transform)];
}
