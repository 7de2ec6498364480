namespace Vela.Client;

public enum VipTipType { VipExperience, VipRenew }

/// <param name="onClick">What the button does; the panel goes then.</param>
public sealed record VipExperienceParam(VipTipType type, int vipLv, Action? onClick);

/// <summary>What a VIP level has: before some of that time is used, or when it has run out. Opened with a <see cref="VipExperienceParam"/>.</summary>
public sealed class VipexperiencePanel : PanelLogic
{
    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_More"), () =>
        {
            UIManager.CreatePanel<VipPanel>(true);
            HideSelf();
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [VipExperienceParam param, ..])
            return;
        var isNew = param.type == VipTipType.VipExperience;
        Show("page_Experience", isNew);
        Show("page_Renew", !isNew);
        Show("btn_Close", !isNew);
        BindButton(Child<Button>(isNew ? "btn_Buy1" : "btn_Buy2"), () =>
        {
            HideSelf();
            param.onClick?.Invoke();
        });
        ShowVipRight(param.vipLv);
    }

    public void ShowVipRight(int lv) => Child<LoopList>("scroll_VipRights").Show(PrivilegeParam.OfLevel(lv), static (PrivilegeItem row, PrivilegeParam right) => row.Open([right]));

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);
}

public partial class ShowTip
{
    /// <summary>Such a card brings the first level.</summary>
    partial void OfferVipTime(Action use) => UIManager.CreatePanel<VipexperiencePanel>(true, [new VipExperienceParam(VipTipType.VipExperience, 1, use)]);
}
