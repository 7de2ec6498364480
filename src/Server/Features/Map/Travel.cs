namespace Vela.Server;

public partial class Player // from scene to scene
{
    const int SwitchScene = 1;
    const float DoorWidth = 2.2f;
    /// <summary>Scenes from here on have ways in of their own.</summary>
    const int LastOpenScene = 200;

    const int LevelTooLow = 100013;

    /// <summary>The door that it stands in.</summary>
    Door? _door;

    static readonly Vector2 FirstPlace = new(0, -6);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_MAP, SwitchScene)]
    void OnTravel(ValueList args)
    {
        var scene = args.GetInt32(1, 0);
        if (IsDead || StaysInJail())
            return;
        if (scene != Room!.Kind.ID && World.RunsFor(this).FirstOrDefault(run => run.Room.Kind.ID == scene) is { } run)
            run.Enter(this);
        else if (scene == Room.Kind.ID || scene is <= LastOpenScene or NightFlags.Scene && MayEnter(scene))
            TravelTo(scene, args.GetInt32(2, 0));
    }

    bool MayEnter(int sceneId) => World.Tables.Get<SceneData>().GetTemplate(sceneId, allowNull: true) is { } scene && Level >= scene.LowLevel;

    void TravelTo(int sceneId, int arrival = 0)
    {
        var place = Arrival(sceneId, arrival);
        if (sceneId == Room!.Kind.ID)
            Arrive(place);
        else
            Enter(World.Room(sceneId), place);
    }

    /// <summary>It is there at once, beside whoever has come before.</summary>
    void Arrive(Vector2 place) => Put(Room!.Free(place, this));

    /// <summary>All places where players come into a scene.</summary>
    IEnumerable<Vector2> Arrivals(int sceneId) =>
        (World.Tables.Get<SceneBornPosData>().GetTemplate(sceneId, allowNull: true)?.PositionList ?? []).Select(static place => UtilTools.ParseVector3(place.sPos)).Select(static at => new Vector2(at.X, at.Z)).DefaultIfEmpty(FirstPlace);

    /// <summary>Where players come into a scene: at a place of its own, or at the first one.</summary>
    internal Vector2 Arrival(int sceneId, int index = 0) => Arrival(World, sceneId, index);

    internal static Vector2 Arrival(World world, int sceneId, int index)
    {
        var places = world.Tables.Get<SceneBornPosData>().GetTemplate(sceneId, allowNull: true)?.PositionList ?? [];
        return (places.FirstOrDefault(place => place.Index == index) ?? places.FirstOrDefault()) is { } found && UtilTools.ParseVector3(found.sPos) is var at
            ? new(at.X, at.Z) : FirstPlace;
    }

    /// <summary>Whoever walks through a door comes out behind it, if the role is ready for what waits there.</summary>
    void PassDoors()
    {
        Door? door = null;
        foreach (var other in Room!.Doors)
            if (DistanceTo(new Vector2(other.PosX, other.PosZ)) < DoorWidth)
                door = other;
        if (door == _door)
            return;
        _door = door;
        if (door is null || !HasClient || StaysInJail()) // whom nobody plays means no door when it steps into one in a fight
            return;
        var next = TemplateUtilTools.IntParse(door.ToSceneID);
        if (MayEnter(next))
            ComeOut(World.Room(next), door);
        else
            Notify(LevelTooLow, World.Tables.Get<SceneData>().GetTemplate(next)?.LowLevel ?? 0);
    }

    /// <summary>With the door that leads back behind him, he sees where he has come.</summary>
    void ComeOut(Room room, Door door)
    {
        var (place, back) = (new Vector2(door.TPosX, door.TPosZ), room.Doors.FirstOrDefault(other => other.ToSceneID == door.SceneID));
        Enter(room, place, back is null ? Object.GetOrient() : Direction(new(back.PosX, back.PosZ), place));
    }

    [Command("scene ID")]
    void TravelByLine(int sceneId) => TravelTo(sceneId);

    [Command("goto X Z")]
    void PutByLine(float x, float z) => Put(new(x, z));
}
