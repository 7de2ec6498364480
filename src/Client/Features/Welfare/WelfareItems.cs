using static Vela.Client.WelfareState;

namespace Vela.Client;

/// <param name="onlineTime">In seconds.</param>
public sealed record OnlineParam(int index, int onlineTime, int rewardID, WelfareState state);
/// <param name="index">The level.</param>
public sealed record LvGiftParam(int index, int rewardID, WelfareState state);
/// <param name="index">The row of the fund.</param>
public sealed record GrowthParam(int index, int level, string icon, int rewardID, WelfareState state);

/// <summary>A gift in a list, with the button that takes it.</summary>
public abstract class WelfareItem : SubPanelLogic
{
    OneRequest _take;
    bool _isReady;

    protected UICommonBind Names { get; private set; } = null!;

    public override void OnInit()
    {
        Names = Get<UICommonBind>()!;
        BindButton(Names.Get<Button>("btn_GetRecevied"), () =>
        {
            if (_isReady && _take.Begin())
                GetRecevied();
        });
    }

    protected abstract void GetRecevied();

    protected void Show(string title, string line, WelfareState state, List<PackDataViewBaseItem> rewards)
    {
        _isReady = state == canGetReward;
        _take.End(); // it may be the row of another gift now
        Names.Get<Text>("txt_title")!.text = title;
        Names.Get<Text>("txt_schedule")!.text = line;
        Names.Get<ItemRow>("root_Rewards")!.Show(rewards);
        Names.Get<Text>("txt_btn")!.text = Local(state == HasGotReward ? "73" : "72");
        Names.Get<Button>("btn_GetRecevied")!.ShowReady(_isReady ? null : Local("NotYet"));
        Names.Get<SceneObject>("btn_GetRecevied")!.SetActive(state != HasGotReward);
        Names.Get<SceneObject>("mark_Recevied")!.SetActive(state == HasGotReward);
        Names.Get<SceneObject>("redPoint")!.SetActive(_isReady);
    }
}

public sealed class OnlineItem : WelfareItem
{
    OnlineParam? data;

    public override void OnOpen(Args? args)
    {
        if (args is not [OnlineParam gift, ..])
            return;
        data = gift;
        Show(Local("OnlineTime", gift.onlineTime / 60), "", gift.state, UtilsItem.ConvertToList(gift.rewardID, 1, 1, 1, 1));
    }

    protected override void GetRecevied() => MessageHandler.OnRequestOnlineGift(data!.index);
}

public sealed class LvGiftItem : WelfareItem
{
    LvGiftParam? data;

    public override void OnOpen(Args? args)
    {
        if (args is not [LvGiftParam gift, ..])
            return;
        data = gift;
        Show(Local("LvGift", gift.index), $"{ObjectManager.mRole?.mLevel ?? 0}/{gift.index}", gift.state, UtilsItem.ConvertToListWithJob(gift.rewardID, 1, 1, 1, 1));
    }

    protected override void GetRecevied() => MessageHandler.OnRequestLvGiftReward(data!.index);
}

public sealed class GrowthItem : WelfareItem
{
    GrowthParam? data;

    public override void OnOpen(Args? args)
    {
        if (args is not [GrowthParam row, ..])
            return;
        data = row;
        BindIcon(Names.Get<UIImage>("img_Icon"), row.icon);
        Show(Local("245", row.level), "", row.state, UtilsItem.ConvertToList(row.rewardID, 1, 1, 1, 1));
    }

    protected override void GetRecevied() => MessageHandler.OnRequestFundReward(data!.index);
}
