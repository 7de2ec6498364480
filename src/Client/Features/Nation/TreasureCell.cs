namespace Vela.Client;

/// <summary>The cell of an item on a place of a row or panel. It stays there, and shows another item when it is asked to.</summary>
static class TreasureCell
{
    /// <param name="click">What a tap does; a text that explains the item, when nothing is given.</param>
    internal static void Show(SceneObject place, PackDataViewBaseItem item, Action? click = null)
    {
        var cell = place.GetInChildren<NormalItem>(inactive: true) ?? Add(place);
        cell?.Open([new NormalItem.NormalItemParam { itemInfo = item.itemInfo, num = item.stackNumber > 1 ? item.stackNumber : 0, btnAction = click, showTip = click is null }]);
    }

    static NormalItem? Add(SceneObject place)
    {
        var made = UIManager.LoadNormalItem();
        made?.transform.AttachTo(place.transform);
        return made;
    }

    /// <summary>Gives it back: a place of a panel goes with the panel, and the cell with it.</summary>
    internal static void Clear(SceneObject place)
    {
        if (place.GetInChildren<NormalItem>(inactive: true) is { } cell)
            UIManager.RecycleNormalItem(cell);
    }
}
