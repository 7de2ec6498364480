/*
 * Sends the requests for vaults and hands the server's answers to the role. The public methods go
 * through SendVault, which puts the number of the sub-message before the arguments;
 * OnMsgSingleCoppyCallback reads the same place in an answer to choose the role's method. Entering
 * depends on the present scene, while the other requests go out from anywhere.
 */
namespace Vela.Client;

public static partial class MessageHandler // vaults: places that one player has alone
{
    /// <param name="type">A <see cref="SingleCoppyType"/>.</param>
    public static void OnRequestStartInstanceZone(int type, int coppyId)
    {
        const int onlyFromOutside = 566;
        // Outside a normal scene the player gets a text and the method ends before anything is
        // sent.
        if (!GameSceneManager.bInNormalScene())
        {
            SystemText.ShowNoneSystemText(onlyFromOutside, null);
            return;
        }
        LogHelper.Debug($"OnRequestStartInstanceZone:{type}");
        SendVault(SingleCoppyC2SMsg.SINGLE_COPPY_C2S_QUERY_CHALLENGE, type, coppyId);
    }

    /// <summary>
    /// InstanceZoneRewardPanel calls this when its countdown reaches 0 or Continue is pressed,
    /// unless the role is already in a normal scene.
    /// </summary>
    public static void OnRequestLeaveInstanceZone()
    {
        LogHelper.Debug("OnRequestLeaveInstanceZone");
        SendVault(SingleCoppyC2SMsg.SINGLE_COPPY_C2S_QUERY_LEAVE);
    }

    public static void OnRequestGiveUpInstanceZone()
    {
        LogHelper.Debug("OnRequestGiveUpInstanceZone");
        SendVault(SingleCoppyC2SMsg.SINGLE_COPPY_C2S_GIVE_UP);
    }

    /// <summary>Takes the reward without the way.</summary>
    public static void OnRequestSweepSingle(int type, int id) => SendVault(SingleCoppyC2SMsg.SINGLE_COPPY_C2S_SWEEP, type, id);
    /// <summary>Buys one more time for today.</summary>
    public static void OnRequestBuyTimeSingle(int type) => SendVault(SingleCoppyC2SMsg.SINGLE_COPPY_C2S_BUY_CHALLENGE, type);

    static void SendVault(SingleCoppyC2SMsg message, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, [(int)message, .. arguments]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SINGLE_COPPY)]
    static void OnMsgSingleCoppyCallback(int id, ValueList args, object? context)
    {
        // Index 0 chose the case, so the role's methods read from 1. A number without a case below
        // is passed over.
        const int first = 1;
        if (ObjectManager.mRole is not { } role)
            return;
        switch ((SingleCoppyS2CMsg)args.GetInt32(0, 0))
        {
            case SingleCoppyS2CMsg.SINGLE_COPPY_S2C_COUNTDOWN_FIGHT_TIME:
                role.OnMsgStartInstanceZone(args, first);
                break;
            case SingleCoppyS2CMsg.SINGLE_COPPY_S2C_CHALLENGE_END:
                role.OnMsgEndInstanceZone(args, first);
                break;
            case SingleCoppyS2CMsg.SINGLE_COPPY_S2C_DELAY_CREATE_NPC:
                role.OnMsgInstanceDelayStart(args, first);
                break;
            case SingleCoppyS2CMsg.SINGLE_COPPY_S2C_SWEEP:
                role.OnMsgSweepInstanceZone(args, first);
                break;
        }
    }
}
