namespace Vela.Client;

/// <summary>
/// Lets the player choose one of several options from a list that opens below it, or above where there is no room.
/// A click elsewhere closes the list. The template holds one item with a <see cref="UIToggle"/>; it is copied for each option.
/// </summary>
public partial class UIDropdown : Selectable, IPointerClick, ISubmit, ICancel
{
    public class OptionData
    {
        public OptionData() { }
        public OptionData(string text) => this.text = text;
        public OptionData(Sprite? image) => this.image = image;
        public OptionData(string text, Sprite? image) => (this.text, this.image) = (text, image);

        public string text = "";
        public Sprite? image;
    }

    public class OptionDataList
    {
        public List<OptionData> options = [];
    }

    static readonly OptionData s_NoOptionData = new();

    OptionDataList m_Options = new();
    int m_Value;
    float m_DefaultHeight;

    /// <summary>Whether the texts of options are keys.</summary>
    [Authored] public bool m_bTransferred { get; set; }
    [Authored] public UIRect? template { get; set => Change(ref field, value); }
    [Authored] public UIText? captionText { get; set => Change(ref field, value); }
    [Authored] public UIImage? captionImage { get; set => Change(ref field, value); }
    /// <summary>Within the item of the template.</summary>
    [Authored] public UIText? itemText { get; set => Change(ref field, value); }
    /// <inheritdoc cref="itemText"/>
    [Authored] public UIImage? itemImage { get; set => Change(ref field, value); }

    /// <summary>The list itself: call <see cref="RefreshShownValue"/> after changing it.</summary>
    public List<OptionData> options
    {
        get => m_Options.options;
        set
        {
            m_Options.options = value;
            RefreshShownValue();
        }
    }

    /// <summary>The chosen option. Beyond the last one it is the last; without options nothing can be chosen.</summary>
    public int value
    {
        get => m_Value;
        set
        {
            if (value == m_Value || options.Count == 0)
                return;
            m_Value = Math.Clamp(value, 0, options.Count - 1);
            RefreshShownValue();
            onValueChanged.Raise(m_Value);
        }
    }

    public Signal<int> onValueChanged { get; } = new();
    /// <summary>Called instead of opening where no canvas could show the list.</summary>
    public Action? onEmptyClick { get; set; }

    public void AddOptions(List<OptionData> options)
    {
        this.options.AddRange(options);
        RefreshShownValue();
    }

    public void AddOptions(List<string> options) => AddOptions(options.ConvertAll(static text => new OptionData(text)));
    public void AddOptions(List<Sprite?> options) => AddOptions(options.ConvertAll(static image => new OptionData(image)));

    public void ClearOptions()
    {
        options.Clear();
        RefreshShownValue();
    }

    /// <summary>Shows the chosen option on the control.</summary>
    public void RefreshShownValue()
    {
        var shown = options.Count == 0 ? s_NoOptionData : options[Math.Clamp(m_Value, 0, options.Count - 1)];
        if (captionText.Alive() is { } text)
            text.text = shown.text;
        Show(captionImage, shown.image);
    }

    static void Show(UIImage? image, Sprite? sprite)
    {
        if (image == null)
            return;
        image.sprite = sprite;
        image.enabled = sprite != null;
    }

    void Change<T>(ref T held, T value)
    {
        held = value;
        if (IsAttached && options.Count > 0)
            RefreshShownValue();
    }

    protected override void Created()
    {
        base.Created();
        if (captionImage.Alive() is { } image)
            image.enabled = image.sprite != null;
        template.Alive()?.sceneObject.SetActive(false);
        m_DefaultHeight = sceneObject.rect!.sizeDelta.Y;
    }

    public void PointerClick(PointerEvent e) => Show();
    public void Submit() => Show();
    public bool CanCancel => m_Blocker != null;
    public void Cancel() => Hide();
}

/// <summary>An item of an open list.</summary>
public class UIDropdownItem : Script, IPointerEnter, ICancel
{
    [Authored] public UIText? text { get; set; }
    [Authored] public UIImage? image { get; set; }
    [Authored] public UIRect? rectTransform { get; set; }
    [Authored] public UIToggle? toggle { get; set; }

    public void PointerEnter(PointerEvent e) => UIEvents.Select(sceneObject);
    public void Cancel() => GetInParent<UIDropdown>()?.Hide();
}
