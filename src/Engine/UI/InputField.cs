/*
 * Holds the text, caret and selection of a field and changes them by keys, typed text, pointer and
 * code. TakeKey and TakeText lead to Insert, Erase and Undo, which like the text property end in
 * Change; that sets the text, moves the caret through PutCaret, which redraws, and then raises
 * onValueChanged. Insert and Erase call Remember before Change, so that Undo finds the old state.
 * Select opens an editing session by noting the text for Escape and emptying the undo steps, and
 * Deselect closes it with onEndEdit.
 */
namespace Vela.Engine;

public enum InputContent { Standard, Integer, Decimal, Alphanumeric, Name, Email, Password, Pin }
public enum InputLines { Single, MultiSubmit, MultiNewline }

/// <summary>Text that the player writes.</summary>
public partial class InputField : Selectable, IPointerClick, IDragBegin, IDrag, IDragEnd, ISubmit, IUpdateSelected
{
    string _text = "", _before = "", _composition = "";
    /// <summary>
    /// Index in _text of the first character shown; above 0 only when a single line has run along
    /// with the caret.
    /// </summary>
    int _shownFrom;

    const int MostSteps = 100;
    /// <summary>What stood here before each change since it got the focus.</summary>
    readonly List<(string Text, int Caret)> _steps = [];
    /// <summary>
    /// True while the last remembered change was one typed character, so that the next may join its
    /// undo step.
    /// </summary>
    bool _isTyping;

    [Authored] public Text? textComponent { get; set; }
    /// <summary>Shown while there is no text.</summary>
    [Authored] public UIGraphic? placeholder { get; set; }
    /// <summary>At most so many characters; 0 for no limit.</summary>
    [Authored] public int characterLimit { get; set; }
    [Authored] public InputContent contentType { get; set; }
    [Authored] public InputLines lineType { get; set; }
    [Authored] public bool readOnly { get; set; }
    [Authored] public Color caretColor { get; set; } = Color.White;
    [Authored] public Color selectionColor { get; set; } = new(.35f, .55f, .8f, .5f);

    [Authored]
    public virtual string text
    {
        get => _text;
        set
        {
            // Text set by code is only cut to the limit: it passes neither Validate nor readOnly
            // and leaves no undo step.
            value ??= "";
            if (characterLimit > 0 && value.Length > characterLimit)
                value = Cut(value, characterLimit);
            Change(value, Math.Min(caretPosition, value.Length));
        }
    }

    /// <summary>Hears text, place and a character that fits the content, and answers the character to take, or '\0' to refuse it.</summary>
    public Func<string, int, char, char>? onValidateInput { get; set; }
    public Signal<string> onValueChanged { get; } = new();
    /// <summary>Editing ended, by Enter or by leaving.</summary>
    public Signal<string> onEndEdit { get; } = new();
    /// <summary>Enter ended it.</summary>
    public Signal<string> onSubmit { get; } = new();

    public bool isFocused { get; private set; }

    /// <summary>
    /// Both count chars of _text from 0 to its length, and either may be the greater; Selection
    /// puts them in order.
    /// </summary>
    int _caret, _anchor;
    public int caretPosition { get => _caret; set => PutCaret(value, select: false); }
    /// <summary>The other end of the selection; the same as the caret when nothing is selected.</summary>
    public int selectionAnchor { get => _anchor; set { _anchor = Math.Clamp(value, 0, _text.Length); Show(); } }

    (int From, int To) Selection => (Math.Min(_caret, _anchor), Math.Max(_caret, _anchor));
    bool IsSingle => lineType == InputLines.Single;

    /// <summary>The first so many characters, without half of one.</summary>
    static string Cut(string value, int length) => value[..(length > 0 && char.IsHighSurrogate(value[length - 1]) ? length - 1 : length)];

    public void Activate() => Focus();

    /// <summary>
    /// Leaves isFocused alone, as Deselect clears it along with the rest of the session.
    /// </summary>
    public void Deactivate()
    {
        if (isFocused)
            UIEvents.Select(null);
    }

    public void MoveToEnd(bool select = false) => PutCaret(_text.Length, select);

    void PutCaret(int at, bool select)
    {
        _caret = Math.Clamp(at, 0, _text.Length);
        if (!select)
            _anchor = _caret;
        _blink = 0;
        Show();
    }

    void Change(string value, int caret)
    {
        if (value == _text)
        {
            PutCaret(caret, select: false);
            return;
        }
        // The text must be set before PutCaret, which clamps to its length and draws it. Listeners
        // come last and find text and caret in agreement.
        _text = value;
        PutCaret(caret, select: false);
        if (IsAttached)
            onValueChanged.Raise(_text);
    }

    /// <summary>Puts text in place of the selection, as far as it may come in.</summary>
    void Insert(string added)
    {
        if (readOnly)
            return;
        var (from, to) = Selection;
        // Typing "ab cd" remembers "" before the a and "ab " before the c, so undo goes back to
        // "ab " and then to "".
        Remember(isTyped: added.Length == 1 && from == to, isNextWord: added != " " && from > 0 && _text[from - 1] == ' ');
        // The selection goes out first, so its room counts for the limit. All is gathered in a
        // local value, and one paste raises onValueChanged once at most.
        var value = _text.Remove(from, to - from);
        Span<char> taken = stackalloc char[2];
        for (var i = 0; i < added.Length; i++)
        {
            // Both halves of a character come in, or none.
            var length = char.IsHighSurrogate(added[i]) && i + 1 < added.Length ? 2 : 1;
            if (characterLimit > 0 && value.Length + length > characterLimit)
                break;
            for (var n = 0; n < length; n++)
                taken[n] = Validate(value, from + n, added[i + n]);
            i += length - 1;
            // A refused character is left out and the rest still come in, whereas reaching the
            // limit above ends the loop.
            if (taken[..length].Contains('\0'))
                continue;
            value = value.Insert(from, taken[..length].ToString());
            from += length;
        }
        Change(value, from);
    }

    char Validate(string before, int at, char c)
    {
        // A single line takes a line feed as a blank, while carriage returns and tabs are dropped,
        // so "a\r\nb" comes in as "a b".
        if (c == '\r' || c == '\n' && IsSingle || c == '\t')
            return c == '\n' ? ' ' : '\0';
        var fits = contentType switch
        {
            InputContent.Integer => char.IsAsciiDigit(c) || c == '-' && at == 0 && !before.StartsWith('-'),
            InputContent.Decimal => char.IsAsciiDigit(c) || c == '-' && at == 0 && !before.StartsWith('-') || c == '.' && !before.Contains('.'),
            InputContent.Pin => char.IsAsciiDigit(c),
            InputContent.Alphanumeric => char.IsAsciiLetterOrDigit(c),
            InputContent.Name => char.IsLetter(c) || c is ' ' or '\'' or '-',
            InputContent.Email => char.IsAsciiLetterOrDigit(c) || "@.!#$%&'*+-/=?^_`{|}~".Contains(c),
            _ => true,
        };
        return !fits ? '\0' : onValidateInput?.Invoke(before, at, c) ?? c;
    }

    void Erase(int from, int to)
    {
        // Backspace at the start and Delete at the end arrive with an empty range and must not
        // leave an undo step.
        if (readOnly || to <= from)
            return;
        Remember(isTyped: false);
        Change(_text.Remove(from, to - from), from);
    }

    /// <summary>A word that is typed without a pause for anything else is one step to undo, with the blank behind it.</summary>
    void Remember(bool isTyped, bool isNextWord = false)
    {
        if (!isTyped || !_isTyping || isNextWord)
            _steps.Add((_text, _caret));
        _isTyping = isTyped;
        if (_steps.Count > MostSteps)
            _steps.RemoveAt(0);
    }

    void Undo()
    {
        while (_steps.Count > 0)
        {
            var (text, caret) = _steps[^1];
            _steps.RemoveAt(_steps.Count - 1);
            // The next typed character then starts a step of its own instead of joining one that
            // has just been taken off.
            _isTyping = false;
            if (text == _text)
                continue; // what was to come in didn't fit
            Change(text, caret);
            return;
        }
    }

    /// <summary>The next place for the caret in a direction: beside a character, or a word.</summary>
    int Step(int from, int way, bool word)
    {
        var at = from;
        do
        {
            at = Math.Clamp(at + way, 0, _text.Length);
            // Never stops between the two halves of a surrogate pair but goes on in the same
            // direction.
            if (at > 0 && at < _text.Length && char.IsLowSurrogate(_text[at]))
                at += way;
        }
        while (word && at > 0 && at < _text.Length && !(char.IsWhiteSpace(_text[at - 1]) && !char.IsWhiteSpace(_text[at])));
        return at;
    }

    internal void TakeText(in InputEvent e)
    {
        if (e.Kind == InputKind.Composition)
        {
            // What is being composed stays out of _text, so it raises no event and leaves no undo
            // step until it arrives as text.
            _composition = readOnly ? "" : e.Text ?? "";
            Show();
            return;
        }
        _composition = "";
        Insert(e.Text ?? "");
    }

    internal void TakeKey(in InputEvent e)
    {
        if (_composition.Length > 0)
            return; // keys choose among suggestions
        var command = (e.Modifiers & (KeyModifiers.Control | KeyModifiers.Command)) != 0;
        var select = e.Modifiers.HasFlag(KeyModifiers.Shift);
        var (from, to) = Selection;
        switch ((Key)e.Code)
        {
            // Without Shift, an arrow key first collapses a selection to the end it points to
            // instead of taking a step.
            case Key.Left: PutCaret(from != to && !select ? from : Step(_caret, -1, command), select); break;
            case Key.Right: PutCaret(from != to && !select ? to : Step(_caret, 1, command), select); break;
            case Key.Up when !IsSingle: PutCaret(BesideLine(-1), select); break;
            case Key.Down when !IsSingle: PutCaret(BesideLine(1), select); break;
            // In "ab\ncd" with the caret at 4 the line feed is found at 2, which gives 3; with
            // none found, -1 + 1 gives the start of the text.
            case Key.Home: PutCaret(command || IsSingle ? 0 : _text.LastIndexOf('\n', Math.Max(_caret - 1, 0)) + 1, select); break;
            case Key.End: PutCaret(command || IsSingle || _text.IndexOf('\n', _caret) is not (>= 0 and var end) ? _text.Length : end, select); break;
            case Key.Backspace: Erase(from != to ? from : Step(_caret, -1, command), to); break;
            case Key.Delete: Erase(from, from != to ? to : Step(_caret, 1, command)); break;
            case Key.A when command: _anchor = 0; PutCaret(_text.Length, select: true); break;
            case Key.C when command && from != to && contentType != InputContent.Password: Clipboard.text = _text[from..to]; break;
            case Key.X when command && from != to && contentType != InputContent.Password: Clipboard.text = _text[from..to]; Erase(from, to); break;
            case Key.V when command: Insert(Clipboard.text); break;
            case Key.Insert when select: Insert(Clipboard.text); break;
            case Key.Z when command: Undo(); break;
            case Key.Enter or Key.KeypadEnter when lineType == InputLines.MultiNewline: Insert("\n"); break;
            // The focus is given up before onSubmit is raised, so a listener may focus this field
            // again without losing it at once.
            case Key.Enter or Key.KeypadEnter: Deactivate(); onSubmit.Raise(_text); break;
            // The old text goes back in before the focus is given up, so onEndEdit reports it and
            // not what was discarded.
            case Key.Escape: Change(_before, _before.Length); Deactivate(); break;
            case Key.Tab: FocusBeside(select ? -1 : 1); break;
        }
    }

    /// <summary>The next field on the same canvas, in the order of the layout.</summary>
    void FocusBeside(int step)
    {
        if (Canvas.Of(transform)?.rootCanvas is not { } canvas)
            return;
        var fields = new List<InputField>();
        canvas.sceneObject.GetAll(fields, children: true);
        fields.RemoveAll(static field => !field.sceneObject.activeInHierarchy || !field.IsInteractable);
        // Adding the count keeps the index from going below 0: with three fields, a step of -1
        // from the first gives 2, the last.
        fields[(fields.IndexOf(this) + step + fields.Count) % fields.Count].Focus();
    }

    public override void Select()
    {
        base.Select();
        // Selecting a field that already has the focus must not overwrite the text kept for Escape
        // or empty the undo steps.
        if (isFocused || !IsInteractable)
            return;
        isFocused = true;
        _before = _text;
        _steps.Clear();
        _isTyping = false;
        MoveToEnd();
        if (contentType == InputContent.Password)
            _anchor = 0; // nobody sees where to go on: what is typed takes the place of all
    }

    public override void Deselect()
    {
        base.Deselect();
        if (!isFocused)
            return;
        // Cleared before Show, which then hides the caret and shows the text from its start.
        // onEndEdit comes even if nothing was changed.
        isFocused = false;
        _composition = "";
        GameWindow.TakeText(null);
        Show();
        onEndEdit.Raise(_text);
    }

    public override void PointerDown(PointerEvent e)
    {
        // Read before the base call, which may bring the focus. The press that focuses a password
        // field leaves the caret where Select put it, and Shift extends a selection only in a
        // field that was focused already.
        var hadFocus = isFocused;
        base.PointerDown(e);
        if (isFocused && (hadFocus || _text.Length > 0 && contentType != InputContent.Password) && IndexUnder(e) is { } at)
            PutCaret(at, select: hadFocus && Input.IsShiftHeld);
    }

    public virtual void PointerClick(PointerEvent e)
    {
        if (e.clickCount != 2 || !isFocused)
            return;
        // Starting one further right keeps a click right before a word from reaching back to the
        // previous one. In "ab cd ef" with the caret at 3 or 4 this selects 3 to 6, the word and
        // the blank behind it.
        _anchor = Step(Math.Min(_caret + 1, _text.Length), -1, word: true);
        PutCaret(Step(_caret, 1, word: true), select: true);
    }

    public virtual void DragBegin(PointerEvent e) { }

    public virtual void Drag(PointerEvent e)
    {
        if (isFocused && IndexUnder(e) is { } at)
            PutCaret(at, select: true);
    }

    public virtual void DragEnd(PointerEvent e) { }
    public virtual void Submit() => Focus();
    public virtual void UpdateSelected() { }

    protected override void Created()
    {
        base.Created();
        Show();
    }

    protected override void Disabled()
    {
        Deactivate();
        base.Disabled();
    }
}
