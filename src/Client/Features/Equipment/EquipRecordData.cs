namespace Vela.Client;

/// <summary>What was done to each equipment position: steps of strengthening, and gems.</summary>
public sealed class EquipRecordData() : RecordData<int, EquipRecordItem>(columns: 8, values => new(values));

public readonly record struct EquipRecordItem(RecordItem Values) : IRecordItem
{
    const int FirstGem = 4;

    public int index => Values.GetInt32(column: 0, missing: 0);
    public int strengthenLv => Values.GetInt32(column: 1, missing: 0);
    public int showStrenLv => strengthenLv / StrengthenRules.StepsPerShownLevel;

    /// <summary>For each place the id of its gem: empty or "0" without one, "-1" while it is locked.</summary>
    public string[] GetGemInfo()
    {
        var gems = new string[ItemDefine.GEMNUM];
        for (var i = 0; i < gems.Length; i++)
            gems[i] = Values.GetString(FirstGem + i, missing: "");
        return gems;
    }
}
