namespace Vela.Client;

public abstract partial class UIBase
{
    Dictionary<LoopList, SceneObject>? _templates;

    /// <summary>
    /// Fills a long list with copies of a row, which come from a pool and go back when this panel or part goes. Called again, it
    /// fills the rows in sight anew and stays where the player has scrolled to.
    /// </summary>
    /// <param name="from">Shows the list from this entry on, as for another tab.</param>
    protected void ShowRows(LoopList? list, SceneObject? template, int count, Action<SceneObject, int> fill, int? from = null)
    {
        var pool = PoolOf(template);
        ShowRows(list, template, count, fill, from, () => AssetManager.Spawn(pool, template), static row => AssetManager.Despawn(row));
    }

    /// <summary>The same for rows that have a class.</summary>
    protected void ShowRows<T>(LoopList? list, SceneObject? template, int count, Action<T, int> fill, int? from = null) where T : SubPanelLogic, new()
    {
        var pool = PoolOf(template);
        ShowRows(list, template, count, (row, index) => fill(row.Get<T>()!, index), from,
            () => UIManager.LoadCommonUIs<T>(pool, template!).Alive()?.sceneObject, row => UIManager.RecycleCommonUI<T>(pool, row));
    }

    /// <summary>The same with the cells that show items.</summary>
    protected void ShowItems(LoopList? list, int count, Action<NormalItem, int> fill, int? from = null) =>
        ShowRows(list, list.Alive()?.sceneObject, count, (cell, index) => fill(cell.Get<NormalItem>()!, index), from, static () => UIManager.LoadNormalItem()?.sceneObject, static cell => UIManager.RecycleNormalItem(cell.transform));

    string PoolOf(SceneObject? template) => $"{GetType().Name}/{template.Alive()?.name}";

    void ShowRows(LoopList? list, SceneObject? template, int count, Action<SceneObject, int> fill, int? from, Func<SceneObject?> take, Action<SceneObject> giveBack)
    {
        if (list == null || template == null)
        {
            LogHelper.Error($"{name} can't show its rows: the layout has no {(list == null ? "list" : "template")} for them");
            return;
        }
        if (_templates?.GetValueOrDefault(list) == template)
        {
            list.fill = (row, index, _) => fill(row, index);
            if (from is { } entry)
                LoopScrollManager.GotoIndex(list, entry, count);
            else
                LoopScrollManager.RefreshData(list, count);
            return;
        }
        if ((_templates ??= []).TryAdd(list, template))
            Listeners.AtEnd(() =>
            {
                _templates.Remove(list);
                LoopScrollManager.Clear(list);
            });
        _templates[list] = template;
        LoopScrollManager.Start(list, count, (row, index, _) => fill(row, index), (row, _) => giveBack(row.sceneObject), _ =>
        {
            var row = take();
            row.Alive()?.SetActive(true); // templates lie switched off in their layout
            return row;
        }, from: from ?? 0);
    }
}
