namespace Vela.Client;

/// <summary>Whether the player is asked for a lower quality of the picture, and why.</summary>
public sealed class QualityQuestion
{
    public enum Reason { None, Slow, Due }

    /// <summary>What is asked now.</summary>
    public Reason Asked { get; private set; }

    /// <summary>Some seconds were measured. The question stays as long as the pictures are slow.</summary>
    public void Measure(bool isSlow)
    {
        if (isSlow)
            Asked = Reason.Slow;
        else if (Asked == Reason.Slow)
            Asked = Reason.None;
    }

    /// <summary>Who plays at the highest quality is asked now and then, slow or not.</summary>
    public void FallDue()
    {
        if (Asked == Reason.None)
            Asked = Reason.Due;
    }

    /// <summary>The player has answered, and may be asked again; or it isn't to be measured any more.</summary>
    public void End() => Asked = Reason.None;
}
