/*
 * Gives typed access to the elf rows of a role, one row for a position, and picks the low or the
 * high level out of the row asked for.
 */
namespace Vela.Client;

/// <summary>The levels of the elves at each equipment position.</summary>
public sealed class EquipElfRecordData() : RecordData<int, EquipElfRecordItem>(columns: 11, values => new(values))
{
    /// <summary>0 for a position without elves.</summary>
    public int LevelOf(int position, bool bLow) => GetValue(position) is var row && bLow ? row.lowLevel : row.highLevel;
}

/// <summary>
/// Keeps the raw values of a row and reads a column on each access; a missing column counts as 0.
/// </summary>
public readonly record struct EquipElfRecordItem(RecordItem Values) : IRecordItem
{
    public int equipPos => Values.GetInt32(column: 0, missing: 0);
    public int lowLevel => Values.GetInt32(column: 3, missing: 0);
    public int highLevel => Values.GetInt32(column: 4, missing: 0);
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.EquipElfRec)]
    public EquipElfRecordData equipElfRecordData { get; } = new();
}
