/*
 * Lets hens loose in a guild hall every hour for all to catch together, and limits how many foes
 * of certain scenes bring a player loot each day. MindHens does one step per call: it starts a
 * hunt when the hour has changed, counts dead hens, and lets out more or ends the hunt. The hunt
 * lives in _hour, _caught, _hens and _hunters of the hall. The daily kills are in the player's
 * LootLimits record, which CountForLoot checks and raises.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public sealed partial class GuildHall // the hunt: on every hour the hens get out, and all catch them together
{
    /// <summary>What they leave is counted under this number.</summary>
    internal const int HuntLoot = 1;
    const int HuntOfDay = 25, Hen = 618021, MostAtOnce = 7, SecondsOfHour = 3600;
    const float Yard = 7;

    readonly List<Npc> _hens = [];
    /// <summary>
    /// The Uids of players who have already been credited in this hunt.
    /// </summary>
    readonly HashSet<string> _hunters = [];
    /// <summary>
    /// With -1 no hour matches, so the first MindHens begins a hunt at once.
    /// </summary>
    int _hour = -1, _caught;

    bool IsHunting => _hour >= 0 && _caught < Constant("GuildHens");

    void MindHens()
    {
        // Any change of the hour counts, also the one from 23 to 0 at midnight. Second 45000 is in
        // hour 12.
        if (World.SecondOfDay / SecondsOfHour is var hour && hour != _hour)
            BeginHunt(hour);
        if (!IsHunting)
            return;
        // Dead hens leave the list here, which both counts them and makes room for new ones.
        var caught = _hens.RemoveAll(static hen => hen.IsDead);
        if (caught > 0)
        {
            _caught = Math.Min(_caught + caught, Constant("GuildHens"));
            Room.TellCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_KILL_CHICK, (int)S2CGuildRaid.GKC_S2C_KILL_CHICK_INFO, _caught);
        }
        // Asked again because _caught may just have reached the goal. The end is told once, as
        // later calls return above until the next hunt.
        if (IsHunting)
            LetHensOut();
        else
        {
            Room.TellCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_KILL_CHICK, (int)S2CGuildRaid.GKC_S2C_KILL_CHICK_OVER);
            Notify(HallNotice.HensIn);
        }
    }

    internal void BeginHunt(int hour)
    {
        if (IsHunting)
            Room.TellCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_KILL_CHICK, (int)S2CGuildRaid.GKC_S2C_KILL_CHICK_OVER); // clients count anew
        (_hour, _caught) = (hour, 0);
        // Everybody can be credited again. Hens that are still alive stay in _hens and belong to
        // the new hunt.
        _hunters.Clear();
        Room.TellCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_KILL_CHICK, (int)S2CGuildRaid.GKC_S2C_KILL_CHICK_START);
        Notify(HallNotice.HensOut);
    }

    /// <summary>The first hen of each hunt counts as taking part.</summary>
    [Deed]
    static void CountHen(Player player, Victory victory)
    {
        // Add is true only for a Uid that was not in the set. Outside a hall the result is null,
        // which doesn't count either.
        if (victory.Loser is Npc { Kind.ID: Hen } && player.Hall?._hunters.Add(player.Uid) == true)
            player.Did(new Join(HuntOfDay));
    }

    void LetHensOut()
    {
        var place = World.Tables.Get<TargetPositionData>().GetTemplate(Hen)!;
        // Never more hens than are still needed: with a goal of 50 and 46 caught, there are at
        // most 4 instead of 7.
        while (_hens.Count < Math.Min(MostAtOnce, Constant("GuildHens") - _caught))
            _hens.Add(Npc.Add(Room, Hen, Room.Near(new(place.PosX + 3, place.PosZ), Yard), World.Random.NextSingle() * MathF.Tau));
    }

    void TellHunt(Player player)
    {
        if (IsHunting)
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_KILL_CHICK, (int)S2CGuildRaid.GKC_S2C_KILL_CHICK_INFO, _caught);
    }
}

public partial class Player // helps with the hens
{
    const string LootLimits = DataViewRecordNameDefine.DropLimitRec;
    const int KillsColumn = 1;

    [Schema]
    static void DeclareLootLimits(ServerSchema schema) => schema.AddRecord(LootLimits, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    [Entering]
    void PrepareLootLimits() => _ = Record(LootLimits);

    /// <summary>
    /// Without this the kills of earlier days would use up today's share.
    /// </summary>
    [NewDay]
    void ForgetLootLimits() => Record(LootLimits).Clear();

    /// <summary>False when the role has had its share of such foes today.</summary>
    /// <param name="isOfStory">The story has sent the role to him.</param>
    bool CountForLoot(Npc loser, bool isOfStory)
    {
        if (loser.IsBoss)
            return Bosses.CountForLoot(this, loser, isOfStory);
        // A scene without a positive DropLimitType has no limit, and the same goes for a foe that
        // is in no room.
        if (loser.Room?.Scene.Int("DropLimitType") is not (> 0 and var type))
            return true;
        var limits = Record(LootLimits);
        // Each type of limit has a row of its own, so kills of one type don't use up another.
        var row = limits.RowOf(type);
        var (kills, most) = (limits.GetRow(row)!.GetInt32(KillsColumn, 0), Constant(type == NightLoot ? "MaxNCKillNum" : "GuildRaidLimitCount"));
        if (kills >= most)
            return false;
        limits.SetInt(row, KillsColumn, kills + 1);
        // Told once, with the last kill that still counts: if the limit is 10, the tenth brings
        // loot and this notice, and the eleventh returns false above.
        if (kills + 1 == most)
            Notify(type == NightLoot ? NightNotice.Enough : HallNotice.HensTired);
        return true;
    }

    /// <summary>The hens get out again.</summary>
    [Command("hens")]
    static void LetHensOutByLine(Player player) => (player.Hall ?? throw new ArgumentException("you are in no hall")).BeginHunt(player.World.SecondOfDay / 3600);
}
