namespace Vela.Client;

public sealed partial class StaticUnit // it fades in and out at its distance
{
    /// <summary>Behind the loading screen nobody sees it come.</summary>
    bool IsWatched => GameScene.isPlaying && scene is { loadSceneComplate: true };

    void FadeIn()
    {
        if (IsWatched)
            ins.Alive()?.GetOrAdd<SetAlphaForStaticUnit>().StartAlphaTween(SetAlphaForStaticUnit.FadeType.FadeOut, null);
    }

    public override void Invisible()
    {
        if (visible && IsWatched && !destroyed && ins.Alive() is { activeInHierarchy: true } root)
        {
            visible = false;
            root.GetOrAdd<SetAlphaForStaticUnit>().StartAlphaTween(SetAlphaForStaticUnit.FadeType.FadeIn, () =>
            {
                if (!visible)
                    root.Alive()?.SetActive(false);
            });
            return;
        }
        base.Invisible();
    }
}
