namespace Vela.Client;

public static partial class MessageHandler // carts
{
    /// <summary>Asks for other carts, which has its price.</summary>
    public static bool OnLogicRefreshEscort() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_CONVOY, [(int)C2S_Convoy_SubMsg.C2S_CONVOY_SUBMSG_REQUEST_REFRESH]);

    /// <summary>Sets off with a cart of somebody.</summary>
    public static bool OnLogicConvoy(int npcId) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_CONVOY, [(int)C2S_Convoy_SubMsg.C2S_CONVOY_SUBMSG_REQUEST_CONVOY, npcId.ToString()]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_CONVOY)]
    static void OnMsgConvoyCallBack(int id, ValueList args, object? context)
    {
        if (args.GetInt32(0, 0) == (int)S2C_Convoy_Sub_Msg.S2C_CONVOY_SUB_MSG_SHOW_REWARD)
            RewardPanel.ShowAward(bTask: false, "", args.GetInt32(1, 0));
    }
}
