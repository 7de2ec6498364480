using static Vela.Client.MessageDefine;

namespace Vela.Client;

/// <summary>What the server is asked for, and answers by the role's property.</summary>
public enum MotionState { Walk, Flight }

public static partial class MessageHandler // mounts, looks and wings
{
    public static bool OnChangeMotionState(MotionState state) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_WING, [(int)C2S_Wing_Sub_Msg.WING_C2S_MOTION_STATE, (int)state]);

    /// <summary>Puts on a look that the role has. A mount is one, too.</summary>
    public static bool OnLogicEquipFashion(int id) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_FASHION, [(int)C2S_Fashion_SubMsg.C2S_FASHION_SUBMSG_PUTON, id]);

    public static bool OnLogicUnloadFashion(int id) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_FASHION, [(int)C2S_Fashion_SubMsg.C2S_FASHION_SUBMSG_TAKEOFF, id]);
}
