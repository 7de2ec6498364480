namespace Vela.Client;

public static partial class MessageHandler // training
{
    /// <summary>The role breaks through to the next state. What comes of it is seen in its properties.</summary>
    public static bool RequestTrainState() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_TRAIN_STATE, [(int)MessageDefine.C2STrainStateMsg.C2S_TRAIN_STATE_LEVEL_UP]);

    /// <summary>Somebody wants to try a state out: the player is asked as for any duel.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_TRAIN_STATE)]
    static void OnResceiveTrainStateMsg(int id, ValueList args, object? context)
    {
        const int challenge = 1;
        if (args.GetInt32(0, 0) == challenge)
            ObjectManager.mRole?.OnPVPRequest(args, 1);
    }
}
