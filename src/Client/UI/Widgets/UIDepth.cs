namespace Vela.Client;

/// <summary>Gives an effect, or a part of the interface, an order of its own between the canvases.</summary>
public class UIDepth : Script
{
    /// <summary>Whether the masks above cut the effect.</summary>
    [Authored] public bool maskable { get; set; }
    [Authored] public int order { get; set; }
    /// <summary>Whether this is a part of the interface, not an effect.</summary>
    [Authored] public bool isUI { get; set; }
    [Authored] public bool isMatchOrder { get; set; }
    /// <summary>How far above <see cref="MatchCanvas"/> it lies.</summary>
    [Authored] public int matchOther { get; set; } = 1;
    [Authored] public Canvas? MatchCanvas { get; set; }

    /// <summary>Takes the order on, after a change of it or of the canvas.</summary>
    public void Reset()
    {
        if (isMatchOrder && MatchCanvas.Alive() is { } canvas)
            order = canvas.sortingOrder + matchOther;
        if (isUI)
        {
            var own = Get<Canvas>() ?? NewCanvas();
            own.overrideSorting = true;
            own.sortingOrder = order;
            return;
        }
        foreach (var renderer in Renderers())
            renderer.sortingOrder = order;
        RecalculateMasking();
    }

    /// <summary>What could be clicked before can still be clicked.</summary>
    Canvas NewCanvas()
    {
        var above = GetInParent<CanvasRaycaster>();
        var canvas = sceneObject.Add<Canvas>();
        if (above is not null && Get<CanvasRaycaster>() is null)
            sceneObject.Add<CanvasRaycaster>().enabled = above.enabled;
        return canvas;
    }

    List<Renderer> Renderers()
    {
        var renderers = new List<Renderer>();
        sceneObject.GetAll(renderers, children: true, inactive: true);
        return renderers;
    }

    /// <summary>Has the effect drawn only within the masks above it, up to its canvas.</summary>
    public void RecalculateMasking()
    {
        if (isUI || !maskable)
            return;
        var boundary = MatchCanvas.Alive() ?? UIMask.DrawerOf(transform);
        for (var t = transform.parent; t is not null; t = t.parent)
        {
            if (t.sceneObject.Get<UIMask>() is { IsActive: true } mask)
                mask.CutEffects();
            if (t == boundary.Alive()?.transform)
                break;
        }
        var inside = (1 << Mask.Depth(transform, boundary.Alive()?.transform)) - 1;
        foreach (var renderer in Renderers())
            foreach (var material in renderer.materials)
                if (material != null)
                    SetMaterial(material, inside, (int)StencilAction.Keep, (int)Compare.Equal, inside, 0);
    }

    public void SetMaterial(Material mat, int stencilID, int operation, int compareFunction, int readMask, int writeMask)
    {
        mat.SetFloat("_Stencil", stencilID);
        mat.SetFloat("_StencilOp", operation);
        mat.SetFloat("_StencilComp", compareFunction);
        mat.SetFloat("_StencilReadMask", readMask);
        mat.SetFloat("_StencilWriteMask", writeMask);
    }

    protected override void FirstFrame() => Reset();

    protected override void Enabled() => Reset();

    protected override void ParentChanged() => RecalculateMasking();
}
