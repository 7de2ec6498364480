namespace Vela.Client;

/// <summary>Has some renderers draw one after the other.</summary>
public sealed class RenderQueueKeeper : Script
{
    /// <summary>The first one draws first.</summary>
    [Authored] public Renderer?[] ascArray { get; set; } = [];
    [Authored] public bool runOnlyOnce { get; set; } = true;
    /// <summary>Others that share the materials keep their places.</summary>
    [Authored] public bool instanceMaterial { get; set; } = true;

    protected override void FirstFrame()
    {
        var last = -1;
        foreach (var one in ascArray)
        {
            if ((instanceMaterial ? one.Alive()?.material : one.Alive()?.sharedMaterial) is not { } material)
                continue;
            var own = material.renderQueue >= 0 ? material.renderQueue : Shader.Find(material.shader)?.RenderQueue ?? 0;
            last = own > last ? own : last + 1;
            if (last != own)
                material.renderQueue = last;
        }
        if (runOnlyOnce)
            enabled = false;
    }
}
