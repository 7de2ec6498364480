namespace Vela.Client;

public partial class CRoleObject // its bag: who hears of changes, and the pages
{
    const string INTERNAL_REFRESH_TIMER = "internal_refresh_timer";
    internal const string ClearUpTimer = "ClearBtnUnClick";
    const float delTime = 1;
    const int FramesUntilItSounds = 100;

    /// <summary>It goes on in the next scene.</summary>
    static int clearBagCD;

    public PackageDataView? mCurrentPackageData { get; private set; }

    /// <summary>What lies on each page of the bag.</summary>
    public Dictionary<PackagePage, List<PackDataViewBaseItem>> packItemsDic { get; } = new()
    {
        [PackagePage.Null] = [], [PackagePage.Itm] = [], [PackagePage.Equ] = [], [PackagePage.Mat] = [], [PackagePage.Oth] = [],
    };

    /// <summary>The bag is being tidied: until the server is done, its many changes concern nobody.</summary>
    public bool isClearUp { get; set; }

    public PackageDataView GetPackageItemData() => Instance.Get<PackageDataView>()!;
    public PackDataViewBaseItem? GetItemByIndex(int index) => GetPackageItemData().GetPackItemByIndex(index);

    partial void InitPackage()
    {
        mCurrentPackageData = GetPackageItemData();
        mCurrentPackageData.RegistPackageDataViewCallBack(OnPackDataUpdataCallBack);
        OnFastUseCallBack(UpdataType.CREATE, null, null);
        AddPackDataUpdataCallBack(OnFastUseCallBack);
        foreach (var item in GetPackageItemData().TakeUnanswered())
            RefreshFastUse(item);
        AsyncTrigger.CreateFrameTrigger(FramesUntilItSounds, _ =>
        {
            if (ObjectManager.mRole == this)
                AddPackDataUpdataCallBack(OnAddEquipAction); // what the role had before comes silently
        });
        InitTempPackage();
        FollowGuards();
    }

    partial void ReleasePackage()
    {
        mCurrentPackageData?.UnRegistPackageDataViewCallBack();
        RemovePackDataUpdataCallBack(OnFastUseCallBack);
        RemovePackDataUpdataCallBack(OnAddEquipAction);
        ReleaseTempPackage();
        ForgetGuards();
        TimerManager.Destroy(INTERNAL_REFRESH_TIMER);
    }

    /// <summary>Hands on what the bag tells.</summary>
    public void OnPackDataUpdataCallBack(UpdataType updataType, string? obj_index, string? name)
    {
        isClearUp &= updataType != UpdataType.CREATE; // a new connection knows nothing of it
        if (isClearUp)
            return;
        foreach (var callBack in packDataUpdataCallBack)
            try
            {
                callBack(updataType, obj_index, name);
            }
            catch (Exception e)
            {
                LogHelper.Exception(e);
            }
    }

    /// <summary>No answer came in all that time: whatever has changed meanwhile is told now.</summary>
    void GiveUpClearUp()
    {
        if (!isClearUp)
            return;
        isClearUp = false;
        OnPackDataUpdataCallBack(UpdataType.REMOVE, null, null);
    }

    /// <summary>Sorts the bag into its pages: at once, and then once a second as long as changes come.</summary>
    public void FreshBagData(bool force)
    {
        var isWaiting = TimerManager.IsHaveTimer(INTERNAL_REFRESH_TIMER);
        if (force)
            TimerManager.Destroy(INTERNAL_REFRESH_TIMER);
        else if (isWaiting)
            return;
        else
            TimerManager.AddTimer(INTERNAL_REFRESH_TIMER, delTime, _ => InternalRefreshBagData());
        InternalRefreshBagData();
    }

    void InternalRefreshBagData()
    {
        foreach (var page in packItemsDic.Values)
            page.Clear();
        foreach (var item in GetPackageItemData().mPackItems.Values)
            if (item.itemInfo is null)
                continue;
            else if (packItemsDic.TryGetValue((PackagePage)GetPackItemPage(item), out var page))
                page.Add(item);
            else
                LogHelper.ErrorFormat("[FreshBagData] is error, packageItem not exist, {0}", item.itemInfo.strID);
        UIManager.GetPanelScript<RoleInfoPanel>()?.RefreshData();
    }

    /// <summary>New gear is heard: the better it is, the more.</summary>
    void OnAddEquipAction(UpdataType updataType, string? obj_index, string? name)
    {
        if (updataType == UpdataType.ADD && int.TryParse(obj_index, out var slot) && GetItemByIndex(slot)?.itemInfo is { IsEquip: true } info)
            SoundControl.PlaySpecAudio(SoundControl.SoundKind.GotItem, [ItemInfoType.Equip, info.iColorLevel]);
    }

    /// <summary>A <see cref="PackagePage"/>.</summary>
    public int GetPackItemPage(PackDataViewBaseItem item) => item.itemInfo!.PackageType;

    /// <summary>Which tab of the character panel: 1 equipment, 2 material, 3 other.</summary>
    public int GetPackItemTab(PackDataViewBaseItem item) => item.itemInfo!.iItemType is >= 100 and < 300 and var type ? type / 100 : 3;

    /// <summary>For so many seconds the bag can't be tidied again; with 0 the handler follows those that are left.</summary>
    public void StartClearBagTimer(TimerManager.TimerManagerCountHandler handler, int clearCD)
    {
        TimerManager.CountDown(ClearUpTimer, clearCD == 0 ? clearBagCD : clearCD, count =>
        {
            clearBagCD = count;
            if (count == 0)
                ObjectManager.mRole?.GiveUpClearUp();
            handler(count, null);
        });
    }
}
