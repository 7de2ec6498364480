namespace Vela.Client;

/// <summary>How many flowers somebody may get; the panel and the server ask the same.</summary>
public static class GiftRules
{
    /// <param name="perDay">So many a player may get on one day; 0 for any number.</param>
    /// <param name="today">So many the friend got today.</param>
    public static int Most(int perDay, int today, int owned) => perDay == 0 ? owned : Math.Clamp(perDay - today, 0, owned);
}
