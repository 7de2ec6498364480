namespace Vela.Client;

public partial class CRoleObject // new things that it may want to wear or use at once
{
    const int UsedAtOnce = 233;

    /// <summary>What the role itself does when its bag changes.</summary>
    public void OnFastUseCallBack(UpdataType updataType, string? obj_index, string? name)
    {
        var item = int.TryParse(obj_index, out var slot) && GetItemByIndex(slot) is { itemInfo: not null } found ? found : null;
        switch (updataType)
        {
            case UpdataType.ADD or UpdataType.CHANAGE when item is not null:
                OnItemCame(item, isNew: updataType == UpdataType.ADD);
                break;
            case UpdataType.REMOVE_BEFORE when item is not null:
                OnItemGoes(item);
                break;
            case UpdataType.CHANAGE or UpdataType.REMOVE_BEFORE:
                break;
            default:
                if (updataType == UpdataType.REMOVE && obj_index is null) // tidied: all pieces are others now
                    ShowFastUse();
                FreshBagData(force: false);
                break;
        }
    }

    /// <summary>A piece is new, or there is more or less of it.</summary>
    void OnItemCame(PackDataViewBaseItem item, bool isNew)
    {
        var info = item.itemInfo!;
        if (bInitGuard && info.IsGuard)
        {
            RefreshGuards(item, force: false);
            RefreshFastUse(item);
            FreshBagData(force: false);
            return;
        }
        if (!isNew && info.StrScript == "BoxItem")
            ShowFastUse();
        if (info.UseType == UsedAtOnce)
            MessageHandler.OnLogicUseItem(item.uniqueId, item.stackNumber);
        FreshBagData(force: false);
    }

    void OnItemGoes(PackDataViewBaseItem item)
    {
        if (bInitGuard && item.itemInfo!.IsGuard)
            RefreshGuards(item, force: true);
        if (GetPackageItemData().Withdraw(item))
            ShowFastUse();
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
        if (item.itemInfo is not EquipItemInfo info || !UtilsItem.CanWear(info) || !UtilsItem.BeatsWorn(info, item.battleAbility))
            return;
        var (position, offers) = (UtilsItem.GetDressEquipPosition(info.strEquipType), GetPackageItemData().fastEquipDic);
        if (offers.GetValueOrDefault(position) is not { itemInfo: EquipItemInfo other } best || UtilsItem.GainBy(other, best.battleAbility) < UtilsItem.GainBy(info, item.battleAbility))
            offers[position] = item;
    }

    /// <summary>Gear that was too much for the role at its last level is offered now.</summary>
    void OfferGearFrom(int lastLevel)
    {
        foreach (var item in GetPackageItemData().mPackItems.Values.Where(item => item.itemInfo is { IsEquip: true } gear && gear.iLimitLevel > lastLevel && gear.iLimitLevel <= mLevel).ToArray())
            RefreshFastUse(item);
    }

    /// <summary>What somebody hears who was too weak: better gear in the bag is offered once more, and whoever has none learns where it comes from. None when what it wears is fit for its level.</summary>
    public string? AdviceOnGear()
    {
        const int lastYoungLevel = 5; // until then nobody's gear is to blame
        OfferGearFrom(lastLevel: 0);
        return GetPackageItemData().fastEquipDic.Count > 0 ? "GearInBag"
            : mLevel <= lastYoungLevel ? "MoreAlwaysCome"
            : Growth.IsLow(this, StrongerPanel.ActivityType.EquipWear) ? "GearTooOld" : null;
    }

    /// <summary>Shows what is offered now, if anything is.</summary>
    public void ShowFastUse()
    {
        if (!mbShowaFastUse)
            return;
        if (UIManager.GetPanelScript<FastUseItemPanel>() is { isShowing: true } panel)
            panel.RefreshPackInfoDic();
        else if (FastUseItemPanel.Offers().Any())
            Notices.Show<FastUseItemPanel>(NoticeKind.ToUse);
    }
}
