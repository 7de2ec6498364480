namespace Vela.Client;

/// <summary>What an ordinary item is. A piece of the bag can be used and sold from here.</summary>
public partial class ItemTipsPanel : PanelLogic
{
    const int AnyLevel = 121, FromLevel = 49;

    Text m_lblItemName = null!, m_lblItemType = null!, m_lblDes = null!, lblLimitLv = null!;
    Transform m_itemPoint = null!, btnGrid = null!;
    UIRawImage rawImage = null!;
    Button btnLink = null!;
    SceneObject _preview = null!, _actionButton = null!;
    NormalItem? curTipItem;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Button"), HideSelf);
        OnInitTip();
        OnInitLink();
    }

    void OnInitTip()
    {
        (m_lblItemName, m_lblItemType) = (Child<Text>("Tex_ItemName"), Child<Text>("Tex_ItemTypeValue"));
        (m_lblDes, lblLimitLv) = (Child<Text>("Tex_ItemDescribe"), Child<Text>("Tex_ItemUseLevelValue"));
        (m_itemPoint, btnGrid) = (Child("Img_ItemIcon").transform, Child("TipRoot").transform);
        rawImage = Child<UIRawImage>("RawImage");
        (btnLink, _preview, _actionButton) = (Child<Button>("Btn_Source"), Child("Btn_Preview"), Child("Btn_Action"));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        RefreshTipPanel(showParams);
    }

    public override void OnRefresh(Args? showParams) => RefreshTipPanel(showParams);

    /// <summary>Of a piece of the bag there are buttons, of a mere description none. Among strangers nobody can go and get more.</summary>
    public void RefreshTipPanel(Args? showParams)
    {
        OnCloseTip();
        OnCloseLink();
        switch (showParams)
        {
            case [PackDataViewBaseItem { itemInfo: { } own }, ..]:
                OnOpenTip(own, bShowBtn: true, showParams[0] is PackDataViewPatternItem rune ? rune.level : 1);
                OnOpenLink(GameSceneManager.bInCrossScene() ? null : own);
                break;
            case [ItemInfo info, ..]:
                OnOpenTip(info, bShowBtn: false, Math.Max(info.runeLv, 1));
                OnOpenLink(GameSceneManager.bInCrossScene() ? null : info);
                break;
        }
    }

    public void OnOpenTip(ItemInfo itemInfo, bool bShowBtn, int level)
    {
        SetItemInfo(itemInfo, level);
        btnGrid.sceneObject.SetActive(bShowBtn && itemInfo.isShowButtonList);
        if (bShowBtn && itemInfo.isShowButtonList)
            Instance.Get<ShowTip>()!.SetItemBtns(itemInfo, _actionButton, btnGrid, bFirst: true, lockPos: -1);
    }

    /// <param name="level">Of a rune.</param>
    public void SetItemInfo(ItemInfo itemInfo, int level)
    {
        m_lblItemName.text = UtilsItem.GetColorName(itemInfo);
        curTipItem = UIManager.CreateNormalItem(itemInfo, 0);
        curTipItem.Alive()?.transform.AttachTo(m_itemPoint);
        _preview.SetActive(false);
        if (UtilsItem.GetItemInfo(itemInfo.strID, quality: 0) is not { } row)
            return;
        BindRawImage(rawImage, $"tipscolorbg{row.iColorLevel}", bSetNativeSize: false);
        lblLimitLv.text = LevelText(row.iLimitLevel);
        m_lblItemType.text = UtilsItem.GetItemTypeStr(row);
        m_lblDes.text = row is RuneItemInfo { strBasePackage: not 0 } rune // a blank slate gives nothing: it tells what it is for
            ? string.Concat(UtilsItem.GetPatternProperty(rune, level).Select(static prop => $"{Local(prop.Key)} +{UtilsProp.GetPorpValueStr(prop.Key, prop.Value)}\n\n"))
            : UtilsItem.GetDesc(row);
        if (row.IsFashion)
            ShowPreview(row);
    }

    /// <summary>Lets the player look at the clothes that the item unlocks, or unlock them.</summary>
    partial void ShowPreview(ItemInfo row);

    /// <summary>From which level on it is of use: red when the role's is lower.</summary>
    internal static string LevelText(int level)
    {
        if (level == 0)
            return Local(AnyLevel);
        var text = Local(FromLevel.ToString(), level);
        return Role is { } role && role.mLevel < level ? LabelTool.RedString(text) : LabelTool.GreenString(text);
    }

    public void OnCloseTip()
    {
        for (var i = btnGrid.childCount - 1; i >= 0; i--)
            EngineObject.Destroy(btnGrid.GetChild(i).sceneObject);
        UIManager.RecycleNormalItem(curTipItem);
        curTipItem = null;
    }

    protected override void OnLeave()
    {
        OnCloseTip();
        OnCloseLink();
    }
}
