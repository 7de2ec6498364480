namespace Vela.Client;

public static partial class MessageHandler
{
    /// <summary>Puts on a piece of the bag.</summary>
    /// <param name="lockPos">Its position; -1 for where it fits best.</param>
    public static void OnLogicDressEquip(PackDataViewBaseItem item, int lockPos)
    {
        const int levelTooLow = 101013, rebirthTooLow = 101015;
        if (item.itemInfo is not EquipItemInfo info || ObjectManager.mRole is not { } role)
            return;
        if (role.mLevel < info.iLimitLevel)
            SystemText.ShowNoneSystemText(levelTooLow, null);
        else if (role.RebirthLevel < info.RebirthLevel)
            SystemText.ShowNoneSystemText(rebirthTooLow, null);
        else
            OnLogicMoveItem(Bag, item.index, DataViewRecordNameDefine.RoleEquipDataViewId, lockPos == -1 ? UtilsItem.GetDressEquipPosition(info.strEquipType) : lockPos);
    }
}
