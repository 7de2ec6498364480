namespace Vela.Client;

/// <summary>A pet on its way.</summary>
public sealed class PetTravelRecordItem(RecordItem values) : IRecordItem
{
    public RecordItem Values => values;

    public int mapId => values.GetInt32(0, 0);
    /// <summary>Its place among the role's pets.</summary>
    public int petIndex => values.GetInt32(1, 0);
    /// <summary>When it is back, in seconds since 1970.</summary>
    public long timeLeft => values.GetInt64(2, 0);
}

/// <summary>The journeys of the role's pets, by where they lead.</summary>
public sealed class PetTravelRecordData() : RecordData<int, PetTravelRecordItem>(columns: 3, static values => new(values))
{
    /// <summary>One has begun, changed or ended.</summary>
    public UserDelegate PetTravelChangedCallBack { get; } = new();

    protected override void OnChanged() => PetTravelChangedCallBack.ExecuteCalls([]);

    /// <summary>The journey that a pet is on; none while it is at home.</summary>
    public PetTravelRecordItem? Of(int petIndex)
    {
        foreach (var journey in GetData().Values)
            if (journey.petIndex == petIndex)
                return journey;
        return null;
    }
}

public partial class CRoleObject // the journeys of its pets
{
    [RoleTable(DataViewRecordNameDefine.PetTravelRecord)]
    public PetTravelRecordData petTravelRecordData { get; } = new();
}
