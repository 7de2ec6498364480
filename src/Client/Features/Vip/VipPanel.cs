using Vela.RedPoint;

namespace Vela.Client;

/// <summary>The pages of <see cref="VipPanel"/>.</summary>
public enum VipPanelScript { VIPPanel, MCInvest, VIPInvest, GoldInvest, Recharge, SaleCharge, Gift }

/// <summary>What VIPs have, and all that costs money. Opened with a <see cref="VipPanelScript"/>, or with nothing for the first page.</summary>
public sealed partial class VipPanel : PagesPanel
{
    protected override IReadOnlyList<Page> Pages { get; } =
    [
        new((int)VipPanelScript.VIPPanel, "tog_Vip", nameof(VipPanelVip)), new((int)VipPanelScript.MCInvest, "tog_MonthCard", nameof(VipPanelMonthCard), static () => MayBeSold(CRoleObject.AFMFunction.AFM_MONTH_INVESTMENT)),
        new((int)VipPanelScript.VIPInvest, "tog_VipInvest", nameof(VipPanelVipInvest), static () => MayBeSold(CRoleObject.AFMFunction.AFM_VIP_INVESTMENT)), new((int)VipPanelScript.GoldInvest, "tog_GrowthInvest", nameof(VipPanelGoldInvestment), static () => MayBeSold(CRoleObject.AFMFunction.AFM_FUND_INVESTMENT)),
        new((int)VipPanelScript.Recharge, "tog_Recharge", "VipRecharge", CanPay), new((int)VipPanelScript.SaleCharge, "Btn_CycleBuy", ""),
        new((int)VipPanelScript.Gift, "tog_Gift", "PayGift", CanPay),
    ];

    static bool MayBeSold(CRoleObject.AFMFunction investment) => !Config.mbVerifyVersion && ObjectManager.mRole?.CheckFuncActivity(investment, showTip: false) == true;
    internal static bool CanPay() => IsPayOpen(showTip: false);
    static bool IsPayOpen(bool showTip) => ObjectManager.mRole?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_SHOP_PAY, showTip) == true;

    protected override bool MayOpen(Page page) => (VipPanelScript)page.Number is not (VipPanelScript.Recharge or VipPanelScript.Gift) || IsPayOpen(showTip: true);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(uiComBind!.Get<Button>("btn_Close"), HideSelf);
    }

    protected override void ShowTabs()
    {
        base.ShowTabs();
        RefreshOPAPart();
    }

    protected override void OnSwitch(Page page)
    {
        Confirm((VipPanelScript)page.Number);
        HideOPAPanel();
        if (page.Number == (int)VipPanelScript.SaleCharge)
            OpenOPAPanel();
    }

    /// <summary>The player has seen what the tab's badge points to. Where something can be bought, that is all that it wanted.</summary>
    static void Confirm(VipPanelScript page)
    {
        var badge = $"VipPanel_{page switch { VipPanelScript.SaleCharge => 6, VipPanelScript.Gift => 5, _ => (int)page }}_RedPoint";
        if (page >= VipPanelScript.Recharge)
            Instance.Get<RedPointControl>()?.HideRPNode(badge);
        else
            Instance.Get<RedPointControl>()?.GetRPNode(badge)?.OnConfirm();
    }

    public override void OnHide()
    {
        base.OnHide();
        HideOPAPanel();
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        CloseOPAPanel();
    }

    // A special activity that sells something has the page SaleCharge: its feature shows the tab "Btn_CycleBuy", and the page below "root_view".

    partial void RefreshOPAPart();
    partial void OpenOPAPanel();
    partial void HideOPAPanel();
    partial void CloseOPAPanel();
}
