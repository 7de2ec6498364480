using System.Buffers;
using System.Globalization;
using System.Text;
using Vela.Client;

namespace Vela.Server;

/// <summary>What players may call roles, teams and guilds.</summary>
static class Names
{
    const int Longest = 24;

    /// <summary>Lists and links part at these.</summary>
    static readonly SearchValues<char> Separators = SearchValues.Create(",;:<>[]{}");

    /// <summary>What nobody sees, besides what its kind says so of.</summary>
    static readonly SearchValues<char> Unseen = SearchValues.Create("\u115F\u1160\u17B4\u17B5\u180B\u180C\u180D\u180F\u2800\u3164\uFFA0");

    static readonly Lazy<string[]> Forbidden = new(FilterManager.Read);

    /// <summary>Guilds may have several words.</summary>
    public static bool IsAllowedForGuild(string name) => name.Length <= Longest && Array.TrueForAll(name.Split(' '), IsAllowed);

    public static bool IsAllowed(string name) =>
        name.Length is > 0 and <= Longest && !name.AsSpan().ContainsAny(Separators) && !name.Contains(MessageHandler.SYSTEMREDPACKET) // which is the game itself
        && IsSeenAsItIs(name) && !Array.Exists(Forbidden.Value, word => name.Contains(word, StringComparison.OrdinalIgnoreCase));

    /// <summary>No two names look the same: nothing in it is invisible or turns the line round, each mark has a letter to stand on, and there is one way only to write that.</summary>
    static bool IsSeenAsItIs(string name)
    {
        var hasLetter = false;
        foreach (var rune in name.EnumerateRunes())
        {
            if (rune == Rune.ReplacementChar || IsPart(rune.Value)) // half a letter becomes that one
                return false;
            switch (Rune.GetUnicodeCategory(rune))
            {
                case UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned
                    or UnicodeCategory.SpaceSeparator or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator:
                case UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark when !hasLetter:
                    return false;
            }
            hasLetter = true;
        }
        return !name.AsSpan().ContainsAny(Unseen);
    }

    /// <summary>Accents, sounds of Korean syllables and Japanese marks: the whole has a letter of its own. Variants of a sign look like it.</summary>
    static bool IsPart(int letter) => letter is >= 0x300 and <= 0x36F or >= 0x1100 and <= 0x11FF or 0x3099 or 0x309A or >= 0xFE00 and <= 0xFE0F or >= 0xE0100 and <= 0xE01EF;
}
