namespace Vela.Client;

/// <summary>Something in a scene that is heard once, some seconds after it appeared.</summary>
public sealed class SceneSoundPlay : Script
{
    /// <summary>The number of a sound, or the name of its file.</summary>
    [Authored] public string mstrSoundID { get; set; } = "";
    /// <summary>Seconds.</summary>
    [Authored] public float mfDelay { get; set; }

    protected override void Frame()
    {
        if (mfDelay > 0)
        {
            mfDelay -= Clock.Delta;
            return;
        }
        StartSound();
        Destroy(this);
    }

    public void StartSound() => SoundControl.PlayObjectAudio(sceneObject, mstrSoundID, bCGAudio: false);
}
