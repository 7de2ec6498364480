using Vela.Client.Core;
using static Vela.Client.MessageDefine;
using static Vela.Client.MessageDefine.DailyActAwdState;

namespace Vela.Client;

/// <summary>A reward of the day's bar: the points that it takes, and a <see cref="DailyActAwdState"/>.</summary>
public readonly record struct ActivityValueParam(int value, int state);

/// <summary>A reward above the day's bar. A click takes it, or tells what it is.</summary>
public sealed class ActivityValueItem : SubPanelLogic
{
    UICommonBind _names = null!;
    NormalItem? normalItem;
    OneRequest _request;

    public override void OnInit() => _names = Get<UICommonBind>()!;

    public override void OnOpen(Args? args)
    {
        if (args is not [ActivityValueParam box])
            return;
        var state = (DailyActAwdState)Math.Max(box.state, 0);
        _names.Get<Text>("txt_ActiviteValue")!.text = box.value.ToString();
        _names.Get<SceneObject>("Mark_Comlete")!.SetActive(state == DAILY_ACTIVITY_AWARD_STATE_ACCEPTED);
        _names.Get<SceneObject>("Canget")!.SetActive(state == DAILY_ACTIVITY_AWARD_STATE_EXIST);
        _names.Get<SceneObject>("redPoint")!.SetActive(state == DAILY_ACTIVITY_AWARD_STATE_EXIST);
        if (state == DAILY_ACTIVITY_AWARD_STATE_ACCEPTED)
            _request.End();
        ShowReward(box.value, state);
    }

    void ShowReward(int points, DailyActAwdState state)
    {
        if (DailyRewardData.GetTplByActivityValue(points) is not { } row || UtilsItem.ConvertToList(row.RewardID, 1, 1, 1, 1) is not [var first, ..])
            return;
        if (normalItem == null)
        {
            normalItem = UIManager.LoadNormalItem();
            normalItem.Alive()?.transform.AttachTo(_names.Get<SceneObject>("root_reward")!.transform);
        }
        normalItem.Alive()?.Open(
        [
            new NormalItem.NormalItemParam
            {
                itemInfo = first.itemInfo, num = first.ExpNumber != 0 ? first.ExpNumber : first.StackNumber, showTip = state != DAILY_ACTIVITY_AWARD_STATE_EXIST,
                btnAction = state != DAILY_ACTIVITY_AWARD_STATE_EXIST ? null : () =>
                {
                    if (_request.Begin())
                        MessageHandler.OnRequestActivityReward(points);
                },
            },
        ]);
    }

    protected override void OnLeave()
    {
        if (normalItem.Alive() is { } cell)
            UIManager.RecycleNormalItem(cell);
        normalItem = null;
    }
}

public static partial class MessageHandler // rewards for the points of a day
{
    public static bool OnRequestActivityReward(int activityValue) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_DAILY_ACTIVITY, [(int)DailyActSubClientMsg.CLIENT_SUB_DAILY_ACT_TAKE_AWD, activityValue]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_DAILY_ACTIVITY)]
    static void OnMsgActivityCallBack(int nid, ValueList args, object? context)
    {
        if (args.GetInt32(0, 0) == (int)DailyActSubServerMsg.SERVER_SUB_DAILY_ACT_SHOW_AWD && DailyRewardData.GetTplByActivityValue(args.GetInt32(1, 0)) is { } row)
            RewardPanel.ShowAward(bTask: false, "", row.RewardID, radio: 1);
    }
}
