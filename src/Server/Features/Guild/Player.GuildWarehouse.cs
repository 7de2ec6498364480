/*
 * Keeps a store of gear in the guild that members fill and empty against points. Giving a piece
 * credits member.WarehousePoints by PointsFor, and taking one costs the same figure; points also
 * buy the things listed in ThingsForPoints, which are not stored pieces. What happens to stored
 * gear is written down with NoteGear, and TellWarehouseLog then sends the newest lines.
 * StockWarehouse fills the store of a sample guild when somebody first looks into it.
 */
using static Vela.Client.CustomHeader;
using static Vela.Client.GuildWareOperate;
using static Vela.Client.MessageDefine.CSGuildMsg;
using static Vela.Client.MessageDefine.SCGuildMsg;

namespace Vela.Server;

public partial class Player // gives gear to its guild, and takes some
{
    /// <summary>
    /// The numbers of the notices for each refusal. Methods that return int? give one of these, or
    /// null for success.
    /// </summary>
    const int WareUnfit = 618301, WareFull = 618302, WareTooDear = 618303, WareGone = 618304, WareNoRoom = 618305;

    /// <summary>What can be had for points, with the price.</summary>
    Dictionary<string, int> ThingsForPoints => Amounts(ConstantText("GuildWareItems"));

    /// <summary>
    /// Used for giving and for taking, so a piece costs what it brought. It is 0 for what is no
    /// equipment, and where the table has no entry for the step or the color.
    /// </summary>
    int PointsFor(string item, int color) => Describe(item) is EquipItemInfo gear
        ? World.Tables.Get<GuildRepertoryItemScoreData>().GetTemplate(gear.EquipStep, allowNull: true)?.Units.FirstOrDefault(unit => unit.ColorLevel == color)?.Score ?? 0 : 0;

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_QUERY_REPERTORY_ITEM)]
    void OnWarehouse(ValueList args)
    {
        if (Guild is not { } guild || Membership is not { } member)
            return;
        // This has to come before the answer, or the first look would show an empty store.
        StockWarehouse(guild);
        TellOfGuild(SC_GUILD_REPERTORY_ITEMS, [member.WarehousePoints, guild.Warehouse.Count, .. guild.Warehouse.SelectMany(static gear => gear.Write())]);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_QUERY_REPERTORY_LOGS)]
    void OnWarehouseLog(ValueList args) => TellWarehouseLog(int.MaxValue);

    /// <summary>
    /// Sends the newest lines in their order, or the whole log if it is shorter. Without a guild
    /// nothing is sent.
    /// </summary>
    internal void TellWarehouseLog(int lines)
    {
        if (Guild?.WarehouseLog.TakeLast(lines).ToArray() is { } log)
            TellOfGuild(SC_GUILD_REPERTORY_LOGS, [log.Length, .. log.SelectMany(static line => (object[])[new WideStr(line.Who), .. line.Gear.Write(), (int)line.What, line.Time])]);
    }

    /// <summary>Gear that others want, too: it may change hands, and has a star at least.</summary>
    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_DONATE_EQUIP)]
    void OnGiveToWarehouse(ValueList args)
    {
        if (Guild is not { } guild || Membership is not { } member)
        {
            Notify(GuildNotice.NoGuild);
            return;
        }
        var piece = FindInBag(args.GetString(1, ""));
        // The missing piece is tested first because all other conditions read from it. The things
        // for points take up slots as well: with 100 slots and 4 such things, gear is refused once
        // 96 pieces lie there.
        int? reason = piece is null || IsBound(piece) || Describe(piece.Text("Config")) is not EquipItemInfo { IsEquip: true } || piece.Int("Star") < 1 || piece.Int("ColorLevel") < Constant("GuildEquipLimitColor") ? WareUnfit
            : guild.Warehouse.Count >= WarehouseSlots.Count - ThingsForPoints.Count ? WareFull : null;
        if (reason is not null)
        {
            Notify(reason.Value);
            TellOfGuild(SC_GUILD_REPERTORY_DONATE_RESULT, member.WarehousePoints, 0, "", "", "");
            return;
        }
        // The guild keeps this record and not the piece itself; TakeGear later rebuilds the piece
        // from its Whole.
        var gear = GuildGear.Of(piece!);
        Bag.Remove(piece!);
        guild.Warehouse.Add(gear);
        member.WarehousePoints += PointsFor(gear.Item, gear.Color);
        guild.NoteGear(Name, GUILD_ITEM_ALTER_DONATE, gear);
        TellOfGuild(SC_GUILD_REPERTORY_DONATE_RESULT, [member.WarehousePoints, 1, .. gear.Write()]);
        // The others get the whole list anew through their own OnWarehouse, which reads nothing
        // from args. The giver has just been sent the one piece.
        foreach (var other in guild.Present.Where(other => other != this && other.HasClient).ToArray())
            other.OnWarehouse(args);
        guild.TellWarehouseLog(1);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_REDEEM_EQUIP)]
    void OnTakeFromWarehouse(ValueList args)
    {
        // The first argument is either the name of a thing for points or the Uid of a stored
        // piece, and is tried in that order. The count matters only for the former.
        var (what, count) = (args.GetString(1, ""), args.GetInt32(2, 0));
        if (Guild is not { } guild || Membership is not { } member)
            Notify(GuildNotice.NoGuild);
        else if (ThingsForPoints.TryGetValue(what, out var price))
            Answer(ExchangePoints(member, what, count, price));
        else if (guild.Warehouse.Find(gear => gear.Uid == what) is not { } gear)
            Answer(WareGone, what);
        else if (TakeGear(guild, member, gear) is { } reason)
            Answer(reason);
        else
        {
            Answer(null, what);
            guild.TellWarehouseLog(1);
        }

        // A piece that is named is no longer there.
        void Answer(int? reason, string gone = "")
        {
            if (reason is not null)
                Notify(reason.Value);
            TellOfGuild(SC_GUILD_REPERTORY_REDEEM_RESULT, member.WarehousePoints, reason is null ? 1 : 0, gone);
        }
    }

    /// <summary>The notice that says why not; none when it worked.</summary>
    int? ExchangePoints(GuildMember member, string item, int count, int price)
    {
        // The product is taken as long, since int would wrap: 100000 times 50000 is 5000000000,
        // but would come out as 705032704 and might seem affordable.
        if (count < 1 || (long)count * price > member.WarehousePoints)
            return WareTooDear;
        if (count > RoomFor(item))
            return WareNoRoom;
        // Price and room have been checked, so nothing is paid for things that don't fit. The
        // product can't exceed the member's points any more.
        member.WarehousePoints -= count * price;
        Guild!.Changed();
        Give(item, count);
        return null;
    }

    /// <inheritdoc cref="ExchangePoints"/>
    int? TakeGear(Guild guild, GuildMember member, GuildGear gear)
    {
        var price = PointsFor(gear.Item, gear.Color);
        if (price > member.WarehousePoints)
            return WareTooDear;
        // A slot of 0 or less means that the bag is full. This is asked before points and store
        // are touched, so a refusal changes neither.
        if (Bag.FreeSlot is not (> 0 and var slot))
            return WareNoRoom;
        member.WarehousePoints -= price;
        guild.Warehouse.Remove(gear);
        guild.NoteGear(Name, GUILD_ITEM_ALTER_REDEEM, gear);
        TellNew(Bag.Add(slot, item => SavedRole.LoadThing(gear.Whole, item, this)), Describe(gear.Item)!, 1, Bag);
        // The others only drop the one piece from their lists. The taker learns of it from the
        // answer in OnTakeFromWarehouse.
        foreach (var other in guild.Present.Where(other => other != this).ToArray())
            other.TellOfGuild(SC_GUILD_REPERTORY_DEL_ITEMS, 1, gear.Uid);
        return null;
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_DELETE_EQUIP)]
    void OnClearWarehouse(ValueList args)
    {
        if (GuildWith(GuildPriv.GUILD_PRIV_DEL_REPERTORY_ITEM) is not { } guild)
            return;
        // Every argument after the first is a Uid: 4 arguments give positions 1 to 3. Max is there
        // because Range throws on a negative count.
        var uids = Enumerable.Range(1, Math.Max(args.GetCount() - 1, 0)).Select(at => args.GetString(at, "")).ToHashSet();
        var gone = guild.Warehouse.FindAll(gear => uids.Contains(gear.Uid));
        if (gone.Count == 0)
            return;
        // Deleted gear brings nobody points, and Uids that are not in the store are passed over.
        guild.Warehouse.RemoveAll(gone.Contains);
        foreach (var gear in gone)
            guild.NoteGear(Name, GUILD_ITEM_ALTER_DELETE, gear);
        guild.Tell(SC_GUILD_REPERTORY_DEL_ITEMS, [gone.Count, .. gone.Select(static gear => gear.Uid)]);
        // One line was written for each piece, so exactly these are sent.
        guild.TellWarehouseLog(gone.Count);
    }

    /// <summary>Guilds that are older than the world's players have been given something already.</summary>
    void StockWarehouse(Guild guild)
    {
        const int pieces = 14, finest = 3, stars = 2;
        // The log decides whether this has been done: the lines written below keep it from
        // happening again, even after all pieces are taken.
        if (guild.WarehouseLog.Count > 0 || World.Tables.Get<SampleGuildData>().GetTemplate(guild.Sample, allowNull: true) is not { } sample)
            return;
        // The seed is the guild's sample, so the same guild draws the same numbers.
        var random = new Random(sample.ID);
        var kinds = World.Tables.Get<EquipData>().GetData().Where(static gear => gear.IsEquip && gear.iLimitLevel <= 10).ToArray();
        for (var i = 0; i < pieces && kinds.Length > 0; i++)
        {
            var piece = new GameViewObject();
            // The upper bound of Next is exclusive: colors run from the limit up to 3, and stars
            // are 1 or 2. The pieces thus meet the rules for color and star that hold for gifts.
            Fill(piece, kinds[random.Next(kinds.Length)].strID, 1, random.Next(Constant("GuildEquipLimitColor"), finest + 1), 1 + random.Next(stars));
            guild.Warehouse.Add(GuildGear.Of(piece));
            // A random member is named as the giver, but gets no points for it.
            guild.NoteGear(guild.Members[random.Next(guild.Members.Count)].Name, GUILD_ITEM_ALTER_DONATE, guild.Warehouse[^1]);
        }
    }

    /// <summary>
    /// Sets the points and does not add to them; a negative number becomes 0.
    /// </summary>
    [Command("warepoints N")]
    void GiveWarehousePoints(int points) => (Membership ?? throw new ArgumentException("you are in no guild")).WarehousePoints = Math.Max(points, 0);
}
