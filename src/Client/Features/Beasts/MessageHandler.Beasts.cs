namespace Vela.Client;

public static partial class MessageHandler // beasts and their gear; things go by their own ids
{
    public static readonly UserDelegate beastUpgradeSuccessAction = new();

    static bool SendBeast(C2SBeastSubMsg what, params Args args) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_BEAST, [(int)what, .. args]);

    public static bool OnLogicRequestBeastEquip(int beastId, string itemId) => SendBeast(C2SBeastSubMsg.C2S_BEAST_PUT_ON, beastId, itemId);
    public static bool OnLogicRequestBeastUnEquip(string itemId) => SendBeast(C2SBeastSubMsg.C2S_BEAST_TAKE_OFF, itemId);

    /// <summary>Lets a worn piece use up others.</summary>
    /// <param name="type">1 doubles what they give, for gold.</param>
    /// <param name="costItems">The caller gives it back.</param>
    public static bool OnLogicRequestBeastStrengthen(int type, string uid, ValueList costItems) => SendBeast(C2SBeastSubMsg.C2S_BEAST_STRENGTHEN, type, uid, costItems);

    public static bool OnLogicRequestBeastFight(int beastId) => SendBeast(C2SBeastSubMsg.C2S_BEAST_FIGHT, beastId);
    public static bool OnLogicRequestBeastRecall(int beastId) => SendBeast(C2SBeastSubMsg.C2S_BEAST_RECALL, beastId);
    /// <summary>Buys a place for one more beast.</summary>
    public static bool OnLogicRequestBeastExpendFightNum() => SendBeast(C2SBeastSubMsg.C2S_BEAST_EXPEND_FIGHT_NUM);
    public static bool OnLogicRequestBeastOneKeyTakeOff(int beastId) => SendBeast(C2SBeastSubMsg.C2S_BEAST_ONEKEY_TAKE_OFF, beastId);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_BEAST)]
    static void OnMsgBeastCallBack(int nid, ValueList args, object? context)
    {
        if (args.GetInt32(0, -1) == (int)S2CBeastSubMsg.S2C_BEAST_STRENGTHEN)
            beastUpgradeSuccessAction.ExecuteCalls([args.GetString(1, ""), args.GetInt32(2, 0)]);
    }
}
