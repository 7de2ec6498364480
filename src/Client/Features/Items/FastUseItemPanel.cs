namespace Vela.Client;

/// <summary>
/// Offers new things one after another: gear that is better than what the role wears, and what is marked to be used at once.
/// Young roles put gear on by themselves after some seconds, and everyone guards. <see cref="CRoleObject.RefreshFastUse"/>
/// brings things here.
/// </summary>
public partial class FastUseItemPanel : PanelLogic
{
    const string FastEquipTimer = "FastEquipTimer";
    const int ItemSound = 140, EquipSound = 141;
    const int VipTrial = 753;
    const float OpenSeconds = .25f, FirstScale = .92f;

    Vector2 _place;

    Text mlblItemName = null!, mlblUse = null!;
    Transform mItemPoint = null!, fastRoot = null!;
    Button mbtnUse = null!, mbtnClosed = null!;
    SceneObject mimgMask = null!;
    NormalItem? mNormalItem;

    /// <summary>The first one shows.</summary>
    readonly List<PackDataViewBaseItem> mItemInfoDic = [];
    /// <summary>Which one it is, and the seconds that are left of its time: it goes on with them after an interruption.</summary>
    (string Item, int Left) _time;

    static PackageDataView Bag => Instance.Get<PackageDataView>()!;

    /// <summary>What could be offered now: gear first, and of that what brings most.</summary>
    public static IEnumerable<PackDataViewBaseItem> Offers() =>
        Bag.fastEquipDic.Values.OrderByDescending(GainOf).Concat(Bag.fastPackItems.Where(ItemFilter)).Distinct().Where(static item => item.itemInfo?.iLimitLevel <= Role!.mLevel && IsStillOpen(item));

    public override void OnInit()
    {
        base.OnInit();
        (mlblItemName, mlblUse) = (Child<Text>("Title"), Child<Text>("Text"));
        (mItemPoint, fastRoot) = (Child("ItemPoint").transform, Child("Root").transform);
        (mbtnUse, mbtnClosed, mimgMask) = (Child<Button>("Button"), Child<Button>("ClosedBtn"), Child("Mask"));
        BindButton(mbtnClosed, Next);
        _place = ((UIRect)fastRoot).anchoredPosition;
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Instance.Get<RoleEquipDataView>()!.AddEquipUpdataCallBack(OnWornChanged);
        Tween.KillAll(fastRoot);
        fastRoot.localScale = new(FirstScale); // whoever is quick meets the button
        fastRoot.ScaleTo(1, OpenSeconds);
        MakeWay();
        RefreshPackInfoDic();
    }

    public override void OnRefresh(Args? showParams) => RefreshPackInfoDic();

    protected override void OnLeave()
    {
        Instance.Get<RoleEquipDataView>()!.RemoveEquipUpdataCallBack(OnWornChanged);
        TimerManager.Destroy(FastEquipTimer);
        GiveCellBack();
        mItemInfoDic.Clear();
        _time = default;
    }

    protected override void OnStepAside()
    {
        TimerManager.Destroy(FastEquipTimer);
        RefreshPackInfoDic();
    }

    /// <summary>The menu has grown to where it lies, or has gone.</summary>
    public void MakeWay()
    {
        var besideMenu = new Vector2(-232, -102);
        ((UIRect)fastRoot).anchoredPosition = _place + (UIManager.GetPanelScript<PlayerMainPanel>() is { IsMenuOpen: true } ? besideMenu : default);
    }

    void GiveCellBack()
    {
        UIManager.RecycleNormalItem(mNormalItem);
        mNormalItem = null;
    }

    /// <summary>Something came or went: all that is on offer lines up anew, also what was put off before.</summary>
    public void RefreshPackInfoDic()
    {
        if (IsAside)
            return;
        mItemInfoDic.Clear();
        mItemInfoDic.AddRange(Offers());
        RefreshFastUse();
    }

    static int GainOf(PackDataViewBaseItem item) => item.itemInfo is EquipItemInfo gear ? UtilsItem.GainBy(gear, item.battleAbility) : 0;

    /// <summary>Whether a piece that is marked for it can be offered to this role.</summary>
    public static bool ItemFilter(PackDataViewBaseItem item) => item.itemInfo switch
    {
        null => false,
        { IsGuard: true } => Guards.CanEquipped() && !Guards.BeEquipped(item.itemInfo),
        { IsFashion: true } => FashionData.GetSkinByUnlockItem(item.itemInfo.strID) is not { } look || CRoleObject.CheckFashionIsSuit(look.SexLimit, look.ClassLimit),
        { iItemType: (int)ItemInfoType.HangupCard } => Role!.offlineTotalTime < GameConfigManager.GetIntVal("HangupTimeMax"),
        _ => true,
    };

    static GuardBoxDataView Guards => Instance.Get<GuardBoxDataView>()!;

    /// <summary>Time passes, and the player can put on something better meanwhile.</summary>
    static bool IsStillOpen(PackDataViewBaseItem item)
    {
        if (Bag.GetPackItemByIndex(item.index) != item || item.itemInfo is not { } info)
            return false;
        if (info.IsGuard && item.endTime != 0 && UtilTools.GetRemainingTime(item.endTime) <= 0 || info.iItemType == VipTrial && Role!.CheckVip())
            return false;
        return Bag.fastPackItems.Contains(item) || info is not EquipItemInfo gear || UtilsItem.BeatsWorn(gear, item.battleAbility);
    }

    void OnWornChanged(int type, string index)
    {
        if (mItemInfoDic is [var shown, ..] && !IsStillOpen(shown))
            RefreshFastUse();
    }

    /// <summary>Shows the first offer that still counts. After the last one the panel goes.</summary>
    public void RefreshFastUse()
    {
        TimerManager.Destroy(FastEquipTimer);
        while (mItemInfoDic is [var first, ..] && !IsStillOpen(first))
            mItemInfoDic.RemoveAt(0);
        if (mItemInfoDic is not [{ itemInfo: { } info } item, ..])
        {
            Bag.fastEquipDic.Clear(); // what was put off isn't offered again
            HideSelf();
            return;
        }
        GiveCellBack();
        mlblItemName.text = UtilsItem.GetColorName(info);
        mNormalItem = UIManager.CreateNormalItem(info, Bag.GetPackItemCountByItemId(info.strID), battleAbility: item.battleAbility);
        mNormalItem.Alive()?.transform.AttachTo(mItemPoint);
        mimgMask.SetActive(false);
        SoundControl.PlayUIAudio(info.IsEquip ? EquipSound : ItemSound);
        if (info.IsEquip)
            HandleFastEquip(item);
        else
        {
            var use = info switch
            {
                { IsGuard: true } => DressGuard,
                { IsFashion: true } => DressFashion,
                { IsJade: true } => DressJade,
                _ => (Action<PackDataViewBaseItem>)(piece => FastUseItem(piece, piece.StackNumber)),
            };
            Offer(item, "FastUsePanel_ItemUse", use, countsDown: info.IsGuard);
        }
    }

    public void HandleFastEquip(PackDataViewBaseItem item)
    {
        mbtnClosed.sceneObject.SetActive(true);
        Offer(item, "FastUsePanel_EquipUse", DressEquip, countsDown: Role!.mLevel <= GameConfigManager.GetIntVal("AutoEquipLv"));
    }

    /// <param name="countsDown">It happens by itself if the player does nothing.</param>
    void Offer(PackDataViewBaseItem item, string word, Action<PackDataViewBaseItem> use, bool countsDown)
    {
        var text = mlblUse.text = Local(word);
        BindButton(mbtnUse, () => use(item));
        if (!countsDown)
            return;
        if (_time.Left < 1 || _time.Item != item.itemInfo!.uniqueId)
        {
            var wait = GameConfigManager.GetIntVal("AutoEquipTime");
            _time = (item.itemInfo!.uniqueId, Chance.Range(wait - 1, wait + 2));
        }
        TimerManager.AddTimerCount(FastEquipTimer, _time.Left, (left, _) =>
        {
            if (!this.IsAlive() || mItemInfoDic is not [var shown, ..] || shown != item)
                return; // the last call of a timer that was ended
            _time.Left = left;
            mlblUse.text = $"{text}({left})";
            if (left < 1)
                use(item);
        });
    }

    /// <summary>The offer is answered, or put off until something changes.</summary>
    void Next()
    {
        if (mItemInfoDic.Count > 0)
            mItemInfoDic.RemoveAt(0);
        RefreshFastUse();
    }

    // What the button does

    public void DressEquip(PackDataViewBaseItem item)
    {
        Bag.Withdraw(item);
        MessageHandler.OnLogicDressEquip(item, -1);
        Next();
    }

    public void DressGuard(PackDataViewBaseItem item)
    {
        MessageHandler.PutOnGuard(item);
        Next();
    }

    public void DressFashion(PackDataViewBaseItem item)
    {
        if (Role!.GetIndexByItemId(item.itemInfo!.strID) == -1)
        {
            HideSelf();
            return;
        }
        UnlockFashion(item);
        Next();
    }

    public void DressJade(PackDataViewBaseItem item)
    {
        ShowJade(item);
        Next();
    }

    partial void UnlockFashion(PackDataViewBaseItem item);
    partial void ShowJade(PackDataViewBaseItem item);

    /// <param name="count">Of a stack the player is asked how much of it.</param>
    public void FastUseItem(PackDataViewBaseItem item, int count)
    {
        Instance.Get<ShowTip>()!.Use(item.itemInfo!);
        Next();
    }
}

public partial class PlayerMainPanel
{
    /// <summary>What was on offer before this scene still is.</summary>
    partial void InitFastUseItem() => Role?.ShowFastUse();
}
