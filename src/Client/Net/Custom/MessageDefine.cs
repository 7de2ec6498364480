namespace Vela.Client;

/// <summary>
/// What custom messages carry: the numbers that say which operation of a feature is meant, states and results,
/// and records for what an answer brings. The server fixes all numbers. They travel as <c>int</c>.
/// </summary>
public static partial class MessageDefine
{
    /// <summary>Slots for rune patterns; the patterns are counted from 1.</summary>
    public const int PatternNum = 8;
}
