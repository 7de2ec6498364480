/*
 * Keeps one row of strengthening steps and gems for each equipment position and turns the rows
 * into property packs. They belong to the position, not the piece, so other gear worn there takes
 * them over. A request is checked and paid for, then written to the record, and UpdateAttributes
 * follows; SetGem also renews the GemLevels total. Rows are found at position - 1, so
 * PrepareGrowth has to add them in order before anything is written, while StepsAt and GemAt also
 * answer without a row.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

public partial class Player // improving what it wears: strengthening, and gems
{
    /// <summary>The levels of all gems that are set, together.</summary>
    internal const string GemLevels = "GemLevels";
    const string GrowthRecord = DataViewRecordNameDefine.EquStrengthenRecordId;
    /// <summary>
    /// Column 0 holds the position and the gems take one column each from 4 on, so place 3 is in
    /// column 6.
    /// </summary>
    const int StrengthColumn = 1, BoundGemsColumn = 2, FirstGemColumn = 4;
    const int MostStepsAtOnce = 5;
    /// <summary>
    /// Pack keys are built from both: main position 2 with 7 steps gives 1,000,000 + 20,000 + 7 =
    /// 1,020,007.
    /// </summary>
    const int FirstStrengthPack = 1_000_000, StrengthPacksPerPosition = 10_000;
    /// <summary>
    /// Stored in the gem's own column, so a place holds a gem's id, "" when open and empty, or this
    /// when closed.
    /// </summary>
    const string LockedPlace = "-1";

    /// <summary>The third place for a gem opens at this level, and the fourth to VIPs.</summary>
    const int LaterGem = 3, GemLevel = 10, VipGem = 4;

    const int ItemsMissing = 120006;

    [Schema]
    static void DeclareGrowth(ServerSchema schema)
    {
        schema.AddRecord(GrowthRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_STRING, OUTER_TYPE_STRING, OUTER_TYPE_STRING, OUTER_TYPE_STRING);
        schema.KeepProperty(GemLevels);
    }

    /// <summary>One row for each position, in their order.</summary>
    [Entering]
    void PrepareGrowth()
    {
        var growth = Record(GrowthRecord);
        // Starts behind the rows that are there already, so what a role has built up is kept and
        // only missing positions are added.
        for (var position = growth.GetRowCount() + 1; position <= ItemDefine.EQUIPNUM; position++)
            growth.AddRow(position, 0, 0, 0, "", "", EmptyPlace(LaterGem), EmptyPlace(VipGem));
        // Rows from an earlier visit may no longer fit the level or VIP right. The count follows
        // separately because SetGem only renews it when a place changes.
        OpenGemPlaces();
        CountGems();
    }

    /// <summary>How a place stands there without a gem.</summary>
    string EmptyPlace(int place) =>
        place switch { LaterGem => Level >= GemLevel, VipGem => VipRight(VipRightType.vip_right_jewel_slot) >= 1, _ => true } ? "" : LockedPlace;

    /// <summary>Places open, and close when somebody is no VIP any more. A gem that sits there stays, and helps, until it is taken out.</summary>
    void OpenGemPlaces()
    {
        foreach (var place in (int[])[LaterGem, VipGem])
            for (var (position, empty) = (1, EmptyPlace(place)); position <= Record(GrowthRecord).GetRowCount(); position++)
                if (GemAt(position, place) is var gem and ("" or LockedPlace) && gem != empty)
                    SetGem(position, place, empty);
    }

    [Deed]
    void OpenGemPlaces(Growth growth) => OpenGemPlaces();

    [Deed]
    void OpenGemPlaces(VipChange change) => OpenGemPlaces();

    /// <summary>A new role has no rows yet.</summary>
    bool HasGrowth(int position) => position <= Record(GrowthRecord).GetRowCount();

    /// <summary>
    /// 0 without a row, which reads the same as a position that was never strengthened.
    /// </summary>
    int StepsAt(int position)
    {
        var steps = 0;
        if (HasGrowth(position))
            Record(GrowthRecord).GetInt(position - 1, StrengthColumn, ref steps);
        return steps;
    }

    string GemAt(int position, int place)
    {
        var gem = "";
        if (HasGrowth(position))
            Record(GrowthRecord).GetString(position - 1, FirstGemColumn + place - 1, ref gem);
        return gem;
    }

    /// <summary>
    /// Replaces gem and bound bit together: with places 1 and 3 bound the bits are 2 + 8 = 10, and
    /// an unbound gem at place 3 leaves 2. Whoever needs the old gem or its bit must read them
    /// before this call.
    /// </summary>
    void SetGem(int position, int place, string gem, bool isBound = false)
    {
        Record(GrowthRecord).SetString(position - 1, FirstGemColumn + place - 1, gem);
        Record(GrowthRecord).SetInt(position - 1, BoundGemsColumn, BoundGems(position) & ~(1 << place) | (isBound ? 1 << place : 0));
        CountGems();
    }

    /// <summary>A bit for each place whose gem stays with the role.</summary>
    int BoundGems(int position)
    {
        var places = 0;
        Record(GrowthRecord).GetInt(position - 1, BoundGemsColumn, ref places);
        return places;
    }

    /// <summary>
    /// Empty and closed places describe no gem and add 0.
    /// </summary>
    void CountGems() => Object.Set(GemLevels, (from position in Enumerable.Range(1, Record(GrowthRecord).GetRowCount())
                                               from place in Enumerable.Range(1, ItemDefine.GEMNUM)
                                               select (Describe(GemAt(position, place)) as JewelItemInfo)?.iLevel ?? 0).Sum());

    /// <summary>What was done to the positions helps only while something is worn there.</summary>
    [Packs]
    IEnumerable<BasePropTpl?> PacksOfGrowth()
    {
        foreach (var piece in Worn.Items)
        {
            // Steps and gems are read by the slot the piece is in, but the strength pack by the
            // first position listed for its type.
            var (position, type) = (Container.SlotOf(piece), ((EquipItemInfo)Describe(piece.Text("Config"))!).strEquipType);
            var mainPosition = TemplateUtilTools.FormatIntDot(World.Tables.Get<EquipmentConfigData>().GetTemplate(type)?.sPosition)[0];
            if (StepsAt(position) is > 0 and var steps)
                yield return World.Tables.Get<EquipStrPackData>().GetTemplate(FirstStrengthPack + mainPosition * StrengthPacksPerPosition + steps, allowNull: true);
            for (var place = 1; place <= ItemDefine.GEMNUM; place++)
                if (Describe(GemAt(position, place)) is JewelItemInfo gem)
                    yield return World.Tables.Get<JewelBasePackData>().GetTemplate(gem.strBasePackage, allowNull: true);
        }
    }

    // Strengthening

    [Request(CustomHeader.CLIENT_CUSTOMMSG_STRENGTHEN)]
    void OnStrengthen(ValueList args)
    {
        const int nothing = 0, oneStep = 1, manySteps = 2;
        var (isMany, position) = (args.GetInt32(0, 0) == 1, args.GetInt32(1, 0));
        // With nothing worn the loop below ends before any payment, and steps stays 0.
        var (start, steps) = (Worn[position] is null ? 0 : StepsAt(position), 0);
        // Each step is paid for by itself, and the first that fails ends the run while the earlier
        // ones count. From 3 steps, with means for two more, a request for many pays for 4 and 5
        // and stores 5.
        while (steps < (isMany ? MostStepsAtOnce : 1) && Worn[position] is { } piece && PayForStep(piece, position, start + steps + 1))
            steps++;
        if (steps > 0)
        {
            Record(GrowthRecord).SetInt(position - 1, StrengthColumn, start + steps);
            UpdateAttributes();
            Did(new Strengthening(steps));
        }
        // Sent after a failure too, so the client gets an answer each time.
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_STRENTHEN, steps == 0 ? nothing : isMany ? manySteps : oneStep);
    }

    /// <summary>
    /// Takes the price of one step, or nothing at all: limit, cost row, money and items are all
    /// checked before the first deduction.
    /// </summary>
    bool PayForStep(IGameObject piece, int position, int step)
    {
        var info = (EquipItemInfo)Describe(piece.Text("Config"))!;
        // The list is indexed by the piece's ColorLevel. An index outside it gives 0, which
        // refuses even step 1.
        var limits = TemplateUtilTools.FormatIntDot(World.Tables.Get<EquipStrengthenLimitData>().GetTemplate(info.EquipStep)?.sLimitArgs);
        if (step > limits.ElementAtOrDefault(piece.Int("ColorLevel"))
            || World.Tables.Get<EquipStrengthenData>().Query(row => row.Level == step && row.EquipPos == position) is not { } cost
            || cost.capitalDic.Any(money => Money((CapitalType)money.Key) < money.Value))
            return false;
        if (cost.itemDic.Any(item => CountInBag(item.Key) < item.Value))
        {
            Notify(ItemsMissing);
            return false;
        }
        foreach (var (type, amount) in cost.capitalDic)
            AddMoney((CapitalType)type, -amount);
        foreach (var (item, count) in cost.itemDic)
            Take(item, count);
        return true;
    }

    // Gems

    [Things]
    static Things Gems() => new() { Find = Things.Rows<JewelData, JewelItemInfo>() };

    /// <summary>
    /// Sets, takes out or upgrades a gem. Only a case that succeeds gets past the switch, to the
    /// return of the old gem and the new attributes.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_JEWEL)]
    void OnGem(ValueList args)
    {
        var what = (C2S_JEWEL_SubMsg)args.GetInt32(0, 0);
        var isMount = what == C2S_JEWEL_SubMsg.C2S_JEWEL_SUBMSG_INLAY;
        // Setting a gem sends the bag slot as argument 1, which moves position and place one
        // further back.
        var (position, place) = (args.GetInt32(isMount ? 2 : 1, 0), args.GetInt32(isMount ? 3 : 2, 0));
        if (Worn[position] is null || place is < 1 or > ItemDefine.GEMNUM || GemAt(position, place) == LockedPlace)
            return;
        // The old gem and its bound bit are read now because SetGem overwrites both, and Give
        // needs them at the end.
        var set = Describe(GemAt(position, place)) as JewelItemInfo;
        var isSetBound = (BoundGems(position) & 1 << place) != 0;
        // The conditions for taking out and upgrading also take the money, so AddMoney must stay
        // last in them: anything tested after it could refuse a player who has already paid.
        switch (what)
        {
            case C2S_JEWEL_SubMsg.C2S_JEWEL_SUBMSG_INLAY when Bag[args.GetInt32(1, 0)] is { } stack && Describe(stack.Text("Config")) is JewelItemInfo gem && gem.strID != set?.strID && CanSet(gem, position, place):
                if (!AddMoney(CapitalType.CAPITAL_COPPER, -gem.iMountCost))
                    return;
                // The stack is asked whether it is bound before one is taken from it, as that may
                // have been the last.
                SetGem(position, place, gem.strID, IsBound(stack));
                Take(stack, 1);
                Did(new GemSetting(gem.strID));
                break;
            case C2S_JEWEL_SubMsg.C2S_JEWEL_SUBMSG_DISMANTLE when set is not null && AddMoney(CapitalType.CAPITAL_COPPER, -set.iExtirpateCost):
                // Not simply "": a place whose VIP right has lapsed while the gem sat there closes
                // now.
                SetGem(position, place, EmptyPlace(place));
                break;
            case C2S_JEWEL_SubMsg.C2S_JEWEL_SUBMSG_UPGRADE when set is { upJewel.Length: > 0 } && AddMoney(CapitalType.CAPITAL_GOLD, -set.UpMoney):
                SetGem(position, place, set.upJewel, isSetBound);
                set = null; // it isn't given back
                break;
            default:
                return;
        }
        // Reached with a gem that was replaced or taken out; it returns to the player as bound as
        // it was.
        if (set is not null)
            Give(set.strID, 1, isBound: isSetBound);
        UpdateAttributes();
    }

    /// <summary>
    /// A missing table row refuses the gem: comparing the level with null is false, and so is null
    /// == true.
    /// </summary>
    bool CanSet(JewelItemInfo gem, int position, int place) =>
        Level >= gem.iLimitLevel
        && Level >= World.Tables.Get<JewelLimitData>().GetTemplate((byte)position, allowNull: true)?.LimitLevel
        && World.Tables.Get<JewelUsePosData>().GetTemplate(gem.iItemType, allowNull: true)?.Fits(position, place) == true;
}
