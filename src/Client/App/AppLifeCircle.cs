/*
 * Turns the engine's calls to a script into static events, so listeners need no reference to the
 * script object. Created keeps that object across scenes, so the calls can go on after a scene
 * change.
 */
namespace Vela.Client;

/// <summary>Tells anyone who asks when the app quits, pauses, comes back, or gains and loses the focus.</summary>
public sealed class AppLifeCircle : Script
{
    public delegate void OnAppQuit();
    public delegate void OnAppPause();
    public delegate void OnAppResume();
    public delegate void OnAppGetFocus();
    public delegate void OnAppLoseFocus();

    /// <summary>
    /// Being static, the events hold their listeners until these unsubscribe. Without listeners an
    /// event is null, hence the ?. at each call.
    /// </summary>
    public static event OnAppQuit? onAppQuit;
    public static event OnAppPause? onAppPause;
    public static event OnAppResume? onAppResume;
    public static event OnAppGetFocus? onAppGetFocus;
    public static event OnAppLoseFocus? onAppLoseFocus;

    protected override void Created()
    {
        sceneObject.KeepAcrossScenes();
        sceneObject.name = "__AppLife__";
    }

    protected override void Quit() => onAppQuit?.Invoke();

    protected override void Paused(bool paused)
    {
        if (paused)
            onAppPause?.Invoke();
        else
            onAppResume?.Invoke();
    }

    protected override void Focus(bool hasFocus)
    {
        if (hasFocus)
            onAppGetFocus?.Invoke();
        else
            onAppLoseFocus?.Invoke();
    }
}
