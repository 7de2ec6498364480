namespace Vela.Server;

public sealed partial class ScriptedPlayer // dresses up, as players do
{
    /// <summary>By name, so that everybody is known by what he wears. The others are content with their gear.</summary>
    static readonly Dictionary<string, int[]> Favourites = new()
    {
        ["Mira"] = [11511], ["Toren"] = [11502], ["Isolde"] = [11501, 11526], ["Oskar"] = [11503, 11551],
    };

    /// <summary>After its own looks are there.</summary>
    [Entering(6)]
    static void DressUp(Player player)
    {
        if (player is not ScriptedPlayer || !Favourites.TryGetValue(player.Name, out var looks))
            return;
        foreach (var id in looks)
            if (!player.HasLook(id))
            {
                player.AddLook(id);
                player.PutOn(id);
            }
    }
}
