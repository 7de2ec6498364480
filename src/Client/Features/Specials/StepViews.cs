/*
 * Draws lists of rewards that are taken step by step: for money paid or spent, for days of login
 * and for guilds. Each view sorts its entries by OrderOf of their state, then by a number of their
 * own. A row gives FillTake its button, state, step number and the request to send.
 * AccRechargeView and OPAGuildView fill rows through item classes, while the login view writes to
 * the row itself.
 */
using static Vela.Client.OPARewardState;
using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>Steps of all that was paid, or spent.</summary>
public sealed class AccRechargeView : OPAListView<OPATotalData, OPATotalData.ShopItemInfo>
{
    protected override IEnumerable<OPATotalData.ShopItemInfo> Entries(OPATotalData data) =>
        data.dicShopItemInfos.Values.OrderBy(static step => (OrderOf((OPARewardState)step.State), step.Index));

    protected override void Fill(UICommonBind row, OPATotalData.ShopItemInfo step) => Open<AccRechargeItem>(row, step);

    /// <summary>A step that was taken just now is shown, as what it brought comes without a word.</summary>
    protected override void OnOPADataChange(Args? args)
    {
        base.OnOPADataChange(args);
        // Two numbers, id and step, announce a step. The data must already hold it as received;
        // otherwise, or with no data, nothing is shown.
        if (args is [int id, int step] && id == activityID && Data?.dicShopItemInfos.GetValueOrDefault(step) is { State: (int)OPA_REWARD_STATE_RECEIVED, ItemIDs: var reward })
            CRoleObject.ShowOPARewards(reward);
    }

    public sealed class AccRechargeItem : OPAListItem<OPATotalData.ShopItemInfo>
    {
        const string Paid = "686", Spent = "687";

        public override void RefreshUI()
        {
            var (state, progress) = ((OPARewardState)shopinfo.State, OPAManager.GetOPAData<OPATotalData>(activityID)?.CurProgress ?? 0);
            var activity = Role?.opActivityDoingRecordData.GetItemByID(activityID);
            var type = activity?.ActivityType ?? 0;
            // Every other type is treated as spending, even the 0 that stands in when the record
            // is gone.
            var isForPayments = type == (int)OPACTIVITY_TYPE_TOTAL_CHARGE;
            Write("Txt_Condition", Local(isForPayments ? Paid : Spent, shopinfo.TotalProgress));
            // Progress beyond the goal is cut: 700 towards 500 shows "500/500", and 300 shows
            // "300/500".
            Write("ProgressValue", $"{Math.Min(progress, shopinfo.TotalProgress)}/{shopinfo.TotalProgress}");
            ShowItems("RewardItems", shopinfo.ItemIDs);
            // The step is copied, so the request below keeps it even if the row has been given
            // another one by then.
            var (take, go, step) = (Child<Button>("Button_Achieve"), Child<Button>("Btn_Recharge"), shopinfo.Index);
            // The two buttons never show together: a step with any state but NONE has this one, an
            // unreached step has the other while the activity runs, and neither afterwards.
            take.sceneObject.SetActive(state != OPA_REWARD_STATE_NONE);
            go.sceneObject.SetActive(state == OPA_REWARD_STATE_NONE && activity?.ActivityState == (int)OPActivityState.OPA_STATE_BEGIN); // afterwards it counts for nothing
            View.FillTake(take, state, step, () => MessageHandler.OnLogicBuyOPATotalItem(type, activityID, step));
            go.GetInChildren<Text>(inactive: true)!.text = Local(isForPayments ? "SpecialTopUp" : "SpecialSpend");
            // Payments lead to the recharge page of the VIP panel, spending to the shop.
            BindButton(go, isForPayments ? OnClickChargeBtn : OnClickConsumptionBtn);
        }

        static void OnClickChargeBtn() => UIManager.CreatePanel<VipPanel>(true, [(int)VipPanelScript.Recharge]);
        static void OnClickConsumptionBtn() => UIManager.CreatePanel<ShopPanel>(true, []);
    }
}

/// <summary>Rewards for days of login.</summary>
public sealed class OPAAccumulativeLandView : OPAListView<OPAAccLoginData, OPAAccLoginData.ItemInfo>
{
    protected override IEnumerable<OPAAccLoginData.ItemInfo> Entries(OPAAccLoginData data) => data.dicItemInfos.Values.OrderBy(static step => (OrderOf(step.RewardState), step.DayCount));

    protected override void Fill(UICommonBind row, OPAAccLoginData.ItemInfo step)
    {
        row.Write("LoginTimes", Local("780", step.DayCount));
        // Both kinds of reward are joined into one list, with a semicolon between them.
        ShowItems(row, "Items", $"{step.CaptialRewards};{step.ItemRewards}");
        // The number of days serves as the key of the step, both for the button and in the
        // request.
        FillTake(row.Get<Button>("Button_Get")!, step.RewardState, step.DayCount, () => MessageHandler.OnLogicGetOPATotalLoginItem((int)OPACTIVITY_TYPE_TOTAL_LOGIN, activityID, step.DayCount));
    }
}

/// <summary>Gifts for founders and leaders of guilds.</summary>
public sealed class OPAGuildView : OPAListView<OPAGuildData, OPAGuildData.GuildInfo>
{
    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Explain"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["OPAGuild"]));
    }

    /// <summary>
    /// RewardType orders gifts of equal rank, and is also what the request names.
    /// </summary>
    protected override IEnumerable<OPAGuildData.GuildInfo> Entries(OPAGuildData data) => data.dicGuildInfos.Values.OrderBy(static gift => (OrderOf(gift.State), gift.RewardType));

    protected override void Fill(UICommonBind row, OPAGuildData.GuildInfo gift) => Open<OPAGuildItem>(row, gift);
}

public sealed class OPAGuildItem : OPAListItem<OPAGuildData.GuildInfo>
{
    public override void RefreshUI()
    {
        // The texts are kept by the type of the reward, not of the activity.
        string Text(StringType type, params Args args) => GetString(((int)shopinfo.RewardType).ToString(), type, args);
        Write("TextContent", Text(StringType.OPAGuildName));
        // The last figure is how many are left: a limit of 10 with 3 received gives 7.
        Write("condition", Text(StringType.OPAGuildDesc, shopinfo.CurValue, shopinfo.AimValue, shopinfo.LimitTime - shopinfo.ReceiveTime));
        ShowItems("Content", shopinfo.Rewards);
        var (take, type) = (Child<Button>("CanGet"), (int)shopinfo.RewardType);
        View.FillTake(take, shopinfo.State, type, () => MessageHandler.OnLogicGetOPAGuildItem((int)OPACTIVITY_TYPE_GUILD, activityID, type));
        // This has to follow FillTake, which sets up the same button, so that the note that none
        // are left stands.
        if (shopinfo.State == OPA_REWARD_STATE_MAX)
            take.ShowOver(Local("SpecialNoneLeft"));
    }
}

public sealed class OPAGuildPanel() : OPASinglePanelBase(OPAPanelType.OPAGuildPanel);
