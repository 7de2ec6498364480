/*
 * Presents the one gift named by ProductId, with its rewards and up to two models, and leads to
 * the gift page. Opening runs through OnRefresh, which clears and rebuilds the whole display.
 * CloseWhenBought runs after that and on each change of the shop, so the panel hides itself once
 * the gift counts as bought.
 */
using static Vela.Client.AssemblerControl;

namespace Vela.Client;

/// <summary>Shows off one gift that can be bought once, and leads to where it is.</summary>
public sealed class ThirdChargePanel : PanelLogic
{
    readonly RewardCells _rewards = new();

    /// <summary>The product, which differs from store to store.</summary>
    public static string ProductId => GameConfigManager.GetStrVal(HostBridge.PackageName switch
    {
        var app when app.Contains("google") => "GoogleChargeId",
        var app when app.Contains("onestore") => "OneStoreChargeId",
        _ => "ThirdChargeId",
    });

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_Pay"), static () => UIManager.CreatePanel<VipPanel>(true, [VipPanelScript.Gift]));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Follow(CloseWhenBought, Role?.onPaySuccess);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        // A refresh can come while the panel is filled; without this the rewards would be added a
        // second time.
        Clear();
        foreach (var reward in UtilsItem.ConvertToListWithJob(GameConfigManager.GetIntVal("ThirdRewardShow"), 1, 1, 1, 1))
            _rewards.Add(reward, Child("RewardList").transform);
        var models = GameConfigManager.GetStrVal("ThirdModel").Split(',');
        // Zip stops at the shorter side: a single configured model fills the first stage, and a
        // third one is ignored.
        foreach (var (stage, model) in Stages.Zip(models))
        {
            // An unknown resource ends the loop, so the stages after it stay empty too.
            if (ResourceConfigData.GetTpl((ushort)UtilTools.IntParse(model)) is not { } resource)
                break;
            Instance.Get<AssemblerControl>()?.LoadUIModelByResPath(LoadModelEnum.Default, LEVELSTAGE, 1, stage, UtilTools.GetResourceAssetPath(resource.Id), null, isChangeRot: false);
        }
        CloseWhenBought();
    }

    UISceneBox[] Stages => [Child<UISceneBox>("EquipScenceBox"), Child<UISceneBox>("GirlScenceBox")];

    void CloseWhenBought()
    {
        // Without a role, or before the product is listed, this is not true and the panel stays
        // open.
        if (Role?.IsBuyGift(ProductId) == true)
            HideSelf();
    }

    void Clear()
    {
        _rewards.Clear();
        foreach (var stage in Stages)
            Instance.Get<AssemblerControl>()?.DestoryUIModel(stage, LoadModelEnum.Default, destroyRoot: true);
    }

    protected override void OnLeave() => Clear();
}
