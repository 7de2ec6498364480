namespace Vela.Server;

public sealed partial class ScriptedPlayer // buys what players sell
{
    const int FairPercent = 150;
    const int DraughtType = 801, MostDraughts = 5;

    /// <summary>What somebody pays without a second thought.</summary>
    internal static int FairPrice(AuctionItemTpl row) => row.TradPriceMin * FairPercent / 100;

    /// <summary>
    /// Something is on sale. Somebody comes by after a moment, and again later: each takes a part. Bram has forgotten his draughts.
    /// Where several play, they may sell to each other first.
    /// </summary>
    internal static void Notice(World world, Stall stall)
    {
        const double moment = 9, untilOthersHaveLooked = 180;
        Come(world, stall, (world.Players.Count(static player => player.HasClient) > 1 ? untilOthersHaveLooked : moment) + moment * world.Random.NextDouble());
    }

    static void Come(World world, Stall stall, double seconds)
    {
        const double again = 240;
        var number = stall.Number;
        world.After(seconds, () =>
        {
            if (world.Auction.Find(number) != stall || world.Auction.IsOver(stall) || world.Auction.RowOf(stall) is not { } row)
                return;
            if (stall.Price <= FairPrice(row) && world.Auction.ShownUntil(stall) == 0)
            {
                var some = (stall.Left + 1) / 2;
                world.Auction.Sell(stall, world.Tables.Get<ItemData>().GetTemplate(stall.Item, allowNull: true)?.iItemType == DraughtType ? Math.Min(some, MostDraughts) : some);
            }
            if (stall.Left > 0)
                Come(world, stall, again * (1 + world.Random.NextDouble()));
        });
    }
}
