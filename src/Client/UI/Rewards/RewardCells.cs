namespace Vela.Client;

/// <summary>The cells that show a list of rewards, as all popups for rewards have them.</summary>
public sealed class RewardCells
{
    readonly List<NormalItem> _cells = [];

    public int Count => _cells.Count;

    /// <summary>Shows a reward below a place of the panel.</summary>
    /// <param name="named">Its name stands below it.</param>
    /// <param name="isColored">It is written in the colour of its worth; not on a ground of another colour.</param>
    /// <param name="hasTip">A tap tells more; not where the tip would open behind all else.</param>
    public NormalItem? Add(PackDataViewBaseItem reward, Transform place, bool named = true, bool hasTip = true, bool isColored = true)
    {
        if (UIManager.LoadNormalItem() is not { } cell)
            return null;
        cell.transform.AttachTo(place);
        cell.Open(
        [
            new NormalItem.NormalItemParam
            {
                itemInfo = reward.itemInfo, name = !named || reward.itemInfo is not { } item ? "" : isColored ? UtilsItem.GetColorName(item) : UtilsItem.GetName(item), showTip = hasTip,
                num = reward.ExpNumber != 0 ? reward.ExpNumber : reward.StackNumber, ratio = reward.ratio == 0 ? 1 : reward.ratio,
            },
        ]);
        if (reward.itemInfo?.iMaxAmount <= 1)
            cell.SetItemNumOrLv(reward.StackNumber, -1, bForce: true); // of a reward, one is worth saying too
        _cells.Add(cell);
        return cell;
    }

    /// <summary>Gives the cells back.</summary>
    public void Clear()
    {
        foreach (var cell in _cells)
            UIManager.RecycleNormalItem(cell);
        _cells.Clear();
    }
}
