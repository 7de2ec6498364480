namespace Vela.Client;

/// <summary>An empty board in the world, as on a signpost: a name before it would seem to be written there.</summary>
public sealed class Board : Script
{
    public static readonly List<Board> All = [];

    /// <summary>How high its boards hang, and how far they reach to the sides.</summary>
    [Authored] public float low { get; set; } = 1.1f;
    /// <inheritdoc cref="low"/>
    [Authored] public float high { get; set; } = 1.9f;
    /// <inheritdoc cref="low"/>
    [Authored] public float aside { get; set; } = .9f;

    protected override void Enabled() => All.Add(this);
    protected override void Disabled() => All.Remove(this);
}
