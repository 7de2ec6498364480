namespace Vela.Client;

/// <summary>The page "Welcome": a gift for who was away for long.</summary>
public sealed class WelfarePanelRegress : SubPanelLogic
{
    UICommonBind _names = null!;
    OneRequest _take;

    public override void OnInit()
    {
        _names = Get<UICommonBind>()!;
        BindButton(_names.Get<Button>("btn_GetRecevied"), () =>
        {
            if (Role?.CheckRegressActivity() == true && _take.Begin())
                MessageHandler.OnRequestGetRegress();
        });
    }

    public override void OnOpen(Args? args)
    {
        Follow(ShowState, Role?.ChangesOf("ReturnReward"));
        _names.Get<ItemRow>("root_Rewards_Regress")!.Show(UtilsItem.ConvertToList(GameConfigManager.GetIntVal("return_reward"), 1, 1, 1, 1));
        ShowState();
    }

    void ShowState()
    {
        var isThere = Role?.CheckRegressActivity() == true;
        _names.Get<Button>("btn_GetRecevied")!.ShowOver(isThere ? null : Local("73"));
    }
}
