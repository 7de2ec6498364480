/*
 * Posts a letter to a player with a client when the store's file was found damaged, once per Uid
 * for each World.
 */
using System.Globalization;

namespace Vela.Server;

/// <summary>Players learn why something is missing: the world's file was damaged.</summary>
static class Recovery
{
    const string FromCopy = "16005", Anew = "16006";

    [Ready]
    static void Tell(Player player)
    {
        // Add comes last, so whoever has no client yet isn't marked as told.
        if (!player.HasClient || player.World.Store.BackFrom is not { } time || !player.World.KnowLoss.Add(player.Uid))
            return;
        var letter = time == default ? Anew : FromCopy;
        player.Post("Tib", letter, $"{letter},{player.Name},{time.ToString("d MMMM HH:mm", CultureInfo.InvariantCulture)}");
    }
}

public sealed partial class World
{
    internal HashSet<string> KnowLoss { get; } = [];
}
