namespace Vela.Client;

/// <summary>Something on a figure that dissolves and comes together again, with all that sparkles on it.</summary>
public abstract class Ornament : Script
{
    const string Vanishing = "effect2", Appearing = "effect3";

    readonly List<Renderer> renderArray = [];
    readonly List<ParticleSystem> psArray = [];

    protected bool IsShown { get; private set; } = true;

    protected override void Created()
    {
        sceneObject.GetAll(renderArray, children: true, inactive: true);
        RenderPause(!IsShown);
    }

    protected void Appear()
    {
        if (IsShown)
            return;
        IsShown = true;
        EffectNode.RemoveEffect(sceneObject, Vanishing);
        RenderPause(false);
        EffectNode.ShowEffect(sceneObject, Appearing, () => EffectPause(false));
    }

    protected void Vanish()
    {
        if (!IsShown)
            return;
        IsShown = false;
        if (!sceneObject.activeInHierarchy) // nobody sees it go
        {
            RenderPause(true);
            return;
        }
        EffectNode.RemoveEffect(sceneObject, Appearing);
        EffectPause(true);
        EffectNode.ShowEffect(sceneObject, Vanishing, () => RenderPause(true));
    }

    /// <summary>Stops what sparkles on it, or starts it anew.</summary>
    public void EffectPause(bool real)
    {
        sceneObject.GetAll(psArray, children: true, inactive: true);
        foreach (var particles in psArray)
        {
            particles.Stop();
            particles.time = 0;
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

    /// <summary>The next one who wears it sees all of it.</summary>
    protected override void Disabled()
    {
        IsShown = true;
        RenderPause(false);
    }
}
