namespace Vela.Engine;

public enum InputContent { Standard, Integer, Decimal, Alphanumeric, Name, Email, Password, Pin }
public enum InputLines { Single, MultiSubmit, MultiNewline }

/// <summary>Text that the player writes.</summary>
public class InputField : Selectable, IPointerClick, IDragBegin, IDrag, IDragEnd, ISubmit, IUpdateSelected
{
    [Authored] public Text? textComponent { get; set; }
    /// <summary>Shown while there is no text.</summary>
    [Authored] public UIGraphic? placeholder { get; set; }
    [Authored] public virtual string text { get; set; } = "";
    /// <summary>At most so many characters; 0 for no limit.</summary>
    [Authored] public int characterLimit { get; set; }
    [Authored] public InputContent contentType { get; set; }
    [Authored] public InputLines lineType { get; set; }
    [Authored] public bool readOnly { get; set; }
    [Authored] public Color selectionColor { get; set; } = new(.35f, .55f, .8f, .5f);
    [Authored] public float caretWidth { get; set; } = 2;

    /// <summary>Hears text, place and character, and answers the character to take, or '\0' to refuse it.</summary>
    public Func<string, int, char, char>? onValidateInput { get; set; }
    public Signal<string> onValueChanged { get; } = new();
    /// <summary>Editing ended, by Enter or by leaving.</summary>
    public Signal<string> onEndEdit { get; } = new();
    /// <summary>Enter was pressed in a field whose lines it ends.</summary>
    public Signal<string> onSubmit { get; } = new();

    public bool isFocused { get; private set; }
    public int caretPosition { get; set; }
    /// <summary>The other end of the selection; the same as the caret when nothing is selected.</summary>
    public int selectionAnchor { get; set; }

    public void Activate() { }
    public void Deactivate() { }
    public void MoveToEnd(bool select = false) { }

    public virtual void PointerClick(PointerEvent e) { }
    public virtual void DragBegin(PointerEvent e) { }
    public virtual void Drag(PointerEvent e) { }
    public virtual void DragEnd(PointerEvent e) { }
    public virtual void Submit() { }
    public virtual void UpdateSelected() { }
}
