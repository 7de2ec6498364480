namespace Vela.Client;

/// <summary>
/// Fills a list whose row stands in it as a template, as in <c>&lt;rows bind="Goods"&gt;&lt;listRow/&gt;&lt;nothingYet&gt;Sold out&lt;/nothingYet&gt;&lt;/rows&gt;</c>.
/// A panel calls <see cref="Show{T}"/> whenever something has changed: the list stays where the player has scrolled it.
/// </summary>
public static class ListRows
{
    /// <summary>Remembers that the player left the list meanwhile.</summary>
    sealed class Memory : Script
    {
        public SceneObject Template = null!;
        public SceneObject? Nothing;
        public string Pool = "";
        public bool IsNew = true;

        protected override void Disabled() => IsNew = true;
    }

    /// <param name="fill">Gets the names of a row, and what to show in it. Buttons can be bound there anew each time.</param>
    /// <param name="fromTop">The list shows other things now, such as those of another tab.</param>
    public static void Show<T>(this LoopList list, IReadOnlyList<T> entries, Action<UICommonBind, T> fill, bool fromTop = false)
    {
        if (list.Get<Memory>() is not { } memory)
        {
            if (FindTemplate(list) is not { } template)
            {
                Missing.Report($"[UI] the list {list.name} has no row");
                return;
            }
            memory = list.sceneObject.Add<Memory>();
            (memory.Template, memory.Nothing) = (template, list.transform.Find(NothingYet)?.sceneObject);
            memory.Pool = $"{list.sceneObject.GetInParent<UIBase>().Alive()?.name}/{list.name}/{template.name}";
        }
        memory.Nothing.Alive()?.SetActive(entries.Count == 0);
        list.spawn = _ =>
        {
            var row = AssetManager.Spawn(memory.Pool, memory.Template);
            row?.SetActive(true);
            return row;
        };
        list.despawn = static (row, _) => AssetManager.Despawn(row.sceneObject);
        list.fill = (row, index, _) =>
        {
            if (index < entries.Count)
                fill(row.Get<UICommonBind>()!, entries[index]);
        };
        list.totalCount = entries.Count;
        if (fromTop || memory.IsNew)
            list.RefillCells();
        else
            list.RefreshCells();
        memory.IsNew = false;
    }

    const string NothingYet = "NothingYet";

    static SceneObject? FindTemplate(LoopList list)
    {
        for (var i = 0; i < list.transform.childCount; i++)
            if (list.transform.GetChild(i) is var child && child != list.content && child.name != NothingYet && child.sceneObject.Get<UICommonBind>() is not null)
                return child.sceneObject;
        return null;
    }
}
