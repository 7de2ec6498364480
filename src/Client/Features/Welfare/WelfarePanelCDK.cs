namespace Vela.Client;

/// <summary>The page "Code": whoever has one types it in. The server tells what becomes of it.</summary>
public sealed class WelfarePanelCDK : SubPanelLogic
{
    const int Redeem = 4;

    public override void OnInit()
    {
        var input = Child<UIInputField>("UIInputField");
        BindButton(Child<Button>("Button_Achieve"), () =>
        {
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GMCC_MSG, [Redeem, input.text]);
            input.text = "";
        });
    }
}
