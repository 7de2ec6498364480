namespace Vela.Client;

public sealed partial class StaticUnit // it fades in and out at its distance
{
    /// <summary>Behind the loading screen nobody sees it come or go.</summary>
    bool IsWatched => GameScene.isPlaying && scene is { loadSceneComplate: true, destroyed: false };

    SetAlphaForStaticUnit? _fade;

    /// <summary>Its renderers have other materials meanwhile.</summary>
    bool IsFading => _fade.Alive() is { IsFading: true };

    void FadeIn()
    {
        if (IsWatched)
            (_fade = ins.Alive()?.GetOrAdd<SetAlphaForStaticUnit>())?.StartAlphaTween(SetAlphaForStaticUnit.FadeType.FadeOut, null);
    }

    public override void Invisible()
    {
        if (visible && IsWatched && !destroyed && ins.Alive() is { activeInHierarchy: true } root)
        {
            visible = false;
            _fade = root.GetOrAdd<SetAlphaForStaticUnit>();
            _fade.StartAlphaTween(SetAlphaForStaticUnit.FadeType.FadeIn, () =>
            {
                if (!visible)
                    root.Alive()?.SetActive(false);
            });
            return;
        }
        base.Invisible();
    }
}
