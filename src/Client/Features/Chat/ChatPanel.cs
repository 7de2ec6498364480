namespace Vela.Client;

/// <summary>Holds the chat, which other screens can hold too: see <see cref="SubChatPanel"/>, also for what it opens with.</summary>
public class ChatPanel : PanelLogic
{
    /// <summary>Where a high screen has room for it, the role's health stays in sight above.</summary>
    const float UsualHeight = 720, HeadHeight = 106;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("BtnClose"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        var place = Child<UIRect>("Place");
        place.offsetMax = place.offsetMax with { Y = sceneObject.rect!.size.Y - UsualHeight >= HeadHeight ? -HeadHeight : 0 };
        SubUIManager.OpenSubUI<SubChatPanel>(panelName, Child("Root").transform, args: showParams);
    }
}
