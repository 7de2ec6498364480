using static Vela.Client.AssemblerControl;
using static Vela.Client.CRoleObject;

namespace Vela.Client;

public partial class PlayerMainPanel // the buttons that lead to payments, one at a time, and a bubble that tells of the first
{
    const string FirstChargeButton = "BtnShouchong", ThirdChargeButton = "BtnThirdCharge", ChargeButton = "BtnChongzhi";
    const string FirstChargeEnd = "FirstChargeEnd";
    const float FirstChargeSeconds = 20, SecondsToSeeCharge = 4;

    /// <summary>Whether the role has the gift: in a new scene the list of products takes a moment.</summary>
    (string? Role, bool HasIt) _giftSeen;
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
        if (Role is { payShop.IsKnown: true } role)
            _giftSeen = (role.Name, role.IsBuyGift(ThirdChargePanel.ProductId));
        var knowsGift = Role is { } player && player.Name == _giftSeen.Role;
        if (step is not null)
            BindIcon(uiRightTop.Get<SceneObject>(FirstChargeButton)!.Get<UIImage>(), step.sBtnSprite);
        if (step is null || Role?.frontPayAwardRecordData.HasAward() == true)
            HideFirstCharge(); // it has had its say
        HudButtons.SetOccasion(FirstChargeButton, step is not null);
        HudButtons.SetOccasion(ThirdChargeButton, step is null && knowsGift && !_giftSeen.HasIt);
        HudButtons.SetOccasion(ChargeButton, step is null && knowsGift && _giftSeen.HasIt);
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
    double _chargeShown;

    void SeeFirstCharge(bool seen)
    {
        if (!seen && firstChargePart.activeSelf && Clock.RealTime > _chargeShown + SecondsToSeeCharge)
            _tellsOfCharge = false; // a hunter would meet it again after each beast
        TakeChargeAway();
        if (!seen || NextCharge is not { } step || Role is not { } role)
            return;
        firstChargePart.SetActive(true);
        _chargeShown = Clock.RealTime;
        TimerManager.AddDelayTimer(FirstChargeEnd, FirstChargeSeconds, _ => HideFirstCharge());
        if (FirstChargeData.GetQuickShowData(step, role.job) is not { } shown)
            return;
        shown.ShowOn(chargeSceneBox, LoadModelEnum.FirstChargeMain);
        BindRawImage(uiRightTop.Get<RawImage>("Img_FirstChargeIntro"), shown.introSpritePath);
        BindRawImage(uiRightTop.Get<RawImage>("Img_FirstChargeFight"), shown.fightSpritePath);
    }

    /// <summary>It lies on the world, so it goes by itself.</summary>
    void HideFirstCharge()
    {
        _tellsOfCharge = false;
        TakeChargeAway();
    }

    void TakeChargeAway()
    {
        TimerManager.Destroy(FirstChargeEnd);
        if (!firstChargePart.activeSelf)
            return;
        Instance.Get<AssemblerControl>()?.DestoryUIModel(chargeSceneBox, LoadModelEnum.FirstChargeMain, destroyRoot: true);
        firstChargePart.SetActive(false);
    }
}
