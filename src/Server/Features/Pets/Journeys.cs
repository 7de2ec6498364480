/*
 * Keeps the journeys of a player's pets in a record, one row for each map with the slot of the pet
 * and the second at which it is back. Beginning a journey calls the pet home, marks it with
 * PetJourney and adds the row; EndJourney undoes the mark and the row. AwaitPets looks through the
 * rows when the player is ready and each second, and gives the reward of those that are over. A
 * journey that is ended on request goes through EndJourney too, but its result is dropped.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // the journeys of its pets, which go on while nobody plays
{
    const string Journeys = DataViewRecordNameDefine.PetTravelRecord;
    const int PathIsTaken = 619311, PetIsBack = 619313, NoSuchJourney = 619314;

    // Where it goes, the pet's place, and when it is back.
    [Schema]
    static void DeclareJourneys(ServerSchema schema) => schema.AddRecord(Journeys, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD);

    [Entering]
    void PrepareJourneys() => _ = Record(Journeys);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_PET_TRAVEL, C2SPetTravelMsg.C2S_PET_TRAVEL_BEGIN)]
    void OnBeginJourney(ValueList args)
    {
        var map = args.GetInt32(1, 0);
        if (!IsOpen(CRoleObject.AFMFunction.AFM_PET_TRAVEL) || Pets[args.GetInt32(2, 0)] is not { } pet || World.Tables.Get<PetTravelData>().Find(map, pet.Int("Character")) is not { } journey)
            Notify(NoSuchJourney);
        else if (pet.Int(PetJourney) != 0)
            Notify(PetTravels);
        else if (Record(Journeys).FindRow(map) >= 0)
            Notify(PathIsTaken);
        else
        {
            CallBack(pet); // many have only this one
            pet.Set(PetJourney, map);
            pet.Add("TravelTimes", 1);
            // Minutes become seconds: with a Time of 30 the pet is back 1800 seconds from now.
            // IsJourneyOver takes them off again to get the start.
            Record(Journeys).AddRow(map, Container.SlotOf(pet), World.Milliseconds / 1000 + journey.Time * 60);
            Did(new Trying("journey"));
        }
    }

    /// <summary>It comes home at once, and brings nothing.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_PET_TRAVEL, C2SPetTravelMsg.C2S_PET_TRAVEL_END)]
    void OnEndJourney(ValueList args)
    {
        if (Record(Journeys).FindRow(args.GetInt32(1, 0)) is >= 0 and var row)
            EndJourney(row);
    }

    PetTravelTpl? EndJourney(int row)
    {
        // Both cells are read before the row is deleted. The result is null when the slot is empty
        // or no journey fits the pet, and then AwaitPets gives nothing.
        var (map, pet) = (Record(Journeys).GetRow(row)!.GetInt32(0, 0), Pets[Record(Journeys).GetRow(row)!.GetInt32(1, 0)]);
        Record(Journeys).DeleteRow(row);
        pet?.Set(PetJourney, 0);
        return pet is null ? null : World.Tables.Get<PetTravelData>().Find(map, pet.Int("Character"));
    }

    /// <summary>Whoever is back has brought something, also when that was long ago.</summary>
    [Ready, EachSecond]
    void AwaitPets()
    {
        var journeys = Record(Journeys);
        // From the last row to the first, as EndJourney deletes the row and those after it move
        // up.
        for (var row = journeys.GetRowCount() - 1; row >= 0; row--)
            if (IsJourneyOver(journeys.GetRow(row)!) && EndJourney(row) is { } journey)
            {
                Notify(PetIsBack);
                GiveReward(journey.Reward);
            }
    }

    bool IsJourneyOver(ValueList journey)
    {
        var seconds = Pets[journey.GetInt32(1, 0)] is { } pet && World.Tables.Get<PetTravelData>().Find(journey.GetInt32(0, 0), pet.Int("Character")) is { } way ? way.Time * 60 : 0;
        return World.IsOver(journey.GetInt64(2, 0) - seconds, seconds);
    }
}
