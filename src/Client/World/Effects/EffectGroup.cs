namespace Vela.Client;

/// <summary>Parts of an effect that only better pictures show: A from high quality on, B from middle quality on, C always.</summary>
public sealed class EffectGroup : Script
{
    static readonly List<ParticleSystem> Particles = [];

    [Authored] public SceneObject[] groupA { get; set; } = [];
    [Authored] public SceneObject[] groupB { get; set; } = [];
    [Authored] public SceneObject[] groupC { get; set; } = [];

    /// <summary>Shows an effect from its beginning, as good as asked; <see cref="GameQuality.NONE"/> as the player has chosen.</summary>
    /// <param name="restart">Else it is only wiped away.</param>
    public static void EffectReset(SceneObject? effect, bool restart, GameQuality quality)
    {
        if (effect == null || effect.Get<EffectGroup>() is not { } group)
            return;
        group.SetGroupByQuality(quality == GameQuality.NONE ? SystemSetting.ImageQuality : quality);
        Particles.Clear();
        effect.GetAll(Particles, children: true, inactive: true);
        foreach (var particles in Particles)
        {
            particles.Stop();
            particles.time = 0;
            if (restart)
                particles.Play(children: false);
            else
                particles.Clear(children: false);
        }
        Particles.Clear();
    }

    public void SetGroupByQuality(GameQuality quality)
    {
        SetGroup(quality >= GameQuality.HIGH, groupA);
        SetGroup(quality >= GameQuality.MIDDLE, groupB);
        SetGroup(true, groupC);
    }

    public static void SetGroup(bool real, SceneObject[] group)
    {
        foreach (var part in group)
            if (part != null && part.activeSelf != real)
                part.SetActive(real);
    }
}

/// <summary>Lets an effect run out before it goes.</summary>
public sealed class EffectFadeOut : Script
{
    [Authored] public ParticleSystem[] particleSystems { get; set; } = [];
    [Authored] public UITweener[] tweeners { get; set; } = [];

    public void BeginFadeOut()
    {
        foreach (var particles in particleSystems)
            particles.Alive()?.Stop(children: false);
        foreach (var tweener in tweeners)
            tweener.Alive()?.PlayForward();
    }

    protected override void Disabled()
    {
        foreach (var tweener in tweeners)
            tweener.Alive()?.ResetToBeginning();
    }
}
