namespace Vela.Client;

/// <summary>What films want to hear from the figures that play in them.</summary>
public sealed class SequenceDelegate
{
    public Action<ClipEvent>? mPlayEffectDelegate { get; set; }
}
