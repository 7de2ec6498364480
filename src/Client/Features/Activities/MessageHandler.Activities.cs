/*
 * Asks the server for the reward of a number of day points and shows it once the server answers.
 * The request only sends; the reply handler later passes its arguments to CRoleObject, which looks
 * the reward up by the points.
 */
namespace Vela.Client;

public static partial class MessageHandler // rewards for the points of a day
{
    public static bool OnRequestActivityReward(int activityValue) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_DAILY_ACTIVITY, [(int)DailyActSubClientMsg.CLIENT_SUB_DAILY_ACT_TAKE_AWD, activityValue]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_DAILY_ACTIVITY)]
    static void OnMsgActivityCallBack(int nid, ValueList args, object? context)
    {
        // The first value tells the kind of reply, so the points are read from index 1.
        if (args.GetInt32(0, 0) == (int)DailyActSubServerMsg.SERVER_SUB_DAILY_ACT_SHOW_AWD)
            CRoleObject.OnMsgActivityValueSuccess(args, 1);
    }
}

public partial class CRoleObject
{
    /// <summary>The role has what so many points bring.</summary>
    public static void OnMsgActivityValueSuccess(ValueList args, int index)
    {
        if (DailyRewardData.GetTplByActivityValue(args.GetInt32(index, 0)) is { } row)
            RewardPanel.ShowAward(bTask: false, "", row.RewardID, radio: 1);
    }
}
