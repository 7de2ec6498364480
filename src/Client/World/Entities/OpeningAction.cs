namespace Vela.Client;

/// <summary>What doesn't fall when its time has come, but opens: a chest plays its timeline.</summary>
public sealed class OpeningAction : DeadAction
{
    protected override void Disabled() => Rever(); // the next one stands there shut

    public override void Break() => SetOpen(true);

    public override void Rever()
    {
        SetOpen(false);
        if (Get<ClipPlayer>() is { } player && player.Play()) // its first moment: shut
            player.Stop();
    }

    void SetOpen(bool open)
    {
        if (Get<AnimEventControl>() is { } timeline)
            timeline.enabled = open;
    }
}
