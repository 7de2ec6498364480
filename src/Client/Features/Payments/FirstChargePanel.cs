/*
 * Shows the payment step the role is at, with its rewards and two models, and lets the player pay
 * or claim. OnOpen forgets the last step, follows the role's award record and calls Draw, which
 * picks the step and sets the buttons. Draw rebuilds rewards, pictures and models when the step
 * differs from curLevel, and the pay button then acts on that same curLevel.
 */
using static Vela.Client.AssemblerControl;

namespace Vela.Client;

/// <summary>What comes with the next step of payments. Until it is reached the button leads to where one pays, then it takes the reward.</summary>
public sealed class FirstChargePanel : PanelLogic
{
    readonly RewardCells _rewards = new();
    /// <summary>
    /// Begun by a claim and ended when Draw moves to another step, so that repeated taps do not
    /// each send a request.
    /// </summary>
    OneRequest _claim;
    int curLevel;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_Pay"), () =>
        {
            if (Role?.frontPayAwardRecordData.HasAward(curLevel) != true)
            {
                HideSelf();
                UIManager.CreatePanel<VipPanel>(true, [VipPanelScript.Recharge]);
            }
            else if (_claim.Begin())
                MessageHandler.OnLogicGetFirstCharge(curLevel);
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // OnLeave has cleared rewards and models, so without this reset a panel reopened on the
        // same step would return early from Draw and stay empty.
        curLevel = 0;
        Follow(Draw, Role?.frontPayAwardRecordData);
        Draw();
    }

    public override void OnRefresh(Args? showParams) => Draw();

    void Draw()
    {
        // With steps 1 and 2 both taken, GetLevel gives 3; if there is no template 3, the panel
        // closes.
        if (Role is not { } role || FirstChargeData.GetTpl(role.frontPayAwardRecordData.GetLevel()) is not { } step)
        {
            HideSelf(); // all is taken
            return;
        }
        var isReached = role.frontPayAwardRecordData.HasAward(step.ID);
        Show("Img_FirstChargeBtn01", !isReached);
        Show("Img_FirstChargeBtn02", isReached);
        // On the same step a changed record touches the two button pictures alone; going on would
        // reload the models and end a claim that is still running.
        if (curLevel == step.ID)
            return;
        curLevel = step.ID;
        _claim.End();
        Clear();
        BindRawImage(Child<RawImage>("img_bg"), step.sTitleSprite);
        foreach (var reward in UtilsItem.ConvertToListWithJob(step.RewardPackageID, 1, 1, 1, 1))
            _rewards.Add(reward, Child("RewardList").transform);
        Show(FirstChargeData.GetLeftData(step, role.job), "EquipScenceBox", "EquipLeftDown", "EquipPower");
        Show(FirstChargeData.GetRightData(step, role.job), "GirlScenceBox", "GirlRightDown", "GirlPower");
    }

    void Show(FirstChargeData.ShowParams? shown, string stage, string introduction, string power)
    {
        if (shown is null)
            return;
        shown.ShowOn(Child<UISceneBox>(stage), LoadModelEnum.Default);
        BindRawImage(Child<RawImage>(introduction), shown.introSpritePath);
        BindRawImage(Child<RawImage>(power), shown.fightSpritePath);
    }

    void Clear()
    {
        _rewards.Clear();
        foreach (var stage in (ReadOnlySpan<string>)["EquipScenceBox", "GirlScenceBox"])
            Instance.Get<AssemblerControl>()?.DestoryUIModel(Child<UISceneBox>(stage), LoadModelEnum.Default, destroyRoot: true);
    }

    protected override void OnLeave() => Clear();
}
