using static Vela.Client.OPARewardState;
using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>Steps of all that was paid, or spent.</summary>
public sealed class AccRechargeView : OPAListView<OPATotalData, OPATotalData.ShopItemInfo>
{
    const string Paid = "686", Spent = "687";

    bool IsForPayments => Row?.ActivityType == (int)OPACTIVITY_TYPE_TOTAL_CHARGE;

    protected override IEnumerable<OPATotalData.ShopItemInfo> Entries(OPATotalData data) =>
        data.dicShopItemInfos.Values.OrderBy(static step => (OrderOf((OPARewardState)step.State), step.Index));

    protected override void Fill(UICommonBind row, OPATotalData.ShopItemInfo step)
    {
        var (state, progress) = ((OPARewardState)step.State, Data?.CurProgress ?? 0);
        row.Get<Text>("Txt_Condition")!.text = Local(IsForPayments ? Paid : Spent, step.TotalProgress);
        row.Get<Text>("ProgressValue")!.text = $"{Math.Min(progress, step.TotalProgress)}/{step.TotalProgress}";
        ShowItems(row, "RewardItems", step.ItemIDs);
        var (take, go) = (row.Get<Button>("Button_Achieve")!, row.Get<Button>("Btn_Recharge")!);
        take.sceneObject.SetActive(state != OPA_REWARD_STATE_NONE);
        go.sceneObject.SetActive(state == OPA_REWARD_STATE_NONE);
        FillTake(take, state, () => MessageHandler.OnLogicBuyOPATotalItem(Row?.ActivityType ?? 0, activityID, step.Index));
        go.GetInChildren<Text>(inactive: true)!.text = Local(IsForPayments ? "SpecialTopUp" : "SpecialSpend");
        BindButton(go, () => UIManager.CreatePanel(IsForPayments ? "VipPanel" : "ShopPanel", true, false, IsForPayments ? [(int)VipPanelScript.Recharge] : []));
    }

    /// <summary>A step that was taken just now is shown, as what it brought comes without a word.</summary>
    protected override void OnOPADataChange(Args? args)
    {
        base.OnOPADataChange(args);
        if (args is [int id, int step] && id == activityID && Data?.dicShopItemInfos.GetValueOrDefault(step) is { State: (int)OPA_REWARD_STATE_RECEIVED, ItemIDs: var reward })
            CRoleObject.ShowOPARewards(reward);
    }
}

/// <summary>Rewards for days of login.</summary>
public sealed class OPAAccumulativeLandView : OPAListView<OPAAccLoginData, OPAAccLoginData.ItemInfo>
{
    protected override IEnumerable<OPAAccLoginData.ItemInfo> Entries(OPAAccLoginData data) => data.dicItemInfos.Values.OrderBy(static step => (OrderOf(step.RewardState), step.DayCount));

    protected override void Fill(UICommonBind row, OPAAccLoginData.ItemInfo step)
    {
        row.Get<Text>("LoginTimes")!.text = Local("780", step.DayCount);
        ShowItems(row, "Items", $"{step.CaptialRewards};{step.ItemRewards}");
        FillTake(row.Get<Button>("Button_Get")!, step.RewardState, () => MessageHandler.OnLogicGetOPATotalLoginItem((int)OPACTIVITY_TYPE_TOTAL_LOGIN, activityID, step.DayCount));
    }
}

/// <summary>Gifts for founders and leaders of guilds.</summary>
public sealed class OPAGuildView : OPAListView<OPAGuildData, OPAGuildData.GuildInfo>
{
    public override void OnInit()
    {
        base.OnInit();
        BindButton(uiBind!.Get<Button>("Btn_Explain"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["OPAGuild"]));
    }

    protected override IEnumerable<OPAGuildData.GuildInfo> Entries(OPAGuildData data) => data.dicGuildInfos.Values.OrderBy(static gift => (OrderOf(gift.State), gift.RewardType));

    protected override void Fill(UICommonBind row, OPAGuildData.GuildInfo gift)
    {
        string Text(TextManager.StringType type, params Args args) => TextManager.GetString(((int)gift.RewardType).ToString(), type, args);
        row.Get<Text>("TextContent")!.text = Text(TextManager.StringType.OPAGuildName);
        row.Get<Text>("condition")!.text = Text(TextManager.StringType.OPAGuildDesc, gift.CurValue, gift.AimValue, gift.LimitTime - gift.ReceiveTime);
        ShowItems(row, "Content", gift.Rewards);
        var take = row.Get<Button>("CanGet")!;
        FillTake(take, gift.State, () => MessageHandler.OnLogicGetOPAGuildItem((int)OPACTIVITY_TYPE_GUILD, activityID, (int)gift.RewardType));
        if (gift.State == OPA_REWARD_STATE_MAX)
            take.ShowOver(Local("SpecialNoneLeft"));
    }
}

public sealed class OPAGuildPanel() : OPASinglePanelBase(OPAPanelType.OPAGuildPanel);
