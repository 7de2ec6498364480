namespace Vela.Client;

/// <summary>What may be done to refined properties.</summary>
public static class RefineRules
{
    /// <summary>From this colour on a property is worth a question before it is rolled away.</summary>
    public const int FineColor = 3;

    /// <param name="constant">The number that the game's constants name; 0 for none.</param>
    public static int FreeRolls(int constant) => constant == 0 ? 3 : constant;
    /// <inheritdoc cref="FreeRolls"/>
    public static int SlotPrice(int constant) => constant == 0 ? 100 : constant;

    /// <summary>The text that says why another property can't be locked: one that is open must stay free. None when it can.</summary>
    public static string? WhyNotLock(int open, int locked) => open - locked != 1 ? null : open == 1 ? "721" : "712";
}
