/*
 * Makes a fighter for one battle from a fixed list of names, jobs and sexes, and sends it straight
 * into the room through GoToBattle.
 */
namespace Vela.Server;

public sealed partial class ScriptedPlayer // comes from another server
{
    static readonly (string Name, int Job, int Sex)[] Strangers =
        [("Orla", 4, 2), ("Tibor", 1, 1), ("Wynne", 5, 2), ("Ferrin", 4, 1), ("Maud", 1, 2), ("Asger", 5, 1), ("Linnea", 4, 2), ("Corwin", 1, 1), ("Sunniva", 5, 2), ("Evander", 4, 1)];

    /// <summary>Somebody whom nobody here knows, and who is gone afterwards.</summary>
    public static ScriptedPlayer FromAfar(Room room, int level, Tactics tactics, Vector2 place, int side)
    {
        var (name, job, sex) = Strangers[room.World.Random.Next(Strangers.Length)];
        var stranger = new ScriptedPlayer(room.World);
        stranger.Create(name, job, sex);
        // Names can come up twice, so the Uid is built from a new cast number in hex: 255 gives
        // "afar-ff".
        stranger.Object.Set("Uid", $"afar-{room.World.NewCast():x}");
        stranger.RememberPlayers();
        stranger.Prepare();
        // Comes last, as it enters the room with the character made ready above.
        stranger.GoToBattle(room, level, tactics, place, side);
        return stranger;
    }
}
