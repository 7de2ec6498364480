namespace Vela.Client;

/// <summary>Where the player writes a line of the chat: it counts what is seen, and a link in it is one thing.</summary>
public sealed class ChatField
{
    readonly InputField _field;
    readonly Text _counter;
    readonly int _limit;

    public ChatField(InputField field, Text counter, int limit = ChatModule.MAXINPUTLIMIT)
    {
        (_field, _counter, _limit) = (field, counter, limit);
        field.onValueChanged.Add(OnInputValueChanged);
        OnInputValueChanged(field.text);
    }

    /// <summary>What stands there, with its links whole.</summary>
    public string Text { get; private set; } = "";

    void OnInputValueChanged(string text)
    {
        if (DropBrokenLink(text))
            return;
        if (ChatModule.WithoutTypedMarkup(text) is var words && words != text)
        {
            _field.text = words; // markup can't be sent, and would stand there unseen
            return;
        }
        Text = text;
        var seen = ChatModule.GetSeenLength(text);
        _field.characterLimit = text.Length - seen + _limit;
        _counter.text = $"{seen}/{_limit}";
    }

    /// <summary>Nothing can be written into a link, and when the player erases a letter of it, all of it goes.</summary>
    bool DropBrokenLink(string text)
    {
        if (ChatModule.mUrlList.Find(one => Text.Contains(one.mText) && !text.Contains(one.mText)) is not { } link)
            return false;
        if (text.Length > Text.Length && Text.AsSpan().CommonPrefixLength(text) is var same && text.EndsWith(Text[same..]))
        {
            _field.text = Text;
            return true;
        }
        ChatModule.mUrlList.Remove(link);
        if (text.Length != Text.Length - 1)
            return false;
        Text = Text.Replace(link.mText, "");
        _field.text = Text;
        return true;
    }
}
