namespace Vela.Client;

/// <summary>Gives an effect, or a part of the interface, an order of its own between the canvases.</summary>
public class UIDepth : Script
{
    [Authored] public int order { get; set; }
    /// <summary>Whether this is a part of the interface, not an effect.</summary>
    [Authored] public bool isUI { get; set; }
    [Authored] public bool isMatchOrder { get; set; }
    /// <summary>How far above <see cref="MatchCanvas"/> it lies.</summary>
    [Authored] public int matchOther { get; set; } = 1;
    [Authored] public Canvas? MatchCanvas { get; set; }

    public void Reset()
    {
        if (isMatchOrder && MatchCanvas.Alive() is { } canvas)
            order = canvas.sortingOrder + matchOther;
        if (isUI)
        {
            var own = sceneObject.GetOrAdd<Canvas>();
            own.overrideSorting = true;
            own.sortingOrder = order;
            return;
        }
        var renderers = new List<Renderer>();
        sceneObject.GetAll(renderers, children: true);
        foreach (var renderer in renderers)
            renderer.sortingOrder = order;
    }

    protected override void FirstFrame() => Reset();
    protected override void Enabled() => Reset();
}
