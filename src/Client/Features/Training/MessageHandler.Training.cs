namespace Vela.Client;

public static partial class MessageHandler // training
{
    /// <summary>The role breaks through to the next state. What comes of it is seen in its properties.</summary>
    public static bool RequestTrainState() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_TRAIN_STATE, [(int)MessageDefine.C2STrainStateMsg.C2S_TRAIN_STATE_LEVEL_UP]);
}
