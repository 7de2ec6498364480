namespace Vela.Client;

public partial class CRoleObject // gold for gold, and what comes back of payments
{
    /// <summary>What comes back of what was paid, day by day, in two kinds of money.</summary>
    public sealed class RebateParams
    {
        public int payMoney;
        public string endTime = "";
        /// <summary>A kind of money: what of it comes today, in all, and still; 1 when today's was taken.</summary>
        public int oneMoneyType, todayGoldNum, totalGoldNum, remainGoldNum, goldReceive;
        public int twoMoneyType, todayBindNum, totalBindNum, remainBindNum, bindReceive;
    }

    /// <summary>What was paid since the gold game began.</summary>
    public int totalCharge { get; private set; }
    public UserDelegate onGetMakeMoneyInfo { get; } = new();
    public UserDelegate onGetMakeMoneyRecords { get; } = new();
    public UserDelegate onGetMakeMoneySuccess { get; } = new();
    public UserDelegate onMakeMoneyChargeUpdate { get; } = new();
    public UserDelegate rebateCallBack { get; } = new();
    /// <summary>Something waits to be paid back.</summary>
    public bool IsReceiveRebate { get; set; }

    public void OnGetMakeMoneyInfo(MakeMoneyInfo info)
    {
        totalCharge = info.actCharge;
        onGetMakeMoneyInfo.ExecuteCalls([info]);
        OnOPADataChange([info.ActivityID]);
    }

    public void OnGetMakeMoneyRecords(MakeMoneyInfo info)
    {
        onGetMakeMoneyRecords.ExecuteCalls([info]);
        OnOPADataChange([info.ActivityID]);
    }

    /// <param name="goldRange">The rate.</param>
    /// <param name="costNum">What a try costs.</param>
    /// <param name="totalNum">How many there are, and how many were made.</param>
    public void OnGetMakeMoneySuccess(int id, float goldRange, int goldNum, int costNum, int totalNum, int makeNum, int chargeLimit, int charge)
    {
        totalCharge = charge;
        onGetMakeMoneySuccess.ExecuteCalls([id, goldRange, goldNum, costNum, totalNum, makeNum, chargeLimit, charge]);
    }

    public void OnMakeMoneyChargeUpdate(int id, int charge)
    {
        totalCharge = charge;
        onMakeMoneyChargeUpdate.ExecuteCalls([id, charge]);
    }

    public void TopUpRebateCallback(ValueList list, int index)
    {
        var row = new ValueReader(list, index);
        var rebate = new RebateParams
        {
            payMoney = row.Int(), endTime = row.Text(),
            oneMoneyType = row.Int(), todayGoldNum = row.Int(), totalGoldNum = row.Int(), remainGoldNum = row.Int(), goldReceive = row.Int(),
            twoMoneyType = row.Int(), todayBindNum = row.Int(), totalBindNum = row.Int(), remainBindNum = row.Int(), bindReceive = row.Int(),
        };
        IsReceiveRebate = rebate.remainGoldNum != 0 || rebate.remainBindNum != 0;
        PlayerMainPanel.ShowRebateBtn();
        rebateCallBack.ExecuteCalls([rebate]);
    }
}

public partial class PlayerMainPanel
{
    public static void ShowRebateBtn() => UIManager.CallPanelFunc<PlayerMainPanel>((panel, _) =>
        ((PlayerMainPanel)panel).HudButtons.SetOccasion("RebateBtn", Role?.IsReceiveRebate == true), null);
}
