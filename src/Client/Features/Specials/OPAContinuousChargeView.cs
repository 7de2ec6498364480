/*
 * Shows the continuous charge activity: today's rewards on the right, rewards for several days on
 * the left, and a list of daily payments that can be opened over them. Draw fills everything from
 * the activity's data in OPAManager and the role's charge and reward records, and runs on opening
 * and whenever one of these changes. The rows work out their own state from the same sources.
 * Taking a reward only sends a request; the screen changes once the records do.
 */
using static Vela.Client.OPARewardState;
using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>Rewards for days on which something was paid: on the right for today, on the left for several days together, a row for each amount and a chest for each number of days.</summary>
public sealed class OPAContinuousChargeView : OPAViewBase
{
    /// <summary>
    /// Looked up on each use, since new data for this kind replaces the stored object and a kept
    /// reference would go stale.
    /// </summary>
    OPAConChargeData? Data => OPAManager.GetOPAData<OPAConChargeData>(activityID);

    public override void OnInit()
    {
        base.OnInit();
        BindEntry(Child<Button>("Btn_Pay"), "VipPanel", (int)VipPanelScript.Recharge);
        BindButton(Child<Button>("Btn_Record"), () => ShowRecord(true));
        BindButton(Child<Button>("Btn_CloseCharge"), () => ShowRecord(false));
        BindButton(Child<Button>("BtnCloseBG"), () => ShowRecord(false), ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        // Both records can change after a reward is taken, so either one ends the request and
        // redraws.
        Follow(TakeAnswer, Role?.OPAAccuDayChargeRecordData, Role?.OPAAccuDayRewardRecordData);
        Follow(Draw, Role?.activityRecordData.ActivityDelegate); // at midnight, too
        ShowRecord(false);
        Draw();
    }

    void ShowRecord(bool shown) => Show("RecordList", shown);

    protected override void OnOPADataChange(Args? args)
    {
        // Changes of all activities arrive here; only those that begin with this one's id count.
        if (args is [int id, ..] && id == activityID)
            DrawSoon(Draw);
    }

    /// <summary>What was taken changes the records.</summary>
    void TakeAnswer()
    {
        Request.End();
        Draw();
    }

    void Draw()
    {
        // Until both the data and the role are there, the screen stays as it is; a later change
        // draws it.
        if (Data is not { } data || Role is not { } role)
            return;
        var (charges, today) = (role.OPAAccuDayChargeRecordData, data.Today);
        Write("Tex_Introduce", data.ActivityDesc);
        SetActivityTime(data);
        SetActivityTimeDown(data);
        Show("Btn_Pay", role.CheckOPAOpen1(activityID));
        Write("Text_TodayPay", Local("736", charges.HasKey(today) ? charges.GetValue(today).charge : 0));

        // One row for each amount, by step: a count of 3 gives rows 0, 1 and 2.
        Child<LoopList>("LeftContent").Show([.. Enumerable.Range(0, data.GetGoldIndexs())], (OPAConChargeLeftItem row, int step) => row.Open([activityID, step]));
        // What can be taken comes first and what was taken last, with equal ones by step. If step
        // 0 is taken, 1 not reached and 2 ready, the rows read 2, 1, 0. Without default info the
        // list is empty.
        Child<LoopList>("RightContent").Show(
            [.. (data.GetDefaultInfo()?.dicAccInfo.Values ?? Enumerable.Empty<OPAConChargeData.ShopInfo>()).OrderBy(step => Order(charges.CheckRewardState(today, step.GoldIndex, step.CostCaptial))).ThenBy(static step => step.GoldIndex)],
            (OPAConChargeRightItem row, OPAConChargeData.ShopInfo step) => row.Open([activityID, step]));

        Child<LoopList>("ChargeItemParent").Show([.. charges.GetData().Values], static (row, day) =>
        {
            // Days are counted from 0 in the record and from 1 on screen.
            row.Write("Text_Rank", (day.day + 1).ToString());
            row.Write("Text_Num", day.charge.ToString());
        });
    }

    static int Order(OPARewardState state) => state switch { OPA_REWARD_STATE_EXIST => 0, OPA_REWARD_STATE_RECEIVED => 2, _ => 1 };
}

/// <summary>An amount, on how many days it was paid, and what so many of them bring together: a chest each.</summary>
public sealed class OPAConChargeLeftItem : OPAListItem<int>
{
    public override void RefreshUI()
    {
        if (OPAManager.GetOPAData<OPAConChargeData>(activityID) is not { } data || Role is not { } role)
            return;
        var (goldIndex, days) = (shopinfo, data.GetDayIndexs());
        // The amount is read from the entry for the first number of days and stands for the whole
        // row; if there is no such entry it is 0.
        var amount = data.GetShopInfo(goldIndex, days.FirstOrDefault())?.CostCaptial ?? 0;
        Write("Text_CapitalNum", Local("741", amount));
        Write("Text_Day", Local("737", role.OPAAccuDayChargeRecordData.GetAccDay(amount, data.Today)));
        Child<LoopList>("Chests").Show(days, (chest, day) => FillChest(chest, data, day, goldIndex, role.OPAAccuDayRewardRecordData.CheckRewardState(day, goldIndex)));
    }

    /// <summary>It can be taken, or one sees what is in it.</summary>
    void FillChest(UICommonBind chest, OPAConChargeData data, int day, int step, OPARewardState state)
    {
        // The day is a key into dicCumulative, not a number of days; what the player sees is its
        // DayCount.
        chest.Write("Text_Days", Local("738", data.dicCumulative[day].DayCount));
        chest.Show("RedPoint", state == OPA_REWARD_STATE_EXIST);
        chest.Show("Taken", state == OPA_REWARD_STATE_RECEIVED);
        // The click acts on the state at the time of drawing, so a chest changes its behaviour
        // only when it is filled again. Day and step together name the request, as in "1 2", which
        // keeps chests apart.
        BindButton(chest.Get<Button>("Btn_Reward"), () =>
        {
            if (state == OPA_REWARD_STATE_EXIST)
                View.Ask(() => MessageHandler.OnLogicBuyOPACCItem((int)OPACTIVITY_TYPE_ACCU_DAY_CHARGE, activityID, day, step), $"{day} {step}");
            else if (data.GetShopInfo(step, day) is { } inside)
                UIManager.CreatePanel<PreviewAwardPanel>(true, [CRoleObject.GetOPARewardList(inside.Rewards) ?? []]);
        });
    }
}

/// <summary>What an amount brings that is paid today.</summary>
public sealed class OPAConChargeRightItem : OPAListItem<OPAConChargeData.ShopInfo>
{
    /// <summary>
    /// Sent in place of a day key to mean the reward for today alone.
    /// </summary>
    const int EachDay = 0;

    public override void RefreshUI()
    {
        var today = OPAManager.GetOPAData<OPAConChargeData>(activityID)?.Today ?? 0;
        // Without a role the state is none; without data, today counts as day 0.
        var state = Role?.OPAAccuDayChargeRecordData.CheckRewardState(today, shopinfo.GoldIndex, shopinfo.CostCaptial) ?? OPA_REWARD_STATE_NONE;
        Write("Text_Num", Local("740", shopinfo.CostCaptial));
        ShowItems("RewardRoot", shopinfo.Rewards);
        // The step is copied so that the button keeps the value drawn with it, even if the row is
        // given another entry later.
        var (take, step) = (Child<Button>("Btn_Get"), shopinfo.GoldIndex);
        View.FillTake(take, state, step, () => MessageHandler.OnLogicBuyOPACCItem((int)OPACTIVITY_TYPE_ACCU_DAY_CHARGE, activityID, EachDay, step));
    }
}

public sealed class OPAContinuousChargePanel() : OPASinglePanelBase(OPAPanelType.OPAContinuousChargePanel);
