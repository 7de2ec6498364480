/*
 * Declares the calls by which a film asks for panels, sounds, effects and movies, and the object
 * that carries their handlers. Handlers for panels are kept under string keys; the other calls
 * have one property apiece.
 */
namespace Vela.Client;

public delegate void ShowPanelDelegate(Args args);
public delegate void HidePanelDelegate(string panelName);
public delegate void PlayBGSoundDelegate(string soundId);
public delegate void StopBGSoundDelegate(string soundId);
/// <param name="bSex">The second sound is for women.</param>
public delegate void PlaySoundDelegate(bool bSex, string[] soundIds);
/// <inheritdoc cref="PlaySoundDelegate"/>
public delegate void StopSoundDelegate(bool bSex, string[] soundIds);
public delegate void PlayEffectDelegate(ClipEvent what);
public delegate void PlayMovieDelegate(string name, bool bClickSkip);

/// <summary>What the events of films, and the figures that play in them, ask for. <see cref="SequenceControl"/> answers.</summary>
public sealed class SequenceDelegate
{
    /// <summary>
    /// There is no setter, so handlers go into this same dictionary. A key without one makes the
    /// indexer throw; TryGetValue avoids that.
    /// </summary>
    public Dictionary<string, ShowPanelDelegate> mShowPanelDelegate { get; } = [];
    public Dictionary<string, HidePanelDelegate> mHidePanelDelegate { get; } = [];
    /// <summary>
    /// Null until a handler is assigned, like the properties below, so whoever calls it has to
    /// check first.
    /// </summary>
    public PlayBGSoundDelegate? mPlayBGSoundDelegate { get; set; }
    public StopBGSoundDelegate? mStopBGSoundDelegate { get; set; }
    public PlaySoundDelegate? mPlaySoundDelegate { get; set; }
    public StopSoundDelegate? mStopSoundDelegate { get; set; }
    public PlayEffectDelegate? mPlayEffectDelegate { get; set; }
    public PlayMovieDelegate? mPlayMovieDelegate { get; set; }
    public Action<int>? ShowDailogPanel { get; set; }
    public Action<int>? ShowWordPanel { get; set; }
    public Action? HideDailogPanel { get; set; }
}
