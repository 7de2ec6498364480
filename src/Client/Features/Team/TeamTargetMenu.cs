namespace Vela.Client;

/// <summary>
/// The targets of teams by their categories, as two panels offer them: one category is unfolded over its targets. Marks show what is chosen.
/// </summary>
/// <param name="panel">Has the marks, "SelectedBigBg" for a category and "SelectedSmallBG" for a target, and the templates "TypeItem" and "SubTypeItem".</param>
/// <param name="parent">The child that takes the categories.</param>
sealed class TeamTargetMenu(UIBase panel, string parent, TeamTargetMenu.Names names)
{
    /// <summary>Of a category its text and what holds its targets; of a target its text.</summary>
    public readonly record struct Names(string Text, string Targets, string TargetText);

    const float MoveSeconds = .2f;

    readonly Dictionary<int, SceneObject> _categories = [], _targets = [];

    /// <summary>The category that is unfolded.</summary>
    public SceneObject? Unfolded { get; private set; }
    /// <summary>In their order, by their numbers.</summary>
    public IReadOnlyDictionary<int, SceneObject> Categories => _categories;

    SceneObject Child(string name) => panel.sceneObject.FindRecursively(name)!;

    public void AddCategory(int type, Action<SceneObject> click)
    {
        var made = Copy("TypeItem", Child(parent));
        _categories[type] = made;
        made.FindRecursively(names.Text)!.Get<Text>()!.text = GetString(type, StringType.TeamName);
        panel.BindButton(made.GetInChildren<Button>(), () => click(made), UIBase.ButtonAniType.none);
    }

    /// <summary>Unfolds a category over its targets, and folds the one before.</summary>
    public void Unfold(SceneObject category, List<TplTeamType> rows, Func<TplTeamType, string> text, Action<TplTeamType, SceneObject> click)
    {
        Fold();
        Unfolded = category;
        var targets = category.FindRecursively(names.Targets)!;
        foreach (var row in rows)
        {
            var made = Copy("SubTypeItem", targets);
            _targets[row.ID] = made;
            made.FindRecursively(names.TargetText)!.Get<Text>()!.text = text(row);
            panel.BindButton(made.Get<Button>(), () => click(row, made), UIBase.ButtonAniType.none);
        }
        Resize(category, Child("TypeItem").rect!.size.Y + rows.Count * Child("SubTypeItem").rect!.size.Y);
    }

    public SceneObject? FindTarget(int id) => _targets.GetValueOrDefault(id);

    public void Fold()
    {
        MarkTarget(null);
        foreach (var target in _targets.Values)
            EngineObject.Destroy(target);
        _targets.Clear();
        if (Unfolded.Alive() is { } category)
            Resize(category, Child("TypeItem").rect!.size.Y);
        Unfolded = null;
    }

    public void Clear()
    {
        Fold();
        MarkCategory(null);
        foreach (var category in _categories.Values)
            EngineObject.Destroy(category);
        _categories.Clear();
    }

    /// <summary>The mark lies between the category's ground and its text.</summary>
    public void MarkCategory(SceneObject? category) => Mark("SelectedBigBg", category, place: 1);
    public void MarkTarget(SceneObject? target) => Mark("SelectedSmallBG", target, place: 0);

    /// <summary>An unused mark waits in the panel.</summary>
    void Mark(string name, SceneObject? marked, int place)
    {
        var mark = Child(name);
        mark.SetActive(marked != null);
        mark.transform.SetParent(marked.Alive()?.transform ?? panel.transform, keepWorld: false);
        mark.transform.siblingIndex = place;
        mark.rect!.anchoredPosition = default;
    }

    SceneObject Copy(string template, SceneObject parent)
    {
        var made = EngineObject.Copy(Child(template));
        made.name = "Entry"; // the template is found by its own
        made.transform.AttachTo(parent.transform);
        made.SetActive(true);
        return made;
    }

    static void Resize(SceneObject category, float height)
    {
        var rect = category.rect!;
        Tween.KillAll(rect);
        Tween.To(rect, static r => r.size.Y, static (r, y) => r.SetSize(1, y), height, MoveSeconds);
    }
}
