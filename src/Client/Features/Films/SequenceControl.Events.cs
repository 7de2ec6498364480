/*
 * Carries out what a film's events ask for: talks, panels, sounds, music and the switching of
 * components. SetSequenceDelegate hooks the handlers into the shared SequenceDelegate, on creation
 * and again as each film begins. The sound and music handlers set flags, and Switch keeps a list;
 * LeaveMovie uses both to give the scene its music and its components back.
 */
namespace Vela.Client;

public sealed partial class SequenceControl // what the events of films ask for
{
    const string Open = "CreatPanel", Hide = "HidePanel";

    /// <summary>Other music than the scene's plays.</summary>
    bool _hasMusic;

    void SetSequenceDelegate(SequenceDelegate asked)
    {
        asked.ShowDailogPanel = ShowDailogPanel;
        asked.HideDailogPanel = HideDailogPanel;
        asked.ShowWordPanel = ShowWordPanel;
        asked.mShowPanelDelegate.Clear();
        // The first argument must be the panel's name; the rest open it, or null if there are
        // none: ["QTEPanel", 3] passes on [3].
        asked.mShowPanelDelegate[Open] = static args => UIManager.CreatePanel((string)args[0]!, true, false, args.Length > 1 ? args[1..] : null);
        asked.mHidePanelDelegate.Clear();
        asked.mHidePanelDelegate[Hide] = static name => UIManager.HidePanel(name);
        asked.mPlaySoundDelegate = PlaySound;
        asked.mStopSoundDelegate = StopSound;
        asked.mPlayBGSoundDelegate = PlayMusic;
        asked.mStopBGSoundDelegate = StopMusic;
        asked.mPlayMovieDelegate = PlayVideo;
    }

    // Talks

    public void ShowDailogPanel(int talkId)
    {
        if (talkId == 0)
            return;
        UIManager.CreatePanel<TaskDialoguePanel>(true, [TalkOfFilm(talkId)]);
        UIManager.CallPanelFunc<TaskDialoguePanel>((panel, _) => HideWithoutFilm(panel), null);
    }

    public void HideDailogPanel() => UIManager.HidePanel(nameof(TaskDialoguePanel));

    public void ShowWordPanel(int talkId)
    {
        if (talkId == 0)
            return;
        // Called only for what it writes into the shared Dialogue; no panel is created here.
        _ = TalkOfFilm(talkId);
        UIManager.CallPanelFunc<CGPanel>((panel, _) => HideWithoutFilm(panel), null);
    }

    static Dialogue TalkOfFilm(int talkId)
    {
        var talk = Dialogue.getInstance;
        (talk.talkId, talk.isShowCg) = (talkId, true);
        return talk;
    }

    /// <summary>It may come when the film is over.</summary>
    void HideWithoutFilm(PanelLogic panel)
    {
        if (!IsMoviePlaying)
            panel.HideSelf();
    }

    // Sounds

    static string Choose(bool bSex, string[] soundIds) =>
        (bSex && ObjectManager.mRole is { sex: not 1 } && soundIds.Length > 1 ? soundIds[1] : soundIds.FirstOrDefault()) ?? "";

    /// <summary>
    /// With bSex and ids [a, b], a role of sex 1 hears a, another b; without a role, or with one
    /// id, it is a.
    /// </summary>
    void PlaySound(bool bSex, string[] soundIds)
    {
        bHasSound = true;
        SoundControl.PlayObjectAudio(_movie.Alive()?.sceneObject, Choose(bSex, soundIds), bCGAudio: true);
    }

    void StopSound(bool bSex, string[] soundIds)
    {
        SoundControl.StopObjectAudio(_movie.Alive()?.sceneObject, Choose(bSex, soundIds));
        SoundControl.RecoverBGVolume();
    }

    void PlayMusic(string id)
    {
        _hasMusic = true;
        Instance.Get<SoundControl>()?.PlayMusicBg(id);
    }

    /// <summary>
    /// The id isn't used: whatever plays, the scene's music returns now, so LeaveMovie needn't
    /// bring it back unless bHasSound is set.
    /// </summary>
    void StopMusic(string id)
    {
        _hasMusic = false;
        ObjectManager.mRole?.PlayBGSound(bStopBgSound: false);
    }

    /// <summary>The game has no player for these. The film goes on.</summary>
    public void PlayVideo(string name, bool bClickSkip) => LogHelper.Warning($"[CG] the movie {name} is left out");

    // Parts of objects

    /// <summary>What it was like before, for what isn't the film's own.</summary>
    readonly List<(Component Part, bool Before)> _switched = [];

    internal void Switch(Component? part, bool on)
    {
        // A part that is already as asked isn't listed, so each entry stands for a real change.
        if (part == null || part.enabled == on)
            return;
        _switched.Add((part, part.enabled));
        part.enabled = on;
    }

    void SwitchBack()
    {
        // Last first, because a part may be listed twice: on, switched off, then on again gives
        // (true, false), and only backwards does it end at true.
        for (var i = _switched.Count - 1; i >= 0; i--)
            if (_switched[i].Part.Alive() is { } part)
                part.enabled = _switched[i].Before;
        _switched.Clear();
    }
}
