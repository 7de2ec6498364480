namespace Vela.Client;

/// <summary>Puts all that is drawn below it at a place in the order of drawing.</summary>
public class UIRenderQueue : Script
{
    [Authored] public int renderQueue { get; set; } = 3000;
    [Authored] public bool runOnlyOnce { get; set; }

    protected override void FirstFrame() => SetRenderQueue();

    public void SetRenderQueue()
    {
        var renderers = new List<Renderer>();
        sceneObject.GetAll(renderers, children: true, inactive: true);
        foreach (var renderer in renderers)
            if (renderer.material.Alive() is { } material)
                material.renderQueue = renderQueue;
        if (runOnlyOnce)
            enabled = false;
    }
}
