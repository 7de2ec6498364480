using System.Runtime.CompilerServices;
using static Vela.Client.FriendDefine;

namespace Vela.Client;

/// <summary>A line of a private talk: on the right what the player wrote, on the left what the other one did, in the middle what has happened.</summary>
public sealed class PrivateChatItem : SubPanelLogic
{
    const float TextWidth = 400, LineHeight = 30, FaceRoom = 1.5f;
    const float NoteHeight = 38, SideRoom = 35, EndRoom = 10, RowRoom = 45, AnswerRoom = 100;

    /// <summary>What a bubble shows and how large that is: measured once for each line.</summary>
    sealed record Bubble(string Text, Vector2 Size);
    static readonly ConditionalWeakTable<RecentChatInfo, Bubble> Measured = [];

    UICommonBind _left = null!, _right = null!;
    Text _note = null!;

    protected override void Created()
    {
        (_left, _right) = (Child<UICommonBind>("LeftChatItem"), Child<UICommonBind>("RightChatItem"));
        _note = Child<Text>("Note");
    }

    /// <param name="answer">Gets the answer to somebody who wants to be a friend.</param>
    public void Show(RecentChatInfo line, FriendRecordItem partner, Action<string, bool> answer)
    {
        var isNote = line.specialType == MessageDefine.PrivateChatType.Note;
        _note.text = isNote ? line.content : "";
        _left.sceneObject.SetActive(!line.bSend && !isNote);
        _right.sceneObject.SetActive(line.bSend && !isNote);
        if (isNote)
        {
            sceneObject.rect!.SetSize(1, NoteHeight);
            return;
        }
        var side = line.bSend ? _right : _left;
        if (line.bSend && Role is { } role)
            BindPhoto(side.Get<UIImage>("HeadIcon"), role.Name, role.photo, role.job, role.sex);
        else
            BindPhoto(side.Get<UIImage>("HeadIcon"), partner.id, partner.headIcon, Math.Max(partner.job, 1), Math.Max(partner.sex, 1));

        var text = side.Get<TextPic>("TextChat")!;
        text.Close();
        var bubble = Measured.GetValue(line, _ => Measure(text, line.content));
        side.Get<SceneObject>("ImageChat_01")!.rect!.SetSize(bubble.Size + new Vector2(SideRoom, EndRoom));
        // As wide as it was measured, so that it has as many lines. One line has room to spare, lest its last word leaves it.
        text.rect.SetSize(bubble.Size + new Vector2(bubble.Size.X < TextWidth ? EndRoom : 0, 0));
        text.text = bubble.Text;
        text.onHrefClick.Clear();
        text.onHrefClick.Add(ChatModule.OnClickUrl);

        var isQuestion = !line.bSend && line.specialType == MessageDefine.PrivateChatType.Friend;
        sceneObject.rect!.SetSize(1, bubble.Size.Y + (isQuestion ? AnswerRoom : RowRoom));
        if (line.bSend)
            return;
        foreach (var (button, agrees) in new[] { ("GetBtn", true), ("IgnoreBtn", false) })
        {
            _left.Show(button, isQuestion);
            BindButton(_left.Get<Button>(button), () => answer(line.uid, agrees));
        }
    }

    static Bubble Measure(TextPic text, string content)
    {
        float width = 0, height = 0;
        content = ChatModule.GenerateExpressionCode(content, (int)LineHeight, FaceRoom);
        TextPic.GetPicTextContent(text, content, TextWidth, LineHeight, LineHeight, ref width, ref height);
        return new(content, new(width, height));
    }

    /// <summary>Out of sight its pictures go back.</summary>
    protected override void OnLeave()
    {
        _left.Get<TextPic>("TextChat")!.Close();
        _right.Get<TextPic>("TextChat")!.Close();
    }
}
