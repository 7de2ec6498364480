/*
 * Draws an InputField and maps places in the picture back to its text. Show builds the string for
 * the text component, with the composition put in at the caret and a single line cut to what fits,
 * then calls ShowCursor, which makes the TextCursor when there is none and passes it the caret and
 * selection. The field counts in its whole text, the cursor in the string shown, and _shownFrom is
 * the difference, so indexes must be shifted whenever they cross over. LateFrame only blinks the
 * caret between calls of Show.
 */
namespace Vela.Engine;

public partial class InputField
{
    const float BlinkSeconds = 1;

    TextCursor? _cursor;
    float _blink;

    /// <summary>The text with what is being composed in its place, as far as the field shows it.</summary>
    void Show()
    {
        if (placeholder.Alive() is { } hint)
            hint.enabled = _text.Length == 0 && _composition.Length == 0;
        if (textComponent.Alive() is not { } shown)
            return;
        // One bullet stands for each char, so caret and selection indexes hold for the masked text
        // too.
        var all = contentType is InputContent.Password or InputContent.Pin ? new string('•', _text.Length) : _text;
        all = all.Insert(_caret, _composition);
        var end = _caret + _composition.Length;
        // What is shown may not start behind the caret, and without the focus it starts at the
        // beginning again.
        _shownFrom = Math.Min(_shownFrom, isFocused ? _caret : 0);
        if (IsSingle && shown.IsAttached)
        {
            // A line longer than the field runs along with the caret.
            shown.wrap = false;
            var room = shown.rect.size.X;
            // Takes in characters on the left while all that follows still fits, so erasing at the
            // end leaves no empty room; the next loop then drops some until the caret fits.
            while (_shownFrom > 0 && shown.Measure(all[(_shownFrom - 1)..]).X <= room)
                _shownFrom--;
            while (_shownFrom < end && shown.Measure(all[_shownFrom..end]).X > room)
                _shownFrom++;
            var to = all.Length;
            while (to > end && shown.Measure(all[_shownFrom..to]).X > room)
                to--;
            all = all[_shownFrom..to];
        }
        else
            _shownFrom = 0;
        shown.text = all;
        ShowCursor(shown);
    }

    void ShowCursor(Text shown)
    {
        if (!isFocused || !shown.IsAttached)
        {
            if (_cursor.Alive() is { } old)
                old.enabled = false;
            return;
        }
        if (_cursor.Alive() is null)
        {
            var o = new SceneObject("Caret", ui: true) { layer = shown.sceneObject.layer };
            o.transform.SetParent(shown.transform, keepWorld: false);
            o.rect!.Stretch();
            o.Add<LayoutElement>().ignoreLayout = true;
            _cursor = o.Add<TextCursor>();
            _cursor.isHitTarget = false;
        }
        var (from, to) = Selection;
        _cursor!.enabled = true;
        // With the caret at 5, two characters being composed and _shownFrom 3, the caret is drawn
        // at 4 and the line goes under 2 to 4.
        _cursor.Show(shown, _caret + _composition.Length - _shownFrom, from - _shownFrom, to - _shownFrom, _composition.Length, caretColor, selectionColor);
        PlaceSuggestions(shown);
    }

    void PlaceSuggestions(Text shown)
    {
        if (!GameWindow.IsOpen)
            return;
        Span<Vector3> corners = stackalloc Vector3[4];
        shown.rect.GetWorldCorners(corners);
        var eye = shown.canvas?.camera;
        var (a, b) = eye is null ? (corners[0], corners[2]) : (eye.WorldToScreen(corners[0]), eye.WorldToScreen(corners[2]));
        GameWindow.TakeText(Rect.FromCorners(new(a.X, a.Y), new(b.X, b.Y)));
    }

    protected internal override void LateFrame()
    {
        if (!isFocused || _cursor.Alive() is not { } cursor)
            return;
        _blink = (_blink + Clock.RealDelta) % BlinkSeconds;
        cursor.CaretIsSeen = _blink < BlinkSeconds / 2;
    }

    /// <summary>
    /// Null when there is no text component or the pointer can't be brought into its rectangle. The
    /// clamp is needed because the shown string may be longer than the text by the composition.
    /// </summary>
    int? IndexUnder(PointerEvent e) =>
        textComponent.Alive() is { } shown && shown.rect.ScreenToLocal(e.position, e.pressCamera, out var at) ? Math.Clamp(_shownFrom + shown.IndexAt(at), 0, _text.Length) : null;

    /// <summary>The place in the line above or below the caret.</summary>
    int BesideLine(int way)
    {
        if (textComponent.Alive() is not { } shown)
            return _caret;
        var now = shown.PlaceOf(_caret - _shownFrom);
        // Looks one line height from the middle of the caret; y grows upward, so way -1 adds the
        // height and finds the line above.
        return shown.IndexAt(new(now.X, now.Center.Y - way * now.Height)) + _shownFrom;
    }
}

/// <summary>The caret, the selection and the line under what is being composed.</summary>
sealed class TextCursor : UIGraphic
{
    Text? _text;
    int _caret, _from, _to, _composed;
    Color _selection;

    public bool CaretIsSeen { get; set { if (field != value) { field = value; SetVerticesDirty(); } } }

    public void Show(Text text, int caret, int from, int to, int composed, Color caretColor, Color selection)
    {
        (_text, _caret, _from, _to, _composed, _selection) = (text, caret, from, to, composed, selection);
        color = caretColor;
        SetVerticesDirty();
    }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        if (_text.Alive() is not { } text)
            return;
        // The selection may begin left of what is shown, which makes _from negative.
        if (_to > _from)
            AddSpan(mesh, text, Math.Max(_from, 0), _to, _selection, 0, 1);
        if (_composed > 0)
            AddSpan(mesh, text, _caret - _composed, _caret, color, 0, .06f);
        if (CaretIsSeen && text.PlaceOf(_caret) is var at)
            Add(mesh, new(at.X - 1, at.Y, 2, at.Height), color);
    }

    /// <summary>A band behind characters, line by line.</summary>
    static void AddSpan(GraphicMesh mesh, Text text, int from, int to, Color paint, float low, float high)
    {
        for (var i = from; i < to;)
        {
            var start = text.PlaceOf(i);
            var end = start;
            while (i < to && text.PlaceOf(i + 1) is var next)
            {
                // Counts on before the break, so the next band starts at the first place of the
                // new line while this one ends at the last place seen on the old. In "ab\ncd" from
                // 1 to 5 the bands are 1 to 2 and 3 to 5.
                i++;
                if (next.Y != start.Y)
                    break;
                end = next;
            }
            Add(mesh, new(start.X, start.Y + start.Height * low, end.X - start.X, start.Height * (high - low)), paint);
        }
    }

    static void Add(GraphicMesh mesh, Rect r, Color paint)
    {
        var quad = mesh.AddQuad();
        for (var i = 0; i < 4; i++)
            quad[i] = new() { position = new(i < 2 ? r.Left : r.Right, i is 0 or 3 ? r.Bottom : r.Top, 0), color = paint, uv0 = new(.5f) };
    }
}
