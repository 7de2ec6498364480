using Vela.Client;
using Vela.Client.Core;
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.MessageDefine;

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

/// <summary>Each prayer leaves a penny. Whoever throws it into the well gets something back, and sometimes all the copper that lies in there.</summary>
static class WishingWell
{
    const string Left = "WishesLeft", Score = "WishScore", Copper = "WishCopper";
    const int FirstCopper = 300, CopperOfWish = 40, MostWishes = 20;

    [Schema]
    static void Declare(ServerSchema schema)
    {
        foreach (var property in (ReadOnlySpan<string>)[Left, Score, Copper])
            schema.KeepProperty(property);
    }

    static void Tell(Player player, WishS2CMsg what, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ACT_WISH, [(int)what, .. arguments]);
    static void TellWishes(Player player) => Tell(player, WishS2CMsg.WP_S2C_WISH_INFO, player.Object.Int(Left), player.Object.Int(Score));

    internal static void AddWish(Player player)
    {
        player.Object.Set(Left, Math.Min(player.Object.Int(Left) + 1, MostWishes));
        TellWishes(player);
    }

    static int CopperOf(Player player) => Math.Max(player.Object.Int(Copper), FirstCopper);

    static void TellPrizes(Player player)
    {
        var prizes = player.World.Tables.Get<WishPrizeData>().GetAll();
        Tell(player, WishS2CMsg.WP_S2C_REWARD_ITEM_LIST, [CopperOf(player), prizes.Length, .. prizes.SelectMany(static prize => new object[] { prize.Thing, (int)prize.Level, prize.ID })]);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ACT_WISH, WishC2SMsg.WP_C2S_QUERY)]
    static void OnAsk(Player player, ValueList args)
    {
        Tell(player, WishS2CMsg.WP_S2C_WISH_STATE, player.IsOpen(AFMFunction.AFM_PRAY) ? 1 : 0);
        TellWishes(player);
        TellPrizes(player);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ACT_WISH, WishC2SMsg.WP_C2S_WISH)]
    static void OnWish(Player player, ValueList args)
    {
        const int none = 632402;
        if (player.Object.Int(Left) is not (> 0 and var left))
        {
            player.Notify(none);
            return;
        }
        var prizes = player.World.Tables.Get<WishPrizeData>().GetAll();
        var chance = player.World.Random.Next(prizes.Sum(static prize => ChanceOf(prize.Level)));
        var won = prizes.First(prize => (chance -= ChanceOf(prize.Level)) < 0);
        var copper = won.Level == WishAwardLv.WAL_BEST ? CopperOf(player) : 0;
        player.Object.Set(Left, left - 1);
        player.Object.Set(Score, player.Object.Int(Score) + PointsOf(won.Level));
        player.Object.Set(Copper, copper > 0 ? 0 : CopperOf(player) + CopperOfWish);
        player.GiveThings(won.Thing, isShown: false); // the client shows it
        player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, copper);
        Tell(player, WishS2CMsg.WP_S2C_WISH_RESULT, left - 1, won.Thing, copper);
        TellWishes(player);
        TellPrizes(player);
    }

    static int ChanceOf(WishAwardLv level) => level switch { WishAwardLv.WAL_BEST => 4, WishAwardLv.WAL_GOOD => 12, _ => 40 };
    static int PointsOf(WishAwardLv level) => level switch { WishAwardLv.WAL_BEST => 10, WishAwardLv.WAL_GOOD => 3, _ => 1 };
}
