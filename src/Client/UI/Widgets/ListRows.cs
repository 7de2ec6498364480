namespace Vela.Client;

/// <summary>
/// Fills a list with copies of the row that stands in it, as in
/// <c>&lt;rows bind="Goods"&gt;&lt;listRow/&gt;&lt;nothingYet&gt;Sold out&lt;/nothingYet&gt;&lt;/rows&gt;</c>.
/// A panel calls it whenever something has changed: the list stays where the player has scrolled it, until it is <c>of</c>
/// something else, or the panel or part that shows it leaves and the rows go back.
/// </summary>
public static class ListRows
{
    const string NothingYet = "NothingYet";

    sealed class Memory : Script
    {
        /// <summary>The class of its rows.</summary>
        public string Kind = "";
        public object? Of;
        public Func<SceneObject?> Take = null!;
        public Action<SceneObject, int> Fill = null!;
        /// <summary>What it was told to show while a finger lay on it.</summary>
        public Action? Later;
        UIBase? _owner;

        public void ShowLater() => Later?.Invoke();

        public void StayUntilItLeaves(UIBase? owner)
        {
            if (_owner == owner || owner == null)
                return;
            _owner = owner;
            owner.Listeners.AtEnd(() =>
            {
                _owner = null;
                if (owner.IsInSight)
                    StayUntilItLeaves(owner); // it was only opened anew
                else
                    LoopScrollManager.Clear(Get<LoopList>());
            });
        }
    }

    /// <param name="fill">Gets the names of a row, and what to show in it. Buttons can be bound there anew each time.</param>
    /// <param name="of">What is listed, such as the chosen tab: with another one the list begins anew.</param>
    /// <param name="from">The entry with which it begins.</param>
    public static void Show<T>(this LoopList list, IReadOnlyList<T> entries, Action<UICommonBind, T> fill, object? of = null, int from = 0) =>
        Show(list, entries, (row, entry) => fill(row.Get<UICommonBind>()!, entry), of, from, nameof(UICommonBind), shared: null);

    /// <summary>
    /// The same for rows that have a class, as in <c>Show(guests, (GuestItem row, Guest guest) => row.Open([guest]))</c>. Of several rows
    /// in the list it takes the one named as the class, and without any the one that all panels share, such as <see cref="NormalItem"/>.
    /// </summary>
    public static void Show<TRow, T>(this LoopList list, IReadOnlyList<T> entries, Action<TRow, T> fill, object? of = null, int from = 0) where TRow : SubPanelLogic, new() =>
        Show(list, entries, (row, entry) => fill(UIManager.ViewOn<TRow>(row), entry), of, from, typeof(TRow).Name,
            static () => UIManager.LoadCommonUIs<TRow>($"Prefab_{typeof(TRow).Name}").Alive()?.sceneObject);

    static void Show<T>(LoopList list, IReadOnlyList<T> entries, Action<SceneObject, T> fill, object? of, int from, string kind, Func<SceneObject?>? shared)
    {
        var owner = list.GetInParent<UIBase>();
        var memory = list.sceneObject.GetOrAdd<Memory>();
        memory.Later = null;
        if (owner != null && UIEvents.IsPressed(list.transform)) // a press is meant for what its row shows: that stays until then
        {
            memory.Later = () => Show(list, entries, fill, of, from, kind, shared);
            owner.DrawSoon(memory.ShowLater);
            return;
        }
        var isNew = memory.Kind != kind || !Equals(memory.Of, of) || list.cellCount == 0;
        if (memory.Kind != kind)
        {
            if (FindTemplate(list, kind) is { } template)
            {
                var pool = $"{owner.Alive()?.GetType().Name}/{list.name}/{template.name}"; // parts of several panels have the same name
                shared = () => AssetManager.Spawn(pool, template);
            }
            else if (shared is null)
            {
                Missing.Report($"[UI] the list {list.name} has no row");
                return;
            }
            (memory.Kind, memory.Take) = (kind, shared);
        }
        memory.Of = of;
        memory.StayUntilItLeaves(owner);
        list.transform.Find(NothingYet)?.sceneObject.SetActive(entries.Count == 0);
        memory.Fill = (row, index) =>
        {
            if (index < entries.Count)
                fill(row, entries[index]);
        };
        if (isNew)
            LoopScrollManager.Start(list, entries.Count, (row, index, _) => memory.Fill(row, index), GiveBack, _ => memory.Take(), from: from);
        else
            LoopScrollManager.RefreshData(list, entries.Count);
    }

    static void GiveBack(Transform row, int index)
    {
        row.Get<SubPanelLogic>()?.Close();
        AssetManager.Despawn(row.sceneObject);
    }

    static SceneObject? FindTemplate(LoopList list, string kind)
    {
        var rows = Enumerable.Range(0, list.transform.childCount).Select(list.transform.GetChild)
            .Where(child => child != list.content && child.name != NothingYet && child.sceneObject.Get<UICommonBind>() is not null).ToArray();
        return (Array.Find(rows, row => row.name == kind) ?? rows.FirstOrDefault())?.sceneObject;
    }
}
