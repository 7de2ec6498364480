/*
 * Shows the gift for coming back and asks for it once on a tap, with the button following the
 * role's "ReturnReward".
 */
namespace Vela.Client;

/// <summary>The page "Welcome": a gift for who was away for long.</summary>
public sealed class WelfarePanelRegress : SubPanelLogic
{
    OneRequest _take;

    public override void OnInit()
    {
        BindButton(Child<Button>("btn_GetRecevied"), () =>
        {
            // Tested again at the tap, before Begin, so no request starts when the gift is no
            // longer open.
            if (Role?.CheckRegressActivity() == true && _take.Begin())
                MessageHandler.OnRequestGetRegress();
        });
    }

    public override void OnOpen(Args? args)
    {
        Follow(ShowState, Role?.ChangesOf("ReturnReward"));
        Child<ItemRow>("root_Rewards_Regress").Show(UtilsItem.ConvertToList(GameConfigManager.GetIntVal("return_reward"), 1, 1, 1, 1));
        ShowState();
    }

    void ShowState()
    {
        var isThere = Role?.CheckRegressActivity() == true;
        // Without an open gift the button gets the text that taken gifts have on the other pages.
        Child<Button>("btn_GetRecevied").ShowOver(isThere ? null : Local("73"));
    }
}
