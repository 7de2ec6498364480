/*
 * Wraps texts in markup by joining strings, without keeping any state. The colour methods put an
 * opening tag before the text and a closing one after it; Quality and GetStringColorByType choose
 * among them by number. The style methods write square-bracket tags, and the combined ones call
 * two of them, one inside the other. Markup that a text already holds is kept as it is, so a
 * result can be wrapped again.
 */
namespace Vela.Client;

/// <summary>Wraps texts in markup: a colour for each meaning, and styles.</summary>
public static class LabelTool
{
    const string End = "</color>";

    /// <summary>
    /// These are only the opening tags: whoever uses one directly has to add the closing tag too.
    /// Being constants, they are copied into assemblies compiled against them, so after a change of
    /// colour those have to be built again.
    /// </summary>
    public const string black = "<color=#000000>", white = "<color=#FFFFFF>", green = "<color=#00D734>", blue = "<color=#0871FE>", purple = "<color=#9B20D0>",
        orange = "<color=#E67200>", red = "<color=#ff0000>", yellow = "<color=#ffd400>", grey = "<color=#777777>", whiteGrey = "<color=#3F4747>",
        pink = "<color=#ff6f6f>", teamMemberName = "<color=#DADBDBFF>", battleBlue = "<color=#44B1ED>", battleGreen = "<color=#6FD34D>",
        battleRed = "<color=#DC2C10>", battleYellow = "<color=#FEDF9E>", equipWhite = "<color=#3f3747>", equipWhiteGrey = "<color=#878888>";

    public static string BlackString(string text) => black + text + End;
    public static string WhiteString(string text) => white + text + End;
    public static string GreenString(string text) => green + text + End;
    public static string BlueString(string text) => blue + text + End;
    public static string PurpleString(string text) => purple + text + End;
    public static string OrangeString(string text) => orange + text + End;
    public static string RedString(string text) => red + text + End;
    public static string YellowString(string text) => yellow + text + End;
    public static string GreyString(string text) => grey + text + End;
    public static string PinkString(string text) => pink + text + End;
    public static string White(string text) => white + text + End;
    public static string WhiteGrey(string text) => whiteGrey + text + End;
    public static string TeamMemberName(string text) => teamMemberName + text + End;
    public static string EquipWhiteString(string text) => equipWhite + text + End;
    public static string EquipWhiteGreyString(string text) => equipWhiteGrey + text + End;
    public static string BattleBlue(string text) => battleBlue + text + End;
    public static string BattleGreen(string text) => battleGreen + text + End;
    public static string BattleRed(string text) => battleRed + text + End;
    public static string BattleYellow(string text) => battleYellow + text + End;
    public static string HeadPickCopper(string text) => "<color=#F9EE8E>" + text + End;
    public static string HeadPickGold(string text) => "<color=#FFFBDC>" + text + End;
    public static string HeadPickExp(string text) => "<color=#95F98E>" + text + End;

    /// <summary>In the colour of an item's quality.</summary>
    public static string Quality(string text, int quality) => quality switch
    {
        1 => GreenString(text),
        2 => BlueString(text),
        3 => PurpleString(text),
        4 => OrangeString(text),
        5 => RedString(text),
        6 => PinkString(text),
        _ => WhiteString(text),
    };

    /// <summary>
    /// An unknown type gives null, where Quality falls back to white: type 2 gives yellow text,
    /// type 4 gives null, so callers have to handle that.
    /// </summary>
    public static string? GetStringColorByType(string text, int type) => type switch
    {
        1 => BlueString(text),
        2 => YellowString(text),
        3 => RedString(text),
        _ => null,
    };

    public static string Bold(string text) => $"[b]{text}[/b]";
    public static string Italic(string text) => $"[i]{text}[/i]";
    public static string Underline(string text) => $"[u]{text}[/u]";
    public static string Strikethrough(string text) => $"[s]{text}[/s]";
    /// <summary>
    /// The inner call closes first, which keeps the tags nested: "Hi" becomes "[i][b]Hi[/b][/i]".
    /// </summary>
    public static string BoldItalic(string text) => Italic(Bold(text));
    public static string BoldUnderline(string text) => Underline(Bold(text));
    public static string BoldStrikethrough(string text) => Strikethrough(Bold(text));
    public static string ItalicUnderline(string text) => Italic(Underline(text));
    public static string ItalicStrikethrough(string text) => Italic(Strikethrough(text));
    /// <summary>
    /// The underline lies inside the link: link "a" with text "b" gives "[url=a][u]b[/u][/url]".
    /// </summary>
    public static string Url(string link, string text) => $"[url={link}]{Underline(text)}[/url]";
    public static string SkillDesString(string text) => "[CA2700]" + text + End;
    /// <summary>
    /// Each part has to be from 0 to 255, or the colour gets more than six digits: "Hi" with 255,
    /// 128, 0 gives "[FF8000]Hi[-]".
    /// </summary>
    public static string CustomString(string text, int r, int g, int b) => $"[{Decimal2Hexadecimal(r)}{Decimal2Hexadecimal(g)}{Decimal2Hexadecimal(b)}]{text}[-]";
    /// <summary>
    /// X2 pads to two digits but cuts nothing off: 10 gives "0A", 256 gives "100".
    /// </summary>
    public static string Decimal2Hexadecimal(int value) => value.ToString("X2");
    public static Color RandowColor() => new(Chance.Range(0f, 1), Chance.Range(0f, 1), Chance.Range(0f, 1));
}
