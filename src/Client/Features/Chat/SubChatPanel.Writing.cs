/*
 * Handles the ordinary input field: sending, links put in from elsewhere, the pause between
 * messages, and the room made for the face panel. The draft lives in ChatModule.CurInputContent,
 * so it outlasts this panel; InitWriting puts it back and then stores each change. The button,
 * Enter and the face panel send through the same OnClickSendBtn.
 */
namespace Vela.Client;

public partial class SubChatPanel // what the player writes
{
    InputField chatInputField = null!;
    Button _send = null!;
    Text _rest = null!;
    /// <summary>The content, and the room that it leaves to the faces.</summary>
    UIRect _root = null!, _faces = null!;
    float _usualBottom;

    void InitWriting()
    {
        (chatInputField, _send) = (Child<InputField>("ChatInput"), Child<Button>("BtnSend"));
        _rest = Child<Text>("textSendTime");
        (_root, _faces) = (Child("Root").rect!, Child("Point").rect!);
        // Read once, before anything has moved the content; later moves start from this value.
        _usualBottom = _root.offsetMin.Y;
        SendOnEnter(chatInputField, OnClickSendBtn);
        BindButton(_send, OnClickSendBtn);
        BindButton(Child<Button>("BtnExpression"), () => OpenFaces(chatInputField, OnClickSendBtn));
        chatInputField.text = ChatModule.CurInputContent;
        var written = new ChatField(chatInputField, Child<Text>("TxtWordNum1"));
        chatInputField.onValueChanged.Add(_ => ChatModule.CurInputContent = written.Text);
    }

    /// <summary>Enter sends, and the player goes on writing.</summary>
    static void SendOnEnter(InputField field, Action send) => field.onSubmit.Add(_ =>
    {
        send();
        field.Activate();
    });

    /// <summary>Puts a link where the player writes. A line has one.</summary>
    public void AddUrl(ChatUrl? link)
    {
        // With no link the call just empties the field.
        chatInputField.text = "";
        if (link is null)
            return;
        ChatModule.KeepLink(link);
        chatInputField.characterLimit = 0; // the link's colour isn't seen
        chatInputField.text = link.mText;
    }

    void OnClickSendBtn()
    {
        // Enter gets here without the button, so its state is tested as well. The text is cleared
        // only once SendMessage accepts it.
        if (chatInputField.text.Length == 0)
            Hint("684");
        else if (_send.interactable && ChatModule.SendMessage(chatInputField.text))
            chatInputField.text = "";
    }

    // The channel rests

    void ShowRest()
    {
        var seconds = ChatModule.GetTimeDown();
        // Zero still counts as resting: the button opens again at a negative value.
        _send.interactable = seconds < 0;
        Show("textSendTimeMask", seconds >= 0);
        _rest.text = $"({seconds}s)";
    }

    /// <summary>
    /// Both arguments are left aside, because ShowRest asks ChatModule for the current time itself.
    /// </summary>
    void StartSenBtnTimeDown(ChatType channel, int seconds) => ShowRest();
    void DelSendBtnTimeDown(ChatType channel) => ShowRest();

    // Faces

    void OpenFaces(InputField field, Action send)
    {
        // Counted from the usual bottom, not the present one, so opening the faces twice doesn't
        // raise the content twice: 20 and 300 give 320 both times.
        MoveBottom(_usualBottom + _faces.size.Y);
        UIManager.CreatePanel<FaceBagPanel>(true, [field, (Action)(() => MoveBottom(_usualBottom)), send]);
    }

    void MoveBottom(float bottom)
    {
        if (_root == null)
            return; // closed meanwhile
        // Two slides at once would pull the same edge to different places.
        Tween.KillAll(_root);
        Tween.To(_root, static root => root.offsetMin.Y, static (root, y) => root.offsetMin = root.offsetMin with { Y = y }, bottom, SlideSeconds).OnEnd(() =>
        {
            // The move changes the list's height, so the end is sought again unless the player is
            // reading further up.
            if (!bLockScroll)
                ShowEnd();
        });
    }
}
