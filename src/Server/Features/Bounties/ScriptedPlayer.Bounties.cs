namespace Vela.Server;

public sealed partial class ScriptedPlayer // reads the board
{
    /// <summary>Those whom everybody hunts stay where they like to be.</summary>
    internal static (int Scene, Vector2 Place)? LairOf(string name) => name switch { Robber => (Meadow, Haunt), Rival => (Tarn, Watch), _ => null };

    /// <summary>Whoever is hunted for gold is ready for the hunter, and takes it easy again when that is over.</summary>
    internal static void ExpectHunters(World world)
    {
        foreach (var foe in world.Players.OfType<ScriptedPlayer>().Where(static player => LairOf(player.Name) is not null).ToArray())
        {
            var level = world.Players.Where(player => player is not ScriptedPlayer && world.Bounties.HuntOf(player)?.Target.Uid == foe.Uid)
                .Select(static hunter => hunter.Level).Append(foe._usualLevel).Max();
            if (foe.Level == level)
                continue;
            foe.Object.Set("Level", level);
            foe.UpdateAttributes();
            if (!foe.IsDead)
                foe.Object.Set("HP", foe.MaxHP);
        }
    }

    /// <summary>A player has set a bounty: after a moment somebody takes it.</summary>
    internal static void Notice(World world, Bounty bounty) => world.After(9 + 9 * world.Random.NextDouble(), () => Hunt(world, bounty));

    /// <summary>Whoever hunts for it, or does so from now on. None of them hunts for real players.</summary>
    internal static ScriptedPlayer? Hunt(World world, Bounty bounty)
    {
        var free = world.Players.OfType<ScriptedPlayer>().Where(player => LairOf(player.Name) is null && !player.IsDead).ToArray();
        if (bounty.State != MyWantedItemData.Running || !IsCalled(bounty.Target.Uid) || free.Length == 0)
            return null;
        if (Array.Find(free, bounty.IsHuntedBy) is not { } hunter)
        {
            free = Array.FindAll(free, player => player.Name != bounty.Target.Name && world.Bounties.HuntOf(player) is null);
            if (free.Length == 0)
                return null;
            hunter = free[world.Random.Next(free.Length)];
            hunter.BeginHunt(bounty);
        }
        world.After(60 + 40 * world.Random.NextDouble(), () => hunter.Win(bounty));
        return hunter;
    }

    /// <summary>It goes there and gets the better of the hunted one.</summary>
    internal void Win(Bounty bounty)
    {
        if (bounty.State != MyWantedItemData.Running || !bounty.IsHuntedBy(this))
            return;
        if (World.Bounties.Find(bounty.Target) is not ScriptedPlayer { IsDead: false, Room: { } room } target)
        {
            Earn(bounty);
            return;
        }
        const float reach = 2;
        if (Room == room)
            Put(room.Beside(target, reach));
        target.Die(this);
    }
}
