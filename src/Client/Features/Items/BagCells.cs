namespace Vela.Client;

/// <summary>Cells of the bag, for all panels that show it: one for each slot, or for the things of one kind.</summary>
static class BagCells
{
    /// <param name="unlock">What a click on a locked slot does.</param>
    public static void ShowSlot(NormalItem cell, int index, PackageDataView bag, Action? unlock = null)
    {
        var size = bag.packageViewProp;
        if (index >= size.mCapactity)
            return;
        if (index >= size.mCapactity - size.mLockedGrid)
        {
            cell.name = $"LockedItem_{index}";
            cell.Open([new NormalItem.NormalItemParam { bGray = true, btnAction = unlock }]);
        }
        else if (bag.GetPackItemByIndex(index + 1) is { itemInfo: not null } entry)
            ShowPiece(cell, index, entry);
        else
        {
            cell.name = $"EmptyItem_{index}";
            cell.Open();
        }
    }

    public static void ShowPiece(NormalItem cell, int index, PackDataViewBaseItem? entry)
    {
        if (entry?.itemInfo is not { } info)
            return;
        cell.name = $"{info.strID}_{index}";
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
