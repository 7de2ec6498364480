/*
 * Keeps two elves, a low and a high one, for each position of equipment and raises them for items.
 * A request passes through OnElf to RaiseElf, which pays, stores the new level and has NoteSuits
 * refresh the suit levels of all positions in the same suit. One record holds it all, with the row
 * of a position at index position - 1, so rows must stay in order and none may be removed.
 * PacksOfElves turns the levels into packs.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CRoleObject;

namespace Vela.Server;

public partial class Player // the elves that live in what it wears
{
    const string ElfRecord = DataViewRecordNameDefine.EquipElfRec;
    /// <summary>
    /// Column 0 holds the position. Columns 5 to 10 leave room for three suit tiers of the low
    /// elves, then three of the high ones.
    /// </summary>
    const int LowLevelColumn = 3, HighLevelColumn = 4, FirstSuitColumn = 5;
    const int NothingWornThere = 615001, LastElfLevel = 615002, NothingToEat = 615003;

    [Schema]
    static void DeclareElves(ServerSchema schema) => schema.AddRecord(ElfRecord, [.. Enumerable.Repeat(OUTER_TYPE_DWORD, 11)]);

    /// <summary>One row for each position but the marriage ring's, in their order.</summary>
    [Entering]
    void PrepareElves()
    {
        var elves = Record(ElfRecord);
        // Goes on after the rows that exist: with 3 rows it starts at position 4, and with all of
        // them it adds nothing. This makes it harmless to run at every entering.
        for (var position = elves.GetRowCount() + 1; position < ItemDefine.EQUIPNUM; position++)
            elves.AddRow(position, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0);
    }

    int ElfLevel(int position, bool isLow)
    {
        // Stays 0 when the position has no row.
        var level = 0;
        if (position <= Record(ElfRecord).GetRowCount()) // a new role has none yet
            Record(ElfRecord).GetInt(position - 1, isLow ? LowLevelColumn : HighLevelColumn, ref level);
        return level;
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_EQUIP_ELF)]
    void OnElf(ValueList args)
    {
        const int low = 1, high = 2;
        var (what, position, part) = (args.GetInt32(0, -1), args.GetInt32(1, 0), args.GetInt32(2, 0));
        // The defaults for missing arguments, -1 and 0, fail these checks, so an incomplete
        // request is dropped without a notice. Low and high elves are opened by separate
        // functions.
        if (what != (int)C2S_EQUIP_ELF_SUB_MSG.C2S_EQUIP_ELF_LEVEL_UP || position is < 1 or >= ItemDefine.EQUIPNUM || part is not (low or high)
            || !IsOpen(part == low ? AFMFunction.AFM_EQUIP_ELF_LOW : AFMFunction.AFM_EQUIP_ELF_HIGH))
            return;
        if (RaiseElf(position, part == low) is > 0 and var refusal)
        {
            Notify(refusal);
            return;
        }
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_EQUIP_ELF, (int)S2C_EQUIP_ELF_SUB_MSG.S2C_EQUIP_ELF_LEVEL_UP);
        Did(new Trying("elf"));
        UpdateAttributes();
    }

    /// <summary>Answers the notice that says why it can't be; 0 when it was done.</summary>
    int RaiseElf(int position, bool isLow)
    {
        var (table, level) = (World.Tables.Get<EquipElfConfigData>(), ElfLevel(position, isLow));
        if (Worn[position] is null)
            return NothingWornThere;
        // The price stands in the row of the present level, but the next row must exist too: from
        // level 4 to 5, row 4 is paid and row 5 only has to be there.
        if (table.Find(position, level) is not { } row || table.Find(position, level + 1) is null)
            return LastElfLevel;
        var cost = TemplateUtilTools.FormatKeyNumber(row.Items(isLow), [','], [':']);
        if (cost.Any(piece => CountInBag(piece.Key) < piece.Value))
            return NothingToEat;
        foreach (var (item, count) in cost)
            Take(item, count);
        Record(ElfRecord).SetInt(position - 1, isLow ? LowLevelColumn : HighLevelColumn, level + 1);
        // Must follow the new level, since the suit levels are worked out from the record.
        NoteSuits(position, isLow);
        return 0;
    }

    /// <summary>Each position knows how far its suit has come.</summary>
    void NoteSuits(int changed, bool isLow)
    {
        // A position without a suit gives an empty list, and nothing is written.
        var positions = SuitOf(changed)?.Positions ?? [];
        var levels = SuitLevels(positions, isLow);
        // With three tiers, the low levels go to columns 5, 6 and 7 and the high ones to 8, 9 and
        // 10.
        foreach (var position in positions)
            for (var tier = 0; tier < levels.Length; tier++)
                Record(ElfRecord).SetInt(position - 1, FirstSuitColumn + (isLow ? 0 : levels.Length) + tier, levels[tier]);
    }

    EquipElfSuitConfigTpl? SuitOf(int position) => World.Tables.Get<EquipElfSuitConfigData>().GetTemplate(position, allowNull: true);
    int[] SuitLevels(int[] positions, bool isLow) => MindRules.SuitLevels(positions.Select(position => ElfLevel(position, isLow)));

    /// <summary>Elves help while something is worn where they live; what they bring together stays.</summary>
    [Packs]
    IEnumerable<BasePropTpl?> PacksOfElves()
    {
        var packs = World.Tables.Get<EquipElfAttributePackData>();
        // Several positions share a suit; remembering it with its kind lets its packs count once
        // for the low and once for the high elves.
        var suits = new HashSet<string>();
        for (var position = 1; position < ItemDefine.EQUIPNUM; position++)
            foreach (var isLow in (bool[])[true, false])
            {
                if (Worn[position] is not null && World.Tables.Get<EquipElfConfigData>().Find(position, ElfLevel(position, isLow))?.Pack(isLow) is > 0 and var pack)
                    yield return packs.GetTemplate(pack, allowNull: true);
                if (SuitOf(position) is not { } suit || !suits.Add($"{suit.SuitPos} {isLow}"))
                    continue;
                // The pack's id is the tier's first id plus its level: 100 at level 3 gives 103.
                // Level 0 gives none.
                foreach (var (first, level) in suit.Packs(isLow).Zip(SuitLevels(suit.Positions, isLow)))
                    if (first > 0 && level > 0)
                        yield return packs.GetTemplate(first + level, allowNull: true);
            }
    }
}
