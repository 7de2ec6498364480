namespace Vela.Client;

public partial class PlayerMainPanel // gestures
{
    partial void InitGestures() => BindButton(uiMiddleBottom.Get<Button>("BtnGestures"), OnClickGestures);

    void OnClickGestures()
    {
        if (SubUIManager.IsShowing<InteractiveActionPanel>(panelName))
            SubUIManager.HideSubUI<InteractiveActionPanel>(panelName);
        else
            SubUIManager.OpenSubUI<InteractiveActionPanel>(panelName, ChatChild("GesturesRoot").transform);
    }
}
