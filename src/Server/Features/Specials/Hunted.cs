/*
 * Keeps bosses in their scenes while their activity runs. SetOut brings one room in line with the
 * activities: it removes living bosses of those that aren't running and adds missing ones of those
 * that are. It runs when a player enters, from Changed, and some time after a fall. Fell gives the
 * items, stores the time of return in the run's Together and tells clients; IsAway reads that time
 * for both SetOut and the page.
 */
using System.Globalization;
using static Vela.Client.OPActivityType;

namespace Vela.Server;

/// <summary>
/// Bosses that are there for some days, one for each step of levels. <see cref="SpecialEntryTpl.Shows"/> says who and where: "NPC,SCENE,X,Z"; the game has these NPCs for nothing else.
/// Some minutes after one has fallen it is back.
/// </summary>
static class Hunted
{
    const int SecondsAway = 300;

    readonly record struct Spot(int Npc, int Scene, float X, float Z);

    /// <summary>
    /// "4001,12,30.5,18" is NPC 4001 in scene 12 at X 30.5, Z 18; any other number of parts throws.
    /// </summary>
    static Spot PlaceOf(SpecialEntryTpl boss) => boss.Shows.Split(',') is [var npc, var scene, var x, var z]
        ? new(int.Parse(npc), int.Parse(scene), float.Parse(x, CultureInfo.InvariantCulture), float.Parse(z, CultureInfo.InvariantCulture))
        : throw new FormatException($"special activity {boss.Activity}: \"{boss.Shows}\" is no boss with its place");

    static string BackAt(SpecialEntryTpl boss) => $"back{boss.Index}";
    /// <summary>
    /// The stored time is that of the return, in milliseconds. A fall at 1,000,000 stores
    /// 1,300,000; here 1300 - 300 gives 1000, the second of the fall, from which the 300 seconds
    /// are measured. No entry counts as 0.
    /// </summary>
    static bool IsAway(World world, SpecialRun run, SpecialEntryTpl boss) => !world.IsOver(run.Together.GetValueOrDefault(BackAt(boss)) / 1000 - SecondsAway, SecondsAway);

    [Special(OPACTIVITY_TYPE_LIMIT_BOSS)]
    static OPADataBase Describe(Player player, SpecialRun run) => new OPALimitBossData
    {
        dicBossItemInfos = run.Entries.ToDictionary(static boss => boss.Index, boss => PlaceOf(boss) is var place ? new OPALimitBossData.BossItemInfo
        {
            Index = boss.Index, BossID = place.Npc.ToString(), Level = boss.Level, SceneID = place.Scene, PosX = place.X, PosZ = place.Z, Reward = boss.Items, BossState = IsAway(player.World, run, boss) ? 1 : 0,
        } : null!),
    };

    /// <summary>Whoever comes into a scene finds there who should be.</summary>
    [Deed]
    static void Place(Player player, Visit visit) => SetOut(visit.Room);

    /// <summary>They come, and go, under the eyes of those who are there.</summary>
    internal static void Changed(World world)
    {
        // OfType drops players who are in no room, and Distinct handles a room once however many
        // are in it.
        foreach (var room in world.Players.Where(static player => player.HasClient).Select(static player => player.Room).OfType<Room>().Distinct().ToArray())
            SetOut(room);
    }

    static void SetOut(Room room)
    {
        // The array is made first because Leave changes who is in the room. This pass precedes the
        // next, so an NPC that a running activity also names is set out again.
        foreach (var over in room.World.Rows<SpecialRun>().Where(static run => run.Kind.Type == OPACTIVITY_TYPE_LIMIT_BOSS && run.State != OPActivityState.OPA_STATE_BEGIN))
            foreach (var npc in room.Actors.OfType<Npc>().Where(npc => !npc.IsDead && over.Entries.Any(boss => PlaceOf(boss).Npc == npc.Kind.ID)).ToArray())
                room.Leave(npc);
        // A living NPC of the same kind keeps a second from being added, so SetOut can be called
        // repeatedly.
        foreach (var run in Specials.Running(room.World, OPACTIVITY_TYPE_LIMIT_BOSS))
            foreach (var boss in run.Entries)
                if (PlaceOf(boss) is var place && place.Scene == room.Kind.ID && !IsAway(room.World, run, boss) && !room.Actors.OfType<Npc>().Any(npc => npc.Kind.ID == place.Npc && !npc.IsDead))
                    Npc.Add(room, place.Npc, new(place.X, place.Z));
    }

    /// <summary>It brings what the page promises, besides what it leaves.</summary>
    [Deed]
    static void Fell(Player player, Victory victory)
    {
        if (victory.Loser is not Npc loser)
            return;
        foreach (var run in Specials.Running(player.World, OPACTIVITY_TYPE_LIMIT_BOSS))
            foreach (var boss in run.Entries)
            {
                if (PlaceOf(boss).Npc != loser.Kind.ID)
                    continue;
                // Given before the check for absence, so a companion whose call comes second still
                // gets the items, while the time is set and told once.
                Specials.Give(player, boss.Items);
                if (IsAway(player.World, run, boss))
                    continue; // a companion has told it already
                run.Together[BackAt(boss)] = player.World.Milliseconds + SecondsAway * 1000;
                run.Changed();
                Tell(player.World, run, boss, 1);
                // The room is kept now, as the player may be elsewhere when the boss returns.
                var room = player.Room!;
                player.World.After(SecondsAway, () =>
                {
                    SetOut(room);
                    Tell(player.World, run, boss, 0);
                });
            }
    }

    /// <summary>
    /// 1 means away and 0 present, as in BossState on the page.
    /// </summary>
    static void Tell(World world, SpecialRun run, SpecialEntryTpl boss, int state)
    {
        foreach (var player in world.Players.Where(static player => player.HasClient))
            Specials.Send(player, run, S2C_OPALimitBossMsg.S2C_OPA_LIMIT_BOSS_MSG_UPDATE_BOSS, run.Kind.ID, boss.Index, state);
    }
}
