namespace Vela.Client;

public partial class CRoleObject // new things that it may want to wear or use at once
{
    const int UsedAtOnce = 233;

    /// <summary>The server has told whose time is over; from then on changes of guards are followed.</summary>
    public bool bInitGuard { get; private set; }

    /// <summary>A guard in the bag came, changed or is about to go.</summary>
    partial void RefreshGuards(PackDataViewBaseItem item, bool force);

    /// <summary>What the role itself does when its bag changes.</summary>
    public void OnFastUseCallBack(UpdataType updataType, string? obj_index, string? name)
    {
        var item = int.TryParse(obj_index, out var slot) && GetItemByIndex(slot) is { itemInfo: not null } found ? found : null;
        if (bInitGuard && item is { itemInfo.IsGuard: true } && updataType is UpdataType.ADD or UpdataType.REMOVE_BEFORE or UpdataType.CHANAGE)
        {
            RefreshGuards(item!, force: updataType == UpdataType.REMOVE_BEFORE);
            if (updataType != UpdataType.REMOVE_BEFORE)
            {
                RefreshFastUse(item!);
                return;
            }
        }
        switch (updataType)
        {
            case UpdataType.CHANAGE or UpdataType.REMOVE_BEFORE when item is null:
                return;
            case UpdataType.ADD or UpdataType.CHANAGE when item is not null:
                if (updataType == UpdataType.CHANAGE && item.itemInfo!.StrScript == "BoxItem")
                    ShowFastUse();
                if (item.itemInfo!.UseType == UsedAtOnce)
                    MessageHandler.OnLogicUseItem(item.uniqueId, item.stackNumber);
                break;
            case UpdataType.REMOVE_BEFORE when GetPackageItemData().Withdraw(item!):
            case UpdataType.REMOVE when obj_index is null: // tidied: all pieces are others now
                ShowFastUse();
                break;
        }
        FreshBagData(force: false);
    }

    /// <summary>Offers a piece of the bag if it is better than what the role wears, or marked to be offered.</summary>
    public void RefreshFastUse(PackDataViewBaseItem item)
    {
        if (item.itemInfo is not { } info)
            return;
        if (info.IsEquip)
        {
            if (Instance.Get<Game>()!.GetCore().GetView(DataViewRecordNameDefine.RoleEquipDataViewId.ToString()) is null)
                return; // what it wears is not known yet
            CheckEquipBetter(item);
        }
        if (info.IsPopup == 1 && !GetPackageItemData().fastPackItems.Contains(item))
            GetPackageItemData().fastPackItems.Add(item);
        if (info.IsEquip || info.IsPopup == 1)
            ShowFastUse();
    }

    /// <summary>Keeps the best new piece for each position, as long as it is better than the worn one.</summary>
    public void CheckEquipBetter(PackDataViewBaseItem item)
    {
        if (EquipData.GetEquipItemInfo(item.itemInfo!.strID) is not { } row || !UtilsItem.CanWear(row))
            return;
        var position = UtilsItem.GetDressEquipPosition(row.strEquipType);
        var best = GetPackageItemData().fastEquipDic.GetValueOrDefault(position) ?? UtilsItem.GetEquipInfoByIdx(position);
        if (best is null || best.battleAbility < item.battleAbility)
            GetPackageItemData().fastEquipDic[position] = item;
    }

    /// <summary>Shows what is offered now, if anything is.</summary>
    public void ShowFastUse()
    {
        if (!mbShowaFastUse)
            return;
        if (UIManager.HasPanel<FastUseItemPanel>())
            UIManager.GetPanelScript<FastUseItemPanel>()!.RefreshPackInfoDic();
        else if (FastUseItemPanel.Offers().Any())
            UIManager.CreatePanel<FastUseItemPanel>(true, []);
    }
}
