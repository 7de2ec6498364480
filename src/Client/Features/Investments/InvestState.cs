namespace Vela.Client;

/// <summary>How it stands with one payout of an investment.</summary>
public enum InvestState
{
    /// <summary>The tier is higher by now, and the difference waits.</summary>
    CanFill,
    CanGet,
    /// <summary>Not yet.</summary>
    Disable,
    /// <summary>Its day is over.</summary>
    Miss,
    HasGet,
}
