namespace Vela.Client;

/// <summary>Shows the wings on whose object it lies, and has them fade out and come back. With the timer they do so by turns.</summary>
public sealed class WingBehavior : Script
{
    const string Vanishing = "effect2", Appearing = "effect3";

    readonly List<Renderer> renderArray = [];
    readonly List<ParticleSystem> psArray = [];

    string SHOWWINGTIMER = "ShowWing", HIDEWINGTIMER = "HideWing";

    public bool isShowWing { get; private set; } = true;

    protected override void Created()
    {
        (SHOWWINGTIMER, HIDEWINGTIMER) = (SHOWWINGTIMER + InstanceId, HIDEWINGTIMER + InstanceId);
        sceneObject.GetAll(renderArray, children: true, inactive: true);
    }

    /// <param name="needTimer">They are wings of somebody who stands on the ground. There they stay in sight.</param>
    public static void ShowWing(SceneObject? wing, bool needTimer) => wing.Alive()?.GetOrAdd<WingBehavior>().ShowWing(needTimer: false);

    public static void HideWing(SceneObject? wing, bool needTimer) => wing.Alive()?.GetOrAdd<WingBehavior>().HideWing(needTimer);

    /// <param name="needTimer">They vanish again after a while.</param>
    public void ShowWing(bool needTimer)
    {
        const int seconds = 5;
        if (!isShowWing)
        {
            EffectNode.RemoveEffect(sceneObject, Vanishing);
            RenderPause(false);
            EffectNode.ShowEffect(sceneObject, Appearing, () => EffectPause(false));
        }
        isShowWing = true;
        Repeat(needTimer ? SHOWWINGTIMER : "", seconds, () => HideWing(true));
    }

    /// <param name="needTimer">They come back after a while.</param>
    public void HideWing(bool needTimer)
    {
        if (isShowWing)
        {
            EffectNode.RemoveEffect(sceneObject, Appearing);
            EffectPause(true);
            EffectNode.ShowEffect(sceneObject, Vanishing, () => RenderPause(true));
        }
        isShowWing = false;
        Repeat(needTimer ? HIDEWINGTIMER : "", Chance.Range(8, 10), () => ShowWing(true));
    }

    void Repeat(string timer, int seconds, Action next)
    {
        TimerManager.Destroy(SHOWWINGTIMER);
        TimerManager.Destroy(HIDEWINGTIMER);
        if (timer.Length > 0)
            TimerManager.AddTimer(timer, seconds, _ =>
            {
                if (this.IsAlive())
                    next();
            });
    }

    /// <summary>Stops what sparkles on them, or starts it anew.</summary>
    public void EffectPause(bool real)
    {
        sceneObject.GetAll(psArray, children: true, inactive: true);
        foreach (var particles in psArray)
        {
            particles.Stop();
            if (!real)
                particles.Play();
        }
        psArray.Clear();
    }

    public void RenderPause(bool real)
    {
        foreach (var renderer in renderArray)
            renderer.enabled = !real;
    }

    protected override void Destroyed()
    {
        TimerManager.Destroy(SHOWWINGTIMER);
        TimerManager.Destroy(HIDEWINGTIMER);
    }
}
