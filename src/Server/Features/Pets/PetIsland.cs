namespace Vela.Server;

public partial class Player // cubs that wait on the shore, some for each player
{
    const double SecondsBetweenCubs = 4;
    const float ShyOf = 3; // further than the client says, as the role may just have stopped
    const int NotYourCub = 619110, CubIsGone = 619111, TooYoungForCub = 130018;

    readonly List<Npc> _cubs = [];
    int _visitsToCubs;

    [Deed]
    void MeetCubs(Visit visit)
    {
        if (HasClient && visit.Room.Kind.ID == Constant("IslandSceneId"))
            LookAfterCubs(visit.Room, ++_visitsToCubs);
    }

    /// <summary>They stay as long as the player does. For one that was caught another one comes.</summary>
    void LookAfterCubs(Room room, int visit)
    {
        _cubs.RemoveAll(static cub => cub.Room is null);
        if (Room != room)
        {
            foreach (var cub in _cubs.Where(cub => cub.Room == room))
                room.Leave(cub);
            return;
        }
        if (visit != _visitsToCubs)
            return; // the player was away for a moment, and has been met again
        if (IsOpen(CRoleObject.AFMFunction.AFM_PET))
            foreach (var kind in World.Tables.Get<PetCubData>().GetAll())
                if (_cubs.Count(cub => cub.Kind.ID == kind.ID) < kind.Count)
                    _cubs.Add(Npc.Add(room, kind.ID, room.Near(new(kind.X, kind.Z), kind.Radius), World.Random.NextSingle() * MathF.Tau));
        foreach (var cub in _cubs)
            cub.Object.SetWide("MasterName", Name);
        World.After(SecondsBetweenCubs, () => LookAfterCubs(room, visit));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_PET_ISLAND, (int)C2S_ISLAND_ENUM.C2S_PET_ISLAND_CATCH)]
    void OnCatchCub(ValueList args)
    {
        var bait = Constant("IslandItemId").ToString();
        if (Room!.Find(args.GetObject(1, default)) is not Npc cub || World.Tables.Get<PetCubData>().GetTemplate(cub.Kind.ID, allowNull: true) is not { } kind || DistanceTo(cub) > Constant("IslandDistance") + ShyOf)
            Notify(CubIsGone);
        else if (!_cubs.Contains(cub))
            Notify(NotYourCub);
        else if (Level < cub.Kind.Level)
            Notify(TooYoungForCub);
        else if (CountInBag(bait) < 1)
            Notify(TooFewThings);
        else if (AddPet(kind.Pet) is { } pet)
        {
            Take(bait, 1);
            Did(new Trying("pet"));
            Room.Leave(cub);
            Notify(PetIsThine, pet.Text("Config"));
            if (_petOut is null)
                SendOut(pet); // it comes along by itself
        }
    }

    const int PetIsThine = 619112;
}
