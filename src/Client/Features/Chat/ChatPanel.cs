namespace Vela.Client;

/// <summary>Holds the chat, which other screens can hold too: see <see cref="SubChatPanel"/>, also for what it opens with.</summary>
public class ChatPanel : PanelLogic
{
    public override void OnInit()
    {
        base.OnInit();
        BindButton(uiComBind!.Get<Button>("BtnClose"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        SubUIManager.OpenSubUI<SubChatPanel>(panelName, uiComBind!.Get<SceneObject>("Root")!.transform, args: showParams);
    }
}
