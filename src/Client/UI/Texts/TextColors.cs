namespace Vela.Client;

/// <summary>
/// The colours of markup by what they mean, as messages and tables write them; <see cref="UIText"/> shows the loud ones calmer. Whole texts
/// are coloured by <see cref="LabelTool"/>.
/// </summary>
public static class TextColors
{
    /// <summary>What can be clicked in a message, and how that looks in the chat.</summary>
    public const string Link = "#0036FF", ShownLink = "#7DB4FF";
    /// <summary>A name or a place that can be clicked.</summary>
    public const string Name = "#00D734";
    /// <summary>Of two values.</summary>
    public const string Less = "#FF0000FF", More = "#00FF00FF";
    /// <summary>Of what something costs.</summary>
    public const string Few = "#ff0000ff", Enough = "#00ff00ff";
    public const string Own = "#33ff00", Others = "#1E3D7C";
    /// <summary>Of the level that a place asks for.</summary>
    public const string LevelTooLow = "#FF0005FF", LevelReached = "#1E3D7CFF";
    /// <summary>In the ranking of a fight.</summary>
    public const string OwnRow = "#FF2C2CFF", OtherRow = "#00D734FF";
    public const string CallForHelp = "#FF0000", Killer = "#AD6E1D", TeamTalk = "#F8835A";
    /// <summary>Of a suit, and of its properties, below the first bound.</summary>
    public const string PlainSuit = "#777777", PlainProperty = "#f20000";
    /// <summary>What a pet has by birth, from fair to brilliant.</summary>
    public const string Fair = "#6BFF8FFF", Mediocre = "#6FCCFFFF", Exceptional = "#FA66FFFF", Outstanding = "#FF8813FF", Brilliant = "#FF2C2CFF";

    public static string Paint(string text, string color) => $"<color={color}>{text}</color>";
}
