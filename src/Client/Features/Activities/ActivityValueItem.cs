using static Vela.Client.MessageDefine.DailyActAwdState;

namespace Vela.Client;

/// <param name="value">The points of the day that it takes.</param>
public sealed record ActivityValueParam(int value, MessageDefine.DailyActAwdState state);

/// <summary>A box on the bar of the day, with what it brings. It opens with its <see cref="ActivityValueParam"/>.</summary>
public sealed class ActivityValueItem : SubPanelLogic
{
    ActivityValueParam data = new(0, DAILY_ACTIVITY_AWARD_STATE_NON);
    OneRequest _request;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Take"), OnClick);
    }

    public override void OnOpen(Args? args)
    {
        _request.End();
        if (args is not [ActivityValueParam box])
            return;
        data = box;
        ShowInfo();
    }

    void ShowInfo()
    {
        Write("txt_ActiviteValue", data.value.ToString());
        Show("Mark_Comlete", data.state == DAILY_ACTIVITY_AWARD_STATE_ACCEPTED);
        Show("Canget", data.state == DAILY_ACTIVITY_AWARD_STATE_EXIST);
        Show("Take", data.state == DAILY_ACTIVITY_AWARD_STATE_EXIST);
        if (DailyRewardData.GetTplByActivityValue(data.value) is { } reward)
            Child<ItemRow>("root_reward").Show(reward.RewardID);
    }

    void OnClick()
    {
        if (data.state == DAILY_ACTIVITY_AWARD_STATE_EXIST && _request.Begin())
            MessageHandler.OnRequestActivityReward(data.value);
    }
}
