namespace Vela.Server;

public sealed partial class ScriptedPlayer // stands in for somebody
{
    /// <summary>What others see of a role, and what it fights with.</summary>
    static readonly string[] Looks = ["Hair", "Cloth", "Weapon", "Wing", "RebirthShowId", "VipLevel", "TrainStateLevel"],
        Powers = ["Attack", "Defend", "Hit", "Miss", "FinalAttack", "FinalDefend", .. Attributes.Plain];

    /// <summary>
    /// Somebody fights in the place of another, who may be away or busy, and looks like him. A role that somebody plays lends it its strength; all others are as strong as
    /// players of their level.
    /// </summary>
    public static ScriptedPlayer Likeness(Profile of, Room room, Tactics tactics, Vector2 place, int side)
    {
        var player = new ScriptedPlayer(room.World);
        player.Create(of.Name, of.Object.Int("Job"), of.Object.Int("Sex"));
        player.Object.Set("Uid", $"likeness-{room.World.NewCast():x}"); // nobody means it who means the other one
        player.Object.SetWide("GuildName", of.Object.Text("GuildName"));
        player.Object.Set("Level", of.Level);
        player.Object.Set("Camp", side);
        player.RememberPlayers();
        player.Prepare();
        player.JoinBattle(room, tactics);
        player.Enter(room, place, Direction(place, Vector2.Zero));
        foreach (var look in Looks)
            if (of.Object.FindProp(look))
                player.Object.Set(look, of.Object.Int(look));
        if (!of.IsScripted)
        {
            foreach (var power in Powers)
                player.Object.Set(power, of.Object.Int(power));
            player.Object.Set("MaxHP", Math.Max(1, of.Object.Long("MaxHP")));
        }
        player.Object.Set("HP", player.MaxHP);
        player.OnReady();
        return player;
    }

    /// <summary>What its power is in battle, where it wears all that its level allows.</summary>
    internal static int PowerInBattle(Profile of, float gear) => of.IsScripted ? PowerWith(of, gear) : of.Object.Int("BattleAbility");

    /// <summary>For how many plain suits of the own level somebody's power would do.</summary>
    internal static float GearIn(Profile of) => (float)(of.Object.Int("BattleAbility") - PowerWith(of, 0)) / Math.Max(1, PowerWith(of, 1) - PowerWith(of, 0));

    static int PowerWith(Profile of, float gear)
    {
        var (level, build) = (of.Level, BuildOf(of.Object.Int("Job")));
        var (health, attack, defence) = (gear * Math.Max(0, 35 * level - 60), gear * Math.Max(8, 5 * level - 12), gear * Math.Max(0, 2 * level - 3));
        return (int)(((160 + 45 * level) * build.Health + health) / 5 + ((22 + 7 * level) * build.Attack + attack) * 4 + ((3 + 2 * level) * build.Defence + defence) * 4);
    }
}
