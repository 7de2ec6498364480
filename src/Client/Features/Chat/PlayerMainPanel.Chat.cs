namespace Vela.Client;

public partial class PlayerMainPanel // the last lines of the chat, and the ways to it
{
    const int ChatLines = 3;
    const float ChannelHeight = 24;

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
        BindChannel("Btn_world", ChatType.World);
        BindChannel("Btn_party", ChatType.Guild);
        BindChannel("Btn_team", ChatType.Team);
        BindChannel("Btn_arena");
        BindEntry(uiMiddleBottom.Get<Button>("Img_FriendNews"), "FriendPanel", 0);
        BindEntry(uiMiddleBottom.Get<Button>("PlayerMainPanel_1033_RedPoint"), "FriendPanel", 1);
        ShowPrivateChatTip(false);
        ChatModule.privateChatCallBack.AppendCalls(OnPrivateChat);
    }

    void BindChannel(string button, params Args channel) => BindButton(uiMiddleBottom.Get<Button>(button), () =>
    {
        if (Role is { HasJustTalked: true })
            return;
        UIManager.CreatePanel<ChatPanel>(true, channel);
        if (channel is [ChatType chosen])
            SetChatRPState(chosen, false);
    }, ButtonAniType.none);

    partial void CloseChat()
    {
        curChatIndex = 0;
        foreach (var line in chatItems)
            line.Close();
        LayChatGround(0);
    }

    partial void CloseMidBottom() => ChatModule.privateChatCallBack.RemoveCalls(OnPrivateChat);

    /// <summary>Shows a line below the others; the oldest makes room.</summary>
    public void AddChat(ChatInfo line)
    {
        var item = chatItems[curChatIndex++ % ChatLines];
        item.Open([line]);
        item.transform.SetAsLastSibling();
        FitChat();
    }

    /// <summary>Long lines keep their height: the oldest go when there is no room.</summary>
    void FitChat()
    {
        var (room, height) = (uiMiddleBottom.Get<SceneObject>("ChatLines")!.rect!.size.Y, 0f);
        for (var i = 1; i <= ChatLines; i++)
        {
            var shown = chatItems[(curChatIndex - i % ChatLines + ChatLines) % ChatLines];
            if (!shown.sceneObject.activeSelf)
                continue;
            room -= shown.Height;
            if (room < 0 && i > 1)
                shown.Close();
            else
                height += shown.Height;
        }
        LayChatGround(height);
    }

    /// <summary>Letters on grass, sand or fire can't be read by themselves.</summary>
    void LayChatGround(float height)
    {
        const float edge = 5, line = 24, bottom = 23;
        var ground = uiMiddleBottom.Get<SceneObject>("ChatGround")!;
        ground.SetActive(height > 0 && uiMiddleBottom.Get<SceneObject>("ChatLines")!.activeSelf);
        ground.rect!.SetSize(1, Math.Max(height + edge, line));
        var channels = uiMiddleBottom.Get<SceneObject>("ChatChannels")!.rect!;
        channels.anchoredPosition = channels.anchoredPosition with { Y = bottom + ground.rect.size.Y }; // they stand on it
    }

    /// <summary>How high its lines stand with the tabs above them; 0 if none show.</summary>
    public static float ChatHeight => UIManager.GetPanelScript<PlayerMainPanel>()?.uiMiddleBottom.Get<SceneObject>("ChatGround") is { activeInHierarchy: true, rect: { } ground } ? ground.size.Y + ChannelHeight : 0;

    /// <summary>The chat itself says more.</summary>
    /// <param name="covered">How much of the screen lies behind the chat, from its lower left corner. What would shine through or be cut in two hides meanwhile.</param>
    public void ShowChatLines(bool shown, Vector2 covered)
    {
        uiMiddleBottom.Show("ChatLines", shown);
        uiMiddleBottom.Show("ChatGround", shown && chatItems[0].sceneObject.activeSelf);
        ShowBeside(uileftMiddle.sceneObject.rect!, covered);
        ShowBeside(uiLeftBottom.sceneObject.rect!, covered);
        ShowBeside(ChildAt("AnalogJoystick").rect!, covered);
        ShowAllBeside(uiLeftTop.transform, covered.Y < .99f ? default : covered); // a lower one leaves the role's health in sight
        foreach (var parts in (ReadOnlySpan<Transform>)[uiMiddleBottom.transform, uiRightTop.Get<GridGroup>("Daily")!.transform, uiRightTop.Get<GridGroup>("Now")!.transform])
            ShowAllBeside(parts, covered);
    }

    void ShowAllBeside(Transform parts, Vector2 covered)
    {
        for (var i = 0; i < parts.childCount; i++)
            ShowBeside((UIRect)parts.GetChild(i), covered);
    }

    void ShowBeside(UIRect part, Vector2 covered)
    {
        const float caption = 14; // stands out on both sides
        var screen = sceneObject.rect!;
        Span<Vector3> corners = stackalloc Vector3[4];
        part.GetWorldCorners(corners);
        var (corner, end) = (screen.InverseTransformPoint(corners[0]), covered * screen.size);
        part.sceneObject.GetOrAdd<CanvasGroup>().alpha = corner.X - caption - screen.rect.X < end.X && corner.Y - screen.rect.Y < end.Y ? 0 : 1;
    }

    /// <summary>Where camps fight each other there is no talk in teams, and between servers none but there.</summary>
    partial void OnSceneChangeChat()
    {
        var isCross = GameSceneManager.bInCrossScene();
        var isFight = isCross || CampManager.GetSceneType() == CampManager.SceneAttackType.SCENE_ATTACK_CAMP;
        if (!isFight && uiMiddleBottom.Get<SceneObject>("Btn_arena")!.activeSelf)
            ChatModule.TakeBack(static line => line.type == ChatType.Scene); // it was about a battle that is over
        uiMiddleBottom.Show("Btn_arena", isFight);
        uiMiddleBottom.Show("Btn_team", !isFight);
        uiMiddleBottom.Show("Btn_world", !isCross);
        uiMiddleBottom.Show("Btn_party", !isCross);
    }

    /// <summary>What no longer holds goes.</summary>
    internal void TakeChatBack(Predicate<ChatInfo> isOver)
    {
        foreach (var item in chatItems)
            if (item.Line is { } line && isOver(line))
                item.Close();
        FitChat();
    }

    /// <summary>Marks a channel with something new.</summary>
    public void SetChatRPState(ChatType type, bool b)
    {
        if (type == ChatType.Team)
            uiMiddleBottom.Show("TeamChatRP", b);
        else if (type == ChatType.Guild)
            uiMiddleBottom.Show("GuildChatRP", b);
    }

    /// <summary>What the player writes is no news.</summary>
    void OnPrivateChat(Args? args)
    {
        if (args is [ChatModule.ChatInfoHandler.Add, string uid] && ChatModule.recentFriendDic.GetValueOrDefault(uid) is { isNew: true })
            ShowPrivateChatTip(true);
    }

    /// <summary>Somebody has written to the player, who doesn't see it yet.</summary>
    public void ShowPrivateChatTip(bool b) =>
        uiMiddleBottom.Show("Img_FriendNews", b && UiPanelData.GetTpl("FriendPanel") is not null && !UIManager.HasPanel<FriendPanel>());
}

/// <summary>A line of the chat as the main screen shows it. A tap on it opens its channel.</summary>
public class PmpChatItem : SubPanelLogic
{
    const int FaceSize = 20;

    TextPic _text = null!;
    ChatType _channel;

    /// <summary>What it shows.</summary>
    internal ChatInfo? Line { get; private set; }

    public override void OnInit() => _text = Get<TextPic>()!;

    public override void OnOpen(Args? args)
    {
        if (args is not [ChatInfo line, ..])
            return;
        Line = line;
        _channel = line.IsSystem ? ChatType.Complex : line.type == ChatType.Speaker ? ChatType.World : line.type; // who answers a call needs no horn
        var tag = ChatModule.GetChannelIcon(line.IsSystem ? ChatType.System : line.type);
        var name = line.IsSystem ? "" : ChatModule.GenerateVipName(line.vip, line.name) + ": ";
        _text.text = ChatModule.GenerateExpressionCode($"<quad name={tag} sizex=48 sizey=20 width=2.9 /> {name}{ChatModule.GetMainChatStr(line.text, line.type)}", FaceSize, 1);
    }

    /// <summary>With the gap to the next one.</summary>
    public float Height => _text.preferredHeight + 2;

    public override void OnClose()
    {
        base.OnClose();
        _text.Close();
        Line = null;
    }

    public override void OnPointerClick(PointerEvent e)
    {
        if (Role is not { HasJustTalked: true })
            UIManager.CreatePanel<ChatPanel>(true, [_channel]);
    }
}
