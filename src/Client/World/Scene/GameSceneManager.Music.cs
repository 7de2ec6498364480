namespace Vela.Client;

public static partial class GameSceneManager // the music of the scene
{
    static string curBgMusic = "";

    /// <summary>Plays the scene's music. Of several pieces it takes another than the last, and the next one follows by itself.</summary>
    /// <param name="bStopBgSound">What plays is stopped, even if it is the same.</param>
    public static void PlayBgSound(bool bStopBgSound)
    {
        if (Instance.Get<SoundControl>() is not { } sounds || Row is not { } row)
            return;
        var pieces = Array.FindAll(row.bgMusic, static piece => piece.Length > 0); // a list may end with ";"
        Action<AudioClip>? whenItBegins = null;
        var music = pieces.FirstOrDefault("");
        if (pieces.Length > 1)
        {
            music = Array.FindAll(pieces, static piece => piece != curBgMusic) is { Length: > 0 } others ? others[Chance.Range(0, others.Length)] : music;
            whenItBegins = static clip => TimerManager.AddTimer(SoundControl.BGMusicTimer, clip.length, static _ => AsyncTrigger.CreateFrameTrigger(1, PlayNext));
        }
        if (mode == SceneMode.PlunderBattle)
            music = GameConfigManager.GetStrVal("PlunderBG");
        var isGuide = mode != SceneMode.PlunderBattle && bInBattleGuideScene();
        if (isGuide)
            music = "Rain_Loop";
        if (music.Length == 0)
            return;
        if (bStopBgSound)
            sounds.StopMusicBack();
        curBgMusic = music;
        sounds.PlayMusicBg(music, whenItBegins, bCGAudio: !isGuide);
    }

    /// <summary>In the frame after the timer, which is gone only then.</summary>
    static void PlayNext(Args? args) => PlayBgSound(bStopBgSound: true);
}

public partial class CRoleObject
{
    public void PlayBGSound(bool bStopBgSound) => GameSceneManager.PlayBgSound(bStopBgSound);
}
