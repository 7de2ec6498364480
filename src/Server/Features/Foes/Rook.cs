namespace Vela.Server;

public sealed partial class ScriptedPlayer // Rook, everybody's foe
{
    const string Robber = "Rook";
    const int Meadow = 11;
    const float Sight = 14;

    static readonly Vector2 Haunt = new(38, -14);

    /// <summary>He lies in wait by the road, and lets peaceful people pass.</summary>
    [Command("rook [LEVEL]")]
    static void AddRook(Player player, int level = RookLevel) => AddRook(player.Room!, player.Room!.Near(player.Place, 4), level);

    static void AddRook(Room room, Vector2 place, int level)
    {
        const int archer = 4, man = 1;
        var rook = Add(room, Robber, archer, man, level);
        rook.Put(place);
        rook._haunt = place;
        rook.Object.Set(Mode, (int)Client.PkT.PT_KILL_ALL);
        rook.Object.Set(Crimes, 90);
        rook.Object.Set(CrimeState, Red);
    }

    internal static bool IsRobber(Player player) => player is ScriptedPlayer { Name: Robber };

    /// <summary>Where it lives, if that is another place than the village.</summary>
    Vector2? _haunt;

    /// <summary>Somebody who wants to fight is always welcome to him.</summary>
    void FindVictim()
    {
        if (_prey is Player before && !WantsToFight(before))
            _prey = null;
        if (Name == Robber)
            _prey = _prey as Player ?? Room!.Players.Where(player => WantsToFight(player) && DistanceTo(player) < Sight && IsEnemy(player)).MinBy(DistanceTo) ?? _prey;
    }

    static bool WantsToFight(Player player) => player.Object.Int(Mode) != 0 && !player.IsDead;
}
