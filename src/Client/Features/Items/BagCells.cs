namespace Vela.Client;

/// <summary>Cells of the bag, for all panels that show it: one for each slot, or for the things of one kind.</summary>
static class BagCells
{
    public static SceneObject? Take(int index) => UIManager.LoadNormalItem()?.sceneObject;
    public static void GiveBack(Transform cell, int index) => UIManager.RecycleNormalItem(cell);

    /// <summary>One for each thing, and empty ones up to a number of places.</summary>
    public static T?[] Fill<T>(IReadOnlyCollection<T> things, int places) where T : class =>
        [.. things, .. Enumerable.Repeat<T?>(null, Math.Max(places - things.Count, 0))];

    /// <param name="unlock">What a click on a locked slot does.</param>
    public static void ShowSlot(SceneObject item, int index, PackageDataView bag, Action? unlock = null)
    {
        var size = bag.packageViewProp;
        if (item.Get<NormalItem>() is not { } cell || index >= size.mCapactity)
            return;
        if (index >= size.mCapactity - size.mLockedGrid)
        {
            item.name = $"LockedItem_{index}";
            cell.Open([new NormalItem.NormalItemParam { bGray = true, btnAction = unlock }]);
        }
        else if (bag.GetPackItemByIndex(index + 1) is { itemInfo: not null } entry)
            ShowPiece(item, index, entry);
        else
        {
            item.name = $"EmptyItem_{index}";
            cell.Open();
        }
    }

    public static void ShowPiece(SceneObject item, int index, PackDataViewBaseItem? entry)
    {
        if (item.Get<NormalItem>() is not { } cell || entry?.itemInfo is not { } info)
            return;
        item.name = $"{info.strID}_{index}";
        cell.Open(
        [
            new NormalItem.NormalItemParam
            {
                itemInfo = info, num = entry.StackNumber, battleAbility = entry.battleAbility, bTrade = entry.bTrade,
                coolDownId = entry.coolDownId, totalCoolDown = entry.coolDownTime,
                btnAction = () => Instance.Get<ShowTip>()!.ShowItemTip(entry, ShowTip.OpenType.Package),
            },
        ]);
    }
}
