/*
 * Sells timed offers to a player. A request either buys an offer or opens those whose limits in
 * the table name the number sent. An opened offer becomes a row in the role's record, with the
 * count bought, the start, the end and the state. EndOldOffers closes what has run out; BuyOffer
 * looks only at the state and not at the clock, so it relies on that.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // offers for a while
{
    const string OfferRecord = "rush_item_rec";
    const int BoughtColumn = 1, EndColumn = 3, StateColumn = 4;
    const int OfferSeconds = 30 * 60;

    [Schema]
    static void DeclareOffers(ServerSchema schema) =>
        schema.AddRecord(OfferRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_RUSH_ACTIVITY)]
    void OnFlashSale(ValueList args)
    {
        // When buying, this is the offer's number; otherwise it is looked for in sLimit as a whole
        // entry. So 7 finds "3:1,4:7" but not "4:70".
        var id = args.GetInt32(1, 0);
        if (args.GetInt32(0, 0) == (int)RushC2SSubMsg.C2S_SUBMSG_RUSH_BUY_ITEM)
            BuyOffer(id);
        else
            foreach (var offer in World.Tables.Get<FlashSaleData>().QueryAll(row => row.sLimit.Split(',').Contains($"4:{id}")))
                Offer(offer.ID);
    }

    [Entering, EachSecond]
    void EndOldOffers()
    {
        var (offers, end, state) = (Record(OfferRecord), 0L, 0);
        // The end itself is already too late: opened at second 1000, an offer closes at 2800.
        // Sold-out rows keep their state.
        for (var row = 0; row < offers.GetRowCount(); row++)
            if (offers.GetInt64(row, EndColumn, ref end) && end <= World.Milliseconds / 1000 && offers.GetInt(row, StateColumn, ref state) && state == (int)RushState.RUSH_STATE_CBUY)
                offers.SetInt(row, StateColumn, (int)RushState.RUSH_STATE_OUTT);
    }

    /// <summary>Each comes once for a role.</summary>
    void Offer(int id)
    {
        // Ended and sold-out offers keep their rows, and these stop them from coming back.
        if (Record(OfferRecord).FindRow(id) >= 0)
            return;
        var now = World.Milliseconds / 1000;
        Record(OfferRecord).AddRow(id, 0, now, now + OfferSeconds, (int)RushState.RUSH_STATE_CBUY);
    }

    void BuyOffer(int id)
    {
        var (offers, bought, state) = (Record(OfferRecord), 0, 0);
        var row = offers.FindRow(id);
        if (row < 0 || World.Tables.Get<FlashSaleData>().GetTemplate(id, allowNull: true) is not { } offer)
            return;
        offers.GetInt(row, BoughtColumn, ref bought);
        offers.GetInt(row, StateColumn, ref state);
        // Payment is tried last, so a refusal for any other reason costs nothing.
        if (state != (int)RushState.RUSH_STATE_CBUY || bought >= offer.Count || !AddMoney((MoneyRecordData.CapitalType)offer.CapitalType, -offer.Price))
            return;
        Give(offer.ItemID.ToString(), offer.Num);
        offers.SetInt(row, BoughtColumn, bought + 1);
        // With a Count of 3, the third purchase closes the offer.
        if (bought + 1 >= offer.Count)
            offers.SetInt(row, StateColumn, (int)RushState.RUSH_STATE_NOTN);
    }
}
