/*
 * Fills one cell of the chat list from a ChatInfo and fits bubble and cell to what was said.
 * Created looks up the children; SetContent can then run again whenever the cell gets another
 * line, so it also hides what the new line lacks, and it ends in RefreshRealContent. That method
 * chooses between written words, a recording alone and a recording with its words below, and each
 * way ends in SetSize. The two subclasses differ only in the name they write.
 */
namespace Vela.Client;

/// <summary>A line in the list of the chat: who said it, and a bubble that is as large as what was said.</summary>
public abstract class ChatItem : UIBase
{
    const float NameHeight = 30, LeastHeight = 74;
    const float TextWidth = 290, LineHeight = 28, FaceSize = 28, FaceRoom = 1.2f;
    const float SideRoom = 32, EndRoom = 14;
    const float LongestVoice = 30, VoiceWidth = 150, LeastVoiceWidth = 50, PlayRoom = 60, WordsBelowVoice = 35;

    TextPic mContent = null!;
    UIRect mRealContent = null!, goVoice = null!;
    Text textVoiceTime = null!;
    SceneObject btnTranslate = null!;

    /// <summary>
    /// Null until the first SetContent; the click handlers and the sizing read it, so they need a
    /// line first.
    /// </summary>
    protected ChatInfo mData { get; private set; } = null!;
    public ChatInfo Line => mData;

    protected override void Created()
    {
        (mContent, textVoiceTime) = (Child<TextPic>("Text"), Child<Text>("Txt_Voice"));
        (mRealContent, goVoice, btnTranslate) = (Child("RealContent").rect!, Child("Voice").rect!, Child("Translate"));
        BindButton(Child<Button>("Voice"), OnClickVoiceBtn);
        BindButton(Child<Button>("Translate"), OnClickShowVoiceTextBtn);
    }

    protected abstract string NameOf(ChatInfo line);

    /// <param name="follow">Gets the address of a link that is tapped.</param>
    public void SetContent(ChatInfo line, Action<ChatInfo, string> follow)
    {
        mData = line;
        if (ChatModule.CurVoiceLine == line) // it has moved on to this cell
            ChatModule.CurVoicePlayingItem = this;
        // The cell is used for one line after another: without clearing, a tap would also follow
        // the link for the earlier lines.
        mContent.onHrefClick.Clear();
        mContent.onHrefClick.Add(url => follow(line, url));
        Write("Name", NameOf(line));
        Write("Level", line.Level.ToString());
        Show("Bg", !line.IsSystem);
        BindIcon(Child<UIImage>("Img_title"), ChatModule.GetChannelIcon(line.IsSystem ? ChatType.System : line.type));
        var isSigned = !line.IsSystem && line.type != ChatType.Private;
        Show("Vip", isSigned);
        Show("ImgSex", isSigned);
        if (isSigned)
        {
            BindIcon(Child<UIImage>("Vip"), UtilTools.GetVipSpriteByVipLevel(line.vip));
            BindIcon(Child<UIImage>("ImgSex"), UtilTools.GetSexIcon(line.Sex == 1 ? 1 : 2));
        }
        ShowHead(line);
        ShowServer(line.serverID);
        RefreshRealContent();
    }

    void ShowHead(ChatInfo line)
    {
        var head = Child<UIImage>("Head");
        if (line.IsSystem)
            BindIcon(head, GameConfigManager.GetStrVal("ChatSystemHead"));
        else
            BindPhoto(head, line.name, line.headIcon, line.Job, line.Sex);
        // The handler is null for system lines, the player's own lines and cross-server scenes, so
        // the menu opens only for somebody else's line.
        BindButton(Child<Button>("HeadBtn"), line.IsSystem || line.IsMainPlayer || GameSceneManager.bInCrossScene() ? null : OnClickHeadImage, ButtonAniType.none);
    }

    /// <summary>In battles between servers: where the player is from.</summary>
    void ShowServer(int server)
    {
        // Null, which hides the label, outside these battles, for server 0 and for an id without
        // server information.
        var name = ChatModule.bInCrossServer && server != 0 ? ServerStateManager.GetInfoById(server.ToString())?.AliasName : null;
        Show("ServerName", name is not null);
        Write("ServerName", $"【{name}】");
    }

    /// <summary>The cell goes back to its pool.</summary>
    public void DestroySelf() => mContent.Close();

    void OnClickHeadImage() => ChatModule.OpenChatButtonList(mData);

    // The bubble

    void RefreshRealContent()
    {
        var isVoice = mData.VoiceID.Length > 0;
        goVoice.sceneObject.SetActive(isVoice);
        btnTranslate.SetActive(isVoice && !mData.bTranslate);
        mContent.sceneObject.SetActive(!isVoice || mData.bTranslate);
        if (!isVoice)
        {
            SetContentText(leastWidth: 0, above: 0);
            return;
        }
        SetVoicePlayState(ChatModule.CurVoiceLine == mData);
        // Axis 0 is the width. It grows with the length up to 30 seconds: 15 seconds give 0.5 *
        // 150 + 50 = 125, and 30 or more give 200.
        goVoice.SetSize(0, Math.Clamp(mData.VoiceDate / LongestVoice, 0, 1) * VoiceWidth + LeastVoiceWidth);
        if (mData.bTranslate)
            SetContentText(goVoice.size.X + SideRoom, WordsBelowVoice);
        else
            SetSize(new(goVoice.size.X + PlayRoom + SideRoom, goVoice.size.Y + EndRoom));
    }

    void SetContentText(float leastWidth, float above)
    {
        var text = ChatModule.GenerateExpressionCode(mData.text.Replace('\u00A0', ' '), (int)FaceSize, FaceRoom); // so that long lines break between words
        float width = 0, height = 0;
        mContent.Close();
        TextPic.GetPicTextContent(mContent, text, TextWidth, LineHeight, FaceSize, ref width, ref height);
        mContent.rect.SetSize(new Vector2(Math.Min(width + 2, TextWidth - 1), height)); // what counts as two lines must not fit into one
        // Y runs downwards as it gets smaller. Half of EndRoom stays free over the words: -7 for a
        // written line, -42 below a recording, where above is 35.
        mContent.rect.anchoredPosition = mContent.rect.anchoredPosition with { Y = -(above + EndRoom / 2) };
        mContent.text = text;
        // Words 200 wide and 56 high give a bubble of 232 by 70. Below a recording the bubble is
        // never narrower than the voice bar with its side room.
        SetSize(new(Math.Max(width + SideRoom, leastWidth), height + above + EndRoom));
    }

    void SetSize(Vector2 bubble)
    {
        mRealContent.SetSize(bubble);
        // Axis 1 is the height. Words 28 high make a bubble of 42, and 30 + 42 = 72 is raised to
        // 74; a bubble of 70 makes the cell 100 high.
        sceneObject.rect!.SetSize(1, Math.Max(NameHeight + bubble.Y, LeastHeight));
    }

    // Recordings

    void OnClickVoiceBtn()
    {
        ChatModule.CurVoicePlayingItem = this;
        SetVoicePlayState(true);
        ChatModule.PlayVoice(mData.VoiceID);
    }

    public void SetVoicePlayState(bool isPlaying) => textVoiceTime.text = isPlaying ? Local("650") : $"{mData.VoiceDate}'";

    void OnClickShowVoiceTextBtn()
    {
        // Kept on the line and not in the cell, so the words are still open when another cell
        // shows this line.
        mData.bTranslate = true;
        RefreshRealContent();
    }

    /// <summary>What was said in a recording is known now.</summary>
    public void OnSpeechToTextComplete(string fileID, string content)
    {
        // The cell may show another line by the time the words arrive, so the recording's id must
        // match. The words are stored in the line itself, but appear only if bTranslate is set.
        if (fileID != mData.VoiceID || !sceneObject.activeInHierarchy)
            return;
        mData.text = content;
        RefreshRealContent();
    }
}

/// <summary>What others say.</summary>
public class LeftChatItem : ChatItem
{
    protected override string NameOf(ChatInfo line) => ChatModule.GetColorName(line.name, line.vip);
}

/// <summary>What the player says.</summary>
public class RightChatItem : ChatItem
{
    /// <summary>
    /// Above the player's own private line stands who it was said to, since the list would
    /// otherwise show the player's own name.
    /// </summary>
    protected override string NameOf(ChatInfo line) =>
        ChatModule.GetColorName(line.type == ChatType.Private ? ChatModule.GetFormatPrivateContent(line.targetName, from: false) : line.name, line.vip);
}
