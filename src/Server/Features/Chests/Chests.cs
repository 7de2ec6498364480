namespace Vela.Server;

public partial class Player // chests that stand in the world
{
    const float ArmLength = 7;

    /// <summary>The button of chests that are worth a word to everybody.</summary>
    const string Iron = "Box2";

    const int OpenIt = 1;

    /// <summary>What clients are told of chests: who found one, where another stands now, which one goes.</summary>
    const int ChestFound = 0, ChestStands = 1, ChestGoes = 2;

    /// <summary>What lies in a chest falls out of it. Another one stands there later.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_SCENES_BOX, OpenIt)]
    void OnOpenChest(ValueList args)
    {
        const int tooFar = 612010, isEmpty = 612011;
        const double secondsOpen = 1.5, secondsToGo = .2;
        if (Room!.Find(args.GetObject(1, default)) is not Npc { Kind.sScript: "PickUpBoxNpc", IsDead: false } chest)
            Notify(isEmpty);
        else if (IsDead || DistanceTo(chest) > ArmLength)
            Notify(tooFar);
        else
        {
            var (room, id) = (Room, chest.Id);
            chest.Object.Set("Dead", 1);
            LeaveLootOf(chest);
            World.After(secondsOpen, () => room.TellCustom(CallbackDefine.SERVER_CUSTOMMSG_SCENES_BOX, ChestGoes, id));
            chest.Go(secondsOpen + secondsToGo);
            if (chest.Kind.sButtonName != Iron)
                return;
            TellOfChest(room, ChestFound, new WideStr(Name));
            if (chest.Return > 0)
                World.After(secondsOpen + secondsToGo + chest.Return, () => TellOfChest(room, ChestStands));
        }
    }

    /// <summary>Tells all who could go there.</summary>
    static void TellOfChest(Room room, int what, params Args finder)
    {
        foreach (var player in room.World.Players)
            if (player.HasClient && player.MayEnter(room.Kind.ID))
                player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SCENES_BOX, [what, .. finder, room.Kind.ID]);
    }
}
