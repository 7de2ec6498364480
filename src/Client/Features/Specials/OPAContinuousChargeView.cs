using static Vela.Client.OPARewardState;
using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>Rewards for days on which something was paid: on the right for today, on the left for several days together, a row for each amount and a chest for each number of days.</summary>
public sealed class OPAContinuousChargeView : OPAViewBase
{
    OneRequest _request;

    static CRoleObject? Role => ObjectManager.mRole;
    OPAConChargeData? Data => OPAManager.GetOPAData<OPAConChargeData>(activityID);
    static string Local(string key, params Args args) => TextManager.GetString(key, TextManager.StringType.CommonLocal, args);

    public override void OnInit()
    {
        base.OnInit();
        BindEntry(uiBind!.Get<Button>("Btn_Pay"), "VipPanel", (int)VipPanelScript.Recharge);
        BindButton(uiBind.Get<Button>("Btn_Record"), () => ShowRecord(true));
        BindButton(uiBind.Get<Button>("Btn_CloseCharge"), () => ShowRecord(false));
        BindButton(uiBind.Get<Button>("BtnCloseBG"), () => ShowRecord(false), ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Follow(TakeAnswer, Role?.OPAAccuDayChargeRecordData, Role?.OPAAccuDayRewardRecordData);
        ShowRecord(false);
        Draw();
    }

    void ShowRecord(bool shown) => uiBind!.Get<SceneObject>("RecordList")!.SetActive(shown);

    protected override void OnOPADataChange(Args? args)
    {
        if (args is [int id, ..] && id == activityID)
            DrawSoon(Draw);
    }

    /// <summary>What was taken changes the records.</summary>
    void TakeAnswer()
    {
        _request.End();
        Draw();
    }

    void Draw()
    {
        if (Data is not { } data || Role is not { } role)
            return;
        var (charges, today) = (role.OPAAccuDayChargeRecordData, data.Today);
        uiBind!.Get<Text>("Tex_Introduce")!.text = data.ActivityDesc;
        SetActivityTime(data);
        SetActivityTimeDown(data);
        uiBind.Get<Text>("Text_TodayPay")!.text = Local("736", charges.HasKey(today) ? charges.GetValue(today).charge : 0);

        var days = data.GetDayIndexs();
        uiBind.Get<LoopList>("LeftContent")!.Show([.. Enumerable.Range(0, data.GetGoldIndexs())], (row, step) =>
        {
            var amount = data.GetShopInfo(step, 1)?.CostCaptial ?? 0;
            row.Get<Text>("Text_CapitalNum")!.text = Local("741", amount);
            row.Get<Text>("Text_Day")!.text = Local("737", charges.GetAccDay(amount, today));
            for (var i = 0; row.Get<Button>($"Btn_Reward{i}", optional: true) is { } chest; i++)
            {
                chest.sceneObject.SetActive(i < days.Count);
                if (i < days.Count)
                    FillChest(row, chest, i, days[i], step);
            }
        });

        uiBind.Get<LoopList>("RightContent")!.Show(
            [.. (data.GetDefaultInfo()?.dicAccInfo.Values ?? Enumerable.Empty<OPAConChargeData.ShopInfo>()).OrderBy(step => Order(charges.CheckRewardState(today, step.GoldIndex, step.CostCaptial))).ThenBy(static step => step.GoldIndex)],
            (row, step) =>
            {
                var state = charges.CheckRewardState(today, step.GoldIndex, step.CostCaptial);
                row.Get<Text>("Text_Num")!.text = Local("740", step.CostCaptial);
                OPARewardList.Show(row, "RewardRoot", step.Rewards);
                var take = row.Get<Button>("Btn_Get")!;
                take.ShowReady(state == OPA_REWARD_STATE_EXIST);
                take.ShowOver(state == OPA_REWARD_STATE_RECEIVED ? Local("HasAccept") : null);
                BindButton(take, () => Take(state, 0, step.GoldIndex));
            });

        uiBind.Get<LoopList>("ChargeItemParent")!.Show([.. charges.GetData().Values], static (row, day) =>
            (row.Get<Text>("Text_Rank")!.text, row.Get<Text>("Text_Num")!.text) = (Local("738", day.day + 1), day.charge.ToString()));
    }

    static int Order(OPARewardState state) => state switch { OPA_REWARD_STATE_EXIST => 0, OPA_REWARD_STATE_RECEIVED => 2, _ => 1 };

    /// <summary>It can be taken, or one sees what is in it.</summary>
    void FillChest(UICommonBind row, Button chest, int place, int day, int step)
    {
        var state = Role!.OPAAccuDayRewardRecordData.CheckRewardState(day, step);
        row.Get<Text>($"Text_Days{place}")!.text = Local("738", Data!.dicCumulative[day].DayCount);
        row.Get<SceneObject>($"RedPoint{place}")!.SetActive(state == OPA_REWARD_STATE_EXIST);
        row.Get<SceneObject>($"Taken{place}")!.SetActive(state == OPA_REWARD_STATE_RECEIVED);
        BindButton(chest, () =>
        {
            if (state == OPA_REWARD_STATE_EXIST)
                Take(state, day, step);
            else if (Data?.GetShopInfo(step, day) is { } inside)
                UIManager.CreatePanel<PreviewAwardPanel>(true, [CRoleObject.GetOPARewardList(inside.Rewards) ?? []]);
        });
    }

    void Take(OPARewardState state, int day, int step)
    {
        if (state == OPA_REWARD_STATE_EXIST && _request.Begin())
            MessageHandler.OnLogicBuyOPACCItem((int)OPACTIVITY_TYPE_ACCU_DAY_CHARGE, activityID, day, step);
    }
}

public sealed class OPAContinuousChargePanel() : OPASinglePanelBase(OPAPanelType.OPAContinuousChargePanel);
