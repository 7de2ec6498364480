using System.Text.Json.Nodes;

namespace Vela.Client;

/// <summary>A place for a refined property.</summary>
public sealed record BaptiseRecItemInfo
{
    /// <summary>1 for a slot that is open, in spite of the name.</summary>
    public int Close { get; init; }
    /// <summary>From 1.</summary>
    public int Index { get; init; }
    /// <summary>1 while refining leaves it as it is.</summary>
    public int Lock { get; init; }
    /// <summary>Empty until something was rolled.</summary>
    public string Name { get; init; } = "";
    public int Value { get; init; }
    /// <summary>How good the value is, from 1.</summary>
    public int Color { get; init; }

    public bool IsOpen => Close == 1;
    public bool IsLocked => Lock == 1;
    public bool IsFilled => IsOpen && Name.Length > 0;

    /// <summary>The text of a position's slots, as <see cref="UtilsItem.ReadRefined"/> reads it.</summary>
    public static string Write(IEnumerable<BaptiseRecItemInfo> slots) => new JsonArray([.. slots.Select(static slot => (JsonNode)new JsonObject
    {
        ["close"] = slot.Close, ["index"] = slot.Index, ["lock"] = slot.Lock, ["name"] = slot.Name, ["value"] = slot.Value, ["color"] = slot.Color,
    })]).ToJsonString();
}

/// <summary>The refined properties of each equipment position.</summary>
public sealed class BaptiseRecData() : RecordData<int, BaptiseRecItem>(columns: 2, values => new(values))
{
    /// <summary>Slots that hold a property.</summary>
    public int GetUnLockCount(int pos) => GetValue(pos).dicInfos.Values.Count(static slot => slot.IsFilled);
    /// <summary>Open slots, empty ones too.</summary>
    public int GetUnLockCount1(int pos) => GetValue(pos).dicInfos.Values.Count(static slot => slot.IsOpen);
}

public readonly record struct BaptiseRecItem(RecordItem Values) : IRecordItem
{
    public int pos => Values.GetInt32(column: 0, missing: 0);
    public string valueJson => Values.GetString(column: 1, missing: "");

    /// <summary>The slots by their numbers, in their order.</summary>
    public OrderedDictionary<int, BaptiseRecItemInfo> dicInfos
    {
        get
        {
            var slots = new OrderedDictionary<int, BaptiseRecItemInfo>();
            foreach (var slot in UtilsItem.ReadRefined(valueJson))
                slots[slot.Index] = slot;
            return slots;
        }
    }

    public int GetLockedSlotCount() => dicInfos.Values.Count(static slot => slot.IsLocked);
}

/// <summary>What the last refining of each position has brought.</summary>
public sealed class BaptiseResultRecData() : RecordData<int, BaptiseResultRecItem>(columns: 2, values => new(values))
{
    /// <summary>The values by the names of their properties.</summary>
    public Dictionary<string, string> GetJewelListByIndex(int pos) => UtilsItem.ReadMembers(GetValue(pos).resultJson);
}

public readonly record struct BaptiseResultRecItem(RecordItem Values) : IRecordItem
{
    public int pos => Values.GetInt32(column: 0, missing: 0);
    public string resultJson => Values.GetString(column: 1, missing: "");
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.BaptiseRec)]
    public BaptiseRecData baptiseRecData { get; } = new();
    [RoleTable(DataViewRecordNameDefine.BaptiseResultRec)]
    public BaptiseResultRecData baptiseResultRecData { get; } = new();
}
