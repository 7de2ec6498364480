/*
 * Fades a black image over the screen around a film, and keeps the world covered while it is
 * black. OnCGStart covers the world only once the black is full, then runs the callback. OnCGOver
 * uncovers it and hides the panel when the image is clear; OnCGOverNow lifts only the cover.
 */
namespace Vela.Client;

/// <summary>The whole screen turns black, and clears again.</summary>
public sealed class FadeInOutPanel : PanelLogic
{
    const float fadeTime = 1;

    UIImage BG = null!;

    public override void OnInit() => BG = Child<UIImage>("BG");

    /// <param name="callback">The screen is black.</param>
    public static void OnCGStart(Action? callback) => Call(panel => panel.Fade(0, 1, () =>
    {
        CoverWorld(true);
        callback?.Invoke();
    }));

    public static void OnCGOver() => Call(panel =>
    {
        panel.Fade(1, 0, panel.HideSelf);
        CoverWorld(false);
    });

    /// <summary>The world is drawn again at once.</summary>
    public static void OnCGOverNow() => CoverWorld(false);

    /// <summary>Talks in films are seen through it.</summary>
    public void ChangeLayer() => sceneObject.layer = BG.sceneObject.layer = GameLayer.Layer_Dialogue;

    static void CoverWorld(bool on) => Instance.Get<FirstPersonCameraControl>()?.Cover(FirstPersonCameraControl.WorldCover.Fade, on);

    static void Call(Action<FadeInOutPanel> what)
    {
        if (!UIManager.HasPanel<FadeInOutPanel>())
            UIManager.CreatePanel<FadeInOutPanel>();
        UIManager.CallPanelFunc<FadeInOutPanel>((panel, _) => what((FadeInOutPanel)panel), null);
    }

    void Fade(float from, float to, Action then)
    {
        Tween.KillAll(BG);
        // Starts at the given alpha, not the present one: OnCGOver during a half-finished
        // darkening jumps to full black, then clears.
        BG.color = Color.Black.WithAlpha(from);
        BG.ColorTo(Color.Black.WithAlpha(to), fadeTime).OnEnd(then);
    }

    protected override void OnLeave()
    {
        Tween.KillAll(BG);
        // However the panel closes, the world must not stay covered.
        CoverWorld(false);
    }
}
