/*
 * Lets a player dress beasts in gear, strengthen that gear, and send beasts out to fight. Unworn
 * pieces and stones lie in BeastBag, worn pieces in BeastGear, where a place stands for a beast
 * and a slot, and a record holds the ids of the beasts that are out. OnBeast takes the client's
 * requests to methods that answer 0 or the number of a notice. PacksOfBeasts draws attributes from
 * the beasts that are out and what they wear, so methods that change either call UpdateAttributes.
 * A beast stays out only with a full set, which CallBackBareBeasts sees to.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MessageDefine.C2SBeastSubMsg;

namespace Vela.Server;

public partial class Player // its beasts, and the gear in which they fight
{
    const int BeastBagId = DataViewRecordNameDefine.VIEWPORT_BEAST_BOX, BeastBagSize = 60;
    const int BeastGearId = DataViewRecordNameDefine.VIEWPORT_BEAST_EQUIP_BOX, MostBeasts = 10;
    const string FightingBeasts = DataViewRecordNameDefine.BeastFightRec, BoughtBeastPlaces = "ExpendNum";
    const int TooPlain = 619401, BeastBagIsFull = 619402, BeastGearIsGone = 619403, AsStrongAsCanBe = 619404;

    Container BeastBag => GetContainer(BeastBagId, BeastBagSize);
    /// <summary>
    /// One row of containers' places for ten beasts, a whole set after another; BeastRules.PlaceOf
    /// finds the place, MayBeastWear counts back from it.
    /// </summary>
    Container BeastGear => GetContainer(BeastGearId, MostBeasts * BeastRules.Slots);

    [Schema]
    static void DeclareBeasts(ServerSchema schema)
    {
        // A single column, the id of a beast, by which FindRow looks it up.
        schema.AddRecord(FightingBeasts, OUTER_TYPE_DWORD);
        foreach (var name in (string[])["CurExp", "TotalExp"])
            schema.AddProperty(name, OUTER_TYPE_QWORD);
        foreach (var name in (string[])["SmeltExp", "BasePackage", "StrPackage", "Gold"])
            schema.AddProperty(name, OUTER_TYPE_DWORD);
    }

    [Entering]
    void PrepareBeasts() => Record(FightingBeasts);

    [Things]
    static Things GearOfBeasts() => new()
    {
        Find = Things.Rows<BeastDebrisConfigData, BeastDebrisItemInfo>(),
        Home = (BeastBagId, BeastBagSize),
        Place = (BeastGearId, MostBeasts * BeastRules.Slots),
        MayWear = static (player, piece, place) => player.MayBeastWear(piece, place),
        Begin = static (player, piece) => player.BeginBeastPiece(piece),
        Changed = static player => player.CallBackBareBeasts(),
    };

    /// <summary>
    /// Stones share the bag with gear but have no place to be worn. They get SmeltExp and Gold
    /// because FeedBeastGear reads the same properties from whatever is fed.
    /// </summary>
    [Things]
    static Things StonesForBeasts() => new()
    {
        Find = Things.Rows<BeastStoneConfigData, BeastStoneItemInfo>(),
        Home = (BeastBagId, BeastBagSize),
        Begin = static (player, stone) =>
        {
            var info = (BeastStoneItemInfo)player.Describe(stone.Text("Config"))!;
            stone.Set("Level", 0);
            stone.Set("SmeltExp", info.smeltExp);
            stone.Set("Gold", info.gold);
        },
    };

    /// <summary>
    /// Copies the numbers of the table onto the new piece, from which feeding and PacksOfBeasts
    /// read them later.
    /// </summary>
    void BeginBeastPiece(IGameObject piece)
    {
        var info = (BeastDebrisItemInfo)Describe(piece.Text("Config"))!;
        piece.Set("Level", 0);
        piece.Set("CurExp", 0L);
        piece.Set("TotalExp", 0L);
        piece.Set("SmeltExp", info.smeltExp);
        piece.Set("Gold", info.gold);
        piece.Set("BasePackage", info.strBasePackage);
        piece.Set("StrPackage", info.strPackage);
        // Star has to be on the piece by now, since it chooses the row of chances. Without a row
        // the piece simply has no extras. The chosen numbers are joined by commas, and
        // PacksOfBeasts takes them apart again.
        if (World.Tables.Get<BeastDebrisRandomPropData>().Find(int.Parse(info.strID), piece.Int("Star")) is { } chances)
            piece.Set("ModifyAddPackage", string.Join(',', Some(chances.RandomWeight1, chances.Num1).Concat(Some(chances.RandomWeight2, chances.Num2))));
    }

    /// <summary>So many of a list, none of them twice.</summary>
    IEnumerable<int> Some(string list, int count)
    {
        // Shuffled and cut: 2 out of 4, 7 and 9 may give 9 and 4. A count larger than the list
        // gives the whole list.
        var all = BeastPacks.Numbers(list).ToArray();
        World.Random.Shuffle(all);
        return all.Take(count);
    }

    bool MayBeastWear(GameViewObject piece, int place)
    {
        // Places count from 1. If a set had 5 slots, place 7 would be (7 - 1) / 5 + 1 = 2 for the
        // beast and 6 % 5 + 1 = 2 for the slot.
        var (beast, slot) = ((place - 1) / BeastRules.Slots + 1, (place - 1) % BeastRules.Slots + 1);
        var info = (BeastDebrisItemInfo)Describe(piece.Text("Config"))!;
        // A piece in the wrong slot or for an unknown beast is refused without a word; only one of
        // too low a colour gets a notice.
        if (!IsOpen(CRoleObject.AFMFunction.AFM_BEAST) || info.slotType != slot || World.Tables.Get<BeastConfigData>().GetTemplate(beast, allowNull: true) is null)
            return false;
        var isFine = info.iColorLevel >= World.Tables.Get<BeastBoxConfigData>().LowColorOf(beast, slot);
        if (!isFine)
            Notify(TooPlain);
        return isFine;
    }

    int PiecesOf(int beast) => Enumerable.Range(1, BeastRules.Slots).Count(slot => BeastGear[BeastRules.PlaceOf(beast, slot)] is not null);

    /// <summary>Without a whole set no beast stays out.</summary>
    void CallBackBareBeasts()
    {
        var fighting = Record(FightingBeasts);
        // From the last row to the first, because deleting a row moves those behind it.
        for (var row = fighting.GetRowCount() - 1; row >= 0; row--)
            if (PiecesOf(fighting.GetRow(row)!.GetInt32(0, 0)) < BeastRules.Slots)
                fighting.DeleteRow(row);
        // Also when no beast was called back, since another piece in the set changes what it
        // gives.
        UpdateAttributes();
    }

    [Packs]
    IEnumerable<BasePropTpl?> PacksOfBeasts()
    {
        // Yields null where a table has no such pack, so whoever adds them up has to pass over
        // these.
        var (fighting, packs, extras) = (Record(FightingBeasts), World.Tables.Get<BeastAttributePackData>(), World.Tables.Get<BeastDebrisModifyMapData>());
        for (var row = 0; row < fighting.GetRowCount(); row++)
        {
            // A beast that the table no longer knows gives nothing, nor does its gear.
            if (World.Tables.Get<BeastConfigData>().GetTemplate(fighting.GetRow(row)!.GetInt32(0, 0), allowNull: true) is not { } beast)
                continue;
            yield return packs.GetTemplate(beast.PackID, allowNull: true);
            // Skills are pairs such as 101:2,102:1, an id and its level; whatever isn't a pair is
            // skipped.
            foreach (var skill in beast.Skills.Split(',', StringSplitOptions.RemoveEmptyEntries))
                if (skill.Split(':') is [var id, var level])
                    yield return PackOfPassiveSkill(int.Parse(id), int.Parse(level));
            for (var slot = 1; slot <= BeastRules.Slots; slot++)
            {
                if (BeastGear[BeastRules.PlaceOf(beast.ID, slot)] is not { } piece)
                    continue;
                yield return packs.GetTemplate(piece.Int("BasePackage"), allowNull: true);
                // Packs of strength follow one another by level: with StrPackage 500 a piece of
                // level 3 takes pack 503.
                yield return packs.GetTemplate(piece.Int("StrPackage") + piece.Int("Level"), allowNull: true);
                foreach (var extra in BeastPacks.Numbers(piece.Text("ModifyAddPackage")))
                    yield return extras.GetTemplate(extra, allowNull: true);
            }
        }
    }

    static GameViewObject? FindIn(Container container, string uniqueId) => container.Items.FirstOrDefault(item => item.Text("UniqueID") == uniqueId);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_BEAST)]
    void OnBeast(ValueList args)
    {
        if (!IsOpen(CRoleObject.AFMFunction.AFM_BEAST))
            return;
        // The number of the request stands at 0, what belongs to it from 1 on. Requests not listed
        // end as 0 and are ignored. The things to feed start at 3 and are made distinct, so naming
        // one twice doesn't make it count twice; Math.Max keeps a short list from asking for a
        // negative range.
        var refusal = (MessageDefine.C2SBeastSubMsg)args.GetInt32(0, -1) switch
        {
            C2S_BEAST_PUT_ON => PutOnBeast(args.GetInt32(1, 0), FindIn(BeastBag, args.GetString(2, ""))),
            C2S_BEAST_TAKE_OFF => TakeOffBeast(FindIn(BeastGear, args.GetString(1, ""))),
            C2S_BEAST_STRENGTHEN => FeedBeastGear(args.GetInt32(1, 0) == 1, FindIn(BeastGear, args.GetString(2, "")),
                [.. Enumerable.Range(3, Math.Max(args.GetCount() - 3, 0)).Select(at => args.GetString(at, "")).Distinct()]),
            C2S_BEAST_FIGHT => SendBeastOut(args.GetInt32(1, 0)),
            C2S_BEAST_RECALL => CallBeastBack(args.GetInt32(1, 0)),
            C2S_BEAST_EXPEND_FIGHT_NUM => BuyBeastPlace(),
            C2S_BEAST_ONEKEY_TAKE_OFF => TakeOffBeast([.. Enumerable.Range(1, BeastRules.Slots).Select(slot => BeastGear[BeastRules.PlaceOf(args.GetInt32(1, 0), slot)]).OfType<GameViewObject>()]),
            _ => 0,
        };
        if (refusal != 0)
            Notify(refusal);
    }

    // Each answers the notice that says why it can't be; 0 when it was done.

    int PutOnBeast(int beast, GameViewObject? piece)
    {
        if (piece is null || Describe(piece.Text("Config")) is not BeastDebrisItemInfo info)
            return BeastGearIsGone;
        // The slot comes from the piece, so the client chooses only the beast. When Move answers
        // false this is still 0, so that no second notice follows the one MayBeastWear may have
        // given.
        if (Move(BeastBagId, Container.SlotOf(piece), BeastGearId, BeastRules.PlaceOf(beast, info.slotType)))
            Did(new Trying("beastgear"));
        return 0;
    }

    /// <summary>All of them or none.</summary>
    int TakeOffBeast(params GameViewObject?[] pieces)
    {
        // Null is a piece that wasn't found, an empty list a beast that wears nothing.
        if (pieces.Length == 0 || pieces.Contains(null))
            return BeastGearIsGone;
        // Counted before the first piece moves, or a full bag would leave the set half taken off.
        if (BeastBag.FreeSlots < pieces.Length)
            return BeastBagIsFull;
        foreach (var piece in pieces)
            Move(BeastGearId, Container.SlotOf(piece!), BeastBagId, 0);
        return 0;
    }

    /// <summary>A worn piece uses up things of the bag: all of them or none.</summary>
    int FeedBeastGear(bool isDouble, GameViewObject? piece, string[] things)
    {
        if (things.Length == 0)
            return BeastStrengthenRules.NothingChosen;
        if (things.Length > Constant("MaxResolve"))
            return BeastStrengthenRules.TooMany;
        // Food is looked for only in the bag, so a worn piece can't be fed to itself. If one thing
        // is missing the numbers differ, and nothing is used up.
        var food = things.Select(thing => FindIn(BeastBag, thing)).OfType<GameViewObject>().ToArray();
        if (piece is null || food.Length != things.Length)
            return BeastGearIsGone;
        var (levels, color, level) = (World.Tables.Get<BeastStrConfigData>(), Describe(piece.Text("Config"))!.iColorLevel, piece.Int("Level"));
        // A negative need means that there is no level above this one, so food isn't wasted on it.
        if (levels.NeedOf(color, level + 1) < 0)
            return AsStrongAsCanBe;
        // Only the doubled way costs gold. It is the last thing that can refuse, and comes before
        // food is removed, so a player who can't pay loses nothing.
        if (isDouble && !AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -food.Sum(static thing => BeastStrengthenRules.Gold(thing.Long("TotalExp"), thing.Int("Gold")))))
            return TooLittleGold;
        var gained = food.Sum(thing => BeastStrengthenRules.Gives(thing.Long("TotalExp"), thing.Int("SmeltExp"), isDouble));
        foreach (var thing in food)
            BeastBag.Remove(thing);
        // What was left over from earlier feeding counts along: with CurExp 30 and 100 gained,
        // Reach starts from 130 and answers the level and the new rest.
        var (reached, left) = BeastStrengthenRules.Reach(levels, color, level, piece.Long("CurExp") + gained);
        // TotalExp isn't lowered by levels, because Gives and Gold reckon with it when this piece
        // is itself fed to another.
        piece.Set("TotalExp", piece.Long("TotalExp") + gained);
        piece.Set("CurExp", left);
        if (reached != level)
            piece.Set("Level", reached);
        UpdateAttributes();
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_BEAST, (int)MessageDefine.S2CBeastSubMsg.S2C_BEAST_STRENGTHEN, piece.Text("UniqueID"), food.Length);
        return 0;
    }

    int SendBeastOut(int beast)
    {
        var fighting = Record(FightingBeasts);
        // Nothing to do for a beast that doesn't exist or is out already; a second row would make
        // PacksOfBeasts count it twice.
        if (World.Tables.Get<BeastConfigData>().GetTemplate(beast, allowNull: true) is null || fighting.FindRow(beast) >= 0)
            return 0;
        // Room is what is free plus what was bought: 3 free and 2 bought allow 5. The number of
        // pieces worn is handed over too.
        if (BeastRules.WhyNotFight(fighting.GetRowCount(), Constant("BeastFreeCarry") + Object.Int(BoughtBeastPlaces), PiecesOf(beast)) is not 0 and var refusal)
            return refusal;
        fighting.AddRow([beast]);
        UpdateAttributes();
        Did(new Trying("beast"));
        return 0;
    }

    int CallBeastBack(int beast)
    {
        if (Record(FightingBeasts).FindRow(beast) is not (>= 0 and var row))
            return 0;
        Record(FightingBeasts).DeleteRow(row);
        UpdateAttributes();
        return 0;
    }

    int BuyBeastPlace()
    {
        var bought = Object.Int(BoughtBeastPlaces);
        if (bought >= Constant("BeastCostCarry"))
            return 0;
        // The price depends on how many places were bought before, so it is worked out before the
        // count goes up. Without enough of the item the count stays as it was.
        if (!Take(ConstantText("BeastCostItem"), BeastRules.PriceOfPlace(ConstantText("BeastCostCount"), bought)))
            return BeastRules.TooFewForPlace;
        Object.Set(BoughtBeastPlaces, bought + 1);
        return 0;
    }
}
