namespace Vela.Client;

public partial class CRoleObject // what it lacks
{
    const int NotEnough = 120001;

    /// <summary>Whether the role has so many of an item. If not, an offer may come, and the player can see where to find it.</summary>
    /// <param name="needNum">-1: it is told to be short of it in any case.</param>
    /// <param name="jumpTo">Shows the item and says that there are too few.</param>
    /// <param name="onlyBind">Counts only what isn't bound to the role.</param>
    public bool HaveEnoughItem(string itemId, int needNum, bool jumpTo, Action? completeCallBack = null, bool onlyBind = false)
    {
        var count = onlyBind ? GetPackageItemData().GetUnBindPackItemCountByItemId(itemId) : GetItemCountByItemId(itemId);
        if (needNum != -1 && count >= needNum)
            return true;
        MessageHandler.TellOfShortage(UtilTools.IntParse(itemId));
        if (!jumpTo)
            return false;
        UIManager.CreatePanel<ItemTipsPanel>(true, [UtilsItem.GetItemInfo(itemId, 0), true]);
        SystemText.ShowNoneSystemText(NotEnough, null);
        return false;
    }
}
