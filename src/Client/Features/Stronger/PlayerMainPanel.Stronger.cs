/*
 * Binds the buttons of the main screen that lead to more power. StrongerSet folds a small set of
 * buttons in and out, and the set leads to the guide and to the token shop.
 */
using Vela.RedPoint;

namespace Vela.Client;

public partial class PlayerMainPanel // ways to more power, beside the keys
{
    partial void InitStrongerSet()
    {
        BindButton(uiRightBottom.Get<Button>("StrongerSet"), OnClickStrongSetBtn);
        // The empty list names no group, so the guide begins where it was left, or at the first
        // group.
        BindButton(uiRightBottom.Get<Button>("SetStronger"), static () => UIManager.CreatePanel<StrongerPanel>(true, []));
        var tokens = uiRightBottom.Get<Button>("SetEquipDuihuan")!;
        // OnLevelChangedStronger reads this active state again to decide whether StrongerSet shows
        // at all.
        tokens.sceneObject.SetActive(TemplateManager.GetTemplateData<TokenShopRuleData>() is { isEmpty: false }); // the shop has something for them
        BindButton(tokens, static () => UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.TokenShop]));
    }

    /// <summary>The guide has a button beside the map, too: alone it needs no set.</summary>
    partial void OnLevelChangedStronger(int level) => uiRightBottom.Show("StrongerSet", 
        level >= GameConfigManager.GetIntVal("StrongerSetOpenLevel") && uiRightBottom.Get<Button>("SetEquipDuihuan")!.sceneObject.activeSelf);

    void OnClickStrongSetBtn()
    {
        var buttons = uiRightBottom.Get<SceneObject>("SetBtns")!;
        buttons.SetActive(!buttons.activeSelf);
        if (!buttons.activeSelf)
            return;
        var badges = new List<RedPointAgent>();
        // Hidden badges are collected too, or one switched off earlier could never come back. A
        // badge without a node keeps its state.
        buttons.GetAll(badges, children: true, inactive: true);
        foreach (var badge in badges)
            if (Instance.Get<RedPointControl>()?.GetRPNode(badge.uniqueFlag) is { } node)
                badge.sceneObject.SetActive(node.ShowRed);
    }
}
