namespace Vela.Client;

/// <summary>Whether the player is asked for a lower quality of the picture: why, and what was answered.</summary>
public sealed class QualityQuestion
{
    public enum Reason { None, Slow, Due }

    /// <summary>What is asked now.</summary>
    public Reason Asked { get; private set; }
    bool _isRefused;

    /// <summary>Some seconds were measured. The question stays as long as the pictures are slow.</summary>
    public void Measure(bool isSlow)
    {
        if (isSlow && !_isRefused)
            Asked = Reason.Slow;
        else if (Asked == Reason.Slow)
            Asked = Reason.None;
    }

    /// <summary>Who plays at the highest quality is asked now and then, slow or not.</summary>
    public void FallDue()
    {
        if (Asked == Reason.None && !_isRefused)
            Asked = Reason.Due;
    }

    /// <summary>Whoever wants it as it is isn't asked again in this run. After a change it may still be too slow.</summary>
    public void Answer(bool isChanged) => (Asked, _isRefused) = (Reason.None, !isChanged);

    /// <summary>It isn't to be measured any more.</summary>
    public void End() => Asked = Reason.None;
}
