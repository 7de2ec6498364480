namespace Vela.Client;

/// <summary>A ring on the ground that fills while one had better leave it.</summary>
public sealed class AlertEffectHelper : Script
{
    [Authored] public Color color { get; set; } = new(1, 0, 0, 1);
    /// <summary>Seconds until it is full, and that it then stays.</summary>
    [Authored] public float alertTime { get; set; } = 3;
    /// <inheritdoc cref="alertTime"/>
    [Authored] public float fadeoutTime { get; set; } = 2;
    [Authored] public float radius { get; set; } = .5f;

    float elapsed;
    bool playing;
    Material? material;
    Transform? childTrans;

    protected override void Created()
    {
        if (GetInChildren<Renderer>() is { } ring)
            (material, childTrans) = (ring.material, ring.transform);
    }

    [Operation]
    public void Replay()
    {
        if (material.Alive() is not { } look)
            return;
        look.SetColor("_Color", color);
        look.SetFloat("_Scale", 0);
        childTrans!.localScale = new(2 * radius, 2 * radius, 1);
        (elapsed, playing) = (0, true);
    }

    protected override void Frame()
    {
        if (!playing)
            return;
        elapsed += Clock.Delta;
        material.Alive()?.SetFloat("_Scale", Math.Clamp(elapsed / alertTime, 0, 1));
        playing = elapsed <= fadeoutTime + alertTime;
    }
}
