/*
 * Turns what the player does with tasks and team challenges into custom messages for the server,
 * and passes one kind of answer on to the role. The task requests go through SendTask and return
 * its result; the team ones have a header of their own and return nothing. OnLogicTaskAccept sends
 * only for the way by type with exactly one int; otherwise it returns true with nothing sent, so
 * true is no proof of a request.
 */
namespace Vela.Client;

public static partial class MessageHandler // tasks
{
    /// <summary>
    /// The sub-message number always stands first and the arguments follow in the order given:
    /// OnLogicTaskSubmit(501, 1) sends the number of SUBMIT, then 501, then 1. Changing a caller's
    /// argument order or types therefore changes the message itself.
    /// </summary>
    static bool SendTask(C2S_Task_SubMsg what, params Args args) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_TASK_MSG, [(int)what, .. args]);

    /// <summary>Asks for a task of a kind; only a kind can be named.</summary>
    public static bool OnLogicTaskAccept(TaskOptWay way, Args args) =>
        way != TaskOptWay.TASK_OPT_WAY_BY_TYPE || args is not [int type] || SendTask(C2S_Task_SubMsg.C2S_TASK_SUBMSG_ACCEPT, (int)way, type);

    public static bool OnLogicTaskUpdate(TaskOptWay way) => SendTask(C2S_Task_SubMsg.C2S_TASK_SUBMSG_UPDATE, (int)way);

    /// <summary>Hands a task in.</summary>
    /// <param name="bDouble">1: for twice its reward, which costs something.</param>
    public static bool OnLogicTaskSubmit(int taskID, int bDouble) => SendTask(C2S_Task_SubMsg.C2S_TASK_SUBMSG_SUBMIT, taskID, bDouble);

    public static bool OnLogicTaskClear(TaskOptWay way) => SendTask(C2S_Task_SubMsg.C2S_TASK_SUBMSG_CLEAR, (int)way);

    /// <summary>The role has heard somebody out.</summary>
    public static bool OnLogicTaskDialogEnd(int taskID, int npcID) => SendTask(C2S_Task_SubMsg.C2S_TASK_SUBMSG_DIALOG_END, taskID, npcID.ToString());

    /// <summary>
    /// The item's ID travels as a string, here and in the next method, while task IDs travel as
    /// ints.
    /// </summary>
    public static bool OnLogicTaskGather(string itemID) => SendTask(C2S_Task_SubMsg.C2S_TASK_SUBMSG_GATHER, itemID);
    public static bool OnLogicTaskUseItem(int taskID, string itemID) => SendTask(C2S_Task_SubMsg.C2S_TASK_SUBMSG_USE_ITEM, taskID, itemID);
    public static bool OnLogicTaskSwitchGroup(int taskID) => SendTask(C2S_Task_SubMsg.C2S_TASK_SUBMSG_SWITCH_GROUP, taskID);
    /// <summary>
    /// The number of the sub-message is all that is sent.
    /// </summary>
    public static bool OnLogicTaskPathFinding() => SendTask(C2S_Task_SubMsg.C2S_TASK_SUBMSG_SET_PATHFINDING);
    public static bool OnLogicTaskGetChapterReward(int chapterID) => SendTask(C2S_Task_SubMsg.C2S_TASK_SUBMSG_RECEIVE_CHAP_REWARD, chapterID);
    public static bool OnLogicRequestTaskBonus(int taskType, int condition) => SendTask(C2S_Task_SubMsg.C2S_TASK_SUBMSG_RECEIVE_BONUS, taskType, condition);
    public static bool OnLogicSubmitTaskItem(int taskid, string itemuid) => SendTask(C2S_Task_SubMsg.C2S_TASK_SUBMSG_SUBMIT_EQUIP, taskid, itemuid);
    /// <summary>Has a task done at once, for its price.</summary>
    public static bool OnLogicRequestTaskOneKey(int taskid) => SendTask(C2S_Task_SubMsg.C2S_TASK_SUBMSG_ONEKEY_SUBMIT, taskid);
    public static bool OnLogicRequestTaskReceiveWTSReward(int id) => SendTask(C2S_Task_SubMsg.C2S_TASK_SUBMSG_RECEIVE_WTSREWARD, id);

    /// <summary>
    /// SendTask can't be used for team messages, as it fixes the task header; so the number is put
    /// in front by hand.
    /// </summary>
    public static void OnLogicTeamStartOffer() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_TEAMOFFER, [(int)C2S_TeamOffer_Sub_Msg.C2S_TEAMOFFER_SUB_MSG_LAUNCH]);
    /// <summary>Whether the player is ready for the challenge that the leader wants.</summary>
    public static void OnLogicTeamOfferReady(bool isReady) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_TEAMOFFER, [(int)C2S_TeamOffer_Sub_Msg.C2S_TEAMOFFER_SUB_MSG_READY, isReady ? 1 : 0]);
    public static void OnLogicTeamOfferSwitchGroup() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_TEAMOFFER, [(int)C2S_TeamOffer_Sub_Msg.C2S_TEAMOFFER_SUB_MSG_ENTRY_GROUP]);

    /// <summary>
    /// The first value tells the kind of message, and only SHOW_BONUS is acted on: the three values
    /// after it go to the role's bonus listeners in the same order. Without a role the message is
    /// dropped.
    /// </summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_TASK_MSG)]
    static void OnTaskMsgHandler(int nid, ValueList args, object? text)
    {
        if (args.GetInt32(0, 0) == (int)S2C_Task_SumMsg.S2C_TASK_SUMMSG_SHOW_BONUS)
            ObjectManager.mRole?.OnTaskBonusCallback.ExecuteCalls([args.GetInt32(1, 0), args.GetInt32(2, 0), args.GetInt32(3, 0)]);
    }
}
