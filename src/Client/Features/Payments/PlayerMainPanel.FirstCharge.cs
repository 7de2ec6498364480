using static Vela.Client.AssemblerControl;
using static Vela.Client.CRoleObject;

namespace Vela.Client;

public partial class PlayerMainPanel // the buttons that lead to payments, one at a time, and a bubble that tells of the first
{
    const string FirstChargeButton = "BtnShouchong", ThirdChargeButton = "BtnThirdCharge", ChargeButton = "BtnChongzhi";

    (string Name, int Level) _levelSeen = ("", 0);

    SceneObject firstChargePart => uiRightTop.Get<SceneObject>("SmallBubble")!;
    UISceneBox chargeSceneBox => uiRightTop.Get<UISceneBox>("ChargeBox")!;

    /// <summary>The step of payments that the role sees; none when all are over.</summary>
    static FirstChargeTpl? NextCharge => FirstChargeData.GetTpl(Role?.frontPayAwardRecordData.GetLevel() ?? 0);

    /// <summary>None shows before payments are open.</summary>
    partial void InitFirstCharge()
    {
        foreach (var name in (ReadOnlySpan<string>)[FirstChargeButton, ThirdChargeButton, ChargeButton])
            HudButtons.Add(name, uiRightTop.Get<SceneObject>(name)!, AFMFunction.AFM_SHOP_PAY);
        BindButton(uiRightTop.Get<Button>("CloseCharge"), HideFirstCharge);
        BindButton(uiRightTop.Get<Button>("BtnCharge"), () =>
        {
            HideFirstCharge();
            UIManager.CreatePanel<VipPanel>(true, [VipPanelScript.Recharge]);
        });
    }

    /// <summary>First the steps, then one gift more, and then the plain way to pay.</summary>
    partial void RefreshFirstPayBtn(Args? args)
    {
        var step = NextCharge;
        var hasGift = Role?.IsBuyGift(ThirdChargePanel.ProductId) == true;
        if (step is not null)
            BindIcon(uiRightTop.Get<SceneObject>(FirstChargeButton)!.Get<UIImage>(), step.sBtnSprite);
        else
            HideFirstCharge();
        HudButtons.SetOccasion(FirstChargeButton, step is not null);
        HudButtons.SetOccasion(ThirdChargeButton, step is null && !hasGift);
        HudButtons.SetOccasion(ChargeButton, step is null && hasGift);
    }

    internal void ShowPayButtons() => RefreshFirstPayBtn(null);

    /// <param name="id">A task that was done, or the role's level, which also comes with each scene: it counts when it was reached just now.</param>
    partial void ShowFirstCharge(int id)
    {
        if (Role is not { } role)
            return;
        if (GetTaskTpl<CTaskTpl>(id) is null)
        {
            var (name, before) = _levelSeen;
            _levelSeen = (role.Name, id);
            if (name != role.Name || before >= id)
                return;
        }
        if (!GameConfigManager.GetStrVal("FirstChargeTip").Split(',').Contains(id.ToString()) || NextCharge is null)
            return;
        _tellsOfCharge = true;
        Notices.ShowPart(NoticeKind.ForSale, () => _tellsOfCharge && firstChargePart.IsAlive(), SeeFirstCharge);
    }

    bool _tellsOfCharge;

    void SeeFirstCharge(bool seen)
    {
        TakeChargeAway();
        if (!seen || NextCharge is not { } step || Role is not { } role)
            return;
        firstChargePart.SetActive(true);
        if (FirstChargeData.GetQuickShowData(step, role.job) is not { } shown)
            return;
        shown.ShowOn(chargeSceneBox, LoadModelEnum.FirstChargeMain);
        BindRawImage(uiRightTop.Get<RawImage>("Img_FirstChargeIntro"), shown.introSpritePath);
        BindRawImage(uiRightTop.Get<RawImage>("Img_FirstChargeFight"), shown.fightSpritePath);
    }

    void HideFirstCharge()
    {
        _tellsOfCharge = false;
        TakeChargeAway();
    }

    void TakeChargeAway()
    {
        if (!firstChargePart.activeSelf)
            return;
        Instance.Get<AssemblerControl>()?.DestoryUIModel(chargeSceneBox, LoadModelEnum.FirstChargeMain, destroyRoot: true);
        firstChargePart.SetActive(false);
    }
}
