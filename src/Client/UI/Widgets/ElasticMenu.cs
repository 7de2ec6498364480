namespace Vela.Client;

/// <summary>A head with entries below it that fold away. A click on the head opens and closes it.</summary>
public class ElasticMenu : Selectable, IPointerClick, ISubmit
{
    /// <summary>An entry and its size while it is open.</summary>
    public readonly record struct ElasticData(UIRect rectTransform, Vector2 rect);

    readonly Dictionary<UIRect, ElasticData> elasticItems = [];
    internal bool m_isElastic;

    /// <summary>Shown while open.</summary>
    [Authored] public UIGraphic?[] checkMarks { get; set; } = [];
    /// <summary>Shown while closed.</summary>
    [Authored] public UIGraphic?[] baseMarks { get; set; } = [];
    /// <summary>Its children are the entries.</summary>
    [Authored] public UIRect? content { get; set; }
    [Authored] public UIText? txt_Title { get; set; }

    public Signal<bool> onValueChanged { get; } = new();

    /// <summary>Takes its entries and its place in a group, which opens or closes it. Without a title it keeps its own.</summary>
    public void Init(ElasticMenuGroup? g, string title)
    {
        elasticItems.Clear();
        for (var i = 0; i < content.Alive()?.childCount; i++)
            AddElasticItems((UIRect)content!.GetChild(i));
        group = g;
        if (txt_Title.Alive() is { } head && !string.IsNullOrEmpty(title))
            head.text = title;
        Layout.RebuildNow(sceneObject.rect!);
    }

    public ElasticMenuGroup? group
    {
        get;
        set
        {
            field.Alive()?.RemoveElasticMenu(this);
            field = value;
            field.Alive()?.AddElasticMenu(this);
        }
    }

    /// <summary>Whether it is open. Its group may decide otherwise.</summary>
    public bool isElastic
    {
        get => m_isElastic;
        set
        {
            var before = m_isElastic;
            if (group.Alive() is { } g)
                g.SetElastic(this, value);
            else
                m_isElastic = value;
            if (m_isElastic != before)
                onValueChanged.Raise(m_isElastic);
            if (m_isElastic)
                ShowElasticItems();
            else
                HideElasticItems();
            group.Alive()?.RebuildLayout();
        }
    }

    public void AddElasticItems(UIRect item) => elasticItems.TryAdd(item, new(item, item.size));
    public void RemoveElasticItems(UIRect item) => elasticItems.Remove(item);

    /// <summary>Gives the entries their sizes, and does nothing else.</summary>
    public void ReSetElasticItems()
    {
        foreach (var (item, data) in elasticItems)
            if (item.IsAlive())
                item.SetSize(data.rect);
    }

    public void ShowElasticItems()
    {
        ReSetElasticItems();
        Arrange();
    }

    public void HideElasticItems()
    {
        foreach (var item in elasticItems.Keys)
            if (item.IsAlive())
                item.SetSize(Vector2.Zero);
        Arrange();
    }

    void Arrange()
    {
        SetCheckMarks();
        if (content.Alive() is { } entries)
            Layout.RebuildNow(entries);
    }

    public void SetCheckMarks()
    {
        Show(checkMarks, isElastic);
        Show(baseMarks, !isElastic);
    }

    static void Show(UIGraphic?[] marks, bool shown)
    {
        foreach (var mark in marks)
            mark.Alive()?.FadeAlpha(shown ? 1 : 0, 0);
    }

    public void PointerClick(PointerEvent e) => Submit();
    public void Submit() => isElastic = !isElastic;
}
