using Vela.RedPoint;

namespace Vela.Client;

/// <summary>The pages of <see cref="VipPanel"/>.</summary>
public enum VipPanelScript { VIPPanel, MCInvest, VIPInvest, GoldInvest, Recharge, SaleCharge, Gift }

/// <summary>What VIPs have, and all that costs money. Opened with a <see cref="VipPanelScript"/>, or with nothing for the first page.</summary>
public sealed partial class VipPanel : PagesPanel
{
    protected override IReadOnlyList<Page> Pages { get; } =
    [
        new((int)VipPanelScript.VIPPanel, "tog_Vip", nameof(VipPanelVip)), new((int)VipPanelScript.MCInvest, "tog_MonthCard", nameof(VipPanelMonthCard), MayBeSold),
        new((int)VipPanelScript.VIPInvest, "tog_VipInvest", nameof(VipPanelVipInvest), MayBeSold), new((int)VipPanelScript.GoldInvest, "tog_GrowthInvest", nameof(VipPanelGoldInvestment), MayBeSold),
        new((int)VipPanelScript.Recharge, "tog_Recharge", "VipRecharge"), new((int)VipPanelScript.SaleCharge, "Btn_CycleBuy", ""),
        new((int)VipPanelScript.Gift, "tog_Gift", "PayGift"),
    ];

    /// <summary>Whoever reviews the game finds no investments.</summary>
    static bool MayBeSold() => !Config.mbVerifyVersion;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    protected override void ShowTabs()
    {
        base.ShowTabs();
        RefreshOPAPart();
    }

    protected override void OnSwitch(Page page)
    {
        Confirm(page);
        HideOPAPanel();
        if (page.Number == (int)VipPanelScript.SaleCharge)
            OpenOPAPanel();
    }

    /// <summary>The player has seen what the tab's badge points to. Where something can be bought, that is all that it wanted.</summary>
    void Confirm(Page page)
    {
        if (Child<UIToggle>(page.Toggle).GetInChildren<RedPointAgent>(inactive: true)?.uniqueFlag is not { } badge)
            return;
        if (page.Number >= (int)VipPanelScript.Recharge)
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
