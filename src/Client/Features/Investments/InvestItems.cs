/*
 * Rows that each show one payout of an investment and ask the server for it when tapped. OnOpen of
 * a concrete row takes its record from the arguments, keeps it and hands state and title to the
 * shared Show, which decides what is visible and whether a tap counts. The shared button handler
 * then calls the row's OnClickBtn, which sends the index of the kept record.
 */
using static Vela.Client.InvestState;

namespace Vela.Client;

/// <summary>A payout of the month card. Its index is the day; 0 comes with the purchase.</summary>
public sealed record MCInvestParam(InvestState state, int index, string title, int gold);
/// <summary>One of the 28 days.</summary>
public sealed record VipInvestParam(InvestState state, int index, string title, int rewardid);
/// <summary>What growth gives back at a level.</summary>
/// <param name="baseGold">The price of the tier.</param>
public sealed record GoldInvestParam(InvestState state, int index, int level, int gold, int baseGold);

/// <summary>A payout of an investment, with the button that takes it.</summary>
public abstract class InvestItem : SubPanelLogic
{
    OneRequest _take;
    /// <summary>
    /// Set by Show alone; until then a tap on the button does nothing.
    /// </summary>
    bool _isReady;

    public override void OnInit()
    {
        Write("txt_BtnContent", Local("613"));
        BindButton(Child<Button>("btn_GetReward"), () =>
        {
            // Readiness is tested first, so a tap on a payout that isn't due never begins a
            // request.
            if (_isReady && _take.Begin())
                OnClickBtn();
        });
    }

    protected abstract void OnClickBtn();

    protected void Show(InvestState state, string title)
    {
        // Disable keeps its button, with NotYet as the reason handed to ShowReady; Miss and HasGet
        // swap the button for their sign.
        _isReady = state is CanFill or CanGet;
        _take.End(); // it may be the row of another payout now
        Write("txt_Title", title);
        Child<Button>("btn_GetReward").ShowReady(_isReady ? null : Local("NotYet"));
        Show("btn_GetReward", state is not (Miss or HasGet));
        Show("sign_Miss", state == Miss);
        Show("sign_HasGet", state == HasGet);
        Show("RedPoint", _isReady);
    }

    protected void ShowGold(int gold) => Child<ItemRow>("root_Item").Show(
        [new PackDataViewBaseItem { itemInfo = UtilsItem.GetCapitalItemInfo(MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD), stackNumber = gold }]);
}

public sealed class MCInvestItem : InvestItem
{
    MCInvestParam? data;

    public override void OnOpen(Args? args)
    {
        if (args is not [MCInvestParam day, ..])
            return;
        data = day;
        Show(day.state, day.title);
        ShowGold(day.gold);
    }

    /// <summary>
    /// A tap only gets here once Show has made the row ready, and OnOpen sets data before that, so
    /// it isn't null.
    /// </summary>
    protected override void OnClickBtn() => MessageHandler.OnGetRewardMCInvestment(data!.index);
}

public sealed class VipInvestItem : InvestItem
{
    VipInvestParam? data;

    public override void OnOpen(Args? args)
    {
        // With other arguments the row stays as it was, data included.
        if (args is not [VipInvestParam day, ..])
            return;
        data = day;
        Show(day.state, day.title);
        Child<ItemRow>("root_Item").Show(UtilsItem.ConvertToList(day.rewardid, 1, 1, 1, 1));
    }

    protected override void OnClickBtn() => MessageHandler.OnGetRewardVIPInvestment(data!.index);
}

public sealed class GoldInvestItem : InvestItem
{
    GoldInvestParam? data;

    public override void OnOpen(Args? args)
    {
        if (args is not [GoldInvestParam step, ..])
            return;
        data = step;
        // Level 0 has a title of its own. The others name the level and the share of the price
        // that comes back: 150 gold on a price of 500 gives "30". Math.Max keeps a price of 0 from
        // dividing by zero.
        Show(step.state, step.level == 0 ? Local("630")
            : Local("616", step.level, (step.gold * 100.0 / Math.Max(step.baseGold, 1)).ToString("F0")));
        ShowGold(step.gold);
    }

    protected override void OnClickBtn() => MessageHandler.OnGetRewardGoldInvestment(data!.index);
}
