/*
 * Fills the rows of the gift lists for time, level and fund, and asks for the gift that a row
 * shows. A page opens a row with its param record; OnOpen keeps it in data and passes title,
 * progress, state and rewards to the shared Show. Show decides from the state whether the button
 * is ready. The button is bound once in OnInit and calls the subclass's GetRecevied, which sends
 * the index of the record kept last.
 */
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
    /// <summary>
    /// Set only by Show, which each OnOpen calls after storing data. So a tap does nothing before
    /// the first opening, and GetRecevied can rely on data not being null.
    /// </summary>
    bool _isReady;

    public override void OnInit()
    {
        BindButton(Child<Button>("btn_GetRecevied"), () =>
        {
            // The state is tested before Begin, so a tap on a gift that isn't ready starts no
            // request.
            if (_isReady && _take.Begin())
                GetRecevied();
        });
    }

    protected abstract void GetRecevied();

    protected void Show(string title, string line, WelfareState state, List<PackDataViewBaseItem> rewards)
    {
        _isReady = state == canGetReward;
        _take.End(); // it may be the row of another gift now
        Write("txt_title", title);
        Write("txt_schedule", line);
        Child<ItemRow>("root_Rewards").Show(rewards);
        Write("txt_btn", Local(state == HasGotReward ? "73" : "72"));
        Child<Button>("btn_GetRecevied").ShowReady(_isReady ? null : Local("NotYet"));
        Show("btn_GetRecevied", state != HasGotReward);
        Show("mark_Recevied", state == HasGotReward);
        Show("redPoint", _isReady);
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
        // Whole minutes, rounded down: 5400 seconds give 90, and 90 seconds give 1.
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
        // The second text is the progress: a role of level 35 reads "35/40" on the gift for level
        // 40.
        Show(Local("LvGift", gift.index), $"{Role?.mLevel ?? 0}/{gift.index}", gift.state, UtilsItem.ConvertToListWithJob(gift.rewardID, 1, 1, 1, 1));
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
        BindIcon(Child<UIImage>("img_Icon"), row.icon);
        Show(Local("245", row.level), "", row.state, UtilsItem.ConvertToList(row.rewardID, 1, 1, 1, 1));
    }

    protected override void GetRecevied() => MessageHandler.OnRequestFundReward(data!.index);
}
