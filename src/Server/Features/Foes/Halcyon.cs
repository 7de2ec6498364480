namespace Vela.Server;

public sealed partial class ScriptedPlayer // Halcyon, of the other camp
{
    const string Rival = "Halcyon";
    const int Tarn = 12, Stars = 2;

    /// <summary>Far from where people walk.</summary>
    static readonly Vector2 Watch = new(124, 0);

    /// <summary>She would let the hours go round, and watches the flag above the tarn. Whoever wants to fight may fight her, and it is no crime; she doesn't begin.</summary>
    [Command("rival")]
    static void AddRival(Player player) => AddRival(player.Room!, player.Room!.Near(player.Place, 4));

    static void AddRival(Room room, Vector2 place)
    {
        const int mage = 5, woman = 2;
        var halcyon = Add(room, Rival, mage, woman, level: 10);
        halcyon.Object.Set("Nation", Stars); // "Camp" is the side in a battle: whoever has another one is everybody's foe
        halcyon.Object.Set(Mode, (int)Client.PkT.PT_GUILD);
        halcyon.Put(place);
        halcyon._haunt = place;
    }
}
