namespace Vela.Client;

public partial class CGameObject // what is heard of it
{
    /// <summary>It is silent: a film begins, for one.</summary>
    public virtual void StopAudio()
    {
        SoundControl.RemoveAudio(mVisualTrans.Alive()?.sceneObject);
        SoundControl.RemoveAudio(mFBX);
    }
}

public partial class CRoleObject
{
    // The role's steps are heard from the timelines of its animations; this name is that of silence.
    public const string FOOT = "NoSound", ROLE = FOOT, WATER = FOOT, NOSOUND = FOOT;

    int lastNpcSoundIdx = -1;

    public string GetFootSoundId() => InDownStage ? ROLE : IsInFly ? NOSOUND : FOOT;

    /// <summary>The role's feet after a change of its shape.</summary>
    public void PlayFootSound()
    {
        if (mDynamicUnit is { moving: true } && !IsPlaySkill)
            SoundControl.PlayObjectFootAudio(mAudioSource, GetFootSoundId());
        else
            SoundControl.StopObjectFootAudio(mAudioSource);
    }

    public override void StopAudio()
    {
        base.StopAudio();
        SoundControl.StopObjectFootAudio(mAudioSource);
    }

    /// <summary>A villager greets the role, each time in other words than the last.</summary>
    public void PlayNpcRandomSound(string npc)
    {
        if (TemplateManager.GetTemplateData<NpcSoundsData>()?.GetTemplate(npc, allowNull: true) is not { soundId: var sounds })
            return;
        var index = Chance.Range(0, sounds.Length);
        if (index == lastNpcSoundIdx)
            index = (index + 1) % sounds.Length;
        lastNpcSoundIdx = index;
        SoundControl.PlayObjectAudio(mFBX, sounds[index], bCGAudio: false);
    }
}
