/*
 * Keeps a record of each player's gifts of the day and whether they can be taken. A new day clears
 * it and fills it from the table, while entering or a change of VIP only brings it up to date, so
 * what was taken stays taken. Take marks a gift in that record and then gives its things.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.FreeAwardRecordItem;

namespace Vela.Server;

/// <summary>Gifts of the day: one for everybody, and more for VIPs.</summary>
static class FreeAwards
{
    const string Name = DataViewRecordNameDefine.FreeAwardRecordName;
    const int StateColumn = 1;

    [Schema]
    static void Declare(ServerSchema schema) => schema.AddRecord(Name, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    [NewDay]
    static void Renew(Player player)
    {
        player.Record(Name).Clear();
        Offer(player);
    }

    /// <summary>Also what the game has got since the day began.</summary>
    [Entering]
    static void Offer(Player player)
    {
        if (!player.HasClient)
            return;
        var gifts = player.Record(Name);
        foreach (var gift in player.World.Tables.Get<FreeAwardData>().GetData())
        {
            var state = player.Object.Int("VipLevel") >= gift.VipLevel ? CanTake : NotYet;
            // A gift without a row gets one. Otherwise the state is written only if it differs and
            // the gift isn't taken, so reaching the VIP level turns NotYet into CanTake.
            if (gifts.FindRow(gift.AwardID) is not (>= 0 and var row))
                gifts.AddRow(gift.AwardID, state);
            else if (gifts.GetRow(row)!.GetInt32(StateColumn, 0) is var now && now != Taken && now != state)
                gifts.SetInt(row, StateColumn, state);
        }
    }

    [Deed]
    static void Follow(Player player, VipChange change) => Offer(player);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_DAILY_FREE_RWD)]
    static void Take(Player player, ValueList args)
    {
        var wanted = args.GetInt32(0, 0);
        // The table is asked first, so a number without a gift never gets as far as the record.
        if (player.World.Tables.Get<FreeAwardData>().Query(gift => gift.AwardID == wanted) is { } gift && player.Take(player.Record(Name), wanted, StateColumn))
            player.GiveThings(gift.Things);
    }
}
