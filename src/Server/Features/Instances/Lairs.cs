/*
 * Lets players into shared floors with bosses and has them collect souls in the pool. Each request
 * handler in LairDoors checks its own conditions and price, then Enter finds or creates the one
 * Lair of that scene in World.Lairs and admits the player. In SoulPlaces, Begin marks a place as
 * busy and starts a timer, End gives the reward when it runs out, and Cancel frees the place. The
 * mark on the place and the player's Gathers belong together, so both are released only through
 * Cancel.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

/// <summary>A floor with bosses. Whoever was let in may stay, and nobody comes by another way: what the entry costs is paid each time.</summary>
class Lair : Outing
{
    /// <summary>
    /// Open has to come first, because Run is used right after it. The lair doesn't enter itself in
    /// World.Lairs; Enter does that.
    /// </summary>
    internal Lair(World world, int scene, DeadPromptPanel.SceneReviveType revival) : base(world)
    {
        Open(scene, revival);
        Run!.Stays = true;
        Start();
    }

    /// <summary>
    /// About 68 years, so in practice a lair doesn't end by time.
    /// </summary>
    protected override int Seconds => int.MaxValue;
    protected override void Watch() { }
    protected override void Welcome(Player player) { }
    /// <summary>
    /// Makes the protected Admit reachable for LairDoors. The result matters to EnterAbyss, which
    /// counts an entry only when the player was let in.
    /// </summary>
    internal bool Let(Player player) => Admit(player);
}

/// <summary>The ways into such floors, and out.</summary>
static class LairDoors
{
    const string AbyssEntries = "AbyssEntryNum", Strength = "AbyssFag";

    /// <summary>
    /// The price of the abyss goes by this number, so each day starts again with the first price.
    /// </summary>
    [NewDay]
    static void Rest(Player player) => player.Object.Set(AbyssEntries, 0);

    /// <summary>
    /// One lair serves all who come to a scene. The revival is used only when the lair is created;
    /// for a lair that is already there it has no effect.
    /// </summary>
    static bool Enter(Player player, int scene, DeadPromptPanel.SceneReviveType revival)
    {
        if (!player.World.Lairs.TryGetValue(scene, out var lair))
            player.World.Lairs[scene] = lair = new(player.World, scene, revival);
        return lair.Let(player);
    }

    /// <summary>
    /// Gives the first reason that applies, or 0 when the way is free. Callers pass null as the
    /// scene when their own table doesn't allow it, so that such a request ends as unknown.
    /// </summary>
    static int WhyNot(Player player, CRoleObject.AFMFunction function, SceneTpl? scene) =>
        scene is null ? OutingNotice.Unknown : !player.IsOpen(function) ? OutingNotice.TooYoung : !player.CanGo ? OutingNotice.NotFromHere : 0;

    static SceneTpl? Find(Player player, int scene) => player.World.Tables.Get<SceneData>().GetTemplate(scene, allowNull: true);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ENTER_SECRET_SCENE)]
    static void EnterSecret(Player player, ValueList args)
    {
        var scene = args.GetInt32(0, 0);
        var door = player.World.Tables.Get<EnterBossSceneConfigData>().GetTemplate(scene, allowNull: true);
        var vip = player.Object.Int("VipLevel");
        // A door that is missing or leads to the abyss makes the scene null and so gives a notice,
        // which is why door can't be null in the branches below. PayGold stands last, so whoever
        // is refused for his level, place or VIP level has paid nothing; from FreeVipLevel on it
        // isn't called at all.
        if (WhyNot(player, CRoleObject.AFMFunction.AFM_SECRET_BOSS, door is { Mode: not EnterBossSceneConfigTpl.Abyss } ? Find(player, scene) : null) is not 0 and var notice)
            player.Notify(notice, player.Level);
        else if (vip < door!.MinVipLevel)
            player.Notify(OutingNotice.VipTooLow, door.MinVipLevel);
        else if (vip < door.FreeVipLevel && player.PayGold(door.ConsumeCapital) is null)
            player.Notify(OutingNotice.TooDear);
        else
            Enter(player, scene, DeadPromptPanel.SceneReviveType.SECRET_REVIVE);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_NORTH_ABYSS, 0)]
    static void EnterAbyss(Player player, ValueList args)
    {
        var scene = args.GetInt32(1, 0);
        var door = player.World.Tables.Get<EnterBossSceneConfigData>().GetTemplate(scene, allowNull: true);
        var entries = player.Object.Int(AbyssEntries);
        // Ticket prices by the entries already made today. With prices 1 and 2, the first entry
        // takes 1 ticket and the second 2; a third is beyond the list and takes none, if the VIP
        // right allows it.
        var counts = TemplateUtilTools.FormatIntDot(player.ConstantText("NorthAbyssConsumeItemNum"));
        // Take stands behind all the other checks because it removes the tickets: a refusal for
        // any other reason must not cost any. AbyssEntries rises only after Enter has let the
        // player in.
        if (WhyNot(player, CRoleObject.AFMFunction.AFM_ABYSS, door is { Mode: EnterBossSceneConfigTpl.Abyss } ? Find(player, scene) : null) is not 0 and var notice)
            player.Notify(notice, player.Level);
        else if (player.Object.Int("VipLevel") < door!.FreeVipLevel)
            player.Notify(OutingNotice.VipTooLow, door.FreeVipLevel);
        else if (entries >= (int)player.VipRight(VipRightType.vip_north_abyss_num))
            player.Notify(OutingNotice.NoneLeft);
        else if (player.Object.Int(Strength) <= 0)
            player.Notify(OutingNotice.NoStrength); // nothing down there would be worth the way
        else if (entries < counts.Length && !player.Take(player.ConstantText("NorthAbyssConsumeItem"), counts[entries]))
            player.Notify(OutingNotice.NoTicket);
        else if (Enter(player, scene, DeadPromptPanel.SceneReviveType.ACTIVITY_REVIVE))
            player.Object.Add(AbyssEntries, 1);
    }

    /// <summary>Whoever has no strength left has a moment to go by himself.</summary>
    [Ready]
    static void MindStrength(Player player)
    {
        if (player.Room is not { Kind.sSceneMode: "NorthAybssScene" } room || player.Object.Int(Strength) > 0)
            return;
        // Each call without strength starts a timer of its own. They don't disturb each other:
        // once the player is in another room, the comparison with the room kept here fails.
        player.World.After(player.Constant("AbyssExitTime"), () =>
        {
            if (player.Room == room && player.Object.Int(Strength) <= 0) // a new day gives it back
                player.Outing?.Leave(player);
        });
    }

    /// <summary>
    /// A victory may have used up the last strength, so it is looked at again; the victory itself
    /// isn't read.
    /// </summary>
    [Deed]
    static void MindStrength(Player player, Victory victory) => MindStrength(player);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_BEAST_SOUL, CS_PoolBOSS_MSG.BS_C2S_ENTER_SCENE)]
    static void EnterPool(Player player, ValueList args)
    {
        var scene = args.GetInt32(1, 0);
        // The scene comes from the client, so it must have a row in the pool's table, or it counts
        // as unknown even if SceneData has it.
        if (WhyNot(player, CRoleObject.AFMFunction.AFM_BEAST_SOUL, player.World.Tables.Get<BeastSoulBossData>().HasTemplate(scene) ? Find(player, scene) : null) is not 0 and var notice)
            player.Notify(notice, player.Level);
        else
            Enter(player, scene, DeadPromptPanel.SceneReviveType.ACTIVITY_REVIVE);
    }

    /// <summary>
    /// All three kinds of floor are left the same way. In an outing that isn't a Lair the request
    /// does nothing.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_EXIT_SECRET_SCENE)]
    [Request(CustomHeader.CLIENT_CUSTOMMSG_NORTH_ABYSS, 1)]
    [Request(CustomHeader.CLIENT_CUSTOMMSG_BEAST_SOUL, CS_PoolBOSS_MSG.BS_C2S_EXIT_SCENE)]
    static void Leave(Player player, ValueList args) => (player.Outing as Lair)?.Leave(player);
}

/// <summary>Places in the pool where one collects souls: whoever is there first, as often as a day allows.</summary>
static class SoulPlaces
{
    const string Collected = DataViewRecordNameDefine.BeastSoulCollectRec;
    /// <summary>
    /// Common is the ID of the kind that has a daily limit of its own and whose return isn't
    /// announced. Near is added to the range of each kind, at the beginning and at the end.
    /// </summary>
    const int CountColumn = 1, Common = 1, Busy = 160080, Enough = 100051;
    const float Near = 6;

    [Schema]
    static void Declare(ServerSchema schema) => schema.AddRecord(Collected, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    [Entering]
    static void Prepare(Player player) => player.Record(Collected);

    [NewDay]
    static void Rest(Player player) => player.Record(Collected).Clear();

    /// <summary>
    /// One row may name several NPCs, separated by commas. Whole parts are compared, so 12 isn't
    /// found in "112,120". Null means that the NPC is no place to collect at.
    /// </summary>
    static BeastSoulCollectTpl? KindOf(World world, int npc) => world.Tables.Get<BeastSoulCollectData>().Query(row => row.NpcId.Split(',').Contains(npc.ToString()));

    /// <summary>When there will be more, and how much there is.</summary>
    internal static object[] Describe(World world)
    {
        var pools = world.Lairs.Values.Where(static lair => lair.Run?.Room.Kind.sSceneMode == "BeastSoulScene").ToArray();
        // Only great souls count, that is, NPCs with a row other than Common; bosses and other
        // NPCs have no row and drop out.
        var there = pools.Length == 0 ? 1 // as soon as somebody comes
            : pools.SelectMany(static lair => lair.Run!.Room.Actors).OfType<Npc>().Count(npc => KindOf(world, npc.Kind.ID) is { ID: not Common });
        // The first value is a time on the world's clock in whole seconds, not a wait: now if a
        // soul is there, otherwise now plus the wait rounded up, so 30.2 seconds add 31. A
        // SoulsBack in the past adds 0.
        return [world.Milliseconds / 1000 + (there > 0 ? 0 : (long)Math.Ceiling(Math.Max(0, world.SoulsBack - world.Time))), there];
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_BEAST_SOUL, CS_PoolBOSS_MSG.BS_C2S_REQUEST_COLLECT)]
    static void Begin(Player player, ValueList args)
    {
        // A target that isn't an NPC, is no collecting place or is too far off is passed over
        // without a notice. With a CollectRange of 2, up to 8 is near enough.
        if (player.Room?.Find(args.GetObject(1, default)) is not Npc place || KindOf(player.World, place.Kind.ID) is not { } kind || player.DistanceTo(place) > kind.CollectRange + Near)
            return;
        var collected = player.Record(Collected);
        // Counts are kept for each kind, though all but Common read the same limit: having
        // collected one great kind to the full doesn't use up another.
        if (collected.GetRow(collected.RowOf(kind.ID))!.GetInt32(CountColumn, 0) >= player.Constant(kind.ID == Common ? "PoolComCollectCount" : "PoolCollectCount"))
            player.Notify(Enough);
        else if (place.Object.Int("IsCollecting") == 1)
            player.Notify(Busy);
        else
        {
            // Must come before Gathers is set anew, or the former place would stay marked as busy
            // with nobody at it.
            Cancel(player, null); // one at a time
            place.Object.Set("IsCollecting", 1);
            // Tells this attempt from later ones: if it began at 10, was given up and began again
            // at 12, the timer of the first finds 12 and does nothing.
            var since = player.World.Time;
            (player.Gathers, player.GathersSince) = (place, since);
            player.World.After(kind.CollectTime, () =>
            {
                if (player.GathersSince == since) // it may have let go and begun again
                    End(player, place, kind);
            });
        }
    }

    static void End(Player player, Npc place, BeastSoulCollectTpl kind)
    {
        // Gathers is null after a Cancel, and the place has no room when it is gone; in both cases
        // there is nothing to finish.
        if (player.Gathers != place || place.Room is null)
            return;
        // Comes before the checks below, so that the place is free again even when the player has
        // died or walked off and gets nothing.
        Cancel(player, null);
        if (player.Room != place.Room || player.IsDead || player.DistanceTo(place) > kind.CollectRange + Near)
            return;
        player.Record(Collected).Count(kind.ID, CountColumn);
        player.GiveReward(TemplateUtilTools.FormatIntDot(kind.AwardID)[0], isShown: false);
        // Taken before Go, because the place's own Room can be null later, while the timers below
        // still need it.
        var room = place.Room;
        place.Go(0);
        if (kind.ID == Common)
            return;
        // Describe reads this only when no great soul is left in any pool.
        room.World.SoulsBack = room.World.Time + place.Return;
        room.World.After(0, () => Tell(room)); // it has gone by then
        // A little after the return, so that Describe already finds the soul there when it counts.
        room.World.After(place.Return + .1, () => Tell(room));
    }

    static void Tell(Room room)
    {
        foreach (var player in room.Players.ToArray())
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_BEAST_SOUL, [(int)SC_PoolBOSS_MSG.BS_S2C_SYNC_COLLECT_ITEM_INFO, .. Describe(room.World)]);
    }

    /// <summary>
    /// Serves the client's request as well as Begin, End and Forget, which pass null since the
    /// arguments aren't read. It does nothing when nothing is being collected. GathersSince stays
    /// as it is, so a timer still running passes its comparison and is stopped in End by the empty
    /// Gathers.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_BEAST_SOUL, CS_PoolBOSS_MSG.BS_C2S_GIVE_UP_COLLECT)]
    static void Cancel(Player player, ValueList? args)
    {
        player.Gathers?.Object.Set("IsCollecting", 0);
        player.Gathers = null;
    }

    /// <summary>
    /// Without this, the place would stay busy for all others after its collector has left.
    /// </summary>
    [Leaving]
    static void Forget(Player player) => Cancel(player, null);
}

public sealed partial class World
{
    /// <summary>When there is a great soul again.</summary>
    internal double SoulsBack { get; set; }
}

public partial class Player
{
    /// <summary>The place in the pool at which it collects just now.</summary>
    internal Npc? Gathers { get; set; }
    /// <summary>
    /// World time at which the present or latest attempt began; Begin sets it together with
    /// Gathers.
    /// </summary>
    internal double GathersSince { get; set; }
}
