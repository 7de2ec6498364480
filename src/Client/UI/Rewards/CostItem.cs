using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>What something costs.</summary>
public class CostParam
{
    /// <summary>What the role has; the <see cref="CostItem"/> writes it.</summary>
    public int haveNum;
    public int costNum;
    /// <summary>The number of an item, or of a <see cref="CapitalType"/>.</summary>
    public string itemID = "";
    /// <summary>It costs money.</summary>
    public bool isCapitals;
    public ItemInfo? itemInfo;

    public CostParam() { }

    public CostParam(string id, int cost, bool iscap) => (itemID, costNum, isCapitals, itemInfo) = (id, cost, iscap, iscap ? null : UtilsItem.GetItemInfo(id, 0));
}

/// <summary>
/// Shows how much there is of what something costs, and tells its owner whether that is enough. It follows the bag and the
/// money that it asks for.
/// </summary>
public class CostItem : SubPanelLogic
{
    public delegate void HaveNumChhangedCallBack(bool canUpgrade);

    const string Few = TextColors.Few, Enough = TextColors.Enough;
    const int BestColor = 6;
    /// <summary>In narrower rows the picture has to do.</summary>
    const float RoomForName = 280;

    UIImage img_Icon = null!, img_Frame = null!;
    UIText txt_Num = null!;
    UIButton btn_Tips = null!;
    Text? _called;
    CostParam? param;
    HaveNumChhangedCallBack? callback;

    public bool affordable { get; private set; }

    /// <summary>There is one at a time, and hiding or closing drops it.</summary>
    public void RegistCostChangedCallBack(HaveNumChhangedCallBack cb) => callback = cb;
    public void UnRegistCostChangedCallBack() => callback = null;

    public override void OnInit()
    {
        (img_Icon, img_Frame) = (Child<UIImage>("img_Icon"), Child<UIImage>("img_Frame"));
        (txt_Num, btn_Tips) = (Child<UIText>("txt_Num"), Child<UIButton>("btn_Tips"));
        _called = ChildIfAny<Text>("Called");
    }

    /// <param name="args">A <see cref="CostParam"/>, or nothing to keep the one before.</param>
    public override void OnOpen(Args? args)
    {
        if (args is [CostParam given, ..])
        {
            StopFollowing();
            param = given;
            Role?.AddPackDataUpdataCallBack(ItemNumChangedCallBack);
            Role?.moneyData.RegistMoneyCallback(Money, OnMoneyChanged);
        }
        SetNum();
        btn_Tips.onClick.Clear(); // of what it cost before
        if (_called.Alive() is { } called)
            called.text = param?.itemInfo is { } thing && transform.parent is UIRect { size.X: >= RoomForName } ? UtilsItem.GetName(thing) : "";
        if (param is { isCapitals: true })
            ShowPicture(UtilsItem.GetCapitalIcon((CapitalType)int.Parse(param.itemID)), 0);
        else if (param?.itemInfo is { } item)
        {
            ShowPicture(UtilsProp.GetItemIconPath(item), item.iColorLevel);
            BindButton(btn_Tips, () => Instance.Get<ShowTip>()!.ShowItemTip(item, ShowTip.OpenType.None), ButtonAniType.none);
        }
        else
            ShowPicture("", 0);
    }

    void ShowPicture(string icon, int color)
    {
        img_Icon.sceneObject.SetActive(icon.Length > 0);
        if (icon.Length > 0)
            BindIcon(img_Icon, icon);
        BindIcon(img_Frame, UtilsItem.GetItemFrame(color is >= 0 and <= BestColor ? color : 0));
    }

    /// <summary>Counts again.</summary>
    public void SetNum()
    {
        if (param is null)
            return;
        var role = Role;
        param.haveNum = param.isCapitals
            ? int.CreateSaturating(role?.moneyData.GetMoneyValueByType(int.Parse(param.itemID)) ?? 0) // the rich have more than an int holds
            : role?.GetItemCountByItemId(param.itemID) ?? 0;
        affordable = param.haveNum >= param.costNum;
        txt_Num.text = $"<color={(affordable ? Enough : Few)}>{param.haveNum}</color>/{param.costNum}";
        callback?.Invoke(affordable);
    }

    public void ItemNumChangedCallBack(UpdataType type, string? obj_index, string? name)
    {
        if (type is UpdataType.ADD or UpdataType.REMOVE or UpdataType.CHANAGE)
            SetNum();
    }

    public void OnMoneyChanged(long value) => SetNum();

    protected override void OnLeave() => StopListening();

    CapitalType Money => param is { isCapitals: true } ? (CapitalType)int.Parse(param.itemID) : CapitalType.CAPITAL_COPPER;

    void StopListening()
    {
        UnRegistCostChangedCallBack();
        StopFollowing();
    }

    void StopFollowing()
    {
        Role?.RemovePackDataUpdataCallBack(ItemNumChangedCallBack);
        Role?.moneyData.UnRegistMoneyCallback(Money, OnMoneyChanged);
    }
}
