namespace Vela.Server;

public sealed partial class ScriptedPlayer // Halcyon, of the other camp
{
    const string Rival = "Halcyon";
    const int Tarn = 12, Stars = 2;

    static readonly Vector2 Watch = new(12, -32);

    /// <summary>She would let the hours go round, and watches the flag by the tarn. Whoever is of another camp may fight her; she doesn't begin.</summary>
    [Command("rival")]
    static void AddRival(Player player) => AddRival(player.Room!, player.Room!.Near(player.Place, 4));

    static void AddRival(Room room, Vector2 place)
    {
        const int mage = 5, woman = 2;
        var halcyon = Add(room, Rival, mage, woman, level: 9);
        halcyon.Object.Set("Camp", Stars);
        halcyon.Put(place);
    }
}
