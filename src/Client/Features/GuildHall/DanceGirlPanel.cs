namespace Vela.Client;

/// <summary>At a wedding: which of three dances the guests see.</summary>
public sealed class DanceGirlPanel : PanelLogic
{
    const int Dances = 3;

    /// <summary>From 1, the simplest.</summary>
    int dancerLevel = 1;

    public override void OnInit()
    {
        base.OnInit();
        for (var i = 1; i <= Dances; i++)
        {
            var level = i;
            Child<UIToggle>($"tog_Dancer{i}").onValueChanged.Add(_ => dancerLevel = level); // the one that goes on tells last
        }
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Cancel"), HideSelf);
        BindButton(Child<Button>("btn_Confirm"), () =>
        {
            MessageHandler.OnRequestDancer(dancerLevel);
            HideSelf();
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Child<UIToggle>("tog_Dancer1").SwitchToggleOn();
    }
}

public static partial class MessageHandler
{
    /// <param name="level">1 to 3.</param>
    public static bool OnRequestDancer(int level) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_WEDDING_PARTY, [(int)C2S_WeddingParty_SubMsg.C2S_WEDDING_PARTY_SUBMSG_REQUEST_DANCER, level]);
}
