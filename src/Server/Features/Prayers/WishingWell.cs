/*
 * Draws a prize for each prayer, and keeps a pot of copper in a property of the role that grows
 * until a prize of the best level empties it. TakePenny does the whole turn: draw, pot, copper,
 * things, and then TellPrizes, which also runs when the player is ready, so that the client has
 * the current pot.
 */
using static Vela.Client.CRoleObject;

namespace Vela.Server;

/// <summary>Something that the well gives back for a wish.</summary>
public sealed class WishPrizeTpl : ITemplate<int>
{
    /// <summary>Its place, from 1 on.</summary>
    public int ID;
    /// <summary>"ITEM:NUMBER"</summary>
    public string Thing = "";
    public WishAwardLv Level;

    public int GetKey() => ID;
}

public sealed class WishPrizeData : TemplateDict<int, WishPrizeTpl>;

/// <summary>Each prayer leaves a penny in the well, which gives something back, and sometimes all the copper that lies in there.</summary>
static class WishingWell
{
    const string Copper = "WishCopper";
    const int FirstCopper = 300, CopperOfWish = 40;

    [Schema]
    static void Declare(ServerSchema schema) => schema.KeepProperty(Copper);

    /// <summary>
    /// An unset or emptied pot counts as 300, so the first ordinary wish after a win stores 340.
    /// </summary>
    static int CopperOf(Player player) => Math.Max(player.Object.Int(Copper), FirstCopper);

    [Ready]
    static void TellPrizes(Player player)
    {
        var prizes = player.World.Tables.Get<WishPrizeData>().GetAll();
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ACT_WISH,
            [(int)WishS2CMsg.WP_S2C_REWARD_ITEM_LIST, CopperOf(player), prizes.Length, .. prizes.SelectMany(static prize => new object[] { prize.Thing, (int)prize.Level, prize.ID })]);
    }

    internal static void TakePenny(Player player)
    {
        var prizes = player.World.Tables.Get<WishPrizeData>().GetAll();
        var chance = player.World.Random.Next(prizes.Sum(static prize => ChanceOf(prize.Level)));
        // Walks the prizes and takes off each weight until the number falls below 0. With weights
        // 4, 12 and 40, a roll of 10 leaves 6, then -6, so the second wins. The predicate changes
        // chance, so it must run just once over the list; an empty table makes First throw.
        var won = prizes.First(prize => (chance -= ChanceOf(prize.Level)) < 0);
        var copper = won.Level == WishAwardLv.WAL_BEST ? CopperOf(player) : 0;
        player.Object.Set(Copper, copper > 0 ? 0 : CopperOf(player) + CopperOfWish);
        player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, copper);
        foreach (var (item, number) in Player.Amounts(won.Thing))
            player.Give(item, number);
        TellPrizes(player);
    }

    /// <summary>
    /// The weight belongs to each prize, not to the level: two prizes of one level double its
    /// share.
    /// </summary>
    static int ChanceOf(WishAwardLv level) => level switch { WishAwardLv.WAL_BEST => 4, WishAwardLv.WAL_GOOD => 12, _ => 40 };
}
