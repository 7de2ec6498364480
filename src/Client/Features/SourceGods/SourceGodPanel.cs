namespace Vela.Client;

/// <summary>Tabs of <see cref="SourceGodPanel"/>.</summary>
public enum PageType { YuanGod, Order, Recast }

/// <summary>
/// The spirit who looks after the player, and its gear: what it wears, three pieces that become a better one, and what is added to a
/// piece, rolled again. On the right always lies the bag. It opens with a <see cref="PageType"/>.
/// </summary>
public sealed class SourceGodPanel : PanelLogic
{
    const int HuntOfDay = 40;

    UIToggle[] _tabs = [];
    Transform leftRoot = null!, rightRoot = null!;
    SceneObject bonusePart = null!;

    /// <summary>What is chosen.</summary>
    public SpiritOrder Order { get; } = new();
    /// <summary>The pieces that are to be put together, and the stones with them.</summary>
    public List<PackDataViewSpiritBoxItem> equipItemList => Order.Materials;
    public int useOrderStoneNum => Order.Stones;
    /// <summary>The piece that is to be rolled again, if there is one.</summary>
    public List<PackDataViewSpiritBoxItem> recastEquipList => Order.ToRecast is { } piece ? [piece] : [];

    public PageType curType { get; private set; }
    /// <summary>Where the tip of a piece of the bag is told that it lies.</summary>
    public SourceGodOpenType curOpenType => curType switch
    {
        PageType.Order => SourceGodOpenType.order,
        PageType.Recast => SourceGodOpenType.recast,
        _ => SourceGodOpenType.yuanGodBag,
    };

    /// <summary>The panel, while it is there.</summary>
    public static SourceGodPanel? Current => UIManager.GetPanelScript<SourceGodPanel>();

    public override void OnInit()
    {
        base.OnInit();
        (leftRoot, rightRoot, bonusePart) = (Child("LeftPos").transform, Child("RightPos").transform, Child("BonusePart"));
        _tabs = [Child<UIToggle>("Tog_YuanGod"), Child<UIToggle>("Tog_Order"), Child<UIToggle>("Tog_Recast")];
        BindUIToggle(_tabs[0], YuanGodOnclickTog);
        BindUIToggle(_tabs[1], OrderOnclickTog);
        BindUIToggle(_tabs[2], RecastOnclickTog);
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(bonusePart.Get<Button>(), CloseBonuse);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        CloseBonuse();
        if (showParams is [IConvertible page] && (PageType)Convert.ToInt32(page) is var wanted && Enum.IsDefined(wanted)) // links name it as a number
            curType = wanted;
        ToggleOnclick();
    }

    public override void OnRefresh(Args? showParams)
    {
        if (showParams is [_])
            OnOpen(showParams);
    }

    protected override void OnLeave()
    {
        SubUIManager.HideAllSubUIs(panelName);
        Order.Clear();
        curType = PageType.YuanGod;
    }

    void ToggleOnclick() => _tabs[(int)curType].SwitchToggleOn();

    void YuanGodOnclickTog(bool isOn) => Turn<SourceGodEquipPartView>(isOn, PageType.YuanGod);
    void OrderOnclickTog(bool isOn) => Turn<SourceGodOrderPartView>(isOn, PageType.Order);
    void RecastOnclickTog(bool isOn) => Turn<SourceGodRecastPartView>(isOn, PageType.Recast);

    void Turn<T>(bool isOn, PageType page) where T : SubPanelLogic, new()
    {
        if (!isOn)
            return;
        curType = page;
        SubUIManager.OpenSubUI<T>(panelName, leftRoot, args: [this]);
        SubUIManager.OpenSubUI<SourceGodBagPartView>(panelName, rightRoot, args: [this]);
    }

    void CloseBonuse() => bonusePart.SetActive(false);

    /// <summary>All that the worn pieces give together.</summary>
    public void ShowAttributeInfo()
    {
        bonusePart.SetActive(true);
        var sum = SpiritPacks.Sum(Instance.Get<SpiritEquipBoxDataView>()!.GetAtttibuteInfo());
        Child<LoopList>("ScrollRect").Show([.. sum.GetSpiritPropsListWithoutZero()], static (row, property) =>
        {
            row.Write("AttributeNameText", LabelTool.WhiteString(Local(property.Key)));
            row.Write("AttributeValueText", LabelTool.GreenString($"+{UtilsProp.GetPorpValueStr(property.Key, property.Value)}"));
        });
    }

    // For its parts

    /// <summary>Where such gear is found: the hunt of the day. None for roles that don't know of it.</summary>
    public static ActivityParam? param => Role?.activityRecordData.GetActivityItemByID(HuntOfDay, out var item) == true ? ActivityParam.Of(item) : null;

    public static void ShowHunt()
    {
        if (param is { } hunt)
            UIManager.CreatePanel<EventIntroductionPanel>(true, [hunt]);
    }

    /// <summary>A tap on an empty place: there is something for it in the bag, or there are places to find it.</summary>
    public void PointToBag(bool isThere, SceneObject place)
    {
        const int hereEffect = 34022;
        if (!isThere)
        {
            ShowHunt();
            return;
        }
        Tell("9");
        UtilTools.InstantiateUIEffect(place, hereEffect, 1, default, UIFlag + 1, null);
    }

    public static void Tell(string text) => SystemText.ShowNoneSystemText(GetString(text, StringType.CommonLocalSourceGod), 2);
}
