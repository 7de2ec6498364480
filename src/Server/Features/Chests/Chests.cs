using Vela.Client;
using Vela.Client.Core;

namespace Vela.Server;

public partial class Player // chests that stand in the world
{
    const float ArmLength = 7;

    /// <summary>What lies in a chest falls out of it. Another one stands there later.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_SCENES_BOX, OpenIt)]
    void OnOpenChest(ValueList args)
    {
        const int tooFar = 612010, isEmpty = 612011;
        const double secondsOpen = 1.5;
        if (Room!.Find(args.GetObject(1, default)) is not Npc { Kind.sScript: "PickUpBoxNpc", IsDead: false } chest)
            Notify(isEmpty);
        else if (IsDead || DistanceTo(chest) > ArmLength)
            Notify(tooFar);
        else
        {
            chest.Object.Set("Dead", 1);
            LeaveLootOf(chest);
            chest.Go(secondsOpen);
        }
    }

    const int OpenIt = 1;
}
