/*
 * Lets the player end the marriage, by agreement at once or alone after a question that names the
 * price. OnInit reads the price and binds the buttons, OnOpen sets the choice and whether the
 * button is ready, and Part leads either way to Send, which sends the request and closes the
 * panel.
 */
namespace Vela.Client;

/// <summary>The end of a marriage: by agreement, or alone for a price.</summary>
public sealed class DivorcePanel : PanelLogic
{
    const int Agreed = 0, Alone = 1;

    UIToggle divorceTog1 = null!, divorceTog2 = null!;
    Button btnDivorce = null!;
    Text lblDivorce = null!;
    int _price;
    OneRequest _request;

    public override void OnInit()
    {
        base.OnInit();
        (divorceTog1, divorceTog2) = (Child<UIToggle>("Tog1"), Child<UIToggle>("Tog2"));
        (btnDivorce, lblDivorce) = (Child<Button>("LiHunBtn"), Child<Text>("text"));
        _price = GameConfigManager.GetIntVal("MarriedDivorce");
        lblDivorce.text = Local("MarriedMustBreak", _price);
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(btnDivorce, Part);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        divorceTog1.SwitchToggleOn();
        // Without a role the comparison is false, so the reason is given as for the unmarried.
        btnDivorce.ShowReady(Role?.ReadInt(ObjPropDefine.PropMarryStep) > (int)MessageDefine.MARRY_STEP.MARRY_STEP_WAIT ? null : Local("NotMarried"));
    }

    void Part()
    {
        if (divorceTog1.isOn)
            Send(Agreed);
        else if (divorceTog2.isOn)
            SystemPrompt.ShowMsgBox("", Local("ComfirmDivorce", _price), PromptType.Style.CANCEL_OK, _ =>
            {
                // Gold is checked when the player agrees, not when the question opens.
                if (Role?.HaveEnoughGold(_price) == true)
                    Send(Alone);
            });
    }

    void Send(int kind)
    {
        // A refused Begin sends nothing and leaves the panel open.
        if (!_request.Begin())
            return;
        MessageHandler.OnLogicDivorce(kind);
        HideSelf();
    }
}
