namespace Vela.Client;

public static partial class MessageHandler // how wings grow
{
    /// <summary>Raises the wings by a level. The answer is the role's property.</summary>
    public static bool OnWingUpgrade() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_WING, [(int)C2S_Wing_Sub_Msg.WING_C2S_LEVEL_UP]);

    /// <summary>Raises them by a step.</summary>
    public static bool OnWingAdvanced() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_WING, [(int)C2S_Wing_Sub_Msg.WING_C2S_STEP_UP]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_WING)]
    static void OnMsgWing(int id, ValueList args, object? context)
    {
        switch ((S2C_Wing_Sub_Msg)args.GetInt32(0, -1))
        {
            case S2C_Wing_Sub_Msg.WING_S2C_STEP_UP_RESULT:
                ObjectManager.mRole?.OnMsgStepUpResult(args, 1);
                break;
            case S2C_Wing_Sub_Msg.WING_S2C_LEVEL_UP_SUC:
                ObjectManager.mRole?.OnMsgLevelUpResult(args, 1);
                break;
        }
    }
}
