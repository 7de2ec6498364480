using System.Buffers;
using Vela.Client;

namespace Vela.Server;

/// <summary>What players may call roles, teams and guilds.</summary>
static class Names
{
    const int Longest = 24;

    /// <summary>Lists and links part at these.</summary>
    static readonly SearchValues<char> Separators = SearchValues.Create(",;:<>[]{}");

    static readonly Lazy<string[]> Forbidden = new(FilterManager.Read);

    /// <summary>Guilds may have several words.</summary>
    public static bool IsAllowedForGuild(string name) => name.Length <= Longest && Array.TrueForAll(name.Split(' '), IsAllowed);

    public static bool IsAllowed(string name) =>
        name.Length is > 0 and <= Longest && !name.AsSpan().ContainsAny(Separators) && !name.Contains(MessageHandler.SYSTEMREDPACKET) // which is the game itself
        && !name.Any(static c => char.IsControl(c) || char.IsWhiteSpace(c)) && !Array.Exists(Forbidden.Value, word => name.Contains(word, StringComparison.OrdinalIgnoreCase));
}
