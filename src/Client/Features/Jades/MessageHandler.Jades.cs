namespace Vela.Client;

public static partial class MessageHandler // jades
{
    // What comes of it is seen in the role's jades and in its bag.
    public static bool OnLogicJadeLevelUp(int jadeID) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_JADE, [(int)JadeC2SMsg.JADE_C2S_LEVEL_UP, jadeID.ToString()]);

    /// <summary>Has the role take in a jade that it has found.</summary>
    public static bool OnLogicJadeCompose(int jadeID) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_JADE, [(int)JadeC2SMsg.JADE_C2S_COMPOSE, jadeID.ToString()]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_JADE)]
    static void OnMsgJade(int id, ValueList args, object? context)
    {
        if (args.GetInt32(0, -1) == (int)JadeS2CMsg.JADE_S2C_LEVEL_UP_SUC)
            LogHelper.Debug("Jade Level Up");
    }
}
