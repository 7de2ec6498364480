/*
 * Moves the player to another scene or another place in the same one; the client's request checks
 * life, scene and level first, the commands go straight on.
 */
using Vela.Client;
using Vela.Client.Core;

namespace Vela.Server;

public partial class Player // from scene to scene
{
    const int SwitchScene = 1;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_MAP)]
    void OnTravel(ValueList args)
    {
        if (args.GetInt32(0, 0) == SwitchScene && !IsDead && World.Tables.Get<SceneData>().GetTemplate(args.GetInt32(1, 0), allowNull: true) is { } scene && Level >= scene.LowLevel)
            TravelTo(scene.ID);
    }

    void TravelTo(int sceneId)
    {
        // Whoever is there already only goes back to the start, without entering a room.
        if (sceneId == Room!.Kind.ID)
            Put(FirstPlace);
        else
            Enter(World.Room(sceneId), FirstPlace);
    }

    [Command("scene ID")]
    void TravelByLine(int sceneId) => TravelTo(sceneId);

    [Command("goto X Z")]
    void PutByLine(float x, float z) => Put(new(x, z));
}
