/*
 * Handles single and tenfold draws, from the request to the message with the prizes. Draw finds
 * the pool and the price, lets Pay take the cost, calls Next for each prize, gives them all and
 * answers the client. One row for each category in the player's record holds the free draws left
 * and the draws since the last best prize; RowOf makes it on first use, and Renew refills the free
 * draw on a new day. Player.NextPrize can settle one draw in advance.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CRoleObject;
using static Vela.Client.CRoleObject.LuckyDrawItemInfo;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

/// <summary>Draws of things and runes. One is free each day, and whoever has none but small prizes gets the best one in the end.</summary>
static class Draws
{
    const string Name = DataViewRecordNameDefine.LuckyDrawRecord, BestAt = "LuckyDrawBestAt";
    /// <summary>
    /// Column 0 holds the category by which FindRow looks a row up; these two follow it.
    /// </summary>
    const int FreeColumn = 1, LuckColumn = 2, FreeEachDay = 1, Ten = 10;
    const int NotOpen = 140003, TooPoor = 632302;

    [Schema]
    static void Declare(ServerSchema schema) => schema.AddRecord(Name, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    [NewDay]
    static void Renew(Player player)
    {
        // The number is set and not added to, so a free draw that was left over doesn't pile up.
        foreach (var category in Enum.GetValues<LuckyDrawCategory>())
            player.Record(Name).SetInt(RowOf(player, category), FreeColumn, FreeEachDay);
    }

    static int RowOf(Player player, LuckyDrawCategory category)
    {
        // A new row starts with no free draw and no luck; only Renew hands out the free one.
        var draws = player.Record(Name);
        if (draws.FindRow((int)category) < 0)
            draws.AddRow((int)category, 0, 0);
        return draws.FindRow((int)category);
    }

    static bool IsOpen(Player player, LuckyDrawCategory category) => player.IsOpen(category == LuckyDrawCategory.RUNE_DRAW ? AFMFunction.AFM_HEROPEDIGREE : AFMFunction.AFM_LUCKY_DRAW);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_LUCKY_DRAW, C2SLuckyDrawMsg.C2S_LUCKY_DRAW_ONE)]
    static void OnDraw(Player player, ValueList args) => Draw(player, (LuckyDrawCategory)args.GetInt32(1, 0), times: 1);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_LUCKY_DRAW, C2SLuckyDrawMsg.C2S_LUCKY_DRAW_TEN)]
    static void OnDrawTen(Player player, ValueList args) => Draw(player, (LuckyDrawCategory)args.GetInt32(1, 0), Ten);

    /// <summary>Clients wait for an answer, also when it is no.</summary>
    static void Draw(Player player, LuckyDrawCategory category, int times)
    {
        // Rune pools depend on the highest floor the player has reached; other categories take the
        // pool for 1.
        var (tables, reached) = (player.World.Tables, category == LuckyDrawCategory.RUNE_DRAW ? player.Object.Int("HighestFloor") : 1);
        var pool = tables.Get<LuckyDrawClientConfigData>().PoolAt(reached, category);
        var price = tables.Get<LuckyDrawConfigData>().GetTemplate((int)category, allowNull: true);
        // Pay stands last because it really takes the cost: with no pool, no price or a closed
        // function it is never reached.
        var refusal = pool is null || price is null || !IsOpen(player, category) ? NotOpen : !Pay(player, category, price, times) ? TooPoor : 0;
        if (refusal != 0)
        {
            player.Notify(refusal);
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_LUCKY_DRAW, 0);
            return;
        }
        // The array is needed: Next changes the luck count and rolls chance, so a lazy sequence
        // would draw anew each time it is walked, and it is walked three times below.
        var won = Enumerable.Range(0, times).Select(_ => Next(player, category, pool!)).ToArray();
        // For gear the number is a colour and one piece is given; for other things it is the
        // amount.
        foreach (var (item, number, isGear) in won)
            player.Give(item, isGear ? 1 : number, color: isGear ? number : 0, isTold: false);
        // The score comes on top of the prizes, once for the whole request, as pairs like
        // money:amount parted by semicolons.
        foreach (var (money, amount) in TemplateUtilTools.FormatKeyNumber(times == 1 ? price!.sScoreOne : price!.sScoreTen, [';'], [':']))
            player.AddMoney(UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(money)), amount);
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_LUCKY_DRAW,
            [(int)S2CLuckDrawMsg.S2C_LUCK_DRAW_SUCCESS, (int)category, times, won.Length, .. won.SelectMany(static prize => new object[] { prize.Item, prize.Number })]);
        player.MindWon(won.Select(static prize => KeyValuePair.Create(prize.Item, prize.Number)));
    }

    static bool Pay(Player player, LuckyDrawCategory category, LuckyDrawConfigTpl price, int times)
    {
        // Ten draws cost gold alone; they use neither the free draw nor an item.
        if (times > 1)
            return player.AddMoney(CapitalType.CAPITAL_GOLD, -price.TenGold);
        var (draws, row) = (player.Record(Name), RowOf(player, category));
        // The order is free draw, then item, then gold. With 1 free draw left, free is 1 and 0 is
        // written back; with 0 left the item is tried, and gold is touched only if Take fails.
        if (draws.GetRow(row)!.GetInt32(FreeColumn, 0) is not (> 0 and var free)) // it would be gone at midnight, so it goes first
            return player.Take(player.Constant(category == LuckyDrawCategory.RUNE_DRAW ? "LuckyDrawOneFreeItemID" : "LuckyDrawTenFreeItemID").ToString(), 1)
                || player.AddMoney(CapitalType.CAPITAL_GOLD, -price.OneGold);
        draws.SetInt(row, FreeColumn, free - 1);
        return true;
    }

    static (string Item, int Number, bool IsGear) Next(Player player, LuckyDrawCategory category, LuckyDrawClientConfigTpl pool)
    {
        var (places, draws, row) = (ReadAll(pool.sItemList), player.Record(Name), RowOf(player, category));
        // This draw is counted already: were the limit 50 and the stored count 49, luck would be
        // 50 and this draw would bring the best prize.
        var luck = draws.GetRow(row)!.GetInt32(LuckColumn, 0) + 1;
        // An ordered prize goes before luck, and luck before chance. A pool without a best place
        // falls through to chance, and the count keeps growing.
        var prize = places.Find(place => place.itemId == player.NextPrize) ?? (luck >= player.Constant(BestAt) ? places.Find(static place => place.flag == LuckyDrawItemCateroty.Best) : null) ?? Any(player, places);
        // Cleared even if this pool didn't have it, so an order holds for one draw only.
        player.NextPrize = "";
        // A best prize starts the count over, also when plain chance or an order brought it.
        draws.SetInt(row, LuckColumn, prize.flag == LuckyDrawItemCateroty.Best ? 0 : luck);
        var item = pool.sRandomRune.Split(',').Contains(prize.itemId) ? AnyRuneLike(player, prize.itemId) : prize.itemId;
        return player.Describe(item) is { IsEquip: true } ? (item, prize.quality, true) : (item, prize.num, false);
    }

    /// <summary>
    /// These are weights and not percentages: with one place of each kind the best has 1 in 73.
    /// </summary>
    static int ChanceOf(LuckyDrawItemInfo place) => place.flag switch { LuckyDrawItemCateroty.Best => 1, LuckyDrawItemCateroty.Rare => 12, _ => 60 };

    static LuckyDrawItemInfo Any(Player player, List<LuckyDrawItemInfo> places)
    {
        // Walks the places and takes off their weights until the roll falls below zero. With
        // weights 1, 12 and 60, a roll of 0 gives the first, 5 becomes 4 and then -8 and gives the
        // second, and 13 gives the third.
        var chance = player.World.Random.Next(places.Sum(ChanceOf));
        return places.First(place => (chance -= ChanceOf(place)) < 0);
    }

    /// <summary>A rune that stands for all of its colour.</summary>
    static string AnyRuneLike(Player player, string rune)
    {
        var runes = player.World.Tables.Get<RuneData>();
        var (kind, color) = (runes.GetTemplate(rune)!.iItemType, runes.GetTemplate(rune)!.iColorLevel);
        // The rune itself fits its own kind and colour, so it is one of the candidates.
        var same = runes.QueryAll(other => other.iItemType == kind && other.iColorLevel == color);
        return same[player.World.Random.Next(same.Length)].strID;
    }

    /// <summary>What comes of the next draw, if the pool has it.</summary>
    [Command("nextprize ITEM")]
    static void SetNextPrize(Player player, string item) => player.NextPrize = item;
}

public partial class Player
{
    /// <summary>What the next draw brings; empty for whatever chance has it.</summary>
    internal string NextPrize = "";
}
