using System.Text.RegularExpressions;

namespace Vela.Client;

/// <summary>Lets the input field beside it grow with its text, and colours keywords once editing ends.</summary>
public partial class UIInputArea : Script
{
    InputField _field = null!;
    bool _isColoring;

    /// <summary>It is at least so many lines high, unless it lies in a <see cref="scrollRect"/>.</summary>
    [Authored] public int textRows { get; set; } = 1;
    /// <summary>Stays at its end while it is written in.</summary>
    [Authored] public ScrollView? scrollRect { get; set; }
    /// <summary>Further words to colour.</summary>
    public Regex? definedTriggers { get; set; }

    protected override void FirstFrame()
    {
        _field = Get<InputField>()!;
        _field.onValueChanged.Add(ResizeInput);
        _field.onValueChanged.Add(RemoveTags);
        _field.onEndEdit.Add(Highlight);
        _field.textComponent!.richText = true;
        ResizeInput();
    }

    public void ResizeInput() => ResizeInput(_field.text);

    public void ResizeInput(string text)
    {
        if (_field.textComponent.Alive() is not { } shown)
            return;
        // What lies around the text: above it, the offset counts downward.
        var inset = (_field.placeholder.Alive() ?? shown).rect is var place ? place.offsetMin.Y - place.offsetMax.Y : 0;
        var least = scrollRect.Alive() is { } view ? ((UIRect)view.transform).size.Y : shown.Measure("").Y * textRows + inset;
        var height = Math.Max(shown.Measure(text, shown.rect.size.X).Y + inset, least);
        if (transform.parent?.sceneObject.Get<LineGroup>() is not null)
            sceneObject.GetOrAdd<LayoutElement>().preferredHeight = height;
        else
            ((UIRect)transform).SetSize(1, height);
        if (scrollRect != null)
            StartRoutine(ScrollMax());
    }

    IEnumerator ScrollMax()
    {
        yield return Wait.FrameEnd;
        if (scrollRect.Alive() is { } view)
            view.verticalNormalizedPosition = 0;
    }

    public void RemoveTags(string text)
    {
        if (!_isColoring)
            _field.text = Tag().Replace(_field.text, "");
    }

    public void Highlight(string text)
    {
        text = Tag().Replace(_field.text, "");
        text = Keyword().Replace(text, "<color=blue>$&</color>");
        text = Operator().Replace(text, "<color=red>$&</color>");
        _isColoring = true; // the field tells of this change too
        _field.text = definedTriggers?.Replace(text, "<color=green>$&</color>") ?? text;
        _isColoring = false;
        _field.MoveToEnd();
    }

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Tag();

    [GeneratedRegex("and |assert |break |class |continue |def |del |elif |else |except |exec |finally |for |from |global |if |import |in |is |lambda |not |or |pass |print |raise |return |try |while |yield |None |True |False ")]
    private static partial Regex Keyword();

    [GeneratedRegex("<=|>=|!=")]
    private static partial Regex Operator();
}
