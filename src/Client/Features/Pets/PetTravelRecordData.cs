using Vela.Client.Core;

namespace Vela.Client;

/// <summary>A pet on its way.</summary>
public sealed class PetTravelRecordItem(RecordItem values) : IRecordItem
{
    public RecordItem Values => values;

    public int mapId => values.GetInt32(0, 0);
    /// <summary>Its place among the role's pets.</summary>
    public int petIndex => values.GetInt32(1, 0);
    /// <summary>When it is back: see <see cref="PetTravelRules.Moment"/>.</summary>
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

/// <summary>When a pet may leave. Panel and server ask the same.</summary>
public static class PetTravelRules
{
    public const int NobodyChosen = 19553, ItFights = 619312;
    const int PathIsTaken = 619311, ItTravels = 619102;

    /// <summary>The notice that says why it can't go; 0 when it can.</summary>
    /// <param name="isTaken">Somebody is on that journey.</param>
    public static int WhyNot(bool isTaken, bool isOut, bool isTravelling) => isTravelling ? ItTravels : isOut ? ItFights : isTaken ? PathIsTaken : 0;

    /// <summary>Journeys end at a second counted from the year 1.</summary>
    public static long Moment(long secondsSince1970) => DateTime.UnixEpoch.Ticks / TimeSpan.TicksPerSecond + secondsSince1970;
}
