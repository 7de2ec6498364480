/*
 * Looks after spirit pieces in two containers, the bag and the gear that is worn. OnSpirit leads
 * each request of the client to one method, which checks everything before it takes or removes
 * anything and answers a notice, or 0 when it was done. Roll writes the numbers of chance packs
 * onto a piece as text, and PacksOfSpirits reads them back from what is worn. Pieces with slotType
 * 0 can't be put on, put together or taken apart.
 */
using static Vela.Client.CRoleObject;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

public partial class Player // the gear of the spirit who looks after it
{
    const int SpiritBagId = DataViewRecordNameDefine.VIEWPORT_SPIRIT_BOX, SpiritBagSize = 100, SpiritGearId = DataViewRecordNameDefine.VIEWPORT_SPIRIT_EQUIP_BOX, SpiritSlots = 8;
    const int SpiritHunt = 40; // of the day
    const int SpiritGearIsGone = 630201, NotAlike = 630202, NoBetterThan = 630203, TooManySpiritStones = 630204, TooFewSpiritStones = 630205, NothingToRoll = 630206, SpiritsApart = 630207;
    const string BlueAdded = "BlueAddPackage", PurpleAdded = "PurpleAddPackage";

    Container SpiritBag => GetContainer(SpiritBagId, SpiritBagSize);
    Container SpiritGear => GetContainer(SpiritGearId, SpiritSlots);

    [Schema]
    static void DeclareSpirits(ServerSchema schema)
    {
        // Both hold pack numbers divided by commas, and are empty when nothing was added.
        schema.AddProperty(BlueAdded, OuterDataType.OUTER_TYPE_STRING);
        schema.AddProperty(PurpleAdded, OuterDataType.OUTER_TYPE_STRING);
        schema.AddProperty("Decompose", OuterDataType.OUTER_TYPE_DWORD);
    }

    [Things]
    static Things Spirits() => new()
    {
        Find = Things.Rows<SpiritEquipConfigData, SpiritEquipItemInfo>(),
        Home = (SpiritBagId, SpiritBagSize),
        Place = (SpiritGearId, SpiritSlots),
        MayWear = static (player, piece, place) => player.IsOpen(AFMFunction.AFM_SPIRIT) && player.InfoOfSpirit(piece).slotType == place,
        Begin = static (player, piece) =>
        {
            // Base package and yield are copied from the table onto the piece. PacksOfSpirits and
            // TakeSpiritsApart read them there and not in the table, so this has to come before
            // either meets the piece.
            var info = player.InfoOfSpirit(piece);
            piece.Set("BasePackage", info.strBasePackage);
            piece.Set("Decompose", info.decompose);
            player.Roll(piece);
        },
        Changed = static player => player.Did(new Trying("spirit")),
    };

    /// <summary>
    /// Only for spirit pieces: a Config that describes another kind of thing fails in the cast and
    /// isn't answered with null.
    /// </summary>
    SpiritEquipItemInfo InfoOfSpirit(IGameObject piece) => (SpiritEquipItemInfo)Describe(piece.Text("Config"))!;

    /// <summary>What is added to a piece, by chance.</summary>
    void Roll(IGameObject piece)
    {
        // Both texts are written in any case, so a new roll replaces the old additions, and a
        // piece without a row of chances ends with none.
        var chances = World.Tables.Get<SpiritRandomPropData>().GetTpl(int.Parse(piece.Text("Config")));
        piece.Set(BlueAdded, chances is null ? "" : string.Join(',', Some(chances.RandomWeight1, chances.Num1)));
        piece.Set(PurpleAdded, chances is null ? "" : string.Join(',', Some(chances.RandomWeight2, chances.Num2)));
    }

    /// <summary>Whoever hears of spirits has three finds that are alike.</summary>
    [Deed]
    void FindFirstSpirits(Opening opening)
    {
        if (opening.Function == AFMFunction.AFM_SPIRIT)
            foreach (var (item, count) in Amounts(ConstantText("FirstSpirits")))
                Give(item, count);
    }

    /// <summary>
    /// Only worn pieces count, not those in the bag. Base 12 with blue "5,7" and no purple is read
    /// from "12,5,7,", so Numbers also meets empty parts. A number without a template comes out as
    /// null, which whoever gathers the packs must expect.
    /// </summary>
    [Packs]
    IEnumerable<BasePropTpl?> PacksOfSpirits()
    {
        var packs = World.Tables.Get<SpiritAttributePackData>();
        foreach (var piece in SpiritGear.Items)
            foreach (var pack in BeastPacks.Numbers($"{piece.Int("BasePackage")},{piece.Text(BlueAdded)},{piece.Text(PurpleAdded)}"))
                yield return packs.GetTemplate(pack, allowNull: true);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_SPIRIT)]
    void OnSpirit(ValueList args)
    {
        if (!IsOpen(AFMFunction.AFM_SPIRIT))
            return;
        string[] IdsFrom(int first) => [.. Enumerable.Range(first, Math.Max(args.GetCount() - first, 0)).Select(at => args.GetString(at, ""))];
        // Pieces are looked up in the one container that the order is about, so a worn piece can't
        // be rolled again or taken apart. The automatic sale stops at MaxResolve pieces, as
        // TakeSpiritsApart would refuse more; the others wait for the next request. An unknown
        // order gives 0 and stays without a notice.
        var refusal = (C2SpiritSubMsg)args.GetInt32(0, -1) switch
        {
            C2SpiritSubMsg.C2S_SPIRIT_PUT_ON => PutOnSpirit(FindIn(SpiritBag, args.GetString(1, ""))),
            C2SpiritSubMsg.C2S_SPIRIT_TAKE_OFF => TakeOffSpirit(FindIn(SpiritGear, args.GetString(1, ""))),
            C2SpiritSubMsg.C2S_SPIRIT_UP_GRADE => PutTogether(args.GetInt32(1, 0), IdsFrom(2)),
            C2SpiritSubMsg.C2S_SPIRIT_RECAST => RollAgain(FindIn(SpiritBag, args.GetString(1, ""))),
            C2SpiritSubMsg.C2S_SPIRIT_DECOMPOSE => TakeSpiritsApart(IdsFrom(1)),
            C2SpiritSubMsg.C2S_SPIRIT_AUTO_SELL => TakeSpiritsApart([.. SpiritBag.Items.Where(IsOutgrown).Take(Constant("MaxResolve")).Select(static piece => piece.Text("UniqueID"))]),
            _ => 0,
        };
        if (refusal != 0)
            Notify(refusal);
    }

    // Each answers the notice that says why it can't be; 0 when it was done.

    int PutOnSpirit(GameViewObject? piece)
    {
        if (piece is null || InfoOfSpirit(piece).slotType == 0)
            return SpiritGearIsGone;
        Move(SpiritBagId, Container.SlotOf(piece), SpiritGearId, InfoOfSpirit(piece).slotType);
        return 0;
    }

    int TakeOffSpirit(GameViewObject? piece)
    {
        if (piece is null)
            return SpiritGearIsGone;
        Move(SpiritGearId, Container.SlotOf(piece), SpiritBagId, 0);
        return 0;
    }

    /// <summary>Three pieces that are alike become one, of a colour that the stones make better.</summary>
    int PutTogether(int stones, string[] ids)
    {
        // Both lengths are needed. The same id three times leaves one piece and is refused by the
        // first; one id too many still leaves enough pieces and is refused by the second.
        var pieces = ids.Distinct().Take(SpiritOrder.Pieces).Select(id => FindIn(SpiritBag, id)).OfType<GameViewObject>().ToArray();
        if (pieces.Length != SpiritOrder.Pieces || ids.Length != SpiritOrder.Pieces)
            return SpiritGearIsGone;
        var info = InfoOfSpirit(pieces[0]);
        // The same Config means the same slot and colour, so the first piece can speak for all of
        // them below.
        if (info.slotType == 0 || pieces.Any(piece => piece.Text("Config") != info.strID))
            return NotAlike;
        var rules = World.Tables.Get<SpiritUpgradePropClientData>();
        var colors = rules.MayGetColorLever(info.iColorLevel);
        if (colors.Count == 0)
            return NoBetterThan;
        // A negative number has to be stopped here, because the next check takes stones only when
        // there are more than 0 and would let it pass.
        if (stones < 0 || stones > SpiritUpgradePropClientData.MostStones(ConstantText("SourceGodEquipStoneNum"), info.iColorLevel))
            return TooManySpiritStones;
        // This is the last thing that can refuse, since the stones are gone afterwards.
        if (stones > 0 && !Take(ConstantText("SourceGodStone"), stones))
            return TooFewSpiritStones;
        // The first colour is what one gets without luck. When it is the only one, the chance is
        // neither read nor drawn.
        var isSecond = colors.Count > 1 && Succeeds(int.Parse(rules.GetProbability(info.iColorLevel, stones)[1]));
        var made = World.Tables.Get<SpiritEquipConfigData>().GetStrId(info.slotType, int.Parse(colors[isSecond ? 1 : 0]))!;
        // The old pieces go first, so even a full bag has a free slot for the new one.
        foreach (var piece in pieces)
            SpiritBag.Remove(piece);
        var found = SpiritBag.Add(SpiritBag.FreeSlot, piece => Fill(piece, made, count: 1, color: Describe(made)!.iColorLevel, star: 0));
        Did(new Trying("spiritorder"));
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SPIRIT, (int)S2CSpiritSubMsg.S2C_SPIRIT_UP_GRADE, found.Text("UniqueID"));
        return 0;
    }

    int RollAgain(GameViewObject? piece)
    {
        if (piece is null)
            return SpiritGearIsGone;
        var info = InfoOfSpirit(piece);
        // The table's recast is the price in stones, and 0 marks a piece that can't be rolled
        // again.
        if (info.recast == 0)
            return NothingToRoll;
        if (!Take(ConstantText("SourceGodStone"), info.recast))
            return TooFewSpiritStones;
        Roll(piece);
        Did(new Trying("spiritroll"));
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SPIRIT, (int)S2CSpiritSubMsg.S2C_SPIRIT_RECAST);
        return 0;
    }

    /// <summary>
    /// Only a strictly better colour in the same slot outgrows a piece: with colour 4 worn, 3 goes
    /// and 4 stays. While the slot is empty, nothing for it is outgrown.
    /// </summary>
    bool IsOutgrown(GameViewObject piece) => InfoOfSpirit(piece) is { slotType: > 0 and var slot } info && SpiritGear[slot] is { } worn && InfoOfSpirit(worn).iColorLevel > info.iColorLevel;

    /// <summary>All of them or none.</summary>
    int TakeSpiritsApart(string[] ids)
    {
        if (ids.Length == 0)
            return NothingChosen;
        if (ids.Length > Constant("MaxResolve"))
            return BeastStrengthenRules.TooMany;
        // An id that is given twice, isn't in the bag or belongs to a piece with slotType 0 makes
        // this shorter than ids. Then everything is refused before the first piece is removed.
        var pieces = ids.Distinct().Select(id => FindIn(SpiritBag, id)).OfType<GameViewObject>().Where(piece => InfoOfSpirit(piece).slotType != 0).ToArray();
        if (pieces.Length != ids.Length)
            return SpiritGearIsGone;
        var gained = pieces.Sum(static piece => piece.Int("Decompose"));
        foreach (var piece in pieces)
            SpiritBag.Remove(piece);
        AddMoney(CapitalType.CAPITAL_SPIRIT, gained);
        Notify(SpiritsApart, gained);
        return 0;
    }

    /// <summary>The first find of the day is what the hunt is for.</summary>
    void CountSpiritHunt(IEnumerable<string> things)
    {
        // However many spirits are among the things, one call reports one Join. That only the
        // first of the day counts isn't decided here.
        if (things.Any(thing => Describe(thing) is SpiritEquipItemInfo { slotType: not 0 }))
            Did(new Join(SpiritHunt));
    }
}
