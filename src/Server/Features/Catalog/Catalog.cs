/*
 * Lets a player take catalog cards apart for dust, make cards from it, and spend cards on
 * activating entries and drawing their stars. OnCatalog hands each request to one method and sends
 * the notice that it answers. Active entries are rows of the CatalogEntries record, found by the
 * entry's id. Activating and drawing first change a row, then call CatalogGrew, which has the
 * attributes reckoned anew from these rows by way of PacksOfCatalog.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CRoleObject;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

public partial class Player // its cards, and the entries that they activate
{
    const int CardsId = DataViewRecordNameDefine.VIEWPORT_CATALOG_BOX, CardsSize = 120;
    const string CatalogEntries = DataViewRecordNameDefine.CatalogActiveRecordData;
    const int CardIsMissing = 631201, TooLittleDustForCard = 410, AllStarsThere = 631202, NoCardChosen = 100063;
    /// <summary>
    /// Columns of CatalogEntries; column 0 holds the entry's id, which FindRow looks for.
    /// </summary>
    const int EntryDraws = 1, EntryRate1 = 2, EntryRate2 = 3;

    // The entry, how often its stars were drawn, and how much of the most each half of them is.
    [Schema]
    static void DeclareCatalog(ServerSchema schema) => schema.AddRecord(CatalogEntries, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_FLOAT, OUTER_TYPE_FLOAT);

    [Things]
    static Things Cards() => new() { Find = Things.Rows<CatalogCardData, CatalogItemInfo>(), Home = (CardsId, CardsSize) };

    [Entering]
    void PrepareCatalog() => Record(CatalogEntries);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_CATALOG)]
    void OnCatalog(ValueList args)
    {
        if (!IsOpen(AFMFunction.AFM_CATALOG))
            return;
        var refusal = (C2SCatalogMsg)args.GetInt32(0, -1) switch
        {
            C2SCatalogMsg.Decompose => TakeCardsApart(args),
            C2SCatalogMsg.Compose => MakeCards(args.GetString(1, ""), args.GetInt32(2, 0)),
            C2SCatalogMsg.Activate => ActivateEntry(args.GetInt32(1, 0)),
            C2SCatalogMsg.Redraw => DrawStars(args.GetInt32(1, 0)),
            _ => 0,
        };
        if (refusal != 0)
            Notify(refusal);
    }

    CatalogItemInfo? Card(string id) => World.Tables.Get<CatalogCardData>().GetTemplate(id, allowNull: true);

    // Each answers the notice that says why it can't be; 0 when it was done.

    /// <summary>All of them or none.</summary>
    int TakeCardsApart(ValueList args)
    {
        const int first = 2;
        var cards = new Dictionary<string, int>();
        // Cards and counts alternate from argument 2 on; a last card without a count is passed
        // over.
        for (var at = first; at + 1 < args.GetCount(); at += 2)
        {
            if (args.GetInt32(at + 1, 0) is not (> 0 and var count))
                return NoCardChosen;
            // A card named twice is added up before it is compared with the bag, so 3 and 3 need 6
            // of it. The sum is made in long and capped, as it would otherwise wrap to a negative
            // count that any bag satisfies.
            cards[args.GetString(at, "")] = (int)Math.Min(int.MaxValue, (long)cards.GetValueOrDefault(args.GetString(at, "")) + count);
        }
        if (cards.Count == 0)
            return NoCardChosen;
        // Every card is checked before the first is taken, so a refusal leaves the bag as it was.
        if (cards.Any(card => Card(card.Key) is null || CountOf(card.Key) < card.Value))
            return CardIsMissing;
        foreach (var (card, count) in cards)
            Take(card, count);
        AddMoney(CapitalType.CAPTIAL_CATALOG, cards.Sum(card => (long)Card(card.Key)!.decomposeScore * card.Value));
        return 0;
    }

    int MakeCards(string id, int count)
    {
        // A card with a composeScore of 0 can't be made and is answered like an unknown one.
        if (Card(id) is not { composeScore: > 0 } card)
            return CardIsMissing;
        if (count < 1)
            return NoCardChosen;
        // The price is paid before the card is given. It is reckoned in long, since 100 for each
        // of 30,000,000 cards is already more than an int holds.
        if (!AddMoney(CapitalType.CAPTIAL_CATALOG, -(long)card.composeScore * count))
            return TooLittleDustForCard;
        Give(id, count);
        return 0;
    }

    int ActivateEntry(int id)
    {
        // An unknown entry, one of a later chapter and one that is already active answer 0:
        // nothing is taken and no notice is sent.
        if (FindEntry(id) is not { } entry || Record(CatalogEntries).FindRow(id) >= 0)
            return 0;
        if (!TakeOneOfEach(entry))
            return CardIsMissing;
        // The row has to be there before CatalogGrew, or the new entry would be missing from the
        // attributes.
        Record(CatalogEntries).AddRow(id, 0, 0f, 0f);
        CatalogGrew();
        return 0;
    }

    /// <summary>Each draw may be better or worse than the one before; the last one brings all.</summary>
    int DrawStars(int id)
    {
        if (FindEntry(id) is not { } entry || Record(CatalogEntries) is var record && record.FindRow(id) is not (>= 0 and var row))
            return 0;
        // The number of this draw, counted from 1; it is stored only once the cards are paid.
        var draws = record.GetRow(row)!.GetInt32(EntryDraws, 0) + 1;
        if (draws > CatalogRules.LastDraw)
            return AllStarsThere;
        if (!TakeOneOfEach(entry))
            return CardIsMissing;
        // Next leaves out its upper bound, so each half gets its own share below 1. If LastDraw
        // were 10, earlier draws would give .1 to .9, and the tenth gives 1 for both.
        foreach (var column in (ReadOnlySpan<int>)[EntryRate1, EntryRate2])
            record.SetFloat(row, column, draws == CatalogRules.LastDraw ? 1 : World.Random.Next(1, CatalogRules.LastDraw) / (float)CatalogRules.LastDraw);
        record.SetInt(row, EntryDraws, draws);
        CatalogGrew();
        return 0;
    }

    /// <summary>None for a chapter that the role is too young for.</summary>
    Catalog? FindEntry(int id) => World.Tables.Get<CatalogActiveData>() is var chapters && chapters.GetAll().Any(chapter => chapter.LimitLv <= Level && chapter.ChapterItems.Any(entry => entry.id == id)) ? chapters.Find(id) : null;

    bool TakeOneOfEach(Catalog entry)
    {
        var cards = entry.Cards.Select(static card => card.ToString()).ToArray();
        // Looks for all cards first, so that a missing one costs none of the others.
        if (cards.Any(card => CountOf(card) < 1))
            return false;
        foreach (var card in cards)
            Take(card, 1);
        return true;
    }

    void CatalogGrew()
    {
        UpdateAttributes();
        Did(new Trying("catalog"));
    }

    [Packs]
    IEnumerable<BasePropTpl?> PacksOfCatalog()
    {
        var (record, packs) = (Record(CatalogEntries), World.Tables.Get<CatalogAttributePackData>());
        // A row whose entry isn't in the table adds nothing. The level limit is checked on
        // activating and drawing, not here.
        for (var row = 0; row < record.GetRowCount(); row++)
            if (record.GetRow(row) is { } active && World.Tables.Get<CatalogActiveData>().Find(active.GetInt32(0, 0)) is { } entry)
            {
                var pack = new BasePropTpl();
                foreach (var line in CatalogRules.Lines(entry, packs, active.GetFloat(EntryRate1, 0), active.GetFloat(EntryRate2, 0)))
                    pack.Add(line.Name, line.Base + line.Bonus);
                yield return pack;
            }
    }
}
