using System.Buffers;
using System.Globalization;
using System.Text;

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

    /// <summary>
    /// No two names look the same: nothing in it is invisible or turns the line round, each mark has a letter to stand on, there is one way only to write that, and
    /// alphabets whose letters look alike aren't mixed.
    /// </summary>
    static bool IsSeenAsItIs(string name)
    {
        var (hasLetter, alphabet) = (false, Alphabet.Other);
        foreach (var rune in name.EnumerateRunes())
        {
            if (rune == Rune.ReplacementChar || IsPart(rune.Value)) // half a letter becomes that one
                return false;
            if (AlphabetOf(rune.Value) is not Alphabet.Other and var own)
            {
                if (alphabet != Alphabet.Other && alphabet != own)
                    return false;
                alphabet = own;
            }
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

    enum Alphabet { Other, Latin, Greek, Cyrillic }

    static Alphabet AlphabetOf(int letter) => letter switch
    {
        >= 'A' and <= 'Z' or >= 'a' and <= 'z' or >= 0xC0 and <= 0x24F or >= 0x1E00 and <= 0x1EFF => Alphabet.Latin,
        >= 0x370 and <= 0x3FF or >= 0x1F00 and <= 0x1FFF => Alphabet.Greek,
        >= 0x400 and <= 0x52F => Alphabet.Cyrillic,
        _ => Alphabet.Other,
    };

    /// <summary>Accents, sounds of Korean syllables and Japanese marks: the whole has a letter of its own. Variants of a sign look like it.</summary>
    static bool IsPart(int letter) => letter is >= 0x300 and <= 0x36F or >= 0x1100 and <= 0x11FF or 0x3099 or 0x309A or >= 0xFE00 and <= 0xFE0F or >= 0xE0100 and <= 0xE01EF;
}
