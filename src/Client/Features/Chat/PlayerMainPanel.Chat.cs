namespace Vela.Client;

public partial class PlayerMainPanel // the last lines of the chat
{
    const int ChatLines = 3;

    readonly PmpChatItem[] chatItems = new PmpChatItem[ChatLines];
    int curChatIndex;

    partial void InitChat()
    {
        for (var i = 0; i < ChatLines; i++)
        {
            chatItems[i] = uiMiddleBottom.Get<SceneObject>($"ChatItem{i + 1}")!.Add<PmpChatItem>();
            chatItems[i].Init();
        }
        CloseChat();
    }

    partial void CloseChat()
    {
        curChatIndex = 0;
        foreach (var line in chatItems)
            line.Close();
    }

    /// <summary>Shows a line below the others; the oldest makes room.</summary>
    public void AddChat(ChatInfo line)
    {
        var item = chatItems[curChatIndex++ % ChatLines];
        item.Open([line]);
        item.transform.SetAsLastSibling();
    }
}

/// <summary>A line of the chat as the main screen shows it.</summary>
public class PmpChatItem : SubPanelLogic
{
    const int FaceSize = 20;

    TextPic _text = null!;

    public override void OnInit() => _text = Get<TextPic>()!;

    public override void OnOpen(Args? args)
    {
        if (args is not [ChatInfo line, ..])
            return;
        var color = ChatModule.GetChannelColor(line.type);
        var channel = ChatModule.GetChannelName(line.type);
        var speaker = line.name == ChatModule.GetChannelName(ChatType.System) ? "" : line.name + ": ";
        _text.text = ChatModule.GenerateExpressionCode($"<color={color}>[{channel}]</color> {speaker}{line.text}", FaceSize, 1);
    }

    public override void OnClose()
    {
        base.OnClose();
        _text.Close();
    }
}
