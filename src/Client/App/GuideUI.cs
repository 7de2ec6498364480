namespace Vela.Client;

/// <summary>What the player sees from the first picture until the login stage is there.</summary>
public sealed partial class GuideUI : Script
{
    public void ShowMsgBox(int buttonCount, string content, string confirmBtnString, string cancelBtnString, Action? confirmCallback, Action? cancelCallback) { }
}
