/*
 * Rolls random properties into the slots of a position, for items and money, and keeps them with
 * the position, so they outlast a change of gear. OnRefining reads the slots from the record and
 * hands them to one of three actions: roll, lock or open a slot. Each action changes that array
 * and writes it back whole through SetRefined. A row must exist before any of this works, and
 * OpenRefining adds it on entering or after growth.
 */
using System.Text.Json.Nodes;
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

/// <summary>Properties were rolled for a position.</summary>
public readonly record struct Refinement(int Position);

public partial class Player // refining: properties that are rolled for a position, whatever is worn there
{
    /// <summary>
    /// Both records are keyed by position in column 0. The first keeps all slots as text, the
    /// second only what the latest roll brought.
    /// </summary>
    const string RefineRecord = DataViewRecordNameDefine.BaptiseRec, RefineResults = DataViewRecordNameDefine.BaptiseResultRec;
    const string UsedFreeRolls = "UsedBaptiseFreeNum";
    const int RefineSlots = 4;
    const int NothingToRefine = 615301, TooLittleSand = 615302, TooLittleGold = 615303, OneStaysFree = 615304;

    [Schema]
    static void DeclareRefining(ServerSchema schema)
    {
        schema.AddRecord(RefineRecord, OUTER_TYPE_DWORD, OUTER_TYPE_STRING);
        schema.AddRecord(RefineResults, OUTER_TYPE_DWORD, OUTER_TYPE_STRING);
    }

    [Entering]
    void PrepareRefining() => OpenRefining();

    [Deed]
    void OpenRefining(Growth growth) => OpenRefining();

    /// <summary>A position gets its row, with the first slot open, when the role is old enough for it.</summary>
    void OpenRefining()
    {
        // A position that has its row is skipped, so its properties survive every later call.
        // Close is 1 for a slot that is open, whatever the name suggests.
        foreach (var position in World.Tables.Get<BaptisePosData>().GetData())
            if (Level >= position.OpenLevel && Record(RefineRecord).FindRow(position.ID) < 0)
                Record(RefineRecord).AddRow(position.ID, BaptiseRecItemInfo.Write(Enumerable.Range(1, RefineSlots).Select(static i => new BaptiseRecItemInfo { Index = i, Close = i == 1 ? 1 : 0 })));
    }

    /// <summary>
    /// Counts the rolls used, not those left, so 0 gives back the full number.
    /// </summary>
    [NewDay]
    void RenewFreeRolls() => Object.Set(UsedFreeRolls, 0);

    [Deed]
    void CountRefining(Refinement done) => Progress(static task => task.TaskType == TaskType.SubType.TASK_RULE_EQUIP_BAPTISE);

    /// <summary>
    /// An empty array means that the position has no row yet; OnRefining then drops the request.
    /// </summary>
    BaptiseRecItemInfo[] RefinedAt(int position) =>
        Record(RefineRecord).FindRow(position) is >= 0 and var row ? [.. UtilsItem.ReadRefined(Record(RefineRecord).GetRow(row)!.GetString(1, ""))] : [];

    /// <summary>
    /// Needs an existing row. Callers have one, as their slots were read from it.
    /// </summary>
    void SetRefined(int position, BaptiseRecItemInfo[] slots) => Record(RefineRecord).SetString(Record(RefineRecord).FindRow(position), 1, BaptiseRecItemInfo.Write(slots));

    /// <summary>They help while something is worn there.</summary>
    [Packs]
    IEnumerable<BasePropTpl?> PacksOfRefining()
    {
        var pack = new BasePropTpl();
        foreach (var slot in Worn.Items.SelectMany(piece => RefinedAt(Container.SlotOf(piece))).Where(static slot => slot.IsFilled))
            pack.Add(slot.Name, slot.Value);
        yield return pack;
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_BAPTISE)]
    void OnRefining(ValueList args)
    {
        var (what, first, second) = ((C2S_Baptise_SubMsg)args.GetInt32(0, 0), args.GetInt32(1, 0), args.GetInt32(2, 0));
        // A roll sends its way first and the position second; the other requests begin with the
        // position.
        var position = what == C2S_Baptise_SubMsg.C2S_BAPTISE_SUBMSG_EXCUTE ? second : first;
        if (!IsOpen(CRoleObject.AFMFunction.AFM_BAPTISE) || RefinedAt(position) is not { Length: > 0 } slots)
            return;
        var refusal = Worn[position] is null ? NothingToRefine : what switch
        {
            C2S_Baptise_SubMsg.C2S_BAPTISE_SUBMSG_EXCUTE => Refine((EquipBaptiseType)first, position, slots),
            C2S_Baptise_SubMsg.C2S_BAPTISE_SUBMSG_SET_LOCK_STATE => LockRefined(position, slots, second, args.GetInt32(3, 0) == 1),
            C2S_Baptise_SubMsg.C2S_BAPTISE_SUBMSG_OPEN_PROP => OpenRefineSlot(position, slots, second),
            _ => 0,
        };
        if (refusal != 0)
            Notify(refusal);
    }

    // Each answers the notice that says why it can't be; 0 when it was done, or is nothing that a player could ask for

    int Refine(EquipBaptiseType way, int position, BaptiseRecItemInfo[] slots)
    {
        // The price depends on the way and on how many slots are locked. With no open, unlocked
        // slot there is nothing to roll, and this ends before anything is paid.
        if (World.Tables.Get<BaptiseConsumeData>().GetTpl(way, slots.Count(static slot => slot.IsLocked)) is not { } price || !slots.Any(static slot => slot is { IsOpen: true, IsLocked: false }))
            return 0;
        var isFree = Object.Int(UsedFreeRolls) < RefineRules.FreeRolls(Constant("BaptiseFreeNum"));
        // A free roll saves only the required items; the optional ones and the money are still
        // due.
        KeyValuePair<string, int>[] items = [.. isFree ? [] : price.requireDic, .. price.optionDic];
        if (items.Any(item => CountInBag(item.Key) < item.Value))
            return TooLittleSand;
        if (price.captialDic.Any(money => Money((CapitalType)money.Key) < money.Value))
            return TooLittleGold;
        foreach (var (item, count) in items)
            Take(item, count);
        foreach (var (type, amount) in price.captialDic)
            AddMoney((CapitalType)type, -amount);
        // Only free rolls are counted, so a paid one leaves the number as it is.
        if (isFree)
            Object.Set(UsedFreeRolls, Object.Int(UsedFreeRolls) + 1);
        Roll(way, position, slots);
        Did(new Refinement(position));
        return 0;
    }

    void Roll(EquipBaptiseType way, int position, BaptiseRecItemInfo[] slots)
    {
        // Starts with the locked names alone, so a property that is about to be replaced may be
        // rolled again.
        var (taken, result) = (slots.Where(static slot => slot.IsLocked).Select(static slot => slot.Name).ToHashSet(), new JsonObject());
        // A slot for which no property is found keeps what it had and is left out of the result.
        for (var i = 0; i < slots.Length; i++)
            if (slots[i] is { IsOpen: true, IsLocked: false } slot && NewProperty(way, position, slot.Index, taken) is { } rolled)
            {
                slots[i] = slot with { Name = rolled.Name, Value = rolled.Value, Color = rolled.Color };
                taken.Add(rolled.Name);
                result[rolled.Name] = rolled.Value;
            }
        SetRefined(position, slots);
        // Replaces the result of the roll before, so the record never has more than one row for a
        // position.
        if (Record(RefineResults).FindRow(position) is >= 0 and var row)
            Record(RefineResults).SetString(row, 1, result.ToJsonString());
        else
            Record(RefineResults).AddRow(position, result.ToJsonString());
        UpdateAttributes();
    }

    /// <param name="taken">What the position has already: each property comes once.</param>
    (string Name, int Value, int Color)? NewProperty(EquipBaptiseType way, int position, int slot, HashSet<string> taken)
    {
        const int colors = 6;
        var (job, steps) = (Object.Int("Job") % 10, StepsAt(position));
        var possible = World.Tables.Get<BaptisePropLimitData>().QueryAll(limit => limit.Fits(slot, job, steps) && !taken.Contains(limit.Property));
        // With nothing possible the index is 0 and the element null, which leads to the warning
        // below.
        var limit = possible.ElementAtOrDefault(World.Random.Next(Math.Max(possible.Length, 1)));
        if (World.Tables.Get<BaptisePropData>().GetTemplate(limit?.Property) is not { } range)
        {
            LogHelper.Warning($"[Refining] no property for position {position}, slot {slot}, job {job}, step {steps}");
            return null;
        }
        // The value is capped by the limit for this slot, job and step, while the colour measures
        // it against the whole range. With a range of 10 to 110, a limit of 50 and luck .5, the
        // value is 30 and the colour 1 + 20 * 5 / 100 = 2. Colour 6 takes the range's very
        // maximum.
        var value = range.MinValue + (int)Math.Round((limit!.MaxValue - range.MinValue) * Luck(way));
        return (limit.Property, value, 1 + (value - range.MinValue) * (colors - 1) / Math.Max(range.MaxValue - range.MinValue, 1));
    }

    /// <summary>From 0 for the least to 1 for the best.</summary>
    float Luck(EquipBaptiseType way)
    {
        var luck = World.Random.NextSingle();
        // Item1 starts at .35 and Item2 at .65, so they cut off the poor end. Any other way
        // squares the luck, which pulls it down: .5 becomes .25.
        return way switch
        {
            EquipBaptiseType.Gold => luck,
            EquipBaptiseType.Item1 => .35f + .65f * luck,
            EquipBaptiseType.Item2 => .65f + .35f * luck,
            _ => luck * luck,
        };
    }

    int LockRefined(int position, BaptiseRecItemInfo[] slots, int index, bool isLocked)
    {
        // The index is the slot's own number, from 1, not its place in the array. Empty slots
        // can't be locked, and asking for the state it already has does nothing.
        if (Array.FindIndex(slots, slot => slot.Index == index && slot.IsFilled) is not (>= 0 and var at) || slots[at].IsLocked == isLocked)
            return 0;
        // The counts are those before this lock. Unlocking isn't held back by the rule.
        if (isLocked && RefineRules.WhyNotLock(slots.Count(static slot => slot.IsOpen), slots.Count(static slot => slot.IsLocked)) is not null)
            return OneStaysFree;
        slots[at] = slots[at] with { Lock = isLocked ? 1 : 0 };
        // The values stay the same, so the attributes needn't be updated.
        SetRefined(position, slots);
        return 0;
    }

    int OpenRefineSlot(int position, BaptiseRecItemInfo[] slots, int index)
    {
        if (Array.FindIndex(slots, slot => slot.Index == index && !slot.IsOpen) is not (>= 0 and var at))
            return 0;
        var price = RefineRules.SlotPrice(Constant("BaptiseUnLockCost"));
        // Paid only after a closed slot was found, so a wrong index or an open slot costs nothing.
        if (PayGold(price) is null)
            return TooLittleGold;
        // The slot is open but gives nothing until a roll fills it.
        slots[at] = slots[at] with { Close = 1 };
        SetRefined(position, slots);
        return 0;
    }
}
